/*
 * Folds the state of the running match or table into one 64-bit sum, frame after frame, so that
 * two runs of a game can be compared by a few letters. onLate drives it: it counts the frame, lets
 * AddFrame walk through the subjects and takes a letter from the sum every five seconds. About
 * names a subject, and the Add calls after it mix in its values. The order counts as much as the
 * values, so a value that is added, dropped or moved changes the letters of the games that reach
 * it.
 */
#include "tests/remembered/CourseOfPlay.hpp"

#include <bit>
#include <charconv>

#include "core/GlobalClass.hpp"
#include "engine/base/chance.hpp"
#include "engine/physics/flat.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/engine/Wasit_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"

namespace {
// Null until the teams are ready, so earlier frames count for nothing. The methods that add parts
// of a match use the result unasked and rely on AddFrame having asked.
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
    // Through the signed type first, so that -1 fills all 64 bits, whether it was a short or an
    // int.
    return uint64_t(int64_t(value));
}

// ---- and its text, with every digit: two that differ never read the same
std::string Digits(float value) {
    char digits[32];
    // The shortest text that reads back as the same float. to_chars writes no closing zero, hence
    // the two pointers.
    return {digits, std::to_chars(digits, std::end(digits), value).ptr};
}
std::string Digits(Vec3 value) { return text(Digits(value.x), " ", Digits(value.y), " ", Digits(value.z)); }
std::string Digits(auto value) { return text(int64_t(value)); }
}   // namespace

// Keeps a view, not a copy: the name must live until the last Add about it, as literals do. Number
// 0 is left out of the text.
void CourseOfPlay::About(std::string_view whom, int number) { whom_ = whom, number_ = number; }

template <class... Values>
void CourseOfPlay::Add(std::string_view what, Values... values) {
    // For a given value each step can be undone: the xor, the rotation and the multiplication by
    // an odd number. So two sums that differ stay different while both games add the same values.
    const auto add = [this](uint64_t bits) { sum_ = std::rotl(sum_ ^ bits, 29) * 0x9e3779b97f4a7c15; };
    const auto addOne = [&](auto value) {
        if constexpr (std::is_same_v<decltype(value), Vec3>) add(Bits(value.x)), add(Bits(value.y)), add(Bits(value.z));
        else add(Bits(value));
    };
    (addOne(values), ...);
    // Counted in summed frames, not by a clock: at a rate of 60, frame 300 is second 5. With
    // toldFrom_s at 10 the values from second 10 up to, but not including, 25 are told.
    const float second = float(frames_) / float(world.rate());
    if (told && second >= toldFrom_s && second < toldFrom_s + kTold_s)
        told(second, text(whom_, number_ ? text(number_) : "", " ", what), (text(Digits(values), " ") + ...));
}

std::string CourseOfPlay::Sum() const {
    char letters[20];
    std::snprintf(letters, sizeof letters, "%016llx", static_cast<unsigned long long>(sum_));
    return letters;
}

// Only in the build from which by-lot learns what the games execute: what goes on while they are not summed up is no
// part.
extern "C" {
// Weak, so that the program links without the profile runtime; the addresses are then null, which
// is why both callers test them.
void __llvm_profile_reset_counters() __attribute__((weak));
int __llvm_profile_write_file() __attribute__((weak));
}

void CourseOfPlay::onEnable() {
    if (__llvm_profile_reset_counters) __llvm_profile_reset_counters();
}

void CourseOfPlay::onDisable() {
    // A process that has summed no frame writes no profile here.
    if (frames_ > 0 && __llvm_profile_write_file) __llvm_profile_write_file();
}

void CourseOfPlay::onLate() {
    if (!MatchBeingPlayed() && !table) return;
    ++frames_;
    AddFrame();
    if (frames_ % (kSecondsALetter * world.rate()) != 0) return;
    // Taken from the upper half of the sum: 27 there gives 'b'. Two games that have parted can
    // still share a letter by chance, so only a difference proves something.
    letters_ += char('a' + (sum_ >> 32) % 26);
    // With "abc" awaited, "abd" ends the process at the third letter, after 15 seconds; so does a
    // fourth letter, for "abc" cannot start with four. _Exit runs no destructors, and onDisable is
    // not reached.
    if (!endsUnlike.empty() && !endsUnlike.starts_with(letters_)) std::_Exit(1);
}

void CourseOfPlay::AddFrame() {
    // A match goes before a table. Without a match, onLate has made sure that there is a table.
    if (MatchBeingPlayed()) {
        AddClockAndScore();
        AddPlayers();
        AddKeepers();
        AddReferee();
        AddBall();
        AddShootOut();
        AddChallenge();
    } else {
        AddTable();
    }
    AddWallet();
    // The state of chance shows a draw at once, even when no place or score has changed by it yet.
    About("chance");
    Add("stands at", chance.state());
}

void CourseOfPlay::AddClockAndScore() {
    const InGameState_Script& match = *MatchBeingPlayed();
    const ScorerTimeHUD& clock = *ScorerTimeHUD::instance;
    About("match");
    Add("runs at pace", Clock::scale);
    Add("has come to half, minute, second", match.bFirstHalf, clock.minutes, clock.seconds);
    Add("has the score, shots, possession", match.score_kita, match.score_lawan, match.tolvashKita, match.tolvashLawan,
        match.possKita, match.possLawan);
    Add("is in state, until the next step", match.state, match.timeToChangeState);
    Add("is made harder by", match.tingkatKesulitan, match.levelOfRevengeLawan);
    Add("leaves the user items", match.modalBanana, match.modalInstantKick, match.modalAssist, match.modalStyle);
}

template <class Man>
void CourseOfPlay::AddMan(const Man& man) {
    Add("stands at", man.object().position());
    Add("faces", man.object().forward());
    Add("is in state, at pace, about to do something else", man.state, man.RunningSpeedCurrent,
        man.animator->inTransition());
}

void CourseOfPlay::AddPlayers() {
    const InGameState_Script& match = *MatchBeingPlayed();
    for (const auto& team : {match.playersScript, match.oponentsScript})
        for (const auto& man : team) {
            // One more than no, which starts at 0, because About takes 0 for no number.
            About(man->isPlayerKita ? "our man " : "their man ", man->no + 1);
            Add("takes part, at level", man->object().active(), man->power);
            // That he is out is summed, but not what his other fields still hold.
            if (!man->object().active()) continue;
            AddMan(*man);
            // -0.1 and -7 both count as 0, so how long ago a clock ran out makes no difference.
            const auto from = [](float clock_s) { return std::max(clock_s, 0.0f); };   // they count down without end
            Add("may tackle in, pass in, be chosen in", from(man->tackleDelayBetween),
                from(man->timeToRunBeforePassing), from(man->timeToBeSelectable));
            // A target counts only while he marks somebody; otherwise -1 stands in for whatever is
            // left in the field.
            Add("blocks, marks, meets a pass, runs on after one", man->isPemainBlocker,
                man->isOnPenjagaan ? man->isOnPenjagaan_target : -1, man->isOnAssistPenerima, man->isAfterPassing);
        }
}

void CourseOfPlay::AddKeepers() {
    const InGameState_Script& match = *MatchBeingPlayed();
    for (const auto& keeper : {match.keeper_script, match.keeper_oponent_script}) {
        About(keeper->isGoalKeeperKita ? "our keeper" : "their keeper");
        AddMan(*keeper);
        Add("saves, in step", keeper->kiperOnAction, keeper->kiperOnActionStep);
        Add("holds the ball, for another", keeper->isOnPegangBola(), keeper->timeToSacar);
    }
}

/// He decides nothing, but a ball that hits him bounces off.
void CourseOfPlay::AddReferee() {
    // Searched for in each frame until one is found, then kept. Until then the referee adds
    // nothing to the sum.
    if (!referee_)
        for (const auto& found : findAll<Wasit_Script>()) referee_ = found;
    if (!referee_) return;
    About("referee");
    Add("stands at", referee_->object().position());
    Add("faces", referee_->object().forward());
    Add("is in state", referee_->state);
}

// Men go in by NumberOf, since their addresses would differ from run to run: our man with no 6 is
// 7, theirs is -7.
void CourseOfPlay::AddBall() {
    const Sphere& ball = *MatchBeingPlayed()->sphere;
    About("ball");
    Add("is at", ball.position());
    Add("flies with", ball.rgBody->velocity());
    Add("is carried by, was kicked by", NumberOf(ball.owner_script), NumberOf(ball.kickerOrShooter));
    Add("is taken in, from a kick, from a carrier in", ball.kickFlagTime, ball.delayHold_OnFree,
        ball.delayHold_OnOwned);
    Add("is played for by the user's man, the computer's man", NumberOf(ball.inputPlayerScript),
        NumberOf(ball.inputPlayerOponentScript));
}

void CourseOfPlay::AddShootOut() {
    const InGameState_Script& match = *MatchBeingPlayed();
    if (match.state != InGameState::PINALTI) return;
    About("shoot-out");
    Add("has the score, after kicks", match.pinaltiSkorKita, match.pinaltiSkorLawan, match.pinaltiExecutionKitaCounter,
        match.pinaltiExecutionLawanCounter);
    Add("has the taker, in step, with the outcome", NumberOf(match.pinaltiExecutor), match.pinaltiGlobalStep,
        match.pinaltiResultDone);
}

void CourseOfPlay::AddChallenge() {
    const InGameExtended& challenge = *InGameExtended::instance;
    if (!challenge.isOnChallenge()) return;
    About("challenge");
    Add("is at level, attempt, with goals, saves", challenge.challengeLevelCurrent, challenge.challengeExecutionCounter,
        challenge.challengeGol, challenge.challengeKiperPenyelamatanNum);
    Add("is in step, with the outcome", challenge.challengeGlobalStep, challenge.challengeResultDone);
}

void CourseOfPlay::AddTable() {
    About("table");
    Add("has the score, after", table->Player1Score, table->Player2Score, table->timeOnPlay);
    About("paddle");
    for (const auto& bat : table->Bats) Add("is at", bat->object().position());
    About("puck");
    // A copy, so that the main puck can join the others without lengthening the table's own list.
    auto pucks = table->multiBallListActive;
    pucks.push_back(table->mPuck);
    for (const auto& puck : pucks) {
        Add("is at", puck->object().position());
        Add("slides with", puck->rb2d->velocity().x, puck->rb2d->velocity().y);
    }
}

void CourseOfPlay::AddWallet() {
    const GlobalClass& wallet = *GlobalClass::instance;
    About("wallet");
    Add("has coins and items", wallet.GetCoin(), wallet.GetStamina(), wallet.GetStyle(), wallet.GetShoot(),
        wallet.GetAssist(), wallet.GetBanana());
}
