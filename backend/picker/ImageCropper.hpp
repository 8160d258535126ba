#pragma once
#include <functional>

#include "engine/base/bitmap.hpp"
#include "engine/ui/widgets.hpp"

/// Cuts a part out of a picture: the player moves a frame over it and pulls at its corners.
class ImageCropper : public Component {
public:
    static inline Instance<ImageCropper> instance;
    struct Settings {
        bool oval = false;                    ///< what lies outside the oval becomes transparent
        bool autoZoom = false;                ///< after each change the frame fills the window
        float minAspect = 0, maxAspect = 0;   ///< width by height; 0: free

        static Settings From(const Toggle& oval, const Toggle& autoZoom, const Widget& minAspect,
                             const Widget& maxAspect);
    };
    /// `cut` is empty when the player has cancelled.
    using Done = std::function<void(const Bitmap& original, const Bitmap& cut)>;

    bool IsOpen() const { return form && form->active(); }
    void Show(Bitmap picture, const Settings& settings, Done done);
    void Apply();
    void Cancel();

    void onStart() override;

    Ref<Popup> form;
    Ref<Widget> area;   ///< the picture is as large as fits into it
    Ref<Image> shown;
    Ref<Widget> frame;
    std::vector<Ref<Widget>> corners;   ///< top left, top right, bottom left, bottom right
    std::vector<Ref<Widget>> shades;    ///< over what is cut away: above, below, left, right

private:
    Vec2 PointInPicture(Vec2 pointer) const;
    void Grab(Vec2 pointer);
    void Move(Vec2 pointer);
    void Pull(int corner, Vec2 pointer);
    void KeepShape(int corner);
    void Release();
    void Look(Rect part);
    void Lay();
    Bitmap Cut() const;
    void Close(const Bitmap& cut);

    Bitmap original;
    Settings settings;
    Done done;
    Rect view, chosen;   // pixels of the picture: what is seen, what will stay
    float unitsPerPixel = 1;
    Vec2 held;   // from the frame's corner to the pointer
};

/// For widgets; the pixels are copied.
PicturePtr pictureOf(const Bitmap& bitmap);
