#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

struct Bitmap;
class Surface;
class Widget;

/// The sheets that the supporters pull over the four stands: whose pictures they show, their motion, and the editor of
/// the player's own pictures.
class KoreoManager_Script : public Component {
public:
    static inline Instance<KoreoManager_Script> instance;
    enum StandName { kFront, kBack, kLeft, kRight };
    static constexpr int KOREO_NORMAL = 0, KOREO_DUO = 1;   ///< duo: the short stands scroll the other way
    static constexpr const char *FILE_LOGO_DEPAN = "koreo_long_depan_custom.png",
                                *FILE_LOGO_BELAKANG = "koreo_long_belakang_custom.png",
                                *FILE_LOGO_KIRI = "koreo_short_kiri_custom.png",
                                *FILE_LOGO_KANAN = "koreo_short_kanan_custom.png";

    // ---- whose pictures the stands hold (KoreoManager_Script.cpp)
    void LoadOnStartGame();
    void LoadOnBabakPertama(), LoadOnBabakKedua();   ///< first and second half
    void LoadOnKitaMenang(), LoadOnLawanMenang();    ///< one team's on all four
    void ResetLoadState();                           ///< the next load is done in any case

    // ---- their motion
    void Klik_Animate();             ///< starts it, or ends it when it runs
    void Klik_Animate_OnStartup();   ///< three times as fast
    void StopKoreoForce();

    // ---- the player's own pictures (KoreoManager_Editor.cpp)
    void Klik_Open(), Klik_Close(), Klik_Simpan();
    void Klik_Tab(int pos);
    void Klik_Preview(), Klik_Preview_Stop();
    void Klik_Upload_Depan(), Klik_Upload_Belakang(), Klik_Upload_Kiri(), Klik_Upload_Kanan();
    void Klik_DeleteLogoDepan() { DeleteLogo(kFront); }
    void Klik_DeleteLogoBelakang() { DeleteLogo(kBack); }
    void Klik_DeleteLogoKiri() { DeleteLogo(kLeft); }
    void Klik_DeleteLogoKanan() { DeleteLogo(kRight); }
    void SaveLogoDepan(const Bitmap& texture) { SaveLogo(kFront, texture); }
    void SaveLogoBelakang(const Bitmap& texture) { SaveLogo(kBack, texture); }
    void SaveLogoKiri(const Bitmap& texture) { SaveLogo(kLeft, texture); }
    void SaveLogoKanan(const Bitmap& texture) { SaveLogo(kRight, texture); }
    void Klik_ReloadLogo() { isLoadingLogo = true; }
    void Klik_Generate(std::string_view filename, const PicturePtr& sprite);   ///< a picture of it on our team's colour

    void onStart() override;
    void onUpdate() override;

    // ---- of the scene; lists go by StandName
    Ref<Object> koreoOnStadium;            ///< all four sheets
    std::vector<Ref<Surface>> koreoLogo;   ///< each of them
    Ref<Object> popupKoreoCustom, popupPreview;
    std::vector<Ref<Widget>> arrTab, arrContent, logoOnMenu, deleteButtons;
    std::string koreoDefault = "boards/koreo.svg";                ///< for a team without a picture
    std::string koreoOriginDefault = "side/koreoOriginDefault";   ///< in the editor, for a stand without one
    int showHideBendera1 = 1, showHideBendera2 = 1;               ///< 1: the left, the right sheet is shown

    // ---- pictures, by their files
    struct Stand {
        const char* file;                       ///< of the player's own picture
        std::string customTexture = {};         ///< where that lies; empty when he has none
        std::string originTexture = {};         ///< what the editor shows
        std::string texture = {};               ///< last chosen for the sheet
        std::optional<Pose> onFullStand = {};   ///< where the sheet lies in all stadiums but the smallest
    };
    std::array<Stand, 4> stands{{{FILE_LOGO_DEPAN}, {FILE_LOGO_BELAKANG}, {FILE_LOGO_KIRI}, {FILE_LOGO_KANAN}}};
    std::string selectedTextureKita, selectedTextureLawan;   ///< of the two teams, at the last load
    int tipeKoreo = KOREO_NORMAL;
    bool loadLoadIsKita = false;                             ///< the last load put ours on all four
    int loadLoadIsKitaPrev = -1, loadLoadIsLawanPrev = -1;   ///< the teams that were loaded last
    bool isLoadingLogo = false;                              ///< the player's own are to be read again

    // ---- motion
    static constexpr int kStepStart = 0, kStepShow = 1, kStepFinale = 2;
    bool isAnimateLogo = false;   ///< it runs
    int koreoAnimateStep = kStepStart;
    Vec2 uvOffsetKoreoNormal, uvOffsetKoreoDuo;
    Vec2 uvAnimateRateKoreo{0, -0.05f};                          ///< pictures a second
    static constexpr Vec2 uvAnimateRateKoreoFaster{0, -0.15f};   ///< with little memory
    float pengaliKecepatan = 1;                                  ///< times that rate
    float koreoAnimateRotateTime = 0;                            ///< s that it has been held
    float additionalTimeOnGoal = 0;                              ///< s that it is held longer
    std::optional<Vec3> posisiKameraLast;                        ///< where the finale puts the camera
    bool isStopAnimation = false;                                ///< it has ended and is still shown
    float timeToStopAnimation = 0;                               ///< s since then
    bool isPreview = false;
    float timeToPreview = 0;   ///< s of a preview's finale

private:
    enum Team { kOurs, kTheirs };
    using Layout = std::array<Team, 4>;
    void LayOut(const Layout& layout, const std::string& theirs, Team lead);
    void RememberOurs(bool onAllFour);
    bool IsOursOnAllFour() const;
    std::string TextureOf(Team team) const;
    void ApplyToKoreo();
    void Begin();
    void ShowSheets();
    void Resete();
    void SlideSheets();
    void ScrollOrHold(float dt_s);
    void RunFinale();
    void CountDownToHide(float dt_s);

    Routine StartAsync();
    Routine LoadLogo();
    Routine WatchPreview();
    void ReadOwnPictures();
    void ApplyUI();
    void SaveLogo(StandName stand, const Bitmap& texture);
    void DeleteLogo(StandName stand);
    Run reloading, watching;
};
