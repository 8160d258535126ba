/*
 * Pins down the helper functions of Utiliti and the utf8 functions for names: reading numbers,
 * splitting and joining records, building keys, dates, regions, texts for display, lists and
 * values of the backend. The tests are direct calls with expected results, often in tables that
 * print the input of a failing row. Only the time tests prepare shared state, namely the clock and
 * a GlobalClass that holds the country, and they clear it afterwards. Several results are keys or
 * record formats, so changing one also changes what can be found under it or read back.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "backend/server/value.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/texts.hpp"

using Ints = Utiliti::Ints;
using Texts = Utiliti::Texts;

// Blanks around a number, even non-breaking ones, and one sign are accepted; anything else gives
// the fallback. No row spells a 9, so a 9 can only be the fallback. 2147483648 is one more than an
// int holds, while -2147483648 just fits.
TEST(Helpers, NumbersAreReadWholeOrNotAtAll) {
    struct Case {
        const char* text;
        int number;
    };
    for (const auto& [text, number] : std::vector<Case>{
             {" 42 ", 42},
             {"\u00A0-7\u2003", -7},
             {"+3", 3},
             {"", 9},
             {"4.2", 9},
             {"1,000", 9},
             {"0x1A", 9},
             {"+-3", 9},
             {"- 3", 9},
             {"2147483648", 9},
             {"-2147483648", INT32_MIN}})
        EXPECT_EQ(Utiliti::parseInt(text, 9), number) << text;
    EXPECT_EQ(Utiliti::parseInt(std::nullopt, 9), 9);
    EXPECT_EQ(Utiliti::parseLong("1709622429123"), 1709622429123);

    struct Float {
        const char* text;
        float number;
    };
    // Commas before the point are dropped as grouping, so 1,5 is 15 and not one and a half. A
    // comma after the point spoils the number. What is not finite, or too large for a float like
    // 1e39, becomes 0.
    for (const auto& [text, number] : std::vector<Float>{
             {"1,5", 15},
             {" -1.5e3 ", -1500},
             {"1,234.5", 1234.5f},
             {"word", 0},
             {"nan", 0},
             {"infinity", 0},
             {"1e39", 0},
             {"1.5,5", 0},
             {"", 0}})
        EXPECT_EQ(Utiliti::parseFloat(text), number) << text;
}

TEST(Helpers, RecordsSplitAndJoinWithoutLoss) {
    EXPECT_EQ(Utiliti::split("a--b", "-"), (Texts{"a", "", "b"}));
    EXPECT_EQ(Utiliti::split("a==>b==>", "==>"), (Texts{"a", "b", ""}));
    // An empty text still has one empty piece, yet as a list of numbers it gives no value at all.
    EXPECT_EQ(Utiliti::split("", "-"), Texts{""});
    // Unreadable pieces become 0 here so that the others keep their positions. The conversion of a
    // ready list instead leaves out unreadable entries and -9999, so its positions shift.
    EXPECT_EQ(Utiliti::splitToIntArr("5,,x,7", ","), (Ints{5, 0, 0, 7}));
    EXPECT_EQ(Utiliti::splitToIntArr("", ","), std::nullopt);
    EXPECT_EQ(Utiliti::arrayOfStringToArrayOfInt({"1", "x", "-9999", " 2"}), (Ints{1, 2}));
    // Without a separator given, each number is followed by a dash, the last one too. A separator
    // that is given stands only between the entries.
    EXPECT_EQ(Utiliti::listToString(Ints{3, 5}), "3-5-");
    EXPECT_EQ(Utiliti::listToString(Ints{3, 5}, ","), "3,5");
    EXPECT_EQ(Utiliti::listToString(Texts{"", "", ""}, ","), ",,");
    EXPECT_EQ(Utiliti::vectorToString({"a", "b"}, ";"), "a;b;");
    EXPECT_EQ(Utiliti::arrayToString({4, 9}), "[0][4]::[1][9]::");
    // Matches do not overlap: the first two letters become b and the third stays.
    EXPECT_EQ(Utiliti::replace("aaa", "aa", "b"), "ba");
    EXPECT_TRUE(Utiliti::isEmpty(" \u3000\t"));
    EXPECT_FALSE(Utiliti::isEmpty(" a "));
    // Counts UTF-16 units, not characters or bytes: three characters take one unit each and the
    // emoji takes two.
    EXPECT_EQ(Utiliti::length("aش日😀"), 5u);
}

TEST(Helpers, OfANameCountsWhatAReaderSees) {
    // Invisible characters go, except where a script or an emoji needs them: joiners vanish
    // between Latin letters but stay inside the Persian word, the Hindi cluster and the family.
    // Odd blanks become plain spaces. Of five marks stacked on one letter three remain.
    const struct {
        const char *typed, *seen;
        size_t letters;
    } names[] = {
        {"bu\u200Bdi\u2060\uFE0F", "budi", 4},
        {"b\u200Du\u200Cdi\u202E", "budi", 4},
        {"Real\u00A0Solo\t", "Real Solo ", 10},
        {"\u3164\u115F\u2800\u00AD", "", 0},
        {"می\u200Cروم\u200C", "می\u200Cروم", 5},
        {"क्\u200Dष", "क्\u200Dष", 1},
        {"👨\u200D👩\u200D👧❤\uFE0F", "👨\u200D👩\u200D👧❤\uFE0F", 2},
        {"🏴\U000E0067\U000E0062\U000E0065\U000E006E\U000E0067\U000E007F",
         "🏴\U000E0067\U000E0062\U000E0065\U000E006E\U000E0067\U000E007F", 1},
        {"a\u0301\u0302\u0303\u0304\u0305", "a\u0301\u0302\u0303", 1},
    };
    for (const auto& [typed, seen, letters] : names) {
        EXPECT_EQ(utf8::visible(typed), seen) << typed;
        EXPECT_EQ(utf8::letters(seen), letters) << typed;
        // A name without a visible letter must count as empty, even if it is many bytes long.
        EXPECT_EQ(Utiliti::isEmpty(typed), !letters) << typed;
    }
}

TEST(Helpers, MapsOfStarsKeepTheirOrder) {
    const Utiliti::IntMap stars{{7, 3}, {2, 2}};
    EXPECT_EQ(Utiliti::mapToStringDelimited(stars, "-"), "7xXx3-2xXx2-");
    EXPECT_EQ(Utiliti::stringToMapDelimited("7xXx3-2xXx2-", "-"), stars);
    // The first record has three parts and is skipped. The second has two, both unreadable, and
    // therefore becomes 0 with 0.
    EXPECT_EQ(Utiliti::stringToMapDelimited("1xXx3xXx4-axXxb-", "-"), (Utiliti::IntMap{{0, 0}}));
    // A key that comes twice is an error; neither value silently wins.
    EXPECT_THROW(Utiliti::stringToMapDelimited("1xXx3-1xXx4-", "-"), Fault);
}

TEST(Helpers, KeysNameGamesDuelsMailsAndFiles) {
    // The results agree with reading the second character: 2 in 1208, none in 7, which gives -1,
    // and an unreadable x, which gives 0.
    EXPECT_EQ(Utiliti::GetGameTipe(1208), 2);
    EXPECT_EQ(Utiliti::GetGameTipe(7), -1);
    EXPECT_EQ(Utiliti::GetGameTipe("1x"), 0);
    EXPECT_EQ(Utiliti::GetGameTipe(std::nullopt), -1);
    EXPECT_EQ(Utiliti::GetDuelKey(12, 5), "5_12");
    // Dots turn into underscores and the @ into _at_. Other special characters are written as a
    // percent sign and their hex code, so a tab, code 9, becomes %09.
    EXPECT_EQ(Utiliti::CleanEmail("a.b@c.id"), "a_b_at_c_id");
    EXPECT_EQ(Utiliti::CleanEmail("a/b#$[]@c"), "a%2Fb%23%24%5B%5D_at_c");   // no way into another place
    EXPECT_EQ(Utiliti::CleanEmail("a@b\t"), "a_at_b%09");
    EXPECT_EQ(Utiliti::CleanNamaFile("my logo.final!"), "my_logo_final");
    // The four dots become four underscores and the blank a fifth, while slashes and the plus are
    // dropped. Letters of other scripts stay.
    EXPECT_EQ(Utiliti::CleanNamaFile("../../شعار 日本/+"), "____شعار_日本");
}

namespace {
struct Time : testing::Test {
    void SetUp() override {
        // The tests set the country on GlobalClass::instance, so one must exist.
        world.create("store").add<GlobalClass>();
        Clock::startAt(1709622429123, 7 * 60);   // 5 March 2024, 07:07:09 in UTC, in Jakarta
    }
    void TearDown() override {
        world.clear();
        Clock::startAt(0, 0);
    }
};
}   // namespace

TEST_F(Time, TwoClocksStandSideBySide) {
    EXPECT_EQ(Utiliti::GetTimeMillis(), 1709622429123);
    // Local time in whole seconds: seven hours, 25200000 ms, are added and the 123 ms are cut off.
    EXPECT_EQ(Utiliti::getTime(), 1709647629000);
    EXPECT_EQ(Utiliti::getTanggal(), "05/03/2024 14:07:09");
    EXPECT_EQ(Utiliti::getTanggalJam(), "05/03/2024-14");
    EXPECT_EQ(Utiliti::getTanggalNoJam(), "05-03-2024");
    EXPECT_EQ(Utiliti::getTanggalIndoDanWaktu(), "5 Maret 2024 14:07:09");
    EXPECT_EQ(Utiliti::getTanggalDanWaktuGlobal(1709622429123), "5 Mar 2024 07:07:09");
    EXPECT_EQ(Utiliti::getTanggalDanWaktuGlobal(4102444800000), "1 Jan 2100 00:00:00");
    GlobalClass::instance->setCountry("ID");
    // For ID the day comes first and the seconds are left out; for DE the month comes first and
    // the seconds are shown.
    EXPECT_EQ(Utiliti::GetWaktuFromMilis(1709622429123), "05/03/2024 14:07");
    GlobalClass::instance->setCountry("DE");
    EXPECT_EQ(Utiliti::GetWaktuFromMilis(1709622429123), "03/05/2024 14:07:09");
}

TEST_F(Time, PeriodKeysHaveNoZerosAndWeeksBeginWithTheMonth) {
    EXPECT_EQ(Utiliti::getTanggal_DailyStatistik(), "2024_3_5");
    EXPECT_EQ(Utiliti::getTanggal_MonthlyStatistik(), "2024_3");
    EXPECT_EQ(Utiliti::getTanggal_YearlyStatistik(), "2024");
    for (const auto& [day, week] : std::map<int, int>{{1, 1}, {7, 1}, {8, 2}, {28, 4}, {29, 5}, {31, 5}}) {
        // Counts from midnight of 1 March 2024. The factor is long long because 30 days are
        // 2592000000 ms, more than an int holds. A week is (day - 1) / 7 + 1, so the 7th is still
        // in week 1 and the 8th in week 2.
        Clock::startAt(1709251200000 + (day - 1) * 86400000LL, 0);
        EXPECT_EQ(Utiliti::getTanggal_WeeklyStatistik(), text("2024_3_", week)) << day;
    }
}

TEST(Helpers, RegionsOverlapAndAreExact) {
    // Regions are not exclusive, so code that asks for several must settle which one it asks
    // first.
    for (const char* both : {"EG", "MA"}) EXPECT_TRUE(Utiliti::isInAfrica(both) && Utiliti::isInAsiaTengah(both));
    EXPECT_TRUE(Utiliti::isInEropa("WA"));
    EXPECT_FALSE(Utiliti::isInEropa("gb") || Utiliti::isInEropa("") || Utiliti::isInEropa(std::nullopt));
    EXPECT_TRUE(Utiliti::isInAFF(123) && Utiliti::isInAsiaTimur(123) && Utiliti::isInQuelvaTeam(123));
    EXPECT_EQ(Utiliti::getInEropa().size(), 28u);
    EXPECT_EQ(Utiliti::_MARTINIK, "MQ");
}

TEST(Helpers, TextsForDisplay) {
    EXPECT_EQ(Utiliti::toTitleCase("JAKARTA"), "Jakarta");
    EXPECT_EQ(Utiliti::toTitleCase("A"), "a");
    // This one raises only the first letter and leaves the rest as it is, whereas toTitleCase also
    // lowers what follows.
    EXPECT_EQ(Utiliti::ToTitleCase("éIi"), "ÉIi");
    EXPECT_EQ(Utiliti::toTitleCaseArr(" persija  jakarta"), "Persija  Jakarta");
    EXPECT_EQ(Utiliti::ToLowerCase("İSTANBUL I"), Utiliti::ToLowerCase("İSTANBUL") + " i");
    EXPECT_EQ(Utiliti::GetLast("Player_7", 1), "7");
    EXPECT_EQ(Utiliti::GetLast("Player_7", 20), "Player_7");
    // Counts characters, not bytes, so no character is cut in two.
    EXPECT_EQ(Utiliti::GetLast("a日本", 2), "日本");
    // INT32_MIN has no positive counterpart in an int, so a version that negates first would
    // overflow on the last row.
    for (const auto& [number, text] : std::map<int, std::string>{
             {0, "0"}, {999, "999"}, {-1234, "-1,234"}, {1234567, "1,234,567"}, {INT32_MIN, "-2,147,483,648"}})
        EXPECT_EQ(Utiliti::ToThousandDelimited(number), text);
    // The prefix, the case and the two digits for alpha are optional on the way in. The way back
    // always gives six capital digits, so alpha is lost.
    for (const char* green : {"40B900", "#40B900", "0x40B900", "40b900", "40B900FF"})
        EXPECT_EQ(Utiliti::colorToHex(Utiliti::hexToColor(green)), "40B900") << green;
    EXPECT_EQ(Utiliti::hexToColor("40B90000").a, 0);
    for (const char* bad : {"", "40B9", "40B9-1", "green!"}) EXPECT_THROW(Utiliti::hexToColor(bad), Fault) << bad;
}

TEST(Helpers, Lists) {
    EXPECT_EQ(Utiliti::IsNotIn(Ints{1, 2, 2, 3}, Ints{2}), (Ints{1, 3}));
    EXPECT_EQ(Utiliti::FindMin_NoZero({0, -3, 7, 4}), 4);
    // 99999 and -99999 are the answers when no entry qualifies; callers must not take them for
    // entries.
    EXPECT_EQ(Utiliti::FindMin_NoZero({0, 0}), 99999);
    EXPECT_EQ(Utiliti::FindMax({}), -99999);
    EXPECT_EQ(Utiliti::listToMap({3, 5, 3}), (Utiliti::IntMap{{3, 3}, {5, 5}}));
    EXPECT_EQ(Utiliti::arrayToListOfString({"a ", " ", ""}), Texts{"a "});
    Ints active{1};
    // Merging a list into itself is allowed, so the code must not walk the source while the same
    // vector grows. The result is the first list itself, not a copy.
    EXPECT_EQ(&Utiliti::mergeList(active, active), &active);
    EXPECT_EQ(active, (Ints{1, 1}));
    // The order is random, so only the contents can be compared.
    Ints shuffled = Utiliti::randomizeArrayInt({1, 2, 3, 4, 5});
    std::ranges::sort(shuffled);
    EXPECT_EQ(shuffled, (Ints{1, 2, 3, 4, 5}));
    EXPECT_EQ(Utiliti::Increment(3, 4), 0);
    // From -1 the start is not fixed; only the range from 0 to 3 is promised.
    const int first = Utiliti::Increment(-1, 4);
    EXPECT_TRUE(first >= 0 && first < 4);
}

TEST(Helpers, RecordsOfTheBackendAreReadWithDefaults) {
    const Value record(Value::Map{{"whole", 3.0}, {"part", 2.5}, {"on", true}, {"text", " 7 "}, {"none", Value()}});
    EXPECT_EQ(Utiliti::ParseMapAsInt(record, "whole"), 3);
    // 2.5 is not cut down to 2, and true is not taken for 1: both give the fallback. A text that
    // holds a whole number is read.
    EXPECT_EQ(Utiliti::ParseMapAsInt(record, "part", 9), 9);
    EXPECT_EQ(Utiliti::ParseMapAsInt(record, "on", 9), 9);
    EXPECT_EQ(Utiliti::ParseMapAsLong(record, "text"), 7);
    EXPECT_EQ(Utiliti::ParseMapAsInt(record, "missing", 9), 9);
    EXPECT_EQ(Utiliti::ParseMapAsString(record, "part"), "2.5");
    // A missing column gives an empty text, but a column that is there and holds null gives no
    // value. A boolean is an error.
    EXPECT_EQ(Utiliti::cleanFirebaseKolom(record, "missing"), "");
    EXPECT_EQ(Utiliti::cleanFirebaseKolom(record, "none"), std::nullopt);
    EXPECT_THROW((void)Utiliti::cleanFirebaseKolom(record, "on"), Fault);
}
