#pragma once
#include "engine/core.hpp"

class Lens;
class Sphere;
class Widget;

/// The six cameras of a match: exactly one of them films.
class CameraManager_Script : public Component {
public:
    static inline Instance<CameraManager_Script> instance;

    enum class CameraMode { MODE_MAIN, MODE_KIPER_KITA, MODE_KIPER_LAWAN, MODE_PEMAIN, MODE_STADIUM, MODE_KOREO };
    using enum CameraMode;

    void Klik_ChangeMode(CameraMode modeVal);   ///< from the next frame on
    /// For some seconds, which also pass while the match stands still; the menus can make way meanwhile.
    void Klik_ChangeModeAndBackToMain(CameraMode modeVal, float delayVal, bool toggleCanvasVal);
    void EndPreview();    ///< such a look ends now
    void RestartMain();   ///< switches the main camera off and on

    void onStart() override { mode = MODE_MAIN; }
    void onUpdate() override;

    Ref<Object> CameraMain;
    Ref<Lens> CameraMainScript;                      ///< its lens: view, and where things lie on the screen
    Ref<Object> CameraKiperKita, CameraKiperLawan;   ///< behind the keepers
    Ref<Object> CameraPemain;                        ///< behind the user's man
    Ref<Object> CameraStadium, CameraKoreo;          ///< over a corner; turning to the stands
    std::vector<Ref<Widget>> modeButtons;            ///< in the order of the modes
    CameraMode mode = MODE_MAIN;                     ///< the chosen one
    CameraMode films = MODE_MAIN;                    ///< the one that is on
    bool isChangeMode = false;                       ///< `mode` is still to be applied
    float MoonOrbitSpeedKoreo = 0.026601f;           ///< turns a second
    bool delayMode = false;                          ///< the main camera comes back by itself
    float delayDuration = 0;                         ///< s until then
    bool toggleCanvas = false;                       ///< and with it the menus

private:
    CameraMode WhoFilms() const;
    void ChangeMode();
};

/// On the cameras behind the keepers and behind the user's man: keeps the ball or the man in view.
class CameraItem_Script : public Component {
public:
    using CameraMode = CameraManager_Script::CameraMode;

    void onEnable() override;
    void onLate() override;

    CameraMode mode = CameraMode::MODE_MAIN;
    Ref<Sphere> sphere;
    Ref<Object> target;   ///< what it looks at
    Vec3 targetOffsetPos;

private:
    Object* UsersMan() const;
};

/// Marks a place to film from.
class PosisiKameraItem_Script : public Component {
public:
    float zoom = 0;   ///< degrees of view there
};
