/*
 * Derives the match's difficulty values from score and clock, and marks all players of both teams
 * around the release of a ball. The difficulty methods only write their fields when called, so
 * they must be called again after the score or the minute changes.
 */
#include "match/ball/InGameState_Ball.hpp"

#include <algorithm>

#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"

static auto matchBallExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(levelOfRevengeLawan)
        .FIELD(sasaranShootingPrediksi)
        .FIELD(DISABLE_SERANGAN_KITA)
        .FIELD(DISABLE_SERANGAN_LAWAN)
        .FIELD(isDebugOwnershipSphere)
        .FIELD(isDebugCollider)
        .FIELD(isDebugKiperKita)
        .FIELD(isTraceBananaKick);

static void MarkAllAfterRelease(const MatchPitch& match, bool marked) {
    for (const auto* team : {&match.playersScript, &match.oponentsScript})
        for (const auto& man : *team)
            if (man) man->matikanColliderAfterKick = marked;
}

// At 3:1 the level is 2; level or behind it is 0.
void InGameState_Script::ActivateLevelOrRevengeLawan() { levelOfRevengeLawan = std::max(0, score_kita - score_lawan); }

void InGameState_Script::ForceLevelOfRevengeLawan() {
    constexpr int kFromMinute = 25, kLastMinute = 29, kForcedLevel = 4;
    // The window comes in both halves: minute 72 counts as 27. Outside it the level is left alone.
    const int minuteOfHalf = ScorerTimeHUD::instance->minutes % 45;
    if (minuteOfHalf >= kFromMinute && minuteOfHalf <= kLastMinute) levelOfRevengeLawan = kForcedLevel;
}

// True at 1:2, but false at 1:3 and at 0:0.
void InGameState_Script::SetTingkatKesulitan() { tingkatKesulitan = score_kita > 0 && score_lawan - score_kita < 2; }

void InGameState_Script::MatikanSementaraCollider() {
    timeToMatikanSementara = 0.5f;
    matikanSementaraPosisi = sphere->position();
    MarkAllAfterRelease(*this, true);
}

void InGameState_Script::MatikanSementaraColliderOff() { MarkAllAfterRelease(*this, false); }
