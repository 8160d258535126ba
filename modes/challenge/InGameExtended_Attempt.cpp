// What all attempts share: the shot, the reaction to it, and its entry in the run.
#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "config/Settingan.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

namespace attempts {
Lens& MainLens() { return *CameraManager_Script::instance->CameraMainScript; }

void StandGoalsUp(MatchPitch& match) {
    Show({match.gawangKita, match.gawangLawan});
    match.gawangKitaPosisi = match.gawangKitaInitialPosition;
    match.gawangLawanPosisi = match.gawangLawanInitialPosition;
}

// ---- the shot

void LayTrail(Challenge& self) {
    // A dot is laid only while the ball moves freely above 0.4 m and, after the first, more than 1
    // m from the last one. The trail ends when the dots run out.
    constexpr float kInTheAirFrom_m = 0.4f;
    constexpr SquaredDistance kDotsApart = 1_m;
    const Vec3 ball = self.sphere->position();
    const size_t next = size_t(self.challengeRendererIndex);
    if (self.sphere->isKinematicState || ball.y <= kInTheAirFrom_m || next >= self.challengeRenderArr.size()) return;
    if (next > 0 && squaredDistance(ball, self.challengeRendererPrev) <= kDotsApart) return;
    Object& dot = self.challengeRenderArr[next]->object();
    dot.place(self.challengeRendererPrev = ball);
    // Dot 0 is placed but not switched on: it only gives the next one a point to measure its
    // distance from. The visible trail thus starts at dot 1.
    if (next > 0) dot.setActive(true);
    ++self.challengeRendererIndex;
}

// Moves the kick on to kFollowsThrough and sets the ball down at the point of contact. The keeper
// is put back on his initial place before he is turned, because the direction to the ball depends
// on where he stands.
void TellKeeperOfShot(Challenge& self, Vec3 struckAt) {
    InGameState_Script& match = *self.inGame;
    self.challengePlayerStep = kFollowsThrough;
    self.challengeExecutor->EnableCollider(false);
    GoalKeeper_Script::RaiseShotSignal(Player_Script::TAG_PLAYER_LAWAN);   // to the keeper of this goal all are foes
    match.isKiperUseLogic = false;
    match.keeper->position(match.keeper_script->initial_Position);
    self.sphere->SetPosition(struckAt);
    Face(*match.keeper, struckAt);
    match.sasaranShootingKita->place(self.challengeTargetKita);
}

void Strike(Challenge& self, float speed_mps, float lift_mps) {
    Sphere& ball = *self.sphere;
    // The direction is scaled first and its height then replaced by lift_mps. At 20 m/s, a
    // direction of (0, 0.6, 0.8) gives 16 m/s along z, and the 12 m/s upwards are dropped for the
    // lift. A higher aim therefore makes the level part slower.
    ball.rgBody->velocity(atHeight(normalised(self.challengeTargetKita - ball.position()) * speed_mps, lift_mps));
    const bool headed = self.challengeGameId == kHeader;
    AudioManager_Script::instance->PlayAudioKick_Asynced(
        headed ? AudioManager_Script::KICK_TIPE_PASS : AudioManager_Script::KICK_TIPE_SHOOT);
    ball.KickBola_SoundEffectMetaActivate(self.challengeExecutor, headed);
    // The list is emptied before the marks are destroyed, so listPrediksi holds none that are
    // gone.
    for (const auto& mark : std::exchange(self.listPrediksi, {})) destroy(mark);
    self.challenge_camera_state = kShotOfFlight;
}

// Called frame by frame: it returns early while the clip plays, unless the user has pressed on.
// The wait for the result starts only once the man is at rest and turned.
void FollowThrough(Challenge& self, Vec3 facedAfter) {
    Player_Script& man = *self.challengeExecutor;
    if (man.IsPlaying_Animator(self.challengeAnimasi) && !self.pressedOn) return;
    man.PlayAnimator_Rest();
    Face(man.object(), facedAfter);
    self.Klik_Challenge_WaitForResultNow();
}

// ---- joy and sorrow

void LetWallMourn(const Challenge& self) {
    if (self.challengeFreeKickBlocker.empty()) return;
    const std::string& clip = chance.pick(self.challengeResultLawanKecewaFreeKickArr);
    for (const auto& man : self.challengeFreeKickBlocker) man->PlayAnimator_Custom(clip);
}

// Unlike in LetWallMourn, neighbours get successive clips from a random start. With 3 clips and
// start 2, the men get 2, 0, 1, 2 and so on. The list of clips must not be empty when there is a
// wall, since its size is the divisor.
void LetWallRejoice(const Challenge& self) {
    if (self.challengeFreeKickBlocker.empty()) return;
    const auto& clips = self.challengeResultLawanBahagiaFreekickArr;
    size_t next = size_t(chance.whole(0, int(clips.size()) - 1));
    for (const auto& man : self.challengeFreeKickBlocker) man->PlayAnimator_Custom(clips[next++ % clips.size()]);
}

// Requests are made while the count is at most 4, so it can reach 5. HasRejoiced stops insisting
// on the clip as soon as the count is 4, which keeps a clip that never starts from holding up the
// run.
constexpr int kMostClipRequests = 4;
constexpr float kClipIsOver = 0.95f;

/// A clip that has not started is asked for again, a few times. True: it was, in this frame.
static bool AskForClipAgain(Player_Script& man, std::string_view clip, int& requests, float& next_s, float every_s) {
    // The time runs down in every frame, also while the clip plays. A time of -1 from the animator
    // means that the clip is not playing; only then, and with the pause used up, is it requested
    // again.
    next_s -= Clock::delta;
    if (man.GetNormalizedTime_Animator(clip) != -1 || next_s >= 0 || requests > kMostClipRequests) return false;
    man.PlayAnimator_Custom(clip);
    next_s = every_s;
    ++requests;
    return true;
}

// True once the clip is past 95 % and more than 2 s have been counted, or enough requests were
// made, and wait_s has then passed as well. Frames that request the clip count towards neither
// time. Pressing on skips everything.
bool HasRejoiced(Challenge& self, float askAgain_s, float wait_s) {
    if (self.pressedOn) return true;
    Player_Script& man = *self.challengeExecutor;
    const std::string& clip = self.challengeAnimasiSukses;
    if (AskForClipAgain(man, clip, self.animSuccessTrial, self.animSuccessTrial_Next, askAgain_s)) return false;
    self.animSuccessTrialDuration += Clock::delta;
    const bool shown = man.GetNormalizedTime_Animator(clip) > kClipIsOver && self.animSuccessTrialDuration > 2;
    if (!shown && self.animSuccessTrial < kMostClipRequests) return false;
    return (self.challengeWaitAfterAnimasi += Clock::delta) > wait_s;
}

// Works like HasRejoiced, but has no least duration, asks at intervals of 1 s and does without the
// clip after two requests.
bool HasMourned(Challenge& self, std::string_view clip, float wait_s) {
    if (self.pressedOn) return true;
    Player_Script& man = *self.challengeExecutor;
    if (AskForClipAgain(man, clip, self.animGagalTrial, self.animGagalTrial_Next, 1)) return false;
    if (man.GetNormalizedTime_Animator(clip) <= kClipIsOver && self.animGagalTrial < 2) return false;
    return (self.challengeWaitAfterAnimasi += Clock::delta) > wait_s;
}

/// The clip may have carried him off: he stays where he is seen.
void EndReaction(Challenge& self) {
    Player_Script& man = *self.challengeExecutor;
    // The level place comes from the foot bone and the height from kStandingHeight, so a foot that
    // is in the air does not lift him.
    man.object().position(atHeight(man.foot_bone.position(), kStandingHeight));
    self.challengeGlobalStep = kNoting;
    self.challengePlayerStep = 0;
}

void TurnAwayAfterLoss(Challenge& self) {
    const auto& places = self.challengePosisiInitialLawan;
    // The attempts go round the places in turn: with 3 places, a counter of 4 gives place 1. There
    // must be at least one place.
    Face(*self.challengeExecutorObject, places[size_t(self.challengeExecutionCounter) % places.size()]->position());
    Hide({self.popupChallengeKiperKita});
}

// ---- the run

void NoteResult(Challenge& self, int forUser) {
    self.challengeResultList.push_back(forUser);
    self.challengeResultLawanText->text(text(self.challengeSkor));
    self.UpdateKesempatanDots();
    // Any step but 0 tells NoteShot that the result has been entered, so it is not added to the
    // list twice.
    self.challengePlayerStep = 3;
}

void CountAttempt(Challenge& self) {
    // The counter is raised before it is compared: with a maximum of 5, the fifth attempt turns 4
    // into 5 and ends the run. A level that is won ends it earlier.
    self.challengeCounterLawan->text(text(++self.challengeExecutionCounter));
    if (IsWon(self) || self.challengeExecutionCounter >= self.challengeExecutionCounterMax)
        self.challengeExecutionDone = true;
    self.challengeGlobalStep = kOver;
    self.challengeOnExecution = false;
    self.challengeCounterTime = self.challengeCounterTimeMax;
    // Either the result display or the lead-in to the next attempt is started, never both.
    if (self.challengeExecutionDone)
        return self.challengeOverlay.restart(self.Klik_Challenge_Result_Antar_Display_Async());
    self.challengePlayerStep = 0;
    self.challengeLeadIn.restart(self.Klik_Challenge_Jeda());
}

// ---- after a shot of the user's

namespace {
/// How the kinds of shots differ once the ball is away.
struct Aftermath {
    int game;
    float goalView_deg, missView_deg, notedView_deg;
    float bubble_s, askForJoyAgain_s, missWait_s;
    bool restsAfterMiss, bubbleEndsWhenNoted;
};
// Stands for no fixed angle: FrameScorer then moves the view gradually.
constexpr float kEasedView = 0;
// ConcludeShot finds its row by game id and uses it unchecked, so a kind of game without a row
// must not get there.
constexpr Aftermath kAftermaths[] = {
    {kVolley, kEasedView, 31, 45, 8, 1, 5.2f, false, false}, {kBicycle, 35, 31, 40.1f, 5, 1, 5.2f, true, false},
    {kHeader, 35, 31, 45, 5, 1, 5.2f, true, true},           {kFreeKick, 35, 31, 40.1f, 5, 0.3f, 5.2f, true, true},
    {kCurled, 50.1f, 51, 50.1f, 5, 1, 2.5f, false, true},
};

void SayHowItWent(Challenge& self, const Aftermath& kind, int phrase) {
    auto& phrases = *ExpressoManager::instance;
    // With the phrases switched off, the effect above the head is left out too.
    if (!phrases.aktif) return;
    self.challengeExecutor->ShowBubbleExpreso(
        phrases.getUngkapan(phrase), phrase, BubbleExpreso::TIPE_KIRI, kind.bubble_s);
    if (phrase == phrases.TIPE_GAGAL) self.challengeExecutor->ShowKerlapKerlipAtasKepala();
    if (kind.game != kVolley) return;
    // The keeper's luck is the reverse of the kicker's: a goal gives him a phrase of failure.
    const int keepersPhrase = phrase == phrases.TIPE_GAGAL ? phrases.TIPE_SUKSES : phrases.TIPE_GAGAL;
    phrases.LetKeeperSpeak(
        *self.inGame->keeper_oponent_script, keepersPhrase,
        phrases.GetUngkapan_Kiper(self.inGame->keeper_oponent->tag, keepersPhrase), BubbleExpreso::TIPE_ATAS, 12.3f);
}

void FrameScorer(Challenge& self, const Aftermath& kind) {
    float& view_deg = MainLens().view;
    // ReactToGoal calls this before it raises the step, so the pull towards 22 lasts one frame and
    // the later ones go towards 35. At 0.02 s a frame, 0.06 of the gap is closed, for example from
    // 45 to 44.4. The cap at 1 makes a long frame land on the target.
    if (kind.goalView_deg != kEasedView) view_deg = kind.goalView_deg;
    else if (self.challengePlayerStep == 0) view_deg = mix(view_deg, 22.0f, std::min(2 * Clock::delta, 1.0f));
    else view_deg = mix(view_deg, 35.0f, std::min(3 * Clock::delta, 1.0f));
    if (kind.game == kVolley) self.UpdateEfekChallengeExecutor();
    if (IsStillBall(kind.game)) self.DisableRendererArah();
}

void ReactToGoal(Challenge& self, const Aftermath& kind) {
    Player_Script& man = *self.challengeExecutor;
    FrameScorer(self, kind);
    // The exchange yields the old step, so the clip, the coins and the phrases are started in the
    // first frame only. Later frames just wait for HasRejoiced.
    if (std::exchange(self.challengePlayerStep, 1) == 0) {
        man.PlayAnimator_Custom(self.challengeAnimasiSukses);
        self.challengeWaitAfterAnimasi = 0;
        self.scoreCoinSementara = Settingan::getBonusChallengeCoin();
        LetWallMourn(self);
        SayHowItWent(self, kind, ExpressoManager::TIPE_SUKSES);
        self.SetMassalEkspresiKemenangan();
    } else if (HasRejoiced(self, kind.askForJoyAgain_s, 0.1f)) {
        EndReaction(self);
        // Comes after EndReaction, which moves him: the direction must be taken from his final
        // place.
        Face(man.object(), kind.game == kVolley ? self.inGame->keeper->position() : Vec3{});
        self.PlaySelebrasiDance();
    }
}

void ReactToMiss(Challenge& self, const Aftermath& kind) {
    constexpr float kOutOfSight_z = 70;
    Player_Script& man = *self.challengeExecutor;
    const std::string& clip = CelebrationManager_Script::instance->challengeAnimasiGagal;
    const Vec3 ball = self.sphere->position();
    MainLens().view = kind.missView_deg;
    if (std::exchange(self.challengePlayerStep, 1) == 0) {
        AudioManager_Script::instance->PlayAudioGagalOwhPenonton();
        Face(man.object(), kind.game == kFreeKick ? ball : self.inGame->keeper->position());
        man.PlayAnimator_Custom(clip);
        LetWallRejoice(self);
        SayHowItWent(self, kind, ExpressoManager::TIPE_GAGAL);
        self.SetMassalEkspresiKekalahan();
    } else if (HasMourned(self, clip, kind.missWait_s)) {
        EndReaction(self);
        if (kind.restsAfterMiss) man.PlayAnimator_Rest();
        TurnAwayAfterLoss(self);
        // The ball keeps its side of the pitch: z of -52 becomes -70, and 0 becomes 70.
        if (kind.game == kVolley)
            self.sphere->SetPosition({ball.x, ball.y, ball.z >= 0 ? kOutOfSight_z : -kOutOfSight_z});
    }
}

void NoteShot(Challenge& self, const Aftermath& kind) {
    self.PlaySelebrasiDance();
    if (!self.pressedOn) MainLens().view = kind.notedView_deg;   // else another picture follows at once
    // EndReaction left the step at 0, so the first frame enters the result and the second goes on
    // to kCounting.
    if (self.challengePlayerStep != 0) {
        self.challengeGlobalStep = kCounting;
        return;
    }
    NoteResult(self, self.challengeResultDone);
    if (kind.bubbleEndsWhenNoted) self.challengeExecutor->HideBubbleExpresso();
}
}   // namespace

// Does one stage per frame, as a handler that changes challengeGlobalStep is followed by the next
// one only at the next call. While challengeResultDone is 0 the shot is undecided and nothing
// happens; after CountAttempt the step is kOver, which no branch takes.
void ConcludeShot(Challenge& self) {
    const Aftermath& kind = *std::ranges::find(kAftermaths, self.challengeGameId, &Aftermath::game);
    if (self.challengeGlobalStep == kReaction && self.challengeResultDone != 0) {
        self.challenge_camera_state = kShotOfReaction;
        if (self.challengeResultDone == kGoal) ReactToGoal(self, kind);
        else ReactToMiss(self, kind);
    } else if (self.challengeGlobalStep == kNoting) {
        NoteShot(self, kind);
    } else if (self.challengeGlobalStep == kCounting) {
        CountAttempt(self);
        if (kind.game == kVolley) self.challengeExecutor->HideBubbleExpresso();
    }
}
}   // namespace attempts
