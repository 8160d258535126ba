/*
 * Reads and writes the stored stadium choices, with defaults that partly depend on the machine's
 * memory. Stadium, mood and pitch numbers are checked when read, so that they can serve as
 * indexes; the Save methods write what they are given. Nothing here changes the scene.
 */
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/device/machine.hpp"
#include "match/engine/InGameState_Script.hpp"

// Keeps the last day mood while night is chosen.
static const std::string kLightByDay = "TABLE_LIGHT_BY_DAY_";
// Below 2500 MB the default stadium is STADIUM_COOL; from 3300 MB bloom is on by default.
constexpr int kWeakMachine_MB = 2500, kBloomFrom_MB = 3300;

// A number out of range counts as not stored: with last at 2, both 3 and -1 give otherwise.
static int StoredStadiumChoice(const std::string& key, int last, int otherwise) {
    const int stored = store().getDataInt(key, otherwise);
    return stored >= 0 && stored <= last ? stored : otherwise;
}

int StadiumManager_Script::GetPilihanStadium() const {
    const bool slow = InGameState_Script::instance && InGameState_Script::instance->IsOnTestLowFps;
    return StoredStadiumChoice(TABLE_PILIHAN_STADIUM, STADIUM_COOL,
                               slow || Machine::memory_MB() < kWeakMachine_MB ? STADIUM_COOL : STADIUM_BIG);
}
int StadiumManager_Script::GetPilihanNuansa() const {
    return StoredStadiumChoice(TABLE_PILIHAN_NUANSA, NUANSA_HOT_DAY, NUANSA_WARM_DAY);
}
int StadiumManager_Script::LightByDay() const {
    return StoredStadiumChoice(kLightByDay, NUANSA_HOT_DAY, NUANSA_WARM_DAY);
}
int StadiumManager_Script::GetPilihanLapangan() const {
    return StoredStadiumChoice(TABLE_PILIHAN_LAPANGAN, int(std::size(arrLapanganLabel)) - 1, 0);
}
bool StadiumManager_Script::GetPilihanVisibility() const {
    return GlobalClass::instance->getDataInt(TABLE_PILIHAN_VISIBILITY, 1) == 1;
}
bool StadiumManager_Script::StoredBloom() const {
    return GlobalClass::instance->getDataInt(TABLE_BLOOM_EFFECT, Machine::memory_MB() >= kBloomFrom_MB) == 1;
}

void StadiumManager_Script::SavePilihanStadium(int no) {
    GlobalClass::instance->saveDataInt(TABLE_PILIHAN_STADIUM, no);
}
void StadiumManager_Script::SavePilihanNuansa(int no) {
    // Must come before the new mood is stored, since it reads the old one. From hot day to night,
    // hot day is put aside for LightByDay; from night to a day, nothing is.
    if (GetPilihanNuansa() != NUANSA_MALAM) store().saveDataInt(kLightByDay, GetPilihanNuansa());
    store().saveDataInt(TABLE_PILIHAN_NUANSA, no);
}
void StadiumManager_Script::SavePilihanLapangan(int no) {
    GlobalClass::instance->saveDataInt(TABLE_PILIHAN_LAPANGAN, no);
}
void StadiumManager_Script::SavePilihanVisibility(bool visible) {
    GlobalClass::instance->saveDataInt(TABLE_PILIHAN_VISIBILITY, visible);
}

std::optional<std::vector<int>> StadiumManager_Script::GetPurchaseStadium() const {
    const std::string stored = store().getData(TABLE_PURCHASE_STADIUM, "");
    // An entry that is empty or all spaces gives no list at all, and IsBought then says no.
    if (stored.find_first_not_of(' ') == stored.npos) return {};
    return Utiliti::splitToIntArr(stored, ";");
}

// Writes the whole list again with the new number last: 1;3 and a purchase of 2 give 1;3;2. A
// number bought twice stands there twice, which makes no difference to IsBought.
void StadiumManager_Script::SavePurchaseStadium(int no) {
    std::string stored;
    for (const int bought : GetPurchaseStadium().value_or(std::vector<int>{})) stored += text(bought, ";");
    store().saveData(TABLE_PURCHASE_STADIUM, text(stored, no));
}

bool StadiumManager_Script::IsBought(int no) const {
    const auto bought = GetPurchaseStadium();
    return bought && std::ranges::count(*bought, no) > 0;
}
