#include "cosmetics/KoreoManager_Script.hpp"

#include "backend/files/StorageManager_Script.hpp"

static auto koreoExposed = Exposed<KoreoManager_Script>("KoreoManager_Script");

/// The picture as it was picked stays beside the one that is shown.
static void Save(const char* file, const Bitmap& texture) {
    StorageManager_Script::SaveOwnPicture(text("origin_", file), texture);
    StorageManager_Script::SaveOwnPicture(file, texture);
}
void KoreoManager_Script::SaveLogoDepan(const Bitmap& texture) { Save("koreo_long_depan_custom.png", texture); }
void KoreoManager_Script::SaveLogoBelakang(const Bitmap& texture) { Save("koreo_long_belakang_custom.png", texture); }
void KoreoManager_Script::SaveLogoKiri(const Bitmap& texture) { Save("koreo_short_kiri_custom.png", texture); }
void KoreoManager_Script::SaveLogoKanan(const Bitmap& texture) { Save("koreo_short_kanan_custom.png", texture); }
