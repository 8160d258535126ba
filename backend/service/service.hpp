#pragma once
#include <atomic>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "backend/server/seeds.hpp"
#include "backend/service/players.hpp"

/// A call as it comes over the web.
struct WebQuestion {
    std::string method, place;   ///< "POST", "/calls"
    Signature signature;
    std::string body;
};
struct WebReply {
    int status = 200;
    std::string body;
    bool isJson = true;
};

/// The backend of many players. It reuses rules, jobs and seeds of the one that comes with the game and keeps all in
/// the database, so any number of services may run side by side; one of them at a time makes the boards.
class Service {
public:
    struct Settings {
        std::string database;                            ///< as libpq has it
        std::string shipped;                             ///< folder of the files that came with the game
        std::function<std::vector<Seed>()> seeds = {};   ///< what a new database has to hold
        int64_t mostPictures = 5ll << 30;                ///< bytes, of all players
        double longestQuestion_s = 15;                   ///< then the database lets it be
    };
    explicit Service(Settings settings);
    ~Service();
    void close();   ///< who waits for news is sent home, and no more boards are made

    /// Safe on every thread. Never throws; 503 asks the caller to try again.
    WebReply answer(const WebQuestion& question);

    /// What has changed at some places after a number. Without an answer there is none yet, and `tell` gets it on
    /// another thread, half a minute later at most.
    std::optional<WebReply> news(const WebQuestion& question, std::function<void(WebReply)> tell);

private:
    struct Waiting {
        std::vector<Path> places;
        int64_t after = 0;
        std::function<void(WebReply)> tell;
        double until_s = 0;
    };
    struct Line;   // a connection with all that works over it
    std::unique_ptr<Line> openLine(double until_s);
    template <class Work>
    WebReply withLine(const Signature& signature, Work work);
    WebReply calls(Line& line, const WebQuestion& question);
    Value::Map carryOut(Line& line, const Visitor& caller, const Signature& signature, const Value& call);
    void update(Line& line, const Visitor& caller, std::map<Path, Value> changes);
    WebReply file(Line& line, const WebQuestion& question);
    void makeBoards();
    void spreadNews();
    void tidy(Postgres& database);

    const Settings settings_;
    std::mutex lock_;
    std::vector<std::unique_ptr<Line>> idle_;
    std::vector<Waiting> waiting_;
    std::condition_variable wake_, newsWake_;
    bool resultsCame_ = false, closing_ = false;
    std::atomic<double> end_s_;   // of all work; far away until it closes
    std::atomic<bool> picturesAreMany_ = false;
    std::thread boards_, news_;   // last: they use all others
};
