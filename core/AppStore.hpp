#pragma once
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "core/StoreText.hpp"
#include "core/StoreWriter.hpp"
#include "engine/core.hpp"

/// The store that holds nearly every persistent value of the game as a text under a key. Its values reach the disk by
/// themselves: every 10 s outside matches, in one too after a save that failed, and at the next frame after
/// SetAllowedToUpdate. GlobalClass is the one in use.
class AppStore : public Component {
public:
    using MaybeText = std::optional<std::string_view>;   ///< a value can be none

    static inline bool ready = false;   ///< the stored values are there: nothing reads before that
    static inline int APP_ID = 0;       ///< of this build, in database paths
    static inline std::string APP_NAME;

    /// The value under the key, else the default; empty for a value that is none.
    std::string getData(std::string_view key, std::string_view def) const;
    /// Tells a missing value from an empty one.
    std::optional<std::string> getData(std::string_view key, std::nullopt_t = std::nullopt) const;
    /// Values without a text are known until the game ends and never saved.
    void saveData(std::string_view key, MaybeText data);
    int getDataInt(std::string_view key, int def) const;   ///< the default also for texts that are no whole number
    void saveDataInt(std::string_view key, int data);
    void deleteData(std::string_view key);

    /// For what must not be lost: saves at the next frame, also in a match.
    void SetAllowedToUpdate() { isAllowedToUpdate = true; }
    int GetAppId() const;

    // ---- the saved text
    std::string mapToString();
    void stringToMap(std::string_view text);   ///< over what is there
    void LoadMapFromDB();
    void ResetAll();   ///< on the disk; what is in memory stays

    /// The player closes the window. False when something cannot be saved: he is told, and may close it once more.
    bool MayClose();

    void onWake() override;
    void onStart() override;
    void onUpdate() override;
    void onDisable() override;

private:
    static constexpr const char* kEntry = "ALL_DATA";   // the encrypted preference that holds everything
    void Set(std::string_view key, MaybeText data);
    void DropCachedRecords();
    void Save(), SaveRest();

    StoreValues mapData;
    StoreValues changes;                // since the last save; without a value: not in the saved text any more
    std::set<std::string> cachedKeys;   // of records that a save may drop
    StoreWriter writer{kEntry};
    bool mapDataUpdate = false;       // something has changed
    bool isAllowedToUpdate = false;   // a save at the next frame is asked for
    bool isOwed = false;              // the last save has failed
    bool tellsOfFailure = true;       // the player does not know yet that this was not saved
    double askedToClose_s = -100;     // real time
    float timeToUpdateDB = 0;         // s since the last timed save
};
