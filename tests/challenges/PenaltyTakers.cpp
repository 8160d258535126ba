/*
 * Searches for the penalty that scores most often when it is always taken alike, and compares it
 * with the same timing shot into random corners. A Taker holds one running game and forces one
 * penalty after another in it, each played with real key presses. A wide grid of timings is tried
 * briefly, and only the most promising are measured at length. The kicks share the game and its
 * dice, so their order affects the result.
 */
#include "tests/challenges/PenaltyTakers.hpp"

#include <algorithm>
#include <cstdio>
#include <vector>

#include "match/engine/InGameState_Script.hpp"
#include "tests/challenges/ChallengeBench.hpp"

namespace {
namespace takers {
constexpr int kKicksOfShootOut = 5;

/// He swings his aim to that side for so long, and holds the button for so long.
struct Penalty {
    const char* side;
    float aims_s, holds_s;
    int goals = 0;
};

class Taker {
public:
    explicit Taker(int level) : dice_(1) {
        bench_.Open("penalty");
        bench_.Tap("challenge-levels/penalty/next");
        bench_.Tap("penalty-windows/tips/continue");
        match().challengeLevelCurrent = level;
    }

    enum class Corner { HisOwn, AnyOne };
    // The counts of sides and the list of kickers are cleared before kicks 0, 5, 10 and so on, so
    // what is remembered of him never spans more than five kicks. The dice are drawn only for
    // AnyOne.
    int Goals(const Penalty& penalty, Corner corner, int kicks) {
        int goals = 0;
        for (int kick = 0; kick < kicks; ++kick) {
            if (kick % kKicksOfShootOut == 0) {   // another keeper, who has not seen him yet
                match().kicksToLeft = match().kicksToRight = 0;
                match().pinaltiKickerKitaList.clear();
            }
            goals += Kick(penalty, corner == Corner::HisOwn ? penalty.side : dice_.odds(0.5f) ? "Left" : "Right");
        }
        return goals;
    }

private:
    static InGameState_Script& match() { return *InGameState_Script::instance; }
    // Sets the turn back to his own side before each kick, whoever would be next in the shoot-out.
    bool Kick(const Penalty& penalty, const char* side) {
        match().pinaltiTimKita = true;
        match().pinaltiStarted = false;
        match()._Click_Pinalti_Init_Next();
        check(bench_.RunUntil([] { return match().pinaltiGameControl->active(); }, 9), "he may not shoot");
        Hold(side, penalty.aims_s);
        Hold("Space", penalty.holds_s);
        constexpr float kInSlowMotion_s = 20;
        check(bench_.RunUntil([] { return match().pinaltiResultDone != 0; }, kInSlowMotion_s), "it has no outcome");
        return match().pinaltiResultDone == 1;
    }
    // With 0 s the key is not pressed at all, yet 0.03 s still pass. That is how a penalty without
    // aiming is played.
    void Hold(const char* key, float seconds) {
        bench_.hands.Hold(key, seconds > 0);
        bench_.Run(std::max(seconds, 0.03f));
        bench_.hands.Hold(key, false);
    }

    ChallengeBench bench_;
    Chance dice_;
};
}   // namespace takers
}   // namespace

bool MeasurePenalties(int level, int kicks) {
    using namespace takers;
    constexpr int kTriedOnce = 5;
    constexpr size_t kTriedAgain = 6;
    Taker taker(level - 1);
    std::vector<Penalty> all;
    for (const char* side : {"Left", "Right"})
        for (float aims_s = 0; aims_s < 0.75f; aims_s += 0.058f)
            for (float holds_s = 0.1f; holds_s < 0.5f; holds_s += 0.04f) all.push_back({side, aims_s, holds_s});
    for (Penalty& penalty : all) penalty.goals = taker.Goals(penalty, Taker::Corner::HisOwn, kTriedOnce);
    std::ranges::stable_sort(all, std::greater(), &Penalty::goals);
    all.resize(kTriedAgain);
    // Overwrites the goals of the short trial, where five kicks let luck decide much, with those
    // of the long one.
    for (Penalty& penalty : all) penalty.goals = taker.Goals(penalty, Taker::Corner::HisOwn, kicks);
    const Penalty best = *std::ranges::max_element(all, {}, &Penalty::goals);
    int varied = 0;
    for (const Penalty& penalty : all) varied = std::max(varied, taker.Goals(penalty, Taker::Corner::AnyOne, kicks));
    // Whole percent, rounded down: 17 goals of 30 give 56. kicks must not be 0.
    const int ofBest = 100 * best.goals / kicks, ofVaried = 100 * varied / kicks;
    std::printf(
        "level %d: the best penalty that is always the same (%s for %.2f s, then %.2f s held) scores %d %%, into any "
        "corner %d %%\n",
        level, best.side, best.aims_s, best.holds_s, ofBest, ofVaried);
    return ofBest < 60 && ofVaried >= 55 && ofVaried <= 75;
}
