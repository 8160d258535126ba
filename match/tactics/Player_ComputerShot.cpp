#include <algorithm>

#include "match/control/AssistKind.hpp"
#include "match/tactics/ComputerCarrier.hpp"

using namespace tactics;

// ---- the kick

void tactics::ReleaseShot(Player_Script& man) {
    const Vec3 aim = man.inGame->goalTargetLawan;
    man.inGame->sasaranShootingKita->position(aim);
    man.LookAtCustomSooner(aim);
    man.state = Player_State::SHOOTING;
    man.UpdateSpeedShoot();
    man.PlayAnimator_Custom(man.animasiShooting);
    man.temporallyUnselectable = true;
    man.timeToBeSelectable = 1;
    man.RaiseShotSignal();
}

/// Who takes an assist shoots at once: somebody must stand near enough.
bool tactics::HasSomebodyToAssist(Player_Script& man) {
    const Men near = MatesWho(man, [](auto& mate) { return mate.position().z < -assist_kind::kComputersRange_z; });
    return !near.empty() && (man.inGame->ShootAsAssist_Lawan || man.IsAdaTemanDiDepanKitaDanJarakLumayan());
}

void tactics::StartAssist(Player_Script& man) {
    man.SetOponentAction(OPO_ACTION::RUNNING);
    man.inGame->Click_Control_Assist_Pure_AsLawan();
}
