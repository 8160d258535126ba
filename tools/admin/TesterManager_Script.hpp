#pragma once
#include <span>
#include <string>
#include <vector>

#include "community/leaderboards/ScoreKlasemen.hpp"
#include "engine/core.hpp"

class InputField;
class Text;
class Widget;

/// The testers' panel: other teams and shaders at a press, made-up results, and the backend's jobs.
class TesterManager_Script : public Component {
public:
    static inline Instance<TesterManager_Script> instance;   ///< none outside development builds

    // ---- what is seen (TesterManager_Script.cpp)
    void Klik_Tipe_Shader();
    void Klik_Test_Update_Country(const std::string& kode);
    void Klik_Test_Change_Team();
    void Klik_Test_Change_Koreo(), Klik_Test_Animate_Koreo();
    Routine TestSendChat();   ///< ten rude messages into the competition's channel
    using WebForm = std::vector<std::pair<std::string, std::string>>;
    Routine SendHttpsCommon(std::string mainUrl, WebForm formData, float delay);

    // ---- made-up results (TesterManager_Results.cpp)
    void Klik_Test_Challenge_Top(int step), Klik_Test_Challenge_Top_OnZQV_Indonesia(int step);   ///< nations; clubs
    void SendSoccerScore(std::string_view hashidCustom, int test_soccer_game_id, int test_soccer_jagoan, int tim_kita,
                         int tim_lawan, int score_kita, int score_lawan, int score, int level, int level_max);
    void Test_SendScore_Garuda16(), Test_SendScore_Turnamen(), Test_SendScore_Liga1(), Test_SendScore_Liga2();
    void Test_SendScore_DuelClasico(), Test_SendScore_Persahabatan(), Test_SendScore_Challenge();

    // ---- jobs and standings (TesterManager_Jobs.cpp)
    void SendSoccerTrigger(std::string_view key, int maksimal);
    void SendSoccerTriggerKlasemenInit(std::string_view key, int gameId, std::span<const int> team);
    Routine StartAsync();             ///< triggers every job, within a minute
    void Test_Agregat_Kontribusi();   ///< makes the standings of 2020 anew
    void SaveDataKlasemen(ScoreKlasemen klasemen) { listData.push_back(std::move(klasemen)); }
    void Test_Klasemen_Sorting_And_SaveToServer(int game_id, std::string_view periode);

    Ref<Widget> textNamaTesting;   ///< the effects' tests write what they have played
    Ref<Text> tipeShader;
    bool klasemenInitLiga2 = false;        ///< the second league's standings, not the first's
    std::vector<ScoreKlasemen> listData;   ///< rows collected for them
    Ref<InputField> txtTeamId, inputTimKitaId, inputTimLawanId;

private:
    Run recompute;
};
