#include "backend/server/rules.hpp"

#include <algorithm>

#include "backend/server/board_jobs.hpp"
#include "backend/server/names.hpp"
#include "backend/server/repeated.hpp"

enum Reading {
    Closed,
    Open,
    Moderators,
    Sender,   ///< of that message
};
enum Writing {
    Never,
    Create,     ///< only where nothing lies yet, and never in another player's name
    Signed,     ///< like Create, and "hash_id" says whose it is
    Briefly,    ///< the same, and it is "h" that says so
    Own,        ///< the place itself names the player
    OwnNote,    ///< the same, for a few plain fields
    Nickname,   ///< free ones and the own one: that settles two registrations at the same time
    Chat,       ///< like Signed, while messages are not looked through first
    Decide,     ///< moderators let a message through, remove it or mend its words; whose it is stays
};

struct Rule {
    std::string_view place;   ///< and everything below it; * is any name, $id and $mail are the player's own
    Reading reading;
    Writing writing;
};

constexpr Rule kRules[] = {
    // raw results, statistics and messages: sent, never read back
    {"soccer_runtime/*", Closed, Signed},
    {"soccer_clasico_raw/*", Closed, Create},
    {"soccer_challenge_top_raw/*", Closed, Briefly},
    {"challenge_barvek_result/*", Closed, Create},
    {"challenge_barvek_super/*", Closed, Create},
    {"score/*", Closed, Create},
    {"soccer_saran/*", Closed, Create},
    {"statistik/*", Closed, Create},
    {"soccer_statistik/raw/*", Closed, Create},
    {"soccer_statistik/*/*/*/*/*", Closed, Create},
    {"analytics/*/*", Closed, Create},
    {"soccer_chat_v2_temp/*/*", Closed, Signed},
    {"soccer_chat_v2/*/*", Open, Chat},

    // what belongs to one player
    {"akun/$id", Open, Own},
    {"soccer_bonus/*/$id", Open, OwnNote},
    {"soccer_challenge_lock/$id", Open, Own},
    {"email/$mail", Open, Own},
    {"username/*", Open, Nickname},

    {"moderator/$id", Open, Never},
    {"soccer_chat_temp", Moderators, Never},
    {"soccer_chat_temp/*", Sender, Decide},
    {"push/*", Open, Never},   // who knows the token is meant

    // what everybody sees
    {"remote_config", Open, Never},
    {"soccer_chat_v2", Open, Never},
    {"soccer_setting", Open, Never},
    {"soccer_promo", Open, Never},
    {"soccer_quote", Open, Never},
    {"soccer_banner_field", Open, Never},
    {"iklan", Open, Never},
    {"game_lain", Open, Never},
    {"soccer_bundle_paket", Open, Never},
    {"soccer_bundle_match", Open, Never},
    {"soccer_bundle_team", Open, Never},
    {"soccer_bundle_metadata", Open, Never},
    {"soccer_klasemen", Open, Never},
    {"soccer_daily_terbaik", Open, Never},
    {"soccer_daily_terbaru", Open, Never},
    {"soccer_daily_teraktif", Open, Never},
    {"soccer_duel_favorit", Open, Never},
    {"soccer_kontribusi", Open, Never},
    {"soccer_kontribusi_terbaik", Open, Never},
    {"soccer_challenge_best_level", Open, Never},
    {"soccer_sang_juara", Open, Never},
    {"soccer_clasico", Open, Never},
    {"soccer_challenge_top", Open, Never},
    {"Blebleb", Open, Never},   // boards without a path ask here and find it empty
};

std::string_view withoutPrefix(std::string_view path) {
    if (path.starts_with(kDevelopmentPrefix)) path.remove_prefix(kDevelopmentPrefix.size());
    return path;
}

std::string_view prefixOf(const Path& path) {
    return path.first().starts_with(kDevelopmentPrefix) ? kDevelopmentPrefix : "";
}

/// The table of that name which belongs to the same build as the path.
static std::string tableBeside(const Path& path, std::string_view table) { return text(prefixOf(path), table); }

static Value settingOfGame(const Path& beside, TreeDriver& tree, std::string_view key) {
    constexpr int kApp = 401;   // this game's settings; the backend holds those of sister games, too
    return tree.get(Path(tableBeside(beside, "soccer_setting"), kApp, key));
}

int64_t settingBeside(const Path& path, TreeDriver& tree, std::string_view key, int64_t otherwise) {
    return settingOfGame(path, tree, key).whole(otherwise);
}

static bool isModerator(const Caller& caller, const Path& beside, TreeDriver& tree) {
    return Path::isName(caller.id) && tree.get(Path(tableBeside(beside, kModeratorsTable), caller.id)).whole() == 1;
}

static bool isModeratorsNickname(const Path& entry, TreeDriver& tree) {
    const std::string prefix = settingOfGame(entry, tree, "MODERATOR_NICKNAME_PREFIX").text();
    return asSeen(entry.key()).starts_with(asSeen(prefix.empty() ? "qorvin_admin_" : prefix));
}

bool mayBear(const Caller& caller, std::string_view name, const Path& beside, TreeDriver& tree) {
    // What development builds send also reaches boards that all builds share.
    if (!prefixOf(beside).empty() && !mayBear(caller, name, Path("username"), tree)) return false;
    const bool isBlank = !name.empty() && isBlankName(name);
    const bool turnsRound = name.find("\u202D") != name.npos || name.find("\u202E") != name.npos;
    const auto isFree = [&](const std::string& seen) {
        const Path entry(tableBeside(beside, "username"), seen);
        const Value owner = tree.get(entry / "hash_id");
        if (owner.exists()) return owner.text() == caller.id;
        return !isModeratorsNickname(entry, tree) || isModerator(caller, entry, tree);
    };
    // Nicknames have small letters, and some great ones look like others of those.
    return !isBlank && !turnsRound && isFree(asSeen(name)) && isFree(asSeen(inSmallLetters(name)));
}

/// How many names of the path the place takes; 0 when it does not fit.
static int matches(std::string_view place, std::string_view path, const Caller& caller) {
    for (int names = 1;; ++names) {
        const auto wanted = place.substr(0, place.find('/')), name = path.substr(0, path.find('/'));
        const bool fits =
            wanted == "*"       ? !name.empty()
            : wanted == "$id"   ? !caller.id.empty() && name == caller.id
            : wanted == "$mail" ? !caller.mail.empty() && name == caller.mail
                                : name == wanted;
        if (!fits) return 0;
        if (wanted.size() == place.size()) return names;
        place.remove_prefix(wanted.size() + 1);
        path.remove_prefix(std::min(name.size() + 1, path.size()));
    }
}

static bool inOwnName(const Caller& caller, const Value& record) {
    for (const char* field : {"hash_id", "h"})
        if (const Value& id = record[field]; id.exists() && id.text() != caller.id) return false;
    return true;
}

/// What players send has a few fields and some hundred bytes. More would block the table for others, and each map
/// within it would take a row of its own.
static bool isPlain(const Value& record) {
    constexpr size_t kMostFields = 40, kMostBytes = 4 << 10;
    return record.map().size() <= kMostFields && record.json().size() <= kMostBytes &&
           std::ranges::none_of(record.map(), [](const auto& field) { return field.second.isMap(); });
}

static Path firstNames(Path path, int names) {
    while (path.depth() > names) path = path.parent();
    return path;
}

bool AccessRules::mayRead(const Caller& caller, const Path& path, TreeDriver& tree) {
    const auto allows = [&](const Rule& rule) {
        const int names = rule.reading == Closed ? 0 : matches(rule.place, withoutPrefix(path.text()), caller);
        if (!names || rule.reading == Open) return names > 0;
        if (rule.reading == Moderators) return isModerator(caller, path, tree);
        const Value message = tree.get(firstNames(path, names));
        return !message.exists() || inOwnName(caller, message);
    };
    return caller.tool || std::ranges::any_of(kRules, allows);
}

bool AccessRules::isNews(const Path& path) {
    return std::ranges::any_of(kRules, [&](const Rule& rule) {
        return rule.reading != Closed && matches(rule.place, withoutPrefix(path.text()), {});
    });
}

AccessRules::Update::Update(const Caller& caller, const std::map<Path, Value>& changes, TreeDriver& tree)
    : caller_(caller) {
    if (caller.tool) return;
    for (const auto& change : changes) {
        const Path& path = change.first;
        int names = 0;
        const auto isAbout = [&](const Rule& rule) {
            names = rule.writing == Never ? 0 : matches(rule.place, withoutPrefix(path.text()), caller);
            return names > 0;
        };
        const Rule* rule = std::ranges::find_if(kRules, isAbout);
        if (rule == std::end(kRules)) throw Refused(text("players may not write to ", path.text()));
        const auto [record, isNew] = records_.try_emplace(firstNames(path, names), Record{rule->writing, {}});
        if (isNew && rule->writing != Own) record->second.before = tree.get(record->first);
    }
}

void AccessRules::Update::lookAgain(TreeDriver& tree) const {
    for (const auto& [path, record] : records_)
        if (record.writing != Own) lookAt(path, record, tree);
}

void AccessRules::Update::lookAt(const Path& path, const Record& record, TreeDriver& tree) const {
    const Value &before = record.before, after = tree.get(path);
    const auto refuse = [&](const char* why) { throw Refused(text(path.text(), " ", why)); };
    if (!isPlain(after)) refuse("holds more than a record's fields");
    switch (record.writing) {
    case Never:
    case Own:
    case OwnNote: return;
    case Nickname:
        if (before.exists() && before["hash_id"].text() != caller_.id) refuse("belongs to another player");
        if (after.exists() && after["hash_id"].text() != caller_.id) refuse("would belong to another player");
        if (after.exists() && isBlankName(path.key())) refuse("would show no name");
        if (after.exists() && isModeratorsNickname(path, tree) && !isModerator(caller_, path, tree))
            refuse("is kept for moderators");
        return;
    case Decide: {
        if (!isModerator(caller_, path, tree)) refuse("is for moderators");
        if (!before.exists()) refuse("waits no more");
        Value::Map was = before.map(), is = after.map();
        for (const char* decided : {"status", "pesan"}) was.erase(decided), is.erase(decided);
        if (after.exists() && was != is) refuse("stays its sender's");
        return;
    }
    case Chat:
        if (settingBeside(path, tree, "MODERASI_CHAT", 1) == 1) refuse("takes only released messages");
        [[fallthrough]];
    case Signed:
    case Briefly:
        if (!after[record.writing == Briefly ? "h" : "hash_id"].exists()) refuse("does not say whose it is");
        [[fallthrough]];
    case Create:
        if (isResult(path) && !RawResult(std::string(path.key()), after, 0).isPossible())
            refuse("tells what nobody can play");
        if (before.exists() && after.exists() && inOwnName(caller_, before))
            throw Repeated(text(path.text(), " is there already"));
        if (before.exists()) refuse("is there already");
        if (!inOwnName(caller_, after)) refuse("would be in another player's name");
    }
}
