#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A clip as it is written; names.txt lists all that the game plays. `clip run 0.66 half speed 5.0 soft 9` begins one;
/// then come
///     t 0 8 16 24        times in percent for the rows below; `t*4 0 50`: gone through four times in the clip
///     hip 38 34 18 0     a joint in degrees at these times; one value is constant. `R.hip`, `L.hip`: one side only
///     jump 34 50 3       in the air from, to, height in cm
///     plant R 1 31       that foot stands still on the grass; `R.hand` too
///     reach R.foot 19 27 33 40 15 15     from, hit, until, then cm forward, right, up
///     touch R.hand face 20 80            palm on a part of the body
/// Options: loop; half (the left side runs half a cycle later); speed, side: m/s over the grass; soft: percent in which
/// a planted foot lets go; rounds: how often all of the table is gone through; from CLIP: takes what is not written
/// here; mirror CLIP; after CLIP: follows it straight away; pace PARAMETER: sets the clip's speed; sided: never
/// mirrored in a picture, as a hand on the heart. `ways CLIP OTHER OTHER`, before the first clip: in pictures each man
/// does one of these in its place.
namespace row {
enum Number : int {   // first those of arms and legs: right ones, then the same for the left
    hip,
    hipab,
    hiprot,
    knee,
    ank,
    toe,
    sh,
    shab,
    shrot,
    elb,
    palm,
    wr,
    grip,
    shrug,
    sided,
    pelTurn = 2 * sided,
    pelRoll,
    pelPitch,
    pelSide,
    pelFwd,
    spTurn,
    spBend,
    spSide,
    hdNod,
    hdTurn,
    hdTilt,
    rootFwd,
    count
};
}

/// Values over time, smooth but never beyond the written ones.
struct Curve {
    std::vector<float> times, values;   // times 0 to 1
    float at(float time, bool cyclic) const;
};

enum class Limb { LeftFoot, RightFoot, LeftHand, RightHand };
struct ClipPlant {
    Limb limb;
    float from, until;
};
struct ClipReach {
    Limb limb;
    float from, hit, until, forward_cm, right_cm, up_cm;
};
struct ClipTouch {
    Limb limb;
    std::string place;
    float from, until, ease;
};
struct ClipJump {
    float from, until, height_cm;
};

struct ClipTable {
    std::string name, pace;
    std::shared_ptr<const ClipTable> original;   // of a mirrored clip
    float length_s = 0, speed = 0, side = 0, soft = 0.06f;
    bool loops = false, half = false, sided = false;
    int rounds = 1;
    std::vector<std::string> after;
    std::array<Curve, row::count> rows;
    std::vector<ClipPlant> plants;
    std::vector<ClipReach> reaches;
    std::vector<ClipTouch> touches;
    std::vector<ClipJump> jumps;
};

/// Reads clip files. Clips may take over from others of any file: so first all are added, then built.
class ClipReader {
public:
    struct Hub {
        std::string figure;
        std::vector<std::pair<float, std::string>> places;   // `hub -1 guard 0 idle`: position and clip
    };
    struct Ways {
        std::string figure, clip;
        std::vector<std::string> others;
    };
    void add(std::string_view file, std::string_view text);
    /// The clips by "figure/name". `figure keeper` in a file says whose the clips after it are; at first the player's.
    std::map<std::string, std::shared_ptr<const ClipTable>, std::less<>> build();
    std::vector<Hub> hubs;
    std::vector<Ways> ways;
    std::vector<std::string> problems;   ///< "kicks.txt:12: ..."

private:
    struct Line {
        int number;
        std::vector<std::string> words;
    };
    struct Times {
        std::vector<float> share;
        int beats = 1;
        Curve spread(const std::vector<float>& values) const;
    };
    struct Block {
        std::string file, figure;
        std::vector<Line> lines;   // the first is the one with the name
        bool begun = false;
        std::shared_ptr<const ClipTable> table;
    };
    std::shared_ptr<const ClipTable> build(Block& block);
    std::shared_ptr<const ClipTable> find(std::string_view figure, const std::string& name);
    void readOptions(const Block& block, ClipTable& table);
    void readRow(const Block& block, const Line& line, const Times& times, ClipTable& table);
    void report(const Block& block, const Line& line, std::string_view problem);
    std::map<std::string, Block, std::less<>> blocks_;
};
