/*
 * Fills the big scoreboard with teams, score, time, formations and both line-ups, and draws the
 * banner that follows the active man. The board's texts are written first, and it moves in after a
 * short wait if the game is still on and no countdown is running. The line-ups are left as they
 * are until squads and teams are ready. The banner remembers the man and the level it last showed,
 * and changes its drawing or its target only when these differ.
 */
#include "config/Wordings.hpp"
#include "content/ClassRuntime.hpp"
#include "content/PemainNamaManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/control/PowerManager_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Labels.hpp"
#include "modes/InGameExtended.hpp"

namespace {

constexpr float kScoreboardComes_s = 0.2f;
constexpr Vec3 kBannerOverHead_m{0, 0.6f, 0};
constexpr Vec2 kBannerAside{0, 20};

/// Levels beyond the last drawing begin at the first again.
const std::string& DrawingOfLevel(const std::vector<std::string>& drawings, int level) {
    // With 5 drawings, level 7 gives 7 % 5 = 2, the third one. Levels below 0 count as 0, since a
    // negative number would turn into a huge index. The list must not be empty, as its size is the
    // divisor.
    return drawings.at(size_t(std::max(level, 0)) % drawings.size());
}

void FillLineUpRow(PemainPowerItem_Script& row, size_t entry, std::string_view name, int level, float form) {
    row.nama->text(Utiliti::trimmed(name));
    row.noTxt->text(text(entry + 1));
    row.powerValue = level;
    // The form comes in percent and the bar wants a share: 64 becomes 0.64. Both values are set
    // before SetUI is called.
    row.powerBarProcentage = form / 100;
    row.SetUI();
    row.power->art(DrawingOfLevel(InGameState_Script::instance->powerLevelSprite, level));
}

}   // namespace

void InGameState_Script::Klik_Scorebig_Open() { start(ShowScorebarBig()); }

Routine InGameState_Script::ShowScorebarBig() {
    isOnPrepareKickOffCamera = true;
    if (ClassRuntime::instance->teamKita) RefreshScoreBigProps();
    // The clock is asked as well as the text: at 0 the board shows "00:00" whatever timeText still
    // holds.
    scoreBig_Time->text(ScorerTimeHUD::instance->timeMatch > 0 && !timeText.empty() ? timeText : "00:00");
    formasiLabelKitaTxt->text(InGameExtended::instance->GetFormasiKita_Label());
    formasiLabelLawanTxt->text(InGameExtended::instance->GetFormasiLawan_Label());
    LoadPopupScoreBig();
    co_await GameSeconds(kScoreboardComes_s);
    if (OnGameMode && !kickOffCountdown.running()) MoveInArr(popupScoreBig);   // he may have begun meanwhile
}

void InGameState_Script::RefreshScoreBigProps() {
    const auto& context = *ClassRuntime::instance;
    scoreBig_AliasKita->text(context.teamKita->alias);
    scoreBig_AliasLawan->text(context.teamLawan->alias);
    scoreBig_ScoreKita->text(text(score_kita));
    scoreBig_ScoreLawan->text(text(score_lawan));
    scoreBig_Stadion->text(Wordings::Shown(text("LIVE : ", OnOneLine(context.namaStadion))));
}

void InGameState_Script::Click_Setting_TeamName_Apply() {
    const auto& context = *ClassRuntime::instance;
    // Each team is tested by itself, so one name can be renewed while the other team is not there.
    if (context.teamKita) scoreBig_AliasKita->text(context.teamKita->alias);
    if (context.teamLawan) scoreBig_AliasLawan->text(context.teamLawan->alias);
    LoadPopupScoreBig();
}

void InGameState_Script::LoadPopupScoreBig() {
    constexpr size_t kRows = PerformanceClass::kEntries;
    const auto* squads = PerformanceClass::instance.get();
    // The pointer is tested before the list behind it is read, so the order of these conditions
    // must stay.
    if (!squads || squads->performanceLawanArr_Old.size() < kRows || !AreTeamsReady()) return;   // no match yet
    const auto& context = *ClassRuntime::instance;
    const auto ourNames = PemainNamaManager_Script::ValidateCustomNamaPemain(context.teamKitaId),
               theirNames = PemainNamaManager_Script::ValidateCustomNamaPemain(context.teamLawanId);
    for (size_t i = 0; i < kRows; ++i) {
        const int ours = std::max(squads->performanceKitaArr_Old[i], 0),
                  theirs = std::max(squads->performanceLawanArr_Old[i], 0);
        // A missing name on either side skips the pair, and both rows keep what they showed. The
        // loop goes on, as later entries may still have names.
        if (i >= ourNames.size() || i >= theirNames.size() || ourNames[i].empty()) continue;
        // Two lists feed each row: the one ending in _Old gives the level, the other the form in
        // percent.
        FillLineUpRow(*scbPemainKitaArr.at(i), i, ourNames[i], ours, squads->performanceKitaArr[i]);
        FillLineUpRow(*scbPemainLawanArr.at(i), i, theirNames[i], theirs, squads->performanceLawanArr[i]);
    }
    ApplyNameToPlayer();
    CekStamina();
    ShowSquadPower();
}

/// On the way to its refill.
void InGameState_Script::ShowSquadPower() {
    constexpr float kTired_percent = 25;
    // Exactly 25 does not count as tired yet; below it the warning is put before the number and
    // the field turns red.
    const bool tired = avgPowerTimKita < kTired_percent;
    const std::string power = text(avgPowerTimKita, " %");
    scoreBig_Power->text(tired ? text(Ui::translated("UI_POWER_TOO_LOW"), " · ", power) : power);
    // The colour belongs to the field around the number, so the label needs a parent that has a
    // widget.
    scoreBig_Power->object().parent()->get<Widget>()->set("fill", tired ? "red2" : "night0/62");
}

// ---- one man's form ----

void InGameState_Script::ShowPopupPerformanceActivePlayer() {
    // The flag alone is no proof: menu and changes of state hide the banner with all other panels.
    popupPerformanceActivePlayerState = true;
    popupPerformanceActivePlayer->setActive(true);
}

void InGameState_Script::HidePopupPerformanceActivePlayer() {
    // Acts only if the banner was shown through its flag, so repeated calls do nothing more.
    if (std::exchange(popupPerformanceActivePlayerState, false)) popupPerformanceActivePlayer->setActive(false);
}

void InGameState_Script::DrawPopupPerformanceActivePlayer(Object& man, int power, std::string_view nama) {
    popupPerformanceBannerActivePlayerText->text(Utiliti::trimmed(nama));
    // The exchange stores the new level and returns the old one, so the drawing is set again only
    // after a change.
    if (std::exchange(activePlayerLevelShown, power) != power)
        popupPerformanceBannerActivePlayerImage->art(DrawingOfLevel(popupPerformanceEditorSpriteArr, power));
    // Men are told apart by their address. The new one is already stored when follow is called, so
    // the banner is tied to him and not to the man before.
    if (std::exchange(activePlayerShown, man).get() != &man)
        popupPerformanceActivePlayer->get<Widget>()->follow(activePlayerShown, "Head", kBannerOverHead_m, kBannerAside);
}
