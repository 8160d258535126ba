// The user in goal. The computer's man shoots by himself, as his place in the level says; this is what follows.
#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "config/Settingan.hpp"
#include "core/Utiliti.hpp"
#include "engine/render/lens.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

using namespace attempts;

namespace {
// The phrase number does two jobs: it finds the text for the kicker's tag and goes on to the
// bubble.
void LetKickerSpeak(Player_Script& kicker, int phrase) {
    kicker.ShowBubbleExpreso(
        ExpressoManager::instance->getUngkapanPerTag(kicker.tag, phrase), phrase, BubbleExpreso::TIPE_ATAS, 9.3f);
}

// Meant to be called again and again. The first call finds challengePlayerStep at 0, sets it to 1
// and starts the scene; later calls ask HasMourned and, once it agrees, close the scene. The arrow
// and the view above the test are set on each call.
void ReactToSave(Challenge& self, Player_Script& kicker) {
    self.DisableRendererArah();
    MainLens().view = 35;
    if (std::exchange(self.challengePlayerStep, 1) == 0) {
        ++self.challengeKiperPenyelamatanNum;
        kicker.PlayAnimator_Custom(self.challengeAnimasiGagal);
        LetKickerSpeak(kicker, ExpressoManager::TIPE_GAGAL);
        self.challengeWaitAfterAnimasi = 0;
        self.scoreCoinSementara = Settingan::getBonusChallengeCoin();
        LetWallMourn(self);
        self.SetMassalEkspresiKemenangan();
        kicker.SetSedihMassalOff();   // he has a clip of his own
    } else if (HasMourned(self, self.challengeAnimasiGagal, 0.1f)) {
        EndReaction(self);
        kicker.PlayAnimator_Rest();
        Face(kicker.object(), {});
    }
}

void ReactToGoalConceded(Challenge& self, Player_Script& kicker) {
    if (std::exchange(self.challengePlayerStep, 1) == 0) {
        AudioManager_Script::instance->PlayAudioGagalOwhPenonton();
        Face(kicker.object(), self.inGame->keeper->position());
        kicker.PlayAnimator_Custom(self.challengeAnimasiSukses);
        // He speaks only after the last attempt of the run: with a maximum of 5, a counter of 3
        // gives 4 and he is silent, a counter of 4 gives 5 and he talks.
        if (self.challengeExecutionCounter + 1 >= self.challengeExecutionCounterMax)
            LetKickerSpeak(kicker, ExpressoManager::TIPE_SUKSES);
        LetWallRejoice(self);
        self.SetMassalEkspresiKekalahan();
        kicker.SetBahagiaMassalOff();
    } else if (HasRejoiced(self, 1, 0.2f)) {
        EndReaction(self);
        kicker.PlayAnimator_Rest();
        TurnAwayAfterLoss(self);
    }
}

void NoteKeeping(Challenge& self) {
    const bool saved = self.challengeResultDone == kNoGoal;
    NoteResult(self, saved ? 1 : -1);
    self.challengeExecutor->PlayAnimator_Rest();
    auto& phrases = *ExpressoManager::instance;
    // Leaving here skips the sparkle over the keeper's head as well as his words; the result has
    // been noted by then.
    if (!phrases.aktif) return;
    GoalKeeper_Script& keeper = *self.inGame->keeper_script;
    const int kind = saved ? phrases.TIPE_SUKSES : phrases.TIPE_GAGAL;
    phrases.LetKeeperSpeak(keeper, kind, phrases.getUngkapan(kind), BubbleExpreso::TIPE_KIRI, 6);
    if (!saved) keeper.ShowKerlapKerlipAtasKepala();
}
}   // namespace

void InGameExtended::Klik_Challenge_Execute_FreeKick_Kiper() {
    if (isOnChallengeKiperShoot) LayTrail(*this);
    // A result of 0 means that the shot is still undecided. No branch below matches this step, so
    // the call then does nothing but lay the trail.
    if (challengeGlobalStep == kReaction && challengeResultDone != 0) {
        Hide({popupChallengeKiperControl});
        Utiliti::SetTimeScale(1);
        challenge_camera_state = kShotOfReaction;
        if (challengeResultDone == kNoGoal) ReactToSave(*this, *challengeExecutor);
        else ReactToGoalConceded(*this, *challengeExecutor);
    } else if (challengeGlobalStep == kNoting) {
        MainLens().view = 45;
        // NoteKeeping runs while the step is 0. The first call that finds another value hands over
        // to counting, so the step has to be back at 0 when noting begins.
        if (challengePlayerStep == 0) NoteKeeping(*this);
        else challengeGlobalStep = kCounting;
    } else if (challengeGlobalStep == kCounting) {
        CountAttempt(*this);
    }
}
