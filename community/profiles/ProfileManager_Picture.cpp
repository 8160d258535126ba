/*
 * Lets the player take, edit, cut and upload a profile photo, and loads it again later. A picture
 * from the webcam or from a file arrives in ShowPicked, is turned and zoomed, and goes through
 * Crop to Execute_CropDone, which shows it at once and starts the upload. The working picture
 * stays in picked without its border; Seen applies orientation and zoomLevel afresh for both
 * preview and cropper. profileSprite is shared state: ForgetPhoto empties it, and an upload still
 * under way then drops its result.
 */
#include <algorithm>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/picker/ImageCropper.hpp"
#include "backend/picker/PictureDialog.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/webcam.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/BonusManager_Script.hpp"

// At 1 the picture fills its frame; anything smaller puts a border round it, and at 0.2 each side
// of the frame is five times the picture's.
constexpr float kLargestZoom = 1, kSmallestZoom = 0.2f, kZoomStep = 0.1f;
constexpr float kView = 348;          // units of the picked picture's longer side
// Applies to webcam photos when the caller gives a negative size.
constexpr int kLargestPhoto = 4096;   // pixels a side of what is worked on
constexpr int kLargestUploaded = 1024, kUploadQuality = 15;
constexpr int kShownOnBoards = 100;
constexpr float kUntilOriginalGoes_s = 15;
constexpr uint32_t kBorder = 0xfffff5e4;   // cream, as the window

// ---- what is shown --------------------------------------------------------------------------------------------------

void ProfileManager_Script::ShowPicture(const PicturePtr& picture) {
    // With no picture, what is on show stays. Each image is tested as well, since it may not be
    // set.
    if (!picture) return;
    for (const auto& image : {profileImage, homeProfileImage, cardProfileImage})
        if (image) image->picture(picture);
}

/// The picture that was chosen last: an avatar forgets the photo before it.
void ProfileManager_Script::ShowOnHome() {
    if (homeAsalText) homeAsalText->text(store().getProfileAsal().value_or(""));
    indexGender = store().getProfileGender();
    namaAvatar = store().getProfileAvatar().value_or("");
    // The order decides which picture wins: a finished upload, then the avatar, then a photo still
    // in memory, and last the stored upload flag.
    if (GetInfoUploadPictureDone() == 1) loadingPhoto.restart(LoadProfileImageAsync());
    else if (GetUseAvatar() == 1)
        ShowPicture(StorageManager_Script::instance->GetImageSpriteFromLocal(GetUseAvatarName().value_or("")));
    else if (profileSprite) ShowPicture(profileSprite);
    else if (store().getDataInt(TABLE_PROFILE_UPLOAD, 0) == 1) loadingPhoto.restart(LoadProfileImageAsync());
}

std::string ProfileManager_Script::Folder() const {
    // Has no slash at its end; callers add it together with the file name.
    return text(GlobalClass::FOLDER_PROFILE, store().getHashAplikasi());
}

bool ProfileManager_Script::ShowLocalPhoto() {
    const auto photo = StorageManager_Script::instance->GetImageSpriteFromLocal(
        text(Folder(), "/", GlobalClass::FILE_PHOTO_PROFILE_THUMB_100));
    // Also fills profileSprite, which ShowOnHome reuses. If no local photo is found, the earlier
    // sprite stays.
    if (photo) ShowPicture(profileSprite = photo);
    return photo != nullptr;
}

/// The copy on this computer shows at once; the cloud is asked when the start has quietened down.
Routine ProfileManager_Script::LoadProfileImageAsync() {
    if (ShowLocalPhoto()) co_return;
    co_await RealSeconds(7.4f);
    const std::string location = text(Folder(), "/", GlobalClass::FILE_PHOTO_PROFILE_THUMB_100);
    // The download goes to the name that LocalName gives for this location, and its cache entry is
    // noted afterwards. ShowLocalPhoto at the end then reads the photo the same way as at the
    // start.
    const auto loaded =
        co_await backend.download(location, text(Folders::files(), "/", StorageManager_Script::LocalName(location)));
    // A failed download is only logged; the picture on show stays as it is.
    if (!loaded.ok()) co_return logLine("The profile photo was not loaded: ", loaded.problem);
    StorageManager_Script::instance->SaveCacheNew_MetaAja(location);
    ShowLocalPhoto();
}

// ---- the upload window ----------------------------------------------------------------------------------------------

void ProfileManager_Script::Klik_Upload() {
    // Kept for Klik_Upload_Cancel, because openBody changes the mode as soon as a source is
    // opened.
    avatarBefore = selectedIndexAvatar;
    avatarModeBefore = isOnAvatarMode;
    popupWarningImageUpload->hide();
    UploadImageMenu->show();
    UploadImageBody->hide();
    auto* bonus = BonusManager_Script::instance.get();
    // The same rule as for BtnUpload in Show: even with the gallery switched off, it opens from
    // the second bonus day until an upload is done.
    const bool fromSecondDay = Settingan::getGalleryAfterDay2Enabled() == 1 && GetInfoUploadPictureDone() != 1 &&
                               bonus && bonus->GetDayNumOfBonus() > 1;
    formUploadViaGallery->show(Settingan::getGalleryEnabled() == 1 || fromSecondDay);
    cameraButton->interactable(Webcam::exists());
    uploadWindow->open();
}

/// Who has only looked at avatars keeps the picture of before.
void ProfileManager_Script::Klik_Upload_Cancel() {
    selectedIndexAvatar = avatarBefore;
    isOnAvatarMode = avatarModeBefore;
    uploadWindow->close();
}

static void openBody(ProfilePicture& picture, bool avatars) {
    picture.UploadImageMenu->hide();
    picture.UploadImageBody->show();
    // Klik_Crop reads this later to decide between applying an avatar and cutting the picked
    // photo.
    picture.isOnAvatarMode = avatars;
}
// This and the gallery click only raise a flag; the picking itself is done by PickCamera and
// PickImage.
void ProfileManager_Script::Klik_Upload_From_Camera() { isPickCamera = true; }
void ProfileManager_Script::Klik_Upload_From_Gallery() { isPickGalery = true; }
void ProfileManager_Script::Klik_Upload_From_Avatar() {
    openBody(*this, true);
    isUseAvatarTemp = true;
}

void ProfileManager_Script::PickCamera(int maxSize) {
    if (!picking.running()) picking.restart(TakePhoto(maxSize));   // the camera is busy
}

Routine ProfileManager_Script::TakePhoto(int maxSize) {
    // Taking the photo runs on a worker, so the interface goes on meanwhile. The window may be
    // closed by the time this resumes, which ShowPicked checks.
    Bitmap photo = co_await onWorker(Webcam::photo);
    if (photo) ShowPicked(shrunk(photo, maxSize < 0 ? kLargestPhoto : maxSize));
    else SplashManager_Script::instance->Show(Bahasa::Translate("UI_NO_PHOTO"), 3);
}

void ProfileManager_Script::PickImage(int maxSize) {
    PictureDialog::instance->Open([this, maxSize](const std::string& path) {
        // An empty path means that no file was chosen, and a load already running is then left
        // alone.
        if (!path.empty()) picking.restart(Load(path, maxSize));
    });
}

Routine ProfileManager_Script::Load(std::string path, int maxSize) {
    // The path is taken by value and copied into the lambda, as the caller's string may be gone
    // before the worker reads it.
    Bitmap picture = co_await onWorker([path, maxSize] { return shrunk(readImage(path), maxSize); });
    if (picture) ShowPicked(std::move(picture));
    else SplashManager_Script::instance->Show(Bahasa::Translate("UI_NO_PHOTO"), 3);
}

// ---- the picked picture: turned, with a border, cut -----------------------------------------------------------------

void ProfileManager_Script::ShowPicked(Bitmap picture) {
    if (!uploadWindow->active()) return;   // cancelled while the camera was at work
    openBody(*this, false);
    picked = std::move(picture);
    // A new picture starts upright and without a border, whatever was done to the one before.
    orientation = 0;
    zoomLevel = kLargestZoom;
    formPicked->show();
    LayPicked();
}

/// As the player sees it.
Bitmap ProfileManager_Script::Seen() const {
    Bitmap seen = picked;
    // Going back a quarter is done as three quarters forward: orientation 90 gives 270 / 90 = 3
    // turns and 270 gives 1, while 0 gives 4 % 4 = 0.
    for (int turns = (360 - orientation) / 90 % 4; turns > 0; --turns) seen = turned(seen);
    // The frame grows while the picture keeps its pixels: at zoomLevel 0.5, 800 by 600 gets a
    // frame of 1600 by 1200.
    const auto withBorder = [&](int side) { return int(float(side) / zoomLevel); };
    return zoomLevel < kLargestZoom ? bordered(seen, withBorder(seen.width), withBorder(seen.height), kBorder) : seen;
}

void ProfileManager_Script::LayPicked() {
    // Only the preview is made smaller, to two pixels per unit; Crop calls Seen itself and works
    // at full size.
    const Bitmap seen = shrunk(Seen(), int(kView) * 2);
    wRecentTexture = float(picked.width);
    hRecentTexture = float(picked.height);
    // Scales the longer side to 348 units and keeps the proportions: 696 by 522 pixels gives a
    // unit of 0.5 and a widget of 348 by 261.
    const float unit = kView / float(std::max(seen.width, seen.height));
    originalImage->set("w", text(float(seen.width) * unit));
    originalImage->set("h", text(float(seen.height) * unit));
    originalImage->picture(pictureOf(seen));
}

void ProfileManager_Script::Upload_ZoomIn() {
    // The limits here and in Upload_ZoomOut also keep zoomLevel above zero, as Seen divides by it.
    zoomLevel = std::min(zoomLevel + kZoomStep, kLargestZoom);
    LayPicked();
}
void ProfileManager_Script::Upload_ZoomOut() {
    zoomLevel = std::max(zoomLevel - kZoomStep, kSmallestZoom);
    LayPicked();
}
void ProfileManager_Script::Klik_Rotate() {
    // Turns the stored pixels themselves, whereas Klik_Rotate_Prev only counts in orientation and
    // leaves the turning to Seen. Both can be mixed, as quarter turns simply add up.
    picked = turned(picked);
    LayPicked();
}
void ProfileManager_Script::Klik_Rotate_Prev() {
    orientation = (orientation + 90) % 360;
    LayPicked();
}

Bitmap ProfileManager_Script::Klik_Rotate_Test(const Bitmap& texture) { return turned(texture); }

void ProfileManager_Script::Klik_Delta_Test() {
    if (wRecentTexture < 10) wRecentTexture = float(picked.width), hRecentTexture = float(picked.height);
    deltaX = wRecentTexture - Ui::size().x;
    deltaY = hRecentTexture - Ui::size().y;
    // Measured once before either side is set, so the new width cannot affect the height. Screen
    // lengths are divided by the scale to get units, and a negative sum ends at 0.
    const Corners shown = originalImage->cornersOnScreen();
    originalImage->set("w", text(std::max(0.f, distance(shown.topLeft, shown.topRight) + deltaX) / Ui::scale()));
    originalImage->set("h", text(std::max(0.f, distance(shown.topLeft, shown.bottomLeft) + deltaY) / Ui::scale()));
}

void ProfileManager_Script::Klik_Crop() {
    if (isOnAvatarMode) ApplyFromAvatar();
    else if (picked) Crop();
}

void ProfileManager_Script::Crop() {
    ImageCropper& cropper = *ImageCropper::instance;
    // A second click must not open the cropper again over the one in use.
    if (cropper.IsOpen()) return;
    const auto settings =
        ImageCropper::Settings::From(*ovalSelectionInput, *autoZoomInput, *minAspectRatioInput, *maxAspectRatioInput);
    cropper.Show(Seen(), settings, [this](const Bitmap&, const Bitmap& cut) {
        // Without a cut nothing changes and the upload window stays open for another try.
        if (cut) Execute_CropDone(shrunk(cut, kLargestUploaded));
    });
}

void ProfileManager_Script::Execute_CropDone(Bitmap cut) {
    for (uint32_t& pixel : cut.pixels)
        if (pixel >> 24 == 0) pixel = kBorder;   // round an oval: photos are never transparent
    profileImageValidated = true;
    // Has to be set before the upload starts, because Execute_SaveImage takes an empty
    // profileSprite to mean that the photo was given up. The cut is moved away only after its last
    // use here.
    ShowPicture(profileSprite = pictureOf(cut));
    uploadWindow->close();
    start(Execute_SaveImage(std::move(cut)));
}

/// Only what has arrived counts as uploaded: else the player is asked again at the next start.
Routine ProfileManager_Script::Execute_SaveImage(Bitmap cut) {
    const std::string folder = Folder(), small = text(folder, "/", GlobalClass::FILE_PHOTO_PROFILE_THUMB_100);
    // The lambda works on a copy, since the cut is needed again after the upload for the local
    // pictures.
    const std::string bytes = co_await onWorker([cut] { return jpegBytes(cut, kUploadQuality); });
    const auto uploaded = co_await backend.upload(text(folder, "/", GlobalClass::FILE_PHOTO_PROFILE), bytes);
    // Checked before the result, so a photo given up meanwhile leaves no flags behind, and the
    // uploaded original is removed again.
    if (!profileSprite) {   // an avatar has been chosen since
        start(DeletePPAsync());
        co_return;
    }
    if (!uploaded.ok()) {
        logLine("The profile photo was not uploaded: ", uploaded.problem);
        SplashManager_Script::instance->Show(Bahasa::Translate("UI_PHOTO_NOT_SENT"), 4);
        // HasPicture no longer counts this photo, so a new player without another picture is asked
        // for one.
        profileImageValidated = false;
        co_return;
    }
    // In place of an earlier one, and sharper than the cloud's; boards keep a copy of their own.
    StorageManager_Script::SaveOwnPicture(small, cut);
    const std::string onBoards = text(folder, "/", GlobalClass::FILE_PHOTO_PROFILE_THUMB_50);
    StorageManager_Script::SaveOwnPicture(StorageManager_Script::CacheName(onBoards), shrunk(cut, kShownOnBoards));
    // The path and both marks are written only after a successful upload; a failure above returns
    // before reaching them.
    store().setProfileFoto(small);
    store().saveDataInt(TABLE_PROFILE_UPLOAD, 1);
    SetInfoUploadPictureDone();
    store().SetAllowedToUpdate();
    UpdateProfileWithNewPicture();
    start(DeletePPAsync());
}

void ProfileManager_Script::ForgetPhoto() {
    for (const std::string_view key : {TABLE_PROFILE_UPLOAD, TABLE_INFO_UPDATE_PROFILE_DAY2})
        store().saveDataInt(key, 0);
    store().setProfileFoto("");
    profileImageValidated = false;
    // Tells an upload still under way to drop its result. Ending loadingPhoto below likewise stops
    // a late download from putting the old photo back on show. Files already on disk are not
    // removed here.
    profileSprite = nullptr;
    loadingPhoto.end();
}

Routine ProfileManager_Script::DeletePPAsync() {
    co_await RealSeconds(kUntilOriginalGoes_s);   // the backend has made its small copies
    FirebaseManagement::instance->DeleteFile(Folder(), GlobalClass::FILE_PHOTO_PROFILE);
}

// Changes this one field, so the avatar's name stays in the account. Write does nothing if there
// is no account reference yet.
void ProfileManager_Script::UpdateProfileWithNewPicture() { Write({{"useAvatar", false}}); }
