#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class BundleTeam;
class ClassTeam;
using ClassTeamPtr = std::shared_ptr<ClassTeam>;

/// A team as the rest of the game hands it round, and the registry of all teams that have been loaded.
class ClassTeam {
public:
    enum Id : int {   // names for the code: a new team needs none
        // clubs
        TEAM_PERSIB = 0,
        TEAM_PERSELA,
        TEAM_AREMA_MALANG,
        TEAM_BALI_UNITED,
        TEAM_PERSEBAYA,
        TEAM_PERSIJA,
        TEAM_GRESIK,
        TEAM_JAYAPURA,
        TEAM_KUKAR,
        TEAM_PERSERUI_BADAK_LAMPUNG,
        TEAM_BORNEO,
        TEAM_PSTIRA,
        TEAM_MAKASAR,
        TEAM_BARITO,
        TEAM_SRIWIJAYA,
        TEAM_MADURA_UNITED,
        TEAM_BALIKPAPAN,
        TEAM_PADANG,
        TEAM_BHAYANGKARA,
        TEAM_MEDAN,
        TEAM_SEMARANG,
        TEAM_SLEMAN,
        TEAM_SOLO,
        TEAM_RIAU,
        TEAM_KALTENG_PUTRA,
        TEAM_ACEH_UNITED,
        TEAM_BLITAR_UNITED,
        TEAM_BOGOR_FC,
        TEAM_CILEGON_UNITED,
        TEAM_MADURA_FC,
        TEAM_MARTAPURA_FC,
        TEAM_PERSATU_TUBAN,
        TEAM_PERSERANG_SERANG,
        TEAM_PERSEWAR_WAROPEN,
        TEAM_PERSIBAT_BATANG,
        TEAM_PERSIK_KEDIRI,
        TEAM_PERSIRAJA,
        TEAM_PERSITA_TANGERANG,
        TEAM_PSPS_BIAK,
        TEAM_PSCS_CILACAP,
        TEAM_PSGC_CIAMIS,
        TEAM_PSIM_YOGYAKARTA,
        TEAM_PERSIDAGO,
        TEAM_SULUT_UNITED,
        TEAM_TIGA_NAGA,
        TEAM_SEMERU_FC,
        TEAM_PUTRA_SINAR_GIRI,
        TEAM_PERSEKAT_TEGAL,
        TEAM_PERSIJAP_JEPARA,
        TEAM_NGAWI,
        TEAM_BABEL_FC,
        // national teams
        TEAM_NAS_INDONESIA = 100,
        TEAM_NAS_MALAYSIA,
        TEAM_NAS_THAILAND,
        TEAM_NAS_VIETNAM,
        TEAM_NAS_MYANMAR,
        TEAM_NAS_FILIPINA,
        TEAM_NAS_SINGAPURA,
        TEAM_NAS_TIMOR_LESTE,
        TEAM_NAS_BRUNEI,
        TEAM_NAS_KAMBOJA,
        TEAM_NAS_LAOS,
        TEAM_NAS_CHILE,
        TEAM_NAS_PERU,
        TEAM_NAS_KOLOMBIA,
        TEAM_NAS_BOLIVIA,
        TEAM_NAS_EKUADOR,
        TEAM_NAS_PARAGUAY,
        TEAM_NAS_URUGUAY,
        TEAM_NAS_VENEZUELA,
        TEAM_NAS_JEPANG,
        TEAM_NAS_QATAR,
        TEAM_NAS_BRAZIL,
        TEAM_NAS_ARGENTINA,
        TEAM_NAS_AUSTRALIA,
        // fictional teams
        TEAM_LITE_ORANGE = 124,
        TEAM_LITE_BIRU,
        TEAM_LITE_HIJAU,
        TEAM_LITE_HITAM,
        TEAM_LITE_PUTIH,
        TEAM_LITE_KUNING,
        TEAM_LITE_MERAH,
        // national teams
        TEAM_NAS_USA = 131,
        TEAM_NAS_ENGLAND,
        TEAM_NAS_FRANCE,
        TEAM_NAS_GERMANY,
        TEAM_NAS_ITALY,
        TEAM_NAS_SPAIN,
        TEAM_NAS_KROASIA,
        TEAM_NAS_SWEDEN,
        TEAM_NAS_SWITZERLAND,
        TEAM_NAS_KOREA_SELATAN,
        TEAM_NAS_INDIA,
        TEAM_NAS_TURKI,
        TEAM_NAS_MEXICO,
        TEAM_NAS_BELGIA,
        TEAM_NAS_RUSIA,
        TEAM_NAS_PALESTINE,
        TEAM_NAS_SAUDI_ARABIA,
        TEAM_NAS_NIGERIA,
        TEAM_NAS_KAMERUN,
        TEAM_NAS_SOUTH_AFRICA,
        TEAM_NAS_CHINA_TAIPEI,
        TEAM_NAS_CHINA_HONGKONG,
        TEAM_NAS_PAKISTAN,
        TEAM_NAS_BANGLADESH,
        TEAM_NAS_CANADA,
        TEAM_NAS_PORTUGAL,
        TEAM_NAS_AUSTRIA,
        TEAM_NAS_BELANDA,
        TEAM_NAS_DENMARK,
        TEAM_NAS_UKRAINA,
        TEAM_NAS_MESIR,
        TEAM_NAS_NEW_ZEALAND,
        TEAM_NAS_POLAND,
        TEAM_NAS_YUNANI,
        TEAM_NAS_IRLANDIA,
        TEAM_NAS_UNITED_ARAB_EMIRATES,
        TEAM_NAS_IRAN,
        TEAM_NAS_IRAQ,
        TEAM_NAS_SYRIA,
        TEAM_NAS_JORDAN,
        TEAM_NAS_BAHRAIN,
        TEAM_NAS_OMAN,
        TEAM_NAS_UZBEKHISTAN,
        TEAM_NAS_LEBANON,
        TEAM_NAS_YAMAN,
        TEAM_NAS_KORUT,
        TEAM_NAS_MOROCCO,
        TEAM_NAS_CHINA_PR,
        TEAM_NAS_TAJIKISTAN,
        TEAM_NAS_KIRGISTAN,
        TEAM_NAS_AFGANISTAN,
        TEAM_NAS_MONGOLIA,
        TEAM_NAS_SRILANKA,
        TEAM_NAS_MALADEWA,
        TEAM_NAS_TURKMENISTAN,
        TEAM_NAS_KUWAIT,
        TEAM_NAS_NEPAL,
        TEAM_NAS_SENEGAL,
        TEAM_NAS_CEKO,
        TEAM_NAS_WALES,
        TEAM_NAS_FINLANDIA,
        TEAM_NAS_ROMANIA,
        TEAM_NAS_SKOTLANDIA,
        TEAM_NAS_NORWEGIA,
        TEAM_NAS_GEORGIA,
        TEAM_NAS_TUNISIA,
        TEAM_NAS_ISLANDIA,
        TEAM_NAS_BOSNIA,
        TEAM_NAS_SERBIA,
        TEAM_NAS_COSTARICA,
        TEAM_NAS_PANAMA,
        TEAM_NAS_HONDURAS,
        TEAM_NAS_TRINIDAD,
        TEAM_NAS_HAITI,
        TEAM_NAS_MARTINIQUE,
        TEAM_NAS_CURACAO,
        TEAM_NAS_BERMUDA,
        TEAM_NAS_CUBA,
        TEAM_NAS_GUYANA,
        TEAM_NAS_JAMAICA,
        TEAM_NAS_ELSALVADOR,
        TEAM_NAS_NICARAGUA,
        TEAM_NAS_GUATEMALA,
        TEAM_NAS_ISRAIL,
        TEAM_NAS_SLOVAKIA,
        TEAM_NAS_HUNGARY,
        TEAM_NAS_BULGARIA,
        TEAM_NAS_MONTENEGRO,
        TEAM_NAS_LUXEMBOURG,
        TEAM_NAS_AZERBAIJAN,
        TEAM_NAS_CYPRUS,
        TEAM_NAS_SLOVENIA,
        TEAM_NAS_KOSOVO,
        TEAM_NAS_MOLDOVA,
        TEAM_NAS_KAZAKHSTAN,
        TEAM_NAS_ALBANIA,
        TEAM_NAS_BELARUS,
        TEAM_NAS_LITHUANIA,
        // a club from abroad
        TEAM_MALAYSIA_SABAH_FA = 1010,
    };

    using Names = std::vector<std::string>;
    int id = -1;
    std::string nama;   ///< as shown when this was made
    std::string namaOriginal;
    std::string alias, nickname;
    Names arrPemain;         ///< the goalkeeper first; the match context puts the player's own names in
    PicturePtr logo, foto;   ///< a small crest, the team photo
    Ref<BundleTeam> bundleTeam;

    ClassTeam() = default;
    /// Without a small crest the team's record and files are fetched anew.
    explicit ClassTeam(BundleTeam& teamVal);
    /// None when no team with this id has been loaded.
    static ClassTeamPtr FromId(int id);

    std::string getNamaTim() const { return getNamaTim(id); }
    std::string getNamaTim(int tim) const;   ///< the player's own name for it comes first
    PicturePtr getLogo() const;              ///< the large crest
    PicturePtr getLogoThumb() const;
    static std::optional<Names> getPemain(int team);   ///< as recorded

    // ---- the registry. Old objects stay with whoever holds them when it is made anew.
    static inline std::map<int, ClassTeamPtr> arrTeam;
    static inline bool isInitTimDone = false;
    static void init(int force = 0);          ///< unforced: only while it is nearly empty
    static ClassTeamPtr Registered(int id);   ///< none when it is not there
    static std::string StadiumOf(int id);     ///< empty likewise
    static std::string getTeamName(int teamId);
    static std::optional<std::vector<int>> getTeamArr(int gameId);   ///< none when that competition is not loaded
    static std::string getNamaPemainOriginal(int tim, int pemain);

    // ---- teams that play in a competition; -1: in any that has loaded
    static inline std::vector<int> teamListActive, teamListFavorit;
    static inline std::map<int, int> teamListActiveMap;
    static void activateTim(int gameId);

    // ---- as a text in the store
    static constexpr const char *DIVIDER = "xCv", *CLASS_TEAM = "CLASS_TEAM_";
    std::string toString() const;
    void save() const;
    ClassTeamPtr retrieve() const { return getClassTeamFromDB(id); }
    static ClassTeamPtr getClassTeamFromDB(int id);
    static ClassTeamPtr extract(std::string_view text);   ///< only the id counts: all else comes from the team's record
    static std::string convertArrayToString(const Names& arr, std::string_view delimiter);
    static Names convertStringToArray(std::string_view str, std::string_view delimiter);
    static Names cleanStringArr(const Names& input);   ///< without blank ones
    static int parseInt(std::string_view str, int def = 0);
};
