#pragma once
#include <vector>

#include "engine/core.hpp"

class Image;
class Progress;
class Text;

/// One man's row on the squad's page. The big scoreboard's line-up has such rows too.
class PemainPowerItem_Script : public Component {
public:
    void SetUI();
    void Klik_Add();
    void Klik_Setting() {}   ///< the sign of the top level does nothing

    int no = 0;                     ///< entry of the roster: 0 the keeper, 1 to 10 the others
    int powerValue = 0;             ///< his level
    float powerBarProcentage = 0;   ///< his form, 0 to 1

    // ---- of the scene; a row may lack any of them
    Ref<Text> nama, noTxt, powerValueText;
    Ref<Image> power;         ///< the level as a picture
    Ref<Progress> powerBar;   ///< the form
    Ref<Object> pemain;       ///< his picture
    Ref<Object> BtnAdd;       ///< below the top level
    Ref<Object> BtnSetting;   ///< in its place at the top level
};

/// The squad's page: each stamina point raises one man by a level.
class PowerManager_Script : public Component {
public:
    static inline Instance<PowerManager_Script> instance;

    void ApplyToTimPemain();    ///< shows the user's team as it is now
    void AddPower(int entry);   ///< nothing happens without a point, or at the top level

    void Klik_Topup_Open();
    void Klik_Topup_Close();
    void Klik_Topup_Pilih(int /*index*/) {}   ///< the popup only explains

    // ---- of the scene
    std::vector<Ref<PemainPowerItem_Script>> arrPemainNama;    ///< by entry: the rows with the names
    std::vector<Ref<PemainPowerItem_Script>> arrPemainPower;   ///< and those with the levels
    Ref<Text> txtNamaTim;
    Ref<Text> staminaCount;         ///< points in the wallet
    Ref<Object> popupAdd_Pilihan;   ///< tells where points come from

    void onUpdate() override;

private:
    void ShowLevel(int entry);
    int staminaShown = -1;
};
