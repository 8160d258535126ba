#pragma once
#include <string>
#include <vector>

#include "engine/base/bitmap.hpp"
#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class Button;
class Image;
class InputField;
class Popup;
class Toggle;
class Widget;

/// Keys of the store that only the profile writes.
struct ProfileKeys {
    static constexpr size_t LONGEST_NICKNAME = 15;                                 ///< letters, as a reader counts them
    static constexpr const char *TABLE_INFO_UPDATE_PROFILE_DAY2 = "TBL_PICDONE",   ///< 1: a photo lies in the cloud
        *TABLE_OPEN_PROFILE_BTN_DONE = "TBL_PHBTNDONE",      ///< 1: the player has seen his profile
            *TABLE_PROFILE_UPLOAD = "_UPL_",                 ///< 1: there is a photo to load
                *TABLE_USE_AVATAR = "USE_AVT",               ///< 1: a built-in avatar was chosen
                    *TABLE_USE_AVATAR_NAME = "USE_AVT_NM";   ///< its file
};

/// The form: read, or written by a new player and whoever edits.
struct ProfileForm {
    int indexGender = -1;     ///< -1 not chosen, 0 male, else female
    std::string namaAvatar;   ///< the stored avatar, as of the last look
    Ref<Popup> formProfile;
    Ref<Widget> labelJudul, labelNickname, labelGender, labelCity, labelID, labelVersion, infoVersion;
    Ref<Button> BtnEdit, BtnSave, BtnUpload;
    Ref<Widget> BtnReclaim;   ///< for players who have had a nickname on another install
    Ref<Widget> inputNicknameWrap, inputGenderWrap, inputAsalWrap;   ///< what edits, in place of the texts below
    Ref<Widget> textNickname, textGender, textAsal;
    std::vector<Ref<Widget>> requiredMarks;   ///< of what has to be filled in
    Ref<Widget> textHashId;
    Ref<InputField> inputNickname, inputAsal;
    Ref<Widget> formDdlGender, textGenderInfo, pilihanGenderMaleTxt, pilihanGenderFemaleTxt;
    Ref<Popup> popupBahasa;
    Ref<Widget> infoBahasaUsed_Text;
    Ref<Widget> popupWarningImageUpload, popupWarningImageUploadText;
};

/// The player's picture: a photo of his own or one of the avatars that come with the game.
struct ProfilePicture {
    struct AvatarItem {
        std::string filename;
        int index = 0;   ///< in the fixed order
    };
    std::vector<AvatarItem> listAvatar;   ///< shuffled anew in each run
    int selectedIndexAvatar = 0;          ///< in that list
    bool isOnAvatarMode = false;          ///< the picture is an avatar
    bool profileImageValidated = false;   ///< a photo was taken since the game started
    PicturePtr profileSprite;             ///< that photo, or the one from the cloud

    Ref<Popup> uploadWindow;
    Ref<Widget> UploadImageMenu, UploadImageBody, formUploadViaGallery;
    Ref<Button> cameraButton;
    Ref<Widget> formPicked, popupAvatar;   ///< the two sides of the body: a picked picture, the avatars
    Ref<Image> originalImage, avatarImage;
    Ref<Widget> avatarGrid;
    Ref<Button> avatarTemplate, faceTemplate;
    Ref<Widget> faces;   ///< beside the form of a new player: some avatars, one tap away
    Ref<Toggle> ovalSelectionInput, autoZoomInput;
    Ref<InputField> minAspectRatioInput, maxAspectRatioInput;
    Ref<Image> profileImage, homeProfileImage, cardProfileImage;
    Ref<Widget> homeAsalText;

    Bitmap picked;                                  ///< as it came, turned by Klik_Rotate
    float wRecentTexture = 0, hRecentTexture = 0;   ///< its size in pixels
    float deltaX = 0, deltaY = 0;                   ///< by which it is larger than the window
    float zoomLevel = 1;                            ///< 0.2 to 1: smaller ones get a border
    int orientation = 0;                            ///< degrees to the left
};

/// Three pictures of the player's own for the home screen: background, frame and logo.
struct ProfileTheme {
    /// JPEG inside, whatever the names say.
    static constexpr const char *FILE_THEME_BG = "theme_bg_custom.png", *FILE_THEME_FRAME = "theme_frame_custom.png",
                                *FILE_THEME_LOGO = "theme_logo_custom.png";
    PicturePtr themeBgCustomSprite, themeFrameCustomSprite, themeLogoCustomSprite;         ///< none without a file
    bool showHideCustomBg = true, showHideCustomFrame = true, showHideCustomLogo = true;   ///< their switches
    bool customThemeActivated = false;             ///< applied in this run: the switches can be seen
    bool customThemeActivatedViaRewards = false;   ///< its video has been watched in this run

    Ref<Object> popupCustomTheme;
    Ref<Widget> themeOffer, themeEditor;                                           ///< before the video, and after it
    Ref<Widget> themeBgOnMenu, themeFrameOnMenu, themeLogoOnMenu;                  ///< previews
    Ref<Widget> btnCustomBgAktif, btnCustomFrameAktif, btnCustomLogoAktif;         ///< a switch that is on
    Ref<Widget> btnCustomBgInAktif, btnCustomFrameInAktif, btnCustomLogoInAktif;   ///< and one that is off
    Ref<Widget> stadiumThemeBg;                                                    ///< behind the home screen
};

/// What backend work leaves for the next frame.
struct ProfileRequests {
    bool isMustRetrySaveToServer = false;     ///< a profile made without a connection waits to be sent
    float isMustRetrySaveToServerDelay = 0;   ///< s since the last try
    bool isCreateProfileSuccessful = false;
    bool isInsertProfileInfoToRemote = false;
    bool isProcessingRemoteAkun = false;   ///< the player has proved that an account is his
    bool isUpdateRemoteProfileSuccess = false;
    bool isPickCamera = false, isPickGalery = false, isUseAvatarTemp = false;

    Ref<Popup> validateExistingUsernameWindow;
    Ref<InputField> existingUsernameInputText, existingHashIdInputText;
    Ref<Widget> validateExistingUserMessageText;
};
