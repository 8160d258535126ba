/*
 * Plays whole games of table soccer with two simulated persons and compares how often each wins.
 * MeasureTableSoccer opens the table and waits for its wizard before Wins uses the controller.
 * Wins then calls the person's Play at each poll until the scene is no longer the game. A person
 * acts only by moving the pointer. One bench and one controller serve both persons in turn, so
 * each game is left before the next one starts.
 */
#include "tests/challenges/TablePlayers.hpp"

#include <cstdio>

#include "app/AppManager_Script.hpp"
#include "engine/base/chance.hpp"
#include "engine/flat/flat_view.hpp"
#include "engine/input/input.hpp"
#include "engine/physics/flat.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"
#include "tests/challenges/ChallengeBench.hpp"

namespace {
namespace table {
constexpr float kHomeGoal_x = -19;
const LevelController& Table() { return *LevelController::instance; }

void Point(Vec2 place) { Input::send(PointerEvent{PointerEvent::Move, 0, FlatCamera::filming()->toScreen(place), {}}); }

/// To and fro over his whole half, wherever the puck is.
class Rammer {
public:
    void Play(Chance& dice) {
        constexpr double kEachWay_s = 0.3;
        if (Clock::real < next_s_) return;
        next_s_ = Clock::real + kEachWay_s;
        // Flipped before use, so the very first stroke goes forward, to x -0.5, just short of the
        // middle line at 0.
        forward_ = !forward_;
        Point({forward_ ? -0.5f : -12.0f, dice.real(-7, 7)});
    }

private:
    double next_s_ = 0;
    bool forward_ = false;
};

/// He looks five times a second: behind a puck in his half, then through it towards the goal; else he waits between his
/// goal and the puck. His hand strays a little.
class Watcher {
public:
    void Play(Chance& dice) {
        constexpr double kLooksEvery_s = 0.2;
        if (Clock::real < next_s_) return;
        next_s_ = Clock::real + kLooksEvery_s;
        Point(Choice() + Vec2{dice.real(-0.6f, 0.6f), dice.real(-0.6f, 0.6f)});
    }

private:
    static Vec2 Choice() {
        constexpr float kSees_s = 0.12f;   // ahead
        const Vec2 me = xy(Table().BatPlayer->object().position());
        const Puck* nearest = nullptr;
        float least = 100;
        // A copy, because the main puck is added to it and the controller's own list must stay as
        // it is. The least x wins: the active puck nearest to his goal.
        auto pucks = Table().multiBallListActive;
        pucks.push_back(Table().mPuck);
        for (const auto& puck : pucks)
            if (const float x = puck->object().position().x; puck->active() && x < least)
                least = x, nearest = puck.get();
        if (!nearest) return {-14, 0};
        const Vec2 at = xy(nearest->object().position()) + nearest->rb2d->velocity() * kSees_s;
        if (at.x > 0) return {-14, std::clamp(at.y * 0.4f, -3.0f, 3.0f)};   // before his goal
        // at.x is at most 0 here, so way is at least 21 long and the division never meets a zero.
        const Vec2 way = Vec2{21, 0} - at, toGoal = way * (1 / length(way));
        const bool behind = me.x < at.x - 1;
        // He goes round first: a puck at (-6, 4) sends him to (-11, 1). One at x -16 would give
        // -21, which is held at -19.
        if (!behind) return {std::max(at.x - 5, kHomeGoal_x), at.y > 0 ? at.y - 3 : at.y + 3};
        return at + toGoal * 2;
    }

    double next_s_ = 0;
};

template <class Person>
int Wins(ChallengeBench& bench, int games) {
    constexpr float kLongestGame_s = 900;
    LevelController& level = *LevelController::instance;
    Person person;
    // The same seed for each person, so repeated runs draw the same numbers.
    Chance dice{1};
    int won = 0;
    for (int game = 0; game < games; ++game) {
        level.Klik_WizardStart_Play();
        check(bench.RunUntil(
                  [&] {
                      person.Play(dice);
                      return LevelController::scene != LevelController::SCENE_GAME;
                  },
                  kLongestGame_s),
              "the game has no end");
        won += level.winner == 0;
        bench.Run(2);
        level.Klik_Game_Exit_Yes();
        bench.Run(0.1f);
    }
    return won;
}
}   // namespace table
}   // namespace

bool MeasureTableSoccer(int games) {
    ChallengeBench bench;
    AppManager_Script::instance->_Click_Challenge2DKick();
    check(
        bench.RunUntil([] { return LevelController::instance && LevelController::instance->popupWizard->active(); }, 9),
        "the wizard does not open");
    // Whole per cents, cut off: of 200 games, 121 won give 60 and fail, 122 give 61 and pass. For
    // the rammer 40 wins give 20 and fail. games must not be 0.
    const int watching = 100 * table::Wins<table::Watcher>(bench, games) / games,
              ramming = 100 * table::Wins<table::Rammer>(bench, games) / games;
    std::printf(
        "table soccer, %d games each: who watches wins %d %%, who rams blindly %d %%\n", games, watching, ramming);
    return watching > 60 && ramming < 20;
}
