// Plays two weeks of evenings as somebody who wants to play football, and counts what comes between him and the ball.
//
//     evenings GAME                           a new player's whole first day, then 14 days of two matches
//     evenings GAME --days 14 --matches 10    of ten matches
//     evenings GAME --days 1 --tell           names each window as it comes
//
// He presses Space at whatever lies before him; every other day he watches each match's opening to its end. The clock
// of a match is set forward, so that each half lasts some seconds. The program fails when a figure is worse than
// tests/figures.md allows.
#include <algorithm>
#include <cstdio>
#include <iostream>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

#include "tests/flows/Flow.hpp"

namespace {

/// What waits for a press, by a button that it has.
struct Window {
    enum Kind { Plain, Sells, Refuses, Asks, Goal };   // a goal is no interruption
    std::string_view button;
    Kind kind = Plain;
};
constexpr Window kWindows[] = {
    {"spot/close", Window::Sells},
    {"house/leave", Window::Sells},
    {"promotions/close", Window::Sells},
    {"popupAdditionalTime/decline", Window::Sells},
    {"rating/skip", Window::Asks},
    {"power-too-low/recharge", Window::Refuses},
    {"duty/close", Window::Refuses},
    {"chooser/language-en"},
    {"form/save"},
    {"chooser/next"},
    {"home/play"},
    {"hub/play"},
    {"opening/skip"},
    {"card/start"},
    {"pages/next"},
    {"form/close"},   // the stadium's options, once
    {"opponents/start"},
    {"choices/go-on"},
    {"training/real-match"},
    {"kick-off/start"},
    {"popupMidhalfIklan/continue"},
    {"popupMidhalf/continue"},
    {"popupEndFull/continue"},
    {"popupEndResume/continue"},
    {"popupEndBonus/claim"},
    {"past-season/close"},
    {"reward/claim"},
    {"mini-challenges/free-kick"},
    {"skill/next"},
    {"tips/next"},
    {"challenge-play/start"},
    {"challenge-play/shoot", Window::Goal},
    {"to-result/continue"},
    {"second-chance/no", Window::Sells},
    {"result/next"},
    {"reward/ok"},
    {"slow/no"},
    {"celebration/go-on", Window::Goal},
    {"celebration/skip", Window::Goal},
};
constexpr double kLook_s = 0.1;
bool verbose = false;   // --tell: each window as it comes

struct Figures {
    int presses = 0, pressesToTheBall = 0,   // or to what he wants to see
        windows = 0, selling = 0, refusals = 0, ratings = 0;
    double seconds = 0, longestWait_s = 0;
};

class Player {
public:
    explicit Player(const std::string& game) : flow_(game) {}

    void Do(const std::string& line) { flow_.line(line); }
    Json Ask(const std::string& command) { return flow_.value(command); }

    /// From the start of the game on; the figures begin anew.
    void SwitchOn(const std::string& date) {
        Do("start");
        Do("date " + date + " 18:30");
        Begin();
    }
    void Begin() { now_ = {}, before_ = nullptr, since_s_ = 0; }
    void WatchOpenings(bool whole) { watchesOpenings_ = whole; }
    const Figures& Counted() const { return now_; }

    void Await(const std::string& button) {
        for (const double end_s = now_.seconds + 10; !Has(Ask("tappable"), button); Pass())
            if (now_.seconds > end_s) throw std::runtime_error(button + " cannot be reached\n" + flow_.screen());
    }
    /// By hand, where Space is not enough.
    void Press(const std::string& button) {
        Do("wait " + button + " 10");
        Do("tap " + button);
        Count();
    }
    void Key(const std::string& key) {
        Do("key " + key);
        Count();
    }

    /// The rest of a half goes by, up to its whistle.
    void SetClock(int minute) {
        Do("minute " + std::to_string(minute));
        while (Ask("field InGameState_Script.state") == 0) Do("advance 0.1");
        since_s_ = now_.seconds;
    }

    /// Presses Space at each window, until this button can be reached, or the ball is at play.
    void GoOn(std::string_view until, double limit_s = 120) {
        for (const double end_s = now_.seconds + limit_s; now_.seconds < end_s; Pass()) {
            HearToast();
            const Json front = Ask("tappable");
            if (until.empty() ? IsBallAtPlay(front) : Has(front, until)) return Arrive();
            const Window* window = Before(front);
            if (watchesOpenings_ && Has(front, "opening/skip")) {
                since_s_ = now_.seconds;   // a key would go on
                continue;
            }
            if (window && window != before_ && window->kind != Window::Goal) Meet(*window);
            before_ = window;
            if (window) Strike();
        }
        throw std::runtime_error("he does not get to " + std::string(until.empty() ? "the ball" : until) + " before " +
                                 Ask("tappable").dump() + "\n" + flow_.screen());
    }

private:
    static bool Has(const Json& front, std::string_view button) {
        return std::ranges::any_of(front, [&](const Json& one) { return one.get<std::string>() == button; });
    }
    static const Window* Before(const Json& front) {
        const auto found = std::ranges::find_if(kWindows, [&](const Window& one) { return Has(front, one.button); });
        return found == std::end(kWindows) ? nullptr : found;
    }
    bool IsBallAtPlay(const Json& front) {
        return Has(front, "controls/layout") && Ask("field InGameState_Script.state") == 0;
    }
    void Pass() {
        Do("advance 0.1");
        now_.seconds += kLook_s;
    }
    void Count() { ++now_.presses, Arrive(); }
    /// A key has led on: whatever came before it was a wait.
    void Arrive() {
        now_.longestWait_s = std::max(now_.longestWait_s, now_.seconds - since_s_);
        since_s_ = now_.seconds;
    }

    void Meet(const Window& window) {
        if (verbose)
            std::printf("%6.1f s, after %4.1f s: %s\n", now_.seconds, now_.seconds - since_s_, window.button.data());
        ++now_.windows;
        now_.selling += window.kind == Window::Sells;
        now_.refusals += window.kind == Window::Refuses;
        now_.ratings += window.kind == Window::Asks;
    }
    /// It counts when something comes of it.
    void Strike() {
        const Json front = Ask("tappable");
        Do("key Space");
        Pass();
        struckInVain_ = Ask("tappable") == front;
        if (!struckInVain_) Count();
    }
    /// One that comes after a key, and nothing else with it, says no.
    void HearToast() {
        const std::string before = std::exchange(toast_, Ask("field SplashManager_Script.message").get<std::string>());
        if (!struckInVain_ || toast_ == before) return;
        if (verbose) std::printf("%6.1f s: refused, \"%s\"\n", now_.seconds, toast_.c_str());
        ++now_.refusals;
    }

    Flow flow_;
    Figures now_;
    const Window* before_ = nullptr;
    double since_s_ = 0;   // when a key last led on
    bool watchesOpenings_ = false;
    bool struckInVain_ = false;
    std::string toast_;   // the latest
};

constexpr int kIndonesia = 100, kArgentina = 122;   // with a league in his country, and with none

/// The training, too: its first ball is his first one.
Figures GoToFirstBall(Player& player, int favourite) {
    player.SwitchOn("2026-01-01");
    player.Do("set COUNTRY_ ID");
    player.GoOn("form/save");
    player.Do("type budi");
    player.Key("Return");
    player.Do("type Bogor");
    player.Key("Return");
    player.Await("chooser/next");
    const std::string team = "chooser/team-" + std::to_string(favourite);
    player.Do("reveal " + team);
    player.Press(team);
    player.GoOn("");
    return player.Counted();
}

struct Ending {
    const char* name;
    int ours, theirs;
};
constexpr Ending kEndings[] = {{"won", 2, 0}, {"drawn", 1, 1}, {"lost", 0, 2}};

/// From the first ball to where the next match waits. It is at play for some seconds in each half.
void PlayMatch(Player& player, const Ending& ending) {
    player.Do("advance 3");
    player.Do("score " + std::to_string(ending.ours) + " " + std::to_string(ending.theirs));
    player.SetClock(45);
    player.GoOn("");
    player.Do("advance 3");
    player.SetClock(90);
    player.GoOn("hub/play");
}

/// From the hub to the hub again.
Figures GoThroughMatch(Player& player, const Ending& ending) {
    player.Begin();
    player.GoOn("");
    const int toTheBall = player.Counted().presses;
    PlayMatch(player, ending);
    Figures counted = player.Counted();
    counted.pressesToTheBall = toTheBall;
    return counted;
}

/// After the first ball: the rest of the training, a challenge and a lost match, by Space alone.
Figures GoThroughFirstDay(Player& player) {
    player.Begin();
    player.SetClock(45);
    player.GoOn("mini-challenges/free-kick");
    player.GoOn("training/real-match", 600);
    player.GoOn("");
    PlayMatch(player, kEndings[2]);
    return player.Counted();
}

/// By two presses he sees a dance and its price, by two more it is his.
Figures BuyDance(Player& player) {
    player.GoOn("home/play");
    const Json before = player.Ask("text home/coins/amount");
    player.Begin();
    player.Press("home/shop");
    player.Press("shows/dances");
    player.Ask("text dances/buy/price");
    const int seen = player.Counted().presses;
    player.Press("dances/buy");
    player.Press("offer/yes");
    Figures counted = player.Counted();
    counted.pressesToTheBall = seen;
    player.Do("advance 3");
    player.Do("text dance-10/lock/price");
    player.Do("! is not shown");
    player.Do("tap dances/done");
    player.Do("advance 1");
    player.Do("tap counter/big/close");
    player.Do("advance 1");
    if (player.Ask("text home/coins/amount") == before) throw std::runtime_error("the dance was not sold");
    return counted;
}

Figures Worst(const Figures& a, const Figures& b) {
    return {std::max(a.presses, b.presses), std::max(a.pressesToTheBall, b.pressesToTheBall),
            std::max(a.windows, b.windows), std::max(a.selling, b.selling),
            a.refusals + b.refusals,        a.ratings + b.ratings,
            std::max(a.seconds, b.seconds), std::max(a.longestWait_s, b.longestWait_s)};
}

/// All that is counted over the evenings: the worst of each.
struct Evenings {
    Figures first, firstDay, dance, around[std::size(kEndings)];
    int known = 0;   ///< presses from switching on to the ball
};

void BeginAs(int favourite, Player& player, Evenings& counted) {
    counted.first = Worst(counted.first, GoToFirstBall(player, favourite));
    counted.firstDay = Worst(counted.firstDay, GoThroughFirstDay(player));
}

Evenings GoThrough(const char* game, int days, int matches) {
    Evenings counted;
    {
        Player other(game);
        BeginAs(kArgentina, other, counted);
    }
    Player player(game);
    BeginAs(kIndonesia, player, counted);
    player.Do("set MYCOINT_ 20000");
    size_t played = 0;
    for (int day = 2; day <= days + 1; ++day) {
        player.SwitchOn("2026-01-" + std::string(day < 10 ? "0" : "") + std::to_string(day));
        if (day == 2) counted.dance = BuyDance(player);
        player.WatchOpenings(day % 2 == 1);
        player.GoOn("hub/play");
        const int toTheHub = player.Counted().presses;
        for (int match = 0; match < matches; ++match) {
            const size_t ending = played++ % std::size(kEndings);
            const Figures around = GoThroughMatch(player, kEndings[ending]);
            if (match == 0 && day > 2) counted.known = std::max(counted.known, toTheHub + around.pressesToTheBall);
            counted.around[ending] = Worst(counted.around[ending], around);
        }
    }
    return counted;
}

struct Row {
    std::string what;
    double counted, atMost;
};

std::vector<Row> RowsOf(const Evenings& all) {
    std::vector<Row> rows = {
        {"presses from switching on to the first ball, new player", double(all.first.presses), 16},
        {"known player, Space alone", double(all.known), 9},
        {"seconds, new player", all.first.seconds, 35},
        {"refused presses on the first day", double(all.first.refusals + all.firstDay.refusals), 0},
        {"windows that sell on that day: a second try at a lost challenge", double(all.firstDay.selling), 1},
        {"rating questions on the first day", double(all.firstDay.ratings), 0},
        {"presses from the home screen to a dance in motion, with its price", double(all.dance.pressesToTheBall), 2},
        {"to its purchase", double(all.dance.presses), 4},
    };
    for (size_t ending = 0; ending < std::size(kEndings); ++ending) {
        const Figures& counted = all.around[ending];
        const std::string match = std::string("a ") + kEndings[ending].name + " match";
        rows.insert(rows.end(), {{"windows around " + match, double(counted.windows), 13},
                                 {"those that sell among them", double(counted.selling), 0},
                                 {"seconds in which no key goes on, around " + match, counted.longestWait_s, 2},
                                 {"refused kick-offs", double(counted.refusals), 0},
                                 {"rating questions", double(counted.ratings), 0}});
    }
    return rows;
}

bool Print(std::span<const Row> rows) {
    bool holds = true;
    for (const auto& [what, counted, atMost] : rows) {
        const bool fine = counted <= atMost;
        std::printf("%-66s %6.1f   at most %g%s\n", what.c_str(), counted, atMost, fine ? "" : "   <== too many");
        holds = holds && fine;
    }
    return holds;
}
}   // namespace

int main(int count, char** words) {
    int days = 14, matches = 2;
    for (int i = 2; i < count; ++i) {
        const std::string_view word = words[i];
        if (word == "--tell") verbose = true;
        else if (word == "--days" && i + 1 < count) days = std::atoi(words[++i]);
        else if (word == "--matches" && i + 1 < count) matches = std::atoi(words[++i]);
        else return std::cout << "there is no option " << word << "\n", 2;
    }
    try {
        return Print(RowsOf(GoThrough(words[1], days, matches))) ? 0 : 1;
    } catch (const std::exception& problem) {
        std::cout << problem.what() << "\n";
        return 2;
    }
}
