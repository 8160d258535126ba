/*
 * Exercises WebRequest end to end against small HTTP servers run inside the test, each answering
 * through a lambda that sees the raw request text. A component's routine awaits the request,
 * stores the answer and raises a flag, and advancing world frames is what carries it there. The
 * world and the online switch outlive a single test, so the fixture resets them afterwards.
 */
#include "engine/device/web.hpp"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <thread>

#include "engine/core.hpp"
#include "tests/engine/LoopbackServer.hpp"

namespace {
struct Asker : Component {
    WebAnswer answer;
    bool told = false;
    Routine Ask(WebCall call) {
        answer = co_await WebRequest(std::move(call));
        told = true;
    }
};
struct Web : testing::Test {
    void TearDown() override {
        WebRequest::online(true);
        world.clear();
    }
    static WebAnswer ask(WebCall call) {
        Asker& asker = world.create("asker").add<Asker>();
        asker.start(asker.Ask(std::move(call)));
        // One frame has to finish the whole request here, otherwise the expectation below fails.
        world.frame();
        EXPECT_TRUE(asker.told);
        return asker.answer;
    }
};
}   // namespace

TEST_F(Web, ARoutineGetsTheAnswerAsJson) {
    LoopbackServer server([](const std::string& request) {
        // The space must arrive as %20 and the ampersand as %26; the trailing space proves the
        // target ends there.
        return page(request.starts_with("GET /where?name=a%20b%26c ") ? R"({"country":"ID"})" : "{}");
    });
    const auto answer = ask({server.link + "where?name=" + inLink("a b&c")});
    EXPECT_EQ(answer.status, 200);
    EXPECT_EQ(answer.json().value().value("country", ""), "ID");
}

TEST_F(Web, ABodyIsPosted) {
    LoopbackServer server([](const std::string& request) {
        return page(request.starts_with("POST") && request.ends_with("\r\n\r\n[1]") ? "got it" : "what?");
    });
    const auto answer = ask({server.link, "[1]", {"Content-Type: application/json"}});
    EXPECT_EQ(answer.body, "got it");
    EXPECT_FALSE(answer.json());
}

TEST_F(Web, FailuresAreToldAsSuch) {
    std::string gone;
    {
        LoopbackServer server([](const std::string&) { return "404 Not Found\r\nContent-Length: 2\r\n\r\n{}"; });
        const auto missing = ask({server.link});
        EXPECT_EQ(missing.status, 404);
        EXPECT_FALSE(missing.ok() || missing.json());
        // Kept past the server's scope, so the loop below asks a link whose server is already
        // destroyed.
        gone = server.link;
    }
    LoopbackServer sendsOn([](const std::string&) {
        return "302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n";
    });
    for (const std::string& link :
         {gone, sendsOn.link, std::string("file:///etc/hostname"), std::string("nonsense://x")}) {
        const auto answer = ask({link});
        EXPECT_EQ(answer.status, 0) << link;
        EXPECT_NE(answer.problem, "") << link;
        EXPECT_EQ(answer.body, "") << link;
    }
    WebRequest::online(false);
    EXPECT_EQ(ask({sendsOn.link}).problem, "there is no connection");
}

TEST_F(Web, ASlowServerEndsAtTheLimitAndOthersNeedNotWaitForIt) {
    std::atomic<bool> release = false;
    // Blocks while release is still false, so no answer leaves before the test lets it.
    LoopbackServer slow([&](const std::string&) { return release.wait(false), page("late"); });
    LoopbackServer quick([](const std::string&) { return page("quick"); });
    world.headless = false;   // the game goes on while it waits
    Asker &waiting = world.create("waiting").add<Asker>(), &other = world.create("other").add<Asker>();
    waiting.start(waiting.Ask({.link = slow.link, .limit_s = 0.5f}));
    other.start(other.Ask({quick.link}));
    // At most 1000 sleeps of 5 ms, about 5 s, ten times the 0.5 s limit, so a hang fails instead
    // of blocking forever.
    for (int i = 0; i < 1000 && !waiting.told; ++i) {
        world.frame();
        if (!other.told) EXPECT_FALSE(waiting.told);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    world.headless = true;
    // The value must change before the notify, since a woken wait returns only once it no longer
    // reads false.
    release = true;
    release.notify_all();
    EXPECT_EQ(other.answer.body, "quick");
    EXPECT_EQ(waiting.answer.status, 0);
    EXPECT_NE(waiting.answer.problem, "");
}
