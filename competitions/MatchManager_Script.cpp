#include "competitions/MatchManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "app/LaterPage.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"

void MatchManager_Script::Show() {
    const auto match = ClassRuntime::instance->currentMatch;
    const auto back = [] { AppManager_Script::instance->ShowHome_Shortcut(AppHome::SHOW_HOME_MATCH); };
    if (match) LaterPage::instance->Show(match->Name(), match->GetLogoSprite(), back);
    else back();
}

void MatchManager_Script::Hide() { LaterPage::instance->page->hide(); }

int MatchManager_Script::LigaRank_GetTrophyNum() const { return 0; }
