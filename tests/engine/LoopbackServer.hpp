/*
 * Answers HTTP requests on a loopback port from one background thread, which passes the received
 * text to a callback and sends back what it returns. The callback therefore runs beside the test,
 * and whatever both of them touch has to be ready for that.
 */
#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>
#include <functional>
#include <string>
#include <thread>

#include "engine/base/log.hpp"

/// A web server on this machine that gives one answer to each request, until it goes.
class LoopbackServer {
public:
    explicit LoopbackServer(std::function<std::string(std::string request)> answer) : answer_(std::move(answer)) {
        sockaddr_in place{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof place;
        const auto* where = reinterpret_cast<sockaddr*>(&place);
        check(bind(socket_, where, size) == 0 && listen(socket_, 8) == 0, "no test server");
        // Binding to port 0 let the system choose a free port, which must be read back before the
        // link can be built.
        getsockname(socket_, reinterpret_cast<sockaddr*>(&place), &size);
        link = text("http://127.0.0.1:", ntohs(place.sin_port), "/");
        thread_ = std::thread([this] { serve(); });
    }
    ~LoopbackServer() {
        // Shutting down the listening socket makes the waiting accept fail, which ends serve().
        // Closing comes after the join, so the thread cannot meet a reused descriptor.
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
inline std::string page(std::string_view body) {
    return text("200 OK\r\nContent-Length: ", body.size(), "\r\n\r\n", body);
}
