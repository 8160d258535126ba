#pragma once
#include "engine/core.hpp"
#include "engine/sound/sound_field.hpp"
#include "engine/ui/immediate.hpp"
#include "engine/ui/picture.hpp"

/// What the old scenes share.

/// The window in whole pixels: the old screens work out their places in whole numbers.
int ScreenWidth();
int ScreenHeight();
Rect WholeScreen();
Rect CentredOnScreen(Vec2 size);
/// A picture's size times `length` by `reference`, cut down to whole pixels.
Vec2 ScaledSize(const Picture& picture, int length, int reference);
/// A label whose lines are centred and begin at the top of its place.
void LabelFromTop(Rect place, std::string_view words, GuiStyle style);

/// For Exposed::text: the drawing of that name.
template <class T>
auto artField(PicturePtr T::* field) {
    return [field](T& owner, std::string_view name) { return !(owner.*field = painter().art(name))->failed; };
}

/// Tells when something that is looked at once a frame has just been pressed.
class FreshPress {
public:
    bool Began(bool held) { return !std::exchange(wasHeld, held) && held; }

private:
    bool wasHeld = false;
};

/// Store and languages would outlive the scene, and the next one brings its own: those below this object go with it.
/// No language is asked for here: the last one chosen holds, else English.
class SceneServices : public Component {
public:
    void onStart() override;
};

/// For buttons that lead to another old scene.
class SceneLinks : public Component {
public:
    void Open(const std::string& name);
};
