#pragma once
#include <string>
#include <string_view>

#include "engine/core.hpp"

class GoalKeeper_Script;
class InGameState_Script;
class Player_Script;
class Sphere;

/// The trigger inside a goal: decides whether a ball counts, credits the goal and begins its celebration.
class Goal_Script : public Component {
public:
    /// Adds "Hakim : 12" to a team's list of scorers. What would cut the list or the stored record becomes a blank.
    static void LogScorer(std::string& log, std::string_view name, int minute);

    void onStart() override;
    void onUpdate() override;
    void onEnter(Object& other) override;
    void onStay(Object& other) override;

    Ref<Object> goalKeeper;   ///< who guards it; his tag tells whose goal it is
    Ref<GoalKeeper_Script> goalKeeper_script;

private:
    struct Credit {
        Ref<Player_Script> scorer;
        bool ownGoal = false;
    };
    Routine FindController();
    bool Notices(const Object& other) const;
    bool IsComputersGoal() const;
    bool RecordAttempt();
    bool RecordChallengeGoal();
    bool RecordPenaltyGoal();
    bool CountsInOpenPlay() const;
    void AwardGoal();
    Ref<Player_Script> FindScorer();
    Credit CreditGoal();
    void ScoreFor(bool user, Player_Script& scorer);
    void ArrangeCelebration(bool user, Player_Script& scorer);
    void BeginCelebration(const Credit& credit);
    Routine DisplaySkipGolOption(float delay);
    Routine StopParticleGolAfter(float n);

    Ref<Sphere> sphere;
    Ref<InGameState_Script> inGame;
};
