/*
 * Serves the testers' panel: its buttons change shader, country, teams and choreography in the
 * running game, and two routines send sample chat messages and a web form. A button's handler
 * reads the panel's input fields, passes the values to the shared managers, and then has the
 * affected parts load again. Those managers must exist by the time a button is pressed. The fields
 * and handlers named below are what the panel is wired to.
 */
#include "tools/admin/TesterManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/device/web.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto testerPanelExposed =
    Exposed<TesterManager_Script>("TesterManager_Script")
        .FIELD(textNamaTesting)
        .FIELD(tipeShader)
        .FIELD(klasemenInitLiga2)
        .FIELD(txtTeamId)
        .FIELD(inputTimKitaId)
        .FIELD(inputTimLawanId)
        .HANDLER(Klik_Tipe_Shader)
        .HANDLER(Klik_Test_Update_Country)
        .HANDLER(Klik_Test_Change_Team)
        .HANDLER(Klik_Test_Change_Koreo)
        .HANDLER(Klik_Test_Animate_Koreo)
        .HANDLER(Klik_Test_Challenge_Top)
        .HANDLER(Klik_Test_Challenge_Top_OnZQV_Indonesia)
        .HANDLER(Test_SendScore_Garuda16)
        .HANDLER(Test_SendScore_Turnamen)
        .HANDLER(Test_SendScore_Liga1)
        .HANDLER(Test_SendScore_Liga2)
        .HANDLER(Test_SendScore_DuelClasico)
        .HANDLER(Test_SendScore_Persahabatan)
        .HANDLER(Test_SendScore_Challenge)
        .HANDLER(Test_Agregat_Kontribusi);

void TesterManager_Script::Klik_Tipe_Shader() {
    auto& stadium = *StadiumManager_Script::instance;
    stadium.Klik_Test_Shader();
    // Read after the click has been passed on, so the label shows the type the stadium has now.
    tipeShader->text(text(stadium.shaderTypeTest));
}

void TesterManager_Script::Klik_Test_Update_Country(const std::string& kode) { store().setCountry(kode); }

void TesterManager_Script::Klik_Test_Change_Team() {
    auto& teams = *ClassRuntime::instance;
    // An empty field leaves its side as it is, so one team can be changed alone. Both sides are
    // set before the teams are loaded.
    if (!inputTimKitaId->text().empty()) teams.SetPropsKita(Utiliti::parseInt(inputTimKitaId->text()));
    if (!inputTimLawanId->text().empty()) teams.SetPropsLawan(Utiliti::parseInt(inputTimLawanId->text()));
    InGameState_Script::instance->LoadTeams();
    InGameState_Script::instance->RefreshScoreBigProps();
}

void TesterManager_Script::Klik_Test_Change_Koreo() {
    ClassRuntime::instance->SetPropsKita(Utiliti::parseInt(txtTeamId->text()));
    KoreoManager_Script::instance->LoadOnKitaMenang();
}

// Applies the typed team first, so the animation runs on that team's choreography.
void TesterManager_Script::Klik_Test_Animate_Koreo() {
    Klik_Test_Change_Koreo();
    KoreoManager_Script::instance->Klik_Animate();
}

Routine TesterManager_Script::TestSendChat() {
    constexpr int kMessages = 10;
    co_await GameSeconds(0.5f);
    for (int number = 0; number < kMessages; ++number) {
        // Looked up again for each message, because the competition may be closed during the pause
        // of a second between two of them. The routine then stops early.
        const auto& competition = ClassRuntime::instance->currentMatch;
        if (!competition) co_return logLine("The test chat needs a competition: open one first.");
        FirebaseManagement::instance->SendChat(
            competition->chat_channel_id, "Penguji", "Bandung", text("wasit goblok si t0lol ", number));
        co_await GameSeconds(1);
    }
}

// The address and the form are taken by value, since they are first used after the delay, when the
// caller's own may be gone.
Routine TesterManager_Script::SendHttpsCommon(std::string mainUrl, WebForm formData, float delay) {
    co_await GameSeconds(delay);
    MyLogger::Log("SendHttpsCommon Start");
    WebCall call{.link = mainUrl, .headers = {text("Content-Type", ": ", "application/x-www-form-urlencoded")}};
    // Names and values are encoded one by one, so that an & or = inside a value does not split the
    // form. The fields a = 1 and b = 2 give a=1&b=2.
    for (const auto& [name, value] : formData)
        call.body += text(call.body.empty() ? "" : "&", inLink(name), "=", inLink(value));
    const WebAnswer answer = co_await WebRequest(call);
    MyLogger::Log("SendHttpsCommon... :: Start ");
    // A good answer with an empty body leaves no line of its own in the log.
    if (!answer.ok()) MyLogger::Log(text("SendHttpsCommon... Error :: ", answer.status, " ", answer.problem));
    else if (!answer.body.empty()) MyLogger::Log("SendHttpsCommon... Sukses :: " + answer.body);
}
