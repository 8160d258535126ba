#pragma once
#include <string>
#include <vector>

#include "cosmetics/Baby_Script.hpp"
#include "engine/core.hpp"

class Bloom;
class Caption;
class Figure;
class OptionalSimple_Script;
class SkyLook;
class Surface;
class Widget;

/// Fields of the stadium manager: what of the match scene it switches, paints and lights. The scene file fills them.
struct StadiumScene {
    Ref<Object> stadiumParent;   ///< the chosen model is put under it
    Ref<Object> stadiumUtama;    ///< model 1, standing ready when preloading is on
    bool ENABLE_PRELOAD_STADIUM = false;

    Ref<Object> stadiumCircular_Penonton, stadiumMewah_Penonton, stadiumTavrin_Penonton, stadiumOlmeck_Penonton,
        stadiumDusenka_Penonton;   ///< the people of models 0 to 4

    Ref<Object> nuansaSiang, nuansaMalam, nuansaSiangHot;   ///< light of moods 0 to 2
    Ref<SkyLook> matSkyboxSiang, matSkyboxMalam;
    Ref<Surface> sombrasMat;   ///< the soft shade under bodies, with its two pictures:
    std::string sombrasNormal = "shade deep", sombrasLight = "shade light";
    std::string shaderSiang = "sunlit", shaderMalam = "floodlit";   ///< of all skins and kits

    std::vector<Ref<Figure>> smrArr;   ///< the players: ours from 0, the opponent's from 10
    std::vector<Ref<Object>> arrLapanganOptionsWarmDay, arrLapanganOptionsNight,
        arrLapanganOptions;                                 ///< three mowing patterns each
    Ref<Surface> matStadionLogoKiri, matStadionLogoKanan;   ///< the two teams' badges
    Ref<Bloom> bloomEffects;                                ///< of model 4 only

    // Model 4 has two large boards with pictures of the player's own.
    Ref<Surface> stadiumBalihoKiri, stadiumBalihoKanan;
    Ref<Widget> balihoKiriOnMenu, balihoKananOnMenu;   ///< the same in the stadium's screen
    std::string balihoKiriCustomTextureDefault = "boards/baliho-kiri.svg",
                balihoKananCustomTextureDefault = "boards/baliho-kanan.svg";
    Ref<Object> popupBalihoOnMenu_Kiri, popupBalihoOnMenu_Kanan, popupBalihoOnLapangan;
    Ref<Widget> popupStadiumRomantisBloomEffect, popupStadiumRomantisBalihoEffect, popupStadiumRomantisBloomEffect_Text,
        popupStadiumRomantisBalihoEffect_Text;   ///< switches of the stadium's screen

    std::vector<Ref<Caption>> stadiumNamaArr;   ///< what the raised letters in the stadium say
    Ref<Object> posisiKameraOnStadiumPreview;
    Ref<Widget> placeholderSelectedLapanganText, shaderTypeTestText;
};

/// Fields of the stadium manager: its screen.
struct StadiumScreen {
    Ref<Object> popupStadiumCustom, popupFormStadium;   ///< all of it; its form
    Ref<Object> popupPilihanStadium;                    ///< the list of models
    std::vector<Ref<OptionalSimple_Script>> arrStadiumOptions;
    Ref<Object> popupWarningMessage;   ///< offers a locked model
    Ref<Widget> pupupWarningMessageText, pupupWarningMessageViaRewardsText, hargaStadiumText;
    Ref<Object> popupApplyWarning;   ///< asks before the charge
    Ref<Widget> textHargaWarningApply, frameBayarOnApply, textHargaApply;
    Ref<Widget> windowPilihanFieldGrass;   ///< chooses the mowing pattern
    Ref<Object> btnPreviewStop;
    Ref<Widget> placeholderSelectedStadium, placeholderSelectedStadiumText, placeholderSelectedNuansaText,
        placeholderSelectedVisibilityText;
    std::vector<Ref<Widget>> arrNuansaOptions;   ///< a mark for each mood
    bool ENABLE_SEWA_PRICE_ON_APPLY = false;     ///< applying a model that was not bought costs coins

    int HARGA_STADIUM = 10000, HARGA_APPLY = 250;   ///< coins to buy one, to apply one; the settings replace them
    int selectedStadiumForPurchase = 1;             ///< the locked model that was tapped last
    std::string selectedStadiumForPurchaseLabel = "STADIUM";
    bool isShowPilihanStadium = false;
    bool openOnStartUp = false;         ///< the start of a match has opened it
    bool coversTrainingPanel = false;   ///< the panel before a match has made way for it
    Pose cameraBefore;                  ///< the main camera goes back there
    float viewBefore_deg = 0;
};

/// Fields of the stadium manager: the spooks of model 2.
struct StadiumHaunting {
    Ref<Object> babyParentAll;
    Ref<Baby_Script> babySmall, babySmall_2;
    Ref<Baby_Script> babyBig, babyBig_Visible;                      ///< one is out at a time
    std::vector<Ref<Baby_Script>> babySmall_Dancer, babyTinyArr;    ///< two dancers with a runner between; two runners
    std::vector<Ref<Object>> posisiBabyOnKita, posisiBabyOnLawan;   ///< three points at each goal
    std::vector<Ref<Object>> posisiBabySmallestOnKita, posisiBabySmallestOnLawan, posisiBabyTinyArr;   ///< four each

    bool placementState = false;    ///< some have come out since the last stop
    bool placementOnKita = false;   ///< last at the user's end
    int placementCounterOnKita = 0, placementCounterOnLawan = 0;
    Baby_Script::AnimationType placementAnimationType = Baby_Script::IDDLE_STANDING;   ///< chosen last,
    size_t placementPosisiOnGawang = 0;                                                ///< and the point
    bool isTimeToPlacement = false;                                                    ///< all are to come out anew
    bool possibleReplacementBaby = false;                                              ///< one has left during play
    int isOnPreviewStep = 0;   ///< 1: those of this preview are out
};
