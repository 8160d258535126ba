/*
 * Holds the tables of the languages, all indexed by the same id, and turns keys into texts.
 * Translate leaves the lookup to BahasaManager_Script, whose dictionaries follow the language
 * spoken, while SetBahasa and GetBahasa touch nothing but the stored preference.
 */
#include "config/Bahasa.hpp"

#include "config/BahasaManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/preferences.hpp"

// The position is the id: 8 is "German" here, "lang_jerman.txt", "de" and "Deutsch" below. A new
// language needs an entry at the same place in each table; one left out would silently become an
// empty string.
const Bahasa::Names Bahasa::arrLangLabel{
    "Bahasa Indonesia", "English", "Spanish", "Portuguese", "Japan",   "Chinese", "Hindi",   "Russian",
    "German",           "French",  "Korean",  "Arabic",     "Turkish", "Jawa",    "Sunda",   "Betawi",
    "Madura",           "Minang",  "Thai",    "Filipino",   "Dutch",   "Bengali", "Italian", "Malay",
    "Vietnamese"};
const Bahasa::Names Bahasa::arrLangFile{
    "lang_indonesia.txt", "lang_english.txt", "lang_spanyol.txt", "lang_portugis.txt", "lang_jepang.txt",
    "lang_china.txt",     "lang_india.txt",   "lang_rusia.txt",   "lang_jerman.txt",   "lang_perancis.txt",
    "lang_korea.txt",     "lang_arabic.txt",  "lang_turki.txt",   "lang_jawa.txt",     "lang_sunda.txt",
    "lang_betawi.txt",    "lang_madura.txt",  "lang_minang.txt",  "lang_thai.txt",     "lang_filipina.txt",
    "lang_belanda.txt",   "lang_bengali.txt", "lang_italia.txt",  "lang_malaysia.txt", "lang_vietnam.txt"};
// Betawi, Madura and Minang share "id" with Indonesian, so a search by code finds 0, the first of
// them.
const Bahasa::Names Bahasa::codes{"id", "en", "es", "pt", "ja", "zh", "hi",  "ru", "de", "fr", "ko", "ar", "tr",
                                  "jv", "su", "id", "id", "id", "th", "fil", "nl", "bn", "it", "ms", "vi"};
const Bahasa::Names Bahasa::ownNames{
    "Bahasa Indonesia", "English",     "Español", "Português", "日本語",     "中文",      "हिन्दी",      "Русский",
    "Deutsch",          "Français",    "한국어",  "العربية",   "Türkçe",     "Basa Jawa", "Basa Sunda", "Bahase Betawi",
    "Bhâsa Madhurâ",    "Baso Minang", "ไทย",     "Filipino",  "Nederlands", "বাংলা",     "Italiano",   "Bahasa Melayu",
    "Tiếng Việt"};
const Bahasa::Names Bahasa::goalShouts{
    "Gol!", "Goal!", "¡Gol!", "Gol!", "ゴール！", "进球！", "गोल!",  "Гол!",  "Tor!", "But !", "골!",  "هدف!", "Gol!",
    "Gol!", "Gol!",  "Gol!",  "Gol!", "Gol!",     "ประตู!",  "Goal!", "Goal!", "গোল!", "Gol!",  "Gol!", "Vào!"};

// Needs a living BahasaManager_Script; the callback given to Ui tests for one before it calls
// this.
std::string Bahasa::Translate(std::string_view key) {
    const std::string name = key.starts_with("KEY_") ? Utiliti::replace(key, "KEY_", "") : std::string(key);
    const std::string found = BahasaManager_Script::instance->Translate(name);
    return Utiliti::Retranslate(Utiliti::replace(found, "\\n", "\n"));   // texts stand on one line in their files
}

void Bahasa::SetBahasa(int bahasa) { Preferences::set(BAHASA, bahasa); }
// The argument comes back when nothing is stored. LikelyLanguage passes -1 to tell that from 0,
// which is Indonesian.
int Bahasa::GetBahasa(int beforeTheFirst) { return Preferences::getInt(BAHASA, beforeTheFirst); }
std::string Bahasa::GetBahasaName(int bhs) {
    // 24 gives "Vietnamese"; -1 and 25 give "-".
    return bhs < 0 || bhs >= int(kLanguages) ? "-" : arrLangLabel[size_t(bhs)];
}
