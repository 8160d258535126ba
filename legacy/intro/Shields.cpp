/*
 * Lets a player choose a team shield by touch and shows it again in a later scene. The two sides
 * meet only in the preferences: ChooseTeam stores the team under the name of the side, and
 * SetShield builds the name of its drawing from that.
 */
#include "legacy/intro/Shields.hpp"

#include "engine/base/files.hpp"
#include "engine/control/loop.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/input/input.hpp"
#include "legacy/OldScenes.hpp"

static auto shieldMenuExposed = Exposed<ShieldMenu>("ShieldMenu").FIELD(nameTeam);
static auto chooseTeamExposed =
    Exposed<ChooseTeam>("ChooseTeam")
        .FIELD(normalMaterial)
        .FIELD(selectMaterial)
        .FIELD(shields)
        .FIELD(localOrVisit)
        .FIELD(Selected);
static auto setShieldExposed = Exposed<SetShield>("SetShield").FIELD(localOrVisiting);
static auto applicationExposed = Exposed<ApplicationManager>("ApplicationManager").HANDLER(Play).HANDLER(Quit);
static auto selfDestroyExposed = Exposed<SelfDestroy>("SelfDestroy");

// Makes sure there is a team to store when play is touched first.
void ChooseTeam::onStart() { Selected = localOrVisit == "Local" ? "Blue" : "Green"; }

void ChooseTeam::onUpdate() {
    // Only the first touch counts. A held one comes back each frame, which merely repeats the same
    // choice.
    const auto pointers = Input::touches();
    if (pointers.empty()) return;
    const Vec2 place = FlatCamera::filming()->toWorld(pointers.front());
    const auto isTouched = [place](const Object& thing) { return thing.get<FlatSprite>()->bounds().holds(place); };
    for (const auto& shield : shields)
        if (isTouched(shield->object())) Choose(*shield);
    // Leaves when no object has the tag, or when the touch is elsewhere.
    if (const auto play = findTag("playbutton"); !play || !isTouched(*play)) return;
    Preferences::set(localOrVisit, Selected);
    LoadOldScene("Football_match");
}

void ChooseTeam::Choose(const ShieldMenu& chosen) {
    // Compares addresses, so two shields of the same team are not both marked.
    for (const auto& shield : shields)
        shield->object().get<FlatSprite>()->material = shield.get() == &chosen ? selectMaterial : normalMaterial;
    Selected = chosen.nameTeam;
}

void SetShield::onStart() {
    const std::string name = "Shield_" + Preferences::get(localOrVisiting);
    // The file is read just to see whether it exists. With "Blue" stored, the art becomes
    // "Textures/Shield_Blue"; without a file it stays empty.
    const bool exists = readFile(pathIn(Folders::assets() + "/art/Textures", name + ".svg")).has_value();
    object().get<FlatSprite>()->art = exists ? "Textures/" + name : "";
}

void ApplicationManager::Play() { LoadOldScene("Level"); }
void ApplicationManager::Quit() { Loop::end(); }
