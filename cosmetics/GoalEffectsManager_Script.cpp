/*
 * Offers the effects that play over the goal as a priced option list and hands the chosen row to
 * the match. ApplyToGame turns the family's choice into goalEffect. The test handler writes the
 * same field, so a tested row stays in force until ApplyToGame runs again.
 */
#include "cosmetics/GoalEffectsManager_Script.hpp"

#include "match/engine/InGameState_Script.hpp"

static auto goalEffectsExposed =
    ExposeFamily<GoalEffectsManager_Script>("GoalEffectsManager_Script", "popupGoalEffects")
        .FIELD(goalEffect)
        .HANDLER(Klik_Test_Explosion);

/// Name and price, in the order of "arrExplosion" in assets/scenes/effects.xml.
constexpr OptionEntry goalEffectsNameArr[] = {
    {"BIG EXPLOSION", 0},  {"STONE EXPLOSION", 0},   {"BOOMBZ EFFECT", 0},           {"WATER EXPLOSION", 6500},
    {"BLACK WAVE", 5000},  {"BIG EXPLODE+", 9000},   {"ATMOSPHERE EXPLOSION", 6000}, {"SUPER NUCLEAR", 7000},
    {"SUPER LIGHT", 8000}, {"SMOOKY", 7500},         {"BLINK - HEART", 5500},        {"BLINK - STAR", 5500},
    {"WAVE LIGHT", 6000},  {"LAND DETONATOR", 8500}, {"WATER DROWNED", 6500},        {"SIMPLE EFFECT", 0},
    {"NO EFFECT", 0},
};

// The five names in alwaysOwned are exactly the entries priced 0 above, spelled alike, so the two
// lists change together.
GoalEffectsManager_Script::GoalEffectsManager_Script()
    : OptionFamily({.table = "GOAL_EFFECTS_",
                    .rowName = "goal-effect",
                    .entries = goalEffectsNameArr,
                    .firstChoice = "0",
                    .alwaysOwned = "BIG EXPLOSION;STONE EXPLOSION;BOOMBZ EFFECT;SIMPLE EFFECT;NO EFFECT"}) {}

void GoalEffectsManager_Script::ApplyToGame() {
    OptionFamily::ApplyToGame();
    goalEffect = AnyChosenRow();
}

void GoalEffectsManager_Script::Klik_Test_Explosion() {
    goalEffect = goalEffectCounter;
    AnnounceTest(goalEffect, Entry(goalEffect).label);
    start(InGameState_Script::instance->DestroyGawang(true, goalEffect));
    // Advances only after the effect has started, so the first press shows row 0. With 17 rows, 16
    // is followed by 0.
    goalEffectCounter = (goalEffectCounter + 1) % Rows();
}
