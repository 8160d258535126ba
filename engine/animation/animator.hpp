#pragma once
#include <array>
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/clip.hpp"
#include "engine/scene/object.hpp"

class Animator;

/// A bone of a figure in the scene, as rules hold it: `foot_bone = animator->bone("RightToeBase")`.
class Bone {
public:
    Bone() = default;
    Bone(Ref<Animator> figure, int number) : figure_(figure), number_(number) {}
    explicit operator bool() const { return number_ >= 0 && figure_; }
    Vec3 position() const;           ///< in the world
    Vec3 shown(float share) const;   ///< where a picture between two logic frames has it
    Quat turn() const;

private:
    Ref<Animator> figure_;
    int number_ = -1;
};

/// Moves the bones of its object's figure. There is one state at a time: the hub "RunningBlend", which mixes standing,
/// walking and running, or a clip. A clip's own parameter leads there from the hub, "RunningBlend" leads back from any
/// clip. Requests are served at the end of the logic frame: asked for in one frame, in transition in the next, current
/// in the one after.
class Animator final : public Component {
public:
    static constexpr int order = 0;   // its onPose comes before all others, which aim heads and hands
    static constexpr const char* kHub = "RunningBlend";

    std::string figure = "player";   ///< whose clips it knows: player, keeper, referee...
    float size = 1;                  ///< of a man of 1.80 m
    float standing = 0.255f;         ///< the object's height over the grass

    // ---- requests
    /// The state of that name is wanted (or no longer). A name without a clip is reported once and changes nothing.
    /// Here and in play(), the name of a gait (gait.hpp) leads to its position in the hub.
    void set(std::string_view state, std::same_as<bool> auto on) { want(state, on); }
    /// "speed_running_blend": the place in the hub's blend; "speed_shoot" and others set the speed of clips.
    void set(std::string_view parameter, float value);
    void play(std::string_view state);   ///< at once, without a transition
    void standAnew();                    ///< in the hub; no picture shows how he came out of the clip before
    /// Whenever he begins with that clip, pictures show the other one over the same time; empty: itself. Rules see the
    /// bones of the clip that they asked for.
    void showAs(std::string_view clip, std::string_view shown) { showsFor_ = clip, shows_ = shown; }
    void speed(float factor) { speed_ = factor; }
    void reverse() { reversed_ = true; }   ///< the current clip, which goes round, runs backwards until it is left
    void seek(float time);                 ///< normalised, in the current clip
    /// While on, clips with a way of their own carry the object along; otherwise they play on the spot.
    void rootMotion(bool on) { rootMotion_ = on; }

    // ---- questions
    bool inTransition() const { return transition_s_ > 0; }
    bool current(std::string_view state) const { return state == stateName(); }
    const std::string& stateName() const { return state_; }
    /// Its parameter alone would lead there now, or he is there: no detour through the hub is needed.
    bool leadsTo(std::string_view state) const;
    /// Normalised, above 1 when it has gone round or holds its end; 0 in a transition, -1 while another is current.
    float time(std::string_view state) const;
    bool playing(std::string_view state) const;   ///< current and before its end
    /// Whether that moment or window was touched since the last frame, however short it is.
    bool passed(std::string_view state, float from, float until) const;
    bool passed(std::string_view state, float moment) const { return passed(state, moment, moment); }
    float blendPosition() const { return blend_; }   ///< in the hub
    float length_s(std::string_view clip) const;     ///< 0 when there is none

    // ---- aims, in onPose; they hold for one frame and are eased in and out
    void lookAt(Vec3 world);
    void rightHand(Vec3 world) { hands_[0].aim(world); }
    void leftHand(Vec3 world) { hands_[1].aim(world); }
    /// Both alike. `right`: from his place, to his right, up and ahead.
    void bothHands(Vec3 right) {
        rightHand(object().toWorld(right));
        leftHand(object().toWorld({-right.x, right.y, right.z}));
    }

    /// Only in pictures: both hands go for that place, and the chest leans after them.
    void stretchFor(Vec3 world) { stretch_.aim(world), pictured_ = false; }
    void stumble() { stumbles_s_ = 0; }   ///< only in pictures: over a leg, and he catches himself
    bool stumbles() const { return stumbles_s_ < 1; }

    // ---- the body
    Bone bone(std::string_view nameOrPath);
    const Posture& posture() const;
    const Joints& joints() const;
    Vec3 toWorld(Vec3 inFigure) const;
    Vec3 toFigure(Vec3 world) const;
    /// For pictures: between the last logic frame and this one.
    struct Shown {
        Pose object;
        Posture posture;
    };
    Shown shown(float share) const;
    void stir() { resting_s_ = 0; }   ///< who stands shifts his weight, as if he had just stopped
    /// How he differs from others who do the same at the same time. Only pictures show it: rules see the same bones
    /// whoever he is.
    struct Manner {
        int who = 0;                        ///< which ways are his
        bool mirrored = false;              ///< the other leg and hand
        float ahead = 0;                    ///< of the others, in rounds
        float pace = 1;                     ///< of his rounds
        Posture carriage = kNoDifference;   ///< of trunk and arms, standing, walking and running
    };
    void manner(const Manner& his) { manner_ = his, varies_ = true; }

    void onWake() override;
    void onEnable() override;
    void onPose() override;

private:
    struct Hand {
        Vec3 place;
        float weight = 0;
        bool aimed = false;
        void aim(Vec3 world) { place = world, aimed = true; }
    };
    struct Mix {
        const Clip *low = nullptr, *high = nullptr;
        float share = 0;
    };
    void want(std::string_view state, bool on);
    const Clip* known(std::string_view name);
    void serveRequests();
    void enter(const Clip* clip);
    Posture keepPosture(const Posture& was, const Posture& now);
    void keepPicture(const Posture& was);
    void advance(float dt_s);
    void easeAims(float dt_s);
    void followTurn();
    void swingRound(float dt_s);
    void plantFoot();
    void addPlantedFoot(Shown& now) const;
    void leanIntoTurn(float dt_s);
    void comeToRest(float dt_s);
    void addSettling(Posture& posture) const;
    void followCarried(float dt_s);
    void keepOwnWay(float dt_s);
    Posture ownDifference() const;
    const Clip& wayOf(const Clip& clip) const;
    Posture inOwnWay(const Clip& clip, float rounds) const;
    void addAims(Posture& posture, float down_deg) const;
    const Posture& picture() const;   // the posture that is drawn
    float cycles(const Mix& mix, float dt_s) const;
    Mix hubMix() const;
    enum class For { Rules, Picture };
    Posture hubPosture(For whom = For::Rules) const;
    Posture statePosture(For whom) const;
    Posture ownPosture(For whom = For::Rules) const;   // of state and fading transition, without aims
    bool getsUp() const;
    Posture gettingUp(const Posture& then) const;
    Posture stumbling(const Posture& then) const;
    void addLook(Posture& posture, float down_deg) const;
    void addHands(Posture& posture) const;
    void addStretch(Posture& posture) const;

    std::vector<std::string> wanted_, unknown_;
    std::vector<std::pair<std::string, float>> values_;
    const Clip* clip_ = nullptr;    // none: the hub
    std::string state_ = kHub;      // current; in a transition the one before
    float time_ = 0, since_ = -1;   // normalised, now and in the last frame
    bool reversed_ = false;
    bool fresh_ = true, rootMotion_ = false;
    float transition_s_ = 0, speed_ = 1, blend_ = 0;
    float phase_ = 0, rest_s_ = 0;   // of walking and running, of standing

    Posture offset_;       // what the last switch changed at once, fading away
    float offset_s_ = 9;   // since then
    std::string showsFor_, shows_;
    const Clip* shown_ = nullptr;   // in the picture, in place of clip_
    Posture shownOffset_, lay_;     // like offset_; how he lay when he began to get up
    float getsUp_s_ = 9;            // since then
    float stumbles_s_ = 9;          // since he began to
    Vec3 carried_;                  // a clip led the body so far from its object, which has not followed yet
    Quat facing_;                   // undone turn of a clip whose new facing the object has taken over
    Vec3 look_;                     // to the left, down (degrees), weight
    bool looked_ = false;
    std::array<Hand, 2> hands_;
    Hand stretch_;

    Pose stood_;   // the object in the last frame, and how far it came since
    float way_m_ = 0;
    Posture before_;
    float yaw_deg_ = 0, yawBefore_deg_ = 0;   // of the picture, which takes a moment to follow a sudden turn
    float behind_deg_ = 0, swing_dps_ = 0;    // it is so far from his facing, and gets there at this rate
    Vec3 planted_;                            // the foot on which he turns about
    int plantedLeg_ = bone::LeftUpLeg;
    float planted_s_ = 9;
    float pace_mps_ = 0;                        // over the last steps
    float lean_deg_ = 0, leanBefore_deg_ = 0;   // of the picture, to the right
    float resting_s_ = 9;                       // how long he has stood
    Manner manner_;
    bool varies_ = false;
    const Clip* way_ = nullptr;   // what he does in his own way, and for how long
    float way_s_ = 9;
    Posture left_ = kNoDifference;            // as aside_ when he began with it
    mutable Posture aside_ = kNoDifference;   // leads from the rules' posture to the picture's
    bool jumped_ = true;                      // no blending from the last frame's picture
    mutable bool posed_ = false, pictured_ = false, jointed_ = false;
    mutable Posture posture_, picture_;
    mutable Joints joints_;
};
