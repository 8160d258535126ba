// Starting the backend's jobs, and a league's standings made anew from its supporters.
#include "backend/client/FirebaseManagement.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"
#include "tools/admin/AsTool.hpp"
#include "tools/admin/TesterManager_Script.hpp"

// Adds the two fields that all triggers share, replacing any of the same name. The job's name is
// the key, so a repeated trigger goes to the same place as the one before.
static void WriteTrigger(std::string_view job, Value::Map record) {
    record["status"] = "START";
    record["waktu"] = Utiliti::getTanggalIndoDanWaktu();
    WriteAsTool({{Path(FirebaseManagement::instance->TABLE_SOCCER_TRIGGER, job), std::move(record)}});
}

void TesterManager_Script::SendSoccerTrigger(std::string_view key, int maksimal) {
    MyLogger::Log(text("SendSoccerTrigger key ", key));
    WriteTrigger(key, {{"max", maksimal}});
}

void TesterManager_Script::SendSoccerTriggerKlasemenInit(std::string_view key, int gameId, std::span<const int> team) {
    MyLogger::Log(text("SendSoccerTriggerKlasemenInit key ", key));
    std::string ids;
    // The separator goes before each number but the first: 3, 5 and 8 become "3;5;8", and no teams
    // give an empty text.
    for (const int id : team) ids += text(ids.empty() ? "" : ";", id);
    WriteTrigger(key, {{"game_id", gameId}, {"tipe", Utiliti::GetGameTipe(gameId)}, {"team_arr", ids}});
}

// Waits until the backend and the teams are ready, then sends the triggers five seconds apart.
// From readiness to the end it takes 20 + 7 * 5 + 2 * 5 = 65 seconds.
Routine TesterManager_Script::StartAsync() {
    constexpr float kBetween_s = 5;
    static constexpr std::pair<const char*, int> kJobs[] = {
        // and the most rows of its board; 0: all
        {"soccer_scheduler_sang_juara", 20}, {"soccer_scheduler_daily_challenge_best_level", 20},
        {"soccer_scheduler_kontribusi", 0},  {"soccer_scheduler_duel_favorit", 20},
        {"soccer_scheduler_terbaru", 20},    {"soccer_scheduler_terbaik", 20},
        {"soccer_scheduler_klasemen", 0}};
    co_await GameSeconds(2);
    co_await Until([] { return FirebaseManagement::IsReady() && ClassTeam::isInitTimDone; });
    MyLogger::Log("TesterManager Start");
    co_await GameSeconds(20);
    for (const auto& [job, rows] : kJobs) {
        SendSoccerTrigger(job, rows);
        co_await GameSeconds(kBetween_s);
    }
    for (int league = 1001; league <= 1002; ++league) {
        const auto teams = ClassTeam::getTeamArr(league);
        co_await GameSeconds(kBetween_s);
        // A league without teams is told in the log and the loop goes on, so the other league
        // still gets its trigger.
        if (teams) SendSoccerTriggerKlasemenInit("soccer_init_klasemen", league, *teams);
        else logLine("League ", league, " is not in this package: its standings were not set up.");
    }
    MyLogger::Log("TesterManager End");
}

void TesterManager_Script::Test_Agregat_Kontribusi() {
    // Emptied before the routine starts, or the rows of an earlier run would be saved along with
    // the new ones.
    listData.clear();
    recompute.restart(FirebaseManagement::instance->RetrieveDataKontribusi(klasemenInitLiga2));
}

void TesterManager_Script::Test_Klasemen_Sorting_And_SaveToServer(int game_id, std::string_view periode) {
    // Ascending, because urutan is a negated merit: -1205200 comes before -900000. Equal clubs
    // keep the order in which they were added.
    std::ranges::stable_sort(listData, {}, &ScoreKlasemen::urutan);
    const auto table = Path::fromText(text("soccer_klasemen/", game_id, "/", periode));
    check(table.has_value(), "\"", periode, "\" is no period");
    std::map<Path, Value> rows;
    for (const ScoreKlasemen& row : listData) {
        logLine("Klasemen index ", row.tim, " | nilai ", row.nilai);
        // Rows are keyed by club below the table, such as soccer_klasemen/1004/yearly/2020/7. If a
        // club is in the list twice, the row that sorts later replaces the earlier one. The order
        // of the table itself is carried by the urutan field, since the map sorts by path.
        rows[*table / row.tim] = Value::Map{
            {"game_id", row.game_id},
            {"tipe", row.tipe},
            {"tim", row.tim},
            {"jumlah", row.jumlah},
            {"nilai", row.nilai},
            {"win", row.win},
            {"draw", row.draw},
            {"gm", row.gm},
            {"gk", row.gk},
            {"urutan", row.urutan},
            {"last_update", Utiliti::GetTimeMillis()},
            {"last_update_str", Utiliti::getTanggal()}};
    }
    // All clubs go out in a single update, after the loop has built every row.
    WriteAsTool(std::move(rows));
}
