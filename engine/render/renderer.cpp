#include "engine/render/renderer.hpp"

#include <Ogre.h>
#include <SDL.h>
#define Drawable X11Drawable   // ours is another
#include <SDL_syswm.h>
#undef Drawable
#include <malloc.h>

#include <chrono>
#include <filesystem>
#include <limits>
#include <map>
#include <memory>
#include <vector>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/finish.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/splash.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/clock.hpp"

namespace {

constexpr unsigned kSeen = drawing::SeenScene | drawing::SeenInterface;
const Ogre::ColourValue kNight{0x14 / 255.f, 0x0A / 255.f, 0x12 / 255.f};

/// Faults of the drawing library reach the game's log even when it writes no file of its own.
struct Complaints : Ogre::LogListener {
    void messageLogged(const Ogre::String& message, Ogre::LogMessageLevel level, bool, const Ogre::String&,
                       bool&) override {
        if (level >= Ogre::LML_CRITICAL) logLine("drawing: ", message);
    }
};

constexpr SDL_Point kSmallestWindow{640, 400};
constexpr auto kLongestRest = std::chrono::milliseconds(500);   // of a picture: the desktop may have lost it

constexpr double kNever = std::numeric_limits<double>::infinity();

struct OpenWindow {
    Complaints complaints;
    std::unique_ptr<Ogre::LogManager> log;
    std::unique_ptr<Ogre::Root> root;
    SDL_Window* window = nullptr;
    SDL_Point plainSize{};   // neither filling the screen nor maximised
    Ogre::RenderWindow* target = nullptr;
    Ogre::SceneManager* scene = nullptr;
    Ogre::Viewport* viewport = nullptr;
    bool software = false;
    bool splashed = true;   // nothing of its own has been drawn yet
    bool interfaceRests = false;
    std::chrono::steady_clock::time_point drawnAt;
    double shownTime = 0;   // game time of the last picture
    double tidiesAt_s = kNever;

    ~OpenWindow() {
        root.reset();
        log.reset();
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
};
/// Not destroyed by a program that ends without close(): the system does it, in an order that suits everyone.
OpenWindow* opened = nullptr;

std::vector<std::function<void()>>& farewells() {
    static std::vector<std::function<void()>> all;
    return all;
}

std::vector<std::function<void()>>& releases() {
    static std::vector<std::function<void()>> all;
    return all;
}

std::multimap<int, std::function<void(float)>>& preparations() {
    static std::multimap<int, std::function<void(float)>> all;
    return all;
}

OpenWindow& open() {
    check(opened != nullptr, "nothing can be drawn: no window is open");
    return *opened;
}

/// The software driver gives its memory back after every draw unless the heap keeps it: four times the frame time.
/// M_MMAP_THRESHOLD must stay as it is: on the heap, the driver's large aligned blocks leave holes that never fill.
void keepDrawingMemory() { mallopt(M_TRIM_THRESHOLD, 512 << 20); }

/// Each kind of driver has its variable; without it, shaders lie outside the player's folder.
void keepShaders() {
    std::error_code ignored;
    std::filesystem::create_directories(Folders::cache(), ignored);
    for (const char* kind : {"MESA_SHADER_CACHE_DIR", "__GL_SHADER_DISK_CACHE_PATH"})
        setenv(kind, Folders::cache().c_str(), 0);
}

void startLibrary(OpenWindow& s, const std::string& logFile) {
    s.log = std::make_unique<Ogre::LogManager>();
    s.log->createLog(logFile, true, false, logFile.empty())->addListener(&s.complaints);
    s.root = std::make_unique<Ogre::Root>("", "", "");
    for (const char* plugin : {"RenderSystem_GL3Plus", "Plugin_ParticleFX", "Codec_STBI"})
        s.root->loadPlugin(text(OGRE_PLUGINS, "/", plugin));
    s.root->setRenderSystem(s.root->getRenderSystemByName("OpenGL 3+ Rendering Subsystem"));
    s.root->initialise(false);
}

std::string handleOf(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    check(SDL_GetWindowWMInfo(window, &info), "the window has no handle: ", SDL_GetError());
    return text(uint64_t(info.info.x11.window));
}

/// Much is made in other ways for a software driver, from the first texture on. So a tiny hidden window asks for the
/// driver first; it stays, since closing it would take the shaders along.
bool askForSoftware(Ogre::Root& root) {
    const Ogre::NameValuePairList hidden{{"hidden", "true"}, {"vsync", "false"}};
    auto* probe = root.createRenderWindow("probe", 1, 1, false, &hidden);
    probe->setAutoUpdated(false);
    // To see on any computer what a graphics card draws.
    if (const char* as = std::getenv("QUARRIX_DRAW_AS"); as && std::string_view(as) == "card") return false;
    const auto driver = root.getRenderSystem()->getCapabilities()->getDeviceName();
    return driver.find("llvmpipe") != driver.npos || driver.find("softpipe") != driver.npos;
}

void openTarget(OpenWindow& s) {
    s.software = askForSoftware(*s.root);
    const Ogre::NameValuePairList options{
        {"parentWindowHandle", handleOf(s.window)},
        {"vsync", s.software ? "false" : "true"},
        {"hidden", "true"}};   // the splash is to be seen until it has a picture
    SDL_Point size;
    SDL_GetWindowSize(s.window, &size.x, &size.y);
    s.target = s.root->createRenderWindow("game", unsigned(size.x), unsigned(size.y), false, &options);
    Ogre::TextureManager::getSingleton().setDefaultNumMipmaps(8);
    s.scene = s.root->createSceneManager();
}

/// Once it is known how it is drawn.
void openFilm(OpenWindow& s) {
    s.viewport = &finish::open(*s.scene, *s.target);
    s.viewport->setBackgroundColour(kNight);
    s.viewport->setVisibilityMask(kSeen);
}

/// What OpenGL says of itself; empty when there is none like that.
std::string openGlVersion(int major, int minor) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, major);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, minor);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, major < 3 ? 0 : SDL_GL_CONTEXT_PROFILE_CORE);
    std::string version;
    SDL_Window* probe = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    if (SDL_GLContext context = probe ? SDL_GL_CreateContext(probe) : nullptr) {
        using GetString = const char* (*)(unsigned);
        const auto get = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
        constexpr unsigned kVersion = 0x1F02;
        const char* name = get ? get(kVersion) : nullptr;
        version = name ? name : "?";
        SDL_GL_DeleteContext(context);
    }
    if (probe) SDL_DestroyWindow(probe);
    return version;
}

/// The drawing library dies of an older one, in an exception of its own.
std::string lackOfOpenGl() {
    // Without a driver the display answers the probe by an error that would end the program.
    const auto usual = XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });
    const bool suffices = !openGlVersion(3, 3).empty();
    const std::string offered = suffices ? "" : openGlVersion(1, 0);
    XSetErrorHandler(usual);
    if (suffices) return {};
    return text("The game needs OpenGL 3.3, and this computer's graphics driver offers ",
                offered.empty() ? "none" : "only " + offered, ". A newer driver may help.");
}

SDL_Rect roomFor(const WindowSettings& settings) {
    constexpr int kTitleBar = 40, kMiddle = SDL_WINDOWPOS_CENTERED;
    SDL_Rect screen;
    if (!settings.fits || SDL_GetDisplayUsableBounds(0, &screen) != 0)
        return {kMiddle, kMiddle, settings.width, settings.height};
    screen.h -= kTitleBar;
    const float share =
        std::min({1.0f, float(screen.w) / float(settings.width), float(screen.h) / float(settings.height)});
    const int width = int(float(settings.width) * share), height = int(float(settings.height) * share);
    return {kMiddle, screen.y + (screen.h - height) / 2, width, height};
}

}   // namespace

std::string Renderer::open(const WindowSettings& settings) {
    check(!opened, "the window is open already");
    keepDrawingMemory();
    keepShaders();
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11");   // else SDL opens windows that nobody sees where there is no display
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return text("there is no display: ", SDL_GetError());
    auto fresh = std::make_unique<OpenWindow>();
    const auto flags = SDL_WINDOW_RESIZABLE | (settings.hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_SHOWN) |
                       (settings.maximised ? SDL_WINDOW_MAXIMIZED : 0);
    const auto [x, y, width, height] = roomFor(settings);
    fresh->plainSize = {width, height};
    fresh->window = SDL_CreateWindow(settings.title.c_str(), x, y, width, height, flags);
    if (!fresh->window) return text("the window does not open: ", SDL_GetError());
    SDL_SetWindowMinimumSize(fresh->window, std::min(width, kSmallestWindow.x), std::min(height, kSmallestWindow.y));
    if (settings.full) SDL_SetWindowFullscreen(fresh->window, SDL_WINDOW_FULLSCREEN_DESKTOP);
    if (!settings.hidden) splash::show(*fresh->window);
    if (const std::string lack = lackOfOpenGl(); !lack.empty()) return lack;
    try {
        startLibrary(*fresh, settings.logFile);
        openTarget(*fresh);
    } catch (const std::exception& problem) {
        return text("OpenGL 3.3 does not start: ", problem.what());
    }
    opened = fresh.release();
    openFilm(*opened);
    return {};
}

void Renderer::close() {
    if (!opened) return;
    for (auto& farewell : farewells()) farewell();
    finish::close();
    delete opened;
    opened = nullptr;
}
void Renderer::beforeClose(std::function<void()> work) { farewells().push_back(std::move(work)); }
bool Renderer::isOpen() { return opened != nullptr; }
SDL_Window* Renderer::window() { return ::open().window; }

WindowSettings Renderer::settings() {
    const auto& s = ::open();
    const Uint32 flags = SDL_GetWindowFlags(s.window);
    return {.width = s.plainSize.x,
            .height = s.plainSize.y,
            .full = (flags & SDL_WINDOW_FULLSCREEN) != 0,
            .maximised = (flags & SDL_WINDOW_MAXIMIZED) != 0};
}

bool Renderer::software() { return ::open().software; }

static Vec2 withoutWindow{1280, 720};   // rules ask where things lie on the screen when nothing is drawn, too
void Renderer::sizeWithoutWindow(Vec2 pixels) { withoutWindow = pixels; }

Vec2 Renderer::size() {
    if (!opened) return withoutWindow;
    const auto& target = *::open().target;
    return {float(target.getWidth()), float(target.getHeight())};
}

void Renderer::size(Vec2 pixels) { SDL_SetWindowSize(::open().window, int(pixels.x), int(pixels.y)); }

void Renderer::sizeAtOnce(Vec2 pixels) {
    if (pixels == size()) return;
    size(pixels);
    resized();
    ::open().target->swapBuffers();   // only then does the driver make buffers of the new size
}

void Renderer::resized() {
    auto& s = ::open();
    s.target->windowMovedOrResized();
    if (!(SDL_GetWindowFlags(s.window) & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MAXIMIZED)))
        SDL_GetWindowSize(s.window, &s.plainSize.x, &s.plainSize.y);
    const Vec2 now = size();
    if (now.y > 0) s.viewport->getCamera()->setAspectRatio(now.x / now.y);
}

void Renderer::prepare(float share) {
    for (auto& [order, work] : preparations()) work(share);
}

/// The window's own surface comes over the splash without a colour of its own: nothing flashes in between.
static void uncover(OpenWindow& s) {
    Display* display = nullptr;
    Window surface = 0;
    s.target->getCustomAttribute("XDISPLAY", &display);
    s.target->getCustomAttribute("WINDOW", &surface);
    XSetWindowBackgroundPixmap(display, surface, None);
    XMapWindow(display, surface);
    XSync(display, False);   // OpenGL speaks to the desktop by a line of its own
}

void Renderer::beforeRelease(std::function<void()> work) { releases().push_back(std::move(work)); }
void Renderer::releaseUnused() {
    if (!opened) return;
    for (auto& release : releases()) release();
    textures::releaseUnused();
    constexpr double kFirstPictures_s = 10;   // they take more than the later ones
    opened->tidiesAt_s = Clock::real + kFirstPictures_s;
}

/// About 10 ms of the processor.
static void giveMemoryBack(OpenWindow& s) {
    if (Clock::real < s.tidiesAt_s) return;
    s.tidiesAt_s = kNever;
    malloc_trim(0);
}

static void render(OpenWindow& s, float share) {
    const bool first = std::exchange(s.splashed, false);
    if (first) uncover(s);
    s.viewport = &finish::expose();
    // Particles and trails live on game time: they rest in a pause.
    const double shown = Clock::now - Clock::delta * (1 - share);
    s.root->renderOneFrame(Ogre::Real(std::max(0.0, shown - s.shownTime)));
    s.shownTime = shown;
    s.drawnAt = std::chrono::steady_clock::now();
    if (first) splash::end(*s.window);
    giveMemoryBack(s);
}

void Renderer::draw(float share) {
    prepare(share);
    render(::open(), share);
}

bool Renderer::drawIfWorthIt(float share) {
    auto& s = ::open();
    if (SDL_GetWindowFlags(s.window) & SDL_WINDOW_MINIMIZED) return false;
    prepare(share);
    if (sceneHidden() && s.interfaceRests) {
        const auto now = std::chrono::steady_clock::now();
        if (now < s.drawnAt + kLongestRest) return false;
        if (s.software) {   // whose drivers keep the last picture: it need not be drawn again
            s.target->swapBuffers();
            s.drawnAt = now;
            return false;
        }
    }
    render(s, share);
    return true;
}

void Renderer::interfaceRests(bool yes) { ::open().interfaceRests = yes; }

void Renderer::beforePicture(int order, std::function<void(float share)> work) {
    preparations().emplace(order, std::move(work));
}

void Renderer::sceneHidden(bool yes) { ::open().viewport->setVisibilityMask(yes ? 0 : kSeen); }
bool Renderer::sceneHidden() { return opened && opened->viewport->getVisibilityMask() == 0; }

bool Renderer::shot(const std::string& file) {
    constexpr int kQuality = 90;
    if (file.ends_with(".jpg")) return writeFile(file, jpegBytes(capture::window(), kQuality));
    return writePng(capture::window(), file);
}

Ogre::SceneManager& drawing::scene() { return *open().scene; }
Ogre::RenderWindow& drawing::window() { return *open().target; }
Ogre::Viewport& drawing::viewport() { return *open().viewport; }
