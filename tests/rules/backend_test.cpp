/*
 * Checks the backend's rules and its timing through the calls a game makes, starting from an empty
 * folder in each test. Requests are answered as frames pass, so answer() and frames() decide when
 * a result or a listener's news arrives. Writes are made as the player me, as a moderator after
 * another signIn(), or with a developer's rights through asTool(). stored() then reads a place as
 * a tool and gives its JSON, or null for nothing there, whatever the player may see of it.
 */
#include <thread>

#include "tests/rules/backend_bench.hpp"

#include "engine/base/files.hpp"

using Records = std::map<Path, Value>;

namespace {
struct BackendCalls : BackendBench {
    // A result that the rules accept from the player me; another who makes it one in somebody
    // else's name. It is won by 2 to 1.
    static Value result(int game, const char* who = "me") {
        return Value::Map{{"hash_id", who}, {"game_id", game}, {"score_kita", 2}, {"score_lawan", 1}, {"nama", "Dewi"}};
    }
};

struct Asker : Component {
    std::string heard;
    Routine Ask() {
        const auto record = co_await backend.read(Path("soccer_setting", 401));
        heard = record.ok() ? (*record)["HARGA_SHOOT"].text() : "failed";
    }
    Routine AskWithPatience(float limit_s) {
        const auto request = backend.read(Path("soccer_setting", 401));
        // Waits for the answer or for the limit, whichever comes first, and is false for the
        // limit. Giving up ends the waiting, not the request, which may still be carried out
        // later.
        const bool came = co_await Until([request] { return request.over(); }, limit_s);
        heard = came ? "answered" : "gave up";
    }
};
}   // namespace

TEST_F(BackendCalls, ARoutineWaitsForItsRecord) {
    ASSERT_TRUE(
        answer(asTool([] { return backend.update({{Path("soccer_setting", 401, "HARGA_SHOOT"), "1000"}}); })).ok());
    Asker& asker = world.create("asker").add<Asker>();
    asker.start(asker.Ask());
    frames(2);
    EXPECT_EQ(asker.heard, "1000");
}

TEST_F(BackendCalls, AnswersComeInOrderAndAfterTheDelayOfTheLine) {
    // Frames are 40 ms long. The first call is made at 0 ms and is due at 100, the second is made
    // at 80 and due at 180. At 80 ms neither is answered, at 120 the first one is, and at 200 both
    // are.
    backend.delays(100, 100);
    const auto first = backend.read(Path("iklan"));
    frames(2);
    const auto second = backend.read(Path("iklan"));
    frames(0);
    EXPECT_FALSE(first.over());
    frames(1);
    EXPECT_TRUE(first.over());
    EXPECT_FALSE(second.over());
    frames(2);
    EXPECT_TRUE(second.over());
}

TEST_F(BackendCalls, WithoutConnectionCallsWaitAndTimeOutsRun) {
    std::string line;
    backend.listen(somebody.get(), Path::connection(), On::Value, [&](const News& n) { line += n.value.text() + " "; });
    frames(1);
    backend.online(false);
    const auto write = backend.update({{Path("soccer_runtime", "a"), result(1001)}});
    Asker& asker = world.create("asker").add<Asker>();
    asker.start(asker.AskWithPatience(3));
    // 74 frames are 2.96 s, just short of the 3 s limit; two more make 3.04 s and pass it. The
    // write has no limit and is still waiting, so it goes through within two frames of the line's
    // return.
    frames(74);
    EXPECT_EQ(asker.heard, "");
    frames(2);
    EXPECT_EQ(asker.heard, "gave up");
    EXPECT_FALSE(write.over());
    backend.online(true);
    EXPECT_TRUE(answer(write, 2).ok());
    EXPECT_EQ(line, "true false true ");
}

TEST_F(BackendCalls, CallsCanBeMadeToFailOrBeCancelled) {
    // Each setting covers one call: the update fails, the read after it is cancelled and the third
    // call works. The failed update must have stored nothing.
    backend.failNext(1);
    backend.cancelNext(1);
    EXPECT_EQ(answer(backend.update({{Path("soccer_runtime", "a"), result(1001)}})).outcome, Outcome::Failed);
    EXPECT_EQ(answer(backend.read(Path("iklan"))).outcome, Outcome::Cancelled);
    EXPECT_TRUE(answer(backend.read(Path("iklan"))).ok());
    EXPECT_EQ(stored(Path("soccer_runtime")), "null");
}

// Each row: who writes what, and whether a player may.
TEST_F(BackendCalls, PlayersWriteOnlyWhatIsTheirs) {
    // Not waited for: calls are carried out in order, so these records stand before the first case
    // is judged.
    asTool([] {
        return backend.update({{Path("username", "taken", "hash_id"), "other"},
                               {Path("soccer_runtime", "old"), result(1001)},
                               {Path("soccer_setting", 401, "MODERASI_CHAT"), "1"}});
    });
    const Value message = Value::Map{{"hash_id", "me"}, {"pesan", "Ayo!"}};
    // The rows build on one another. The nickname free is taken by me in one row, and the next may
    // add to it for that reason; the refused changes aim at records that the tool stored above.
    const struct {
        Records changes;
        bool allowed;
        const char* why;
    } cases[] = {
        {{{Path("soccer_runtime", "new"), result(1001)}}, true, "an own result"},
        {{{Path("test_soccer_runtime", "new"), result(1001)}}, true, "the same in a development build"},
        {{{Path("soccer_runtime", "other"), result(1001, "other")}}, false, "a result in another's name"},
        {{{Path("soccer_runtime", "old"), result(1002)}}, false, "changing a result that was sent"},
        {{{Path("soccer_runtime", "old", "score_kita"), 9}}, false, "changing a part of it"},
        {{{Path("akun", "me", "nickname"), "dewi"}}, true, "the own account"},
        {{{Path("akun", "other", "nickname"), "dewi"}}, false, "another's account"},
        {{{Path("username", "free"), Value::Map{{"hash_id", "me"}}}}, true, "a free nickname"},
        {{{Path("username", "free", "email"), "d@example.org"}}, true, "adding to the own nickname"},
        {{{Path("username", "taken"), Value::Map{{"hash_id", "me"}}}}, false, "a taken nickname"},
        {{{Path("username", "gift"), Value::Map{{"hash_id", "other"}}}}, false, "a nickname for somebody else"},
        {{{Path("soccer_klasemen", 1001, "x", "nilai"), 99}}, false, "standings"},
        {{{Path("soccer_chat_v2_temp", "c1", "m"), message}}, true, "a message for release"},
        {{{Path("soccer_chat_v2", "c1", "m2"), message}}, false, "a message past the moderation"},
        {{{Path("nobody_knows", "x"), Value::Map{{"a", 1}}}}, false, "a table without a rule"},
        {{{Path("akun", "me", "x"), 1}, {Path("soccer_setting", 401, "y"), 1}}, false, "one bad path among two"},
        {{{Path("akun", "me"), Value::Map{{"x", 1}}}, {Path("akun", "me", "x"), 2}}, false, "a place and one below it"},
    };
    for (const auto& c : cases) EXPECT_EQ(answer(backend.update(c.changes)).ok(), c.allowed) << c.why;
    EXPECT_EQ(stored(Path("akun", "me", "x")), "null") << "a refused update leaves nothing behind";
    EXPECT_FALSE(answer(backend.read(Path("soccer_runtime"))).ok());
    EXPECT_TRUE(answer(backend.read(Path("soccer_klasemen", 1001))).ok());
}

TEST_F(BackendCalls, ListenersHearWhatChangesUntilTheyAreSwitchedOff) {
    std::string heard;
    const auto tell = [&](const char* what) {
        return [&heard, what](const News& n) { heard += text(what, n.key, "=", n.value["pesan"].text(), " "); };
    };
    const auto write = [&](const char* key, const Value& value) {
        answer(asTool([&] { return backend.update({{Path("iklan", key), value}}); }));
    };
    const auto advert = [](const char* message) { return Value::Map{{"pesan", message}}; };
    write("a", advert("one"));
    // The advert a is already there, and On::Added reports it all the same, so a listener needs no
    // separate read for the start. A removal comes with the last value, here two.
    backend.listen(somebody.get(), Path("iklan"), On::Added, tell("+"));
    backend.listen(somebody.get(), Path("iklan"), On::Changed, tell("~"));
    backend.listen(somebody.get(), Path("iklan"), On::Removed, tell("-"));
    frames(2);
    write("b", advert("two"));
    write("a", advert("three"));
    write("b", {});
    EXPECT_EQ(heard, "+a=one +b=two ~a=three -b=two ");
    // Listening ends with the component given as owner; c is written after that and must not be
    // heard.
    destroy(somebody);
    write("c", advert("four"));
    frames(2);
    EXPECT_EQ(heard, "+a=one +b=two ~a=three -b=two ");
}

// With a player before the screen nothing waits for the worker: boards and news come when they are ready.
TEST_F(BackendCalls, WhatAnotherGameWritesOnTheSameFileIsHeard) {
    // In this mode a frame does not wait for the worker, so counting frames proves nothing.
    // playUntil() therefore goes by real time, with a short sleep between frames and an end after
    // 60 s.
    world.headless = false;
    std::string heard;
    backend.listen(somebody.get(), Path("soccer_daily_terbaru"), On::Changed, [&](const News& n) { heard += n.key; });
    backend.listen(somebody.get(), Path("iklan"), On::Added, [&](const News& n) { heard += n.key; });
    const auto playUntil = [&](std::string_view wanted) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);   // the disk may be slow
        while (heard.find(wanted) == heard.npos && std::chrono::steady_clock::now() < end) {
            world.frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return heard;
    };
    backend.listen(somebody.get(), Path("soccer_daily_terbaru"), On::Added, [&](const News&) { heard += "board "; });
    backend.update({{Path("soccer_runtime", backend.newKey()), result(1001)}});
    ASSERT_TRUE(
        playUntil("board").starts_with("board"));   // else both results could make it at once, and change nothing
    backend.update({{Path("soccer_runtime", backend.newKey()), result(1001)}});
    {
        // A second connection to the same file stands for another game. The backend under test did
        // not make this write itself, so it has to notice the change in the file. Others see the
        // advert after commit().
        const auto other = openSqliteTree(folder / "backend.db");
        Transaction writing(*other, TreeDriver::Access::Write, 0);
        other->put(Path("iklan", "advert"), Value::Map{{"pesan", "from afar"}});
        writing.commit();
    }
    EXPECT_NE(playUntil("advert").find("advert"), heard.npos);
    EXPECT_NE(playUntil("1001").find("1001"), heard.npos) << "the board of the second result";
    world.headless = true;
}

TEST_F(BackendCalls, TheLatestResultsStandOnTheirBoard) {
    // Keeps three rows of the five results. A win of 2 to 1 counts 3 in nilai, and the 19
    // characters are the length of a date with time such as 2026-01-05 10:00:00.
    answer(asTool([] { return backend.update({{Path("soccer_setting", 401, "NUM_MATCH"), "3"}}); }));
    for (int i = 0; i < 5; ++i) answer(backend.update({{Path("soccer_runtime", backend.newKey()), result(1001)}}));
    const auto rows = answer(backend.list(Path("soccer_daily_terbaru", 1001)));
    ASSERT_EQ(rows->size(), 3u);
    EXPECT_EQ(rows->back().value["nilai"].whole(), 3);
    EXPECT_EQ(rows->back().value["last_update_str"].text().size(), 19u);
    EXPECT_LT(rows->front().key, rows->back().key);

    // Started over, the job finds the same rows again.
    const std::string before = stored(Path("soccer_daily_terbaru"));
    // With the board gone, the START makes the job build it again from the stored results. The
    // same JSON shows that the rows depend on nothing but those, keys and times included.
    answer(asTool([] { return backend.update({{Path("soccer_daily_terbaru", 1001), {}}}); }));
    answer(asTool([] {
        return backend.update(
            {{Path("soccer_trigger", "soccer_scheduler_terbaru"), Value::Map{{"status", "START"}, {"max", 20}}}});
    }));
    EXPECT_EQ(stored(Path("soccer_daily_terbaru")), before);
    EXPECT_EQ(stored(Path("soccer_trigger", "soccer_scheduler_terbaru", "status")), "\"DONE\"");
}

TEST_F(BackendCalls, MessagesWaitForAModeratorOnceThereIsOne) {
    const auto say = [](const char* key, const char* words, const char* who = "me") {
        return answer(backend.update(
            {{Path("soccer_chat_v2_temp", "c1", key), Value::Map{{"hash_id", who}, {"pesan", words}, {"status", 1}}}}));
    };
    const auto decide = [](const char* place, Value value) {
        return answer(backend.update({{*Path::fromText(text("soccer_chat_temp/", place)), std::move(value)}})).ok();
    };
    const auto channel = [](const char* key) { return stored(Path("soccer_chat_v2", "c1", key, "pesan")); };
    // No moderator exists yet, so the message goes straight from soccer_chat_v2_temp to its
    // channel and leaves nothing behind in the first table.
    say("a", "Ayo!");
    EXPECT_EQ(channel("a"), "\"Ayo!\"") << "nobody reads messages first: they must not wait for ever";
    EXPECT_EQ(stored(Path("soccer_chat_v2_temp")), "null");

    // From the first moderator on, messages wait in soccer_chat_temp under their own key. The
    // sender may read a message there by its key, but may not list the table.
    asTool([] { return backend.update({{Path("moderator", "mia"), 1}}); });
    for (const char* key : {"b", "c", "d"}) say(key, "Gol!");
    EXPECT_EQ(channel("b"), "null");
    EXPECT_EQ(answer(backend.read(Path("soccer_chat_temp", "b", "pesan")))->text(), "Gol!") << "its sender sees it";
    EXPECT_FALSE(answer(backend.list(Path("soccer_chat_temp"))).ok());
    // The sender can neither release, reword, replace nor, in the line after, remove a message
    // that waits.
    for (const char* place : {"b/status", "b/pesan", "b"}) EXPECT_FALSE(decide(place, 1)) << place;
    EXPECT_FALSE(decide("b", {}));

    backend.signIn([] { return Caller{.id = "mia"}; });
    EXPECT_EQ(answer(backend.list(Path("soccer_chat_temp")))->size(), 3u);
    EXPECT_FALSE(decide("b/hash_id", "mia")) << "not even a moderator speaks for others";
    EXPECT_FALSE(decide("e", Value::Map{{"hash_id", "me"}, {"pesan", "x"}, {"channel", "c1"}, {"status", 1}}));
    // Rewording and releasing are separate steps. The message came with status 1 from its sender,
    // so it must take a moderator's own write of the status to let it through.
    EXPECT_TRUE(decide("b/pesan", "Goal!"));
    EXPECT_EQ(channel("b"), "null") << "the sender's own status lets nothing through";
    EXPECT_TRUE(decide("b/status", 1));
    // Removing a waiting message turns it down. A later decision about c finds no record and is
    // refused; otherwise it would create one that holds a status alone.
    EXPECT_TRUE(decide("c", {}));
    EXPECT_FALSE(decide("c/status", 1)) << "another moderator was quicker";
    EXPECT_EQ(channel("b"), "\"Goal!\"");
    EXPECT_EQ(channel("c"), "null");
    say("m", "Calm down!", "mia");
    EXPECT_EQ(channel("m"), "\"Calm down!\"") << "nobody reads a moderator's own message first";

    // Switching moderation off counts for messages sent from now on: e passes at once, while d,
    // which was already waiting, stays unreleased.
    asTool([] { return backend.update({{Path("soccer_setting", 401, "MODERASI_CHAT"), "0"}}); });
    backend.signIn([] { return Caller{.id = "me"}; });
    say("e", "Bravo!");
    EXPECT_NE(channel("e"), "null");
    EXPECT_EQ(channel("d"), "null");
}

TEST_F(BackendCalls, NobodySpeaksInAnothersPlaceOrName) {
    const auto says = [](const char* who) { return Value::Map{{"hash_id", who}, {"pesan", who}}; };
    asTool([&] { return backend.update({{Path("soccer_chat_v2", "c1", "a"), says("dewi")}}); });
    // The key a is already taken in the channel by dewi. Releasing a message under the same key
    // would replace hers, so the one there has to stay.
    answer(backend.update({{Path("soccer_chat_v2_temp", "c1", "a"), says("me")}}));
    EXPECT_EQ(stored(Path("soccer_chat_v2", "c1", "a", "pesan")), "\"dewi\"") << "its key can be read by all";
    // Written in pieces, the record that says whose it is lies above the message.
    answer(backend.update({{Path("soccer_chat_v2_temp", "x", "c1", "hash_id"), "me"},
                           {Path("soccer_chat_v2_temp", "x", "c1", "b"), says("dewi")}}));
    EXPECT_EQ(stored(Path("soccer_chat_v2", "c1", "b")), "null");
}

TEST_F(BackendCalls, AMessageIsNoPlaceToStoreMuch) {
    // One message nests a map where the text belongs, the other has 51 fields. Both must be
    // refused as a whole, before anything reaches the channel.
    Value::Map deep{{"hash_id", "me"}, {"pesan", Value::Map{{"a", 1}}}}, wide{{"hash_id", "me"}};
    for (int field = 0; field < 50; ++field) wide[text("field", field)] = field;
    for (const Value::Map& message : {deep, wide}) {
        EXPECT_FALSE(answer(backend.update({{Path("soccer_chat_v2_temp", "c1", "a"), message}})).ok());
        EXPECT_EQ(stored(Path("soccer_chat_v2", "c1", "a")), "null");
    }
}

TEST_F(BackendCalls, ANicknameComesBackToWhoKnowsTheInstallId) {
    answer(backend.update({{Path("username", "dewi", "hash_id"), "me"}}));
    asTool([] {
        return backend.update({{Path("username", "rudi", "hash_id"), "quarrix_ab12345"},
                               {Path("akun", "quarrix_ab12345", "asal"), "Medan"}});
    });
    const Path rudi("username", "rudi");
    const auto takeBack = [&](const char* typedId) { return answer(backend.takeBack(rudi, typedId))->json(); };
    const std::string account = R"({"asal":"Medan","hash_id":"quarrix_ab12345"})";
    // What is typed is compared with the end of the install id quarrix_ab12345. 2345 fits but is
    // too short, while 12345 is enough and brings the account back together with its hash_id.
    EXPECT_EQ(takeBack("2345"), "null") << "four characters are too few";
    EXPECT_EQ(takeBack("12345"), account);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(takeBack("00000"), "null");
    EXPECT_FALSE(answer(backend.takeBack(rudi, "12345")).ok()) << "after five wrong tries it has to wait";
    // An hour later the right ending works again; nothing but the clock has changed since the
    // refusal.
    Clock::startAt(Clock::millis() + 3600 * 1000, 0);
    EXPECT_EQ(takeBack("12345"), account);
}

TEST_F(BackendCalls, SeedsFillWhatIsMissingAndContentThatIsOlder) {
    // Three ways to seed. The plain one leaves a place alone once it has been filled, even if
    // parts were removed. Seed::Newer replaces a record when its own v is higher than the stored
    // one. Seed::Untouched replaces a value as long as nobody has changed it since it was seeded.
    seeds = {{Path("soccer_setting", 401), Value::Map{{"A", "1"}, {"B", "2"}}},
             {Path("soccer_bundle_match", 1001), Value::Map{{"v", "3"}, {"nama", "Liga"}}, Seed::Newer},
             {Path("soccer_bundle_paket", 401, "ID"), "1001;1002", Seed::Untouched}};
    open();
    answer(asTool([] {
        return backend.update({{Path("soccer_setting", 401, "A"), {}},
                               {Path("soccer_setting", 401, "B"), "9"},
                               {Path("soccer_bundle_match", 1001, "nama"), "Edited"}});
    }));
    open();
    EXPECT_EQ(stored(Path("soccer_setting")), R"({"401":{"B":"9"}})") << "what somebody has set or removed stays so";
    EXPECT_EQ(stored(Path("soccer_bundle_match", 1001, "nama")), "\"Edited\"");
    // With v still at 3 the edited name has survived; at 4 the whole record is written anew and
    // the name is Liga again. The list has not been edited, so it follows its seed too.
    seeds[1].value.makeMap()["v"] = "4";
    seeds[2].value = "1001";
    open();
    EXPECT_EQ(stored(Path("soccer_bundle_match", 1001, "nama")), "\"Liga\"");
    EXPECT_EQ(stored(Path("soccer_bundle_paket", 401, "ID")), "\"1001\"");
    // Now the list differs from what was seeded, so the next open() must leave it, although the
    // seed still says 1001.
    answer(asTool([] { return backend.update({{Path("soccer_bundle_paket", 401, "ID"), "1001;1005"}}); }));
    open();
    EXPECT_EQ(stored(Path("soccer_bundle_paket", 401, "ID")), "\"1001;1005\"") << "a list published since";
}

TEST_F(BackendCalls, ADamagedFileIsSetAsideAndThePlayerCanBeTold) {
    answer(backend.update({{Path("akun", "me", "nickname"), "dewi"}}));
    backend.close();
    {
        // Opened with r+, the file keeps its length and loses its first bytes, where SQLite has
        // its header. It can then no longer be read as a database, and a new one has to take its
        // place.
        FILE* file = fopen((folder / "backend.db").c_str(), "r+");
        fputs("no database any more", file);
        fclose(file);
    }
    open();
    EXPECT_TRUE(backend.wasDamaged());
    EXPECT_TRUE(std::filesystem::exists(folder / "backend.db.damaged"));
    EXPECT_TRUE(answer(backend.update({{Path("akun", "me", "nickname"), "dewi"}})).ok());
}

TEST_F(BackendCalls, OneUnreadableRecordGoesAndAllOthersStay) {
    answer(backend.update({{Path("soccer_runtime", "a"), result(1001)}}));
    answer(backend.update({{Path("akun", "me", "nickname"), "dewi"}}));
    backend.close();
    std::string bytes = requireFile(folder / "backend.db");
    // Turns the stored "dewi" into ""ewi", which is no valid JSON, while the database around it
    // stays whole. The name in the result is written Dewi, with a capital, so find() does not hit
    // that record. The backend is closed first, so that the file can be changed underneath it.
    bytes[bytes.find("dewi")] = '"';
    ASSERT_TRUE(writeFile(folder / "backend.db", bytes));
    open();
    EXPECT_FALSE(backend.wasDamaged()) << "nothing to tell the player";
    EXPECT_EQ(stored(Path("akun")), "null");
    EXPECT_NE(stored(Path("soccer_runtime", "a")), "null");
}

TEST_F(BackendCalls, KeysGrowAlsoWithinAMillisecondAndWhenTheClockGoesBack) {
    std::string last;
    for (int i = 0; i < 2000; ++i) {
        // The clock jumps back by 50 s halfway, and it moves by one frame per hundred keys, so a
        // hundred keys at a time share a millisecond. The order must therefore not come from the
        // time alone. As text, each key has to be greater than the one before, because rows are
        // sorted by key.
        if (i == 1000) Clock::startAt(Clock::millis() - 50000, 0);
        if (i % 100 == 0) frames(1);
        const std::string key = backend.newKey();
        ASSERT_EQ(key.size(), 20u);
        ASSERT_LT(last, key) << i;
        last = key;
    }
}
