#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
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

/// On a slab of a scoreboard: takes the colours of one of the two teams, and its part "crest" the crest.
class TeamDress : public Component {
public:
    bool ours = true;

    void onEnable() override {
        const auto* context = ClassRuntime::instance.get();
        const ClassTeamPtr team = !context ? nullptr : ours ? context->teamKita : context->teamLawan;
        if (!team || !team->bundleTeam) return;
        const SlabColours& colours = kSlabColours[size_t(team->bundleTeam->warna) % std::size(kSlabColours)];
        Widget& slab = *object().get<Widget>();
        slab.set("fill", ours ? colours.from : colours.to);
        slab.set("fill2", ours ? colours.to : colours.from);
        slab.find<Image>("crest")->picture(team->getLogo());
    }
};

auto teamDressExposed = Exposed<TeamDress>("TeamDress").FIELD(ours);

}   // namespace
