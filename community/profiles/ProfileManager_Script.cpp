/*
 * Drives the profile once per frame. Work that ends outside the frame leaves a flag behind, and
 * onUpdate turns that flag into a step on the form, the picker, the home screen or the cloud copy.
 * Apart from the retry flag, which stays up between tries, a flag is cleared in the same
 * expression that reads it, so one request gives one step. The rest wraps single values of the
 * store in getters and setters, and lists the members that the scene may fill or call.
 */
#include "community/profiles/ProfileManager_Script.hpp"

#include <utility>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/machine.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

// The wait between two tries to save to the server. The comparison lets exactly 35 pass as too
// early, so the try needs a little more.
constexpr float kRetry_s = 35;
constexpr int kLargestFromGallery = 1024;   // pixels

// Brings the form to a known state before the first frame: fields locked, avatar list built, close
// buttons connected. The labels and windows may be unset, which is why they are tested first.
void ProfileManager_Script::onStart() {
    DisableForm();
    if (infoVersion) infoVersion->text(Machine::version);
    // onUpdate would take a raised flag for a finished registration and leave the form through
    // WelcomeHome.
    isCreateProfileSuccessful = false;
    GenerateAvatarArr();
    // Escape taps these, too.
    if (formProfile) formProfile->find<Button>("close")->onTap(this, [this] { Klik_Close(); });
    // The window itself may be unset, but one that is set must contain a Button named "close".
    // This tap goes to the cancelling handler, which has to bring back the avatar choice from
    // before the upload.
    if (uploadWindow) uploadWindow->find<Button>("close")->onTap(this, [this] { Klik_Upload_Cancel(); });
}

// The order decides when a follow-up runs: a flag raised by one step is seen in the same frame if
// its test stands further down, otherwise in the next one.
void ProfileManager_Script::onUpdate() {
    RetryNowAndThen(Clock::realDelta);
    OpenPicker();
    if (std::exchange(isProcessingRemoteAkun, false)) TakeOverAccount();
    // The window for an existing username lies over the form, so both are closed once the account
    // has been taken over.
    if (std::exchange(isUpdateRemoteProfileSuccess, false)) {
        Klik_ExistingUsernameForm_Close();
        Hide();
    }
    if (std::exchange(isCreateProfileSuccessful, false)) WelcomeHome();
    // Tested after WelcomeHome, so when both flags are up in one frame the player is back on the
    // home screen before the whole record is written.
    if (std::exchange(isInsertProfileInfoToRemote, false)) UpdateProfileWithEmailInfo();
}

/// In a match the time goes on: the try comes on the first frame after it.
void ProfileManager_Script::RetryNowAndThen(float dt_s) {
    if (!isMustRetrySaveToServer) return;
    // Time adds up only while a retry is due. At 20 s nothing happens; at 36 s the try is made,
    // unless a match is being played, and then the sum just keeps growing.
    isMustRetrySaveToServerDelay += dt_s;
    const auto* match = InGameState_Script::instance.get();
    if (isMustRetrySaveToServerDelay <= kRetry_s || (match && match->OnGameMode)) return;
    RetrySaveToServer();
    isMustRetrySaveToServerDelay = 0;
    // The answer is read anew after the try. Any value other than MUST_RETRY_KEEP_TRYING stops the
    // rounds, and since the delay is already 0, a later request starts with a full wait.
    isMustRetrySaveToServer = GlobalClass::instance->getMustRetrySaveToServer() == GlobalClass::MUST_RETRY_KEEP_TRYING;
}

// Opens what the upload window asked for. The avatar popup is hidden before either picker starts.
// Each flag goes down before its calls, so one that is raised again during them is kept for the
// next frame.
void ProfileManager_Script::OpenPicker() {
    if (std::exchange(isPickCamera, false)) {
        HideAvatar();
        // -1 leaves the camera picture at its own size, while the gallery below is limited to
        // kLargestFromGallery on the longer side.
        PickCamera(-1);
    }
    if (std::exchange(isPickGalery, false)) {
        HideAvatar();
        PickImage(kLargestFromGallery);
    }
    if (std::exchange(isUseAvatarTemp, false)) {
        // The picked photo and the avatars are alternatives, so the one is hidden before the other
        // is shown.
        formPicked->hide();
        ShowAvatar();
    }
}

void ProfileManager_Script::WelcomeHome() {
    // Without the shell there is no home screen to go to, and the form stays as it is.
    auto* shell = AppManager_Script::instance.get();
    if (!shell) return;
    // The shell is told that nickname and id exist, and which part of home to show, before Hide
    // returns there.
    shell->isNicknameAndHashIdReady = true;
    shell->subHome = AppManager_Script::SHOW_HOME_MATCH;
    Hide();
    AudioManager_Script::instance->PlayAudioMenu_Asynced();
}

// ---- what the store knows -------------------------------------------------------------------------------------------

int ProfileManager_Script::GetInfoUploadPictureDone() const {
    // A missing key reads as 0, which means not done yet. The setter below writes nothing but 1,
    // so repeated calls change nothing.
    return store().getDataInt(TABLE_INFO_UPDATE_PROFILE_DAY2, 0);
}
void ProfileManager_Script::SetInfoUploadPictureDone() { store().saveDataInt(TABLE_INFO_UPDATE_PROFILE_DAY2, 1); }
int ProfileManager_Script::GetInfoButtonProfileShowDone() const {
    return store().getDataInt(TABLE_OPEN_PROFILE_BTN_DONE, 0);
}
void ProfileManager_Script::SetInfoButtonProfileShowDone() { store().saveDataInt(TABLE_OPEN_PROFILE_BTN_DONE, 1); }
// A fresh store gives 0, a photo in place of a built-in avatar. The file name is kept under a key
// of its own, so setting one does not touch the other: callers must keep the pair in step.
int ProfileManager_Script::GetUseAvatar() const { return store().getDataInt(TABLE_USE_AVATAR, 0); }
void ProfileManager_Script::SetUseAvatar(int value) { store().saveDataInt(TABLE_USE_AVATAR, value); }
std::optional<std::string> ProfileManager_Script::GetUseAvatarName() const {
    return store().getData(TABLE_USE_AVATAR_NAME);
}
void ProfileManager_Script::SetUseAvatarName(std::string_view file) { store().saveData(TABLE_USE_AVATAR_NAME, file); }

// ---- for the scene --------------------------------------------------------------------------------------------------

static auto profileExposed = [] {
    using Profile = ProfileManager_Script;
    // The lambda is called on the spot, so the list is built once during static initialisation and
    // lives as long as the program. The members of the custom theme are registered under the same
    // class name by an object of their own.
    Exposed<Profile> exposed("ProfileManager_Script");
    exposed.FIELD(formProfile);
    exposed.FIELD(labelJudul);
    exposed.FIELD(labelNickname);
    exposed.FIELD(labelGender);
    exposed.FIELD(labelCity);
    exposed.FIELD(labelID);
    exposed.FIELD(labelVersion);
    exposed.FIELD(infoVersion);
    exposed.FIELD(BtnEdit);
    exposed.FIELD(BtnSave);
    exposed.FIELD(BtnUpload);
    exposed.FIELD(BtnReclaim);
    exposed.FIELD(inputNicknameWrap);
    exposed.FIELD(inputGenderWrap);
    exposed.FIELD(inputAsalWrap);
    exposed.FIELD(textNickname);
    exposed.FIELD(textGender);
    exposed.FIELD(textAsal);
    exposed.FIELD(requiredMarks);
    exposed.FIELD(textHashId);
    exposed.FIELD(inputNickname);
    exposed.FIELD(inputAsal);
    exposed.FIELD(formDdlGender);
    exposed.FIELD(textGenderInfo);
    exposed.FIELD(pilihanGenderMaleTxt);
    exposed.FIELD(pilihanGenderFemaleTxt);
    exposed.FIELD(popupBahasa);
    exposed.FIELD(infoBahasaUsed_Text);
    exposed.FIELD(popupWarningImageUpload);
    exposed.FIELD(popupWarningImageUploadText);
    exposed.FIELD(uploadWindow);
    exposed.FIELD(UploadImageMenu);
    exposed.FIELD(UploadImageBody);
    exposed.FIELD(formUploadViaGallery);
    exposed.FIELD(cameraButton);
    exposed.FIELD(formPicked);
    exposed.FIELD(popupAvatar);
    exposed.FIELD(originalImage);
    exposed.FIELD(avatarImage);
    exposed.FIELD(avatarGrid);
    exposed.FIELD(avatarTemplate);
    exposed.FIELD(faceTemplate);
    exposed.FIELD(faces);
    exposed.FIELD(ovalSelectionInput);
    exposed.FIELD(autoZoomInput);
    exposed.FIELD(minAspectRatioInput);
    exposed.FIELD(maxAspectRatioInput);
    exposed.FIELD(profileImage);
    exposed.FIELD(homeProfileImage);
    exposed.FIELD(cardProfileImage);
    exposed.FIELD(homeAsalText);
    exposed.FIELD(validateExistingUsernameWindow);
    exposed.FIELD(existingUsernameInputText);
    exposed.FIELD(existingHashIdInputText);
    exposed.FIELD(validateExistingUserMessageText);
    // for tests and developers
    exposed.FIELD(isMustRetrySaveToServer);
    exposed.FIELD(zoomLevel);
    exposed.FIELD(orientation);
    exposed.HANDLER(Show);
    exposed.HANDLER(Klik_Edit);
    exposed.HANDLER(Klik_Save);
    exposed.HANDLER(Klik_NicknameDone);
    exposed.HANDLER(Klik_Back);
    exposed.HANDLER(Klik_Show_Ddl_Gender);
    exposed.HANDLER(Klik_Hide_Ddl_Gender);
    exposed.HANDLER(Klik_Select_Ddl_Gender);
    exposed.HANDLER(Klik_PopupBahasa_Open);
    exposed.HANDLER(Klik_Popup_Bahasa_Pilih);
    exposed.HANDLER(Klik_ExistingUsernameForm_Open);
    exposed.HANDLER(Klik_ValidateAndUseExisting);
    exposed.HANDLER(Klik_Upload);
    exposed.HANDLER(Klik_Upload_From_Camera);
    exposed.HANDLER(Klik_Upload_From_Gallery);
    exposed.HANDLER(Klik_Upload_From_Avatar);
    exposed.HANDLER(Upload_ZoomIn);
    exposed.HANDLER(Upload_ZoomOut);
    exposed.HANDLER(Klik_Rotate);
    exposed.HANDLER(Klik_Rotate_Prev);
    exposed.HANDLER(Klik_Crop);
    exposed.HANDLER(ShowAvatar_Next);
    exposed.HANDLER(ShowAvatar_Prev);
    exposed.HANDLER(ShowAvatar_At);
    exposed.HANDLER(Klik_Face);
    return exposed;
}();
