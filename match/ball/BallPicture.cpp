#include "match/ball/BallPicture.hpp"

#include <algorithm>
#include <cmath>

#include "engine/render/effect.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Teams.hpp"
#include "scenery/stadium/marks.hpp"

static auto ballPictureExposed = Exposed<BallPicture>("BallPicture");
static auto burnsExposed = Exposed<BurnsInFlight>("BurnsInFlight").FIELD(fromSpeed).FIELD(passesToo);

namespace {
constexpr float kFollowsCarrier_ps = 11, kRejoinsBody_ps = 18;   // rates of easing, a second
constexpr float kLongestEasedJump_m = 3.5f, kRejoined_m = 0.01f, kLongestStep_m = 0.5f, kDrops_mps = 7;
constexpr Vec3 kAtHisFoot{0.14f, 0, 0.55f};   // of a man who stands or kicks
constexpr float kBeforeHisSole_m = 1.2f;      // of one who has won it in a slide
constexpr float kNearerThanRules_m = 0.25f;   // before one who runs: at its nearest his toes reach it
constexpr float kOpponentsLegs_m = 0.5f;      // it stays clear of them

float LeftAfter(float rate_ps, float dt_s) { return std::exp(-rate_ps * dt_s); }

/// So far before him is the first opponent in his way: between that one's feet the ball would seem to be his.
float RoomBefore_m(const Player_Script& carrier, Vec3 faces) {
    constexpr float kInHisWay_m = 0.6f;   // to either side
    float room_m = 100;
    for (const auto& opponent : OtherTeam(carrier)) {
        const Vec3 way = flat(opponent->position() - carrier.position());
        const float ahead_m = dot(way, faces);
        if (ahead_m > 0 && length(way - faces * ahead_m) < kInHisWay_m) room_m = std::min(room_m, ahead_m);
    }
    return room_m;
}
}   // namespace

void BallPicture::onStart() { ball = object().get<Sphere>(); }

BallPicture::Led BallPicture::LedNow() const {
    if (ball->IsHeldByKeeper()) return Led::ByHand;
    if (ball->inGame->state == InGameState::GOAL) return Led::ByNet;
    const bool carried = ball->owner_script && ball->inGame->state == InGameState::PLAYING;
    return carried ? Led::ByFoot : Led::ByNobody;
}

Vec3 BallPicture::PlaceAtCarrier(float dt_s) const {
    const Object& man = *ball->owner;
    const Vec3 faces = flat(ball->owner_script->animator->shown(1).object.turn * Vec3{0, 0, 1});   // as he is seen
    Vec3 lead = kAtHisFoot;
    if (ball->owner_script->state == Player_State::TACKLE) lead = {0, 0, kBeforeHisSole_m};
    else if (ball->owner_script->isOnRunningState())
        lead.z = std::max(lead.z, std::min(ball->movementBolaAnimate - kNearerThanRules_m,
                                           RoomBefore_m(*ball->owner_script, faces) - kOpponentsLegs_m));
    const Vec3 wanted = atHeight(man.position() + lookAlong(faces) * lead, ball->rgBody->radius());
    const Vec3 hisStep = man.position() - man.shown(0).position;
    const Vec3 followed = mix(wanted, drawn + hisStep, LeftAfter(kFollowsCarrier_ps, dt_s));
    // When he turns it goes round him, not through his legs.
    const Vec3 aside = flat(followed - man.position());
    const float least_m =
        std::min(length(flat(drawn + hisStep - man.position())), length(flat(wanted - man.position())));
    if (length(aside) >= least_m || length(aside) < kRejoined_m) return followed;
    return atHeight(man.position() + normalised(aside) * least_m, followed.y);
}

/// It may bounce back from there, and the rules take it away early.
Vec3 BallPicture::PlaceInNet(Vec3 real, float dt_s) const {
    constexpr float kNetEnds_z = 58, kFalls_mps = 5;
    const float deep = std::fabs(real.z), deepest = std::fabs(drawn.z);
    if (std::fabs(real.x) < kPost_x && deep > kGoalLine_z && deep < kNetEnds_z)
        return {real.x, real.y, std::copysign(std::max(deep, std::min(deepest, kNetEnds_z)), real.z)};
    return atHeight(drawn, std::max(drawn.y - kFalls_mps * dt_s, ball->rgBody->radius()));
}

void BallPicture::onPose() {
    if (!ball->inGame) return;
    BallBody& body = *ball->rgBody;
    const float dt_s = Clock::delta;
    const Vec3 real = body.shownPlace();
    const Led before = std::exchange(led, LedNow());
    // From a chest or a head it drops to the foot: the rules put it there at once.
    const bool trapped = ball->inGame->state == InGameState::PLAYING && body.velocity() == Vec3{} &&
                         distance(drawn, real) > kLongestStep_m;
    if (led == Led::ByFoot) body.shownAside = PlaceAtCarrier(dt_s) - real;
    else if (led == Led::ByNet) body.shownAside = PlaceInNet(real, dt_s) - real;
    else if (led != before || trapped || length(body.shownAside) > kRejoined_m)   // its body sets off after the kick
        body.shownAside = (drawn + body.velocity() * dt_s - real) * LeftAfter(kRejoinsBody_ps, dt_s);
    else body.shownAside = {};
    if (led != Led::ByNet && length(body.shownAside) > kLongestEasedJump_m) body.shownAside = {};
    else if (led == Led::ByFoot || trapped)   // it falls no quicker than balls do
        body.shownAside.y = std::max(body.shownAside.y, drawn.y - kDrops_mps * dt_s - real.y);
    drawn = real + body.shownAside;
    ball->efekParent->position(drawn);
}

void BurnsInFlight::onEnable() { Burn(false); }

void BurnsInFlight::onLate() {
    const Sphere& ball = *Sphere::instance;
    const bool kicked = !ball.isOnPassed && !ball.isThrown;
    const bool flies = !ball.owner && ball.kecepatanBola > fromSpeed && (passesToo || kicked);
    if (flies != burns) Burn(flies);
}

void BurnsInFlight::Burn(bool on) {
    burns = on;
    if (Trail* trail = object().get<Trail>()) trail->setEnabled(on);
    if (Effect* effect = object().get<Effect>()) on ? effect->play() : effect->stop();
}
