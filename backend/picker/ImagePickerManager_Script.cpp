/*
 * Fetches a picture from the camera, the picture dialog or the screen, lets the player cut a part
 * out of it and hands that part to the editor that asked. Klik_Show sets `source`, by which
 * SaveTexture later finds the receiver. A photo or a chosen file is saved as soon as it is cut; a
 * cut of the screen waits in `cropped` until Klik_Use_Crop. The slow steps are routines that share
 * the one Run `picking`.
 */
#include "backend/picker/ImagePickerManager_Script.hpp"

#include "backend/files/StorageManager_Script.hpp"
#include "backend/picker/ImageCropper.hpp"
#include "backend/picker/PictureDialog.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "content/PemainNamaManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/SplashManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/webcam.hpp"
#include "engine/render/renderer.hpp"

static auto pickerExposed =
    Exposed<ImagePickerManager_Script>("ImagePickerManager_Script")
        .FIELD(form)
        .FIELD(cropper)
        .FIELD(croppedImageHolder)
        .FIELD(croppedImageSize)
        .FIELD(ovalSelectionInput)
        .FIELD(autoZoomInput)
        .FIELD(minAspectRatioInput)
        .FIELD(maxAspectRatioInput)
        .FIELD(BtnFormUpload)
        .FIELD(result)
        .FIELD(cameraButton)
        .FIELD(source)
        .HANDLER(Klik_Show)
        .HANDLER(Klik_Close)
        .HANDLER(Klik_Upload_From_Camera)
        .HANDLER(Klik_Upload_From_Gallery)
        .HANDLER(Crop)
        .HANDLER(Klik_Cancel_Cropper)
        .HANDLER(Klik_Use_Crop);

constexpr int kLargestPhoto = 4096;   // pixels a side, while the player cuts it
constexpr float kShownCrop = 400;     // units of its longer side

// ---- who keeps the picture ------------------------------------------------------------------------------------------

struct Target {
    const char* name;
    void (*save)(const Bitmap& texture);
};
// Makes a plain function of a member function, so that its address fits the constexpr table. The
// instance is looked up at the time of saving: the editor has to exist by then.
template <class Editor, void (Editor::*saver)(const Bitmap&)>
static void saveBy(const Bitmap& texture) {
    (*Editor::instance.*saver)(texture);
}

using Stadium = StadiumManager_Script;
using Koreo = KoreoManager_Script;
using Profile = ProfileManager_Script;
// Rows are found by the number of the enum value, not by name: source 6 is KOREO_DEPAN and ends in
// SaveLogoDepan. A new source needs its row at the same position.
static constexpr Target kTargets[] = {
    // by TipePickerSource
    {"STADIUM_LOGO_KIRI", nullptr},
    {"STADIUM_LOGO_KANAN", nullptr},
    {"STADIUM_BENDERA_KIRI", nullptr},
    {"STADIUM_BENDERA_KANAN", nullptr},
    {"STADIUM_BALIHO_KIRI", saveBy<Stadium, &Stadium::SaveBalihoKiri>},
    {"STADIUM_BALIHO_KANAN", saveBy<Stadium, &Stadium::SaveBalihoKanan>},
    {"KOREO_DEPAN", saveBy<Koreo, &Koreo::SaveLogoDepan>},
    {"KOREO_BELAKANG", saveBy<Koreo, &Koreo::SaveLogoBelakang>},
    {"KOREO_KIRI", saveBy<Koreo, &Koreo::SaveLogoKiri>},
    {"KOREO_KANAN", saveBy<Koreo, &Koreo::SaveLogoKanan>},
    {"THEME_BG", saveBy<Profile, &Profile::SaveThemeBg>},
    {"THEME_FRAME", saveBy<Profile, &Profile::SaveThemeFrame>},
    {"THEME_LOGO", saveBy<Profile, &Profile::SaveThemeLogo>},
    {"LOGO_TIM", saveBy<PemainNamaManager_Script, &PemainNamaManager_Script::SaveLogoTim>},
};

void ImagePickerManager_Script::SaveTexture(const Bitmap& texture) {
    logLine("SaveTexture ", kTargets[source].name);
    if (kTargets[source].save) kTargets[source].save(texture);
}

// ---- the form -------------------------------------------------------------------------------------------------------

void ImagePickerManager_Script::onWake() { object().keep = true; }

void ImagePickerManager_Script::Klik_Show(TipePickerSource sourceVal) {
    // Keeps the index in range for SaveTexture, which does not check it again: with 14 rows, 13
    // passes and 14 stops here.
    check(sourceVal >= 0 && size_t(sourceVal) < std::size(kTargets), "no picture is kept for ", int(sourceVal));
    source = sourceVal;
    cameraButton->interactable(Webcam::exists());
    // An empty cut clears what the last visit left, so that Klik_Use_Crop cannot hand an old
    // picture to the new source.
    ShowCropped({});
    BtnFormUpload->show();
    form->open();
}

void ImagePickerManager_Script::Hide() { form->close(); }

// ---- picks ----------------------------------------------------------------------------------------------------------

void ImagePickerManager_Script::PickCamera(int maxSize) {
    if (!picking.running()) picking.restart(TakePhoto(maxSize));   // the camera is busy
}

Routine ImagePickerManager_Script::TakePhoto(int maxSize) {
    const Bitmap photo = co_await onWorker(Webcam::photo);
    if (photo) CropPicked(photo, maxSize);
    else Hide();
}

void ImagePickerManager_Script::PickImage(int maxSize) {
    PictureDialog::instance->Open([this, maxSize](const std::string& path) {
        if (path.empty()) Hide();
        else picking.restart(Load(path, maxSize));
    });
}

// Takes the path by value: the dialog passes a reference, which need not outlive the first
// co_await.
Routine ImagePickerManager_Script::Load(std::string path, int maxSize) {
    const Bitmap picture = co_await onWorker([path] { return shrunk(readImage(path), kLargestPhoto); });
    if (picture) co_return CropPicked(picture, maxSize);
    logLine("Couldn't load texture from ", path);
    toast("UI_PICTURE_REFUSED", 5);   // the form stays open: another one can be chosen
}

/// The player may take only a part of it. Who cancels that comes back to the form.
void ImagePickerManager_Script::CropPicked(Bitmap picture, int maxSize) {
    cropper->Show(std::move(picture), {}, [this, maxSize](const Bitmap&, const Bitmap& cut) {
        if (!cut) return;
        // The limit for saving applies after the cut, so a small part keeps its detail: half of a
        // side of 4096 still has 2048 pixels before it is brought down to 1024.
        SaveTexture(shrunk(cut, maxSize));
        Hide();
    });
}

// ---- a part of the screen -------------------------------------------------------------------------------------------

void ImagePickerManager_Script::Crop() {
    // Restarting `picking` would replace a photo or file that is still on its way, so the tap is
    // ignored.
    if (cropper->IsOpen() || picking.running()) return;
    form->hide();   // what is behind it is wanted
    picking.restart(CaptureScreen());
}

Routine ImagePickerManager_Script::CaptureScreen() {
    // Crop has just hidden the form. The shot waits until a frame without it is drawn, or the form
    // would be in the picture.
    co_await NextFrame();
    co_await Drawn();
    const auto settings =
        ImageCropper::Settings::From(*ovalSelectionInput, *autoZoomInput, *minAspectRatioInput, *maxAspectRatioInput);
    const std::string file = Folders::files() + "/screen.png";
    // The shot goes through a file that the next one overwrites. A renderer that is not open and a
    // failed shot both end as an empty bitmap, which is handled once below.
    const Bitmap screen = Renderer::isOpen() && Renderer::shot(file) ? readImage(file) : Bitmap();
    form->open();
    BtnFormUpload->hide();
    if (!screen) co_return Klik_Cancel_Cropper();
    cropper->Show(screen, settings, [this](const Bitmap&, const Bitmap& cut) {
        // The buttons come back whether or not something was cut. An empty cut also wipes the
        // earlier one, through ShowCropped.
        Klik_Cancel_Cropper();
        ShowCropped(cut);
        if (cut) Execute_CropDone();
    });
}

void ImagePickerManager_Script::Klik_Cancel_Cropper() { BtnFormUpload->show(); }

void ImagePickerManager_Script::ShowCropped(const Bitmap& cut) {
    cropped = cut;
    if (!cut) return result->hide();
    // Brings the longer side to 400 units and keeps the proportions: 800 x 600 gives 0.5, shown as
    // 400 x 300. An empty cut has returned already; its sides of zero would be the divisor here.
    const float unit = kShownCrop / float(std::max(cut.width, cut.height));
    croppedImageHolder->picture(pictureOf(cut));
    croppedImageHolder->set("w", text(float(cut.width) * unit));
    croppedImageHolder->set("h", text(float(cut.height) * unit));
    croppedImageSize->text(text(cut.width, " x ", cut.height));
}

void ImagePickerManager_Script::Execute_CropDone() { result->show(); }

void ImagePickerManager_Script::Klik_Use_Crop() {
    if (!cropped) return;
    SaveTexture(shrunk(cropped, kLargestSide));
    Hide();
}

void ImagePickerManager_Script::Execute_SaveImage() {
    MyLogger::Log(text(GlobalClass::instance->getHashAplikasi(), " ", jpegBytes(cropped, 30).size()));
}

void ImagePickerManager_Script::RecordVideo() {
    logLine("Permission result: there is no video recorder on this computer");
}
