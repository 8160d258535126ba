#pragma once
#include <vector>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class Placard;
class Widget;

/// Fields of the match controller: the 28 boards round the pitch. The first row stands still and slides in turns, in
/// steps of 0.1 that come every 0.05 s.
struct AdvertBoards {
    std::vector<Ref<Placard>> iklan1Arr;                        ///< faces of the row that moves
    std::vector<Ref<Object>> iklan2Arr, iklan3Arr, iklan4Arr;   ///< faces of the others

    float timeToDrawIklan = 0;                                         ///< place in the cycle of standing and moving
    float timeToUpdateIklanStatic = 0;                                 ///< until the boards are put straight again
    float timeToUpdateIklanDynamic = 0;                                ///< until the next move
    float timeToDynamicIklan = 0;                                      ///< until the choreography begins anew
    float timeToMove = 0;                                              ///< place in the choreography
    bool isOnDynamic = false, isOnStatic = false;                      ///< which phase drew last
    Vec2 uvAnimateRateIklan1{0.5f, 0}, uvAnimateRateIklan2{0, 0.1f};   ///< sideways; up and down
    Vec2 uvOffsetIklan1, uvOffsetIklan2;
};

/// Fields of the match controller: the sponsors' strip.
struct AdvertDisplays {
    bool templateBannerDisplayed = false;
    int iklanDisplayedIterasiPrev = -1;
    Ref<Object> templateBanner, templateBannerContent, templateBannerMixedHolder, templateBannerImageHolder,
        templateBannerTextHolder;
    Ref<Widget> templateBannerMixedGambar, templateBannerMixedPesan, templateBannerImage, templateBannerText;
};
