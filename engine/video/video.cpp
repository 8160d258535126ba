/*
 * Plays one film at a time through a chain of routines kept in work_: fetch, for links only, then
 * load, then project. Each starts the next as its last step, and forget() ends whichever is there.
 * onUpdate moves the clock time_s_ on, while project keeps asking a worker for the picture of that
 * time, so late pictures never hold the clock back. state_ ties the two together: both act only
 * while it is Ready.
 */
#include "engine/video/video.hpp"

#include <Ogre.h>

#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/web.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/workers.hpp"
#include "engine/sound/sound.hpp"
#include "engine/ui/widgets.hpp"
#include "engine/video/reel.hpp"

constexpr float kLongestFetch_s = 120;

static auto videoExposed = Exposed<VideoPlayer>("VideoPlayer").FIELD(screen).FIELD(progress).FIELD(speaker);

void VideoPlayer::prepareShipped(const std::string& name) { prepareFile(pathIn(Folders::shipped(), name)); }

void VideoPlayer::prepareFile(const std::string& path) {
    forget();
    work_.restart(load([path] { return readFile(path).value_or(""); }));
}

void VideoPlayer::prepareLink(const std::string& link) {
    forget();
    // Failed has to be set after forget(), which resets the state to Empty.
    if (link.starts_with("http://") || link.starts_with("https://")) work_.restart(fetch(link));
    else state_ = State::Failed;
}

Routine VideoPlayer::fetch(std::string link) {
    state_ = State::Preparing;
    WebAnswer answer = co_await WebRequest({.link = std::move(link), .limit_s = kLongestFetch_s});
    // A std::function must be copyable, and copies of it share this one string instead of
    // duplicating the film. It is moved out, so the function works once.
    const auto bytes = std::make_shared<std::string>(answer.ok() ? std::move(answer.body) : "");
    work_.restart(load([bytes] { return std::move(*bytes); }));
}

Routine VideoPlayer::load(std::function<std::string()> bytes) {
    state_ = State::Preparing;
    // The sound is decoded in here as well, so the state stays Preparing until all of it is there.
    reel_ = co_await onWorker([bytes] { return Reel::open(bytes()); });
    state_ = reel_ ? State::Ready : State::Failed;
    if (!reel_) co_return;
    std::vector<float> sound = reel_->takeSound();
    if (!sound.empty()) speaker->clip(soundOf(std::move(sound), Reel::kChannels, Reel::kRate));
    work_.restart(project());
}

/// A slow machine leaves pictures out, so that they stay with the sound.
Routine VideoPlayer::project() {
    while (state_ == State::Ready) {
        // The worker holds its own share of the reel, which forget() may drop meanwhile. Waiting
        // for each answer keeps to one call at a time, as Reel demands. While paused the time
        // stands still and the answers come back empty.
        const auto rgba = co_await onWorker([reel = reel_, at_s = time_s_] { return reel->pictureAt(at_s); });
        if (!rgba.empty()) show(rgba);
    }
}

void VideoPlayer::show(const std::vector<uint8_t>& rgba) {
    // Even counts use the first picture, odd ones the second. Both outlast forget(), and the next
    // film refills them, as every reel has the same size.
    PicturePtr& picture = pictures_[size_t(picturesShown_++) % pictures_.size()];
    if (!picture) picture = painter().pixels(Reel::kWidth, Reel::kHeight, rgba);
    else if (Renderer::isOpen())
        Ogre::TextureManager::getSingleton()
            .getByName(painter().textureName(*picture), Ogre::RGN_DEFAULT)
            ->getBuffer()
            ->blitFromMemory(
                Ogre::PixelBox(Reel::kWidth, Reel::kHeight, 1, Ogre::PF_BYTE_RGBA, const_cast<uint8_t*>(rgba.data())));
    screen->picture(picture);
    screen->show();
}

void VideoPlayer::play() {
    playing_ = true;
    speaker->resume();
}

void VideoPlayer::pause() {
    playing_ = false;
    speaker->pause();
}

void VideoPlayer::onUpdate() {
    if (state_ != State::Ready || !playing_) return;
    // The first update after both Ready and play() only starts the sound; the clock moves from the
    // next one on.
    if (!std::exchange(sounding_, true)) return speaker->play();
    time_s_ = std::min(time_s_ + Clock::realDelta, reel_->length());
    progress->value(time_s_ / reel_->length());
    // Leaving Ready also ends the loop in project(). A film that ran through without one picture
    // counts as failed.
    if (time_s_ >= reel_->length()) state_ = picturesShown_ > 0 ? State::Ended : State::Failed;
}

void VideoPlayer::onDisable() { forget(); }

void VideoPlayer::forget() {
    // The routine ends before the fields it works on are reset. All of this comes before the check
    // below, so the film is let go even without its widgets.
    work_.end();
    reel_.reset();
    state_ = State::Empty;
    playing_ = sounding_ = false;
    time_s_ = 0;
    picturesShown_ = 0;
    if (!screen || !progress || !speaker) return;   // the scene is being taken down
    screen->hide();
    progress->value(0);
    speaker->stop();
    speaker->clip({});
}
