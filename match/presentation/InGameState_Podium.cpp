// The champions' podium: thanks, joy, sprays and fireworks, a circle of the camera, and the picture on its front.
#include "backend/files/StorageManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/TransparentScreenshotRecorder.hpp"
#include "engine/animation/animator.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/ui.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto podiumExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(animateSelebrasiPanggungStep)
        .FIELD(matPodiumTexture)
        .FIELD(podiumTrophy)
        .HANDLER(Klik_Generate_Texture)
        .HANDLER(Klik_Simulasi_SelebrasiPanggung);

static auto podiumEffectsExposed =
    Exposed<InGameExtended>("InGameExtended")
        .FIELD(semburKiri)
        .FIELD(semburKanan)
        .FIELD(podiumFireworksObject)
        .FIELD(podiumFireworksBelakangObject);

namespace {
namespace podium {
// The order matters, because the steps are compared with < and >= as well as ==. A new one has to
// go where it belongs in time.
enum Step { SetUp, Effects, Circling, Rising };
// All but the last count from the set-up. The clock begins at 0 again with the circling, so its
// limit of 16 s counts from there.
constexpr float kMayLeaveAfter_s = 1.5f, kSprays_s = 3, kFireworks_s = 5, kFarFireworks_s = 7, kEffectsEnd_s = 9,
                kLongestCircling_s = 16;
constexpr float kTitlesThanks_s = 1.6f, kTitlesEffectsEnd_s = 14;   // a title is celebrated longer than a duel
constexpr float kCloseView_deg = 21, kCirclingView_deg = 35, kWideView_deg = 55, kViewShare = 0.01f;
constexpr float kRisesTo_m = 17, kRiseShare = 0.125f;
constexpr float kLongestCapture_s = 10;
constexpr const char* kPlainFront = "boards/podium.svg";

Lens& Camera() { return *CameraManager_Script::instance->CameraMainScript; }
// Each call closes a hundredth of the gap that is left: from 21 towards 35 degrees the first call
// gives 21.14. The view therefore slows down as it comes near and does not overshoot.
void EaseViewTo(float view_deg) { Camera().view = mix(Camera().view, view_deg, kViewShare); }

/// A duel can only be won, and the second of a league stands there, too.
int RankOnPodium(const MatchTally& match) {
    if (ClassRuntime::instance->tipe != GlobalClass::SOCCER_TIPE_LIGA) return 1;
    return MatchManager_Script::instance->GetRankAfterMatchPrediction(
        InGameState_Script::GetNilaiSkor(match.score_kita, match.score_lawan));
}
// A match of type SOCCER_TIPE_CLASICO has rank 1 as well, but is no title. It gets no trophy, and
// the shorter effects.
bool IsForTitle(const MatchTally& match) {
    return ClassRuntime::instance->tipe != GlobalClass::SOCCER_TIPE_CLASICO && RankOnPodium(match) == 1;
}

std::string WordsOfHonour(const MatchTally& match) {
    const std::string team = Wordings::Shown(ClassRuntime::instance->teamKita->alias);
    if (IsForTitle(match)) return text(team, " ", Bahasa::Translate("SANG_JUARA"));
    const int rank = RankOnPodium(match);
    // Rank 1 gets here only when the match is not for a title; a title has already returned above.
    // A second place in a league ends in the number 2.
    return rank == 1 ? text(Bahasa::Translate("UI_TABLE_WINNER"), ": ", team)
                     : text(team, " - ", Bahasa::Translate("UI_PLACE"), " ", rank);
}

void HangOutWinnersColours() {
    auto& stands = *KoreoManager_Script::instance;
    stands.LoadOnKitaMenang();
    if (!stands.isAnimateLogo) stands.Klik_Animate();
}

/// The champions look into the camera, also while it circles about them.
void FaceCamera(const InGameState_Script& match, const InGameExtended& stage) {
    // Until the circling begins they look at the fixed place of the podium's camera, then at the
    // real one. The height stays at 3.4 m in both cases, so their eyes do not follow the camera
    // when it rises.
    const Vec3 from = match.animateSelebrasiPanggungStep < Circling ? stage.posisiKameraPodium->position()
                                                                    : Camera().object().position();
    constexpr float kFaces_m = 3.4f;
    stage.arahPodium->position(atHeight(from, kFaces_m));
}

/// It lies before the captain until he lifts it, and again once they dance.
void MoveTrophy(const InGameState_Script& match, const InGameExtended& stage) {
    constexpr Vec3 kBeforeCaptain{0, 1.32f, 1.3f};
    constexpr float kLiftedFrom_s = 2.2f, kIntoHands_s = 0.5f, kOverHead_m = 0.68f;
    if (!match.podiumTrophy->active()) return;
    const Object& podium = *stage.podiumSelebrasi;
    // The offset is turned with the podium, so the trophy lies on the captain's side whichever way
    // the podium faces.
    const Vec3 lies = podium.position() + podium.turn() * kBeforeCaptain;
    const int step = match.animateSelebrasiPanggungStep;
    // Only the effects step reads the clock. While circling, the full 0.5 s is assumed, which
    // keeps the trophy overhead although the clock has begun again. Example: 2.45 s into the
    // effects gives 0.25 s, and 0.25 / 0.5 puts it half way between podium and head.
    const float lifted_s = step == Effects ? match.animateSelebrasiTimeChange - kLiftedFrom_s : kIntoHands_s;
    if (step >= Rising || lifted_s <= 0) return match.podiumTrophy->position(lies);
    Animator& captain = *match.playersScript.front()->animator;
    const Vec3 overHead = captain.bone("Head").shown(1) + Vec3{0, kOverHead_m, 0};   // his hands follow it there
    match.podiumTrophy->position(mix(lies, overHead, std::min(lifted_s / kIntoHands_s, 1.f)));
}

// Runs once for each celebration, as the caller moves on to the next step straight after it.
void BringOnChampions(InGameState_Script& match, const InGameExtended& stage) {
    InGameState_Script::DisableArr(
        {stage.semburKiri, stage.semburKanan, stage.podiumFireworksObject, stage.podiumFireworksBelakangObject,
         match.btnSkipCelebrationPodium, match.popupSplashInGame,   // the emblem of the last kick-off
         match.sasaranPassingKita, match.sasaranPassingLawan});     // a last pass was on its way
    match.splashAnimation.end();
    match.EnableShuriken_(false);
    constexpr Vec3 kBeforeGoal{0, 0.2f, -54};   // else the ball would roll past them
    match.sphere->Free();
    match.sphere->Stop();
    match.sphere->SetPosition(kBeforeGoal);
    stage.podiumSelebrasi->setActive(true);
    // There must be at least as many places on the podium, and as many opponents, as there are men
    // of ours: all three lists are read with the same index.
    for (size_t i = 0; i < match.playersScript.size(); ++i) {
        Player_Script& man = *match.playersScript[i];
        man.object().place(stage.posisiPemainPodium.at(i)->position());
        man.AnimateSelebrasiPanggung();
        // The remainders give 0 to 2 for the thanks and 0 to 11 for the free celebration. For a
        // title the captain's free one is replaced further down, so that his arms fit the lifted
        // trophy.
        man.podiumSelebrasiAksiSyukur = chance.whole(0, 99) % 3;
        man.podiumSelebrasiAksiBebas = chance.whole(0, 99) % 12;
        match.oponentsScript[i]->object().setActive(false);
    }
    const bool title = IsForTitle(match);
    // From here on the trophy's being active is the sign of a title. RunEffects, MoveTrophy and
    // the closing of the podium ask it, not the rank, so it has to be set before them.
    match.podiumTrophy->setActive(title);
    if (title) {
        constexpr int kArmsOverHead = 7;   // of the free celebrations
        match.playersScript.front()->podiumSelebrasiAksiBebas = kArmsOverHead;
        match.start(match.DisplayParticleKembangApiKitaStart());
    }
    HangOutWinnersColours();
}

/// Each effect plays on by itself once it is switched on.
void RunEffects(MatchPodium& match, const InGameExtended& stage) {
    const float time_s = match.animateSelebrasiTimeChange;
    const bool title = match.podiumTrophy->active();
    // The comparison gives 0 or 1, so title winners do not reach the third animation here. Other
    // winners go from 0 to 1 after 3 s and to 2 after 5 s, together with the sprays and the near
    // fireworks.
    if (title) match.animateSelebrasiPanggungStepAnimasi = time_s > kTitlesThanks_s;
    else match.animateSelebrasiPanggungStepAnimasi = time_s > kFireworks_s ? 2 : time_s > kSprays_s ? 1 : 0;
    for (const auto& spray : {stage.semburKiri, stage.semburKanan}) spray->setActive(time_s > kSprays_s);
    stage.podiumFireworksObject->setActive(time_s > kFireworks_s);
    stage.podiumFireworksBelakangObject->setActive(time_s > kFarFireworks_s);
    if (time_s <= (title ? kTitlesEffectsEnd_s : kEffectsEnd_s)) return;
    // The new step needs its own clock. The effects are not put out by this, since RunEffects is
    // no longer called once the step has changed; they keep the state they have now.
    match.animateSelebrasiTimeChange = 0;
    match.animateSelebrasiPanggungStep = Circling;
}

void RiseCamera() {
    Object& camera = Camera().object();
    const Vec3 place = camera.position();
    // Each call covers an eighth of the height still missing: from 1 m the first one leads to 1 +
    // 16 / 8 = 3 m. Across and along the camera stays where it is.
    camera.position(mix(place, Vec3{place.x, kRisesTo_m, place.z}, kRiseShare));
    EaseViewTo(kWideView_deg);
}
}   // namespace podium
}   // namespace

// Only rewinds the step and its clock. The work is done by the next call of
// AnimateSelebrasiPanggung, which finds the set-up step.
void InGameState_Script::AnimateSelebrasiPanggungStart() {
    animateSelebrasiPanggungStep = podium::SetUp;
    animateSelebrasiTimeChange = 0;
}

void InGameState_Script::Klik_Simulasi_SelebrasiPanggung() {
    state = PODIUM_SELEBRASI;
    AnimateSelebrasiPanggungStart();
}

// Moves the celebration on by one call's time. One branch runs in each call, and the looks and the
// trophy are brought up to date after it in every step.
void InGameState_Script::AnimateSelebrasiPanggung() {
    animateSelebrasiTimeChange += Clock::delta;
    if (animateSelebrasiPanggungStep == podium::SetUp) {
        Klik_Generate_Texture();
        podium::BringOnChampions(*this, *inGameExtended);
        animateSelebrasiPanggungStep = podium::Effects, animateSelebrasiPanggungStepAnimasi = 0;
        // Set at once and not eased, so that the celebration opens close up. The later steps widen
        // the view from here.
        podium::Camera().view = podium::kCloseView_deg;
    } else if (animateSelebrasiPanggungStep == podium::Effects) {
        if (animateSelebrasiTimeChange > podium::kMayLeaveAfter_s) Click_Skip_Celebration_Podium_Show();
        podium::RunEffects(*this, *inGameExtended);
    } else if (animateSelebrasiPanggungStep == podium::Circling) {
        podium::EaseViewTo(podium::kCirclingView_deg);
        // The broadcast camera ends this step when it is back in front. If it began elsewhere it never is.
        if (animateSelebrasiTimeChange > podium::kLongestCircling_s) animateSelebrasiPanggungStep = podium::Rising;
    } else if (animateSelebrasiPanggungStep >= podium::Rising) {
        Click_Skip_Celebration_Podium_Show();
        podium::RiseCamera();
    }
    // Comes after the branches, so that a step begun in this call and a camera moved in it already
    // count.
    podium::FaceCamera(*this, *inGameExtended);
    podium::MoveTrophy(*this, *inGameExtended);
}

void InGameState_Script::Click_Skip_Celebration_Podium_Show() { btnSkipCelebrationPodium->setActive(true); }

// The button goes in any state, but only a running podium is ended. The state is changed before
// ReInitBabak is called.
void InGameState_Script::Click_Skip_Celebration_Podium_Close() {
    DisableArr({btnSkipCelebrationPodium});
    if (state != PODIUM_SELEBRASI) return;
    inGameExtended->podiumSelebrasi->setActive(false);   // else the men would walk off right through it
    // The trophy's own switch is asked, as the podium has just been switched off. It tells whether
    // the fireworks of a title were started in the set-up.
    if (podiumTrophy->activeSelf()) start(DisplayParticleKembangApiKitaStop());
    state = ISTIRAHAT_BABAK;
    ReInitBabak();
}

// ---- the picture on its front ---------------------------------------------------------------------------------------

void InGameState_Script::Klik_Generate_Texture() { start(GeneratePodiumTexture()); }

Routine InGameState_Script::GeneratePodiumTexture() {
    matPodiumTexture->picture = podium::kPlainFront;   // never the champions before
    const ClassRuntime& match = *ClassRuntime::instance;
    const Ref<TransparentScreenshotRecorder> recorder = TransparentScreenshotRecorder::instance.get();
    // Without a recorder, a team or a match the plain front simply stays.
    if (!recorder || !match.teamKita || !match.currentMatch) co_return;
    // Asked before the match counts in its season, or its points would be missing.
    const std::string words = Wordings::Capitals(podium::WordsOfHonour(*this));
    const int width_px = int(Ui::size().x);
    // The height follows the front's proportions: a width of 1920 gives 1920 * 222 / 1280 = 333.
    // Multiplying has to come first, because 222 / 1280 alone would be 0 in whole numbers.
    recorder->CaptureImage(filenamePodiumTexture, words, match.currentMatch->GetLogoSprite(), -1,
                           TransparentScreenshotRecorder::PODIUM_TEXTURE, width_px, width_px * 222 / 1280);
    const PicturePtr painted = recorder->paintedLatest;   // worn until its file is written; none when it has to queue
    if (painted) matPodiumTexture->picture = painter().textureName(*painted);
    co_await Until([recorder] { return recorder->done; }, podium::kLongestCapture_s);
    // The wait can also end by its limit of 10 s, and the file may not be found. In both cases
    // nothing below sets a picture, so the plain one has to be back by now.
    matPodiumTexture->picture = podium::kPlainFront;
    if (recorder->done && recorder->textureLatest) LoadPodiumTexture();
}

void InGameState_Script::LoadPodiumTexture() {
    const std::string file = StorageManager_Script::FindImage(false, filenamePodiumTexture);
    if (file.empty()) return;
    matPodiumTexture->picture = file;
    // The file's name stays the same from one podium to the next, so setting it again does not
    // show that its content is new.
    matPodiumTexture->readAgain();
}
