// Whom a pass goes to, how it begins, and where the passer runs afterwards.
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/KickParts.hpp"
#include "modes/InGameExtended.hpp"

using namespace kicks;

// ---- starting it

/// The man whose number he holds. One who holds none chooses now, so that he turns to where the ball will go.
static Player_Script& HeldReceiver(Player_Script& man) {
    int& number = man.isPlayerKita ? man.noTargetKita : man.noTargetLawan;
    if (!IsNumber(number) || number == man.no) number = DrawTeamMate(man);
    return *OwnTeam(man)[number];
}

static void TurnIntoPass(Player_Script& man, Vec3 target) {
    constexpr float kWithoutTurn_deg = 40;
    man.isOnLookAtAnimated_Target = atHeight(target, man.position().y);   // he turns on during the wind-up
    if (std::abs(man.GetAngle(target)) < kWithoutTurn_deg || !man.RunningBlendOn) {
        man.LookAtCustom_Biasane(target);
        return man.PlayAnimator_Custom(kPassClip);
    }
    man.isOnLookAtValidation =
        man.RunningBlendLastState == RUNNING_STATE::IDDLE_GUARD || man.RunningBlendLastState == RUNNING_STATE::IDDLE;
    if (man.isOnLookAtValidation) return man.SetIsOnLookAtValidation_Target(target);
    man.SetOnLookAtAnimated(true, target);
    man.isOnLookAtAnimated_RunAndPass = true;
}

void Player_Script::StepIntoPass() {
    SetSTATE_PASSING();
    temporallyUnselectable = true;
    timeToBeSelectable = 1;
}

void Player_Script::SetSTATE_PASSING(Vec3 target) {
    state = PASSING;
    InGameExtended::instance->isBolaOnProcessPassOrShoot = true;
    InGameExtended::instance->isBolaOnProcessPassOrShootTime = 1.5f;
    isOnLookAtAnimated_TouchAndPass = target != Vec3{} && target != kNoPoint;
    if (!isOnLookAtAnimated_TouchAndPass) {
        const Player_Script& receiver = HeldReceiver(*this);
        target = receiver.position();
        if (inGame->isDebugGameplay) Trace(*this, "SeStatePassing {0} ke {1} | {2}", nama, receiver.no, receiver.nama);
    }
    if (inGame->isDebugGameplay)
        Trace(
            *this,
            "SeStatePassing {0} | sudut {1} | arah {2}  -- dist {3} || RunningBlendOn {4} - RunningBlendLastState {5}",
            nama, GetAngle(target), target, distance(position(), target), RunningBlendOn, int(RunningBlendLastState));
    TurnIntoPass(*this, target);
}

// ---- the user's receiver

Vec3 Player_Script::GetPassKitaPosisiTarget() {
    if (inGame->sasaranPassingTouch != kNoPoint) return inGame->sasaranPassingTouch;
    RevalidatePrediksiPassingNo();
    noTargetKita = inGame->prediksiPassingNo;
    return inGame->players[noTargetKita % kOutfieldPlayers]->position();
}

void Player_Script::RevalidatePrediksiPassingNo() {
    int& predicted = inGame->prediksiPassingNo;
    if (predicted < 0 || predicted == no) predicted = inGame->GetSasaranPassingMode2(tag, no);
    if (predicted < 0 || predicted == no) predicted = DrawTeamMate(*this);
}

void Player_Script::GetPassTargetAndAnimasiPrePass_Kita(Vec3 target) {
    passingKitaPreAnimasi = TurnClipBeforePass(GetAngle(target));
}

// ---- receivers of both teams

int Player_Script::GetTargetPassing() {
    constexpr int kLastEarlyMinute = 9;
    constexpr SquaredDistance kTooNear = 8_m;
    std::vector<PlayerInfo> order = InGameExtended::instance->GetOrderedPlayerByPosisiToGawangLawan(tag);
    if (ScorerTimeHUD::instance->minutes <=
        kLastEarlyMinute) {   // a match begins slowly: every other front man is left out
        const int leftOut = passingOnAreaSendiriCounter++ % 2 == 1 ? 2 : 3;
        for (int place = 0; place < leftOut; ++place) order.erase(order.begin() + place);
    }
    ++targetPassingSourceType;

    const size_t first = chance.whole(0, isPlayerKita ? 5 : 3);
    const auto at = [&](size_t further) { return order[(first + further) % order.size()].no; };
    int chosen = at(0) == no ? at(1) : at(0);
    if (OwnTeam(*this)[chosen]->distanceToBola < kTooNear) chosen = at(2);
    return chosen == no ? at(3) : chosen;
}

Player_Script* Player_Script::GetPlayerTerdekat(Vec3 point) const {
    Player_Script* nearest = nullptr;
    SquaredDistance least = rootOf(INFINITY);
    for (const auto& mate : OwnTeam(*this))
        if (const auto gap = squaredDistance(mate->position(), point); mate->no != no && gap < least)
            nearest = mate.get(), least = gap;
    return nearest;
}

Player_Script* Player_Script::GetPlayerTerdekatKitaKeArahGawangMusuh(SquaredDistance minimumDistance) const {
    std::vector<Player_Script*> ahead;
    for (const auto& mate : OwnTeam(*this))
        if ((mate->position().z - position().z) * AttackSign() > 0 && mate->distanceToBola > minimumDistance)
            ahead.push_back(mate.get());
    return ahead.empty() ? nullptr : chance.pick(ahead);
}

void Player_Script::SetDekatiSasaranPassing(Vec3 point, Player_Script& passer) {
    sasaranPassingByTouchPosition = point;
    sasaranPassingByTouchTarget = this;
    sasaranPassingByTouchSumber = passer;
}

// ---- after the pass

void Player_Script::StartAfterPassing(Vec3 target) {
    constexpr float kBeyondReceiver_m = 10, kAfterBackPass_m = 7;
    isOnPenjagaan_targetNyampe = false;
    isAfterPassing = true;
    isAfterPassingDuration = 0;
    state = MOVE_AUTOMATIC;

    const float sign = AttackSign(), deepest_m = float(42 + no % 5);
    Vec3 run = position();
    run.z = (target.z - run.z) * sign > 0 ? target.z + kBeyondReceiver_m * sign : run.z + kAfterBackPass_m * sign;
    run.z = std::clamp(run.z, -deepest_m, deepest_m);
    if (const float rightWing_m = run.x * sign; rightWing_m > 30)
        run.x = (rightWing_m > 38 ? 10 : 20) * sign;   // he cuts inside
    afterPassingTarget = run;

    inGame->SetOnAfterPassing(*this);
    RunningSpeedCurrent = 2.8f;
}

float Player_Script::GetArah(const Object& from, Vec3 point) {
    return signedAngle(from.forward(), point - from.position());
}
