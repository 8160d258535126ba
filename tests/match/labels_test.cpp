// Names and speech bubbles over the men's heads.
#include <gtest/gtest.h>

#include "community/chat/ExpressoManager.hpp"
#include "core/Utiliti.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/node.hpp"
#include "engine/ui/widgets.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "tests/match/EmptyPitch.hpp"

// Puts a few men on an empty pitch, hands one of them the ball and checks which names, banner and
// speech bubbles the match then shows. Each test builds its own EmptyPitch and switches on just
// the scripts it needs. Time passes only through Run, so a widget that fades or follows a man is
// read after enough of it has gone by. Where names or the banner matter, the shared ScorerTimeHUD
// minute is set by hand, because names stay hidden in minute 0.
TEST(Labels, TheTeamWithTheBallShowsItsNamesFromMinuteOneAndTheyStayOverTheHeads) {
    EmptyPitch pitch;
    InGameState_Script& match = pitch.match();
    Player_Script &carrier = *match.playersScript[5], &mate = *match.playersScript[6],
                  &rival = *match.oponentsScript[6];
    for (Player_Script* man : {&carrier, &mate, &rival}) man->setEnabled(true);
    pitch.ball().GiveTo(carrier);
    ScorerTimeHUD::instance->minutes = 0;
    pitch.Run(1.5f);
    EXPECT_FALSE(mate.playerName->object().activeSelf());

    ScorerTimeHUD::instance->minutes = 1;
    pitch.Run(0.2f);
    EXPECT_TRUE(mate.playerName->shown());
    EXPECT_EQ(mate.playerName->text(), Utiliti::trimmed(mate.nama));
    EXPECT_FALSE(carrier.playerName->shown());   // he has the banner
    EXPECT_FALSE(rival.playerName->shown());

    const Vec3 start = mate.position();
    // Seventy steps of 0.02 s make 1.4 s. The place is checked in every step, so a name that lags
    // behind and catches up later still fails.
    for (int frame = 0; frame < 70; ++frame) {   // he runs to his place while the camera swings to the ball
        pitch.Run(0.02f);
        // The name is expected over a point 0.6 above the head, 5 screen units to the left of it,
        // with less than 1 unit of play.
        const Vec3 overHead = Lens::filming()->toScreen(mate.headTransform.shown(1) + Vec3{0, 0.6f, 0}, 1);
        EXPECT_LT(distance(mate.playerName->placeOnScreen().centre(), Vec2{overHead.x - 5, overHead.y}), 1) << frame;
    }
    // Without this the loop would also pass for a man who stood still.
    EXPECT_GT(distance(start, mate.position()), 3);
    EXPECT_EQ(faultsLogged(), 0);
}

TEST(Labels, OfTheComputersTeamOnlyTheCarrierIsNamedAndNoNameLiesOverAnotherMan) {
    EmptyPitch pitch;
    InGameState_Script& match = pitch.match();
    // A name that has to give way may stay shown and merely fade, so its alpha must be above one
    // half to count as read.
    const auto isRead = [](const Player_Script& man) {
        return man.playerName->shown() && man.playerName->node().design->look.alpha > 0.5f;
    };
    ScorerTimeHUD::instance->minutes = 1;
    Player_Script &rival = *match.oponentsScript[5], &other = *match.oponentsScript[6];
    for (Player_Script* man : {&rival, &other}) man->setEnabled(true);
    rival.object().place({0, kStandingHeight, 0});   // in his own half he would pass at once
    pitch.ball().GiveTo(rival);
    pitch.Run(1.5f);
    EXPECT_TRUE(isRead(rival));
    EXPECT_FALSE(isRead(other));

    Player_Script &carrier = *match.playersScript[5], &mate = *match.playersScript[6],
                  &behind = *match.playersScript[7];
    for (Player_Script* man : {&rival, &other}) man->setEnabled(false);
    mate.object().place({10, kStandingHeight, -12});   // out of the row
    pitch.ball().GiveTo(carrier);
    // The mate's script is not enabled in this test, so his name is asked for directly.
    mate.EnablePlayerName(true);
    mate.playerName->set("w", "80");   // without a window letters have no width
    pitch.Run(1);
    EXPECT_TRUE(isRead(mate));
    behind.object().place(
        mate.position() + Vec3{-2.7f, 0, 0});   // further from the camera: his legs are under the name
    pitch.Run(0.5f);
    EXPECT_FALSE(isRead(mate));
}

TEST(Labels, TheBannerGoesToTheNewCarrierBeforeHeHasThought) {
    EmptyPitch pitch;
    InGameState_Script& match = pitch.match();
    Player_Script &passer = *match.playersScript[5], &receiver = *match.playersScript[6];
    passer.setEnabled(true);
    pitch.ball().GiveTo(passer);
    ScorerTimeHUD::instance->minutes = 1;
    pitch.Run(1.5f);
    pitch.ball().GiveTo(receiver);   // who is switched off, and so as busy as one who gathers the ball
    match.setEnabled(true);
    // The receiver's own script does not run, so the banner has to change without it, and within a
    // tenth of a second.
    pitch.Run(0.1f);
    EXPECT_TRUE(match.popupPerformanceActivePlayer->active());
    EXPECT_EQ(match.popupPerformanceBannerActivePlayerText->text(), Utiliti::trimmed(receiver.nama));
}

TEST(Labels, TheCarriersBannerMakesRoomForWhoSpeaksBesideHim) {
    EmptyPitch pitch;
    InGameState_Script& match = pitch.match();
    Player_Script &carrier = *match.playersScript[5], &mate = *match.playersScript[6];
    carrier.setEnabled(true);
    ScorerTimeHUD::instance->minutes = 1;
    pitch.ball().GiveTo(carrier);
    match.setEnabled(true);
    pitch.Run(1.5f);
    // Looks the alpha up anew at each call. The comparisons below are exact, so a fade must have
    // ended by then, not merely begun.
    const auto strength = [&] { return match.popupPerformanceActivePlayer->get<Widget>()->node().design->look.alpha; };
    EXPECT_EQ(strength(), 1);
    mate.object().place(carrier.position() + Vec3{4, 0, 0});   // nearer to the camera: his words are behind it
    mate.bubbleTop->bubble->set("w", "160");                   // without a window letters have no width
    mate.ShowBubbleExpreso("Yes!", ExpressoManager::TIPE_SUKSES, BubbleExpreso::TIPE_ATAS, 1);
    pitch.Run(0.5f);
    EXPECT_TRUE(mate.bubbleTop->object().active());
    EXPECT_EQ(strength(), 0);
    mate.HideBubbleExpresso();
    pitch.Run(0.5f);
    EXPECT_EQ(strength(), 1);
}

TEST(Labels, ASecondPhraseGetsItsWholeTimeAndCallsForTheBallAreRationed) {
    EmptyPitch pitch;
    Player_Script &first = *pitch.match().playersScript[5], &second = *pitch.match().playersScript[6];
    first.object().place({2, kStandingHeight, 0});
    pitch.Run(6);
    first.ShowBubbleExpreso("Here Bro!", ExpressoManager::TIPE_OPERAN, BubbleExpreso::TIPE_ATAS, 1);
    // Both calls are of the same kind and no time passes between them: the first opens its bubble
    // at once, the second is dropped.
    second.ShowBubbleExpreso("Over Here!", ExpressoManager::TIPE_OPERAN, BubbleExpreso::TIPE_ATAS, 1);
    EXPECT_TRUE(first.bubbleTop->object().active());
    EXPECT_FALSE(second.bubbleTop->object().active());

    pitch.Run(2.5f);   // seen whole, it stays two seconds longer
    EXPECT_TRUE(first.bubbleTop->object().active());
    // The new phrase closes the top bubble at once, before any frame has run. Asked for as
    // TIPE_KIRI, it is read from bubbleKanan below.
    first.ShowBubbleExpreso("Yes!", ExpressoManager::TIPE_SUKSES, BubbleExpreso::TIPE_KIRI, 1);
    EXPECT_FALSE(first.bubbleTop->object().active());
    // The first phrase is 2.5 s old when the second begins. If the second inherited its time it
    // would be gone long before 2.8 s; with a time of its own it ends between 2.8 and 3.2 s.
    pitch.Run(2.8f);
    EXPECT_EQ(first.bubbleKanan->teks->text(), "Yes!");
    EXPECT_TRUE(first.bubbleKanan->object().active());
    pitch.Run(0.4f);
    EXPECT_FALSE(first.bubbleKanan->object().active());
    EXPECT_EQ(faultsLogged(), 0);
}
