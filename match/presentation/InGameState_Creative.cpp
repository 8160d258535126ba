// The menu's ways into the editors of looks and names, and its table of the champions' dances.
#include "app/AudioManager_Script.hpp"
#include "content/PemainNamaManager_Script.hpp"
#include "content/PilihTimManager_Script.hpp"
#include "content/PilihTimUmumManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "cosmetics/GolTextureManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

static auto creativeExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(CelebrasiItemTextArr)
        .FIELD(menu_SelebrasiText)
        .FIELD(popupSelebrasi)
        .HANDLER(Click_Setting_Kreatif_Stadium)
        .HANDLER(Click_Setting_Kreatif_Koreografi)
        .HANDLER(Click_Setting_Kreatif_GoalEffects)
        .HANDLER(Click_Setting_Kreatif_GoalExpression)
        .HANDLER(Click_Setting_Kreatif_GoalCelebration)
        .HANDLER(Click_Setting_Kreatif_GoalDance)
        .HANDLER(Click_Setting_Kreatif_FireballEffects)
        .HANDLER(Click_Setting_Kreatif_PlayerName)
        .HANDLER(Click_Setting_Kreatif_TeamName)
        .HANDLER(Click_Setting_Kreatif_TeamName_Kita)
        .HANDLER(Click_Setting_Kreatif_TeamName_Lawan)
        .HANDLER(Klik_Menu_Koreo_Display)
        .HANDLER(Click_Setting_SelebrasiActivate)
        .HANDLER(Klik_TestSelebrasiData)
        .HANDLER(OpenChampionsDances);

namespace {
// These numbers are stored as they stand, so giving them other values would change the meaning of
// tables already saved.
enum DanceStatus { kDanceOff, kDanceOn };   // any other number: locked
// The first limit counts characters of the stored text, not dances: "1-1" is too short, "1-1-0" is
// read.
constexpr size_t kShortestDanceTable = 5, kDancesOnAtFirst = 4;

/// The editor, after the click of the button that asks for it.
template <class Editor>
Editor& AfterClick() {
    // The click is played before the caller opens anything on the returned editor, whose instance
    // must exist by then.
    AudioManager_Script::instance->PlayAudioKlik();
    return *Editor::instance;
}

const char* DanceStatusLabel(int status) {
    return status == kDanceOff ? "TIDAK AKTIF" : status == kDanceOn ? "AKTIF" : "LOCKED";
}
}   // namespace

// ---- editors

void InGameState_Script::Click_Setting_Kreatif_Stadium() { AfterClick<StadiumManager_Script>().Klik_Open(); }
void InGameState_Script::Click_Setting_Kreatif_Koreografi() { AfterClick<KoreoManager_Script>().Klik_Open(); }
void InGameState_Script::Click_Setting_Kreatif_GoalEffects() { AfterClick<GoalEffectsManager_Script>().Klik_Open(); }
void InGameState_Script::Click_Setting_Kreatif_GoalDance() { AfterClick<DanceManager_Script>().Klik_Open(); }
void InGameState_Script::Click_Setting_Kreatif_PlayerName() { AfterClick<PemainNamaManager_Script>().Klik_Open(); }

void InGameState_Script::Click_Setting_Kreatif_GoalExpression() {
    AfterClick<GolTextureManager_Script>().Klik_Setting_ParticleGol_Open();
}

void InGameState_Script::Click_Setting_Kreatif_GoalCelebration() {
    AfterClick<CelebrationManager_Script>().Klik_Open();
}

void InGameState_Script::Click_Setting_Kreatif_FireballEffects() {
    AfterClick<FireballEffectsManager_Script>().Klik_Open();
}

// Both team choosers are put away before the name editor opens. The click sound comes from
// Click_Setting_Kreatif_PlayerName, so it is not played here as well.
void InGameState_Script::Click_Setting_Kreatif_TeamName() {
    PilihTimManager_Script::instance->Hide();
    PilihTimUmumManager_Script::instance->Hide();
    Click_Setting_Kreatif_PlayerName();
}

void InGameState_Script::Click_Setting_Kreatif_TeamName_Kita() {
    AfterClick<PemainNamaManager_Script>().Klik_Open_TimKita();
}

void InGameState_Script::Click_Setting_Kreatif_TeamName_Lawan() {
    AfterClick<PemainNamaManager_Script>().Klik_Open_TimLawan();
}

void InGameState_Script::Klik_Menu_Koreo_Display() {
    KoreoManager_Script& stands = *KoreoManager_Script::instance;
    stands.ResetLoadState();
    // The count before the click decides: 0, 2 and 4 take the first branch, 1, 3 and 5 the second.
    if (indexKoreoDisplay++ % 2 == 0) stands.LoadOnKitaMenang();
    else stands.LoadOnLawanMenang();
    stands.Klik_Preview();   // else it would stand still with the match, behind the menu
}

// ---- the table of dances

void InGameState_Script::OpenChampionsDances() {
    AudioManager_Script::instance->PlayAudioKlik();
    popupSelebrasi->setActive(true);
}

void InGameState_Script::SelebrasiLoad() {
    const std::string stored = store().getData(SELEBRASI_SETING_TABLE, "");
    if (stored.size() < kShortestDanceTable) {
        // With nothing usable stored, the first four dances are switched on and the others keep
        // the status they have. Nothing is saved here; initSelebrasiAvailable does that
        // afterwards.
        std::fill_n(CelebrasiGolStatus.begin(), kDancesOnAtFirst, kDanceOn);
        return;
    }
    const auto pieces = Utiliti::split(stored, "-");
    // The shorter of the two sets the limit: surplus pieces are ignored, and dances without a
    // piece keep their status. 1-0-2 makes the first on, the second off and the third locked.
    for (size_t i = 0; i < std::min(pieces.size(), CelebrasiGolStatus.size()); ++i)
        CelebrasiGolStatus[i] = Utiliti::parseInt(pieces[i]);
}

void InGameState_Script::SelebrasiSave() {
    std::string stored;
    // Gives text such as 1-1-0-2. The hyphen divides the entries, so a status must not be
    // negative.
    for (const int status : CelebrasiGolStatus) stored += text(stored.empty() ? "" : "-", status);
    store().saveData(SELEBRASI_SETING_TABLE, stored);
}

// Brings the labels and the list of active dances into line with the stored table, then writes the
// table back, which also stores the defaults of a first start.
void InGameState_Script::initSelebrasiAvailable() {
    SelebrasiLoad();
    CelebrasiGolAktifList.clear();
    for (size_t i = 0; i < CelebrasiGolStatus.size(); ++i) {
        const int status = CelebrasiGolStatus[i];
        // There may be fewer labels than dances; a dance without one still counts.
        // GolCelebStyleDanceArr, though, needs an entry for every dance that can be on.
        if (i < CelebrasiItemTextArr.size()) {
            CelebrasiItemTextArr[i]->text(DanceStatusLabel(status));
            CelebrasiItemTextArr[i]->chosen(status == kDanceOn);
        }
        if (status == kDanceOn) CelebrasiGolAktifList.emplace_back(Player_Script::GolCelebStyleDanceArr[i]);
    }
    SelebrasiSave();
}

void InGameState_Script::Click_Setting_SelebrasiActivate(int no) {
    // A number outside the table makes at() throw; a negative one becomes a huge size_t and ends
    // the same way.
    int& status = CelebrasiGolStatus.at(size_t(no));
    status = status == kDanceOff ? kDanceOn : kDanceOff;
    // Must come before initSelebrasiAvailable, which reads the store back over CelebrasiGolStatus
    // and would undo the change.
    SelebrasiSave();
    initSelebrasiAvailable();
    // No active dance shows as RANDOM, three as "3 AKTIF".
    menu_SelebrasiText->text(CelebrasiGolAktifList.empty() ? "RANDOM " : text(CelebrasiGolAktifList.size(), " AKTIF"));
}

void InGameState_Script::Klik_TestSelebrasiData() {
    // An empty text is below the shortest length, so the load that follows takes the way of a
    // first start.
    store().saveData(SELEBRASI_SETING_TABLE, "");
    initSelebrasiAvailable();
}
