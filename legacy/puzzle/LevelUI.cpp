/*
 * Builds the level map and leads from it into the puzzle. InitController sets the frame pace and
 * window size, then loads "Levels". There LevelUI_Main takes a pattern of points from the line
 * renderer, clones one icon per level along it, and derives the camera limits, the cloud and the
 * notices from the last unlocked icon. A click runs from the icon's pointer check through its
 * `onClick` signal to the map, which stores the level in GameController before it asks for the
 * "Game" scene. A small settings panel is opened and closed beside this.
 */
#include "legacy/puzzle/LevelUI.hpp"

#include <cmath>

#include "core/GlobalClass.hpp"
#include "engine/control/loop.hpp"
#include "engine/render/renderer.hpp"
#include "legacy/OldScenes.hpp"
#include "legacy/puzzle/AudionManger.hpp"
#include "legacy/puzzle/GameController.hpp"

static auto levelIconExposed =
    Exposed<LevelUI_LevelIcon>("LevelUI_LevelIcon")
        .FIELD(textMesh)
        .FIELD(stars)
        .FIELD(openUI)
        .FIELD(lockUI)
        .text(
            "clickAudio", [](LevelUI_LevelIcon& icon, std::string_view name) { return parse(name, icon.clickAudio); });
static auto levelMapExposed =
    Exposed<LevelUI_Main>("LevelUI_Main")
        .FIELD(mainCamera)
        .FIELD(levelManger)
        .optional()   // the game sets it
        .FIELD(levelIconAsset)
        .FIELD(lineRender)
        .FIELD(playerIcon)
        .FIELD(cloudMask)
        .FIELD(comingSoonUI)
        .FIELD(notUnlockedYetUI)
        .FIELD(noLevelsUI)
        .FIELD(lastUnlockIcon)
        .optional()   // the game sets it
        .text("music", [](LevelUI_Main& map, std::string_view name) { return parse(name, map.music); });
static auto mapSettingsExposed =
    Exposed<LevelUI_SettingGUI>("LevelUI_SettingGUI")
        .FIELD(settingButton)
        .FIELD(closeButton)
        .FIELD(settingUI)
        .FIELD(musicButton)
        .FIELD(soundButton);
static auto puzzleStartExposed = Exposed<InitController>("InitController");

// ---- an icon

void LevelUI_LevelIcon::SetLevel(GameLevel& setLevel) {
    // The reference is kept because the map reads the level back from the icon on a click.
    // LoadData has to come before the lock and the stars are asked for below.
    gameLevel = setLevel;
    setLevel.LoadData();
    openUI->setActive(setLevel.isUnlock());
    lockUI->setActive(!setLevel.isUnlock());
    const int won = setLevel.starCount();
    // One star lights the middle, two the outer pair, three the whole row: `won` = 2 gives false,
    // true, true. With none won the stars are hidden instead of dimmed. `stars` needs three
    // entries, which `at` checks.
    const bool lit[] = {
        won == 1 || won == 3, won == 2 || won == 3, won == 2 || won == 3};   // the first is the middle one
    for (size_t i = 0; i < std::size(lit); ++i) {
        stars.at(i)->color = lit[i] ? Colour{} : Colour{0, 0, 0, 0.5f};
        stars[i]->object().setActive(won != 0);
    }
    // IDs count from 0, so level 0 reads "1".
    textMesh->words = text(setLevel.levelID + 1);
}

bool LevelUI_LevelIcon::IsUnderPointer() const {
    return object().get<SpriteRenderer>()->Covers(pointer.at) && FlatView::liesUnder(pointer.at);
}

// A click is a press and a release that both lie on the icon, at most 24 pixels apart. Pressed at
// (100, 100) and let go at (100, 130), it was a drag of 30 and nothing is sent.
void LevelUI_LevelIcon::onUpdate() {
    constexpr float kStillAClick_px = 24;   // the map moves with a drag, and the icon stays under the pointer
    pointer.Read();
    if (pointer.wentDown && IsUnderPointer()) pressedAt = pointer.at;
    if (!pointer.wentUp) return;
    // Each release clears the press, also a refused one, so that it can't pair with a later
    // release.
    const auto began = std::exchange(pressedAt, {});
    if (!began || distance(*began, pointer.at) > kStillAClick_px || !IsUnderPointer()) return;
    // A locked icon sends its signal and sounds too; OnIconClick is what turns it away.
    onClick.send(this);
    AudionManger::inter().Play(clickAudio, false, false, 0);
}

// ---- the map

void LevelUI_Main::AddIcon(GameLevel& level) {
    // The pattern repeats, each time moved on by the z of its last point. With points at z 2, 4
    // and 6, icon 3 takes the first point again and lies at 2 + 6 = 8. The pattern needs at least
    // one point, since its size is the divisor.
    const size_t number = levelIcons.size(), repeat = number / settingPosition.size();
    const Vec3 place =
        settingPosition[number % settingPosition.size()] + Vec3{0, 0, float(repeat) * settingPosition.back().z};
    const auto icon = levelIcons.emplace_back(clone(levelIconAsset, object()));
    icon->object().name(text("level-", level.levelID + 1));
    icon->object().place(place);
    icon->SetLevel(level);
    icon->onClick.listen(this, [this](LevelUI_LevelIcon* clicked) { OnIconClick(clicked); });
    // The line gets one point per icon, so it runs through them in the order of the levels.
    lineRender->points.push_back(place);
    // One locked level turns this false for good, as later ones are joined with "and".
    allLevelsCompleted = allLevelsCompleted && level.isUnlock();
    if (!level.isUnlock()) return;
    // Each unlocked level overwrites what the one before it set, so player, camera and
    // `lastUnlockIcon` end at the last unlocked one in the list.
    playerIcon->place(place);
    mainCameraMove->CenterOn(icon->object());
    lastUnlockIcon = icon;
}

void LevelUI_Main::AddIcons() {
    constexpr int kMostLocked = 16;
    int locked = 0;
    for (const GameLevelGroup& group : levelManger->groups)
        for (const auto& level : group.levels) {
            // Empty slots are skipped. After the sixteenth locked level the rest are passed over,
            // whether locked or not.
            if (!level || locked == kMostLocked) continue;
            AddIcon(*level);
            // Asked only after AddIcon, because that is where the level loads its data.
            locked += !level->isUnlock();
        }
}

void LevelUI_Main::onStart() {
    if (!levelManger) levelManger = GameLevelManger::Shipped();
    // AddIcon uses both the camera mover and the pattern, so these two are fetched before AddIcons
    // runs.
    mainCameraMove = mainCamera->object().get<CameraInputMove>();
    // Taking the pattern out also empties the line, which AddIcon then fills anew.
    settingPosition = std::exchange(lineRender->points, {});
    AudionManger::inter().Play(music, true, false);
    AddIcons();
    noLevelsUI->setActive(levelIcons.empty());
    playerIcon->setActive(bool(lastUnlockIcon));
    const float reached = lastUnlockIcon ? lastUnlockIcon->object().position().z : 0;
    // The camera may go 4 units beyond the last unlocked icon and back to the first icon. If the
    // first is the only unlocked one, at z 2, the range is 2 to 6; CenterOn has left the camera at
    // -2, and its next update lifts it to 2.
    mainCameraMove->SetMaxMinZ(
        lastUnlockIcon ? reached + 4 : 10, levelIcons.empty() ? 0 : levelIcons.front()->object().position().z);
    // The cloud lies beyond the camera's upper limit: by 4 units after an unlocked icon, by 6
    // without one.
    cloudMask->place({0, 4, lastUnlockIcon ? reached + 8 : 16});
    // Without levels the flag is still true, so both notices stay hidden and only `noLevelsUI`
    // shows.
    notUnlockedYetUI->setActive(!allLevelsCompleted);
    comingSoonUI->setActive(allLevelsCompleted && !levelIcons.empty());
    // Needed once here, since onUpdate refreshes the icons only while the camera moves.
    HideOrShowIcon();
}

void LevelUI_Main::onUpdate() {
    if (mainCameraMove->isMove()) HideOrShowIcon();
}

void LevelUI_Main::HideOrShowIcon() const {
    constexpr float kShownWithin = 17;
    for (const auto& icon : levelIcons)
        icon->object().setActive(
            std::fabs(icon->object().position().z - mainCamera->object().position().z) < kShownWithin);
}

void LevelUI_Main::OnIconClick(LevelUI_LevelIcon* clickIcon) {
    if (!clickIcon || !clickIcon->gameLevel->isUnlock()) return;
    // Stored before the load is requested, so that the choice is in place for the new scene.
    GameController::assetGameLevel = clickIcon->gameLevel;
    GUI_LoadingUI::Instance()->LoadLevel("Game");
}

void LevelUI_SettingGUI::onStart() {
    settingButton->SetNewListener(this, &LevelUI_SettingGUI::settingButton_OnClick);
    closeButton->SetNewListener(this, &LevelUI_SettingGUI::closeButton_OnClick);
    BindSwitches(this);
    // The panel starts closed whatever state the scene gave it.
    settingUI->setActive(false);
}

// ---- the start

Vec2 InitController::CappedResolution(Vec2 screen) {
    // Width alone is capped, and the height follows in proportion, cut to a whole number: 2560 by
    // 1440 becomes 1920 by 1080, and 1440 by 3200 becomes 1080 by 2400. A square counts as
    // upright, and a smaller screen is never enlarged.
    const float cap = screen.x > screen.y ? 1920 : 1080;
    return screen.x > cap ? Vec2{cap, std::trunc(screen.y * cap / screen.x)} : screen;
}

/// The screen stays on by itself while a window of the game is open.
void InitController::onStart() {
    constexpr int kFrames = 60, kFullPace = 35;
    world.rate(kFrames);
    const int pictures = GlobalClass::GetTargetFrameRate();
    // A target of 30 is passed on as the limit, while 35 or more passes 0. The world's rate stays
    // at 60 either way.
    Loop::picturesAtMost(pictures < kFullPace ? pictures : 0);
    if (Renderer::isOpen()) Renderer::size(CappedResolution(Renderer::size()));
    LoadOldScene("Levels");
}
