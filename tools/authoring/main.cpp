/// Makes the content of the game: `authoring records|settings|pictures|list|sheets ASSETS SHIPPED`.
#include <algorithm>
#include <iostream>
#include <map>
#include <ranges>

#include "backend/server/ServerDefaults.hpp"
#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "tools/authoring/pictures.hpp"
#include "tools/authoring/settings_file.hpp"
#include "tools/authoring/sheets.hpp"
#include "tools/made.hpp"

using namespace authoring;

namespace fs = std::filesystem;

namespace {
// Everything is collected in memory first, so a failed check throws before any shipped file is
// touched. The map holds one content a name, the later one winning, and its keys tell
// RemoveOutdated() which records are current.
void WriteRecords(const Catalogue& catalogue, const fs::path& shipped) {
    std::map<std::string, std::string> files;
    const auto add = [&](const RecordBook& book, std::string_view kind) {
        for (const auto& [key, record] : book) files[ShippedName(text(kind, key))] = record.fileText();
    };
    for (auto writer : Catalogue::kPackageWriters) add(catalogue.Packages(writer), "bundle_paket_");
    for (auto writer : Catalogue::kCompetitionWriters) add(catalogue.Competitions(writer), "bundle_match_");
    for (auto writer : Catalogue::kTeamWriters) {
        const auto teams = catalogue.Teams(writer);
        add(teams, "bundle_team_");
        // CheckRosters() has logged each faulty roster by now, which is what "above" in the
        // message points to.
        check(CheckRosters(teams, writer) == 0, "the teams above have not eleven players in teams.tsv");
    }
    files["shirt_numbers"] = catalogue.ShirtNumbers().fileText();
    // Needs the package writers to have run, since the common variant is copied from what they put
    // into the map.
    files["bundle_paket_401"] = files["bundle_paket_401__COMMON"];   // for a player whose country nobody knows

    for (const auto& [name, content] : files) WriteFile(shipped / name, content);
    RemoveOutdated(shipped, "records", std::views::keys(files));
}

/// One line with the name of every shipped file, this one included.
void WriteList(const fs::path& shipped) {
    // The list names itself from the start, because on a first run it is not yet in the folder;
    // the loop skips it so that a later run does not name it twice.
    std::vector<std::string> names = {"list_files.txt"};
    for (const auto& entry : fs::directory_iterator(shipped)) {
        const std::string name = entry.path().filename();
        if (entry.is_regular_file() && !name.ends_with("meta") && name != names[0]) names.push_back(name);
    }
    // A directory is read in no fixed order; sorting gives the same line for the same files. Each
    // name is followed by a semicolon, the last one too: "a;list_files.txt;".
    std::ranges::sort(names);
    std::string line;
    for (const auto& name : names) line += name + ';';
    WriteFile(shipped / "list_files.txt", line + '\n');
}

/// The settings of a new backend, for a first start that is not to ask it.
void WriteSettings(const fs::path& assets, const fs::path& shipped) {
    const ServerDefaults defaults(requireFile(assets / "backend/accounts.tsv"));
    std::string content;
    for (const auto& line : SettingsLines(defaults.Settings(ServerDefaults::kQuarrixAndroid))) content += line + '\n';
    WriteFile(shipped / "settingan", content);
}

// Returns 2 for a word that is no command, which main() answers with the usage line. The sums and
// the sheets go beside the shipped folder, not into it, so WriteList() does not pick them up.
int RunCommand(std::string_view what, const fs::path& assets, const fs::path& shipped) {
    fs::create_directories(shipped);
    if (what == "records") WriteRecords(Catalogue(assets), shipped);
    else if (what == "settings") WriteSettings(assets, shipped);
    else if (what == "pictures")
        DrawPictures(AllPictures(Catalogue(assets), Recipes(assets)), shipped, shipped.parent_path() / "pictures.sums");
    else if (what == "list") WriteList(shipped);
    else if (what == "sheets") DrawSheets(Catalogue(assets), shipped, shipped.parent_path() / "sheets");
    else return 2;
    return 0;
}
}   // namespace

int main(int count, char** arguments) {
    try {
        // The count includes the program's own name, so three arguments make 4. A wrong count and
        // an unknown command share the code 2, while an exception ends with 1.
        if (const int code = count == 4 ? RunCommand(arguments[1], arguments[2], arguments[3]) : 2; code != 2)
            return code;
        std::cerr << "authoring records|settings|pictures|list|sheets ASSETS SHIPPED\n";
        return 2;
    } catch (const std::exception& problem) {
        std::cerr << "authoring: " << problem.what() << '\n';
        return 1;
    }
}
