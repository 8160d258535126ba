/*
 * Gathers the list of nodes to sow, without touching the tree itself. AddDefaults makes settings,
 * promotions, quotes and boards for fixed lists of apps; AddContent turns the shipped record files
 * into competitions, teams and packages, finding the table by the beginning of the file name. Each
 * seed carries the condition under which Server::seed may replace what is stored.
 */
#include "backend/server/seeds.hpp"

#include <algorithm>
#include <filesystem>

#include "backend/server/ServerDefaults.hpp"
#include "engine/base/files.hpp"

constexpr int kPromotedApps[] = {102, 300, 203, 101, 201, 401, 402};   // promotions and quotes
constexpr int kAppsWithBoards[] = {102, 300, 203, 201, 101, 105, 106, 401, 402};

// These seeds name no condition and so stay Missing: a node that is already there keeps its
// values, even when the defaults change.
static void AddDefaults(const std::string& prefix, const std::string& assets, std::vector<Seed>& seeds) {
    // A file that cannot be read counts as an empty one, and the other seeds are still made.
    const ServerDefaults defaults(readFile(assets + "/backend/accounts.tsv").value_or(""));
    for (const int app : {ServerDefaults::kQuarrixAndroid, ServerDefaults::kQuarrixIOS, ServerDefaults::kIndonesia})
        seeds.push_back({Path(prefix + "soccer_setting", app), defaults.Settings(app)});
    for (const int app : kPromotedApps) {
        seeds.push_back({Path(prefix + "soccer_promo", app), ServerDefaults::Promotions()});
        seeds.push_back({Path(prefix + "soccer_quote", app), ServerDefaults::Quotes()});
    }
    for (const int app : kAppsWithBoards)
        seeds.push_back({Path(prefix + "soccer_banner_field", app), ServerDefaults::Boards()});
}

/// A record file of the content: "key ==> value", a line each.
static Value::Map ReadRecord(const std::string& file) {
    // A line is split at its first divider, so "a ==> b ==> c" gives "a" the value "b ==> c".
    // Lines without one are skipped, and of two lines with the same key the later counts.
    constexpr std::string_view divider = " ==> ";
    const std::string content = readFile(file).value_or("");
    Value::Map record;
    for (std::string_view rest = content; !rest.empty();) {
        const auto line = rest.substr(0, rest.find('\n'));
        // The last line may lack its line break; without the limit this would remove more than is
        // left.
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        if (const auto end = line.find(divider); end != line.npos)
            record[std::string(line.substr(0, end))] = line.substr(end + divider.size());
    }
    return record;
}

struct Kind {
    std::string_view file, table, metadata;
};
constexpr Kind kContent[] = {
    {"bundle_match_", "soccer_bundle_match", "match"}, {"bundle_team_", "soccer_bundle_team", "team"}};
constexpr std::string_view kPackage = "bundle_paket_";

static void AddContent(const std::string& prefix, const std::string& shipped, std::vector<Seed>& seeds) {
    // With an error code the iterator does not throw when the folder cannot be opened: the loop
    // then has no rounds and no content is sown.
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(shipped, missing)) {
        const std::string name = entry.path().filename();
        if (name.starts_with(kPackage)) {
            // "401_ID" is the list for a country, "401__COMMON" that for all others, "203" the only one of its app.
            std::string key = name.substr(kPackage.size());
            // Only the first "_" parts app and country: "401_ID" becomes 401/ID and "401__COMMON"
            // becomes 401/_COMMON.
            if (const auto end = key.find('_'); end != key.npos) key[end] = '/';
            const Value::Map record = ReadRecord(entry.path());
            const auto place = Path::fromText(text(prefix, "soccer_bundle_paket/", key));
            // A plain "401" beside a "401__COMMON" is left out: its list would lie at the very
            // node that has the lists of the countries below it.
            const bool hasCountries =
                key.find('/') == key.npos && std::filesystem::exists(entry.path().string() + "__COMMON");
            if (place && record.contains("match") && !hasCountries)
                seeds.push_back({*place, record.at("match"), Seed::Untouched});
        }
        for (const Kind& kind : kContent) {
            if (!name.starts_with(kind.file)) continue;
            const std::string id = name.substr(kind.file.size());
            const Value::Map record = ReadRecord(entry.path());
            // An empty record also means a file that could not be read; it must not replace a
            // stored one.
            if (!Path::isName(id) || record.empty()) continue;
            const int64_t version = record.contains("v") ? record.at("v").whole(1) : 1;
            seeds.push_back({Path(prefix + std::string(kind.table), id), record, Seed::Newer});
            // The metadata node repeats the version alone, under the same id, so a file with a
            // higher `v` renews both.
            seeds.push_back(
                {Path(prefix + "soccer_bundle_metadata", kind.metadata, id), Value::Map{{"v", version}}, Seed::Newer});
        }
    }
}

std::vector<Seed> AllSeeds(const std::string& prefix, const std::string& assets, const std::string& shipped) {
    std::vector<Seed> seeds;
    AddDefaults(prefix, assets, seeds);
    AddContent(prefix, shipped, seeds);
    return seeds;
}
