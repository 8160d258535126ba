#pragma once
#include "engine/core.hpp"

/// Videos that are watched for a reward, and the one place where each is paid.
class RewardManager_Script : public Component {
public:
    static inline Instance<RewardManager_Script> instance;
    static constexpr int PENGALI_OPORTUNITY = 2;   ///< times the attempts of a level, with the double opportunity

    void Klik_Watch_VideoAds_ForAdditionalTime() {}
    void Klik_Watch_VideoAds_ForPaketBanana() {}   ///< curled shots
    void Klik_Watch_VideoAds_ForAutoMovement() {}
    void Klik_Watch_VideoAds_ForGameDuration() {}
    void Klik_Watch_VideoAds_ForOpportunity() {}
    void Klik_Watch_VideoAds_Challenge() {}   ///< coins
    void Klik_Finished_Video_Ads() {}         ///< pays what the last one was watched for
    void Klik_PopupBonusOrReward_Show(int /*coins*/) {}
};
