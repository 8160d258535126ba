/*
 * Checks what drives the game from outside: the pace of logic frames, the command line options and
 * the control socket. Pace turns the time each picture took into whole logic frames and keeps the
 * rest. The socket test plays both ends in one thread, first calling and then letting the line
 * read.
 */
#include "engine/control/loop.hpp"

#include <gtest/gtest.h>

#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/log.hpp"
#include "engine/control/line.hpp"
#include "engine/control/options.hpp"

TEST(Loop, LogicKeepsItsRateWhateverThePicturesTakeAndNeverJumps) {
    Pace pace;
    int frames = 0;
    for (int picture = 0; picture < 144; ++picture) frames += pace.framesDue(1.0 / 144, 35);
    EXPECT_NEAR(frames, 35, 1);
    // Each tenth of a second is 3.5 frames; the half left over from the first call must count in
    // the second to make 7.
    EXPECT_EQ(pace.framesDue(0.1, 35) + pace.framesDue(0.1, 35), 7);
    // 5 seconds would be 175 frames. The surplus is dropped, not owed, as the next line shows.
    EXPECT_EQ(pace.framesDue(5, 35), 4);   // the machine was busy: the game has slowed down
    EXPECT_LE(pace.framesDue(0.001, 35), 1);
    EXPECT_GE(pace.share(), 0);
    EXPECT_LT(pace.share(), 1);
}

TEST(Loop, OptionsAreReadOrRefusedWithAReason) {
    const auto read = [](std::vector<const char*> words, Options& to) {
        return to.read({const_cast<char* const*>(words.data()), words.size()});
    };
    Options options;
    EXPECT_EQ(
        read({"--headless", "--seed", "7", "--for", "2.5", "--size", "1920x1080", "--control", "-", "--step"}, options),
        "");
    EXPECT_TRUE(options.headless && options.step);
    EXPECT_EQ(options.seed, 7u);
    EXPECT_EQ(options.for_s, 2.5f);
    EXPECT_EQ(options.height, 1080);
    // Missing values, no number, zero, half a size, an unknown word, and --step without the
    // --control it has above.
    for (const auto& wrong : std::vector<std::vector<const char*>>{
             {"--seed"}, {"--seed", "x"}, {"--for", "0"}, {"--size", "10"}, {"--size", "0x5"}, {"play"}, {"--step"}}) {
        Options fresh;
        EXPECT_NE(read(wrong, fresh), "") << wrong[0];
    }
}

TEST(ControlLine, OnlyThisUserMaySpeakAndACallerWhoGoesMakesRoomForTheNext) {
    const std::string place = text("quarrix-line-", getpid());   // no whole path: a socket's has 107 bytes at most
    const auto call = [&place](std::string_view words) {
        // The address starts zeroed, so the copied name ends in a zero byte.
        sockaddr_un address{AF_UNIX, {}};
        place.copy(address.sun_path, place.size());
        const int caller = socket(AF_UNIX, SOCK_STREAM, 0);
        // The kernel queues the call, so connecting and sending work before the line has accepted
        // anybody.
        EXPECT_EQ(connect(caller, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        EXPECT_EQ(send(caller, words.data(), words.size(), 0), ssize_t(words.size()));
        return caller;
    };
    const auto next = [](ControlLine& line) {   // a call, its words and its end are read one after the other
        std::optional<std::string> words;
        for (int tries = 0; tries < 5 && !words; ++tries) words = line.next(200);
        return words;
    };
    {
        ControlLine line;
        ASSERT_EQ(line.open(place), "");
        struct stat about{};
        ASSERT_EQ(stat(place.c_str(), &about), 0);
        EXPECT_EQ(about.st_mode & 0777, 0600u);

        // The second half has no line end. It must never become a command, nor be glued to the
        // words of the next caller.
        const int first = call("tap a\nhalf a comm");
        EXPECT_EQ(next(line), "tap a");
        close(first);
        // Writing to a closed socket can raise a signal that ends the process, so the answer must
        // get by without it.
        line.answer("{}");
        line.answer("{}");   // nobody hears it, and the game goes on
        // The carriage return is taken off together with the line end.
        const int second = call("quit\r\n");
        EXPECT_EQ(next(line), "quit");
        line.answer("done");
        // Zeroed, so the five bytes received form a proper string.
        char heard[8] = "";
        EXPECT_EQ(recv(second, heard, sizeof heard, 0), 5);
        EXPECT_STREQ(heard, "done\n");
        close(second);
    }
    EXPECT_FALSE(std::filesystem::exists(place));
    ControlLine nowhere;
    EXPECT_NE(nowhere.open("/nowhere/socket"), "");
}
