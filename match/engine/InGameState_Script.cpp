// The controller's start-up: once a scene.
#include "match/engine/InGameState_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto controllerExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .field("OnGameMode", &InGameState_Script::OnGameMode)
        .field("state", &InGameState_Script::state)
        .field("sphereState", &InGameState_Script::sphereState)
        .field("prepareToKickOffStep", &InGameState_Script::prepareToKickOffStep)
        .field("score_kita", &InGameState_Script::score_kita)
        .field("score_lawan", &InGameState_Script::score_lawan)
        .field("goalerKita", &InGameState_Script::goalerKita)
        .field("goalerLawan", &InGameState_Script::goalerLawan)
        .field("bFirstHalf", &InGameState_Script::bFirstHalf)
        .field("istirahatBabakUrutan", &InGameState_Script::istirahatBabakUrutan)
        .field("sphere", &InGameState_Script::sphere)
        .field("inGameExtended", &InGameState_Script::inGameExtended)
        .field("keeper", &InGameState_Script::keeper)
        .field("keeper_oponent", &InGameState_Script::keeper_oponent)
        .field("keeper_script", &InGameState_Script::keeper_script)
        .field("keeper_oponent_script", &InGameState_Script::keeper_oponent_script)
        .field("center", &InGameState_Script::center)
        .field("gawangKita", &InGameState_Script::gawangKita)
        .field("gawangLawan", &InGameState_Script::gawangLawan)
        .field("komponenUtama", &InGameState_Script::komponenUtama)
        .field("komponenPemain", &InGameState_Script::komponenPemain)
        .field("komponenPemainChallenge", &InGameState_Script::komponenPemainChallenge)
        .field("komponenTrigger", &InGameState_Script::komponenTrigger)
        .field("targetGoal", &InGameState_Script::targetGoal)
        .field("popupKickOff", &InGameState_Script::popupKickOff)
        .field("minimapScreen", &InGameState_Script::minimapScreen)
        .field("contentLegenda", &InGameState_Script::contentLegenda)
        .field("popupCelebrationSkip", &InGameState_Script::popupCelebrationSkip)
        .field("popupCelebrationSkipNoPlay", &InGameState_Script::popupCelebrationSkipNoPlay)
        .field("ChangeCelebrationMenu_1", &InGameState_Script::ChangeCelebrationMenu_1)
        .field("ChangeCelebrationMenu_2", &InGameState_Script::ChangeCelebrationMenu_2)
        .field("scoreThin_Time", &InGameState_Script::scoreThin_Time)
        .field("scoreThin_Stadion", &InGameState_Script::scoreThin_Stadion)
        .field("scoreThin_AliasKita", &InGameState_Script::scoreThin_AliasKita)
        .field("scoreThin_AliasLawan", &InGameState_Script::scoreThin_AliasLawan)
        .field("scoreThin_ScoreKita", &InGameState_Script::scoreThin_ScoreKita)
        .field("scoreThin_ScoreLawan", &InGameState_Script::scoreThin_ScoreLawan);

constexpr float kStartUpDelay_s = 4.3f, kGroupsAfter_s = 3, kTeamsAfter_s = 5, kLaterPropsAfter_s = 1;
constexpr int kAimsAtAGoal = 10, kPlacesOfACelebration = 8;

/// A mark that the rules cannot do without.
static Ref<Object> PitchMark(const std::string& path) {
    const auto mark = find<Object>("Main/PosisiDanFormasi/" + path);
    check(bool(mark), "the pitch has no mark \"", path, "\"");
    return mark;
}

static std::vector<Ref<Object>> PitchMarks(std::string_view prefix, int first, int last) {
    std::vector<Ref<Object>> marks;
    for (int number = first; number <= last; ++number) marks.push_back(PitchMark(text(prefix, number)));
    return marks;
}

void InGameState_Script::onStart() {
    state = HOME_APP_MENU;
    OnGameMode = false;
    initDone = false;
    if (!sphere) return void(start(StartWithoutPitch()));
    start(StartAsync());
    InitPosisiGawang();
}

/// The developers' screens have the services but no pitch, and the store waits for initDone all the same.
Routine InGameState_Script::StartWithoutPitch() {
    start(UpdateReklame());
    co_await Until([] { return GlobalClass::ready; });
    initDone = ready = true;
}

void InGameState_Script::InitPosisiGawang() {
    gawangKitaPosisi = gawangKita->position() * Vec3{0, 1, 1};
    gawangLawanPosisi = gawangLawan->position() * Vec3{0, 1, 1};
}

Routine InGameState_Script::StartAsync() {
    co_await GameSeconds(kStartUpDelay_s);
    co_await Until(FirebaseManagement::HasBeenOnLine);

    SetTimeScale(1);
    start(InitFormasiAndPosisi());
    timeToLoadScorebar = ScorerTimeHUD::instance->timeMatch = 0;
    bFirstHalf = 0;
    isOnDynamic = true;
    start(initLaterProps());
    start(UpdateReklame());
    start(LoadFacebook());
    FirebaseEventLog("login");
    isFpsSentToFirebase = false;
    initSelebrasiAvailable();
    LoadSettingAudioOnOff();
    initDone = ready = true;
    PayUnclaimedBonus();
    MoveInArr({komponenUtama});

    co_await GameSeconds(kGroupsAfter_s);
    MoveInArr({komponenPemain, komponenPemainChallenge, komponenTrigger});
}

static GoalCelebration::Arrangement CelebrationPlaces(std::string_view side, size_t number) {
    const std::string formation = text("FormasiSelebrasiGol/", side, "/Formasi_Gol_", side, '_', number, '/');
    auto places = PitchMarks(formation + "posisi_", 0, kPlacesOfACelebration - 1);
    places.insert(places.begin(), PitchMark(formation + "Sphere"));
    return places;
}

Routine InGameState_Script::InitFormasiAndPosisi() {
    co_await GameSeconds(kTeamsAfter_s);
    for (const Ref<Player_Script>& man : findAll<Player_Script>(*inGameExtended->parentPemain)) {
        const bool users = man->object().tag == tags::kPlayerKita;
        (users ? players : oponents).at(man->no) = man->object();
        (users ? playersScript : oponentsScript).at(man->no) = man;
    }
    initRole(tags::kPlayerKita, "4-4-2");
    initRole(tags::kPlayerLawan, "4-4-2");
    sasaranTargetGawangKita = PitchMarks("PosisiTargetGol/GawangKita/Posisi_", 1, kAimsAtAGoal);
    sasaranTargetGawangLawan = PitchMarks("PosisiTargetGol/GawangLawan/Posisi_", 1, kAimsAtAGoal);
    for (size_t i = 0; i < formasiGolKita.size(); ++i) {
        formasiGolKita[i] = CelebrationPlaces("Kita", i + 1);
        formasiGolLawan[i] = CelebrationPlaces("Lawan", i + 1);
    }
}

Routine InGameState_Script::initLaterProps() {
    co_await GameSeconds(kLaterPropsAfter_s);
    InitGoalTarget();
    UpdateTolvashInAppState();
    initTicker();
    initPosisiThrowIn();
    posisiTikiTakaLawan = PitchMarks("Posisi_Tiki_Taka_Lawan/tiki_taka_lawan_", 1, 5);
    posisiTikiTakaCore = PitchMarks("Posisi_Tiki_Taka_Kita_Core/tiki_taka_", 1, 3);
    posisiTikiTakaSayap = PitchMarks("Posisi_Tiki_Taka_Kita_Sayap/tiki_taka_", 1, 3);
}

void InGameState_Script::InitGoalTarget() {
    goalTargetLawanAkuratArr = PitchMarks("GoalTargetOnLawan/goal_target_lawan_", 1, 5);
    goalTargetLawanNyarisArr = PitchMarks("GoalTargetOnLawan/goal_target_lawan_", 6, 10);
}

void InGameState_Script::LookAtCustom(Object& source, Vec3 target) {
    source.lookAt(atHeight(target, source.position().y));
}
