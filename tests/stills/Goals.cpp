/*
 * Brings about goals in a running match, to photograph them or to time the drawing after them.
 * ScoreFor plays on until the state is GOAL; the other two choose a look, call it, run the
 * celebration in short steps and skip it before the next goal. They share the match behind
 * InGameState_Script::instance, which must exist.
 */
#include "tests/stills/Goals.hpp"

#include <algorithm>
#include <cstdio>
#include <vector>

#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/renderer.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "tests/matches/Costs.hpp"
#include "tests/stills/Looks.hpp"

void Goals::ScoreFor(bool user, MatchBench& match) {
    constexpr float kBeforeGoal_z = 47, kShooter_z = 39, kFast_mps = 20;
    auto& game = *InGameState_Script::instance;
    const float end = user ? 1 : -1;
    constexpr int kFarFromBreaks_min = 20;   // so many goals take longer than a match
    // A try may come to nothing, so the state decides whether there is another one. A match
    // already in GOAL returns at once, which is why a celebration has to be ended before the next
    // goal is asked for.
    while (game.state != InGameState::GOAL) {
        MatchBench::SetClock(kFarFromBreaks_min);
        check(match.RunUntil(InGameState::PLAYING, 120), "play does not go on");
        match.Run(2);
        const Ref<Object> shooter = (user ? game.players : game.oponents).at(8);
        // He stands 8 m behind the ball, at 39 against 47. For the other team the signs of z turn:
        // -39, -47 and -20 m/s.
        shooter->place({4, shooter->position().y, end * kShooter_z});
        game.SetLastTouched(shooter.get());
        game.sphere->Free();
        game.sphere->SetPosition({1, 0.6f, end * kBeforeGoal_z});
        game.sphere->rgBody->velocity({0, 1, end * kFast_mps});
        (void)match.RunUntil(InGameState::GOAL, 2);
    }
}

void Goals::Remember(MatchBench& match, const std::string& into) {
    InGameState_Script::instance->goalEffectEnable = false;   // who has not chosen one sees a fault in a melted frame
    constexpr float kMoments_s[] = {0.5f, 0.7f, 0.8f, 1, 1.2f, 1.4f, 1.4f, 1.5f, 2, 2.5f, 3, 3};   // between them
    for (int goal = 0; goal < 6; ++goal) {
        // Goals 0 to 5 get stadiums 1, 4, 2, 0, 3, 1 and moods 0, 1, 2, 0, 1, 2, so either team
        // scores in each mood.
        Looks::Choose((goal * 3 + 1) % 5, goal % 3);
        ScoreFor(goal < 3, match);
        int moment = 10;   // two digits each: the files stand in order
        for (const float later_s : kMoments_s) {
            // The steps add up: pictures after 0.5, 1.2, 2 s and so on, the twelfth after 19 s.
            match.Run(later_s);
            Looks::Shoot(text(into, "/goal-", goal, "-", moment++, ".png"));
        }
        InGameState_Script::instance->Click_Celebration_Skip();
    }
}

bool Goals::CostsHold(MatchBench& match) {
    constexpr int kPictures = 25;
    constexpr float kBetween_s = 0.2f;
    constexpr double kFluent_ms = 28;
    std::vector<std::pair<double, int>> costs;   // and whose they are
    const int effects = int(InGameExtended::instance->arrExplosion.size());
    for (int effect = 0; effect < effects; ++effect) {
        GoalEffectsManager_Script::instance->goalEffect = effect;
        Looks::Choose(effect % 5, effect % 3);
        ScoreFor(effect % 2, match);
        for (int i = 0; i < kPictures; ++i) {
            match.Run(kBetween_s);
            // These pictures are not timed, so extra work in the first ones after a step stays out
            // of the figure.
            Looks::Draw();
            const double begun_ms = ProcessorTime_ms();
            Renderer::draw(1);
            costs.emplace_back(ProcessorTime_ms() - begun_ms, effect);
        }
        InGameState_Script::instance->Click_Celebration_Skip();
    }
    std::ranges::sort(costs);
    // Sorted by time first. With 8 effects there are 200 costs and this is number 198 from zero,
    // the second slowest.
    const double worst_ms = costs[costs.size() * 99 / 100].first;
    const bool holds = worst_ms <= kFluent_ms;
    std::printf("99 of 100 pictures after a goal, by the processor %17.1f ms (at most %g)%s\n", worst_ms, kFluent_ms,
                holds ? "" : "   DOES NOT HOLD");
    std::printf("  median %.1f ms; the slowest, %.1f ms, are of goal effect %d\n", costs[costs.size() / 2].first,
                costs.back().first, costs.back().second);
    return holds;
}
