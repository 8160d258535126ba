#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/skeleton.hpp"

struct ClipTable;

/// Where a clip meets the ball: what rules and picture agree on.
struct Contact {
    float time;   ///< normalised
    int bone;
    Vec3 place;   ///< in the figure's space
};

/// One motion of a figure: a table of angles in assets/clips, worked out to 60 postures a second at its first use.
class Clip {
public:
    explicit Clip(std::shared_ptr<const ClipTable> table);
    ~Clip();
    const std::string& name() const;
    float length_s() const;
    bool loops() const;
    float stride_m() const;                        ///< ground covered in one cycle; 0: moves on the spot
    float turned_deg() const;                      ///< clockwise, from its first to its last posture
    bool follows(std::string_view before) const;   ///< goes there straight from that clip, not only from the hub
    const std::string& pace() const;               ///< parameter that sets its speed, or nothing
    bool sided() const;                            ///< nobody does it with the other hand

    /// 1 is the end of the clip: from there on loops go round, others hold their last posture.
    Posture at(float time) const;
    Vec3 travelled(float time) const;   ///< of the root motion, in the figure's space
    std::span<const Contact> contacts() const;

private:
    struct Baked;
    const Baked& baked() const;
    std::shared_ptr<const ClipTable> table_;
    std::unique_ptr<Baked> baked_;
};

/// One position of the hub's blend.
struct HubPlace {
    float position;
    const Clip* clip;
};

/// All clips, by figure ("player", "keeper"...) and name. A figure without a clip of its own takes the player's.
class Clips {
public:
    /// Reads every file of the folder. What is wrong with them is reported: damaged tables, names that the list
    /// (names.txt) asks for but no file has, names nobody asks for, clips longer than the rules wait for them.
    static std::vector<std::string> load(const std::string& folder);
    /// The same from a text, for tests.
    static std::vector<std::string> loadText(std::string_view file, std::string_view text);
    static void clear();
    /// Loads the game's clips unless there are some, and lets the workers work them out, so that no frame has to.
    /// The first figure that wakes does it.
    static void ready();

    static const Clip* find(std::string_view figure, std::string_view name);
    static std::span<const HubPlace> hub(std::string_view figure);
    /// What pictures may show in its place, so that men differ; often nothing.
    static std::span<const Clip* const> ways(const Clip& clip);
    struct Entry {
        std::string figure;
        const Clip* clip;
    };
    static std::vector<Entry> all();
};
