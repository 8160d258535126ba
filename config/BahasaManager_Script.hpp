#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/TextMap.hpp"
#include "engine/core.hpp"

class BahasaItem_Script;
class Text;
class Widget;

/// The texts of the chosen language and of English, and the chooser that every start of the game waits at.
class BahasaManager_Script : public Component {
public:
    static inline Instance<BahasaManager_Script> instance;
    bool isLoadedCompletely = false;   ///< a language has been chosen in this run

    void Open();
    void Close();
    void Klik_Pilih_Bahasa(int index);   ///< the id of a language
    void ApplyToUI();                    ///< texts that do not follow the language by themselves

    // ---- texts (BahasaManager_Texts.cpp)
    void LoadDictionaryCustom(std::string_view file);   ///< stays as it is when the file has no texts
    void LoadDictionaryDefault(std::string_view file);
    /// Of a key without "KEY_": in the chosen language, in English, or the key itself as words.
    std::string Translate(std::string_view key) const;
    const std::string* Find(std::string_view key) const;   ///< the same, but nothing for a key without a text
    const TextMap<std::string>& Chosen() const { return mapCustom; }   ///< all texts of the chosen language

    void onWake() override;
    void onStart() override;
    void onUpdate() override;

    // ---- of the scene
    Ref<Object> popupBahasa;
    Ref<Widget> parent;   ///< where the buttons go
    Ref<Widget> back;     ///< only when the game has started: then the language can stay as it is
    Ref<Widget> nameInSettings;
    Ref<BahasaItem_Script> itemTemplate;
    Ref<Text> popupExitTitle, popupExitMessage, popupExitYes, popupExitNo, popupExitTitleOnChallenge,
        popupExitMessageOnChallenge, popupExitYesOnChallenge, popupExitNoOnChallenge, homeRankTitle,
        homeAchievementTitle, profileTitle, formChallengeSelectTeam1, formChallengeSelectTeam2;

private:
    using Texts = TextMap<std::string>;
    static std::string FindFile(std::string_view name);
    static Texts Parse(std::string_view file);
    void Speak(int index);
    Routine StartAsync();
    void AddButton(size_t id);

    Texts mapCustom, mapDefault;   // the chosen language, before the first choice the likely one; English
    std::vector<Ref<BahasaItem_Script>> listBahasaUI;
    bool isOnFirstOpen = true;   // the start has not passed the chooser yet
};
