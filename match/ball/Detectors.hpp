#pragma once
#include <string>

#include "core/OrderedMap.hpp"
#include "engine/core.hpp"

class InGameState_Script;
class Player_Script;

/// One of the eight sectors round a carrier: tells him of opponents who come into it and leave it.
class Detector_Script : public Component {
public:
    void onWake() override;
    void onEnter(Object& other) override;
    void onExit(Object& other) override;

    int no = 0;   ///< 1 ahead, then clockwise to 8
    Ref<Player_Script> player;
};

/// The ring round a player: tells him who of both teams is near.
class DetectorPemain_Script : public Component {
public:
    void onWake() override;
    void onEnter(Object& other) override;
    void onExit(Object& other) override;

    Ref<Player_Script> player;
    int no = 0;                                               ///< his number
    OrderedMap<std::string, std::string> mapNumberOnString;   ///< the texts that count as a player's number

private:
    std::string NumberTextOf(const Object& other) const;   ///< empty for whoever is no player
};

/// A zone at the computer's goal: notices whether the carrier's pointer aims into it.
class ArahShootStatic_Script : public Component {
public:
    void onStart() override;
    void onStep() override;
    void onUpdate() override;

    Ref<InGameState_Script> inGame;
    bool isUpdatePosisi = false;   ///< a change waits to be reported
    bool isInsideGawangTarget = false;
    Ref<Object> pointer;   ///< a beam along its forward; no body, or the ball would feel it
};
