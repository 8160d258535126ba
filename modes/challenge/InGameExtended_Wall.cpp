// The wall before a ball at rest.
#include "modes/challenge/ChallengeSteps.hpp"

using namespace attempts;

namespace {
// Puts up to four of the computer's men between the ball and the goal, around the point where a
// plotted shot first gets further than kWallDistance_m from the ball. The mark is placed and
// turned to the ball before its children's positions are read, since the men take their places
// from them.
constexpr float kWallDistance_m = 10;
/// Among the wall's mark and those below it: the places of the computer's men 1 to 4.
constexpr size_t kWallPlaces[] = {3, 1, 4, 0};
/// Men in the wall by level; the last entry holds from there on.
const std::vector<size_t> kWallOfFreeKick{1, 1, 1, 2, 2, 2, 3, 3, 3, 3, 4},
    kWallOfCurledShot{1, 1, 2, 2, 3, 3, 3, 3, 3, 3, 4};
}   // namespace

Vec3 InGameExtended::LocatePosisiBlocker(Vec3 posisiBola, Vec3 posisiGawang, float zTarget) const {
    constexpr int kSteps = 110;
    const Vec3 shot = atHeight((posisiGawang - posisiBola) * 1.2f, 4);
    for (const Vec3 point : GoalKeeper_Script::Plot(*sphere->rgBody, posisiBola, shot, kSteps))
        if (distance(point, posisiBola) > kWallDistance_m) return point;
    return {0, 0, zTarget};
}

void InGameExtended::Challenge_FreeKick_Init() {
    const Vec3 ball = challengePosisiBolaFreeKick, goal = inGame->gawangKitaPosisi;
    const float depth_m = std::abs(ball.z - goal.z);
    // The last value serves if no plotted point is far enough: 16 m before the goal it lies 8 m
    // from the ball, 30 m before it 10 m.
    const Vec3 centre = LocatePosisiBlocker(ball, goal, ball.z - std::min(depth_m / 2, kWallDistance_m));
    Object& mark = *challengeTitikBlockerFreekick;
    mark.place(atHeight(centre, kStandingHeight));
    Face(mark, ball);

    const size_t size =
        OfLevel(challengeGameId == kCurled ? kWallOfCurledShot : kWallOfFreeKick, challengeLevelCurrent);
    challengeFreeKickBlocker.clear();
    for (const size_t place : kWallPlaces) {
        Player_Script& man = *inGame->oponentsScript[challengeFreeKickBlocker.size() + 1];
        // The men already listed give his rank. With a size of 2, places 3 and 1 are filled, and
        // the other two men go to their initialPosition.
        const bool inWall = challengeFreeKickBlocker.size() < size;
        challengeFreeKickBlocker.emplace_back(man);
        man.isOnChallengeAksi = false;
        man.object().place(!inWall      ? man.initialPosition
                           : place == 0 ? mark.position()
                                        : mark.children()[place - 1]->position());
        Face(man.object(), ball);
        man.PlayAnimator_Custom(inWall ? "iddle_wall" : "iddle");
    }
}
