/*
 * Finds a language file, splits it into keys and texts, and answers look-ups by key. Both loaders
 * go through FindFile and Parse, and each replaces its own map as a whole. Look-ups ask the chosen
 * language first, so a text missing there shows in English.
 */
#include "backend/files/StorageManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/BahasaManager_Script.hpp"
#include "core/Utiliti.hpp"

// A language file: one text a line, "KEY_YES ==> Ya". Lines without "==>", or with several, are remarks.

constexpr std::string_view kArrow = "==>";
constexpr size_t kShortestFile = 50;   // anything shorter holds no language

/// What came with the game goes before what was downloaded.
std::string BahasaManager_Script::FindFile(std::string_view name) {
    using Storage = StorageManager_Script;
    const auto isUsable = [](const auto& text) { return text && Utiliti::length(*text) >= kShortestFile; };
    if (const auto text = Storage::ReadTextFromStreamingAssets(name); isUsable(text)) return *text;
    for (const bool shipped : {true, false}) {
        if (const auto text = Storage::ReadTextFromWebRequest(shipped, name); isUsable(text)) return *text;
        if (const auto text = Storage::ReadTextFromWebRequest_v2(shipped, name); isUsable(text)) return *text;
    }
    // The last place is taken without the test of length, so callers can get a short or empty text
    // and decide themselves what to do with it.
    return Storage::ReadTextFromPersistentDatapath(name).value_or("");
}

BahasaManager_Script::Texts BahasaManager_Script::Parse(std::string_view file) {
    Texts texts;
    while (!file.empty()) {
        const auto line = file.substr(0, file.find('\n'));
        // The last line may end without a line break; then line.size() + 1 is more than what is
        // left, and removing that much would be undefined.
        file.remove_prefix(std::min(file.size(), line.size() + 1));
        // Without an arrow, key is npos and text wraps round to 2, so the test of key has to come
        // before the second search.
        const size_t key = line.find(kArrow), text = key + kArrow.size();
        if (key == line.npos || line.find(kArrow, text) != line.npos) continue;
        const auto name = Utiliti::replace(Utiliti::trimmed(line.substr(0, key)), "KEY_", "");
        // When a key stands in the file twice, the later line wins.
        texts.insert_or_assign(name, std::string(Utiliti::trimmed(line.substr(text))));
    }
    return texts;
}

void BahasaManager_Script::LoadDictionaryCustom(std::string_view file) {
    const std::string text = FindFile(file);
    if (Utiliti::length(text) > kShortestFile) mapCustom = Parse(text);
    else logLine("Error LoadDictionaryCustom ", file, " has no texts: those before stay");
}

void BahasaManager_Script::LoadDictionaryDefault(std::string_view file) {
    const std::string text = FindFile(file);
    if (text.empty()) logLine("Error LoadDictionaryDefault ", file, " has no texts");
    mapDefault = Parse(text);
}

// The pointer leads into one of the maps, so it must not be kept beyond the next loading of a
// dictionary.
const std::string* BahasaManager_Script::Find(std::string_view key) const {
    for (const Texts* texts : {&mapCustom, &mapDefault})
        if (const auto found = texts->find(key); found != texts->end()) return &found->second;
    return nullptr;
}

std::string BahasaManager_Script::Translate(std::string_view key) const {
    if (const std::string* found = Find(key)) return *found;
    logLine("Translation Gagal ", key);
    return Utiliti::ToLowerCase(Utiliti::replace(key, "_", " "));
}
