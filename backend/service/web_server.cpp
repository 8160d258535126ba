/*
 * Puts a Service behind libmicrohttpd. The library calls `take` several times for one request:
 * first with the headers alone, then for pieces of the body, and at last with no data left, when
 * the answer is due. An Exchange hung on the request carries the state between these calls until
 * `forget` deletes it. A call for news may be suspended and answered later from another thread.
 */
#include "backend/service/web_server.hpp"

#include <arpa/inet.h>
#include <microhttpd.h>

#include "engine/base/log.hpp"

constexpr size_t kLargestBody = (1 << 20) + 4096;   // a player's picture; bytes
constexpr unsigned kLongestSilence_s = 75;          // longer than nginx keeps a line that it does not use
constexpr int kLongestCall_s = 60;                  // however slowly somebody sends it

namespace {
/// One call while it comes in, waits and is answered.
struct Exchange {
    WebQuestion question;
    // Empty until there is an answer; `take` reads from it whether a resumed call only has to be
    // sent.
    std::optional<WebReply> reply;
    time_t since = time(nullptr);
};

std::string header(MHD_Connection* connection, const char* name) {
    const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, name);
    return value ? value : "";
}

/// Whoever has an address of the new kind has all that begin like it.
std::string sharedPart(std::string address) {
    in6_addr parts{};
    // IPv4 stays whole. Mapped IPv4 must too: its first eight bytes are all zero, so the cut below
    // would make all such callers one.
    if (inet_pton(AF_INET6, address.c_str(), &parts) != 1 || IN6_IS_ADDR_V4MAPPED(&parts)) return address;
    std::fill(std::begin(parts.s6_addr) + 8, std::end(parts.s6_addr), 0);
    // Room for the longest text; the returned string is built anew and ends at the terminator.
    address.resize(INET6_ADDRSTRLEN);
    return inet_ntop(AF_INET6, &parts, address.data(), INET6_ADDRSTRLEN);
}

MHD_Result send(MHD_Connection* connection, const WebReply& reply) {
    // The copy lets `reply` die before the bytes are sent, as the temporary 413 does.
    MHD_Response* response =
        MHD_create_response_from_buffer(reply.body.size(), const_cast<char*>(reply.body.data()), MHD_RESPMEM_MUST_COPY);
    MHD_add_response_header(response, "Content-Type", reply.isJson ? "application/json" : "application/octet-stream");
    MHD_add_response_header(response, "X-Content-Type-Options", "nosniff");
    MHD_add_response_header(response, "Quarrix", "1");   // so that a game knows whom it has reached
    const auto queued = MHD_queue_response(connection, unsigned(reply.status), response);
    // Gives up only our reference; the queue holds its own.
    MHD_destroy_response(response);
    return queued;
}

MHD_Result take(void* service, MHD_Connection* connection, const char* place, const char* method, const char*,
                const char* data, size_t* size, void** state) {
    auto* exchange = static_cast<Exchange*>(*state);
    if (!exchange) {
        *state = exchange = new Exchange;
        exchange->question.method = method;
        exchange->question.place = place;
        // A missing length counts as 0 and passes here, so the body is measured again as it
        // arrives.
        if (std::strtoull(header(connection, "Content-Length").c_str(), nullptr, 10) > kLargestBody)
            return send(connection, {413, "", false});
        return MHD_YES;
    }
    WebQuestion& question = exchange->question;
    if (*size) {
        if (question.body.size() + *size > kLargestBody || time(nullptr) - exchange->since > kLongestCall_s)
            return MHD_NO;   // ends the line
        // Setting the size to 0 tells the library that the whole piece was consumed.
        question.body.append(data, *size);
        *size = 0;
        return MHD_YES;
    }
    // After a resume `take` runs again with the reply already there, and must not ask the service
    // twice.
    if (!exchange->reply) {
        constexpr std::string_view scheme = "Bearer ";
        if (const auto proof = header(connection, "Authorization"); proof.starts_with(scheme))
            question.signature.secret = proof.substr(scheme.size());
        question.signature.id = header(connection, "Quarrix-Player");
        // Decoding works in place and returns the new length: "a%20b" shrinks from 5 characters to
        // 3.
        question.signature.id.resize(MHD_http_unescape(question.signature.id.data()));
        question.signature.address = sharedPart(header(connection, "X-Real-IP"));
        question.signature.asTool = header(connection, "Quarrix-Tools") == "1";
        auto& served = *static_cast<Service*>(service);
        if (question.method == "POST" && question.place == "/news") {
            MHD_suspend_connection(connection);   // before anybody can have an answer
            const auto tell = [=](WebReply reply) {
                // The reply has to be stored first: once resumed, the connection's own thread may
                // read it and delete the exchange.
                exchange->reply = std::move(reply);
                MHD_resume_connection(connection);
            };
            // Without an answer the exchange belongs to the other thread from here on.
            if (auto reply = served.news(question, tell)) tell(std::move(*reply));
            return MHD_YES;
        }
        exchange->reply = served.answer(question);
    }
    return send(connection, *exchange->reply);
}

void forget(void*, MHD_Connection*, void** state, MHD_RequestTerminationCode) { delete static_cast<Exchange*>(*state); }
}   // namespace

WebServer::WebServer(Service& service, uint16_t port, unsigned threads, const std::string& listen) : service_(service) {
    sockaddr_in place{AF_INET, htons(port), {}, {}};
    check(inet_pton(AF_INET, listen.c_str(), &place.sin_addr) == 1, "this is no address to listen at: ", listen);
    // The address in the options decides where it listens. Suspending needs its flag here.
    daemon_ = MHD_start_daemon(
        MHD_USE_EPOLL_INTERNAL_THREAD | MHD_ALLOW_SUSPEND_RESUME, port, nullptr, nullptr, take, &service,
        MHD_OPTION_SOCK_ADDR, &place, MHD_OPTION_THREAD_POOL_SIZE, threads, MHD_OPTION_CONNECTION_TIMEOUT,
        kLongestSilence_s, MHD_OPTION_CONNECTION_LIMIT, 10'000u, MHD_OPTION_NOTIFY_COMPLETED, forget, nullptr,
        MHD_OPTION_END);
    if (!daemon_) throw std::runtime_error(text("port ", port, " of ", listen, " is not free"));
}

WebServer::~WebServer() {
    // Waiting calls are suspended connections, which must be resumed before the daemon may be
    // stopped.
    service_.close();   // nobody may be waiting
    MHD_stop_daemon(daemon_);
}

uint16_t WebServer::port() const { return MHD_get_daemon_info(daemon_, MHD_DAEMON_INFO_BIND_PORT)->port; }
