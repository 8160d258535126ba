// The developers' panel behind the clock: a switch for each thing that costs time.
#include "core/Utiliti.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "monetisation/networks/GoogleMobileAdsDemoScript.hpp"

/// Gives the switch's new position.
static bool FlipDetail(bool& on, Text& label, const char* whenOn = "VISIBLE", const char* whenOff = "HIDDEN") {
    on = !on;
    label.text(on ? whenOn : whenOff);
    return on;
}

void InGameState_Script::Klik_FPS_Show() {
    constexpr int kTapsInARound = 7, kOpensFromTap = 5;
    // The counter rises first and is then taken modulo seven. Taps 1 to 4 show nothing, taps 5 and
    // 6 give true, and tap 7 gives 0 and hides the text again; taps 12 and 13 are the next to show
    // it.
    isDisplayFpsDebug = ++numOfFpsKlik % kTapsInARound >= kOpensFromTap;
    fpsDebugText->text(isDisplayFpsDebug ? text("FPS ", fpsRecent) : "");
    // Hiding the text on the seventh tap leaves the panel open, because it is closed through its
    // own handler.
    if (isDisplayFpsDebug && world.development) Klik_Optimize_Open();   // it can stop the men: not for players
}

// The assignment's value goes straight into setActive, so the flag and the popup cannot differ.
void InGameState_Script::Klik_Optimize_Open() { popupOptimize->setActive(isOnOptimize = true); }
void InGameState_Script::Klik_Optimize_Close() { popupOptimize->setActive(isOnOptimize = false); }

void InGameState_Script::Klik_Optimize_HideAds() {
    auto* network = GoogleMobileAdsDemoScript::instance.get();
    // This has to be read before FlipDetail: a true value here means that the tap is about to
    // switch the ads off. Without a network object the switch and the ad panel still work.
    if (optimizeIklanVal && network) network->DestroyAdsAll();
    optimize_Ads->setActive(FlipDetail(optimizeIklanVal, *optimize_IklanText, "ON", "OFF"));
}

void InGameState_Script::Klik_Optimize_HideBuilding() {
    optimize_Eksterior->setActive(FlipDetail(optimizeEksteriorVal, *opmize_EksteriorText));
}

void InGameState_Script::Klik_Optimize_HideStadiumBanner() {
    optimize_StadiumBanner->setActive(FlipDetail(optimizeStadiumBannerVal, *opmize_StadiumBannerText));
}

void InGameState_Script::Klik_Optimize_HideStadium() { FlipDetail(optimizeStadiumVal, *opmize_StadiumText); }

void InGameState_Script::Klik_Optimize_DestroyStadium() {
    // Unlike the switches, this has no way back in the panel, so the label gets a fixed word.
    destroy(StadiumManager_Script::instance->stadiumAktif);
    opmize_StadiumDestroyText->text("DESTROYED");
}

void InGameState_Script::Klik_Optimize_PlayerSkin() {
    // The new position picks the skin: true asks for the normal one, false for the lite one.
    if (FlipDetail(optimizePlayerSkinVal, *opmize_PlayerSkinText, "NORMAL", "LITE"))
        StadiumManager_Script::instance->Test_SkinNormal();
    else StadiumManager_Script::instance->Test_SkinLite();
}

void InGameState_Script::Klik_Optimize_PlayerColor() {
    const bool twoTones = FlipDetail(optimizePlayerColorVal, *opmize_PlayerColorText, "2 TONE", "1 TONE");
    StadiumManager_Script::instance->Test_SkinUniform(twoTones ? 2 : 1);
}

void InGameState_Script::Klik_Optimize_PlayerOffLogic() {
    // The sense is reversed here: true means that the men are switched off, so the value goes
    // unchanged into isPlayerTotalOff.
    const bool off = FlipDetail(optimizePlayerLogicVal, *opmize_PlayerLogicText, "TOTAL OFF", "NORMAL");
    for (const auto& team : {playersScript, oponentsScript})
        for (const auto& man : team) man->isPlayerTotalOff = off;
}

void InGameState_Script::Klik_Optimize_PlayerHide() {
    // One word is passed, for the shown position; the hidden one uses FlipDetail's default.
    const bool shown = FlipDetail(optimizePlayerVisibilityVal, *opmize_PlayerVisibilityText, "NORMAL VISIBLE");
    for (const auto& team : {players, oponents})
        for (const auto& man : team) man->setActive(shown);
}

void InGameState_Script::Klik_Optimize_Camera() {
    // An empty field keeps the present far clip instead of handing an empty string to the parser.
    if (!inputFieldClipFar_InputField || inputFieldClipFar_InputField->text().empty()) return;
    cameraOptimize->farClip = Utiliti::parseFloat(inputFieldClipFar_InputField->text());
    // The label repeats the text as typed, not the number that was parsed from it.
    inputFieldClipFarText->text(inputFieldClipFar_InputField->text());
}
