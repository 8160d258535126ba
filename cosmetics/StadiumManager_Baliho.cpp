/*
 * Looks after the stadium's boards, with the player's own pictures on them, and after the bloom.
 * Each of the two has a flag, which its Apply_ method carries to label, scene and store together;
 * the toggles just turn the flag and call it. Whenever a picture file is saved or deleted,
 * ApplyBaliho must follow: it looks the files up again, hangs them and ends in ShowBaliho.
 */
#include <filesystem>

#include "backend/files/StorageManager_Script.hpp"
#include "backend/picker/ImagePickerManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/bloom.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/widget.hpp"

namespace {
const char* OnOff(bool on) { return on ? "ON" : "OFF"; }
template <class T>
void Show(const Ref<T>& part, bool yes) {   // the stadium's screen need not be there
    if (!part) return;
    // An Object is switched directly, any other part through the object that carries it.
    if constexpr (std::is_same_v<T, Object>) part->setActive(yes);
    else part->object().setActive(yes);
}
}   // namespace

void StadiumManager_Script::ApplyStoredBloom() {
    bloomAktif = StoredBloom();
    Apply_Bloom_Effect();
}

void StadiumManager_Script::Apply_Bloom_Effect() {
    if (popupStadiumRomantisBloomEffect_Text) popupStadiumRomantisBloomEffect_Text->text(OnOff(bloomAktif));
    bloomEffects->object().setActive(bloomAktif);
    // Saves even a value that has just been read, so a default becomes the stored choice. A
    // machine with 4000 MB and nothing stored gets bloom from StoredBloom, and 1 is written here.
    GlobalClass::instance->saveDataInt(TABLE_BLOOM_EFFECT, bloomAktif);
}

void StadiumManager_Script::Apply_Baliho_Effect() {
    if (popupStadiumRomantisBalihoEffect_Text) popupStadiumRomantisBalihoEffect_Text->text(OnOff(balihoAktif));
    for (const auto& board : {popupBalihoOnMenu_Kiri, popupBalihoOnMenu_Kanan, popupBalihoOnLapangan})
        Show(board, balihoAktif);
    GlobalClass::instance->saveDataInt(TABLE_BALIHO_EFFECT, balihoAktif);
}

void StadiumManager_Script::Klik_Bloom_Effect() {
    bloomAktif = !bloomAktif;
    Apply_Bloom_Effect();
}

void StadiumManager_Script::Klik_Baliho_Effect() {
    balihoAktif = !balihoAktif;
    Apply_Baliho_Effect();
}

// Like ForceBloomOff, this goes through the store too and so replaces the player's earlier choice.
void StadiumManager_Script::ForceBloomOn() {
    bloomAktif = true;
    Apply_Bloom_Effect();
}
void StadiumManager_Script::ForceBloomOff() {
    bloomAktif = false;
    Apply_Bloom_Effect();
}

void StadiumManager_Script::ShowBaliho() {
    Show(popupStadiumRomantisBalihoEffect, true);
    // With nothing stored the boards are shown; any stored number but 1 hides them.
    balihoAktif = GlobalClass::instance->getDataInt(TABLE_BALIHO_EFFECT, 1) == 1;
    Apply_Baliho_Effect();
    Show(popupStadiumRomantisBloomEffect, true);
    if (!IsOptimised()) ApplyStoredBloom();   // else a weak machine would get its glow back with the boards
}

// Touches neither balihoAktif nor the store, so ShowBaliho can bring back what the player had
// chosen.
void StadiumManager_Script::HideBaliho() {
    Show(popupStadiumRomantisBloomEffect, false);
    Show(popupStadiumRomantisBalihoEffect, false);
    for (const auto& board : {popupBalihoOnMenu_Kiri, popupBalihoOnMenu_Kanan, popupBalihoOnLapangan})
        Show(board, false);
}

void StadiumManager_Script::ApplyBaliho() {
    balihoKiriCustomTexture = StorageManager_Script::FindImage(false, FILE_BALIHO_KIRI);
    balihoKananCustomTexture = StorageManager_Script::FindImage(false, FILE_BALIHO_KANAN);
    const auto hang = [](const std::string& own, const std::string& otherwise, Surface& board,
                         const Ref<Widget>& preview) {
        // An empty name means that no picture of the player's own was found, and the default is
        // hung.
        board.picture = own.empty() ? otherwise : own;
        board.readAgain();   // a new picture has the name of the old one
        // The board takes the default by its short name, while the preview needs the full path in
        // the art folder.
        if (preview) preview->picture(own.empty() ? text(Folders::assets(), "/art/", otherwise) : own);
    };
    hang(balihoKiriCustomTexture, balihoKiriCustomTextureDefault, *stadiumBalihoKiri, balihoKiriOnMenu);
    hang(balihoKananCustomTexture, balihoKananCustomTextureDefault, *stadiumBalihoKanan, balihoKananOnMenu);
    ShowBaliho();
}

void StadiumManager_Script::SaveBalihoKiri(const Bitmap& image) { SaveBaliho(FILE_BALIHO_KIRI, image); }
void StadiumManager_Script::SaveBalihoKanan(const Bitmap& image) { SaveBaliho(FILE_BALIHO_KANAN, image); }

// The file must be written first, because ApplyBaliho reads the pictures from storage and not from
// this bitmap.
void StadiumManager_Script::SaveBaliho(const std::string& file, const Bitmap& image) {
    StorageManager_Script::SaveOwnPicture(file, image);
    ApplyBaliho();
}

void StadiumManager_Script::Klik_DeleteBalihoKiri() { DeleteBaliho(FILE_BALIHO_KIRI); }
void StadiumManager_Script::Klik_DeleteBalihoKanan() { DeleteBaliho(FILE_BALIHO_KANAN); }

void StadiumManager_Script::DeleteBaliho(const std::string& file) {
    try {
        // A file that is already gone is no error for remove, and the default is hung all the
        // same. A real failure throws, skips ApplyBaliho and is logged.
        std::filesystem::remove(pathIn(Folders::files(), file));
        ApplyBaliho();
    } catch (const std::exception& problem) {
        MyLogger::LogError(problem.what());
    }
}

// The picker is merely told which board the picture is for; nothing is saved here.
void StadiumManager_Script::Klik_Upload_Baliho_Kiri() {
    ImagePickerManager_Script::instance->Klik_Show(STADIUM_BALIHO_KIRI);
}
void StadiumManager_Script::Klik_Upload_Baliho_Kanan() {
    ImagePickerManager_Script::instance->Klik_Show(STADIUM_BALIHO_KANAN);
}
