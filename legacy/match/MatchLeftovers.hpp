#pragma once
#include <array>

#include "engine/core.hpp"

class Player_Script;

/// Gives each figure below its object one of the crowd's clips, each from another moment.
class Audience : public Component {
public:
    void onStart() override;
    std::vector<std::string> names{"idle", "applause", "applause2", "celebration", "celebration2", "celebration3"};
};

// ---- types that old scenes name, and that do nothing

struct FormasiGol {
    Ref<Object> target;
    std::vector<Ref<Object>> posisi;
};
struct PlayerHelper {
    float zDistance = 0;
    Ref<Player_Script> player;
};
struct FormasiReposisi_Script : Component {
    Routine initFormasi();   ///< only waits
};
struct PlayerManager_Script : Component {
    std::array<Ref<Player_Script>, 23> arrPlayers;
};
struct Sombra_Script : Component {
    Vec3 prueba;
};
struct PlayerBoundary : Component {};
struct ArahShootDinamis_Script : Component {};
