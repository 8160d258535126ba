#include "cosmetics/OptionalSimple_Script.hpp"

#include "cosmetics/BallEffectsManager_Script.hpp"
#include "engine/ui/widget.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto optionRowExposed =
    Exposed<OptionalSimple_Script>("OptionalSimple_Script")
        .field("sumber", &OptionalSimple_Script::sumber)
        .field("index_", &OptionalSimple_Script::index_)
        .field("label", &OptionalSimple_Script::label)
        .handler("Klik", &OptionalSimple_Script::Klik);

void OptionalSimple_Script::SetEnable(bool chosen) { object().get<Widget>()->chosen(chosen); }

void OptionalSimple_Script::Klik() {
    if (sumber == DURATION_MANAGER) InGameState_Script::instance->Klik_Game_Duration_Pilih(index_);
    if (sumber == BALL_EFFECTS_MANAGER) BallEffectsManager_Script::instance->Toggle(index_);
}
