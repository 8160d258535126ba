#pragma once
#include <string>

#include "sidegame/Table.hpp"

class LevelController;
class Widget;

/// Announces a goal until the next serve, and a win until the game is reset.
class MessageDisplay : public Component {
public:
    void onEnable() override;
    void onDisable() override;

    Ref<LevelController> controller;
    Ref<Widget> text;
    Ref<Object> Body;
    bool bVictory = false;   ///< a win is shown

private:
    void Announce(std::string_view key, Player player);
};

/// One player's goals, in two digits.
class ScoreDisplay : public Component {
public:
    void onEnable() override;
    void onDisable() override;

    Ref<LevelController> controller;
    Ref<Widget> text;
    Player MyPlayer = Player::None;
};

/// Marks the score bar.
class ScoreHUD : public Component {};

/// A note over the table, for a while of game time.
class SplashManager2D_Script : public Component {
public:
    static inline Instance<SplashManager2D_Script> instance;
    void Show(std::string_view pesan, float delay);   ///< without a time: until it is hidden
    void Hide() { window->setActive(false); }
    void Test() {}

    void onStart() override { Hide(); }
    void onUpdate() override;

    Ref<Object> window;
    Ref<Widget> textMessage;
    std::string message;
    float delay = 0, timeToHide = 0;   ///< s that it stays, -1 when they are over; s since it was asked for
    bool showSplash = false;           ///< asked for, not begun

private:
    Routine Appear();
};

/// A tab of the wizard.
class TabItem_Script : public Component {
public:
    void SetEnabled(bool val);
    Ref<Widget> label;
    Ref<Object> aktif;
};

/// A theme in the wizard's list.
class ThemeItem_Script : public Component {
public:
    void SetAktif(bool enable) { aktif->setActive(enable); }
    void Klik();

    int id = 0;
    Ref<Object> aktif;
    Ref<Widget> label;
    std::string contentBackground;           ///< the ground round the table
    std::string fireballEffects = "0-2-5";   ///< its ball effects
    int golEffects = 2;
};
