// The stands in a real match: heard as long as the stadium is seen, and louder where it gets dangerous.
#include <gtest/gtest.h>

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/StadiumCrowd.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
// Listens to the stands while a match runs on the bench. SetUp waits for game mode before looking
// up the crowd, and the cases then move the ball or set the match state and compare volumes or the
// clips being played. Speakers::watch installs a callback that captures locals of the test, so it
// is taken off again before those locals go.
class Crowd : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(bench.RunUntil([] { return InGameState_Script::instance->OnGameMode; }, 120));
        crowd = findAll<StadiumCrowd>().at(0);
    }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static Sphere& Ball() { return *InGameState_Script::instance->sphere; }
    /// With the ball held there.
    float LoudnessAfter(float seconds, float z) {
        const double until_s = Clock::real + seconds;
        EXPECT_TRUE(bench.RunUntil(
            [&] {
                // Put back at each check, because the ball would otherwise roll or be played away
                // and the volume would no longer belong to this z.
                Ball().Free(), Ball().SetPosition({20, 0.3f, z}), Ball().Stop();
                return Clock::real >= until_s;
            },
            seconds + 1));
        // The volume carries over from the call before, so the order of calls matters as much as
        // the seconds.
        return crowd->shouting->volume();
    }

    MatchBench bench{"idle"};
    Ref<StadiumCrowd> crowd;
};
}   // namespace

// Makes its own bench instead of using the fixture, whose SetUp would already have run on to game
// mode before a watcher could be set.
TEST(CrowdAtFirst, ComesInSoftly) {
    MatchBench bench{"idle"};
    std::vector<float> begunWith;
    Speakers::watch([&](const Source& source, const std::string& file, const SoundManner&) {
        if (file.starts_with("crowd")) begunWith.push_back(source.volume());
    });
    EXPECT_TRUE(bench.RunUntil([&] { return begunWith.size() == 2; }, 120));
    Speakers::watch(nullptr);
    // Round brackets make this two zeros: both crowd sounds must start at volume 0.
    EXPECT_EQ(begunWith, std::vector<float>(2));
}

TEST_F(Crowd, MurmursFromTheFirstPictureToTheLastAndFollowsTheBall) {
    const auto isHeard = [&] { return crowd->talking->playing() && crowd->talking->volume() > 0.2f; };
    bench.Run(1);
    bool always = true;
    ASSERT_TRUE(bench.RunUntil(
        [&] {
            // Collects over each check up to kick-off, so one silent moment is enough to fail.
            always = always && isHeard();
            return InGameState_Script::instance->state == InGameState::PLAYING;
        },
        180));
    EXPECT_TRUE(always) << "also under march and menus";
    bench.Run(2);
    // Measured in this order on purpose: calm first, then the attack, then the checks below follow
    // the fall. Half a second after the attack it is still above 1.5 times calm, after nine more
    // seconds below 1.2 times.
    const float calm = LoudnessAfter(6, 0), attack = LoudnessAfter(4, 48);
    EXPECT_GT(attack, calm * 2);
    EXPECT_GT(LoudnessAfter(0.5f, 0), calm * 1.5f) << "it takes some seconds to settle";
    EXPECT_LT(LoudnessAfter(9, 0), calm * 1.2f);
    EXPECT_GT(LoudnessAfter(4, -48), calm * 2) << "either goal";

    AppManager_Script::instance->LoadAppMenu(false);
    bench.Run(2);
    EXPECT_FALSE(crowd->talking->playing() || crowd->shouting->playing());
}

TEST_F(Crowd, GrumblesAtPassesBackButNotAtTheKickOff) {
    int grumbles = 0;
    Speakers::watch([&](const Source&, const std::string& file, const SoundManner&) {
        grumbles += file.starts_with("crowdGrumble");
    });
    bench.KickOff();
    bench.Run(5);
    EXPECT_EQ(grumbles, 0);
    Ball().Free(), Ball().SetPosition({30, 1, 35});
    Ball().KickBola(true, InGameState_Script::instance->playersScript[8], nullptr, {});
    // Set after the kick so that it replaces the kick's own speed. From z 35 the ball flies
    // towards the user's own goal, which makes it a pass back.
    Ball().rgBody->velocity({0, 4, -22});
    EXPECT_TRUE(bench.RunUntil([&] { return grumbles == 1; }, 2));
    Speakers::watch(nullptr);
}

TEST_F(Crowd, AnswersTheFinalWhistle) {
    bench.KickOff();
    auto& match = *InGameState_Script::instance;
    const auto& audio = *AudioManager_Script::instance;
    const auto isHeard = [&](const SoundPtr& clip) {
        return std::ranges::count(audio.audioSourceCenter->sounding(), clip) > 0;
    };
    const struct {
        int ours, theirs;
        SoundPtr sound;
    } cases[] = {{2, 1, audio.audioGolChallenge}, {1, 2, audio.audioPenontonOwh}, {1, 1, audio.audioCommonApplause}};
    for (const auto& one : cases) {
        // The case before has ended the match, so state, half and score are set again by hand.
        match.state = InGameState::PLAYING;
        match.bFirstHalf = 1, match.OfferAdditionalTime = true;
        match.score_kita = one.ours, match.score_lawan = one.theirs;
        // Takes the clock back from the end of the case before, so that reaching 90 happens anew
        // each time.
        MatchBench::SetClock(60);
        bench.Run(0.1f);
        MatchBench::SetClock(90);
        EXPECT_TRUE(bench.RunUntil([&] { return isHeard(one.sound); }, 3)) << one.ours << ":" << one.theirs;
        EXPECT_EQ(match.bFirstHalf, 2);
        bench.Run(10);
    }
}

TEST_F(Crowd, KicksComeFromTheirSideOfThePicture) {
    bench.KickOff();
    const Lens& lens = *Lens::filming();
    const auto seen = [&](Vec3 place) { return lens.toScreen(place).x; };
    const float middle = seen(Ball().position());
    for (const float z : {-30.0f, 30.0f}) {
        const Vec3 place{0, 0.2f, z};
        // The sign comes from where the place lies on screen relative to the ball, so the check
        // holds whichever way the camera looks.
        EXPECT_GT(HeardFrom(place, 20).place * (seen(place) > middle ? 1 : -1), 0.5f) << z;
    }
    EXPECT_NEAR(HeardFrom(Ball().position(), 20).place, 0, 0.2f);
}

TEST_F(Crowd, HearsPostNetAndBoards) {
    bench.KickOff();
    bench.Run(1);
    const auto& effects = *AudioManager_Script::instance->audioSourceCenter;
    const BallSounds& sounds = *Ball().object().get<BallSounds>();
    // Each ball starts just short of its target and covers up to 18 units in the second allowed; x
    // 4.07 lines it up with the post.
    const struct {
        Vec3 from, velocity;
        SoundPtr sound;
    } cases[] = {{{4.07f, 1, 52}, {0, 0, 18}, sounds.post},
                 {{20, 0.8f, 58}, {0, 0, 18}, sounds.board},
                 {{0, 1, 54.5f}, {0, 0, 18}, sounds.net}};
    for (const auto& one : cases) {
        Ball().Free(), Ball().SetPosition(one.from), Ball().rgBody->velocity(one.velocity);
        EXPECT_TRUE(bench.RunUntil([&] { return std::ranges::count(effects.sounding(), one.sound) > 0; }, 1))
            << one.from.x;
        bench.Run(1);
    }
}
