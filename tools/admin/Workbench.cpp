/*
 * Runs the tests, effects and backend probes that the buttons of a development window start.
 * Begin() clears away the previous test and puts the match into TESTING, then onUpdate() lets
 * StepTest() advance the chosen test by one step a frame. When the match leaves its staged states,
 * EndTests() takes back the switches that the tests use. Log lines come in from other threads
 * through NoteLogLine() and wait under a lock until onUpdate() shows them. Nearly all else is a
 * press handed on to the match or to a tool's single instance.
 */
#include "tools/admin/Workbench.hpp"

#include <cstdio>

#include "backend/client/FirebaseManagement.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "engine/base/texts.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/render/wires.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/GUIGraphics.hpp"
#include "match/testing/PathFollower.hpp"
#include "modes/InGameExtended.hpp"
#include "tools/admin/EditorTools.hpp"
#include "tools/admin/PialaSardovanTerbaru.hpp"
#include "tools/admin/TesterManager_Script.hpp"

static auto workbenchExposed =
    Exposed<Workbench>("Workbench")
        .FIELD(window)
        .FIELD(runProps)
        .FIELD(pages)
        .FIELD(stagings)
        .FIELD(jumps)
        .FIELD(console)
        .FIELD(status)
        .FIELD(wires)
        .FIELD(editorTester)
        .FIELD(editorSimple)
        .HANDLER(Toggle)
        .HANDLER(ShowPage)
        .HANDLER(PlayScripted)
        .HANDLER(PlayPasses)
        .HANDLER(PlayShots)
        .HANDLER(ShootNow)
        .HANDLER(PlayCrosses)
        .HANDLER(PlayRuns)
        .HANDLER(NextDance)
        .HANDLER(NextCelebration)
        .HANDLER(NextGoalEffect)
        .HANDLER(NextFireball)
        .HANDLER(Stop)
        .HANDLER(DiveForTestBall)
        .HANDLER(NextOverlay)
        .HANDLER(ToggleTopBar)
        .HANDLER(ToggleSuddenDeath)
        .HANDLER(ToggleMarkers)
        .HANDLER(NextCamera)
        .HANDLER(SendTestChat)
        .HANDLER(TriggerAllJobs)
        .HANDLER(ChooseSecondLeague)
        .HANDLER(ProbeUpload)
        .HANDLER(ProbeDownload)
        .HANDLER(ProbeStandings)
        .HANDLER(SendSampleContribution)
        .HANDLER(ListFiles)
        .HANDLER(AuditVolleys)
        .HANDLER(AuditKeepers);

// Dereferences the instance unchecked, so an InGameState_Script has to exist even for a call that
// merely asks whether there is a match.
static InGameState_Script& TestedMatch() { return *InGameState_Script::instance; }
static bool IsMatchToTest() { return TestedMatch().OnGameMode && TestedMatch().AreTeamsReady(); }
// CHALLENGE_BARVEK counts because PlayCrosses() moves the match on to it from TESTING; without it
// StepTest() would end the crosses at the next frame.
static bool IsStaged() {
    return TestedMatch().state == InGameState::TESTING || TestedMatch().state == InGameState::CHALLENGE_BARVEK;
}

void Workbench::onStart() {
    // logTo() hands back the sink that it replaces. Going through an empty sink first means
    // logBefore is completely assigned before a worker's line can make NoteLogLine() read it.
    logBefore = logTo({});   // before the first line can come to us
    logTo([this](std::string_view line) { NoteLogLine(line); });
    hearsLog = true;
}

Workbench::~Workbench() {
    // A workbench destroyed before onStart() holds an empty logBefore, and handing that over would
    // silence a sink that it never replaced.
    if (hearsLog) logTo(logBefore);
}

// Closing the window stops just the texts and the greying of buttons. A running test, the markers
// and the top bar go on without it.
void Workbench::onUpdate() {
    if (window->active()) {
        console->text(LastLogLines());
        status->text(IsMatchToTest() ? TestedMatch().DrawDebug() : "No match is being played.");
        OfferTools();
    }
    if (wires->active()) DrawMarkers();
    // With the match gone the test is simply forgotten, since EndTests() works on the men of a
    // match.
    if (!IsMatchToTest()) return void(running = Test::None);
    StepTest();
    InGameExtended::instance->StepTestKick();
    if (!showsTopBar) return;
    TestedMatch().DrawTitipan();
    TestedMatch().DrawOtherButton();
    TestedMatch().DrawHistoris();
}

// Three degrees of strictness: pages other than "backend" need a match, stagings also need PLAYING
// or a staged state, and jumps need PLAYING outside test mode. The order matters where a group
// lies within a page, because the later call then overrules the page's answer for the same
// buttons.
void Workbench::OfferTools() const {
    const auto offer = [](Object& group, bool usable) {
        for (const auto& tool : findAll<Button>(group)) tool->interactable(usable);
    };
    const bool inPlay = IsMatchToTest() && TestedMatch().state == InGameState::PLAYING;
    for (const auto& page : pages)
        if (page->name() != "backend") offer(*page, IsMatchToTest());
    for (const auto& group : stagings) offer(*group, inPlay || (IsMatchToTest() && IsStaged()));
    offer(*jumps, inPlay && !TestedMatch().isOnTestMode);
}

void Workbench::Toggle() { window->setActive(!window->activeSelf()); }

// The button's name selects the page: "to-backend" shows the page named "backend" and hides the
// others. A name that fits no page hides them all.
void Workbench::ShowPage(const std::string& name) {
    for (const auto& page : pages) page->setActive("to-" + page->name() == name);
}

// ---- the log

void Workbench::NoteLogLine(std::string_view line) {
    // The lock also covers the call to the older sink, so lines from several threads reach it one
    // at a time. That sink must not log back into this one: the mutex is not recursive.
    constexpr size_t kLinesShown = 6;
    constexpr int kLongestLine = 64;
    std::lock_guard guard(logLock);
    if (logBefore) logBefore(line);
    else std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
    // Empty lines are passed on above but not kept here. At most one line is added a call, so one
    // pop is enough: the seventh line pushes out the first and six remain.
    if (!line.empty()) logLines.emplace_back(utf8::firstCharacters(utf8::mended(line), kLongestLine));
    if (logLines.size() > kLinesShown) logLines.pop_front();
}

// Runs on the frame's side of the lock and returns a copy, so the text can be shown after the lock
// is released. Line breaks stand between lines only: "a" and "b" give two rows without an empty
// one at the end.
std::string Workbench::LastLogLines() {
    std::lock_guard guard(logLock);
    std::string all;
    for (const std::string& line : logLines) all += (all.empty() ? "" : "\n") + line;
    return all;
}

// ---- tests

void Workbench::StepTest() {
    using Step = void (InGameState_Script::*)();
    // Indexed by testTipe, from 0 for TestAnimatePindahTempat to 3 for TestTurnRunning; at()
    // throws for a number outside. The order is therefore part of what the buttons pass to
    // PlayScripted().
    constexpr std::array<Step, 4> kScripted{
        &InGameState_Script::TestAnimatePindahTempat, &InGameState_Script::TestSliding,
        &InGameState_Script::TestSlidingNew, &InGameState_Script::TestTurnRunning};
    auto& match = TestedMatch();
    if (running != Test::None && !IsStaged()) return EndTests();   // another button, or a goal
    switch (running) {
    case Test::None:
    case Test::Crosses:  return;   // the controller runs this one itself
    case Test::Scripted: return (match.*kScripted.at(size_t(match.testTipe)))();
    case Test::Passes:   return match.TestPassing();
    case Test::Shots:    return match.TestShooting(0);
    case Test::Runs:     return InGameExtended::instance->TestPergerakan_Execute();
    }
}

// Leaves the ball and the match's state alone, because StepTest() also calls this after the match
// has already gone on to another state. Resetting the play is left to Stop().
void Workbench::EndTests() {
    auto& match = TestedMatch();
    running = Test::None;
    runProps->setActive(false);
    match.shootingLineRenderer->object().setActive(false);
    match.inTestGerakan = match.playerLogicOff = match.isOnTestMode = match.isOnTestModeCamera = false;
    match.playerTester->TestingOn = match.kiperTester->TestingOn = false;
    match.ForEachMan([](Player_Script& man) {
        man.animator->speed(1);
        man.animator->figure = "player";
        man.EnableCollider(true);
        // Men in a state other than OTHER keep what they are doing, so a set piece or a goal that
        // ended the test is not disturbed.
        if (man.state == Player_State::OTHER) man.state = Player_State::MOVE_AUTOMATIC;
    });
}

// EndTests() does not change the match's state, so the question after it still tells whether a
// test had staged the play. Pressing this with no test running is allowed, and Begin() relies on
// that.
void Workbench::Stop() {
    if (!IsMatchToTest()) return;
    EndTests();
    if (!IsStaged()) return;   // a set piece goes on by itself
    TestedMatch().sphere->setKinematic(false);
    TestedMatch().Klik_Testing_Reset();
}

// Stop() has to come first, since it would wipe the new value of running. The state is set last
// and is what keeps the test alive: StepTest() ends any test that it finds outside the staged
// states.
void Workbench::Begin(Test test) {
    Stop();
    running = test;
    auto& match = TestedMatch();
    match.sphere->Free();
    match.ResetPenjagaan(false);
    match.ForEachMan([](Player_Script& man) {
        man.isOnTandem = man.isPemainBlocker = man.isAvoidOffside = man.isOnLookAtAnimated = false;
        man.PlayAnimator_Rest();
        man.animator->figure = "test";   // who knows the older clips besides
    });
    match.state = InGameState::TESTING;
}

void Workbench::PlayScripted(int testTipe) {
    constexpr int kSlideAndShot = 2;
    Begin(Test::Scripted);
    TestedMatch().testStep = 0;
    TestedMatch().testTipe = testTipe;
    // The number is the index of TestSlidingNew in StepTest()'s table, so both have to change
    // together. This one test needs a start call besides its steps.
    if (testTipe == kSlideAndShot) TestedMatch().Klik_Testing_Start();
}

void Workbench::PlayPasses() { Begin(Test::Passes); }
void Workbench::PlayShots() { Begin(Test::Shots); }

// The steps of each frame pass 0 to TestShooting(); the 1 is passed once, at the press, after
// Begin() has prepared the match.
void Workbench::ShootNow() {
    PlayShots();
    TestedMatch().TestShooting(1);
}

void Workbench::PlayCrosses() {
    Begin(Test::Crosses);
    auto& match = TestedMatch();
    match.playerLogicOff = true;
    match.ForEachMan([](Player_Script& man) {
        man.playerLogicOffResponse = true;
        man.EnableCollider(false);   // the ball starts within the crosser
    });
    // The counters go back to zero before the state changes, so the controller finds a fresh
    // sequence when it takes over.
    match.TEST_STEP_KICK = 0;
    match.timeToReplyTest = 0;
    match.state = InGameState::CHALLENGE_BARVEK;
}

void Workbench::PlayRuns(int pathMode) {
    Begin(Test::Runs);
    // Shown only after Begin(), whose Stop() hides these props again through EndTests().
    runProps->setActive(true);
    auto& tests = *InGameExtended::instance;
    // The mode is set before Init(), and the man is placed at his starting point before the test
    // itself is initialised.
    tests.pathFollower1->mode = pathMode;
    tests.pathFollower1->Init();
    tests.posisiPemain->place(tests.posisiPemainUtama->position());
    tests.TestPergerakan_Init();
}

// Does not go through Begin(), so a running test keeps running. The target is looked up below this
// object at each press and handed over before the dive starts.
void Workbench::DiveForTestBall() {
    TestedMatch().kiperTester->testPosisiBola = object().find<Object>("testPosisiBola");
    TestedMatch().kiperTester->testKiperAction();
}

// ---- looks: the match's camera stands still while they are shown

static void FilmLineUp() { Lens::cutTo({-4, 9, -42}, {-4, 0, -13}); }

// Stop() ends a running test first, so that its steps do not go on handling the men while they are
// shown.
void Workbench::NextDance() {
    Stop();
    FilmLineUp();
    DanceManager_Script::instance->Klik_Tester_Dance();
}

void Workbench::NextCelebration() {
    Stop();
    FilmLineUp();
    CelebrationManager_Script::instance->Klik_Tester_Dance();
}

void Workbench::NextGoalEffect() {
    Stop();
    Lens::cutTo({4, 6, -28}, {4, 3, -54});
    GoalEffectsManager_Script::instance->Klik_Test_Explosion();
}

void Workbench::NextFireball() {
    Stop();
    TestedMatch().sphere->Free();
    FireballEffectsManager_Script::instance->Klik_Tester_Fireball();
}

// ---- over the picture

void Workbench::NextOverlay() {
    constexpr int kEverybody = -1, kNobody = 2;
    auto& match = TestedMatch();
    int& team = match.isDebugGrafik_OnTeam;
    // The first press turns the panels on and starts at -1, whatever the team was. Further presses
    // give 0, 1 and 2, and after 2 comes -1 again. The exchange stands on the left of the "or" so
    // that it runs at every press.
    team = !std::exchange(match.isDebugGrafik, true) || team == kNobody ? kEverybody : team + 1;
}

void Workbench::ToggleTopBar() {
    // The flag takes effect in onUpdate(), behind the check for a match, so the bar is drawn only
    // during one.
    showsTopBar = !showsTopBar;
    const GuiStyle letters{.font = {.size = 18, .weight = 700}, .ink = {1, 0.8f, 0.2f}};
    GUIGraphics::AddGraphic(tags::kPlayerKita, 0, {{500, 130, 200, 30}, "Kita", letters});
    GUIGraphics::AddGraphic(tags::kPlayerLawan, 0, {{740, 130, 200, 30}, "Lawan", letters});
}

void Workbench::ToggleSuddenDeath() { TestedMatch().isSuddenDeath = !TestedMatch().isSuddenDeath; }
void Workbench::ToggleMarkers() { wires->object().setActive(!wires->active()); }

void Workbench::DrawMarkers() {
    // The lines are built anew each frame; without clearing, those of earlier frames would pile up
    // and moved markers would leave trails.
    wires->clear();
    for (const auto& marker : findAll<SceneMarker>(object())) marker->DrawMarker(*wires);
}

void Workbench::NextCamera() {
    auto& tool = *editorTester;
    const int markers = int(findAll<PosisiKameraItem_Script>(*tool.parentPosisiPinalti).size());
    // With three markers the presses give 0, 1 and 2; the next gives 3, which is past the end and
    // switches the test camera off, and the one after starts at 0 again. Without markers it stays
    // off.
    tool.testCameraPosisi = tool.testCameraOn ? tool.testCameraPosisi + 1 : 0;
    tool.testCameraOn = tool.testCameraPosisi < markers;
    tool.object().setActive(true);
}

// ---- the other tools

void Workbench::SendTestChat() { chat.restart(TesterManager_Script::instance->TestSendChat()); }
void Workbench::TriggerAllJobs() { triggers.restart(TesterManager_Script::instance->StartAsync()); }
void Workbench::ChooseSecondLeague(bool second) { TesterManager_Script::instance->klasemenInitLiga2 = second; }

void Workbench::ProbeUpload() {
    for (const char* folder : {"", "images/probe"})
        FirebaseManagement::instance->UploadFilePrev(folder, "File.txt", "Halo, Quarrix!");
}

void Workbench::ProbeDownload() {
    FirebaseManagement::instance->GetFileAsFile("probe", "File.txt");
    FirebaseManagement::instance->GetFileAsBytes("", "File.txt");
}

void Workbench::ProbeStandings() {
    // Logged before the request goes out, so the number is what was known until now and not its
    // result.
    logLine("Recent winners known so far: ", PialaSardovanTerbaru::getListPialaSardovan().size());
    FirebaseManagement::instance->RetrieveDataKlasemen();
}

void Workbench::SendSampleContribution() { FirebaseManagement::instance->SendSampleKontribusi(); }

// Switching on does nothing new for an object that is already on, as NextCamera() leaves the
// editor tester. Going through off makes the activation happen at every press.
static void SwitchOnAnew(Object& tool) {
    tool.setActive(false);
    tool.setActive(true);
}
void Workbench::ListFiles() { SwitchOnAnew(editorTester->object()); }
void Workbench::AuditVolleys() { editorTester->FixPosisiChallenge(); }
void Workbench::AuditKeepers() { SwitchOnAnew(editorSimple->object()); }
