/*
 * Runs three timed title screens, the last of which can show a sponsor's picture instead of its
 * title. Each screen adds the frame's time to displayTitleTime and calls fadeSplash once its own
 * limit has passed. The sponsor screen looks for its picture once, at its start, and keeps it in
 * adaPromoIklan for drawing. The refresh runs apart from this: it writes a new picture to the
 * player's files, where a later start finds it before the shipped one.
 */
#include "legacy/intro/Splashes.hpp"

#include "backend/files/StorageManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/device/web.hpp"

namespace {
constexpr float kTitleShown_s = 4.4f, kFeaturedShown_s = 6.4f, kSponsorShown_s = 8.4f;
constexpr int kSplashWidth_px = 1280;   // at which pictures have their own size
// A sponsor's picture has to be wider than the first value to take the title's place.
constexpr float kSmallestSponsor_px = 10, kTitleRaised_px = 20;
constexpr const char* kSponsorFile = "sponsor-tolvash.png";

template <class Screen>
Exposed<Screen> ExposeTitle(const char* name) {
    return Exposed<Screen>(name)
        .text("imgTitle", artField(&Screen::imgTitle))
        .text("bgCover", artField(&Screen::bgCover))
        .FIELD(displayTitleTime);
}
auto splashExposed = ExposeTitle<SplashManager>("SplashManager");
auto featuredExposed = ExposeTitle<SplashFeaturedManager>("SplashFeaturedManager");
auto sponsorExposed = ExposeTitle<SplashSponsorManager>("SplashSponsorManager");

/// Empty when neither folder has it.
std::string SponsorPath() {
    // The player's folder comes first, so a downloaded picture wins over the shipped one.
    for (const std::string& folder : {Folders::files(), Folders::shipped()})
        if (const std::string path = pathIn(folder, kSponsorFile); readFile(path)) return path;
    return {};
}
}   // namespace

void TitleScreen::onStart() {
    // imgTitle is dereferenced here, so the scene must have set it before the start.
    const Vec2 size = ScaledSize(*imgTitle, ScreenWidth(), kSplashWidth_px);
    widthCover = size.x, heightCover = size.y;
}

void SplashManager::onUpdate() {
    displayTitleTime += Clock::delta;
    if (displayTitleTime > kTitleShown_s) fadeSplash();
}

void SplashFeaturedManager::onUpdate() {
    Gui::picture(WholeScreen(), bgCover);
    Gui::picture(CentredOnScreen({widthCover, heightCover}), imgTitle);
    displayTitleTime += Clock::delta;
    if (displayTitleTime > kFeaturedShown_s) fadeSplash();
}

void SplashSponsorManager::onStart() {
    // Replaces the base class's start without calling it: the title is stretched to the whole
    // screen, not scaled by its own size.
    widthCover = float(ScreenWidth()), heightCover = float(ScreenHeight());
    adaPromoIklan = CekPromoIklan();
}

void SplashSponsorManager::onUpdate() {
    Gui::picture(WholeScreen(), bgCover);
    // As heightCover is the screen's height, this comes to about -20: at 720 px, 360 - 360 - 20.
    const float top = float(ScreenHeight() / 2) - heightCover / 2 - kTitleRaised_px;
    if (adaPromoIklan && adaPromoIklan->size.x > kSmallestSponsor_px) DrawPromo();
    else Gui::picture({0, top, widthCover, heightCover}, imgTitle);
    displayTitleTime += Clock::delta;
    if (displayTitleTime >= kSponsorShown_s) fadeSplash();
}

PicturePtr SplashSponsorManager::CekPromoIklan() const {
    if (const std::string path = SponsorPath(); !path.empty()) {
        // Decides the log text alone; the picture is loaded the same way from either folder.
        const bool isFetched = path.starts_with(Folders::files());
        MyLogger::LogY(isFetched ? "Restore Image persistentDataPath sukses on item "
                                 : "Restore Image streamingAssetsPath sukses on item ");
        return painter().file(path);
    }
    const auto* files = StorageManager_Script::instance.get();
    // A null result is allowed: onUpdate then draws the title.
    return files ? files->GetImageTextureFromLocal(false, kSponsorFile) : nullptr;
}

void SplashSponsorManager::DrawPromo() const {
    Gui::picture(CentredOnScreen(ScaledSize(*adaPromoIklan, ScreenWidth(), kSplashWidth_px)), adaPromoIklan);
}

void SplashSponsorManager::updateSponsorServer() {
    const std::string today = Clock::localDate(), last = store().getSponsorUpdateTime().value_or("");
    MyLogger::LogY(text("UpdateSponsorServer ", today, " vs ", last, "::", today != last));
    // The dates are compared for being different, not later, so a clock set back by a day also
    // starts a download.
    if (today != last) start(DownloadSponsor(today));
    else if (!SponsorPath().empty()) updateSponsorSukses = true;
}

// The date is taken by value because the coroutine runs on after the caller's own string is gone.
Routine SplashSponsorManager::DownloadSponsor(std::string today) {
    updateSponsorSukses = false;
    const std::string link = text(Preferences::get("SPONSOR_SITE"), "/sponsor/", kSponsorFile);
    MyLogger::LogY("Donlot Image " + link);
    const WebAnswer answer = co_await WebRequest({link});
    const Bitmap picture = answer.ok() ? imageFromBytes(answer.body) : Bitmap();
    // The file is written only if the answer could be read as an image, so an error page does not
    // replace the picture of an earlier day.
    updateSponsorSukses = picture && writeFile(pathIn(Folders::files(), kSponsorFile), pngBytes(picture));
    if (updateSponsorSukses) {
        MyLogger::LogY("UpdateSponsorServer sukses on item ");
        // The day is noted only after success; after a failure the next call on the same day tries
        // again.
        store().setSponsorUpdateTime(today);
    }
    MyLogger::LogY(text("UpdateSponsorServer DONE updateSponsorSukses ? ", updateSponsorSukses));
}
