#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"

class ChallengeModelManager;
class InGameExtended;
class InputField;
class Player_Script;
class Text;
class Widget;

/// An entry in the list of figures.
class ListScrollItem : public Component {
public:
    void OnClick();
    void onDisable() override { object().localScale({1, 1, 1}); }

    Ref<ChallengeModelManager> manager;
    int id = 0;
    Ref<Widget> frame, frameInactive;   ///< behind the chosen entry; behind each
    Ref<Text> label;

private:
    Routine Pulse();
    Run pulse;
};

/// On a figure that has a scene of its own: that goes when its clip is over.
class ChallengeModelScript : public Component {
public:
    void Selesai();
};

/// The picker of a challenge's figure: fourteen men who show themselves off before a camera of their own.
class ChallengeModelManager : public Component {
public:
    static inline Instance<ChallengeModelManager> instance;
    void SetInGameExtended(InGameExtended& ext);

    // ---- picking
    void InitAll(int mode);   ///< for that challenge: uses one of the first three
    void PilihDanGunakan();   ///< shows, chooses and uses the one in use
    void PilihModel(int index);
    void AktifkanModel();                 ///< uses the chosen one, and closes the picker
    void OpenPopupChallenge(), Close();   ///< to the picker's camera, and back
    void SetOnMenuMode(bool val) { isOnMenuMode = val; }
    void SetSelectedModel(int val) const;   ///< stores it
    static int GetSelectedModel();          ///< one of the first three, by chance
    Player_Script& GetSelectedModel(int challenge);
    std::string getAktifInfo(int mode);   ///< for the quick settings: "2 - Player 2"
    void TestKick();                      ///< the chosen one shows off

    // ---- names
    void SaveCustomNama();   ///< the chosen one gets the typed name
    void SetSelectedModelName(int id, std::string_view val);
    static std::string GetSelectedModelName();   ///< all of them, as they are stored
    void EnablePlayerName(bool val);

    // ---- where they stand
    void DisableModelAll();   ///< all go to their parking places
    void DisableAllAndEnableSelected(int selected);

    void onStart() override { start(PrepareWhenReady()); }
    void onUpdate() override;

    static constexpr std::string_view MODEL_NAME_SEPARATOR = "xSMPMSx", MODEL_NAME_SEPARATOR_PAIR = "xpSMPMSpx";
    static constexpr const char *TABLE_SELECTED_MODEL = "TABLE_SELECTED_MODEL_",
                                *TABLE_SELECTED_MODEL_NAME = "TABLE_SELECTED_MODEL_NAME_";
    static constexpr const char* arrAnimasi[] = {"animasi_model"};   ///< how they show off, in turn

    // ---- of the scene
    bool ENABLE_MODEL_COLLECTION_MENU = true;   ///< off: each is named after the tenth man of the user's team
    Ref<InGameExtended> inGameExtended;
    std::vector<Ref<Player_Script>> listModel;
    Ref<Object> cameraChallenge;
    Ref<Object> posisiSelected, posisiLihat;   ///< where the chosen one stands, and where he looks
    Ref<Object> lokasiPengasingan;             ///< where the others are parked
    Ref<Widget> listParent;
    Ref<ListScrollItem> itemTemplate;
    Ref<InputField> inputNameText;
    Ref<Text> selectedModelText;

    // ---- the choice
    std::vector<Ref<ListScrollItem>> listScrollItems;
    std::map<int, std::string> mapModelNameCustom;   ///< by entry
    Ref<Player_Script> selectedModel;
    int selectedModelIndex = 0, selectedModelIndexTemp = 0;   ///< the one in use; the one chosen in the list
    int challengeMode = 0;                                    ///< the challenge's game id
    bool isOnMenuMode = false;                                ///< the picker is open
    bool enableRendano = false, enableVestrano = true;        ///< the second and the third figure are on offer
    bool EnablePlayerName_val = false;
    int urutanTest = 0;   ///< the next of arrAnimasi

private:
    Routine PrepareWhenReady();
    void Prepare();
    void initScroll();
    void adjustModelNameCustom();
    void TakeModel(int index);
    void FaceViewer();
};
