#include "community/profiles/ProfileManager_Script.hpp"

#include <utility>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/machine.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

constexpr float kRetry_s = 35;
constexpr int kLargestFromGallery = 1024;   // pixels

void ProfileManager_Script::onStart() {
    DisableForm();
    if (infoVersion) infoVersion->text(Machine::version);
    isCreateProfileSuccessful = false;
    GenerateAvatarArr();
    // Escape taps these, too.
    if (formProfile) formProfile->find<Button>("close")->onTap(this, [this] { Klik_Close(); });
    if (uploadWindow) uploadWindow->find<Button>("close")->onTap(this, [this] { Klik_Upload_Cancel(); });
}

void ProfileManager_Script::onUpdate() {
    RetryNowAndThen(Clock::realDelta);                                     // 1
    OpenPicker();                                                          // 2 to 4
    if (std::exchange(isProcessingRemoteAkun, false)) TakeOverAccount();   // 5
    if (std::exchange(isUpdateRemoteProfileSuccess, false)) {              // 6
        Klik_ExistingUsernameForm_Close();
        Hide();
    }
    if (std::exchange(isCreateProfileSuccessful, false)) WelcomeHome();                    // 7
    if (std::exchange(isInsertProfileInfoToRemote, false)) UpdateProfileWithEmailInfo();   // 8
}

/// In a match the time goes on: the try comes on the first frame after it.
void ProfileManager_Script::RetryNowAndThen(float dt_s) {
    if (!isMustRetrySaveToServer) return;
    isMustRetrySaveToServerDelay += dt_s;
    const auto* match = InGameState_Script::instance.get();
    if (isMustRetrySaveToServerDelay <= kRetry_s || (match && match->OnGameMode)) return;
    RetrySaveToServer();
    isMustRetrySaveToServerDelay = 0;
    isMustRetrySaveToServer = GlobalClass::instance->getMustRetrySaveToServer() == GlobalClass::MUST_RETRY_KEEP_TRYING;
}

void ProfileManager_Script::OpenPicker() {
    if (std::exchange(isPickCamera, false)) {
        HideAvatar();
        PickCamera(-1);
    }
    if (std::exchange(isPickGalery, false)) {
        HideAvatar();
        PickImage(kLargestFromGallery);
    }
    if (std::exchange(isUseAvatarTemp, false)) {
        formPicked->hide();
        ShowAvatar();
    }
}

void ProfileManager_Script::WelcomeHome() {
    auto* shell = AppManager_Script::instance.get();
    if (!shell) return;
    shell->isNicknameAndHashIdReady = true;
    shell->subHome = AppManager_Script::SHOW_HOME_MATCH;
    Hide();
    AudioManager_Script::instance->PlayAudioMenu_Asynced();
}

// ---- what the store knows -------------------------------------------------------------------------------------------

int ProfileManager_Script::GetInfoUploadPictureDone() const {
    return store().getDataInt(TABLE_INFO_UPDATE_PROFILE_DAY2, 0);
}
void ProfileManager_Script::SetInfoUploadPictureDone() { store().saveDataInt(TABLE_INFO_UPDATE_PROFILE_DAY2, 1); }
int ProfileManager_Script::GetInfoButtonProfileShowDone() const {
    return store().getDataInt(TABLE_OPEN_PROFILE_BTN_DONE, 0);
}
void ProfileManager_Script::SetInfoButtonProfileShowDone() { store().saveDataInt(TABLE_OPEN_PROFILE_BTN_DONE, 1); }
int ProfileManager_Script::GetUseAvatar() const { return store().getDataInt(TABLE_USE_AVATAR, 0); }
void ProfileManager_Script::SetUseAvatar(int value) { store().saveDataInt(TABLE_USE_AVATAR, value); }
std::optional<std::string> ProfileManager_Script::GetUseAvatarName() const {
    return store().getData(TABLE_USE_AVATAR_NAME);
}
void ProfileManager_Script::SetUseAvatarName(std::string_view file) { store().saveData(TABLE_USE_AVATAR_NAME, file); }

// ---- for the scene --------------------------------------------------------------------------------------------------

static auto profileExposed = [] {
    using Profile = ProfileManager_Script;
    Exposed<Profile> exposed("ProfileManager_Script");
#define PART(name) exposed.field(#name, &Profile::name)
    PART(formProfile);
    PART(labelJudul);
    PART(labelNickname);
    PART(labelGender);
    PART(labelCity);
    PART(labelID);
    PART(labelVersion);
    PART(infoVersion);
    PART(BtnEdit);
    PART(BtnSave);
    PART(BtnUpload);
    PART(BtnReclaim);
    PART(inputNicknameWrap);
    PART(inputGenderWrap);
    PART(inputAsalWrap);
    PART(textNickname);
    PART(textGender);
    PART(textAsal);
    PART(textHashId);
    PART(inputNickname);
    PART(inputAsal);
    PART(formDdlGender);
    PART(textGenderInfo);
    PART(pilihanGenderMaleTxt);
    PART(pilihanGenderFemaleTxt);
    PART(popupBahasa);
    PART(popupBahasaAktif);
    PART(pilihanBahasaTxt);
    PART(infoBahasaUsed_Text);
    PART(popupWarningImageUpload);
    PART(popupWarningImageUploadText);
    PART(uploadWindow);
    PART(UploadImageMenu);
    PART(UploadImageBody);
    PART(formUploadViaGallery);
    PART(cameraButton);
    PART(formPicked);
    PART(popupAvatar);
    PART(originalImage);
    PART(avatarImage);
    PART(avatarGrid);
    PART(avatarTemplate);
    PART(ovalSelectionInput);
    PART(autoZoomInput);
    PART(minAspectRatioInput);
    PART(maxAspectRatioInput);
    PART(profileImage);
    PART(homeProfileImage);
    PART(cardProfileImage);
    PART(homeAsalText);
    PART(validateExistingUsernameWindow);
    PART(existingUsernameInputText);
    PART(existingHashIdInputText);
    PART(validateExistingUserMessageText);
    // for tests and developers
    PART(isMustRetrySaveToServer);
    PART(zoomLevel);
    PART(orientation);
#undef PART
#define TAP(name) exposed.handler(#name, &Profile::name)
    TAP(Show);
    TAP(Klik_Edit);
    TAP(Klik_Save);
    TAP(Klik_Back);
    TAP(Klik_Show_Ddl_Gender);
    TAP(Klik_Hide_Ddl_Gender);
    TAP(Klik_Select_Ddl_Gender);
    TAP(Klik_PopupBahasa_Open);
    TAP(Klik_Popup_Bahasa_Pilih);
    TAP(Klik_ExistingUsernameForm_Open);
    TAP(Klik_ValidateAndUseExisting);
    TAP(Klik_Upload);
    TAP(Klik_Upload_From_Camera);
    TAP(Klik_Upload_From_Gallery);
    TAP(Klik_Upload_From_Avatar);
    TAP(Upload_ZoomIn);
    TAP(Upload_ZoomOut);
    TAP(Klik_Rotate);
    TAP(Klik_Rotate_Prev);
    TAP(Klik_Crop);
    TAP(ShowAvatar_Next);
    TAP(ShowAvatar_Prev);
    TAP(ShowAvatar_At);
#undef TAP
    return exposed;
}();
