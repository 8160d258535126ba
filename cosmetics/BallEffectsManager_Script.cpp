/*
 * Offers the seven puck trails as an option family that is opened for the 2D challenge whatever
 * mode is running, with several rows allowed at once.
 */
#include "cosmetics/BallEffectsManager_Script.hpp"

#include "core/GlobalClass.hpp"

static auto ballTrailsExposed = ExposeFamily<BallEffectsManager_Script>("BallEffectsManager_Script", "popupBallEffects")
                                    .FIELD(selectedBallEffectsAnimasi);

/// In the order of a puck's `arrEffectObject`.
constexpr OptionEntry kBallTrails[] = {
    {"Fire Tail Effect"}, {"Stone Ash Effect"}, {"Fire Ball Effect"},   {"Dark Smoke Effect"},
    {"Electric Effect"},  {"Fire Orbs Effect"}, {"Frozen Orbs Effect"},
};

BallEffectsManager_Script::BallEffectsManager_Script()
    : OptionFamily({.table = "BALL_EFFECTS_",
                    .rowName = "trail",
                    .entries = kBallTrails,
                    .firstChoice = "0-2-5",
                    .waitsForTeams = false}) {}

void BallEffectsManager_Script::Klik_Open() {
    modeMulti = true;
    OpenFor(GlobalClass::GAME_ID_CHALLENGE_2D);
}

void BallEffectsManager_Script::ApplyToGame() {
    // The copy is taken after the base has run; a later change of the set in memory, as by
    // SetActiveData, does not reach it until this runs again.
    OptionFamily::ApplyToGame();
    selectedBallEffectsAnimasi = mapActiveData;
}
