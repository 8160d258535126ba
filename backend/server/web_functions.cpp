/*
 * Answers who asks and what day it is, from the settings of this computer instead of a remote
 * service. The player's own country comes first, then the region in the locale, then the home
 * country; a headless run skips the machine's settings.
 */
#include "backend/server/web_functions.hpp"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "backend/server/periods.hpp"
#include "backend/server/value.hpp"
#include "engine/base/spelling.hpp"
#include "engine/device/machine.hpp"
#include "engine/scene/world.hpp"

constexpr const char* kHomeCountry = "ID";

/// "ID" of a computer that is set to "id_ID.UTF-8". Headless runs are equal everywhere.
static std::string regionOfMachine() {
    // The first one with a valid country wins, not the first that is set: with "C" in LC_ALL, LANG
    // still counts.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = world.headless ? nullptr : std::getenv(name);
        const std::string words = locale ? locale : "";
        const auto line = words.find('_');
        if (line != words.npos && isCountryCode(words.substr(line + 1, 2))) return words.substr(line + 1, 2);
    }
    return {};
}

/// The city that names the computer's time zone.
static std::string cityOfMachine() {
    std::error_code missing;
    // With an error code, a missing link does not throw but leads to the default below.
    const auto zone = std::filesystem::read_symlink("/etc/localtime", missing).string();
    if (world.headless || missing || zone.find("zoneinfo") == zone.npos) return "Jakarta";
    // "/usr/share/zoneinfo/America/New_York" gives "New York".
    std::string city = zone.substr(zone.rfind('/') + 1);
    std::ranges::replace(city, '_', ' ');
    return city;
}

Path WebFunctions::competitionsHere() {
    const std::string region = regionOfMachine();
    return Path("soccer_bundle_paket", 401, region.empty() ? kHomeCountry : region);
}

std::string WebFunctions::whoAsks(bool hasCompetitionsHere, const std::string& country) {
    std::string code = country;
    // The last part of that path is the country code, already replaced by the home country when
    // the region is unknown.
    if (!isCountryCode(code)) code = hasCompetitionsHere ? std::string(competitionsHere().key()) : kHomeCountry;
    return Value(Value::Map{{"ip", "127.0.0.1"},
                            {"user_agent", text("Quarrix/", Machine::version, " (Linux)")},
                            {"country", code},
                            {"city", cityOfMachine()}})
        .json();
}

// The division cuts milliseconds off: 1999 becomes 1.
std::string WebFunctions::dateAt(int64_t local_ms) { return timeSpelled(local_ms / 1000, "%Y-%m-%d"); }
