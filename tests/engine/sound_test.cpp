/*
 * Writes short sine tones to temporary files, plays them through sources in the world and measures
 * what comes out. Time moves in two ways that the tests advance by hand: world frames at 50 a
 * second move the sources on, and rendering draws samples from a loopback mixer. Between starting
 * a clip and measuring it, the tests finish the background work and run a few frames. One test
 * needs an output that fails while playing, and runs in a process of its own. The rest share one
 * world and clear it.
 */
#include <gtest/gtest.h>
#include <sndfile.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

namespace {
/// A second of a plain tone.
SoundPtr tone(const std::string& name, float seconds) {
    const std::string path = (std::filesystem::temp_directory_path() / name).string();
    SF_INFO info{};
    info.samplerate = 48000, info.channels = 1, info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    std::vector<float> samples(size_t(seconds * 48000));
    // A step of 0.06 radians at 48000 samples a second is a tone of about 458 Hz. Its peak of 0.5
    // leaves room for two tones to add up.
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = 0.5f * std::sin(float(i) * 0.06f);
    sf_writef_float(file, samples.data(), sf_count_t(samples.size()));
    sf_close(file);
    return soundFile(path);
}
// Takes the highest sample and not the greatest magnitude, which is enough for tones that swing
// equally to both sides. No samples at all count as silence.
float loudest(const std::vector<float>& samples) { return samples.empty() ? 0 : *std::ranges::max_element(samples); }
void frames(int count) {
    while (count--) world.frame();
}
}   // namespace

TEST(Sound, AClipIsAsLongAsWhatIsDecodedOfIt) {
    for (const char* name : {"typeSound.ogg", "Audio__stadion_1345.ogg"}) {
        const SoundPtr clip = soundFile(text(SHIPPED, "/", name));
        ASSERT_TRUE(clip) << name;
        // The samples of all channels lie in one vector, so its size is divided by the channels
        // and by the rate to give seconds.
        EXPECT_NEAR(length(*clip), double(samples(*clip).size()) / channels(*clip) / samplingRate(*clip), 1e-4) << name;
    }
}

TEST(Sound, PlayingCountsTimeWithoutAnyCard) {
    world.clear();
    world.rate(50);
    Source& source = world.create("radio").add<Source>();
    EXPECT_FALSE(soundFile("nowhere.ogg"));
    source.play();
    EXPECT_FALSE(source.playing()) << "no clip, no sound";
    source.clip(tone("one-second.wav", 1));
    source.play();
    // At 50 frames a second, 25 frames are half of the clip. The 100 frames of the pause must not
    // count: 24 more reach 0.98 seconds, still playing, and 3 more pass the end at 1.04.
    frames(25);
    EXPECT_TRUE(source.playing());
    EXPECT_NEAR(source.time(), 0.5f, 0.03f);
    source.pause();
    frames(100);
    EXPECT_FALSE(source.playing());
    source.resume();
    frames(24);
    EXPECT_TRUE(source.playing());
    frames(3);
    EXPECT_FALSE(source.playing());
    source.loop(true);
    source.play();
    frames(500);
    EXPECT_TRUE(source.playing());
    source.object().setActive(false);
    EXPECT_FALSE(source.playing());
    world.clear();
}

TEST(Sound, TheMixerPlaysLoopsPausesAndFollowsTheVolume) {
    if (!Speakers::openSilent()) GTEST_SKIP() << "the sound library has no loopback here";
    world.clear();
    world.rate(50);
    Source& source = world.create("radio").add<Source>();
    source.clip(tone("short.wav", 0.25f));
    source.loop(true);
    source.play();
    finishWorkers();
    frames(2);
    const float full = loudest(Speakers::render(1));
    EXPECT_GT(full, 0.2f);
    source.volume(0.5f);
    // Rendered and thrown away, here and after each later change, so that the measurement does not
    // take in sound from before it.
    Speakers::render(0.1f);
    EXPECT_NEAR(loudest(Speakers::render(0.5f)) / full, 0.5f, 0.05f);
    source.pause();
    Speakers::render(0.1f);
    EXPECT_EQ(loudest(Speakers::render(0.5f)), 0);
    source.resume();
    source.oneShot(tone("long.wav", 2));
    finishWorkers();
    frames(2);
    // One tone at half volume reaches only about 0.5 of the full height, so more than 0.6 proves
    // that the loop and the single shot are both heard.
    EXPECT_GT(loudest(Speakers::render(0.5f)), full * 0.6f) << "both at half volume";
    source.stop();
    Speakers::render(0.1f);
    EXPECT_EQ(loudest(Speakers::render(0.5f)), 0);
    world.clear();
    Speakers::close();
}

TEST(Sound, AskedForByManyAtOnceIsAsLoudAsForOne) {
    if (!Speakers::openSilent()) GTEST_SKIP() << "the sound library has no loopback here";
    world.clear();
    world.rate(50);
    const SoundPtr clip = tone("touch.wav", 0.2f);
    std::vector<Ref<Source>> pucks;
    for (const char* name : {"puck", "paddle", "another"}) pucks.push_back(&world.create(name).add<Source>());
    // Spreads the touches over three sources in turn, so seven of them hit the first source three
    // times. The 50 frames at the end let a second pass, longer than the clip of 0.2 seconds, so
    // that the next call starts from silence.
    const auto loudestWith = [&](size_t touches) {
        for (size_t i = 0; i < touches; ++i) pucks[i % pucks.size()]->oneShot(clip);
        finishWorkers();
        frames(2);
        const float height = loudest(Speakers::render(0.3f));
        frames(50);
        return height;
    };
    const float one = loudestWith(1);
    EXPECT_GT(one, 0.1f);
    EXPECT_NEAR(loudestWith(7), one, 0.01f);
    EXPECT_NEAR(loudestWith(1), one, 0.01f) << "and a moment later it sounds again";
    world.clear();
    Speakers::close();
}

namespace {
float loudestOf(const std::string& path) {
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) return 0;
    std::vector<float> samples(size_t(info.frames * info.channels));
    sf_readf_float(file, samples.data(), info.frames);
    sf_close(file);
    return loudest(samples);
}

/// From here on no file of this process grows beyond so many bytes.
void letFilesGrowTo(rlim_t bytes) {
    // Only the soft limit is changed. The hard one stays as it is, so the process may raise the
    // soft limit again later, up to that bound.
    rlimit limit;
    getrlimit(RLIMIT_FSIZE, &limit);
    limit.rlim_cur = std::min(bytes, limit.rlim_max);
    setrlimit(RLIMIT_FSIZE, &limit);
}
constexpr rlim_t kFull = 100'000;

/// The sound library plays into a file, and takes one that cannot grow for a card that has been pulled out.
int playWhileTheCardChanges() {
    // The process number in the name keeps runs that happen at the same time out of each other's
    // files.
    const auto folder = std::filesystem::temp_directory_path() / text("sound-card-", getpid());
    std::filesystem::create_directory(folder);
    std::filesystem::current_path(folder);   // the library takes no path of over 255 letters
    std::ofstream("openal.conf") << "drivers = wave\n[wave]\nfile = card.wav\n";
    world.rate(50);
    Source& source = world.create("radio").add<Source>();
    source.clip(tone("radio.wav", 1));
    source.loop(true);
    source.play();
    // Gives up after 10,000 rounds of at least 5 milliseconds, so a condition that is never met
    // ends in a failed result and not in a hang.
    const auto playUntil = [](const auto& reached) {
        for (int i = 0; i < 10'000 && !reached(); ++i) {
            frames(1);
            finishWorkers();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    };
    // Writing past the size limit raises this signal, which by default ends the process. Ignored,
    // it leaves the write to fail with an error, which is what the library has to notice.
    std::signal(SIGXFSZ, SIG_IGN);
    letFilesGrowTo(kFull);
    Speakers::open("openal.conf");
    const bool begins = Speakers::heard();
    playUntil([] { return !Speakers::heard(); });
    const bool ends = !Speakers::heard();
    letFilesGrowTo(RLIM_INFINITY);   // another one can be opened in its place
    playUntil([] { return Speakers::heard(); });
    for (int i = 0; i < 3; ++i) finishWorkers(), frames(1);   // on a busy machine much silence may have gone before
    const auto before = std::filesystem::file_size("card.wav");
    playUntil([&] { return std::filesystem::file_size("card.wav") > before + 2 * kFull; });
    Speakers::close();
    const bool goesOn = loudestOf("card.wav") > 0.1f;
    std::filesystem::remove_all(folder);
    std::fprintf(stderr, "begins %d, ends %d, goes on %d\n", begins, ends, goesOn);
    return begins && ends && goesOn ? 0 : 1;
}
}   // namespace

TEST(Sound, GoesOnWhereAnotherCardTakesThePlaceOfOneThatHasGone) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");   // a process of its own: the library reads its settings once
    // Leaving by _Exit skips destructors and exit handlers, so the exit code tells only what the
    // function found.
    EXPECT_EXIT(std::_Exit(playWhileTheCardChanges()), testing::ExitedWithCode(0), "");
}

/// A long clip comes in pieces: what is heard must be whole, also where it begins anew.
TEST(Sound, ALongLoopIsHeardWithoutAGap) {
    if (!Speakers::openSilent()) GTEST_SKIP() << "the sound library has no loopback here";
    world.clear();
    world.rate(50);
    Source& source = world.create("radio").add<Source>();
    constexpr float kLength_s = 3.3f;
    source.clip(tone("song.wav", kLength_s));
    source.loop(true);
    source.play();
    // Four seconds in slices of 0.02 are longer than the clip of 3.3, so the place where it begins
    // anew is among them. Each slice holds about nine waves of the tone and should reach its full
    // height; a silent one pulls the minimum down.
    const auto softestMoment = [] {
        float softest = 1;
        for (int i = 0; i < 4 * 50; ++i) {
            world.frame();
            softest = std::min(softest, loudest(Speakers::render(0.02f)));
        }
        return softest;
    };
    world.frame();
    Speakers::render(0.1f);
    const float full = loudest(Speakers::render(0.2f));
    EXPECT_GT(full, 0.1f);
    EXPECT_GT(softestMoment(), full * 0.9f);

    source.pause();
    Speakers::render(0.1f);
    EXPECT_EQ(loudest(Speakers::render(0.5f)), 0);
    source.resume();
    Speakers::render(0.1f);
    EXPECT_GT(softestMoment(), full * 0.9f) << "after a pause";

    source.loop(false);
    source.play();
    // About 225 frames, or 4.5 seconds, which is well past the end of the clip now that it no
    // longer loops.
    for (int i = 0; i < int(kLength_s * 50) + 60; ++i) world.frame(), Speakers::render(0.02f);
    EXPECT_EQ(loudest(Speakers::render(0.5f)), 0) << "once it is over";
    world.clear();
    Speakers::close();
}
