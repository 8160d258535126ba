// The computer's usual carrier deep in his own half: he runs along curves from one free spot to the next and keeps
// looking for a pass, which he plays at once.
#include <algorithm>

#include "match/tactics/ComputerCarrier.hpp"

using namespace tactics;

static constexpr SquaredDistance kTimeToTurn = rootOf(15), kSpotReached = rootOf(9.26f);   // 3.9 and 3.04 m
static constexpr float kWorthATurn_deg = 8;   // to the right; a spot to his left he takes on the run

static bool PassesToAnybody(Player_Script& man) { return man.ValidatePassingOrAssist(true, false); }
static bool PassesToFreeMan(Player_Script& man) { return man.ValidatePassingOrAssist(false, false); }
static bool PassesToFreeManAhead(Player_Script& man) { return man.ValidatePassingOrAssist(true, true); }

static Frame PlayIntendedPass(Player_Script& man) {
    if (man.oponentAction != OPO_ACTION::PASSING) return Frame::GoesOn;
    ReleasePass(man);
    return Frame::Ends;
}

/// Pressed, he passes to a free man, or lobs it well ahead: what is lost there is lost far from his goal.
static Frame ClearUnderPressure(Player_Script& man) {
    constexpr float kAhead_m = 12;
    const float z = man.position().z;
    if (UsersManToBall(man, kNobodyNear) > 5_m) return Frame::GoesOn;
    if (PassesToFreeMan(man)) return Frame::Ends;
    const Men ahead = MatesWho(
        man, [z](auto& mate) { return Within(mate.distanceToBola, 18_m, 50_m) && mate.position().z < z - kAhead_m; });
    if (ahead.empty()) return Frame::GoesOn;
    man.noTargetLawan =
        (*std::ranges::min_element(ahead, {}, [](const auto* mate) { return OpponentsAround(*mate); }))->no;
    man.isOnTikiTaka_JumpHigh = true;
    man.SetOponentAction(OPO_ACTION::PASSING);
    return Frame::Ends;
}

static void AgeRun(Player_Script& man, float dt_s) {
    man.oponentLariDuration += dt_s;
    man.oponentKuasaiBola += dt_s;
}

static Frame StandAndTurn(Player_Script& man, float dt_s) {
    if (!man.oponentLariDiemDulu) return Frame::GoesOn;
    man.oponentLariDiemDuluDuration += dt_s;
    man.LookAtCustom(man.GetArahLari_Last());
    man.oponentLariDiemDulu = man.GetAngle(man.arahLariOponent) >= kWorthATurn_deg &&
                              man.oponentLariDiemDuluDuration < 2.2f && UsersManToBall(man, kNobodyNear) > kTimeToTurn;
    if (!man.oponentLariDiemDulu) return Frame::GoesOn;
    if (Minute() % 6 < 3) man.PlayAnimator_RestGuard();
    else man.PlayAnimator_Rest();
    return Frame::Ends;
}

static void RunAlongCurve(Player_Script& man) {
    man.distanceToArahLariOponent = squaredDistance(man.position(), man.GetArahLari_Last());
    if (man.distanceToArahLariOponent < 1_m) man.AnimateRunningBlend(RUNNING_STATE::IDDLE);
    else man.animateRunningAsOwner(0, man.GetArahLari_UpdateStack());
}

/// Near his spot he picks the next, or passes when that leads nowhere.
static Frame FinishRun(Player_Script& man) {
    if (man.distanceToArahLariOponent >= 3_m) return Frame::GoesOn;
    RunToSpot(man, man.CariLokasiAman());
    const float angle_deg = man.GetAngle(man.arahLariOponent);
    if (angle_deg >= kWorthATurn_deg && man.mapTriggerLain.empty()) {
        man.LookAtCustom(man.arahLariOponent);
        man.oponentLariDiemDulu = true;
        man.oponentLariDiemDuluDuration = angle_deg >= 30 ? 0 : 1;
    }
    const bool leadsNowhere = squaredDistance(man.position(), man.arahLariOponent) <= kSpotReached;
    return leadsNowhere && PassesToAnybody(man) ? Frame::Ends : Frame::GoesOn;
}

static void EvadeOpponents(Player_Script& man) {
    const auto usersMan = UsersManToBall(man, kNobodyNear);
    if (!man.isKetemuLainSangatDekat && usersMan <= 4_m) {
        man.isKetemuLainSangatDekat = true;
        RunToSpot(man, man.CariLokasiAman_HindariLawan());
    } else if (UsersManToBall(man, 0_m) >= 7_m) {
        man.isKetemuLainSangatDekat = false;
    }
    if (!man.isKetemuTriggerLain) {
        man.isKetemuTriggerLain = true;
        man.isKetemuTriggerLainDuration = 0;
        man.isKetemuTriggerTerlaluDekat = false;
        RunToSpot(man, man.CariLokasiAman());
    }
    if (usersMan <= 5_m && !man.isKetemuTriggerTerlaluDekat && !man.mapMataAngin.empty()) {
        man.isKetemuTriggerTerlaluDekat = true;
        RunToSpot(man, man.CariLokasiAman_HindariLawan());
    }
    if (man.oponentLariDuration >= 5) RunToSpot(man, man.CariLokasiAman());
}

static void DecideInCompany(Player_Script& man, float dt_s) {
    EvadeOpponents(man);
    man.isKetemuTriggerLainDuration += dt_s;
    if (man.isKetemuTriggerLainDuration > 5) PassesToAnybody(man);
}

static void DecideAlone(Player_Script& man) {
    if (man.isKetemuTriggerLain || man.oponentKuasaiBola > 10) {
        if (man.oponentLariDuration >= 6) PassesToAnybody(man);
        else PassesToFreeMan(man);
        man.isKetemuTriggerLain = man.isKetemuLainSangatDekat = false;
    }
    if (man.inGame->tingkatKesulitan < 1) return;
    if (man.distanceToArahLariOponent < 2_m) PassesToAnybody(man);
    else if (Minute() >= 30) PassesToFreeManAhead(man);
}

void tactics::PlayStrategyB(Player_Script& man) {
    const float dt_s = Clock::delta;
    if (PlayIntendedPass(man) == Frame::Ends) return;
    AgeRun(man, dt_s);
    if (ClearUnderPressure(man) == Frame::Ends) return;
    if (StandAndTurn(man, dt_s) == Frame::Ends) return;
    RunAlongCurve(man);
    if (FinishRun(man) == Frame::Ends) return;
    if (OpponentsAround(man) > 0) DecideInCompany(man, dt_s);
    else DecideAlone(man);
}
