#include "core/Utiliti.hpp"
#include "match/player/Player_Script.hpp"

static auto playerDetectorsExposed = Exposed<Player_Script>("Player_Script").FIELD(detektorArah).FIELD(detektorPemain);

void Player_Script::EnableDetektorArah(bool on, bool force) {
    if (on == enableDetektorArahStatus && !force) return;
    ResetTriggerArahMataAngin();
    detektorArah->setActive(on);
    enableDetektorArahStatus = on;
}

void Player_Script::ResetTriggerArahMataAngin() { mapMataAngin.clear(); }

void Player_Script::DetectorAdd(int sector, Object& player) {
    if (sector >= 0 && !mapMataAngin.contains(sector)) mapMataAngin[sector] = player;
}

void Player_Script::DetectorRemove(int sector) { mapMataAngin.erase(sector); }

void Player_Script::EnableDetektorPemain(bool on) {
    if (on == enableDetektorPemain) return;
    ResetTriggerContent();
    detektorPemain->setActive(on);
    enableDetektorPemain = on;
}

void Player_Script::ResetTriggerContent() {
    mapTriggerSesama.clear();
    mapTriggerLain.clear();
    mapTriggerKiper.clear();
}

void Player_Script::DetectorAddPemainLain(const std::string& number) {
    mapTriggerLain[number] = Utiliti::parseInt(number);
}

void Player_Script::DetectorAddPemainSesama(const std::string& number) {
    mapTriggerSesama[number] = Utiliti::parseInt(number);
}

void Player_Script::DetectorRemovePemainLain(const std::string& number) { mapTriggerLain.erase(number); }

void Player_Script::DetectorRemovePemainSesama(const std::string& number) { mapTriggerSesama.erase(number); }
