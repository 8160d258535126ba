#include "app/LaterPage.hpp"

#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

static constexpr struct {
    std::string_view name;
    const char *title, *art;
} kParts[] = {{"standings", "KLASEMEN_DUNIA", "i-list"},
              {"supporters", "UI_BEST_SUPPORTERS", "i-users"},
              {"latest", "TERBARU", "i-clock"},
              {"champions", "SANG_JUARA_TERBARU", "i-trophy"}};

static auto pageExposed =
    Exposed<LaterPage>("LaterPage")
        .field("page", &LaterPage::page)
        .field("title", &LaterPage::title)
        .field("picture", &LaterPage::picture)
        .handler("Klik_Open", &LaterPage::Klik_Open)
        .handler("Klik_Back", &LaterPage::Klik_Back);

void LaterPage::Show(std::string_view name, std::string_view art, std::function<void()> back) {
    picture->art(art);
    title->text(name);
    back_ = std::move(back);
    page->show();
}

void LaterPage::Show(std::string_view name, PicturePtr shown, std::function<void()> back) {
    Show(name, "t-league", std::move(back));
    if (shown) picture->picture(std::move(shown));
}

void LaterPage::Klik_Open(const std::string& part) {
    for (const auto& [name, title, art] : kParts)
        if (name == part) return Show(Ui::translated(title), art, {});
    fail("the menus have no part \"", part, "\"");
}

void LaterPage::Klik_Back() {
    page->hide();
    if (auto back = std::exchange(back_, {})) back();
}
