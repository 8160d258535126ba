/*
 * Offers handlers that drive the wallet, toasts, effects, time and tabs through their singletons,
 * and shows the results in two labels. The labels are rebuilt from the current values in onUpdate,
 * so the handlers needn't refresh them. The singletons have to exist before the component is used.
 */
#include "core/CustomButtonUI_Script.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SlideCheckBox_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"

/// Development only: wallet, toast, effects, panels and the pulse of buttons to try by hand, also in a pause.
class Samples : public Component {
public:
    void Gain(int coins);
    void Spend(int coins) { GlobalClass::instance->SubCoin(coins); }
    // A duration of 0 makes the toast manager use its usual 3 seconds.
    void Toast(const std::string& message) { SplashManager_Script::instance->Show(message, 0); }
    void Burst(int effect) { EffectsManager_Script::instance->PlayEffects(*amount, effect); }
    void Freeze(bool still);
    void Tab(const std::string& name);
    void onUpdate() override;

    Ref<Text> amount, clock;
    Ref<SlideCheckBox_Script> frozen;
    std::vector<Ref<CustomButtonUI_Script>> tabs;

private:
    // Kept as a member so that the hold on time outlasts the call to Freeze that took it.
    TimeHold hold;
};

static auto samplesExposed =
    Exposed<Samples>("Samples")
        .FIELD(amount)
        .FIELD(clock)
        .FIELD(frozen)
        .FIELD(tabs)
        .HANDLER(Gain)
        .HANDLER(Spend)
        .HANDLER(Toast)
        .HANDLER(Burst)
        .HANDLER(Freeze)
        .HANDLER(Tab);

void Samples::Gain(int coins) {
    GlobalClass::instance->AddCoin(coins);
    // The burst plays at the label that shows the coins, since Burst passes amount as its place.
    Burst(EffectsManager_Script::TIPE_STAR_COIN_IN);
}

void Samples::Freeze(bool still) {
    // Assigning an empty TimeHold replaces the one that was held, which is how time is released.
    hold = still ? slowTo(0) : TimeHold();
    frozen->SetAktif(still);
}

void Samples::Tab(const std::string& name) {
    // Goes through all tabs, so the one that was active before is switched off in the same pass.
    // Tabs with equal names would light up together.
    for (const auto& tab : tabs) tab->SetAktif(tab->object().name() == name);
}

void Samples::onUpdate() {
    amount->text(Utiliti::ToThousandDelimited(GlobalClass::instance->GetCoin()));
    // The casts drop fractions: 12.9 seconds show as 12.
    clock->text(text("game ", int(Clock::now), " s, real ", int(Clock::real), " s"));
}
