/*
 * Reads and writes settings, match choices, per-level records and texts as entries of the store,
 * under keys that GlobalClass names. Nothing is cached here: a getter looks its entry up at the
 * call, and a setter hands its value on unchanged, with no check of its range. Where an entry
 * belongs to a level, text() joins the base key and the level into the key. Member functions use
 * the inherited helpers, while the static ones have no object and go through store().
 */
#include "core/GlobalClass.hpp"

using Store = GlobalClass;

int StoreAttic::getSettingReplayOnOff(int def) const { return getDataInt(Store::REPLAY_ONOFF, def); }
int StoreAttic::getSettingNuansa(int def) const { return getDataInt(Store::NUANSA, def); }
int StoreAttic::getSettingEkspresiGol(int def) const { return getDataInt(Store::EKSPRESI_GOL, def); }
int StoreAttic::getSettingEkspresiKeGolAn(int def) const { return getDataInt(Store::EKSPRESI_KEGOLAN, def); }
int StoreAttic::getSettingGamepad(int def) const { return getDataInt(Store::GAMEPAD, def); }
int StoreAttic::getSettingStadium(int def) const { return getDataInt(Store::STADIUM, def); }
void StoreAttic::setSettingEkspresiGol(int value) { saveDataInt(Store::EKSPRESI_GOL, value); }
void StoreAttic::setSettingEkspresiKeGolAn(int value) { saveDataInt(Store::EKSPRESI_KEGOLAN, value); }
void StoreAttic::setSettingGemuruh(int value) { saveDataInt(Store::GEMURUH, value); }
void StoreAttic::setGameDifficulty(int value) { saveDataInt(Store::GAME_DIFFICULTY, value); }
void StoreAttic::setGameFormasiSerangan(int value) { saveDataInt(Store::FORMASI_SERANGAN, value); }
void StoreAttic::setGameFormasiBertahan(int value) { saveDataInt(Store::FORMASI_BERTAHAN, value); }
// The default is fixed at 0 here, where the settings above leave it to the caller.
int StoreAttic::getTolvashGledek() const { return getDataInt(Store::TOLVASH_GLEDEK, 0); }
void StoreAttic::setTolvashGledek(int value) { saveDataInt(Store::TOLVASH_GLEDEK, value); }
// The level goes into the key and the power is the value: level 3 with power 50 saves 50 under the
// TOLVASH_POWER key followed by 3. Both are ints, so swapped arguments would compile and write to
// another level's entry.
void StoreAttic::setTolvashPower(int level, int power) { saveDataInt(text(Store::TOLVASH_POWER, level), power); }
void StoreAttic::setTolvashAkurasi(int level, int akurasi) {
    saveDataInt(text(Store::TOLVASH_AKURASI, level), akurasi);
}

void StoreAttic::setSpeechJudul(MaybeText value) { saveData(Store::SPEECH_JUDUL, value); }
void StoreAttic::setTicker(MaybeText value) { saveData(Store::TICKER, value); }
int StoreAttic::getSpeechUnlocked(int def) { return store().getDataInt(Store::SPEECH_UNLOCKED, def); }
// A level without an entry and one saved as 0 look the same to the caller, because 0 is the
// default.
int StoreAttic::getCurrentLevelStatus(int level) const {
    return getDataInt(text(Store::CURRENT_LEVEL_STATUS, level), 0);
}
// There is no default for texts: the caller has to test the optional before using it.
std::optional<std::string> StoreAttic::getGameStory(int level) const { return getData(text(Store::GAME_STORY, level)); }
std::optional<std::string> StoreAttic::getGameStoryContent(int level) const {
    return getData(text(Store::GAME_STORY_CONTENT, level));
}
// A story and its content lie under two keys, so saving one leaves the other as it was.
void StoreAttic::setGameStory(int level, MaybeText isi) { saveData(text(Store::GAME_STORY, level), isi); }
void StoreAttic::setGameStoryContent(int level, MaybeText isi) {
    saveData(text(Store::GAME_STORY_CONTENT, level), isi);
}
int StoreAttic::getUrutanBanner(int def) { return store().getDataInt(Store::URUTAN_BANNER, def); }
void StoreAttic::setUrutanBanner(int counter) { store().saveDataInt(Store::URUTAN_BANNER, counter); }
int StoreAttic::getOpenHelpMenu(int def) const { return getDataInt(Store::OPEN_HELP_MENU, def); }
int StoreAttic::getOpenGameMenu(int def) const { return getDataInt(Store::OPEN_GAME_MENU, def); }
