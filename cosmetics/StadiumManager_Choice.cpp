#include "core/GlobalClass.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/device/machine.hpp"
#include "match/engine/InGameState_Script.hpp"

constexpr int kWeakMachine_MB = 2500, kBloomFrom_MB = 3300;

int StadiumManager_Script::GetPilihanStadium() const {
    const bool slow = InGameState_Script::instance && InGameState_Script::instance->IsOnTestLowFps;
    return GlobalClass::instance->getDataInt(
        TABLE_PILIHAN_STADIUM, slow || Machine::memory_MB() < kWeakMachine_MB ? STADIUM_COOL : STADIUM_BIG);
}
int StadiumManager_Script::GetPilihanNuansa() const {
    return GlobalClass::instance->getDataInt(TABLE_PILIHAN_NUANSA, NUANSA_WARM_DAY);
}
int StadiumManager_Script::GetPilihanLapangan() const {
    return GlobalClass::instance->getDataInt(TABLE_PILIHAN_LAPANGAN, 0);
}
bool StadiumManager_Script::GetPilihanVisibility() const {
    return GlobalClass::instance->getDataInt(TABLE_PILIHAN_VISIBILITY, 1) == 1;
}
bool StadiumManager_Script::StoredBloom() const {
    return GlobalClass::instance->getDataInt(TABLE_BLOOM_EFFECT, Machine::memory_MB() >= kBloomFrom_MB) == 1;
}

void StadiumManager_Script::SavePilihanStadium(int no) {
    GlobalClass::instance->saveDataInt(TABLE_PILIHAN_STADIUM, no);
}
void StadiumManager_Script::SavePilihanNuansa(int no) { GlobalClass::instance->saveDataInt(TABLE_PILIHAN_NUANSA, no); }
void StadiumManager_Script::SavePilihanLapangan(int no) {
    GlobalClass::instance->saveDataInt(TABLE_PILIHAN_LAPANGAN, no);
}
void StadiumManager_Script::SavePilihanVisibility(bool visible) {
    GlobalClass::instance->saveDataInt(TABLE_PILIHAN_VISIBILITY, visible);
}

/// The options have no screen yet, so there is nothing to stop for.
void StadiumManager_Script::Klik_Open_On_StartUp() { InGameState_Script::instance->Klik_Training_Open(); }
