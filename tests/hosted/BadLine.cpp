/*
 * Stands between a client and a service on this machine, passes bytes both ways and breaks the
 * connection when told to. One thread accepts callers and gives each a carrier thread; open_,
 * guarded by lock_, lists the sockets that cut() can reach.
 */
#include "tests/hosted/BadLine.hpp"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/log.hpp"

static sockaddr_in loopback(int port) { return {AF_INET, htons(uint16_t(port)), {htonl(INADDR_LOOPBACK)}, {}}; }

BadLine::BadLine(int toPort) : toPort_(toPort), socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    // Port 0 lets the system pick a free one, which getsockname then reads back.
    sockaddr_in place = loopback(0);
    socklen_t size = sizeof place;
    auto* where = reinterpret_cast<sockaddr*>(&place);
    check(bind(socket_, where, size) == 0 && listen(socket_, 64) == 0, "no line");
    getsockname(socket_, where, &size);
    port_ = ntohs(place.sin_port);
    thread_ = std::thread([this] {
        for (int caller; (caller = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;)
            carriers_.emplace_back([this, caller] { carry(caller); });
    });
}

BadLine::~BadLine() {
    shutdown(socket_, SHUT_RDWR);
    // The shutdown makes accept4 fail and ends this thread. It is joined first because it adds to
    // carriers_.
    thread_.join();
    cut();
    for (std::thread& carrier : carriers_) carrier.join();
    close(socket_);
}

void BadLine::cut() {
    std::lock_guard guard(lock_);
    // Shuts down but does not close: poll wakes in the carriers, which close their own sockets.
    for (const int end : open_) shutdown(end, SHUT_RDWR);
}

void BadLine::carry(int caller) {
    const int service = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const sockaddr_in place = loopback(toPort_);
    {
        std::lock_guard guard(lock_);
        open_.push_back(caller), open_.push_back(service);
    }
    bool goesOn = !isDown && connect(service, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
    for (bool hasAnswered = false; goesOn;) {
        pollfd ends[] = {{caller, POLLIN, 0}, {service, POLLIN, 0}};
        poll(ends, 2, -1);
        for (const pollfd& from : ends) {
            if (!from.revents || !goesOn) continue;
            char bytes[65536];
            const ssize_t count = recv(from.fd, bytes, sizeof bytes, 0);
            const bool isAnswer = from.fd == service;
            // A lost answer is one whose request did reach the service. With closesKept the first
            // exchange passes, and the caller's next bytes after an answer end the connection.
            const bool breaks = isAnswer ? losesAnswers.load() : hasAnswered && closesKept;
            goesOn =
                count > 0 && !breaks && send(isAnswer ? caller : service, bytes, size_t(count), MSG_NOSIGNAL) == count;
            hasAnswered |= isAnswer;
        }
    }
    std::lock_guard guard(lock_);
    // Off the list before closing, as the system may give the same number to a new socket, which
    // cut() would then hit.
    std::erase_if(open_, [&](int end) { return end == caller || end == service; });
    close(caller);
    close(service);
}
