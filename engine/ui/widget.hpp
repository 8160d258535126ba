#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/object.hpp"
#include "engine/scene/world.hpp"
#include "engine/ui/paint.hpp"

struct KeyEvent;
namespace ui {   // the inside of engine/ui
struct Node;
struct Look;
struct Canvas;
struct Motion;
struct Stage;
}   // namespace ui

/// A widget's corners in window pixels, counted from the top left as every point of the screen is.
struct Corners {
    Vec2 bottomLeft, topLeft, topRight, bottomRight;
};

/// What happens to a widget. Screen files name the same: tap="Shop.Buy 3".
enum class Happens { Tap, Press, Release, Enter, Exit, Drag, Changed, Submit, Cancel };
struct Happening {
    Vec2 at;                  ///< the pointer, in window pixels from the top left
    std::string_view value;   ///< of the widget
};

/// A part of the interface: a component on a scene object. Where it stands and how it looks is written in the screen
/// file; code fills in texts and pictures, and hears what the player does.
///
///     auto row = list->add(teamRow, text("team-", id));        // a copy of the template
///     row->find<Text>("title")->text(team.name);
///     row->onTap(this, [this, id] { Choose(id); });
class Widget : public Component {
public:
    Widget();
    Widget(const Widget& original);
    ~Widget() override;
    ui::Node& node() const { return *node_; }

    // ---- what it shows
    void text(std::string_view text);   ///< as it is: names and chats may hold anything
    /// A text of the language files: translate("UI_WEEK", 4) fills the {0} of KEY_UI_WEEK. Files write "@UI_WEEK|4".
    template <class... Values>
    void translate(std::string_view key, const Values&... values) {
        translate(key, std::vector<std::string>{::text(values)...});
    }
    void translate(std::string_view key, std::vector<std::string> values);
    const std::string& text() const;   ///< as the player reads it
    void art(std::string_view name);   ///< a drawing of assets/art
    void picture(std::string file);    ///< a photo or crest, read by a worker
    void picture(PicturePtr picture);
    void ink(Colour colour);   ///< of texts and icons, also of those within
    void fill(Colour colour);
    void alpha(float share);
    /// Any attribute as in screen files: set("style", "gold"), set("on.fill", "red/40"), set("w", "120").
    void set(std::string_view attribute, std::string_view value);

    void show(bool yes = true) { object().setActive(yes); }
    void hide() { object().setActive(false); }
    bool shown() const { return active(); }

    /// What is not interactable looks disabled and takes no press.
    void interactable(bool yes);
    bool interactable() const;
    void chosen(bool yes);   ///< its state "on"
    bool chosen() const;

    // ---- what is in it
    template <class T>
    Ref<T> find(std::string_view path) const {
        return object().find<T>(path);
    }
    /// A copy of a template as the last one in here, shown.
    template <class T>
    Ref<T> add(const Ref<T>& row, std::string name) {
        Ref<T> copy = clone(row, object());
        Object* made = nullptr;
        if constexpr (std::is_same_v<T, Object>) made = copy.get();
        else made = &copy->object();
        made->name(std::move(name));
        made->setActive(true);
        return copy;
    }
    void clear();   ///< destroys all that is in it, sample rows too

    // ---- what happens. A handler lives as long as the widget, and is silent once its owner is gone.
    // Handlers of presses and drags may take the pointer's place: window pixels from the top left.
    template <class F>
    void onTap(Component* owner, F handler) {
        on(Happens::Tap, owner, std::move(handler));
    }
    template <class F>
    void onPress(Component* owner, F handler) {
        on(Happens::Press, owner, std::move(handler));
    }
    template <class F>
    void onRelease(Component* owner, F handler) {
        on(Happens::Release, owner, std::move(handler));
    }
    template <class F>
    void onDrag(Component* owner, F handler) {
        on(Happens::Drag, owner, std::move(handler));
    }
    template <class F>
    void onEnter(Component* owner, F handler) {
        on(Happens::Enter, owner, std::move(handler));
    }
    template <class F>
    void onExit(Component* owner, F handler) {
        on(Happens::Exit, owner, std::move(handler));
    }
    bool pressed() const;   ///< a pointer or its key holds it down

    // ---- where it is
    Corners cornersOnScreen() const;
    Rect placeOnScreen() const;   ///< the same as a rectangle
    Vec2 sizeOnScreen() const;    ///< in window pixels, as the corners are
    /// Stays over a point of the scene: `metres` from a bone (or the object, when it has none of that name), then
    /// `units` aside and up. It lets presses through to what it follows.
    void follow(Ref<Object> target, std::string bone = {}, Vec3 metres = {}, Vec2 units = {});
    void follow(Ref<Component> target, std::string bone = {}, Vec3 metres = {}, Vec2 units = {}) {
        follow(Ref<Object>(target->object()), std::move(bone), metres, units);
    }
    void stay();   ///< follows nothing any more

    void onEnable() override;
    void onDisable() override;

protected:
    void happen(Happens what, Vec2 at = {});
    void listen(Happens what, Component* owner, std::function<void(const Happening&)> handler);
    template <class F>
    void on(Happens what, Component* owner, F handler) {
        listen(what, owner, [handler = std::move(handler)](const Happening& event) mutable {
            if constexpr (std::invocable<F&, Vec2>) handler(event.at);
            else handler();
        });
    }

    // ---- what kinds of widgets do in their own way
    friend struct ui::Node;
    friend struct ui::Stage;
    /// What a handler with an argument gets: a button's value, a slider's number.
    virtual std::string valueText() const { return {}; }
    /// An attribute that only this kind has. False: it has none of that name.
    virtual bool ownAttribute(std::string_view /*name*/, std::string_view /*value*/) { return false; }
    virtual bool takesPresses() const;                  ///< buttons, sliders, fields; others when somebody listens
    virtual bool keepsDrags() const { return false; }   ///< they never turn into scrolling
    virtual bool wantsFocus() const { return false; }   ///< when it is pressed
    virtual float contentWidth() const;                 ///< of its own text and picture, in units
    virtual float contentHeight(float width) const;
    virtual void drawBehind(ui::Canvas& /*canvas*/) {}
    virtual void drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink);
    virtual void drawAbove(ui::Canvas& /*canvas*/, Rect /*place*/) {}   ///< over what is in it
    virtual ui::Motion motion(double now) const;                        ///< at a moment of real time
    virtual void pressedAt(Vec2 /*place*/) {}                           ///< in units from its top left
    virtual void draggedTo(Vec2 /*place*/) {}
    virtual void released(bool /*tapped*/) {}
    virtual bool typed(const KeyEvent&) { return false; }   ///< a key, while it has the focus
    virtual void focused(bool /*yes*/) {}
    virtual void textChanged() {}

    std::unique_ptr<ui::Node> node_;
};
