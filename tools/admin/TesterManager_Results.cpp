// Made-up results, to feed the backend's jobs without players.
#include "backend/client/FirebaseManagement.hpp"
#include "backend/client/RawResults.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "tools/admin/AsTool.hpp"
#include "tools/admin/TesterManager_Script.hpp"

namespace {
// Used for nations, clubs and goals alike, with the player's own side first.
struct Sides {
    int kita, lawan;
};
// One row of the made-up board. step is the batch it is sent with, and the row carries nations as
// well as clubs, so one table serves both buttons. Players 1 and 2 come back in step 2 at higher
// levels, 5 after 2 and 6 after 3, which gives a board an improved result to deal with.
struct FakeTopScore {
    int step, gameId, player;
    Sides nations, clubs, goals;
    int level;
};
// clang-format off
constexpr FakeTopScore kFakeTopScores[] = {
    {0, 1202, 1, {100, 101}, {0, 5}, {5, 2}, 2},
    {0, 1202, 2, {121, 135}, {1, 36}, {3, 1}, 3},
    {0, 1202, 3, {119, 140}, {35, 2}, {6, 2}, 4},
    {0, 1202, 4, {150, 135}, {2, 4}, {2, 1}, 1},
    {0, 1202, 5, {140, 135}, {0, 2}, {4, 3}, 1},
    {0, 1202, 6, {121, 135}, {1, 4}, {7, 6}, 2},
    {1, 1202, 7, {101, 100}, {4, 2}, {3, 1}, 2},
    {1, 1202, 8, {108, 102}, {5, 2}, {8, 7}, 3},
    {2, 1202, 1, {100, 101}, {5, 0}, {5, 2}, 5},
    {2, 1202, 2, {121, 135}, {0, 4}, {3, 1}, 6},
    {3, 1201, 11, {100, 101}, {4, 5}, {5, 2}, 2},
    {3, 1201, 12, {101, 135}, {4, 35}, {3, 1}, 3},
    {3, 1201, 13, {121, 140}, {5, 1}, {6, 2}, 4},
    {3, 1201, 14, {140, 135}, {0, 1}, {2, 1}, 1},
    {3, 1201, 15, {135, 135}, {35, 21}, {4, 3}, 1},
    {3, 1201, 16, {135, 135}, {21, 18}, {4, 3}, 1},
    {3, 1201, 17, {135, 135}, {5, 21}, {4, 3}, 1},
    {3, 1201, 18, {135, 135}, {5, 4}, {4, 3}, 1},
    {3, 1201, 19, {135, 135}, {0, 5}, {4, 3}, 1},
    {3, 1201, 20, {135, 135}, {0, 5}, {4, 3}, 1},
    {4, 1202, 21, {106, 101}, {0, 5}, {5, 4}, 1},
    {5, 1202, 22, {101, 121}, {35, 1}, {3, 1}, 3},
    {5, 1202, 23, {100, 102}, {4, 5}, {6, 2}, 4},
};
// clang-format on
constexpr const char* kFakeNames[] = {"Bima", "Sari", "Joko", "Putri", "Rangga", "Dewi", "Agus"};
// The lists have 7, 5 and 3 entries. These lengths share no factor, so the mix of name, town and
// avatar kind repeats only after 105 players. A list whose length shares a factor with another
// would shorten that.
constexpr const char* kFakeTowns[] = {"Bandung", "Medan", "Malang", "Makassar", "Ambon"};
constexpr const char* kFakeAvatars[] = {"avatar_other_", "avatar_some_", "avatar_man_"};

// The pointer to a member chooses which pair of sides is sent, nations or clubs; the rest of the
// row is the same for both. A step that no row has sends nothing.
void SendFakeTopScores(int step, Sides FakeTopScore::* teams) {
    for (const FakeTopScore& row : kFakeTopScores) {
        if (row.step != step) continue;
        // Picks by the remainder of the player's number, so the same number is the same person in
        // every step. Player 8 becomes Sari8 from Makassar with avatar_man_3.jpg and the id H8.
        const auto his = [&](const auto& list) { return list[size_t(row.player) % std::size(list)]; };
        FirebaseManagement::instance->Test_SendVantrel_TopGlobal(
            text(his(kFakeNames), row.player), his(kFakeTowns), text(his(kFakeAvatars), row.player % 6 + 1, ".jpg"),
            true, text("H", row.player), row.gameId, (row.*teams).kita, (row.*teams).lawan, row.goals.kita,
            row.goals.lawan, row.level);
    }
}

// The tables below are filled by position: game, jagoan, own team, other team, own goals, other
// goals, score, level, highest level. So {1101, 2, 2, 5, 3, 1, 3, 3, 5} is game 1101 with team 2
// beating team 5 by 3 to 1, for a score of 3, at level 3 of 5.
void SendFakeResults(TesterManager_Script& tester, std::initializer_list<RawMatchScore> results) {
    for (const RawMatchScore& r : results)
        tester.SendSoccerScore({}, r.game_id, r.jagoan, r.tim_kita, r.tim_lawan, r.score_kita, r.score_lawan, r.score,
                               r.level, r.level_max);
}
}   // namespace

void TesterManager_Script::Klik_Test_Challenge_Top(int step) { SendFakeTopScores(step, &FakeTopScore::nations); }
void TesterManager_Script::Klik_Test_Challenge_Top_OnZQV_Indonesia(int step) {
    SendFakeTopScores(step, &FakeTopScore::clubs);
}

// Writes one result under a new key, so pressing a button twice adds records and replaces none.
// The nickname and the town are read for the log line alone.
void TesterManager_Script::SendSoccerScore(std::string_view hashidCustom, int test_soccer_game_id,
                                           int test_soccer_jagoan, int tim_kita, int tim_lawan, int score_kita,
                                           int score_lawan, int score, int level, int level_max) {
    const std::string key = backend.newKey(), name = store().getProfileNickname().value_or(""),
                      town = store().getProfileAsal().value_or("");
    MyLogger::Log(text("SendSoccerScore key ", key, " :: ", name, " :: ", town));
    // Nine ints by position: their order must be that of the fields, and the compiler would not
    // notice two of them exchanged.
    const RawMatchScore result{
        test_soccer_game_id, test_soccer_jagoan, tim_kita, tim_lawan, score_kita, score_lawan, score, level, level_max};
    // The same key names the place and is handed to the record, which is why it is made once at
    // the top.
    WriteAsTool({{Path(FirebaseManagement::instance->TABLE_SOCCER_RUNTIME, key), result.Record(key, hashidCustom)}});
}

// Team 2 wins three times in a row and climbs from level 3 to level 5 of 5.
void TesterManager_Script::Test_SendScore_Garuda16() {
    SendFakeResults(
        *this, {{1101, 2, 2, 5, 3, 1, 3, 3, 5}, {1101, 2, 2, 17, 3, 1, 3, 4, 5}, {1101, 2, 2, 21, 3, 1, 3, 5, 5}});
}

// Covers two games: 1102 at levels 3 and 5 of 5, and 1103 at level 1 of 5 and at level 6 of 6, so
// both reach their highest level.
void TesterManager_Script::Test_SendScore_Turnamen() {
    SendFakeResults(*this, {{1102, 2, 2, 5, 3, 1, 3, 3, 5},
                            {1102, 2, 2, 17, 3, 1, 3, 5, 5},
                            {1103, 2, 2, 21, 3, 1, 3, 1, 5},
                            {1103, 2, 2, 21, 3, 1, 3, 6, 6}});
}

// Teams 2 and 5 each appear twice as the own side, so there is something to add up for one team.
void TesterManager_Script::Test_SendScore_Liga1() {
    SendFakeResults(*this, {{1001, 0, 0, 10, 2, 1, 3, 0, 0},
                            {1001, 5, 5, 2, 4, 1, 3, 0, 0},
                            {1001, 2, 2, 18, 5, 3, 3, 0, 0},
                            {1001, 21, 21, 18, 3, 3, 3, 0, 0},
                            {1001, 2, 2, 7, 2, 0, 3, 0, 0},
                            {1001, 5, 5, 2, 6, 2, 3, 0, 0}});
}

// Teams 22 and 23 meet twice, each once as the own side.
void TesterManager_Script::Test_SendScore_Liga2() {
    SendFakeResults(*this, {{1002, 23, 23, 22, 2, 1, 3, 0, 0},
                            {1002, 22, 22, 23, 4, 1, 3, 0, 0},
                            {1002, 16, 16, 22, 5, 3, 3, 0, 0},
                            {1002, 17, 17, 23, 5, 3, 3, 0, 0}});
}

// Teams 2 and 5 meet from either side, and jagoan is the own team in each row.
void TesterManager_Script::Test_SendScore_DuelClasico() {
    SendFakeResults(*this, {{1301, 2, 2, 5, 2, 1, 3, 0, 0},
                            {1301, 5, 5, 2, 4, 1, 3, 0, 0},
                            {1301, 1, 1, 6, 5, 3, 3, 0, 0},
                            {1301, 4, 4, 2, 5, 3, 3, 0, 0}});
}

// jagoan stays 21 while the own team changes. In the third row, 1 against 5, team 21 does not play
// at all, so the two numbers cannot be taken for one another.
void TesterManager_Script::Test_SendScore_Persahabatan() {
    SendFakeResults(*this, {{1302, 21, 21, 5, 2, 1, 3, 0, 0},
                            {1302, 21, 5, 21, 4, 1, 3, 0, 0},
                            {1302, 21, 1, 5, 5, 3, 3, 0, 0},
                            {1302, 21, 21, 2, 5, 3, 3, 2, 0}});
}

// Mixes the games 1202 and 1201. The first has goals, 5 to 4, while the rows of 1201 have none and
// differ in their scores.
void TesterManager_Script::Test_SendScore_Challenge() {
    SendFakeResults(*this, {{1202, 2, 2, 5, 5, 4, 123, 0, 0},
                            {1201, 5, 5, 2, 0, 0, 112, 0, 0},
                            {1201, 1, 1, 6, 0, 0, 3, 132, 0},
                            {1201, 4, 4, 2, 0, 0, 210, 0, 0}});
}
