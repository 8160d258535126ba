#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "backend/server/path.hpp"
#include "backend/server/request.hpp"
#include "backend/server/rules.hpp"
#include "backend/server/value.hpp"

/// What a service for many players is asked.
struct RemoteOrder {
    Value::Map call = {};        ///< {"do": "read", "at": "akun/ID"}; or a file:
    std::string method = {};     ///< GET, PUT or DELETE
    std::string location = {};   ///< "profile/ID/PP.jpg"
    std::string bytes = {};
};
struct RemoteAnswer {
    Outcome outcome = Outcome::Ok;
    std::string problem;
    Value value;         ///< of a call
    std::string bytes;   ///< of a file
};

/// The way from this game to a service for many players. Calls go out in their order, many at a time, again and again
/// until the service has answered: what it has heard twice happens once.
class RemoteLine {
public:
    using Delivery = std::function<void()>;
    struct Ends {                                                ///< all called on threads of the line
        std::function<void()> connection;                        ///< it was reached, or is no longer
        std::function<void(std::vector<std::string>)> changed;   ///< something is new at these of the watched places
    };
    /// `address` like "https://games.example". The secret for it lies in the folder; it is made when it is missing.
    RemoteLine(const std::string& address, const std::string& folder, Ends ends);
    /// Sends what is waiting, for at most two seconds.
    ~RemoteLine();

    std::future<Delivery> give(const Caller& caller, RemoteOrder order,
                               std::function<Delivery(const RemoteAnswer&)> finish);
    /// Places whose changes are told: within a second while one of them is `live`, else twice a minute.
    void watch(std::map<std::string, bool> places);

    enum class Reach { Unknown, Yes, No };
    Reach reach() const { return reach_; }

    /// What is wrong with an address, or nothing.
    static std::string problemWith(const std::string& address);

private:
    struct Waiting {
        Caller caller;
        RemoteOrder order;
        std::function<Delivery(const RemoteAnswer&)> finish;
        std::promise<Delivery> done;
    };
    struct Reply {
        int status = 0;   ///< 0: there was no answer, or one of somebody else
        std::string body;
    };
    struct Wire;   // one connection that stays open

    void sendAll();
    void hearNews();
    bool sendCalls(Wire& wire, std::deque<Waiting>& batch);
    bool sendFile(Wire& wire, Waiting& waiting);
    void reached(bool yes);
    bool over() const;

    const std::string address_, secret_;
    const Ends ends_;
    mutable std::mutex lock_;
    std::condition_variable wake_, newsWake_;
    std::deque<Waiting> waiting_;
    std::map<std::string, bool> places_;
    Caller lastCaller_;
    std::atomic<int> placesVersion_ = 0;   // counts the calls of watch()
    std::atomic<Reach> reach_ = Reach::Unknown;
    std::atomic<bool> closing_ = false;
    std::chrono::steady_clock::time_point end_;
    std::thread sender_, listener_;   // last: they use all others
};
