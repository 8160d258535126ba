#include "tests/matches/MatchNotes.hpp"

#include <algorithm>
#include <cstdio>

#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Teams.hpp"

namespace {
constexpr int kFramesBetweenShapes = 7;
constexpr SquaredDistance kOneSpot = 0.5_m;
constexpr float kWorthTelling_s = 5;

InGameState_Script& Match() { return *InGameState_Script::instance; }
const Team& TeamOn(int side) { return TeamOf(Match(), side == 0); }
int SideOf(const Object& man) { return man.tag == tags::kPlayerKita || man.tag == tags::kKeeperKita ? 0 : 1; }

Ref<Object> Holder() {
    for (const auto& keeper : {Match().keeper_script, Match().keeper_oponent_script})
        if (keeper->isOnPegangBola()) return keeper->object();
    return Match().sphere->owner;
}

/// Standing is all right for a man who waits, guards or holds the ball for the user.
bool ShouldGetOn(Player_Script& man) {
    if (!man.object().active()) return false;   // a training leaves him out
    using enum Player_State;
    constexpr Player_State kActions[] = {PASSING,     SHOOTING, TACKLE,    TACKLE_AND_SHOOT, PICK_BALL,     THROW_IN,
                                         CORNER_KICK, HEADING,  MOVE_BACK, OPONENT_ATTACK,   GOL_CELEBRATE, KICK_OFFER};
    return std::ranges::count(kActions, man.state) > 0 || (man.isOnRunningState() && !man.isOnRestingState());
}

/// Nobody within 3 m of him, and nobody within 1 m of the way to him.
bool IsFree(Vec3 from, Vec3 mate, const Team& opponents) {
    const Vec3 lane = flat(mate - from);
    return std::ranges::none_of(opponents, [&](const auto& opponent) {
        const Vec3 at = opponent->object().position();
        const float along = dot(flat(at - from), lane) / dot(lane, lane);
        return flatDistance(at, mate) < 3 || (along > 0 && along < 1 && flatDistance(at, from + lane * along) < 1);
    });
}

int FreeMatesOf(const Object& carrier) {
    const int side = SideOf(carrier);
    return int(std::ranges::count_if(TeamOn(side), [&](const auto& mate) {
        const Vec3 at = mate->object().position();
        const float gap_m = flatDistance(carrier.position(), at);
        return gap_m >= 8 && gap_m <= 20 && IsFree(carrier.position(), at, TeamOn(1 - side));
    }));
}

int CrowdedPairs(const Team& team) {
    int pairs = 0;
    for (int a = 0; a < kOutfieldPlayers; ++a)
        for (int b = 0; b < a; ++b)
            pairs += flatDistance(team[a]->object().position(), team[b]->object().position()) < 2.5f;
    return pairs;
}
}   // namespace

void MatchNotes::onEnable() {
    matchObserver = [this](MatchEvent event, const Object& who, std::string_view remark) { Note(event, who, remark); };
}

void MatchNotes::onDisable() { matchObserver = nullptr; }

void MatchNotes::onLate() {
    if (!Match().OnGameMode) return;
    NoteState();
    NoteGoals();
    if (state_ != InGameState::PLAYING || Clock::delta == 0) return;
    NoteBall();
    NoteStuckMen();
    if (Clock::frame % kFramesBetweenShapes == 0) NoteShape();
}

void MatchNotes::Note(MatchEvent event, const Object& who, std::string_view remark) {
    const int side = SideOf(who);
    const Ref<Object> man = const_cast<Object&>(who);
    if (event != MatchEvent::GiveUp) untouched_s_ = 0;
    if (event == MatchEvent::Pass || event == MatchEvent::Shot) NoteHolder(who);   // a volley is never held
    switch (event) {
    case MatchEvent::Pass:      ++figures.passes[side], passer_ = man; return Tell(text("passes ", remark), &who);
    case MatchEvent::Shot:      ++figures.shots[side], shooter_ = man; return Tell(text("shoots ", remark), &who);
    case MatchEvent::TackleWon: ++figures.tacklesWon[side]; return Tell(text("wins the ball ", remark), &who);
    case MatchEvent::Save:
        if (shooter_) ++figures.onTarget[1 - side], ++figures.saves[side];
        shooter_ = nullptr;
        return Tell(text("saves ", remark), &who);
    case MatchEvent::GiveUp: ++figures.giveUps; return Tell(text("GIVES UP ", remark), &who);
    }
}

void MatchNotes::NoteState() {
    const InGameState state = Match().state;
    if (std::exchange(state_, state) == state) return;
    Tell(text("state ", int(state)));
    if (state == InGameState::THROW_IN_CHASING) ++figures.throwIns;
    if (state == InGameState::GOAL_KICK_RUNNING) ++figures.goalKicks;
    const bool corner = state == InGameState::CORNER_CHASING || state == InGameState::CORNER_WAITING;
    if (corner && std::exchange(awaitsCorner_, false)) ++figures.corners;
    if (state == InGameState::CORNER) awaitsCorner_ = true;
    if (state == InGameState::THROW_IN || state == InGameState::CORNER) passer_ = shooter_ = nullptr;
    untouched_s_ = 0;
    standing_ = {};
}

void MatchNotes::NoteGoals() {
    const MatchFigures::Pair score{Match().score_kita, Match().score_lawan};
    for (const int side : {0, 1}) {
        if (score[side] <= figures.goals[side]) continue;
        figures.goals[side] = score[side];
        std::string& minutes = figures.goalMinutes[side];
        minutes += text(minutes.empty() ? "" : ",", ScorerTimeHUD::instance->minutes);
        if (shooter_ && SideOf(*shooter_) == side) ++figures.onTarget[side];
        Tell(text("GOAL ", score[0], ":", score[1]), shooter_.get());
        passer_ = shooter_ = nullptr;
    }
}

void MatchNotes::NoteBall() {
    const Ref<Object> holder = Holder();
    if (holder && holder != holder_) {
        NoteHolder(*holder);
        Tell("has the ball", holder.get());
    }
    holder_ = holder;
    if (side_ >= 0) ++figures.ballFrames[side_];

    const bool touched = std::exchange(toucher_, Match().lastTouched) != Match().lastTouched;
    const float before_s = std::exchange(untouched_s_, holder || touched ? 0 : untouched_s_ + Clock::delta);
    figures.longestDeadBall_s = std::max(figures.longestDeadBall_s, untouched_s_);
    if (before_s < kWorthTelling_s && untouched_s_ >= kWorthTelling_s) Tell("DEAD BALL");
}

void MatchNotes::NoteHolder(const Object& holder) {
    side_ = SideOf(holder);
    const bool mayStillBeOnHisFoot = &holder == passer_.get() || &holder == shooter_.get();
    if (mayStillBeOnHisFoot && &holder == holder_.get()) return;
    if (passer_ && &holder != passer_.get() && SideOf(*passer_) == side_) ++figures.passesArrived[side_];
    passer_ = nullptr;
    if (holder.get<Player_Script>()) shooter_ = nullptr;   // a keeper takes hold of it before he has saved it
}

void MatchNotes::NoteStuckMen() {
    for (int i = 0; i < int(standing_.size()); ++i) {
        Player_Script& man = *TeamOn(i / kOutfieldPlayers)[i % kOutfieldPlayers];
        Standing& standing = standing_[i];
        const Vec3 at = man.object().position();
        if (squaredDistance(at, standing.at) > kOneSpot || !ShouldGetOn(man)) standing = {at, 0};
        const float before_s = std::exchange(standing.since_s, standing.since_s + Clock::delta);
        figures.longestStuck_s = std::max(figures.longestStuck_s, standing.since_s);
        if (before_s < kWorthTelling_s && standing.since_s >= kWorthTelling_s)
            Tell(text("STUCK in state ", int(man.state), ", clip ", man.animator->stateName()), &man.object());
    }
}

void MatchNotes::NoteShape() {
    ++figures.shapeFrames;
    for (const int side : {0, 1}) figures.crowdedPairs[side] += CrowdedPairs(TeamOn(side));
    const Ref<Object> carrier = Match().sphere->owner;
    if (!carrier) return;
    ++figures.carriedFrames[SideOf(*carrier)];
    figures.supportedFrames[SideOf(*carrier)] += FreeMatesOf(*carrier) >= 2;
}

void MatchNotes::Tell(std::string_view what, const Object* who) const {
    if (!tells) return;
    const auto& clock = *ScorerTimeHUD::instance;
    const Vec3 ball = Match().sphere->position();
    std::printf("%7.2f s  %02d:%02d  ball %5.1f %4.1f %5.1f  ", Clock::real, clock.minutes, clock.seconds, ball.x,
                ball.y, ball.z);
    if (who) std::printf("%s (%.0f, %.0f) ", who->name().c_str(), who->position().x, who->position().z);
    std::printf("%.*s\n", int(what.size()), what.data());
}
