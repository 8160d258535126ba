#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "backend/server/path.hpp"
#include "backend/server/value.hpp"
#include "community/profiles/ProfileManager_Fields.hpp"
#include "engine/core.hpp"

/// The player's profile: its form, the unique nickname behind it, the picture, and the copy in the cloud.
class ProfileManager_Script
    : public Component,
      public ProfileKeys,
      public ProfileForm,
      public ProfilePicture,
      public ProfileRequests {
public:
    static inline Instance<ProfileManager_Script> instance;

    // ---- the form (ProfileManager_Form.cpp)
    void Show();   ///< to look at
    void Edit();   ///< to fill in or change
    void Hide();   ///< back to the home screen
    void EnableForm(), DisableForm();
    void LoadProfile();
    void UpdateUI_Localization();
    void CopyTextToInputField(), CopyInputToTextField();
    void Klik_Edit() { EnableForm(); }
    void Klik_Save();
    void Klik_Close(), Klik_Back();   ///< both keep a player without a nickname here
    void Klik_Show_Ddl_Gender(), Klik_Hide_Ddl_Gender();
    void Klik_Select_Ddl_Gender(int pilihan);
    void Klik_PopupBahasa_Open(), Klik_PopupBahasa_Close();
    void Klik_Popup_Bahasa_Pilih(int index);
    /// A nickname as it stands in the database, where some signs have a meaning of their own.
    static std::optional<std::string> CleansingNickname(std::optional<std::string_view> nickname);

    // ---- registration (ProfileManager_Registration.cpp)
    void ValidateAndSave(std::string_view nickname);
    void RetrySaveToServer();
    void Klik_ExistingUsernameForm_Open(), Klik_ExistingUsernameForm_Close();
    void Klik_ValidateAndUseExisting();
    void ValidateAndUseExisting(std::string_view nickname);
    void UpdateProfile_LastLogin();

    // ---- picture (ProfileManager_Picture.cpp, ProfileManager_Avatars.cpp)
    void ShowOnHome();   ///< city and picture
    void Klik_Upload(), Klik_Upload_Cancel();
    void Klik_Upload_From_Camera(), Klik_Upload_From_Gallery(), Klik_Upload_From_Avatar();
    void PickCamera(int maxSize), PickImage(int maxSize);   ///< pixels of the longer side; -1: as it comes
    void Upload_ZoomIn(), Upload_ZoomOut();
    void Klik_Rotate(), Klik_Rotate_Prev();   ///< to the right, to the left
    void Klik_Crop(), Crop();
    static Bitmap Klik_Rotate_Test(const Bitmap& texture);   ///< for developers: a turned copy
    void Klik_Delta_Test();   ///< and the view grown by what the picture is larger than the window
    void ShowAvatar(), HideAvatar(), ShowAvatar_Next(), ShowAvatar_Prev();
    void ShowAvatar_At(int position);
    void ApplyFromAvatar();
    static std::string getAvatarFileName(int index);   ///< in the fixed order: 0 stands in for missing pictures
    static constexpr const char* profileImageDefault = "profileImageDefault";   ///< for pictures that cannot be loaded

    int GetInfoUploadPictureDone() const;   ///< 1 once the player's own picture has been uploaded
    void SetInfoUploadPictureDone();
    int GetInfoButtonProfileShowDone() const;   ///< 1 once the player knows the way to his picture
    void SetInfoButtonProfileShowDone();
    int GetUseAvatar() const;   ///< 1: a built-in one in place of a photo
    void SetUseAvatar(int value);
    std::optional<std::string> GetUseAvatarName() const;   ///< the built-in avatar that was chosen
    void SetUseAvatarName(std::string_view file);

    // ---- cloud save: each writes its part, when the player has an e-mail
    void UpdateProfileWithEmailInfo() {}
    void UpdateProfileWithEmailInfo_CoinDKK() {}
    void UpdateProfileWithEmailInfo_Bahasa() {}
    void UpdateProfileWithEmailInfo_LastLogin() {}
    void UpdateProfileWithEmailInfo_Token(std::string_view /*token*/) {}
    void UpdateProfileWithEmailInfo_Jagoan() {}
    void SaveProfileWithEmailInfo() {}
    void UpdateProfileWithEmailInfo_SuperPoin() {}
    void UpdateProfileWithEmailInfo_CbmAndBonus() {}

    // ---- the player's own pictures for the home screen
    void SaveThemeBg(const Bitmap& texture);
    void SaveThemeFrame(const Bitmap& texture);
    void SaveThemeLogo(const Bitmap& texture);
    void ApplyCustomTheme_OnReal() {}
    void ApplyLogoCustom() {}
    Ref<Object> popupCustomTheme;
    void Klik_CustomTheme_Show();
    void Klik_CustomTheme_Success_ViaRewards() {}

    void onWake() override { object().keep = true; }
    void onStart() override;
    void onUpdate() override;

private:
    // Steps of the frame (ProfileManager_Script.cpp)
    void RetryNowAndThen(float dt_s);
    void OpenPicker();
    void TakeOverAccount();
    void WelcomeHome();

    /// What a save is about. It is taken from the form at once: the player may go on typing while the backend answers.
    struct Entry {
        std::string nickname, city;
        int gender = -1;
        std::string avatar;   // empty: a photo
    };
    Entry Typed(std::string nickname) const;
    void Keep(const Entry& entry);
    bool HasNickname() const;
    bool HasPicture() const;
    void AskForPicture();
    void SaveChanges(const Entry& entry);
    void ChangesSaved();

    Path Account() const;
    void Write(const Value::Map& accountFields);
    std::map<Path, Value> Records(const std::string& nickname, const Value::Map& accountFields) const;
    static Value::Map AccountFields(const Entry& entry);
    Routine Register(Entry entry);
    void RegisterLater(const Entry& entry);
    Routine Retry();
    Routine TakeBack(std::string nickname, std::string typedId);
    Routine UpdateFromRemoteAkun();

    void ShowPicture(const PicturePtr& picture);
    void ShowChosenAvatar();
    bool ShowLocalPhoto();
    Routine LoadProfileImageAsync();
    Routine TakePhoto(int maxSize);
    Routine Load(std::string path, int maxSize);
    void ShowPicked(Bitmap picture);
    void LayPicked();
    Bitmap Seen() const;
    void Execute_CropDone(Bitmap cut);
    Routine Execute_SaveImage(Bitmap cut);
    Routine DeletePPAsync();
    void UpdateProfileWithNewPicture();
    std::string Folder() const;
    void GenerateAvatarArr();
    std::string AvatarOnShow() const;

    Run saving, retrying, takingBack, picking, loadingPhoto;
    Value account;          // the one that the player is taking back
    int avatarBefore = 0;   // while the upload window is open: what cancelling it brings back
    bool avatarModeBefore = false;
};
