#pragma once
#include <map>
#include <vector>

#include "cosmetics/ParticleGol.hpp"
#include "engine/core.hpp"

class Effect;
class InputField;
class Widget;

/// A row of the goal texts' editor.
class ParticleGol_Script : public Component {
public:
    void Klik_Edit(), Klik_Preview(), Klik_Delete();

    int id = 0;   ///< its place in the list
    std::string isi, filename;
    Ref<Widget> text, picture, bg;
};

/// The player's own goal texts: three stored lists, a picture of each text, and their editor.
class GolTextureManager_Script : public Component {
public:
    static inline Instance<GolTextureManager_Script> instance;
    static constexpr int TIPE_GOL = 0, TIPE_KEGOLAN = 1, TIPE_BUNUH_DIRI = 2;   ///< ours, theirs, an own goal
    static constexpr const char *TABLE_EKSPRESI_GOL = "TABLE_EKSPRESI_GOL_", *DELIMITER_EKSPRESI_GOL = "xPRGPRx";

    // ---- lists and pictures (GolTextureManager_Script.cpp)
    void Load(bool force);
    /// `def`: a drawing of the game that is taken in place of a picture of the text.
    void AddParticleGol(int tipe, std::string_view isi, std::string_view def = {});
    void DeleteAt(int tipe, int counter);   ///< never the last one
    void SaveToMapTexture(const std::string& filename);
    static bool CanBeStored(std::string_view isi);

    // ---- the editor (GolTextureManager_Editor.cpp)
    void Klik_Setting_ParticleGol_Open(), Klik_Setting_ParticleKeGolAn_Open(), Klik_Setting_ParticleGolBunuhDiri_Open();
    void Klik_Button(int selected);
    void Klik_Setting_ParticleGol_New(), Klik_Setting_ParticleGol_Update(), Klik_Setting_ParticleGol_Close();
    void Klik_Setting_ParticleGol_PilihDanEdit(const ParticleGol_Script& row);
    void Klik_Setting_ParticleGol_Preview(const ParticleGol_Script& row);
    void Klik_Setting_ParticleGol_Delete(ParticleGol_Script& row);

    void onStart() override;
    void onUpdate() override;

    std::vector<ParticleGol> listEkspresiGol, listEkspresiKeGolAn, listEkspresiGolBunuhDiri;
    std::map<std::string, PicturePtr> mapImageGol;   ///< by file name
    int tipeSelected = TIPE_GOL;                     ///< the list that the editor shows
    int particleGolIndex = -1;                       ///< the row being edited; -1: a new text
    std::vector<Ref<ParticleGol_Script>> listParticleUI;
    bool isUpdateOnGameScript = false;   ///< the match is to take its pictures anew
    float timeToUpdate = 0;              ///< s since then

    // ---- of the scene
    Ref<Object> popupParticleGol, formIsian;
    std::vector<Ref<Widget>> arrButtonTop;   ///< a tab for each list
    Ref<Widget> titleText, parentParticleGol;
    Ref<InputField> inputParticleGol;
    Ref<ParticleGol_Script> rowTemplate;
    Ref<Effect> exploderTester;   ///< the burst of the preview

private:
    Routine StartAsync();
    std::vector<ParticleGol>& ListOf(int tipe);
    void LoadAtTipe(int tipe);
    void Store(int tipe);
    void AddToListAndData(int tipe, std::string_view isi, const std::string& filename);
    bool IsFileInUse(std::string_view filename);
    std::string FreeFileName(int tipe, std::string_view isi);
    static void GenerateParticleTexture(const std::string& filename, std::string_view isi);

    void OpenList(int tipe);
    void ShowForm(int index, std::string_view isi);
    void HideForm();
    void RebuildRows() { rowsComing.restart(LoadParticleAsyncUI()); }
    Routine LoadParticleAsyncUI();
    Routine ShowBurst(std::string picture);
    Run rowsComing, preview;
};
