// The kicker's dance when a level is won, and the developers' buttons that show dances and effects.
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

// clang-format off
static auto challengeTestsExposed = Exposed<InGameExtended>("InGameExtended")
    .HANDLER(Test_AnimateCelebrationAndRootMotion).HANDLER(Test_AnimateHindariTackle).HANDLER(TestExplosion)
    .HANDLER(_Klik_Test_Selebrasi_Dance).HANDLER(_Click_Test_PopupChallenge_Result);
// clang-format on

static void PutBallAtDancersFoot(InGameExtended& self) {
    self.inGame->fireEffectChange = true;
    // Kinematic first, so physics doesn't carry the ball off; it is placed once and doesn't follow
    // the foot. challengeExecutor must be set.
    self.sphere->setKinematic(true);
    self.sphere->SetPosition(self.challengeExecutor->foot_bone.position());
}

static void CelebrateWonLevel(InGameExtended& self) {
    PutBallAtDancersFoot(self);
    // Winning goes by the goals, not by challengeResultDone, so either clip can come up. An empty
    // name leaves the running animation alone; the rest happens all the same.
    const std::string clip =
        self.challengeResultDone == 1 ? DanceManager_Script::instance->selectedDanceAnimasi_v2
                                      : CelebrationManager_Script::instance->challengeAnimasiResultGagalEnd;
    if (!clip.empty()) self.challengeExecutor->PlayAnimator_Custom(clip);
    self.LogWrite(text("PlaySelebrasiDance animasi ", clip));
    // Keeps PlaySelebrasiDance from starting the dance again at its next call.
    self.challengeSelebrasiFired = true;
    KoreoManager_Script::instance->LoadOnKitaMenang();
    KoreoManager_Script::instance->Klik_Animate();
    self.isPlayAudioKemenangan = true;
}

void InGameExtended::PlaySelebrasiDance() {
    const bool won = challengeGol >= attempts::OfLevel(challengeLevelGolTargetArr, challengeLevelCurrent);
    if (challengeGlobalStep == 2 && won && !challengeSelebrasiFired) CelebrateWonLevel(*this);
    // Done at every call, with or without a celebration.
    DisableRendererArah();
    DisableRendererTrailBola(false);
}

// ---- for developers: these do nothing in other builds ---------------------------------------------------------------

namespace {
namespace dance_test {

struct Dance {
    const char* clip;
    bool travels;   // the clip carries him along
};
constexpr Dance kDances[] = {
    {"mx_dance_breakdance_gaya", true},
    {"celeb_dance_marvo", false},
    {"mx_dance_samba_dangdut", true},
    {"celeb_dance_menang_jantan", false},
    {"mx_dance_chicken", false},
    {"mx_dance_silly_hadrik_molten", true},
    {"celeb_dance_despacito", false},
    {"celeb_dance_kpop2", false},
    {"celeb_dance_keren", false},
    {"mx_dance_gangnam", true},
    {"celeb_dance_minang", false},
    // only for the kicker
    {"breakdance_freeze", false},
    {"sujud_new", false},
    {"mx2_atraksi_backflip_v2", false},
};
// The first eleven entries are the dances of the rows: a new one goes before the kicker's three
// and raises this number, or the rows miss it.
constexpr int kDancesOfRows = 11, kDancersInRow = 4;

/// `side`: 1 at +z, -1 at -z.
void LineUp(std::span<const Ref<Player_Script>> team, float side, const Dance& dance) {
    constexpr float kApart_m = 6, kWaiting_m = 30, kDancing_m = 5;
    for (const auto& man : team) {
        const bool dances = man->no < kDancersInRow;
        // Centres each group on x = 0: four dancers have the middle 1.5 and stand at -9, -3, 3 and
        // 9. In a team of eleven the others use 5, so number 4 stands at -6 and number 10 at 30.
        const float middle = float(dances ? kDancersInRow - 1 : int(team.size()) - 1) / 2;
        const Vec3 place{
            (float(man->no) - middle) * kApart_m, man->position().y, side * (dances ? kDancing_m : kWaiting_m)};
        // Both sides face the line z = 0 between them; the height is kept.
        man->object().place(place, lookAlong({0, 0, -side}));
        if (!dances) continue;
        // Set for each dance, since the last one may have left it the other way.
        man->animator->rootMotion(dance.travels);
        man->PlayAnimator_Custom(dance.clip);
    }
}

}   // namespace dance_test
}   // namespace

void InGameExtended::Test_AnimateCelebrationAndRootMotion() {
    using namespace dance_test;
    if (!world.development) return;
    TESTING_TIPE = TESTING_DANCE;
    inGame->state = InGameState::TESTING;
    sphere->setKinematic(true);
    // The counter goes on rising and the remainder picks, so the same dance comes again eleven
    // presses later.
    const Dance& dance = kDances[test_animate_celebrate_tipe_main++ % kDancesOfRows];
    LineUp(inGame->playersScript, 1, dance);
    LineUp(inGame->oponentsScript, -1, dance);
}

void InGameExtended::_Klik_Test_Selebrasi_Dance() {
    // PutBallAtDancersFoot uses the kicker without asking, so he is checked here.
    if (!world.development || !challengeExecutor) return;
    PutBallAtDancersFoot(*this);
    challengeExecutor->PlayAnimator_Custom(
        dance_test::kDances[indexSelebrasiDance++ % std::size(dance_test::kDances)].clip);
    // So PlaySelebrasiDance doesn't put the level's own dance over this one.
    challengeSelebrasiFired = true;
}

void InGameExtended::Test_AnimateHindariTackle() {
    if (!world.development) return;
    // Needs at least nine players in the list, 0 to 8.
    Player_Script& man = *inGame->playersScript[chance.whole(0, 8)];
    sphere->setOwner(man.object(), man);
    man.isHindariTackle = true;
    man.hindariTackleStep = 0;
}

void InGameExtended::TestExplosion() {
    if (world.development) start(inGame->DestroyGawang(true));
}

void InGameExtended::_Click_Test_PopupChallenge_Result() {
    if (!world.development) return;
    // Stays at 999 afterwards, and PlaySelebrasiDance compares the same count with the level's
    // target.
    challengeGol = 999;
    Klik_Challenge_Result_Open();
}
