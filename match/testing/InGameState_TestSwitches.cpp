// The developers' switches, and their short cuts to a situation.
#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "content/ClassRuntime.hpp"
#include "core/LogManager_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/control/loop.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/Corner_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/testing/DebuggerPemain_Script.hpp"
#include "modes/MomenGol_Script.hpp"

static auto testSwitchesExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(arrDebuggingKita)
        .FIELD(arrDebuggingLawan)
        .FIELD(player3D)
        .FIELD(togglePlayer3D)
        .FIELD(stadiumBoxyObj)
        .FIELD(stadiumCircleObj)
        .FIELD(pemainParent)
        .FIELD(objectDummy)
        .FIELD(popupPerformanceDistanceToGawangMusuh)
        .FIELD(penandaOnDevelopment)
        .FIELD(playerTester)
        .FIELD(kiperTester)
        .FIELD(goalKeeperLawan)
        .FIELD(momen1)
        .FIELD(momen2)
        .FIELD(xSpeed)
        .FIELD(test_kiper_arah)
        .FIELD(test_kiper_ketinggian)
        .FIELD(tipeTest)
        .FIELD(testStep)
        .FIELD(TEST_STEP_KICK)
        .HANDLER(Click_Hide_Dev_Mode)
        .HANDLER(Klik_Test_ChangeTargetFrameRate)
        .HANDLER(_Click_Toggle_Player_DetektorArah)
        .HANDLER(_Click_Toggle_Player_DetektorPemain)
        .HANDLER(_Click_Toggle_Player_DetektorMesh)
        .HANDLER(_Click_Toggle_Disable_Trigger)
        .HANDLER(_Click_Toggle_Disable_Collision)
        .HANDLER(_Click_Toggle_Disable_AnimatorIK)
        .HANDLER(_Click_Toggle_Player)
        .HANDLER(_Click_Toggle_Player_Logic)
        .HANDLER(_Click_Toggle_Stadium_Luar)
        .HANDLER(Klik_Test_SizePemainAdd)
        .HANDLER(Klik_Test_SizePemainReduce)
        .HANDLER(Klik_Test_Send_Clasico_Score)
        .HANDLER(Klik_Test_Speed_Score)
        .HANDLER(_Click_Test_Pinalti)
        .HANDLER(Click_Testing_CornerKickKita)
        .HANDLER(Click_Testing_CornerKickLawan)
        .HANDLER(_Klik_Test_Momen_Gol)
        .HANDLER(_Klik_Test_Momen_Corner)
        .HANDLER(Klik_Test_AddZ)
        .HANDLER(Klik_Testing_BlendTree)
        .HANDLER(_Click_Test_ThrowInAnimasi)
        .HANDLER(_Click_Test_Gerakan)
        .HANDLER(Klik_Testing_KiperAnimasi)
        .HANDLER(_Click_Test_Kiper_Gerakan)
        .HANDLER(TestKiperRebutanBolaOri)
        .HANDLER(TestPassHandOri)
        .HANDLER(TestBolaAtasKiperOri)
        .HANDLER(TestBolaAtasPemainOri)
        .HANDLER(TestBolaAtasPemainDuoRebutanOri);

// ---- looking in

void InGameState_Script::DebugGrafik() {
    // Pairs panel and man by index, so a team must have at least as many men as there are panels.
    // Panels of a team that is switched off are hidden on each call, which costs little as
    // HideState acts just on a visible one.
    const auto showIf = [](bool shown, const auto& panels, const auto& team) {
        for (size_t no = 0; no < panels.size(); ++no)
            if (shown) panels[no]->ShowState(*team[no]);
            else panels[no]->HideState();
    };
    // A negative value shows both teams, 0 ours, 1 theirs, and any higher value neither.
    showIf(isDebugGrafik_OnTeam <= 0, arrDebuggingKita, playersScript);
    showIf(isDebugGrafik_OnTeam < 0 || isDebugGrafik_OnTeam == 1, arrDebuggingLawan, oponentsScript);
}

// Builds the text anew from the match's present values and changes nothing. Distances and
// positions are cut to whole metres, and the states appear as their numbers.
std::string InGameState_Script::DrawDebug() const {
    const auto about = [this](const GoalKeeper_Script& goalie) {
        return text("state ", int(goalie.state), ", ", int(distance(goalie.position(), sphere->position())),
                    " m from the ball");
    };
    return text("state ", int(state), ", ball ", sphereState, ", kick-off step ", prepareToKickOffStep, ", goals ",
                score_kita, ":", score_lawan, "\npasses to z ", int(sasaranPassingKita->position().z), " / ",
                int(sasaranPassingLawan->position().z), "\nour keeper: ", about(*keeper_script),
                "\ntheir keeper: ", about(*keeper_oponent_script));
}

// ---- switches

static bool Flipped(bool& value) { return value = !value; }

// The flag is flipped in the capture, which is evaluated once when the lambda is made, so all men
// get the same value. Inside the body it would flip again for each man and leave them in turns on
// and off. The switches below work in the same way.
void InGameState_Script::_Click_Toggle_Player_DetektorArah() {
    ForEachMan([on = Flipped(togglePlayerDetektorArah)](Player_Script& man) { man.EnableDetektorArah(on); });
}
void InGameState_Script::_Click_Toggle_Player_DetektorPemain() {
    ForEachMan([on = Flipped(togglePlayerDetektorPemain)](Player_Script& man) { man.EnableDetektorPemain(on); });
}
void InGameState_Script::_Click_Toggle_Player_DetektorMesh() {
    ForEachMan([on = Flipped(togglePlayerDetektorMesh)](Player_Script& man) { man.EnableMeshCollider(on); });
}
// In this switch and the two after it the flag means disabled: true turns the feature off for the
// men, the reverse of the detector switches above.
void InGameState_Script::_Click_Toggle_Disable_Trigger() {
    ForEachMan([off = Flipped(isDisableTrigger)](Player_Script& man) { man.isDisableTrigger = off; });
}
void InGameState_Script::_Click_Toggle_Disable_Collision() {
    ForEachMan([off = Flipped(isDisableCollision)](Player_Script& man) { man.isDisableCollision = off; });
}
void InGameState_Script::_Click_Toggle_Disable_AnimatorIK() {
    ForEachMan([off = Flipped(isDisableAnimatorIK)](Player_Script& man) { man.isDisableAnimatorIK = off; });
}
void InGameState_Script::_Click_Toggle_Player() { player3D->setActive(Flipped(togglePlayer3D)); }
// Changes the flag and nothing else; it takes effect where the flag is read.
void InGameState_Script::_Click_Toggle_Player_Logic() { Flipped(playerLogicOff); }

void InGameState_Script::_Click_Toggle_Stadium_Luar() {
    // Flips once here, and the next line reads the result. A second flip there would undo the
    // first and set the two stadium objects to opposite states.
    stadiumBoxyObj->setActive(Flipped(toggleStadium));
    stadiumCircleObj->setActive(toggleStadium);
}

void InGameState_Script::Click_Hide_Dev_Mode() { penandaOnDevelopment->setActive(false); }
void InGameState_Script::Klik_Test_ChangeTargetFrameRate() { Loop::picturesAtMost(targetFrameRateTest); }

// Changes the men's size by tenths and keeps the result in sizePemainInitial, from which the next
// click goes on. The scale is set on their common parent and so reaches everyone below it.
static void ResizeMen(InGameState_Script& match, int tenths) {
    constexpr float kShown_s = 2;
    // Rounding to whole tenths first keeps small float errors from adding up over many clicks: 1.0
    // with one step up is 10 + 1 = 11 tenths, so 1.1. The lower bound of one tenth holds the size
    // at 0.1, as zero or less would make the men vanish or turn inside out.
    const float size = match.sizePemainInitial =
        std::max(std::round(match.sizePemainInitial * 10) + float(tenths), 1.f) / 10;
    match.pemainParent->localScale({size, size, size});
    SplashManager_Script::instance->Show(text("Size Pemain ", size), kShown_s);
}
void InGameState_Script::Klik_Test_SizePemainAdd() { ResizeMen(*this, 1); }
void InGameState_Script::Klik_Test_SizePemainReduce() { ResizeMen(*this, -1); }

// Sends made-up duels, one call per duel and 5 + 4 + 3 + 2 + 1 = 15 with each click. The parameter
// is not used.
void InGameState_Script::Klik_Test_Send_Clasico_Score(int /*score*/) {
    constexpr int kDuels = 1322;
    constexpr struct {
        int kita, lawan, times;
    } kLost[] = {{156, 133, 5}, {136, 156, 4}, {133, 132, 3}, {132, 156, 2}, {134, 136, 1}};
    if (BackendTables::DB_PRE.empty()) return logLine("Made-up duels go into the tables of development builds only.");
    // Every duel is sent as 0 to 1, so in each row `kita` is the loser: the first row makes 156
    // lose to 133 five times.
    for (const auto& [kita, lawan, times] : kLost)
        for (int i = 0; i < times; ++i)
            FirebaseManagement::instance->SendSoccerScore_ClasicoFavorit(kDuels, kita, lawan, 0, 1);
}

// ---- short cuts

void InGameState_Script::Klik_Test_Speed_Score() {
    // Overwrites the goals and the half with the values of the test fields. The match clock is not
    // touched.
    score_kita = test_match_score_kita;
    score_lawan = test_match_score_lawan;
    bFirstHalf = test_match_babak;
}

// Starts no penalties itself. It sets the kind of match, the level, the half and a clock far past
// the usual time, and leaves it to the running match to act on them.
void InGameState_Script::_Click_Test_Pinalti() {
    constexpr int kCup = 1, kFinal = 5;
    ClassRuntime::instance->tipe = kCup;
    // The level is kept both in the match and in ClassRuntime, so both are set together to stay
    // equal.
    currentLevel = ClassRuntime::instance->level = kFinal;
    bFirstHalf = 1;
    ScorerTimeHUD::instance->timeMatch = 99999;
}

// Makes the man the last to have touched the ball, which both corner short cuts need before the
// ball goes out. The ball is freed first, so that it is not still held when it is put on him.
static void LetTouchLast(InGameState_Script& match, Player_Script& man) {
    match.sphere->Free();
    man.EnableCollider(true);
    match.sphere->SetPosition(man.position());
    match.SetLastTouched(man.object());
}

// Our man touches last, then the ball is shot over the line by physics, so the match has to find
// the corner itself.
void InGameState_Script::Click_Testing_CornerKickLawan() {
    constexpr Vec3 kFrom{20, 3.255f, -50}, kTowards{20, 4.255f, -60}, kLift_N{0, 3000, 0};
    LetTouchLast(*this, *playersScript[0]);
    // Replaces the place that LetTouchLast gave the ball; the touch it recorded stays.
    sphere->SetPosition(kFrom);
    objectDummy->place(kTowards);
    // The aim is 10 m farther in z and 1 m higher. The ball must be turned before the next line,
    // which pushes it along its own forward direction, with a strength drawn by chance and a fixed
    // lift.
    sphere->object().lookAt(objectDummy->position());
    sphere->rgBody->pushOnce(sphere->object().forward() * chance.real(5000, 12000) + kLift_N);
}

// The counterpart with an opponent as the last to touch. Here the corner is called for directly
// and the ball does not have to cross the line.
void InGameState_Script::Click_Testing_CornerKickKita() {
    LetTouchLast(*this, *oponentsScript[0]);
    cornerLawan->SetManualGoalKeeperEvent(false);
}

// Puts our man 9 and the ball where the stored moment has its owner and its ball. Load comes
// first, as both are read from the moment afterwards.
void InGameState_Script::PlacePlayerToMomen(MomenGol_Script& momen) {
    constexpr Vec3 kHomeAhead{0, 0, 7};
    momen.Load();
    Player_Script& striker = *playersScript[9];
    striker.object().place(momen.owner->object().position());
    striker.state = Player_State::CONTROLLING;
    // Taken from his new position, so his home lies 7 m ahead in z of where the moment begins and
    // not at his usual place.
    striker.initialPosition = striker.position() + kHomeAhead;
    sphere->SetPosition(momen.sphere->object().position());
    // He gets the ball after it was moved, so the scene begins with him in control.
    sphere->GiveTo(striker);
}

// Sets the moment's own clock to 0 of 10, places striker and ball, and lets the match play. The
// play state comes after the placing, so the match does not run on with the old positions.
static void BeginStoredMoment(InGameState_Script& match, MomenGol_Script& moment) {
    match.momenTimeElapsed = 0;
    match.momenMode = true;
    match.momenTimeMax = 10;
    match.PlacePlayerToMomen(moment);
    match.state = InGameState::PLAYING;
    ScorerTimeHUD::instance->timeMatch = 0;
}

void InGameState_Script::_Klik_Test_Momen_Gol() { BeginStoredMoment(*this, *momen1); }

void InGameState_Script::_Klik_Test_Momen_Corner() {
    BeginStoredMoment(*this, *momen2);
    // The shared start has just given the ball to our striker. For a corner it must be loose and
    // last touched by an opponent, so both are put right afterwards; done before, the start would
    // undo the release.
    sphere->Free();
    SetLastTouched(oponents[2]);
}
