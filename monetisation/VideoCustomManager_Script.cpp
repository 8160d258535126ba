/*
 * Plays a video from the address in the server's settings and has it paid when it has run to its
 * end. Klik_Play_Video opens the window and sets a flag, which onUpdate turns into the PlayVideo
 * routine. That routine prepares the link, starts the player and waits for its final state.
 * Cancelling ends the routine, so the payment after the wait is not reached.
 */
#include "monetisation/VideoCustomManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widget.hpp"
#include "engine/video/video.hpp"
#include "monetisation/RewardManager_Script.hpp"

static auto motivationalVideoExposed =
    Exposed<VideoCustomManager_Script>("VideoCustomManager_Script")
        .FIELD(videoWindow)
        .FIELD(videoController)
        .FIELD(notice)
        .HANDLER(Klik_Cancel_Video);

Routine VideoCustomManager_Script::ReadSettings() {
    // Until the settings have been read, url is empty and enabled is false, so a click gets the
    // message that no video is available.
    co_await Until([] { return FirebaseManagement::IsReady() && ClassTeam::isInitTimDone; });
    co_await RealSeconds(5);
    url = Settingan::getVideoMotivationalCustomUrl();
    enabled = Settingan::getVideoMotivationalCustomEnable();
}

void VideoCustomManager_Script::Klik_Play_Video() {
    if (url.empty() || !enabled)
        return SplashManager_Script::instance->Show(Bahasa::Translate("VIDEO_BELUM_TERSEDIA"), 3);
    isPlayVideo = true;
    notice->translate("PLEASE_WAIT");
    videoWindow->setActive(true);
}

void VideoCustomManager_Script::onUpdate() {
    // The flag is cleared as it is read, so one click starts the routine once and not again in
    // every frame.
    if (std::exchange(isPlayVideo, false)) playing.restart(PlayVideo());
}

/// On real time: the shop, which leads here, also opens while a match stands still.
Routine VideoCustomManager_Script::PlayVideo() {
    using State = VideoPlayer::State;
    co_await RealSeconds(1);
    videoController->prepareLink(url);
    // With the second before it, play comes about 3 s after the routine starts, and the link has 2
    // s to prepare.
    co_await RealSeconds(2);
    videoController->play();
    // There is no time limit. Failed has to end the wait too, or a broken video would hold the
    // routine until the player cancels.
    co_await Until([this] {
        return videoController->state() == State::Ended || videoController->state() == State::Failed;
    });
    // After a failure the window stays open with the notice, and nothing is paid.
    if (videoController->state() == State::Ended) RewardManager_Script::instance->Klik_Finished_Video_Motivational();
    else notice->translate("VIDEO_BELUM_TERSEDIA");
}

void VideoCustomManager_Script::Klik_Cancel_Video() {
    // Cleared as well as the routine, because a cancel before the next onUpdate would otherwise
    // still start the video behind a closed window.
    isPlayVideo = false;
    playing.end();
    videoController->pause();
    Klik_Close_Done_Video();
}

void VideoCustomManager_Script::Klik_Close_Done_Video() { videoWindow->setActive(false); }

int64_t VideoCustomManager_Script::GetLastPlay() const {
    // With nothing saved the default "0" is parsed, which gives the 0 that stands for never.
    return Utiliti::parseLong(store().getData(VIDEO_CUSTOM_LAST_PLAY, "0"));
}
void VideoCustomManager_Script::SetLastPlay() {
    store().saveData(VIDEO_CUSTOM_LAST_PLAY, text(Utiliti::GetTimeMillis()));
}
