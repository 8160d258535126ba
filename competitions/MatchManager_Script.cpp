#include "competitions/MatchManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "app/LaterPage.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"

static auto hubExposed =
    Exposed<MatchManager_Script>("MatchManager_Script").field("isOnGameSquare", &MatchManager_Script::isOnGameSquare);

void MatchManager_Script::Show() {
    const auto match = ClassRuntime::instance->currentMatch;
    const auto back = [] { AppManager_Script::instance->ShowHome_Shortcut(AppHome::SHOW_HOME_MATCH); };
    if (match) LaterPage::instance->Show(match->Name(), match->GetLogoSprite(), back);
    else back();
}

void MatchManager_Script::SetProgress(std::string_view message, int persen) {
    progressMessage = message;
    progressPersen = persen;
}

int MatchManager_Script::LigaRank_GetTrophyNum() const { return 0; }
