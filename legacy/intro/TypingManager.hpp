#pragma once
#include "legacy/intro/Fading.hpp"

/// Types a supporters' chant onto a sheet, like a typewriter. Once it has been read to its end, a tap leads on.
class TypingManager : public FadingScreen {
public:
    TypingManager() : FadingScreen("cover") {}
    static const char* const kChant;

    /// The characters from `start` to `end`, both included.
    static std::string MySubString(std::string_view s, int start, int end);
    static float stringWidth(std::string_view s, TextStyle fonte, int size);

    void onStart() override;
    void onUpdate() override;

    PicturePtr bgNaskah, bgTeks;   ///< the background, the sheet
    PicturePtr iconSkip, bgTransparent;
    SoundPtr typeSound, spasiSound;   ///< while a line is typed, at its end
    float letterPause = 0.05f;        ///< s

    std::string messageJudul = "Sorvak Sang Juara!";   ///< the title
    std::string message = kChant;
    std::string stringToDisplay;   ///< typed so far
    bool selesai = false;          ///< typed to its end, now or on an earlier day

private:
    void PrepareSounds();
    void TakeStoredSpeech();
    Routine Typewriter();
    bool IsSkipPressed(Rect sheet) const;

    Ref<Source> audioPlayerKetik, audioPlayerSpasi;
    GuiStyle fontHeader, fontSkip, fontInfoIsi;
};
