/*
 * Lets the player put pictures of their own on the stands, and shows them in a menu and in the
 * stadium. Each stand has two files: the one on show and a copy under an "origin_" name that
 * outlives a delete. ReadOwnPictures looks both up again after every save or delete and ends in
 * ApplyUI, which refreshes the menu and then the stands. A preview changes the camera mode, and
 * WatchPreview waits for its end to bring the editor back.
 */
#include <filesystem>

#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/picker/ImagePickerManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/TransparentScreenshotRecorder.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/picture_files.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/widgets.hpp"
#include "match/presentation/CameraManager_Script.hpp"

using Supporters = KoreoManager_Script;

static auto koreoExposed =
    Exposed<Supporters>("KoreoManager_Script")
        .FIELD(koreoOnStadium)
        .FIELD(koreoLogo)
        .FIELD(popupKoreoCustom)
        .FIELD(popupPreview)
        .FIELD(arrTab)
        .FIELD(arrContent)
        .FIELD(logoOnMenu)
        .FIELD(deleteButtons)
        .FIELD(isAnimateLogo)
        .FIELD(koreoAnimateStep)
        .HANDLER(Klik_Close)
        .HANDLER(Klik_Simpan)
        .HANDLER(Klik_Tab)
        .HANDLER(Klik_Preview)
        .HANDLER(Klik_Preview_Stop)
        .HANDLER(Klik_Upload_Depan)
        .HANDLER(Klik_Upload_Belakang)
        .HANDLER(Klik_Upload_Kiri)
        .HANDLER(Klik_Upload_Kanan)
        .HANDLER(Klik_DeleteLogoDepan)
        .HANDLER(Klik_DeleteLogoBelakang)
        .HANDLER(Klik_DeleteLogoKiri)
        .HANDLER(Klik_DeleteLogoKanan);

namespace {
constexpr float kKoreoStart_s = 2, kKoreoReload_s = 3.5f, kKoreoCameraAtLeast_s = 5, kUnusedPictureStrength = 0.4f;
constexpr Vec2 kKoreoPreviewRate{0, -0.1f};
constexpr int kKoreoPicture_px = 700;

std::string OriginName(const char* file) { return text("origin_", file); }
}   // namespace

// ---- reading the player's own pictures

void Supporters::onStart() { start(StartAsync()); }

Routine Supporters::StartAsync() {
    co_await GameSeconds(kKoreoStart_s);
    co_await Until([] { return FirebaseManagement::IsReady() && ClassTeam::isInitTimDone; });
    // Only raises the flag; no picture is read in this routine.
    isLoadingLogo = true;
}

Routine Supporters::LoadLogo() {
    co_await RealSeconds(kKoreoReload_s);   // the editor is used while the match stands still
    ReadOwnPictures();
}

/// A stand without one goes on showing its team's.
void Supporters::ReadOwnPictures() {
    for (Stand& stand : stands) {
        // Must be taken before customTexture is overwritten, as it tells a stand that showed the
        // player's picture from one that shows its team's. After a delete, texture still holds the
        // old path, so the stand gets koreoDefault and both Prev values go to -1. The comma keeps
        // those assignments under the else.
        const bool showedOwn = stand.texture == stand.customTexture;
        stand.customTexture = StorageManager_Script::FindImage(false, stand.file);
        stand.originTexture = StorageManager_Script::FindImage(false, OriginName(stand.file));
        if (!stand.customTexture.empty()) stand.texture = stand.customTexture;
        else if (showedOwn) stand.texture = koreoDefault, loadLoadIsKitaPrev = loadLoadIsLawanPrev = -1;
    }
    ApplyUI();
}

void Supporters::ApplyUI() {
    // logoOnMenu, deleteButtons and stands run in parallel, so their order must be the same.
    for (size_t i = 0; i < logoOnMenu.size(); ++i) {
        const Stand& stand = stands[i];
        if (stand.originTexture.empty()) logoOnMenu[i]->art(koreoOriginDefault);
        else logoOnMenu[i]->picture(stand.originTexture);
        // The menu shows the origin copy, which a delete leaves behind. Such a picture is drawn at
        // 0.4 strength and cannot be deleted again. With neither file there, the default art
        // appears at full strength.
        const bool deleted = stand.customTexture.empty() && !stand.originTexture.empty();
        logoOnMenu[i]->alpha(deleted ? kUnusedPictureStrength : 1);
        deleteButtons[i]->interactable(!stand.customTexture.empty());
    }
    ApplyToKoreo();
}

// ---- the editor

void Supporters::Klik_Open() {
    popupKoreoCustom->setActive(true);
    Klik_Tab(kFront);
    ReadOwnPictures();
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
}

void Supporters::Klik_Close() { popupKoreoCustom->setActive(false); }

void Supporters::Klik_Simpan() {
    // Pictures are written to disk as soon as SaveLogo gets them, so this only applies them once
    // more and closes.
    ApplyUI();
    Klik_Close();
}

void Supporters::Klik_Tab(int pos) {
    for (size_t i = 0; i < arrTab.size(); ++i) {
        // Each tab belongs to the content of the same index, and a position outside the range
        // hides them all.
        arrTab[i]->chosen(int(i) == pos);
        arrContent[i]->show(int(i) == pos);
    }
}

// These four only open the picker for their stand; the files change when SaveLogo receives a
// picture.
void Supporters::Klik_Upload_Depan() { ImagePickerManager_Script::instance->Klik_Show(KOREO_DEPAN); }
void Supporters::Klik_Upload_Belakang() { ImagePickerManager_Script::instance->Klik_Show(KOREO_BELAKANG); }
void Supporters::Klik_Upload_Kiri() { ImagePickerManager_Script::instance->Klik_Show(KOREO_KIRI); }
void Supporters::Klik_Upload_Kanan() { ImagePickerManager_Script::instance->Klik_Show(KOREO_KANAN); }

/// The picture as it was picked stays beside the one that is shown.
void Supporters::SaveLogo(StandName stand, const Bitmap& texture) {
    const char* file = stands[stand].file;
    StorageManager_Script::SaveOwnPicture(OriginName(file), texture);
    StorageManager_Script::SaveOwnPicture(file, texture);
    // The path stays the same while its contents are new, so the change has to be reported before
    // the stands take up the path again.
    pictureFileChanged(pathIn(Folders::files(), file));
    ReadOwnPictures();
}

void Supporters::DeleteLogo(StandName stand) {
    std::error_code problem;
    // Removes only the picture on show; the origin copy stays for the menu. A file that is already
    // gone is not an error for remove, so nothing is logged then.
    std::filesystem::remove(pathIn(Folders::files(), stands[stand].file), problem);
    if (problem) logLine(stands[stand].file, " could not be deleted: ", problem.message());
    ReadOwnPictures();
}

void Supporters::Klik_Generate(std::string_view filename, const PicturePtr& sprite) {
    // There may be no team yet, in which case WARNA_HITAM stands in for its colour.
    const Ref<BundleTeam>& team = ClassRuntime::instance->teamBundleKita;
    TransparentScreenshotRecorder::instance->CaptureImage(
        filename, "", sprite, team ? team->warna : GlobalClass::WARNA_HITAM,
        TransparentScreenshotRecorder::KOREO_TEXTURE, kKoreoPicture_px, kKoreoPicture_px);
}

// ---- the preview

void Supporters::Klik_Preview() {
    CameraManager_Script& cameras = *CameraManager_Script::instance;
    // Comes before the watching starts, because WatchPreview takes a false delayMode as the end of
    // the preview.
    cameras.Klik_ChangeModeAndBackToMain(CameraManager_Script::MODE_KOREO, kKoreoCameraAtLeast_s, true);
    Begin();
    posisiKameraLast = cameras.CameraMain->position();
    uvAnimateRateKoreo = kKoreoPreviewRate;
    isPreview = true;
    watching.restart(WatchPreview());
}

// Only tells the camera to end; hiding the preview and restoring the editor are left to
// WatchPreview.
void Supporters::Klik_Preview_Stop() { CameraManager_Script::instance->EndPreview(); }

Routine Supporters::WatchPreview() {
    // Remembered before the popup is hidden, so that a preview started with the editor closed does
    // not open it afterwards.
    const bool fromEditor = popupKoreoCustom->active();
    popupKoreoCustom->setActive(false);
    popupPreview->setActive(true);
    co_await Until([] { return !CameraManager_Script::instance->delayMode; });
    // A display that has reached its finale is left to finish by itself.
    if (koreoAnimateStep != kStepFinale) StopKoreoForce();   // broken off
    posisiKameraLast.reset();                                // the match may go on, and needs its camera
    popupPreview->setActive(false);
    popupKoreoCustom->setActive(fromEditor);
}
