// A player's frames outside the football: the opening, a reaction, joy and sorrow, the walk-off, the podium.
#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "config/Wordings.hpp"
#include "core/Utiliti.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"
#include "modes/InGameExtended.hpp"

// PlayEndGameWalk needs both of these set before the walk-off: he heads for endGameTujuanAwal
// first, then for endGameTujuanAkhir.
static auto walkOffExposed =
    Exposed<InGameState_Script>("InGameState_Script").FIELD(endGameTujuanAwal).FIELD(endGameTujuanAkhir);
// PlayPodiumPose looks up posisiPemainPodium by the man's no, so everyone sent to the podium needs
// an entry under his own number.
static auto podiumPlacesExposed = Exposed<InGameExtended>("InGameExtended").FIELD(posisiPemainPodium).FIELD(arahPodium);

// ---- with the whole team

static void Mourn(Player_Script& man) {
    // The count is of requests after the first one. A frame in which the clip is not current uses
    // one up, and at 2 he is left as he is.
    constexpr int kReplaysInHisLife = 2;
    // The exchange makes the first call differ from the later ones: it hides his name and falls
    // through to the clip without touching trialSedihAnim.
    if (std::exchange(man.sedihMassalStep, 1) == 0) man.EnablePlayerName(false);
    else if (man.trialSedihAnim >= kReplaysInHisLife || man.IsCurrentState_Animator(man.sedihMassalAnimasi)) return;
    else ++man.trialSedihAnim;
    man.PlayAnimator_Custom(man.sedihMassalAnimasi);
}

static void Rejoice(Player_Script& man) {
    const float clip = man.GetNormalizedTime_Animator(man.bahagiaMassalAnimasi);
    // A negative time means that the clip is not playing. Asking again on several frames does no
    // harm, since PlayAnimator_Custom drops a repeated request while the animator is still in that
    // clip.
    if (std::exchange(man.bahagiaMassalStep, 1) == 0 || clip < 0 || clip > 0.9f)
        man.PlayAnimator_Custom(man.bahagiaMassalAnimasi);
}

// Meant to be called again and again while the mood lasts, as each call only tops up the clip. If
// sedihMassal is set, sorrow wins over joy.
void Player_Script::PlayTeamExpression() {
    StabilizePosisiPemain();
    if (sedihMassal) Mourn(*this);
    else Rejoice(*this);
}

// ---- the opening

static void FaceOtherKeeper(Player_Script& man) {
    // The user's men look at keeper_oponent and the others at keeper, so the two line-ups face
    // opposite ways.
    man.LookAtCustom((man.isPlayerKita ? man.inGame->keeper_oponent : man.inGame->keeper)->position());
}

static void WalkToLineUp(Player_Script& man, SquaredDistance way) {
    constexpr SquaredDistance kThere = 0.4_m;
    // Until he is within reach of his mark, each call turns him to it again and takes one step, so
    // a push on the way corrects itself.
    if (way > kThere) {
        man.PlayAnimator_Custom("walking");
        man.LookAtCustom(man.openingCeremonyOrigin);
        return man.MoveForward((man.inGame->speedWalking + 0.15f) * Player_Script::kStepShare);
    }
    man.PlayAnimator_Rest();
    FaceOtherKeeper(man);
    man.isOpeningWalkingDone = true;
    // ShakeHands starts its clip when it finds 0 here. This runs on every call once he is in
    // place, so the step is still 0 when the match moves on to the handshake.
    man.openingCeremonyShakehandStep = 0;
}

static void ShakeHands(Player_Script& man) {
    constexpr std::string_view kHandshake = "nuw_shakehand";
    constexpr float kAgainAfter_s = 1;
    if (std::exchange(man.openingCeremonyShakehandStep, 1) == 0) return man.PlayAnimator_Custom(kHandshake);
    const float clip = man.GetNormalizedTime_Animator(kHandshake);
    // The timer runs from the last repeat, not from the start of the clip, and only a repeat sets
    // it back to 0.
    man.timeToRetryShakehand += Clock::delta;
    if (clip > 0.9f) man.PlayAnimator_Rest();
    else if (clip < 0.0001f && man.timeToRetryShakehand > kAgainAfter_s) {
        // A time below 0.0001 also covers the negative one of a clip that is not playing. Without
        // the pause of a second the request would be renewed on every frame while the animator is
        // still on its way.
        man.timeToRetryShakehand = 0;
        man.PlayAnimator_Custom(kHandshake);
    }
}

void player_steps::IdleBeforeKickOff(Player_Script& man) {
    // Before the first minute and at minute 45 he warms up, and the remainder keeps noPemanasan
    // inside the list, which must not be empty. At other times numbers divisible by 3 rest and the
    // others stand on guard.
    const int minute = ScorerTimeHUD::instance->minutes;
    if (minute < 1 || minute == 45)
        man.PlayAnimator_Custom(man.arrAnimasiPemanasan[man.noPemanasan % man.arrAnimasiPemanasan.size()]);
    else if (man.no % 3 != 0) man.PlayAnimator_RestGuard();
    else man.PlayAnimator_Rest();
}

static void LeaveLineUp(Player_Script& man, SquaredDistance way) {
    // The limit widens once he has come to rest, so that a small shove does not send him walking
    // again. At 1.6 m he still walks if he has not rested yet, but stays put if he has.
    if (way >= (man.isOpening_GoOrigin_SudahRest ? 2_m : 1.3_m)) {
        man.ChangeStateAnimationGoOrigin(StateAnimation::GO_ORIGIN, man.openingCeremonyOrigin);
        man.openingCeremonyShakehandStep = 0;
        return man.ExecuteAnimation();
    }
    man.LookAtCustom(man.sphere->position());
    // The idle clip is chosen on the first frame in place only, whereas turning to the ball and
    // steadying him go on each frame.
    if (!std::exchange(man.isOpening_GoOrigin_SudahRest, true)) player_steps::IdleBeforeKickOff(man);
    man.StabilizePosisiPemain();
}

void Player_Script::PlayOpeningCeremony() {
    constexpr SquaredDistance kOutOfPlace = 4_m;
    const auto way = squaredDistance(position(), openingCeremonyOrigin);
    // A man who is not yet in the ceremony joins it only if he stands too far from his mark.
    // Either way he is on guard for this call, and the steps below begin with the next one.
    if (state != OPENING_CEREMONY) {
        if (way > kOutOfPlace) state = OPENING_CEREMONY, FaceOtherKeeper(*this);
        return PlayAnimator_RestGuard();
    }
    switch (inGame->openingCeremonyStep) {
    case InGameState_Script::OPENING_CEREMONY_STEP_WALKING:   return WalkToLineUp(*this, way);
    case InGameState_Script::OPENING_CEREMONY_STEP_SHAKEHAND: return ShakeHands(*this);
    case InGameState_Script::OPENING_CEREMONY_STEP_GO_ORIGIN: return LeaveLineUp(*this, way);
    default:                                                  return PlayAnimator_Rest();
    }
}

// ---- his reaction to a goal or a miss

static void SayWhatHeFeels(Player_Script& man) {
    ExpressoManager& phrases = *ExpressoManager::instance;
    if (!phrases.aktif) return;
    // Whatever is not a miss counts as a success, for the phrase as well as for the look of the
    // bubble.
    const int kind =
        man.sceneKhususPeristiwa == man.kEventMissed ? ExpressoManager::TIPE_GAGAL : ExpressoManager::TIPE_SUKSES;
    std::string phrase = phrases.getUngkapanPerTag(man.tag, kind);
    // There may be no phrase for this tag and kind; a built-in one then keeps the bubble from
    // being empty.
    if (Utiliti::isEmpty(phrase))
        phrase = Wordings::Shown(man.inGame->sceneKhususPeristiwa == man.kEventMissed ? "Aduh Maak" : "Gool Maak!");
    man.ShowBubbleExpreso(phrase, kind, BubbleExpreso::TIPE_KIRI, 4);
}

/// A game that stands still goes on, a little slowly, unless the player is rewriting a phrase.
static void WakeGameForReaction(InGameState_Script& match) {
    // Only a scale of exactly 0 counts as standing still, so slow motion is left alone.
    // PlayReactionScene sets the scale back to 1 at its end.
    if (Clock::scale != 0 || ExpressoManager::instance->isOpenFromSmall) return;
    match.SetTimeScale(0.75f);
    if (match.state != InGameState::GOAL) return;
    AudioManager_Script::instance->ResumeAudio_Goal();
    AudioManager_Script::instance->PlayStadionGol_Asynced(0);
}

// After a kneeling clip he crouches, whatever the event. Otherwise one draw from 0 to 99 decides:
// 37 gives "mx_celeb_nyesel_geram" after a miss, being below 60, and "salute" after a goal, as 37
// % 5 is 2.
static const char* FollowUpOfReaction(const Player_Script& man) {
    constexpr const char* kAfterGoal[] = {
        "mx_celebrate_semangat2", "nvv_praying", "salute", "nvv_fireball_gaya", "nvv_crouch"};
    if (man.sceneKhususAnimasi == "sujud_new" || man.sceneKhususAnimasi == "praying_2020_standard") return "nvv_crouch";
    const int drawn = chance.whole(0, 99);
    if (man.sceneKhususPeristiwa == man.kEventMissed) return drawn < 60 ? "mx_celeb_nyesel_geram" : "kalah_marah";
    return kAfterGoal[drawn % std::size(kAfterGoal)];
}

static void NextReactionStep(Player_Script& man, std::string_view clip) {
    ++man.sceneKhususPlayerState;
    // Each step measures its own time, so the timer must start afresh together with the new clip.
    man.timeToWaitSceneKhususEndSebentar = 0;
    man.PlayAnimator_Custom(clip);
}

// Three steps, one per value of sceneKhususPlayerState: the drawn clip with phrase and sound, a
// follow-up, then the return to play. SetSceneKhususEvent has to set the clip and the event
// beforehand. The first step does not wait for time to pass, so it can also wake a game that
// stands still.
void Player_Script::PlayReactionScene() {
    constexpr float kLongClip_s = 3, kFollowUp_s = 1.8f;
    constexpr float kClipComes_s = 0.2f;   // after another clip it is asked for only now, from the hub
    StabilizePosisiPemain();
    const float step_s = timeToWaitSceneKhususEndSebentar += Clock::delta;
    if (sceneKhususPlayerState == 0) {
        NextReactionStep(*this, sceneKhususAnimasi);
        SayWhatHeFeels(*this);
        WakeGameForReaction(*inGame);
    } else if (sceneKhususPlayerState == 1) {
        // A clip that holds its last pose may go on counting as playing, so after 3 s a time of
        // 0.99 is enough. At 2 s and 0.995 he still waits; at 3.2 s and 0.995 he goes on.
        const bool asGoodAsOver = step_s >= kLongClip_s && GetNormalizedTime_Animator(sceneKhususAnimasi) >= 0.99f;
        if (step_s < kClipComes_s || (IsPlaying_Animator(sceneKhususAnimasi) && !asGoodAsOver)) return;
        NextReactionStep(*this, FollowUpOfReaction(*this));
        if (sceneKhususPeristiwa == kEventMissed) inGame->Show_Splash();
    } else if (step_s > kFollowUp_s) {
        // The speed, the match's flag and his own flag are put back together; with one left over,
        // either the match or the man would remain in the scene.
        inGame->SetTimeScale(1);
        inGame->setOnSceneKhusus(false);
        isOnSceneKhususPlayer = false;
    }
}

// ---- the end

/// True: he is there.
static bool WalkOffTo(Player_Script& man, Vec3 target) {
    // The distance is taken before the step, so on the frame that reports his arrival he still
    // moves once more.
    const bool there = squaredDistance(man.position(), target) < 1_m;
    man.LookAtCustom(target);
    man.MoveForward((man.inGame->runFactorLain + 0.15f) * 0.4f * man.Speed);
    man.PlayAnimator_Walking();
    return there;
}

void Player_Script::PlayEndGameWalk() {
    constexpr float kLingers_s = 10.5f;
    if (endGameFase == END_GAME_FASE_PRE) {
        if ((timeToNextEndGameFase += Clock::delta) > kLingers_s) endGameFase = END_GAME_FASE_AWAL;
        // The copy is needed because PlayAnimator_Custom takes a view and itself writes
        // stateLastKnown. While paramAdjust is set, nothing is asked for again.
        if (!paramAdjust && GetNormalizedTime_Animator(stateLastKnown) < 0)
            PlayAnimator_Custom(std::string(stateLastKnown));
    } else if (endGameFase == END_GAME_FASE_AWAL) {
        if (WalkOffTo(*this, inGame->endGameTujuanAwal->position())) endGameFase = END_GAME_FASE_AKHIR;
    } else if (WalkOffTo(*this, inGame->endGameTujuanAkhir->position())) {
        // At the last mark his collider goes off and his flag falls, which closes the walk-off for
        // him.
        EnableCollider(false);
        PlayAnimator_Rest();
        isOnEndGamePlayer = false;
    }
}

/// One of those that the user has switched on, else any.
static std::string_view ChampionsDance(const Player_Script& man) {
    const auto& chosen = man.inGame->CelebrasiGolAktifList;
    const auto& all = Player_Script::GolCelebStyleDanceArr;
    const auto own = size_t(man.podiumSelebrasiAksiBebas);
    // The remainder fits his number to either list: 7 with three dances switched on gives
    // chosen[1]. Men with the same remainder dance alike.
    if (chosen.empty()) return all[own % all.size()];
    return chosen[own % chosen.size()];
}

void Player_Script::PlayPodiumPose() {
    constexpr int kCeremonyOver = 3;   // it only waits for the user
    // The match holds the step, so the whole podium changes pose together; what differs is each
    // man's own index into the lists.
    const int step = inGame->animateSelebrasiPanggungStepAnimasi;
    if (inGame->animateSelebrasiPanggungStep >= kCeremonyOver) PlayAnimator_Custom(ChampionsDance(*this));
    else
        PlayAnimator_Custom(step == 0   ? GolCelebStyleCelebrationWaitSpiritualMixedArr.at(podiumSelebrasiAksiSyukur)
                            : step == 1 ? GolCelebStyleCelebrationWaitOtherArr.at(podiumSelebrasiAksiBebas)
                                        : "celeb_dada2");
    const InGameExtended& podium = *InGameExtended::instance;
    // He is put on his place at every call, so a clip that moves him cannot carry him off it.
    object().position(podium.posisiPemainPodium.at(no)->position());
    LookAtCustomDirectly(podium.arahPodium->position());
}
