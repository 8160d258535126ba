#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "match/ball/GoalKeeper_Fields.hpp"

class BallBody;
class GoalKeeper_Script;

/// What a goalkeeper can do and nothing asks of him.
class KeeperAttic : public Component {
public:
    void UpdateKecepatanKiper(float /*speed*/) {}   ///< he chooses his speed himself
    bool isOnAreaCriticalKiper(Vec3 pos) const;
    void ScoopUpBallAtFeet(const Object& touched);   ///< for a ball that stays against him
    static std::vector<Vec3> PlotCustomTimeStep(const BallBody& body, Vec3 from, Vec3 velocity, int steps,
                                                float timeMultiplier);
    bool bolaMengarahKeKiperPrev() const;   ///< the ball comes to his end
    static Vec3 GetVectorBasedOnZ(const BallBody& body, float zTarget);
    void KiperActionAfter(std::string_view /*anim*/, std::string_view /*animEnd*/, int /*tipe*/) {}   ///< older dives

    void AnimateRunningBlend_RunningWithDistance(SquaredDistance way);
    void PlayAnimator_Running(float customSpeed), PlayResting();
    void PlayKepitingKiri(), PlayKepitingKanan(), PlayKepitingKiriV2(), PlayKepitingKananV2();

    SquaredDistance distanceToRunningBlend;
    KeeperAnimation::RUNNING_STATE RunningStateCalon = KeeperAnimation::RUNNING_STATE::IDDLE;
    float speedAdderKonon = 0.5f, pengaliBlendRunning = 1, animatorMaxLen = 1;
    bool ikActive = false;
    float timeToChangeOriginArahMove = 0, isOnPassHandPeralihanTime = 0;
    std::string Name;
    static constexpr const char *animasiKickKeras = "kick_keras", *animasiJumping = "nub_jump_harimau";

private:
    GoalKeeper_Script& keeper();
    const GoalKeeper_Script& keeper() const;
};
