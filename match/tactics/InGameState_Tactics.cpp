#include "match/tactics/Tactics.hpp"

using namespace tactics;

static auto tacticsExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(arahLariAmanOponent)
        .FIELD(arahLariAmanOponentTandem1)
        .FIELD(arahLariAmanOponentTandem2)
        .FIELD(arahLariBlokir)
        .FIELD(jarakPenjagaanKita)
        .FIELD(jarakPenjagaanLawan)
        .FIELD(distance_to_blocking_test)
        .FIELD(ShootAsAssist_Lawan)
        .FIELD(isDebugOffside)
        .FIELD(isDebugTandem)
        .FIELD(isTraceBlocking)
        .FIELD(isTracePenjagaan)
        .FIELD(isTraceOponentAction);

// ---- offside line

static bool IsAfterTheBall(const Player_Script& man) {
    return man.state == Player_State::STOLE_BALL || man.state == Player_State::OPONENT_ATTACK;
}

static void KeepLowestZ(Ref<Player_Script>& lowest, Player_Script& man) {
    if (!lowest || man.position().z <= lowest->position().z) lowest = man;
}

static void KeepNearestToOwnGoal(Ref<Player_Script>& nearest, Player_Script& man) {
    if (!nearest || man.distanceToGawangSendiri < nearest->distanceToGawangSendiri) nearest = man;
}

void InGameState_Script::UpdatePosisiTerkiriKitaZ(Player_Script& val) { KeepLowestZ(pemainKitaTerkiriOffide, val); }

void InGameState_Script::UpdatePosisiTerkiriLawanZ(Player_Script& val) {
    if (!IsAfterTheBall(val)) KeepLowestZ(pemainLawanTerkiriOffide, val);
}

void InGameState_Script::SetPlayerKitaTerdekatPertahanan(Player_Script& kita) {
    KeepNearestToOwnGoal(kitaOnPertahananTerdalam, kita);
}

void InGameState_Script::SetPlayerLawanTerdekatPertahanan(Player_Script& lawan) {
    KeepNearestToOwnGoal(lawanOnPertahananTerdalam, lawan);
}

void InGameState_Script::ValidatePosisiOffside() {
    constexpr float kDeep = -35;      // z; with the ball beyond it nobody cares
    constexpr float kTolerance = 2;   // m
    if (!pemainKitaTerkiriOffide || !pemainLawanTerkiriOffide) return;
    const Vec3 lastMan = pemainKitaTerkiriOffide->position();
    const float foremostZ = pemainLawanTerkiriOffide->position().z;
    if (sphere->position().z < kDeep || foremostZ >= kDeep || foremostZ >= lastMan.z) return;

    if (isDebugOffside) logLine("Checking for Offset Suspect");
    for (const auto& man : oponentsScript) {
        if (lastMan.z - man->position().z <= kTolerance) continue;
        const float x = man->position().x;   // straight back: on their way to one point they would make a heap
        if (man->isOnTandem) man->StartOffsideAvoid(x, lastMan.y, lastMan.z + 3);
        else if (!IsAfterTheBall(*man)) man->StartOffsideAvoid(x, lastMan.y, lastMan.z + 2);
    }
}

// ---- support runners

static void StopRunner(Ref<Player_Script> runner) {
    if (runner) runner->StopTandem();   // which empties his place
}

static void FillRunner(Ref<Player_Script>& place, Player_Script* candidate) {
    if (place || !candidate) return;
    // He would give the run up at once and be sent again in every frame: all that time he runs on the spot.
    if (candidate->isOnPenjagaan || candidate->isPemainBlocker) return;
    using enum Player_State;
    const Player_State state = candidate->state;
    if (state == TACKLE || state == TACKLE_AND_SHOOT || state == MOVE_BACK)
        return;   // the run would keep it from ending
    place = candidate;
    candidate->StartTandem();
}

void InGameState_Script::UpdateTandemLawan_KananKiri(bool isUpdateTandem) {
    if (isDebugTandem) logLine("UpdateTandemLawan_KananKiri ");
    if (sphereState == kFree) return;
    if (sphereState == kUserHasBall || !isUpdateTandem) {
        StopRunner(tandemKiri);
        StopRunner(tandemKanan);
    }
    if (sphereState != kComputerHasBall) return;

    Player_Script *left = nullptr, *right = nullptr;
    for (const auto& man : oponentsScript) {
        if (man == sphere->owner_script) continue;
        const Vec3 place = man->position();
        Player_Script*& foremost = place.x <= 0 ? left : right;
        if (!foremost || place.z < foremost->position().z) foremost = man.get();
    }
    FillRunner(tandemKiri, left);
    FillRunner(tandemKanan, right);
}

void InGameState_Script::UpdateTandem_Remove(Player_Script& val) {
    if (tandemKiri.get() == &val) tandemKiri = nullptr;
    if (tandemKanan.get() == &val) tandemKanan = nullptr;
}

// ---- tackle gate

namespace {
struct TackleBand {
    float from, to;   // z of the ball
};
struct TackleGate {
    float wait_s;
    TackleBand atOnce[4];   // where the computer does not wait
};
constexpr TackleGate kTackleGates[] = {
    // by adaptive level; above these: the last wait and no bands
    {6, {{18, 25}, {35, 50}, {-25, -18}, {-41, -35}}},
    {4, {{19, 26}, {35, 50}, {-26, -19}, {-45, -35}}},
    {2, {{20, 27}, {35, 50}, {-27, -20}, {-50, -35}}},
};
}   // namespace

/// Of the wait: a man who runs at the goal is tackled on his way, and by the better teams again and again.
static float ComputersShareOfWait(const InGameState_Script& match) {
    constexpr float kPercentALevel = 20;
    return match.onTrainingMode ? 1 : 1.4f - 0.25f * match.avgPowerTimLawan / kPercentALevel;
}

bool InGameState_Script::IsTimeToTackle(std::string_view tag) {
    const bool computer = tag == tags::kPlayerLawan;
    if (!computer && tag != tags::kPlayerKita) return false;
    const int level = std::max(levelOfRevengeLawan, 0), lastRow = std::size(kTackleGates) - 1;
    const TackleGate& gate = kTackleGates[std::min(level, lastRow)];
    const auto holdsBall = [z = sphere->position().z](TackleBand band) { return Within(z, band.from, band.to); };
    const bool atOnce = computer && level <= lastRow && std::ranges::any_of(gate.atOnce, holdsBall);

    float& waited_s = computer ? timeToAllowTackleLawan : timeToAllowTackleKita;
    if (!atOnce && waited_s <= (computer ? ComputersShareOfWait(*this) : 1) * gate.wait_s) return false;
    waited_s = 0;
    return true;
}
