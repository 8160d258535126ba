#pragma once
#include <span>
#include <string_view>

/// What somebody presses who wants to get somewhere. He tries the likely buttons first, and those less that have not
/// helped.
struct Way {
    std::span<const std::string_view> buttons;   ///< how their families end; the likeliest first
    std::span<const std::string_view> keys;
    bool triesAll;   ///< in the end also every other button
    float patience_s;
};

namespace ways {
constexpr std::string_view kHomeButtons[] = {
    "leaving/yes", "stopping/yes", "question/yes", "page/leave", "/language-en", "offline/answers/go", "/no", "/cancel",
    "/claim", "/decline", "/leave", "/exit", "/stop", "/close", "/back", "/ok", "/skip", "/go-on", "/continue", "/done",
    "/next", "/menu", "/start", "/resume", "/corner-cross",
    // a new player has to fill in his profile
    "form/nickname", "form/city", "/use", "/choose-avatar", "/save", "/pick", "/team-#"};
constexpr std::string_view kHomeKeys[] = {"Escape", "Space"};
constexpr Way kHome{kHomeButtons, kHomeKeys, true, 400};

constexpr std::string_view kIntoButtons[] = {
    "/start", "/apply", "league/play", "cup/play", "/next", "/team-#",   "/open", "/ours",  "/theirs",
    "/play",  "/go-on", "/ok",         "/claim",   "/no",   "/continue", "/skip", "/leave", "/close"};
/// From a competition's hub or a challenge's form.
constexpr Way kIntoGame{kIntoButtons, {}, false, 30};

constexpr std::string_view kTrainingButtons[] = {"/start", "/train", "/go-on", "/skip", "/no", "/close"};
constexpr Way kIntoTraining{kTrainingButtons, {}, false, 60};

constexpr std::string_view kOutOfTrainingButtons[] = {
    "stopping/yes", "/claim", "/real-match", "/skip", "/no",           "/cancel",  "/resume",
    "/go-on",       "/close", "/back",       "/done", "main-bar/stop", "/show-all"};
constexpr Way kOutOfTraining{kOutOfTrainingButtons, kHomeKeys, true, 400};

constexpr std::string_view kOnButtons[] = {
    "go-on/result", "/no",           "/cancel",         "/claim", "/resume",    "/go-on",
    "/continue",    "/decline",      "/real-match",     "/start", "setup/play", "/next",
    "/skip",        "/ok",           "/done",           "/close", "/back",      "/corner-cross",
    "house/leave",  "watching/stop", "time-out/toggle", "/save",  "/train",     "/free-kick"};
constexpr std::string_view kOnKeys[] = {"Space", "Space", "Return", "Up", "Left", "Down", "Right", "S", "D", "W", "A"};
/// On with the game that he is in.
constexpr Way kOn{kOnButtons, kOnKeys, false, 400};
}   // namespace ways
