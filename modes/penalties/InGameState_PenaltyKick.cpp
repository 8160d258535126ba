// One penalty, step by step: run-up, strike, joy or sorrow, the way back, and the count.
#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/animation/animator.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/penalties/PenaltyRules.hpp"

namespace penalty {
namespace {
// Plays one penalty as a small state machine: pinaltiGlobalStep names the stage, and within a
// stage pinaltiPlayerStep 0 means that its opening work is still to be done.
// _Click_Pinalti_Execute runs the current stage once per call, so a change of stage takes effect
// on the next call. The run-up ends in the strike, which sets pinaltiResultDone back to kOpen; the
// taker then waits until that value changes, reacts, and runs back while the kick is recorded.
// CountKick comes last and either ends the series or hands the turn to the other side.
constexpr float kFootMeetsBall = 0.5f, kKickIsOver = 0.9f;   // shares of the kick's clip
constexpr int kMostRestarts = 2;
constexpr float kStruckAt_y = 0.7f;
constexpr int kGuessesInShootOut = 50;
constexpr float kReactionBegins_s = 1, kLongestReaction_s = 3.5f, kBubble_s = 3;
constexpr float kTakersPace = 0.9f, kRunsBack_mps = 5, kRunsBack_s = 1;

// The pace is cut by kTakersPace on the way: a happy walk covers 2.15 * 0.9 * 1.2, about 2.3 m, a
// sad one 1.15 * 0.9 * 1.3, about 1.3 m.
struct Walk {
    float speed_mps, lasts_s;
};
constexpr Walk kHappyWalk{2.15f, 1.2f}, kSadWalk{1.15f, 1.3f};

// ---- run-up and strike

/// The better a keeper, the more he trusts what he has seen of this taker: who always shoots into the same corner
/// finds him there. 0: he waits to see where the ball goes.
int SideThatKeeperExpects(const Match& match) {
    constexpr int kRemembersFromLevel = 9, kTrustsALevelMore = 15;   // in hundred
    // At challengeLevelCurrent 8 trust is 15 * (9 - 9) = 0, and lower levels give less, so the
    // keeper always waits. At 9 he trusts his memory in 15 of 100 kicks, at 14 in 90, and from 15
    // on in all of them.
    const int trust = kTrustsALevelMore * (match.challengeLevelCurrent + 1 - kRemembersFromLevel);
    if (!match.pinaltiTimKita || chance.whole(0, 99) >= trust) return 0;
    // A corner that he has not seen yet may come, too; rarely the middle.
    const int before = int(match.pinaltiKickerKitaList.size()) - 1;
    // Each side weighs two per kick seen there plus two. After four earlier kicks, three left and
    // one right, left weighs 8, right 4 and the middle 1: a draw from 1 to 13 gives left up to 8,
    // right up to 12, and the middle at 13.
    const int left = 2 * match.kicksToLeft + 2, right = 2 * match.kicksToRight + 2;
    const int middle = 2 * (before - match.kicksToLeft - match.kicksToRight) + 1;
    // The middle is what remains of the earlier kicks, so it would turn negative if the side
    // counts outran the list; the floor of 1 keeps the range of the draw in step with the weights.
    const int drawn = chance.whole(1, left + right + std::max(middle, 1));
    return drawn <= left ? -1 : drawn <= left + right ? 1 : 0;
}

// Runs once for each kick, as it moves pinaltiPlayerStep to 1. The ball is freed and stopped on
// the spot before the clip starts, and the aiming controls go away so that the target no longer
// moves.
void BeginRunUp(Match& match) {
    Player_Script& taker = *match.pinaltiExecutor;
    // Only for the user's kick is the keeper put back on his first place. At the computer's kick
    // he stays where he is, since the user may have moved him along the line.
    if (match.pinaltiTimKita) match.keeper->position(match.keeper_script->initial_Position);
    match.keeperLeansTo = SideThatKeeperExpects(match);
    match.Klik_Challenge_Control_Open(false);
    match.sphere->SetPosition(match.pinaltiTitikPutih->position());
    match.sphere->Free();
    match.sphere->Stop();
    taker.object().position(match.pinaltiTitikPemain->position());
    taker.animator->rootMotion(true);   // else he would slide back to his mark when the clip ends
    taker.PlayAnimator_Custom(match.pinaltiAnimasi);
    match.RestoreGoalFrames();
    match.inGameExtended->EnablePlayerNameParent(true);
    Match::LookAtCustom(taker.object(), match.pinaltiArahKitaLari);
    // With no time left on the clock, a clip that is not running is asked for again on the very
    // next call instead of after a second.
    match.pinaltiAnimasiTrial = match.pinaltiAnimasiTrial_Duration = 0;
    match.pinaltiAnimasiSuccessTested = false;
    match.pinaltiPlayerStep = 1;
}

/// False once it has been asked for in vain too often.
bool KeepKickClipGoing(Match& match, float clipTime) {
    // A time above 0 proves that the clip has run. If it reports -1 later, it is over and must not
    // be started again.
    if (clipTime > 0) match.pinaltiAnimasiSuccessTested = true;
    // The clock runs down only while the clip reports -1. A clip that never comes is restarted at
    // once and again a second later; after one more second the answer is false, and RunUp strikes
    // the ball all the same, so the kick cannot hang.
    if (clipTime != -1 || (match.pinaltiAnimasiTrial_Duration -= Clock::delta) >= 0) return true;
    if (match.pinaltiAnimasiSuccessTested || match.pinaltiAnimasiTrial >= kMostRestarts) return false;
    match.pinaltiExecutor->PlayAnimator_Custom(match.pinaltiAnimasi);
    match.pinaltiAnimasiTrial_Duration = 1;
    ++match.pinaltiAnimasiTrial;
    return true;
}

// Power is not a speed yet: StrikeBall multiplies it by a factor from arrMultiplierDrag. The lift
// is used as it stands, as the upward part of the velocity.
struct Strike {
    Vec3 target;
    float power, lift_mps;
};

// Shots within 0.8 m of the spot's line count for neither side; SideThatKeeperExpects finds them
// as the remainder and takes them for the middle.
void RememberSide(MatchShootOut& match, float aside_m) {
    constexpr float kMiddle_m = 0.8f;
    if (aside_m < -kMiddle_m) ++match.kicksToLeft;
    if (aside_m > kMiddle_m) ++match.kicksToRight;
}

// Settles the keeper's behaviour together with the shot. If the draw makes him guess, the side he
// expected from memory is dropped, so the two never act on the same kick.
Strike UsersStrike(Match& match) {
    const bool shootOut = match.pinaltiMode == Match::PINALTI_MODE_TANDING;
    match.pinaltiKiperRandom =
        chance.whole(0, 99) < (shootOut ? kGuessesInShootOut : GuessesInHundred(match.challengeLevelCurrent));
    const Vec3 target = match.pinaltiTargetKita;
    if (match.pinaltiKiperRandom) match.keeperLeansTo = 0;
    RememberSide(match, target.x - match.pinaltiTitikPutih->position().x);
    match.arahLariAmanOponent->position(target);
    // An aim 17.5 m away would give 22.75 and is cut to 11. For the lift, a pinaltiYDist of 4
    // gives 6, while 1 gives 1.5 and is raised to 2.
    return {target, std::clamp(distance(match.sphere->position(), target) * 1.3f, 3.f, 11.f),
            std::clamp(match.pinaltiYDist * 1.5f, 2.f, 16.f)};
}

// Lift follows power here, from 4.5 at power 3 to 8 at power 10. isKiperUseLogic is set for half
// of the kicks.
Strike ComputersStrike(Match& match) {
    const Vec3 target = match.GetSasaranShooting();
    const float power = float(chance.whole(3, 10));
    match.isKiperUseLogic = chance.whole(0, 999) < 500;
    return {target, power, power * 0.5f + 3};
}

void StrikeBall(Match& match) {
    Sphere& ball = *match.sphere;
    // The result is opened again before the ball gets its speed, so that ReactToOutcome cannot
    // take the last kick's result for this one. Step 0 makes the reaction start from its
    // beginning.
    match.pinaltiGlobalStep = kOutcome, match.pinaltiPlayerStep = 0, match.pinaltiResultDone = kOpen;
    match.pinaltiTimeToWaitResult = 0;
    GoalKeeper_Script::RaiseShotSignal(Player_Script::TAG_PLAYER_LAWAN);   // whoever shoots: it is the user's goal
    ball.SetPosition(atHeight(ball.position(), kStruckAt_y));
    // A keeper who is already in action keeps his direction; turning him now would twist his move.
    if (!match.keeper_script->kiperOnAction) Match::LookAtCustom(*match.keeper, ball.position());
    match.keeper_script->EnableCollider(true);   // also one who only stands there is in the way

    const auto [target, power, lift_mps] = match.pinaltiTimKita ? UsersStrike(match) : ComputersStrike(match);
    match.goalTarget = target;
    for (const auto& mark : {match.sampleIndikator, match.sasaranShootingKita}) mark->position(target);
    // The whole part of the power picks the row, and powers beyond the table use its last one:
    // with ten rows, power 11 reads row 9. The factor is held between 2 and 10 whatever the table
    // says.
    const size_t row = std::min(size_t(power), match.arrMultiplierDrag.size() - 1);
    const float speed_mps = power * std::clamp(match.arrMultiplierDrag[row], 2.f, 10.f);
    // The lift replaces the height of the velocity and is not added to it, so the height of the
    // target has no say in how steeply the ball rises.
    ball.rgBody->velocity(atHeight(normalised(target - ball.position()) * speed_mps, lift_mps));

    AudioManager_Script::instance->PlayAudioKick_Asynced(AudioManager_Script::KICK_TIPE_SHOOT);
    ball.KickBola_SoundEffectMetaActivate(match.pinaltiExecutor, false);
    match.inGameExtended->DisableRendererArah();
    // Goes round through 0, 1 and 2.
    ++match.iterasiPower %= 3;
}

// The first call prepares, later ones watch the clip. The ball leaves at half of the clip, or when
// KeepKickClipGoing gives up on it.
void RunUp(Match& match) {
    match.sphere->setKinematic(false);
    if (match.pinaltiPlayerStep == 0) return BeginRunUp(match);
    Player_Script& taker = *match.pinaltiExecutor;
    const float clipTime = taker.GetNormalizedTime_Animator(match.pinaltiAnimasi);
    taker.EnableCollider(false);
    if (!KeepKickClipGoing(match, clipTime) || clipTime >= kFootMeetsBall) StrikeBall(match);
}

// ---- what he makes of it

void CountGoal(MatchShootOut& match, int& coins) {
    // Goals count for whoever shoots, but only the user's bring coins. These gather in the running
    // sum that CoinsEarned reads at the end.
    ++(match.pinaltiTimKita ? match.pinaltiSkorKita : match.pinaltiSkorLawan);
    if (match.pinaltiTimKita) coins += Settingan::getBonusChallengeCoinPerGolPinalti();
    match.pinaltiAnimasiRandomer = chance.whole(0, 99);
}

void SpeakOut(Player_Script& taker, bool scored) {
    auto& phrases = *ExpressoManager::instance;
    if (!phrases.aktif) return;
    const int kind = scored ? ExpressoManager::TIPE_SUKSES : ExpressoManager::TIPE_GAGAL;
    taker.ShowBubbleExpreso(
        phrases.getUngkapan(kind), kind, scored ? BubbleExpreso::TIPE_KIRI : BubbleExpreso::TIPE_ATAS, kBubble_s);
    if (!scored) taker.ShowKerlapKerlipAtasKepala();
}

// A keeper still in his action, or already marked as being past it, is left alone. The mark is set
// before the new state, so a second call does nothing.
void SendKeeperBack(GoalKeeper_Script& keeper) {
    if (keeper.kiperOnAction || keeper.isKiperAfterActionBeud) return;
    keeper.SetKiperAfterActionBeud(true);
    keeper.SetState(GoalKeeper_State::GO_ORIGIN);
}

enum Reaction { kAskedFor, kShown, kWalking };   // values of pinaltiAnimasiStep

/// The run-up has led his body away from where the rules have him: as soon as they turned him, he would leap.
void StandWhereHeIs(Player_Script& taker) {
    // The hips show where the clip has carried the body. Only their place on the ground is taken;
    // the height stays his own, or he would be lifted by the height of his hips.
    taker.object().position(atHeight(taker.animator->bone("Hips").position(), taker.position().y));
}

// Runs once for each kick, since it sets pinaltiPlayerStep to 1; the goal and its coins depend on
// that.
void BeginReaction(Match& match) {
    const bool scored = match.pinaltiResultDone == kScored;
    StandWhereHeIs(*match.pinaltiExecutor);
    match.pinaltiAnimasiResult = scored ? match.pinaltiAnimasiResultSukses : match.pinaltiAnimasiResultGagal;
    match.pinaltiExecutor->PlayAnimator_Custom(match.pinaltiAnimasiResult);
    match.pinaltiPlayerStep = 1, match.pinaltiAnimasiStep = kAskedFor;
    match.pinaltiWaitAfterAnimasi = match.reactionShown_s = 0;
    if (scored) CountGoal(match, match.scoreCoinSementara);
    if (match.pinaltiTimKita) SpeakOut(*match.pinaltiExecutor, scored);
    match.Klik_Kiper_Control_Hide();
    SendKeeperBack(*match.keeper_script);
}

/// Some clips go round for ever, and one may never come.
void WatchReaction(MatchShootOut& match) {
    Player_Script& taker = *match.pinaltiExecutor;
    const float clipTime = taker.GetNormalizedTime_Animator(match.pinaltiAnimasiResult);
    const float shown_s = match.reactionShown_s += Clock::delta;
    if (clipTime >= 0) match.pinaltiAnimasiStep = kShown;
    // The clip is asked for on each call until it reports a time, for at most one second.
    if (match.pinaltiAnimasiStep == kAskedFor && shown_s < kReactionBegins_s)
        return taker.PlayAnimator_Custom(match.pinaltiAnimasiResult);
    // A clip of 2 s ends by reaching 1, and so does one that repeats, after its first round; one
    // of 6 s is cut at 3.5 s. A clip that has not come within a second falls through here as well.
    if (clipTime >= 0 && clipTime < 1 && shown_s < kLongestReaction_s) return;
    // From here on HeadForCentre moves him, and motion from the clip would be added to that.
    taker.animator->rootMotion(false);
    match.pinaltiAnimasiStep = kWalking;
}

void HeadForCentre(Player_Script& taker, float speed_mps) {
    Match::LookAtCustom(taker.object(), {});
    taker.object().position(taker.position() + taker.object().forward() * (speed_mps * kTakersPace * Clock::delta));
}

// The counter still leaves out the kick under way, as CountKick raises it later. Marks are used in
// turn: with five of them, a counter of 6 leads to mark 1.
Vec3 WaitingMark(const Match& match) {
    const auto& marks = match.pinaltiTimKita ? match.pinaltiPosisiInitialKita : match.pinaltiPosisiInitialLawan;
    const int kicks = match.pinaltiTimKita ? match.pinaltiExecutionKitaCounter : match.pinaltiExecutionLawanCounter;
    return marks[size_t(kicks) % marks.size()]->position();
}

// Reached after the walk or straight from a press of the button. Step 0 makes RunBack record the
// kick before he runs.
void TurnBack(Match& match) {
    Player_Script& taker = *match.pinaltiExecutor;
    taker.PlayAnimator_Rest();
    Match::LookAtCustom(taker.object(), match.pinaltiResultDone == kScored ? Vec3{} : WaitingMark(match));
    match.pinaltiGlobalStep = kRunBack, match.pinaltiPlayerStep = 0;
    match.pinaltiWaitAfterAnimasi = 0;
}

void WalkAway(Match& match) {
    Player_Script& taker = *match.pinaltiExecutor;
    const bool scored = match.pinaltiResultDone == kScored;
    const Walk walk = scored ? kHappyWalk : kSadWalk;
    if ((match.pinaltiWaitAfterAnimasi += Clock::delta) <= walk.lasts_s) {
        scored ? taker.PlayAnimator_WalkingHappy() : taker.PlayAnimator_WalkingSad();
        return HeadForCentre(taker, walk.speed_mps);
    }
    TurnBack(match);
}

/// He may go on as soon as he has seen how the kick went.
void OfferToGoOn(Match& match) {
    constexpr float kHasSeenIt_s = 0.8f;
    // The test of pressedOn keeps the button hidden once it has been used, and the comparison
    // relies on the order of the steps: from the count on, nothing is left to skip.
    if (match.pinaltiResultDone == kOpen || match.pressedOn || match.pinaltiGlobalStep > kRunBack) return;
    // Real time, so slow motion does not delay the button.
    if ((match.sinceOutcome_s += Clock::realDelta) >= kHasSeenIt_s) match.penaltyGoOn->setActive(true);
}

void ReactToOutcome(Match& match) {
    Player_Script& taker = *match.pinaltiExecutor;
    if (match.pinaltiResultDone == kOpen) {
        const float clipTime = taker.GetNormalizedTime_Animator(match.pinaltiAnimasi);
        if (clipTime == -1 || clipTime > kKickIsOver) taker.PlayAnimator_Rest();
        return;
    }
    taker.StabilizePosisiPemain();
    // This comes before the test of pressedOn, so a goal is counted even when the user skips the
    // reaction.
    if (match.pinaltiPlayerStep == 0) BeginReaction(match);
    else if (match.pressedOn) taker.animator->rootMotion(false), TurnBack(match);
    else if (match.pinaltiAnimasiStep != kWalking) WatchReaction(match);
    else WalkAway(match);
}

// ---- the way back, and the count

void StirBystanders(Match& match) {
    match.ForEachMan([&](Player_Script& man) {
        if (&man == match.pinaltiExecutor.get()) return;
        // Each man draws for himself: about 50 in 100 rest, 30 stand on guard and 20 pray.
        const int mood = chance.whole(0, 99);
        if (mood < 50) man.PlayAnimator_Rest();
        else if (mood < 80) man.PlayAnimator_RestGuard();
        else man.PlayAnimator_Custom("praying_2020_standard");
    });
}

// The first call of the run back. It sets the step to 1, so each kick enters the list once.
void RecordKick(Match& match) {
    auto& results = match.pinaltiTimKita ? match.pinaltiKickerKitaResultList : match.pinaltiKickerLawanResultList;
    results.push_back(match.pinaltiResultDone);
    ShowKicksTaken(match);
    match.pinaltiPenandaGiliranLawan->setActive(false);
    StirBystanders(match);
    match.pinaltiTimeToKembaliKeTempat = 0;
    match.pinaltiPlayerStep = 1;
}

void RunBack(Match& match) {
    if (match.pinaltiPlayerStep == 0) return RecordKick(match);
    match.pinaltiExecutor->PlayAnimator_Running();
    HeadForCentre(*match.pinaltiExecutor, kRunsBack_mps);
    // A second at 5 * 0.9 m/s takes him 4.5 m. A press ends the run early, but never before the
    // kick is recorded.
    if ((match.pinaltiTimeToKembaliKeTempat += Clock::delta) > kRunsBack_s || match.pressedOn)
        match.pinaltiGlobalStep = kCount;
}

void CelebrateWinners(const MatchPitch& match, bool userWon) {
    auto& stands = *KoreoManager_Script::instance;
    if (userWon) {
        match.inGameExtended->SetMassalEkspresiKemenangan();
        stands.LoadOnKitaMenang();
    } else {
        match.inGameExtended->SetMassalEkspresiKekalahan();
        stands.LoadOnLawanMenang();
    }
    stands.Klik_Animate();
}

void CountKick(Match& match) {
    // Must come before the counter is raised and before the step becomes kOver: HasDecidingOutcome
    // adds the current kick itself and answers false once the kick is over.
    match.pinaltiExecutionDone = HasDecidingOutcome(match);
    ++(match.pinaltiTimKita ? match.pinaltiExecutionKitaCounter : match.pinaltiExecutionLawanCounter);
    ShowKicksTaken(match);
    if (!match.pinaltiTimKita) match.pinaltiCounterTime = match.pinaltiCounterTimeMax;
    match.pinaltiStarted = false;
    match.pinaltiGlobalStep = kOver;
    if (match.pinaltiExecutionDone) {
        // pinaltiExecutionDone is set by now, which HasWon needs to see when the result is
        // settled.
        match._Click_Pinalti_Done();
        return CelebrateWinners(match, match.pinaltiSkorKita > match.pinaltiSkorLawan);
    }
    // The side changes before the next kick is set up, and only after the counters above have used
    // the old one.
    match.pinaltiTimKita = !match.pinaltiTimKita;
    match._Click_Pinalti_Init_Next();
}
}   // namespace
}   // namespace penalty

// Tells whether the kick under way ends the series, counting it as taken although the counters do
// not hold it yet: at 3 kicks each with the user shooting, 4 and 3 are judged. An open kick
// decides nothing.
bool penalty::HasDecidingOutcome(const Match& match) {
    if (match.pinaltiResultDone == kOpen || match.pinaltiGlobalStep == kOver) return false;
    const bool ours = match.pinaltiTimKita;
    return IsDecided({match.pinaltiExecutionKitaCounter + ours, match.pinaltiExecutionLawanCounter + !ours,
                      match.pinaltiSkorKita, match.pinaltiSkorLawan});
}

// Only leaves a mark; the steps themselves look at pressedOn and cut their waiting short, so none
// of their counting is passed over.
void InGameState_Script::GoOnToNextKick() {
    AudioManager_Script::instance->PlayAudioKlik();
    penaltyGoOn->setActive(false);
    pressedOn = true;
}

void InGameState_Script::_Click_Pinalti_Execute() {
    using namespace penalty;
    OfferToGoOn(*this);
    switch (Step(pinaltiGlobalStep)) {
    case kRunUp:   return RunUp(*this);
    case kOutcome: return ReactToOutcome(*this);
    case kRunBack: return RunBack(*this);
    case kCount:   return CountKick(*this);
    case kOver:    return;
    }
}

// Practice goes by the chosen level, a shoot-out by that of the running match. Levels 6 to 8 use
// the third group, 9 to 12 the fourth, and from 13 on the fifth.
Vec3 InGameState_Script::GetSasaranShooting() const {
    const InGameExtended& places = *inGameExtended;
    const int level = pinaltiMode == PINALTI_MODE_LATIHAN ? challengeLevelCurrent : ClassRuntime::instance->level;
    const auto& group =
        level < 3    ? places.sasaranKickGawangKita_Pinalti_Lv1
        : level < 6  ? places.sasaranKickGawangKita_Pinalti_Lv2
        : level < 9  ? places.sasaranKickGawangKita_Pinalti_Lv3
        : level < 13 ? places.sasaranKickGawangKita_Pinalti_Lv4
                     : places.sasaranKickGawangKita_Pinalti_Lv5;
    const auto& aims = group->GetData();
    // Both ends of the draw are included, hence the size less one. A group without marks gives the
    // origin.
    return aims.empty() ? Vec3{} : aims[size_t(chance.whole(0, int(aims.size()) - 1))]->position();
}
