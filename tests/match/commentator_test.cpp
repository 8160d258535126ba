// The commentator in real matches: switched on by the setting, with a line for all that he is asked to say.
#include <gtest/gtest.h>

#include <set>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "app/commentary_phrases.hpp"
#include "commentary/ClassKomentar.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "engine/device/preferences.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
// Each test drives a match on the bench and collects in `heard` the clips that were sounding
// whenever Listen looked. The expectations then compare clip pointers with the lists that
// AudioManager_Script holds.
class Commentator : public testing::Test {
protected:
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    /// As the backend would send it while the game starts.
    void SwitchOn() {
        // The value is sent only once the settings map has content, so it comes after the first
        // filling and not before it.
        ASSERT_TRUE(bench.RunUntil([] { return !Settingan::mapSetting.empty(); }, 20));
        const std::map<std::string, std::string> sent{{Settingan::ENABLE_SOUND_TOLVASH_STANDARD, "1"}};
        Settingan::mapSettingFromFirebase(sent, Settingan::ENABLE_SOUND_TOLVASH_STANDARD);
    }
    void Listen() {
        // This is a snapshot: a clip that begins and ends between two calls is missed, so the
        // waiting tests call it inside the condition of RunUntil.
        for (const SoundPtr& clip : audio().audioSourceKomentator->sounding()) heard.insert(clip);
    }
    bool HasSaid(const std::vector<SoundPtr>& lines) const {
        return std::ranges::any_of(lines, [&](const SoundPtr& line) { return heard.contains(line); });
    }
    bool SaysOneOf(const std::vector<SoundPtr>& lines, float within_s) {
        // Forgetting the earlier clips makes each call ask about what sounds from now on. The
        // comma in the condition listens first and then judges.
        heard.clear();
        return bench.RunUntil([&] { return Listen(), HasSaid(lines); }, within_s);
    }
    /// Over the goal line at `end`, 1 for the computer's and -1 for the user's.
    static void SendBallOut(float x, float end, Player_Script& lastTouch) {
        Sphere& ball = *match().sphere;
        // The velocity must come after Stop, which would otherwise take it away. Both place and
        // speed carry the sign of `end`: -1 gives z -54.6 and -15, so the ball travels on
        // outwards.
        ball.Free();
        ball.SetPosition({x, 1, 54.6f * end});
        ball.Stop();
        ball.rgBody->velocity({0, 0, 15 * end});
        match().SetLastTouched(lastTouch.object());
    }
    void PlayOn() {
        bench.KickOff();
        bench.Run(2);
    }
    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static AudioManager_Script& audio() { return *AudioManager_Script::instance; }

    MatchBench bench{"average"};
    std::set<SoundPtr> heard;
};
}   // namespace

TEST_F(Commentator, GoalsAndCornersBringTheirStandardAndPremiumLines) {
    SwitchOn();
    for (const bool premium : {false, true}) {
        PlayOn();
        AudioManager_Script& a = audio();
        a.tolvashKomentatorPremium = premium;
        const auto either = [&](std::vector<SoundPtr> standard, std::vector<SoundPtr> rich) {
            return premium ? rich : standard;
        };
        SendBallOut(3, 1, *match().playersScript[8]);
        // The cry has one second and the advice six more, each counted from its own call.
        EXPECT_TRUE(SaysOneOf(either({a.audioGolTolvash3x, a.audioGolTolvashYesHuh}, a.audioPremiumGolArr), 1));
        EXPECT_TRUE(SaysOneOf(either({a.nasihatGol}, a.audioPremiumNasihatGol), 6));
        PlayOn();
        SendBallOut(3, -1, *match().oponentsScript[8]);
        EXPECT_TRUE(SaysOneOf(either({a.audioKeGolAnOw, a.audioKeGolAnOw3x}, a.audioPremiumKeGolAnArr), 1));
        EXPECT_TRUE(SaysOneOf(either({a.nasihatKeGolAn}, a.audioPremiumNasihatKeGolAn), 6));
    }
    PlayOn();
    // At x 20 the ball passes wide of the goal, and an opponent's last touch at the computer's end
    // makes it our corner.
    SendBallOut(20, 1, *match().oponentsScript[0]);
    EXPECT_TRUE(SaysOneOf({audio().nasihatUmum2}, 5));
}

TEST_F(Commentator, WithTheSelectorHeFollowsAWholeMatchToItsLastWord) {
    Preferences::set("ENABLE_SOUND_KOMENTAR", 1);
    SwitchOn();
    // Listening goes on in the condition for the whole match, because the phrases looked for below
    // may come at any moment of it.
    ASSERT_TRUE(bench.RunUntil([&] { return Listen(), bench.IsOver(); }, 1500));
    std::vector<SoundPtr> passes;
    for (const char* key : {"xverb_berikan_kepada", "xverb_kepada", "xverb_memberikan_umpan_kepada"})
        passes.push_back(CommentaryPhrase(key));
    EXPECT_TRUE(HasSaid(passes));
    EXPECT_TRUE(HasSaid(audio().audioPremiumClosingMenang) || HasSaid(audio().audioPremiumClosingKalah));
}

TEST_F(Commentator, HeDoesNotFollowTheUserIntoTheMenus) {
    SwitchOn();
    PlayOn();
    audio().tolvashKomentatorPremium = false;
    SendBallOut(3, 1, *match().playersScript[8]);
    // He must be heard first, or the silence after the change to the menu would prove nothing.
    ASSERT_TRUE(SaysOneOf({audio().audioGolTolvash3x, audio().audioGolTolvashYesHuh}, 1));
    AppManager_Script::instance->LoadAppMenu(false);
    heard.clear();
    EXPECT_FALSE(bench.RunUntil([&] { return Listen(), !heard.empty(); }, 8));
}

TEST_F(Commentator, HeKnowsTheNamesOfOurNationalTeam) {
    constexpr int kIndonesia = 100;
    bench.KickOff();
    const auto& squad = BundleManager_Script::instance->mapTeam.at(kIndonesia)->arrPemain;
    ASSERT_GE(squad.size(), 11);
    // Entry 0 is left out, so ten names are looked up, and the size check above keeps the index in
    // range.
    for (size_t place = 1; place < 11; ++place)
        EXPECT_TRUE(CommentaryPhrase(ClassKomentar::getSoundNamaPemain(squad[place]))) << squad[place];
}

TEST_F(Commentator, HeIsSilentUnlessTheSettingSaysOtherwise) {
    Preferences::set("ENABLE_SOUND_KOMENTAR", 1);
    PlayOn();
    SendBallOut(3, 1, *match().playersScript[8]);
    EXPECT_FALSE(bench.RunUntil([&] { return Listen(), !heard.empty(); }, 8));
    // The goal counted, so he had a reason to speak and kept silent although the preference was
    // set.
    EXPECT_EQ(match().score_kita, 1);
    EXPECT_FALSE(ClassKomentar::ENABLE_SOUND_KOMENTAR);
}
