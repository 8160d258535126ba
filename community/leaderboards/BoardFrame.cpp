/*
 * Switches what stands round a board's rows between progress, the rows alone and a notice, and
 * passes clicks on to the Board on the same object. ShowProgress, ShowRows and ShowNotice each set
 * both loader and notice, so they can follow one another in any order.
 */
#include "community/leaderboards/BoardFrame.hpp"

#include "backend/server/backend.hpp"
#include "community/leaderboards/Board.hpp"
#include "engine/ui/widgets.hpp"

static auto boardFrameExposed =
    Exposed<BoardFrame>("BoardFrame")
        .FIELD(headerText)
        .FIELD(loader)
        .FIELD(rowContainer)
        .FIELD(lastUpdateInfo)
        .FIELD(notice)
        .FIELD(noticeText)
        .FIELD(tryAgain)
        .HANDLER(Klik_Period)
        .HANDLER(Klik_TryAgain);

void BoardFrame::ShowProgress() {
    notice->hide();
    loader->show();
}

void BoardFrame::ShowRows() {
    notice->hide();
    loader->hide();
}

void BoardFrame::ShowNotice(std::string_view key) {
    loader->hide();
    noticeText->translate(key);
    tryAgain->hide();
    notice->find<Widget>("company")->show(key == "UI_BOARD_EMPTY" && !backend.isShared());   // how others get in
    notice->show();
}

void BoardFrame::ShowFailure() {
    ShowNotice("UI_RESTART_TITLE");
    // Has to come after ShowNotice, which hides the button.
    tryAgain->show();
}

void BoardFrame::ShowLastUpdate(std::string_view when) {
    if (when.empty()) lastUpdateInfo->text("");
    else lastUpdateInfo->translate("UI_BOARD_UPDATED", when);
}

// The number is a position in Board::JENIS_PERIODE: 1 asks for WEEKLY.
void BoardFrame::Klik_Period(int periode) { object().get<Board>()->Klik_Period(Board::JENIS_PERIODE(periode)); }
void BoardFrame::Klik_TryAgain() { object().get<Board>()->Klik_TryAgain(); }
