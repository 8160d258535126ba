// Help that is read: the pages after the opening's card, the list of controls in a match, and tips.
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"

// Leads from the opening card over two pages of help to the kick-off, and also shows the help and
// the tips that can be called up later. Klik_OpeningStart either goes straight to
// Klik_OpeningStartDone or opens the first page; Klik_Help_Menu_Next then turns to the controls
// and, pressed again, ends the help, with helpAwalUrutan holding the present page. The pieces of a
// page come in one after another in helpMenuOpenAsync. That routine runs in helpPageBuilds, so
// that turning the page or closing the help stops a page that is still being built.
static auto helpExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(popupHelp)
        .FIELD(popupHelpMenu)
        .FIELD(popupHelpMenuSub1)
        .FIELD(popupHelpMenuSub2)
        .FIELD(popupHelpMenuSub3)
        .FIELD(popupHelpMenuSub4)
        .FIELD(popupHelpControl)
        .FIELD(popupHelpControlSub1)
        .FIELD(popupHelpControlSub2)
        .FIELD(popupHelpControlSub3)
        .FIELD(popupHelpControlSub31)
        .FIELD(popupHelpControlSub32)
        .FIELD(popupGameHelp)
        .FIELD(popupHelpStyleTxt)
        .FIELD(popupHelpInstantShootTxt)
        .FIELD(popupHelpAssistTxt)
        .FIELD(popupHelpTackleTxt)
        .FIELD(popupHelpDirectionTxt)
        .FIELD(popupHelpTapPassTxt)
        .FIELD(popupHelpTapShootTxt)
        .FIELD(popupStartOptionGameTips)
        .FIELD(popupInitialTips1)
        .FIELD(popupInitialTips2)
        .HANDLER(Klik_OpeningStart)
        .HANDLER(Klik_Help_Menu_Next)
        .HANDLER(Klik_Help_End)
        .HANDLER(Klik_PopupHelp_Open)
        .HANDLER(Klik_PopupHelp_Close)
        .HANDLER(_Click_ShowGameTips)
        .HANDLER(_Click_CloseGameTips);

namespace {
enum HelpPage { GamePage, ControlsPage };

// Points to a member, not to an object, so the tables can be constexpr; the object is looked up in
// the match when its turn comes.
struct HelpPiece {
    float wait_s;   // before it comes
    Ref<Object> MatchHelp::* piece;
};
// Each wait counts from the piece before: the last one here comes after 0.1 + 3 * 0.2 = 0.7 s,
// that of the controls page after 0.9 s.
constexpr HelpPiece kGamePagePieces[] = {
    {0.1f, &MatchHelp::popupHelpMenuSub1},
    {0.2f, &MatchHelp::popupHelpMenuSub2},
    {0.2f, &MatchHelp::popupHelpMenuSub3},
    {0.2f, &MatchHelp::popupHelpMenuSub4},
};
constexpr HelpPiece kControlsPagePieces[] = {
    {0.1f, &MatchHelp::popupHelpControlSub1},  {0.2f, &MatchHelp::popupHelpControlSub2},
    {0.2f, &MatchHelp::popupHelpControlSub3},  {0.2f, &MatchHelp::popupHelpControlSub31},
    {0.2f, &MatchHelp::popupHelpControlSub32},
};
constexpr float kTipsCome_s = 0.5f, kTipsStay_s = 5, kFirstTipStays_s = 4;

std::span<const HelpPiece> PiecesOfHelpPage(int page) {
    // Whatever is not GamePage gets the pieces of the controls.
    if (page == GamePage) return kGamePagePieces;
    return kControlsPagePieces;
}
}   // namespace

// ---- the two pages --------------------------------------------------------------------------------------------------

void InGameState_Script::Klik_OpeningStart() {
    DisableArr({popupOpening});
    // The flag is used up here, so a second start goes straight on to the kick-off.
    if (!std::exchange(isDisplayHelp, false)) return Klik_OpeningStartDone();
    helpAwalUrutan = GamePage;
    Klik_Help_Menu_Open();
}

void InGameState_Script::Klik_Help_Menu_Open() {
    // Pieces left from an earlier opening would stand there at once instead of coming in one by
    // one.
    for (const int page : {GamePage, ControlsPage})
        for (const HelpPiece& step : PiecesOfHelpPage(page)) DisableArr({this->*step.piece});
    MoveInArr({popupScoreThin, popupToolbar});
    const bool knowsHelp = GetDisplayHelp() > 1;
    if (knowsHelp) {   // one key passes both pages
        popupHelp->find<Button>("next")->set("key", "");
        popupHelp->find<Button>("close")->set("key", "Space");
    }
    helpPageBuilds.restart(helpMenuOpenAsync(GamePage));
}

Routine InGameState_Script::helpMenuOpenAsync(int mode) {
    const bool controls = mode == ControlsPage;
    MoveInArr({popupHelp});
    popupHelpMenu->setActive(!controls);
    // These belong to the controls page alone, so the game page switches them off.
    for (const auto& part :
         {popupHelpControl, parentGameControlDirection, popupGameControlDirection, parentGameControlMain})
        part->setActive(controls);
    if (controls) {
        // This is a toggle: called with the pad already displayed, it would take it away.
        if (!displayControl) Klik_ToggleControl();   // this page explains the pad
        inGameExtended->EnableGameControlKita(true);
        RefreshItemCounts();   // else only play writes them onto the buttons
    }
    for (const HelpPiece step : PiecesOfHelpPage(mode)) {
        co_await GameSeconds(step.wait_s);
        MoveInArr({this->*step.piece});
    }
}

void InGameState_Script::Klik_Help_Menu_Next() {
    // The first press finds GamePage and turns over; the next finds ControlsPage and ends the
    // help.
    if (helpAwalUrutan != GamePage) return Klik_Help_End();
    Klik_Help_Menu_Close();
    Klik_Help_Control_Open();
    helpAwalUrutan = ControlsPage;
}

/// The window stays for the next page.
void InGameState_Script::Klik_Help_Menu_Close() {
    DisableArr({popupScoreThin, popupToolbar, popupPerformanceActivePlayer});
}

void InGameState_Script::Klik_Help_Control_Open() {
    MoveInArr({popupGameControl2});
    // Replaces the first page's run, so a quick press leaves none of its pieces to come in late.
    helpPageBuilds.restart(helpMenuOpenAsync(ControlsPage));
}

void InGameState_Script::Klik_Help_Control_Close() {
    // Must come first, or a piece still waiting could turn up after the window has gone. The
    // return to the training panel calls this too.
    helpPageBuilds.end();
    DisableArr(
        {popupHelp, popupGameControl2, parentGameControlDirection, parentGameControlMain, popupGameControlDirection});
}

void InGameState_Script::Klik_Help_End() {
    Klik_Help_Control_Close();
    Klik_OpeningStartDone();
}

void InGameState_Script::Klik_OpeningStartDone() {
    // The kick-off is not started here but asked for: its preparation goes back to step 0, and the
    // state is set and marked as changing.
    initPlayerStateOnIstirahatBabak = looserPositionReset = false;
    prepareToKickOffStep = 0;
    // The pages can be closed over the open menu, which would bring the spent introduction back when it closes.
    (state == MENU_GAME ? prevStateBeforeGameMenu : state) = PREPARE_TO_KICK_OFF;
    stateChanging = true;
    StopParticleAwal();
}

// ---- in a match -----------------------------------------------------------------------------------------------------

void InGameState_Script::Klik_PopupHelp_Open() {
    // Translated at each opening, not once, so the texts follow the language in force.
    popupHelpStyleTxt->translate("HELP_STYLE");
    popupHelpInstantShootTxt->translate("HELP_INSTANT_KICK");
    popupHelpAssistTxt->translate("HELP_ASSIST");
    popupHelpTackleTxt->translate("HELP_TACKLE");
    popupHelpDirectionTxt->translate("HELP_DIRECTION");
    popupHelpTapPassTxt->translate("HELP_TAP_PASS");
    popupHelpTapShootTxt->translate("HELP_TAP_SHOOT");
    MoveInArr({popupGameHelp});
    store().setOpenHelpMenu(1);
    gameHelpHold = slowTo(0);
}

void InGameState_Script::Klik_PopupHelp_Close() {
    gameHelpHold.release();   // who had paused stays paused
    DisableArr({popupGameHelp});
}

// ---- tips -----------------------------------------------------------------------------------------------------------

void InGameState_Script::_Click_ShowGameTips() { gameTipsShow.restart(StartOptions_ShowGameTips()); }

Routine InGameState_Script::StartOptions_ShowGameTips() {
    co_await GameSeconds(kTipsCome_s);
    MoveInArr({popupStartOptionGameTips});
    co_await GameSeconds(kTipsStay_s);
    DisableArr({popupStartOptionGameTips});
}

void InGameState_Script::_Click_CloseGameTips() {
    // Ending the run first matters within the first half second, when the tips have yet to come
    // and would appear after being closed.
    gameTipsShow.end();
    DisableArr({popupStartOptionGameTips});
}

Routine InGameState_Script::DisplayPopupInitialTips() {
    // The second tip is not taken down by this routine, so it may still stand from the last time
    // the panel was opened.
    DisableArr({popupInitialTips2});
    MoveInArr({popupInitialTips1});
    co_await GameSeconds(kFirstTipStays_s);
    DisableArr({popupInitialTips1});
    MoveInArr({popupInitialTips2});
}
