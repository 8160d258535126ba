// What a recorder of matches would tell, the sending of supporters' messages, and posts.
#include "community/sharing/SocialNetwork.hpp"
#include "config/Bahasa.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/web.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/ClassTicker.hpp"

// Keeps the state of match recordings, freezes the match for a video and sends supporters' ticker
// messages. Recorder events come in as separate calls that set flags, the thumbnail or the play
// and pause buttons for others to read. The ticker part turns a touch into the TICKER state, and
// sendTicker posts a message and reports through the info and popup fields.
static auto recorderExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(menuVideoPlay)
        .FIELD(menuVideoPause)
        .FIELD(recordingThumbnail)
        .FIELD(tickerService)
        .HANDLER(Klik_ShareScreenshot)
        .HANDLER(Klik_VideoContent_OpenFreeze);

// ---- recordings

std::vector<std::string> MatchAttic::GetVideoList(std::string_view dir) {
    constexpr uintmax_t kLargestEmpty = 10;   // bytes
    return MatchCaptures::RecordingsIn(dir, kLargestEmpty);
}

void MatchAttic::Klik_ShareScreenshot(const std::string& /*text*/) {
    for (const std::string& recording : GetVideoList(Folders::files() + "/")) logLine(recording);
}

void MatchAttic::RecordingStarted() {
    recordingStarted = isRecording = true;
    isRecordingFinished = isPaused = false;
}

// Mirrors RecordingStarted except for isPaused, which keeps its value until the next start clears
// it.
void MatchAttic::RecordingStopped() {
    isRecordingFinished = true;
    recordingStarted = isRecording = false;
}

void MatchAttic::ThumbnailTextureReady(std::shared_ptr<const Picture> texture, bool /*portrait*/) {
    // The picture is moved into thumbnailTexture first and shown from there, so the match keeps a
    // share in it for as long as the field holds it.
    recordingThumbnail->picture(thumbnailTexture = std::move(texture));
}

Routine MatchAttic::StartRecordingAfterStopped() {
    co_await GameSeconds(1);
    StartRecordingWithCustomLength();
}

void MatchAttic::Klik_VideoContent_OpenFreeze() {
    InGameState_Script& game = match();
    game.templateBannerDisplayed = false;
    // The match's own panels and the pad go away before the video panel appears, so that they do
    // not lie over it or take touches.
    game.DisableArr({game.templateBanner, game.popupScoreThin, game.popupToolbar, game.popupPerformanceActivePlayer});
    game.ApplySettingGamepadOff();
    game.popupVideoContent->setActive(true);
    // Kept in a field of the match, so the hold on time outlasts this call.
    game.videoHold = slowTo(0);
}

void MatchAttic::EndReachedPlayer() {
    // At the end of the video the play button returns in place of the pause button, ready for
    // another showing.
    menuVideoPlay->setActive(true);
    menuVideoPause->setActive(false);
}

// ---- the supporters' ticker

bool MatchAttic::isOnTickerIklan(float x, float y) {
    for (const auto& item : match().arrPesan) {
        // This test comes first, so a point that meets both counts as a plain hit and leaves the
        // state alone. A hit on just the inner part opens the ticker. The first item that answers
        // ends the search.
        if (item->IsKlik(x, y)) return true;
        if (!item->IsKlikInner(x, y)) continue;
        match().state = InGameState::TICKER;
        return true;
    }
    return false;
}

// The text is taken by value because it has to outlive the caller while the request is under way.
// It is joined to the address as it stands, so it must arrive as a ready query.
Routine MatchAttic::sendTicker(std::string tickerUrl) {
    infoPengirimanPesan = "Sending data...Please Wait..";
    const WebAnswer answer = co_await WebRequest({text(tickerService, "/ticker/kirim?", tickerUrl)});
    // A failure changes the info line and nothing else, so the confirmation stays open and the
    // user can try again.
    if (!answer.ok()) {
        infoPengirimanPesan = "Pesan Anda gagal dikirimkan. ";
        co_return;
    }
    infoPengirimanPesan = "Ticker Message telah terkirim dan akan dimoderasi dahulu.";
    // The popup's time starts from 0 together with its new text, and the two ticker dialogs close.
    timeToDisplayPopup = 0;
    popupMessage = text(Bahasa::Translate("BELI_SUKSES"), "\n", Bahasa::Translate("SISA_SALDO"), "0");
    showTickerKonfirmasi = showTickerTambahKoin = false;
}

// ---- posts

void MatchAttic::OnHideGame(bool isGameShown) {
    match().Status = "Success", match().LastResponse = text("OnHideGame, shown: ", int(isGameShown));
}

bool MatchAttic::hasPublishPermission() const { return Utiliti::isIn("publish_actions", SocialNetwork::Permissions()); }
