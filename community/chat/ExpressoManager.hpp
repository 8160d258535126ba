#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"

class GoalKeeper_Script;
class InputField;
class Player_Script;
class SlideCheckBox_Script;
class Widget;

/// A phrase in the editor's list.
class ExpressoItem : public Component {
public:
    void edit(), erase();
    std::string isi;   ///< the phrase
    int id = 0;        ///< differs from that of every other line
    int tipe = 0;
    Ref<Widget> teks;
};

/// What players and keepers say in their speech bubbles, and the three editors in which the user writes it.
class ExpressoManager : public Component {
public:
    static inline Instance<ExpressoManager> instance;
    /// After a miss, after a success, calling for the ball.
    static constexpr int TIPE_GAGAL = 0, TIPE_SUKSES = 1, TIPE_OPERAN = 2;

    // ---- phrases (ExpressoManager.cpp); empty when there is none
    void Load(int gameIdVal);
    std::string getUngkapan(int tipe);   ///< of the user's team
    std::string getUngkapanPerTag(std::string_view tag, int tipe);
    std::string GetUngkapan_Kiper(std::string_view tag, int tipe) const;
    /// Shows his bubble at `posisi` with what the user has written for him, else with `usual` (_Editors.cpp).
    void LetKeeperSpeak(GoalKeeper_Script& keeper, int tipe, std::string_view usual, int posisi, float durasi);
    bool GetUdahPernahOpenExpresso(int tipe) const;   ///< the full editor has been open

    // ---- the full editor (ExpressoManager_Editors.cpp)
    void Open(), Klik_Open_FromTraining(), Klik_Close();
    void Klik_Reset();   ///< a match begins: no editor is open
    void PilihTab(int tipe);
    void AddItem(), EditItem(const ExpressoItem& item), CancelItem(), SaveOrUpdateItem();
    void DeleteItem(ExpressoItem& item);
    void Aktifkan();   ///< bubbles on, or off

    // ---- those for one bubble: the last that was shown is the one that a tap opens
    void Simpan_Pelaku(int tipe, std::string_view isian, Player_Script& pl);
    void Klik_Small_FromBubbleTap(), Klik_Simpan_Small(), Klik_Skip_Small();
    void Klik_Simpan_Small_Next();   ///< on to the full editor, for that man's team
    void Simpan_Pelaku_Kiper(int tipe, std::string_view isian, GoalKeeper_Script& pl);
    void Klik_Bubble_Kiper() { Klik_Kiper_Open(); }
    void Klik_Kiper_Open(), Klik_Kiper_Simpan(), Klik_Kiper_Close();

    void onStart() override { ShowForm(false); }
    void onUpdate() override;

    bool aktif = true;   ///< bubbles are shown
    int gameId = 0;      ///< phrases belong to a language and a competition or challenge

    Ref<Widget> popup, popupContent_Wide, popupContent_Short, popupContent_Kiper;
    Ref<Widget> formEntry, btnForm;   ///< where a phrase is typed; asks for a new one
    Ref<InputField> editText, inputSmallForm, kiperInputForm;
    std::vector<Ref<Widget>> kategoriTabs, kategoriTextTabs;   ///< by kind
    Ref<Widget> parentContent;
    Ref<ExpressoItem> itemTemplate;
    Ref<Widget> bahasaText, gameIdNameText, aktifText;
    Ref<SlideCheckBox_Script> checker;

    static constexpr size_t MaxNum = 3;   ///< phrases of a kind
    std::vector<Ref<ExpressoItem>> listExpressoContentUI;
    int tabActive = TIPE_SUKSES, editTipe = TIPE_SUKSES;
    int editId = -1;   ///< the line being changed; -1: a new one
    bool isFromTraining = false;

    bool isOpenFromSmall = false;   ///< the editor was opened by a tap on a man's bubble
    Ref<Player_Script> playerSmall;
    int tipeSmall = 0;
    std::string lastStr;   ///< what his bubble shows
    bool isKiperOpen = false;
    Ref<GoalKeeper_Script> kiperActive;
    int kiperTipeBubble = 0;
    std::string kiperLastWords;
    float timeToCheckOpenSmallInput = 0;   ///< real s until the bubble may follow the typing again

private:
    using Phrases = std::vector<std::string>;
    std::string getTableName() const;
    std::string PhraseKey(std::string_view tag, int tipe) const, KeeperKey(std::string_view tag, int tipe) const;
    std::string SwitchKey() const, OpenedKey(int tipe) const;
    std::optional<std::string> GetData(std::string_view tag, int tipe) const;
    void initAllDataToMap();
    const Phrases& PhrasesOf(std::string_view tag, int tipe);
    void SetData(const Phrases& phrases, int tipe);
    static std::string Storable(std::string_view typed);
    static void LogWrite(std::string_view message);

    std::string_view EditedTeam() const;
    void ShowWindow(const Ref<Widget>& content), HideWindow();
    void ShowForm(bool typing), ValidateMaxNum(), ApplyAktifGUI();
    void AddLine(std::string phrase, int id);
    void SaveData(int tipe), SaveData_Kiper(std::string_view phrase);
    void SaveData_Small(const std::string& phrase) { SetData({phrase}, tipeSmall); }   // in place of all others
    bool IsPreviewDue(const InputField& form, std::string& shown);

    std::map<std::string, Phrases, std::less<>> mapAllData;   // by team tag, "_" and kind
    int selectedTipeOperan = -1;                              // which built-in call for the ball: drawn once a run
    TimeHold editing;
};
