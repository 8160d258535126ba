/*
 * Shows how content loading gets on: Begin waits for the game's core and notes the start time, and
 * from then on onUpdate copies the progress messages, hangs new competitions into this screen and
 * adds a crest per finished team.
 */
#include <set>

#include "app/AppManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"

/// Development only: the competitions of a player in Indonesia while they load, and the crests of the teams that have
/// come.
class ContentScreen : public Component {
public:
    Ref<Widget> state, detail, competitions, crests;
    Ref<Object> crest;

    void onEnable() override { start(Begin()); }
    void onUpdate() override;

private:
    Routine Begin();
    void AddCrests();

    size_t shownMatches = 0;
    std::set<int> shownTeams;
    // -1 means not yet: began holds back onUpdate, loaded_s keeps the time of the first complete
    // load.
    double began = -1, loaded_s = -1;
};

static auto screenExposed =
    Exposed<ContentScreen>("ContentScreen").FIELD(state).FIELD(detail).FIELD(competitions).FIELD(crests).FIELD(crest);

Routine ContentScreen::Begin() {
    co_await Until([] { return GlobalClass::ready; });
    // A country that is already set stays.
    if (GlobalClass::instance->getCountry().empty()) GlobalClass::instance->setCountry("ID");
    AppManager_Script::isIpAddressExist = true;   // the shell itself rests here
    began = Clock::real;
}

void ContentScreen::onUpdate() {
    auto& content = *BundleManager_Script::instance;
    if (began < 0) return;
    // Runs again only when the number of competitions changes, not with each frame.
    if (shownMatches != content.listMatch.size()) {
        shownMatches = content.listMatch.size();
        content.templateBundleMatchParent = competitions->object();
        content.SetParentToHome();
    }
    if (content.isLoadedCompletely && loaded_s < 0) loaded_s = Clock::real - began;
    // Cut to tenths, not rounded: 12.37 becomes 12.3.
    state->text(loaded_s < 0 ? AppManager_Script::instance->progressMessagePre
                             : text("All here after ", int(loaded_s * 10) / 10.0, " s"));
    detail->text(AppManager_Script::instance->progressMessageDetailPre);
    AddCrests();
}

void ContentScreen::AddCrests() {
    for (const auto& [id, team] : BundleManager_Script::instance->mapTeamAllCache) {
        // The order matters: a team still loading is not entered in the set, so a later frame
        // looks at it again.
        if (!team->isLoadedCompletely || !shownTeams.insert(id).second) continue;
        const Ref<Object> made = crests->add(crest, text("crest-", id));
        if (const auto picture = team->GetLogoSprite()) made->find<Widget>("picture")->picture(picture);
    }
}
