// changes [--deeds league,item] [--changes language,date] [--jobs 8]
//
// In the middle of a deed (a match's end, a challenge, a shoot-out, table soccer, a purchase, a profile form; see
// tests/kills/Deeds.cpp) the player changes something else: a setting, the language, the date, the line to the backend;
// or he goes to another window. He plays on, ends the game and starts it again. Store and boards must then hold the
// same as if he had changed nothing. The result is 1 when they do not.
#include <algorithm>
#include <filesystem>
#include <list>
#include <regex>

#include "backend/server/backend.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "engine/base/files.hpp"
#include "engine/base/texts.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/kills/Deeds.hpp"
#include "tests/matches/OwnProcess.hpp"

namespace fs = std::filesystem;

namespace {
struct Change {
    std::string_view name;
    void (*make)(ChallengeBench&);
    void (*afterwards)(ChallengeBench&);   ///< when the deed is done, before the game ends; none: it stays so
};

using Setting = void (InGameState_Script::*)();
using Match = InGameState_Script;
constexpr Setting kSettings[] = {
    &Match::Klik_Toggle_BallSize,
    &Match::Klik_Toggle_NightMode,
    &Match::Klik_Toggle_ControlMode,
    &Match::Klik_Toggle_DragControl,
    &Match::Klik_ToggleControl,
    &Match::Klik_BtnChangeFormasiSeranganKita,
    &Match::Klik_BtnChangeFormasiBertahanKita,
    &Match::Click_Setting_AudioOnOff,
    &Match::Click_Setting_AudioVolume,
    &Match::Click_Setting_AudioTheme,
    &Match::Click_Setting_Nuansa,
    &Match::Click_Setting_Lapangan,
    &Match::Click_Setting_SlowMotionOnGoal_OnOff,
    &Match::Click_Setting_ReplayOnOff,
    &Match::Click_Setting_Difficulty,
    &Match::Click_ToggleCameraNum,
    &Match::Click_ToggleCameraDistance,
};
constexpr Setting kLooks[] = {
    &Match::Klik_Menu_Goal_Effect,
    &Match::Klik_Menu_Fire_Effect,
};

void PressEach(ChallengeBench& bench, std::span<const Setting> settings) {
    for (const Setting press : settings) {
        (InGameState_Script::instance.get()->*press)();
        bench.Run(0.1f);
    }
}

constexpr Change kChanges[] = {
    {"nothing", [](ChallengeBench&) {}, nullptr},
    {"settings", [](ChallengeBench& bench) { PressEach(bench, kSettings); }, nullptr},
    {"choices", [](ChallengeBench& bench) { PressEach(bench, kLooks); }, nullptr},
    {"language",
     [](ChallengeBench&) { ProfileManager_Script::instance->Klik_Popup_Bahasa_Pilih(Bahasa::BAHASA_INDONESIA); },
     nullptr},
    {"line", [](ChallengeBench&) { backend.online(false); }, [](ChallengeBench&) { backend.online(true); }},
    {"refusals", [](ChallengeBench&) { backend.failNext(500); }, nullptr},
    {"month",   // the clock is a month ahead, and put right before the next start
     [](ChallengeBench&) { Clock::startAt(Clock::millis() + 30 * int64_t(86'400'000), 7 * 60); }, nullptr},
    {"window",
     [](ChallengeBench& bench) {
         bench.hands.Hold("P", true), bench.Run(0.1f), bench.hands.LetGo();
         bench.Run(2);
         bench.hands.Hold("P", true), bench.Run(0.1f), bench.hands.LetGo();
     },
     nullptr},
};

/// What lies under a day of its own is another day's in any case.
bool IsOfTheDay(std::string_view possession) {
    constexpr std::string_view kDaily[] = {"CBM_", "CRW_", "BONUS_DAILY", "TABLE_FREKUENSI", "TABLE_SUPER_POIN_"};
    return std::ranges::any_of(kDaily, [&](std::string_view start) { return possession.starts_with(start); });
}

/// Schedules tell when a match was played.
std::string WithoutDates(const std::string& words) {
    static const std::regex date("[0-9]{2}/[0-9]{2}/[0-9]{4}");
    return std::regex_replace(words, date, "(date)");
}

/// The possessions at the next start, after the deed with a change in its middle.
OwnProcess::Result Play(const Deed& deed, const Change& change, const std::string& folder) {
    const auto inOwnProcess = [](const std::function<OwnProcess::Result()>& work) { return OwnProcess(work).Finish(); };
    const auto done = inOwnProcess([&]() -> OwnProcess::Result {
        Owner owner(folder);
        deed.approach(owner);
        change.make(owner);
        owner.Do(deed);
        owner.Run(3);
        if (change.afterwards) change.afterwards(owner), owner.Run(3);
        return true;
    });
    if (done.is_null()) return {};
    return inOwnProcess([&]() -> OwnProcess::Result {
        Owner owner(folder);
        owner.Run(8);   // what the backend has refused goes out again
        Value::Map all = owner.Possessions().map();
        std::erase_if(all, [](const auto& entry) { return IsOfTheDay(entry.first); });
        return OwnProcess::Result::parse(WithoutDates(Value(all).json()));
    });
}

std::string Differences(const OwnProcess::Result& found, const OwnProcess::Result& wanted) {
    if (found.is_null()) return "\n    the game did not come to its end";
    std::string lines;
    for (const auto& [name, value] : wanted.items())
        if (!found.contains(name) || found[name] != value)
            lines += text("\n    ", name, " is ", found.value(name, OwnProcess::Result()).dump().substr(0, 60),
                          ", not ", value.dump().substr(0, 60));
    for (const auto& [name, value] : found.items())
        if (!wanted.contains(name)) lines += text("\n    ", name, " is new: ", value.dump().substr(0, 60));
    return lines;
}

template <class Row>
std::vector<Row> Chosen(std::span<const Row> all, std::string_view names) {
    std::vector<Row> chosen;
    const auto wanted = splitAt(names, ",");
    for (const Row& row : all)
        if (names.empty() || std::ranges::count(wanted, row.name)) chosen.push_back(row);
    check(names.empty() || chosen.size() == wanted.size(), "Not all of these exist: ", names);
    return chosen;
}
}   // namespace

int main(int count, char** words) try {
    std::string deedNames, changeNames;
    unsigned jobs = std::thread::hardware_concurrency();
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string_view option = words[i];
        if (option == "--deeds") deedNames = words[i + 1];
        else if (option == "--changes") changeNames = words[i + 1];
        else check(option == "--jobs" && exposed::parse(words[i + 1], jobs) && jobs > 0, option, " is not understood");
    }
    std::string top = fs::temp_directory_path() / "quarrix-changes-XXXXXX";
    check(mkdtemp(top.data()), "no folder for the games");
    const auto prepared = OwnProcess([&]() -> OwnProcess::Result {
                              Owner(top + "/prepared").Prepare();
                              return true;
                          }).Finish();
    check(!prepared.is_null(), "The saved game could not be prepared.");

    struct Game {
        Deed deed;
        Change change;
        OwnProcess::Result left;
    };
    std::vector<Game> games;
    std::vector<Change> changes = Chosen<Change>(kChanges, changeNames);
    if (changes.front().name != kChanges[0].name) changes.insert(changes.begin(), kChanges[0]);
    for (const Deed& deed : Chosen<Deed>(Deeds(), deedNames))
        for (const Change& change : changes) games.push_back({deed, change, {}});

    std::list<OwnProcess> playing;
    for (size_t begun = 0, ended = 0; ended < games.size(); ++ended) {
        for (; begun < std::min(games.size(), ended + jobs); ++begun)
            playing.emplace_back([&] {
                const std::string folder = text(top, "/", begun);
                fs::copy(top + "/prepared", folder, fs::copy_options::recursive);
                auto left = Play(games[begun].deed, games[begun].change, folder);
                fs::remove_all(folder);
                return left;
            });
        games[ended].left = playing.front().Finish();
        playing.pop_front();
    }
    fs::remove_all(top);

    int wrong = 0;
    const OwnProcess::Result* undisturbed = nullptr;
    for (const Game& game : games) {
        if (game.change.name == kChanges[0].name) undisturbed = &game.left;
        const std::string differences = Differences(game.left, *undisturbed);
        wrong += !differences.empty();
        std::printf("%-10s %-9s %s\n", std::string(game.deed.name).c_str(), std::string(game.change.name).c_str(),
                    differences.empty() ? "the same" : differences.c_str());
    }
    return wrong > 0;
} catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 2;
}
