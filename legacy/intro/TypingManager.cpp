/*
 * Types a text onto a sheet while the screen is being drawn. onStart prepares styles and sounds,
 * takes the stored text if there is one, and starts the Typewriter coroutine. That coroutine
 * appends to stringToDisplay, and onUpdate draws whatever has been gathered so far. At the end
 * selesai is set and kept in the preferences, which opens the way to fadeSplash.
 */
#include "legacy/intro/TypingManager.hpp"

#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/preferences.hpp"

static auto typingExposed =
    Exposed<TypingManager>("TypingManager")
        .text("bgNaskah", artField(&TypingManager::bgNaskah))
        .text("bgTeks", artField(&TypingManager::bgTeks))
        .text("iconSkip", artField(&TypingManager::iconSkip))
        .text("bgTransparent", artField(&TypingManager::bgTransparent))
        .text("typeSound", soundField(&TypingManager::typeSound))
        .text("spasiSound", soundField(&TypingManager::spasiSound))
        .FIELD(letterPause)
        .FIELD(selesai);

constexpr const char* kTypedOnce = "_ketikan_";   // preference
constexpr int kLettersAStroke = 12, kLowScreen_px = 500;
constexpr Colour kRibbonRed{169 / 255.f, 15 / 255.f, 3 / 255.f};

// The raw string starts with a line break, so the chant has an empty line before its first words.
const char* const TypingManager::kChant = R"(
Dari puncak gunung sampai ke ujung pantai biru,
kami datang membawa satu harapan

Hujan jeung panas, urang tetep ngahiji,
ngajaga lembur ku sora jeung hate

Genderang sudah berbunyi,
bendera berkibar di tiap sudut,
piala pulang ke rumah

Hayu dulur, urang rayakeun peuting ieu...
Sorvak juara, kebanggaan kita semua

Juara! Juara! Juara!)";

std::string TypingManager::MySubString(std::string_view s, int start, int end) {
    // Counts UTF-8 characters, not bytes: it takes the first end + 1 characters and cuts off the
    // bytes of the first `start`. For "Dari" with 1 and 1 that is "Da" without "D", so "a".
    return std::string(utf8::firstCharacters(s, end + 1).substr(utf8::firstCharacters(s, start).size()));
}

float TypingManager::stringWidth(std::string_view s, TextStyle fonte, int size) {
    fonte.size = float(size);
    return Gui::measure(s, fonte).x;
}

void TypingManager::onStart() {
    fontHeader.font.weight = fontSkip.font.weight = 800;
    fontSkip.side = Side::Centre;
    fontInfoIsi.ink = kRibbonRed;
    PrepareSounds();
    // Whoever has seen the text to its end before can skip from the first frame, while it is still
    // being typed.
    selesai = Preferences::getInt(kTypedOnce) == 1;
    MyLogger::LogC(text("Button Check selesai ", selesai));
    // Has to come before the Typewriter starts, which splits message into lines once.
    TakeStoredSpeech();
    start(Typewriter());
}

void TypingManager::PrepareSounds() {
    audioPlayerKetik = object().get<Source>();
    // A second source lets the sound at a line's end play apart from the typing sound, with a clip
    // of its own.
    audioPlayerSpasi = object().add<Source>();
    for (const auto& player : {audioPlayerKetik, audioPlayerSpasi}) player->volume(GlobalClass::GetMenuVolume());
    audioPlayerKetik->clip(typeSound);
    audioPlayerSpasi->clip(spasiSound);
    audioPlayerKetik->play();
}

void TypingManager::TakeStoredSpeech() {
    if (const auto speech = store().getSpeech(); speech && !speech->empty()) message = *speech;
    if (const auto title = store().getSpeechJudul(); title && !title->empty()) messageJudul = *title;
    // Writes back what is in use, so the built-in chant is stored too if there was no other. The
    // title is not written back.
    store().setSpeech(message);
}

Routine TypingManager::Typewriter() {
    for (const std::string& line : splitAt(message, "\n")) {
        for (int i = 0, count = utf8::characters(line); i < count; ++i) {
            stringToDisplay += MySubString(line, i, i);
            // Waits at characters 0, 12, 24 and so on, so after the first letter they appear
            // twelve at a time. A line of 30 has three waits, 0.15 s at the default pause, and the
            // line's end adds four more pauses, 0.2 s.
            if (i % kLettersAStroke == 0) co_await GameSeconds(letterPause);
        }
        co_await GameSeconds(letterPause);
        stringToDisplay += '\n';
        co_await GameSeconds(2 * letterPause);
        audioPlayerKetik->stop();
        audioPlayerSpasi->play();
        co_await GameSeconds(letterPause);
        audioPlayerKetik->play();
    }
    audioPlayerSpasi->play();
    audioPlayerKetik->stop();
    selesai = true;
    Preferences::set(kTypedOnce, 1);
}

void TypingManager::onUpdate() {
    const bool isLow = ScreenHeight() <= kLowScreen_px;
    fontSkip.font.size = isLow ? 27 : 33;
    fontHeader.font.size = isLow ? 35 : 41;
    fontInfoIsi.font.size = isLow ? 18 : 25;

    Rect sheet = CentredOnScreen(ScaledSize(*bgTeks, ScreenHeight(), 800));
    sheet.y += 10;
    Gui::picture(WholeScreen(), bgNaskah);
    Gui::picture(sheet, bgTeks);
    // The text starts 71 px below the sheet's top on a screen 1280 wide, and 35.5 px on one of
    // 640.
    const Rect lines{sheet.x, sheet.y + float(ScreenWidth()) / 1280 * 71, sheet.w, sheet.h};
    for (int strike = 0; strike < 2; ++strike) LabelFromTop(lines, stringToDisplay, fontInfoIsi);   // a fresh ribbon
    LabelFromTop({sheet.x, sheet.y - 30, sheet.w, bgTeks->size.y}, messageJudul, fontHeader);
    // Until selesai is set, IsSkipPressed is not even called, so its buttons are missing from the
    // screen as well.
    if (!selesai || !IsSkipPressed(sheet)) return;
    MyLogger::LogC("Button Skip Pressed ");
    logLine("Button Skip Pressed ");
    fadeSplash();
}

bool TypingManager::IsSkipPressed(Rect sheet) const {
    const Vec2 icon = iconSkip->size;
    // Each button is called before the results are joined, because the call also draws it; a chain
    // of || would leave out the later ones in the frame of a press.
    const bool anywhere = Gui::button(WholeScreen(), bgTransparent, {});
    // With an icon 50 px wide the word takes 160 to 110 px left of the sheet's right edge, and the
    // icon below 90 to 48 px.
    const bool onWord =
        Gui::button({sheet.right() - 3 * icon.x - 10, sheet.bottom(), icon.x, icon.y}, "SKIP", fontSkip);
    const bool onIcon =
        Gui::button({sheet.right() - 2 * icon.x + 10, sheet.bottom() - 10, icon.x - 8, icon.y - 8}, iconSkip, {});
    return anywhere || onWord || onIcon;
}
