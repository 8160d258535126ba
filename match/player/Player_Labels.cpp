// What floats over a player's head or lies at his feet. Labels and bubbles follow him by themselves, in every picture.
#include "community/chat/ExpressoManager.hpp"
#include "core/LogManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "match/player/KickParts.hpp"
#include "modes/InGameExtended.hpp"

static auto labelsExposed = Exposed<Player_Script>("Player_Script").FIELD(manualMoveDragCircle);
static auto labelTemplatesExposed = Exposed<InGameExtended>("InGameExtended").FIELD(playerNamePrefab);

constexpr float kBubbleOverHead_m = 1;

// Labels are made once and kept: a later call finds the pointers set and merely puts everything
// back to its hidden start. InGameExtended::instance has to exist by then, since the name's prefab
// and parent come from it.
void Player_Script::CreateLabels() {
    InGameExtended& scene = *InGameExtended::instance;
    if (!playerName) playerName = clone(scene.playerNamePrefab, *scene.playerNameParentObject);
    if (!bubbleTop) bubbleTop = BubbleExpreso::Make(BubbleExpreso::TIPE_ATAS);
    if (!bubbleKanan) bubbleKanan = BubbleExpreso::Make(BubbleExpreso::TIPE_KIRI);
    playerName->object().name(text("name-", object().name()));
    UpdatePosisiPlayerNameAndBubble();
    playerName->hide();
    // The flag has to agree with the label just hidden, because EnablePlayerName does nothing when
    // the flag already holds the wanted value.
    playerNameEnabled = isShowExpresso = false;
    bubbleTop->object().setActive(false);
    bubbleKanan->object().setActive(false);
}

// ---- the name

void Player_Script::PlacePlayerName(float above_m, Vec2 aside) {
    if (playerName) playerName->follow(Ref<Object>(object()), "Head", {0, above_m, 0}, aside);
}

void Player_Script::UpdatePosisiPlayerNameAndBubble() {
    constexpr float kAbove_m = 0.75f;
    constexpr Vec2 kAside{-10, 0};
    PlacePlayerName(kAbove_m, kAside);
    // No bubble is selected until ShowBubbleExpresoEnum has picked one, hence the check when
    // CreateLabels comes here.
    if (bubbleSelected) bubbleSelected->adjustPosisi(object(), kAbove_m, kAside);
}

/// Only the team with the ball shows its names.
static void ShowNameByPossession(Player_Script& man, bool inChallenge) {
    const InGameState_Script& match = *man.inGame;
    man.PlacePlayerName(0.6f, {float(match.posisiNamaPemainAdderX), 0});
    if (match.DEBUG_JARAK_KE_BOLA || LogManager_Script::instance->isDebugPlayerName) {
        // Switching on comes first, since EnablePlayerName writes the plain name when the value
        // changes and would overwrite the distance text.
        man.EnablePlayerName(true);
        return man.SetPlayerName(text(man.distanceToBola.m2(), " -- ", man.nama, " -- ", man.no));
    }
    man.SetPlayerName(man.nama);
    // While the ball is free in a challenge, the names stay as they were, shown or hidden, instead
    // of vanishing at each loose ball.
    if (inChallenge && match.sphereState == match.SPHERE_STATE_FREE) return;
    man.EnablePlayerName(match.sphereState == match.HeldBy(man.isPlayerKita));
}

// The order of the checks decides. A disabled or inactive man shows nothing, a penalty shows its
// taker alone, and the user's man on the ball gets the popup with his power in place of a name.
// What is left goes by possession, except in minute 0 of an ordinary match, when both name and
// popup are hidden.
void Player_Script::DrawPlayerName() {
    if (inGame->DrawPlayerNameDisabled || !object().active()) return EnablePlayerName(false);
    if (inGame->state == InGameState::PINALTI)   // the others stand too close together
        return EnablePlayerName(inGame->pinaltiExecutor.get() == this);
    if (isPlayerKita && HoldsBall()) {
        EnablePlayerName(false);
        return inGame->DrawPopupPerformanceActivePlayer(object(), power, nama);
    }
    const bool inChallenge = InGameExtended::instance->isOnChallenge();
    const bool kickingOff = inGame->state == InGameState::PREPARE_TO_KICK_OFF || inGame->state == InGameState::PLAYING;
    if (inChallenge || !kickingOff || ScorerTimeHUD::instance->minutes > 0)
        return ShowNameByPossession(*this, inChallenge);
    inGame->HidePopupPerformanceActivePlayer();
    EnablePlayerName(false);
}

void Player_Script::EnablePlayerName(bool val) {
    // With no label the exchange is skipped too, so the flag doesn't claim a state that was never
    // drawn.
    if (!playerName || std::exchange(playerNameEnabled, val) == val) return;
    SetPlayerName(nama);
    playerName->show(val);
}

void Player_Script::SetPlayerName(std::string_view name) {
    // The comparison uses the name as it was passed, before trimming, so a frame that brings the
    // same text costs no update of the label.
    if (!playerName || name == playerNameLast) return;
    playerNameLast = name;
    playerName->text(Utiliti::trimmed(name));
    if (!isPlayerKita && no == 0) kicks::Trace(*this, "SetPlayerName {0} - {1}", object().name(), name);
}

void Player_Script::ResetPlayerName() {
    // Forgetting the last text gets the name past the equality check in SetPlayerName, so it is
    // written again even if unchanged.
    playerNameLast.clear();
    SetPlayerName(nama);
}

// ---- the speech bubble

void Player_Script::ShowBubbleExpreso(std::string_view pesan, int tipe, int posisi, float durasi) {
    // A call for a pass (TIPE_OPERAN) also needs leave from the match. The type is remembered in
    // callsForPass, by which UpdateBubbleExpreso takes the bubble down early. An empty message
    // still shows a bubble but isn't recorded with ExpressoManager.
    if (!bubbleTop || !object().active()) return;
    if (tipe == ExpressoManager::TIPE_OPERAN && !inGame->isAllowedToBubbleOperan()) return;
    callsForPass = tipe == ExpressoManager::TIPE_OPERAN;
    // The routine gets its own copy of the text, as it runs on long after the caller's view may
    // have ended.
    showingBubble.restart(ShowBubbleExpresoEnum(std::string(pesan), posisi, durasi));
    if (!pesan.empty()) ExpressoManager::instance->Simpan_Pelaku(tipe, pesan, *this);
}

Routine Player_Script::ShowBubbleExpresoEnum(std::string pesan, int posisi, float durasi) {
    constexpr float kTimeToTap_s = 2;   // real time, for a bubble that can be seen whole
    InGameExtended::instance->EnablePlayerNameParent(true);
    // The old bubble is hidden before another is selected; afterwards nothing here would point to
    // it any more.
    HideBubbleExpresso();
    bubbleSelected = posisi == BubbleExpreso::TIPE_ATAS ? bubbleTop : bubbleKanan;
    UpdateContentBubble(pesan);
    bubbleSelected->adjustPosisi(object(), kBubbleOverHead_m);
    bubbleSelected->object().setActive(true);
    isShowExpresso = true;
    // A bubble in full view is announced to the match and stays 2 real seconds longer. With durasi
    // 3 it lasts 2 s of real time plus 3 s of game time, one out of view just the 3 s.
    if (Utiliti::IsFullyVisibleFrom(*bubbleSelected->bubble)) {
        inGame->SetBubbleExpresso_On(*this, bubbleSelected->object());
        co_await RealSeconds(kTimeToTap_s);
    }
    co_await GameSeconds(durasi);
    HideBubbleExpresso();
    isShowExpresso = false;
    inGame->SetBubbleExpresso_Off();
}

void Player_Script::UpdateBubbleExpreso() {
    constexpr float kKeptUp_s = 4;
    if (!bubbleSelected) return;
    // A call for a pass has lost its sense once the other side or a keeper has the ball. Other
    // bubbles stay up.
    const bool lost = inGame->sphereState == inGame->HeldBy(!isPlayerKita) || sphere->IsHeldByKeeper();
    if (callsForPass && lost) return DropBubble();
    bubbleSelected->adjustPosisi(object(), kBubbleOverHead_m, {-10, 7});
    InGameExtended::instance->EnablePlayerNameParent(true);
    // After 4 s this clears the flag and the count, not the bubble, which its routine hides.
    if ((durationExpresso += Clock::delta) <= kKeptUp_s) return;
    isShowExpresso = false;
    durationExpresso = 0;
}

void Player_Script::UpdateContentBubble(std::string_view pesan) {
    if (bubbleSelected) bubbleSelected->teks->text(pesan);
}

void Player_Script::HideBubbleExpresso() {
    if (bubbleSelected) bubbleSelected->object().setActive(false);
}

void Player_Script::DropBubble() {
    // The routine is ended first, or it would wake later and hide a newer bubble.
    showingBubble.end();
    HideBubbleExpresso();
    isShowExpresso = false;
    durationExpresso = 0;
    // The match keeps one current bubble for all players, so he switches it off only if it is his.
    if (inGame && inGame->currentBubbleShown_Player.get() == this) inGame->SetBubbleExpresso_Off();
}

// ---- the sparkle over his head, the circle at his feet

void Player_Script::ShowKerlapKerlipAtasKepala() { showingSparkle.restart(ShowKerlapKerlipEnum()); }

Routine Player_Script::ShowKerlapKerlipEnum() {
    isShowKerlapKerlip = true;
    // The sparkle belongs to the match and is placed once, half a metre above his head, so it
    // stays there for its 6 s even if he runs on.
    inGame->kerlapKerlipAtasKepala->place(headTransform.position() + Vec3{0, 0.5f, 0});
    inGame->EnableKerlapKerlip_(true);
    co_await GameSeconds(6);
    HideKerlapKerlipAtasKepala();
}

void Player_Script::HideKerlapKerlipAtasKepala() {
    isShowKerlapKerlip = false;
    InGameState_Script::instance->EnableKerlapKerlip_(false);
}

void Player_Script::EnableSignalCircle(bool val) {
    // The state is remembered even without a circle, and the circle is touched only when the value
    // changes.
    if (std::exchange(signal_circle_state, val) != val && manualMoveDragCircle) manualMoveDragCircle->setActive(val);
}
