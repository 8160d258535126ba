// The given names by which scenes and the test channel reach each item's part in a match.
#include "match/engine/InGameState_Script.hpp"

namespace {

// clang-format off
constexpr struct {
    const WalletItem& item;
    // Index into MatchItem::buttons, which holds two, so 0 and 1 are the valid values.
    size_t layout;
    const char *count, *cover, *bar, *percent;
} kButtonNames[] = {
    {"curl"_item, 0, "controlAvailabilityBananaKickTxt",
     "BtnReloadParent_BananaKick1", "BtnReload_BananaKick1", "BtnReloadText_BananaKick1"},
    {"curl"_item, 1, "controlAvailabilityBananaKickTxt_Mode2",
     "BtnReloadParent_BananaKick2", "BtnReload_BananaKick2", "BtnReloadText_BananaKick2"},
    {"instant"_item, 0, "controlAvailabilityInstantKickTxt",
     "BtnReloadParent_InstantKick1", "BtnReload_InstantKick1", "BtnReloadText_InstantKick1"},
    {"instant"_item, 1, "controlAvailabilityInstantKickTxt_Mode2",
     "BtnReloadParent_InstantKick2", "BtnReload_InstantKick2", "BtnReloadText_InstantKick2"},
    {"assist"_item, 0, "controlAvailabilityAssistTxt",
     "BtnReloadParent_Assist1", "BtnReload_Assist1", "BtnReloadText_Assist1"},
    {"assist"_item, 1, "controlAvailabilityAssistTxt_Mode2",
     "BtnReloadParent_Assist2", "BtnReload_Assist2", "BtnReloadText_Assist2"},
    {"style"_item, 0, "controlAvailabilityStyleTxt",
     "BtnReloadParent_Style1", "BtnReload_Style1", "BtnReloadText_Style1"},
    {"style"_item, 1, "controlAvailabilityStyleTxt_Mode2",
     "BtnReloadParent_Style2", "BtnReload_Style2", "BtnReloadText_Style2"},
};
// clang-format on

auto LeftOf(const WalletItem& item) {
    // The accessor keeps a reference to item, so item must outlive it. The auto& return hands out
    // the stock itself: with a plain return the lambda would give a copy, and a write through the
    // name would not reach the match.
    return [&item](auto& match) -> auto& { return match.items[item].left; };
}

// Called on the spot, so the names are registered during static initialisation, loop included.
auto itemNamesExposed = [] {
    auto exposed =
        Exposed<InGameState_Script>("InGameState_Script")
            .field("modalBanana", LeftOf("curl"_item))
            .field("modalInstantKick", LeftOf("instant"_item))
            .field("modalAssist", LeftOf("assist"_item))
            .field("modalStyle", LeftOf("style"_item));
    for (const auto& row : kButtonNames) {
        // A generic part is needed because the four members hold three different types of Ref.
        const auto expose = [&](const char* name, auto part) {
            // row lies in the static table and may be captured by reference; part is a parameter
            // that is gone once expose returns, so it is copied.
            const auto find = [&row, part](auto& match) -> auto& {
                // BtnReloadParent_BananaKick2, for example, leads to the cover in buttons[1] of
                // the item "curl".
                return match.items[row.item].buttons[row.layout].*part;
            };
            exposed.field(name, find).optional();   // where a scene names none, FindItemButtons does
        };
        expose(row.count, &MatchItem::Button::count);
        expose(row.cover, &MatchItem::Button::cover);
        expose(row.bar, &MatchItem::Button::bar);
        expose(row.percent, &MatchItem::Button::percent);
    }
    return exposed;
}();

}   // namespace
