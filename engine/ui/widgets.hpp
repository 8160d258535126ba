#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/widget.hpp"

/// The kinds of widgets. Screen files name them in small letters: <text>, <button>, <input>...

class Text : public Widget {
public:
    using Write = std::function<std::string(int64_t)>;
    /// Counts up or down to a number in real time; `write` makes the text of each (else plain figures).
    void countTo(int64_t value, float seconds, Write write = {});
    void onDisable() override;

private:
    Routine Count(int64_t to, float seconds);
    Run counting_;
    Write write_;
    int64_t shown_ = 0, aim_ = 0;
};

class Image : public Widget {};

class Button : public Widget {
public:
    /// What its handler in a screen file gets: tap="Chooser.Choose" calls Choose(7).
    void value(std::string value) { value_ = std::move(value); }
    const std::string& value() const { return value_; }
    /// The key that presses it too ("Space"), as long as a finger could.
    const std::string& hotkey() const { return hotkey_; }
    /// Also Escape may press it, where it is the one way on.
    bool answersTo(std::string_view key) const { return key == hotkey_ || (escapes_ && key == "Escape"); }

protected:
    std::string valueText() const override { return value_; }
    bool ownAttribute(std::string_view name, std::string_view value) override;
    bool takesPresses() const override { return true; }
    void released(bool tapped) override;

private:
    std::string value_, hotkey_;
    bool escapes_ = false;
};

/// A switch. With content of its own (layout="row") it is a button that stays chosen.
class Toggle : public Button {
public:
    bool on() const { return chosen(); }
    void on(bool yes) { chosen(yes); }   ///< tells nobody

protected:
    std::string valueText() const override { return on() ? "yes" : "no"; }
    bool ownAttribute(std::string_view name, std::string_view value) override;
    float contentWidth() const override;
    float contentHeight(float width) const override;
    void drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) override;
    void released(bool tapped) override;

private:
    bool isSwitch() const;
    double changedAt_ = -1;
};

/// Buttons of which one is chosen. Its value is the name of that button.
class Segment : public Widget {
public:
    const std::string& value() const { return value_; }
    void value(std::string_view name);   ///< tells nobody
    void onEnable() override;

protected:
    std::string valueText() const override { return value_; }
    bool ownAttribute(std::string_view name, std::string_view value) override;

private:
    friend class Button;
    void tapped(Button& button);
    std::string value_;
};

class Slider : public Widget {
public:
    float value() const { return value_; }
    void value(float value);   ///< tells nobody
    void range(float least, float most, float step = 0);
    void onChanged(Component* owner, std::function<void(float)> handler);

protected:
    std::string valueText() const override;
    bool ownAttribute(std::string_view name, std::string_view value) override;
    bool takesPresses() const override { return true; }
    bool keepsDrags() const override { return true; }
    bool wantsFocus() const override { return true; }
    float contentHeight(float) const override { return 32; }
    void drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) override;
    void pressedAt(Vec2 place) override { draggedTo(place); }
    void draggedTo(Vec2 place) override;
    bool typed(const KeyEvent& key) override;

private:
    void change(float value);
    float value_ = 0, least_ = 0, most_ = 1, step_ = 0;
};

class Progress : public Widget {
public:
    float value() const { return value_; }
    void value(float share) { glideTo(share, 0); }   ///< 0 to 1
    void glideTo(float share, float seconds);

protected:
    bool ownAttribute(std::string_view name, std::string_view value) override;
    float contentHeight(float) const override { return 10; }
    void drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) override;

private:
    float at(double now) const;
    float value_ = 0, from_ = 0, seconds_ = 0;
    double start_ = 0;
    Colour bar_, bar2_;
    bool coloured_ = false;
};

/// Shows a part of a long list. Rows: add(template, name), clear().
class Scroll : public Widget {
public:
    Scroll();
    void toStart();
    void toEnd();
    void reveal(const Widget& row);   ///< goes as far as it needs to be seen
    void turnPages(int pages);
    bool overflows() { return longest() > 1; }
    float aim();   ///< the offset at which it will come to rest, in units
    void jumpTo(float offset);

    // ---- from the pointer that holds it; ways in units
    float along(Vec2 way) const;   ///< how far a way goes in its direction
    void hold();
    void dragged(Vec2 way);
    void letGo(bool flicked);
    void wheel(Vec2 notches);
    static void moveAll();   ///< the frame's own step

protected:
    void drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) override;
    void drawAbove(ui::Canvas& canvas, Rect place) override;
    bool typed(const KeyEvent& key) override;

private:
    /// Where it is at each moment: it slides on by its speed, or a spring draws it to an aim.
    struct Glide {
        float from = 0, speed = 0, aim = 0;
        bool aims = false;
        double start = 0;
    };
    bool sideways() const;
    float longest();   // offset at the end of the list
    float at(double now);
    void glideBy(float way);
    void standAt(double now);
    void show(float offset, double now);
    Vec2 scrolledBy(float offset) const;   // as the node keeps it
    Glide glide_;
    float heldAt_ = 0, lastWay_ = 0, speed_ = 0;
    double lastMove_ = 0, movedAt_ = -10;
    bool held_ = false;
};

/// A field to type into: selection by mouse and Shift, clipboard by Ctrl+C, X and V, all input methods.
/// text() is what stands in it.
class InputField : public Widget {
public:
    InputField();
    void select(size_t from, size_t to);   ///< bytes of the text
    std::string selected() const;

protected:
    friend struct ui::Stage;
    std::string valueText() const override;
    bool ownAttribute(std::string_view name, std::string_view value) override;
    bool takesPresses() const override { return true; }
    bool keepsDrags() const override { return true; }
    bool wantsFocus() const override { return true; }
    float contentWidth() const override { return 0; }
    float contentHeight(float width) const override;
    void drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) override;
    void pressedAt(Vec2 place) override;
    void draggedTo(Vec2 place) override;
    bool typed(const KeyEvent& key) override;
    void focused(bool yes) override;
    void textChanged() override;

private:
    void typedText(const std::string& text, bool composing, int caret);
    void put(std::string_view text);   // in place of what is selected
    void erase(int step);              // what is selected, else one character before or behind
    void moveCaret(size_t to, bool selecting);
    size_t endOfSelection(int way) const;   // on the screen: left -1, right 1
    void tellInput();                       // where input methods open their list
    std::string withComposition() const;
    TextBlockPtr block() const;
    size_t placeAt(Vec2 place) const;

    std::string hint_, composition_;
    int compositionCaret_ = 0, limit_ = 0;
    size_t caret_ = 0, mark_ = 0;   // the selection lies between them
    float slid_ = 0;                // how far a long text is moved to the side, in pixels
    double blinksFrom_ = 0;
};

/// A part that comes and goes: open() and close() play its motion, and it is inactive once closed; switching the object
/// on opens it too. Its button "close" closes it, unless a handler says otherwise.
/// A <popup> covers the window, darkens what is behind it and takes all presses; Escape closes it.
class Popup : public Widget {
public:
    void open();
    void close();
    bool inTransition() const;
    /// The widget is part of a popup that is on its way out: it takes no press any more.
    static bool isLeavingWith(const Widget& widget);
    bool answersEscape() const;

    void onEnable() override;
    void onDisable() override;
    static void endMotions();                        ///< the frame's own step
    static void drawShadeLeft(ui::Canvas& canvas);   ///< behind all widgets

protected:
    friend struct ui::Stage;
    friend class Ui;
    bool ownAttribute(std::string_view name, std::string_view value) override;
    ui::Motion motion(double now) const override;
    void drawBehind(ui::Canvas& canvas) override;

private:
    enum class Way { Slide, Pop, None };
    float progress(double now) const;   // 1: fully there
    void cancel();
    Button* closeButton() const;
    Way way_ = Way::Slide;
    bool closing_ = false, escapes_ = true;
    double start_ = -1e9;
    Colour dim_{0, 0, 0, 0};
};

/// A burst of sprites over the interface, in real time: stars, coins. Its kinds stand in the theme.
class Spark : public Widget {
public:
    Spark();
    void kind(std::string_view name);
    void play();   ///< at its own place
    void play(const Widget& at);
    void play(Vec2 at);   ///< window pixels from the top left
    void loop(bool yes) { loops_ = yes; }
    void stop();   ///< no new ones; those that fly end their way
    bool playing() const;

protected:
    bool ownAttribute(std::string_view name, std::string_view value) override;
    void drawAbove(ui::Canvas& canvas, Rect place) override;

private:
    struct Sprite {
        Vec2 from, speed;
        float size, life_s;
        double start;
        int look;
    };
    void launch(double start);
    const struct SparkKind* kind_ = nullptr;
    std::vector<Sprite> sprites_;
    Vec2 at_;   // units from the window's top left
    double ends_ = 0;
    bool loops_ = false, stopped_ = false;
};

/// A stick that a finger, the mouse or the arrow keys push.
class Joystick : public Widget {
public:
    Vec2 axes() const;   ///< -1 to 1, up and right positive
    void reset();
    Vec2 pixelFor(Vec2 axes) const;   ///< where a pointer must hold it to give these

protected:
    friend struct ui::Stage;
    bool takesPresses() const override { return true; }
    bool keepsDrags() const override { return true; }
    void pressedAt(Vec2 place) override { draggedTo(place); }
    void draggedTo(Vec2 place) override;
    void released(bool tapped) override;
    void drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) override;

private:
    Vec2 pushed_;
    bool held_ = false;
};
