#include <array>

#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto reloadsExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(BtnReloadParent_BananaKick1)
        .FIELD(BtnReloadParent_BananaKick2)
        .FIELD(BtnReloadParent_InstantKick1)
        .FIELD(BtnReloadParent_InstantKick2)
        .FIELD(BtnReloadParent_Assist1)
        .FIELD(BtnReloadParent_Assist2)
        .FIELD(BtnReloadParent_Style1)
        .FIELD(BtnReloadParent_Style2)
        .FIELD(BtnReload_BananaKick1)
        .FIELD(BtnReload_BananaKick2)
        .FIELD(BtnReload_InstantKick1)
        .FIELD(BtnReload_InstantKick2)
        .FIELD(BtnReload_Assist1)
        .FIELD(BtnReload_Assist2)
        .FIELD(BtnReload_Style1)
        .FIELD(BtnReload_Style2)
        .FIELD(BtnReloadText_BananaKick1)
        .FIELD(BtnReloadText_BananaKick2)
        .FIELD(BtnReloadText_InstantKick1)
        .FIELD(BtnReloadText_InstantKick2)
        .FIELD(BtnReloadText_Assist1)
        .FIELD(BtnReloadText_Assist2)
        .FIELD(BtnReloadText_Style1)
        .FIELD(BtnReloadText_Style2);

namespace {

constexpr float kReloadFull = 100;   // percent

/// The reload of one kind of item; the arrays by layout.
struct ItemReload {
    bool& running;
    float& percent;
    float speed;
    int& stock;
    bool available;
    std::array<Ref<Object>, 2> covers;
    std::array<Ref<Progress>, 2> bars;
    std::array<Ref<Text>, 2> figures;

    void Cover(bool on) const {
        for (const auto& cover : covers) cover->setActive(on);
    }
    void Show(std::string_view figure) const {
        for (const auto& bar : bars) bar->value(percent / kReloadFull);
        for (const auto& label : figures) label->text(figure);
    }
};

std::array<ItemReload, 4> ItemReloads(InGameState_Script& g) {
    return {
        {{g.isOnReload_Banana,
          g.reloadValue_Banana,
          g.reloadSpeed_Banana,
          g.modalBanana,
          g.showPerformanceBanana,
          {g.BtnReloadParent_BananaKick1, g.BtnReloadParent_BananaKick2},
          {g.BtnReload_BananaKick1, g.BtnReload_BananaKick2},
          {g.BtnReloadText_BananaKick1, g.BtnReloadText_BananaKick2}},
         {g.isOnReload_Instant,
          g.reloadValue_Instant,
          g.reloadSpeed_Instant,
          g.modalInstantKick,
          g.showPerformanceInstantKick,
          {g.BtnReloadParent_InstantKick1, g.BtnReloadParent_InstantKick2},
          {g.BtnReload_InstantKick1, g.BtnReload_InstantKick2},
          {g.BtnReloadText_InstantKick1, g.BtnReloadText_InstantKick2}},
         {g.isOnReload_Assist,
          g.reloadValue_Assist,
          g.reloadSpeed_Assist,
          g.modalAssist,
          g.showPerformanceAssist,
          {g.BtnReloadParent_Assist1, g.BtnReloadParent_Assist2},
          {g.BtnReload_Assist1, g.BtnReload_Assist2},
          {g.BtnReloadText_Assist1, g.BtnReloadText_Assist2}},
         {g.isOnReload_Style,
          g.reloadValue_Style,
          g.reloadSpeed_Style,
          g.modalStyle,
          g.showPerformanceStyle,
          {g.BtnReloadParent_Style1, g.BtnReloadParent_Style2},
          {g.BtnReload_Style1, g.BtnReload_Style2},
          {g.BtnReloadText_Style1, g.BtnReloadText_Style2}}}};
}

}   // namespace

void InGameState_Script::ResetReloadVisibility_All() {
    for (const ItemReload& reload : ItemReloads(*this)) reload.Cover(false);
}

void InGameState_Script::ReloadEmptyItems() {
    for (const ItemReload& reload : ItemReloads(*this)) {
        if (reload.available) continue;
        reload.Cover(true);
        if (reload.running) continue;
        reload.running = true;
        reload.percent = 0;
        reload.Show("0%");
    }
}

void InGameState_Script::UpdateReload() {
    if (!ENABLE_RELOAD_BYTIME) return;
    for (const ItemReload& reload : ItemReloads(*this)) {
        if (!reload.running) continue;
        reload.percent += reload.speed * Clock::delta * reloadValue_Multiplier_v2;
        if (reload.percent < kReloadFull) {
            reload.Show(text(int(reload.percent), "%"));
            continue;
        }
        reload.percent = kReloadFull;
        reload.running = false;
        reload.Show("Full");
        reload.stock = bFirstHalf == 0 ? 2 : 1;
        UpdateControlStatusAvailability();
    }
}
