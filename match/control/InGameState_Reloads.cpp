// Used-up items come back with time, where that is switched on.
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

namespace {

constexpr float kReloadFull = 100;   // percent

void CoverButtons(const MatchItem& item, bool on) {
    for (const auto& button : item.buttons)
        if (button.cover) button.cover->setActive(on);
}

// A button with a cover must have a bar and a percentage too, as both are used without a test. The
// bar takes a share, so 40 percent reloaded is 0.4.
void ShowReload(const MatchItem& item, std::string_view figure) {
    for (const auto& [count, cover, bar, percent] : item.buttons)
        if (cover) bar->value(item.reloaded / kReloadFull), percent->text(figure);
}

}   // namespace

void InGameState_Script::ResetReloadVisibility_All() {
    for (const WalletItem& row : kWalletItems) CoverButtons(items[row], false);
}

void InGameState_Script::ReloadEmptyItems() {
    for (const WalletItem& row : kWalletItems) {
        MatchItem& item = items[row];
        if (item.available || !row.inPack) continue;
        CoverButtons(item, true);
        // An item already reloading gets its cover again but keeps its progress, so this may be
        // called repeatedly.
        if (item.isOnReload) continue;
        item.isOnReload = true;
        item.reloaded = 0;
        ShowReload(item, "0%");
    }
}

// Only items that ReloadEmptyItems has set going advance here.
void InGameState_Script::UpdateReload() {
    if (!ENABLE_RELOAD_BYTIME) return;
    for (const WalletItem& row : kWalletItems) {
        MatchItem& item = items[row];
        if (!item.isOnReload) continue;
        item.reloaded += item.reloadSpeed * Clock::delta * reloadValue_Multiplier_v2;
        if (item.reloaded < kReloadFull) {
            // The figure is cut, not rounded: 99.9 still reads 99%, and the next step is "Full".
            ShowReload(item, text(int(item.reloaded), "%"));
            continue;
        }
        item.reloaded = kReloadFull;
        // Cleared so that the next update passes the item over and does not refill it again.
        item.isOnReload = false;
        ShowReload(item, "Full");
        item.left = bFirstHalf == 0 ? 2 : 1;
        UpdateControlStatusAvailability();
    }
}
