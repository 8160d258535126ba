/*
 * Draws one level button from the numbers it is given and passes a click on to the owner of the
 * list. UpdateFrame keeps the kind of frame in frameShown, and InkLabel reads it, also when the
 * Flash of a click ends.
 */
#include "modes/results/ChallengeLevelItem.hpp"

#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto levelItemExposed =
    Exposed<ChallengeLevelItem>("ChallengeLevelItem")
        .FIELD(frame)
        .FIELD(label)
        .FIELD(starArr)
        .FIELD(padlock)
        .HANDLER(OnClick);

void ChallengeLevelItem::UpdateFrame(int tipe) {
    frameShown = tipe;
    frame->art(tipe == kOpen ? frameDone : tipe == kClosed ? frameFuture : frameCurrent);
    padlock->setActive(tipe == kClosed);
    // A running flash inks the label itself when it ends, from the new frameShown; inking now
    // would cut the gold short.
    if (!flash.running()) InkLabel();
}

/// The frame of an open level is too light for white figures.
void ChallengeLevelItem::InkLabel() {
    label->set("ink", frameShown == kOpen ? "ink" : frameShown == kClosed ? "cream/55" : "white");
}

void ChallengeLevelItem::UpdateStar(int numOfAchievement) {
    for (int i = 0; i < int(starArr.size()); ++i) {
        // Two wins on three places give on, on, off; with no win all three are hidden.
        starArr[i]->art(i < numOfAchievement ? starAktif : starInaktif);
        starArr[i]->show(numOfAchievement != 0);
    }
}

void ChallengeLevelItem::OnClick() {
    InGameExtended::instance->LogWrite(text("OnClick ", id));
    flash.restart(Flash());
    if (managerType == MANAGER_EXTENDED) InGameExtended::instance->Klik_ChallengeLevel_Select(id);
    else InGameState_Script::instance->Klik_ChallengeLevel_Select(id);
}

Routine ChallengeLevelItem::Flash() {
    label->set("ink", "gold1");
    co_await GameSeconds(0.15f);
    InkLabel();
}
