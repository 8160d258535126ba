/*
 * Puts a real web server under oversized, unfinished and malformed requests sent over raw sockets.
 * Between the attacks the serves helper sends one proper request on a new connection, and its 200
 * shows that the server still works for others. Memory is measured in this same process, since the
 * server runs inside the test.
 */
#include "backend/service/web_server.hpp"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "engine/base/log.hpp"
#include "tests/hosted/TestDatabase.hpp"

namespace {
/// Speaks to the server without any manners.
class RudeClient {
public:
    explicit RudeClient(int port) {
        const sockaddr_in place{AF_INET, htons(uint16_t(port)), {htonl(INADDR_LOOPBACK)}, {}};
        // A server that stays silent makes recv give up after 5 s, so the test fails and does not
        // hang.
        const timeval patience{5, 0};
        setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        EXPECT_EQ(connect(socket_, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);
    }
    ~RudeClient() { close(socket_); }
    RudeClient(const RudeClient&) = delete;
    // Without MSG_NOSIGNAL, writing to a line that the server has closed would end the whole test
    // process with SIGPIPE. True means that at least some bytes were taken, not that they arrived.
    bool say(std::string_view words) { return send(socket_, words.data(), words.size(), MSG_NOSIGNAL) > 0; }
    /// The first line of the answer; empty when the line was cut.
    std::string hear() {
        std::string answer(4096, '\0');
        // A timeout or an error gives -1, which becomes length 0 and so an empty answer.
        answer.resize(size_t(std::max<ssize_t>(0, recv(socket_, answer.data(), answer.size(), 0))));
        return answer.substr(0, answer.find('\r'));
    }

private:
    int socket_ = socket(AF_INET, SOCK_STREAM, 0);
};

int64_t memoryInUse_MB() {
    int64_t all = 0, pages = 0;
    // The second number in statm is the resident pages; pages times page size, shifted by 20 bits,
    // gives MB. With pages of 4096 bytes, 25600 pages are 100.
    std::ifstream("/proc/self/statm") >> all >> pages;
    return pages * sysconf(_SC_PAGESIZE) >> 20;
}
}   // namespace

TEST(WebServer, HugeBodiesSlowClientsAndNonsenseHarmNobody) {
    TestDatabase database;
    Service service({database.place(), ""});
    WebServer server(service, 0, 4);
    const auto serves = [&] {
        RudeClient polite(server.port());
        polite.say("POST /calls HTTP/1.1\r\nHost: x\r\nContent-Length: 26\r\n\r\n{\"calls\":[{\"do\":\"hello\"}]}");
        return polite.hear();
    };
    ASSERT_EQ(serves(), "HTTP/1.1 200 OK");

    RudeClient announces(server.port());
    // One GiB is announced and none of it sent, so the 413 has to come from the header alone; a
    // server waiting for the body would leave hear empty.
    announces.say("POST /calls HTTP/1.1\r\nHost: x\r\nContent-Length: 1073741824\r\n\r\n");
    EXPECT_TRUE(announces.hear().starts_with("HTTP/1.1 413"));

    const int64_t before_MB = memoryInUse_MB();
    RudeClient pours(server.port());   // without saying how much
    pours.say("POST /calls HTTP/1.1\r\nHost: x\r\nTransfer-Encoding: chunked\r\n\r\n");
    // Chunk sizes are hexadecimal: 10000 is 65536, the length of the data that follows.
    const std::string chunk = text("10000\r\n", std::string(65536, 'x'), "\r\n");
    int sent_MB = 0;
    while (sent_MB < 1024 && pours.say(chunk)) sent_MB += 1;
    EXPECT_LT(sent_MB, 1024) << "the line was cut";
    EXPECT_LT(memoryInUse_MB() - before_MB, 50);

    std::vector<std::unique_ptr<RudeClient>> slow;   // far more than there are threads
    for (int i = 0; i < 200; ++i) {
        slow.push_back(std::make_unique<RudeClient>(server.port()));
        // Odd clients send 1 of 100 promised bytes, even ones stop within the first word. The
        // vector keeps all 200 lines open while serves asks again.
        slow.back()->say(i % 2 ? "POST /calls HTTP/1.1\r\nHost: x\r\nContent-Length: 100\r\n\r\n{" : "GE");
    }
    EXPECT_EQ(serves(), "HTTP/1.1 200 OK");

    for (const char* nonsense :
         {"\r\n\r\n", "GET", "X / HTTP/9.9\r\n\r\n", "GET /files/../../etc/passwd HTTP/1.1\r\nHost: x\r\n\r\n",
          "GET /files/%2e%2e/%2e%2e/etc/passwd HTTP/1.1\r\nHost: x\r\n\r\n",
          "POST /calls HTTP/1.1\r\nHost: x\r\nContent-Length: -5\r\n\r\n", "\x16\x03\x01\x02"}) {
        RudeClient client(server.port());
        client.say(nonsense);
        // Only the two paths that climb out of the folder have their answer judged, and a cut line
        // passes too. The others must merely leave the server able to serve.
        if (std::string_view(nonsense).find("passwd") != std::string_view::npos)
            EXPECT_FALSE(client.hear().starts_with("HTTP/1.1 200"));
    }
    EXPECT_EQ(serves(), "HTTP/1.1 200 OK");
}
