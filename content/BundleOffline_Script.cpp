/*
 * Answers requests for teams and matches from a constant table, so a result depends on nothing but
 * the arguments. GetTeam turns one row into a ContentRecord under the same keys that
 * BundleTeam::ReadRecord reads, adding folders and extensions to the bare picture names.
 * GetBundleMatch builds the record around a match, in which teams appear only as ids joined by
 * semicolons. Each id in those lists therefore needs a row in the table, or the later GetTeam
 * finds nothing.
 */
#include "content/BundleOffline_Script.hpp"

#include <algorithm>
#include <array>

#include "engine/base/log.hpp"

namespace {
// One row of the table, filled by position, so a member moved here must move in each row too.
// Level and colour index are texts because the record holds texts; BundleTeam::ReadRecord parses
// them.
struct Team {
    int id;
    const char *level, *nama, *alias, *nickname, *warna;
    const char *warna_theme, *warna_text_theme, *bg_theme;   // none: the reader's defaults
    const char *stadium, *logo, *foto, *penonton;
    // The position decides which part a picture belongs to, so the order has to match kKitParts.
    std::array<const char*, 4> home, away;   // shirt, shorts, socks, boots
    // Names separated by commas, the goalkeeper first; BundleTeam::ReadRecord splits them into
    // arrPemain.
    const char* pemain;
};

// Shared by rows 127 and 128, so a change here shows in both teams.
constexpr const char* kBearsAndEagles =
    "Clawford, Cliff, Ridge, Rocky, Piney, Forest, Summit, Alaska, Trouty, Salmon Sam, Hookclaw";

// The rows need no order, since GetTeam searches them one by one; of two rows with the same id it
// would find the first.
constexpr Team kTeams[] = {
    {126,
     "5",
     "Croco FC",
     "Crocodile",
     "CRO",
     "3",
     "FFFFFF",
     "FFFFFF",
     "theme_persebaya",
     "The Super Stadium",
     "team_lite_hijau",
     "surabaya",
     "penonton_hijau",
     {"baju_hijau_persebaya", "celana_hijau_persebaya", "kaoskaki_hijau", "sepatu_hitam"},
     {"baju_putih", "celana_putih", "kaoskaki_hijau", "sepatu_putih"},
     "Gulp, Lazy Log, Longjaw, Scaly Sid, Muddy, Swampy, Nilo, Tailwhip, Grinny, Toothy, Snapper"},
    {124,
     "5",
     "Tiger FC",
     "Tiger",
     "TGR",
     "2",
     "9C2F05",
     "FFFFFF",
     "theme_persija",
     "The Super Stadium",
     "team_lite_orange",
     "jakarta",
     "penonton_merah",
     {"baju_merah_persija", "celana_merah_persija", "kaoskaki_merah_persija", "sepatu_hitam"},
     {"baju_hitam", "celana_hitam", "kaoskaki_hitam", "sepatu_putih"},
     "Pawlo, Stripes, Growler, Bengal, Thicket, Whiskers, Amber, Prowler, Sabre, Jungle Joe, Pounce"},
    {129,
     "4",
     "Sharko FC",
     "Sharko",
     "SHR",
     "4",
     "FFFFFF",
     "000000",
     "theme_kuning",
     "The Super Stadium",
     "team_lite_kuning",
     "gresik",
     "penonton_gresik",
     {"baju_kuning_gresik", "celana_kuning_muda", "kaoskaki_kuning", "sepatu_putih"},
     {"baju_biru", "celana_biru", "kaoskaki_biru", "sepatu_putih"},
     "Gillbert, Barnacle, Hammer, Coral, Salty, Riptide, Bluefin, Wavey, Splash, Bitey, Finley"},
    {127,
     "5",
     "Bear FC",
     "Bear",
     "BER",
     "8",
     nullptr,
     nullptr,
     nullptr,
     "The Super Stadium",
     "team_lite_hitam",
     "jayapura",
     "penonton_hitam",
     {"baju_hitam", "celana_hitam", "kaoskaki_merah_persipura", "sepatu_hitam"},
     {"baju_hitam", "celana_hitam", "kaoskaki_putih", "sepatu_hitam"},
     kBearsAndEagles},
    {128,
     "5",
     "Eagle FC",
     "Eagle",
     "EGL",
     "9",
     nullptr,
     nullptr,
     nullptr,
     "The Super Stadium",
     "team_lite_putih",
     "jayapura",
     "penonton_putih",
     {"baju_putih", "celana_putih", "kaoskaki_merah_persipura", "sepatu_putih"},
     {"baju_putih", "celana_putih", "kaoskaki_putih", "sepatu_putih"},
     kBearsAndEagles},
    {125,
     "5",
     "Lion FC",
     "Lion",
     "LIO",
     "0",
     "FFFFFF",
     "FFFFFF",
     "theme_persib",
     "The Super Stadium",
     "team_lite_biru",
     "malang",
     "penonton_biru",
     {"baju_biru", "celana_biru_arema", "kaoskaki_biru", "sepatu_putih"},
     {"baju_putih", "celana_putih", "kaoskaki_putih", "sepatu_warna"},
     "Yawner, Goldmane, Dustpaw, Shaggy, Tawny, Savanno, Roarke, Regal, Prideau, Leonzo, Roary"},
    {130,
     "5",
     "Dragon FC",
     "Dragon",
     "DRG",
     "2",
     "FFFFFF",
     "FFFFFF",
     "theme_borneo",
     "The Ultimate Stadium",
     "team_lite_merah",
     "bali",
     "penonton_merah",
     {"baju_merah_bali", "celana_merah", "kaoskaki_merah", "sepatu_hitam"},
     {"baju_putih", "celana_putih", "kaoskaki_putih", "sepatu_warna"},
     "Furnace, Ashwing, Cinder, Smokey, Scorcher, Ember, Glowtail, Sparky, Lavario, Flammo, Blaze"},
};

// Each word serves twice, in the record's key and as the folder under seragam/.
constexpr std::array<const char*, 4> kKitParts = {"baju", "celana", "kaoskaki", "sepatu"};

// Writes four entries, with side as the end of the key. For the away kit of team 126, "_tandang"
// gives the key seragam_celana_tandang with the value seragam/celana/celana_putih.png.
void SetKit(ContentRecord& record, const std::array<const char*, 4>& kit, const char* side) {
    for (size_t i = 0; i < kit.size(); ++i)
        record[text("seragam_", kKitParts[i], side)] = text("seragam/", kKitParts[i], '/', kit[i], ".png");
}
}   // namespace

// Gives none for an id outside the table, which LoadTeam takes as having no record at all.
std::optional<ContentRecord> BundleOffline_Script::GetTeam(int id) {
    const auto team = std::ranges::find(kTeams, id, &Team::id);
    if (team == std::end(kTeams)) return std::nullopt;
    ContentRecord record = {
        {"level", team->level},
        {"nama", team->nama},
        {"alias", team->alias},
        {"nickname", team->nickname},
        {"warna", team->warna}};
    // Only bg_theme is tested, so a row has to set all three theme values or none of them. Without
    // them the keys are left out of the record altogether.
    if (team->bg_theme) {
        record["warna_theme"] = team->warna_theme;
        record["warna_text_theme"] = team->warna_text_theme;
        record["bg_theme"] = text("theme/", team->bg_theme, ".jpg");
    }
    record["stadium"] = team->stadium;
    record["intro"] = "audio_intro/intro-clap.mp3";
    record["yel"] = "audio_yel/chant-global.mp3";
    record["logo"] = text("team/", team->logo, ".png");
    record["foto"] = text("team_foto/", team->foto, ".png");
    record["penonton"] = text("penonton/", team->penonton, ".jpg");
    SetKit(record, team->home, "");
    SetKit(record, team->away, "_tandang");
    record["pemain"] = team->pemain;
    return record;
}

// Knows two ids, 1309 for the duel and 1107 for the cup, the same two that GetBundlePaket lists;
// others give none.
std::optional<ContentRecord> BundleOffline_Script::GetBundleMatch(int id) {
    const bool duel = id == 1309;
    if (!duel && id != 1107) return std::nullopt;
    const std::string nama = duel ? "Soccer Match" : "Golden Cup";
    // A duel has no rounds to draw for, so its three pools stay empty.
    const auto pool = [&](int size) { return duel ? std::string() : GetTeam_Lite_Turnamen(true, size); };
    // The duel offers its teams through favorit, the cup through the three pools. For 1107,
    // favorit is empty, favorit8 holds all seven ids, favorit4 five of them and favorit2 four.
    return ContentRecord{
        {"nama", nama},
        {"nama_en", nama},
        {"chat_channel_id", text(id)},
        {"logo", duel ? "match/duel_match" : "match/turnamen_lite_v2"},
        {"frame", "match_frame/frame_stadium_mewah.jpg"},
        {"tim", GetTeam_Lite(false)},
        {"favorit", duel ? GetTeam_Lite(true) : ""},
        {"favorit8", pool(FAV_QUARTER)},
        {"favorit4", pool(FAV_SEMIFINAL)},
        {"favorit2", pool(FAV_FINAL)}};
}

// With favorit false the number is ignored and all teams are returned; -1 has the same effect. A
// favorite pool of another size, such as 3, is empty.
std::string BundleOffline_Script::GetTeam_Lite_Turnamen(bool favorit, int favNum) {
    if (!favorit || favNum == -1 || favNum == FAV_QUARTER) return kAllTeams;
    if (favNum == FAV_SEMIFINAL) return "124;125;126;128;130";
    return favNum == FAV_FINAL ? "124;125;126;130" : "";
}

// Counts from 1, so mat_url_1 leads to banner/iklan-1.png and mat_url_7 to banner/iklan-7.png.
std::map<std::string, std::string> BundleOffline_Script::GetBannerOffline() {
    std::map<std::string, std::string> boards;
    for (int i = 1; i <= 7; ++i) boards[text("mat_url_", i)] = text("banner/iklan-", i, ".png");
    return boards;
}
