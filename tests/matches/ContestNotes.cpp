/*
 * Fills the figures of a running match from two sides: shots and passes arrive as events through
 * Note, and onLate compares men, ball, score and state with what it kept from earlier frames. The
 * two meet in shot_, which NoteShot opens with the shares that the shot belongs to, and which
 * NoteGoals credits when the score rises. They meet again in the carrier, whom NoteCarrier follows
 * so that a shot can be told to come from a run or straight after a pass. Side 0 is the user's
 * team and attacks towards positive z, side 1 is the computer's.
 */
#include "tests/matches/ContestNotes.hpp"

#include <algorithm>

#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/LastPass.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "tests/matches/ScriptedUser.hpp"

namespace {
constexpr float kTeleport_m = 0.5f;   // in a frame: he has been put there
constexpr float kStands_mps = 0.5f, kRuns_mps = 4;
constexpr float kAtOnce_s = 1.15f;   // from getting the ball to swinging at it

InGameState_Script& Match() { return *InGameState_Script::instance; }

bool IsCorner(InGameState state) {
    return state == InGameState::CORNER_CHASING || state == InGameState::CORNER_WAITING;
}
// Either the man who had the ball before or the one noted as its kicker. A ball that he sent
// himself is not one that he lets past.
bool IsKicker(const Player_Script& man, const Sphere& ball) {
    return ball.owner_script_prev.get() == &man || ball.kickerBola.get() == &man;
}
float Facing_deg(const Object& man) { return signedAngle({0, 0, 1}, man.forward()); }
// The remainder takes the shorter way round: 170 and -170 are 20 degrees apart, not 340.
float Between_deg(float a, float b) { return std::fabs(std::remainder(a - b, 360.0f)); }
}   // namespace

// Takes the place of the present observer and calls that one first, so both hear each event. The
// new observer holds a pointer to this object and must be gone before the object is.
void ContestNotes::onEnable() {
    before_ = std::exchange(matchObserver, [this](MatchEvent event, const Object& who, std::string_view remark) {
        if (before_) before_(event, who, remark);
        Note(event, who, remark);
    });
}

// Puts back what onEnable found. Whoever hooks in after this one must therefore unhook before it.
void ContestNotes::onDisable() { matchObserver = std::exchange(before_, nullptr); }

void ContestNotes::Note(MatchEvent event, const Object& who, std::string_view remark) {
    const Player_Script* man = who.get<Player_Script>();
    if (!man || Match().state != InGameState::PLAYING) return;
    // An empty remark marks a plain shot. NoteShot has to come first, since NoteChance adds to the
    // shot_ that it opens.
    if (event == MatchEvent::Shot) NoteShot(*man, remark.empty()), NoteChance(*man, remark.empty());
    if (event == MatchEvent::Pass && remark.empty()) NotePass(*man);
}

void ContestNotes::NoteShot(const Player_Script& man, bool plain) {
    shot_ = FlyingShot{man.isPlayerKita ? 0 : 1, {}};
    // The exchange uses the run up, so a run leads to one shot at most, however many he takes.
    if (man.isPlayerKita && &man == carrier_.get() && std::exchange(isRun_, false)) ++figures.runsToShots.are;
    if (!plain) return;
    const float from_m = flatDistance(man.position(), kTheirGoal);
    // A curled shot counts only among the curled ones, for either team; the distances below are
    // for the user alone. His plain shot from 12 m at 0 goals goes to goalsFrom11To16m and to
    // goalsFromNear[0]; one from 18 m goes to none of them.
    if (Match().sphere->IsCurled()) shot_->counts = {&figures.curledGoals[shot_->side]};
    else if (!man.isPlayerKita) return;
    else if (from_m >= 11 && from_m <= 16)
        shot_->counts = {&figures.goalsFrom11To16m, &figures.goalsFromNear[Match().score_kita > 0]};
    else if (from_m >= 20 && from_m <= 25) shot_->counts = {&figures.goalsFrom20To25m};
    else if (from_m > 25) shot_->counts = {&figures.goalsFromOver25m};
    // Counted as tried now and as a goal only in NoteGoals, so a shot that is dropped meanwhile
    // stays a miss.
    for (Share* count : shot_->counts) ++count->of;
}

void ContestNotes::NoteChance(const Player_Script& man, bool plain) {
    AttackFigures& team = figures.teams[shot_->side];
    const float from_m = flatDistance(man.position(), {0, 0, man.isPlayerKita ? kGoalLine_z : -kGoalLine_z});
    // Each shot raises "of" in all three shares but "are" in only one: from 20 m, in the middle
    // one. So the three add up to all shots of the team.
    Count(team.shotsWithin18m, from_m < 18);
    Count(team.shotsFrom18To25m, from_m >= 18 && from_m <= 25);
    Count(team.shotsFromOver25m, from_m > 25);
    if (!plain || from_m >= 18) return;
    const bool atOnce = carrier_.get() == &man && gotPass_ && carried_s_ < kAtOnce_s;
    shot_->counts.push_back(atOnce ? &team.goalsAfterPass : &team.goalsOfOthers);
    // Only the share just added; NoteShot has already raised the others.
    ++shot_->counts.back()->of;
}

void ContestNotes::NotePass(const Player_Script& man) {
    // The ball is on its way to a man now, so a later goal is not credited to the earlier shot.
    shot_.reset();
    if (!man.isPlayerKita || !user_) return;
    // Takes the press away, so that it is matched with one pass at most. A press at 100.0 s and a
    // pass at 100.25 s give 0.25 s; after more than 2 s the pass is not taken as the answer to it.
    const double pressed_s = std::exchange(user_->passOrder.at_s, -1);
    const float after_s = float(Clock::real - pressed_s);
    if (pressed_s < 0 || after_s > 2) return;
    figures.passAfter_s.push_back(after_s);
    // With no team-mate where the stick pointed, the pass says nothing about obeying it and is
    // left out of the share.
    if (!mates_.empty()) Count(figures.passesByStick, std::ranges::count(mates_, LastPass::player_target_kita) > 0);
}

void ContestNotes::onLate() {
    const InGameState_Script& match = Match();
    if (!match.OnGameMode) return;
    // These three run in any state of play, because corners, goals and celebrations lie outside
    // PLAYING.
    NoteCorners();
    NoteGoals();
    NoteWait();
    if (match.state != InGameState::PLAYING || (Clock::scale != 1 && Clock::scale != 0)) {   // in slow motion, too
        // Places from before a break must not be compared with those after it. A tackle still
        // under way is dropped with them, unrecorded.
        motions_ = {};
        carrier_ = nullptr;
        attackSide_ = -1;
        return;
    }
    NoteOrder();
    // NoteMotion divides by this. NoteOrder comes before it, so a press is seen even in a frame in
    // which no game time passes.
    if (Clock::delta == 0) return;
    NoteCarrier();
    for (size_t i = 0; i < motions_.size(); ++i) {
        // The first half of motions_ belongs to the user's men, the second to the computer's; the
        // remainder gives the place within the team.
        const auto& team = i < kOutfieldPlayers ? match.playersScript : match.oponentsScript;
        NoteMotion(motions_[i], *team[i % kOutfieldPlayers]);
    }
}

void ContestNotes::NoteGoals() {
    if (shot_ && (shot_->age_s += Clock::delta) > 5) shot_.reset();
    sinceCorner_s_ += Clock::delta;
    for (const int side : {0, 1}) {
        const int now = side == 0 ? Match().score_kita : Match().score_lawan;
        // The exchange stores the score either way, so one that falls back to 0 is taken over
        // without counting as a goal.
        if (now <= std::exchange(score_[side], now)) continue;
        // Set to 100, so that a second goal within the 10 s does not count for the same corner.
        if (side == cornerSide_ && sinceCorner_s_ < 10) ++figures.cornerGoals[side].are, sinceCorner_s_ = 100;
        if (shot_ && shot_->side == side)
            for (Share* count : shot_->counts) ++count->are;
        shot_.reset();
    }
}

/// Who presses Space skips the celebration as soon as that is offered: what this user still watches does not count.
void ContestNotes::NoteWait() {
    const InGameState_Script& match = Match();
    const bool celebrates = match.state == InGameState::GOAL;
    // Once the button has been offered, this stays true until the celebration is over. If it comes
    // after 3 s, is left alone for 4 s, and play goes on 2 s after the celebration, 5 s are noted.
    maySkip_ = celebrates && (maySkip_ || match.inGameExtended->btnSkipGoalCelebration->activeSelf());
    if ((celebrates || sinceGoal_s_ > 0) && !maySkip_) sinceGoal_s_ += Clock::realDelta;
    // The break between the halves is no wait for play, so the time so far is thrown away.
    if (match.state == InGameState::ISTIRAHAT_BABAK) sinceGoal_s_ = 0;
    if (match.state == InGameState::PLAYING && sinceGoal_s_ > 0)
        figures.goalToPlay_s.push_back(std::exchange(sinceGoal_s_, 0));
}

/// Once a possession of his team, which ends when an opponent or a keeper has the ball, or play stops.
void ContestNotes::NoteAttack(const Player_Script& carrier) {
    const int side = carrier.isPlayerKita ? 0 : 1;
    const float toLine_m = kGoalLine_z - (side == 0 ? 1 : -1) * carrier.position().z;
    // The ball with the other team ends the possession, so the next time this team comes near
    // counts anew.
    if (side != attackSide_) attackSide_ = -1;
    if (side == attackSide_ || toLine_m > 18) return;
    attackSide_ = side;
    ++figures.teams[side].attacks;
}

void ContestNotes::NoteCorners() {
    // A corner counts when the state leaves both corner states, so going from one to the other
    // does not count it twice. The half in which the ball then lies tells whose it is.
    const InGameState state = Match().state, before = std::exchange(state_, state);
    if (!IsCorner(before) || IsCorner(state)) return;
    cornerSide_ = Match().sphere->position().z > 0 ? 0 : 1;
    ++figures.cornerGoals[size_t(cornerSide_)].of;
    sinceCorner_s_ = 0;
}

/// The men whom he may mean, when he presses.
void ContestNotes::NoteOrder() {
    // Goes on only for a press not seen before. The men are picked at once, as they and the stick
    // may have moved by the time the ball leaves.
    if (!user_ || user_->passOrder.at_s < 0 ||
        user_->passOrder.at_s == std::exchange(orderSeen_s_, user_->passOrder.at_s))
        return;
    // Emptied before the next return, so that an order without passer or direction does not keep
    // the men of the last one.
    mates_.clear();
    const Player_Script* passer = Match().sphere->owner_script.get();
    if (!passer || !passer->isPlayerKita || user_->passOrder.way == Vec3{}) return;
    for (const auto& mate : Match().playersScript) {
        const Vec3 to = flat(mate->position() - passer->position());
        if (mate.get() != passer && length(to) <= 30 && std::fabs(signedAngle(user_->passOrder.way, to)) <= 45)
            mates_.push_back(mate->no);
    }
}

void ContestNotes::NoteCarrier() {
    const Sphere& ball = *Match().sphere;
    if (ball.IsHeldByKeeper()) attackSide_ = -1;
    // A loose ball leaves the last carrier in place; by him the next owner is known to have it
    // from a team-mate.
    if (!ball.owner_script) return;
    NoteAttack(*ball.owner_script);
    if (ball.owner_script != carrier_) {
        gotPass_ = carrier_ && carrier_->isPlayerKita == ball.owner_script->isPlayerKita;
        carried_s_ = 0;
        carrier_ = ball.owner_script;
        fromOwnHalf_ = carrier_->isPlayerKita && carrier_->position().z < 0;
        isRun_ = false;
        if (shot_ && !shot_->counts.empty()) shot_.reset();
    } else if (carrier_->state != Player_State::SHOOTING) carried_s_ += Clock::delta;
    // The same man got the ball in his own half and is now beyond the middle. Clearing
    // fromOwnHalf_ counts the run once, even if he turns back and crosses again.
    if (fromOwnHalf_ && carrier_->position().z > 0) {
        fromOwnHalf_ = false;
        isRun_ = true;
        ++figures.runsToShots.of;
    }
}

void ContestNotes::NoteMotion(Motion& motion, const Player_Script& man) {
    NoteTackle(motion, man);
    const Vec3 here = flat(man.position());
    const int frame = motion.frames++;
    auto& places = motion.places;
    // Slots go round with the frame number. In frame 20 the last place is in slot 37 % 18 = 1, and
    // slot 2 still holds that of frame 2, eighteen frames ago, until it is overwritten below.
    const Vec3 last = places[size_t(frame + Motion::kSprintFrames - 1) % places.size()];
    const Vec3 longAgo = std::exchange(places[size_t(frame) % places.size()], here);
    const float facing_deg = Facing_deg(man.object());
    const float before_deg = std::exchange(motion.facings_deg[size_t(frame) % Motion::kTurnFrames], facing_deg);
    // Without this the first facing would count as a turn away from 0.
    if (frame == 0) motion.lastFacing_deg = facing_deg;
    NoteCircle(motion, facing_deg);
    if (frame == 0) return;
    const Vec3 step = here - last;
    if (length(step) > kTeleport_m) {
        motion = {};
        return;
    }
    const float pace_mps = length(step) / Clock::delta;
    const bool stands = pace_mps < kStands_mps;
    // Each man adds one to "of" in each frame, which makes these shares of time. Who runs
    // backwards slowly is in walking as well.
    Count(figures.standing, stands);
    Count(figures.walking, !stands && pace_mps < kRuns_mps);
    Count(figures.backwards, !stands && std::fabs(signedAngle(man.forward(), step)) > 120);
    NoteBallGoingPast(motion, man, pace_mps);

    const float ball_m = flatDistance(here, Match().sphere->position());
    // The ring of facings must be full first. A fast turn stays over 120 degrees for some frames,
    // so after one counted in frame 50 the next can count in frame 54 at the earliest.
    if (frame >= Motion::kTurnFrames && frame >= motion.restUntil && ball_m < 30 &&
        Between_deg(facing_deg, before_deg) > 120) {
        ++figures.halfTurns;
        motion.restUntil = frame + Motion::kTurnFrames;
    }
    if (frame < Motion::kSprintFrames) return;
    float& fastest_mps = figures.fastest_mps[man.isPlayerKita ? 0 : 1];
    // The straight way over eighteen frames, each taken to be as long as the present one.
    fastest_mps = std::max(fastest_mps, distance(here, longAgo) / (Motion::kSprintFrames * Clock::delta));
}

void ContestNotes::NoteCircle(Motion& motion, float facing_deg) {
    // From 179 to -179 degrees is a turn of 2, not of -358.
    const float turn_deg = std::remainder(facing_deg - std::exchange(motion.lastFacing_deg, facing_deg), 360.0f);
    motion.restsFor_s = std::fabs(turn_deg) < 1 ? motion.restsFor_s + Clock::delta : 0;
    const bool turnsBack = turn_deg * motion.turned_deg < 0;
    // The present turn is added after this, so a turn back already begins the new sum.
    if (turnsBack || motion.restsFor_s > 1) motion.turned_deg = 0;
    motion.turned_deg += turn_deg;
    if (std::fabs(motion.turned_deg) < 330) return;
    motion.turned_deg = 0;
    ++figures.fullCircles;
}

void ContestNotes::NoteTackle(Motion& motion, const Player_Script& man) {
    if (man.state == Player_State::TACKLE) {
        // While he does not tackle the time is -1; the maximum lets a new tackle start from 0.
        motion.tackle_s = std::max(motion.tackle_s, 0.0f) + Clock::delta;
        motion.slides = man.tackleAnimasiSelected == 1;
    } else if (motion.tackle_s >= 0) {
        if (man.isPlayerKita) (motion.slides ? figures.slideTakes_s : figures.tackleTakes_s).push_back(motion.tackle_s);
        motion.tackle_s = -1;
    }
}

void ContestNotes::NoteBallGoingPast(Motion& motion, const Player_Script& man, float pace_mps) {
    const Sphere& ball = *Match().sphere;
    const float gap_m = flatDistance(man.position(), ball.position());
    const float speed = length(ball.rgBody->velocity());
    if (ball.owner) {
        // A ball that somebody takes before it has left the circle of 1.3 m has not been let past.
        motion.ballIsNear = false;
        motion.ballWasHis = man.HoldsBall();   // knocked off his own feet, it does not go past him
    } else if (gap_m < 1.3f) {
        // Once true in any frame within 1.3 m, it stays so until the ball is taken or is out of
        // reach; only then, below, is the ball counted, and once.
        motion.ballIsNear |= pace_mps < kStands_mps && speed > 2 && speed < 14 && ball.position().y < 0.5f &&
                             !motion.ballWasHis && !IsKicker(man, ball);
    } else {
        motion.ballWasHis = false;
        if (std::exchange(motion.ballIsNear, false) && !IsKicker(man, ball)) ++figures.letPast;
    }
}
