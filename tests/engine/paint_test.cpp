/*
 * Checks the user interface's painter, first its texts and then its pixels. The text tests lay out
 * samples in many scripts and measure widths, lines, glyphs and carets; they need no window. The
 * drawing tests open a hidden renderer, paint some pictures with shown() and compare single pixels
 * of a screenshot. The painter is shared by all, so a language set for a test has to be put back.
 * Places in a text are byte offsets, not letters.
 */
#include "engine/ui/paint.hpp"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/bitmap.hpp"
#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/workers.hpp"
#include "engine/ui/typesetter.hpp"

namespace {

const TextStyle kBody{.size = 20, .weight = 500, .width = 87};
const TextStyle kTitle{.size = 28, .weight = 900, .width = 62, .slanted = true, .capitals = true};
const TextStyle kLabel{.size = 14, .weight = 800, .width = 75, .capitals = true, .spacing = 0.06f};

struct Sample {
    const char *language, *text;
    bool rightToLeft = false;
};
// The flag is the direction expected of the text itself. It is not derived from the language: the
// Hebrew sample is laid out as in English and still runs from right to left.
constexpr Sample kSamples[] = {
    {"en", "Garuda wins, 3–1!"},
    {"id", "Pertandingan ke-3"},
    {"ar", "مباراة الأسبوع 4", true},
    {"hi", "गरुड़ दक्षिण की जीत"},
    {"bn", "গরুড় দক্ষিণের জয়"},
    {"th", "การุดาใต้ชนะ"},
    {"zh", "雄鹰南方队获胜"},
    {"ja", "ガルーダ南部の勝利"},
    {"ko", "가루다 남부 승리"},
    {"ru", "Победа Гаруды"},
    {"vi", "Đội thắng trận"},
    {"tr", "Şampiyon ığdır"},
    // in names and messages alone
    {"en", "ניצחנו במשחק", true},
    {"en", "ჩვენ გავიმარჯვეთ"},
    {"en", "Մենք հաղթեցինք"},
    {"en", "நாங்கள் வென்றோம்"},
    {"en", "ພວກເຮົາ ຊະນະ"},
    {"en", "យើង ឈ្នះ ហើយ"},
};

/// Texts are laid out as in the language given, and in English afterwards.
struct InLanguage {
    explicit InLanguage(const char* code) { painter().language(code); }
    // Goes back to English, not to the language before, so these must not be nested.
    ~InLanguage() { painter().language("en"); }
};
// The default room is so wide that nothing is cut or wrapped, which gives a text its natural
// width.
TextBlockPtr lay(std::string_view text, const TextStyle& style = kBody, float room = 1e6f,
                 Overflow overflow = Overflow::Cut, Side side = Side::Start) {
    return painter().layText(text, style, room, overflow, side);
}
// The cast relies on layText() making TypesetText blocks. Without glyphs the result stays at 1e6.
float leftmost(const TextBlock& block) {
    float x = 1e6f;
    for (const auto& glyph : static_cast<const TypesetText&>(block).glyphs()) x = std::min(x, glyph.x);
    return x;
}

}   // namespace

TEST(Texts, EveryScriptHasItsLettersAndEqualLines) {
    for (const Sample& sample : kSamples) {
        InLanguage in(sample.language);
        for (const TextStyle& style : {kBody, kTitle}) {
            const auto block = lay(sample.text, style);
            const auto& glyphs = static_cast<const TypesetText&>(*block).glyphs();
            // Glyph 0 is what a font gives for a letter it does not have.
            EXPECT_TRUE(std::ranges::none_of(glyphs, [](const PlacedGlyph& g) { return g.glyph == 0; })) << sample.text;
            EXPECT_GT(glyphs.size(), 4u) << sample.text;
            // Equal in all scripts: 26.4 for the body at size 20, 36.96 for the title at 28, so a
            // row does not jump when a name in another script comes in.
            EXPECT_FLOAT_EQ(block->size().y, 1.32f * style.size) << sample.text;
            EXPECT_EQ(block->rightToLeft(), sample.rightToLeft) << sample.text;
        }
    }
}

TEST(Texts, FillTheirOwnWidthAndEndInDotsBelowIt) {
    for (const Sample& sample : kSamples) {
        InLanguage in(sample.language);
        // The natural width in the body style is the measure for the narrow rooms below; the loop
        // measures each style anew, because a text must fit exactly the width it reported, without
        // rounding turning it into dots.
        const float own = lay(sample.text)->size().x;
        for (const TextStyle& style : {kBody, kTitle, kLabel})
            EXPECT_FALSE(lay(sample.text, style, lay(sample.text, style)->size().x)->shortened()) << sample.text;
        const auto cut = lay(sample.text, kBody, own * 0.6f);
        EXPECT_TRUE(cut->shortened()) << sample.text;
        // One pixel is left for rounding.
        EXPECT_LE(cut->size().x, own * 0.6f + 1) << sample.text;
        const auto wrapped = lay(sample.text, kBody, own * 0.6f, Overflow::Wrap);
        EXPECT_GE(wrapped->lines(), 2) << sample.text;
        EXPECT_FALSE(wrapped->shortened());
    }
}

TEST(Texts, BreakWhereTheirScriptDoes) {
    struct Case {
        const char *language, *text;
        bool breaksWord;   // in a room for three signs
    };
    constexpr Case kCases[] = {
        {"ko", "골대 앞에 공이 왔다", false}, {"ko", "골대앞에서", true},      {"zh", "雄鹰南方队获胜", false},
        {"ja", "ガルーダ南部の勝利", false},  {"th", "ทีมของเราชนะแล้ว", false}, {"en", "We win it", false},
        {"de", "Unentschieden", true},        {"en", "We win\nit all", false},
    };
    for (const Case& one : kCases) {
        InLanguage in(one.language);
        // 3.1 times the size is 62, room for three square signs and a little rounding. Korean
        // words of two signs fit and break at spaces, while five signs without a space can only be
        // broken inside the word.
        const auto block = lay(one.text, kBody, 3.1f * kBody.size, Overflow::Wrap);
        EXPECT_GT(block->lines(), 1) << one.text;
        EXPECT_EQ(static_cast<const TypesetText&>(*block).breaksWord(), one.breaksWord) << one.text;
    }
}

TEST(Texts, HaveAllTheirLinesUnlessTheirStyleWantsFewer) {
    // Room for 20 signs is plenty, so the three lines come from the line breaks alone; the second
    // text would fill more lines in its narrow room and is held to two by its style.
    TextStyle two = kBody;
    two.lines = 2;
    EXPECT_EQ(lay("one\ntwo\nthree", kBody, 20 * kBody.size, Overflow::Wrap)->lines(), 3);
    EXPECT_EQ(lay("one two three four", two, 3 * kBody.size, Overflow::Wrap)->lines(), 2);
}

TEST(Texts, AnArabicNameLeavesARowItsDirectionAndAnAddressStaysWhole) {
    EXPECT_TRUE(lay("سلمى | 5 Oca")->rightToLeft());
    // The two invisible signs isolate the name, so that it does not count when the direction is
    // found; the first strong letter is then the O of Oca.
    EXPECT_FALSE(lay("\u2068سلمى\u2069 | 5 Oca")->rightToLeft());
    const std::string address = "https://quarrix.example";
    // The room fits the address and 5 pixels more, but not the words before it. Byte 9 is where
    // the address starts, after the nine bytes of the greeting.
    const auto block = lay("Play it! " + address, kBody, lay(address)->size().x + 5, Overflow::Wrap);
    EXPECT_GT(block->selection(9, 10).at(0).y, 0);   // its first letter is below, with all others
}

TEST(Texts, JapaneseLinesBreakBetweenPhrases) {
    InLanguage japanese("ja");
    const std::string words = "結果は消えるけど、トロフィーは残るよ。", trophy = "トロフィー";
    // Each of the five signs has 3 bytes, so the last one starts 12 bytes after the first. Equal
    // caret heights there mean that the word was not split.
    const size_t from = words.find(trophy), last = from + trophy.size() - std::string("ー").size();
    // Ten widths, from 160 to 340 pixels, move the break across the whole sentence.
    for (int signs = 8; signs < 18; ++signs) {
        const auto block = lay(words, kBody, float(signs) * kBody.size, Overflow::Wrap);
        const auto& set = static_cast<const TypesetText&>(*block);
        EXPECT_EQ(set.caret(from).y, set.caret(last).y) << signs;
        EXPECT_LE(block->size().x, float(signs) * kBody.size + 1);
    }
}

TEST(Texts, StandAtTheReadingSide) {
    constexpr float kRoom = 400;
    EXPECT_LT(leftmost(*lay("Liga", kBody, kRoom)), 2);
    EXPECT_GT(leftmost(*lay("Liga", kBody, kRoom, Overflow::Cut, Side::End)), 300);
    InLanguage arabic("ar");
    // The language decides the side here, not the script: a Latin name in an Arabic screen stands
    // at the right too.
    EXPECT_GT(leftmost(*lay("Liga", kBody, kRoom)), 300);
    EXPECT_GT(leftmost(*lay("دوري", kBody, kRoom)), 300);
    EXPECT_LT(leftmost(*lay("دوري", kBody, kRoom, Overflow::Cut, Side::End)), 2);
}

TEST(Texts, ScoresKeepTheirOrderInArabic) {
    // Compares glyph numbers from left to right, so both a turned round score and other digits
    // would show.
    const auto order = [](const char* language) {
        InLanguage in(language);
        std::vector<uint32_t> glyphs;
        for (const auto& glyph : static_cast<const TypesetText&>(*lay("2–0 +6")).glyphs())
            glyphs.push_back(glyph.glyph);
        return glyphs;
    };
    EXPECT_EQ(order("ar"), order("en"));
}

TEST(Texts, CapitalsFollowTheLanguage) {
    const auto width = [](const char* language, const char* text) {
        InLanguage in(language);
        return lay(text, {.size = 40, .capitals = true})->size().x;
    };
    // In Turkish the small i becomes a capital with a dot, in English one without.
    EXPECT_FLOAT_EQ(width("tr", "iii"), width("en", "İİİ"));
    EXPECT_FLOAT_EQ(width("en", "iii"), width("en", "III"));
}

TEST(Texts, MarksSetNamesBold) {
    TextStyle marked = kBody, bold = kBody;
    marked.marks = true;
    bold.weight = 700;
    EXPECT_FLOAT_EQ(lay("<b>Dewi</b>", marked)->size().x, lay("Dewi", bold)->size().x);
    // The right side is laid out without marks, so the signs of the tag count as letters there.
    EXPECT_FLOAT_EQ(lay("a <b>b", marked)->size().x, lay("a <b>b")->size().x);   // never closed: part of the text
}

TEST(Texts, DamagedOnesAreShownAllTheSame) {
    // The last byte begins a letter of two bytes that never ends. Something must stand in its
    // place, so the text grows wider.
    EXPECT_GT(lay("Gar\xC3")->size().x, lay("Gar")->size().x);
    EXPECT_EQ(lay("")->lines(), 1);
}

TEST(Carets, StepOverWhatPeopleSeeAsOneLetter) {
    const std::string hindi = "किताब";   // the first letter carries a vowel sign
    const auto block = lay(hindi);
    // The letter and its vowel sign are two characters of 3 bytes each; one step crosses all 6.
    EXPECT_EQ(block->step(0, 1), std::string("कि").size());
    // Steps beyond either end stop there.
    EXPECT_EQ(block->step(0, 9), hindi.size());
    EXPECT_EQ(block->step(hindi.size(), -9), 0u);
    // The letter before b takes bytes 1 and 2, so going back from 3 must not land on 2.
    EXPECT_EQ(lay("añb")->step(3, -1), 1u);
}

TEST(Carets, StandWhereThePointerPutsThem) {
    for (const Sample& sample : kSamples) {
        InLanguage in(sample.language);
        const auto block = lay(sample.text, kBody, 500, Overflow::Cut, Side::Centre);
        const std::string_view text = sample.text;
        for (size_t place = 0; place < text.size(); place = block->step(place, 1)) {
            const Rect caret = block->caret(place);
            // Compares where the carets stand and not the places, as two places in a text can
            // share one spot.
            EXPECT_FLOAT_EQ(block->caret(block->placeAt(caret.centre())).x, caret.x) << text << " at " << place;
        }
    }
}

TEST(Carets, ArrowsTakeThemFromOneEndOfAMixedTextToTheOther) {
    const std::pair<const char*, std::string> cases[] = {
        {"ar", "مرحبا يا لاعب"}, {"ar", "مرحبا Rudi كم 25 هدف"}, {"ar", "هدف 25"},
        {"ar", "Rudi مرحبا"},    {"id", "مرحبا Rudi"},           {"id", "Rudi مرحبا ya"}};
    for (const auto& [language, words] : cases) {
        InLanguage in(language);
        const auto block = lay(words, kBody, 500, Overflow::Free);
        // The way that leads onwards: to the left in a text that runs from right to left.
        const int on = block->rightToLeft() ? -1 : 1;
        size_t place = 0, letters = 0;
        const auto goTo = [&](int way) {
            // beside() returns the same place at the end, which ends the loop. In mixed texts the
            // place may jump back and forth, but the caret must move on visibly with each step.
            for (size_t next; (next = block->beside(place, way)) != place; place = next, ++letters)
                ASSERT_GT((block->caret(next).x - block->caret(place).x) * float(way), 0) << words << " at " << place;
        };
        goTo(on);
        EXPECT_EQ(place, words.size()) << words;
        // One step for each character: none skipped, none visited twice.
        EXPECT_EQ(letters, size_t(utf8::characters(words))) << words;
        EXPECT_NEAR(std::fabs(block->caret(place).x - block->caret(0).x), block->size().x, 0.1f) << words;
        goTo(-on);
        EXPECT_EQ(place, 0u) << words;
    }
}

TEST(Carets, SelectionsAcrossDirectionsAreSeveralBoxes) {
    const std::string text = "ABC مباراة DEF";
    const auto block = lay(text);
    // The boxes must cover the whole line, without gaps or overlaps, though their order may differ
    // from that of the text.
    const auto whole = block->selection(0, text.size());
    float width = 0;
    for (const Rect& box : whole) width += box.w;
    EXPECT_NEAR(width, block->size().x, 0.1f);
    // Bytes 0 to 3 are the Latin letters and the space, 4 to 7 two Arabic letters.
    EXPECT_EQ(block->selection(0, 8).size(), 2u);   // the first Arabic letters stand at the far end of their word
    EXPECT_TRUE(block->selection(3, 3).empty());
}

// ---- what is drawn

namespace {
class Drawing : public testing::Test {
protected:
    static constexpr int kWidth = 320, kHeight = 200;
    void SetUp() override { ASSERT_EQ(Renderer::open({.width = kWidth, .height = kHeight, .hidden = true}), ""); }
    void TearDown() override {
        Renderer::close();
        std::filesystem::remove(file_);
    }
    /// The window after `work` has painted it, some pictures in a row.
    Bitmap shown(const std::function<void(Painter&)>& work, int pictures = 2) {
        // What the workers finish after one picture can show in the next at the earliest, hence at
        // least two by default.
        for (int i = 0; i < pictures; ++i) {
            painter().begin();
            work(painter());
            painter().end();
            Renderer::draw(1);
            finishWorkers();
        }
        EXPECT_TRUE(Renderer::shot(file_));
        return readImage(file_);
    }
    // Drops the alpha in the top byte, so the colour can be compared with the constants below.
    static uint32_t at(const Bitmap& image, int x, int y) {
        return image.pixels.at(size_t(y * image.width + x)) & 0xFFFFFF;
    }

    std::string file_ = testing::TempDir() + text("drawing-", getpid(), ".png");
};
// kNight is what the window shows where nothing was painted.
constexpr uint32_t kRed = 0xFF0000, kGreen = 0x00FF00, kBlue = 0x0000FF, kNight = 0x140A12;
constexpr Colour red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
}   // namespace

TEST_F(Drawing, BoxesAreCutByClipsAndScaledByGroups) {
    const Bitmap image = shown([](Painter& p) {
        // Edges are half open: the box covers 10 to 109. With corners = 1 the top left is rounded
        // and the top right stays square.
        p.box({10, 10, 100, 100}, {.fill = red, .radius = 20, .corners = 1});
        // Both clips hold at once, so the green shows where they overlap: x from 150 to 199 and y
        // from 10 to 59. The pixels below lie just inside and outside these edges.
        p.pushClip({150, 10, 50, 200});
        p.pushClip({100, 10, 200, 50});
        p.box({120, 0, 180, 180}, {.fill = green});
        p.popClip();
        p.popClip();
        // Halved around (260, 60), the box from 220 to 300 becomes 240 to 280, and its rows 40 to
        // 80; the shift then moves these to 80 to 120.
        p.pushScale({260, 60}, 0.5f, {0, 40}, 1);
        p.box({220, 20, 80, 80}, {.fill = blue});
        p.popScale();
    });
    EXPECT_EQ(at(image, 11, 11), kNight);   // rounded
    EXPECT_EQ(at(image, 109, 10), kRed);    // not rounded
    EXPECT_EQ(at(image, 110, 50), kNight);
    EXPECT_EQ(at(image, 150, 10), kGreen);
    EXPECT_EQ(at(image, 149, 30), kNight);
    EXPECT_EQ(at(image, 199, 59), kGreen);
    EXPECT_EQ(at(image, 200, 30), kNight);
    EXPECT_EQ(at(image, 170, 60), kNight);
    EXPECT_EQ(at(image, 241, 81), kBlue);
    EXPECT_EQ(at(image, 238, 100), kNight);
    EXPECT_EQ(at(image, 278, 118), kBlue);
}

TEST_F(Drawing, RingsAndShadowsLeaveTheirMiddleOpen) {
    const Bitmap image = shown([](Painter& p) {
        // The ring lies inside the box and is 4 thick: x = 11 is green, x = 15 is open again, and
        // so is row 84, as the lower edge starts at 86.
        p.box({10, 10, 100, 80}, {.fill = green, .radius = 10, .ring = 4});
        // The covered part, from 160 to 239 and 20 to 79, is left out, so a shadow does not darken
        // what is see-through above it.
        p.box({150, 10, 100, 80}, {.fill = blue, .covered = {160, 20, 80, 60}});
    });
    for (const auto& [x, y] : {std::pair{11, 50}, {108, 50}, {60, 11}, {60, 88}})
        EXPECT_EQ(at(image, x, y), kGreen) << x;
    for (const auto& [x, y] : {std::pair{60, 50}, {15, 50}, {60, 84}, {10, 10}})
        EXPECT_EQ(at(image, x, y), kNight) << x;
    for (const auto& [x, y] : {std::pair{159, 50}, {240, 50}, {200, 19}, {200, 80}})
        EXPECT_EQ(at(image, x, y), kBlue) << x;
    EXPECT_EQ(at(image, 200, 50), kNight);
}

TEST_F(Drawing, FilesShowOnceTheyAreReadAndFailHonestly) {
    const std::string photo = testing::TempDir() + text("photo-", getpid(), ".png"), broken = photo + ".jpg";
    Bitmap halves(60, 20);   // red on the left, blue on the right
    for (size_t i = 0; i < halves.pixels.size(); ++i) halves.pixels[i] = i % 60 < 30 ? 0xFFFF0000 : 0xFF0000FF;
    ASSERT_TRUE(writePng(halves, photo));
    std::ofstream(broken) << "no picture";

    const auto picture = painter().file(photo);
    EXPECT_EQ(painter().size(*picture), (Vec2{60, 20}));
    EXPECT_TRUE(painter().ready(*picture));
    EXPECT_TRUE(painter().failed(*painter().file(broken)));
    EXPECT_TRUE(painter().failed(*painter().file(photo + ".none")));
    // 60 by 20 is enlarged five times to fill the height, and the middle 100 of its 300 columns
    // are shown. The border between the colours falls on x = 50.
    const Bitmap image = shown([&](Painter& p) { p.picture({0, 0, 100, 100}, *picture); }, 3);
    EXPECT_EQ(at(image, 10, 50), kRed);   // fills the square, cut at left and right
    EXPECT_EQ(at(image, 90, 50), kBlue);
    // The background has some green and the photo none, so this proves that the picture reaches
    // the last row.
    EXPECT_EQ(at(image, 50, 99) & 0x00FF00, 0u);
    std::filesystem::remove(photo);
    std::filesystem::remove(broken);
}

TEST_F(Drawing, PaintedPicturesStandUpright) {
    // Red above and blue at the lower left, with the lower right left empty: a picture upside down
    // or mirrored would show at once.
    const auto picture = painter().painted(40, 40, [] {
        painter().box({0, 0, 40, 20}, {.fill = red});
        painter().box({0, 20, 20, 20}, {.fill = blue});
    });
    EXPECT_FALSE(painter().textureName(*picture).empty());
    const auto again = painter().texture(painter().textureName(*picture));
    const Bitmap image = shown([&](Painter& p) {
        p.picture({0, 0, 80, 80}, *picture);
        // The same texture fetched by its name; a radius of 20 on 40 pixels makes it a disc, so
        // its corner is open.
        p.picture({100, 0, 40, 40}, *again, {1, 1, 1, 1}, 20);
    });
    EXPECT_EQ(at(image, 70, 10), kRed);
    EXPECT_EQ(at(image, 10, 70), kBlue);
    EXPECT_EQ(at(image, 70, 70), kNight);   // nothing was painted there
    EXPECT_EQ(at(image, 130, 10), kRed);
    EXPECT_EQ(at(image, 101, 1), kNight);
}

TEST_F(Drawing, APaintedPictureNeverShowsAStretchedCopy) {
    const auto crest = painter().art("crest-0");
    // Shows the crest small first, so that a copy of 24 pixels exists which the large painting
    // below could wrongly stretch.
    shown([&](Painter& p) { p.picture({0, 0, 24, 24}, *crest); });
    const auto paint = [&] {
        const auto picture = painter().painted(180, 180, [&] { painter().picture({0, 0, 180, 180}, *crest); });
        return capture::texture(painter().textureName(*picture));
    };
    const Bitmap first = paint(), again = paint();
    ASSERT_TRUE(first);
    // If the first painting had used the small copy and the second a sharp one, their pixels would
    // differ.
    EXPECT_EQ(first.pixels, again.pixels);
}

TEST_F(Drawing, PixelsBecomeAPicture) {
    // Four bytes a pixel, red first and alpha last. The second pixel is blue but fully
    // transparent, so the background stays.
    const auto picture = painter().pixels(2, 1, {255, 0, 0, 255, 0, 0, 255, 0});
    const Bitmap image = shown([&](Painter& p) { p.picture({0, 0, 80, 40}, *picture); });
    EXPECT_EQ(at(image, 5, 20), kRed);
    EXPECT_EQ(at(image, 75, 20), kNight);
    // 2 by 2 pixels need 16 bytes; one is refused instead of read beyond its end.
    EXPECT_THROW(painter().pixels(2, 2, {1}), Fault);
}

TEST_F(Drawing, AFullAtlasStartsAnewWithoutLosingAnything) {
    const auto crest = painter().art("crest-0");
    int round = 0;
    const auto wall = [&](Painter& p) {   // far more than one atlas holds, in other sizes every third picture
        // 200 for three pictures, then 20 more every third one, up to 280 from the thirteenth on.
        // With i % 20 added, each picture asks for 20 different widths.
        const int size = 200 + std::min(round++ / 3, 4) * 20;
        for (int i = 0; i < 60; ++i) p.picture({10, 0, float(size + i % 20), 300}, *crest);
        // Hides the crests used to fill the atlas, so the pixels judge the last one alone: blue
        // shows at its empty corner, the crest in its middle.
        p.box({0, 0, 320, 200}, {.fill = blue});
        p.picture({0, 0, 100, 100}, *crest);
    };
    // Twenty pictures leave eight at the final size, time enough for the crest to be there again
    // after the atlas was emptied.
    const Bitmap image = shown(wall, 20);
    EXPECT_EQ(at(image, 1, 1), kBlue);
    EXPECT_NE(at(image, 50, 50), kBlue);
}
