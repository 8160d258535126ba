#pragma once
#include <string>
#include <vector>

#include "engine/core.hpp"

class Bloom;
class Caption;
class Figure;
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
    Ref<Object> babyParentAll;                              ///< all small figures beside the pitch, of model 2 only
    std::vector<Ref<Object>> babyArr;                       ///< each of them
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
