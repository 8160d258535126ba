/*
 * Keeps a lasting power level and a match-long form for each entry of both squads, and the user's
 * goals and day features. The user's levels live in the store, with a mirror in
 * performanceKitaArr_Old; later changes go through KeepLevel, which brings mirror, store and the
 * man on the pitch into line. The computer's levels are dealt in memory only, by the stage of the
 * competition. PerformancePlayerInit has to run before the mirror is used, since it holds zeros
 * until then.
 */
#include "match/control/PerformanceClass.hpp"

#include <algorithm>

#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

static auto performanceExposed = Exposed<PerformanceClass>("PerformanceClass");

namespace {

constexpr float kUserForm = 80, kComputerForm = 85;   // at the start of a match

/// Levels are dealt from one of these to the entries in a random order.
using LevelDeal = std::array<int, PerformanceClass::kEntries>;
constexpr LevelDeal kUsualDeal{2, 2, 2, 2, 3, 3, 3, 3, 4, 3, 3};
constexpr LevelDeal kQuarterFinalDeal{3, 3, 3, 3, 4, 4, 4, 4, 3, 4, 4};
constexpr LevelDeal kSemiFinalDeal{4, 4, 4, 4, 4, 4, 4, 4, 4, 4, 4};
constexpr LevelDeal kFinalDeal{4, 4, 4, 4, 3, 3, 3, 3, 4, 4, 4};
constexpr LevelDeal kLateLeagueDeal{3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3};

const LevelDeal& DealOfStage(int stage) {
    switch (stage) {
    case 3:  return kQuarterFinalDeal;
    case 4:  return kSemiFinalDeal;
    case 5:  return kFinalDeal;
    // Stages below 3 get the usual deal; 6 and above get all threes.
    default: return stage < 3 ? kUsualDeal : kLateLeagueDeal;
    }
}

/// By entry.
std::vector<int> Dealt(const LevelDeal& deal) {
    // Shuffling a copy leaves the deal itself untouched and its sum the same. The usual deal adds
    // up to 30 levels, whichever entry gets the 4.
    std::vector<int> levels(deal.begin(), deal.end());
    chance.shuffle(levels);
    return levels;
}

std::string LevelKey(int entry) { return text(PerformanceClass::PLAYER_PERFORMANCE_TABLE, entry); }

}   // namespace

// ---- levels ---------------------------------------------------------------------------------------------------------

void PerformanceClass::PerformancePlayerInit(int /*team*/) {
    const std::vector<int> first = Dealt(kUsualDeal);
    for (int entry = 0; entry < kEntries; ++entry) {
        // The level is a reference into the mirror, so a loaded value and a dealt one both land
        // there. The default of -1 marks a missing key; 0 is a real level and must not be dealt
        // anew.
        int& level = performanceKitaArr_Old[size_t(entry)] = store().getDataInt(LevelKey(entry), -1);
        if (level < 0) store().saveDataInt(LevelKey(entry), level = first[size_t(entry)]);
    }
    // Form is not stored: each call puts it back to 80.
    performanceKitaArr.fill(kUserForm);
}

int PerformanceClass::PerformancePlayerView(int /*team*/, int entry) const {
    return store().getDataInt(LevelKey(entry), 0);
}

// No upper bound is applied here, so the caller checks kTopLevel first, as AddPower does.
void PerformanceClass::PerformancePlayerAdd(int team, int entry, int amount) {
    KeepLevel(entry, PerformancePlayerView(team, entry) + amount);
}

// The level stops at 0: 3 taken from level 1 leaves 0.
void PerformanceClass::PerformancePlayerSubstract(int team, int entry, int amount) {
    KeepLevel(entry, std::max(PerformancePlayerView(team, entry) - amount, 0));
}

// The mirror comes first because PerformancePlayerUpdate reads it. Its bounds check also throws on
// a bad entry before anything is stored.
void PerformanceClass::KeepLevel(int entry, int level) {
    performanceKitaArr_Old.at(size_t(entry)) = level;
    store().saveDataInt(LevelKey(entry), level);
    PerformancePlayerUpdate(entry);
}

// Entry 0 is passed over, and entry 1 goes to playersScript[0]. Without a running match the level
// is still kept, just not handed on.
void PerformanceClass::PerformancePlayerUpdate(int entry) {
    const InGameState_Script* game = InGameState_Script::instance.get();
    if (entry < 1 || !game) return;
    if (const auto& man = game->playersScript.at(size_t(entry - 1))) man->power = performanceKitaArr_Old[size_t(entry)];
}

// The counter holds the matches before this one: 0 costs nothing, 1 costs a level, 2 nothing
// again. Each team has its own counter, though the levels are shared.
void PerformanceClass::PerformancePlayerSubstractAll(int team) {
    const std::string key = text(SUBSTRACT_COUNTER, team);
    const int matchesBefore = store().getDataInt(key, 0);
    if (matchesBefore % 2 == 1)
        for (int entry = 0; entry < kEntries; ++entry) PerformancePlayerSubstract(team, entry, 1);
    store().saveDataInt(key, matchesBefore + 1);
}

void PerformanceClass::PerformanceLawanGenerate(bool force, int level) {
    // Leaving here keeps the computer's form as well as its levels.
    if (!force && !performanceLawanArr_Old.empty()) return;
    performanceLawanArr_Old = Dealt(DealOfStage(level));
    performanceLawanArr.fill(kComputerForm);
    std::string line = "PerformanceLawanGenerate listAll ";
    for (const int dealt : performanceLawanArr_Old) line += text(dealt, " ");
    MyLogger::Log(line);
}

// A negative level counts as 0, and one past the table wraps round, so the index stays in range: 7
// % 7 gives 20 m.
int PerformanceClass::GetJarakTerjauhKick(int level) const {
    return arrJarakTerjauhKick[size_t(std::max(level, 0)) % arrJarakTerjauhKick.size()];
}

// ---- form -----------------------------------------------------------------------------------------------------------

float PerformanceClass::GetPerformance(std::string_view tag, int no) const {
    // Any tag but kPlayerKita reads the computer's side.
    return (tag == tags::kPlayerKita ? performanceKitaArr : performanceLawanArr).at(size_t(no));
}

void PerformanceClass::SubPerformance(std::string_view tag, int no, float amount) {
    float& form = (tag == tags::kPlayerKita ? performanceKitaArr : performanceLawanArr).at(size_t(no));
    // Form stops at the minimum: 52 less 5 gives 50, not 47.
    form = std::max(form - amount, performanceMinValue);
}

// ---- goals, and features for a day ----------------------------------------------------------------------------------

void PerformanceClass::GolAdd(int goals) { store().saveDataInt(PLAYER_GOL_TABLE, GolView() + goals); }
int PerformanceClass::GolView() { return store().getDataInt(PLAYER_GOL_TABLE, 0); }

void PerformanceClass::rewardFiturSave() {
    // With nothing in the map, the rows stored earlier stay as they are.
    if (mapFiturAktivasi.empty()) return;
    std::string rows;
    for (const auto& [name, day] : mapFiturAktivasi) rows += text(name, DELIMITER_FITUR_COL, day, DELIMITER_FITUR_ROW);
    store().saveData(TABLE_FITUR_AKTIVASI, rows);
}

void PerformanceClass::rewardFiturLoad() {
    // Stored rows are merged into the map and replace entries of the same name. Pieces without
    // exactly two parts are dropped, such as an empty one after the last row's delimiter.
    for (const std::string& row : Utiliti::split(store().getData(TABLE_FITUR_AKTIVASI, ""), DELIMITER_FITUR_ROW))
        if (const auto parts = Utiliti::split(row, DELIMITER_FITUR_COL); parts.size() == 2)
            mapFiturAktivasi[parts[0]] = parts[1];
    const std::string today = Utiliti::getTanggalNoJam();
    for (size_t kind = 0; kind < rewardFiturNameArr.size(); ++kind)
        if (const auto found = mapFiturAktivasi.find(rewardFiturNameArr[kind]); found != mapFiturAktivasi.end())
            rewardFiturStatusArr[kind] = found->second == today;
}
