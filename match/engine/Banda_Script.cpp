#include "match/engine/Banda_Script.hpp"

#include "app/AudioManager_Script.hpp"
#include "commentary/ClassKomentar.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/LineTriggers.hpp"
#include "match/player/Player_Script.hpp"

static auto touchLineExposed = Exposed<Banda_Script>("Banda_Script");

static constexpr float kLiesOverTouchLine_s = 2.3f;   // a ball that came out while play was stopped

/// True when no match is being played, but an attempt or a penalty.
static bool MissOverTouchLine(InGameState_Script& game) {
    const bool attempt = lines::IsAttemptRunning(game);
    if (attempt ? lines::MissAttempt(*game.inGameExtended) : lines::MissPenalty(game))
        AudioManager_Script::instance->PlayAudioApplause_Asynced();
    return attempt;
}

static void GiveThrowIn(InGameState_Script& game) {
    game.AwardThrowIn();
    if (const auto words = ClassKomentar::getInstance().PushKomentarTarselLemparanDalam(); !words.empty())
        AudioManager_Script::instance->PlayMix(words);
}

void Banda_Script::onStart() { sphere = Sphere::instance.get(); }

void Banda_Script::onEnter(Object& other) {
    InGameState_Script* game = lines::RunningMatch();
    if (!game) return;
    if (Player_Script* man = lines::StrayPlayer(*game, other)) {
        const Vec3 from = man->position();
        lines::SendBack(*man, {std::copysign(30.0f, from.x), from.y, from.z + chance.real(-5, 5)});
    }
    if (other.tag != tags::kBall || MissOverTouchLine(*game) || game->state != InGameState::PLAYING) return;
    GiveThrowIn(*game);
    AudioManager_Script::instance->PlayAudioApplause_Asynced();
}

void Banda_Script::onStay(Object& other) {
    InGameState_Script* game = lines::RunningMatch();
    if (!game || other.tag != tags::kBall || MissOverTouchLine(*game)) return;
    if (lines::HasLainTooLong(*game, timeOnBallOutsideStay, kLiesOverTouchLine_s)) GiveThrowIn(*game);
}

void Banda_Script::onExit(Object& other) {
    if (other.tag == tags::kBall) timeOnBallOutsideStay = 0;
}
