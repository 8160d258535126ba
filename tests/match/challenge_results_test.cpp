// Round the attempts of a challenge: levels and stars, the result and its rewards, options, and the ways out.
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/probe.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/ChallengeModelManager.hpp"
#include "modes/ClassChallengeBarvekResult.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "modes/results/ChallengeLevelItem.hpp"
#include "modes/results/ChallengeLockManager_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {

// Tests what surrounds the kicks of a challenge: choosing and unlocking levels, counting and
// paying the result, the options during play and the ways back to the match. SetUp clears the
// opening card and the help, so each test starts at the waiting match. From there the usual path
// is Open, LoadLevel and EndLevel, and EndLevel writes the outcome into the challenge instead of
// playing for it. The checks then compare what the screen reads with what the store and the
// backend hold.
class ChallengeResults : public testing::Test {
protected:
    static constexpr int kVolley = attempts::kVolley, kBicycle = attempts::kBicycle;

    void SetUp() override {
        bench.user->setEnabled(false);
        // A fatal failure in SetUp keeps the body of the test from running, so no test starts
        // without the card.
        ASSERT_TRUE(bench.RunUntil([] { return IsShown("opening/card"); }, 120));
        Tap("opening/card/start");
        Tap("help/pages/close");
        bench.Run(1);
    }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static InGameExtended& challenge() { return *InGameExtended::instance; }
    static bool IsShown(std::string_view widget) { return Probe::findShown(widget); }
    static std::string Reads(std::string_view widget) { return Probe::find(widget)->text(); }
    static int StarsShown(int level) {
        // The level counts from 0 here, and at() throws for one beyond the list instead of reading
        // past it.
        return int(std::ranges::count_if(challenge().challengeLevelArr.at(level)->starArr, &Widget::shown));
    }
    void Tap(std::string_view button, float within_s = 7) { bench.Tap(button, within_s, 0.5f); }
    /// From the panel of the waiting match.
    void Open(int game) {
        // Whatever is not kVolley opens the other challenge, so a third kind would need its own
        // branch here.
        if (game == kVolley) AppManager_Script::instance->_Click_ChallengeVolley();
        else AppManager_Script::instance->_Click_ChallengeBarvek();
        bench.Run(0.5f);
    }
    void LoadLevel() {
        // This button belongs to the panel of levels, so a challenge has to be opened first. The
        // level loaded is the one chosen there.
        Tap("skill/next");
        Tap("challenge-levels/tips/next");
        bench.Run(1.5f);
        challenge().iklanDisplayPatternStateCurrent = false;
    }
    /// As the last attempt leaves it.
    void EndLevel(bool won, int coins, int attemptsMade = 1) {
        challenge().challengeGol = won;
        challenge().challengeResultDone = won ? 1 : -1;
        challenge().challengeExecutionCounter = attemptsMade;
        challenge().scoreCoinSementara = coins;
        // Comes after the four fields above, because the result is made from them: a win with 113
        // coins is later read from the screen as 113.
        challenge().Klik_Challenge_Result_Open();
        // A failed assertion leaves only this helper. The calling test goes on, and its later
        // checks may fail as a consequence.
        ASSERT_TRUE(bench.RunUntil([] { return IsShown("challenge-result/result"); }, 3));
    }
    Value Stored(const Path& path) {
        // The tools setting is switched on only around this read, so that the game's own requests
        // before and after it go by the usual one.
        backend.tools(true);
        auto request = backend.read(path);
        // The bench has to run while the request is open, since the answer arrives with the
        // passing of its time. The value is returned as a copy because the request ends with this
        // method.
        check(bench.RunUntil([&] { return request.over(); }, 5), "the backend does not answer");
        backend.tools(false);
        return *request.result();
    }

    MatchBench bench;
};

TEST_F(ChallengeResults, AWonLevelOpensTheNextAndPaysOnce) {
    Open(kVolley);
    // Each level has an entry of its index from 0, then xXx, a number and a dash. A win adds one
    // to the number: level 0 starts here as 0xXx0- and reads 0xXx2- at the end of the test, after
    // two wins.
    EXPECT_TRUE(InGameExtended::GetLevelStarAchieve(kVolley).starts_with("0xXx0-1xXx0-"));
    // Buttons and labels count from 1 and challengeLevelCurrent from 0, so an open level 3 would
    // have set it to 2.
    Tap("skill/level-3");
    EXPECT_EQ(Reads("skill/chosen"), "LEVEL 3");
    EXPECT_EQ(challenge().challengeLevelCurrent, 0) << "it is closed";

    LoadLevel();
    const std::string stamina = Settingan::BONUS_CHALLENGE_STAMINA;
    // Has to be in place before the level ends, since the result shows this amount as the stamina
    // won.
    Settingan::mapSettingFromFirebase(std::map<std::string, std::string>{{stamina, "2"}}, stamina);
    const int before = store().GetCoin(), playedBefore = InGameState_Script::GetChallengeBeforeMatchNum();
    EndLevel(true, 113);
    EXPECT_EQ(Reads("result/message"), "Very Good! Congratulations bench!");
    EXPECT_FALSE(IsShown("result/next")) << "not before the count is over";
    ASSERT_TRUE(bench.RunUntil([] { return IsShown("result/next"); }, 3));
    EXPECT_EQ(Reads("result/coins/amount"), "113");
    EXPECT_EQ(Reads("result/stamina/amount"), "2");
    // Read while the result is still on the screen: the score must have been sent without waiting
    // for him to leave it.
    const Value sent = Stored(Path(FirebaseManagement::instance->TABLE_SOCCER_CHALLENGE_TOP_RAW));
    ASSERT_EQ(sent.map().size(), 1u);
    EXPECT_EQ(sent.map().begin()->second["s_k"].whole(), 113) << sent.json();

    InGameState_Script::instance->isOnChallengeBeforeRealMatch = false;
    Tap("result/levels");
    EXPECT_EQ(store().GetCoin(), before + 113);
    EXPECT_EQ(Reads("skill/chosen"), "LEVEL 2");
    EXPECT_EQ(StarsShown(0), 3);
    EXPECT_EQ(StarsShown(1), 0);
    EXPECT_EQ(InGameState_Script::GetChallengeBeforeMatchNum(), playedBefore + 1);

    Tap("skill/level-1");   // once more: a star, but no further level
    LoadLevel();
    EndLevel(true, 600, 3);
    // Leaving during the count must still pay the full sum, 113 from before and 600 now. The five
    // seconds that follow give a second payment time to show up in the exact total of 713.
    Tap("result/leave");   // in the middle of the count
    bench.Run(5);
    EXPECT_EQ(store().GetCoin(), before + 713);
    EXPECT_TRUE(InGameExtended::GetLevelStarAchieve(kVolley).starts_with("0xXx2-1xXx0-"));
    // Counted from 0, so 1 is the second level, which the first win opened. Winning level 1 again
    // must leave it there.
    EXPECT_EQ(RankManager_Script::GetChallengeLevelLatest(kVolley), 1);
    EXPECT_TRUE(IsShown("training/real-match"));
}

TEST_F(ChallengeResults, AfterAMatchThatHeLeftANewPlayerGoesOnToTheNextLevelFromTheHomeScreen) {
    InGameState_Script& match = *InGameState_Script::instance;
    // Must be stored before ValidateKewajiban is called: with a count of 0 the flag asserted below
    // comes on.
    store().saveDataInt(MatchTraining::TABLE_CHALLENGE_BEFORE_MATCH, 0);
    match.ValidateKewajiban();   // as the panel opened for him
    ASSERT_TRUE(match.isOnChallengeBeforeRealMatch);
    Tap("training/leave");
    Tap("leaving/yes");
    Tap("tabs/challenge");
    Tap("panel-challenge/volley");
    Tap("challenge-form/start");
    LoadLevel();
    EndLevel(true, 10);
    // Leads straight into the next level, without the panel of levels or the tips in between,
    // until an attempt is under way.
    Tap("result/next");
    EXPECT_TRUE(match.OnGameMode);
    EXPECT_EQ(challenge().challengeLevelCurrent, 1);
    EXPECT_TRUE(bench.RunUntil([] { return challenge().challengeOnExecution; }, 10));
}

TEST_F(ChallengeResults, WhoClosesTheGameBeforeTheResultKeepsWhatItBrings) {
    Open(kVolley);
    LoadLevel();
    const int before = store().GetCoin();
    challenge().challengeGol = challenge().challengeResultDone = challenge().challengeExecutionCounter = 1;
    challenge().scoreCoinSementara = 113;
    // Starts the result by itself, with the fields above set as after a win at the first attempt.
    // EndLevel would not do, as it runs the bench until the result is shown.
    challenge().challengeOverlay.restart(challenge().Klik_Challenge_Result_Antar_Display_Async());
    const auto expectPaidOnce = [&] {
        EXPECT_EQ(store().GetCoin(), before + 113);
        EXPECT_EQ(RankManager_Script::GetChallengeLevelLatest(kVolley), 1);
        EXPECT_TRUE(InGameExtended::GetLevelStarAchieve(kVolley).starts_with("0xXx1-"));
    };
    // No time has passed since the start, so coins, level and star must be booked before the
    // routine first waits. Were they booked at the end of the count, closing the game during it
    // would lose them.
    expectPaidOnce();
    Tap("over/continue", 20);
    bench.Run(8);
    // The same sums once the result has been shown and left: what was booked at the start must not
    // be added again.
    expectPaidOnce();
    const Value sent = Stored(Path(FirebaseManagement::instance->TABLE_SOCCER_CHALLENGE_TOP_RAW));
    ASSERT_EQ(sent.map().size(), 1u);
    EXPECT_EQ(sent.map().begin()->second["lv"].whole(), 1);
}

TEST_F(ChallengeResults, OddStoredLevelsAndStarsAreTakenAsFarAsTheyGo) {
    // Holds a level without a readable number, one that occurs twice, and one far beyond the list.
    // After a win on level 0 its first entry counts, 4 becoming 5 and not 1 becoming 2; "many" is
    // taken as 0, and the entry for 40 is kept at the end.
    store().saveData("LEVEL_SCORE_ACHIEVE_1201", "0xXx4-nonsense-0xXx1-1xXxmany-40xXx2-");
    // A stored 99 lies beyond the list and must come out as the last level, not as an index past
    // its end.
    RankManager_Script::SaveChallengeLevel(kVolley, 99);
    Open(kVolley);
    const int last = InGameExtended::CHALLENGE_LEVEL_MAX - 1;
    EXPECT_EQ(challenge().challengeLevelCurrent, last);
    EXPECT_EQ(Reads("skill/info"), "All levels done. You're a legend!");
    challenge().UpdateLevelStarAchieve(kVolley, 0);
    EXPECT_TRUE(InGameExtended::GetLevelStarAchieve(kVolley).starts_with("0xXx5-1xXx0-"));
    EXPECT_TRUE(InGameExtended::GetLevelStarAchieve(kVolley).ends_with("-40xXx2-"));

    // Puts the stored level back inside the list, so that a win could move it on by one if nothing
    // held it at the last.
    RankManager_Script::SaveChallengeLevel(kVolley, last);
    challenge().Klik_Challenge_Open();
    LoadLevel();
    EndLevel(true, 10);
    EXPECT_EQ(RankManager_Script::GetChallengeLevelLatest(kVolley), last) << "the last level opens no other";

    // Stars of this kind are stored under a key that also carries the moment. The corner kick gets
    // its own record, while the default moment still reads as empty.
    AppManager_Script::instance->momenType = AppManager_Script::MOMEN_CORNER_KICK;
    challenge().SetLevelStarAchieve(attempts::kMoment);
    EXPECT_NE(store().getData("LEVEL_SCORE_ACHIEVE_1207_MOMEN_CORNER_KICK", ""), "");
    AppManager_Script::instance->momenType = AppManager_Script::MOMEN_DEFAULT;
    EXPECT_EQ(InGameExtended::GetLevelStarAchieve(attempts::kMoment), "");
}

TEST_F(ChallengeResults, LevelsBeyondAPageAreTurnedTo) {
    Open(kVolley);
    // Copies of the first level are enough, as only their number matters. A page takes 15, so 20
    // levels make one page of 1 to 15 and another of 16 to 20.
    challenge().listLevelChallenge.resize(20, challenge().listLevelChallenge.front());
    challenge().PopulateLevel(kVolley);
    EXPECT_TRUE(IsShown("skill/level-15") && !IsShown("skill/level-16") && !IsShown("skill/earlier"));
    Tap("skill/later");
    EXPECT_TRUE(IsShown("skill/level-20") && !IsShown("skill/level-15") && !IsShown("skill/later"));
    Tap("skill/earlier");
    EXPECT_TRUE(IsShown("skill/level-1"));
    // The stored 17 counts from 0 and means level 18, which lies on the second page.
    RankManager_Script::SaveChallengeLevel(kVolley, 17);
    challenge().Klik_ChallengeLevel_Open();
    EXPECT_TRUE(IsShown("skill/level-18") && !IsShown("skill/level-1")) << "the page of the level that comes next";
}

TEST_F(ChallengeResults, FiveVideosADayBringCoins) {
    Open(kVolley);
    for (int video = 0; video < 5; ++video) {
        // The button follows the count only when this is called, so it is asked before each of the
        // five videos and once more after the last, when it has to be gone.
        challenge().ValidateMoreCoinsOnChallenge_Frekuensi();
        EXPECT_TRUE(challenge().BtnMoreCoinsOnChallenge->activeSelf());
        challenge().AddMoreCoinsOnChallenge_Frekuensi();
    }
    challenge().ValidateMoreCoinsOnChallenge_Frekuensi();
    EXPECT_FALSE(challenge().BtnMoreCoinsOnChallenge->activeSelf());
    // Another date begins a new count, and the button is back without the old one being cleared by
    // hand.
    BonusManager_Script::instance->tanggal = "2031-01-01";
    challenge().ValidateMoreCoinsOnChallenge_Frekuensi();
    EXPECT_TRUE(challenge().BtnMoreCoinsOnChallenge->activeSelf());
}

TEST_F(ChallengeResults, EveryWayOutLetsTimeGoOn) {
    // Four ways of stopping the game, called through pointers to members so that one loop can
    // leave from each. The names serve only the failure messages.
    const std::pair<const char*, void (InGameExtended::*)()> stops[] = {
        {"pause", &InGameExtended::Klik_Challenge_Pause},
        {"phrases", &InGameExtended::Klik_ChallengeExpresso_Open},
        {"name", &InGameExtended::Klik_ChallengeBarvek_Name_Open},
        {"figures", &InGameExtended::Klik_ChallengeModel_Open}};
    const int competition = ClassRuntime::instance->gameId;
    // This level and the competition noted above belong to the waiting match. Both must be found
    // unchanged after each challenge.
    ClassRuntime::instance->SetLevel(4);
    for (const auto& [what, stop] : stops) {
        Open(kBicycle);
        LoadLevel();
        (challenge().*stop)();
        bench.Run(0.5f);
        // Either sign of a halt will do here, but after leaving both must be gone: time back at 1
        // and no pause set.
        EXPECT_TRUE(Clock::scale == 0 || challenge().isOnPause) << what;
        challenge().Klik_Challenge_Exit_Confirm_Yes();
        bench.Run(1.5f);
        EXPECT_TRUE(Clock::scale == 1 && !challenge().isOnPause) << what;
        EXPECT_EQ(Probe::reach("training/real-match").problem, "") << what;
        EXPECT_EQ(ClassRuntime::instance->gameId, competition);
        EXPECT_EQ(ClassRuntime::instance->level, 4) << "the match keeps its round";
        EXPECT_EQ(Lens::filming(), CameraManager_Script::instance->CameraMainScript.get()) << what;
    }
    bench.KickOff();
}

TEST_F(ChallengeResults, FromEachOfItsPlacesTheCameraSeesTheWholeGoal) {
    Open(kVolley);
    LoadLevel();
    ASSERT_EQ(challenge().challengeKameraPosisiArr.size(), 6u);
    // The six places are taken in a circle: the first step leads to 3, and after 5 comes 0.
    for (const int next : {3, 4, 5, 0, 1}) {
        challenge().Klik_Challenge_Kamera();
        EXPECT_EQ(challenge().challengeKameraPosisiCurrent, next);
        // Gives the camera time to reach its new place before the corners are tested.
        bench.Run(3);
        for (const Vec3 corner : {Vec3{-4, 0, -55}, {4, 0, -55}, {-4, 2.7f, -55}, {4, 2.7f, -55}})
            EXPECT_TRUE(Lens::filming()->sees(corner)) << next << ", x " << corner.x;
    }
    // The angle grows by 5 with each press, and after 45 it starts again at 25.
    for (const float view_deg : {30.f, 35.f, 40.f, 45.f, 25.f}) {
        challenge().Klik_Challenge_Kamera_Distance();
        EXPECT_EQ(CameraManager_Script::instance->CameraMainScript->view, view_deg);
    }
    // The higher the level, the less time is slowed: 80% at 0, 50% at 2 and nothing at 4.
    for (const auto& [level, slowedBy] : {std::pair{0, "80%"}, {2, "50%"}, {4, "0%"}}) {
        ClassRuntime::instance->SetLevel(level);
        challenge().Klik_SlowMo_Indikator_Show();
        EXPECT_EQ(challenge().popupSlowMoIndikatorText->text(), slowedBy);
    }
}

TEST_F(ChallengeResults, NoTypedNameSpoilsThoseOfOtherFigures) {
    Open(kVolley);
    LoadLevel();
    Tap("challenge-options/model");
    Tap("models/model-4");
    // All names are kept in one string, with xpSMPMSpx between index and name and xSMPMSx between
    // figures, so a typed name must not bring either mark along. In the second name, taking out
    // xSMPMSx alone would join the rest to AxpSMPMSpxB, which contains the other mark; AxppxB
    // contains neither. The third ends in most of a mark, which the separator after it could
    // complete.
    ChallengeModelManager& picker = *ChallengeModelManager::instance;
    for (const auto& [typed, kept] :
         {std::pair{"AxSMPMSxB", "AB"}, {"AxpSMxSMPMSxPMSpxB", "AxppxB"}, {"AxSMPMS", "Ax"}}) {
        picker.inputNameText->text(typed);
        Tap("models/save");
        EXPECT_NE(picker.GetSelectedModelName().find(text("xSMPMSx3xpSMPMSpx", kept, "xSMPMSx4xp")), std::string::npos)
            << typed;
    }
    EXPECT_TRUE(picker.GetSelectedModelName().ends_with("13xpSMPMSpxPlayer 14xSMPMSx"));
    EXPECT_EQ(picker.selectedModel->animator->stateName(), "animasi_model");
    Tap("models/use");
    // The button counts from 1 and the stored choice from 0, so model-4 is kept as 3.
    EXPECT_EQ(store().getDataInt("TABLE_SELECTED_MODEL_1201", -1), 3);
    EXPECT_FALSE(challenge().isOnPause);
    EXPECT_TRUE(IsShown("challenge-options/panel"));
}

TEST_F(ChallengeResults, TheBicycleBoardHasNoEmptyPage) {
    Open(kBicycle);
    LoadLevel();
    Tap("challenge-options/board");
    EXPECT_FALSE(IsShown("bicycle-board"));
    bench.Run(2);
    auto& results = ClassChallengeBarvekResult::listClassChallengeBarvekResultTop;
    // A page holds ten rows. Twenty entries end on a full page that begins at 11, and twenty-five
    // on one that begins at 21 and has no sixth row. Three presses are more than either needs, so
    // paging must stop at the last page that has entries.
    for (const auto& [count, lastPageBegins] : {std::pair{20, "11. "}, {25, "21. "}}) {
        while (int(results.size()) < count) results.emplace_back().score = int(results.size());
        Tap("challenge-options/board");
        // The right side of the assignment above is evaluated before the entry is added, so scores
        // run up from 0 and the highest is count - 1. It was added last and must still stand in
        // row 1.
        EXPECT_EQ(Reads("bicycle-board/row-1/score"), text(count - 1, "/0"));
        for (int press = 0; press < 3; ++press) Tap("bicycle-board/later");
        EXPECT_EQ(Reads("bicycle-board/row-1/place"), lastPageBegins);
        EXPECT_EQ(IsShown("bicycle-board/row-6"), count == 20);
        Tap("bicycle-board/close");
    }
}

TEST_F(ChallengeResults, LocksOpenWithTheDaysOfPlay) {
    ChallengeLockManager_Script& locks = *find<ChallengeLockManager_Script>("ChallengeLocks");
    const Path days(FirebaseManagement::instance->TABLE_SOCCER_CHALLENGE_LOCK, store().getHashAplikasi());
    // Acts out a start of the game on a given date: forgets the dates read so far, runs the check
    // again and returns the stored day with the state of the second and third day's locks.
    const auto startOn = [&](const char* date) {
        locks.mapTanggal.clear();
        locks.tanggal = date;
        locks.start(locks.ValidateChallengeLock());
        bench.Run(1);
        return std::tuple{store().getChallengeLock(0), locks.challengeLockDay2[0]->activeSelf(),
                          locks.challengeLockDay3[0]->activeSelf()};
    };
    EXPECT_FALSE(locks.challengeLockDay3[0]->activeSelf()) << "they are switched off";
    locks.challengeLockDisable = false;
    locks.onStart();
    bench.Run(1);
    // Passes a copy of the date, because startOn writes to locks.tanggal and would otherwise be
    // handed a pointer into the string it is changing. The temporary lives until the whole
    // comparison is done.
    EXPECT_EQ(startOn(std::string(locks.tanggal).c_str()), std::tuple(1, true, true));
    // An entry of this form does not count as a day of play: the next new date gives 2, not 3.
    backend.update({{days / "0000", Value::Map{{"other", 1}}}});
    EXPECT_EQ(startOn("2031-01-01"), std::tuple(2, false, true));
    // With the request failing, the third date stays at day 2 for now. Some 15 seconds later the
    // last lock is open without another start, so the request must be tried again by itself.
    backend.failNext(1);
    EXPECT_EQ(startOn("2031-01-02"), std::tuple(2, false, true));
    bench.Run(15.5f);
    EXPECT_FALSE(locks.challengeLockDay3[0]->activeSelf());
    backend.update({{days, Value()}});
    EXPECT_EQ(std::get<0>(startOn("2031-01-02")), 3) << "lost records take no day away";
}

}   // namespace
