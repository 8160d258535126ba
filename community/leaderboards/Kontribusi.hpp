#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/OrderedMap.hpp"

/// A contribution as the store keeps it.
class Kontribusi {
public:
    static constexpr const char *TABLE = "kontribusi", *KEY_LIGA = "LIGA-", *KEY_CLASSICO = "CLASSICO-",
                                *KEY_LIGA_PERINGKAT = "LIGA-PERINGKAT-";
    static constexpr const char *DELIMITER_ROW = "xRRx", *DELIMITER_COL = "xCCx", *DELIMITER_KOMPONEN = "xCKLSCx";
    static OrderedMap<std::string, Kontribusi> mapKontribusi;

    static std::string toString(const Kontribusi& record);
    static std::optional<Kontribusi> toObject(std::string_view data);   ///< nothing when the text is damaged
    static void save();
    static void Load();   ///< damaged records are passed over

    std::string firebase_key;
    int rank = 0, tim_kita = 0, tim_lawan = 0;
    std::string score_key, kunci;   ///< the pair of teams; its own key
    int tanding = 0;                ///< matches
    int win = 0, draw = 0, poin = 0, score_kita = 0, score_lawan = 0;
    int64_t last_update = 0;
    std::string last_update_str;
};

/// A supporter in a list of contributions that comes as one text.
class KontribusiLeaderboard {
public:
    static constexpr const char *TABLE = "kontribusi_leaderboard_new", *DELIMITER_ITEM = "xCICx",
                                *DELIMITER_KOMPONEN = "xCPCx";
    static std::map<std::string, std::vector<KontribusiLeaderboard>> map;

    /// The list takes the place of the key's old one. Items with too few fields are passed over.
    static void ParseData(const std::string& key, std::string_view data, std::string_view tanggal);

    std::string firebase_key, score_key, hash_id;
    int tim_kita = 0, tim_lawan = 0, poin = 0, rank = 0, score_kita = 0, score_lawan = 0, tanding = 0, win = 0,
        draw = 0;
    std::string nickname, asal, tanggal;
};
