// The supporters' ticker. No screen draws it: the chat stands in its place.
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "engine/device/web.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/ClassTicker.hpp"

constexpr size_t kShortestTickerRecord = 7, kFieldsOfTickerRecord = 5, kLongestNonLink = 5;

// ---- an item --------------------------------------------------------------------------------------------------------

bool ClassTicker::IsHit(float x, float y) const {
    // The edges belong to the item, and with ENABLE_KLIK off nothing is ever hit.
    return ENABLE_KLIK && x >= xPos && x <= xPos + wPos && y >= yPos && y <= yPos + hPos;
}

// True means that the tap fell on an outside advertisement, even if GoToUrl then finds its address
// too short to open.
bool ClassTicker::IsKlik(float x, float y) const {
    if (tipe != TIPE_IKLAN_OUTSIDE || !IsHit(x, y)) return false;
    GoToUrl();
    return true;
}

void ClassTicker::GoToUrl() const {
    if (ENABLE_KLIK && tipe == TIPE_IKLAN_OUTSIDE && url.size() > kLongestNonLink) Machine::openLink(url);
}

// Types below TIPE_IKLAN_INSIDE are signed: Ayo from Rina in Bekasi reads "Ayo. Dari Rina di
// Bekasi". The others show their message alone.
std::string ClassTicker::ToString() const {
    return tipe < TIPE_IKLAN_INSIDE ? text(pesan, ". Dari ", nama, " di ", asal) : pesan;
}

std::string ClassTicker::Query() const {
    return text("nama=", inLink(nama), "&asal=", inLink(asal), "&pesan=", inLink(pesan));
}

int ClassTicker::parseInt(std::string_view str) { return Utiliti::parseInt(str); }

// ---- the list -------------------------------------------------------------------------------------------------------

void InGameState_Script::initTicker() {
    // Both lists are emptied together, as old widths would not fit new messages; only arrPesan is
    // filled again here.
    arrPesan.clear();
    arrPesanWidth.clear();
    const auto add = [this](ClassTicker item) { arrPesan.push_back(std::make_shared<ClassTicker>(std::move(item))); };
    // Records are parted by xCv and their fields by xCx. One that is too short or has fewer than
    // five fields is skipped, and fields after the fifth are ignored. The three built-in greetings
    // appear only when nothing is stored at all.
    if (const auto stored = store().getTicker()) {
        for (const std::string& record : Utiliti::split(*stored, "xCv")) {
            const auto fields = Utiliti::split(record, "xCx");
            if (Utiliti::length(record) >= kShortestTickerRecord && fields.size() >= kFieldsOfTickerRecord)
                add({fields[0], fields[1], fields[2], ClassTicker::parseInt(fields[3]), fields[4]});
        }
    } else {
        add({"Agus", "Indonesia", "Salam Satu Indonesia!!"});
        add({"Rina", "Bekasi", "Ayo Cetak Gol Lagi!"});
        add({"Asep", "Jabar", "Kami Rindu Juara..."});
    }
    // Added after either branch, so the list has an item even if no stored record was usable.
    add({"-", "-",
         "Ekspresikan Yel-Yel dan Dukunganmu di Ticker Message. Pesanmu akan dibaca banyak suporter yang lain!",
         ClassTicker::TIPE_IKLAN_INSIDE});
}
