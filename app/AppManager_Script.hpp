#pragma once
#include <string>
#include <string_view>

#include "engine/core.hpp"

/// The shell: start-up, home screen, the way into matches and back.
class AppManager_Script : public Component {
public:
    static inline Instance<AppManager_Script> instance;
    static inline bool isIpAddressExist = false;   ///< the country is known, or the game has given up asking

    void UpdatePreProgress(std::string_view message) { progress = message; }   ///< beside the bar of the loading screen
    void UpdatePreProgressDetail(std::string_view message) { progressDetail = message; }   ///< the line under it
    std::string progress, progressDetail;

    void Klik_Choose_Game(int /*gameId*/) {}          ///< opens a competition or challenge
    void GetStateMustReloading() {}                   ///< competitions that were asked for before they had loaded
    void SaveStateMustReloading(int /*gameId*/) {}
    bool CheckCbmDone() const { return true; }        ///< the challenge before each match
    std::string CbmGetLastBonus() const { return {}; }
    void ChallengeBeforeMatchShow() {}

    void onStart() override;
    void onUpdate() override;

    Ref<Object> stadiumBasic;         ///< what all stadiums share; on during matches, off in menus
    int openingStep = -1;             ///< -1 loading or done, 0 the language is being chosen, 1 it is chosen
    bool openingStepBahasa = false;   ///< the language chooser is to open in the next frame
    bool isPlayOffline = false;
    static bool PlaysOffline() { return instance && instance->isPlayOffline; }
    bool isFrameRateTest = false;     ///< matches run at the rate below, whatever the machine
    int isFrameRateTestValue = 17;

private:
    Routine StartAsync();
};
