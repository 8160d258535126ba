#pragma once
#include <array>
#include <string>

#include "engine/ui/paint.hpp"

constexpr Colour ofBytes(int red, int green, int blue) {
    return {float(red) / 255, float(green) / 255, float(blue) / 255, 1};
}

/// The numbers and labels that name competitions, colours and choices all over the game. Stored values and backend
/// records hold the numbers: they never change.
struct GameCatalogue {
    // ---- competitions: the second digit of an id is its type
    static constexpr int SOCCER_TIPE_LIGA = 0, SOCCER_TIPE_TURNAMEN = 1, SOCCER_TIPE_CHALLENGE = 2,
                         SOCCER_TIPE_CLASICO = 3, SOCCER_TIPE_ROAD_TO_PIALA_DUNIA = 4;
    static constexpr int   // leagues
        GAME_ID_LIGA_1_2019 = 1001,
        GAME_ID_LIGA_2_2019 = 1002, GAME_ID_LIGA_3 = 1003, GAME_ID_LIGA_1_2020 = 1004, GAME_ID_LIGA_2_2020 = 1005,
        GAME_ID_LIGA_DUNIA = 1006, GAME_ID_LIGA_AFF = 1007, GAME_ID_LIGA_SAFF = 1008, GAME_ID_LIGA_WAFF = 1009,
        GAME_ID_LIGA_EAFF = 1010, GAME_ID_LIGA_ASIA = 1011, GAME_ID_LIGA_QUELVA = 1012, GAME_ID_LIGA_GOLD = 1013,
        GAME_ID_LIGA_AMERICA = 1014, GAME_ID_LIGA_EROPA = 1015, GAME_ID_LIGA_AFRICA = 1016;
    static constexpr int   // cup tournaments
        GAME_ID_GARUDA_16 = 1101,
        GAME_ID_PIALA_SARDOVAN = 1102, GAME_ID_PIALA_DUNIA = 1103, GAME_ID_PIALA_INDONESIA = 1104,
        GAME_ID_PIALA_AFF = 1105, GAME_ID_PIALA_QUELVA = 1106, GAME_ID_PIALA_LITE = 1107, GAME_ID_PIALA_GUBERNUR = 1108,
        GAME_ID_PIALA_EROPA = 1109, GAME_ID_PIALA_ASIA = 1110, GAME_ID_PIALA_EAFF = 1111, GAME_ID_PIALA_SAFF = 1112,
        GAME_ID_PIALA_WAFF = 1113, GAME_ID_PIALA_GOLD = 1114, GAME_ID_PIALA_AMERICA = 1115, GAME_ID_PIALA_AFRICA = 1116,
        GAME_ID_PIALA_EROPA_LIGA_NATIONS = 1117;
    static constexpr int   // skill challenges; 2D is table soccer
        GAME_ID_CHALLENGE_VOLLEY = 1201,
        GAME_ID_CHALLENGE_PINALTI = 1202, GAME_ID_CHALLENGE_BICYCLE = 1203, GAME_ID_CHALLENGE_HEADING = 1204,
        GAME_ID_CHALLENGE_FREEKICK = 1205, GAME_ID_CHALLENGE_BANANA = 1206, GAME_ID_CHALLENGE_MOMENTS = 1207,
        GAME_ID_CHALLENGE_2D = 1208, GAME_ID_CHALLENGE_FREEKICK_KIPER = 1209, GAME_ID_CHALLENGE_BANANA_KIPER = 1210,
        GAME_ID_CHALLENGE_MOMENTS_KIPER = 1211;
    static constexpr int   // duels
        GAME_ID_CLASICO_LIGA_1 = 1301,
        GAME_ID_DUEL_PERSAHABATAN_INDONESIA = 1302, GAME_ID_CLASICO_LIGA_2 = 1303,
        GAME_ID_BEST_FINAL_PIALA_INDONESIA = 1304, GAME_ID_BEST_FINAL_PIALA_AFF = 1305,
        GAME_ID_THE_DUEL_QUELVARA = 1306, GAME_ID_BEST_FINAL_QUELVARA = 1307, GAME_ID_FRIENDLY_MATCH_AFF = 1308,
        GAME_ID_THE_DUEL_LITE = 1309, GAME_ID_BEST_FINAL_PIALA_SARDOVAN = 1310,
        GAME_ID_ROAD_TO_PIALA_DUNIA_BEST_MATCH = 1311, GAME_ID_FRIENDLY_MATCH_EAFF = 1312,
        GAME_ID_FRIENDLY_MATCH_SAFF = 1313, GAME_ID_FRIENDLY_MATCH_WAFF = 1314, GAME_ID_FRIENDLY_MATCH_ASIA = 1315,
        GAME_ID_FRIENDLY_MATCH_EROPA = 1316, GAME_ID_FRIENDLY_MATCH_QUELVA = 1317, GAME_ID_FRIENDLY_MATCH_GOLDEN = 1318,
        GAME_ID_FRIENDLY_MATCH_AMERICA = 1319, GAME_ID_FRIENDLY_MATCH_AFRICA = 1320,
        GAME_ID_FRIENDLY_MATCH_INTERNATIONAL = 1321, GAME_ID_FRIENDLY_MATCH_EROPA_LIGA_NATIONS = 1322;
    static constexpr int   // world-cup campaigns
        GAME_ID_ROAD_TO_PIALA_DUNIA = 1401,
        GAME_ID_PIALA_DUNIA_U20 = 1402;

    // ---- match modes of the home screen
    static constexpr int GAME_SUB_ID_LIGA_1 = 0, GAME_SUB_ID_LIGA_2 = 1, GAME_SUB_ID_GARUDA_16 = 2,
                         GAME_SUB_ID_PIALA_SARDOVAN = 3, GAME_SUB_ID_DUEL_CLASICO = 4,
                         GAME_SUB_ID_MENUJU_PIALA_DUNIA = 5;
    static inline const std::array<std::string, 6> GAME_SUB_ID_LABEL_ARR{
        "Liga 1 2019",         "Liga 2 2019",  "Zuredi 16 Daru Dadir IRA",
        "Piala Sardovan 2019", "Duel Clasico", "Zavidazer ir Ivevo Vod"};
    static std::string GetGameSubIdName(int gameSubId) { return GAME_SUB_ID_LABEL_ARR.at(size_t(gameSubId)); }

    // ---- colours of teams; the first ten have one in the palette
    static constexpr int WARNA_BIRU = 0, WARNA_BIRU_MUDA = 1, WARNA_MERAH = 2, WARNA_HIJAU = 3, WARNA_KUNING = 4,
                         WARNA_MERAH_PUTIH = 5, WARNA_MERAH_GARIS = 6, WARNA_ORANYE = 7, WARNA_HITAM = 8,
                         WARNA_PUTIH = 9, WARNA_UNGU = 10, WARNA_PUTIH_ABU = 11, WARNA_KUNING_HITAM = 12,
                         WARNA_PINK = 13;
    static constexpr Colour WARNA_BIRU_COLOR = ofBytes(2, 46, 171), WARNA_BIRU_MUDA_COLOR = ofBytes(72, 183, 194),
                            WARNA_MERAH_COLOR = ofBytes(176, 42, 13), WARNA_HIJAU_COLOR = ofBytes(11, 139, 65),
                            WARNA_KUNING_COLOR = ofBytes(239, 234, 91), WARNA_MERAH_PUTIH_COLOR = ofBytes(135, 4, 9),
                            WARNA_MERAH_GARIS_COLOR = ofBytes(135, 4, 9), WARNA_ORANYE_COLOR = ofBytes(255, 107, 1),
                            WARNA_HITAM_COLOR = ofBytes(0, 0, 0), WARNA_PUTIH_COLOR = ofBytes(255, 255, 255);
    /// The palette goes round: 12 is the same as 2.
    static Colour GetColor(int color) {
        static constexpr Colour palette[] = {
            WARNA_BIRU_COLOR,        WARNA_BIRU_MUDA_COLOR,   WARNA_MERAH_COLOR,  WARNA_HIJAU_COLOR, WARNA_KUNING_COLOR,
            WARNA_MERAH_PUTIH_COLOR, WARNA_MERAH_GARIS_COLOR, WARNA_ORANYE_COLOR, WARNA_HITAM_COLOR, WARNA_PUTIH_COLOR};
        return palette[color % 10];
    }

    // ---- choices of the match menu: a stored option is an index into its labels, so new ones come last
    static inline const std::array<std::string, 2> arrPilihanTolvashPremium{"BASIC", "PREMIUM"},
        arrPilihanAudioTheme{"Sound Mode 1", "Sound Mode 2"}, arrPilihanNuansa{"TEMARAM", "TERANG"},
        arrPilihanEkspresiGol{"Standard", "Advanced"}, arrPilihanEkspresiKeGolAn{"Standard", "Advanced"},
        arrPilihanDifficulty{"Hard", "Very Hard"}, arrPilihanStadium{"Boxy", "Circular"};
    static inline const std::array<std::string, 3> arrPilihanEfekGawang{"TANPA EFEK", "MELEDUK", "TENGGELAM KAN!"},
        arrPilihanLapangan{"Tipe 1", "Tipe 2", "Tipe 3"};
    static inline const std::array<std::string, 4> arrPilihanDurasi{"5 minutes", "6 minutes", "7 minutes", "8 minutes"};
    static inline const std::array<std::string, 5> arrPilihanGamepad{
        "TIPE 1", "TIPE 2", "TIPE 3 [Small]", "TIPE 4[Casual]", "TIPE 5[Simple]"},
        arrPilihanFormasiSerangan{"4 - 2 - 4", "4 - 4 - 2", "4 - 3 - 3", "6 - 3 - 1", "3 - 2 - 2 - 3"},
        arrPilihanFormasiBertahan = arrPilihanFormasiSerangan;

    // ---- names in the cloud storage
    static inline const std::string FOLDER_PROFILE = "profile/",   // the install id follows
        FILE_PHOTO_PROFILE = "PP.jpg", FILE_PHOTO_PROFILE_THUMB_50 = "thumb50_PP.jpg",
                                    FILE_PHOTO_PROFILE_THUMB_100 = "thumb100_PP.jpg";
};

/// The built-in tournament of six levels, which news and match history still tell of.
struct TournamentCampaign {
    static constexpr int BABAK_PENYISIHAN_END = 2,   // the last level of the group
        BABAK_PEREMPAT_FINAL = 3, BABAK_SEMI_FINAL = 4, BABAK_FINAL = 5, BABAK_STATUS_INIT = 0,
                         BABAK_STATUS_SETENGAH = 0, BABAK_STATUS_TUNTAS = 0;
    using Levels = std::array<std::string, 6>;
    using Names = std::array<std::string, 11>;
    static const Levels arrPertandingan;   ///< the stage of each level
    static const Levels arrVs;             ///< its fixture
    static const Levels arrNamaTim;        ///< the other team
    static const Levels arrStadion;
    static const Names& getNamaPemainKitaAt(int level);
    static const Names& getNamaPemainLawanAt(int level);
};
