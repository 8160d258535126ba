#pragma once
#include <memory>
#include <string>
#include <utility>

#include "engine/render/drawable.hpp"
#include "scenery/figures/figure_paint.hpp"
#include "scenery/figures/shirt_colours.hpp"
#include "scenery/figures/spook.hpp"

class Animator;
class Clip;
namespace Ogre {
class Entity;
}

/// A footballer, keeper or referee as he is seen; the object's Animator moves him. Change a field and he changes.
class Figure final : public Drawable {
public:
    int person = 0;             ///< who he is: skin, hair, height and build come from this number
    std::string kit = "Kita";   ///< wears the surfaces matBaju<kit>, matCelana<kit>, matKaosKaki<kit>, matSepatu<kit>
    std::string playerName;     ///< on his back
    int number = 0;             ///< none when 0
    bool gloves = false;
    Feeling feels = Feeling::Calm;   ///< what he feels
    int skin = -1;                   ///< 0 to 6 in place of the one he was born with
    Spook spook = Spook::None;       ///< no man at all: it wears no kit
    bool seldom = false;             ///< see Drawable::isSeldom

    /// Gives a surface ("matBajuKita") a picture file or a colour ("#c8102e"): all who wear it change.
    static void surface(const std::string& name, const std::string& picture);
    /// Shirts and socks of the kits "KitaKiper" and "LawanKiper".
    static void keepers(const KeeperShirts& shirts);
    /// Colours of numbers and names on that kit.
    static void ink(const std::string& kit, Colour fill, Colour edge);
    /// How skin and kits of all figures are lit: "sunlit", or the lighter "floodlit" without the roof's shade, which
    /// also serves weak machines.
    static void shader(const std::string& name);
    /// Whether every figure has its body and its clothes: the loading screen waits for it.
    static bool allReady();

    /// He is drawn so far from his place; asked for in every frame.
    void aside(Vec3 way) { asideBefore_ = std::exchange(aside_, way); }
    Vec3 aside() const { return aside_; }
    /// What he is drawn in, at which moment (0 to 1) and how far, in place of what he does.
    struct Instead {
        const Clip* clip = nullptr;
        float time = 0, share = 0;
    };
    const Instead& instead() const { return instead_; }
    void instead(const Instead& now) { insteadBefore_ = std::exchange(instead_, now); }

    void onWake() override;
    bool isSeldom() const override { return seldom; }

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    struct Worn;
    Clothes clothes() const;
    Person who() const;
    void dress();
    void feel();
    void pose(float share);
    std::shared_ptr<Worn> worn_;
    Ogre::Entity* body_ = nullptr;
    Vec3 aside_, asideBefore_;
    Instead instead_, insteadBefore_;
    std::string lit_;   // the shader it has now
    Ogre::SceneNode* stand_ = nullptr;
};
