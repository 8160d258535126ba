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
      public ProfileTheme,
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
    void Klik_NicknameDone();         ///< Enter goes on to the city, or saves
    void Klik_Close(), Klik_Back();   ///< both keep a player without a nickname here
    void Klik_Show_Ddl_Gender(), Klik_Hide_Ddl_Gender();
    void Klik_Select_Ddl_Gender(int pilihan);
    void Klik_PopupBahasa_Open(), Klik_PopupBahasa_Close();
    void Klik_Popup_Bahasa_Pilih(int index);
    /// Small letters, and nothing that a reader does not see.
    static std::string AsNickname(std::string_view typed);
    /// A nickname as it stands in the database, where some signs have a meaning of their own.
    static std::optional<std::string> CleansingNickname(std::optional<std::string_view> nickname);

    // ---- registration (ProfileManager_Registration.cpp)
    void ValidateAndSave(std::string_view nickname);
    void RetrySaveToServer();
    void Klik_ExistingUsernameForm_Open(), Klik_ExistingUsernameForm_Close();
    void Klik_ValidateAndUseExisting();
    void ValidateAndUseExisting(std::string_view nickname);
    void UpdateProfile_LastLogin();
    static bool IsModeratorsName(std::string_view nickname);
    static Path ModeratorsRight();   ///< where a 1 allows this install such a name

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
    void OfferFaces();
    void Klik_Face(int position);
    void ApplyFromAvatar();
    static std::string getAvatarFileName(int index);   ///< in the fixed order: 0 stands in for missing pictures
    static constexpr const char* profileImageDefault = "profileImageDefault";   ///< for pictures that cannot be loaded

    int GetInfoUploadPictureDone() const;   ///< 1 once the player's own picture has been uploaded
    void SetInfoUploadPictureDone();
    void ForgetPhoto();                         ///< an avatar has been chosen after it
    int GetInfoButtonProfileShowDone() const;   ///< 1 once the player knows the way to his picture
    void SetInfoButtonProfileShowDone();
    int GetUseAvatar() const;   ///< 1: a built-in one in place of a photo
    void SetUseAvatar(int value);
    std::optional<std::string> GetUseAvatarName() const;   ///< the built-in avatar that was chosen
    void SetUseAvatarName(std::string_view file);

    // ---- cloud save (ProfileManager_CloudSave.cpp). Nothing is written before a sign-in has read the record.
    void SaveProfileWithEmailInfo();     ///< after a sign-in: restores from the record, or writes it
    void UpdateProfileWithEmailInfo();   ///< all of it; the others write one part
    void UpdateProfileWithEmailInfo_CoinDKK(), UpdateProfileWithEmailInfo_CbmAndBonus();
    void UpdateProfileWithEmailInfo_Bahasa(), UpdateProfileWithEmailInfo_Jagoan();
    void UpdateProfileWithEmailInfo_LastLogin(), UpdateProfileWithEmailInfo_Token(std::string_view token);
    void UpdateProfileWithEmailInfo_SuperPoin();
    void UpdateProfileWithEmailInfo_FacebookShare(), UpdateProfileWithEmailInfo_Instagram();

    // ---- the player's own pictures for the home screen (ProfileManager_Theme.cpp)
    void Klik_CustomTheme_Show(), Klik_CustomTheme_Hide(), Klik_CustomTheme_Apply();
    void Klik_CustomTheme_Success_ViaRewards();   ///< the video has been watched
    void Klik_CustomTheme_UploadBackground(), Klik_CustomTheme_UploadFrame(), Klik_CustomTheme_UploadLogo();
    void SaveThemeBg(const Bitmap& texture) { SaveThemePicture(FILE_THEME_BG, texture); }
    void SaveThemeFrame(const Bitmap& texture) { SaveThemePicture(FILE_THEME_FRAME, texture); }
    void SaveThemeLogo(const Bitmap& texture) { SaveThemePicture(FILE_THEME_LOGO, texture); }
    void Klik_CustomTheme_DeleteThemeBg() { DeleteThemePicture(FILE_THEME_BG); }
    void Klik_CustomTheme_DeleteThemeFrame() { DeleteThemePicture(FILE_THEME_FRAME); }
    void Klik_CustomTheme_DeleteThemeLogo() { DeleteThemePicture(FILE_THEME_LOGO); }
    void Klik_Toggle_CustomTheme_Bg(), Klik_Toggle_CustomTheme_Frame(), Klik_Toggle_CustomTheme_Logo();
    void LoadCustomTheme(), ApplyCustomTheme_OnPopupMenu(), ApplyVisibilityButtonEnable();
    void ApplyCustomTheme_OnReal();   ///< to the home screen
    void ApplyLogoCustom();           ///< the own logo on the team's card, or the team's again
    static PicturePtr ReadParticleTexture(std::string_view file);   ///< none when there is no such file

    void onWake() override { object().keep = true; }
    void onStart() override;
    void onUpdate() override;

private:
    // Steps of the frame (ProfileManager_Script.cpp)
    void RetryNowAndThen(float dt_s);
    void OpenPicker();
    void TakeOverAccount();
    void WelcomeHome();

    /// What a save is about. It is taken from the form at once: the player may close that while the backend answers.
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

    static Path IndexEntry(const std::string& nickname);
    Path Account() const;
    void Write(const Value::Map& accountFields);
    std::map<Path, Value> Records(const std::string& nickname, const Value::Map& accountFields) const;
    static Value::Map AccountFields(const Entry& entry);
    Routine RegisterInTime(Entry entry);
    Routine Register(Entry entry);
    void RegisterLater(const Entry& entry);
    void LetWrite(bool yes);   // nickname and city
    Routine Retry();
    static void FreeFormerNicknames();
    Routine TakeBack(std::string nickname, std::string typedId);
    Routine UpdateFromRemoteAkun();
    void TakePictureOf(const Value& akun);

    Routine JoinCloudSave();
    void WriteCloudSave(), ShowRestoredProfile();

    void SaveThemePicture(std::string_view file, const Bitmap& texture);
    void DeleteThemePicture(std::string_view file);
    void ThemeSwitchFlipped();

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

    Run saving, registering, retrying, takingBack, picking, loadingPhoto, joiningCloud;
    Value account;          // the one that the player is taking back
    int avatarBefore = 0;   // while the upload window is open: what cancelling it brings back
    bool avatarModeBefore = false;
};
