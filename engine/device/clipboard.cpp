/*
 * Text goes to the desktop's clipboard through SDL and into a copy kept here, which is what comes
 * back while SDL's video part is not running.
 */
#include "engine/device/clipboard.hpp"

#include <SDL.h>

static std::string ownClipboard;

void toClipboard(const std::string& text) {
    ownClipboard = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string fromClipboard() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return ownClipboard;
    char* held = SDL_GetClipboardText();
    const std::string text = held ? held : "";
    SDL_free(held);
    return text;
}
