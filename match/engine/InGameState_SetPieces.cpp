// Throw-ins, corners and goal kicks: each is a chain of states that lays the ball out, waits, plays the taker's clip
// and lets the ball go at its moment in that clip.
#include "app/AudioManager_Script.hpp"
#include "commentary/ClassKomentar.hpp"
#include "core/Utiliti.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/Corner_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/engine/SetPieceChoice.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/InGameExtended.hpp"

// Runs the restarts as a state machine: StepSetPiece picks one handler for the current state, the
// handler does a frame's work, and it moves on by writing game.state. The lay-out handlers come
// first, because they choose the taker or keeper, place the men and set the timers that later
// handlers read. The ball's kinematic flag is shared by all three restarts: while it is set the
// ball is held, and clearing it is what marks the ball as gone. Timers add up Clock::delta, so the
// handlers rely on being stepped once per frame.
static auto setPiecesExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(posisiThrowInKiriObject)
        .FIELD(posisiThrowInKananObject)
        .FIELD(posisiThrowInKiri)
        .FIELD(posisiThrowInKanan)
        .FIELD(cornerKita)
        .FIELD(cornerLawan)
        .FIELD(candidateToThrowIn)
        .optional()   // the game sets it
        .FIELD(target_throw_in);

namespace {
namespace restart {
using Game = InGameState_Script;
using enum InGameState;

// The goal kick uses both clips as well, not just the corner.
constexpr std::string_view kStepBackClip = "backwards", kKickClip = "saque_esquina";
constexpr float kTakerWaits_s = 3;
constexpr float kBallLeaves = 0.5f;    // share of the taker's clip
constexpr float kClipPatience_s = 6;   // a clip that takes longer counts as over: play must go on
constexpr float kStepsSpeed = 1;       // m/s, back from the ball and up to it

// ---- what the three have in common

void BeginStep(Game& game, InGameState next) { game.state = next, game.setPieceClip_s = 0; }

/// Keepers count for their teams. Who belongs to neither keeps his tag.
std::string_view TeamTagOf(const Object& man) {
    // Without this mapping a ball put out by a keeper would match neither team in the comparisons
    // that decide who restarts.
    return man.tag == tags::kKeeperKita    ? tags::kPlayerKita
           : man.tag == tags::kKeeperLawan ? tags::kPlayerLawan
                                           : man.tag;
}

// Has to run before anybody is placed or given a set-piece state, since it overwrites the state of
// every man. The taker gets his own state afterwards.
void ReleaseEverybody(Game& game) {
    game.ForEachMan([](Player_Script& man) { man.state = Player_State::MOVE_AUTOMATIC; });
    game.sphere->Free();
}

// Stores the taker as object and as script. Later states dereference the script directly, so a
// lay-out must have come through here before they run.
Player_Script& ChooseTaker(Game& game, Game::Outfield team) {
    game.candidateToThrowIn = game.SearchPlayerNearBall(team);
    game.candidateToThrowInScript = game.candidateToThrowIn->get<Player_Script>();
    return *game.candidateToThrowInScript;
}

// Overwrites the earlier time, so a long lock set at the lay-out can be cut short at the end of
// the restart.
void KeepFromControl(Player_Script& taker, float seconds) {
    taker.temporallyUnselectable = true;
    taker.timeToBeSelectable = seconds;
}

// Kinematic comes first, so that physics does not carry the ball off its place. The strike steps
// later read the same flag as "not yet released".
void LayBall(Sphere& ball, Vec3 place) {
    ball.setKinematic(true);
    ball.SetPosition(place);
}

/// How far the clip that sends the ball off has come. It is asked for again while another one plays.
template <class Taker>
float StrikeProgress(Game& game, Taker& taker, std::string_view clip) {
    // Counts from the last BeginStep, so a state that uses this must be entered through BeginStep,
    // or time from an earlier clip would eat into the patience.
    game.setPieceClip_s += Clock::delta;
    if (game.setPieceClip_s > kClipPatience_s) {
        // Giving up returns 1, which passes both the release and the end threshold of the callers:
        // the ball is still let go and the step ends in the same frame.
        NoteMatchEvent(MatchEvent::GiveUp, taker.object(), "the clip of a set piece did not end");
        return 1;
    }
    // A negative value means that this clip is not the one playing. With the ball gone that counts
    // as finished, so 1. With the ball still held the clip is started again and 0 keeps the ball
    // where it is for this frame.
    const float progress = taker.GetNormalizedTime_Animator(clip);
    if (progress >= 0) return progress;
    if (!game.sphere->isKinematicState) return 1;
    taker.PlayAnimator_Custom(clip);
    return 0;
}

// A negative speed moves him backwards without turning him. At 1 m/s a frame of 0.02 s moves him 2
// cm.
void StepAlong(Object& man, float metresPerSecond) {
    man.position(man.position() + man.forward() * (metresPerSecond * Clock::delta));
}

/// One frame of the steps back from the ball; gives how far their clip is, or -1.
template <class Taker>
float StepBack(MatchSetPiece& game, Taker& taker) {
    // The state before must have zeroed this timer; the callers use it as their limit when the
    // clip does not report an end.
    game.timeDelayToKickRunning += Clock::delta;
    const float progress = taker.GetNormalizedTime_Animator(kStepBackClip);
    // He moves only in the middle of the clip, so he stands still on its very first frame and
    // through its last tenth.
    if (progress > 0 && progress < 0.9f) StepAlong(taker.object(), -kStepsSpeed);
    return progress;
}

/// The ball has been kicked far: it is heard, and the user's control goes to whoever is near it.
void AfterLongKick(MatchRequests& game, Sphere& ball, Ref<Player_Script> kicker) {
    // The kicker may be null, as the goal kick passes nullptr: its taker is a keeper and no
    // Player_Script.
    ball.KickBola_SoundEffectMetaActivate(kicker, true);
    AudioManager_Script::instance->PlayAudioKick_Asynced(AudioManager_Script::KICK_TIPE_PASS);
    game.switchControlUpdateForce = true;
    game.isOnEnableSwitchControl = false;
}

// Gives back the collider that Throw and Cross switch off as the ball leaves. It is for outfield
// takers only; a goal kick ends in KickOut without it.
void PlayOn(Game& game) {
    Player_Script& taker = *game.candidateToThrowInScript;
    taker.state = Player_State::MOVE_AUTOMATIC;
    taker.EnableCollider(true);
    game.state = PLAYING;
}

// ---- throw-in

constexpr float kThrowerX = 42;
// The forward part grows with the distance and the lift is fixed: a throw of 20 m gets 20 * 250 =
// 5000 N forward and 1300 N up.
constexpr float kThrowForcePerMetre = 250, kThrowLift = 1300;   // N

// Throw calls this every frame and EndThrowIn once more, so a slowed clock does not last through
// the throw.
void AtFullSpeed(Game& game) {
    game.SetTimeScale(1);
    Utiliti::SetTimeScale(1);
}

// The side comes from the sign of x where the ball went out and z is kept, so a ball out at x =
// -40, z = 12 puts him at x = -42, z = 12. His own height is kept.
Vec3 ThrowersPlace(const MatchSetPiece& game) {
    return {
        game.positionSide.x < 0 ? -kThrowerX : kThrowerX, game.candidateToThrowIn->position().y, game.positionSide.z};
}

Vec3 BetweenHands(const Player_Script& taker) {
    return mix(taker.hand_bone.position(), taker.hand_bone_kiri.position(), 0.5f);
}

// Must be repeated every frame while he waits, because the hands move with his animation and a
// kinematic ball does not follow by itself.
void HoldInHands(Sphere& ball, Player_Script& taker) {
    taker.state = Player_State::THROW_IN;
    LayBall(ball, BetweenHands(taker));
}

void MoveThrowInMarks(Game& game, Vec3 thrower) {
    // The thrower must already stand at the line. At x = -42 the left marks go to x = -36, at x =
    // 42 the right ones to x = 38, and z stays within 31 m of the middle, so a throw near a corner
    // does not push them past the end of the pitch.
    const bool left = thrower.x < -20;
    const float x = left ? std::clamp(thrower.x, -36.0f, 0.0f) : std::clamp(thrower.x, 0.0f, 38.0f);
    (left ? game.posisiThrowInKiriObject : game.posisiThrowInKananObject)
        ->place({x, thrower.y, std::clamp(thrower.z, -31.0f, 31.0f)});
    // The placing of both teams and the choice of target read this, so the marks are moved before
    // either.
    game.posisiFormasiThrowIn = left ? game.posisiThrowInKiri : game.posisiThrowInKanan;
}

void LayOutThrowIn(Game& game) {
    // The team is judged from this man's tag, so somebody has to stand in when no touch is known.
    if (!game.lastTouched) game.SetLastTouched(game.players[3].get());
    // The side that touched the ball last loses it. A tag that belongs to neither team gives the
    // throw to the user's side.
    const bool computerThrows = TeamTagOf(*game.lastTouched) == tags::kPlayerKita;
    const Game::Outfield throwers = computerThrows ? game.oponentsScript : game.playersScript;
    const Game::Outfield markers = computerThrows ? game.playersScript : game.oponentsScript;
    ReleaseEverybody(game);

    Player_Script& taker = ChooseTaker(game, throwers);
    taker.object().place(ThrowersPlace(game));
    KeepFromControl(taker, 188);
    MoveThrowInMarks(game, taker.position());
    game.PlacePlayerThrowInNew(throwers, taker.no, game.posisiFormasiThrowIn, markers);
    // Called for what it stores: animasiThrowInStr is the clip that the next two states play.
    game.GetAnimasiThrowIn();
    // One random mark serves twice: he faces it, and its distance sets the force of the throw.
    game.target_throw_in = chance.pick(game.posisiFormasiThrowIn)->position();
    Game::LookAtCustom(taker.object(), game.target_throw_in);
    HoldInHands(*game.sphere, taker);
    taker.PlayAnimator_Rest();

    game.timeToSaqueOponent = kTakerWaits_s;
    game.state = THROW_IN_CHASING;
    game.start(game.DisplaySplashMessageFaster("THROW IN"));
}

void HoldThrowerAtLine(Game& game) {
    Player_Script& taker = *game.candidateToThrowInScript;
    // Place, facing and ball are set again each frame, so whatever moved him in between does not
    // last.
    taker.object().position(ThrowersPlace(game));
    Game::LookAtCustom(taker.object(), game.target_throw_in);
    HoldInHands(*game.sphere, taker);
    game.timeToSaqueOponent -= Clock::delta;
    if (game.timeToSaqueOponent >= 0) return taker.PlayAnimator_Rest();
    taker.PlayAnimator_Custom(game.animasiThrowInStr);
    BeginStep(game, THROW_IN_DOING);
}

void Throw(Game& game) {
    AtFullSpeed(game);
    Player_Script& taker = *game.candidateToThrowInScript;
    Sphere& ball = *game.sphere;
    const float progress = StrikeProgress(game, taker, game.animasiThrowInStr);
    // Up to half of the clip the ball travels with the hands. From there the branch below runs
    // once, since it clears the flag that both conditions need.
    if (ball.isKinematicState && progress < kBallLeaves) {
        ball.SetPosition(BetweenHands(taker));
    } else if (ball.isKinematicState) {
        // His collider goes off before physics takes the ball, which starts between his hands and
        // would otherwise hit him. The push comes last, as a kinematic body does not answer to
        // forces.
        taker.EnableCollider(false);
        ball.setKinematic(false);
        ball.isThrown = true;
        const float way_m = distance(taker.position(), game.target_throw_in);
        ball.rgBody->pushOnce(taker.forward() * (way_m * kThrowForcePerMetre) + Vec3{0, kThrowLift, 0});
    }
    if (progress < 0.9f) return;
    // From now on he is the last to have touched it, so if the ball goes out again it is judged
    // against his team.
    game.SetLastTouched(&taker.object());
    game.state = THROW_IN_DONE;
}

// The 188 seconds given at the lay-out would keep the thrower out of the user's control long after
// play resumed, so they are replaced here.
void EndThrowIn(Game& game) {
    KeepFromControl(*game.candidateToThrowInScript, 0.5f);   // as for anybody who stands beyond the line
    PlayOn(game);
    AtFullSpeed(game);
}

// ---- corner

constexpr float kCornerSettles_s = 1.3f;   // before the taker's own wait begins
constexpr float kDirectCornerWaits_s = 3;

// Tries the last toucher's team, then the ball's previous owner, and falls back on the computer's
// side. A missing or untagged toucher therefore still gives a restart.
std::string_view WhoPutItOut(const MatchTally& game, const Sphere& ball) {
    const Ref<Object> before = ball.prevOwner;
    const std::string_view toucher = game.lastTouched ? TeamTagOf(*game.lastTouched) : std::string_view();
    if (!toucher.empty() && toucher != "Untagged") return toucher;
    return before ? TeamTagOf(*before) : tags::kPlayerLawan;
}

/// An attacker has put the ball over the line that he attacks.
bool IsGoalKick(const MatchSetPiece& game, Vec3 ball) {
    const std::string_view line = game.cornerTrigger ? std::string_view(game.cornerTrigger->tag) : std::string_view();
    if (game.whoLastTouched == tags::kPlayerKita) return line == "Corner_Oponent" || ball.z > 0;
    return game.whoLastTouched == tags::kPlayerLawan && (line == "Corner_Player" || ball.z < 0);
}

// Only awards it; the men and the ball are laid out when GOAL_KICK is stepped.
void AwardGoalKick(Game& game) {
    if (game.whoLastTouched == tags::kPlayerKita)
        game.posisiKiperPassHand = (game.sphere->position().z < 0 ? game.keeper : game.keeper_oponent)->position();
    ++game.goalKickKameraPos;
    Camera_Script::instance->isTimeToPredictCameraFast = true;
    game.state = GOAL_KICK;
}

/// Each attacker who waits has one on his heels, on the side of the goal.
void MarkWaitingMen(Game::Outfield defenders, const Game::Chosen& waiting) {
    constexpr float kAtHisShoulder_m = 1.1f;
    SetPieceChoice markers(defenders);
    for (const auto& attacker : waiting) {
        const Vec3 place = attacker->position();
        const auto marker = markers.Next([place](const Player_Script& him) { return distance(him.position(), place); });
        // With no marker left, the remaining attackers stay unmarked.
        if (!marker) return;
        // Height is dropped, so the marker stands on the attacker's level. An attacker 10 m
        // straight in front of the goal gets him 1.1 m closer, at 8.9 m.
        const Vec3 spot = place + normalised(flat(marker->OwnGoal() - place)) * kAtHisShoulder_m;
        marker->object().place(spot);
        marker->initialPosition = spot;
    }
}

/// Both teams on one of the layouts of that end. Gives the attackers who wait for the ball.
Game::Chosen PlaceTeamsForCorner(Game& game, bool computerTakes) {
    const InGameExtended& places = *game.inGameExtended;
    const auto layouts = findAll<ChallengeLevel_Script>(
        computerTakes ? *places.parentCornerKick_OnLokasiKita : *places.parentCornerKick_OnLokasiLawan);
    // The pick is used directly, so each parent must hold at least one layout.
    ChallengeLevel_Script& layout = *chance.pick(layouts);
    layout.Load();
    const Game::Outfield attackers = computerTakes ? game.oponentsScript : game.playersScript;
    game.PlacePlayerCornerKickNewAsDefender(computerTakes ? game.playersScript : game.oponentsScript, layout);
    // The order matters: the taker is chosen before the attackers are placed, because the placing
    // needs to know him, and marking comes last, because it reads where the waiting attackers
    // ended up.
    Player_Script& taker = ChooseTaker(game, attackers);
    const Game::Chosen waiting = game.PlacePlayerCornerKickNew(attackers, taker.no, layout);
    MarkWaitingMen(computerTakes ? game.playersScript : game.oponentsScript, waiting);
    if (!computerTakes) game.InitAssistOnCornerKick(waiting, taker);
    return waiting;
}

void AimCorner(MatchSetPiece& game, const Game::Chosen& waiting, bool computerTakes) {
    auto& receiver = game.candidateToThrowInScript_AsPenerima;
    receiver = waiting.empty() ? nullptr : chance.pick(waiting);
    // With nobody waiting the ball is aimed at the middle of the attacked end, z = -50 for the
    // computer and 50 for the user.
    game.target_throw_in = receiver ? receiver->position() : Vec3{0, kStandingHeight, computerTakes ? -50.0f : 50.0f};
    Game::LookAtCustom(*game.candidateToThrowIn, game.target_throw_in);
    if (receiver && computerTakes) receiver->StartAssistAsPenerima();
}

void LayOutCorner(Game& game) {
    auto& audio = *AudioManager_Script::instance;
    if (const auto words = ClassKomentar::getInstance().PushKomentarTarselTendanganPojok(); !words.empty())
        audio.PlayMix(words);
    const bool computerTakes = game.whoLastTouched == tags::kPlayerKita;
    ReleaseEverybody(game);
    game.ResetKiper();
    const Game::Chosen waiting = PlaceTeamsForCorner(game, computerTakes);
    game.MakeKeepersSolid();

    // Valid only after PlaceTeamsForCorner, which chooses the taker.
    Player_Script& taker = *game.candidateToThrowInScript;
    const Vec3 flag = game.cornerSource->position();
    taker.object().place(atHeight(flag, taker.position().y));
    KeepFromControl(taker, 20);
    AimCorner(game, waiting, computerTakes);
    taker.state = Player_State::CORNER_KICK;
    taker.PlayAnimator_Rest();
    LayBall(*game.sphere, flag);
    audio.PlayKomentatorNasihat(1);

    game.timeToSaqueOponent = kTakerWaits_s;
    // The user's timer starts at the full 1.3 s, so PrepareCross does not make him settle again
    // once he has aimed. The computer's starts at zero.
    game.timeToShootCorner = computerTakes ? 0 : kCornerSettles_s;   // the user takes his own time to aim
    // Half of the computer's corners, 50 of 100 values, become a cross with steps back and a kick
    // clip. The others wait in CORNER_WAITING and are passed directly.
    game.isLawanCorner_PartialAssist = computerTakes && chance.whole(0, 99) < 50;
    game.state = game.isLawanCorner_PartialAssist ? CORNER_CHASING : CORNER_WAITING;
}

void DecideCornerOrGoalKick(Game& game) {
    // Stored first, because the goal-kick test and both lay-outs take the team from it.
    game.whoLastTouched = WhoPutItOut(game, *game.sphere);
    if (IsGoalKick(game, game.sphere->position())) AwardGoalKick(game);
    else if (game.onTrainingMode) game.state = CORNER_DONE;   // a training has none, and goes on from the centre spot
    else LayOutCorner(game);
}

/// The user's corner waits for his aim; the computer's goes straight to its receiver after a while.
void WaitAtCorner(Game& game) {
    Player_Script& taker = *game.candidateToThrowInScript;
    taker.PlayAnimator_Rest();
    if (taker.isPlayerKita) return;
    game.timeToShootCorner += Clock::delta;
    if (game.timeToShootCorner <= kDirectCornerWaits_s) return;
    // Play resumes before the pass, so this way skips CORNER_DOING and CORNER_DONE, and the ball
    // has to be freed here. The receiver handed over is null if nobody was waiting.
    PlayOn(game);
    game.sphere->setKinematic(false);
    game.Click_Control_Assist_Pure_AsLawan_OnCorner(taker, game.candidateToThrowInScript_AsPenerima.get());
}

// Two waits in a row: the second countdown starts only when the first is over. A computer's cross
// takes about 1.3 + 3 = 4.3 s before the steps back, a user's about 3 s.
void PrepareCross(Game& game) {
    Player_Script& taker = *game.candidateToThrowInScript;
    taker.PlayAnimator_Rest();
    game.timeToShootCorner += Clock::delta;
    if (game.timeToShootCorner < kCornerSettles_s) return;
    Game::LookAtCustom(taker.object(), game.target_throw_in);
    if (const auto receiver = game.candidateToThrowInScript_AsPenerima; receiver && game.isLawanCorner_PartialAssist)
        receiver->StartAssistAsPenerima();
    game.sphere->setKinematic(true);
    taker.state = Player_State::CORNER_KICK;
    // Zeroed on every waiting frame, so the steps back start counting from nothing.
    game.timeDelayToKickRunning = 0;
    game.timeToSaqueOponent -= Clock::delta;
    if (game.timeToSaqueOponent >= 0) return;
    taker.PlayAnimator_Custom(kStepBackClip);
    game.state = CORNER_DOING;
}

void StepBackFromCorner(Game& game) {
    Player_Script& taker = *game.candidateToThrowInScript;
    const float progress = StepBack(game, taker);
    // A clip that is not playing gives -1 and counts as not stepping. The floor of 1.1 s below
    // keeps that from starting the kick at once: -1 after 0.3 s still waits, -1 after 1.2 s kicks.
    // A clip stuck halfway is left after 6 s.
    const bool stepping = progress >= 0 && progress <= 0.95f && game.timeDelayToKickRunning < kClipPatience_s;
    if (stepping || game.timeDelayToKickRunning <= 1.1f) return;
    taker.PlayAnimator_Custom(kKickClip);
    taker.state = Player_State::CORNER_KICK;
    BeginStep(game, CORNER_DOING_2);
}

void Cross(Game& game) {
    Player_Script& taker = *game.candidateToThrowInScript;
    Sphere& ball = *game.sphere;
    taker.state = Player_State::CORNER_KICK;
    const float progress = StrikeProgress(game, taker, kKickClip);
    if (ball.isKinematicState && progress >= kBallLeaves) {
        Game::LookAtCustom(taker.object(), game.target_throw_in);
        taker.EnableCollider(false);
        ball.setKinematic(false);
        // 20 m gives 25 m/s. Below 8 m the speed stays at 10, beyond 32 m at 40.
        const float speed = std::clamp(1.25f * distance(taker.position(), game.target_throw_in), 10.0f, 40.0f);
        // The height part is replaced, not added: 25 m/s along the line to the target comes with
        // about 5.3 m/s upwards, whatever the difference in height. Setting the velocity makes the
        // flight independent of the ball's mass.
        ball.rgBody->velocity(atHeight(normalised(game.target_throw_in - ball.position()) * speed, speed / 4.7f));
        AfterLongKick(game, ball, taker);
    }
    if (progress <= 0.99f) return;
    game.SetLastTouched(&taker.object());
    game.state = CORNER_DONE;
}

void EndCorner(Game& game) {
    PlayOn(game);
    game.sphere->setKinematic(false);
}

// ---- goal kick

void PutKeeperBehindBall(GoalKeeper_Script& keeper, Sphere& ball, const Object& spot) {
    // The keeper stands one step behind the spot and takes its turn, so the spot's forward
    // direction is also the direction of the kick.
    LayBall(ball, spot.position());
    keeper.object().place(atHeight(spot.position(), keeper.position().y) - spot.forward(), spot.turn());
    keeper.state = GoalKeeper_State::GOAL_KICK;
}

void LayOutGoalKick(Game& game) {
    Camera_Script::instance->isOnPredictableFastMove = false;
    game.ActivateLevelOrRevengeLawan();
    // A watchdog can begin this too, and what is known then may be of an earlier stoppage at the other end.
    if (const auto line = game.sphere->position().z < 0 ? game.cornerKita : game.cornerLawan) line->HandOverRestart();
    // Without a spot for the ball there is nothing to lay out, so play restarts with a throw-in
    // and no wait.
    if (!game.goal_kick) return game.StartChain(THROW_IN, 0);

    GoalKeeper_Script& keeper = *game.goalKeeperOnDuty;
    PutKeeperBehindBall(keeper, *game.sphere, *game.goal_kick);
    game.ForEachMan([&](Player_Script& man) { man.initialPosition = game.FirstPlaceOf(man); });
    game.sphere->ClearSphereOwnershipDkk();   // or the two who chased it would stay where they are, in the keeper's way
    game.SetSceneKhususEvent(game.sphere->object(), Game::PERISTIWA_GOL_GAGAL);
    keeper.PlayAnimator_Custom(kStepBackClip);
    // StepBack only adds to this timer, so it must start from zero here.
    game.timeDelayToKickRunning = 0;
    game.state = GOAL_KICK_RUNNING;
    AudioManager_Script::instance->PlayKomentatorNasihat(0);
}

void StepBackFromGoalKick(Game& game) {
    GoalKeeper_Script& keeper = *game.goalKeeperOnDuty;
    // A keeper who has slipped into the ball-stealing state is put back, so that he carries on
    // with the kick.
    if (keeper.state == GoalKeeper_State::STOLE_BALL) keeper.state = GoalKeeper_State::GOAL_KICK;
    const float progress = StepBack(game, keeper);
    // If the clip is not playing at all he waits 4.5 s instead of 6. Neither limit ends the step
    // while the special scene is still on, so the kick is not taken during it.
    const float patience_s = progress < 0 ? 4.5f : kClipPatience_s;
    const bool ready = progress > 0.95f || game.timeDelayToKickRunning > patience_s;
    if (!ready || game.isOnSceneKhususState) return;
    Camera_Script::instance->isOnPeralihanTerbang = true;
    keeper.PlayAnimator_Custom(kKickClip);
    BeginStep(game, GOAL_KICK_KICKING);
}

void KickOut(Game& game) {
    GoalKeeper_Script& keeper = *game.goalKeeperOnDuty;
    Sphere& ball = *game.sphere;
    // He walks forward through the whole step, also after the ball has left, which makes up for
    // the steps back.
    StepAlong(keeper.object(), kStepsSpeed);
    const float progress = StrikeProgress(game, keeper, kKickClip);
    if (ball.isKinematicState && progress >= kBallLeaves) {
        ball.setKinematic(false);
        // Only the forward force is drawn, between 9000 and 16000; the lift stays at 3000, so a
        // longer kick is also a flatter one.
        ball.rgBody->pushOnce(keeper.object().forward() * chance.real(9000, 16000) + Vec3{0, 3000, 0});
        game.SetLastTouched(&keeper.object());
        // It is his team's ball: the others would go on attacking, away from it.
        game.sphereStatePrev = game.HeldBy(keeper.object().tag == tags::kKeeperKita);
        AfterLongKick(game, ball, nullptr);
    }
    if (progress < 0.99f) return;
    // The keeper goes back to his initial position by himself while play is already on.
    keeper.state = GoalKeeper_State::GO_ORIGIN;
    keeper.ChangeStateAnimationGoOrigin(GoalKeeper_State::GO_ORIGIN, keeper.initial_Position);
    game.state = PLAYING;
}
}   // namespace restart
}   // namespace

// May be called in any state: those that are not part of a set piece fall through to default and
// change nothing.
void InGameState_Script::StepSetPiece() {
    using namespace restart;
    switch (state) {
    case THROW_IN:          return LayOutThrowIn(*this);
    case THROW_IN_CHASING:  return HoldThrowerAtLine(*this);
    case THROW_IN_DOING:    return Throw(*this);
    case THROW_IN_DONE:     return EndThrowIn(*this);
    case CORNER:            return DecideCornerOrGoalKick(*this);
    case CORNER_WAITING:    return WaitAtCorner(*this);
    case CORNER_CHASING:    return PrepareCross(*this);
    case CORNER_DOING:      return StepBackFromCorner(*this);
    case CORNER_DOING_2:    return Cross(*this);
    case CORNER_DONE:       return EndCorner(*this);
    case GOAL_KICK:         return LayOutGoalKick(*this);
    case GOAL_KICK_RUNNING: return StepBackFromGoalKick(*this);
    case GOAL_KICK_KICKING: return KickOut(*this);
    default:                return;
    }
}

void InGameState_Script::AwardThrowIn() {
    sphere->Free();
    AudioManager_Script::instance->PlayAudioPrit_Asynced(AudioManager_Script::PRIT_PENDEK);
    // Kept at the whistle, because the ball may roll on during the wait before THROW_IN, and
    // ThrowersPlace needs the point where it went out.
    positionSide = sphere->position();
    StartChain(THROW_IN, kWaitAfterBallOut_s);
}

// Hands out the clip drawn by the previous call and then draws the one for the next throw. With
// four clips the draw gives 0 to 2. The list needs at least two entries for that range to hold a
// value.
std::string InGameState_Script::GetAnimasiThrowIn() {
    animasiThrowInStr = arrAnimasiThrowIn.at(size_t(animasiThrowIn));
    animasiThrowIn = chance.whole(0, int(arrAnimasiThrowIn.size()) - 2);   // the last one is never drawn
    return animasiThrowInStr;
}
