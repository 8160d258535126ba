#pragma once
#include <functional>

#include "match/control/AssistKind.hpp"
#include "match/control/InGameState_Passes.hpp"
#include "match/player/Player_Script.hpp"

class InGameState_Script;
class Sphere;

/// Steps that the assist's buttons share (InGameState_Assists.cpp).
namespace assists {

void StopAssistPair(MatchAssists& match);
void StartAssist(InGameState_Script& match, Player_Script& passer, Player_Script& receiver, int kind);

/// The user's men meet a high ball with a bicycle kick while headers are off.
int WithoutHeader(const MatchAssistKinds& match, int kind);
/// The carrier, else that team's active man; may be none.
Player_Script* AssistPasser(const Sphere& ball, const Ref<Player_Script>& active);
/// None while the user's team does not have the ball.
Player_Script* PredictUserReceiver(InGameState_Script& match, const Player_Script& passer);
/// False: the press was refused, or there is nobody to pass.
bool PressAssistButton(InGameState_Script& match, const std::function<int(const assist_kind::Pair&)>& kindOf);

}   // namespace assists
