/*
 * Brings a player and a ball in the air together at the moment when his clip touches it.
 * FindAssistMeeting follows the predicted flight down to the height of that touch and works out
 * where he must stand, which way he faces and whether he can be there. GoToMeeting runs him there,
 * and SwingTowardsMeeting covers the rest during the clip, using the place and direction kept in
 * the man himself. LiftToMeet solves the reverse for the kicker: the lift that brings the ball
 * down at that height. Both calculations take the touch from BallAtTouch, scaled by the figure's
 * size.
 */
#include "match/player/AssistMeeting.hpp"

#include "match/player/KickParts.hpp"

namespace {

constexpr float kRuns_mps = 5;   // to be there in time

/// The ball's place in the figure's space when the clip touches it, where x points to his left.
Vec3 BallAtTouch(const Clip& clip, int kind) {
    // A contact stored in the clip wins. Otherwise the place comes from the pose at the touch: the
    // head for a header, the right toes for any other kind.
    if (!clip.contacts().empty()) return clip.contacts().front().place;
    constexpr Vec3 kBeforeForehead{0, 0.1f, 0.17f}, kOnInstep{0, 0.1f, 0};
    const bool header = kind == MatchAssistKinds::ASSIST_MODE_HEADING;
    return jointOf(clip.at(kicks::kTouch), header ? bone::Head : bone::RightToeBase).at +
           (header ? kBeforeForehead : kOnInstep);
}

// Null for kinds numbered above the header, so this relies on the order of MatchAssistKinds.
const Clip* ClipInTheAir(const MatchAssists& assists, int kind) {
    return kind <= MatchAssistKinds::ASSIST_MODE_HEADING ? Clips::find("player", assists.assistAnimasi) : nullptr;
}

/// It began late: it runs faster until it will touch the ball in time.
void HurryClip(const Player_Script& man, float left_s) {
    constexpr float kFaster = 0.7f;
    const std::string& clip = man.inGame->assistAnimasi;
    const float length_s = man.animator->length_s(clip), now = man.animator->time(clip);
    // The clip's time is a part of its length. With 0.5 s left in a 2 s clip it should be 0.25
    // short of the touch; whatever is missing from that is how far it lags.
    const float behind = kicks::kTouch - left_s / length_s - now;
    // Skips ahead by at most 0.7 of a frame on top of normal play. A clip that is early is not
    // held back, and one in transition or not playing is left alone.
    if (now > 0 && behind > 0) man.animator->seek(now + std::min(behind, kFaster * Clock::delta / length_s));
}

/// So fast may the swing or the leap itself carry him, m/s.
float DriftInClip(const Player_Script& man) {
    constexpr float kOnOneFoot_mps = 0.8f, kLeaping_mps = 2;
    return man.inGame->assistMode == MatchAssistKinds::ASSIST_MODE_VOLLEY ? kOnOneFoot_mps : kLeaping_mps;
}

}   // namespace

// Drag slows the ball by a fixed share, so the part of its pace left on arrival follows from the
// distance, and the time from its logarithm. With drag 0.1, pace 20 and 20 m to go, 0.9 is left
// after about 1.05 s. The last line solves the height at that time for the upward speed. Drag,
// pace and distance must be above 0, as each is divided by.
float LiftToMeet(const Player_Script& receiver, float pace, float otherwise) {
    const int kind = receiver.inGame->assistMode;
    const Clip* clip = ClipInTheAir(*receiver.inGame, kind);
    if (!clip) return otherwise;
    const BallBody& ball = *receiver.sphere->rgBody;
    const Vec3 from = receiver.sphere->position(), touch = BallAtTouch(*clip, kind) * receiver.animator->size;
    const float drag = ball.drag(), left = 1 - drag * flatDistance(from, receiver.position()) / pace;
    // At 0 or below the ball would never get that far; just above it, it would arrive almost
    // without pace.
    if (left <= 0.1f) return otherwise;
    const float flies_s = -std::log(left) / drag, falls_mps = -Physics::kGravity.y / drag;
    return (touch.y - from.y + falls_mps * flies_s) * drag / (1 - left) - falls_mps;
}

std::optional<AssistMeeting> FindAssistMeeting(const Player_Script& man) {
    constexpr float kSub_s = Physics::kStep_s / Physics::kSubSteps;   // each fifth is a point of the flight
    constexpr int kLongest_steps = 60;                                // 2.3 s
    const InGameState_Script& match = *man.inGame;
    const Sphere& ball = *man.sphere;
    const int kind = match.assistMode;
    const Clip* clip = ClipInTheAir(match, kind);
    if (!clip || ball.owner || ball.isKinematicState || ball.kecepatanBola < 4) return {};

    const Vec3 touch = BallAtTouch(*clip, kind) * man.animator->size;
    const std::vector<Vec3> flight =
        plotFlight(ball.rgBody->drag(), ball.position(), ball.rgBody->velocity(), kLongest_steps);
    size_t at = flight.size();
    // Takes the first point at which the ball has come down through the touch height. Passing it
    // on the way up doesn't count.
    for (size_t i = 1; i < flight.size() && at == flight.size(); ++i)
        if (flight[i].y <= touch.y && flight[i - 1].y > touch.y) at = i;
    if (at == flight.size()) return {};

    AssistMeeting meeting;
    meeting.ball = flight[at];
    // Points lie five substeps apart and the first is one substep from now, so point 10 is 51
    // substeps away.
    meeting.in_s = float(5 * at + 1) * kSub_s;
    meeting.windUp_s = kicks::kTouch * clip->length_s();
    const bool overhead = kind == match.ASSIST_MODE_BICYCLE;
    // He looks to where the ball comes from, but for an overhead kick he turns his back to the
    // attack.
    meeting.faces = overhead ? Vec3{0, 0, -man.AttackSign()} : normalised(flat(flight[at - 1] - flight[at]));
    // Steps back from the ball by the touch's offset, turned into his direction. Its x changes
    // sign because it is measured to his left.
    meeting.stand = atHeight(meeting.ball - lookAlong(meeting.faces) * Vec3{-touch.x, 0, touch.z}, man.position().y);

    const float runs_s = std::max(meeting.in_s - meeting.windUp_s, 0.0f);
    // He runs until the clip must begin and drifts after that. For a volley in 1.5 s with 0.5 s of
    // wind-up that makes 5 + 0.4 = 5.4 m. If the wind-up is longer than the time left, only the
    // drift counts.
    const float reach_m = kRuns_mps * runs_s + DriftInClip(man) * std::min(meeting.in_s, meeting.windUp_s);
    if (flatDistance(man.position(), meeting.stand) > reach_m) return {};
    return meeting;
}

void GoToMeeting(Player_Script& man, const AssistMeeting& meeting) {
    constexpr float kThere_m = 0.08f;
    const Vec3 way = flat(meeting.stand - man.position());
    const float left_m = length(way);
    // Returning here also keeps left_m away from 0 for the divisions below.
    if (left_m < kThere_m) {
        man.PlayAnimator_RestGuard();
        return man.LookAtCustom_Biasane(man.position() + meeting.faces * 10);
    }
    // When the way leads away from the ball he goes backwards, and so keeps his face to it.
    const bool backwards = dot(way, man.sphere->position() - man.position()) < 0;
    man.LookAtCustomSooner(man.position() + (backwards ? -way : way) * (10 / left_m));
    man.object().position(man.position() + way * std::min(kRuns_mps * Clock::delta / left_m, 1.0f));
    if (backwards) man.PlayAnimator_Custom("3D_back_run_ori");
    else man.PlayAnimator_Running();
}

void SwingTowardsMeeting(Player_Script& man, float left_s) {
    constexpr float kTurns_dps = 700;
    const Vec3 way = flat(man.meetsBallFrom - man.position());
    const float step_m = DriftInClip(man) * Clock::delta, left_m = length(way);
    // The cap of 1 stops him on the spot instead of beyond it, and the test avoids dividing by 0
    // once he is there.
    if (left_m > 0) man.object().position(man.position() + way * std::min(step_m / left_m, 1.0f));
    const float most_deg = kTurns_dps * Clock::delta;
    // Turns by at most 700 degrees a second, about 11.7 in a frame of 1/60 s.
    man.TurnBy(std::clamp(signedAngle(man.forward(), man.meetsBallFacing), -most_deg, most_deg));
    HurryClip(man, left_s);
}
