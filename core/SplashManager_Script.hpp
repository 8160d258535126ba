#pragma once
#include <deque>
#include <string>
#include <string_view>

#include "engine/core.hpp"

class Text;

/// The toast: a line of text over whatever is on the screen, for some seconds of real time. A new one replaces the one
/// before. Texts come translated.
class SplashManager_Script : public Component {
public:
    static inline Instance<SplashManager_Script> instance;

    void Show(std::string_view pesan, float val);   ///< seconds; 0 means 3
    void Hide();
    /// What the player must not miss, by its text's key: shown once he has a language, and never over another toast.
    static void Notify(std::string_view key);

    ~SplashManager_Script() override { notices.clear(); }
    void onWake() override { object().keep = true; }
    void onStart() override { Hide(); }
    void onUpdate() override;

    // ---- of the scene
    Ref<Object> window;
    Ref<Text> textMessage;

    // ---- the latest request; some callers write it themselves
    std::string message;
    bool showSplash = false;   ///< to be opened in the next frame
    float delay = -1;          ///< s to be seen; -1 once it has closed by itself
    float additional = 0;      ///< the same, and it stays
    float timeToHide = 0;      ///< s it has been seen

private:
    Routine ShowAsync();
    void ShowNextNotice();
    static inline std::deque<std::string> notices;
    bool isNoticeUp = false;   // the toast is the first of them
    float quiet_s = 0;         // since a toast was last seen, or the language chosen
};

/// Shows the text of that key, in the player's language.
void toast(std::string_view key, float seconds = 3);
