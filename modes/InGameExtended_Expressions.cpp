// Joy and sorrow of whole teams, the chant of victory, and the names over the men's heads.
#include "app/AudioManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

// Gives both teams a shared look of joy or sorrow, plays the crowd after a win and switches the
// object that holds the players' names. The two mood setters differ only in which team gets which
// look, and both hand the work to one helper that clears the old looks first.
static auto expressionsExposed = Exposed<InGameExtended>("InGameExtended").FIELD(playerNameParentObject);

/// Who has taken the attempt has a clip of his own.
static void SetMoodOfTeams(InGameExtended& extended, void (Player_Script::*theirs)(), void (Player_Script::*ours)()) {
    // Clears the taker's look too, although the loop below then leaves him out.
    extended.ResetMassalEkspresi();
    // Outside a challenge this is null, so no man of the user's team is passed over.
    const Ref<Player_Script> taker = extended.isOnChallenge() ? extended.challengeExecutor : nullptr;
    for (const auto& man : extended.inGame->oponentsScript) (*man.*theirs)();
    for (const auto& man : extended.inGame->playersScript)
        if (man != taker) (*man.*ours)();
}

void InGameExtended::SetMassalEkspresiKemenangan() {
    SetMoodOfTeams(*this, &Player_Script::SetSedihMassal, &Player_Script::SetBahagiaMassal);
}
void InGameExtended::SetMassalEkspresiKekalahan() {
    SetMoodOfTeams(*this, &Player_Script::SetBahagiaMassal, &Player_Script::SetSedihMassal);
}

void InGameExtended::ResetMassalEkspresi() {
    if (!inGame || !inGame->AreTeamsReady()) return;
    for (const auto& team : {inGame->playersScript, inGame->oponentsScript})
        for (const auto& man : team) {
            man->SetBahagiaMassalOff();
            man->SetSedihMassalOff();
        }
}

Routine InGameExtended::PlayAudioYel_Kemenangan() {
    co_await RealSeconds(1);
    AudioManager_Script::instance->PlayPenontonIntro_Asynced(ClassRuntime::instance->teamKitaId);
    // The length is read only after the intro has been asked for. An intro of 8 s gives 0.75 * 8 +
    // 2 = 8 s of waiting; one of 20 s gives 17.
    co_await RealSeconds(0.75f * AudioManager_Script::instance->getCurrentAudioIntroLength() + 2);
    if (!inGame->OnGameMode) co_return;   // he is back in the menus
    AudioManager_Script::instance->PlayPenontonYel2_Asynced(ClassRuntime::instance->teamKitaId);
}

void InGameExtended::EnablePlayerNameParent(bool val, int) {
    // The wish is kept even when there is no object to switch.
    playerNameParentObject_Val = val;
    if (playerNameParentObject) playerNameParentObject->setActive(val);
}
