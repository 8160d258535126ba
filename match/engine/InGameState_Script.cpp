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

// Brings the match controller from scene load to a state in which a match can start. onStart
// either takes a short path for scenes without a ball or launches a chain of timed routines.
// StartAsync waits for a delay and the backend, sets initDone, and leaves slower work to
// InitFormasiAndPosisi and initLaterProps. These look up the men and marks by scene path and store
// them in the controller's shared arrays, which the rest of the match reads. The table below
// exposes fields by name.
static auto controllerExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(OnGameMode)
        .FIELD(state)
        .FIELD(sphereState)
        .FIELD(prepareToKickOffStep)
        .FIELD(score_kita)
        .FIELD(score_lawan)
        .FIELD(goalerKita)
        .FIELD(goalerLawan)
        .FIELD(bFirstHalf)
        .FIELD(istirahatBabakUrutan)
        .FIELD(sphere)
        .FIELD(inGameExtended)
        .FIELD(keeper)
        .FIELD(keeper_oponent)
        .FIELD(keeper_script)
        .FIELD(keeper_oponent_script)
        .FIELD(center)
        .FIELD(gawangKita)
        .FIELD(gawangLawan)
        .FIELD(komponenUtama)
        .FIELD(komponenPemain)
        .FIELD(komponenPemainChallenge)
        .FIELD(komponenTrigger)
        .FIELD(targetGoal)
        .FIELD(popupKickOff)
        .FIELD(minimapScreen)
        .FIELD(contentLegenda)
        .FIELD(popupCelebrationSkip)
        .FIELD(popupCelebrationSkipNoPlay)
        .FIELD(ChangeCelebrationMenu_1)
        .FIELD(ChangeCelebrationMenu_2)
        .FIELD(scoreThin_Time)
        .FIELD(scoreThin_Stadion)
        .FIELD(scoreThin_AliasKita)
        .FIELD(scoreThin_AliasLawan)
        .FIELD(scoreThin_ScoreKita)
        .FIELD(scoreThin_ScoreLawan);

// The last three delays all count from the moment StartAsync gets past the backend: later props
// come after 1 s, the player groups after 1.5 s, the teams after 2.5 s.
constexpr float kStartUpDelay_s = 4.3f, kGroupsAfter_s = 1.5f, kTeamsAfter_s = 2.5f, kLaterPropsAfter_s = 1;
constexpr int kAimsAtAGoal = 10, kPlacesOfACelebration = 8;

/// A mark that the rules cannot do without.
static Ref<Object> PitchMark(const std::string& path) {
    const auto mark = find<Object>("Main/PosisiDanFormasi/" + path);
    // Stops at the lookup with the path in the message, so that no empty reference gets into the
    // arrays of marks.
    check(bool(mark), "the pitch has no mark \"", path, "\"");
    return mark;
}

// Both ends are included and the order follows the numbers: 6 to 10 gives five marks, with number
// 6 at index 0.
static std::vector<Ref<Object>> PitchMarks(std::string_view prefix, int first, int last) {
    std::vector<Ref<Object>> marks;
    for (int number = first; number <= last; ++number) marks.push_back(PitchMark(text(prefix, number)));
    return marks;
}

void InGameState_Script::onStart() {
    state = HOME_APP_MENU;
    OnGameMode = false;
    initDone = false;
    // Leaves before InitPosisiGawang, which reads both goals.
    if (!sphere) return void(start(StartWithoutPitch()));
    FindItemButtons();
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
    // The factor clears x and keeps height and z, so (3, 0, 50) becomes (0, 0, 50).
    gawangKitaPosisi = gawangKita->position() * Vec3{0, 1, 1};
    gawangLawanPosisi = gawangLawan->position() * Vec3{0, 1, 1};
}

Routine InGameState_Script::StartAsync() {
    co_await GameSeconds(kStartUpDelay_s);
    // Until this holds, nothing below runs and initDone stays false.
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
    // The men are still missing here, as InitFormasiAndPosisi has only begun its wait. Code that
    // needs them must ask AreTeamsReady, not initDone.
    initDone = ready = true;
    PayUnclaimedBonus();
    MoveInArr({komponenUtama});

    co_await GameSeconds(kGroupsAfter_s);
    MoveInArr({komponenPemain, komponenPemainChallenge, komponenTrigger});
}

static GoalCelebration::Arrangement CelebrationPlaces(std::string_view side, size_t number) {
    const std::string formation = text("FormasiSelebrasiGol/", side, "/Formasi_Gol_", side, '_', number, '/');
    auto places = PitchMarks(formation + "posisi_", 0, kPlacesOfACelebration - 1);
    // The ball's mark goes in front and shifts the men by one: index 0 is Sphere, index 1 is
    // posisi_0, index 8 is posisi_7.
    places.insert(places.begin(), PitchMark(formation + "Sphere"));
    return places;
}

// There is no further wait after the first. AreTeamsReady looks only at the last place of each
// team, so a wait added below the loop would let it say yes before roles, aims and celebration
// places are filled in.
Routine InGameState_Script::InitFormasiAndPosisi() {
    co_await GameSeconds(kTeamsAfter_s);
    for (const Ref<Player_Script>& man : findAll<Player_Script>(*inGameExtended->parentPemain)) {
        // Any other tag counts as the computer's team. The man's number is his index, so numbers
        // must be unique within a team and fit the array.
        const bool users = man->object().tag == tags::kPlayerKita;
        (users ? players : oponents).at(man->no) = man->object();
        (users ? playersScript : oponentsScript).at(man->no) = man;
    }
    initRole(tags::kPlayerKita, "4-4-2");
    initRole(tags::kPlayerLawan, "4-4-2");
    sasaranTargetGawangKita = PitchMarks("PosisiTargetGol/GawangKita/Posisi_", 1, kAimsAtAGoal);
    sasaranTargetGawangLawan = PitchMarks("PosisiTargetGol/GawangLawan/Posisi_", 1, kAimsAtAGoal);
    // Folders count from 1, so i = 0 reads Formasi_Gol_Kita_1. The user's array sets the count for
    // both teams.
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
    posisiTikiTakaLawan = PitchMarks("Posisi_Tiki_Taka_Lawan/tiki_taka_lawan_", 1, 5);
    posisiTikiTakaCore = PitchMarks("Posisi_Tiki_Taka_Kita_Core/tiki_taka_", 1, 3);
    posisiTikiTakaSayap = PitchMarks("Posisi_Tiki_Taka_Kita_Sayap/tiki_taka_", 1, 3);
}

void InGameState_Script::InitGoalTarget() {
    goalTargetLawanAkuratArr = PitchMarks("GoalTargetOnLawan/goal_target_lawan_", 1, 5);
    // Same group of marks as above: 1 to 5 and 6 to 10 must stay apart, since only the number
    // tells the two kinds from each other.
    goalTargetLawanNyarisArr = PitchMarks("GoalTargetOnLawan/goal_target_lawan_", 6, 10);
}

void InGameState_Script::LookAtCustom(Object& source, Vec3 target) {
    // The target is moved to the source's own height, so the source turns only sideways: from y =
    // 1, a ball at y = 0 is looked at as if it were at y = 1.
    source.lookAt(atHeight(target, source.position().y));
}
