#include <algorithm>

#include "match/tactics/Tactics.hpp"

using namespace tactics;

static auto testLayoutExposed =
    Exposed<InGameExtended>("InGameExtended")
        .FIELD(posisiFormasiTestControlling)
        .HANDLER(ATestPlacePosisiFormasiTestControlling);

static constexpr Vec3 kCentreSpot{0, kStandingHeight, 0};
static constexpr int kUserKickOffOrder[] = {9, 7, 8, 6, 5, 4};   // the first kicks, one of the next three receives

static void CastKickOff(InGameState_Script& match, Player_Script& kicker, Player_Script& receiver) {
    kicker.object().place(kCentreSpot);
    kicker.initialPosition = kCentreSpot;
    kicker.SetAfterGoalKicker();
    kicker.isAfterGoalKickerTarget = receiver;
    if (match.startedByKitaKegolan) match.Do_Assist_Kita_As_Penerima(receiver);
    else match.Do_Assist_Lawan_As_Penerima(receiver);
    kicker.isOnKickOffPosition = receiver.isOnKickOffPosition = true;
}

static void HandBallToKickOffer(Sphere& ball, Player_Script& kicker, Player_Script& receiver) {
    kicker.state = Player_State::KICK_OFFER;
    ball.kickFlagTime = 0;   // whoever waited with it before has kept it up, and the ball would refuse
    ball.GiveTo(kicker);
    kicker.LookAtCustom(receiver.position());
    kicker.noTargetKita = kicker.noTargetKitaKickOff = receiver.no;
    receiver.initialPosition = receiver.position();
}

void InGameExtended::PlaceKickOffPosition() {
    InGameState_Script& match = *inGame;
    sphere->SetPosition(kCentreSpot);
    const auto nearestOfComputer = match.GetPemainTerdekatZero(match.oponentsScript);
    const auto inOrder = [&](int place) -> Player_Script& {
        return *(match.startedByKitaKegolan ? match.playersScript[kUserKickOffOrder[place]] : nearestOfComputer[place]);
    };
    Player_Script& kicker = inOrder(0);
    Player_Script& receiver = inOrder(Percent() % 3 + 1);

    CastKickOff(match, kicker, receiver);
    passerIndex = kicker.no;
    passedIndex = receiver.no;
    if (match.startedByKitaKegolan || match.startedByOponentKegolan) {
        passerScript = kicker;
        passedScript = receiver;
        HandBallToKickOffer(*sphere, kicker, receiver);
    }
    sphere->rgBody->place(kicker.position() + kicker.forward() * 0.1f);
    sphere->Stop();
    sphere->object().turn({});
}

bool InGameExtended::IsPrepareToKickOffReady() const {
    const auto rests = [](const Ref<Player_Script>& man) { return man && man->state == Player_State::RESTING; };
    return rests(passerScript) && rests(passedScript);
}

void InGameExtended::clearPosisiKickOffPemain(std::string_view tag) {
    constexpr float kClearance = 5;
    for (const auto& man : TeamTagged(*inGame, tag)) {
        Vec3 place = man->position();
        place.z = man->isPlayerKita ? std::min(place.z, -kClearance) : std::max(place.z, kClearance);
        man->object().place(place);
    }
}

// ---- one team in order

template <class Key>
static std::vector<PlayerInfo> OrderedBy(const Team& team, Key PlayerInfo::* key) {
    std::vector<PlayerInfo> rows(team.size());
    for (size_t i = 0; i < team.size(); ++i) {
        const Player_Script& man = *team[i];
        rows[i].no = man.no;
        rows[i].distanceToBola = man.distanceToBola;
        rows[i].distanceToGawangSendiri = man.distanceToGawangSendiri;
        rows[i].distanceToGawangLawan = man.distanceToGawangLawan;
        rows[i].num_trigger_other = int(man.mapTriggerLain.size());
        rows[i].valueable_posisi_trigger = float(rows[i].num_trigger_other);
    }
    std::ranges::stable_sort(rows, {}, key);
    return rows;
}

std::vector<PlayerInfo> InGameExtended::GetOrderedPlayerByDistanceToBola(std::string_view tag) const {
    return OrderedBy(TeamTagged(*inGame, tag), &PlayerInfo::distanceToBola);
}

std::vector<PlayerInfo> InGameExtended::GetOrderedPlayerByDistanceToGawangSendiri(std::string_view tag) const {
    return OrderedBy(TeamTagged(*inGame, tag), &PlayerInfo::distanceToGawangSendiri);
}

std::vector<PlayerInfo> InGameExtended::GetOrderedPlayerByPosisiToGawangSendiri(std::string_view tag) const {
    return GetOrderedPlayerByDistanceToGawangSendiri(tag);
}

std::vector<PlayerInfo> InGameExtended::GetOrderedPlayerByPosisiToGawangLawan(std::string_view tag) const {
    return OrderedBy(TeamTagged(*inGame, tag), &PlayerInfo::distanceToGawangLawan);
}

std::vector<PlayerInfo> InGameExtended::GetOrderedPlayerByFreeNum(std::string_view tag) const {
    return OrderedBy(TeamTagged(*inGame, tag), &PlayerInfo::valueable_posisi_trigger);
}

// ---- a layout to try the controls in

void InGameExtended::PlacePemainPinggirLapangan() {
    constexpr int kInARow = 6;
    for (int no = 0; no < kOutfieldPlayers; ++no) {
        const float x = -30 + 12.0f * (no % kInARow), depth = no < kInARow ? 35 : 25;
        inGame->players[no]->place({x, 0, -depth});
        inGame->oponents[no]->place({x, 0, depth});
    }
}

void InGameExtended::ATestPlacePosisiFormasiTestControlling() {
    PlacePemainPinggirLapangan();
    sphere->Free();
    sphere->setKinematic(false);
    sphere->rgBody->place(posisiFormasiTestControlling.at(0)->position());
    inGame->players[3]->place(posisiFormasiTestControlling.at(1)->position());
}
