/*
 * Presents an offer to share in a window and reports how it ended. Share keeps the offer and holds
 * the game's time; copying, a link that opens, or closing then leads to Finish, which undoes the
 * hold and calls the offer's callback. The search for installed programs needs none of that state.
 */
#include "community/sharing/ShareSheet.hpp"

#include <cstdlib>
#include <filesystem>

#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/clipboard.hpp"
#include "engine/device/machine.hpp"
#include "engine/ui/widgets.hpp"

static auto shareSheetExposed =
    Exposed<ShareSheet>("ShareSheet")
        .FIELD(window)
        .FIELD(heading)
        .FIELD(words)
        .HANDLER(Klik_Copy)
        .HANDLER(Klik_OpenLink)
        .HANDLER(Klik_Close);

static std::string FromEnvironment(const char* name, std::string otherwise) {
    // A variable that is set but empty counts as unset.
    const char* value = std::getenv(name);
    return value && *value ? value : std::move(otherwise);
}

bool ShareSheet::IsInstalled(std::string_view app) {
    const std::string folders = text(FromEnvironment("XDG_DATA_HOME", FromEnvironment("HOME", "") + "/.local/share"),
                                     ":", FromEnvironment("XDG_DATA_DIRS", "/usr/local/share:/usr/share"));
    // With an error code a missing folder yields no entries instead of throwing.
    std::error_code unreadable;   // then it has no such program
    for (const std::string& folder : Utiliti::split(folders, ":"))
        for (const auto& entry : std::filesystem::directory_iterator(folder + "/applications", unreadable))
            if (entry.path().filename().string().starts_with(text(app, "."))) return true;
    return false;
}

void ShareSheet::Share(Offer what) {
    offer = std::move(what);
    if (offer.subject.empty()) heading->translate("UI_SHARE_GAME");
    else heading->text(offer.subject);
    words->text(offer.words);
    window->open();
    reading = slowTo(0);
}

void ShareSheet::Klik_Copy() {
    toClipboard(offer.words);
    toast("UI_SHARE_COPIED");
    Finish("Shared", offer.target.empty() ? "clipboard" : offer.target);
}

void ShareSheet::Klik_OpenLink() {
    // If the link does not open, the window stays, so the words can still be copied.
    if (Machine::openLink(offer.link)) Finish("Shared", "browser");
    else toast("UI_LINK_NOT_OPENED");
}

void ShareSheet::Klik_Close() { Finish("NotShared", ""); }

void ShareSheet::Finish(std::string_view result, std::string_view target) {
    reading.release();
    window->close();
    // Taken out of the offer before the call, so that another Finish cannot report the same offer
    // twice.
    if (const auto done = std::exchange(offer.done, {})) done(result, target);
}
