#pragma once
#include <string>
#include <vector>

/// Another game of ours, offered in a list.
class GameLain {
public:
    static inline const std::string TABLE = "game_lain";
    static std::vector<GameLain> listGameLain;

    std::string firebase_key, pesan, gambar, link;
    int urutan = 0;
};
inline std::vector<GameLain> GameLain::listGameLain;
