#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/core.hpp"

class Popup;
class Widget;

/// The window through which something is shared: it shows the words, copies them, or hands their link to the desktop.
/// The game's time stands while it is open.
class ShareSheet : public Component {
public:
    static inline Instance<ShareSheet> instance;

    struct Offer {
        std::string words, link;   ///< the link stands in the words, too
        std::string subject = {};
        std::string target = {};   ///< the app that they are meant for
        /// "Shared" or "NotShared", and where it went.
        std::function<void(std::string_view result, std::string_view target)> done = {};
    };
    void Share(Offer what);
    static bool IsInstalled(std::string_view app);   ///< the desktop lists a program of that id

    void Klik_Copy(), Klik_OpenLink(), Klik_Close();

    Ref<Popup> window;
    Ref<Widget> heading, words;

private:
    void Finish(std::string_view result, std::string_view target);
    Offer offer;
    TimeHold reading;
};
