#pragma once
#include "legacy/match/Touches.hpp"

class Player_Script;

/// Earlier ways of an outfield player to turn, to be touched and to take the ball. It is added to his object by whoever
/// wants to try them; the match calls none.
class OldPlayerRoutines : public Component {
public:
    // ---- turning, towards a target at the source's height
    void LookAtCustomAsOwnerUnused(const Object& source, Vec3 target);
    void LookAtCustomSlowerNotUsed(const Object& source, Vec3 target);
    Routine LookAtCustomFastAsyncNotUsed(Ref<Object> source, Vec3 target);   ///< turns the source, after a moment

    // ---- touches
    void checkTouchEvent();
    void HandleTouch(int /*touchFingerId*/, Vec3 /*touchPosition*/, TouchPhase /*touchPhase*/) {}
    void TouchSelectPlayer();   ///< he asks for a pass

    // ---- for each frame of a contact
    void TriggerStayTakeBall(const Object& other);
    void CollisionStayTakeBall(Object& contact);

    bool isOnAksiAmbilBola = false;   ///< he has trapped a ball, which he does only once

private:
    Player_Script& man() const;
    void TurnTowards(Vec3 target, float rate);
    void HearMouse();
    void ContestBall();
    void TakeLooseBall();
    void TrapBall();
    void StealBall();
    void StepApartFrom(Object& mate);

    bool mouseWasHeld = false;
    Vec2 mouse;
};
