#pragma once
#include "community/leaderboards/BoardRows.hpp"

/// What every record of one played match holds.
class MatchScore : public DatedRow {
public:
    std::string hash_id;
    int tim_kita = 0, tim_lawan = 0, score_kita = 0, score_lawan = 0;
    int nilai = 0;   ///< points
    std::string score_key;

    MatchScore() = default;
    MatchScore(std::string hashIdVal, int timKitaVal, int timLawanVal, int scoreKitaVal, int scoreLawanVal,
               int nilaiVal, int64_t lastUpdateVal, std::string lastUpdateStrVal);

protected:
    Value::Map Record() const;
};

/// The record of one match of any competition, as a table of its own keeps it.
class Score : public MatchScore, public PairKeyed {
public:
    static inline const std::string TABLE = "score";
    int level = 0;
    int tipe = 0;   ///< one of ClassRuntime::TIPE_
    std::string subtipe;

    Score() = default;
    Score(std::string hashIdVal, int timKitaVal, int timLawanVal, int scoreKitaVal, int scoreLawanVal, int nilaiVal,
          int64_t lastUpdateVal, std::string lastUpdateStrVal, int levelVal, int tipeVal, std::string subtipeVal);
    Value ToDictionary() const;   ///< with the modes that are chosen now
};

/// The record of one duel.
class ScoreClassico : public MatchScore, public PairKeyed {
public:
    static inline const std::string TABLE = "score_classico";
    std::string score_key_parsial = score_key.empty() ? "" : getScoreKeyParsial(tim_kita, tim_lawan);

    using MatchScore::MatchScore;
    static std::string getScoreKeyParsial(int tim_kita, int tim_lawan);   ///< in the order given: 7-3
    Value ToDictionary() const;
};

class ScoreFavorit : public ScoreClassico {
public:
    static inline const std::string TABLE = "score_favorit";
    using ScoreClassico::ScoreClassico;
};

/// The record of one league match: its keys name the player's team alone.
class ScoreLiga : public MatchScore {
public:
    static inline const std::string TABLE = "score_liga";
    int64_t id = 0;
    std::string firebase_key, score_key_parsial;

    ScoreLiga() = default;
    ScoreLiga(std::string hashIdVal, int timKitaVal, int timLawanVal, int scoreKitaVal, int scoreLawanVal, int nilaiVal,
              int64_t lastUpdateVal, std::string lastUpdateStrVal);
    static std::string getScoreKey(int tim_kita) { return std::to_string(tim_kita); }
    static std::string getScoreKeyParsial(int tim_kita) { return getScoreKey(tim_kita); }
    Value ToDictionary() const;
};

struct ScoreTurnamen {
    static inline const std::string TABLE = "score_turnamen";
};
