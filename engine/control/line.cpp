/*
 * Carries commands and answers as lines of text over a local stream socket or the standard
 * streams. next() takes lines out of a buffer that read() fills, and read() first accepts a caller
 * where there is none. hangUp() drops the caller but leaves the listening socket, so that another
 * can connect; close() ends both.
 */
#include "engine/control/line.hpp"

#include <poll.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <utility>

#include "engine/base/log.hpp"

std::string ControlLine::open(const std::string& place) {
    if (place == "-") {
        in_ = STDIN_FILENO, out_ = STDOUT_FILENO;
        return {};
    }
    sockaddr_un address{AF_UNIX, {}};
    // A path that just fills the array is refused too: the zeroed address must keep a zero behind
    // the copied text.
    if (place.size() >= sizeof address.sun_path) return text("The path ", place, " is too long for a socket.");
    place.copy(address.sun_path, place.size());
    struct stat about{};
    if (::lstat(place.c_str(), &about) == 0 && S_ISSOCK(about.st_mode))
        ::unlink(place.c_str());   // of a game that crashed
    listening_ = ::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // Mode 0777 without 0177 leaves 0600. The mask holds for the whole process, so it is put back
    // right after bind.
    const mode_t before = ::umask(0177);   // from its first moment for this user alone
    const bool bound = ::bind(listening_, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
    ::umask(before);
    if (bound && ::listen(listening_, 1) == 0) return socket_ = place, std::string();
    // Read before close(), whose system calls may change errno.
    const std::string reason = std::strerror(errno);
    close();
    return text("No commands can be taken at ", place, ": ", reason, ".");
}

void ControlLine::close() {
    hangUp();
    if (listening_ >= 0) ::close(std::exchange(listening_, -1));
    if (!socket_.empty()) ::unlink(std::exchange(socket_, {}).c_str());
}

void ControlLine::hangUp() {
    // A socket serves both directions with one descriptor, so one close is enough; the standard
    // streams stay open.
    if (in_ > STDERR_FILENO) ::close(in_);
    in_ = out_ = -1;
    received_.clear();
}

std::optional<std::string> ControlLine::next(int wait_ms) {
    // Reads at most once a call: accepting a caller or getting half a line yields nothing yet, and
    // a later call goes on from there. Lines that came together are handed out one by one without
    // polling.
    if (received_.find('\n') == received_.npos) read(wait_ms);
    const auto end = received_.find('\n');
    if (end == received_.npos) return {};
    std::string line = received_.substr(0, end);
    received_.erase(0, end + 1);
    if (line.ends_with('\r')) line.pop_back();
    return line;
}

void ControlLine::read(int wait_ms) {
    pollfd ready{in_ >= 0 ? in_ : listening_, POLLIN, 0};
    if (ready.fd < 0 || ::poll(&ready, 1, wait_ms) <= 0) return;
    if (in_ < 0) {
        in_ = out_ = ::accept4(listening_, nullptr, nullptr, SOCK_CLOEXEC);
        return;
    }
    char bytes[4096];
    const ssize_t got = ::read(in_, bytes, sizeof bytes);
    if (got > 0) received_.append(bytes, size_t(got));
    else if (got == 0 || errno != EINTR) hangUp();
}

void ControlLine::answer(std::string_view line) {
    const std::string whole = text(line, "\n");
    // A write may take only part of the text, so the rest follows in further rounds; without a
    // caller the answer is dropped.
    for (size_t sent = 0; sent < whole.size() && out_ >= 0;) {
        const bool socket = out_ != STDOUT_FILENO;   // a caller who has gone must not end the game
        const ssize_t count = socket ? ::send(out_, whole.data() + sent, whole.size() - sent, MSG_NOSIGNAL)
                                     : ::write(out_, whole.data() + sent, whole.size() - sent);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return hangUp();
        sent += size_t(count);
    }
}
