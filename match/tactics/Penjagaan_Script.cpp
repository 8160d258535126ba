#include "match/tactics/Penjagaan_Script.hpp"

#include "match/engine/InGameState_Script.hpp"

static auto markingZoneExposed = Exposed<Penjagaan_Script>("Penjagaan_Script").FIELD(no);

/// A player's object ends its name with his number.
std::optional<int> Penjagaan_Script::AttackersNumber(const Object& other) const {
    if (other.tag != (no == AREA_PENJAGAAN_KITA ? tags::kPlayerLawan : tags::kPlayerKita)) return {};
    const char last = other.name().empty() ? ' ' : other.name().back();
    if (last < '0' || last > '9') return {};
    return last - '0';
}

void Penjagaan_Script::onEnter(Object& other) {
    const auto number = AttackersNumber(other);
    if (!number) return;
    if (no == AREA_PENJAGAAN_KITA) InGameState_Script::instance->PenjagaanAreaKitaAdd(*number);
    else InGameState_Script::instance->PenjagaanAreaLawanAdd(*number);
}

void Penjagaan_Script::onExit(Object& other) {
    const auto number = AttackersNumber(other);
    if (!number) return;
    if (no == AREA_PENJAGAAN_KITA) InGameState_Script::instance->PenjagaanAreaKitaRemove(*number);
    else InGameState_Script::instance->PenjagaanAreaLawanRemove(*number);
}
