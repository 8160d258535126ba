// The gate that keeps the commentator from talking over himself, and his subtitles.
#include "app/commentary_phrases.hpp"
#include "commentary/ClassKomentar.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"

namespace {
constexpr const char* TAG = "Komentar";
// The least time since the list before.
constexpr float kBetweenLines_s = 1.5f, kBeforeSameLine_s = 2.5f, kBeforeSameUrgentLine_s = 0.6f,
                kAroundAdvice_s = 7.3f;
constexpr int kBetweenAdvice_min = 8;

/// What makes words of keys, in this order.
constexpr std::pair<std::string_view, std::string_view> kKeysToWords[] = {
    {".mdd", ""}, {";", " "},  {"_", " "}, {"pemain", ""},  {"0", ""},    {"1", ""},  {"2", ""},
    {"verb", ""}, {"ver", ""}, {"Hi", ""}, {"nasihat", ""}, {"null", ""}, {"  ", " "}};

/// In seconds.
float GetLength(const ClassKomentar::Phrases& list) {
    float length_s = 0;
    for (const std::string& key : list) {
        // A key without a clip adds no time, so the sum covers just the clips that were found. An
        // empty key is passed over without a log entry.
        if (const SoundPtr clip = CommentaryPhrase(key)) length_s += length(*clip);
        else if (!key.empty()) MyLogger::Log(text("LAPPPOORRR ada yang kosong ", key));
    }
    return length_s;
}

std::string listToString(const ClassKomentar::Phrases& list) {
    std::string keys;
    // The semicolon after each key becomes a blank in filterInfo and so keeps the words of two
    // keys apart.
    for (const std::string& key : list)
        if (key != "null") keys += key + ";";
    return keys;
}

std::string filterInfo(std::string keys) {
    // The order of the table counts: "verb" goes before "ver", or a "b" would be left over. From
    // "ver_berikan_kepada;" the steps make " berikan kepada ", which is then put in title case and
    // trimmed.
    for (const auto& [sign, words] : kKeysToWords) keys = Utiliti::replace(keys, sign, words);
    return std::string(Utiliti::trimmed(Utiliti::replace(Utiliti::toTitleCaseArr(keys), "null", "")));
}
}   // namespace

ClassKomentar::Phrases ClassKomentar::PushKomentarTarselSound(Urgency urgency, Phrases list, Topic topic) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // The first request starts the clock and so sees 0 s elapsed: a normal line is turned down, as
    // 0 is under 1.5, while an urgent line of play with words in it passes.
    if (prevKomentarTarselTime == 0) prevKomentarTarselTime = Clock::now;
    const auto elapsed_s = float(Clock::now - prevKomentarTarselTime);
    // Normal play waits until the measured length has passed. Urgent lines and advice skip this
    // test and meet only the gaps of their Admit method.
    if (urgency == Urgency::Normal && topic == Topic::Play && elapsed_s < last_length) {
        MyLogger::Log("Terlalu Dekat. Ignored!");
        return {};
    }
    last_length = GetLength(list);
    if (!(urgency == Urgency::Urgent ? AdmitUrgent(list, topic, elapsed_s) : AdmitNormal(list, topic, elapsed_s)))
        return {};
    // Noted only after admission, so a refused request does not lengthen the wait for the next
    // one.
    prevIsNasihat = topic == Topic::Advice;
    prevKomentarTarselTime = Clock::now;
    ShowSubtitle(list);
    return list;
}

bool ClassKomentar::AdmitUrgent(const Phrases& list, Topic topic, float elapsed_s) {
    // A repeat after 0.5 s is refused and after 0.7 s admitted, while a different urgent line of
    // play may follow at once.
    if (isSameUrgent(list) && elapsed_s < kBeforeSameUrgentLine_s) return false;
    if (topic == Topic::Advice && elapsed_s < kAroundAdvice_s) return false;
    prevUrgentList = list;
    return true;
}

bool ClassKomentar::AdmitNormal(const Phrases& list, Topic topic, float elapsed_s) {
    if (prevIsNasihat) {
        if (elapsed_s < kAroundAdvice_s) return false;
    } else {
        // After 2 s a different list passes, but a repeat still waits for 2.5 s.
        if (elapsed_s < (isSameCommon(list) ? kBeforeSameLine_s : kBetweenLines_s)) return false;
        prevCommonList = list;
    }
    if (topic == Topic::Advice) {
        if (GetTimerMenit() - prevNasihatTime < kBetweenAdvice_min) return false;
        prevNasihatTime = GetTimerMenit();
    }
    // Refusing an empty list here keeps it from restarting the clock or wiping the subtitle.
    return !list.empty();
}

void ClassKomentar::ShowSubtitle(const Phrases& list) {
    setKomentarAndPriority(true, true);
    isFromSound = isDisplayKomentator = true;
    intDisplayKomentator = 20;
    strDisplayKomentator = filterInfo(listToString(list));
    Loggers::tracev(TAG, strDisplayKomentator);
}
