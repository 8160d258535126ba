#pragma once
#include "backend/picker/ImageCropper.hpp"
#include "engine/core.hpp"

class VideoPlayer;

/// Tries the gallery: a picked picture is shown for five seconds, on the screen and before the camera.
class GalleryManager_Script : public Component {
public:
    void Klik_OpenGallery() { PickImage(512); }
    void PickVideo();
    void SaveScreenshot() { start(TakeScreenshotAndSave()); }

    Ref<Image> image;
    Ref<VideoPlayer> videoPlayer;   ///< its object is off while nothing plays

private:
    void PickImage(int maxSize);
    Routine ShowPicked(std::string path, int maxSize);
    Routine PlayVideo(std::string path);
    Routine TakeScreenshotAndSave();
    int picks = 0;
};

/// Tries the cropper on a picture of the screen.
class ImageCropperDemo : public Component {
public:
    void Klik_Next();
    void Crop();
    void Klik_CropDone();
    void Klik_Save();                      ///< makes a JPEG of the part, and keeps none
    void ShowCropped(const Bitmap& cut);   ///< empty: cancelled

    void onStart() override { cropper = clone(prefabCropper, object()); }

    Ref<ImageCropper> prefabCropper, cropper;
    Ref<Image> croppedImageHolder;
    Ref<Text> croppedImageSize;
    Ref<Toggle> ovalSelectionInput, autoZoomInput;
    Ref<InputField> minAspectRatioInput, maxAspectRatioInput;
    Ref<Object> croppedImageWrapper, originalImageWrapper;   ///< the panels after and before

private:
    Routine TakeScreenshotAndCrop();
    Bitmap cropped;
};

/// Takes a picture of the screen into the player's files, as sharing would begin.
class Test : public Component {
public:
    void ShareScreenshotWithText(const std::string& words);
    std::string ScreenshotName = "screenshot.png";

private:
    Routine Capture(std::string path);
    Routine delayedShare(std::string screenShotPath, std::string words);
};
