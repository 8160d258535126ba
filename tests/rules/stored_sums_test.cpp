// Sums and contributions as texts in the store, and the records of single matches.
#include <gtest/gtest.h>

#include "community/leaderboards/ClassClassico.hpp"
#include "community/leaderboards/ClassKontribusi.hpp"
#include "community/leaderboards/ClassLigaKlasemen.hpp"
#include "community/leaderboards/Score.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "tests/engine/PlayersFolder.hpp"

namespace {
/// An empty store, and the teams 3, 7 and 12.
struct StoredSums : PlayersFolder {
    void SetUp() override {
        // The flag is static and may still be true from an earlier test. Without this reset the
        // loop below would end before the new GlobalClass had run a frame.
        GlobalClass::ready = false;
        world.create("store").add<GlobalClass>();
        while (!GlobalClass::ready) world.frame();
        for (const int team : {3, 7, 12}) ClassTeam::arrTeam[team] = std::make_shared<ClassTeam>();
    }
    void TearDown() override {
        // The teams lie in a static map that outlives the fixture, so they would otherwise show up
        // in the next test.
        ClassTeam::arrTeam.clear();
        world.clear();
    }
    // Only the order number and the own team vary. The key stays "3-7" even for team 12, so
    // records can differ while their key is equal.
    static ScoreClassicoAgregat Duel(int urutan, int team = 3) {
        return {"3-7", urutan, team, 7, 4, 2, 3, 1'700'000'000'000, "today"};
    }
};
}   // namespace

TEST_F(StoredSums, NegativeNumbersComeBackAndTheLowestLeads) {
    // Saved as 2, -301040, 2 and expected back as -301040, 2, 2, with team 12 last because it was
    // saved after the other 2.
    ClassClassico::SaveToDB({Duel(2), Duel(-301'040), Duel(2, 12)});
    ClassClassico::ReadFromDB();
    // A reference to the static list, so the check after the second read sees that read's result
    // and not a copy of the first.
    const auto& duels = ClassClassico::listScoreAgregat;
    ASSERT_EQ(duels.size(), 3u);
    EXPECT_EQ(ScoreClassicoAgregat::toString(duels[0]), ScoreClassicoAgregat::toString(Duel(-301'040)));
    EXPECT_EQ(duels[2].timKitaObject, ClassTeam::arrTeam[12]) << "equal ones keep their order";

    ClassClassico::SaveToDB({});
    ClassClassico::ReadFromDB();
    EXPECT_EQ(duels.size(), 3u) << "an empty text changes nothing";
}

TEST_F(StoredSums, ABadRecordCostsOnlyItself) {
    const std::string good = ScoreLigaAgregat::toString({7, 2, 1, 5, -1, 99, "today"});
    // Ten values, each with its separator in front. The -1 must stay apart from the separators
    // around it.
    EXPECT_EQ(good, "xCKLSCx7xCKLSCx0xCKLSCx7xCKLSCx2xCKLSCx1xCKLSCx5xCKLSCx-1xCKLSCx99xCKLSCxtodayxCKLSCx0");
    const std::string unknownTeam = ScoreLigaAgregat::toString({99, 0, 0, 0, 0, 0, ""});
    // Four ways to be bad: 40 characters are just the first five values (7, 0, 7, 2, 1), ".5"
    // makes the last value a fraction, the row of nines makes it too large for 32 bits, and team
    // 99 is well formed but not among the teams of SetUp.
    for (const std::string& bad : {good.substr(0, 40), good + ".5", good + "99999999999", unknownTeam}) {
        // The bad record stands first, so the good one is found only if reading goes on after a
        // refusal.
        store().saveData(ClassLigaKlasemen::TABLE, text(bad, "xKLASx", good, "xKLASx"));
        ClassLigaKlasemen::ReadFromDB();
        // One in each of the four passes: a read replaces what the pass before has left and does
        // not add to it.
        EXPECT_EQ(ClassLigaKlasemen::listScoreLigaAgregatData.size(), 1u) << bad;
        EXPECT_EQ(ClassLigaKlasemen::listScoreLigaAgregatDataMap.at(7).score_lawan, -1) << bad;
    }
}

TEST_F(StoredSums, OnlyListsOfSeveralHaveSeparators) {
    const std::string row = ScoreFavoritAgregat::toString(Duel(1));
    ClassFavorit::SaveToDB({Duel(1)});
    // A list of one is the bare record. From two on, a separator follows each record, the last one
    // too.
    EXPECT_EQ(store().getData("_Favorit_DB_", ""), row);
    ClassFavorit::SaveToDB({Duel(1), Duel(1)});
    EXPECT_EQ(store().getData("_Favorit_DB_", ""), text(row, "xFavoritx", row, "xFavoritx"));
    EXPECT_TRUE(ScoreFavoritAgregat::toObject(ScoreClassicoAgregat::toString(Duel(1)))) << "more values do no harm";
    // The other way round fails: values that are missing are not filled in.
    EXPECT_FALSE(ScoreClassicoAgregat::toObject(row));
}

TEST_F(StoredSums, ContributionsGatherWhateverTheScorersAreCalled) {
    // Nothing is stored for this pair yet, which gives an empty optional and not an empty list.
    EXPECT_FALSE(ClassKontribusi::RetrieveAll(0, 7));
    ClassKontribusi entry;
    // The name has the marker texts xKTRRTKx and xKCDKCKx inside. They must be gone from the
    // stored text, so that "Ani" comes back.
    entry.kita = 7, entry.kontribusi = -3, entry.goalerKita = "AxKTRRTKxxKCDKCKxni", entry.goalerLawan = "Budi";
    ClassKontribusi::SaveKontribusi(entry);
    EXPECT_EQ(store().getData("TABLE_KONTRIBUSI_0_7", ""), ClassKontribusi::toString(entry));
    ClassKontribusi::SaveKontribusi(entry);
    const auto list = ClassKontribusi::RetrieveAll(0, 7).value();
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(std::tuple(list[1].kontribusi, list[1].goalerKita, list[1].goalerLawan), std::tuple(-3, "Ani", "Budi"));
}

TEST(MatchRecords, KeysNameTheTeamsAndADuelItsMode) {
    const Value duel = ScoreFavorit("me", 7, 3, 1, 0, 3, 5, "today").ToDictionary();
    // The first key puts the lower team in front, whichever side is one's own; the second keeps
    // own team, then opponent.
    EXPECT_EQ(duel["score_key"].text() + " " + duel["score_key_parsial"].text(), "3-7 7-3");
    EXPECT_EQ(ScoreLiga("me", 7, 3, 1, 0, 3, 5, "today").ToDictionary()["score_key"], Value("7"));

    // The mode is static and shared with other tests, so the old value is kept and put back at the
    // end. The checks between are EXPECT and not ASSERT, which would return before that.
    const int mode = std::exchange(ClassRuntime::modePilihanClassico, ClassRuntime::MODE_CLASSICO_LIGA);
    const auto modeOf = [](int kind) {
        return Score("me", 7, 3, 1, 0, 3, 5, "", 1, kind, "").ToDictionary()["classico"];
    };
    // A duel in league mode has a text of "2_" and the chosen league, while a league match has the
    // plain number 3.
    EXPECT_EQ(modeOf(ClassRuntime::TIPE_CLASICO), Value(text("2_", ClassRuntime::modePilihanLiga)));
    EXPECT_EQ(modeOf(ClassRuntime::TIPE_LIGA), Value(3));
    ClassRuntime::modePilihanClassico = mode;
}
