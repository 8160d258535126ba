// The user's part in a penalty: he aims, or moves his keeper. Shot and dives: InGameState_ChallengeButtons.cpp.
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/penalties/PenaltyRules.hpp"

static auto penaltyControlsExposed =
    Exposed<InGameState_Script>("InGameState_Script").HANDLER(_Click_Pinalti_MoveKita_Switch);

/// On a button that moves the user's keeper along his line for as long as it is held.
class KiperMovementButtonListener : public Component {
public:
    enum Arah { Left, Right };
    Arah arah = Left;

    void onWake() override {
        Widget& button = *object().get<Widget>();
        button.onPress(this, [this] {
            auto& match = *InGameState_Script::instance;
            arah == Right ? match.Klik_Kiper_GeserKanan() : match.Klik_Kiper_GeserKiri();
        });
        button.onRelease(this, [this] {
            auto& match = *InGameState_Script::instance;
            arah == Right ? match.Klik_Kiper_GeserKananDone() : match.Klik_Kiper_GeserKiriDone();
        });
    }
};

static auto keeperButtonExposed = Exposed<KiperMovementButtonListener>("KiperMovementButtonListener").FIELD(arah);

// ---- aiming and shooting

namespace penalty {
namespace {
constexpr Vec3 kAtTheGoal{0, 0, -1};
constexpr float kTargetAhead_m = 17.5f, kArrowLength_m = 8.5f;
constexpr float kWidestAim_deg = 28;   // the posts stand at 18
/// Keys know only eight directions, and all but one miss the goal: the aim swings to where the stick points.
constexpr float kAimSwings_degPerSecond = 26;

void AimAlong(Match& match, float aside_deg) {
    const Vec3 way = turnAbout({0, 1, 0}, aside_deg) * kAtTheGoal;
    match.pinaltiTargetKita = match.pinaltiTitikPutih->position() + way * kTargetAhead_m;
    for (const auto& mark : {match.arahLariAmanOponent, match.arahLariAmanOponentTandem1})
        mark->position(match.pinaltiTargetKita);
}

}   // namespace

void AimAtMiddle(Match& match) { AimAlong(match, 0); }

void SteerAim(Match& match, float dt_s) {
    if (!match.pinaltiGameControl->active()) return;
    const Vec2 stick = match.pinaltiGameControlDirectionChild->get<Joystick>()->axes();
    const Vec3 spot = match.pinaltiTitikPutih->position();
    if (stick != Vec2{}) {
        const float side = Camera_Script::instance->settingKamera == 1 ? -1 : 1;
        const float wanted_deg = side * std::atan2(stick.x, std::fabs(stick.y)) / kDegree;
        const float now_deg = signedAngle(kAtTheGoal, match.pinaltiTargetKita - spot);
        AimAlong(match, std::clamp(towards(now_deg, wanted_deg, kAimSwings_degPerSecond * dt_s), -kWidestAim_deg,
                                   kWidestAim_deg));
    }
    const Vec3 way = normalised(match.pinaltiTargetKita - spot);
    match.inGameExtended->RenderShootPlanDirection(spot, spot + way * kArrowLength_m);
    match.inGameExtended->AnimateMatArrowStart();
}
}   // namespace penalty

void InGameState_Script::Klik_Challenge_Control_Open(bool val) {
    for (const auto& part : {pinaltiGameControl, pinaltiGameControlDirection, pinaltiGameControlDirectionChild})
        part->setActive(val);
}

// ---- in goal

void InGameState_Script::_Click_Pinalti_MoveKita_Switch() { defaultKiriKanan = !defaultKiriKanan; }
void InGameState_Script::Klik_Kiper_Control_Hide() { popupPinaltiKiperKita->setActive(false); }

void InGameState_Script::EnablepopupPinaltiKiperKitaControlAtas(bool val) {
    popupPinaltiKiperKitaControlAtas_Val = val;
    popupPinaltiKiperKitaControlAtas->setActive(val);
}
