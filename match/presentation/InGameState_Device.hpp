#pragma once
#include <string>
#include <vector>

#include "engine/core.hpp"

class InputField;
class Lens;
class Text;

/// Fields of the match controller: events for the statistics that wait for the next match.
struct MatchAnalytics {
    static inline std::vector<std::string> listFirebaseLog;
    float timeToCheckFirebaseLog = 0;   ///< s since the queue was last emptied
};

/// Fields of the match controller: how fast the machine is, and what is left out on a weak one.
struct MatchDevice {
    float deltaTime = 0;   ///< s a picture takes, smoothed
    float timeSinceLastPicture = 0;
    float timeToPrint = 0;                        ///< s since the rate was last worked out
    int m_frameCounter = 0;                       ///< pictures in this interval
    float m_timeCounter = 0, m_refreshTime = 1;   ///< s of it so far; its length
    float m_lastFramerate = 0;                    ///< of the interval before
    float fpsRecent = 0;                          ///< whole pictures a second: what rules read
    bool CountPictures();                         ///< true when an interval is full
    bool IsOnTestLowFps = false;                  ///< lets the machine count as weak
    bool isDisplayFpsDebug = false;
    int numOfFpsKlik = 0;   ///< taps on the hidden button

    static constexpr int OPTIMIZATION_MODE_AUTO = 1, OPTIMIZATION_MODE_MANUAL = 2;   ///< manual: the user has answered
    int OptimizationMode = OPTIMIZATION_MODE_AUTO;
    bool OptimizationNeedModeActive = false;   ///< he wants the plain stadium
    bool isOpenOptimizationWindow = false;
    TimeHold optimizationHold;
    bool validateTuneUpDone = false;                       ///< the machine has been judged in this match
    bool EnableStadiumDll_Val = true;                      ///< the stadium has all its detail
    bool PAGAR_ENABLED = false;                            ///< the plain stadium is a fence, not the small model
    bool ENABLE_SWITCH_OPTIMIZE_ON_STATE_CHANGE = false;   ///< the detail comes back whenever play rests
    Ref<Object> stadiumPagarParent, stadiumPagarCurrent;   ///< the fence, once it has been built
    Ref<Object> optimize_Eksterior, optimize_StadiumBanner, optimize_Ads;   ///< buildings, banners, boards
    Ref<Object> popupOptimizationOnGame;
    Ref<Text> popupOptimizationOnGame_MemSize, popupOptimizationOnGame_MemSize_Comment, popupOptimizationOnGame_FPS,
        popupOptimizationOnGame_FPS_Comment, popupOptimizationOnGame_Info;
    Ref<Text> fpsText, fpsText2, fpsDebugText;

    // The hidden panel has a switch for each thing that can be left out.
    Ref<Object> popupOptimize;
    bool isOnOptimize = false;   ///< it is open
    bool optimizeIklanVal = true, optimizeEksteriorVal = true, optimizeStadiumBannerVal = true,
         optimizeStadiumVal = true, optimizePlayerSkinVal = true, optimizePlayerColorVal = true,
         optimizePlayerLogicVal = true, optimizePlayerVisibilityVal = true;
    Ref<Lens> cameraOptimize;
    Ref<Text> popupOptimizeFpsText, optimize_IklanText, opmize_EksteriorText, opmize_StadiumBannerText,
        opmize_StadiumText, opmize_StadiumDestroyText, opmize_PlayerSkinText, opmize_PlayerColorText,
        opmize_PlayerLogicText, opmize_PlayerVisibilityText, inputFieldClipFarText;
    Ref<InputField> inputFieldClipFar_InputField;
};
