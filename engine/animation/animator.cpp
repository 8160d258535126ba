#include "engine/animation/animator.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/animation/clip_bake.hpp"
#include "engine/animation/gait.hpp"
#include "engine/base/log.hpp"
#include "engine/scene/clock.hpp"
#include "engine/scene/exposed.hpp"

static auto animatorExposed = Exposed<Animator>("Animator").FIELD(figure).FIELD(size).FIELD(standing);

namespace {
constexpr float kTransition_s = 0.05f;
constexpr float kFade_s = 0.2f;        // a plain cross-fade of 0.05 s would jerk
constexpr float kGetsUp_s = 0.8f;      // in the picture, while the rules already let him run
constexpr float kLongestStep_m = 1;    // in a frame; more is a new place, not a step
constexpr float kEasyTurn_dps = 420;   // a picture follows turns up to this rate exactly
constexpr float kSwingRate = 17;       // the larger, the sooner it has made up the rest
constexpr float kBreaksStep_deg = 30, kPlanted_s = 0.24f;
constexpr float kCarried_m = 0.3f;
constexpr float kLookSideways_deg = 69, kLookUpDown_deg = 40;
constexpr float kPicturedDown_deg = 28;   // else his chin is in his shirt
constexpr Vec3 kEyes{0, 1.66f, 0.05f};

/// Figures are built right-handed, the game is left-handed: x turns round.
Vec3 flipped(Vec3 v) { return {-v.x, v.y, v.z}; }
Quat flipped(Quat q) { return {q.x, -q.y, -q.z, q.w}; }
}   // namespace

// ---- requests -------------------------------------------------------------------------------------------------------

void Animator::want(std::string_view state, bool on) {
    if (const auto gait = gaitOf(state); gait && !Clips::find(figure, state)) {
        if (on) blend_ = hubPosition(*gait);
        state = kHub;
    }
    const auto found = std::ranges::find(wanted_, state);
    if (!on && found != wanted_.end()) wanted_.erase(found);
    if (on && found == wanted_.end()) wanted_.emplace_back(state);
}

void Animator::set(std::string_view parameter, float value) {
    if (parameter == "speed_running_blend") {
        blend_ = value;
        return;
    }
    const auto found = std::ranges::find(values_, parameter, &std::pair<std::string, float>::first);
    if (found != values_.end()) found->second = value;
    else values_.emplace_back(parameter, value);
}

const Clip* Animator::known(std::string_view name) {
    if (const Clip* clip = Clips::find(figure, name)) return clip;
    if (std::ranges::find(unknown_, name) == unknown_.end()) {
        unknown_.emplace_back(name);
        logLine("Animator of ", object().path(), ": there is no clip \"", name, "\" for ", figure);
    }
    return nullptr;
}

void Animator::play(std::string_view state) {
    if (const auto gait = gaitOf(state); gait && !Clips::find(figure, state)) {
        blend_ = hubPosition(*gait);
        if (!clip_) return;
        state = kHub;
    }
    const Clip* clip = state == kHub ? nullptr : known(state);
    if (!clip && state != kHub) return;
    enter(clip);
    transition_s_ = 0;
    state_ = state;
}

void Animator::standAnew() {
    play(kHub);
    offset_s_ = kFade_s;
    getsUp_s_ = kGetsUp_s;
}

void Animator::seek(float time) {
    time_ = since_ = time;
    posed_ = false;
}

// ---- questions ------------------------------------------------------------------------------------------------------

float Animator::time(std::string_view state) const {
    if (inTransition()) return 0;
    if (!current(state)) return -1;
    return clip_ ? time_ : phase_;
}

bool Animator::leadsTo(std::string_view state) const {
    if (!clip_ || clip_->name() == state) return true;
    const Clip* next = Clips::find(figure, state);
    return next && next->follows(clip_->name());
}

bool Animator::playing(std::string_view state) const { return current(state) && time(state) >= 0 && time(state) < 1; }

bool Animator::passed(std::string_view state, float from, float until) const {
    return !inTransition() && clip_ && current(state) && time_ >= from && since_ < until;
}

float Animator::length_s(std::string_view clip) const {
    const Clip* found = Clips::find(figure, clip);
    return found ? found->length_s() : 0;
}

// ---- the frame ------------------------------------------------------------------------------------------------------

void Animator::onWake() { Clips::ready(); }

void Animator::onEnable() {
    // Men standing about do not sway in step. Not from the streams of chance: bones are the same with and without
    // picture.
    rest_s_ = float(std::hash<std::string>()(object().path()) % 997) / 100;
    phase_ = 0;
    stood_ = object().pose();
    yaw_deg_ = yawBefore_deg_ = yawOf(object().forward());
    jumped_ = true;
    posed_ = false;
}

void Animator::onPose() {
    const Pose stands = object().pose();
    way_m_ = flatDistance(stood_.position, stands.position);
    if (!world.headless) before_ = picture();
    jumped_ = way_m_ > kLongestStep_m;
    if (jumped_) getsUp_s_ = kGetsUp_s;
    followTurn();
    followCarried(Clock::delta);
    serveRequests();
    if (!inTransition() && !fresh_) since_ = time_;
    fresh_ = false;
    advance(Clock::delta * speed_);
    easeAims(Clock::delta);
    swingRound(Clock::realDelta);
    leanIntoTurn(Clock::delta);
    comeToRest(Clock::delta);
    keepOwnWay(Clock::delta);
    stood_ = object().pose();
    posed_ = false;
}

void Animator::serveRequests() {
    if (inTransition()) return;
    if (clip_ && std::ranges::find(wanted_, kHub) != wanted_.end()) {
        enter(nullptr);
        transition_s_ = kTransition_s;
        return;
    }
    for (const std::string& name : wanted_) {
        if (name == kHub || (clip_ && name == clip_->name())) continue;
        const Clip* clip = known(name);
        if (!clip || (clip_ && !clip->follows(clip_->name()))) continue;
        enter(clip);
        transition_s_ = kTransition_s;
        return;
    }
}

void Animator::enter(const Clip* clip) {
    const Posture was = ownPosture(), drawn = ownPosture(For::Picture);
    clip_ = clip;
    shown_ = clip && clip->name() == showsFor_ && !shows_.empty() ? known(shows_) : nullptr;
    time_ = 0;
    since_ = -1;
    fresh_ = true;
    reversed_ = false;
    facing_ = {};
    offset_s_ = kFade_s;
    carried_ = {};
    const Posture here = keepPosture(was, ownPosture());
    keepPicture(apply(drawn, differenceOf(was, here), 1));
    offset_s_ = 0;
    posed_ = false;
}

/// The difference between the two postures is kept and fades away. When the rules give the object a new place or facing
/// in the same frame, to where the clip had led the body, the picture stands still: so the calmer of both readings
/// counts.
Posture Animator::keepPosture(const Posture& was, const Posture& now) {
    Posture here = was;
    const Pose stands = object().pose();
    const Quat turned = flipped(stands.turn.inverse() * stood_.turn);
    const Vec3 hips = flipped(stands.turn.inverse() * (stood_.position - stands.position)) / size + turned * was.hips;
    if (distance(hips, now.hips) + 0.3f < distance(was.hips, now.hips)) here.hips = hips, jumped_ = true;
    const Quat facing = turned * was.turns[bone::Hips];
    if (angleBetween(facing, now.turns[bone::Hips]) + 30 < angleBetween(was.turns[bone::Hips], now.turns[bone::Hips])) {
        here.turns[bone::Hips] = facing;
        jumped_ = true;
    }
    const Vec3 way{here.hips.x - now.hips.x, 0, here.hips.z - now.hips.z};
    if (length(way) > kCarried_m && length(way) < 6) carried_ = way;   // more is another place, not a way
    if (length(way) > kCarried_m) here.hips -= way;
    offset_ = differenceOf(now, here);
    return here;
}

/// The same for the picture, which may show something else. From the ground to his feet it takes its time.
void Animator::keepPicture(const Posture& was) {
    constexpr float kLies_m = 0.65f, kStands_m = 0.8f;
    const Posture now = statePosture(For::Picture);
    const bool stands = now.hips.y > kStands_m;
    if (getsUp() && !stands) {   // down again before he was up
        shownOffset_ = differenceOf(now, gettingUp(was));
        getsUp_s_ = kGetsUp_s;
        return;
    }
    const bool rises = !getsUp() && stands && was.hips.y < kLies_m;
    shownOffset_ = rises ? kNoDifference : differenceOf(now, was);
    if (rises) lay_ = was, getsUp_s_ = 0;
}

/// Who has run up to a ball goes on from there. Either the rules fetch the object to that place, or he walks back to
/// it.
void Animator::followCarried(float dt_s) {
    if (carried_ == Vec3{}) return;
    const Pose stands = object().pose();
    const Vec3 moved = flipped(stands.turn.inverse() * (stands.position - stood_.position)) / size;
    const Vec3 left = flipped(stands.turn.inverse() * stood_.turn) * carried_ - moved;
    if (length(moved) > kCarried_m && length(left) < length(carried_)) carried_ = left, jumped_ = true;
    if (!clip_ || length(carried_) < kCarried_m) carried_ = towards(carried_, {}, 2.5f * dt_s);
}

/// A turning clip ends with the body turned; the rules then give the object that facing, perhaps while it still plays.
void Animator::followTurn() {
    if (!clip_ || time_ < 0.5f) return;
    const float turned = clip_->turned_deg();
    if (std::fabs(turned) < 45) return;
    const float now = wrapAngle(yawOf(object().forward()) - yawOf(stood_.turn * Vec3{0, 0, 1}));
    if (std::fabs(now) < std::fabs(turned) / 2) return;
    facing_ = turnAbout({0, 1, 0}, now) * facing_;   // clockwise in the game is to the right in the figure: undone
    jumped_ = true;
}

/// The rules may turn a man about within one frame, and back in the next. His picture follows easy turns exactly, and
/// gathers way for what is more; his bones, which the rules read, don't wait for it.
void Animator::swingRound(float dt_s) {
    const float facing = yawOf(object().forward()), turned = wrapAngle(facing - yawOf(stood_.turn * Vec3{0, 0, 1}));
    const float easy = kEasyTurn_dps * dt_s, sudden = turned - std::clamp(turned, -easy, easy);
    yawBefore_deg_ = yaw_deg_;
    if (jumped_) yawBefore_deg_ = facing, behind_deg_ = swing_dps_ = 0;
    else if (std::fabs(sudden) > kBreaksStep_deg) plantFoot();
    behind_deg_ = wrapAngle(behind_deg_ - (jumped_ ? 0 : sudden));
    // A spring that does not overshoot.
    const float fades = std::exp(-kSwingRate * dt_s), made = (swing_dps_ + kSwingRate * behind_deg_) * dt_s;
    behind_deg_ = (behind_deg_ + made) * fades;
    swing_dps_ = (swing_dps_ - kSwingRate * made) * fades;
    yaw_deg_ = yawBefore_deg_ + wrapAngle(facing + behind_deg_ - yawBefore_deg_);
    planted_s_ += dt_s;
}

/// Who turns about on the run brakes on the foot that is down, and pushes off from there.
void Animator::plantFoot() {
    constexpr float kRuns_mps = 2;
    if (clip_ || pace_mps_ < kRuns_mps || planted_s_ < kPlanted_s) return;
    const Shown now = shown(1);
    const Vec3 left = jointOf(now.posture, bone::LeftFoot).at, right = jointOf(now.posture, bone::RightFoot).at;
    plantedLeg_ = left.y < right.y ? bone::LeftUpLeg : bone::RightUpLeg;
    const Vec3 own = flipped(left.y < right.y ? left : right) * size;
    planted_ = now.object * Vec3{own.x, own.y - standing, own.z};
    planted_s_ = 0;
}

/// In the picture only: he sinks into that step, and the foot stays where it is until the other comes down.
void Animator::addPlantedFoot(Shown& now) const {
    constexpr float kSinks_m = 0.07f;
    if (clip_ || planted_s_ >= kPlanted_s) return;
    const float share = 1 - smooth(planted_s_ / kPlanted_s);
    const Vec3 own = now.object.turn.inverse() * (planted_ - now.object.position);
    const Vec3 there = flipped(Vec3{own.x, own.y + standing, own.z}) / size;
    std::array<Vec3, 2> feet;
    const std::array legs{bone::LeftUpLeg, bone::RightUpLeg};
    for (size_t i = 0; i < 2; ++i) feet[i] = jointOf(now.posture, legs[i] + 2).at;
    now.posture.hips.y -= kSinks_m * std::sin(std::min(planted_s_ / kPlanted_s, 1.0f) * std::numbers::pi_v<float>);
    for (size_t i = 0; i < 2; ++i)
        reach(now.posture, legs[i], legs[i] == plantedLeg_ ? mix(feet[i], there, share) : feet[i]);
}

/// Who runs through a bend leans into it, as far as it pulls at him. Only pictures show it: his bones stay as they are.
void Animator::leanIntoTurn(float dt_s) {
    constexpr float kGravity = 9.81f, kMost_deg = 22, kPaceSettles_s = 0.15f, kLeans_s = 0.07f, kFastest_dps = 130;
    leanBefore_deg_ = lean_deg_;
    if (dt_s <= 0) return;
    const bool runs = !jumped_ && (!clip_ || clip_->stride_m() > 0);
    const float now_mps = runs ? way_m_ / dt_s : 0;
    pace_mps_ = mix(pace_mps_, now_mps, std::min(dt_s / kPaceSettles_s, 1.0f));
    const float turning = wrapAngle(yaw_deg_ - yawBefore_deg_) * kDegree / dt_s;
    const float wanted_deg = runs ? std::atan(pace_mps_ * turning / kGravity) / kDegree : 0;
    const float most_deg =
        kMost_deg * smooth(0.5f, 3, std::min(now_mps, pace_mps_));   // who stops or sets off turns upright
    const float eased_deg =
        mix(lean_deg_, std::clamp(wanted_deg, -most_deg, most_deg), std::min(dt_s / kLeans_s, 1.0f));
    lean_deg_ = towards(lean_deg_, eased_deg, kFastest_dps * dt_s);
}

void Animator::comeToRest(float dt_s) {
    constexpr float kStandsBelow_mps = 0.6f;
    const bool stands = !clip_ && blend_ < 0.5f && pace_mps_ < kStandsBelow_mps;
    resting_s_ = stands ? resting_s_ + dt_s : 0;
}

/// Nobody stops like a statue: for a moment he shifts his weight from foot to foot. Only pictures show it.
void Animator::addSettling(Posture& posture) const {
    constexpr float kSettles_s = 1.1f, kBegins_s = 0.15f, kMost = 0.4f;
    if (resting_s_ <= 0 || resting_s_ >= kSettles_s || getsUp()) return;
    const auto places = Clips::hub(figure);
    const auto walk = std::ranges::find_if(places, [](const HubPlace& place) { return place.clip->stride_m() > 0; });
    if (walk == places.end()) return;
    const float share = kMost * std::min(resting_s_ / kBegins_s, 1.0f) * (1 - resting_s_ / kSettles_s);
    posture = mix(posture, walk->clip->at(rest_s_ / walk->clip->length_s()), share);
}

/// Men who stand, cheer or dance at the same time are no row of copies. What they do against the ball is the same for
/// all.
void Animator::keepOwnWay(float dt_s) {
    if (!varies_) return;
    const Clip* doing = clip_ ? clip_ : hubMix().low;
    const bool free =
        doing && doing->stride_m() <= 0 && !rootMotion_ && (doing->loops() || !Clips::ways(*doing).empty());
    const Clip* way = free ? &wayOf(*doing) : nullptr;
    way_s_ += dt_s;
    if (std::exchange(way_, way) != way) left_ = aside_, way_s_ = 0;
}

Posture Animator::ownDifference() const {
    if (clip_) return way_ ? differenceOf(clip_->at(time_), inOwnWay(*clip_, time_)) : kNoDifference;
    if (!way_) return manner_.carriage;
    return differenceOf(hubPosture(), apply(hubPosture(For::Picture), manner_.carriage, 1));
}

const Clip& Animator::wayOf(const Clip& clip) const {
    constexpr float kStandsSo_s = 9;
    const auto ways = Clips::ways(clip);
    const int changes = clip_ ? 0 : int(rest_s_ / kStandsSo_s);
    return ways.empty() ? clip : *ways[size_t(manner_.who + changes) % ways.size()];
}

Posture Animator::inOwnWay(const Clip& clip, float rounds) const {
    const Clip& his = wayOf(clip);
    const float time = rounds * clip.length_s() / his.length_s() * manner_.pace;
    const Posture posture = his.at(his.loops() ? time + manner_.ahead : time);
    return manner_.mirrored && !his.sided() ? mirrored(posture) : posture;
}

/// Rounds of walking and running by the ground covered, so that feet do not slide; by time where a man runs on the
/// spot.
float Animator::cycles(const Mix& mix, float dt_s) const {
    float moving = 0, stride = 0, usual = 0;
    for (const auto& [clip, share] : {std::pair{mix.low, 1 - mix.share}, std::pair{mix.high, mix.share}}) {
        if (!clip || clip->stride_m() <= 0 || share <= 0) continue;
        moving += share;
        stride += share * clip->stride_m();
        usual += share / clip->length_s();
    }
    if (moving <= 0) return 0;
    const float byTime = usual / moving * dt_s, byWay = way_m_ / size * moving / stride;
    const bool steps = way_m_ < kLongestStep_m && byWay > 0.3f * byTime;
    return steps ? std::min(byWay, 2 * byTime) : byTime;
}

void Animator::advance(float dt_s) {
    rest_s_ += dt_s;
    offset_s_ += dt_s;
    getsUp_s_ += dt_s;
    stumbles_s_ += dt_s;
    transition_s_ = std::max(transition_s_ - dt_s, 0.0f);
    if (transition_s_ < 1e-4f) transition_s_ = 0;
    if (!inTransition()) state_ = clip_ ? clip_->name() : kHub;
    if (!clip_) {
        phase_ += cycles(hubMix(), dt_s);
        return;
    }
    const auto pace = std::ranges::find(values_, clip_->pace(), &std::pair<std::string, float>::first);
    const float dt = pace != values_.end() ? dt_s * pace->second : dt_s;
    const Vec3 before = clip_->travelled(time_);
    const float step = clip_->stride_m() > 0 ? cycles({clip_, clip_, 0}, dt) : dt / clip_->length_s();
    time_ = reversed_ ? std::fmod(time_ + 1 - step, 1.0f) : time_ + step;
    if (rootMotion_) {
        const Vec3 way = flipped(clip_->travelled(time_) - before) * size;
        if (way != Vec3{}) object().position(object().position() + object().turn() * way);
    }
}

// ---- aims -----------------------------------------------------------------------------------------------------------

void Animator::lookAt(Vec3 world) {
    const Vec3 way = toFigure(world) - kEyes;
    const float left = std::atan2(way.x, way.z) / kDegree,
                down = std::atan2(-way.y, std::hypot(way.x, way.z)) / kDegree;
    const float share = look_.z > 0.02f ? std::min(Clock::delta * 10, 1.0f) : 1;
    look_.x += wrapAngle(left - look_.x) * share;
    look_.y += (down - look_.y) * share;
    looked_ = true;
    posed_ = false;
}

void Animator::easeAims(float dt_s) {
    look_.z = towards(look_.z, looked_ ? 1 : 0, dt_s * 5);
    looked_ = false;
    for (Hand& hand : hands_) hand.weight = towards(hand.weight, std::exchange(hand.aimed, false) ? 1 : 0, dt_s * 5);
    stretch_.weight = towards(stretch_.weight, std::exchange(stretch_.aimed, false) ? 1 : 0, dt_s * 8);
}

// ---- the body -------------------------------------------------------------------------------------------------------

Animator::Mix Animator::hubMix() const {
    const auto places = Clips::hub(figure);
    if (places.empty()) return {};
    const auto high = std::ranges::find_if(places, [this](const HubPlace& place) { return place.position >= blend_; });
    if (high == places.begin()) return {high->clip, high->clip, 0};
    if (high == places.end()) return {places.back().clip, places.back().clip, 0};
    const auto low = high - 1;
    return {low->clip, high->clip, (blend_ - low->position) / std::max(high->position - low->position, 1e-4f)};
}

Posture Animator::hubPosture(For whom) const {
    const Mix part = hubMix();
    if (!part.low) return {};
    const auto at = [&](const Clip* clip) {
        if (clip->stride_m() > 0) return clip->at(phase_);
        const float rounds = rest_s_ / clip->length_s();
        return whom == For::Picture ? inOwnWay(*clip, rounds) : clip->at(rounds);
    };
    if (part.low == part.high || part.share <= 0) return at(part.low);
    if (part.share >= 1) return at(part.high);
    const Posture low = at(part.low), high = at(part.high);
    Posture posture = mix(low, high, part.share);
    // Half of two angles is not half of two places: the feet are set to theirs, or they would slide.
    for (const int leg : {bone::LeftUpLeg, bone::RightUpLeg}) {
        const auto ball = [leg](const Posture& p) { return jointOf(p, leg + 3).at; };
        const Vec3 ankle = jointOf(posture, leg + 2).at, off = mix(ball(low), ball(high), part.share) - ball(posture);
        reach(posture, leg, ankle + off);
    }
    return posture;
}

Posture Animator::statePosture(For whom) const {
    const Clip* clip = whom == For::Picture && shown_ ? shown_ : clip_;
    Posture posture = clip ? clip->at(time_) : hubPosture();
    if (facing_ != Quat{}) {
        posture.hips = facing_ * posture.hips;
        posture.turns[bone::Hips] = facing_ * posture.turns[bone::Hips];
    }
    posture.hips += carried_;
    return posture;
}

Posture Animator::ownPosture(For whom) const {
    const Posture posture = statePosture(whom);
    if (offset_s_ >= kFade_s) return posture;
    return apply(posture, whom == For::Picture ? shownOffset_ : offset_, 1 - smooth(offset_s_ / kFade_s));
}

bool Animator::getsUp() const { return getsUp_s_ < kGetsUp_s; }

/// Over one knee and the other foot. He touches the grass all the while, and neither sinks in nor floats.
Posture Animator::gettingUp(const Posture& then) const {
    const Clip* clip = Clips::find(figure, "rise.knee");
    if (!clip) return then;
    const float share = getsUp_s_ / kGetsUp_s, stands = smooth((share - 0.4f) / 0.6f);
    const Posture knee = clip->at(share);
    const bool leftAhead = jointOf(lay_, bone::LeftFoot).at.z > jointOf(lay_, bone::RightFoot).at.z;
    Posture posture = mix(mix(lay_, leftAhead ? mirrored(knee) : knee, smooth(share / 0.7f)), then, stands);
    const float above_m = lowestPoint(jointsOf(then)) * stands;   // in the air for a moment when he runs
    posture.hips.y += above_m - lowestPoint(jointsOf(posture));
    return posture;
}

/// Only while he runs: his next kick or fall comes out of it.
Posture Animator::stumbling(const Posture& then) const {
    constexpr float kTrips_s = 0.12f, kCatchesHimself_s = 0.35f;
    const Clip* clip = Clips::find(figure, "stumble");
    if (!clip || clip_ || stumbles_s_ >= clip->length_s()) return then;
    const float left_s = clip->length_s() - stumbles_s_;
    const float weight = smooth(std::min(stumbles_s_ / kTrips_s, left_s / kCatchesHimself_s));
    Posture posture = mix(then, clip->at(stumbles_s_ / clip->length_s()), weight);
    posture.hips.y += lowestPoint(jointsOf(then)) - lowestPoint(jointsOf(posture));
    return posture;
}

const Posture& Animator::posture() const {
    if (posed_) return posture_;
    posture_ = ownPosture();
    addAims(posture_, kLookUpDown_deg);
    posed_ = true;
    pictured_ = jointed_ = false;
    return posture_;
}

const Posture& Animator::picture() const {
    constexpr float kEases_s = 0.45f;
    posture();   // first: it says when the picture is out of date
    if (std::exchange(pictured_, true)) return picture_;
    aside_ = mix(left_, ownDifference(), smooth(way_s_ / kEases_s));
    picture_ = apply(ownPosture(For::Picture), aside_, 1);
    picture_ = stumbling(picture_);
    if (getsUp()) picture_ = gettingUp(picture_);
    addAims(picture_, kPicturedDown_deg);
    if (stretch_.weight > 0) addStretch(picture_);
    return picture_;
}

void Animator::addAims(Posture& posture, float down_deg) const {
    if (look_.z > 0) addLook(posture, down_deg);
    addHands(posture);
}

const Joints& Animator::joints() const {
    const Posture& now = posture();
    if (!jointed_) joints_ = jointsOf(now);
    jointed_ = true;
    return joints_;
}

void Animator::addLook(Posture& posture, float down_deg) const {
    const Quat chest = posture.turns[bone::Hips] * posture.turns[bone::Spine] * posture.turns[bone::Spine1];
    const float upright =
        std::clamp((chest * Vec3{0, 1, 0}).y * 2.5f - 1, 0.0f, 1.0f);   // who lies looks where he will
    const Vec3 front = chest * Vec3{0, 0, 1};
    const float left = wrapAngle(look_.x - std::atan2(front.x, front.z) / kDegree);
    const float down = look_.y - std::atan2(-front.y, std::hypot(front.x, front.z)) / kDegree;
    const Vec3 angles{
        std::clamp(down, -kLookUpDown_deg, down_deg), std::clamp(left, -kLookSideways_deg, kLookSideways_deg), 0};
    const float weight = smooth(look_.z) * upright;
    for (const auto& [number, share] : {std::pair{bone::Neck, 0.4f}, std::pair{bone::Head, 0.6f}})
        posture.turns[number] = blend(posture.turns[number], fromAngles(angles * share), weight);
}

void Animator::addHands(Posture& posture) const {
    for (int i = 0; i < 2; ++i) {
        if (hands_[i].weight <= 0) continue;
        const int arm = i == 0 ? bone::RightArm : bone::LeftArm;
        const Vec3 wrist = jointsOf(posture).at[arm + 2];
        reach(posture, arm, mix(wrist, toFigure(hands_[i].place), smooth(hands_[i].weight)), End::GoesAlong);
    }
}

void Animator::addStretch(Posture& posture) const {
    constexpr float kLeans = 0.35f, kMostLean_deg = 28, kHandsApart_m = 0.3f;
    const Vec3 place = toFigure(stretch_.place);
    const Joint chest = jointOf(posture, bone::Spine1);
    const Vec3 up = chest.turn * Vec3{0, 1, 0}, way = normalised(place - chest.at);
    const float weight = smooth(stretch_.weight) * smooth(-0.7f, -0.1f, dot(way, chest.turn * Vec3{0, 0, 1}));
    const float lean_deg = std::min(angleBetween(up, way) * kLeans, kMostLean_deg) * weight;
    const Quat leaning = turnAbout(cross(up, way), lean_deg) * chest.turn;
    posture.turns[bone::Spine1] = jointOf(posture, bone::Spine).turn.inverse() * leaning;
    const Vec3 apart = leaning * Vec3{kHandsApart_m / 2, 0, 0};
    for (const int arm : {bone::LeftArm, bone::RightArm}) {
        const Vec3 wrist = jointOf(posture, arm + 2).at, palm = arm == bone::LeftArm ? place + apart : place - apart;
        reach(posture, arm, mix(wrist, palm, weight), End::GoesAlong);
    }
}

Vec3 Animator::toWorld(Vec3 inFigure) const {
    const Vec3 own = flipped(inFigure) * size;
    return object().toWorld({own.x, own.y - standing, own.z});
}

Vec3 Animator::toFigure(Vec3 world) const {
    const Vec3 own = object().toOwn(world);
    return flipped(Vec3{own.x, own.y + standing, own.z}) / size;
}

Animator::Shown Animator::shown(float share) const {
    if (jumped_) return {object().pose(), picture()};
    Shown now{object().shown(share), mix(before_, picture(), share)};
    addSettling(now.posture);
    Pose& stands = now.object;
    const float behind_deg = mix(yawBefore_deg_, yaw_deg_, share) - yawOf(stands.turn * Vec3{0, 0, 1});
    stands.turn = turnAbout({0, 1, 0}, behind_deg) * stands.turn;
    if (const float lean_deg = mix(leanBefore_deg_, lean_deg_, share); std::fabs(lean_deg) > 0.1f) {
        const Quat lean = turnAbout(stands.turn * Vec3{0, 0, 1}, -lean_deg);
        stands.position += lean * Vec3{0, standing, 0} - Vec3{0, standing, 0};   // about the ground between his feet
        stands.turn = lean * stands.turn;
        const Quat upright = turnAbout({0, 0, 1}, -lean_deg);   // in the figure's space: his feet stay where they are
        for (const int leg : {bone::LeftUpLeg, bone::RightUpLeg})
            reach(now.posture, leg, upright * jointOf(now.posture, leg + 2).at);
    }
    addPlantedFoot(now);
    return now;
}

Bone Animator::bone(std::string_view nameOrPath) { return {this, bone::find(nameOrPath)}; }

Vec3 Bone::position() const { return figure_->toWorld(figure_->joints().at[number_]); }
Vec3 Bone::shown(float share) const {
    const auto now = figure_->shown(share);
    const Vec3 own = flipped(jointOf(now.posture, number_).at) * figure_->size;
    return now.object * Vec3{own.x, own.y - figure_->standing, own.z};
}
Quat Bone::turn() const { return figure_->object().turn() * flipped(figure_->joints().turns[number_]); }
