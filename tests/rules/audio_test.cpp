/*
 * Plays the real sound scene in a small world and checks which clips its loudspeakers hold, when
 * and how loud. The Audio fixture builds the services and two teams anew for each test; a test
 * then asks the manager for sounds, lets frames pass with play(), and looks at the sources through
 * effects() and background(). Requests named _Asynced are taken up by a later frame, so a check
 * right after one sees nothing yet. Where a clip's identity is not enough, Speakers::watch reports
 * each start with its file and manner, and Speakers::render yields the mixed samples. The Recorder
 * fixture adds a recorder, whose takes silence the same sources for a while.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <set>

#include "app/AudioManager_Script.hpp"
#include "app/AudioRecorder_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/loader.hpp"
#include "engine/sound/microphone.hpp"
#include "engine/ui/ui.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/engine/PlayersFolder.hpp"

namespace fs = std::filesystem;

namespace {
using Clips = std::vector<SoundPtr>;

// One channel at 8000 samples a second, each 0.5: clipOf(1) has 8000 samples. As the level never
// changes, a peak measured anywhere in it depends on the volume alone. Each call makes a new
// sound, so two clips of equal length can still be told apart.
SoundPtr clipOf(float seconds) { return soundOf(std::vector<float>(size_t(seconds * 8000), 0.5f), 1, 8000); }

/// The game's own sounds on their loudspeakers, 20 frames a second.
struct Audio : PlayersFolder {
    // Set anew by start(); a reference to one of its sources taken before a restart must not be
    // used after it.
    Ref<AudioManager_Script> audio;

    // The world is emptied first, and the services stand before start() loads the sound scene,
    // which looks for them. The teams follow after it, so the manager has to find them when a song
    // is asked for, not while it loads.
    void SetUp() override {
        world.clear();
        Ui::start();
        world.rate(20);
        Clock::startAt(1767582000000, 7 * 60);
        SceneFile::assetsFolder(ASSETS);
        SceneFile::reports();
        Object& services = world.create("services");
        services.add<GlobalClass>();
        services.add<BundleManager_Script>().setEnabled(false);
        services.add<ClassRuntime>();
        services.add<InGameState_Script>().setEnabled(false);
        SceneFile::load("screens/toast.xml", world.root());
        start();
        for (auto [id, name] : {std::pair{3, "bali"}, {5, "jakarta"}}) {
            auto& team = services.add<BundleTeam>();
            team.setEnabled(false);
            team.id = id;
            team.intro = text("audio_intro/intro_", name, ".mp3");
            team.yel = text("audio_yel/yel_", name, ".mp3");
            // Both maps point to the same team, so a test that changes its intro through mapTeam
            // changes it for either way of looking it up.
            BundleManager_Script::instance->mapTeam[id] = BundleManager_Script::instance->mapTeamAllCache[id] = &team;
        }
    }
    // Called a second time, this is a restart of the game's sound: the old manager goes, a new one
    // is loaded and reads the settings afresh. Two frames then let it begin. A failed ASSERT
    // leaves this method, not the test that called it.
    void start() {
        if (audio) destroy(audio);
        SceneFile::load("scenes/sound.xml", world.root());
        audio = AudioManager_Script::instance.get();
        play(0.1);
        ASSERT_EQ(SceneFile::reports(), std::vector<std::string>());
    }
    void TearDown() override {
        Microphone::replace(nullptr);
        world.clear();
        Speakers::close();
    }
    // Rounds to whole frames: 0.05 is one, 0.25 five, and less than 0.025 none at all. The 20 here
    // must stay equal to the rate set in SetUp(), or all times in the tests shift.
    static void play(double seconds) {
        for (int frames = int(std::lround(seconds * 20)); frames > 0; --frames) world.frame();
    }
    Clips effects() const { return audio->audioSourceCenter->sounding(); }
    // A source that has stopped may still hold its clip, so silence is told by playing() and comes
    // out as null.
    SoundPtr background() const {
        const auto& source = *audio->audioSourceBackground;
        return source.playing() ? source.clip() : nullptr;
    }
    // Files lie flat: the record "audio_intro/intro_bali.mp3" is the file
    // "audio_intro_intro_bali.mp3". Tests compare the result with what a source holds, so the same
    // path must give an equal SoundPtr each time.
    static SoundPtr shipped(const std::string& name) { return soundFile(Folders::shipped() + "/" + name); }
};
}   // namespace

// ---- effects --------------------------------------------------------------------------------------------------------

TEST_F(Audio, RequestsWaitForTheSwitchAndSoundInTheirFixedOrder) {
    // Five requests become three sounds: the second whistle replaces the first, and fireball 99
    // does not exist. The order heard is whistle, page, cry, although the cry was asked for first.
    audio->ENABLE_AUDIO = false;
    audio->PlayAudioEi_Asynced();
    audio->PlayAudioOpenPage_Asynced();
    audio->PlayAudioPrit_Asynced(AudioManager_Script::PRIT_PENDEK);
    audio->PlayAudioPrit_Asynced(AudioManager_Script::PRIT_PANJANG);   // the last one asked for counts
    audio->PlayAudioFireball_Asynced(99);
    play(1);
    EXPECT_EQ(effects(), Clips());
    audio->ENABLE_AUDIO = true;
    play(0.05);
    EXPECT_EQ(effects(), (Clips{audio->audioPritLong, audio->audioPageOpen, audio->audioCommonEi}));
    // Long enough for the three sounds to end; otherwise the empty list below could not show that
    // enableSound turns requests away, both the queued whistle and the direct click.
    play(5);
    audio->enableSound = false;
    audio->PlayAudioPrit_Asynced(0);
    audio->PlayAudioKlik();
    play(0.05);
    EXPECT_EQ(effects(), Clips());
}

// Each kick waits 1.5 s first, so that the kick before it has ended and effects() holds the new
// one alone.
TEST_F(Audio, KicksFollowTheChoiceOfEffects) {
    const auto kick = [&](int kind) {
        play(1.5);
        audio->PlayAudioKick_Asynced(kind);
        play(0.05);
        return effects();
    };
    EXPECT_EQ(kick(AudioManager_Script::KICK_TIPE_PASS), Clips{audio->audioKickingPassFireball});
    EXPECT_EQ(kick(AudioManager_Script::KICK_TIPE_SHOOT), Clips{audio->audioKickingShootSimple});
    audio->LetNextShotBurn();
    EXPECT_EQ(kick(AudioManager_Script::KICK_TIPE_SHOOT), Clips{audio->audioKickingShootFireball});
    EXPECT_EQ(kick(AudioManager_Script::KICK_TIPE_SHOOT), Clips{audio->audioKickingShootSimple}) << "only that one";
    audio->LetNextShotBurn();
    // Switched off after the shot was set to burn: the option outweighs a burning shot that is
    // already waiting.
    InGameState_Script::instance->fireEffectEnable = false;
    EXPECT_EQ(kick(AudioManager_Script::KICK_TIPE_SHOOT), Clips{audio->audioKickingShootSimple});
}

// Sounds have several variants, told apart by what follows "~" in the file name. Cutting the name
// at the first "~" or "." gives the sound they share, and no variant may follow itself.
TEST_F(Audio, NothingIsHeardTwiceInTheSameWay) {
    std::map<std::string, std::string> last;
    std::set<std::string> kicks;
    Speakers::watch([&](const Source&, const std::string& file, const SoundManner&) {
        const std::string sound = file.substr(0, file.find_first_of("~."));
        // exchange stores the new file and hands back the one before. At a sound's first start
        // that is an empty string, which differs from any file.
        EXPECT_NE(std::exchange(last[sound], file), file);
        if (sound == "audioKickingPassFireball") kicks.insert(file);
    });
    for (int i = 0; i < 40; ++i) {
        audio->PlayAudioKick_Asynced(AudioManager_Script::KICK_TIPE_PASS);
        audio->PlayAudioPrit_Asynced(AudioManager_Script::PRIT_PENDEK);
        audio->PlayAudioEa_Asynced();
        audio->PlayAudioGagalOwhPenonton();
        play(0.05);
    }
    // The watcher refers to this test's local variables, so it has to be taken off before they
    // end.
    Speakers::watch(nullptr);
    EXPECT_EQ(last.size(), 4);
    // Forty passes are enough to meet all six variants; the four requests of each round make up
    // the four sounds counted above.
    EXPECT_EQ(kicks.size(), 6);
}

// Argument 0 is the user's miss: the groan comes within two frames, the applause within the next
// two seconds, while the groan still sounds. With 1 there is applause alone.
TEST_F(Audio, TheUsersMissIsGroanedAtBeforeItIsApplauded) {
    play(8);   // applause rests at first
    audio->PlayAudioMelebar(0);
    play(0.1);
    EXPECT_EQ(effects(), Clips{audio->audioPenontonOwh});
    play(2);
    EXPECT_EQ(effects(), (Clips{audio->audioPenontonOwh, audio->audioCommonApplause}));
    play(8);
    audio->PlayAudioMelebar(1);
    play(0.1);
    EXPECT_EQ(effects(), Clips{audio->audioCommonApplause}) << "the computer's miss is a joy";
}

TEST_F(Audio, ApplauseRestsFourSecondsAndComesAFrameLaterAfterAShot) {
    int heard = 0;
    // Counts a start when the list of sounding effects grows within one frame. A sound that ended
    // in that same frame would hide it, so the times between calls matter.
    const auto applaud = [&] {
        audio->PlayAudioApplause_Asynced();
        const size_t before = effects().size();
        world.frame();
        heard += effects().size() > before;
    };
    // Puts the last applause ten seconds back, so that the first request does not fall into the
    // rest.
    audio->applauseTimePrev = float(Clock::real) - 10;
    applaud();
    // The second request comes 3.05 s after the first and is refused, the third 4.1 s after it and
    // is heard. A refused request must not begin the rest anew, or the third, 1.05 s later, would
    // be refused too.
    play(3);
    applaud();
    EXPECT_EQ(heard, 1);
    play(1);
    applaud();
    EXPECT_EQ(heard, 2);
    EXPECT_FLOAT_EQ(audio->audioSourceCenter->volume(), 0.8f);

    play(8);
    // With 1 the first frame stays silent and the second brings the applause; with 0, below, the
    // groan comes in the first frame.
    audio->PlayAudioApplauseOrGagalShootKita(1);
    world.frame();
    EXPECT_EQ(effects(), Clips());
    world.frame();
    EXPECT_EQ(effects(), Clips{audio->audioCommonApplause});
    play(8);
    audio->PlayAudioApplauseOrGagalShootKita(0);
    world.frame();
    EXPECT_EQ(effects(), Clips{audio->audioPenontonOwh});
}

// Theme 3 lands on 1 and star 4 on audioStar2, so a number past the end still finds a clip. With
// the lists emptied, no index is valid, and each request has to pass without a sound.
TEST_F(Audio, ThemesAndStarsStayWithinTheirClips) {
    audio->UpdateStadionAudioTheme(3);
    EXPECT_EQ(audio->audioTheme, 1);
    audio->PlayAudioStar(4);
    EXPECT_EQ(effects(), Clips{audio->audioStar2});
    audio->audioGemuruhStadion.clear();
    audio->audioGameOpening.clear();
    audio->stadionGol.clear();
    audio->UpdateStadionAudioTheme(3);
    audio->PlayStadionOpening();
    audio->PlayAudioStadion_Asynced();
    audio->PlayStadionGol_Asynced(1);
    play(0.2);
    EXPECT_EQ(background(), nullptr);
}

// ---- music ----------------------------------------------------------------------------------------------------------

TEST_F(Audio, MenuMusicOpensWithTheFavouriteTeamAndFadesIntoItsRounds) {
    audio->PlayAudioMenu_Asynced(false);
    play(0.25);
    EXPECT_EQ(background(), audio->audioMenu) << "no favourite yet";
    play(length(*audio->audioMenu));
    EXPECT_EQ(background(), audio->audioMenuSlow);

    GlobalClass::instance->setTimJagoanHome(3);
    audio->PlayAudioMenu_Asynced();
    play(0.2);
    const auto anthem = shipped("audio_intro_intro_bali.mp3");
    EXPECT_EQ(background(), anthem);
    EXPECT_FLOAT_EQ(audio->audioSourceBackground->volume(), 0.4f);
    play(6.6);
    EXPECT_EQ(background(), anthem);
    EXPECT_NEAR(audio->audioSourceBackground->volume(), 0.3f, 0.01f) << "it fades";
    play(0.7);
    EXPECT_EQ(background(), audio->audioMenu);
    EXPECT_FLOAT_EQ(audio->audioSourceBackground->volume(), 0.4f);

    std::map<SoundPtr, int> heard;
    SoundPtr last = background();
    // Looks once a second until 60 changes of tune are counted. The step runs after continue too,
    // so time goes on while a tune stays; the check on time() ends the test if one never gives
    // way.
    for (int begun = 0; begun < 60; play(1)) {
        ASSERT_LT(audio->audioSourceBackground->time(), 100) << "it never ends, and no tune stays";
        // Compares the tune of a second ago with the present one and remembers the latter. Neither
        // an unchanged tune nor silence counts as a beginning.
        if (std::exchange(last, background()) == last || !last) continue;
        ++heard[last], ++begun;
    }
    EXPECT_EQ(heard.size(), 4);
    for (const auto& [tune, times] : heard) EXPECT_GE(times, 10);
    audio->StopAudioMenu();
    // Long enough for a next tune that was still planned to show itself.
    play(100);
    EXPECT_EQ(background(), nullptr);
}

TEST_F(Audio, WhoeverTakesTheBackgroundKeepsIt) {
    GlobalClass::instance->setTimJagoanHome(3);
    audio->PlayAudioMenu_Asynced();
    // Three seconds in, the anthem still has its change to the menu tune ahead. That change must
    // not happen once the stadium has the background, hence the minute of waiting below.
    play(3);
    audio->PlayAudioStadion_Asynced();
    play(0.05);
    const auto stadium = audio->audioGemuruhStadion[0];
    EXPECT_EQ(background(), stadium);
    play(60);
    EXPECT_EQ(background(), stadium) << "the old menu music changes nothing any more";
    EXPECT_FLOAT_EQ(audio->audioSourceBackground->volume(), 0.4f);

    const float heard_s = audio->audioSourceBackground->time();
    audio->PlayAudioStadion_Asynced();   // the match's menu closes
    play(0.1);
    EXPECT_NEAR(audio->audioSourceBackground->time(), heard_s + 0.1f, 0.01f) << "it goes on";
    // The new theme is heard with the next request. The same request without a change of theme,
    // just before, let the running clip go on from where it was.
    audio->UpdateStadionAudioTheme(1);
    audio->PlayAudioStadion_Asynced();
    play(0.1);
    EXPECT_EQ(background(), audio->audioGemuruhStadion[1]);
    audio->PlayStadionOpening();
    EXPECT_EQ(background(), audio->audioGameOpening[0]);
}

TEST_F(Audio, ChallengesHaveTheGroundThatIsChosenForMatches) {
    EXPECT_EQ(audio->audioTheme, 0) << "a new player's";
    GlobalClass::instance->setSettingAudioTheme(1);
    // The setting is read when the manager starts, so the test needs a new one to see it.
    start();
    EXPECT_EQ(audio->audioTheme, 1);
}

TEST_F(Audio, EveryTeamHasItsAnthemAndOthersGetTheCommonOne) {
    // Gives null when nothing plays, so that an anthem left over in a stopped source cannot pass
    // for a new one.
    const auto anthem = [&](int team) {
        audio->PlayPenontonIntro_Asynced(team);
        play(0.2);
        const auto& source = *audio->audioSourceIntro;
        return source.playing() ? source.clip() : nullptr;
    };
    // Half a second is the answer as long as no anthem has been asked for.
    EXPECT_FLOAT_EQ(audio->getCurrentAudioIntroLength(), 0.5f);
    const auto bali = shipped("audio_intro_intro_bali.mp3"), jakarta = shipped("audio_intro_intro_jakarta.mp3");
    EXPECT_EQ(anthem(3), bali);
    EXPECT_GT(audio->getCurrentAudioIntroLength(), 12.6f);
    EXPECT_EQ(anthem(5), jakarta);

    // Fetched later, for a team that did not come with the game; "../" of a record leads nowhere.
    auto& team = *BundleManager_Script::instance->mapTeam[3];
    team.intro = "audio_intro/intro_new.mp3";
    fs::create_directories(Folders::files());
    // copy_file throws if its target exists, so the player's folder must not hold this file yet.
    // The copy is of a third anthem, which can be mistaken for neither team's.
    fs::copy_file(Folders::shipped() + "/audio_intro_intro_solo.mp3", Folders::files() + "/audio_intro_intro_new.mp3");
    EXPECT_EQ(anthem(3), soundFile(Folders::files() + "/audio_intro_intro_new.mp3"));
    EXPECT_EQ(anthem(5), jakarta);
    team.intro = "missing.mp3";
    EXPECT_EQ(anthem(3), audio->audioIntroDefault);

    // An anthem that was handed in belongs to its team, not to the one asked for before.
    audio->SetAudioIntro(5, jakarta);
    team.intro = "audio_intro/intro_bali.mp3";
    EXPECT_EQ(anthem(3), bali);
    audio->StopPenontonIntro_Asynced();
    EXPECT_FALSE(audio->audioSourceIntro->playing());
}

// Argument 0 is a goal of teamLawanId: a groan, then team 5's song. The song begins between 0.2 s
// before and 0.2 s after the groan's end.
TEST_F(Audio, AGoalRoarsAndThenItsSupportersSing) {
    ClassRuntime::instance->teamKitaId = 3;
    ClassRuntime::instance->teamLawanId = 5;
    audio->audioTheme = 0;
    audio->PlayStadionGol_Asynced(0);
    play(0.1);
    const auto roar = audio->groanAtGoal;
    EXPECT_EQ(effects(), Clips{roar});
    play(length(*roar) - 0.3);
    EXPECT_FALSE(audio->audioSourceYel2->playing());
    play(0.4);
    EXPECT_TRUE(audio->audioSourceYel2->playing());
    EXPECT_EQ(audio->audioSourceYel2->clip(), shipped("audio_yel_yel_jakarta.mp3"));
    audio->StopAudioYel2();
    EXPECT_FALSE(audio->audioSourceYel2->playing());
    audio->PlayStadionGol_Asynced(1);
    play(0.1);
    EXPECT_EQ(effects(), Clips{audio->stadionGol[0]});
    EXPECT_GE(length(*audio->stadionGol[0]), 12);
}

TEST_F(Audio, NobodySingsIntoARoar) {
    ClassRuntime::instance->teamKitaId = 3;
    ClassRuntime::instance->teamLawanId = 5;
    std::vector<std::string> songs;
    // Roars come from the centre source and are left out; the songs of teams are known by file
    // names that begin with "audio_".
    Speakers::watch([&](const Source& source, const std::string& file, const SoundManner&) {
        if (&source != audio->audioSourceCenter.get() && file.starts_with("audio_")) songs.push_back(file);
    });
    const auto roarTwice = [&] {
        audio->PlayStadionGol_Asynced(1);
        play(5);
        audio->PlayStadionGol_Asynced(1);   // the scorer's reaction asks again
        play(1);
    };
    const float roar_s = length(*audio->stadionGol[0]);
    roarTwice();
    // The second roar begins at 5 s and ends at roar_s + 5. This stops at roar_s + 4, when the
    // first is over and the second is not; four seconds more bring the song, once for both roars.
    play(roar_s - 2);
    EXPECT_EQ(songs, std::vector<std::string>()) << "the second roar is not over";
    play(4);
    EXPECT_EQ(songs, std::vector<std::string>{"audio_yel_yel_bali.mp3"}) << "once";

    audio->StopAudioYel2();
    songs.clear();
    roarTwice();
    // Three songs now wait for the roar's end: the scorers', this one and the anthem. The last
    // request replaces the others, so one start is reported.
    audio->PlayPenontonYel2_Asynced(5);
    audio->PlayPenontonIntro_Asynced(5);   // the last one asked for counts
    play(roar_s + 3);
    EXPECT_EQ(songs, std::vector<std::string>{"audio_intro_intro_jakarta.mp3"});

    songs.clear();
    roarTwice();
    // Has to silence what sounds and also forget the song that waits for the roar's end; the wait
    // below goes past that end.
    audio->HushStands();
    EXPECT_EQ(effects(), Clips());
    EXPECT_FALSE(audio->audioSourceIntro->playing());
    play(roar_s + 3);
    EXPECT_EQ(songs, std::vector<std::string>()) << "who has been hushed does not begin later";
    Speakers::watch(nullptr);
}

// ---- volume ---------------------------------------------------------------------------------------------------------

TEST_F(Audio, SlidersAreHeardAtOnceAndHoldAfterARestart) {
    if (!Speakers::openSilent()) GTEST_SKIP() << "the sound library has no loopback here";
    // Replaced before the music is asked for, and long enough to outlast all the measurements.
    audio->audioMenu = clipOf(100);   // a steady sound, so that its level tells the volume
    audio->PlayAudioMenu_Asynced(false);
    play(0.25);
    finishWorkers();
    play(0.5);   // it fades in
    const auto heard = [] {
        // The first tenth of a second is rendered and thrown away; the peak is taken from the
        // second, when the volume has settled.
        Speakers::render(0.1f);   // the mixer glides from one volume to the next
        const auto samples = Speakers::render(0.1f);
        return *std::ranges::max_element(samples);
    };
    const float usual = heard();
    ASSERT_GT(usual, 0.05f);
    // Half of the 0.5 that is set again below, so the peak halves as well. Ratios to the usual
    // level keep the test independent of the mixer's absolute loudness.
    GlobalClass::SetMenuVolume(0.25f);
    play(0.05);
    EXPECT_NEAR(heard() / usual, 0.5f, 0.02f);
    GlobalClass::SetMenuVolume(0.5f);
    play(0.05);
    EXPECT_NEAR(heard() / usual, 1, 0.02f);
    // The game's volume lies over the menu's: at 0 the menu music falls silent too.
    GlobalClass::SetGameVolume(0);
    play(0.05);
    EXPECT_EQ(heard(), 0);

    GlobalClass::SetGameVolume(0.3f);
    // The new manager takes the stored 0.3: effects have just that, the background three quarters
    // of it, 0.225, and the commentator twice as much, 0.6.
    start();
    EXPECT_FLOAT_EQ(audio->volume, 0.3f);
    EXPECT_FLOAT_EQ(audio->audioSourceCenter->volume(), 0.3f);
    EXPECT_FLOAT_EQ(audio->audioSourceBackground->volume(), 0.225f);
    EXPECT_FLOAT_EQ(audio->audioSourceKomentator->volume(), 0.6f);
    // TearDown() does not reset the listener, so the tests that change the game's volume put it
    // back themselves.
    listenerVolume(1);
}

TEST_F(Audio, AtEveryVolumeWhistleAndKicksLieEquallyHighOverTheCrowd) {
    if (!Speakers::openSilent()) GTEST_SKIP() << "the sound library has no loopback here";
    audio->audioPritShort = clipOf(1), audio->audioKickingPassFireball = clipOf(1);   // steady ones
    // Each call sets its own volume and stops the effects at its end, so no measurement adds to
    // another, and the two calls in a quotient may run in either order.
    const auto heard = [&](float volume, const auto& ask) {
        GlobalClass::SetGameVolume(volume);
        play(0.1);
        ask();
        play(0.05);
        Speakers::render(0.1f);   // the mixer glides from one volume to the next
        const auto samples = Speakers::render(0.1f);
        audio->audioSourceCenter->stop();
        return *std::ranges::max_element(samples);
    };
    const auto whistle = [&] { audio->PlayAudioPrit_Asynced(AudioManager_Script::PRIT_PENDEK); };
    const auto kick = [&] { audio->PlayAudioKick_Asynced(AudioManager_Script::KICK_TIPE_PASS); };
    // Also keeps the quotients below from dividing by silence.
    ASSERT_GT(heard(1, whistle), 0.1f);
    // The crowd has only the listener's volume.
    EXPECT_NEAR(heard(0.2f, whistle) / heard(1, whistle), 0.2f, 0.01f);
    // A fifth of the volume gives a fifth of the peak. If source and listener both lowered the
    // sound, it would be 0.04.
    EXPECT_NEAR(heard(0.2f, kick) / heard(1, kick), 0.2f, 0.01f);
    listenerVolume(1);
}

TEST_F(Audio, AGoalIsAsLoudAsThePlayersVolumeAllows) {
    GlobalClass::SetGameVolume(0.3f);
    play(0.1);
    const auto& effects = *audio->audioSourceCenter;
    ASSERT_FLOAT_EQ(effects.volume(), 0.3f);
    // Stays 0 if no goal is reported, which then fails the check at the end.
    float roars = 0;
    Speakers::watch([&](const Source&, const std::string& file, const SoundManner& how) {
        // The clip's own volume times that of its source. With the source at 0.3 the roar has to
        // be started at about 3.33 to come out at 1.
        if (file.starts_with("stadionGol")) roars = how.volume * effects.volume();
    });
    audio->PlayStadionGol_Asynced(1);
    play(0.1);
    Speakers::watch(nullptr);
    EXPECT_FLOAT_EQ(roars, 1) << "the listener has that volume already";
    listenerVolume(1);
}

// ---- commentary -----------------------------------------------------------------------------------------------------

TEST_F(Audio, WithoutCommentaryTheCrowdAnswers) {
    audio->PlayAudioKickTolvash("PlayerTeam1");
    audio->PlayKomentatorGol();
    play(0.05);
    EXPECT_EQ(effects(), Clips{audio->audioCommonEa});
    play(4);
    audio->PlayAudioKickTolvash("OponentTeam");
    play(0.05);
    EXPECT_EQ(effects(), Clips{audio->audioCommonEi});
    EXPECT_TRUE(audio->audioSourceKomentator->sounding().empty());
}

TEST_F(Audio, TheCommentatorSpeaksLineAfterLine) {
    const auto& voice = *audio->audioSourceKomentator;
    audio->enableSoundTolvashStandard = true;
    audio->audioKickTolvash = clipOf(1), audio->audioKickTolTolvash = clipOf(1);
    // No frame passes between the kicks: each line cuts off the one before, and the two lines take
    // turns.
    for (const auto& expected : {audio->audioKickTolvash, audio->audioKickTolTolvash, audio->audioKickTolvash}) {
        audio->PlayAudioKickTolvash("PlayerTeam1");
        EXPECT_EQ(voice.sounding(), Clips{expected});
    }
    // Both lines share one clip, so the check holds whichever of them is chosen.
    audio->audioGolTolvash3x = audio->audioGolTolvashYesHuh = clipOf(1);
    audio->nasihatGol = clipOf(2);
    audio->PlayKomentatorGol();
    // The goal's line lasts 1 s and a short pause follows: at 1.2 s the source still holds it, at
    // 1.4 s the advice sounds.
    play(1.2);
    EXPECT_EQ(voice.clip(), audio->audioGolTolvash3x);
    play(0.2);
    EXPECT_EQ(voice.sounding(), Clips{audio->nasihatGol});
    audio->nasihatUmum1 = clipOf(1), audio->nasihatUmum2 = clipOf(1), audio->closingKalah = clipOf(1);
    audio->PlayKomentatorNasihat(3);
    EXPECT_EQ(voice.sounding(), Clips{audio->nasihatUmum2});
    audio->PlayKomentatorClosing(2);
    EXPECT_EQ(voice.sounding(), Clips{audio->closingKalah});

    play(2);
    // The unknown phrase is passed over without ending the mix or leaving a long gap: the last one
    // sounds 0.1 s after the first has ended.
    audio->PlayMix({"sound_prit_short", "no_such_phrase", "sound_prit_panjang"});
    const auto first = shipped("Audio_sound_prit_short.ogg");
    EXPECT_EQ(voice.sounding(), Clips{first});
    play(length(*first) + 0.1);
    EXPECT_EQ(voice.sounding(), Clips{shipped("Audio_sound_prit_panjang.ogg")});
}

// ---- recorder -------------------------------------------------------------------------------------------------------

namespace {
// Audio::SetUp() has to run first, since the recorder silences the manager's sources. Its own
// source, for hearing the take, is not among those in volumes().
struct Recorder : Audio {
    Ref<AudioRecorder_Script> recorder;
    void SetUp() override {
        Audio::SetUp();
        Object& object = world.create("recorder");
        recorder = &object.add<AudioRecorder_Script>();
        recorder->goAudioSource = &object.add<Source>();
    }
    std::vector<float> volumes() const {
        return {audio->audioSourceCenter->volume(), audio->audioSourceBackground->volume(),
                audio->audioSourceKomentator->volume()};
    }
    // Reads a little-endian number from its highest byte down: 01 80 gives 0x8001. The cast keeps
    // bytes from 0x80 up from turning negative, and at() throws if the file is too short.
    uint32_t number(const std::string& bytes, size_t at, int count) const {
        uint32_t value = 0;
        while (count--) value = value << 8 | uint8_t(bytes.at(at + size_t(count)));
        return value;
    }
};
}   // namespace

TEST_F(Recorder, KeepsATakeAndTheGameIsHeardAgain) {
    const Microphone::Standin microphone{.hear = [] { return std::vector<float>(2205, -1); }};   // 50 ms at 44,100 Hz
    Microphone::replace(&microphone);
    play(0.05);
    EXPECT_EQ(recorder->maxFreq, 44100);
    const auto before = volumes();
    // The second click, below, comes while all three volumes are 0. It must not take these zeros
    // for the volumes to bring back.
    recorder->Klik_Record();
    EXPECT_EQ(volumes(), std::vector<float>(3, 0));
    recorder->Klik_Record();
    play(1.5);
    audio->audioSourceCenter->volume(0.9f);   // somebody needed it meanwhile
    recorder->Klik_StopAndSave();
    // Sources still at 0 get their old volume back; the one that was changed during the take keeps
    // its 0.9.
    EXPECT_EQ(volumes(), (std::vector{0.9f, before[1], before[2]}));
    EXPECT_TRUE(recorder->goAudioSource->playing());
    EXPECT_NEAR(recorder->goAudioSource->clip() ? length(*recorder->goAudioSource->clip()) : 0, 1.5f, 0.001f);

    const std::string file = readFile(Folders::files() + "/blebb.wav").value_or("");
    // 1.5 s are 30 frames of 2205 samples, 66150 in all, at two bytes each 132300, and the header
    // adds 44. The size at offset 4 leaves out the first eight bytes: 132336. The first sample,
    // -1, is stored as -32767, which is 0x8001.
    ASSERT_EQ(file.size(), 132344u);
    EXPECT_EQ(file.substr(0, 4) + file.substr(8, 8) + file.substr(36, 4), "RIFFWAVEfmt data");
    const struct {
        size_t at;
        int bytes;
        uint32_t value;
    } fields[] = {{4, 4, 132336}, {16, 4, 16}, {20, 2, 1},  {22, 2, 1},      {24, 4, 44100},
                  {28, 4, 88200}, {32, 2, 2},  {34, 2, 16}, {40, 4, 132300}, {44, 2, 0x8001}};
    for (const auto& field : fields) EXPECT_EQ(number(file, field.at, field.bytes), field.value) << field.at;
    EXPECT_EQ(soundFile(Folders::files() + "/blebb.wav") != nullptr, true);
}

// The volumes may fall only when a recording really begins. Without one, stopping has nothing to
// bring back or to write, and the user gets a message.
TEST_F(Recorder, WithoutAMicrophoneNothingFallsSilent) {
    play(0.05);
    const auto before = volumes();
    recorder->Klik_Record();
    recorder->Klik_StopAndSave();
    EXPECT_EQ(volumes(), before);
    play(0.1);
    EXPECT_EQ(SplashManager_Script::instance->message, "Microphone not connected!");
    EXPECT_FALSE(fs::exists(Folders::files() + "/blebb.wav"));
}

// With a limit of 0.1 the take is kept from the first sample above it to the last, here 0.5, 0,
// 0.4: silence in between stays. If no sample is above the limit, there is no clip at all.
TEST_F(Recorder, TrimsSilenceAtBothEnds) {
    const auto clip = AudioRecorder_Script::TrimSilence({0, 0.5f, 0, 0.4f, 0}, 0.1f, 1, 8000);
    ASSERT_TRUE(clip);
    const auto left = samples(*clip);
    ASSERT_EQ(left.size(), 3u);
    EXPECT_NEAR(left[0], 0.5f, 0.001f);
    EXPECT_NEAR(left[2], 0.4f, 0.001f);
    EXPECT_FALSE(AudioRecorder_Script::TrimSilence({0, 0.05f}, 0.1f, 1, 8000));
}
