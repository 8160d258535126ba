/*
 * Fills, shows and hides a small panel that follows one player's head. ShowState writes the man's
 * role flags, number, state name, clip and trigger count on every call, but attaches and lights
 * the panel just on the first call after it was hidden. The flag isEnableVal carries that
 * knowledge between ShowState and HideState, so both can be called every frame without harm.
 */
#include "match/testing/DebuggerPemain_Script.hpp"

#include "engine/ui/widgets.hpp"
#include "match/player/Player_Script.hpp"

static auto debuggerExposed =
    Exposed<DebuggerPemain_Script>("DebuggerPemain_Script")
        .FIELD(isOnPenjagaan)
        .FIELD(isOnBlocking)
        .FIELD(isTandem)
        .FIELD(isAvoidOffside)
        .FIELD(isAssistPenerima)
        .FIELD(isAssistPengumpan)
        .FIELD(NoNama)
        .FIELD(StateText)
        .FIELD(NumOtherText);

static const char* NameOf(Player_State state) {
    // The value of the state is the index, so the names must stand in the order of the enum. The
    // assertion below notices a changed count, but not two names swapped.
    constexpr std::array kNames{
        "OPENING_CEREMONY",
        "PREPARE_TO_KICK_OFF",
        "KICK_OFFER",
        "RESTING",
        "GO_ORIGIN",
        "CONTROLLING",
        "BLOCKING",
        "PASSING",
        "SHOOTING",
        "MOVE_AUTOMATIC",
        "ONE_STEP_BACK",
        "STOLE_BALL",
        "OPONENT_ATTACK",
        "PICK_BALL",
        "CHANGE_DIRECTION",
        "THROW_IN",
        "CORNER_KICK",
        "TACKLE",
        "TACKLE_AND_SHOOT",
        "GOL_CELEBRATE",
        "MOVE_TIKI_TAKA",
        "MOVE_TIKI_TAKA_LAWAN",
        "CLOSING",
        "MOVE_BACK",
        "BERTAHAN_LENGKET",
        "HEADING",
        "OTHER",
        "PINALTI",
        "CHALLENGE",
        "PLAY_STYLE",
        "RESTING_AFTER_SHOOT",
        "LAWAN_JEMPUT_BOLA_ASSIST",
        "STOLE_BALL_REST"};
    static_assert(kNames.size() == size_t(Player_State::STOLE_BALL_REST) + 1);
    return kNames[size_t(state)];
}

void DebuggerPemain_Script::ShowState(Player_Script& player) {
    constexpr Vec3 kOverHead_m{0, 0.6f, 0};
    constexpr Vec2 kAside{-5, 10};
    isOnPenjagaan->setActive(player.isOnPenjagaan);
    isOnBlocking->setActive(player.isPemainBlocker);
    isTandem->setActive(player.isOnTandem);
    isAvoidOffside->setActive(player.isAvoidOffside);
    isAssistPenerima->setActive(player.isOnAssistPenerima);
    isAssistPengumpan->setActive(player.isOnAssistPengumpan);
    NoNama->text(text(player.no, ". ", NameOf(player.state)));
    StateText->text(player.stateLastKnown);
    NumOtherText->text(text(player.mapTriggerLain.size()));
    // exchange sets the flag and hands back its old value: while the panel is already up, the call
    // ends here with fresh texts and does not attach it again.
    if (std::exchange(isEnableVal, true)) return;
    object().get<Widget>()->follow(Ref<Object>(player.object()), "Head", kOverHead_m, kAside);
    object().setActive(true);
}

void DebuggerPemain_Script::HideState() {
    if (std::exchange(isEnableVal, false)) object().setActive(false);
}
