/*
 * Shows the messages, scores and notes of a match and marks the chosen entries of the wizard. The
 * message and score displays subscribe to the controller's events when enabled and change their
 * widgets only in answer to them. The splash instead stores a request, which its own update picks
 * up and times.
 */
#include "sidegame/TableHud.hpp"

#include "core/Utiliti.hpp"
#include "engine/ui/widget.hpp"
#include "sidegame/LevelController.hpp"

static auto messageDisplayExposed = Exposed<MessageDisplay>("MessageDisplay").FIELD(controller).FIELD(text).FIELD(Body);
static auto scoreDisplayExposed = Exposed<ScoreDisplay>("ScoreDisplay").FIELD(controller).FIELD(text).FIELD(MyPlayer);
static auto scoreHudExposed = Exposed<ScoreHUD>("ScoreHUD");
static auto tableSplashExposed =
    Exposed<SplashManager2D_Script>("SplashManager2D_Script").FIELD(window).FIELD(textMessage);
static auto tabItemExposed = Exposed<TabItem_Script>("TabItem_Script").FIELD(label).FIELD(aktif);
static auto themeItemExposed = Exposed<ThemeItem_Script>("ThemeItem_Script").FIELD(label).FIELD(aktif).HANDLER(Klik);

void MessageDisplay::onEnable() {
    Body->setActive(false);
    controller->PlayerScoredEvent.Subscribe(this, [this](Player scorer) {
        // A goal event that comes after the win must not replace the win's message.
        if (!bVictory) Announce("UI_TABLE_SCORES", scorer);
    });
    // A new serve takes a goal's message away but leaves a win standing until the game is reset.
    controller->BoardResetEvent.Subscribe(this, [this](Component&) { Body->setActive(bVictory); });
    controller->PlayerWonEvent.Subscribe(this, [this](Player winner) {
        bVictory = true;
        Announce("UI_TABLE_WINS", winner);
    });
    controller->GameResetEvent.Subscribe(this, [this](Component&) { Body->setActive(bVictory = false); });
}

void MessageDisplay::onDisable() {
    bVictory = false;
    if (!controller) return;
    controller->PlayerScoredEvent.Unsubscribe(this);
    controller->BoardResetEvent.Unsubscribe(this);
    controller->PlayerWonEvent.Unsubscribe(this);
    controller->GameResetEvent.Unsubscribe(this);
}

void MessageDisplay::Announce(std::string_view key, Player player) {
    Body->setActive(true);
    // For no player the body still appears, with the text it had before.
    if (player != Player::None) text->translate(key, int(player));
}

void ScoreDisplay::onEnable() {
    controller->PlayerScoredEvent.Subscribe(this, [this](Player scorer) {
        // Read from the controller rather than counted here, so the goal must already be counted
        // when the event is raised.
        if (scorer == MyPlayer) text->text(Utiliti::Wrap0(controller->GetPlayerScore(MyPlayer)));
    });
    const auto clear = [this](Component&) { text->text("00"); };
    controller->GameResetEvent.Subscribe(this, clear);
    controller->BatsSpawnedEvent.Subscribe(this, clear);   // a game that was left has had no reset
}

void ScoreDisplay::onDisable() {
    if (controller) controller->PlayerScoredEvent.Unsubscribe(this);
}

void SplashManager2D_Script::Show(std::string_view pesan, float delay_s) {
    message = pesan;
    delay = delay_s;
    // Only a request: several calls before the next update start one routine, which shows the last
    // message.
    showSplash = true;
    timeToHide = 0;
}

void SplashManager2D_Script::onUpdate() {
    if (std::exchange(showSplash, false)) start(Appear());
    // Time counts from the request, so a delay of 3 s includes the 0.1 s before the window
    // appears. A delay of 0 or less leaves the note until Hide is called.
    if (delay <= 0 || (timeToHide += Clock::delta) < delay) return;
    Hide();
    // Marks the time as over, so a note shown later without a delay isn't hidden by the old one.
    delay = -1;
}

Routine SplashManager2D_Script::Appear() {
    co_await GameSeconds(0.1f);
    // The text is set before the window opens, so the previous note doesn't show.
    textMessage->text(message);
    window->setActive(true);
}

void TabItem_Script::SetEnabled(bool val) {
    constexpr Colour kChosen{1, 0.9215686f, 0.01568628f, 1};
    aktif->setActive(val);
    label->ink(val ? kChosen : Colour{});
}

// Hands over only its number; the mark on the chosen theme is set through SetAktif.
void ThemeItem_Script::Klik() { LevelController::instance->Klik_Theme_Select(id); }
