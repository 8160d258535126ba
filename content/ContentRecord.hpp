#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "backend/server/request.hpp"
#include "core/OrderedMap.hpp"

class Value;

/// A competition or team as files, caches and the backend hold it: texts by their keys, in the order of their source.
using ContentRecord = OrderedMap<std::string, std::string>;

/// How far something is with its record.
struct Loading {
    enum LoadStatus {
        INITIAL = 0,   ///< asked for: the next frame begins
        LOAD_DATA_WAITING = 1,
        LOAD_DATA_SUCCESS = 2,
        LOAD_DATA_FAILED = 3,   ///< begins anew after a while
        LOAD_DATA_EMPTY = 4,
        DONE = 5,
        NONE = 6,   ///< nobody has asked yet
    };
};

/// Record files: one line a key, "nama ==> Bali Taksu".
struct ContentFile {
    /// The file's text. A copy in the player's folder wins over the shipped one; nothing when there is neither.
    static std::optional<std::string> Text(const std::string& name);
    /// Nothing when a line has no separator or a key comes twice: half a record would be worse than none.
    static std::optional<ContentRecord> Parse(std::string_view text);
    static std::optional<ContentRecord> Read(const std::string& name);
    /// The competition ids of a package file, whatever the key before them.
    static std::optional<std::string> ParsePackage(std::string_view text);

    /// What the backend answers for a record: numbers as their texts. Nothing unless it is a map.
    static std::optional<ContentRecord> FromBackend(const Value& value);
    /// Whether a picture or sound that a record names ("team/team_bali.png") has been shipped or downloaded.
    static bool IsHere(std::string_view path);
    static Request<void> Download(const std::string& path);

    /// The record's `v`: 0 when that is no number, -1 when it has none.
    static int Version(const ContentRecord& record);
};
