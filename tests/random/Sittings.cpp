/*
 * Runs one random player through several starts of the same install until his minutes are used up.
 * Play keeps the saved games in one temporary folder and gives each sitting a process of its own,
 * so a crash ends that process and not the run. Experience and clock come back as JSON and are
 * handed to the next sitting; the first one alone goes through Prepare. Settings drawn before the
 * loop belong to the install, those drawn inside it to a single sitting.
 */
#include "tests/random/Sittings.hpp"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "app/Program.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/web.hpp"
#include "engine/device/webcam.hpp"
#include "modes/InGameExtended.hpp"
#include "tests/matches/OwnProcess.hpp"
#include "tests/random/RandomPlayer.hpp"

namespace {
namespace sitting {
namespace fs = std::filesystem;
constexpr float kUsual_s = 600;
constexpr int kClubsPackage = 203, kVeteransCoins = 400'000;
constexpr int64_t kDay_ms = 86'400'000;
// ID stands twice so that it is drawn more often.
const std::vector<std::string> kCountries = {"ID", "ID", "US", "BR", "SA", "DE", "IN"};
const std::vector<Vec2> kWindows = {{1280, 800}, {1920, 1080}, {3440, 1440}, {1024, 768}};
constexpr const char* kSwitches[] = {
    "CBM_ENABLED",
    "GDPR_FORM_ENABLED",
    "GMAIL_AUTH_ENABLED",
    "GALLERY_ENABLED",
    "ENABLE_SOUND_TOLVASH_STANDARD",
    "KOMENTATOR_DEFAULT_ENABLED",
    "ENABLE_MODEL_RENDANO",
    "ABOUT_US_DETAIL_ENABLED",
    "STATISTIK_SEND_CHALLENGE",
    "STATISTIK_MENU_CHALLENGE",
    "STATISTIK_MENU_TERBARU_USER_IMAGE",
    "VID_MOTIVATIONAL_CUSTOM_ENABLE",
    "ADS_CUSTOM_ENABLED",
    "ADS_PROVIDER_VIDORAADS_ENABLE",
    "ADS_PROVIDER_APPLOVIN_ENABLE",
    "ADS_PROVIDER_SMAATO_ENABLE",
    "ADS_PROVIDER_INMOBI_ENABLE",
    "ADS_PROVIDER_FACEBOOK_ENABLE",
    "ADS_PROVIDER_APPNEXT_ENABLE",
    "BANNER_MENU_ENABLE",
    "BANNER_GAME_BABAK_1_ENABLE",
    "CACHE_TEAM_ENABLE",
    "CACHE_MATCH_ENABLE",
    "CLASICO_STEP1_DISABLED_V2",
    "ENABLE_KLASEMEN_OFFLINE",
    "MODERASI_CHAT"};

Bitmap PlainPhoto(int width, int height) {
    Bitmap photo(width, height);
    std::ranges::fill(photo.pixels, 0xff2060a0);
    return photo;
}

/// His home folder with a few photos, a camera that films nobody, and a browser that does nothing.
class Room {
public:
    Room() {
        // mkdtemp writes the real name over the X's in folder_ itself, so the paths below must be
        // built after it.
        check(mkdtemp(folder_.data()), "no folder can be made for the random player");
        for (const char* inside : {"/bin", "/home/Pictures/holiday"}) fs::create_directories(folder_ + inside);
        // Enter puts this bin first in PATH, so a call of xdg-open finds a program that does
        // nothing and succeeds.
        fs::create_symlink("/bin/true", folder_ + "/bin/xdg-open");
    }
    ~Room() { fs::remove_all(folder_); }

    /// For this process, and for good.
    void Enter() const {
        setenv("HOME", Home().c_str(), 1);
        setenv("PATH", text(folder_, "/bin:/usr/bin:/bin").c_str(), 1);
        // Without these variables, programs that follow the XDG rules fall back to folders below
        // HOME, which lies in this room.
        for (const char* name : {"XDG_CACHE_HOME", "XDG_CONFIG_HOME", "XDG_DATA_HOME"}) unsetenv(name);
        WebRequest::online(false);
        Webcam::replace([] { return PlainPhoto(64, 48); });
        // One ordinary photo and two extreme shapes, a single pixel and a strip of 900 by 7, for
        // whatever crops or scales them.
        for (const auto& [width, height] : {std::pair{320, 240}, {1, 1}, {900, 7}}) {
            check(writePng(PlainPhoto(width, height), text(Home(), "/Pictures/photo-", width, ".png")),
                  "no photo can be written");
        }
        // Bears the name of a picture but holds plain text, so that loading it has to fail.
        check(writeFile(Home() + "/Pictures/letter.jpg", "no picture"), "no file can be written");
    }
    std::string SavedGames() const { return folder_ + "/saved"; }

private:
    std::string Home() const { return folder_ + "/home"; }
    std::string folder_ = (fs::temp_directory_path() / "quarrix-XXXXXX").string();
};

void MakeVeteran(Chance& dice) {
    WayIn::SkipFirstDay();
    store().AddCoin(kVeteransCoins);
    store().setChallengeLock(3);
    // Relies on the modes from the first to the last named here being consecutive numbers.
    for (int game = InGameExtended::CHALLENGE_MODE_VOLLEY_KICK; game <= InGameExtended::CHALLENGE_MODE_FREEKICK_KIPER;
         ++game)
        store().saveDataInt(text(RankManager_Script::CHALLENGE_LEVEL, game), dice.whole(0, 15));
}

/// What the install has been through before he sits down for the first time.
void Prepare(MatchBench& bench, uint64_t seed, Chance& dice) {
    const auto isReady = [] { return GlobalClass::ready && FirebaseManagement::instance->firebaseReady; };
    // The game must be up before the store is filled and the settings are written.
    check(bench.RunUntil(isReady, 60), "the game did not start");
    // The remainders combine: seed 6 is a veteran with random switches, seed 3 a new player with
    // them, seed 4 a veteran without, and seed 5 has neither.
    if (seed % 2 == 0) MakeVeteran(dice);
    if (seed % 3 != 0) return;
    for (const char* key : kSwitches) Program::WriteSetting(text(key, dice.odds(0.7f) ? " 1" : " 0"));
}
}   // namespace sitting
}   // namespace

Experience Sittings::Play() const {
    using namespace sitting;
    const Room room;
    Chance dice(seed);
    Options options;
    options.headless = true;
    options.data = room.SavedGames();
    // Seeds 2 and 3 have the package, 4 and 5 do not, 6 and 7 do again. So it goes with veterans
    // and new players alike.
    options.package = seed % 4 >= 2 ? kClubsPackage : 0;
    options.settings["COUNTRY"] = dice.pick(kCountries);

    Experience experience;
    experience.favourite = dice.whole(0, 99);
    int64_t now_ms = 0;
    for (int number = 1; experience.Total_s() < minutes * 60; ++number) {
        const Vec2 window = dice.pick(kWindows);
        options.width = int(window.x), options.height = int(window.y);
        options.seed = dice.next();
        // Between 300 and 900 s, but no more than what is left: with 30 minutes, of which 1700 s
        // are gone, at most 100 s.
        const float length_s = std::min(kUsual_s * dice.real(0.5f, 1.5f), float(minutes * 60 - experience.Total_s()));
        const auto sit = [&]() -> nlohmann::ordered_json {
            // Comes before the bench, so that the game already starts with the new HOME and
            // without the web.
            room.Enter();
            MatchBench bench("strong", options);
            if (number > 1) Clock::startAt(now_ms, Clock::utcOffset_min());
            // One more than the game's seed, so that the player's dice do not repeat the game's
            // own draws.
            RandomPlayer player(bench, *options.seed + 1, experience, tells);
            if (number == 1) Prepare(bench, seed, dice);
            ++experience.counts["starts"];
            player.Play(length_s, places);
            // What changes in the sitting's process reaches Play by this pair alone: first the
            // experience, then the date at which he stopped.
            return {experience.ToJson(), Clock::millis()};
        };
        if (tells) std::puts(text("SITTING ", number).c_str());
        const size_t findsBefore = experience.finds.size();
        const auto after = OwnProcess(sit).Finish();
        // Null means that the process ended without an answer. What he learnt in that sitting is
        // lost, and the experience from before it stays.
        if (after.is_null()) experience.finds.push_back("the game crashed or hung");
        else experience = Experience::FromJson(after[0]);
        // Starts behind the older finds, which already carry the number of their own sitting.
        for (size_t i = findsBefore; i < experience.finds.size(); ++i)
            experience.finds[i] = text("seed ", seed, ", sitting ", number, ": ", experience.finds[i]);
        // Without an answer there is no date from which the next sitting could go on.
        if (after.is_null()) break;
        // He comes back at once, a day later or two days later, so daily events are met between
        // starts too.
        now_ms = after[1].get<int64_t>() + dice.whole(0, 2) * kDay_ms;
    }
    return experience;
}
