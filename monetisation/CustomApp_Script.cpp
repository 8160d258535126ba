/*
 * Read fills the static accounts of the advert networks from the preferences, and
 * ReplaceAdmobUnits can then overwrite five of them, so it has to run after Read, which would undo
 * its work.
 */
#include "monetisation/CustomApp_Script.hpp"

#include "core/Utiliti.hpp"
#include "engine/device/preferences.hpp"

void CustomApp_Script::Read() {
// The # makes the member's own name the key of the preference, so renaming a member also changes
// where its value is looked up.
#define ACCOUNT_TEXT(name, standard) name = Preferences::get(#name, standard)
#define ACCOUNT_NUMBER(name, standard) name = Preferences::getInt(#name, standard)
    ACCOUNT_TEXT(ADMOB_APPID_Android, "ca-app-pub-0000000000000000~0000000000");
    ACCOUNT_TEXT(bannerStandard, "ca-app-pub-0000000000000000/0000000001");
    ACCOUNT_TEXT(bannerSmart, "ca-app-pub-0000000000000000/0000000002");
    ACCOUNT_TEXT(bannerSquare, "ca-app-pub-0000000000000000/0000000003");
    ACCOUNT_TEXT(interstitialKey, "ca-app-pub-0000000000000000/0000000004");
    ACCOUNT_TEXT(rewardKey, "ca-app-pub-0000000000000000/0000000005");
    ACCOUNT_TEXT(VIDORA_APPID_Android, "0000001");
    ACCOUNT_TEXT(inMobiAccount, "");
    ACCOUNT_TEXT(placementIdBanner_Android, "0000000000001");
    ACCOUNT_TEXT(placementIdInterstitial_Android, "0000000000002");
    ACCOUNT_TEXT(placementIdRewards_Android, "0000000000003");
    ACCOUNT_NUMBER(publisherId, 1000000000);
    ACCOUNT_NUMBER(spaceBannerId, 100000001);
    ACCOUNT_NUMBER(spaceBannerSquareId, 100000002);
    ACCOUNT_NUMBER(spaceInterstitialId, 100000003);
    ACCOUNT_TEXT(APP_NEXT_SDK_KEY, "");
    ACCOUNT_TEXT(MaxSdkKey, "");
    ACCOUNT_TEXT(InterstitialAdUnitId, "0000000000000001");
    ACCOUNT_TEXT(RewardedAdUnitId, "0000000000000002");
    ACCOUNT_TEXT(RewardedInterstitialAdUnitId, "0000000000000003");
    ACCOUNT_TEXT(BannerAdUnitId, "0000000000000004");
    ACCOUNT_TEXT(MRecAdUnitId, "0000000000000005");
#undef ACCOUNT_TEXT
#undef ACCOUNT_NUMBER
}

void CustomApp_Script::ReplaceAdmobUnits(const std::string& content) {
    // The parts of content must come in this order: standard, smart and square banner, then
    // interstitial and reward.
    std::string* const units[] = {&bannerStandard, &bannerSmart, &bannerSquare, &interstitialKey, &rewardKey};
    const auto parts = Utiliti::split(content, "3RR3");
    // Checked before the first write, so the units are never half replaced.
    if (parts.size() != std::size(units)) return;
    // A part holds only what follows the prefix: "12/34" becomes "ca-app-pub-12/34".
    for (size_t i = 0; i < parts.size(); ++i) *units[i] = "ca-app-pub-" + parts[i];
}
