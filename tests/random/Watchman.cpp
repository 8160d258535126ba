#include "tests/random/Watchman.hpp"

#include <algorithm>
#include <cstdio>

#include "app/AppManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/texts.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/stage.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "tests/random/RandomHands.hpp"

namespace {
constexpr float kLongestUnexplainedStop_s = 6;

/// How the lines begin in which the log tells of ordinary events. Every other line counts as an error.
constexpr std::string_view kOrdinaryLines[] = {
    // adverts, which he lets run out and fail
    "ShowBannerStandard", "Rewarded", "Interstitial", "MAX SDK Initialized", "The player skipped the video",
    "Video failed to show", "InMobi - Rewards Success", "Ads Custom Not Ready", "AppNext Error no fill",
    "AppNext Error not shown",
    // the backend
    "RemoteConfig configured", "Received a registration token", "The quote is for country", "Ada Perubahan Quote",
    "SignInWithGmail Canceled", "SignInWithGmail Got Error: there is no account", "File deleted successfully",
    "SignInWithPlayGames failed: the player has closed", "there is no file profile/",
    // what he has pressed
    "Klik_Animate", "Koreo Done", "Share result", "AddParticleGol", "Delete Tipe", "SaveTexture",
    "Klik_Liga_Klasemen_Info",
    // without a window his own goal texts are not painted
    "File Not Exist texture_"};
/// The reasons in lines that tell of the harm which he has done to the connection himself: also at the start, after
/// which he plays offline. Had the store not opened by itself, a line of its own would say so.
constexpr std::string_view kOwnDoings[] = {"the call did not reach the backend", "the backend's store is not open"};

std::string_view NameOfChallenge() {
    switch (ClassRuntime::instance->gameId) {
    case attempts::kVolley:   return "volley";
    case attempts::kBicycle:  return "bicycle";
    case attempts::kHeader:   return "header";
    case attempts::kFreeKick: return "free-kick";
    case attempts::kCurled:   return "banana";
    case attempts::kKeeping:  return "keeper";
    case attempts::kMoment:
        return AppManager_Script::instance->momenType == AppManager_Script::MOMEN_CORNER_KICK ? "corner" : "golden";
    case InGameExtended::CHALLENGE_MODE_PINALTI: return "penalty";
    default:                                     return {};
    }
}

/// A window, the sign of a pause, a lesson, or a button that he holds.
bool SeesWhyTimeStands() {
    return ui::stage.topPopup() || Probe::findShown("paused") ||
           InGameState_Script::instance->isOnTrainingGuideBeforeMatch_Started || !ui::stage.heldByKey.empty() ||
           !Input::touches().empty();
}

bool IsPaused() { return InGameState_Script::instance->gamePause || InGameExtended::instance->challengePause; }
}   // namespace

std::string_view Whereabouts() {
    if (AppManager_Script::instance && AppManager_Script::instance->soccer2D) return "table-soccer";
    const InGameState_Script& game = *InGameState_Script::instance;
    if (!game.OnGameMode) return "menus";
    if (const auto challenge = NameOfChallenge(); !challenge.empty()) return challenge;
    return game.onTrainingMode ? "training" : game.state == InGameState::PINALTI ? "shoot-out" : "match";
}

Watchman::Watchman(Experience& experience, bool tellsLog) : experience_(experience) {
    logBefore_ = logTo([this, tellsLog](std::string_view line) {
        if (tellsLog) std::puts(text("    log: ", line).c_str());
        Read(line);
    });
}

Watchman::~Watchman() { logTo(logBefore_); }

void Watchman::Read(std::string_view line) {
    if (std::ranges::any_of(kOrdinaryLines, [line](auto words) { return line.starts_with(words); })) return;
    if (std::ranges::any_of(kOwnDoings, [line](auto reason) { return line.find(reason) != line.npos; })) return;
    const std::lock_guard guard(errorsLock_);
    errors_.emplace_back(line);
}

void Watchman::Look() {
    constexpr int kFramesBetweenWindows = 8;
    experience_.spent_s[std::string(Whereabouts())] += Clock::realDelta;
    if (Clock::frame % kFramesBetweenWindows == 0) experience_.NoteShownWindows();
    std::vector<std::string> errors = SceneFile::reports();
    {
        const std::lock_guard guard(errorsLock_);
        std::ranges::move(std::exchange(errors_, {}), std::back_inserter(errors));
    }
    for (const std::string& error : errors) Complain(error);
    if (GlobalClass::ready) CheckWallet();
    CheckTime();
}

void Watchman::CheckWallet() {
    for (const WalletItem& item : kWalletItems)
        if (store().CountOf(item) < 0) Complain(text(item.name, " is below 0"));
}

void Watchman::CheckTime() {
    if (!std::exchange(wasPaused_, IsPaused()) && wasPaused_) ++experience_.counts["pauses"];
    stopped_s_ = Clock::scale > 0 || SeesWhyTimeStands() ? 0 : stopped_s_ + Clock::realDelta;
    if (stopped_s_ > kLongestUnexplainedStop_s) Complain("time stands still, and nothing shows why");
}

void Watchman::Complain(std::string_view what) {
    if (!complaints_.emplace(what).second) return;
    const std::string find =
        utf8::mended(text(what, " (at ", std::round(Clock::real * 100) / 100, " s in ", Whereabouts(), ", state ",
                          int(InGameState_Script::instance->state), ", time scale ", Clock::scale,
                          "; to press:", Pressable::Names(), ")"));
    std::puts(text("FIND ", find).c_str());
    experience_.finds.push_back(find);
}
