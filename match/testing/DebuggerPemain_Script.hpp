#pragma once
#include "engine/core.hpp"

class Player_Script;
class Text;

/// A panel over an outfield player: his number, state, clip and roles.
class DebuggerPemain_Script : public Component {
public:
    void ShowState(Player_Script& player);
    void HideState();

    /// Each is lit while he has that role: marker, blocker, support runner, on his way onside, in an assist.
    Ref<Object> isOnPenjagaan, isOnBlocking, isTandem, isAvoidOffside, isAssistPenerima, isAssistPengumpan;
    Ref<Text> NoNama, StateText, NumOtherText;   ///< number and state; clip; opponents near him
    bool isEnableVal = false;                    ///< it is shown
};
