#pragma once
#include <functional>
#include <string>

#include "engine/base/math.hpp"

struct SDL_Window;

struct WindowSettings {
    int width = 1280, height = 800;
    std::string title = "Quarrix";
    std::string logFile{};   ///< where the drawing library writes its messages; empty: nowhere
    bool hidden = false;     ///< for tests and tools
    bool full = false, maximised = false;
    bool fits = false;   ///< smaller where the screen has no room for it
};

/// The game's window and the pictures in it. Without one (headless) nothing is ever drawn.
class Renderer {
public:
    /// Opens the window. Returns why that was not possible, or nothing.
    static std::string open(const WindowSettings& settings);
    static void close();
    /// Called whenever the window closes, while everything drawn still exists: drop what you hold of it.
    static void beforeClose(std::function<void()> work);
    static bool isOpen();
    static SDL_Window* window();
    static WindowSettings settings();      ///< as the player has it now; the size is that of the plain window
    static Vec2 size();                    ///< in pixels; without a window those that it would have
    static void size(Vec2 pixels);         ///< asks the desktop for a window of that size
    static void sizeAtOnce(Vec2 pixels);   ///< on a display without a desktop: the next picture has it
    static void sizeWithoutWindow(Vec2 pixels);
    static void resized();    ///< after the window's size event
    static bool software();   ///< drawn by the processor

    /// Draws one picture; `share` is how far time has gone from the last logic frame to the next, 0 to 1.
    static void draw(float share);
    /// All that comes before drawing: photos that the picture needs are asked of the workers.
    static void prepare(float share);
    /// Not while the window is minimised, nor when the picture would be the last one again. False: nothing was drawn.
    static bool drawIfWorthIt(float share);
    static void interfaceRests(bool yes);   ///< told before each picture: all widgets look as in the last one
    /// Called at each picture before it is drawn, in the order of their numbers: scene nodes 0, interface 100.
    static void beforePicture(int order, std::function<void(float share)> work);
    /// After loading, which takes memory that playing does not: pictures that nothing shows any more go at once, the
    /// rest some seconds later.
    static void releaseUnused();
    static void beforeRelease(std::function<void()> work);   ///< called then, for who keeps things of his own
    /// A full menu hides the scene: then it is not drawn.
    static void sceneHidden(bool yes);
    static bool sceneHidden();
    /// The last picture as PNG, or as JPEG when the name ends in ".jpg". False when it could not be written.
    static bool shot(const std::string& file);
};
