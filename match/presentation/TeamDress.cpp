#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "engine/ui/theme.hpp"
#include "engine/ui/widgets.hpp"

namespace {

/// From dark to light across a slab that carries white letters; by a team's colour number.
struct SlabColours {
    const char *from, *to;
};
constexpr SlabColours kSlabColours[] = {
    {"indigo2", "indigo"},     // blue
    {"#17578A", "#2F8FCB"},    // light blue
    {"red2", "red"},           // red
    {"leaf2", "green"},        // green
    {"#8A5A06", "#C99410"},    // yellow
    {"red2", "red"},           // red and white
    {"mengkudu2", "red2"},     // red stripes
    {"soga", "gold2"},         // orange
    {"shade", "night2"},       // black
    {"#39435A", "#6F7C96"},    // white
    {"#35125A", "#7433B0"},    // purple
    {"#39435A", "#6F7C96"},    // white and grey
    {"night1", "#B8860B"},     // yellow and black
    {"mengkudu", "#DB5590"},   // pink
};

const SlabColours& SlabOf(const BundleTeam& team) { return kSlabColours[size_t(team.warna) % std::size(kSlabColours)]; }

/// Their own, or a neutral grey or yellow where both teams would look alike.
const SlabColours& Theirs(const ClassRuntime& match) {
    constexpr float kClear = 30;
    constexpr int kWhite = 9, kYellow = 4;
    const SlabColours& own = SlabOf(*match.teamBundleLawan);
    if (!match.teamBundleKita) return own;
    for (const SlabColours* choice : {&own, &kSlabColours[kWhite]})
        if (difference(colour(SlabOf(*match.teamBundleKita).to), colour(choice->to)) > kClear) return *choice;
    return kSlabColours[kYellow];
}

/// On a slab of a scoreboard: takes the colours of one of the two teams, and its part "crest" the crest.
class TeamDress : public Component {
public:
    bool ours = true;

    void onEnable() override {
        const auto* match = ClassRuntime::instance.get();
        if (!match || !(ours ? match->teamBundleKita : match->teamBundleLawan)) return;
        const SlabColours& colours = ours ? SlabOf(*match->teamBundleKita) : Theirs(*match);
        Widget& slab = *object().get<Widget>();
        slab.set("fill", ours ? colours.from : colours.to);
        slab.set("fill2", ours ? colours.to : colours.from);
        slab.find<Image>("crest")->picture((ours ? match->teamKita : match->teamLawan)->getLogo());
    }
};

/// On a line that compares both teams: its numbers "ours" and "theirs" and the bar "share" take the slabs' colours.
class LineDress : public Component {
public:
    void onEnable() override {
        const auto* match = ClassRuntime::instance.get();
        if (!match || !match->teamBundleKita || !match->teamBundleLawan) return;
        const SlabColours &ours = SlabOf(*match->teamBundleKita), &theirs = Theirs(*match);
        Widget& bar = *object().find<Widget>("share");
        bar.set("bar", ours.from), bar.set("bar2", ours.to);
        bar.set("fill", theirs.to), bar.set("fill2", theirs.from);
        object().find<Text>("ours")->set("ink", ours.from);
        object().find<Text>("theirs")->set("ink", theirs.from);
    }
};

auto teamDressExposed = Exposed<TeamDress>("TeamDress").FIELD(ours);
auto lineDressExposed = Exposed<LineDress>("LineDress");

}   // namespace
