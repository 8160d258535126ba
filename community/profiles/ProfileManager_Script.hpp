#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/core.hpp"

struct Bitmap;

/// The player's profile, here and in the cloud.
class ProfileManager_Script : public Component {
public:
    static inline Instance<ProfileManager_Script> instance;

    // Each writes its part of the cloud save, when the player has an e-mail.
    void UpdateProfileWithEmailInfo_CoinDKK() {}
    void UpdateProfileWithEmailInfo_Bahasa() {}
    void UpdateProfileWithEmailInfo_LastLogin() {}
    void UpdateProfileWithEmailInfo_Token(std::string_view /*token*/) {}
    void UpdateProfileWithEmailInfo_Jagoan() {}
    void SaveProfileWithEmailInfo() {}
    void UpdateProfileWithEmailInfo_SuperPoin() {}
    void UpdateProfile_LastLogin() {}
    bool isMustRetrySaveToServer = false;

    int GetUseAvatar() const;                              ///< 1: a built-in one in place of a photo
    int GetInfoButtonProfileShowDone() const;              ///< 1 once the player knows the way to his picture
    std::optional<std::string> GetUseAvatarName() const;   ///< the built-in avatar that was chosen
    int GetInfoUploadPictureDone() const;                  ///< 1 once the player's own picture has been uploaded

    // The player's own pictures for the home screen.
    void SaveThemeBg(const Bitmap& texture);
    void SaveThemeFrame(const Bitmap& texture);
    void SaveThemeLogo(const Bitmap& texture);

    void ShowOnHome() {}            ///< city and picture
    void ApplyCustomTheme_OnReal() {}
    void ApplyLogoCustom() {}
    Ref<Object> popupCustomTheme;
    void Klik_CustomTheme_Show();

    void Show() {}   ///< opens the profile to look at
    void Edit() {}   ///< and to change
};
