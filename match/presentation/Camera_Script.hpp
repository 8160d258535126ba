#pragma once
#include <string_view>

#include "engine/core.hpp"
#include "match/presentation/Camera_Fields.hpp"

class Figure;
class InGameExtended;
class InGameState_Script;
class Lens;
class Sphere;

/// The broadcast camera: chooses a shot from the state of the match in every frame, and moves its object.
class Camera_Script : public Component, public CameraFollowing, public CameraBox, public CameraShots {
public:
    static inline Instance<Camera_Script> instance;

    // ---- following play (Camera_Follow.cpp)
    void CameraPlayingCase0();                  ///< one frame of it
    Vec3 GetPrediksiBola() const;               ///< where the ball will come down; no point when it does not
    void SetPredictableFastMove(Vec3 target);   ///< (0, 0, 0) or no point: where the ball will come down
    void ResetPredictableFastMove() { isOnPredictableFastMove = false; }

    // ---- turning and moving (Camera_Script.cpp)
    void CutToNextShot();      ///< nothing of the scene before goes on: no gliding, turning or zooming from there
    void GiveWayToAnother();   ///< which sees the stand below this one, too
    void CameraChallengeLookAt(Object& thing, Vec3 point);   ///< a frame's turn towards the thing
    void CameraChallengeLookAt(Vec3 point);
    float GetAngle(Vec3 point) const;   ///< signed degrees still to turn
    bool CameraChallengeLookAt_CheckAlreadyNyampe(Vec3 point) const;
    float ClampKameraOnZ(float z) const;
    void EaseTo(Vec3 place, float share);
    void EaseViewTo(float view_deg, float share);
    void FilmFrom(Vec3 place, Vec3 lookedAt, float view_deg);
    Vec3 BallSeen() const;   ///< where pictures show the ball: its place for the rules moves in uneven steps
    Lens& lens() const;
    void LogWrite(std::string_view message) const;

    // ---- the box round what it follows (Camera_Box.cpp)
    bool InsideBound(float x, float y, float z) const;
    bool HampirBound(float x, float y, float z) const;   ///< nearly inside
    void AdjustBound(float x, float y, float z);         ///< moves the box until it holds the point
    void DetectMovementOwner();
    void DetectMovementBola();
    void DetectMovementCollision(float x, float y, float z);

    void onStart() override;
    void onLate() override;

    Ref<Sphere> sphere;
    Ref<InGameState_Script> inGame;
    Ref<InGameExtended> inGameExtended;

private:
    // ---- Camera_Script.cpp
    bool FindMatch();
    void ChooseShot();
    void FilmByState();
    bool IsKeeperThrowing() const;
    void FoldSheetBeforeLens() const;
    void ShiftFilm(bool atOnce);
    bool IsBallInPlay() const;                     // an outfield man has it, or it is on its way
    static constexpr float kBallStillMoving = 5;   // m/s
    // ---- Camera_Follow.cpp
    static bool CutsBackToPlay();
    void ApplyPreset();
    void ReachDownToNearLine();
    void AdjustView();
    void FollowCarrier(const Object& carrier);
    void FollowFreeBall();
    void WatchCorner();
    bool IsBeyondMiddle(Vec3 place) const;
    Vec2 OnFilm(Vec3 place) const;
    Vec2 ShiftOntoPlay() const;
    float ShiftThatCentresBall() const;
    float ShiftOffTheStand() const;
    Quat FollowAttitude() const;
    // ---- Camera_Box.cpp
    void RefreshBox();
    // ---- Camera_Shots.cpp
    void CircleAbout(Vec3 point, float turnsPerSecond);
    void FilmCallForPass();
    void FilmStadiumPreview();
    void FilmBeforeKickOff();
    void FilmReaction();
    void FilmPodium();
    void FilmTest();
    void FilmKeepersBall();
    void FilmThrowIn();
    void FilmBreak();
    // ---- Camera_Goal.cpp
    void LeaveOutWhoIsTooNear();
    void FilmGoal();
    void TurnToScorer();
    void FilmTrick();
    void GoBeforeHim(Vec3 man);
    void CloseInOn(Vec3 man, float pace, float shown_m = 9);
    float ViewOf(Vec3 man, float shown_m) const;
    void FlyToScorer(const Object& scorer);
    void KeepInPicture(Vec3 man);
    void LayOutCircling(Vec3 scorer);
    void CircleScorer(Vec3 scorer);
    void CircleToCorner(Vec3 scorer);
    void CirclePastScorer(Vec3 scorer);
    void DriftLookTo(Vec3 point, Vec3 scorer);
    // ---- Camera_Modes.cpp
    void TurnTo(Object& thing);
    void Watch(Object& thing);
    void FilmGoldenMoment();
    void FilmChallenge();
    void FilmPassedBall();
    void FilmEndOfRun(Vec3 kicker);
    void FilmFreeKick();
    void FilmKeepersChallenge();
    void FilmPenalty();
    void FilmUsersPenalty();
    void FilmComputersPenalty();
    void FilmEndOfPenalties();

    std::vector<Ref<Figure>> leftOut_;   // of the picture
};
