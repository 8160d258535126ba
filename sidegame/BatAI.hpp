#pragma once
#include <map>
#include <string>
#include <vector>

#include "sidegame/Table.hpp"

class Bat;
class Goal;
class LevelController;
class Puck;

/// How a BatAI plays.
struct DifficultySetting {
    std::string Name = "default";
    float WonderWeight = 0.2f;           ///< share of its target that is wandering
    float ChargeSpeed = 0.3f;            ///< units that a charge grows in a step
    float ChargeDistance = 2.5f;         ///< it charges a puck that is nearer, and no farther than this
    float MovementSpeed = 8;             ///< the widest gap to its target that a step works on
    float MovementAcceleration = 0.3f;   ///< share of that gap covered in a step
};

/// How a game is set up.
struct ControllerSettings {
    Ref<Object> PlayerOneBat, PlayerTwoBat;   ///< templates
    int GoalsToWin = 5;
    bool PlayerOneHuman = true, PlayerTwoHuman = false;
    std::string Player1AISetting = "Hard", Player2AISetting = "Hard";
};

/// The difficulties by name. A second one destroys itself.
class AIDifficulty : public Component {
public:
    static inline Ref<AIDifficulty> Instance;
    const DifficultySetting* GetDifficultySetting(std::string_view name) const;

    void onWake() override;
    void onEnable() override;

    std::vector<DifficultySetting> DifficultySettings;
    std::map<std::string, DifficultySetting, std::less<>> SettingsLookup;
};

/// A tunable computer for any paddle: it stays between puck and goal, wanders a little and charges.
class BatAI : public Component {
public:
    void Init();
    void onStep() override;

    Ref<LevelController> mController;
    Player mPlayer = Player::None;
    DifficultySetting CurrentDifficulty;
    bool AIEnabled = false;   ///< for its owner; it plays either way

    Vec3 GoalPos, TargetPosition, CurrentPosition, Wander, WanderVelocity;
    FlatBounds Bounds;   ///< of its half
    float WanderAcceleration = 1;
    float PuckDistMultiplier = 3;                       ///< it stands this part of the way from the puck to its goal
    float ChargeCooldown = 0.16f, LastChargeTime = 0;   ///< s after a full charge; s since
    Vec3 Charge;                                        ///< how far it leans out towards the puck

private:
    void FindGoals();
    void CalculateAIBounds();
    void GetEnemy();
    void UpdateTargetPosition();
    void UpdateWander();
    void UpdateCurrentPosition();
    void UpdateCharge();

    Ref<Puck> puck;
    Ref<Bat> enemy, own;
    std::vector<Ref<Goal>> ownGoals;
};
