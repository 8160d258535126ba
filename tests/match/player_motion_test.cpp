// How the men move, watched frame by frame through minutes of a real match.
#include <gtest/gtest.h>

#include <map>

#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
/// Counts the frames in which a man looks wrong, by what is wrong and by what he was doing.
class MotionJudge {
public:
    // To be called once after every frame. The men are bound anew each time, the user's side in
    // the first half of the array and the opponents in the second. This is finished before the
    // first is judged, because Judge compares him with the places of the others.
    void Watch() {
        const InGameState_Script& match = *InGameState_Script::instance;
        for (int i = 0; i < 2 * kOutfieldPlayers; ++i)
            men_[i].man = (i < kOutfieldPlayers ? match.playersScript : match.oponentsScript)[i % kOutfieldPlayers];
        for (Seen& seen : men_) Judge(seen);
    }
    /// In frames of a thousand.
    float Share(const std::string& fault) {
        // frames_ grows by one for each man judged, not for each picture: 8 faults in 4000 such
        // frames give 2. At least one frame must have been judged before this is asked.
        int all = 0;
        for (const auto& [doing, count] : faults_[fault]) all += count;
        return 1000.0f * float(all) / float(frames_);
    }
    std::string Causes(const std::string& fault) {
        // Sorted from the most frequent down. A multimap, since two situations may have the same
        // count; the text ends after the first eight.
        std::multimap<int, std::string, std::greater<>> ranked;
        for (const auto& [doing, count] : faults_[fault]) ranked.emplace(count, doing);
        std::string all = text(fault, ": ", Share(fault), " frames of a thousand");
        int lines = 0;
        for (const auto& [count, doing] : ranked)
            if (++lines <= 8) all += text("\n    ", count, " ", doing);
        return all;
    }

private:
    // What is remembered of one man between frames. The Judge methods compare the present with it
    // and then write the present into it.
    struct Seen {
        Ref<Player_Script> man;
        Vec3 at, spinAt;
        std::array<Vec3, 2> toes;
        float yaw_deg = 0, turn_deg = 0, spun_deg = 0;
        int reversals = 0;
        std::map<std::string, int> lasting;
    };

    // Serves as the key under which faults are counted, so it is made of states and flags. A
    // number that changes from frame to frame, such as a place, would scatter the counts.
    static std::string Doing(const Player_Script& man) {
        return text(
            "match ", int(man.inGame->state), " state ", int(man.state), " ", NameOf(man.state_Controlling_InputPlayer),
            " ", man.animator->stateName(), man.isAfterPassing ? " after pass" : "",
            man.isOnPeralihanRingan ? " gathering" : "", man.isOnAssistPenerima ? " receiver" : "",
            man.isOnAssistPengumpan ? " passer" : "", man.isPemainBlocker ? " blocker" : "",
            man.isOnPenjagaan ? " marker" : "", man.isOnTandem ? " support" : "", man.isAvoidOffside ? " offside" : "",
            man.isWaitingAfterShoot ? " after shot" : "", man.isUpdateOnKiperEvent ? " retreat" : "");
    }

    /// The eye forgives what is over within a tenth of a second.
    void Note(Seen& seen, const std::string& fault, bool wrong, int forgiven = 3) {
        // Counts frames in a row, and one good frame starts the count again. With three forgiven,
        // a fault that lasts ten frames is counted seven times.
        int& lasting = seen.lasting[fault];
        lasting = wrong ? lasting + 1 : 0;
        if (lasting > forgiven) ++faults_[fault][Doing(*seen.man)];
    }

    void JudgeLegs(Seen& seen, Vec3 step) {
        const Player_Script& man = *seen.man;
        // Judge lets no frame with a delta of zero come this far, so the division holds.
        const float pace = length(step) / Clock::delta, blend = man.animator->blendPosition();
        const bool inHub = man.animator->current(Animator::kHub);
        const Clip* clip = inHub ? nullptr : Clips::find("player", man.animator->stateName());
        // In the hub the blend tells whether the legs run; elsewhere it is the stride of the clip,
        // and clip is null only in the hub.
        const bool legsRun = inHub ? blend > 1.5f : clip->stride_m() > 2;
        const bool legsStand = inHub ? blend <= 0 : clip->loops() && clip->stride_m() == 0;
        const float off_deg = std::fabs(signedAngle(man.forward(), step));
        const bool backwards = man.animator->stateName().find("back_run") != std::string::npos;
        Note(seen, "runs on the spot", legsRun && pace < 0.5f);
        Note(seen, "glides", legsStand && pace > 1);
        // A backward run is right when he moves roughly against the way he faces, so there a small
        // angle is the fault.
        Note(seen, "runs askew", pace > 2 && ((inHub && off_deg > 45) || (backwards && off_deg < 135)));
    }

    /// Where he runs, walks or stands: a foot that is on the grass stays where it is.
    void JudgeFeet(Seen& seen) {
        const Player_Script& man = *seen.man;
        const std::array toes{man.foot_bone.position(), man.foot_bone_kiri.position()};
        // Index of the foot nearer to the ground, 0 or 1; the other one may swing freely.
        const int lower = toes[1].y < toes[0].y;
        // Allowed are 1.5 m a second, which is about 4 cm in a frame of 1/35 s.
        const bool slides = toes[lower].y < 0.04f && flatDistance(toes[lower], seen.toes[lower]) > 1.5f * Clock::delta;
        const std::string& clip = man.animator->stateName();
        Note(seen, "slides", slides && (clip == Animator::kHub || Clips::find("player", clip)->stride_m() > 0));
        seen.toes = toes;
    }

    void JudgeTurns(Seen& seen) {
        const float yaw_deg = yawOf(seen.man->forward()), turn_deg = wrapAngle(yaw_deg - seen.yaw_deg);
        if (std::fabs(turn_deg) > 10) {
            // A turn against the last one adds 8 and each frame takes 1 away. Turning to and fro
            // in successive frames gives 7, 14, 21, so the third reversal passes the limit of 16.
            seen.reversals += turn_deg * seen.turn_deg < 0 ? 8 : 0;   // each is remembered for as many frames
            seen.turn_deg = turn_deg;
        }
        seen.reversals = std::clamp(seen.reversals - 1, 0, 24);
        if (flatDistance(seen.spinAt, seen.at) > 2) seen.spinAt = seen.at, seen.spun_deg = 0;
        // The sum fades by three hundredths a frame and starts again once he has moved 2 m. A
        // steady turn settles at about 33 times its angle per frame, so more than 12 degrees a
        // frame is needed to pass 400.
        seen.spun_deg = seen.spun_deg * 0.97f + turn_deg;
        seen.yaw_deg = yaw_deg;
        Note(seen, "trembles", seen.reversals > 16, 0);
        Note(seen, "spins", std::fabs(seen.spun_deg) > 400, 0);
    }

    void Judge(Seen& seen) {
        const Vec3 step = flat(seen.man->position() - seen.at);
        seen.at = seen.man->position();
        // The new place is stored before this return, so a jump costs one frame and the next step
        // is measured from where he landed.
        if (Clock::delta == 0 || length(step) > 1) return;   // a pause; put somewhere else
        ++frames_;
        JudgeLegs(seen, step);
        JudgeFeet(seen);
        JudgeTurns(seen);
        const auto isInside = [&](const Seen& other) {
            return &other != &seen && flatDistance(other.man->position(), seen.at) < 0.35f;
        };
        Note(seen, "stands inside another", std::ranges::any_of(men_, isInside));
    }

    std::array<Seen, 2 * kOutfieldPlayers> men_;
    std::map<std::string, std::map<std::string, int>> faults_;
    int frames_ = 0;
};
}   // namespace

TEST(PlayerMotion, MenRunWhereTheyFaceAndNobodyTremblesSpinsOrStandsInsideAnother) {
    MatchBench bench("average");
    ASSERT_TRUE(bench.RunUntil(InGameState::PLAYING, 120));
    MotionJudge judge;
    // 35 frames a second for 240 seconds, which makes four minutes.
    for (int frame = 0; frame < 35 * 240; ++frame) {
        bench.Run(1 / 35.0f);
        judge.Watch();
    }
    // Frames of a thousand. Feet do turn on the grass under a man who turns where he stands: 10 to 14, by match.
    const std::pair<const char*, float> limits[] = {
        {"runs on the spot", 2},     {"glides", 1},      {"slides", 16},
        {"runs askew", 2},           {"trembles", 2.5f}, {"spins", 1.5f},
        {"stands inside another", 1}};
    for (const auto& [fault, limit] : limits) EXPECT_LT(judge.Share(fault), limit) << judge.Causes(fault);
}
