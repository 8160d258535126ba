/*
 * Leads a man through the joy after a goal, one step per call, in phases set by the match's
 * GolCelebrationStepGlobal. In phase 0 he runs to his initialPosition and plays a clip there, and
 * the scorer may stop on the way for a trick; in later phases he dances with his team. His own
 * progress is kept in his counters and flags, while the start of the trick is noted in the match.
 * Clips may fail to start and the way may be blocked, so retries and the run are limited and he
 * moves on regardless.
 */
#include "cosmetics/DanceManager_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace player_steps {
namespace {
// A clip listed twice takes two of the four places in the draw.
constexpr std::array<std::string_view, 4> kEarlyScorerClips{"mxn_dangdut", "salute", "mxn_dangdut", "praying"};
constexpr std::array<std::string_view, 6> kLateScorerClips{
    "mxn_dangdut", "salute", "praying", "gaya_tough", "mx_celebrate_semangat2", "victory"};
constexpr float kRunBeforeTrick_s = 3, kTrickAskedAgain_s = 0.35f, kClipAtSpot_s = 7;
constexpr float kRunsAtMost_s = 25;   // across the whole pitch; who is not there yet is held up by others
constexpr SquaredDistance kOnJoySpot = 1.1_m;
constexpr int kTrickRetries = 3;

bool IsScorer(const Player_Script& man) { return man.sphere->goaler.get() == &man.object(); }

void DanceWithTeam(Player_Script& man) {
    DanceManager_Script& dances = *DanceManager_Script::instance;
    const std::string& clip = man.isPlayerKita ? dances.selectedDanceAnimasi_v2 : dances.getDanceAnimasiLawan();
    man.EnablePlayerName(false);
    if (man.IsPlaying_Animator(clip)) return;
    // Zero means not chosen. GatherForDance resets it in each frame of phase 0, so the first frame
    // of the dance takes the point afresh.
    if (man.posLihatCelebrate == Vec3{}) man.posLihatCelebrate = man.inGame->formasiGolLook->position();
    man.LookAtCustomDirectly(man.posLihatCelebrate);
    man.PlayAnimator_Custom(clip);
}

std::string_view ClipAtSpot(Player_Script& man) {
    // The scorer draws his clip once; in later frames he gets the clapping clip like the others,
    // odd numbers "clapping_2" and even ones "clapping_4". The flag is not touched for anyone
    // else, because IsScorer is tested first.
    if (!IsScorer(man) || std::exchange(man.isPilihAnimasiDone, true)) return man.no % 2 ? "clapping_2" : "clapping_4";
    using Clips = std::span<const std::string_view>;
    const InGameState_Script& match = *man.inGame;
    // A score of 2:1 still counts as early, 2:2 does not.
    const bool early = match.bFirstHalf == 0 && match.score_kita + match.score_lawan <= 3;
    const Clips clips = early ? Clips(kEarlyScorerClips) : Clips(kLateScorerClips);
    return clips[chance.whole(0, int(clips.size()) - 1)];
}

void RejoiceAtSpot(Player_Script& man) {
    if (man.sphere->goaler) man.LookAtCustomDirectly(man.sphere->goaler->position());
    const std::string_view clip = ClipAtSpot(man);
    if (man.IsPlaying_Animator(clip)) {
        man.timeToAnimateWait += Clock::delta;
        // After 7 s he is done with it, so the clip is not asked for again when it stops.
        if (man.timeToAnimateWait > kClipAtSpot_s) man.GolCelebrationWaitDone = 2;
        return;
    }
    if (man.GolCelebrationWaitDone >= 2) return;
    const int style = Player_Script::GolCelebStyleCelebrationWaitTipe;
    // The scorer may draw "salute" in his first frame, which is played as the count becomes 1. In
    // the next frame the name is a clapping clip and the count becomes 2, but that clip is played
    // only with style 2 or -1, so otherwise "salute" goes on.
    if (++man.GolCelebrationWaitDone == 1 || style == 2 || style == -1) man.PlayAnimator_Custom(clip);
}

void LogTrick(Player_Script& scorer, std::string_view what, std::string_view clip, float time) {
    if (scorer.IsLogging())
        scorer.WriteLog(text(
            "Goaler Do Animasi ", what, " ", clip, " | norme ", time, " | goalerAnimTrial ", scorer.goalerAnimTrial));
}

void StartTrick(Player_Script& scorer, std::string_view clip) {
    scorer.PlayAnimator_Custom(clip);
    // Kept in the match and tested by ShowTrick, so that the trick is started once and not in each
    // frame.
    scorer.inGame->GolCelebrationGoalerPreDone = true;
    scorer.inGame->goalStateCamera = 1;
    scorer.goalerAnimTrialDelay = 0;
    if (scorer.IsLogging()) scorer.WriteLog(text("Goaler Do Animasi START ", clip));
}

void AskForTrickAgain(Player_Script& scorer, std::string_view clip) {
    scorer.PlayAnimator_Custom(clip);
    ++scorer.goalerAnimTrial;
    scorer.goalerAnimTrialDelay = 0;
    LogTrick(scorer, "RESTART", clip, -1);
}

/// On his way to his team-mates the scorer stops for a trick, and the camera stays on him.
void ShowTrick(Player_Script& scorer) {
    const auto& tricks = Player_Script::GolCelebStyleCelebrationPreArr;
    // The remainder keeps the index inside the list: number 7 with five tricks gives trick 2.
    const std::string_view clip = tricks[size_t(scorer.inGame->GolCelebrationGoalerPre) % tricks.size()];
    if (!scorer.inGame->GolCelebrationGoalerPreDone) StartTrick(scorer, clip);
    scorer.goalerAnimTrialDelay += Clock::delta;
    const float time = scorer.GetNormalizedTime_Animator(clip);
    // A time of -1 means that the clip is not playing. It is asked for again after 0.35 s each
    // time, so with no sign of it he gives up a little over 1 s after the start.
    if (time == -1 && scorer.goalerAnimTrial < kTrickRetries && scorer.goalerAnimTrialDelay > kTrickAskedAgain_s)
        AskForTrickAgain(scorer, clip);

    Camera_Script& camera = *Camera_Script::instance;
    const bool neverCame = time == -1 && scorer.goalerAnimTrial >= kTrickRetries;
    if (neverCame) NoteMatchEvent(MatchEvent::GiveUp, scorer.object(), "the scorer's trick never came");
    if (neverCame || time > 0.94f) {
        // From here GatherForDance sends him to his place.
        scorer.goalerPindahTempat = true;
        camera.isPaksaShootGoaler = false;
        LogTrick(scorer, neverCame || time > 0.96f ? "DONE 1" : "DONE 2", clip, time);
    } else if (time >= 0 && time < 0.9f) {
        // In a challenge the camera is forced onto him only from the middle of the clip: at 0.3 it
        // is not, while in other modes it is.
        camera.isPaksaShootGoaler = time >= 0.5f || !InGameExtended::instance->isOnChallenge();
        camera.isPaksaShootGoalerTarget = scorer.object();
    }
}

void RunToJoySpot(Player_Script& man) {
    // Cleared while he runs, so that the scorer can draw his clip on arrival.
    man.isPilihAnimasiDone = false;
    if (squaredDistance(man.position(), man.initialPosition) > kOnJoySpot) {
        // After 25 s he stops where he is and counts as arrived.
        if (man.timeToCelebGolRunning < kRunsAtMost_s) return man.animateRunning(0, man.initialPosition);
        NoteMatchEvent(MatchEvent::GiveUp, man.object(), "others stood in the way to his place");
    }
    man.LookAtCustomDirectly(man.initialPosition);
    man.timeToAnimateWait = 0;
    man.GolCelebrationStepLocal = 1;
}

void GatherForDance(Player_Script& man) {
    man.PlacePlayerName(0.6f, {float(man.inGame->posisiNamaPemainAdderX), 0});
    man.posLihatCelebrate = {};
    if (man.GolCelebrationStepLocal == 1) return RejoiceAtSpot(man);
    man.timeToCelebGolRunning += Clock::delta;
    // The scorer's clock runs on during the trick. If he reaches his place within 3 s, step 1 is
    // set before this test and there is no trick.
    if (IsScorer(man) && !man.goalerPindahTempat && man.timeToCelebGolRunning > kRunBeforeTrick_s) ShowTrick(man);
    else RunToJoySpot(man);
}
}   // namespace

void CelebrateGoal(Player_Script& man) {
    man.StabilizePosisiPemain();
    // Read once, so a man never gathers and dances in the same frame.
    const int phase = man.inGame->GolCelebrationStepGlobal;
    if (phase == 0) GatherForDance(man);
    if (phase > 0) DanceWithTeam(man);
}
}   // namespace player_steps
