#pragma once
#include "engine/base/bitmap.hpp"
#include "engine/ui/widgets.hpp"

class ImageCropper;

/// Where a picture of the player's own goes.
enum TipePickerSource {
    STADIUM_LOGO_KIRI = 0,
    STADIUM_LOGO_KANAN = 1,
    STADIUM_BENDERA_KIRI = 2,
    STADIUM_BENDERA_KANAN = 3,
    STADIUM_BALIHO_KIRI = 4,
    STADIUM_BALIHO_KANAN = 5,
    KOREO_DEPAN = 6,
    KOREO_BELAKANG = 7,
    KOREO_KIRI = 8,
    KOREO_KANAN = 9,
    THEME_BG = 10,
    THEME_FRAME = 11,
    THEME_LOGO = 12,
    LOGO_TIM = 13,
};

/// The form in which the player takes or chooses a picture; the editor that asked for it keeps it.
class ImagePickerManager_Script : public Component {
public:
    static inline Instance<ImagePickerManager_Script> instance;

    void Klik_Show(TipePickerSource sourceVal);
    void Hide();
    void Klik_Close() { Hide(); }
    void Klik_Upload_From_Camera() { PickCamera(kLargestSide); }
    void Klik_Upload_From_Gallery() { PickImage(kLargestSide); }

    // ---- a part of what is on the screen
    void Crop();
    void Klik_Cancel_Cropper();
    void Execute_CropDone();   ///< offers to take the part that was cut out
    void Klik_Use_Crop();
    void Execute_SaveImage();
    void RecordVideo();

    void onWake() override;

    Ref<Popup> form;
    Ref<ImageCropper> cropper;
    Ref<Image> croppedImageHolder;
    Ref<Text> croppedImageSize;
    Ref<Toggle> ovalSelectionInput, autoZoomInput;
    Ref<InputField> minAspectRatioInput, maxAspectRatioInput;
    Ref<Widget> BtnFormUpload;   ///< all that the form offers: out of the way while the screen is captured
    Ref<Widget> result;          ///< the part that was cut out, and the button that takes it
    Ref<Button> cameraButton;
    TipePickerSource source = STADIUM_LOGO_KIRI;

private:
    static constexpr int kLargestSide = 1024;   // pixels
    void PickCamera(int maxSize);
    void PickImage(int maxSize);
    Routine TakePhoto(int maxSize);
    Routine Load(std::string path, int maxSize);
    Routine CaptureScreen();
    void CropPicked(Bitmap picture, int maxSize);
    void SaveTexture(const Bitmap& texture);
    void ShowCropped(const Bitmap& cut);

    Bitmap cropped;
    Run picking;
};
