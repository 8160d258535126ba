#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "cosmetics/StadiumItem_Script.hpp"
#include "cosmetics/StadiumScene.hpp"
#include "engine/core.hpp"

struct Bitmap;

/// The player's choice of stadium, light, mowing pattern and crowd, kept in the store and put on the match scene.
class StadiumManager_Script : public Component, public StadiumScene, public StadiumScreen, public StadiumHaunting {
public:
    static inline Instance<StadiumManager_Script> instance;

    static constexpr int STADIUM_STANDARD = 0, STADIUM_BIG = 1, STADIUM_GHOSTLY = 2, STADIUM_MINI = 3, STADIUM_COOL = 4;
    static constexpr int NUANSA_WARM_DAY = 0, NUANSA_MALAM = 1, NUANSA_HOT_DAY = 2;
    static inline const std::string arrNuansaLabel[] = {"Warm Day", "Dark Night", "Hot Day"};
    static inline const std::string arrLapanganLabel[] = {"Default [Vertical]", "Horizontal", "Cross Diagonal"};

    // ---- the stored choice (StadiumManager_Choice.cpp)
    static inline const std::string TABLE_PILIHAN_STADIUM = "TABLE_PILIHAN_STADIUM_",
                                    TABLE_PILIHAN_NUANSA = "TABLE_PILIHAN_NUANSA_",
                                    TABLE_PILIHAN_LAPANGAN = "TABLE_PILIHAN_LAPANGAN_",
                                    TABLE_PILIHAN_VISIBILITY = "TABLE_PILIHAN_VISIBILITY_",
                                    TABLE_PURCHASE_STADIUM = "TABLE_PURCHASE_STADIUM",
                                    TABLE_BLOOM_EFFECT = "BLOOM_EFFECTS_", TABLE_BALIHO_EFFECT = "BALIHO_EFFECTS_";
    int GetPilihanStadium() const;   ///< weak machines have model 4 until the player chooses
    int GetPilihanNuansa() const;
    int LightByDay() const;   ///< the one before the night
    int GetPilihanLapangan() const;
    bool GetPilihanVisibility() const;   ///< of the crowd
    void SavePilihanStadium(int no);
    void SavePilihanNuansa(int no);
    void SavePilihanLapangan(int no);
    void SavePilihanVisibility(bool visible);
    std::optional<std::vector<int>> GetPurchaseStadium() const;   ///< the models bought, in that order
    void SavePurchaseStadium(int no);
    bool IsStadium_UnlockByRewards(int no) const { return mapStadiumUnlockViaRewards.contains(no); }

    // ---- on the scene (StadiumManager_Apply.cpp)
    void ApplyStadium();   ///< all of the stored choice, with badges and colours of the two teams
    void LoadStadium(int no);
    void LoadPenonton(bool visible, int no);
    void LoadNuansa(int no);
    void LoadLapangan(int no);   ///< in the colours of selectedNuansa: load the mood first
    void SelectNuansa(int no);
    void RestoreStadium();    ///< undoes LoadStadiumMini
    void LoadStadiumMini();   ///< model 3 for the moment; the choice stays
    void EnableStadiumAktif(bool val);
    void HidePenontonAll();
    void ShowPenontonSelected();
    bool IsSmallestShown() const;

    // ---- its screen (StadiumManager_Screen.cpp)
    void Klik_Open();
    void Klik_Open_On_StartUp();   ///< once, after an opening; closing it leads on to the panel before the match
    void Klik_Open_Pilihan_Stadium(), Klik_Close_Pilihan_Stadium();   ///< the list of models
    void Klik_Pilih_Stadium(int no, bool lockedByDays, int day, std::string_view label);
    void Klik_Pilih_Penonton(), Klik_Pilih_Nuansa(), Klik_Pilih_Lapangan();
    void Klik_Purchase_Stadium(), Klik_UnlockStadium_ViaRewards(), Klik_UnlockStadium_ViaRewards_Success();
    void Klik_Preview(), Klik_Preview_Stop();
    void Klik_ApplyWarning_Show(), Klik_ApplyWarning_Yes(), Klik_ApplyWarning_No();
    void Klik_Apply(), Klik_Cancel();

    // ---- the spooks of model 2 (StadiumManager_Figures.cpp)
    void Start_Placement(bool full);   ///< at the ball's end; full: all of them anew
    void Stop_Placement();
    void StopPlacement_OnPreview();
    void onUpdate() override;

    // ---- glow and large boards of model 4 (StadiumManager_Baliho.cpp)
    static inline const std::string FILE_BALIHO_KIRI = "stadium_baliho_kiri_custom.png",
                                    FILE_BALIHO_KANAN = "stadium_baliho_kanan_custom.png";
    void Klik_Bloom_Effect(), Klik_Baliho_Effect();
    void ForceBloomOn();
    void ForceBloomOff();
    void ApplyBaliho();
    void SaveBalihoKiri(const Bitmap& image);   ///< the player's own picture, from the picture chooser
    void SaveBalihoKanan(const Bitmap& image);
    void Klik_Upload_Baliho_Kiri();
    void Klik_Upload_Baliho_Kanan();
    void Klik_DeleteBalihoKiri();
    void Klik_DeleteBalihoKanan();
    void ShowBaliho();
    void HideBaliho();   ///< stores nothing

    // ---- lighter figures for weak machines (StadiumManager_Skins.cpp)
    void Test_SkinLite();
    void Test_SkinNormal();
    void Test_SkinUniform(int tone);   ///< 1: all have one skin; 2: two skins in turn
    void Klik_Test_Shader();

    std::set<int> mapStadiumUnlockViaRewards;                            ///< opened by a video, until the game ends
    int selectedStadium = 0, selectedNuansa = 0, selectedLapangan = 0;   ///< being edited, or on the scene
    bool selectedPenontonVisible = true;
    bool bloomAktif = true, balihoAktif = true;
    Ref<StadiumItem_Script> stadiumAktif;   ///< the model that was created
    std::string stadiume;                   ///< its template
    int noPrev = -1;                        ///< the model loaded before
    int shaderTypeTest = 0;
    std::string balihoKiriCustomTexture, balihoKananCustomTexture;   ///< files of the player's own pictures, or none

private:
    void ColourTheCrowd();   // ApplyStadium, step by step
    void ApplyStoredBloom();
    void HangUpBadges();
    void ShowFigures();

    void InitNamaStadium();   // the screen
    void ShowStadiumChoice(), ShowCrowdChoice(), ShowMoodChoice(), ShowPatternChoice();
    void OfferStadium(int no, int day, std::string_view label);
    void CloseScreen();
    bool IsBought(int no) const;
    bool IsApplyCharged() const;

    void PlaceForPreview();   // the spooks
    void PlaceDancersAndRunners(bool ourEnd);
    Baby_Script& BringOutGiant(const Object& point, Baby_Script::AnimationType action);
    void DisableFigures();

    static bool IsOptimised();   // the match is shown in its plainest form
    void DestroyStadium();
    void Apply_Bloom_Effect();
    void Apply_Baliho_Effect();
    void SaveBaliho(const std::string& file, const Bitmap& image);
    void DeleteBaliho(const std::string& file);
    bool StoredBloom() const;
};
