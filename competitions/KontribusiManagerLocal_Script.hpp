#pragma once
#include "engine/core.hpp"

/// The player's own wins, draws and points in duels.
class KontribusiManagerLocal_Script : public Component {
public:
    static inline Instance<KontribusiManagerLocal_Script> instance;
    static void SaveKontribusi(int /*gameId*/, int /*tipe*/, int /*timKita*/, int /*timLawan*/, int /*skorKita*/,
                               int /*skorLawan*/) {}
};
