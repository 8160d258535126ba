#include "tests/remembered/CourseOfPlay.hpp"

#include <bit>

#include "core/GlobalClass.hpp"
#include "engine/base/chance.hpp"
#include "engine/physics/flat.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"

namespace {
const InGameState_Script* MatchBeingPlayed() {
    const auto* match = InGameState_Script::instance.get();
    return match && match->OnGameMode && match->AreTeamsReady() ? match : nullptr;
}

/// 1 to 10 the user's, -1 to -10 the computer's; 0 nobody.
int NumberOf(const Ref<Player_Script>& man) { return !man ? 0 : man->isPlayerKita ? man->no + 1 : -man->no - 1; }

// ---- one number for each value, the same on every machine
uint64_t Bits(float value) { return std::bit_cast<uint32_t>(value + 0.0f); }   // so -0 counts as 0
uint64_t Bits(uint64_t value) { return value; }
template <class Whole>
    requires(std::is_integral_v<Whole> || std::is_enum_v<Whole>)
uint64_t Bits(Whole value) {
    return uint64_t(int64_t(value));
}
}   // namespace

template <class... Values>
void CourseOfPlay::Add(std::string_view what, Values... values) {
    const auto add = [this](uint64_t bits) {
        for (int byte = 0; byte < 8; ++byte) sum_ = (sum_ ^ (bits >> (8 * byte) & 255)) * 1099511628211u;
    };
    const auto addOne = [&](auto value) {
        if constexpr (std::is_same_v<decltype(value), Vec3>) add(Bits(value.x)), add(Bits(value.y)), add(Bits(value.z));
        else add(Bits(value));
    };
    (addOne(values), ...);
    if (told) told(frames_ / world.rate(), what, (text(exposed::json(values), " ") + ...));
}

std::string CourseOfPlay::Sum() const {
    char letters[20];
    std::snprintf(letters, sizeof letters, "%016llx", static_cast<unsigned long long>(sum_));
    return letters;
}

void CourseOfPlay::onLate() {
    if (!MatchBeingPlayed() && !table) return;
    if (++frames_ % world.rate() != 0) return;
    AddSecond();
    if (frames_ / world.rate() % kSecondsALetter == 0) letters_ += char('a' + sum_ % 26);
}

void CourseOfPlay::AddSecond() {
    if (MatchBeingPlayed()) {
        AddClockAndScore();
        AddPlayers();
        AddKeepers();
        AddBall();
        AddShootOut();
        AddChallenge();
    } else {
        AddTable();
    }
    AddWallet();
    Add("chance", chance.state());
}

void CourseOfPlay::AddClockAndScore() {
    const InGameState_Script& match = *MatchBeingPlayed();
    const ScorerTimeHUD& clock = *ScorerTimeHUD::instance;
    Add("pace of time", Clock::scale);
    Add("clock", clock.minutes, clock.seconds, match.bFirstHalf);
    Add("score, shots and possession", match.score_kita, match.score_lawan, match.tolvashKita, match.tolvashLawan,
        match.possKita, match.possLawan);
    Add("match is in state, for another", match.state, match.timeToChangeState);
    Add("computer's zeal", match.tingkatKesulitan, match.levelOfRevengeLawan);
    Add("items left", match.modalBanana, match.modalInstantKick, match.modalAssist, match.modalStyle);
}

template <class Man>
void CourseOfPlay::AddMan(std::string_view who, const Man& man) {
    Add(text(who, " stands at"), man.object().position());
    Add(text(who, " faces"), man.object().forward());
    Add(text(who, " is in state, at pace"), man.state, man.RunningSpeedCurrent);
}

void CourseOfPlay::AddPlayers() {
    const InGameState_Script& match = *MatchBeingPlayed();
    for (const auto& team : {match.playersScript, match.oponentsScript})
        for (const auto& man : team) {
            const std::string who = text(man->isPlayerKita ? "our" : "their", " man ", man->no + 1);
            Add(text(who, " takes part, at level"), man->object().active(), man->power);
            if (!man->object().active()) continue;
            AddMan(who, *man);
            Add(text(who, " may tackle in, pass in, be chosen in"), man->tackleDelayBetween,
                man->timeToRunBeforePassing, man->timeToBeSelectable);
            Add(text(who, " blocks, marks, meets a pass, runs on after one"), man->isPemainBlocker,
                man->isOnPenjagaan ? man->isOnPenjagaan_target : -1, man->isOnAssistPenerima, man->isAfterPassing);
        }
}

void CourseOfPlay::AddKeepers() {
    const InGameState_Script& match = *MatchBeingPlayed();
    for (const auto& keeper : {match.keeper_script, match.keeper_oponent_script}) {
        const std::string who = keeper->isGoalKeeperKita ? "our keeper" : "their keeper";
        AddMan(who, *keeper);
        Add(text(who, " saves, in step"), keeper->kiperOnAction, keeper->kiperOnActionStep);
        Add(text(who, " holds the ball, for another"), keeper->isOnPegangBola(), keeper->timeToSacar);
    }
}

void CourseOfPlay::AddBall() {
    const Sphere& ball = *MatchBeingPlayed()->sphere;
    Add("ball is at", ball.position());
    Add("ball flies with", ball.rgBody->velocity());
    Add("ball is carried by, was kicked by", NumberOf(ball.owner_script), NumberOf(ball.kickerOrShooter));
    Add("ball is free to take in, safe from tackles for", ball.kickFlagTime, ball.delayHold_OnFree,
        ball.delayHold_OnOwned);
    Add("the user leads, the computer sends", NumberOf(ball.inputPlayerScript),
        NumberOf(ball.inputPlayerOponentScript));
}

void CourseOfPlay::AddShootOut() {
    const InGameState_Script& match = *MatchBeingPlayed();
    if (match.state != InGameState::PINALTI) return;
    Add("penalties", match.pinaltiSkorKita, match.pinaltiSkorLawan, match.pinaltiExecutionKitaCounter,
        match.pinaltiExecutionLawanCounter);
    Add("penalty's taker, step and outcome", NumberOf(match.pinaltiExecutor), match.pinaltiGlobalStep,
        match.pinaltiResultDone);
}

void CourseOfPlay::AddChallenge() {
    const InGameExtended& challenge = *InGameExtended::instance;
    if (!challenge.isOnChallenge()) return;
    Add("challenge's level, attempt, goals and saves", challenge.challengeLevelCurrent,
        challenge.challengeExecutionCounter, challenge.challengeGol, challenge.challengeKiperPenyelamatanNum);
    Add("attempt's step and outcome", challenge.challengeGlobalStep, challenge.challengeResultDone);
}

void CourseOfPlay::AddTable() {
    Add("table's score, after", table->Player1Score, table->Player2Score, table->timeOnPlay);
    for (const auto& bat : table->Bats) Add("paddle is at", bat->object().position());
    auto pucks = table->multiBallListActive;
    pucks.push_back(table->mPuck);
    for (const auto& puck : pucks) {
        Add("puck is at", puck->object().position());
        Add("puck slides with", puck->rb2d->velocity().x, puck->rb2d->velocity().y);
    }
}

void CourseOfPlay::AddWallet() {
    const GlobalClass& wallet = *GlobalClass::instance;
    Add("wallet", wallet.GetCoin(), wallet.GetStamina(), wallet.GetStyle(), wallet.GetShoot(), wallet.GetAssist(),
        wallet.GetBanana());
}
