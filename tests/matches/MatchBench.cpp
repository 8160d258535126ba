#include "tests/matches/MatchBench.hpp"

#include "competitions/MatchSchedule.hpp"
#include "engine/control/loop.hpp"
#include "engine/ui/probe.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/testing/ShortCuts.hpp"

Options MatchBench::WithoutAWindow(uint64_t seed) {
    Options options;
    options.headless = true;
    options.seed = seed;
    return options;
}

MatchBench::MatchBench(std::string_view skill, uint64_t seed) : MatchBench(skill, WithoutAWindow(seed)) {}

MatchBench::MatchBench(std::string_view skill, const Options& options) : game(options) {
    const auto known = Skill::Named(skill);
    check(known.has_value(), "there is no user \"", skill, "\": ", Skill::Names());
    Object& bench = world.create("Bench");
    wayIn = bench.add<WayIn>();
    wayIn->seed = options.seed.value_or(1);
    user = bench.add<ScriptedUser>(*known, options.seed.value_or(1));
    notes = bench.add<MatchNotes>();
    course = bench.add<CourseOfPlay>();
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

void MatchBench::BeginAfresh() {
    check(RunUntil(WayIn::IsHalfMinute, 60), "the game is not at its menus");
    chance.restart(wayIn->seed);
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

bool MatchBench::IsOver() const { return wayIn->HasArrived() && !InGameState_Script::instance->OnGameMode; }
