#include <algorithm>

#include "engine/ui/ui.hpp"
#include "engine/ui/widget.hpp"
#include "match/engine/InGameState_Script.hpp"

namespace {

/// On a hint: it stands at the top or at the bottom of what it lies in, wherever it hides fewer men.
class KeepsClear : public Component {
public:
    void onLate() override {
        Widget& hint = *object().get<Widget>();
        const Rect around = object().parent()->get<Widget>()->placeOnScreen(), here = hint.placeOnScreen();
        const float lower = kUnderTools * Ui::scale() * (above_ ? -1.f : 1.f);
        const Rect there{here.x, around.y + around.bottom() - here.bottom() + lower, here.w, here.h};
        if (MenBehind(there) >= MenBehind(here)) return;
        above_ = !above_;
        hint.set("at", above_ ? "top" : "bottom");
        hint.set("dy", text(above_ ? kUnderTools : 0));
    }

private:
    static constexpr float kUnderTools = 80;   // a long hint would reach them

    static int MenBehind(Rect hint) {
        const auto& match = *InGameState_Script::instance;
        const auto hidden = [hint](const Ref<Object>& man) { return meet(hint, PictureOf(*man)); };
        return int(std::ranges::count_if(match.players, hidden) + std::ranges::count_if(match.oponents, hidden)) +
               hidden(match.keeper) + hidden(match.keeper_oponent);
    }
    /// With the marker over his head.
    static Rect PictureOf(const Object& man) {
        constexpr float kMarkerEnds_m = 2.8f, kWidth = 0.4f;   // of the height
        const auto feet = Ui::onScreen(flat(man.position())),
                   top = Ui::onScreen(atHeight(man.position(), kMarkerEnds_m));
        if (!feet || !top) return {};
        const float height = feet->y - top->y, width = height * kWidth;
        return {feet->x - width / 2, top->y, width, height};
    }

    bool above_ = false;
};

auto keepsClearExposed = Exposed<KeepsClear>("KeepsClear");

}   // namespace
