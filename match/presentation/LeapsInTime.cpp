#include <map>

#include "engine/animation/animator.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "scenery/figures/figure.hpp"

namespace {

/// The rules let a man jump once a high ball is over him: his head would come up behind it. In the picture he leaves
/// the ground in time.
class LeapsInTime : public Component {
public:
    void onLate() override {
        const auto* match = InGameState_Script::instance.get();
        const Clip* clip = Clips::find("player", kLeap);
        if (!match || !clip || !match->OnGameMode || !match->AreTeamsReady() || Clock::delta <= 0) return;
        for (const auto& team : {match->playersScript, match->oponentsScript})
            for (const auto& man : team) Show(*match, *man, *clip, leaps_[man.get()]);
    }

private:
    static constexpr std::string_view kLeap = "3D_jump_head";
    static constexpr float kHits = 0.30f, kLands = 0.52f;   // shares of the clip
    struct Leap {
        float time_s = -1, share = 0;
        Vec3 was;   // his place in the last frame
    };

    static void Show(const InGameState_Script& match, const Player_Script& man, const Clip& clip, Leap& leap) {
        constexpr float kEases_s = 0.14f, kBeginsBefore_s = 0.46f;
        const Vec3 place = man.position(), way = place - std::exchange(leap.was, place);
        const Animator& body = *man.animator;
        const bool flies = match.state == InGameState::PLAYING && !match.sphere->owner;
        if (leap.time_s < 0) {
            if (!flies || !body.current(Animator::kHub)) return;
            const float until_s = MeetsBallIn(*match.sphere, place, way / Clock::delta);
            if (until_s <= 0 || until_s > kBeginsBefore_s) return;
            leap.time_s = kHits * clip.length_s() - until_s;
        }
        leap.time_s += Clock::delta;
        const bool rulesAreUp = body.playing(kLeap) && body.time(kLeap) < kLands;
        const bool free =
            match.sphere->owner_script.get() != &man && (body.current(Animator::kHub) || body.current(kLeap));
        const bool goesOn = free && (leap.time_s < kLands * clip.length_s() || rulesAreUp);
        leap.share = towards(leap.share, goesOn ? 1 : 0, Clock::delta / kEases_s);
        man.object().get<Figure>()->instead({&clip, leap.time_s / clip.length_s(), leap.share});
        if (!goesOn && leap.share <= 0) leap.time_s = -1;
    }

    /// Seconds until the ball passes at the height of his leap; 0: it does not. A lower one bounces off him.
    static float MeetsBallIn(const Sphere& ball, Vec3 place, Vec3 pace) {
        constexpr float kLow_m = 2.12f, kHigh_m = 2.7f, kReach_m = 0.45f, kGravity = 9.81f;
        const Vec3 flight = ball.rgBody->velocity(), way = flat(ball.position() - place), closing = flat(flight - pace);
        const float speed2 = dot(closing, closing), until_s = speed2 > 1 ? -dot(way, closing) / speed2 : 0;
        const float height_m = ball.position().y + (flight.y - kGravity / 2 * until_s) * until_s;
        const bool meets = length(way + closing * until_s) < kReach_m && height_m > kLow_m && height_m < kHigh_m;
        return meets ? until_s : 0;
    }

    std::map<const Player_Script*, Leap> leaps_;
};

auto leapsInTimeExposed = Exposed<LeapsInTime>("LeapsInTime");

}   // namespace
