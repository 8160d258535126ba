/*
 * Drives whole services over a PostgreSQL test database and checks what callers are answered, what
 * is stored and what is refused. Most questions go as JSON to Service::answer under /calls;
 * pictures go under /files, and waiting readers use Service::news. Behind the service's back, a
 * Server with tool set, a Players object or plain SQL over Postgres prepares rows, empties the
 * counts in pace, or looks at the outcome. Accepted writes may reach their final place later
 * through jobs, so several tests poll with a limit. Limits are checked as ranges, because a new
 * minute or day may begin while a test runs.
 */
#include "backend/service/service.hpp"

#include <gtest/gtest.h>
#include <unistd.h>

#include <future>

#include "backend/server/server.hpp"
#include "backend/service/postgres_tree.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "tests/hosted/TestDatabase.hpp"

namespace {
// Long runs of one letter are easy to find in the log afterwards. Tests that build a secret as id
// + kAnnasSecret are covered too, since the search for the run also finds it inside the longer
// text.
const std::string kAnnasSecret(64, 'a'), kOthersSecret(64, 'b');

// The order of the members matters: service is built from database.place(), so database has to
// stand before it, and being destroyed in reverse order the service is gone before its database.
struct HostedService : testing::Test {
    TestDatabase database;
    std::unique_ptr<Service> service = std::make_unique<Service>(Service::Settings{database.place(), ""});
    std::string log;

    // Runs after the members are built, so the service already exists when the content is written.
    void SetUp() override {
        logTo([this](std::string_view line) { log += text(line, "\n"); });
        // The competitions and teams that the tests may name: match 1001, setting 401 and the
        // teams 0, 1 and 2. A result that names team 77 or game 1999 is refused because no such
        // row is here.
        std::map<Path, Value> content{
            {Path("soccer_bundle_match", 1001, "v"), 1}, {Path("soccer_setting", 401, "v"), 1}};
        for (int team = 0; team < 3; ++team) content[Path("soccer_bundle_team", team, "v")] = 1;
        // Written by a Server with tool set and not through the service, so none of this counts
        // against a player of the test.
        Server(openPostgresTree(database.place())).update({.tool = true}, content, 0);
    }
    void TearDown() override {
        // The hook holds this fixture's address, and log is destroyed before service. Without
        // unhooking here, a line logged while the service shuts down would be appended to a dead
        // string.
        logTo(nullptr);
        // Checked after each test of the fixture: whatever was asked or refused, neither secret
        // may have been written to the log.
        for (const std::string& secret : {kAnnasSecret, kOthersSecret}) EXPECT_EQ(log.find(secret), log.npos);
    }

    /// The answer to one call.
    Value call(const Signature& who, Value::Map what) {
        // The call is sent under the key "0" and its answer comes back under the same key. A
        // refused call still has status 200 and carries a "problem"; tests that expect a status
        // such as 403 or 429 for the whole question must therefore use service->answer themselves.
        const WebReply reply =
            service->answer({"POST", "/calls", who, Value(Value::Map{{"calls", Value::Map{{"0", what}}}}).json()});
        EXPECT_EQ(reply.status, 200) << reply.body;
        // A body that is no JSON becomes an empty Value, so the test goes on and fails at its own
        // comparison instead of crashing here.
        return Value::fromJson(reply.body).value_or(Value())["0"];
    }
    // Returns the problem's text, so "" means accepted and anything else refused. An empty value,
    // written {}, takes away what lies at the place.
    std::string put(const Signature& who, const char* place, Value value) {
        return call(who,
                    {{"do", "update"}, {"put", Value::Map{{"0", Value::Map{{"at", place}, {"is", value}}}}}})["problem"]
            .text();
    }
    // Gives the JSON of what lies there, so a text keeps its quotes and an absent place is "null",
    // or the word refused when the answer has a problem. That keeps nothing there and not allowed
    // apart.
    std::string read(const Signature& who, const char* place) {
        const Value answer = call(who, {{"do", "read"}, {"at", place}});
        return answer["problem"].exists() ? "refused" : answer["is"].json();
    }
};
}   // namespace

TEST_F(HostedService, TheSecretAndNotTheIdSaysWhoCalls) {
    // thief gives anna's id with budi's secret. The three writes below come first, so that both
    // ids are in use with their own secrets before others try them.
    const Signature anna{"anna", kAnnasSecret}, thief{"anna", kOthersSecret}, budi{"budi", kOthersSecret};
    EXPECT_EQ(put(anna, "akun/anna", Value::Map{{"asal", "Solo"}}), "");
    EXPECT_EQ(put(anna, "username/garuda/hash_id", "anna"), "");
    EXPECT_EQ(put(budi, "akun/budi", Value::Map{{"asal", "Medan"}}), "");

    // In turn: the right id with a wrong secret, another player altogether, the id without a
    // secret, nothing at all, and a caller who sets the tool flag although nobody has been made
    // operator.
    for (const Signature& other :
         {thief, budi, Signature{"anna", ""}, Signature{"", ""}, Signature{"anna", kOthersSecret, true}}) {
        EXPECT_EQ(read(other, "akun/anna"), "refused");
        for (const char* place : {"akun/anna/asal", "username/garuda/hash_id", "soccer_setting/401/PRICE",
                                  "soccer_klasemen/1001/yearly/2026/1", "moderator/budi", "soccer_trigger/all/status"})
            EXPECT_NE(put(other, place, "stolen"), "") << place;
        // These two places are still free, so it is the hash_id inside the row that has to lead to
        // the refusal, not the place.
        EXPECT_NE(put(other, "soccer_runtime/k1", Value::Map{{"hash_id", "anna"}, {"game_id", 1001}}), "");
        EXPECT_NE(put(other, "soccer_chat_v2_temp/1401/k1", Value::Map{{"hash_id", "anna"}, {"pesan", "x"}}), "");
        // The id can be read in every row of a board, so knowing it wins nothing.
        EXPECT_EQ(call(other, {{"do", "takeBack"}, {"at", "username/garuda"}, {"id", "anna_"}})["is"].json(), "null");
        EXPECT_NE(
            service->answer({"PUT", "/files/profile/anna/PP.jpg", other, jpegBytes(Bitmap(9, 9), 80)}).status, 200);
    }
    // The log names the claimed id, so the refusals can be traced, while TearDown makes sure that
    // the secret beside it is left out.
    EXPECT_NE(log.find("A player was refused something: anna: "), log.npos) << log;
    // The refusals must also have left no trace: "stolen" was sent to places in and around these
    // two records.
    EXPECT_EQ(read(anna, "akun/anna"), R"({"asal":"Solo"})");
    EXPECT_EQ(read(budi, "username/garuda"), R"({"hash_id":"anna"})");

    // Nor does anybody send what is nobody's.
    EXPECT_NE(put(anna, "soccer_runtime/k1", Value::Map{{"game_id", 1001}, {"nama", "Anna"}}), "");
    // A message needs its owner under hash_id. The short form h, which the boards of results
    // accept, does not count here.
    EXPECT_NE(put(anna, "soccer_chat_v2_temp/1401/k1", Value::Map{{"pesan", "x"}}), "");
    EXPECT_NE(put(anna, "soccer_chat_v2_temp/1401/k1", Value::Map{{"h", "anna"}, {"pesan", "x"}}), "");

    // A cloud save is found by the secret alone.
    const std::string save = call(anna, {{"do", "hello"}})["save"].text();
    EXPECT_EQ(put(anna, text("email/", save, "/game/coin").c_str(), 7), "");
    EXPECT_EQ(read(budi, text("email/", save).c_str()), "refused");
    EXPECT_EQ(read(anna, text("email/", save, "/game/coin").c_str()), "7");
}

TEST_F(HostedService, TheOperatorMayUseTheTools) {
    // Operator is a property of the secret, stored in the database; a separate Players object can
    // grant it while the service is running.
    Players(std::make_shared<Postgres>(database.place())).makeOperator(kAnnasSecret);
    EXPECT_EQ(put({"anna", kAnnasSecret, true}, "soccer_setting/401/PRICE", "5"), "");
    // The same secret without the tool flag is an ordinary player. Both are needed, so an operator
    // cannot change settings by accident in a game.
    EXPECT_NE(put({"anna", kAnnasSecret, false}, "soccer_setting/401/PRICE", "6"), "") << "while he plays";
    EXPECT_EQ(read({"budi", kOthersSecret}, "soccer_setting/401/PRICE"), "\"5\"");

    // A moderator reads the messages that are held back, and has a name that nobody else may take.
    const Signature budi{"budi", kOthersSecret};
    EXPECT_EQ(read(budi, "soccer_chat_temp"), "refused");
    // The beginning qorvin_admin_ is kept for moderators: the same put is accepted further down,
    // once moderator/budi is set.
    EXPECT_NE(put(budi, "username/qorvin_admin_budi/hash_id", "budi"), "");
    EXPECT_EQ(put({"anna", kAnnasSecret, true}, "moderator/budi", 1), "");
    EXPECT_NE(read(budi, "soccer_chat_temp"), "refused");
    EXPECT_EQ(put(budi, "username/qorvin_admin_budi/hash_id", "budi"), "");
    const Signature cici{"cici", std::string(64, 'c')};
    // The right belongs to budi and not to whoever asks after him, so a third player is still
    // refused.
    EXPECT_EQ(read(cici, "soccer_chat_temp"), "refused");

    // From now on messages wait for him, and his decisions do not count as messages of his own.
    const auto everybodyReads = [&](const char* place, const std::string& wanted) {
        // Messages are moved after the put has been answered, so this asks up to 100 times, a
        // tenth of a second apart, about ten seconds in all. The last read is returned, so that a
        // failure shows what was really there.
        for (int tenths = 0; tenths < 100 && read(cici, place) != wanted; ++tenths) usleep(100'000);
        return read(cici, place);
    };
    Value::Map held;
    // The operator puts k0 to k29 directly among the held messages, which spares the test the
    // limit on how many messages a player may send in a minute. Cici's k30 takes the ordinary way
    // and has to arrive there by itself.
    for (int i = 0; i < 30; ++i)
        held[text("k", i)] = Value::Map{{"hash_id", "anna"}, {"nama", "Anna"}, {"pesan", "Ayo!"}, {"channel", "1401"}};
    EXPECT_EQ(put({"anna", kAnnasSecret, true}, "soccer_chat_temp", held), "");
    EXPECT_EQ(put(cici, "soccer_chat_v2_temp/1401/k30", Value::Map{{"hash_id", "cici"}, {"pesan", "Gol!"}}), "");
    EXPECT_EQ(everybodyReads("soccer_chat_temp/k30/pesan", "\"Gol!\""), "\"Gol!\"") << "cici is its sender";
    // Dewi is neither moderator nor sender. Cici may read k30 because it is hers, though the list
    // as a whole is refused to her.
    EXPECT_EQ(read({"dewi", std::string(64, 'd')}, "soccer_chat_temp/k30"), "refused");
    // Nothing may appear in the public channel before a decision has been made.
    EXPECT_EQ(read(cici, "soccer_chat_v2/1401"), "null");
    // 31 decisions are more than the chat accepts as messages in a minute, so they would be
    // stopped if they were counted as such. Cici's attempts, among them the one on her own k30,
    // come first and must not get through.
    for (int i = 0; i < 31; ++i) {
        const std::string decision = text("soccer_chat_temp/k", i, "/status");
        EXPECT_NE(put(cici, decision.c_str(), 1), "");
        EXPECT_EQ(put(budi, decision.c_str(), 1), "");
    }
    // Once status is 1 a message moves to its channel: k0 by its field channel, 1401, with the
    // sender's name still beside it.
    EXPECT_EQ(everybodyReads("soccer_chat_v2/1401/k30/pesan", "\"Gol!\""), "\"Gol!\"");
    EXPECT_EQ(read(cici, "soccer_chat_v2/1401/k0/nama"), "\"Anna\"");
}

TEST_F(HostedService, PicturesLieInTheDatabaseForEveryService) {
    const Signature anna{"anna", kAnnasSecret};
    const std::string photo = jpegBytes(Bitmap(200, 100), 80);
    EXPECT_EQ(service->answer({"PUT", "/files/profile/anna/PP.jpg", anna, photo}).status, 200);
    // The content decides and not the ending of the name: this is no picture, whatever .jpg says.
    EXPECT_EQ(service->answer({"PUT", "/files/profile/anna/PQ.jpg", anna, "<script>"}).status, 403);
    // The picture is a good one, but names with thumb50_ belong to the small versions that the
    // service gives out itself.
    EXPECT_EQ(service->answer({"PUT", "/files/profile/anna/thumb50_PP.jpg", anna, photo}).status, 403);
    // 8000 x 8000 pixels at 4 bytes each are 256,000,000 bytes, so the refusal has to come from
    // the measures in the header and not from the length of what was sent.
    const std::string bomb = pngBytes(Bitmap(8000, 1));   // as high as wide, its few bytes would fill 256 MB
    EXPECT_EQ(service->answer({"PUT", "/files/profile/anna/PQ.jpg", anna, bomb}).status, 403);
    // A second service on the same database has to give out the very bytes that the first one
    // received, which it could not if pictures were kept in the first one's memory.
    Service second({database.place(), ""});
    EXPECT_EQ(second.answer({"GET", "/files/profile/anna/PP.jpg", {}, ""}).body, photo);
    // Nobody has uploaded this name; it is made from PP.jpg, which is 200 wide, and comes back 50
    // wide.
    const Bitmap small = imageFromBytes(second.answer({"GET", "/files/profile/anna/thumb50_PP.jpg", {}, ""}).body);
    EXPECT_EQ(small.width, 50);
    EXPECT_EQ(second.answer({"DELETE", "/files/profile/anna/PP.jpg", anna, ""}).status, 200);
    // Deleted through the second service, it has to be gone for the first one too, so neither may
    // go on serving an old copy.
    EXPECT_EQ(service->answer({"GET", "/files/profile/anna/PP.jpg", {}, ""}).status, 404);
    // Each round uses a new folder, so no upload replaces an earlier one, and the first refusal
    // ends the count.
    int most = 0;
    while (service->answer({"PUT", text("/files/profile/anna/", most, "/a.jpg"), anna, photo}).status == 200) ++most;
    EXPECT_LE(most, 12);
}

TEST_F(HostedService, PicturesDoNotFillTheDisk) {
    const std::string photo = jpegBytes(Bitmap(200, 100), 80);
    // Each player gets a secret of his own, made from his id, so the players have nothing in
    // common but the address that the test gives them. The place is the same each time, so a
    // second upload replaces the first.
    const auto upload = [&](Service& to, const std::string& who, const char* address, const std::string& picture) {
        return to
            .answer(
                {"PUT", text("/files/profile/", who, "/PP.jpg"), {who, who + kAnnasSecret, false, address}, picture})
            .status;
    };
    Postgres besides(database.place());
    // 64 files of 1,048,576 bytes, 64 MB, all noted under one address. Budi has stored nothing
    // himself and is refused for his address alone; anna at another one is not.
    besides.ask("INSERT INTO file(location, bytes, address) SELECT 'profile/flood' || i || '/a', "
                "convert_to(repeat('x', 1048576), 'UTF8'), '192.0.2.1' FROM generate_series(1, 64) i");
    EXPECT_EQ(upload(*service, "budi", "192.0.2.1", photo), 403);
    EXPECT_EQ(upload(*service, "anna", "192.0.2.2", photo), 200);
    // Two more megabytes in anna's folder, this time without an address, so that it is her own
    // share that is used up and not that of her address.
    besides.ask("INSERT INTO file(location, bytes) VALUES('profile/anna/a', convert_to(repeat('x', 2097152), 'UTF8'))");
    EXPECT_EQ(upload(*service, "anna", "192.0.2.2", photo), 403);

    // The last setting, 1 << 20, is 1,048,576 bytes, far less than the 66 MB stored by now. This
    // service therefore has to refuse even a newcomer at a fresh address.
    Service full({database.place(), "", {}, 1 << 20});
    // The refusal need not come with the first upload, so this tries for up to about 30 seconds.
    for (int tenths = 0; tenths < 300 && upload(full, "cici", "192.0.2.3", photo) != 403; ++tenths) usleep(100'000);
    EXPECT_EQ(upload(full, "cici", "192.0.2.3", photo), 403);
    Players(std::make_shared<Postgres>(database.place())).makeOperator(kOthersSecret);
    const Signature operators{"", kOthersSecret, true};
    // An operator needs no id, and he may delete a whole folder at once, here also the two
    // megabytes put in by SQL. That is what makes room for anna's upload at the end.
    EXPECT_EQ(full.answer({"DELETE", "/files/profile/anna", operators, ""}).status, 200);
    EXPECT_EQ(full.answer({"GET", "/files/profile/anna/PP.jpg", {}, ""}).status, 404);
    EXPECT_EQ(upload(*service, "anna", "192.0.2.2", photo), 200) << "there is room again";
}

TEST_F(HostedService, WhateverStandsInAFieldIsATextAndNothingElse) {
    const Signature anna{"anna", kAnnasSecret};
    // Stored before the odd texts and read again after them: if one of them were carried out as
    // SQL or taken for a path, this would be changed or gone.
    EXPECT_EQ(put(anna, "akun/anna/asal", "Solo"), "");
    // Texts that mean something to SQL, JSON, paths or numbers. The one with a zero byte gives its
    // length, 3, because a plain literal would end at the zero.
    const std::string odd[] = {
        "'; DROP TABLE node; --",
        "$1",
        "\\",
        "\"",
        "../../etc/passwd",
        "/etc/passwd",
        "a//b",
        "%00",
        std::string("a\0b", 3),
        "\xff\xfe",
        "{\"a\":1}",
        "NULL",
        "\n",
        std::string(5000, 'x'),
        "akun/anna",
        "soccer_klasemen",
        ".",
        "..",
        "*",
        "$id",
        "-1",
        "1e999"};
    // Each field is spoiled in turn in an otherwise sound call, which makes 22 texts x 8 fields x
    // 5 kinds = 880 calls. call() expects status 200 for each one, so an odd field may spoil its
    // own answer but not the whole question.
    const std::string fields[] = {"do", "at", "by", "after", "first", "last", "id", "put"};
    for (const std::string& bad : odd) {
        for (const std::string& field : fields)
            for (const char* what : {"read", "list", "update", "takeBack", "hello"}) {
                Value::Map asked{{"do", what}, {"at", "soccer_klasemen/1001"}};
                asked[field] = bad;
                call(anna, std::move(asked));
            }
        // Whether such a text is accepted is left open; if it is, something has to lie there
        // afterwards.
        const std::string stored = put(anna, "akun/anna/nama", bad);
        if (stored.empty()) EXPECT_EQ(call(anna, {{"do", "read"}, {"at", "akun/anna/nama"}})["is"].exists(), true);
        // The replies to these three do not matter. They put the texts into the address, the
        // method and the signature, and the service has to live through them.
        service->answer({"GET", "/files/" + bad, anna, ""});
        service->answer({"PUT", "/files/profile/anna/" + bad, anna, "x"});
        service->answer({bad, bad, {bad, bad, true}, bad});
        // 503 is what a service answers that cannot go on, as after close(). A body that makes no
        // sense is the caller's mistake and must not look like that.
        EXPECT_NE(service->answer({"POST", "/calls", anna, bad}).status, 503) << bad;
    }
    EXPECT_TRUE(call(anna, {{"do", "list"}, {"at", "soccer_klasemen/1001"}, {"by", "x1"}})["problem"].exists());
    std::string deep = "1";
    // Each round wraps the text once more: {"a":1}, then {"a":{"a":1}}. After 5000 rounds it is
    // only about 30 KB long, so it is the depth that is refused and not the size.
    for (int i = 0; i < 5000; ++i) deep = "{\"a\":" + deep + "}";
    EXPECT_EQ(service->answer({"POST", "/calls", anna, deep}).status, 403);
    EXPECT_EQ(read(anna, "akun/anna/asal"), "\"Solo\"");
}

TEST_F(HostedService, NobodySpeaksInTheNameOfAnother) {
    const Signature anna{"anna", kAnnasSecret}, budi{"budi", kOthersSecret};
    // Three names with three owners: garuda is anna's, the Cyrillic one is cici's and elang is
    // budi's own. The table below is to be read against these.
    EXPECT_EQ(put(anna, "username/garuda/hash_id", "anna"), "");
    EXPECT_EQ(put({"cici", std::string(64, 'c')}, "username/орёл/hash_id", "cici"), "");
    EXPECT_EQ(put(budi, "username/elang/hash_id", "budi"), "");
    const std::pair<const char*, const char*> names[] = {
        {"elang", "elang"},
        {"Garuda", "budi"},
        {"ga ruda", "budi"},
        {"ga\u200Bruda", "budi"},
        {"garuda\u00A0\u2060", "budi"},
        {"Орёл", "budi"},
        {"g\u0430rud\u0430", "budi"},   // two of the letters are Cyrillic ones
        {"\uFF47aruda\u2800", "budi"},
        {"GARUDA | Solo", "budi"},
        {"\u202Eadurag", "budi"},
        {"Оре\u0308л", "budi"},
        {"qorvin_admin_x", "budi"},
        {"q\u043ervin_admin_x", "budi"},
        {"qorvin admin x", "budi"},
        {"\u3164", "budi"},
        {"Nobody", "Nobody"}};
    int number = 0;
    for (const auto& [claimed, shown] : names) {
        const std::string place = text("soccer_runtime/k", ++number);
        const Value::Map result{{"hash_id", "budi"}, {"game_id", 1001}, {"tim_kita", 1}, {"nama", claimed}};
        // The result itself is accepted, since only the name is at fault; the player does not lose
        // his game over it.
        EXPECT_EQ(put(budi, place.c_str(), result), "");
        // A fresh Server with tool set reads the row as it is stored, so the test does not depend
        // on what the service would show to a player.
        Server server(openPostgresTree(database.place()));
        EXPECT_EQ(server.read({.tool = true}, *Path::fromText(place), 0)["nama"].text(), shown);
    }
    // Here the id itself looks like anna's nickname or a moderator's name, so it cannot stand in
    // for the refused name, and the name is left empty.
    for (const char* id : {"garuda", "Garuda", "qorvin_admin_1"}) {   // the caller chooses it
        const std::string place = text("soccer_runtime/k", ++number);
        const Value::Map result{{"hash_id", id}, {"game_id", 1001}, {"tim_kita", 1}, {"nama", id}};
        EXPECT_EQ(put({id, text(id, kOthersSecret)}, place.c_str(), result), "");
        EXPECT_EQ(Server(openPostgresTree(database.place())).read({.tool = true}, *Path::fromText(place), 0)["nama"],
                  Value(""))
            << id;
    }
    // The parts of one message, sent as single fields in one update. Accepted like this, the name
    // would never be looked at together with its sender, so the update is refused.
    const Value::Map pieces{{"0", Value::Map{{"at", "soccer_chat_v2_temp/1401/p1/hash_id"}, {"is", "budi"}}},
                            {"1", Value::Map{{"at", "soccer_chat_v2_temp/1401/p1/nama"}, {"is", "garuda"}}}};
    EXPECT_TRUE(call(budi, {{"do", "update"}, {"put", pieces}})["problem"].exists());

    // Names of development builds are others, yet one of their boards is that of all players.
    EXPECT_EQ(put(budi, "test_username/garuda/hash_id", "budi"), "");
    // The short field names h, g and n are checked like the long ones. Budi owns garuda among the
    // test_ names, but this board is judged by username, where it is anna's, so his id is shown.
    EXPECT_EQ(
        put(budi, "test_soccer_challenge_top_raw/k1", Value::Map{{"h", "budi"}, {"g", 1201}, {"n", "garuda"}}), "");
    EXPECT_EQ(Server(openPostgresTree(database.place()))
                  .read({.tool = true}, Path("test_soccer_challenge_top_raw", "k1", "n"), 0)
                  .text(),
              "budi");
}

TEST_F(HostedService, NorIsATownOrAnAvatarAnothers) {
    const Signature anna{"anna", kAnnasSecret};
    EXPECT_EQ(put(anna, "username/garuda/hash_id", "anna"), "");
    // Sends a result under the given id and returns name, town and picture as stored, joined by
    // slashes, so that one comparison covers all three.
    const auto shown = [&](const char* id, const char* place, Value::Map sent) {
        // merge adds the keys that sent does not have yet; one that a caller had given himself
        // would win.
        sent.merge(Value::Map{{"hash_id", id}, {"game_id", 1001}, {"tim_kita", 1}});
        EXPECT_EQ(put({id, text(id, kOthersSecret)}, place, sent), "");
        const Value kept = Server(openPostgresTree(database.place())).read({.tool = true}, *Path::fromText(place), 0);
        return text(kept["nama"].text(), '/', kept["asal"].text(), '/', kept["avatar_img"].text());
    };
    const char *town = "garuda | Solo", *photo = "cache_profile_anna_thumb50_PP.jpg";
    // The empty name becomes the id. In the town the bar turns into a blank, so that "garuda |
    // Solo" has three blanks and no longer looks like a name with its town. The picture is anna's
    // and is dropped.
    EXPECT_EQ(shown("budi", "soccer_runtime/1", {{"nama", ""}, {"asal", town}, {"avatar_img", photo}}),
              "budi/garuda   Solo/");
    // The id looks like anna's nickname, so no name can be shown; the town, which begins with
    // garuda, is then not kept either, as it would stand there in place of the name.
    EXPECT_EQ(shown("Garuda", "soccer_runtime/2", {{"nama", ""}, {"asal", town}}), "//");
    // Nothing here belongs to anybody else, so all three stay as they were sent.
    EXPECT_EQ(shown("cici", "soccer_runtime/3", {{"nama", "Elang"}, {"asal", "Solo"}, {"avatar_img", "avatar_1.jpg"}}),
              "Elang/Solo/avatar_1.jpg");

    // Games send a duel without its player, and the operator has to find it.
    EXPECT_EQ(put(anna, "soccer_clasico_raw/k1", Value::Map{{"game_id", 1001}, {"tim_kita", 1}, {"tim_lawan", 2}}), "");
    // The result was sent without an owner, and the service has to have filled in the caller's id.
    // In soccer_runtime the same omission is refused.
    const Path duel("soccer_clasico_raw", "k1", "hash_id");
    EXPECT_EQ(Server(openPostgresTree(database.place())).read({.tool = true}, duel, 0).text(), "anna");
}

TEST_F(HostedService, ANicknameThatLooksLikeAnothersIsTaken) {
    const Signature anna{"anna", kAnnasSecret}, budi{"budi", kOthersSecret};
    EXPECT_EQ(put(anna, "username/ga_ruda/hash_id", "anna"), "");
    // One Cyrillic letter, capitals, and a town after the bar. Asking for these finds anna's own
    // entry, so a game that looks up a name before taking it sees that it is taken; writing and
    // deleting are refused to budi.
    for (const char* alike : {"username/ga_rud\u0430", "username/GA_RUDA", "username/ga_ruda | solo"}) {
        EXPECT_EQ(read(budi, alike), R"({"hash_id":"anna"})") << alike;
        EXPECT_NE(put(budi, text(alike, "/hash_id").c_str(), "budi"), "") << alike;
        EXPECT_NE(put(budi, alike, {}), "") << alike;
    }
    // Names of which nothing can be seen, or nothing but a line, cannot be told apart on a board.
    for (const char* unseen : {"username/\u200B\u200B\u200B", "username/\u3164", "username/_"})
        EXPECT_NE(put(budi, text(unseen, "/hash_id").c_str(), "budi"), "") << unseen;
    // The same in other letters: the game then takes back the one before.
    EXPECT_EQ(put(anna, "username/ga_rud\u0430/hash_id", "anna"), "");
    // Old and new spelling share one look, so taking back the old one must not free the name that
    // anna has just taken again; budi still finds her below.
    EXPECT_EQ(put(anna, "username/ga_ruda", {}), "");
    EXPECT_EQ(read(budi, "username/ga_ruda"), R"({"hash_id":"anna"})");

    // A database from before the looks counted.
    Server(openPostgresTree(database.place()))
        .update({.tool = true}, {{Path("username", "maung", "hash_id"), "cici"}}, 0);
    // Starting a service is enough to enter such names. This one is gone again at the end of the
    // statement, and the fixture's service finds the result in the database.
    Service({database.place(), ""});
    EXPECT_EQ(read(budi, "username/maung"), R"({"hash_id":"cici"})");
}

TEST_F(HostedService, NobodyHoardsNicknamesOrIds) {
    const Signature anna{"anna", kAnnasSecret}, budi{"budi", kOthersSecret};
    // One nickname in username and one in test_username may be held together, since the two are
    // counted apart.
    EXPECT_EQ(put(budi, "username/elang/hash_id", "budi"), "");
    EXPECT_EQ(put(budi, "test_username/elang/hash_id", "budi"), "");
    EXPECT_NE(put(anna, "username/elang/hash_id", "anna"), "");
    // Taking a new nickname gives up the old one in the same tree. Elang is therefore refused to
    // anna before this line and granted after it, while the entry in test_username stays with
    // budi.
    EXPECT_EQ(put(budi, "username/garuda/hash_id", "budi"), "");
    EXPECT_EQ(put(anna, "username/elang/hash_id", "anna"), "") << "he has another now";
    EXPECT_EQ(read(anna, "username/garuda/hash_id"), "\"budi\"");
    EXPECT_EQ(read(anna, "test_username/elang/hash_id"), "\"budi\"");
    // Two names in one update, one sent as a field and the other as a whole record, so that
    // neither form gets round the rule of one nickname each.
    const Value::Map two{{"0", Value::Map{{"at", "username/a/hash_id"}, {"is", "budi"}}},
                         {"1", Value::Map{{"at", "username/b"}, {"is", Value::Map{{"hash_id", "budi"}}}}}};
    EXPECT_TRUE(call(budi, {{"do", "update"}, {"put", two}})["problem"].exists());

    // Reading alone must not make a player, or ids could be used up without writing a thing.
    for (int ghost = 0; ghost < 5; ++ghost) read({text("reader", ghost), kAnnasSecret}, "soccer_klasemen");
    EXPECT_EQ(Postgres(database.place()).ask("SELECT count(*) FROM player WHERE id LIKE 'reader%'").number(0, 0), 0);
    int ids = 0;
    // All these ids come with one secret, budi's. The first refusal ends the count, and the bound
    // of 30 ends it if none comes.
    while (ids < 30 && put({text("ghost", ids), kOthersSecret}, text("akun/ghost", ids, "/a").c_str(), 1).empty())
        ++ids;
    EXPECT_GE(ids, 3) << "who takes an old account back has another id";
    EXPECT_LT(ids, 30);
    // Having reached the limit for new ids, the secret still works for the id it had before.
    EXPECT_EQ(put(budi, "akun/budi/a", 1), "");
}

TEST_F(HostedService, WhatEverybodyReadsOfAPlayerIsAFewPlainFields) {
    const Signature budi{"budi", kOthersSecret};
    // Three kinds of entry that others can read. All of them have to keep to a flat record of
    // short fields.
    for (const std::string entry : {"username/elang", "test_username/elang", "soccer_bonus/2026-12-28/budi"}) {
        // The owner has to be entered first; the fields after it are accepted because the entry is
        // then budi's.
        EXPECT_EQ(put(budi, (entry + "/hash_id").c_str(), "budi"), "");
        EXPECT_EQ(put(budi, (entry + "/email").c_str(), "b@example.org"), "");
        EXPECT_NE(put(budi, (entry + "/a/z").c_str(), 1), "");
        EXPECT_NE(put(budi, (entry + "/a/b/c/z").c_str(), 1), "");
        EXPECT_NE(put(budi, (entry + "/a").c_str(), Value::Map{{"z", 1}}), "");
        EXPECT_NE(put(budi, (entry + "/a").c_str(), std::string(5000, 'x')), "");
        Value::Map many;
        // 100 fields in one update: each would be fine by itself, so it is their number that has
        // to be refused.
        for (int i = 0; i < 100; ++i) many[text(i)] = Value::Map{{"at", text(entry, "/f", i)}, {"is", 1}};
        EXPECT_TRUE(call(budi, {{"do", "update"}, {"put", std::move(many)}})["problem"].exists());
        // After all the refusals just the two accepted fields are left, so no refused update was
        // stored in part.
        EXPECT_EQ(read(budi, entry.c_str()), R"({"email":"b@example.org","hash_id":"budi"})");
    }
}

TEST_F(HostedService, WhatOnceWasPiledUpBelowNicknamesHoldsUpNobody) {
    Postgres besides(database.place());
    // Put in by SQL, because the service itself accepts no such records: two nicknames, and below
    // each 2000 rows of 7900 letters, about 16 MB a name.
    besides.ask("INSERT INTO node(parent, key, at, doc) SELECT 'username', name, 1, jsonb_build_object('hash_id', id) "
                "FROM (VALUES('elang', 'budi'), ('maung', 'cici')) AS players(name, id)");
    besides.ask("INSERT INTO node(parent, key, at, doc) SELECT 'username/' || name, 'a' || i, 1, "
                "jsonb_build_object('z', repeat('x', 7900)) FROM generate_series(1, 2000) i, "
                "(VALUES('elang'), ('maung')) AS names(name)");
    // A starting service goes through the nicknames to enter their looks, and must not fail over
    // what is piled up below them.
    EXPECT_NO_THROW(Service({database.place(), ""}));
    const Signature anna{"anna", kAnnasSecret}, budi{"budi", kOthersSecret};
    EXPECT_EQ(read(anna, "username/maung"), R"({"hash_id":"cici"})") << "it has its place by its looks";

    // One question reads the pile once before and once after, however many places it names.
    besides.ask("DELETE FROM node WHERE parent = 'username/elang' AND length(key) > 3");   // 99 are left: 800 KB
    Value::Map changes;
    // 400 changes to one record. If the pile were read anew for each, 400 x 800 KB would be
    // counted against budi; the figure taken from pace below shows that it is not.
    for (int i = 0; i < 400; ++i) changes[text(i)] = Value::Map{{"at", text("username/elang/b", i)}, {"is", 1}};
    EXPECT_TRUE(call(budi, {{"do", "update"}, {"put", std::move(changes)}})["problem"].exists());
    EXPECT_LT(besides.ask("SELECT coalesce(max(writes), 0) FROM pace WHERE id = 'budi/'").number(0, 0), 50);

    // Anna claims budi's nickname in a result, so his entry has to be looked up, pile and all,
    // without holding up her game.
    const Value::Map result{{"hash_id", "anna"}, {"game_id", 1001}, {"tim_kita", 1}, {"nama", "elang"}};
    EXPECT_EQ(put(anna, "soccer_runtime/k1", result), "");
    // By taking another name budi gives up elang, and all that lies below it has to go too, or
    // anna would inherit it with the name.
    EXPECT_EQ(put(budi, "username/garuda/hash_id", "budi"), "");
    EXPECT_EQ(put(anna, "username/elang/hash_id", "anna"), "") << "he has another now";
    EXPECT_EQ(read(anna, "username/elang"), R"({"hash_id":"anna"})") << "and the pile went with it";
}

TEST_F(HostedService, NoMessageStaysTheNewest) {
    const Signature anna{"anna", kAnnasSecret}, budi{"budi", kOthersSecret};
    // With MODERASI_CHAT at 0 a message can be put straight into its channel, which is what say()
    // does.
    Server(openPostgresTree(database.place()))
        .update({.tool = true}, {{Path("soccer_setting", 401, "MODERASI_CHAT"), 0}}, 0);
    const auto now_ms = [] {
        using namespace std::chrono;
        return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
    };
    // 365 days of 86,400,000 ms each. Believed, it would keep a message at the end of the list for
    // a year.
    const int64_t nextYear_ms = now_ms() + 365 * 86'400'000ll;
    const auto say = [&](const Signature& who, const char* key, Value sent) {
        const Value::Map message{{"hash_id", who.id}, {"pesan", "Ayo!"}, {"last_update", std::move(sent)}};
        EXPECT_EQ(put(who, text("soccer_chat_v2/1401/", key).c_str(), message), "");
    };
    say(budi, "k1", nextYear_ms);
    // The same time as a text, in case numbers and texts are treated or sorted differently.
    say(budi, "k2", text(nextYear_ms));
    say(anna, "k4", now_ms());
    // Joins the keys of the rows in the order of last_update, each followed by a blank. The rows
    // come back numbered from "0", so they are fetched by number.
    const auto inOrder = [&](const Signature& who, const char* place) {
        std::string keys;
        const Value rows = call(who, {{"do", "list"}, {"at", place}, {"by", "last_update"}})["rows"];
        for (int i = 0; i < std::ssize(rows.map()); ++i) keys += rows[text(i)]["key"].text() + " ";
        return keys;
    };
    // Budi's messages came first and stand first, so the time of arrival counts and not the one he
    // sent.
    EXPECT_EQ(inOrder(budi, "soccer_chat_v2/1401"), "k1 k2 k4 ");

    // Nor is it the one that has waited longest for a moderator, whatever its sender says.
    Server(openPostgresTree(database.place()))
        .update({.tool = true}, {{Path("soccer_setting", 401, "MODERASI_CHAT"), 1}, {Path("moderator", "budi"), 1}}, 0);
    // The second and third claim to be very old or give no time, and their keys sort before k5.
    // Only the order of arrival can therefore give k5 first.
    const std::pair<const char*, Value::Map> waiting[] = {
        {"k5", {{"hash_id", "anna"}, {"last_update", now_ms()}}},
        {"!", {{"hash_id", "anna"}, {"last_update", 1}}},
        {"!!", {{"hash_id", "anna"}}}};
    for (const auto& [key, message] : waiting) {
        EXPECT_EQ(put(anna, text("soccer_chat_v2_temp/1401/", key).c_str(), message), "");
        // Two milliseconds apart, so that two messages do not get the same time, which is kept in
        // milliseconds.
        usleep(2000);
    }
    // "k5 ! !! " has 3 + 2 + 3 = 8 characters, so fewer means that a message is still on its way.
    for (int tenths = 0; tenths < 300 && inOrder(budi, "soccer_chat_temp").size() < 8; ++tenths) usleep(100'000);
    EXPECT_EQ(inOrder(budi, "soccer_chat_temp"), "k5 ! !! ");
}

TEST_F(HostedService, WhatOneAsksForAtTheSameTimeHappensOneAfterTheOther) {
    std::vector<std::thread> all;
    for (int i = 0; i < 30; ++i)
        all.emplace_back([&, i] {
            const std::string question =
                text(R"({"calls":[{"do":"update","put":[{"at":"username/hoard)", i, R"(/hash_id","is":"anna"}]}]})");
            // Some of these may be refused, so the replies are not looked at; what counts is the
            // state that is left.
            service->answer({"POST", "/calls", {"anna", kAnnasSecret}, question});
        });
    for (std::thread& one : all) one.join();
    // A player has one nickname at a time. Were two questions of one player handled side by side,
    // both could find no other name to give up, and two rows would remain.
    EXPECT_EQ(Postgres(database.place())
                  .ask("SELECT count(*) FROM node WHERE parent = 'username' AND doc->>'hash_id' = 'anna'")
                  .number(0, 0),
              1);
    EXPECT_EQ(put({"anna", kAnnasSecret}, "akun/anna/asal", "Solo"), "");
}

TEST_F(HostedService, NobodySendsANameThatFillsTheBoards) {
    const Signature anna{"anna", kAnnasSecret};
    const std::string name(100'000, 'x');
    EXPECT_NE(put(anna, "soccer_runtime/k1", Value::Map{{"hash_id", "anna"}, {"game_id", 1001}, {"nama", name}}), "");
    // The same place with a name of ordinary length is accepted, so the refusal concerned the name
    // and left nothing in the way.
    EXPECT_EQ(put(anna, "soccer_runtime/k1", Value::Map{{"hash_id", "anna"}, {"game_id", 1001}, {"nama", "Anna"}}), "");
}

TEST_F(HostedService, NobodyFloodsTheChat) {
    Service second({database.place(), ""});   // nor by way of another service
    int accepted = 0;
    for (int i = 0; i < 40; ++i) {
        const std::string call = text(R"({"calls":[{"do":"update","put":[{"at":"soccer_chat_v2_temp/1401/k)", i,
                                      R"(","is":{"hash_id":"anna","pesan":"!"}}]}]})");
        // Even numbers go to one service and odd ones to the other. The counts have to lie in the
        // database, or each service would allow a full share of its own.
        accepted += (i % 2 ? second : *service).answer({"POST", "/calls", {"anna", kAnnasSecret}, call}).status == 200;
    }
    EXPECT_GE(accepted, 5);
    EXPECT_LE(accepted, 20);   // a new minute may have begun
    EXPECT_EQ(put({"budi", kOthersSecret}, "akun/budi/asal", "Solo"), "") << "others do not feel it";
}

TEST_F(HostedService, NorDoesHeUnderManyNames) {
    // One question with nine messages from a player with an id and a secret of his own; he shares
    // nothing with the others but the address.
    const auto speaks = [&](int ghost, const char* address) {
        const std::string id = text("ghost", ghost);
        Value::Map messages;
        for (int i = 0; i < 9; ++i)
            messages[text(i)] = Value::Map{
                {"at", text("soccer_chat_v2_temp/1401/", id, i)}, {"is", Value::Map{{"hash_id", id}, {"pesan", "!"}}}};
        const Value::Map call{{"do", "update"}, {"put", std::move(messages)}};
        const std::string question = Value(Value::Map{{"calls", Value::Map{{"0", call}}}}).json();
        const Signature signature{id, id + kAnnasSecret, false, address};
        return service->answer({"POST", "/calls", signature, question}).status == 200;
    };
    int accepted = 0;
    for (int ghost = 0; ghost < 30; ++ghost) accepted += speaks(ghost, "192.0.2.1");
    EXPECT_GE(accepted, 10) << "a school may share an address";
    // 24 questions of nine messages are 216. Without a limit for the address all 30 would get
    // through, since each comes from a new player.
    EXPECT_LE(accepted, 24);   // a new minute may have begun
    // A further new player at another address is not touched by what the first address has used
    // up.
    EXPECT_TRUE(speaks(30, "192.0.2.2"));
}

TEST_F(HostedService, WhoIsStoppedTakesNothingFromOthersAtHisAddress) {
    // The places are the same in each round, so loud sends the same results over and over; what is
    // counted is the sending, not the number of rows that come of it.
    const auto sends = [&](const char* who, int results) {
        Value::Map changes;
        for (int i = 0; i < results; ++i)
            changes[text(i)] = Value::Map{
                {"at", text("soccer_runtime/", who, i)}, {"is", Value::Map{{"hash_id", who}, {"game_id", 1001}}}};
        const Value::Map call{{"do", "update"}, {"put", std::move(changes)}};
        const std::string question = Value(Value::Map{{"calls", Value::Map{{"0", call}}}}).json();
        return service->answer({"POST", "/calls", {who, who + kAnnasSecret, false, "192.0.2.1"}, question}).status;
    };
    int stopped = 0;
    for (int i = 0; i < 30; ++i) stopped += sends("loud", 100) == 429;
    // At least 20 of 30 refused means that at most ten rounds, 1000 results, got through.
    EXPECT_GE(stopped, 20);
    // Quiet has the same address. If the refused questions were counted against it, he would be
    // stopped here as well.
    EXPECT_EQ(sends("quiet", 1), 200);
}

TEST_F(HostedService, NobodyMakesUpCompetitionsOrTeams) {
    const Signature anna{"anna", kAnnasSecret};
    const auto sends = [&](const char* place, Value::Map figures) {
        // Adds the owner in both spellings, so that a refusal below is due to the competition or
        // the team and not to a missing owner.
        figures.merge(Value::Map{{"hash_id", "anna"}, {"h", "anna"}});
        return put(anna, place, figures);
    };
    EXPECT_NE(sends("soccer_runtime/k1", {{"g", 1999}}), "");
    EXPECT_NE(sends("test_soccer_runtime/k1", {{"g", 1001}, {"t_k", 77}}), "");
    EXPECT_NE(sends("soccer_runtime/k1", {{"g", 1001}, {"t_l", 77}}), "");
    EXPECT_NE(sends("soccer_clasico_raw/k1", {{"g", 1200001}}), "");
    EXPECT_NE(sends("soccer_challenge_top_raw/k1", {{"g", 1201}, {"ap", 77}}), "");
    // A single field of a result is no way round the check either, as it would come without the
    // rest of the row.
    EXPECT_NE(sends("soccer_runtime/k1/game_id", {}), "");
    // From here on the match names its teams. 1 and 2 are in its list and 0 is not, although all
    // three exist.
    Server(openPostgresTree(database.place()))
        .update({.tool = true}, {{Path("soccer_bundle_match", 1001, "tim"), "11;2;1"}}, 0);
    EXPECT_NE(sends("soccer_runtime/k1", {{"g", 1001}, {"t_k", 0}, {"t_l", 1}}), "") << "it plays in another league";
    // Here the team 77 is accepted, though ap has to be known: 401 is, and the 77 above was not.
    EXPECT_EQ(sends("soccer_challenge_top_raw/k1", {{"g", 1201}, {"ap", 401}, {"t_k", 77}}), "");
    EXPECT_EQ(sends("soccer_runtime/k1", {{"g", 1001}, {"t_k", 1}, {"t_l", 2}}), "");
}

TEST_F(HostedService, StrangersTogetherReadNoMoreThanAPlayer) {
    Players players(std::make_shared<Postgres>(database.place()));
    const auto look = [&](const Signature& who) {
        const std::string question = R"({"calls":[{"do":"read","at":"soccer_klasemen"}]})";
        return service->answer({"POST", "/calls", who, question}).status;
    };
    const Signature stranger{"", "", false, "192.0.2.1"}, liar{"anna", "no secret", false, "192.0.2.1"};
    int status = 200;
    for (int tries = 0; tries < 5 && status == 200; ++tries) {   // a new minute may begin in between
        // The liar's secret does not fit, so what he reads is counted with the strangers at his
        // address, who are then refused. Had it been put on anna's account, he could stop her by
        // using her id.
        players.hasRead(players.visitorOf(liar), 1'000'000);
        status = look(stranger);
    }
    EXPECT_EQ(status, 429);
    // Whoever shows a valid player's secret is counted by himself, even at the same address.
    EXPECT_EQ(look({"anna", kAnnasSecret, false, "192.0.2.1"}), 200);
    EXPECT_EQ(look({"", "", false, "192.0.2.2"}), 200);
}

TEST_F(HostedService, WhatCannotBeStoredHoldsUpNobody) {
    // The board's row adds some fields, and has no room for them.
    const std::string large(262'000, 'x');
    Server server(openPostgresTree(database.place()));
    const auto result = [](std::string name) {
        return Value::Map{{"hash_id", "budi"}, {"game_id", 1001}, {"tim_kita", 2}, {"nama", std::move(name)}};
    };
    // This server only stores the row; the running service has to meet it in its own jobs.
    server.leaveJobsToOthers();
    // The large result is stored before the message, so the jobs come upon it first. If it stopped
    // them, the message would not reach the channel below.
    server.update({.tool = true}, {{Path("soccer_runtime", "large"), result(large)}}, 1);
    const Signature anna{"anna", kAnnasSecret};
    EXPECT_EQ(put(anna, "soccer_chat_v2_temp/1401/k1", Value::Map{{"hash_id", "anna"}, {"pesan", "Ayo!"}}), "");
    for (int tenths = 0; tenths < 300 && read(anna, "soccer_chat_v2/1401/k1") == "null"; ++tenths) usleep(100'000);
    EXPECT_EQ(read(anna, "soccer_chat_v2/1401/k1/pesan"), "\"Ayo!\"");
    // The row that did not fit is left out of its board entirely, and the log says which one it
    // was.
    EXPECT_EQ(read(anna, "soccer_daily_terbaru/1001"), "null");
    EXPECT_NE(log.find("soccer_runtime/large is left out by the jobs"), log.npos) << log;
}

TEST_F(HostedService, NobodyFloodsTheBoards) {
    const auto send = [&](int updates, int results) {
        Value::Map calls;
        for (int update = 0; update < updates; ++update) {
            Value::Map changes;
            for (int i = 0; i < results; ++i)
                changes[text(i)] = Value::Map{{"at", text("soccer_runtime/k", update, '_', i)},
                                              {"is", Value::Map{{"hash_id", "anna"}, {"game_id", 1001}}}};
            calls[text(update)] = Value::Map{{"do", "update"}, {"put", std::move(changes)}};
        }
        const std::string question = Value(Value::Map{{"calls", std::move(calls)}}).json();
        return service->answer({"POST", "/calls", {"anna", kAnnasSecret}, question}).status;
    };
    // 2 x 400 = 800 results in one question are too many, while 100 calls with one result each are
    // accepted. So many small calls are not refused for being many.
    EXPECT_EQ(send(2, 400), 403);
    EXPECT_EQ(send(100, 1), 200) << "what somebody has played offline comes at once";
}

TEST_F(HostedService, NobodyFillsTheDisk) {
    const std::string kilobyte(1000, 'x');
    std::string changes;   // half a megabyte
    for (int i = 0; i < 500; ++i)
        changes += text(i ? "," : "", R"({"at":"akun/anna/)", i, R"(/x","is":")", kilobyte, "\"}");
    // 500 changes of 1000 letters each, about 500 KB. Asked again and again they rewrite the same
    // rows, so what is limited is the writing and not the space they take.
    const std::string question = R"({"calls":[{"do":"update","put":[)" + changes + "]}]}";
    int accepted = 0;
    while (accepted < 50 && service->answer({"POST", "/calls", {"anna", kAnnasSecret}, question}).status == 200)
        ++accepted;
    EXPECT_GE(accepted, 1) << "a large save is no attack";
    EXPECT_LE(accepted, 10);   // a new minute may have begun

    const Signature budi{"budi", kOthersSecret};
    Postgres watch(database.place());
    int members = 0;   // of one record
    while (members < 60 && put(budi, text("akun/budi/", members).c_str(), std::string(7000, 'x')).empty()) {
        // Emptying pace takes the limit by the minute out of the picture; what ends the loop is
        // the size of the record, between 10 x 7000 and 60 x 7000 letters.
        watch.ask("DELETE FROM pace");   // as if a minute had gone by
        ++members;
    }
    EXPECT_GE(members, 10);
    EXPECT_LT(members, 60);
    // A full record can still be made smaller, or its owner could never get below the limit again.
    EXPECT_EQ(put(budi, "akun/budi/0", "small"), "");
}

TEST_F(HostedService, NobodyWritesMoreThanHeSends) {
    const Signature anna{"anna", kAnnasSecret};
    const Value maps = Value::Map{{"hash_id", "anna"}, {"b", Value::Map{{"a", 1}}}};   // each a row of its own
    const std::string save = text("email/", call(anna, {{"do", "hello"}})["save"].text(), "/game");
    for (const std::string place :
         {"score/k1", "test_score/k1", "statistik/k1", "test_statistik/k1", "soccer_saran/k1", "analytics/today/k1",
          "challenge_barvek_result/k1", "soccer_statistik/raw/k1", "soccer_statistik/401/today/new/ID/k1",
          "soccer_runtime/k1", "akun/anna", "soccer_challenge_lock/anna/today", save.c_str()}) {
        // Each place is tried in both ways that would make extra rows: a map inside the value, and
        // a path that goes further down.
        EXPECT_NE(put(anna, place.c_str(), maps), "") << place;
        EXPECT_NE(put(anna, text(place, "/a/b/c").c_str(), 1), "") << place;
    }
    // The same places accept a plain record, so it was the nesting that was refused.
    EXPECT_EQ(put(anna, "score/k1", Value::Map{{"hash_id", "anna"}, {"nilai", 3}}), "");
    EXPECT_EQ(put(anna, text(save, "/coin").c_str(), 7), "");

    // A place stands in its row, in three indexes and in the news.
    const std::string name(290, 'x'), place = text("score/", name, '/', name);
    EXPECT_NE(put(anna, place.c_str(), 1), "");
    EXPECT_NE(put(anna, place.c_str(), {}), "");
    EXPECT_EQ(read(anna, text("iklan/", name, '/', name).c_str()), "refused");
    const std::string question = text(R"({"places":["iklan/)", name, '/', name, R"("],"wait":0})");
    EXPECT_EQ(service->news({"POST", "/news", anna, question}, {})->status, 403);
}

TEST_F(HostedService, ManySmallChangesCountToo) {
    // Builds a question of the given number of calls, each with 500 changes of one small value to
    // the caller's own record.
    const auto changes = [&](const Signature& who, int calls) {
        std::string call = R"({"do":"update","put":[)", all;
        for (int i = 0; i < 500; ++i) call += text(i ? "," : "", R"({"at":"akun/)", who.id, "/b", i, R"(","is":1})");
        for (int i = 0; i < calls; ++i) all += (i ? "," : "") + call + "]}";
        return service->answer({"POST", "/calls", who, R"({"calls":[)" + all + "]}"});
    };
    // 20 x 500 = 10,000 changes are few bytes but many rows. The question is refused as a whole,
    // so the 500 that follow are still within the limit.
    EXPECT_EQ(changes({"anna", kAnnasSecret}, 20).status, 403);
    EXPECT_EQ(changes({"anna", kAnnasSecret}, 1).status, 200);

    // Each change of a large save writes much of it anew.
    const Signature budi{"budi", kOthersSecret};
    Value::Map large;
    // 31 members of 7900 letters, about 245 KB in one record, written past the service so that
    // they do not count.
    for (int i = 0; i < 31; ++i) large[text(i)] = std::string(7900, 'x');
    Server(openPostgresTree(database.place())).update({.tool = true}, {{Path("akun", "budi"), large}}, 0);
    // The change itself is tiny. If only what is sent were counted, all 50 would pass; what has to
    // be written anew must be counted.
    const std::string small = R"({"calls":[{"do":"update","put":[{"at":"akun/budi/a","is":1}]}]})";
    int accepted = 0;
    while (accepted < 50 && service->answer({"POST", "/calls", budi, small}).body == R"({"0":{}})") ++accepted;
    EXPECT_GE(accepted, 3);
    EXPECT_LE(accepted, 25);   // a new minute may have begun
}

TEST_F(HostedService, AQuestionEndsInTime) {
    Service impatient({.database = database.place(), .shipped = "", .longestQuestion_s = 0.5});
    const WebQuestion question{"POST", "/calls", {"anna", kAnnasSecret}, R"({"calls":[{"do":"read","at":"iklan"}]})"};
    Postgres besides(database.place());
    besides.ask("BEGIN");
    // The lock keeps even readers of node waiting and lasts as long as the transaction, that is
    // until the ROLLBACK at the end.
    besides.ask("LOCK TABLE node");   // as if it had a lot to do
    // The question gives up after its half second instead of waiting for the lock.
    EXPECT_EQ(impatient.answer(question).status, 429);

    // Nor does the service's end wait for the slow ones.
    int status = 0;
    std::thread slow([&] { status = service->answer(question).status; });
    // Waits until the database itself reports a question held up by the lock. Closing earlier
    // might find nothing running and prove nothing.
    while (!besides.ask("SELECT 1 FROM pg_locks WHERE NOT granted AND relation = 'node'::regclass").count())
        usleep(10'000);
    // close() has to break off the question that is still waiting. The lock is held until after
    // the join, so without that the thread would not end.
    service->close();
    // status is a plain int written by the thread, so it may be read only after the join.
    slow.join();
    EXPECT_EQ(status, 503);
    EXPECT_EQ(service->answer(question).status, 503);
    besides.ask("ROLLBACK");
}

TEST_F(HostedService, NewsCostWhatIsAskedForAndNotWhatOthersDo) {
    const Signature anna{"anna", kAnnasSecret}, budi{"budi", kOthersSecret};
    Postgres besides(database.place());
    const auto changes = [&](const char* places) {
        return besides.ask("SELECT count(*) FROM change WHERE path LIKE $1", {places}).number(0, 0);
    };
    const std::string save = text("email/", call(anna, {{"do", "hello"}})["save"].text(), "/game/coin");
    for (const char* own : {"akun/anna/asal", "soccer_challenge_lock/anna/today/a", "score/k1/a", save.c_str()})
        EXPECT_EQ(put(anna, own, 1), "");
    // A change is noted only where somebody else could be waiting for it; a note for private
    // places would cost space and reading for nobody.
    EXPECT_EQ(changes("akun%") + changes("email%") + changes("soccer_challenge_lock%") + changes("score%"), 0)
        << "nobody else may read that";
    EXPECT_EQ(put(anna, "username/garuda/hash_id", "anna"), "");
    EXPECT_EQ(changes("username%"), 1);

    // 10,000 changes in places that the questions below do not name. What they cost must not
    // depend on these.
    besides.ask("INSERT INTO change(transaction, path) SELECT 1, 'iklan/' || i FROM generate_series(1, 10000) i");
    // Asks for news of that many places and returns what has been counted for budi so far.
    const auto cost = [&](int places) {
        std::string list;
        for (int i = 0; i < places; ++i) list += text(i ? "," : "", "\"soccer_chat_v2/", i, '"');
        const std::string question = text(R"({"after":1,"wait":0,"places":[)", list, "]}");
        EXPECT_EQ(service->news({"POST", "/news", budi, question}, {})->status, 200);
        return besides.ask("SELECT coalesce(max(writes), 0) FROM pace WHERE id = 'budi/'").number(0, 0);
    };
    EXPECT_EQ(cost(10), 0);
    int64_t counted = 0;   // the service forgets the last minute
    // Asking for many places does cost something. If a new minute wipes the count before it is
    // read, the question is put again.
    for (int tries = 0; tries < 3 && !counted; ++tries) counted = cost(100);
    EXPECT_GT(counted, 10);
}

TEST_F(HostedService, NorMinuteByMinuteFromOneAddress) {
    auto line = std::make_shared<Postgres>(database.place());
    Players players(line);
    int minutes = 0;
    while (minutes < 1000 && players.mayWrite(players.visitorOf({"anna", kAnnasSecret, false, "192.0.2.1"}), 600)) {
        // Only the counts by the minute are wiped. Those for the day, whose ids end in /day, go on
        // growing and have to end the loop.
        line->ask("DELETE FROM pace WHERE id NOT LIKE '%/day'");   // as if this one had gone by
        ++minutes;
    }
    // With 600 writes a round, the limit for a day lies between 180,000 and 420,000.
    EXPECT_GE(minutes, 300);
    EXPECT_LE(minutes, 700);   // a new day may have begun
    line->ask("DELETE FROM pace WHERE id NOT LIKE '%/day'");
    // The same player from another address may go on, so the day's limit that was reached is that
    // of the address.
    EXPECT_TRUE(players.mayWrite(players.visitorOf({"anna", kAnnasSecret, false, "192.0.2.2"}), 600));
}

TEST_F(HostedService, ASaveDoesNotGrowWithoutEnd) {
    const Signature anna{"anna", kAnnasSecret};
    const std::string save = text("email/", call(anna, {{"do", "hello"}})["save"].text());
    Postgres watch(database.place());
    int parts = 0;
    for (; parts < 40; ++parts) {
        watch.ask("DELETE FROM pace");   // as if a minute had gone by
        // Each part adds 100,000 letters. With pace emptied each time, the first refusal comes
        // from the size of the whole save, at about a megabyte at most.
        if (!put(anna, text(save, "/game", parts, "/a").c_str(), std::string(100'000, 'x')).empty()) break;
    }
    EXPECT_GE(parts, 5);
    EXPECT_LE(parts, 11);
    EXPECT_EQ(put(anna, text(save, "/game0").c_str(), {}), "") << "it may shrink";
    EXPECT_EQ(put(anna, text(save, "/game0/a").c_str(), "small"), "");

    // Nor do the days on which he has played.
    const Value::Map today{{"tanggal", "2026-12-28"}};
    EXPECT_EQ(put(anna, "soccer_challenge_lock/anna/2026-12-28", today), "");
    // 140 days of 8000 letters, 1,120,000 in all, put in by SQL. The next day is refused although
    // it is small and an earlier one was accepted.
    watch.ask("INSERT INTO node(parent, key, at, doc) SELECT 'soccer_challenge_lock/anna', 'd' || i, 1, "
              "jsonb_build_object('tanggal', repeat('x', 8000)) FROM generate_series(1, 140) i");
    EXPECT_NE(put(anna, "soccer_challenge_lock/anna/2026-12-29", today), "");

    // What is read counts by its size, too.
    const int64_t before = watch.received();
    watch.ask("SELECT doc FROM node WHERE parent LIKE 'email/%'");
    EXPECT_GT(watch.received() - before, 100);
}

TEST_F(HostedService, WhatLiesBehindTheEndOfABoardCostsNothing) {
    Server server(openPostgresTree(database.place()));
    // Keeps this server from taking on the jobs itself; it is only here to write the board.
    server.leaveJobsToOthers();
    const char* board = "soccer_kontribusi_terbaik/1001/1/yearly/2026";
    Value::Map rows;
    // Row p0 has 0 in both fields and p4999 has 4999, so the last in either order is known
    // beforehand.
    for (int i = 0; i < 5000; ++i) rows[text("p", i)] = Value::Map{{"urutan", i}, {"last_update", i}};
    server.update({.tool = true}, {{*Path::fromText(board), std::move(rows)}}, 0);
    Postgres(database.place()).ask("INSERT INTO ranked(board) VALUES($1)", {board});
    const auto list = [&](const char* by) {
        // "~" sorts behind keys such as p4999, so this asks for the last row behind the end of the
        // board.
        return call({}, {{"do", "list"}, {"at", board}, {"by", by}, {"last", 1}, {"after", "~"}})["rows"];
    };
    EXPECT_EQ(list("").map().size(), 0u);
    // In another order there is no behind: it finds the last one, instead of looking through all for none.
    EXPECT_EQ(list("last_update")["0"]["key"].text(), "p4999");
    // p4999 is the last of 5000 rows, and its rank is counted from 1.
    EXPECT_EQ(list("last_update")["0"]["is"]["rank"].whole(), 5000);
}

TEST_F(HostedService, NobodyKeepsTheDatabaseBusyWithWhatHeHasPiledUp) {
    const Signature anna{"anna", kAnnasSecret};
    Value::Map pile;
    // 10,001 small members, so that it is the number of rows and not their size that makes the
    // record too much to read.
    for (int i = 0; i < 10'001; ++i) pile[text(i)] = Value::Map{{"a", 1}};
    Server(openPostgresTree(database.place())).update({.tool = true}, {{Path("akun", "anna"), std::move(pile)}}, 0);
    Value::Map calls;
    for (int i = 0; i < 60; ++i) calls[text(i)] = Value::Map{{"do", "read"}, {"at", "akun/anna"}};
    // A change without "is" takes the place away. It comes after 60 reads of the pile, so it also
    // shows that a player can still clear up.
    calls["60"] = Value::Map{{"do", "update"}, {"put", Value::Map{{"0", Value::Map{{"at", "akun/anna"}}}}}};
    const std::string question = Value(Value::Map{{"calls", std::move(calls)}}).json();
    const WebReply reply = service->answer({"POST", "/calls", anna, question});
    const Value answers = Value::fromJson(reply.body).value_or(Value());
    int lookedAt = 0;
    for (int i = 0; i < 60; ++i) lookedAt += answers[text(i)]["problem"].text().starts_with("too much lies at");
    // A few reads may go and look; the others have to be answered without the database going
    // through the pile again.
    EXPECT_GE(lookedAt, 1);
    EXPECT_LE(lookedAt, 3);
    EXPECT_EQ(answers["60"].json(), "{}") << "what he writes is carried out";

    Players players(std::make_shared<Postgres>(database.place()));
    int status = 200;
    for (int tries = 0; tries < 5 && status == 200; ++tries) {   // a new minute may begin in between
        // Counts a million as read by anna, after which her whole question is refused, the
        // deletion included.
        players.hasRead(players.visitorOf(anna), 1'000'000);
        status = service->answer({"POST", "/calls", anna, question}).status;
    }
    EXPECT_EQ(status, 429);
    EXPECT_EQ(read({"budi", kOthersSecret}, "username/elang"), "null") << "others do not feel it";
}

TEST_F(HostedService, LongRowsAreNotReadAllAtOnce) {
    Postgres besides(database.place());
    // Odd numbers go to channel 1401 and even ones to 1400: 2000 messages of 8000 letters each, 16
    // MB a channel.
    besides.ask("INSERT INTO node(parent, key, at, doc) SELECT 'soccer_chat_v2/' || 1400 + i % 2, i, 1, "
                "jsonb_build_object('last_update', i, 'pesan', repeat('x', 8000)) FROM generate_series(1, 4000) i");
    const Signature budi{"budi", kOthersSecret};
    const auto lists = [&](const char* place, int first) {
        return call(budi, {{"do", "list"}, {"at", place}, {"by", "last_update"}, {"first", first}});
    };
    EXPECT_EQ(read(budi, "soccer_chat_v2/1401"), "refused");
    EXPECT_EQ(read(budi, "soccer_chat_v2"), "refused");
    EXPECT_TRUE(lists("soccer_chat_v2", 0)["problem"].exists());
    // 1999 rows would be about 16 MB and are refused; 1000 rows, about 8 MB, are given out.
    EXPECT_TRUE(lists("soccer_chat_v2/1401", 1999)["problem"].exists());
    EXPECT_EQ(lists("soccer_chat_v2/1401", 1000)["rows"].map().size(), 1000u) << "a tool's page";
}

TEST_F(HostedService, AfterARestoreEverybodyIsToldOnce) {
    Postgres besides(database.place());
    besides.ask("DELETE FROM change");   // those of the backup, whose transactions had higher numbers
    // Changes with the numbers 1,000,001 to 1,000,009, higher than the transactions that this new
    // database has reached by itself.
    besides.ask("INSERT INTO change(transaction, path) SELECT 1000000 + i, 'soccer_chat_v2/1401' FROM "
                "generate_series(1, 9) i");
    // Asks what has changed since after and moves after on to the answer's "now", as a waiting
    // game would do with each reply.
    const auto changed = [&](int64_t& after) {
        const std::string question = text(R"({"places":["soccer_chat_v2/1401"],"after":)", after, "}");
        const auto reply = service->news({"POST", "/news", {}, question}, {});
        const Value news = Value::fromJson(reply->body).value_or(Value());
        after = news["now"].whole();
        return news["changed"].map().size();
    };
    int64_t heard = 1'000'005;
    // The reader's number comes from before the restore. He is told once that something has
    // changed and gets a number from the present count, so that the second question brings
    // nothing.
    EXPECT_EQ(changed(heard), 1u);
    EXPECT_LT(heard, 1'000'000);
    EXPECT_EQ(changed(heard), 0u);
    const Signature anna{"anna", kAnnasSecret};
    EXPECT_EQ(put(anna, "soccer_chat_v2_temp/1401/k1", Value::Map{{"hash_id", "anna"}, {"pesan", "Ayo!"}}), "");
    size_t told = 0;
    // The comma makes it sleep first and ask then, so that told holds the newest answer when the
    // loop ends.
    for (int tenths = 0; tenths < 300 && !told; ++tenths) usleep(100'000), told = changed(heard);
    EXPECT_EQ(told, 1u);
}

/// As ./host says it.
TEST(HostedStart, ABackupMovesToANewComputerAndItsOperator) {
    const std::string said = readFile(TESTS "/../host").value_or("");
    // Cuts the command out of the script, from the program's name up to the file name, so that the
    // test runs what an operator really runs. If either is missing the command becomes "false",
    // which fails in the shell.
    const auto command = [&](const char* program) {
        const size_t start = said.find(program), end = said.find("quarrix.dump", start);
        return start == said.npos || end == said.npos ? "false" : said.substr(start, end - start);
    };
    TestDatabase database;
    const std::string file = database.folder() + "/quarrix.dump", place = database.place() + " dbname=quarrix";
    const auto carryOut = [&](const char* program) {
        database.run(text("env PGHOST=", database.folder(), " PGUSER=postgres sh -c '", command(program), file, "'"));
    };
    // Connected to the test's own database, because quarrix cannot be created or dropped over a
    // connection to itself.
    Postgres besides(database.place());
    // Sends the price without quotes, so it is stored as a number, and returns the body; {"0":{}}
    // means accepted.
    const auto set = [&](Service& service, const std::string& secret, const char* price) {
        const std::string call = R"({"do":"update","put":[{"at":"soccer_setting/401/PRICE","is":)";
        return service.answer({"POST", "/calls", {"me", secret, true}, text(R"({"calls":[)", call, price, "}]}]}")})
            .body;
    };
    const auto makeComputer = [&](const std::string& secret) {
        besides.ask("CREATE DATABASE quarrix TEMPLATE template0");
        auto service = std::make_unique<Service>(Service::Settings{place, ""});
        Players(std::make_shared<Postgres>(place)).makeOperator(secret);
        return service;
    };
    auto service = makeComputer(kAnnasSecret);
    EXPECT_EQ(set(*service, kAnnasSecret, "5"), R"({"0":{}})");
    carryOut("pg_dump");
    // The service has to let go of its connections before the database is dropped; FORCE ends
    // those that are left.
    service = nullptr;
    besides.ask("DROP DATABASE quarrix WITH (FORCE)");

    service = makeComputer(kOthersSecret);
    // The backup is played into a database in which a service has already set itself up and which
    // has an operator of its own.
    carryOut("pg_restore");
    Service after({place, ""});
    EXPECT_EQ(Server(openPostgresTree(place)).read({.tool = true}, Path("soccer_setting", 401, "PRICE"), 0), Value(5));
    // The new computer's operator must still be one after the restore, although the backup was
    // made under another secret.
    EXPECT_EQ(set(after, kOthersSecret, "6"), R"({"0":{}})");
}

TEST(HostedStart, ServicesBeginTogetherOnAnEmptyDatabase) {
    TestDatabase database;
    std::vector<std::thread> all;
    // Six services set up the same empty database at the same moment, and none may stumble over
    // what another has just created.
    for (int i = 0; i < 6; ++i) all.emplace_back([&] { EXPECT_NO_THROW(Service({database.place(), ""})); });
    for (std::thread& one : all) one.join();
}

TEST_F(HostedService, AMessageComesToWhoWaitsThroughAnotherService) {
    // The waiting goes through this service and the message through the fixture's, so the news has
    // to travel by way of the database.
    Service second({database.place(), ""});
    const std::string question = R"({"places":["soccer_chat_v2/1401"],"wait":1})";
    // Who has waited in vain is told that nothing has changed: on a machine that takes so long, the next one may come.
    std::string changed = "{}";
    for (int message = 0; message < 5 && changed == "{}"; ++message) {
        // A new promise for each round, as it can be fulfilled only once. get() below waits for
        // the reply, so the promise is still alive when the callback uses it.
        std::promise<WebReply> told;
        const auto first =
            second.news({"POST", "/news", {}, question}, [&](WebReply reply) { told.set_value(std::move(reply)); });
        // An empty result means that the question is waiting and the callback will answer. A reply
        // at once would leave get() waiting for ever, so the test ends here.
        ASSERT_FALSE(first) << first->body;
        const Value words = Value::Map{{"hash_id", "anna"}, {"pesan", "Ayo!"}};
        EXPECT_EQ(put({"anna", kAnnasSecret}, text("soccer_chat_v2_temp/1401/k", message).c_str(), words), "");
        changed = Value::fromJson(told.get_future().get().body).value_or(Value())["changed"].json();
    }
    // The answer names the changed place by its number in the question, here "0", and not by its
    // path.
    EXPECT_EQ(changed, R"({"0":1})");
    // k0 is the first message sent, and it has to be there by now even if a later one brought the
    // news.
    EXPECT_EQ(read({"budi", kOthersSecret}, "soccer_chat_v2/1401/k0/pesan"), "\"Ayo!\"");
}
