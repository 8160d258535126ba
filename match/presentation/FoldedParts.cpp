/*
 * Keeps a folded flag for each of four foldable parts of the match's display, set by taps on their
 * buttons. Taps only record the choice; FoldAgain later carries it out by calling the fold
 * function of each part whose flag is set.
 */
#include "match/presentation/FoldedParts.hpp"

#include "community/chat/ChatManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto foldedPartsExposed = Exposed<FoldedParts>("FoldedParts");

void FoldedParts::onStart() {
    InGameState_Script& match = *InGameState_Script::instance;
    const auto widget = [](const Ref<Object>& object) { return Ref<Widget>(object->get<Widget>()); };
    // The fold functions are plain pointers, so these lambdas can capture nothing and look up
    // their instance when called.
    parts_ = {
        {widget(match.btnHideToolbar), widget(match.btnShowToolbar),
         [] { InGameState_Script::instance->Klik_Toolbar_Hide(); }},
        {widget(match.btnHideCameraMode), widget(match.btnShowCameraMode),
         [] { InGameState_Script::instance->Klik_CameraMode_Hide(); }},
        {widget(match.btnHideLegenda), widget(match.btnShowLegenda),
         [] { InGameState_Script::instance->Klik_Legenda_Hide(); }},
        {find<Widget>("over-match/fold"), find<Widget>("over-match/unfold"),
         [] { ChatManager_Script::instance->Klik_ChatLine_Hide(); }},
    };
    for (Part& part : parts_) {
        // The handlers hold references into parts_, so the vector must not grow or be refilled
        // after this loop.
        part.hides->onTap(this, [&part] { part.folded = true; });
        part.shows->onTap(this, [&part] { part.folded = false; });
    }
    const auto all = [this](bool folded) {
        for (Part& part : parts_) part.folded = folded;
    };
    widget(match.BtnHideAll)->onTap(this, [all] { all(true); });
    widget(match.BtnShowAll)->onTap(this, [all] { all(false); });
}

void FoldedParts::FoldAgain() {
    bool all = true;
    for (const Part& part : parts_) {
        if (part.folded) part.fold();
        all &= part.folded;
    }
    // An empty list would count as all folded, so before onStart the two buttons are left alone.
    if (!all || parts_.empty()) return;
    InGameState_Script& match = *InGameState_Script::instance;
    match.BtnHideAll->setActive(false);
    match.BtnShowAll->setActive(true);
}
