#pragma once
#include "engine/core.hpp"

/// The supporters' chat of a match and its ticker.
class ChatManager_Script : public Component {
public:
    static inline Instance<ChatManager_Script> instance;
    void DrawChatLine() {}   ///< the next message on the ticker
    void Klik_ChatLine_Show() {}
    void Klik_ChatLine_Hide() {}
};
