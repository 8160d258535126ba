#include "engine/device/web.hpp"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/core.hpp"

namespace {
/// A web server on this machine that gives one answer to each request, until it goes.
class Server {
public:
    explicit Server(std::function<std::string(std::string request)> answer) : answer_(std::move(answer)) {
        sockaddr_in place{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof place;
        const auto* where = reinterpret_cast<sockaddr*>(&place);
        check(bind(socket_, where, size) == 0 && listen(socket_, 8) == 0, "no test server");
        getsockname(socket_, reinterpret_cast<sockaddr*>(&place), &size);
        link = text("http://127.0.0.1:", ntohs(place.sin_port), "/");
        thread_ = std::thread([this] { serve(); });
    }
    ~Server() {
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }
    std::string link;

private:
    void serve() {
        for (int caller; (caller = accept(socket_, nullptr, nullptr)) >= 0; close(caller)) {
            std::string request(9999, '\0');
            request.resize(size_t(std::max<ssize_t>(0, recv(caller, request.data(), request.size(), 0))));
            const std::string answer = "HTTP/1.1 " + answer_(request);
            send(caller, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
    }
    int socket_ = ::socket(AF_INET, SOCK_STREAM, 0);
    std::function<std::string(std::string)> answer_;
    std::thread thread_;
};
std::string page(std::string_view body) { return text("200 OK\r\nContent-Length: ", body.size(), "\r\n\r\n", body); }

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
        world.frame();
        EXPECT_TRUE(asker.told);
        return asker.answer;
    }
};
}   // namespace

TEST_F(Web, ARoutineGetsTheAnswerAsJson) {
    Server server([](const std::string& request) {
        return page(request.starts_with("GET /where?name=a%20b%26c ") ? R"({"country":"ID"})" : "{}");
    });
    const auto answer = ask({server.link + "where?name=" + inLink("a b&c")});
    EXPECT_EQ(answer.status, 200);
    EXPECT_EQ(answer.json().value().value("country", ""), "ID");
}

TEST_F(Web, ABodyIsPosted) {
    Server server([](const std::string& request) {
        return page(request.starts_with("POST") && request.ends_with("\r\n\r\n[1]") ? "got it" : "what?");
    });
    const auto answer = ask({server.link, "[1]", {"Content-Type: application/json"}});
    EXPECT_EQ(answer.body, "got it");
    EXPECT_FALSE(answer.json());
}

TEST_F(Web, FailuresAreToldAsSuch) {
    std::string gone;
    {
        Server server([](const std::string&) { return "404 Not Found\r\nContent-Length: 2\r\n\r\n{}"; });
        const auto missing = ask({server.link});
        EXPECT_EQ(missing.status, 404);
        EXPECT_FALSE(missing.ok() || missing.json());
        gone = server.link;
    }
    Server sendsOn([](const std::string&) {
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
    Server slow([&](const std::string&) { return release.wait(false), page("late"); });
    Server quick([](const std::string&) { return page("quick"); });
    world.headless = false;   // the game goes on while it waits
    Asker &waiting = world.create("waiting").add<Asker>(), &other = world.create("other").add<Asker>();
    waiting.start(waiting.Ask({.link = slow.link, .limit_s = 0.5f}));
    other.start(other.Ask({quick.link}));
    for (int i = 0; i < 1000 && !waiting.told; ++i) {
        world.frame();
        if (!other.told) EXPECT_FALSE(waiting.told);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    world.headless = true;
    release = true;
    release.notify_all();
    EXPECT_EQ(other.answer.body, "quick");
    EXPECT_EQ(waiting.answer.status, 0);
    EXPECT_NE(waiting.answer.problem, "");
}
