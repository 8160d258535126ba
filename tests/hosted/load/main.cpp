// Many players at once, for measuring a service. `measure` beside this file starts services for it and counts what has
// reached the boards.
//
//     shared-load --address https://localhost:8443 --players 2000 --seconds 3600     they play, chat and look at boards
//     shared-load --address ... --players 64 --reads                                 each reads boards without a pause
//     shared-load --address ... --players 200 --results 200                          so many results a second
//
// It tells how long answers took, twelve times on the way and then for the whole time.
#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "backend/server/value.hpp"
#include "engine/base/chance.hpp"
#include "engine/base/log.hpp"

// A steady clock, so that setting the system's time does not spoil a measurement. key() writes its
// time into the keys and hear() subtracts it again, so both must use the same clock.
static double now_s() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// What the command line asks for. The results are those of all players together in a second; 0
// leaves the players to their ordinary mix.
struct Load {
    std::string address = "http://127.0.0.1:8055";
    int players = 100, threads = 4;
    double seconds = 60, results = 0;
    bool reads = false;
};

/// How long the answers to one kind of call took.
struct Times {
    // One entry for each good answer, in the order they came. tellPart() relies on that order,
    // since told is an index into it.
    std::vector<float> all_ms;
    int failed = 0;
    size_t told = 0;   // of them, in earlier lines
};
constexpr int kParts = 12;   // of the whole time, each with a line of its own
// Filled by all playing threads and read by main's; timesLock guards it until the threads have
// been joined.
static std::map<std::string, Times> times;
static std::mutex timesLock;

/// One player with his own connection.
class SimulatedPlayer {
public:
    // The number seeds the chances, so a player draws the same sequence in each run. In ordinary
    // play every twentieth follows a chat: 100 of 2000.
    SimulatedPlayer(const Load& load, int number)
        : load_(load),
          chance_(uint64_t(number) + 1),
          id_(text("load", number)),
          followsChat_(number % 20 == 0 && !load.reads && load.results == 0) {
        // The number filled up with x to 64 characters: players differ, and each keeps his secret
        // from run to run.
        const std::string secret = text(number, std::string(64, 'x')).substr(0, 64);
        headers_ = curl_slist_append(headers_, text("Authorization: Bearer ", secret).c_str());
        headers_ = curl_slist_append(headers_, text("Quarrix-Player: ", id_).c_str());
        // Takes out the header with which curl would ask leave before sending a larger body, as
        // that wait would be measured too.
        headers_ = curl_slist_append(headers_, "Expect:");
        // Spreads the first calls so that the players do not all begin at once. With 2000 players
        // and 200 results a second, each has a turn every 10 seconds, and the first turns fall
        // anywhere within those 10.
        due_s = now_s() + chance_.real(0, load.results > 0 ? float(load.players / load.results) : load.reads ? 1 : 30);
        // Due once in 360 seconds at most, so 2000 players write about five results a second, and
        // a short run sees only some of them write.
        nextResult_s_ = now_s() + chance_.real(0, 360);
        nextChat_s_ = now_s() + chance_.real(0, 600);
    }
    ~SimulatedPlayer() {
        // The handle goes first, as it still points to the headers.
        curl_easy_cleanup(curl);
        curl_slist_free_all(headers_);
    }
    SimulatedPlayer(const SimulatedPlayer&) = delete;

    // Prepares the next call and hands out the handle for curl_multi. curl does not copy the body,
    // and it writes into reply_, so both are members and must stay untouched until end().
    CURL* begin() {
        // Comes before the address is set, because question() decides isNews_ and with it the
        // path.
        body_ = question();
        reply_.clear();
        began_s_ = now_s();
        // curl_easy_setopt takes its value as a variable argument without converting it, hence the
        // explicit long in the numbers below.
        const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
        set(CURLOPT_URL, (load_.address + (isNews_ ? "/news" : "/calls")).c_str());
        set(CURLOPT_HTTPHEADER, headers_);
        set(CURLOPT_POSTFIELDSIZE, long(body_.size()));
        set(CURLOPT_POSTFIELDS, body_.c_str());
        set(CURLOPT_SSL_VERIFYPEER, 0L);   // the measured server signs for itself
        set(CURLOPT_SSL_VERIFYHOST, 0L);
        set(CURLOPT_TIMEOUT, 30L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_MAXAGE_CONN, 60L);   // as in the game; else some calls try five closed ones and give up
        set(CURLOPT_PRIVATE, this);
        set(CURLOPT_WRITEDATA, &reply_);
        set(
            CURLOPT_WRITEFUNCTION, +[](char* data, size_t, size_t bytes, void* to) -> size_t {
                static_cast<std::string*>(to)->append(data, bytes);
                // Any other number would make curl break off the transfer.
                return bytes;
            });
        return curl;
    }
    // Books the finished call and sets when the next one is due. An answer counts as good only if
    // it came whole, with status 200 and without the word "problem" in it.
    void end(CURLcode result) {
        const bool whole = result == CURLE_OK;
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        const bool ok = whole && status == 200 && reply_.find("problem") == reply_.npos;
        const double end_s = now_s();
        // Held during hear() as well, which may add to times itself.
        std::lock_guard guard(timesLock);
        if (ok && (isNews_ || followsChat_)) hear();
        Times& of = times[kind_];
        // Entered as 0, so that the count is right while the wait for something to happen does not
        // pass for slowness.
        if (ok && kind_ == "wait for news") of.all_ms.push_back(0);   // they come when there are some
        else if (ok) of.all_ms.push_back(float((end_s - began_s_) * 1000));
        else if (++of.failed < 40)
            std::printf("%s: %ld %s after %.1f s %s\n", kind_.c_str(), status, curl_easy_strerror(result),
                        end_s - began_s_, reply_.substr(0, 200).c_str());
        // With --results the time runs from the beginning of the call, so a slow answer does not
        // lower the rate until it takes longer than the whole turn. A follower asks again at once,
        // but after a failure he rests 5 to 30 seconds like the others.
        due_s = load_.reads          ? end_s
                : load_.results > 0  ? began_s_ + load_.players / load_.results
                : followsChat_ && ok ? end_s
                                     : end_s + chance_.real(5, 30);
    }

    CURL* curl = curl_easy_init();
    double due_s;

private:
    // Decides what the player does next, the most pressing first: a result, a chat message, the
    // followed chat, then one of five equally likely reads. It leaves kind_ and isNews_ set for
    // begin() and end().
    std::string question() {
        constexpr int kGames[] = {1001, 1004}, kTeams[] = {0, 1, 2, 3, 4, 5, 7, 10, 11, 12, 13, 15, 18, 20, 21};
        const int game = kGames[chance_.whole(0, 1)], team = kTeams[chance_.whole(0, std::ssize(kTeams) - 1)];
        isNews_ = false;
        if (load_.results > 0 || (!load_.reads && now_s() > nextResult_s_)) {
            nextResult_s_ = now_s() + 360;
            return asked(
                "write result",
                {{"do", "update"},
                 {"put",
                  Value::Map{{"0", Value::Map{{"at", "soccer_runtime/" + key()}, {"is", result(game, team)}}}}}});
        }
        if (!load_.reads && now_s() > nextChat_s_) {
            nextChat_s_ = now_s() + 600;
            return asked(
                "write chat",
                {{"do", "update"},
                 {"put", Value::Map{{"0", Value::Map{{"at", text("soccer_chat_v2_temp/", game, "/", key())},
                                                     {"is", Value::Map{{"hash_id", id_},
                                                                       {"pesan", "Ayo, serang terus!"},
                                                                       {"nama", id_},
                                                                       {"asal", "Solo"},
                                                                       {"last_update", int64_t(now_s() * 1000)}}}}}}}});
        }
        if (followsChat_) return followedChat();
        const time_t seconds = time(nullptr);
        tm day{};
        gmtime_r(&seconds, &day);
        const std::string year = text("/yearly/", 1900 + day.tm_year);
        // Two of the five cases share the name "read board", so boards get two fifths of these
        // reads.
        switch (chance_.whole(0, 4)) {
        case 0:
            return asked(
                "read board",
                {{"do", "list"}, {"at", text("soccer_klasemen/", game, year)}, {"by", "urutan"}, {"first", 20}});
        case 1:
            return asked("read board", {{"do", "list"},
                                        {"at", text("soccer_kontribusi_terbaik/", game, "/", team, year)},
                                        {"by", "urutan"},
                                        {"first", 20}});
        case 2: return asked("read latest", {{"do", "list"}, {"at", text("soccer_daily_terbaru/", game)}, {"last", 5}});
        case 3: return askedNews("read news", "soccer_setting", false);
        default:
            return asked("read chat",
                         {{"do", "list"}, {"at", text("soccer_chat_v2/", game)}, {"by", "last_update"}, {"last", 70}});
        }
    }
    /// Every twentieth has a chat open: he waits for news and then reads what has been said.
    std::string followedChat() {
        const std::string chat = "soccer_chat_v2/1001";
        // hear() sets hasNews_ when a wait has brought changes and clears it after the chat was
        // read, so the two questions alternate. A wait that ends without changes is followed by
        // another.
        if (!hasNews_) return askedNews("wait for news", chat, true);
        return asked("read chat", {{"do", "list"}, {"at", chat}, {"by", "last_update"}, {"last", 70}});
    }
    /// How old the newest message was when he saw it.
    void hear() {
        // A reply that is no JSON becomes an empty value, and the lookups below then work on that.
        const Value answer = Value::fromJson(reply_).value_or(Value());
        if (isNews_) {
            // Goes back as "after" with the next question, so that it asks only for what is newer.
            heard_ = answer["now"].whole();
            hasNews_ = !answer["changed"].map().empty();
            return;
        }
        // The flag is cleared only by a read of the chat; a result or message written in between
        // leaves it standing.
        if (kind_ != "read chat" || !std::exchange(hasNews_, false)) return;
        int64_t newest_us = 0;
        // The keys begin with microseconds, as key() makes them, and strtoll stops at the dash:
        // "5000000-load7" gives 5,000,000.
        for (const auto& [number, row] : answer["0"]["rows"].map())
            newest_us = std::max(newest_us, int64_t(std::strtoll(row["key"].text().c_str(), nullptr, 10)));
        // Only a message newer than all he has seen is measured, so reading the same one again
        // adds nothing. The inner max keeps newest_us_ from going back. The caller holds
        // timesLock.
        if (newest_us > std::exchange(newest_us_, std::max(newest_us, newest_us_)))
            times["message seen"].all_ms.push_back(float(now_s() * 1e3 - double(newest_us) / 1e3));
    }
    std::string askedNews(const char* kind, const std::string& place, bool waits) {
        kind_ = kind;
        isNews_ = true;
        Value::Map question{{"places", Value::Map{{"0", place}}}, {"wait", int(waits)}};
        // Left out of the first question, when he has heard nothing yet.
        if (heard_ > 0) question["after"] = heard_;
        return Value(std::move(question)).json();
    }
    // Wraps a single call under the number "0", which is where hear() looks for its rows.
    std::string asked(const char* kind, Value::Map call) {
        kind_ = kind;
        return Value(Value::Map{{"calls", Value::Map{{"0", std::move(call)}}}}).json();
    }
    // The id keeps apart what two players write in the same microsecond.
    std::string key() { return text(int64_t(now_s() * 1e6), "-", id_); }
    // The other team is never his own: 5 meets 6, 18 meets 1 and 21 meets 4.
    Value::Map result(int game, int team) {
        const int goals = chance_.whole(0, 5);
        return {
            {"firebase_key", "k"},
            {"hash_id", id_},
            {"game_id", game},
            {"tipe", 0},
            {"jagoan", team},
            {"avatar", 0},
            {"avatar_img", "avatar_kopi.jpg"},
            {"use_avatar", 1},
            {"token_fcm", ""},
            {"nama", id_},
            {"asal", "Solo"},
            {"score_kita", goals},
            {"score_lawan", chance_.whole(0, 5)},
            {"tim_kita", team},
            {"tim_lawan", team % 18 + 1},
            {"level", 3},
            {"level_max", 17},
            {"score", goals},
            {"score_challenge", goals},
            {"super_poin", 0},
            {"rank", 3}};
    }

    // Only a reference: main's Load outlives the players, because main joins the threads before it
    // returns.
    const Load& load_;
    Chance chance_;
    std::string id_, kind_, body_, reply_;
    curl_slist* headers_ = nullptr;
    double began_s_ = 0, nextResult_s_ = 0, nextChat_s_ = 0;
    const bool followsChat_;
    bool isNews_ = false, hasNews_ = false;
    int64_t heard_ = 0, newest_us_ = 0;
};

/// Some of the players, on one thread.
static void play(const Load& load, int first, int count, double end_s) {
    CURLM* multi = curl_multi_init();
    // Room for a kept connection for each player, so that curl does not close some to make space
    // for others.
    curl_multi_setopt(multi, CURLMOPT_MAXCONNECTS, long(count) + 10);
    // Held by pointer because curl keeps the address of the player and of his reply_, which must
    // not move.
    std::vector<std::unique_ptr<SimulatedPlayer>> players;
    // Who rests, ordered by when he is due; a multimap, since two may be due at the same time.
    // Whoever has a call under way is not in it.
    std::multimap<double, SimulatedPlayer*> resting;
    for (int i = 0; i < count; ++i) {
        players.push_back(std::make_unique<SimulatedPlayer>(load, first + i));
        resting.emplace(players.back()->due_s, players.back().get());
    }
    // After end_s nobody begins a call, but those under way are still brought to their end and
    // counted.
    for (int running = 0, left = 0; now_s() < end_s || running;) {
        while (!resting.empty() && resting.begin()->first <= now_s() && now_s() < end_s) {
            curl_multi_add_handle(multi, resting.begin()->second->begin());
            resting.erase(resting.begin());
        }
        curl_multi_perform(multi, &running);
        while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            SimulatedPlayer* player = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &player);
            // Copied out first, as the message is no longer valid once its handle has been
            // removed.
            const CURLcode result = message->data.result;
            curl_multi_remove_handle(multi, player->curl);
            player->end(result);
            resting.emplace(player->due_s, player);
        }
        // Sleeps until the next player is due, at most 0.1 seconds; an arriving answer ends the
        // poll earlier.
        const double rest_s = resting.empty() ? 0.1 : std::clamp(resting.begin()->first - now_s(), 0.0, 0.1);
        curl_multi_poll(multi, nullptr, 0, int(rest_s * 1000), nullptr);
    }
    // The players' handles are cleaned up before the multi handle they were used with.
    players.clear();
    curl_multi_cleanup(multi);
}

/// The time within which such a part of the answers came.
static double within(std::vector<float> times_ms, double part) {
    if (times_ms.empty()) return 0;
    const auto at = times_ms.begin() + std::ptrdiff_t(double(times_ms.size() - 1) * part);
    std::ranges::nth_element(times_ms, at);
    return *at;
}

/// A line for the time since the last one, with how busy the machine is: its load counts for each answer.
static void tellPart() {
    // The times cover only what is new since the last line, while the failures are all since the
    // start.
    std::vector<float> reads, writes;
    int failed = 0;
    {
        std::lock_guard guard(timesLock);
        for (auto& [kind, of] : times) {
            // "wait for news" and "message seen" belong to neither group and appear only in the
            // final table.
            auto* all = kind.starts_with("read") ? &reads : kind.starts_with("write") ? &writes : nullptr;
            if (all) all->insert(all->end(), of.all_ms.begin() + std::ptrdiff_t(of.told), of.all_ms.end());
            of.told = of.all_ms.size();
            failed += of.failed;
        }
    }
    double machine = 0;
    getloadavg(&machine, 1);
    const time_t now = time(nullptr);
    char clock[16];
    std::strftime(clock, sizeof clock, "%H:%M:%S", std::localtime(&now));
    std::printf(
        "%s  machine's load %4.1f  reads: median %5.1f, 99 %% %6.1f ms  writes: %5.1f, %6.1f ms  failed %d\n", clock,
        machine, within(reads, 0.5), within(reads, 0.99), within(writes, 0.5), within(writes, 0.99), failed);
    std::fflush(stdout);
}

int main(int count, char** words) {
    Load load;
    for (int i = 1; i < count; ++i) {
        const std::string option = words[i];
        // Stands before the check for a last word, being the only option without a value.
        if (option == "--reads") load.reads = true;
        else if (i + 1 == count) return std::puts("see the head of tests/hosted/load/main.cpp"), 2;
        else if (option == "--address") load.address = words[++i];
        else if (option == "--players") load.players = std::atoi(words[++i]);
        else if (option == "--threads") load.threads = std::atoi(words[++i]);
        else if (option == "--seconds") load.seconds = std::atof(words[++i]);
        else if (option == "--results") load.results = std::atof(words[++i]);
        else return std::puts("see the head of tests/hosted/load/main.cpp"), 2;
    }
    // Done before there are other threads, since curl's global setup is not safe beside them in
    // every build.
    curl_global_init(CURL_GLOBAL_ALL);
    std::vector<std::thread> threads;
    const double end_s = now_s() + load.seconds;
    for (int i = 0; i < load.threads; ++i) {
        // Leaves no gap and no overlap when the division has a remainder: 10 players on 4 threads
        // begin at 0, 2, 5 and 7.
        const int first = load.players * i / load.threads, next = load.players * (i + 1) / load.threads;
        threads.emplace_back([&load, first, next, end_s] { play(load, first, next - first, end_s); });
    }
    for (int part = 1; part <= kParts; ++part) {
        // Reckoned back from the end, so that delays do not add up: in a run of 60 seconds the
        // first part ends 55 seconds before end_s.
        std::this_thread::sleep_for(
            std::chrono::duration<double>(end_s - now_s() - load.seconds * (kParts - part) / kParts));
        tellPart();
    }
    // May take a while beyond the end, as a call can last up to its timeout of 30 seconds.
    // Afterwards times needs no lock.
    for (auto& thread : threads) thread.join();
    std::printf("%-14s %9s %9s %10s %10s %8s %8s\n", "", "a second", "median", "99 %", "slowest", "count", "failed");
    for (auto& [kind, of] : times)
        std::printf(
            "%-14s %9.1f %6.1f ms %7.1f ms %7.0f ms %8zu %8d\n", kind.c_str(), double(of.all_ms.size()) / load.seconds,
            within(of.all_ms, 0.5), within(of.all_ms, 0.99), within(of.all_ms, 1), of.all_ms.size(), of.failed);
}
