#include "core/EffectsManager_Script.hpp"

#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

constexpr float kBeginsAfter_s = 0.01f;

static auto effectsExposed =
    Exposed<EffectsManager_Script>("EffectsManager_Script")
        .FIELD(effectsObjectArr)
        .FIELD(effectsPlayerArr)
        .FIELD(particleDisplayer)
        .FIELD(particleDisplayer2D);

void EffectsManager_Script::PlayEffects(Ref<Object> obj, int selected) {
    efekObject = obj;
    efekSelected = selected;
    isOnEffect = true;
}

void EffectsManager_Script::onUpdate() {
    if (!isOnEffect) return;
    isOnEffect = false;
    start(PlayEffect_Async());
}

Routine EffectsManager_Script::PlayEffect_Async() {
    co_await RealSeconds(kBeginsAfter_s);
    if (efekObject) PlayEffects();   // what it was asked for may be gone by now
}

void EffectsManager_Script::PlayEffects() {
    particleDisplayer2D->setActive(false);
    particleDisplayer->setActive(false);
    Displayer().setActive(true);
    Play(*efekObject, efekSelected);
}

void EffectsManager_Script::PlayEffectsLoop(Ref<Object> obj, int selected) {
    Play(*obj, selected);
    effectsPlayerArr.at(size_t(selected))->loop(true);
}

void EffectsManager_Script::StopEffects(int selected) { effectsPlayerArr.at(size_t(selected))->stop(); }

Object& EffectsManager_Script::Displayer() const {
    const auto* playing = ClassRuntime::instance.get();
    const bool tableSoccer = playing && playing->gameId == GlobalClass::GAME_ID_CHALLENGE_2D;
    return tableSoccer ? *particleDisplayer2D : *particleDisplayer;
}

/// Window pixels from the top left; nothing for what lies behind the camera.
static std::optional<Vec2> PlaceOnScreen(const Object& object) {
    const auto* widget = object.get<Widget>();
    return widget ? widget->placeOnScreen().centre() : Ui::onScreen(object.position());
}

void EffectsManager_Script::Play(Object& at, int selected) {
    for (const auto& effect : effectsObjectArr) effect->setActive(false);
    Object& effect = *effectsObjectArr.at(size_t(selected));
    effect.parent(Displayer());
    effect.setActive(true);
    if (const auto place = PlaceOnScreen(at)) effectsPlayerArr.at(size_t(selected))->play(*place);
}
