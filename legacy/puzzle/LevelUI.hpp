#pragma once
#include "legacy/puzzle/GUI_Widgets.hpp"
#include "legacy/puzzle/GameLevel.hpp"
#include "legacy/puzzle/Motions.hpp"

/// A level on the map: its number, and its stars or a lock.
class LevelUI_LevelIcon : public Component {
public:
    void SetLevel(GameLevel& setLevel);
    void onUpdate() override;
    void onDisable() override { pointer = {}, pressedAt.reset(); }

    Signal<LevelUI_LevelIcon*> onClick;
    Ref<SpriteRenderer> textMesh;
    std::vector<Ref<SpriteRenderer>> stars;
    Ref<Object> banner, openUI, lockUI;
    SoundPtr clickAudio;
    Ref<GameLevel> gameLevel;

private:
    bool IsUnderPointer() const;
    PrimaryPointer pointer;
    std::optional<Vec2> pressedAt;
};

/// The map: all open levels and the next locked ones, along a winding path.
class LevelUI_Main : public Component {
public:
    void OnIconClick(LevelUI_LevelIcon* clickIcon);
    void HideOrShowIcon() const;   ///< only those near the camera are shown
    void onStart() override;
    void onUpdate() override;

    Ref<SpriteCamera> mainCamera;
    Ref<GameLevelManger> levelManger;   ///< none: the shipped catalogue
    Ref<LevelUI_LevelIcon> levelIconAsset;
    Ref<StrokeRenderer> lineRender;   ///< its points are the path's pattern at first
    Ref<Object> playerIcon, cloudMask;
    Ref<Object> comingSoonUI, notUnlockedYetUI, noLevelsUI;
    SoundPtr music;
    std::vector<Ref<LevelUI_LevelIcon>> levelIcons;
    Ref<LevelUI_LevelIcon> lastUnlockIcon;
    bool allLevelsCompleted = true;   ///< no icon is locked

private:
    void AddIcons();
    void AddIcon(GameLevel& level);
    std::vector<Vec3> settingPosition;
    Ref<CameraInputMove> mainCameraMove;
};

class LevelUI_SettingGUI : public Component, public AudioSwitches {
public:
    void settingButton_OnClick(Object&) { settingUI->setActive(true); }
    void closeButton_OnClick(Object&) { settingUI->setActive(false); }
    void onStart() override;

    Ref<GUI_Button> settingButton, closeButton;
    Ref<Object> settingUI;
};

/// Sets the pace for the puzzle, and opens its map.
class InitController : public Component {
public:
    static Vec2 CappedResolution(Vec2 screen);
    void onStart() override;
};
