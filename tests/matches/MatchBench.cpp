#include "tests/matches/MatchBench.hpp"

#include "competitions/MatchSchedule.hpp"
#include "engine/animation/animator.hpp"
#include "engine/control/loop.hpp"
#include "engine/physics/physics.hpp"
#include "engine/ui/probe.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/Wasit_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/testing/ShortCuts.hpp"
#include "modes/InGameExtended.hpp"

/// Begins anew in every frame, and in it once more for the routines, which load and deal: so it does not matter how
/// many frames the menus take and what they draw by lot.
struct MatchBench::StillChance : Component {
    static constexpr int order = 2001;
    explicit StillChance(uint64_t seed) : seed(seed) {}
    void onUpdate() override { chance.restart(seed); }
    void onLate() override { chance.restart(seed); }
    const uint64_t seed;
};

Options MatchBench::WithoutAWindow(uint64_t seed) {
    Options options;
    options.headless = true;
    options.seed = seed;
    return options;
}

MatchBench::MatchBench(std::string_view skill, uint64_t seed) : MatchBench(skill, WithoutAWindow(seed)) {}

Options MatchBench::InAWindow() {
    Options options;
    options.throwaway = true;
    return options;
}

MatchBench::MatchBench(std::string_view skill, const Options& options) : game(options) {
    const auto known = Skill::Named(skill);
    check(known.has_value(), "there is no user \"", skill, "\": ", Skill::Names());
    Object& bench = world.create("Bench");
    wayIn = bench.add<WayIn>();
    wayIn->seed = options.seed.value_or(1);
    user = bench.add<ScriptedUser>(*known, options.seed.value_or(1));
    notes = bench.add<MatchNotes>();
    course = bench.add<CourseOfPlay>();
    stillChance_ = bench.add<StillChance>(wayIn->seed);
    stillChance_->setEnabled(false);
}

void MatchBench::Run(float seconds) {
    (void)RunUntil([] { return false; }, seconds);
}

bool MatchBench::RunUntil(const std::function<bool()>& test, float limit_s) {
    for (const double end_s = Clock::real + limit_s - 1e-6; Clock::real < end_s && !test();) Loop::frame();
    return test();
}

bool MatchBench::RunUntil(InGameState state, float limit_s) {
    return RunUntil(
        [state] { return InGameState_Script::instance && InGameState_Script::instance->state == state; }, limit_s);
}

/// How long they have stood and in which order they came is seen in their bones, and so in the ball's way.
static void ForgetHowMenStood() {
    const auto restart = [](Component& part) { part.setEnabled(false), part.setEnabled(true); };
    for (const Ref<Animator>& figure : findAll<Animator>()) {
        restart(*figure);
        figure->play(Animator::kHub);
    }
    const InGameState_Script& match = *InGameState_Script::instance;
    Sphere& ball = *match.sphere;
    match.ForEachMan([&](Player_Script& man) {
        if (man.object().active()) man.LookAtCustomDirectly(ball.position());
    });
    static_cast<ExtendedShape&>(*match.inGameExtended) = {};
    ball.ResetForMatch();
    ball.object().turn({});
    restart(*ball.rgBody);
    for (const Ref<Wasit_Script>& referee : findAll<Wasit_Script>()) {
        referee->object().place(Wasit_Script::WatchingPoint(ball.position(), 0));
        referee->state = Wasit_Script::StateAnimation::REST;
        referee->isOnRest = false;
        referee->timeStateElapsed = 0;
    }
}

void MatchBench::PassMenus() {
    stillChance_->setEnabled(true);
    course->setEnabled(false);
}

/// All clocks leap to the next full five minutes, later than any menu takes.
static void SetClocks() {
    constexpr int64_t kRound_s = 300;
    const auto nextRound = [](int64_t time, int64_t round) { return (time / round + 1) * round; };
    Clock::startAt(nextRound(Clock::millis(), kRound_s * 1000), Clock::utcOffset_min());
    Clock::real = Clock::now = double(nextRound(int64_t(Clock::real), kRound_s));
    Clock::frame = uint64_t(Clock::real) * 100;   // more than there can have been
    world.rate(world.rate());                     // frames and physics steps begin together
}

void MatchBench::BeginAfresh() {
    SetClocks();
    ForgetHowMenStood();
    stillChance_->setEnabled(false);
    course->setEnabled(true);
}

void MatchBench::OpenMatch() {
    PassMenus();
    check(RunUntil(InGameState::PREPARE_TO_KICK_OFF, 240), "the match does not open");
    user->setEnabled(false);
    Run(1 + dawdles_s);   // what he pressed last is done
    InGameState_Script& match = *InGameState_Script::instance;
    match.Klik_Training_Exit_Yes();   // back to the panel before the match, everybody in his place
    BeginAfresh();
    user->setEnabled(true);
}

void MatchBench::Tap(std::string_view widget, float within_s, float then_s) {
    bool tapped = false;
    if (!RunUntil([&] { return tapped = tapped || Hands::Tap(widget); }, within_s))
        fail(widget, ": ", Probe::reach(widget).problem);
    Run(then_s);
}

void MatchBench::StopInTheHub() {
    check(RunUntil([] { return !MatchSchedule::listSchedule.empty(); }, 90), "the league's hub does not open");
    wayIn->object().setActive(false);
    Run(0.6f);
}

void MatchBench::KickOff() {
    user->setEnabled(true);
    check(RunUntil(InGameState::PLAYING, 180), "the match was not kicked off");
    user->setEnabled(false);
}

void MatchBench::SetClock(int minute) { SetMatchClock(minute); }

void MatchBench::RefillItems() {
    auto& match = *InGameState_Script::instance;
    match.modalBanana = match.modalInstantKick = match.modalAssist = match.modalStyle = 5;
}

bool MatchBench::IsOver() const { return wayIn->HasArrived() && !InGameState_Script::instance->OnGameMode; }
