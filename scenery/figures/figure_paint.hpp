#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/colour.hpp"
#include "scenery/figures/figure_body.hpp"

/// What a man is born with.
struct Person {
    int skin = 2;   ///< 0 fair to 6 dark
    Hair hair = Hair::Short;
    int hairColour = 0;            ///< 0 black, 1 brown, 2 dark blond, 3 fair, 4 red, 5 grey
    int beard = 0;                 ///< 0 none, 1 stubble, 2 full, 3 moustache
    float height = 1, build = 1;   ///< against the middle man; both within 5 %
    /// Of his parts, against the middle man: pictures only.
    struct Shape {
        float shoulders_cm = 0;   ///< so much further out
        float chest = 1, belly = 1, arms = 1, legs = 1, neck = 1;
        Vec3 head{1, 1, 1};
    } shape = {};
    /// The same man for the same number, whoever asks.
    static Person ofSeed(uint64_t seed);
};

/// What he wears. A part of the kit is a picture file (sizes: shirt 1024x440, shorts 614x287, socks 184x410, boots
/// 379x143) or a plain colour, "#c8102e".
struct Clothes {
    std::string shirt = "#c8102e", shorts = "#f4f4f4", socks = "#c8102e", boots = "#202024",
                gloves = "";   ///< gloves: none when empty
    std::string name = "";     ///< on the back
    int number = 0;            ///< none when 0
    Colour ink{1, 1, 1}, edge{0.1f, 0.05f, 0.07f};
    bool operator==(const Clothes&) const = default;
};

enum class Feeling { Calm, Joy, Sorrow };

/// Kit pictures are read once, though eleven men wear them, and kept for as long as somebody has this.
std::shared_ptr<void> keepKitPictures();

/// One texture for the whole body, 4 bytes a pixel, blue first. For workers: touches nothing else.
std::vector<uint32_t> paintFigure(const Person& person, const Clothes& clothes, int size);

/// The part of that texture which shows what he feels, at its place in units of 1024.
struct FacePlace {
    static constexpr int x = 128, y = 832, width = 256, height = 128;
};
std::vector<uint32_t> paintFace(const Person& person, Feeling feels, int size);
