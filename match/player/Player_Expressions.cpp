// What starts and ends a player's joy, sorrow, wave and walk-off. Player_Ceremony.cpp plays them.
#include "app/AudioManager_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

// ---- with the whole team

void Player_Script::SetBahagiaMassal() {
    bahagiaMassal = true;
    bahagiaMassalStep = 0;
    bahagiaMassalAnimasi = bahagiaMassalAnimasiArr[no % bahagiaMassalAnimasiArr.size()];
}
void Player_Script::SetBahagiaMassalOff() { bahagiaMassal = false; }

void Player_Script::SetSedihMassal() {
    sedihMassal = true;
    sedihMassalStep = 0;
    sedihMassalAnimasi = sedihMassalAnimasiArr[no % sedihMassalAnimasiArr.size()];
}
void Player_Script::SetSedihMassalOff() { sedihMassal = false; }

// ---- calling for the ball

void Player_Script::SetWavingMotion() {
    constexpr int64_t kBetweenWaves_ms = 8000;
    constexpr SquaredDistance kOneHand = 15_m;
    if (Clock::sinceStart_ms() - waveLastTime < kBetweenWaves_ms) return;
    waveLastTime = Clock::sinceStart_ms();
    animasiWave = distanceToBola < kOneHand ? waveDekat : waveJauh;
    animasiWaveStart = 0;
    isOnWavingAnimasi = true;
    isOnWavingAnimasi_BubbleStep = 0;
}

void Player_Script::SetWavingMotion_Off() {
    if (std::exchange(isOnWavingAnimasi, false))
        PlayAnimator_Rest();   // it is called in every frame: he may be running
}

// ---- before and after the match

void Player_Script::InitPemanasan() { noPemanasan = chance.whole(0, int(arrAnimasiPemanasan.size()) - 1); }

void Player_Script::SetOnEndGame(bool val) {
    isOnEndGamePlayer = val;
    if (!val) return;
    endGameFase = END_GAME_FASE_PRE;
    timeToNextEndGameFase = chance.real(0, 1);   // so they don't all set off on the same foot
}

void Player_Script::AnimateSelebrasiPanggung() { PlayAnimator_Custom("hore"); }

// ---- the commentator's phrases

Routine Player_Script::PlayMix(std::vector<std::string> phrases) {
    return AudioManager_Script::instance->PlayMixAsync(std::move(phrases), 0);
}

Routine Player_Script::PlayMixRapat(std::vector<std::string> phrases) {
    constexpr float kOverlap_s = 0.25f;
    return AudioManager_Script::instance->PlayMixAsync(std::move(phrases), kOverlap_s);
}
