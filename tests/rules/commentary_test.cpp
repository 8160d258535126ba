// The commentator's choice of phrases, and the newspaper.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <regex>
#include <set>

#include "app/commentary_phrases.hpp"
#include "commentary/ClassKomentar.hpp"
#include "commentary/GoalGenerator.hpp"
#include "commentary/GoalProcess.hpp"
#include "commentary/HasilAkhir.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/folders.hpp"
#include "match/engine/InGameState_Script.hpp"

using namespace testing;

namespace {
using Phrases = ClassKomentar::Phrases;

// Every test here starts at second 100 with the sound on, and the first request in SetUp is the
// moment from which the gate measures. The switch, the clock and variasiKomentator are static, so
// a test moves the clock itself and TearDown puts back the two others.
struct Selector : Test {
    ClassKomentar voice;
    void SetUp() override {
        ClassKomentar::ENABLE_SOUND_KOMENTAR = true;
        Clock::now = 100;
        voice.PushKomentarTarselNamaPemain("", false);   // starts the gate's clock
    }
    void TearDown() override {
        ClassKomentar::ENABLE_SOUND_KOMENTAR = false, InGameState_Script::variasiKomentator = 1;
    }
    // The comma moves the clock first and then hands out the voice, so the request chained to it
    // already sees the later time. The steps add up, also when the request is refused.
    ClassKomentar& After(double seconds) { return Clock::now += seconds, voice; }
    ClassKomentar& Later() { return After(20); }
    /// All lists that a request gives when it is repeated.
    std::set<Phrases> Answers(const std::function<Phrases(ClassKomentar&)>& request) {
        std::set<Phrases> answers;
        // Twenty seconds lie between two tries, so that the gate does not empty an answer. Sixty
        // tries make a missed alternative improbable: one that came up in a quarter of the draws
        // would be absent with a chance of 0.75^60, about 3 in 100 million.
        for (int i = 0; i < 60; ++i) answers.insert(request(Later()));
        return answers;
    }
};

TEST_F(Selector, EveryPhraseThatHeCanChooseHasBeenSpoken) {
    Phrases keys = ClassKomentar::arrKomentarTolvashAlias;
    // The assertion leaves only this lambda. An empty list is reported and the round goes on with
    // the next request.
    const auto add = [&](const Phrases& list) {
        ASSERT_FALSE(list.empty());
        keys.insert(keys.end(), list.begin(), list.end());
    };
    // 84 rounds are 14 players with six rounds each. Rounds 0 to 41 take players 0 to 6 in
    // ordinary moments, rounds 42 to 83 players 7 to 13 in critical ones. The six repetitions give
    // the alternatives of a phrase their turns.
    for (int round = 0; round < 84; ++round) {
        const std::string& man = ClassKomentar::arrPemainKita[size_t(round / 6)];
        const bool kritis = round >= 42;
        add(Later().PushKomentarTarselOper(man, man, man)), add(Later().PushKomentarTarselOperKritis(man, man, man));
        add(Later().PushKomentarTarselOperAlt(man)), add(Later().PushKomentarTarselSuksesOper(man, man, ""));
        add(Later().PushKomentarTarselIntercept(man, kritis)), add(Later().PushKomentarTarselKejarBola(man, kritis));
        add(Later().PushKomentarTarselNamaPemain(man, round % 2));
        add(Later().PushKomentarTarselInfoSerangan(kritis, round % 5 == 0, round % 9));
        add(Later().PushKomentarTarselBerbahaya(false)), add(Later().PushKomentarTarselGagal(true));
        add(Later().PushKomentarTarselGoal()), add(Later().PushKomentarTarselKeGoalAn());
        add(Later().PushKomentarTarselClosingMenang()), add(Later().PushKomentarTarselClosingKalah());
        add(Later().PushKomentarTarselMotivasi());
        EXPECT_THAT(ClassKomentar::PlayNamaPemain(round / 6), ElementsAre(NotNull(), NotNull(), NotNull()));
    }
    // The clock stands still from the last request of the loop through these seven. Since add
    // refuses an empty list, they pass only if the gate does not hold them back.
    for (const Phrases& list : {voice.PushKomentarTarselLemparanDalam(), voice.PushKomentarTarselTendanganPojok(),
                                voice.PushSoundStadionIndonesia(), voice.PushSoundStadionAlt(),
                                voice.PushSoundPritPendek(), voice.PushSoundPritPanjang(), voice.PushSoundPritMomen()})
        add(list);
    // The set reports a phrase without a recording once, however many rounds have chosen it.
    for (const std::string& key : std::set(keys.begin(), keys.end())) EXPECT_TRUE(CommentaryPhrase(key)) << key;
}

TEST_F(Selector, WhileHeIsOffOnlyWhistlesAnswerAndNoChanceIsDrawn) {
    ClassKomentar::ENABLE_SOUND_KOMENTAR = false;
    // Both random generators are compared before and after. A request that drew a number first and
    // looked at the switch later would fail here, although its answer is empty.
    const auto before = std::pair(chance.state(), looks.state());
    EXPECT_THAT(Later().PushKomentarTarselOper("Ujang", "Ujang", "Cecep"), IsEmpty());
    EXPECT_THAT(Later().PushKomentarTarselClosingMenang(), IsEmpty());
    EXPECT_THAT(Later().PushKomentarTarselTendanganPojok(), IsEmpty());
    EXPECT_EQ(voice.PushSoundPritPanjang(), Phrases{"sound_prit_panjang"});
    EXPECT_EQ(std::pair(chance.state(), looks.state()), before);
}

TEST_F(Selector, AlternativesTakeTurnsWithNamesInTheirPlaces) {
    // Wherever the turn stands, this brings it to the third phrase. The next request must then
    // wrap round to the first.
    while (Later().PushKomentarTarselClosingMenang() != Phrases{"closing_menang_3"}) {}
    EXPECT_EQ(Later().PushKomentarTarselClosingMenang(), Phrases{"closing_menang_1"});
    // The text on the screen is made from the key: closing_menang_1 loses its number, the
    // underscore becomes a space and the words get capitals.
    EXPECT_EQ(voice.strDisplayKomentator, "Closing Menang");
    EXPECT_EQ(Later().PushKomentarTarselGoal()[1], "Tolvash-Sukses-Pidato-Berikan");
    EXPECT_EQ(Later().PushKomentarTarselGagal(false), Phrases{"Tolvash-Gagal-Permirsa"});
    EXPECT_EQ(Later().PushKomentarTarselBerbahaya(true), Phrases{"warning_ow_berbahaya_berbahaya_pemirsa"});
    // The name becomes a key in small letters with underscores, and stands behind or before the
    // verb, depending on the phrase. Other answers are allowed too, hence the superset.
    EXPECT_THAT(Answers([](auto& v) { return v.PushKomentarTarselIntercept("Asep Munawar", true); }),
                IsSupersetOf({Phrases{"xverb_pressing_yang_baik_hi", "pemain_asep_munawar"},
                              Phrases{"pemain_asep_munawar", "xverb_mampu_mencuri_bola_hi"}}));
    EXPECT_THAT(Answers([](auto& v) { return v.PushKomentarTarselInfoSerangan(false, false, 5); }),
                IsSupersetOf({Phrases{"info_pertandingan_masih_berjalan_seru"},
                              Phrases{"info_masih_dikuasai_oleh", "negara_timor_leste"}}));
    InGameState_Script::variasiKomentator = 2;
    // The answers are a set and come sorted, so this order says nothing about turns. Exactly these
    // two may be given while variasiKomentator is 2.
    EXPECT_THAT(Answers([](auto& v) { return v.PushKomentarTarselMotivasi(); }),
                ElementsAre(Phrases{"motivasi_mari_saudara_sebangsa"}, Phrases{"motivasi_mimpi_velmira"}));
    // An empty name leaves no empty key in the list; only the verb remains.
    EXPECT_EQ(Later().PushKomentarTarselOperKritis("", "", ""), Phrases{"xverb_berikan_kepada_hi"});
    EXPECT_EQ(voice.strDisplayKomentator, "x Berikan Kepada Hi");
    EXPECT_EQ(ClassKomentar::getSound(59), "verb_cantik_sekali");
    EXPECT_EQ(ClassKomentar::getSound(77), "");
}

TEST_F(Selector, TheGateSpacesOrdinaryLinesAndLetsUrgentOnesThrough) {
    // Tells whether the line was spoken. The wait is counted from the previous call, so the times
    // of this test run on: 101.4, 101.6, 103.6 and so forth.
    const auto names = [&](double after_s, const char* man) {
        return !After(after_s).PushKomentarTarselNamaPemain(man, false).empty();
    };
    // The ordinary gap lies between these two calls: 1.4 seconds after the start is too early, 1.6
    // is enough.
    EXPECT_FALSE(names(1.4, "Ujang"));
    EXPECT_TRUE(names(0.2, "Ujang"));
    EXPECT_FALSE(names(2, "Ujang")) << "the same again";
    // No time has passed since the refused repetition, yet another name is spoken. So a refusal
    // does not start the gap again.
    EXPECT_TRUE(names(0, "Cecep"));
    // An urgent line may follow at once behind an ordinary one. Among themselves urgent lines need
    // a gap too, more than 0.5 and at most 0.65 seconds.
    EXPECT_THAT(voice.PushKomentarTarselBerbahaya(true), SizeIs(1));
    EXPECT_THAT(After(0.5).PushKomentarTarselBerbahaya(true), IsEmpty());
    EXPECT_THAT(After(0.15).PushKomentarTarselBerbahaya(true), SizeIs(1));
    const float warning_s = length(*CommentaryPhrase("warning_ow_berbahaya_berbahaya_pemirsa"));
    // The next check waits 0.1 seconds less than the warning lasts. That must be beyond the
    // ordinary gap, which 1.6 seconds satisfy, or the gap alone could explain the refusal.
    ASSERT_GT(warning_s, 1.7f);
    EXPECT_FALSE(names(warning_s - 0.1, "Ujang")) << "he is still speaking";
    EXPECT_TRUE(names(0.2, "Ujang"));
}

// ---- newspaper ------------------------------------------------------------------------------------------------------

struct Newspaper : Test {
    DataFolder folder{"", DataFolder::Fresh};
    void SetUp() override {
        world.clear();
        world.create("Store").add<GlobalClass>();
        world.frame();
    }
    void TearDown() override { world.clear(); }

    static GoalProcess Match(std::string ours, std::string theirs, int level = 0) {
        const auto &men = GlobalClass::getNamaPemainKitaAt(0), &others = GlobalClass::getNamaPemainLawanAt(0);
        // The rosters are those of team 0 on both sides. The goal logs are texts such as "A : 12;B
        // : 30", and GoalProcess counts the score from them.
        GoalProcess match(
            ours, theirs, "Bandung", "Malang", "", {men.begin(), men.end()}, {others.begin(), others.end()});
        match.level = level;
        return match;
    }
    // The counter chooses the form of the headline, so it is set before each one. The match is a
    // copy, and the caller's stays without a title.
    static std::string Headline(GoalProcess match, int counter) {
        GlobalClass::setCounterJudul(counter);
        GoalGenerator::generateJudul(match);
        return match.judul;
    }
    static std::string RandomLog() {
        Utiliti::Texts goals;
        for (int left = chance.whole(0, 4); left > 0; --left)
            goals.push_back(text("Heru : ", chance.odds(0.3f) ? 95 * chance.whole(0, 1) : chance.whole(0, 95)));
        return Utiliti::listToString(goals, ";");
    }
    /// "2-1" for each score in the words.
    static std::vector<std::string> ScoresIn(const std::string& words) {
        // Takes "2-1" as well as "2 - 1"; both are returned without blanks, ready to be compared.
        static const std::regex score(R"((\d+) ?- ?(\d+))");
        std::vector<std::string> found;
        for (std::sregex_iterator at(words.begin(), words.end(), score), end; at != end; ++at)
            found.push_back(at->format("$1-$2"));
        return found;
    }
};

TEST_F(Newspaper, GoalsComeInTheOrderOfTheirMinutesAndADamagedLogHasNone) {
    const GoalProcess match = Match("A : 12;B : 30;D : soon", "C : 12");
    std::string scorers;
    for (const ClassGoal& goal : match.allGoal) scorers += goal.pemain;
    // D's unreadable minute sorts before all others. A and C both score in minute 12, and then our
    // goal goes first. The names keep the blank that stood before the colon.
    EXPECT_EQ(scorers, "D A C B ");
    // One entry without a colon, an empty one behind the last semicolon or a negative minute makes
    // the whole log count as no goals. The other side's log is not touched by it, so the match
    // stands 0-1.
    for (const char* log : {"", "  ", "Heru", "A : 12;", ";", "A : 12;B", "A : -3"}) {
        GoalProcess damaged(log, "C : 25", "Bandung", "Malang", "", {}, {});   // and nobody in the rosters
        EXPECT_EQ(std::pair(damaged.goalKita, damaged.goalLawan), std::pair(0, 1)) << log;
        GoalGenerator::generateNarasi(damaged);
        EXPECT_THAT(damaged.narasi, HasSubstr("Malang baru membuka skor di menit-25"));
    }
}

TEST_F(Newspaper, HeadlinesFitStageAndMarginAndTakeTurns) {
    EXPECT_EQ(Headline(Match("A : 3", ""), 6), "Gol tunggal A : 3 Tundukkan Malang 1-0");
    // The score is told with our goals first, even where the other team has won and is named
    // first.
    EXPECT_EQ(Headline(Match("", "C : 3;D : 9"), 14), "D : 9 Semakin Mengokohkan Keunggulan Malang Atas Bandung 0-2");
    EXPECT_THAT(Headline(Match("A : 3;A : 4;A : 5", ""), 1), EndsWith("Telak 3-0 Tanpa Balas."));
    EXPECT_EQ(Headline(Match("A : 3", "", GoalProcess::StageOfCampaignLevel(3)), 1),
              "Tolvaash ! Bandung Lolos Ke Semi Final");
    EXPECT_EQ(
        Headline(Match("", "C : 3", GoalProcess::StageOfCampaignLevel(5)), 2), "Bandung Angkat Koper! Malang JUARA !");
    EXPECT_EQ(Headline(Match("A : 3", "", 8), 0), "");
    EXPECT_THAT(Headline(Match("A : 3", "C : 4"), 7), EndsWith("berbagi poin."));
    // The draw above was given turn 7, and 2 is left: the counter has gone on and wrapped round.
    EXPECT_EQ(GlobalClass::getCounterJudul(0), 2);
    Headline(Match("", ""), 5);
    EXPECT_EQ(GlobalClass::getCounterJudul(0), 5) << "a 0-0 has a turn of its own";
    GoalProcess lost = Match("A : 3", "", 8);
    // The match itself was won 1-0. With reset set, the headline nevertheless tells of the lost
    // campaign.
    lost.reset = true;
    EXPECT_EQ(Headline(lost, 4), "OOW, Kans Sorvak Bandung Habis Sudah");
}

TEST_F(Newspaper, NoReportHasAnUnfilledPlaceANegativeMinuteOrAWrongScore) {
    // Finds a placeholder that was left in the text, by its underscore or the word MENIT, and a
    // minute below zero. "menit-25" is the normal form and passes, "menit--3" does not.
    const std::regex flaw("_|MENIT| -[0-9]|--[0-9]");
    for (int round = 0; round < 500; ++round) {
        GoalProcess match = Match(RandomLog(), RandomLog(), chance.whole(0, 6));
        GoalGenerator::generateJudul(match);
        GoalGenerator::generateNarasi(match);
        const std::string result = HasilAkhir::hasilAkhir(match.allTeam, {match.goalKita, match.goalLawan});
        // The draws differ from round to round, so a failure prints both logs and all three texts
        // with it.
        SCOPED_TRACE(text(match.goalerKita, " / ", match.goalerLawan, "\n", match.judul, "\n", match.narasi, result));
        ASSERT_FALSE(std::regex_search(match.judul + match.narasi + result, flaw));

        const std::string score = text(match.goalKita, "-", match.goalLawan),
                          turned = text(match.goalLawan, "-", match.goalKita);
        const auto finalScoreIn = [&](const std::string& words) {   // one form tells it the other way round
            return words.find("untuk kemenangan tim") == words.npos ? score : turned;
        };
        ASSERT_THAT(ScoresIn(match.judul), Each(score));
        ASSERT_THAT(ScoresIn(result), Each(finalScoreIn(result)));
        // The report may mention the final score or one that stood on the way. Goals by us, them
        // and us allow 1-0, 1-1 and 2-1; this relies on allGoal being in the order of the minutes.
        std::vector<std::string> onTheWay{finalScoreIn(match.narasi)};
        int ours = 0, theirs = 0;
        for (const ClassGoal& goal : match.allGoal) {
            ++(goal.teamVal == "Bandung" ? ours : theirs);
            onTheWay.push_back(text(ours, "-", theirs));
        }
        ASSERT_THAT(ScoresIn(match.narasi), Each(AnyOfArray(onTheWay)));
        // No scenario is told twice: with three in the middle there must be five different ones,
        // the other two being outside the middle.
        ASSERT_THAT(
            std::set(match.scenarioAll.begin(), match.scenarioAll.end()), SizeIs(match.scenarioMiddleTime.size() + 2));
    }
}
}   // namespace
