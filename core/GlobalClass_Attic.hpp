/*
 * Declares typed access to single entries of the store, as a layer on top of Wallet that adds no
 * data of its own. Callers pick the default for most numbers, while texts come back as optionals.
 */
#pragma once
#include "core/Wallet.hpp"

/// The halves of the store's doors that nothing calls. Their values, and what is called of them, are in GlobalClass.
class StoreAttic : public Wallet {
public:
    // Several functions share one return type in a declaration, but const belongs to each name and
    // has to be repeated after it.
    int getSettingReplayOnOff(int def) const, getSettingNuansa(int def) const, getSettingEkspresiGol(int def) const,
        getSettingEkspresiKeGolAn(int def) const, getSettingGamepad(int def) const, getSettingStadium(int def) const;
    void setSettingEkspresiGol(int value), setSettingEkspresiKeGolAn(int value), setSettingGemuruh(int value),
        setGameDifficulty(int value), setGameFormasiSerangan(int value), setGameFormasiBertahan(int value);
    int getTolvashGledek() const;
    void setTolvashGledek(int value), setTolvashPower(int level, int power), setTolvashAkurasi(int level, int akurasi);

    void setSpeechJudul(MaybeText value), setTicker(MaybeText value);
    static int getSpeechUnlocked(int def);
    int getCurrentLevelStatus(int level) const;
    // An empty optional is how a story without a text is told from one with an empty text.
    std::optional<std::string> getGameStory(int level) const, getGameStoryContent(int level) const;
    void setGameStory(int level, MaybeText isi), setGameStoryContent(int level, MaybeText isi);
    static int getUrutanBanner(int def);
    static void setUrutanBanner(int counter);
    int getOpenHelpMenu(int def) const, getOpenGameMenu(int def) const;
};
