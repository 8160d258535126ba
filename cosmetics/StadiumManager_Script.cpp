/*
 * Hands the player's own pictures for the two large boards to storage, each under a fixed name
 * that a later picture uses again.
 */
#include "cosmetics/StadiumManager_Script.hpp"

#include "backend/StorageManager_Script.hpp"

static auto stadiumExposed = Exposed<StadiumManager_Script>("StadiumManager_Script");

void StadiumManager_Script::SaveBalihoKiri(const Bitmap& texture) {
    StorageManager_Script::SaveOwnPicture("stadium_baliho_kiri_custom.png", texture);
}
void StadiumManager_Script::SaveBalihoKanan(const Bitmap& texture) {
    StorageManager_Script::SaveOwnPicture("stadium_baliho_kanan_custom.png", texture);
}
