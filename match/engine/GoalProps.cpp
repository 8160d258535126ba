#include "match/engine/GoalProps.hpp"

#include "competitions/MatchManager_Script.hpp"
#include "core/MyLogger.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto goalFrameExposed = Exposed<GawangCollider_Script>("GawangCollider_Script");
static auto behindGoalExposed =
    Exposed<GawangDestroyLimit_Script>("GawangDestroyLimit_Script")
        .FIELD(xPos_Start)
        .FIELD(xPos_End)
        .FIELD(zPos_Start)
        .FIELD(zPos_End)
        .FIELD(yRotate_Start)
        .FIELD(yRotate_End)
        .FIELD(zOffset);

static constexpr float kHardHitOnFrame = 5;   // m/s

void GawangCollider_Script::onUpdate() {
    if ((inGame && sphere) || !InGameState_Script::instance) return;
    inGame = InGameState_Script::instance.get();
    sphere = inGame->sphere;
}

void GawangCollider_Script::onContactBegin(Object& other, Vec3, Vec3) {
    if (!inGame || other.tag != tags::kBall || inGame->state != InGameState::PLAYING) return;
    if (sphere->kecepatanBola <= kHardHitOnFrame) return;
    MatchManager_Script::instance->ShowParticleHitEffects(sphere->position());
    sphere->isSudahKepegangOrang = true;
}

void GawangDestroyLimit_Script::onEnable() {
    const float x = looks.real(xPos_Start, xPos_End), z = looks.real(zPos_Start, zPos_End);
    MyLogger::Log(text("Random xPos ", x, " | zPos ", z));
    object().place({x, -0.83f, z + zOffset});
}
