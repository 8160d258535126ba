/*
 * Checks a scene's objects from component events and reports through the log. One component lists
 * a folder and measures a direction when it is enabled, then can pin the filming camera to a
 * marker at each late update. Both components can walk the challenge levels below a parent object,
 * and both call Load on a level before they read it. The exposed objects are used directly, so
 * they have to be filled in before the components are enabled.
 */
#include "tools/admin/EditorTools.hpp"

#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/lens.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/challenge/ActionNames.hpp"

static auto editorTesterExposed =
    Exposed<EditorTester_Script>("EditorTester_Script")
        .FIELD(objectSumber)
        .FIELD(objectArah)
        .FIELD(objectTarget)
        .FIELD(parentLevelVolley)
        .FIELD(parentPosisiPinalti)
        .FIELD(lookAtObject)
        .FIELD(lookAtObjectSample)
        .FIELD(testCameraOn)
        .FIELD(testCameraPosisi);
static auto editorSimpleExposed = Exposed<EditorSimple>("EditorSimple").FIELD(parentLevelFreekickKiper);

void EditorTester_Script::onEnable() {
    ListShippedFiles(Folders::shipped());
    ProbeDirection();
}

// The entries are read before the list is written into the same folder, so list_files.txt is
// missing from a first list and can appear in later ones. Each name is followed by a semicolon,
// the last one too.
void EditorTester_Script::ListShippedFiles(const std::string& folder) {
    const auto entries = listFolder(folder);
    check(entries.has_value(), folder, " cannot be read");
    std::string line;
    for (const FolderEntry& entry : *entries)
        if (!entry.folder && !entry.name.ends_with("meta")) line += entry.name + ";";
    check(writeFile(folder + "/list_files.txt", line + "\n"), "the list of shipped files was not written");
}

void EditorTester_Script::ProbeDirection() const {
    constexpr float kAhead_m = 50, kClose_deg = 5;
    // Comes first because forward() below depends on this turn. The object stays turned, although
    // the method is const.
    objectSumber->lookAt(objectArah->position());
    const Vec3 source = objectSumber->position(), way = objectTarget->position() - source;
    const float angle = InGameState_Script::GetAngle(source, source + objectSumber->forward() * kAhead_m, way);
    const float far = length(way), squared = dot(way, way);
    logLine("Angle ", angle, " | distance ", far);
    // Shows which plain value matches the squared one: for a way of (3, 0, 4) it logs 5 against
    // 25, then 25 against 25.
    for (const float plain : {far, far * far}) logLine("distBiasa ", plain, " | distSqr ", squared);
    if (angle < kClose_deg) logLine("close");
}

void EditorTester_Script::onLate() {
    if (testCameraOn) Test_Camera();
}

void EditorTester_Script::Test_Camera() {
    const auto markers = findAll<PosisiKameraItem_Script>(*parentPosisiPinalti);
    Lens* lens = Lens::filming();
    if (markers.empty() || !lens) return;
    // The test for no markers has to stand before this remainder, which would otherwise divide by
    // zero. With 5 markers, number 7 takes marker 2.
    const PosisiKameraItem_Script& marker = *markers[size_t(testCameraPosisi) % markers.size()];
    const Vec3 from = marker.object().position(), seen = lookAtObject->position();
    lens->cut(from, lookAlong(seen - from), marker.zoom);
    lookAtObjectSample->position(seen);
}

static void TellPlacesOffTheGround(std::string_view side, const std::vector<Ref<ChallengePosisi>>& places) {
    // Numbers count from 0, and the comparison is exact, so even a tiny height is told.
    for (size_t number = 0; number < places.size(); ++number)
        if (const float height = places[number]->position().y; height != 0) logLine(side, number, " -> yPos ", height);
}

void EditorTester_Script::FixPosisiChallenge() {
    listLevelChallenge = findAll<ChallengeLevel_Script>(*parentLevelVolley);
    for (const auto& level : listLevelChallenge) {
        challengePosisiFormasi = level;
        // Load precedes the reading of the sphere and of both lists of places.
        level->Load();
        logLine("Level ", level->object().name(), " -> ySphere ", level->sphere->position().y);
        TellPlacesOffTheGround("Kita ", level->posisiKitaArr);
        TellPlacesOffTheGround("Lawan ", level->posisiLawanArr);
        logLine(""), logLine("");
    }
}

void EditorSimple::FixPosisiChallenge() {
    listLevelChallenge = findAll<ChallengeLevel_Script>(*parentLevelFreekickKiper);
    logLine(
        "============== CHALLENGE ", parentLevelFreekickKiper->name(), " ==> Total Level ", listLevelChallenge.size());
    for (const auto& level : listLevelChallenge) {
        challengePosisiFormasi = level;
        level->Load();
        // The action's number is used as an index, so kActionNames must keep the order of those
        // numbers.
        logLine(level->object().name(), " ==> ", kActionNames[level->owner->aksiPemain]);
    }
}
