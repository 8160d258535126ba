// Figures of a challenge that move: the score that pops up, the slow-motion sign, the stars and coins of a result.
#include "app/AudioManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/CustomButton.hpp"
#include "modes/InGameExtended.hpp"

// clang-format off
static auto challengeCountsExposed = Exposed<InGameExtended>("InGameExtended")
    .FIELD(challengeResultSukses).FIELD(challengeResultGagal).FIELD(challengeResultBtnNext).FIELD(challengeStarAnimasi)
    .FIELD(placeholderStar1).FIELD(placeholderStar2).FIELD(placeholderStar3).FIELD(placeholderCoinIn)
    .FIELD(popupChallengeBonusCoinText).FIELD(popupChallengeBonusStaminaText).FIELD(challengeTotalCoin);
// clang-format on

// ---- the score pops up ----------------------------------------------------------------------------------------------

constexpr int kScoreGrows = 0, kScoreShrinks = 1;

Routine InGameExtended::ShowAndHideChallengeScore() {
    // Not ready while the score is up; ready again as soon as the shrinking starts, not when it
    // ends.
    setChallengeReady(false);
    challengeBarvekScoreGUI->setActive(true);
    GrowAndShrinkScoreBarvek(kScoreGrows);
    // Counted from the start of the growth, so it must not be shorter than growShrinkDuration, or
    // the shrinking would start with a jump to the full size.
    co_await GameSeconds(growShrinkIddleDuration);
    DisableRendererArah();
    DisableRendererTrailBola(true);
    GrowAndShrinkScoreBarvek(kScoreShrinks);
    setChallengeReady(true);
}

Routine InGameExtended::ShowAndHideChallengeScoreAntisipasi() {
    bgChallengeWait->setActive(true);
    co_await GameSeconds(growShrinkIddleDuration + 1);
    // A second later than the pause of ShowAndHideChallengeScore: if the challenge still isn't
    // ready, it is made so here, but only at step 0 and outside an attempt, so a running one isn't
    // disturbed.
    if (!challengeReady && challengeGlobalStep == 0 && !challengeOnExecution) setChallengeReady(true);
    bgChallengeWait->setActive(false);
}

void InGameExtended::GrowAndShrinkScoreBarvek(int tipeVal) {
    // Only the start is noted here; GrowAndShrinkScoreBarvekExec draws the motion, and a new call
    // replaces one that is under way.
    scoreGrowAndShrink = true;
    scoreGrowAndShrinkTipe = tipeVal;
    growShrinkStartTime = float(Clock::now);
}

void InGameExtended::GrowAndShrinkScoreBarvekExec() {
    // scoreGrowAndShrink isn't cleared when the motion ends: further calls keep the panel at its
    // last place and size.
    if (!scoreGrowAndShrink) return;
    if (scoreGrowAndShrinkTipe == kScoreShrinks) Shrink(*challengeBarvekScoreGUI);
    else Grow(*challengeBarvekScoreGUI);
}

/// The panel is laid out small, in its corner (0); big (1) it stands above bigPos, which lies before the goal.
static void ShowScoreBetweenSizes(const InGameExtended& self, Object& panel, float bigness) {
    constexpr Vec3 kAboveTheGoal{0, 174, 0};
    constexpr float kFitsThere = 0.7f;   // of the way to its full size
    // From the panel's centre to the screen's, in layout units. Its y is turned round below, since
    // the screen counts downwards and local positions upwards.
    const Vec2 way = (Ui::size() / 2 - panel.get<Widget>()->placeOnScreen().centre()) / Ui::scale();
    panel.localPosition((Vec3{way.x, -way.y, 0} + self.bigPos + kAboveTheGoal) * bigness);
    // Dividing by smallBall.y makes the small size 1. With sizes 1 and 3 the full panel gets 1 + 2
    // * 0.7 = 2.4, and half way 1.7; smallBall.y must not be 0.
    panel.localScale(mix(self.smallBall, self.bigBall, kFitsThere * bigness) * (1 / self.smallBall.y));
}

static float ShareOfScoreMotion(const InGameExtended& self) {
    // Clamped, so a late frame stays at the end: with a duration of 0.5 s, 0.25 s gives 0.5 and 2
    // s gives 1.
    return std::clamp((float(Clock::now) - self.growShrinkStartTime) / self.growShrinkDuration, 0.0f, 1.0f);
}

void InGameExtended::Grow(Object& obj) { ShowScoreBetweenSizes(*this, obj, ShareOfScoreMotion(*this)); }
void InGameExtended::Shrink(Object& obj) { ShowScoreBetweenSizes(*this, obj, 1 - ShareOfScoreMotion(*this)); }

// ---- signs ----------------------------------------------------------------------------------------------------------

void InGameExtended::Klik_SlowMo_Indikator_Show() {
    constexpr float kSlowestToTell = 0.9f;
    const size_t level = ClassRuntime::instance->level;
    if (level >= arrSlowMo.size()) return;
    // A speed of 0.25 gives 0.75, shown as 75 %. Above kSlowestToTell the text is still set but
    // the sign isn't opened.
    const float slowedBy = 1 - arrSlowMo[level];
    popupSlowMoIndikatorText->text(text(int(slowedBy * 100), " %"));
    if (slowedBy <= kSlowestToTell) popupSlowMoIndikator->setActive(true);
}

void InGameExtended::Klik_SlowMo_Indikator_Hide() { popupSlowMoIndikator->setActive(false); }

Routine InGameExtended::chalengeDisplayHelp() {
    co_await GameSeconds(1.5f);
    // Checked after the wait. pinaltiHelpDone is set only when the help has been up for its full
    // time, so one broken off before can come again.
    if (pinaltiHelpDone || !challengeSomeHelp) co_return;
    challengeSomeHelp->setActive(true);
    co_await GameSeconds(5.5f);
    challengeSomeHelp->setActive(false);
    pinaltiHelpDone = true;
}

// ---- stars and coins ------------------------------------------------------------------------------------------------

/// At the first attempt; a golden moment in the first half of its time.
static bool WasWonQuickly(const InGameExtended& self) {
    if (!self.isOnChallengeMoment()) return self.challengeExecutionCounter <= 1;
    // Of a maximum of 20, anything under 10 counts, 10 itself doesn't.
    return self.challengeTimeToWaitResult < self.challengeTimeToWaitResultMax / 2;
}

static void PrepareResultPanel(InGameExtended& self, bool win) {
    // Clears what the last result left; the stars and the Next button come back in the course of
    // AnimateSkorNambahWinEnd.
    self.popupChallengeBonusCoinText->text("");
    self.popupChallengeBonusStaminaText->text("");
    self.challengeResultBtnNext->setActive(false);
    self.challengeResultSukses->setActive(win);
    self.challengeResultGagal->setActive(!win);
    for (const auto& star : self.challengeStarAnimasi) star->object().setActive(false);
}

/// The coins have been paid: the count only shows them, and may be broken off.
Routine InGameExtended::AnimateSkorNambahWinEnd(bool win) {
    constexpr int kCoinsAtOnce = 6;
    // Coins and stamina are fixed before the first wait, so a later change of the counters doesn't
    // reach the figures shown.
    const int coins = challengeTotalCoin;
    const int stamina = win && WasWonQuickly(*this) ? Settingan::getBonusChallengeStamina() : 0;
    PrepareResultPanel(*this, win);
    co_await GameSeconds(0.1f);

    if (win) {
        AudioManager_Script::instance->PlayAudioWin();
        co_await GameSeconds(2.1f);
        const Ref<Object> places[] = {placeholderStar1, placeholderStar2, placeholderStar3};
        for (int star = 0; star < int(std::size(places)); ++star) {
            challengeStarAnimasi[star]->object().setActive(true);
            AudioManager_Script::instance->PlayAudioStar(star);
            challengeStarAnimasi[star]->AnimateZoomIn();
            co_await GameSeconds(0.1f);
            challengeStarAnimasi[star]->AnimateZoomOut();
            EffectsManager_Script::instance->PlayEffects(places[star], EffectsManager_Script::TIPE_STAR_GOLD);
        }
    }
    // 20 coins show as 0, 6, 12, 18, and the exact 20 is set after the loop; with none the loop is
    // skipped.
    for (int counted = 0; counted < coins; counted += kCoinsAtOnce) {
        popupChallengeBonusCoinText->text(text(counted));
        co_await GameSeconds(0.02f);
    }
    if (win && coins > 0) {
        AudioManager_Script::instance->PlayAudioCoin();
        EffectsManager_Script::instance->PlayEffects(placeholderCoinIn, EffectsManager_Script::TIPE_STAR_COIN_IN);
    }
    popupChallengeBonusCoinText->text(text(coins));
    popupChallengeBonusStaminaText->text(text(stamina));
    challengeResultBtnNext->setActive(true);
}
