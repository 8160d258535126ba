// The community's components that have no source of their own, as scene and screen files name them.
#include "community/profiles/ChatManager_Script.hpp"

static auto chatExposed =
    Exposed<ChatManager_Script>("ChatManager_Script")
        .handler("Klik_ChatLine_Show", &ChatManager_Script::Klik_ChatLine_Show)
        .handler("Klik_ChatLine_Hide", &ChatManager_Script::Klik_ChatLine_Hide);
