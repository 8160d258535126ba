#pragma once
#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"

/// One of the twenty outfield players: who he is, what he is doing, and how he does it.
class Player_Script :   // fields by theme
                        // life cycle and frame
                        // moving, turning and clips
                        // passes, shots and assists
                        // the user's carrier
                        // the computer's carrier
                        // places in the team, marking and tackles
                        // ball contacts and detectors
                        // labels, bubbles and celebrations
                        // challenges
                        // the engine's part
                        public Component {
public:
    static constexpr int order = update_order::kPlayers;

    // ==== life cycle and frame

    // ==== moving, turning and clips

    // ==== passes, shots and assists

    // ==== the user's carrier

    // ==== the computer's carrier

    // ==== places in the team, marking and tackles

    // ==== ball contacts and detectors

    // ==== labels, bubbles and celebrations

    // ==== challenges

private:
    // ==== life cycle and frame

    // ==== moving, turning and clips

    // ==== passes, shots and assists

    // ==== the user's carrier

    // ==== the computer's carrier

    // ==== places in the team, marking and tackles

    // ==== ball contacts and detectors

    // ==== labels, bubbles and celebrations

    // ==== challenges
};
