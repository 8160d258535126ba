/*
 * Plays the game by chance for a given time, in turns of wild pressing and of sensible steps that
 * must lead on or home. Play goes home, picks the outing that is furthest behind its share, visits
 * it and goes home again. Frames run inside Wait, which moves the hands, steps the loop and lets
 * the watchman look, so errors are noticed in the middle of a fit too. Follow seeks a goal step by
 * step; Demand does the same, but complains and throws Stuck when it fails, and Play takes that as
 * the end. One set of dice serves the player and his hands, so an added or moved draw changes what
 * a seed replays.
 */
#include "tests/random/RandomPlayer.hpp"

#include <unistd.h>

#include <algorithm>
#include <cstdlib>

#include "backend/picker/PictureDialog.hpp"
#include "backend/server/backend.hpp"
#include "engine/control/loop.hpp"
#include "engine/input/input.hpp"
#include "engine/physics/physics.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/stage.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/PitchReport.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "monetisation/AdvertPlayer.hpp"
#include "sidegame/LevelController.hpp"

namespace {
namespace roaming {
// Only the ratios matter, the shares need not add up to 100. The names must match what Whereabouts
// returns, because the watchman books the time under those. Time in "training" or "shoot-out" is
// booked apart and does not count for "match".
constexpr Outing kOutings[] = {
    {"menus", 24}, {"match", 36},    {"table-soccer", 7}, {"penalty", 5}, {"volley", 3}, {"bicycle", 4},
    {"header", 3}, {"free-kick", 3}, {"banana", 3},       {"keeper", 3},  {"golden", 3}, {"corner", 3}};
constexpr unsigned kLongestFrame_s = 300;   // of the machine's time: then it hangs, and the alarm ends it
// In 64 bits, since a leap of 9600 hours makes 34,560,000,000 ms, more than an int holds.
constexpr int64_t kHour_ms = 3'600'000;

/// For the computer's end and the right side: chance mirrors them.
struct AwkwardBall {
    Vec3 place, velocity;
};
// HurryMatch takes the first entry as its sure goal, so a goal must stay in front. It stands here
// twice so that a random pick meets it more often.
const std::vector<AwkwardBall> kAwkwardBalls = {
    {{2.8f, 1, 54}, {0, 0, 20}},   // a goal
    {{2.8f, 1, 54}, {0, 0, 20}},   //
    {{1, 3.2f, 56.2f}, {}},        // on the net
    {{3.8f, 1, 53}, {0, 0, 15}},   // at the post
    {{3, 0.3f, 55}, {}},           // still on the goal line
    {{15, 0.3f, 55.2f}, {}},       //
    {{37.7f, 0.3f, 20}, {}},       // still on the touch line
    {{37, 1, 10}, {9, 0, 0}},      // a throw-in
    {{37, 1, 54}, {9, 0, 9}},      // over the flag
    {{20, 1, 54.5f}, {0, 0, 9}},   // a corner or a goal kick
    {{9, 1, 54.5f}, {0, 0, 9}},    //
    {{30, 9, 30}, {30, 12, 0}},    // over the boards
    {{0, 9, 48}, {0, 12, 30}},     //
    {{0, 0.3f, 42}, {}},           // before the goal
};

InGameState_Script& Game() { return *InGameState_Script::instance; }
bool IsInMenus() { return Whereabouts() == "menus"; }
bool IsInMatch() { return KindOfPlace(Whereabouts()) == "matches"; }
bool IsAtHome() { return IsInMenus() && Hands::CanTap("home/play"); }

// Training counts as open play, a shoot-out does not. A scale of exactly 1 rules out both a halt
// and slow motion.
bool IsInOpenPlay() {
    const auto place = Whereabouts();
    return (place == "match" || place == "training") && Game().state == InGameState::PLAYING && Clock::scale == 1;
}

/// The game lets no tired team play.
bool IsHeldForPower() { return IsInMatch() && Game().IsUnderStamina() && Hands::CanTap("power-too-low/recharge"); }

bool SeesResult() {
    return Hands::CanTap("challenge-result/result/next") || Hands::CanTap("penalty-windows/result/continue") ||
           Hands::CanTap("winner/next");
}

/// At the table two people who press anything may need long for six goals: one shows that these will come.
bool SeesGoalOfTwo() {
    const auto* table = LevelController::instance.get();
    return Whereabouts() == "table-soccer" && table && table->getMode() == LevelController::MODE_HUMAN_VS_HUMAN &&
           table->Player1Score + table->Player2Score > 0;
}

/// Where something was seen first, and what it did.
struct Standing {
    // The place and state are those at the start of the watch; IsAlive compares the present with
    // them.
    Ref<Object> thing;
    Vec3 place;
    Player_State state{};

    /// A man may rest or keep watch on his spot, or where a drag has sent him, for as long as the ball stays away.
    bool IsAlive() const {
        // Height is left out: a thing must get more than 0.3 away over the ground.
        if (flatDistance(thing->position(), place) > 0.3f) return true;
        const auto* man = thing->get<Player_Script>();
        // The ball has no Player_Script, so for it nothing but movement counts.
        if (!man) return false;
        const bool atHome =
            state == Player_State::RESTING || (state == Player_State::GO_ORIGIN && man->isOnRestingState());
        const bool wasSent = man->isOnSlidingDrag && man->isOnSlidingDragStep == man->SLIDING_DRAG_DONE;
        return atHome || wasSent || man->state != state || man->isOnPenjagaan || man->isPemainBlocker;
    }
};
}   // namespace roaming
}   // namespace

std::span<const Outing> Outing::All() { return roaming::kOutings; }

RandomPlayer::RandomPlayer(MatchBench& bench, uint64_t seed, Experience& experience, bool tells)
    : bench_(bench), experience_(experience), dice_(seed), hands_(dice_, experience), watchman_(experience, tells) {
    hands_.tells = tells;
    // These parts of the bench are switched off so that they do not press alongside the random
    // hands. WatchPlay turns the user on for a while and off again.
    bench.wayIn->setEnabled(false);
    bench.user->setEnabled(false);
    bench.notes->setEnabled(false);
}

void RandomPlayer::Play(float seconds, std::span<const std::string> places) {
    // With 600 seconds, new outings start until 600, while a match under way may run on until 900.
    end_s_ = Clock::real + seconds;
    overtime_s_ = seconds / 2;
    try {
        if (dice_.odds(0.3f)) ChangeCircumstances();
        Wait(60, [] { return !Pressable::All().empty(); });
        HaveFit(30);
        // He must find his way home after a visit even when the time is up, unless the dice let
        // him stop where he is. That way the last outing is checked for dead ends as well.
        for (GoHome(); HasTime(); GoHome()) {
            Visit(MostNeglected(places).place);
            if (!HasTime() && dice_.odds(0.3f)) break;   // he closes the window where he is
        }
    } catch (const Stuck&) {   // the watchman knows
    }
    experience_.NoteAllWidgets();
    // Cancels the alarm that the last Wait has set; otherwise it would still end the process
    // later.
    alarm(0);
}

// ---- outings

const Outing& RandomPlayer::MostNeglected(std::span<const std::string> places) {
    const Outing* chosen = nullptr;
    double least = 0;
    for (const Outing& outing : Outing::All()) {
        if (!places.empty() && std::ranges::count(places, outing.place) == 0) continue;
        // Time spent is divided by the share, and the lowest result wins. After 72 s of match and
        // 48 s of menus these stand at 2 and 2, but 30 s of keeper already make 10. Up to 8 is
        // added by chance, so the order varies while the differences are small, and a large lag
        // still decides.
        const auto spent = experience_.spent_s.find(std::string(outing.place));
        const double served =
            (spent == experience_.spent_s.end() ? 0 : spent->second) / outing.share + dice_.real(0, 8);
        if (!chosen || served < least) chosen = &outing, least = served;
    }
    return *chosen;
}

void RandomPlayer::Visit(std::string_view place) {
    hands_.Tell(text("GOES TO ", place));
    // Nothing here sets it back, so it holds from the first outing on; the opening fit in Play
    // still runs without it.
    hands_.staysInGame = true;
    if (place == "menus") RoamMenus();
    else if (place == "match") PlayMatch();
    else PlayShortGame(place);
    experience_.NoteAllWidgets();
}

void RandomPlayer::RoamMenus() {
    // A fit may press its way into a game. Then the roaming ends, and GoHome has to lead out of
    // wherever he landed.
    for (int fits = dice_.whole(1, 4); fits > 0 && roaming::IsInMenus(); --fits) HaveFit(100);
}

bool RandomPlayer::EnterGame() {
    // Being home again also ends the search, since the way in was then left; the return value
    // tells the two apart. It is false as well when the patience runs out in the menus.
    Follow(ways::kIntoGame, [] { return !roaming::IsInMenus() || roaming::IsAtHome(); });
    return !roaming::IsInMenus();
}

void RandomPlayer::OpenFavouriteCompetition() {
    auto buttons = Pressable::All();
    std::erase_if(buttons, [](const Pressable& button) { return !button.family.ends_with("competition-#/open"); });
    if (buttons.empty()) return;
    // The remainder fits his number to the list: favourite 37 among 5 competitions opens index 2.
    // As long as the list stays the same, he comes back to the same one, in later sittings too.
    hands_.Touch(buttons[size_t(experience_.favourite) % buttons.size()]);
    Wait(0.6f);
}

void RandomPlayer::Train() {
    // The result is ignored on purpose: he may end up in training, in open play or still before
    // the match, and GoOnWithMatch copes with each.
    Follow(ways::kIntoTraining, [] { return Whereabouts() != "match" || roaming::IsInOpenPlay(); });
}

void RandomPlayer::PlayMatch() {
    using namespace roaming;
    TapOneOf("tabs/match");
    const bool hurries = dice_.odds(0.6f);   // through one competition, so that seasons and cups end
    if (hurries) {
        OpenFavouriteCompetition();
    } else {
        hands_.TurnWheel(), Wait(1);
        TapOneOf("competition-#/open");
    }
    if (dice_.odds(hurries ? 0.1f : 0.6f)) HaveFit(40);
    if (!EnterGame()) return;

    if (dice_.odds(InGameState_Script::GetTrainingBeforeMatchNum() > 0 ? 0.1f : 0.7f)) Train();
    const int finishedBefore = InGameState_Script::getRealMatchCounter();
    // The overtime lets a match that began late come to its end. The odds make him walk out after
    // some 66 rounds on average, if nothing else ends the loop before.
    while (Clock::real < end_s_ + overtime_s_ && IsInMatch() && dice_.odds(0.985f)) {
        if (hurries) HurryMatch();
        else MeddleWithMatch();
        // The product of two draws favours short pauses: 2 s on average, seldom close to 8.
        Wait(dice_.real(0, 1) * dice_.real(0, 8));
        if (dice_.odds(0.1f) && TapOneOf("main-bar/menu")) HaveFit(150);
        else HaveFit(hurries ? 6 : 25);
        GoOnWithMatch();
        if (IsHeldForPower() && !RechargeTeam()) break;
        if (!hurries && dice_.odds(0.5f)) WatchPlay();
    }
    // The counter runs on through the whole process, so the difference gives the matches that
    // ended during this visit.
    experience_.counts["matches finished"] += InGameState_Script::getRealMatchCounter() - finishedBefore;
    if (IsInMenus() && dice_.odds(0.5f)) HaveFit(30);
    // It may be called from the menus as well, because the loop in PlayRounds then ends before its
    // first round.
    if (!IsInMatch()) PlayRounds();   // of a challenge that the training has offered
}

/// Often the next fit comes on the way. Not always, and not where there is nothing to press: it must hide no dead end.
void RandomPlayer::GoOnWithMatch() {
    using namespace roaming;
    // In about a third of the calls no early fit is accepted, so the match itself must be seen to
    // go on.
    const bool insists = dice_.odds(0.3f);
    if (insists && Whereabouts() == "training")
        Demand(
            ways::kOutOfTraining, [] { return Whereabouts() != "training" || IsHeldForPower(); },
            "the training cannot be left");
    // True when the match clock has moved since the last time it was asked. The first value is
    // read here, after HurryMatch or MeddleWithMatch has pushed the clock, so their leap does not
    // pass for progress. In training the clock need not move.
    auto clockRuns = [before = ScorerTimeHUD::instance->timeMatch]() mutable {
        const auto now = ScorerTimeHUD::instance->timeMatch;
        return (now > std::exchange(before, now) || Game().onTrainingMode) && IsInOpenPlay();
    };
    // Asked again at each step of Follow, so even odds of 0.04 add up: about 25 looks on average,
    // or 5 at ISTIRAHAT_BABAK.
    const auto hasNextFit = [&] {
        const float odds = Game().state == InGameState::ISTIRAHAT_BABAK ? 0.2f : 0.04f;
        return !insists && dice_.odds(odds) && !Pressable::All().empty();
    };
    Demand(
        ways::kOn, [&] { return !IsInMatch() || IsHeldForPower() || clockRuns() || hasNextFit(); },
        "the match does not go on");
}

/// False when his coins were too few.
bool RandomPlayer::RechargeTeam() {
    hands_.Tell("RECHARGES");
    // The order follows the windows: into the shop, some packs, out of it, then the top-up. A tap
    // that finds no button merely costs its wait, so the outcome is judged by the stamina at the
    // end and not by the taps.
    TapOneOf("power-too-low/recharge");
    TapOneOf("squad/buy");
    for (int packs = dice_.whole(2, 10); packs > 0; --packs) TapOneOf("small/stamina");
    TapOneOf("small/close");
    TapOneOf("squad/top-up");
    const bool isFit = Wait(10, [] { return !roaming::Game().IsUnderStamina(); });
    experience_.counts["teams recharged"] += isFit;
    return isFit;
}

void RandomPlayer::PlayShortGame(std::string_view place) {
    TapOneOf("tabs/challenge");
    if (!TapOneOf(text("/", place))) return;
    if (dice_.odds(0.2f)) HaveFit(6);
    if (EnterGame()) PlayRounds();
}

void RandomPlayer::PlayRounds() {
    using namespace roaming;
    for (int rounds = dice_.whole(1, 8); rounds > 0 && HasTime() && !IsInMenus() && !IsInMatch(); --rounds) {
        HaveFit(30);
        // In one round of five the limit lies at twice the patience of the way, so it cannot come
        // to the rescue, and a result must really appear. In the others he may give up after at
        // most 12 s and have his next fit in the middle of the game.
        const double until_s = Clock::real + (dice_.odds(0.2f) ? ways::kOn.patience_s * 2 : dice_.real(0, 12));
        Demand(
            ways::kOn,
            [&] { return IsInMenus() || IsInMatch() || SeesResult() || SeesGoalOfTwo() || Clock::real > until_s; },
            "the game does not come to its result");
        if (!SeesResult()) continue;
        ++experience_.counts["results of short games"];
        HaveFit(15);
    }
}

// ---- out of his senses

void RandomPlayer::HaveFit(int mostPresses) {
    hands_.Tell("FIT");
    for (int left = dice_.whole(1, mostPresses); left > 0; --left) {
        if (dice_.odds(0.015f)) ChangeCircumstances();
        if (dice_.odds(0.01f)) TakeBreak();
        hands_.PressAnything();
        // A fifth of the presses follow almost at once, about 0.8 percent leave up to 20 s, and
        // the rest up to 0.8 s. The quick ones hit windows that are still opening or closing.
        Wait(dice_.odds(0.2f) ? 0.01f : dice_.odds(0.01f) ? dice_.real(0, 20) : dice_.real(0, 0.8f));
        StayInOwnFolder();
    }
    hands_.Rest();
    Wait(0.1f);
}

/// He turns to another window, with whatever he holds still down. Mostly he asks for a pause first.
void RandomPlayer::TakeBreak() {
    if (dice_.odds(0.8f)) hands_.Key("P", 0), Wait(0.1f);
    hands_.Tell("turns to another window");
    Input::releaseAll();
    Wait(dice_.real(0, 1) * dice_.real(0, 30));
    hands_.Rest();
}

void RandomPlayer::ChangeCircumstances() {
    using Supply = AdvertPlayer::Supply;
    // Of the ten kinds, two switch the connection, three move the date, one makes backend calls
    // fail, one changes the delays and three change the adverts. While he is offline the kind does
    // not matter: the next change brings the connection back, so a cut lasts no longer than that.
    const int kind = dice_.whole(0, 9);
    if (!backend.online() || kind < 2) {
        backend.online(!backend.online());
        hands_.Tell(backend.online() ? "the connection is back" : "the connection drops");
        // Adds 1 for a cut and 0 for a return, as the switch has been made by now.
        experience_.counts["connections cut"] += !backend.online();
    } else if (kind < 5) {
        // One leap in ten reaches from two days back to 400 days ahead, so the game also meets a
        // clock that runs backwards.
        const int hours = dice_.odds(0.1f) ? dice_.whole(-48, 24 * 400) : dice_.whole(1, 30);
        hands_.Tell(text(hours, " hours pass"));
        Clock::startAt(Clock::millis() + hours * roaming::kHour_ms, Clock::utcOffset_min());
        ++experience_.counts["leaps of the date"];
    } else if (kind < 6) {
        hands_.Tell("the backend fails");
        if (dice_.odds(0.7f)) backend.failNext(dice_.whole(1, 3));
        else backend.cancelNext(1);
    } else if (kind < 7) {
        hands_.Tell("the line changes its speed");
        backend.delays(30, dice_.odds(0.5f) ? 150 : 4000);
    } else if (AdvertPlayer::instance) {
        // Ready comes in 70 percent of the cases, Empty and Failing in 15 each.
        const Supply supply = dice_.odds(0.7f) ? Supply::Ready : dice_.odds(0.5f) ? Supply::Empty : Supply::Failing;
        hands_.Tell(text("adverts are ", int(supply)));
        AdvertPlayer::instance->SetSupply(supply, dice_.odds(0.3f) ? dice_.real(0, 12) : 0);
    }
}

/// So that goals, corners and ends come often, and at any moment.
void RandomPlayer::MeddleWithMatch() {
    using namespace roaming;
    if (!IsInOpenPlay()) return;
    if (dice_.odds(0.5f)) ScorerTimeHUD::instance->timeMatch += dice_.real(0, 200);
    if (dice_.odds(0.4f)) return;
    const auto& [place, velocity] = dice_.pick(kAwkwardBalls);
    // Place and velocity are mirrored together, so a shot still flies at its goal. With side -1
    // and end 1 the throw-in at {37, 1, 10} moving {9, 0, 0} becomes {-37, 1, 10} moving {-9, 0,
    // 0}.
    const float side = dice_.odds(0.5f) ? 1 : -1, end = dice_.odds(0.6f) ? 1 : -1;
    PutBall({place.x * side, place.y, place.z * end}, {velocity.x * side, velocity.y, velocity.z * end});
}

/// Mostly he wins; some are drawn, and go to a shoot-out.
void RandomPlayer::HurryMatch() {
    using namespace roaming;
    if (!IsInOpenPlay() || Game().onTrainingMode) return;
    // A goal is given only while he is not ahead, so he leads by little and the clock is then
    // pushed on. In 40 percent of the other cases the clock moves as well, which leaves room for
    // draws and defeats.
    if (Game().score_kita <= Game().score_lawan && dice_.odds(0.6f))
        PutBall(kAwkwardBalls.front().place, kAwkwardBalls.front().velocity);
    else ScorerTimeHUD::instance->timeMatch += dice_.real(100, 400);
}

void RandomPlayer::PutBall(Vec3 place, Vec3 velocity) {
    Sphere& ball = *roaming::Game().sphere;
    // The ball stays where it is in these states, so a call may do nothing. The callers do not
    // check, since the next round of PlayMatch tries again.
    if (ball.IsHeldByKeeper() || ball.isKinematicState) return;
    ball.Free();
    ball.SetPosition(place);
    ball.rgBody->velocity(velocity);
    hands_.Tell(text("ball to ", exposed::json(place)));
}

/// What else lies on this computer differs from run to run, and is none of his business.
void RandomPlayer::StayInOwnFolder() {
    auto* dialog = PictureDialog::instance.get();
    // HOME must be set, as a string cannot be made from a null pointer; Room::Enter sets it before
    // the game starts. The check follows each press of a fit and each step of a way, because
    // either may open the dialog or climb out of the folder.
    const std::string home = std::getenv("HOME");
    if (dialog && dialog->form->shown() && !dialog->ShownFolder().starts_with(home)) dialog->Address(home);
}

// ---- in his senses

bool RandomPlayer::Follow(const Way& way, const std::function<bool()>& arrived) {
    // Counts the tries by family for this one way, so a new call starts without prejudice.
    std::map<std::string, int> tries;
    const double end_s = Clock::real + way.patience_s;
    bool there = false;
    // The goal is asked before the time, so nothing is pressed when he is already there, and an
    // arrival during the last step still counts.
    while (!(there = arrived()) && Clock::real < end_s) {
        if (way.triesAll || dice_.odds(0.97f)) TakeStep(way, tries);
        else Wait(dice_.real(0, 12));   // he watches what the game shows
        Wait(dice_.real(0.4f, 0.7f));
        StayInOwnFolder();
    }
    hands_.Rest();
    return there;
}

void RandomPlayer::Demand(const Way& way, const std::function<bool()>& arrived, std::string_view otherwise) {
    if (Follow(way, arrived)) return;
    // The state of the pitch is told before the throw, while the scene is still as it was when he
    // got stuck.
    if (roaming::Game().OnGameMode) hands_.Tell(PitchReport());
    watchman_.Complain(otherwise);
    throw Stuck();
}

void RandomPlayer::TakeStep(const Way& way, std::map<std::string, int>& tries) {
    constexpr float kPerRank = 0.15f, kOfKeys = 4.5f, kOfOthers = 12, kWhim = 1;   // a try that has not helped costs 1
    const auto buttons = Pressable::All();
    const Pressable* best = nullptr;
    // The family of the last button stands for the screen, so keys that were in vain on one screen
    // are still fresh on another.
    const std::string keysHere = text("keys at ", buttons.empty() ? "" : buttons.back().family);
    // Keys set the price that a button must undercut: 4.5, and half a point more for each press
    // here. After 15 presses that is 12, where buttons outside the way begin to compete if it
    // tries all. Without keys the first candidate wins against 1e9.
    float least = way.keys.empty() ? 1e9f : kOfKeys + float(tries[keysHere]) / 2;
    for (const Pressable& button : buttons) {
        const auto known = std::ranges::find_if(way.buttons, [&](auto end) { return button.family.ends_with(end); });
        if (known == way.buttons.end() && !way.triesAll) continue;
        // The cheapest button wins: 0.15 for each place down the list, 1 for each try, and a whim
        // of up to 1. The first on the list costs 2 to 3 after two tries, so the fifth, untried at
        // 0.6 to 1.6, goes before it. This breaks circles in which one button keeps leading back.
        const float cost = (known == way.buttons.end() ? kOfOthers : kPerRank * float(known - way.buttons.begin())) +
                           float(tries[button.family]) + dice_.real(0, kWhim);
        if (cost < least) best = &button, least = cost;
    }
    if (best) {
        ++tries[best->family];
        hands_.Touch(*best);
        // The wait runs frames so that the tap can give the field its focus before the words come.
        // The list of buttons is a copy of his own, so best stays valid meanwhile.
        if (best->takesText) Wait(0.1f), hands_.Replace(text("budi", dice_.whole(0, 999)));
    } else if (!way.keys.empty()) {
        // The same count raises the price and walks through the keys in turn: with two keys, the
        // third press takes the first again.
        const std::string key(way.keys[size_t(tries[keysHere]++) % way.keys.size()]);
        hands_.Key(key, dice_.real(0, 0.6f));
    }
}

bool RandomPlayer::TapOneOf(std::string_view familyEnding) {
    auto buttons = Pressable::All();
    std::erase_if(buttons, [&](const Pressable& button) { return !button.family.ends_with(familyEnding); });
    // True means that a button was there to tap, not that the tap had an effect. The wait follows
    // in either case.
    if (!buttons.empty()) hands_.Touch(dice_.pick(buttons));
    Wait(0.6f);
    return !buttons.empty();
}

void RandomPlayer::GoHome() {
    using namespace roaming;
    hands_.Tell("GOES HOME");
    experience_.counts["ways home"] += !IsAtHome();
    Demand(ways::kHome, IsAtHome, "no way leads home");
    // Leaving home ends this check too, as it then has nothing more to say. The complaint does not
    // throw, so he plays on.
    if (!Wait(3, [] { return Clock::scale == 1 || !IsAtHome(); })) watchman_.Complain("time does not run at home");
}

/// Now and then he plays in earnest for a while: the pad must be there, and nobody may stand for good.
void RandomPlayer::WatchPlay() {
    using namespace roaming;
    if (!IsInOpenPlay()) return;
    constexpr float kLongEnough_s = 20;
    std::vector<Standing> standing{{Game().sphere->object(), Game().sphere->position()}};
    Game().ForEachMan([&](Player_Script& man) { standing.push_back({man.object(), man.position(), man.state}); });
    bool sawStick = false, sawToolbar = false;
    hands_.Tell("PLAYS IN EARNEST");
    bench_.user->setEnabled(true);
    // True does not only mean a disturbance: it also comes when everything has moved and both
    // stick and toolbar were seen. False means that 20 s went by and something was still lacking.
    const bool interrupted = Wait(kLongEnough_s, [&] {
        // One sign of life is enough, for what is erased does not come back. Stick and toolbar
        // likewise need to be seen just once, and not together.
        std::erase_if(standing, std::mem_fn(&Standing::IsAlive));
        sawStick |= Probe::stick() != nullptr, sawToolbar |= Game().popupToolbar->active();
        return Game().state != InGameState::PLAYING || Clock::scale == 0 || ui::stage.topPopup() ||
               (standing.empty() && sawStick && sawToolbar);
    });
    if (interrupted) Wait(dice_.real(0, 15), [] { return Game().state != InGameState::PLAYING; });
    bench_.user->setEnabled(false);
    if (interrupted || Game().onTrainingMode) return;   // there some men only watch
    hands_.Tell(PitchReport());
    // The ball was listed first, so it is named before the men if it has not moved. With nobody
    // left standing, a stick that was seen means that the toolbar was lacking.
    watchman_.Complain(!standing.empty() ? standing.front().thing->name() + " never moves"
                       : sawStick        ? "no toolbar"
                                         : "no stick");
}

bool RandomPlayer::Wait(float seconds, const std::function<bool()>& until) {
    // Set anew by each call, so it goes off when a single Wait takes more than 300 s of machine
    // time. The signal then ends the process, which Sittings::Play reports as a crash or hang.
    alarm(roaming::kLongestFrame_s);
    for (const double end_s = Clock::real + seconds; Clock::real < end_s;) {
        if (until && until()) return true;
        // The hands go first so that their input is there for this frame, and the watchman last so
        // that he sees what it caused.
        hands_.Update();
        Loop::frame();
        watchman_.Look();
    }
    return false;
}
