// listen [--seed 3] [--commentator] [--evening] [--into FOLDER]
//
// Plays a stretch of a match as fast as it can, hears what a player would, and prints its figures beside what is
// wanted: a goal of each side, a miss, half time and a shoot-out, with an average user. --into keeps the sound: mix.wav
// is everything, crowd.wav the crowd alone, of the same match. --evening goes through menus, challenges, table soccer
// and matches to their end instead, with both volumes at their loudest, and looks only for too high samples and clicks.
// It ends with 1 when a figure misses what is wanted.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>

#include "app/AudioManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/folders.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/listen/Figures.hpp"
#include "tests/listen/Recorder.hpp"
#include "tests/listen/Scenes.hpp"
#include "tests/matches/CommandLine.hpp"
#include "tests/matches/MatchBench.hpp"
#include "tests/matches/OwnProcess.hpp"

using Json = OwnProcess::Result;

namespace {
// ---- what was heard -------------------------------------------------------------------------------------------------

constexpr size_t kComesIn = 3;   // half seconds in which a song rises to its loudness

/// By half seconds from the first picture of the stadium on.
struct Course {
    std::vector<float> lufs, ball_m;
    std::vector<bool> openPlay, shootOut, awaitsKick, stadium, speech, onlySongs;
};

Course CourseOf(const Recorder& heard) {
    Course course;
    course.lufs = figures::loudnessByHalfSeconds(heard.samples);
    const size_t count = course.lufs.size();
    course.ball_m.resize(count);
    for (auto* all :
         {&course.openPlay, &course.shootOut, &course.awaitsKick, &course.stadium, &course.speech, &course.onlySongs})
        all->assign(count, true);
    std::vector<int> frames(count);
    std::vector<bool> sung(count, true);
    for (const Recorder::Frame& frame : heard.frames) {
        const size_t i = frame.at / (Recorder::kRate / 2);
        if (i >= count) break;
        ++frames[i];
        course.ball_m[i] += frame.ball_m;
        if (frame.state != InGameState::PLAYING || !frame.running) course.openPlay[i] = false;
        if (frame.state != InGameState::PINALTI) course.shootOut[i] = false;
        if (!frame.awaitsKick) course.awaitsKick[i] = false;
        if (!frame.stadium) course.stadium[i] = false;
        if (!frame.speech) course.speech[i] = false;
        if (!frame.song) sung[i] = false;
        if (frame.speech || frame.effect) course.onlySongs[i] = false;
    }
    // A kick can silence a song before it has come in.
    for (size_t i = 0; i < count; ++i)
        for (size_t before = 0; before < kComesIn; ++before)
            if (i < before || !sung[i - before]) course.onlySongs[i] = false;
    for (size_t i = 0; i < count; ++i) course.ball_m[i] /= float(std::max(frames[i], 1));
    return course;
}

/// What the stands sing, and the half second in which it begins.
Json SongsIn(const Recorder& heard) {
    constexpr double kSoonAfter_s = 30;   // a roar or two
    Json songs;
    for (const auto& [at_s, loudspeaker, file, place] : heard.begun) {
        if (loudspeaker != "chant" && loudspeaker != "anthem") continue;
        const bool afterGoal = std::ranges::any_of(heard.frames, [&, at_s = at_s](const Recorder::Frame& frame) {
            const double ago_s = at_s - double(frame.at) / Recorder::kRate;
            return frame.state == InGameState::GOAL && ago_s >= 0 && ago_s < kSoonAfter_s;
        });
        songs.push_back({{"kind", loudspeaker == "anthem" ? "anthems"
                                  : afterGoal             ? "chants after goals"
                                                          : "chants"},
                         {"from", size_t(at_s * 2)}});
    }
    return songs;
}

/// Takes of one sound are called "kick.ogg", "kick~2.ogg" and so on.
int RepeatsIn(const std::vector<Recorder::Begun>& begun) {
    std::map<std::string, std::string> last;
    int repeats = 0;
    for (const auto& [at_s, loudspeaker, file, place] : begun) {
        if (loudspeaker != "center") continue;
        const std::string kind = file.substr(0, file.find_first_of("~."));
        const bool varies =
            kind.starts_with("audioKick") || kind.starts_with("audioPrit") || kind.starts_with("audioCommon") ||
            kind.starts_with("audioPenonton") || kind.starts_with("stadionGol") || kind.starts_with("ball") ||
            kind == "groanAtGoal" || kind == "crowdGrumble";
        if (varies && std::exchange(last[kind], file) == file) ++repeats;
    }
    return repeats;
}

/// How much louder kicks are on the side on which they lie, dB: the mean of all that can be made out.
float KicksAside(const Recorder& heard) {
    float sum = 0;
    int kicks = 0;
    for (const auto& [at_s, loudspeaker, file, place] : heard.begun) {
        if (!file.starts_with("audioKick")) continue;
        const auto right_dB = figures::sideOf(heard.samples, size_t(std::llround(at_s * Recorder::kRate)));
        if (right_dB) sum += std::copysign(1.0f, place) * *right_dB, ++kicks;
    }
    return kicks ? sum / float(kicks) : 0;
}

/// The roar or groan that began next after that moment, as it lies in its file.
std::vector<float> RoarAfter(const Recorder& heard, double at_s) {
    for (const auto& begun : heard.begun)
        if (begun.at_s > at_s - 0.1 && (begun.file.starts_with("stadionGol") || begun.file.starts_with("groanAtGoal")))
            return samples(*soundFile(Folders::shipped() + "/" + begun.file));
    fail("nobody roars after the goal at ", at_s, " s");
}

Json GoalsIn(const Recorder& heard) {
    Json goals;
    for (size_t i = 1; i < heard.frames.size(); ++i) {
        const auto &before = heard.frames[i - 1], &now = heard.frames[i];
        const bool ours = now.ours > before.ours, theirs = now.theirs > before.theirs;
        if (now.state != InGameState::GOAL || ours == theirs) continue;
        const auto take = RoarAfter(heard, double(now.at) / Recorder::kRate);
        const auto roar = figures::roarAt(heard.samples, now.at, take);
        goals.push_back({{"ours", ours}, {"delay", roar.delay_s}, {"lasts", roar.lasts_s}, {"ripple", roar.ripple_dB}});
    }
    return goals;
}

Json ExtremesOf(const Recorder& heard) {
    const auto highest = std::ranges::max_element(heard.samples, {}, [](float sample) { return std::abs(sample); });
    return {{"peak", std::abs(*highest)}, {"clicks", figures::clicksIn(heard.samples)}, {"seconds", heard.seconds()}};
}

Json Listen(Recorder::Hears hears, uint64_t seed, bool commentator, const std::string& file) {
    logTo([](std::string_view) {});
    MatchBench bench("average", seed);
    check(bench.RunUntil([&] { return InGameState_Script::instance->OnGameMode; }, 120), "no match begins");
    AudioManager_Script::instance->enableSoundTolvashStandard = commentator;
    Recorder heard(hears);
    PlayStretch(bench);
    if (!file.empty()) heard.write(file);
    const Course course = CourseOf(heard);
    Json result{{"lufs", course.lufs},
                {"ball", course.ball_m},
                {"open", course.openPlay},
                {"stadium", course.stadium},
                {"speech", course.speech},
                {"shootOut", course.shootOut},
                {"awaitsKick", course.awaitsKick},
                {"onlySongs", course.onlySongs}};
    if (hears == Recorder::Hears::OnlyTheCrowd) return result;
    result.update({{"extremes", ExtremesOf(heard)},
                   {"repeats", RepeatsIn(heard.begun)},
                   {"aside", KicksAside(heard)},
                   {"goals", GoalsIn(heard)},
                   {"songs", SongsIn(heard)}});
    const auto whistle = figures::flutterOf(samples(*AudioManager_Script::instance->audioPritLong));
    result["whistle"] = {whistle.lowest_Hz, whistle.highest_Hz, whistle.swings_Hz};
    return result;
}

// ---- the table ------------------------------------------------------------------------------------------------------

float Share(std::vector<float> values, float share) {
    if (values.empty()) return 0;
    std::ranges::sort(values);
    return values[size_t(share * float(values.size() - 1))];
}

std::string Rounded(double value, int digits) {
    char text[32];
    std::snprintf(text, sizeof text, "%.*f", digits, value);
    return text;
}

std::vector<std::string> missed;   // rows

void Row(const std::string& what, const std::string& now, const char* wanted, bool holds) {
    std::printf("%-70s %-24s %-24s%s\n", what.c_str(), now.c_str(), wanted, holds ? "" : "  MISSED");
    if (!holds) missed.push_back(what);
}

bool Within(double least, double value, double most) { return least <= value && value <= most; }

/// The median of how much louder than the crowd is what lies over it, in those half seconds of that part of the match.
std::optional<float> OverTheCrowd(const Json& mix, const Json& crowd, const char* part, const char* when,
                                  size_t from = 0, size_t to = SIZE_MAX) {
    const std::vector<float> all = mix["lufs"], below = crowd["lufs"];
    const std::vector<bool> during = mix[part], counts = mix[when];
    const auto power = [](float lufs) { return std::pow(10.0f, lufs / 10); };
    std::vector<float> over;
    for (size_t i = from; i < std::min({all.size(), below.size(), to}); ++i)
        if (during[i] && counts[i] && all[i] > below[i] + 0.1f)
            over.push_back(10 * std::log10(power(all[i]) - power(below[i])) - below[i]);
    constexpr size_t kShortest = 4;   // a song that a goal cuts off has hardly come in
    return over.size() < kShortest ? std::nullopt : std::optional(Share(over, 0.5f));
}

/// Each of a kind by itself: the median of all would hide one that is drowned behind one that shouts.
void PrintSongs(const Json& mix, const Json& crowd, std::string_view kind) {
    constexpr size_t kSung = 22;   // half seconds; then its last note fades away
    std::string each;
    bool begun = false, hold = true;
    const Json& songs = mix["songs"];
    for (size_t i = 0; i < songs.size(); ++i) {
        if (songs[i]["kind"] != kind) continue;
        begun = true;
        const size_t from = songs[i]["from"], next = i + 1 < songs.size() ? size_t(songs[i + 1]["from"]) : SIZE_MAX;
        const auto over_dB =
            OverTheCrowd(mix, crowd, "stadium", "onlySongs", from + kComesIn, std::min(next, from + kSung));
        if (!over_dB) continue;   // it was cut off, or something else sounded all the time
        each += (each.empty() ? "" : ", ") + Rounded(*over_dB, 1);
        hold = hold && Within(3, *over_dB, 7);
    }
    Row(text(kind, " over the crowd, dB"),
        !begun         ? "none"
        : each.empty() ? "never alone"
                       : each,
        "3 to 7 each", begun && hold);
}

/// How much softer everything is in the last second before a penalty is struck than in the rest of the shoot-out.
float HeldBreath(const Json& mix) {
    const std::vector<float> lufs = mix["lufs"];
    const std::vector<bool> during = mix["shootOut"], awaits = mix["awaitsKick"];
    std::vector<float> before, rest;
    for (size_t i = 0; i + 2 < lufs.size(); ++i) {
        if (!during[i]) continue;
        const bool last = awaits[i] && (!awaits[i + 1] || !awaits[i + 2]);
        (last ? before : rest).push_back(lufs[i]);
    }
    return Share(rest, 0.5f) - Share(before, 0.5f);
}

void PrintExtremes(const std::string& where, const Json& of) {
    const double peak = of["peak"];
    const int clicks = of["clicks"];
    Row(where + "highest sample; clicks", text(Rounded(peak, 2), "; ", clicks), "at most 0.9; 0",
        peak <= 0.9 && clicks == 0);
}

void PrintTable(const Json& mix, const Json& crowd) {
    const std::vector<float> crowdLufs = crowd["lufs"], ball_m = crowd["ball"];
    const std::vector<bool> open = crowd["open"], stadium = crowd["stadium"];
    std::vector<float> inPlay;
    float step = 0, silence_s = 0;
    for (size_t i = 0; i < crowdLufs.size(); ++i) {
        if (open[i]) inPlay.push_back(crowdLufs[i]);
        if (i > 0 && open[i] && open[i - 1]) step = std::max(step, std::abs(crowdLufs[i] - crowdLufs[i - 1]));
        if (stadium[i] && crowdLufs[i] < -40) silence_s += 0.5f;
    }
    std::printf("%-70s %-24s %s\n", "", "now", "wanted");
    // The crowd makes room for the commentator, and his voice lies over its roars: without him they are measured alone.
    const auto speech_dB = OverTheCrowd(mix, crowd, "open", "speech");
    const float softest = Share(inPlay, 0.05f), loudest = Share(inPlay, 0.95f);
    if (!speech_dB)
        Row("crowd in open play, from its softest to its loudest twentieth, LUFS",
            text(Rounded(softest, 1), " to ", Rounded(loudest, 1)), "-24 to -18",
            Within(-24.05, softest, -17.95) && Within(-24.05, loudest, -17.95));
    const float follows = figures::correlation(ball_m, crowdLufs, open, 6);
    Row("its loudness against the ball's distance from the half-way line", Rounded(follows, 2), "over 0.5",
        follows > 0.5f);
    Row("its highest step from one half second of open play to the next, dB", Rounded(step, 1), "at most 3", step <= 3);
    Row("it is silent while the stadium is in the picture, s", Rounded(silence_s, 1), "0", silence_s == 0);
    for (const Json& goal : mix["goals"]) {
        const bool ours = goal["ours"];
        const double delay_s = goal["delay"], lasts_s = goal["lasts"], ripple_dB = goal["ripple"];
        Row(text(ours ? "our" : "their", " goal: delay; within 8 dB of the peak, s"),
            text(Rounded(delay_s, 2), "; ", Rounded(lasts_s, 1)), ours ? "under 0.3; 10 and more" : "under 0.3",
            delay_s < 0.3 && (!ours || lasts_s >= 10));
        if (ours && !speech_dB)
            Row("ripple of the roar's spectrum, dB", Rounded(ripple_dB, 2), "at most 2.4", ripple_dB <= 2.4);
    }
    const Json& whistle = mix["whistle"];
    Row("whistle: swing and flutter, Hz",
        text(Rounded(whistle[0], 0), " to ", Rounded(whistle[1], 0), "; ", Rounded(whistle[2], 0)),
        "2470 to 2930; 70 to 80", whistle[0] >= 2470 && whistle[1] <= 2930 && Within(70, whistle[2], 80));
    const int repeats = mix["repeats"];
    Row("kicks, whistles and reactions that equal the one before", text(repeats), "0", repeats == 0);
    const float aside_dB = mix["aside"];
    Row("kicks are louder on the side on which they lie, dB", Rounded(aside_dB, 1), "at least 2", aside_dB >= 2);
    for (const auto& [part, name] : {std::pair{"open", "open play"}, {"shootOut", "the shoot-out"}}) {
        const auto songs_dB = OverTheCrowd(mix, crowd, part, "onlySongs");
        const std::vector<bool> during = mix[part];
        const bool begun = std::ranges::any_of(mix["songs"], [&](const Json& song) {
            const size_t whole = size_t(song["from"]) + 1;   // its first half second may belong to what was before
            return whole < during.size() && during[whole];
        });
        Row(text("songs over the crowd in ", name, ", dB"),
            songs_dB ? Rounded(*songs_dB, 1)
            : begun  ? "never alone"
                     : "none",
            "3 to 7", songs_dB ? Within(3, *songs_dB, 7) : begun);
    }
    for (const auto* kind : {"chants after goals", "anthems"}) PrintSongs(mix, crowd, kind);
    const float hush_dB = HeldBreath(mix);
    Row("the second before a penalty is softer than the rest, dB", Rounded(hush_dB, 1), "at least 6", hush_dB >= 6);
    if (speech_dB) Row("the commentator over the crowd, dB", Rounded(*speech_dB, 1), "at least 5", *speech_dB >= 5);
    PrintExtremes("", mix["extremes"]);
}

void PrintMatch(uint64_t seed, bool commentator, const std::string& folder) {
    const auto listen = [&](Recorder::Hears hears, const char* name) {
        return OwnProcess([=] { return Listen(hears, seed, commentator, folder.empty() ? "" : folder + name); });
    };
    OwnProcess mix = listen(Recorder::Hears::Everything, "mix.wav"),
               crowd = listen(Recorder::Hears::OnlyTheCrowd, "crowd.wav");
    const Json heard = mix.Finish(), murmur = crowd.Finish();
    check(heard.is_object() && murmur.is_object(), "the match did not come to its end");
    PrintTable(heard, murmur);
}

void PrintEvening(uint64_t seed, const std::string& folder) {
    const auto scenes = EveningScenes();
    const auto play = [&](uint64_t number) -> Json {
        logTo([](std::string_view) {});
        const auto heard = scenes[number].play(seed);
        if (!folder.empty()) heard->write(text(folder, scenes[number].name, ".wav"));
        return ExtremesOf(*heard);
    };
    SeedRange{.first = 0, .last = scenes.size() - 1, .jobs = 2}.PlayEach(play, [&](uint64_t number, const Json& heard) {
        if (!heard.is_object()) return Row(std::string(scenes[number].name), "did not come to its end", "", false);
        const double minutes = double(heard["seconds"]) / 60;
        PrintExtremes(text(scenes[number].name, ", ", Rounded(minutes, 1), " minutes: "), heard);
    });
}
}   // namespace

int main(int count, char** words) try {
    uint64_t seed = 3;
    bool commentator = false, evening = false;
    std::string folder;
    for (CommandLine line({words + 1, words + count}); !line.Empty();) {
        const std::string_view option = line.NextOption();
        if (option == "--seed") check(exposed::parse(line.Value(), seed), "--seed needs a number");
        else if (option == "--commentator") commentator = true;
        else if (option == "--evening") evening = true;
        else if (option == "--into") folder = line.Value() + "/";
        else fail("there is no option ", option, ": --seed 3, --commentator, --evening, --into FOLDER");
    }
    if (!folder.empty()) std::filesystem::create_directories(folder);
    if (evening) PrintEvening(seed, folder);
    else PrintMatch(seed, commentator, folder);
    for (const std::string& row : missed) std::fprintf(stderr, "missed: %s\n", row.c_str());
    return missed.empty() ? 0 : 1;
} catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 2;
}
