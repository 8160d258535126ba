/*
 * Fills one shared page with a title and a picture, shows it, and runs the caller's function when
 * the player goes back.
 */
#include "app/LaterPage.hpp"

#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

static auto pageExposed =
    Exposed<LaterPage>("LaterPage")
        .field("page", &LaterPage::page)
        .field("title", &LaterPage::title)
        .field("picture", &LaterPage::picture)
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

void LaterPage::Klik_Back() {
    page->hide();
    // Emptied before the call, so that the function may open this page again with a way back of
    // its own.
    if (auto back = std::exchange(back_, {})) back();
}
