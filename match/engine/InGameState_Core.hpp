#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "match/engine/InGameState.hpp"
#include "match/engine/MatchBasics.hpp"
#include "scenery/figures/shirt_colours.hpp"

class GoalKeeper_Script;
class InGameExtended;
class Player_Script;
class Sphere;

/// Fields of the match controller that every part of the match reads: where the match stands.
struct MatchFlow {
    static inline bool initDone = false;        ///< the start-up is over; before this the store saves nothing
    static inline bool stateChanging = false;   ///< the next frame handles the state as new, also when it is not

    InGameState state = InGameState::HOME_APP_MENU;
    InGameState prevState = InGameState::GAME_INTRO;   ///< at the last handling of a change
    float timeToChangeState = 0;   ///< s until the state's next step; only events that begin a chain write it
    bool OnGameMode = false;       ///< a match, a training or a challenge is running
    bool ready = false;            ///< set with initDone
    bool playerLogicOff = false;   ///< the men do nothing of their own: from the end of a match to the next kick-off
    bool onTrainingMode = false;
    int currentLevel = 0;   ///< of the competition: week or round

    static constexpr int SPHERE_STATE_FREE = 0;   ///< also while a keeper holds it
    static constexpr int SPHERE_STATE_HOLD_KITA = 1, SPHERE_STATE_HOLD_LAWAN = 2;
    static constexpr int HeldBy(bool users) { return users ? SPHERE_STATE_HOLD_KITA : SPHERE_STATE_HOLD_LAWAN; }
    int sphereState = SPHERE_STATE_FREE;       ///< who has the ball; written by SetSphereState
    double ballWon_s = -1;                     ///< game time when the user's team last took it from the computer's
    int sphereStatePrev = SPHERE_STATE_FREE;   ///< before its last change
    int prediksiPassingNo = -1;                ///< whom the user's carrier would pass to now; -1 nobody
    /// Who has the ball, or had it last.
    int LastHolder() const { return sphereState == SPHERE_STATE_FREE ? sphereStatePrev : sphereState; }

    int prepareToKickOffStep = 0;           ///< 0 begin, 1 the men are on their way, 2 ready, 3 confirmed
    bool startedByKitaKegolan = true;       ///< the user's team conceded last: it kicks off
    bool startedByOponentKegolan = false;   ///< the computer's team did

    static constexpr int PERISTIWA_GOL_GAGAL = 100, PERISTIWA_GOL_SUKSES = 200;   ///< a missed shot, a goal
    bool isOnSceneKhususState = false;      ///< a man's reaction to such an event is shown; the clock stands
    Ref<Player_Script> sceneKhususPelaku;   ///< who reacts
    int sceneKhususPeristiwa = 0;           ///< to which of the two
    InGameState stateBeforeSceneKhusus = InGameState::PLAYING;
    int peristiwaGolGagal = 0;   ///< reactions to missed shots since the game was started
};

/// Fields of the match controller: all that one match adds up. StartGame resets the whole, so nothing reaches the
/// record of the next match.
struct MatchTally {
    int score_kita = 0, score_lawan = 0;     ///< goals of the user's and the computer's team
    std::string goalerKita, goalerLawan;     ///< who scored them: "Hakim : 12;Putra : 70"
    int tolvashKita = 0, tolvashLawan = 0;   ///< shots
    float possKita = 1, possLawan = 1;       ///< grow by 10 in each second that the team has the ball
    int bFirstHalf = 0;                      ///< 0 first half, 1 second half, 2 over
    int istirahatBabakUrutan = 0;            ///< the break: 1 half time, 2 full time, 3 the result

    Ref<Object> lastTouched;              ///< the man or keeper who touched the ball last
    Ref<Object> lastTouchedShooter;       ///< the same, but only while a shot flies
    int64_t lastTouchedShooterTime = 0;   ///< when, in ms since the start
};

/// Fields of the match controller: who and what stands on the pitch. The user's goal is at negative z.
struct MatchPitch {
    Ref<Sphere> sphere;
    Ref<InGameExtended> inGameExtended;
    std::array<Ref<Object>, kOutfieldPlayers> players, oponents;                      ///< by their number `no`
    std::array<Ref<Player_Script>, kOutfieldPlayers> playersScript, oponentsScript;   ///< the same men
    Ref<Object> keeper, keeper_oponent;
    Ref<GoalKeeper_Script> keeper_script, keeper_oponent_script;
    TeamColours teamColours;   ///< of what they wear in this match, as the minimap shows them
    KeeperShirts keeperShirts;

    Ref<Object> center;                                           ///< the centre spot
    Ref<Object> gawangKita, gawangLawan;                          ///< goal frames
    Vec3 gawangKitaPosisi, gawangLawanPosisi;                     ///< their middles, which the men aim at
    Vec3 gawangKitaInitialPosition, gawangLawanInitialPosition;   ///< the same when the match began
    float widthGawang_start = -2.8f, widthGawang_end = 3.1f;      ///< x of the outermost aims in a goal

    std::vector<Ref<Object>> goalTargetLawanAkuratArr;   ///< five marks inside the computer's goal
    std::vector<Ref<Object>> goalTargetLawanNyarisArr;   ///< five just beside it
    std::vector<Ref<Object>> sasaranTargetGawangKita, sasaranTargetGawangLawan;   ///< ten aims at each goal

    /// Anchors of the short-passing shapes: five of the computer's team, three of the user's centre and of his wings.
    std::vector<Ref<Object>> posisiTikiTakaLawan, posisiTikiTakaCore, posisiTikiTakaSayap;

    /// Groups that the start-up switches on: the match's root, then men, challenge models and triggers.
    Ref<Object> komponenUtama, komponenPemain, komponenPemainChallenge, komponenTrigger;
    Ref<Object> btnClubJagoan;   ///< where the effects of the favourite club burst
};

/// Fields of the match controller: the celebration of a goal.
struct GoalCelebration {
    /// Where a team celebrates: [0] the point that all look at, [1] the scorer's place, then those of seven mates.
    using Arrangement = std::vector<Ref<Object>>;
    std::array<Arrangement, 5> formasiGolKita, formasiGolLawan;      ///< four in turn; the last is for the war dance
    int formasiGolKitaSelected = -1, formasiGolLawanSelected = -1;   ///< used last
    Ref<Object> formasiGolLook;                                      ///< [0] of the one in use
    Ref<Player_Script> goalerScript;                                 ///< the scorer

    static constexpr std::array<const char*, 4> GolCelebStyleCelebrationPreArr{
        "mx_celebrate_flipkick", "mx_celebrate_front_flip_gaya", "mx_celebrate_front_flip_jauh",
        "mx_celebrate_kick_putar"};
    int GolCelebrationGoalerPre = 0;   ///< which of these the scorer shows on his way
    bool GolCelebrationGoalerPreDone = false;

    int GolCelebrationStepGlobal = 0;               ///< 0 the men gather, 1 they dance, 2 they wait to be skipped
    float timeToAntara = 0;                         ///< s since all have gathered
    float timeToGolDance = 0;                       ///< s of the dance
    float timeToDance = 0, timeToSimulateGol = 0;   ///< set at each goal
    bool looserPositionReset = false;               ///< those who conceded have been sent back

    int goalStateCamera = 0, goalTargetPoint = 0;   ///< steps of the camera that films it
    float goalStateCameraTimer = 0;

    Ref<Object> popupCelebrationSkip,
        popupCelebrationSkipNoPlay;   ///< "go on", with a recording of the goal and without
    Ref<Object> ChangeCelebrationMenu_1, ChangeCelebrationMenu_2;   ///< offers of another celebration and another dance
};

/// Fields of the match controller: switches for developers, all off in the game.
struct DeveloperSwitches {
    bool isOnTestMode = false;                ///< the controller's frame ends after its first checks
    bool isOnTesting = false;                 ///< allows the shortcuts to a result
    bool isOnTestingGerakDirection = false;   ///< the stick counts as pushed to the right
    int testTipe = 0, testStep = 0;           ///< which scripted test runs, and how far it is
    int test_match_score_kita = 2, test_match_score_lawan = 1, test_match_babak = 1;   ///< a test match begins so
    int test_kiper_arah = 1, test_kiper_ketinggian = 1;   ///< side and height of a test dive
    std::vector<float> xSpeed{2.2f};                      ///< speeds of its clips
    std::vector<Ref<Object>> listPrediksi;                ///< marks of a test shot's flight
    int targetFrameRateTest = 25;

    // ---- the overlay over the men
    bool isDebugGrafik = false;
    int isDebugGrafik_OnTeam = -1;   ///< 0 the user's, 1 the computer's, -1 both
    bool togglePlayerDetektorArah = true, togglePlayerDetektorPemain = true, togglePlayerDetektorMesh = true;
};
