/*
 * Answers which region a country code or a team id belongs to, from fixed tables of both kinds.
 * The getters hand out copies, so a caller may change its list without touching the tables, and
 * the tests search the same tables through Holds. Regions overlap on purpose of the data: one code
 * or id can be in several tables, so a caller that looks for a single region depends on the order
 * in which it asks. The tables are vectors built at program start, so static initialisers
 * elsewhere must not rely on them.
 */
#include <algorithm>

#include "core/Utiliti.hpp"

namespace {
using Codes = std::vector<std::string_view>;
using Ids = std::vector<int>;

// The views point at literals, which last as long as the program.
const Codes kEurope{"AT", "BE", "HR", "CZ", "DK", "GB", "FI", "FR", "DE", "IT", "NL", "PL", "PT", "RU",
                    "ES", "SE", "CH", "TR", "UA", "WA", "IS", "NO", "BA", "RS", "GR", "GE", "IE", "RO"};
const Codes kNorthAndCentralAmerica{"CA", "MX", "US", "PA", "HN", "HT", "CU", "GY", "JM", "NI", "SV"};
const Codes kSouthAmerica{"BR", "AR", "BO", "UY", "PY", "CL", "CO", "VE", "EC", "PE"};
// AU is counted here, so the test for this region also accepts it.
const Codes kSouthEastAsia{"ID", "MY", "TH", "SG", "PH", "BN", "MM", "VN", "LA", "KH", "TL", "AU"};
const Codes kEastAsia{"JP", "KR", "KP", "CN", "TW", "MN", "HK", "MO"};
// EG and MA stand here and in the Middle East table, so both tests accept them.
const Codes kAfrica{"ZA", "NG", "CM", "EG", "MA", "GH", "SD", "ML", "CI"};
const Codes kSouthAsia{"IN", "PK", "LK", "NP", "BD", "MV"};
const Codes kMiddleEast{"SA", "AE", "QA", "OM", "LB", "EG", "IQ", "IR", "PS", "KW", "MA",
                        "TN", "YE", "SY", "BH", "JO", "TJ", "TM", "KG", "AF", "UZ"};

const Ids kEuropeTeams{157, 144, 137, 189, 159, 132, 191, 133, 134, 135, 158, 163, 156, 145,
                       136, 138, 139, 142, 160, 190, 197, 194, 198, 199, 164, 195, 165, 192};
// Cuts across the regions: each of these ids also stands in a regional table, such as 142 in
// Europe and 153 in South Asia.
const Ids kMuslimTeams{142, 100, 146, 153, 108, 101};
const Ids kNorthAndCentralAmericaTeams{155, 143, 131, 201, 202, 204, 208, 209, 210, 212, 211};
const Ids kSouthAmericaTeams{121, 122, 123, 114, 117, 116, 111, 113, 120, 118, 115, 112};
// Id 123 is listed here, in South America and in East Asia, so three tests accept it.
const Ids kSouthEastAsiaTeams{100, 101, 102, 106, 105, 108, 104, 103, 141, 110, 109, 107, 123};
const Ids kEastAsiaTeams{119, 140, 176, 178, 151, 182, 152, 123};
const Ids kAfricaTeams{150, 148, 149, 161, 177};
const Ids kSouthAsiaTeams{141, 153, 183, 187, 154, 184};
const Ids kMiddleEastTeams{
    147, 166, 120, 172, 174, 161, 168, 167, 146, 186, 177, 196, 175, 169, 171, 170, 179, 185, 180, 181, 173};

// No value is in no region. Codes must match exactly, capitals included: "id" is not found where
// "ID" is.
bool Holds(const Codes& codes, Utiliti::MaybeText item) { return item && std::ranges::count(codes, *item) > 0; }
bool Holds(const Ids& ids, int item) { return std::ranges::count(ids, item) > 0; }
// Turns the views into texts of their own, which the caller then owns.
Utiliti::Texts CopyOf(const Codes& codes) { return {codes.begin(), codes.end()}; }
}   // namespace

Utiliti::Texts Utiliti::getInEropa() { return CopyOf(kEurope); }
Utiliti::Texts Utiliti::getInAmericaStates() { return CopyOf(kNorthAndCentralAmerica); }
Utiliti::Texts Utiliti::getInQuelva() { return CopyOf(kSouthAmerica); }
Utiliti::Texts Utiliti::getInAff() { return CopyOf(kSouthEastAsia); }
Utiliti::Texts Utiliti::getInAsiaTimur() { return CopyOf(kEastAsia); }
Utiliti::Texts Utiliti::getInAfrica() { return CopyOf(kAfrica); }
Utiliti::Texts Utiliti::getInAsiaSelatan() { return CopyOf(kSouthAsia); }
// Reads the Middle East table, which also holds TJ, TM, KG and UZ. Its tests and its team list use
// the matching tables.
Utiliti::Texts Utiliti::getInAsiaTengah() { return CopyOf(kMiddleEast); }

bool Utiliti::isInEropa(MaybeText item) { return Holds(kEurope, item); }
bool Utiliti::isInAmericaStates(MaybeText item) { return Holds(kNorthAndCentralAmerica, item); }
bool Utiliti::isInQuelva(MaybeText item) { return Holds(kSouthAmerica, item); }
bool Utiliti::isInAFF(MaybeText item) { return Holds(kSouthEastAsia, item); }
bool Utiliti::isInAsiaTimur(MaybeText item) { return Holds(kEastAsia, item); }
bool Utiliti::isInAfrica(MaybeText item) { return Holds(kAfrica, item); }
bool Utiliti::isInAsiaSelatan(MaybeText item) { return Holds(kSouthAsia, item); }
bool Utiliti::isInAsiaTengah(MaybeText item) { return Holds(kMiddleEast, item); }

Utiliti::Ints Utiliti::getInEropaTeam() { return kEuropeTeams; }
Utiliti::Ints Utiliti::getInIslamTeam() { return kMuslimTeams; }
Utiliti::Ints Utiliti::getInAmericaStatesTeam() { return kNorthAndCentralAmericaTeams; }
Utiliti::Ints Utiliti::getInQuelvaTeam() { return kSouthAmericaTeams; }
Utiliti::Ints Utiliti::getInAffTeam() { return kSouthEastAsiaTeams; }
Utiliti::Ints Utiliti::getInAsiaTimurTeam() { return kEastAsiaTeams; }
Utiliti::Ints Utiliti::getInAfricaTeam() { return kAfricaTeams; }
Utiliti::Ints Utiliti::getInAsiaSelatanTeam() { return kSouthAsiaTeams; }
Utiliti::Ints Utiliti::getInAsiaTengahTeam() { return kMiddleEastTeams; }

bool Utiliti::isInEropaTeam(int item) { return Holds(kEuropeTeams, item); }
bool Utiliti::isInIslamTeam(int item) { return Holds(kMuslimTeams, item); }
bool Utiliti::isInAmericaStatesTeam(int item) { return Holds(kNorthAndCentralAmericaTeams, item); }
bool Utiliti::isInQuelvaTeam(int item) { return Holds(kSouthAmericaTeams, item); }
// From here on some names exist twice, and the argument chooses the table: a number is looked up
// among the team ids, a text among the country codes.
bool Utiliti::isInAFF(int item) { return Holds(kSouthEastAsiaTeams, item); }
bool Utiliti::isInAsiaTimur(int item) { return Holds(kEastAsiaTeams, item); }
bool Utiliti::isInAfrica(int item) { return Holds(kAfricaTeams, item); }
bool Utiliti::isInAsiaSelatan(int item) { return Holds(kSouthAsiaTeams, item); }
bool Utiliti::isInAsiaTengah(int item) { return Holds(kMiddleEastTeams, item); }
