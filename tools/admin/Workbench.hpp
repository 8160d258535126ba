#pragma once
#include <deque>
#include <functional>
#include <mutex>
#include <string>

#include "engine/core.hpp"

class EditorSimple;
class EditorTester_Script;
class Text;
class Wires;

/// The window of development builds from which all the makers' tools are started. It runs the tests that need a call in
/// every frame, and shows the end of the log.
class Workbench : public Component {
public:
    void Toggle();
    void ShowPage(const std::string& name);

    // ---- one test at a time, in a match
    void PlayScripted(int testTipe);
    void PlayPasses(), PlayShots(), ShootNow(), PlayCrosses();
    void PlayRuns(int pathMode);
    void NextDance(), NextCelebration(), NextGoalEffect(), NextFireball();
    void Stop();   ///< the match goes on
    void DiveForTestBall();

    // ---- what lies over the picture
    void NextOverlay();   ///< panels over all men, ours, theirs, nobody
    void ToggleTopBar(), ToggleSuddenDeath(), ToggleMarkers();
    void NextCamera();   ///< from each of the penalties' markers, then the match's own again

    // ---- tools that have no handler of their own
    void SendTestChat(), TriggerAllJobs(), ChooseSecondLeague(bool second);
    void ProbeUpload(), ProbeDownload(), ProbeStandings(), SendSampleContribution();
    void ListFiles(), AuditVolleys(), AuditKeepers();

    ~Workbench() override;
    Workbench() = default;
    Workbench(const Workbench&) = delete;
    void onStart() override;
    void onUpdate() override;

    Ref<Object> window, runProps;
    std::vector<Ref<Object>> pages;
    std::vector<Ref<Object>> stagings;   ///< their buttons take the ball and the men: never out of a set piece
    Ref<Object> jumps;                   ///< its buttons need the match's own rules at work
    Ref<Text> console, status;
    Ref<Wires> wires;
    Ref<EditorTester_Script> editorTester;
    Ref<EditorSimple> editorSimple;

private:
    enum class Test { None, Scripted, Passes, Shots, Crosses, Runs };
    void Begin(Test test);
    void EndTests();
    void StepTest();
    void OfferTools() const;
    void DrawMarkers();
    void NoteLogLine(std::string_view line);
    std::string LastLogLines();

    Test running = Test::None;
    bool showsTopBar = false;
    Run chat, triggers;
    bool hearsLog = false;
    std::function<void(std::string_view)> logBefore;
    std::mutex logLock;   // workers log too
    std::deque<std::string> logLines;
};
