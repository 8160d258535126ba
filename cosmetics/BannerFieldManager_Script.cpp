/*
 * Reads the paths of seven board pictures and puts each picture on its surface, driven by a state
 * that onUpdate polls. StartAsync sets the state to INITIAL once the services are ready; LoadData
 * then fills mat_url from the built-in set or the backend and raises isLoadingImage. LoadImageAll
 * answers that flag with one LoadMatBanner for each usable path, which takes the picture from the
 * cache or downloads it first. A failed or empty read returns to INITIAL after a wait.
 */
#include "cosmetics/BannerFieldManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "content/BundleOffline_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/render/surface.hpp"
#include "engine/scene/timer.hpp"
#include "engine/scene/workers.hpp"

static auto pitchBoardsExposed = Exposed<BannerFieldManager_Script>("BannerFieldManager_Script").FIELD(matBanner);

namespace {

constexpr float kBoardsRetry_s = 25, kBoardsReadAfter_s = 0.5f, kBoardsPicturesAfter_s = 1;
constexpr int64_t kLargestBoard_bytes = 3 * 1024 * 1024;
constexpr int kLargestBoard_px = 4096;
constexpr size_t kShortestBoardPath = 3, kLongestBoardPath = 200;

void LogBoards(std::string_view message) {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogChatManager, "BannerFieldManager", message);
}

std::string BoardKey(size_t board) { return text("mat_url_", board + 1); }

// Blank entries fail on length, so a board without a path is passed over. Bytes are compared as
// unsigned, or those above 127 could count as negative and be refused as control characters.
bool IsBoardPath(std::string_view path) {
    return path.size() >= kShortestBoardPath && path.size() <= kLongestBoardPath && !path.starts_with('/') &&
           path.find("..") == path.npos &&
           std::ranges::none_of(path, [](unsigned char c) { return c < ' ' || c == '\\'; });
}

bool BoardsCanStart() { return FirebaseManagement::HasBeenOnLine() && StorageManager_Script::instance->isInitDone; }

}   // namespace

void BannerFieldManager_Script::onStart() { start(StartAsync()); }

Routine BannerFieldManager_Script::StartAsync() {
    co_await Until(BoardsCanStart);
    state_nu = INITIAL;
}

void BannerFieldManager_Script::onUpdate() {
    if (state_nu == INITIAL) {
        // Changed before the routine starts, so the next frame does not start a second read.
        state_nu = LOAD_DATA_WAITING;
        start(LoadData());
    }
    if (state_nu == LOAD_DATA_FAILED && hasPassed(last_executed, kBoardsRetry_s)) state_nu = INITIAL;
    // Empty answers wait longer each time: 1 * 25 = 25 s, then 50 s, then 75 s.
    if (state_nu == LOAD_DATA_EMPTY && hasPassed(last_executed, float(empty_trial) * kBoardsRetry_s))
        ++empty_trial, state_nu = INITIAL;
    if (std::exchange(isLoadingImage, false)) start(LoadImageAll());
}

Routine BannerFieldManager_Script::LoadData() {
    co_await GameSeconds(kBoardsReadAfter_s);
    if (AppManager_Script::PlaysOffline()) {
        auto builtIn = BundleOffline_Script::GetBannerOffline();
        for (size_t i = 0; i < mat_url.size(); ++i) mat_url[i] = builtIn[BoardKey(i)];
    } else {
        const auto node =
            co_await backend.read(Path(FirebaseManagement::instance->TABLE_SOCCER_BANNER_FIELD, GlobalClass::APP_ID));
        if (node->map().empty()) {
            // An empty map comes from a good answer without entries as well as from a failed read;
            // the two wait differently.
            state_nu = node.ok() ? LOAD_DATA_EMPTY : LOAD_DATA_FAILED;
            LogBoards(node.ok() ? "no boards are set" : node.problem);
            co_return;
        }
        for (size_t i = 0; i < mat_url.size(); ++i) mat_url[i] = (*node)[BoardKey(i)].text();
    }
    state_nu = LOAD_DATA_SUCCESS;
    isLoadingImage = true;
}

Routine BannerFieldManager_Script::LoadImageAll() {
    co_await GameSeconds(kBoardsPicturesAfter_s);
    for (size_t i = 0; i < mat_url.size(); ++i)
        if (IsBoardPath(mat_url[i]))
            start(LoadMatBanner(i, text(mat_url[i], mat_url[i].ends_with("png") ? "" : ".png")));
}

/// Whatever fails, the board keeps the picture it has.
Routine BannerFieldManager_Script::LoadMatBanner(size_t board, std::string path) {
    const std::string name = StorageManager_Script::CacheName(path);
    if (StorageManager_Script::FindImage(false, name).empty()) {
        if (!FirebaseManagement::instance->storage) co_return;
        const auto bytes = co_await FirebaseManagement::instance->storage->fileBytes(path, kLargestBoard_bytes);
        const auto decode = [bytes] { return imageFromBytes(*bytes); };
        Bitmap picture;
        // A failed download leaves the picture empty, so the next test catches it too, along with
        // bytes that do not decode and sides over 4096 px.
        if (bytes.ok()) picture = co_await onWorker(decode);
        if (!picture || std::max(picture.width, picture.height) > kLargestBoard_px) {
            LogBoards(text(path, " is no picture for a board ", bytes.problem));
            co_return;
        }
        // Saved first, since the board takes its picture from what FindImage gives for the cache
        // name.
        StorageManager_Script::instance->SaveCache(path, picture);
    }
    matBanner.at(board)->picture = StorageManager_Script::FindImage(false, name);
}
