/*
 * Answers which competitions each app offers in each country and holds the checked tables the
 * other tools read. Packages takes a writer's name: the writers in kFixed get their rows as they
 * stand, while the two ZQV writers get one record per country, put together from kRegions by the
 * GetMatch methods. Those start from a base list and let AddOffers append what each region of the
 * country adds. The constructor refuses tables whose references do not hold, so a Catalogue that
 * exists has passed those checks.
 */
#include <algorithm>

#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "tools/authoring/catalogue.hpp"

namespace authoring {

namespace {
/// The regions in the order in which their countries are written, and what their players are offered besides the
/// competitions of the whole world. Some countries belong to two regions and get both offers.
struct Region {
    // The last three are ids already joined with ';', and an empty one means no offer of that
    // kind. Android joins league and cups, while iOS takes ios alone, so a new cup has to be
    // entered in both.
    std::string_view countries, league, cups, ios;
};
// kOfferOrder names these rows by index. A row added here but not there would still have its
// countries written, but without its offers.
constexpr Region kRegions[] = {
    {"ID MY TH SG PH BN MM VN LA KH TL AU", "1007", "1105;1110", "1105;1110;1011"},
    {"IN PK LK NP BD MV", "1008", "1112;1110", "1112;1110;1011"},
    {"SA AE QA OM LB EG IQ IR PS KW MA TN YE SY BH JO IR TJ TM KG AF UZ", "1009", "1113;1110", "1113;1110;1011"},
    {"JP KR KP CN TW MN HK MO", "1010", "1111;1110", "1111;1110;1010;1011"},
    {"AT BE HR CZ DK GB FI FR DE IT NL PL PT RU ES SE CH TR UA WA IS NO BA RS GR GE IE RO", "1015", "", ""},
    {"CA MX US PA HN HT CU GY JM NI SV", "1014", "1114;1115", "1114;1115;1014"},
    {"BR AR BO UY PY CL CO VE EC PE", "1014", "1106;1115", "1106;1115;1014"},
    {"ZA NG CM EG MA GH SD ML CI", "1016", "1116", "1116;1016"},
};
/// The offers are joined in another order than the countries are written.
constexpr int kOfferOrder[] = {0, 3, 1, 2, 4, 6, 5, 7};

struct Package {
    std::string_view writer, key, matches;
};
// A writer may have several rows, as SaveBundle_Paket_Quelvara has for 102 and 300; Packages
// returns them all in one book.
constexpr Package kFixed[] = {
    {"SaveBundle_Paket_Indonesia", "203", "1004;1302;1005;1102"},
    {"SaveBundle_Paket_AFF", "103", "1105;1308;1305"},
    {"SaveBundle_Paket_Lite", "105", "1309;1107"},
    {"SaveBundle_Paket_Lite_IOS", "106", "1309;1107"},
    {"SaveBundle_Paket_Quelvara", "102", "1106;1306;1307"},
    {"SaveBundle_Paket_Quelvara", "300", "1106;1307"},
};

// Skipping an empty offer keeps a stray ';' out of the list: for GB, whose region has no cups,
// Android ends with "1401;1321;1117;1015".
void Add(std::string& ids, std::string_view more) {
    if (more.empty()) return;
    if (!ids.empty()) ids += ';';
    ids += more;
}

void AddOffers(std::string& ids, std::string_view country, std::string_view Region::* offer) {
    // An empty text is found in every string, so without this the common package would get the
    // offers of all regions.
    if (country.empty()) return;
    // The search is for a piece of the text, which is exact as long as codes have two letters and
    // are parted by spaces. EG stands in rows 2 and 7, so its leagues become "1009;1016".
    for (int i : kOfferOrder)
        if (kRegions[i].countries.find(country) != std::string_view::npos) Add(ids, kRegions[i].*offer);
}

Record PackageRecord(std::string_view matches) {
    Record package;
    package.set("match", std::string(matches));
    return package;
}
}   // namespace

// All leagues come before all cups, also for a country of two regions: EG gets
// "1401;1321;1117;1009;1016;1113;1110;1116".
std::string Catalogue::GetMatch_ZQV_Android(std::string_view country) {
    std::string ids = "1401;1321;1117";
    if (country == "ID" || country == "MY") Add(ids, "1322");
    AddOffers(ids, country, &Region::league);
    AddOffers(ids, country, &Region::cups);
    return ids;
}

std::string Catalogue::GetMatch_ZQV_IOS(std::string_view country) {
    const bool home = country == "ID";
    std::string ids = home ? "1117;1402;1322;1321;1004;1301" : "1117;1322;1401;1321";
    AddOffers(ids, country, &Region::ios);
    // 1401 and 1402 change places: the one that is missing from the base list closes the list. JP
    // gets "1117;1322;1401;1321;1111;1110;1010;1011;1402".
    Add(ids, home ? "1401" : "1402");
    return ids;
}

RecordBook Catalogue::Packages(std::string_view writer) const {
    RecordBook book;
    for (const auto& package : kFixed)
        if (package.writer == writer) book.add(std::string(package.key), PackageRecord(package.matches));
    if (book.size() > 0) return book;

    const bool android = writer == "SaveBundle_Paket_ZQV_Android";
    check(android || writer == "SaveBundle_Paket_ZQV_IOS", "no packages of ", writer);
    // Both methods have the same signature, so the rest of the method is shared and differs by
    // platform only in offer and id.
    const auto offer = android ? GetMatch_ZQV_Android : GetMatch_ZQV_IOS;
    const std::string_view id = android ? "401" : "402";
    // No country means the base list alone: "1401;1321;1117" under "401/_COMMON".
    book.add(text(id, "/_COMMON"), PackageRecord(offer({})));
    // A country listed more than once, such as EG, comes up again under the same key, with an
    // equal record, since the offer depends on the country alone.
    for (const auto& region : kRegions)
        for (const auto& country : splitAt(region.countries, " "))
            book.add(text(id, '/', country), PackageRecord(offer(country)));
    return book;
}

const std::vector<std::string_view> Catalogue::kPackageWriters = {
    "SaveBundle_Paket_Indonesia", "SaveBundle_Paket_ZQV_Android", "SaveBundle_Paket_ZQV_IOS"};
const std::vector<std::string_view> Catalogue::kCompetitionWriters = {
    "SaveBundle_Match_Quelvara", "SaveBundle_Match_Indonesia", "SaveBundle_Match_Dunia", "SaveBundle_Match_Lite",
    "SaveBundle_Match_WorldCup"};
const std::vector<std::string_view> Catalogue::kTeamWriters = {
    "SaveBundle_Team_Country_Quelvara", "SaveBundle_Team_Indonesia", "SaveBundle_Team_Lite",
    "SaveBundle_Team_Country_Others"};

Catalogue::Catalogue(const std::filesystem::path& assets)
    : teams(assets / "content/teams.tsv"),
      kits(assets / "content/kits.tsv"),
      lists(assets / "content/team_lists.tsv"),
      competitions(assets / "content/competitions.tsv") {
    // Other code finds a team by its id and expects one row.
    teams.checkUnique("id"), teams.checkUnique("word");
    // A column holds teams or pairs of teams: "121-122;133" is checked as 121, 122 and 133. A
    // column that a list lacks counts as empty, and empty ids are passed over.
    for (const auto& list : lists)
        for (auto column : {"full", "favorit", "favorit8", "favorit4", "favorit2"})
            for (const auto& pair : splitAt(list.has(column) ? list[column] : "", ";"))
                for (const auto& id : splitAt(pair, "-"))
                    check(id.empty() || std::ranges::any_of(teams, [&](const auto& team) { return team["id"] == id; }),
                          "team_lists.tsv: ", list["name"], " names team ", id, ", which teams.tsv does not have");
}

}   // namespace authoring
