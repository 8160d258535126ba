// The phrases in the store. They are drawn from `looks`: what a man says never changes how a match goes.
#include "community/chat/ExpressoManager.hpp"

#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "match/engine/MatchBasics.hpp"

namespace phrase {
constexpr std::string_view DELIMITER_KOMPONEN = "_xxAxx_";
constexpr std::string_view TABLE_EXPRESSO_AKTIF = "TABLE_EXPRESSO_",
                           TABLE_UDAH_PERNAH_OPEN_EXPRESSO = "TABLE_UDAH_PERNAH_OPEN_EXPRESSO_A14_";
constexpr const char *EKSPRESI_DEFAULT_KIPER_YES = "Haha", *EKSPRESI_DEFAULT_KIPER_NO = "Astaga!";
constexpr size_t kShortestStored = 3;
}   // namespace phrase

void ExpressoManager::LogWrite(std::string_view message) {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogExpressoManager, "ExpressoManager", message);
}

// ---- keys -----------------------------------------------------------------------------------------------------------

std::string ExpressoManager::getTableName() const { return text("EXPRESSO_TABLE_A14_", Bahasa::GetBahasa(), "_"); }
// Language, gameId, tag and kind all go into the key, so changing one of them leads to another
// list. For language X, gameId 7, tag T and a success it ends in X_7_T_1.
std::string ExpressoManager::PhraseKey(std::string_view tag, int tipe) const {
    return text(getTableName(), gameId, "_", tag, "_", tipe);
}
std::string ExpressoManager::KeeperKey(std::string_view tag, int tipe) const {
    return text(getTableName(), gameId, "__KIPER_", tag, "_", tipe);
}
// The language is not in this key, so the switch holds for a competition in whichever language it
// is played.
std::string ExpressoManager::SwitchKey() const { return text(phrase::TABLE_EXPRESSO_AKTIF, gameId); }
std::string ExpressoManager::OpenedKey(int tipe) const {
    return text(phrase::TABLE_UDAH_PERNAH_OPEN_EXPRESSO, gameId, "_", tipe);
}

bool ExpressoManager::GetUdahPernahOpenExpresso(int tipe) const { return store().getDataInt(OpenedKey(tipe), 0) == 1; }

// ---- reading --------------------------------------------------------------------------------------------------------

void ExpressoManager::Load(int gameIdVal) {
    // Has to be set first: it is part of the keys that PilihTab reads through initAllDataToMap.
    gameId = gameIdVal;
    PilihTab(TIPE_GAGAL);   // reads the phrases anew
    aktif = store().getDataInt(SwitchKey(), 1) == 1;
    ApplyAktifGUI();
}

std::optional<std::string> ExpressoManager::GetData(std::string_view tag, int tipe) const {
    const std::string stored = store().getData(PhraseKey(tag, tipe), "");
    if (Utiliti::length(stored) < phrase::kShortestStored) return std::nullopt;
    return stored;
}

void ExpressoManager::initAllDataToMap() {
    mapAllData.clear();
    for (const std::string_view tag : {tags::kPlayerKita, tags::kPlayerLawan})
        for (const int tipe : {TIPE_SUKSES, TIPE_GAGAL, TIPE_OPERAN}) {
            std::string stored = GetData(tag, tipe).value_or("");
            // A call for the ball gets no default here, so its list stays empty until the user
            // writes one; getUngkapan and getUngkapanPerTag then fall back on built-in words.
            if (Utiliti::isEmpty(stored) && tipe != TIPE_OPERAN)
                stored = Bahasa::Translate(tipe == TIPE_SUKSES ? "EXPRESI_DEFAULT_YES" : "EXPRESI_DEFAULT_NO");
            Phrases phrases = Utiliti::split(stored, phrase::DELIMITER_KOMPONEN);
            // Empty parts go, so that a list with nothing to say is really empty and the
            // fallbacks, which test for that, take effect.
            std::erase_if(phrases, [](const std::string& one) { return Utiliti::isEmpty(one); });
            mapAllData[text(tag, "_", tipe)] = std::move(phrases);
        }
}

// Reads the store on first use. The reference holds until initAllDataToMap clears the map, as
// SetData and PilihTab make it do.
const ExpressoManager::Phrases& ExpressoManager::PhrasesOf(std::string_view tag, int tipe) {
    if (mapAllData.empty()) initAllDataToMap();
    return mapAllData[text(tag, "_", tipe)];
}

std::string ExpressoManager::getUngkapanPerTag(std::string_view tag, int tipe) {
    const Phrases& phrases = PhrasesOf(tag, tipe);
    if (!phrases.empty()) return phrases[size_t(looks.whole(0, int(phrases.size()) - 1))];
    if (tag != tags::kPlayerLawan) return {};
    return Bahasa::Translate(tipe == TIPE_SUKSES ? "EXPRESI_DEFAULT_LAWAN_YES" : "EXPRESI_DEFAULT_LAWAN_NO");
}

std::string ExpressoManager::getUngkapan(int tipe) {
    const std::string own = getUngkapanPerTag(tags::kPlayerKita, tipe);
    if (!own.empty() || tipe != TIPE_OPERAN) return own;
    // Drawn once and then kept, so the team stays with one call: 42 is even and gives "Here Bro!",
    // 7 gives "Over Here!".
    if (selectedTipeOperan < 0) selectedTipeOperan = looks.whole(0, 99);
    return Wordings::Shown(selectedTipeOperan % 2 == 0 ? "Here Bro!" : "Over Here!");
}

// A keeper has a single phrase for a tag and kind, read straight from the store without the map or
// the delimiter.
std::string ExpressoManager::GetUngkapan_Kiper(std::string_view tag, int tipe) const {
    const std::string stored = store().getData(KeeperKey(tag, tipe), "");
    if (!Utiliti::isEmpty(stored)) return stored;
    return Wordings::Shown(
        tipe == TIPE_SUKSES ? phrase::EKSPRESI_DEFAULT_KIPER_YES : phrase::EKSPRESI_DEFAULT_KIPER_NO);
}

// ---- writing --------------------------------------------------------------------------------------------------------

/// Without what parts the phrases. Taking it out, or the one that follows a phrase, may form it anew.
std::string ExpressoManager::Storable(std::string_view typed) {
    // A phrase that ends in "_xxAxx" would form a delimiter with the first "_" of the real one
    // behind it and be cut too early, so the beginning has to go as well.
    constexpr std::string_view kItsBeginning =
        phrase::DELIMITER_KOMPONEN.substr(0, phrase::DELIMITER_KOMPONEN.size() - 1);
    // From "_xxA_xxAxx_xx_" this takes the middle and leaves "_xxAxx_", a delimiter again; the
    // loop then reduces it to "_". Each round shortens the text, so the loop ends. The result may
    // be empty, which callers have to check.
    std::string clean = Utiliti::replace(typed, phrase::DELIMITER_KOMPONEN, "");
    while (clean.find(kItsBeginning) != clean.npos) clean = Utiliti::replace(clean, kItsBeginning, "");
    return clean;
}

void ExpressoManager::SetData(const Phrases& phrases, int tipe) {
    // EditedTeam depends on isOpenFromSmall, so saving has to come before HideWindow clears that
    // flag, or the phrases would go to the user's own team.
    const std::string key = PhraseKey(EditedTeam(), tipe);
    store().saveData(key, Utiliti::vectorToString(phrases, phrase::DELIMITER_KOMPONEN));
    store().SetAllowedToUpdate();
    LogWrite(text("SetData ", key));
    initAllDataToMap();
}
