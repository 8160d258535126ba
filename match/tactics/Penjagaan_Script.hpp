#pragma once
#include "engine/core.hpp"

/// The zone before a goal in which attackers are marked man to man: tells the controller who comes and goes.
class Penjagaan_Script : public Component {
public:
    static constexpr int AREA_PENJAGAAN_KITA = 0, AREA_PENJAGAAN_LAWAN = 1;   ///< by the team that defends it

    void onEnter(Object& other) override;
    void onExit(Object& other) override;

    int no = AREA_PENJAGAAN_KITA;

private:
    std::optional<int> AttackersNumber(const Object& other) const;
};
