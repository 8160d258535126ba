#pragma once
#include <optional>

#include "community/leaderboards/BoardRows.hpp"
#include "content/ClassTeam.hpp"

/// The values of the fields in their order, with `divider` between them and neither divider within them.
std::string JoinFields(const RowFields& fields, std::string_view divider, std::string_view rowDivider);
/// False when values are missing or a number is none. Values beyond the fields are ignored.
bool SplitFields(const RowFields& fields, std::string_view line, std::string_view divider);

/// What the sums over many matches share. Whoever fills them does the adding.
/// Their `toObject` gives nothing for a text that is empty, is damaged or names a team that is not loaded.
class ScoreAgregat : public DatedRow {
public:
    static constexpr std::string_view DELIMITER_KOMPONEN = "xCKLSCx";
    int64_t id = 0;
    std::string firebase_key, score_key;
    int urutan = 0;                        ///< the lowest leads
    int score_kita = 0, score_lawan = 0;   ///< all goals of either side
    int jumlah = 0, nilai = 0;             ///< matches and points
};

/// The sums of a pair of teams.
class ScoreFavoritAgregat : public ScoreAgregat {
public:
    static inline const std::string TABLE = "score_favorit_agregat";
    int tim_kita = 0, tim_lawan = 0;
    int jumlah_kita = 0, jumlah_lawan = 0, nilai_kita = 0, nilai_lawan = 0;
    float rata_gol_kita = 0, rata_gol_lawan = 0;   ///< goals a match; never stored
    ClassTeamPtr timKitaObject, timLawanObject;    ///< set by reading

    ScoreFavoritAgregat() = default;
    ScoreFavoritAgregat(std::string keyVal, int urutanVal, int timKitaVal, int timLawanVal, int scoreKitaVal,
                        int scoreLawanVal, int nilaiVal, int64_t lastUpdateVal, std::string lastUpdateStrVal);
    static std::string toString(ScoreFavoritAgregat record);
    static std::optional<ScoreFavoritAgregat> toObject(std::string_view line);
    static std::string toStringInfo(ScoreFavoritAgregat record);
    Value ToDictionary() const;

protected:
    RowFields Head(), Counts(), Points();
    bool FindTeams();
};

/// The sums of a duel, with the mode that it was played in.
class ScoreClassicoAgregat : public ScoreFavoritAgregat {
public:
    static inline const std::string TABLE = "score_classico_agregat_new";
    std::string classico, classico_key;

    using ScoreFavoritAgregat::ScoreFavoritAgregat;
    static std::string toString(ScoreClassicoAgregat record);
    static std::optional<ScoreClassicoAgregat> toObject(std::string_view line);
    static std::string toStringInfo(ScoreClassicoAgregat record);
    Value ToDictionary() const;

private:
    RowFields Mode();
};

/// The sums of a team in a league.
class ScoreLigaAgregat : public ScoreAgregat {
public:
    static inline const std::string SCORE_LIGA_AGREGAT = "score_liga_agregat_new";
    int tim = 0, win = 0, draw = 0;
    ClassTeamPtr timObject;   ///< set by reading

    ScoreLigaAgregat() = default;
    ScoreLigaAgregat(int timVal, int winVal, int drawVal, int scoreKitaVal, int scoreLawanVal, int64_t lastUpdateVal,
                     std::string lastUpdateStrVal);
    static std::string getScoreKey(int tim) { return std::to_string(tim); }
    static std::string toString(ScoreLigaAgregat record);
    static std::optional<ScoreLigaAgregat> toObject(std::string_view line);
    std::string toStringInfo() const;
    Value ToDictionary() const;

private:
    RowFields Head(), StoredFields(), AllFields();
};
