#pragma once
#include <vector>

/// A message in a match's chat.
class Chat {
public:
    static std::vector<Chat> listChat;   ///< those loaded
};
inline std::vector<Chat> Chat::listChat;
