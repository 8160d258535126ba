#pragma once
#include <cstdint>
#include <string>
#include <vector>

class Value;

/// A message in a competition's chat.
class Chat {
public:
    static std::vector<Chat> listChat;   ///< those loaded, oldest first
    static Chat FromRecord(const Value& record);

    std::string pesan;        ///< what it says
    std::string nama, asal;   ///< its sender's nickname and city
    std::string hash_id;      ///< his install
    int jagoan = -1;          ///< the team he played with
    int status = 0;
    int64_t last_update = 0;   ///< ms since 1970, when it was sent
    int use_avatar = 0;        ///< 1: he has no photo
    std::string avatar_img;    ///< the file of his avatar
    std::string key = {};      ///< its name in the backend
    bool waits = false;        ///< a moderator reads it first; until then only its sender sees it

    // For displays that bring messages in one by one.
    static constexpr int DISPLAY_STATE_INITIAL = 0, DISPLAY_STATE_ONGOING = 1, DISPLAY_STATE_DONE = 2;
    int display_state = DISPLAY_STATE_INITIAL;
    float timeToDisplay = 0;   ///< s
    void initForDisplay() { display_state = DISPLAY_STATE_INITIAL, timeToDisplay = 0; }
};
inline std::vector<Chat> Chat::listChat;
