#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/core.hpp"

class ClassTicker;
class InputField;
class Picture;
class Surface;
class Text;
class TransparentScreenshotRecorder;

/// Fields of the match controller: the supporters' messages that run along the screen.
struct MatchTicker {
    std::vector<std::shared_ptr<ClassTicker>> arrPesan;   ///< in the order in which they pass
    std::vector<float> arrPesanWidth;                     ///< px of each; empty until they are measured
};

/// The user's own banner in the stadium.
struct MatchBanner {
    Ref<Object> popupBanner;                     ///< its editor
    Ref<InputField> bannerIsi, bannerIsiBawah;   ///< its main line, its lower line
    Ref<Object> bannerButtonGenerate, bannerButtonPreview;
    Ref<TransparentScreenshotRecorder> bannerEngine;             ///< makes a picture of the lines
    Ref<Surface> matCustomBanner;                                ///< the board that shows it
    Ref<Object> bannerSample;                                    ///< where the preview's camera looks
    std::shared_ptr<const Picture> textureDefaultCustomBanner;   ///< while he has none
};

/// What champions dance at the end of their ceremony: a row for each of Player_Script::GolCelebStyleDanceArr.
struct MatchCreativeSettings {
    static constexpr const char* SELEBRASI_SETING_TABLE = "_SELEBRASI_SETING_TABLE";
    std::array<int, 11> CelebrasiGolStatus{1, 1, 1, 1};   ///< 0 not in use, 1 in use, else locked
    std::vector<std::string> CelebrasiGolAktifList;       ///< the clips of those in use
    Ref<Object> popupSelebrasi;
    std::vector<Ref<Text>> CelebrasiItemTextArr;   ///< each row's status
    Ref<Text> menu_SelebrasiText;                  ///< sums them up
    int indexKoreoDisplay = 0;                     ///< counts the previews of the choreography
};
