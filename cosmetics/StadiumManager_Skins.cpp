#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/ui/widget.hpp"
#include "scenery/figures/figure.hpp"

// Skins are numbers of the figures' palette: the standard one, and a second tone for the men between.
constexpr int kStandardSkin = 3, kSecondSkin = 1, kFirstOpponent = 10;

void StadiumManager_Script::Test_SkinLite() { Figure::shader(shaderMalam); }

void StadiumManager_Script::Test_SkinNormal() {
    selectedNuansa = GetPilihanNuansa();
    Figure::shader(selectedNuansa == NUANSA_MALAM ? shaderMalam : shaderSiang);
}

void StadiumManager_Script::Test_SkinUniform(int tone) {
    for (size_t i = 0; i < smrArr.size(); ++i) {
        smrArr[i]->skin = tone > 1 && i % 2 ? kSecondSkin : kStandardSkin;
        smrArr[i]->kit = i < kFirstOpponent ? "Kita" : "Lawan";
    }
}

void StadiumManager_Script::Klik_Test_Shader() {
    Figure::shader(shaderTypeTest % 2 ? shaderMalam : shaderSiang);
    ++shaderTypeTest;
    if (shaderTypeTestText) shaderTypeTestText->text(text(shaderTypeTest));
}
