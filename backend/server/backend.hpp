#pragma once
#include <deque>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "backend/server/request.hpp"
#include "backend/server/rules.hpp"
#include "backend/server/seeds.hpp"
#include "engine/base/chance.hpp"
#include "engine/scene/component.hpp"

class RemoteLine;
class Server;
struct RemoteAnswer;
struct RemoteOrder;

/// What a listener is told: a child of the place, or for On::Value the place itself.
struct News {
    std::string key;
    Value value;           ///< of a removed child: what it was
    std::string problem;   ///< the backend refused or failed; nothing else is set
};
enum class On {
    Value,   ///< the place, at once and after each change
    Added,   ///< each child, at once for those that are there
    Changed,
    Removed,
};

/// The game's side of the hosted backend. Nothing here blocks: calls go to one worker and are answered in the order in
/// which they were made, at the start of a frame. The backend itself comes with the game: one file, no set-up. Or it is
/// a service that many players share: then calls wait while it cannot be reached.
class Backend {
public:
    struct Settings {
        std::string folder;   ///< for its store and the uploaded files; made if it is missing
        std::function<std::vector<Seed>()> seeds = {};   ///< asked for by the worker; written before anything is read
        std::string shipped = {};                        ///< folder of the files that came with the game
        std::string service = {};                        ///< address of a service to use in place of the own store
    };
    /// Which one the player uses from now on: "https://games.example", or "own". Returns what is wrong with it, or
    /// nothing.
    static std::string choose(const std::string& address);
    static std::string chosen();   ///< the address; empty: the own one

    /// Answers with a problem when the store cannot be used at all. Of a damaged file, what can be read is kept.
    Request<void> open(Settings settings);
    /// Carries out what is waiting, for at most two seconds. For the end of the program, and for tests.
    void close();
    bool isOpen() const { return open_; }
    bool wasDamaged() const { return damaged_; }      ///< nothing of the file could be kept: the player is told
    bool isShared() const { return bool(remote_); }   ///< with other players
    /// On a shared backend, the name of the player's cloud save: it belongs to this install's secret, not to an
    /// address. Empty before the backend is first reached.
    const std::string& saveName() const { return saveName_; }
    int64_t ahead_ms() const {
        return ahead_ms_;
    }   ///< its clocks before the player's: by them boards change their day
    /// Once a frame: when the player's clock has been set, the service's is asked for anew.
    void watchClock();

    /// Who calls from now on; asked anew for each call.
    void signIn(std::function<Caller()> who) { who_ = std::move(who); }
    /// Developers' tools are at work: everything is open to them.
    void tools(bool on) { tools_ = on; }

    Request<Value> read(const Path& path);   ///< ok with nothing, when nothing lies there
    Request<std::vector<Child>> list(const Path& path, Query query = {});   ///< its children in the order of the query
    /// Each place gets its value and loses whatever else lay there; nothing removes it. All or nothing.
    Request<void> update(std::map<Path, Value> changes);
    /// The account behind a nickname, with its install id as "hash_id", when the typed one ends like it; else nothing.
    Request<Value> takeBack(const Path& nickname, std::string typedId);

    // Files, by locations like "profile/ID/PP.jpg". One that is not there gives Outcome::Missing.
    Request<std::string> fileBytes(const std::string& location, int64_t largest);   ///< fails for larger ones
    Request<void> download(const std::string& location, const std::string& toFile);
    Request<void> upload(const std::string& location, std::string bytes);
    Request<void> removeFile(const std::string& location);

    /// The backend's web functions: get("/ip_mix") tells the player's country, post("/get_date") today's date.
    Request<std::string> get(const std::string& function);
    Request<std::string> post(const std::string& function);

    /// Calls the handler at the start of frames until the listener is switched off.
    void listen(Component* listener, const Path& path, On what, std::function<void(const News&)> handler);

    /// Tells within a second that something has changed there, while the result lives: for what others write. An own
    /// backend has no others, and never calls.
    [[nodiscard]] Subscription watch(const Path& path, std::function<void()> changed);

    /// A name for a new record that sorts behind all earlier ones: 8 signs of time, 12 of chance.
    std::string newKey();

    // ---- the development switch: what real connections do
    void online(bool on);   ///< off: answers and calls wait until it is on again
    bool online() const { return online_; }
    void delays(int shortest_ms, int longest_ms);
    void failNext(int calls) { fail_ = calls; }
    void cancelNext(int calls) { cancel_ = calls; }
    static void addCommands();   ///< the same for the test channel: delay 30 150, fail 2, cancel 1

    Backend();
    ~Backend();
    Backend(const Backend&) = delete;

private:
    using Delivery = std::function<void()>;   // made by the worker, run by the frame
    struct Call;
    struct RemoteWatch;
    class Worker;

    Caller caller() const;
    bool isConnected() const;
    template <class T, class Make>
    Request<T> call(Make make);
    template <class T, class Read>
    Request<T> ask(RemoteOrder order, Read read);
    Request<void> openRemote(const Settings& settings);
    void greet();
    void follow(std::shared_ptr<RemoteWatch> watch);
    void readAgain(const std::shared_ptr<RemoteWatch>& watch);
    void nameWatched();
    void send(Call call);
    std::function<std::future<Delivery>()> forWorker(std::function<void(Outcome, const std::string&)> end,
                                                     std::function<Delivery(Worker&)> work);
    bool isUnderWay(const Call& call) const;
    void lookLater();
    void look();
    void tellNews();
    void tellConnection();

    std::unique_ptr<Worker> worker_;   // one of these two
    std::unique_ptr<RemoteLine> remote_;
    std::vector<std::shared_ptr<RemoteWatch>> remoteWatches_;
    std::string saveName_;
    int64_t ahead_ms_ = 0;
    int64_t clockBegan_ms_ = 0;   // what the player's clock said when the game started, as of the last greeting
    std::deque<Call> calls_;      // oldest first
    bool looking_ = false;        // at the start of the next frame
    std::vector<std::weak_ptr<std::function<void(const News&)>>> connectionListeners_;
    std::function<Caller()> who_;
    bool tools_ = false;
    bool open_ = false, damaged_ = false, online_ = true;
    int fail_ = 0, cancel_ = 0;
    int shortestDelay_ms_ = 0, longestDelay_ms_ = 0;
    double lastDue_s_ = 0;   // answers of one connection never overtake each other
    Chance delay_{7}, keys_{1};
    int64_t lastKey_ms_ = 0;
    std::string lastKeyChance_;
};
extern Backend& backend;
