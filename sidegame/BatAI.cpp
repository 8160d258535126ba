/*
 * Plays a paddle by tunable numbers and keeps the named sets of them. In each step BatAI picks a
 * place between puck and goal, moves an imagined position towards it, adds a lean towards the puck
 * and hands the sum to its Bat as TargetPoint. Init must come before the first step, since it
 * fetches that Bat.
 */
#include "sidegame/BatAI.hpp"

#include <sstream>

#include "core/MyLogger.hpp"
#include "engine/base/texts.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"
#include "sidegame/Utils.hpp"

/// "Easy 0.5 0.1 2 4 0.15, Hard ...": a name and its numbers in the order of the record.
static bool ParseDifficulties(AIDifficulty& registry, std::string_view rows) {
    // Words are split at blanks, so a name cannot hold one. A row with fewer than five numbers
    // ends the reading with false.
    for (const std::string& row : splitAt(rows, ",")) {
        DifficultySetting& one = registry.DifficultySettings.emplace_back();
        std::istringstream words(row);
        if (!(words >> one.Name >> one.WonderWeight >> one.ChargeSpeed >> one.ChargeDistance >> one.MovementSpeed >>
              one.MovementAcceleration))
            return false;
    }
    return true;
}
static auto difficultyExposed = Exposed<AIDifficulty>("AIDifficulty").text("DifficultySettings", ParseDifficulties);
static auto batAiExposed = Exposed<BatAI>("BatAI");

void AIDifficulty::onWake() {
    // The first one stays; a later one leaves before it can replace Instance or set keep.
    if (Instance && Instance.get() != this) return destroy(object());
    Instance = this;
    object().keep = true;
}

void AIDifficulty::onEnable() {
    MyLogger2D::LogDev("AIDifficulty initialized");
    // Without this, enabling it again would find its own names and fail the check below. The map
    // holds copies, so later changes to the list need another enabling.
    SettingsLookup.clear();
    for (const DifficultySetting& setting : DifficultySettings)
        check(SettingsLookup.emplace(setting.Name, setting).second, "two difficulties are named ", setting.Name);
}

const DifficultySetting* AIDifficulty::GetDifficultySetting(std::string_view name) const {
    // The pointer leads into the map and is good only until onEnable clears it.
    const auto found = SettingsLookup.find(name);
    return found == SettingsLookup.end() ? nullptr : &found->second;
}

void BatAI::Init() {
    own = object().get<Bat>();
    // FindGoals needs both CurrentPosition and mPlayer, so they are set first.
    TargetPosition = CurrentPosition = Wander = object().position();
    mPlayer = own->OwnedBy;
    FindGoals();
    CalculateAIBounds();
}

void BatAI::FindGoals() {
    constexpr const char* kNames[] = {"None", "PlayerOne", "PlayerTwo"};
    ownGoals = findAll<Goal>();
    std::erase_if(
        ownGoals, [this](const auto& goal) { return goal->object().tag != "Goal" || goal->BelongsTo != mPlayer; });
    if (ownGoals.empty()) logLine("No goal for ", kNames[int(mPlayer)], " present, add one to the level");
    // Without a goal it guards the place where it started.
    GoalPos = ownGoals.empty() ? CurrentPosition : ownGoals.front()->object().position();
}

void BatAI::CalculateAIBounds() { Bounds = own->Area->bounds(); }

void BatAI::GetEnemy() {
    const auto& bats = mController->GetBats();
    // If the first paddle is its own, the other is the second; alone in the list, it finds none
    // and onStep asks again.
    const size_t place = !bats.empty() && bats.front() == own ? 1 : 0;
    if (place < bats.size()) enemy = bats[place];
    else logLine("Enemy not found");
}

void BatAI::onStep() {
    if (!enemy) GetEnemy();
    if (!puck) puck = mController->GetPuck();
    if (!enemy || !puck) return;
    UpdateTargetPosition();
    UpdateCurrentPosition();
    UpdateCharge();
    own->TargetPoint = CurrentPosition + Charge;
}

void BatAI::UpdateTargetPosition() {
    const Vec3 place = puck->object().position();
    TargetPosition.y = place.y;
    if (Bounds.holds(xy(place))) {
        // The divisor starts at 3 and grows by 2 a second. With the puck 12 units from the goal it
        // aims 4 units behind it, and after a second 12 / 5 = 2.4.
        TargetPosition = place + (GoalPos - place) / PuckDistMultiplier;
        PuckDistMultiplier += 2 * kTableStep_s;   // the longer the puck stays, the closer it comes
    } else {
        PuckDistMultiplier = 3;
        const float width = own->Bounds.size().x;   // the faster the puck, the farther back it waits
        TargetPosition.x = width + 2.5f - Utils::Utilities::LerpPart(2, 60, 0.9f, width, puck->Speed());
    }
    UpdateWander();
    // With a weight of 0.2, a target at x 10 and Wander at x 5 give 9.
    TargetPosition = mix(TargetPosition, Wander, CurrentDifficulty.WonderWeight);
}

void BatAI::UpdateWander() {
    for (float* along : {&WanderVelocity.x, &WanderVelocity.y}) {
        // The difference of two draws centres on zero, so the push favours no side. Separate
        // variables fix the order of the draws.
        const float forth = chance.real(0, WanderAcceleration), back = chance.real(0, WanderAcceleration);
        *along += (forth - back) * kTableStep_s;
    }
    Wander = atDepth(Bounds.nearest(xy(Wander + WanderVelocity)), Wander.z);
    // Keeps the speed from piling up: after ten steps about 35 % of it is left.
    WanderVelocity *= 0.9f;
}

void BatAI::UpdateCurrentPosition() {
    // Cuts the gap to MovementSpeed. With 8 and a share of 0.3, a gap of 20 moves it 2.4 units, a
    // gap of 5 moves it 1.5.
    const Vec3 gap = towards(Vec3{}, TargetPosition - CurrentPosition, CurrentDifficulty.MovementSpeed);
    CurrentPosition += gap * CurrentDifficulty.MovementAcceleration;
    CurrentPosition.z = object().position().z;
}

void BatAI::UpdateCharge() {
    LastChargeTime += kTableStep_s;
    const Vec3 toPuck = puck->object().position() - object().position();
    const float farthest = CurrentDifficulty.ChargeDistance;
    if (length(toPuck) >= farthest || LastChargeTime <= ChargeCooldown) {
        Charge = mix(Charge, Vec3{}, kTableStep_s);
        return;
    }
    // With 0.3 a step and a limit of 2.5, a straight charge from zero reaches 2.4 after eight
    // steps; the ninth is cut to 2.5 and starts the cooldown.
    Charge += normalised(toPuck) * CurrentDifficulty.ChargeSpeed;
    if (length(Charge) <= farthest) return;
    Charge = normalised(Charge) * farthest;
    LastChargeTime = 0;
}
