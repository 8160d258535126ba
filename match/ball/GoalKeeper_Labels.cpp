/*
 * Shows what hangs over the keeper's head: a speech bubble, a sparkle and his name. Bubble and
 * sparkle each run as a timed routine that sets a flag, waits and clears it; while the flags are
 * set, PlaceOverhead moves both along with him. Bubbles and label are made at first use and kept.
 * The sparkle belongs to the match and not to the keeper, so it is switched off only by whoever
 * has shown it.
 */
#include "community/chat/ExpressoManager.hpp"
#include "core/LogManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "modes/InGameExtended.hpp"

namespace keeping {
namespace {
constexpr float kSparkleLasts_s = 6;

// Also switches the sparkle on, so it must be called only while isShowKerlapKerlip is set.
void PutSparkleOverHead(const Keeper& keeper) {
    Object& sparkle = *keeper.inGame->kerlapKerlipAtasKepala;
    sparkle.position(keeper.headTransform.position() + Vec3{0, 1, 0});
    sparkle.setActive(true);
}
}   // namespace

void PlaceOverhead(Keeper& keeper) {
    if (keeper.isShowKerlapKerlip) PutSparkleOverHead(keeper);
    if (keeper.updateBubblePosition) keeper.bubbleSelected->adjustPosisi(keeper.object(), 0.5f, {-10, 15});
}
}   // namespace keeping

void GoalKeeper_Script::ShowBubbleExpreso(std::string pesan, int tipe, float durasi) {
    // Has to come first, as the next line moves the text away.
    ExpressoManager::instance->Simpan_Pelaku_Kiper(tipe, pesan, *this);
    bubbleRun.restart(ShowBubbleExpreso_Async(std::move(pesan), tipe, durasi));
}

Routine GoalKeeper_Script::ShowBubbleExpreso_Async(std::string pesan, int tipe, float durasi) {
    // Hides the former bubble while bubbleSelected still points to it. If the new one is of the
    // other kind, the old one would otherwise stay on the screen.
    HideBubbleExpresso();
    const bool above = tipe == BubbleExpreso::TIPE_ATAS;
    // A reference to the member, so that a bubble made below is kept for the next time.
    Ref<BubbleExpreso>& bubble = above ? bubbleTop : bubbleKanan;
    if (!bubble) bubble = BubbleExpreso::Make(above ? BubbleExpreso::TIPE_ATAS : BubbleExpreso::TIPE_KIRI);
    bubble->ofKeeper = true;
    bubbleSelected = bubble;
    UpdateContentBubble(pesan);
    bubbleSelected->adjustPosisi(object(), 0.5f, {-10, above ? 20.0f : 10.0f});
    bubbleSelected->object().setActive(true);
    ShowKerlapKerlipAtasKepala();
    isShowExpresso = updateBubblePosition = true;
    co_await GameSeconds(durasi);
    isShowExpresso = updateBubblePosition = false;
    HideBubbleExpresso();
    inGame->kerlapKerlipAtasKepala->setActive(false);
}

void GoalKeeper_Script::HideBubbleExpresso() {
    if (bubbleSelected) bubbleSelected->object().setActive(false);
}

// A routine that is ended never gets to the lines behind its wait, so everything they would have
// put away is put away here. Both are ended first, lest one of them goes on with flags already
// cleared.
void GoalKeeper_Script::ClearOverhead() {
    bubbleRun.end();
    sparkleRun.end();
    HideBubbleExpresso();
    if (isShowKerlapKerlip) inGame->kerlapKerlipAtasKepala->setActive(false);
    isShowExpresso = updateBubblePosition = isShowKerlapKerlip = false;
}

void GoalKeeper_Script::UpdateContentBubble(std::string_view pesan) {
    if (bubbleSelected) bubbleSelected->teks->text(pesan);
}

void GoalKeeper_Script::UpdateBubbleExpreso() {
    if (bubbleSelected) bubbleSelected->adjustPosisi(object(), 1, {-10, 7});
    InGameExtended::instance->EnablePlayerNameParent(true);
}

void GoalKeeper_Script::ShowKerlapKerlipAtasKepala() { sparkleRun.restart(ShowKerlapKerlipAtasKepala_Async()); }

Routine GoalKeeper_Script::ShowKerlapKerlipAtasKepala_Async() {
    isShowKerlapKerlip = true;
    keeping::PutSparkleOverHead(*this);
    co_await GameSeconds(keeping::kSparkleLasts_s);
    isShowKerlapKerlip = false;
    inGame->kerlapKerlipAtasKepala->setActive(false);
}

void GoalKeeper_Script::DrawPlayerName() {
    if (!playerName) {
        const InGameExtended& scene = *InGameExtended::instance;
        playerName = clone(scene.playerNamePrefab, *scene.playerNameParentObject);
        playerName->follow(Ref<Object>(object()), "Head", {0, 0.6f, 0}, {-5, 0});
        playerName->object().name("name-" + object().name());
    }
    // The label is written only when the name has changed, not at each call.
    if (playerName->text() != nama) playerName->text(nama);
    const int minute = ScorerTimeHUD::instance->minutes;
    if (inGame->state == InGameState::PINALTI) return EnablePlayerName(false);   // he stands in for both keepers
    if (InGameExtended::instance->isOnChallengeKiper() && this == inGame->keeper_oponent_script.get())
        return EnablePlayerName(false);   // seen from the user's goal, it would hide the kicker
    // Outside play the minute decides: at 45 in a stoppage the name stays, at 0 before the
    // kick-off it is hidden. A challenge or the debug switch shows it regardless of the clock.
    EnablePlayerName(inGame->state == InGameState::PLAYING || (minute >= 1 && minute <= 90) ||
                     InGameExtended::instance->isOnChallenge() || LogManager_Script::instance->isDebugPlayerName);
}

void GoalKeeper_Script::EnablePlayerName(bool val) {
    // The widget is touched only on a change, so this may be called in each frame. Without a label
    // the flag stays as it was, because the exchange is not reached.
    if (playerName && std::exchange(playerNameEnabled, val) != val) playerName->show(val);
}

// LetGoOfThrow starts this; the view is checked 2 s later, when the ball is on its way.
Routine GoalKeeper_Script::ValidateFOV_Async() {
    co_await GameSeconds(2);
    inGame->ValidateCameraFOV_OnPlaying();
}

void GoalKeeper_Script::LogWrite(std::string_view message) {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogGoalKeeper, "GoalKeeper", message);
}

void GoalKeeper_Script::WriteLog(std::string_view data) const {
    // With a single keeper chosen for debugging, only the one on that side writes, whatever
    // isEnableDebug says.
    if (inGame->isDebugSpeficicPlayer ? isKiperKita == inGame->isDebugKiperKita : inGame->isEnableDebug) logText(data);
}
