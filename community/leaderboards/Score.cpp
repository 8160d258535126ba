/*
 * Builds the records of single matches and turns them into maps for storing. MatchScore fills and
 * writes what they share, and each kind adds its own keys on top of that map. Score also reads the
 * modes chosen in ClassRuntime at the moment it is written, so ToDictionary has to run before the
 * player chooses another competition.
 */
#include "community/leaderboards/Score.hpp"

#include "community/leaderboards/ScoreTop.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"

// The time text is made anew from `last_update`, whatever text the record brought along.
ScoreTop ScoreTop::FromRecord(const Value& record) {
    auto row = RowFromRecord<ScoreTop>(record);
    row.last_update_str = Utiliti::GetWaktuFromMilis(row.last_update);
    return row;
}

// The key is built from the members and not the parameters; this works because both teams are
// declared before `score_key` and so are set by then.
MatchScore::MatchScore(std::string hashIdVal, int timKitaVal, int timLawanVal, int scoreKitaVal, int scoreLawanVal,
                       int nilaiVal, int64_t lastUpdateVal, std::string lastUpdateStrVal)
    : DatedRow{lastUpdateVal, std::move(lastUpdateStrVal)},
      hash_id(std::move(hashIdVal)),
      tim_kita(timKitaVal),
      tim_lawan(timLawanVal),
      score_kita(scoreKitaVal),
      score_lawan(scoreLawanVal),
      nilai(nilaiVal),
      score_key(PairKeyed::getScoreKey(tim_kita, tim_lawan)) {}

Value::Map MatchScore::Record() const {
    return {{"hash_id", hash_id},         {"tim_kita", tim_kita},
            {"tim_lawan", tim_lawan},     {"score_kita", score_kita},
            {"score_lawan", score_lawan}, {"nilai", nilai},
            {"last_update", last_update}, {"last_update_str", last_update_str},
            {"score_key", score_key}};
}

Score::Score(std::string hashIdVal, int timKitaVal, int timLawanVal, int scoreKitaVal, int scoreLawanVal, int nilaiVal,
             int64_t lastUpdateVal, std::string lastUpdateStrVal, int levelVal, int tipeVal, std::string subtipeVal)
    : MatchScore(std::move(hashIdVal), timKitaVal, timLawanVal, scoreKitaVal, scoreLawanVal, nilaiVal, lastUpdateVal,
                 std::move(lastUpdateStrVal)),
      level(levelVal),
      tipe(tipeVal),
      subtipe(std::move(subtipeVal)) {}

// A league duel also names its league: with league 2 chosen, the mode is followed by "_2". Any
// mode other than cup and league counts as MODE_CLASSICO_PERSAHABATAN.
static Value ChosenDuelMode() {
    switch (ClassRuntime::modePilihanClassico) {
    case ClassRuntime::MODE_CLASSICO_TURNAMEN: return ClassRuntime::MODE_CLASSICO_TURNAMEN;
    case ClassRuntime::MODE_CLASSICO_LIGA:
        return text(ClassRuntime::MODE_CLASSICO_LIGA, "_", ClassRuntime::modePilihanLiga);
    default: return ClassRuntime::MODE_CLASSICO_PERSAHABATAN;
    }
}

Value Score::ToDictionary() const {
    Value::Map record = Record();
    // All three mode keys go into every record. The values here stand for the competitions that
    // the match did not belong to; the one that fits `tipe` is overwritten below.
    record.merge(Value::Map{
        {"level", level}, {"tipe", tipe}, {"subtipe", subtipe}, {"turnamen", 1}, {"liga", 1}, {"classico", 3}});
    if (tipe == ClassRuntime::TIPE_LIGA) record["liga"] = ClassRuntime::modePilihanLiga;
    if (tipe == ClassRuntime::TIPE_TURNAMEN) record["turnamen"] = ClassRuntime::modePilihanTurnamen;
    if (tipe == ClassRuntime::TIPE_CLASICO) record["classico"] = ChosenDuelMode();
    return record;
}

std::string ScoreClassico::getScoreKeyParsial(int tim_kita, int tim_lawan) { return text(tim_kita, "-", tim_lawan); }

// The partial key was made when the object was built, so a later change of the teams does not
// reach it.
Value ScoreClassico::ToDictionary() const {
    Value::Map record = Record();
    record["score_key_parsial"] = score_key_parsial;
    return record;
}

ScoreLiga::ScoreLiga(std::string hashIdVal, int timKitaVal, int timLawanVal, int scoreKitaVal, int scoreLawanVal,
                     int nilaiVal, int64_t lastUpdateVal, std::string lastUpdateStrVal)
    : MatchScore(std::move(hashIdVal), timKitaVal, timLawanVal, scoreKitaVal, scoreLawanVal, nilaiVal, lastUpdateVal,
                 std::move(lastUpdateStrVal)),
      score_key_parsial(getScoreKeyParsial(tim_kita)) {
    // Replaces the pair's key that MatchScore has just set: for team 7 against team 3, both keys
    // become "7", so all matches of a team share them.
    score_key = getScoreKey(tim_kita);
}

Value ScoreLiga::ToDictionary() const {
    Value::Map record = Record();
    record["score_key_parsial"] = score_key_parsial;
    // A record that has no key yet leaves the entry out instead of storing an empty one.
    if (!firebase_key.empty()) record["firebase_key"] = firebase_key;
    return record;
}
