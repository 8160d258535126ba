/*
 * Keeps one family's choice and purchases and shows them as a list. InitData copies the fixed
 * table into listData once the backend is ready, and a row number then means the same option in
 * the table, in listData and in listUI. The choice is stored under the table's name plus
 * activeGameId, so that id has to be set before the choice is read or saved; purchases go under
 * the table's name alone. Toggle, OpenFor and SavePembelian change the data first and then call
 * UpdateGUI to bring the rows on the screen into line.
 */
#include "cosmetics/OptionFamily.hpp"

#include <algorithm>

#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "content/ClassRuntime.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/OptionalSimple_Script.hpp"
#include "engine/ui/widget.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "tools/admin/TesterManager_Script.hpp"

// ---- the table

Routine OptionFamily::InitDataWhenReady() {
    co_await GameSeconds(0.5f);
    co_await Until([this] {
        return FirebaseManagement::IsReady() && (ClassTeam::isInitTimDone || !kind.waitsForTeams);
    });
    InitData();
}

void OptionFamily::InitData() {
    listData.clear();
    for (int index = 0; const OptionEntry& entry : kind.entries) {
        listData.push_back(
            {index, std::string(entry.label), std::string(entry.content), IsChosen(index), entry.price, Icon(index)});
        ++index;
    }
}

const OptionEntry& OptionFamily::Entry(int index) const {
    check(index >= 0 && index < Rows(), TABLE, " has no row ", index);
    return kind.entries[size_t(index)];
}

PicturePtr OptionFamily::Icon(int index) const {
    // When there are fewer drawings than rows they are used in turn: with 3 drawings, row 7 takes
    // number 1.
    if (!arrLogo.empty()) return painter().art(arrLogo[size_t(index) % arrLogo.size()]);
    return painter().art(text(kind.rowName, index < 10 ? "_0" : "_", index));
}

// ---- the choice

void OptionFamily::Load(int gameId) {
    activeGameId = gameId;
    ApplyToGame();
}

void OptionFamily::ApplyToGame() {
    GetActiveData();
    MarkChosenRecords();
}

void OptionFamily::GetActiveData() { ReadActiveSet(store().getData(text(TABLE, activeGameId), "")); }

void OptionFamily::ReadActiveSet(std::string_view rows) {
    // The assignment inside the call does two things: it stores the first choice and lets the loop
    // below read it.
    if (rows.empty()) store().saveData(text(TABLE, activeGameId), rows = kind.firstChoice);
    mapActiveData.clear();
    for (const std::string& part : Utiliti::split(rows, "-")) {
        const int row = Utiliti::parseInt(part);
        // The empty part after the last dash is skipped, and rows beyond the table are dropped. So
        // are repeats, because IsChosen looks at the very list that is being filled: "3-3-" gives
        // 3 once.
        if (!part.empty() && row < Rows() && !IsChosen(row)) mapActiveData.push_back(row);
    }
}

void OptionFamily::SaveActiveData() const {
    std::string rows;
    for (const int row : mapActiveData) rows += text(row, '-');
    // With nothing chosen this stores an empty text, which the next ReadActiveSet replaces with
    // the first choice.
    store().saveData(text(TABLE, activeGameId), rows);
}

void OptionFamily::Toggle(int index) {
    // In single mode a tap on the chosen row leaves it chosen. Otherwise erase returns how many it
    // removed, and 0 means that the row is new and goes to the end: from 0, 3 a tap on 3 leaves 0,
    // and a tap on 5 gives 0, 3, 5.
    if (!modeMulti) mapActiveData = {index};
    else if (!std::erase(mapActiveData, index)) mapActiveData.push_back(index);
    SaveActiveData();
    UpdateGUI();
}

void OptionFamily::MarkChosenRecords() {
    for (OptionalData& option : listData) option.status = IsChosen(option.index);
}

bool OptionFamily::IsChosen(int index) const { return std::ranges::count(mapActiveData, index) > 0; }

int OptionFamily::AnyChosenRow() const {
    if (mapActiveData.empty()) return looks.whole(0, Rows() - 1);
    return mapActiveData[size_t(looks.whole(0, int(mapActiveData.size()) - 1))];
}

std::string OptionFamily::getAktifInfo() const {
    return std::string(mapActiveData.empty() ? "Not Available" : Entry(mapActiveData.front()).label);
}

PicturePtr OptionFamily::getAktifInfo_Image() const {
    return mapActiveData.empty() ? nullptr : Icon(mapActiveData.front());
}

// ---- purchases

void OptionFamily::GetPembelian() {
    const auto owned = Utiliti::split(text(kind.alwaysOwned, ';', store().getPembelian(TABLE, "")), ";");
    mapAvailableProps = {owned.begin(), owned.end()};
}

std::optional<int> OptionFamily::NextToBuy() {
    GetPembelian();
    std::optional<int> next;
    for (int row = 0; row < Rows(); ++row) {
        const bool sold = Entry(row).price > 0 && !mapAvailableProps.contains(std::string(Entry(row).content));
        // The comparison is strict, so the first of several equal prices wins: with 300, 200, 200
        // it is row 1. Rows at price 0 are not for sale.
        if (sold && (!next || Entry(row).price < Entry(*next).price)) next = row;
    }
    return next;
}

std::optional<int> OptionFamily::PriceOfNext() {
    const auto next = NextToBuy();
    return next ? std::optional(Entry(*next).price) : std::nullopt;
}

void OptionFamily::SavePembelian(int index) {
    // Starts from the stored text and not from mapAvailableProps, which also holds alwaysOwned;
    // those contents would otherwise be recorded as purchases.
    const std::string owned = store().getPembelian(TABLE, "");
    store().setPembelian(TABLE, text(owned, owned.empty() ? "" : ";", Entry(index).content));
    store().SetAllowedToUpdate();
    GetPembelian();
    UpdateGUI();
}

// ---- the list

void OptionFamily::Klik_Open() {
    OpenFor(ClassRuntime::instance->gameId);
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
}

// Reads the choice without ApplyToGame, so opening the list does not make the family pick anew.
void OptionFamily::OpenFor(int gameId) {
    activeGameId = gameId;
    GetActiveData();
    GetPembelian();
    UpdateGUI();
    popup->setActive(true);
}

void OptionFamily::Klik_Close() {
    popup->setActive(false);
    AudioManager_Script::instance->PlayAudioKlik();
    InGameExtended::instance->UpdateQuickSettingGUI();   // both panels load the families anew
    InGameState_Script::instance->Update_QuickSetting_GUI();
}

void OptionFamily::UpdateGUI() {
    MarkChosenRecords();
    // Rows are made once and then reused. Before InitData has run there is nothing to make, and a
    // later call tries again.
    if (listUI.empty())
        for (const OptionalData& option : listData) MakeRow(option);
    for (const OptionalData& option : listData) {
        OptionalSimple_Script& row = *listUI[size_t(option.index)];
        row.SetEnable(option.status);
        // The price goes before the lock, since SetLockedByPremium reads it to leave free rows
        // open.
        row.SetHarga(option.harga);
        row.SetLockedByPremium(!mapAvailableProps.contains(option.content));
    }
}

void OptionFamily::MakeRow(const OptionalData& option) {
    const auto row = listUI.emplace_back(parentUI->add(rowTemplate, text(kind.rowName, '-', option.index)));
    row->index = option.index;
    row->label->text(option.label);
    if (row->logo) row->logo->picture(option.gambar);
}

// ---- for the testers' buttons

void OptionFamily::AnnounceTest(int index, std::string_view name) {
    InGameState_Script::instance->isOnTestMode = true;
    const auto* overlay = TesterManager_Script::instance.get();
    if (overlay && overlay->textNamaTesting) overlay->textNamaTesting->text(text(index, " ==> ", name));
}

static void LineUpForTesters(InGameState_Script::Outfield men) {
    constexpr Vec3 kFirstPlace{12, 0.255f, -20};
    constexpr float kApart_m = 7;
    Vec3 place = kFirstPlace;
    for (int placed = 0; const auto& man : men) {
        man->object().place(place);
        // The first line gets two men and later ones three: z is -20 and -13 at x 12, then -20,
        // -13 and -6 at x 5.
        if (++placed % 3 == 2) place.x -= kApart_m, place.z = kFirstPlace.z;
        else place.z += kApart_m;
    }
}

void OptionFamily::TestNextClip() {
    InGameState_Script& match = *InGameState_Script::instance;
    if (!match.AreTeamsReady()) return;
    const std::string_view clip = Entry(celebrateIndex).content;
    AnnounceTest(celebrateIndex, clip);
    LineUpForTesters(match.playersScript);
    match.ForEachMan([&](Player_Script& man) { man.PlayAnimator_Custom(clip); });
    // Moves on only after a test was shown, and wraps: with 5 rows, 4 is followed by 0.
    celebrateIndex = (celebrateIndex + 1) % Rows();
}
