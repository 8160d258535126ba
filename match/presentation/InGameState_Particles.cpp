/*
 * Switches the celebration effects of a match on and off: glitter along the stands, fireworks, the
 * photographers' flashes and the burst at the goal. The glitter is handled in groups of effects by
 * two helpers, and the routines add the waiting before and between those calls. The burst is moved
 * to the end of the goal concerned before it is shown. Its pictures come in turn from the user's
 * own lists, with one counter for each list.
 */
#include "app/AudioManager_Script.hpp"
#include "cosmetics/GolTextureManager_Script.hpp"
#include "engine/render/effect.hpp"
#include "engine/ui/picture.hpp"
#include "match/engine/InGameState_Script.hpp"

namespace {

// StopGlitter leaves the object switched off, so it has to be switched on here before the effect
// is told to play.
void StartGlitter(std::initializer_list<Ref<Effect>> effects, bool loop) {
    for (const auto& effect : effects) {
        effect->loop = loop;
        effect->object().setActive(true);
        effect->play();
    }
}

void StopGlitter(std::initializer_list<Ref<Effect>> effects) {
    for (const auto& effect : effects) {
        effect->loop = false;
        effect->stop();
        effect->object().setActive(false);
    }
}

/// The user's own pictures take turns, beginning with any of them.
void ThrowNextPicture(Effect& burst, const std::vector<ParticleGol>& own, int& counter, const std::string& otherwise) {
    const int count = int(own.size());
    // A negative counter means that none has been shown yet, so the first is drawn at random.
    // Later ones follow in order: with 3 pictures, counter 2 gives (2 + 1) % 3 = 0. The remainder
    // also brings the counter back into range after the list has become shorter.
    if (count > 0) counter = counter < 0 ? looks.whole(0, count - 1) : (counter + 1) % count;
    const PicturePtr picture = count > 0 ? own[size_t(counter)].GetGambar() : nullptr;
    // The default also stands in when the chosen entry has no picture to give. A picture with a
    // path is used by that path, else by its texture.
    burst.picture = !picture ? otherwise : picture->path.empty() ? picture->texture : picture->path;
}

}   // namespace

// ---- glitter along the stands ----

void InGameState_Script::StartParticleGol(bool loop) { StartGlitter({particlesLawan, particlesKita}, loop); }
void InGameState_Script::StopParticleGol() { StopGlitter({particlesLawan, particlesKita}); }
void InGameState_Script::StopParticleGolSamping2() { StopGlitter({particlesSampingDepan, particlesSampingBelakang}); }

void InGameState_Script::StartParticleEndGameWin(bool loop) {
    StartGlitter({particlesSampingDepan, particlesSampingBelakang, particlesLawan, particlesKita}, loop);
}

void InGameState_Script::StopParticleEndGameWin() {
    StopParticleGolSamping2();
    StopParticleGol();
}

void InGameState_Script::StopParticleAwal() { StopParticleEndGameWin(); }

// The glitter lasts from 4.5 s to 13 s of game time after the start. When it loops, the stop at
// the end is what finishes it.
Routine InGameState_Script::DisplayParticleCelebrationGol(bool loop) {
    co_await GameSeconds(4.5f);
    StartParticleGol(loop);
    co_await GameSeconds(8.5f);
    StopParticleGol();
}

Routine InGameState_Script::DisplayParticleCelebrationEndGameWin(bool loop) {
    co_await GameSeconds(1);
    StartParticleEndGameWin(loop);
    co_await GameSeconds(11.5f);
    StopParticleEndGameWin();
}

// ---- fireworks and photographers: all below these objects begins when they are switched on ----

constexpr float kFireworksBegin_s = 0.5f, kFireworksEnd_s = 1.5f;

Routine InGameState_Script::DisplayParticleKembangApiKitaStart() {
    return EnableWithLatency(kembangApiKita, kFireworksBegin_s);
}
Routine InGameState_Script::DisplayParticleKembangApiKitaStop() {
    return DisableWithLatency(kembangApiKita, kFireworksEnd_s);
}
Routine InGameState_Script::DisplayParticleKembangApiLawanStop() {
    return DisableWithLatency(kembangApiLawan, kFireworksEnd_s);
}
Routine InGameState_Script::DisplayParticleKameraStart() { return EnableWithLatency(efekKameraSplash, 2); }

// ---- the burst at the goal ----

Routine InGameState_Script::DisplayParticleGol(bool isBunuhDiri) {
    co_await GameSeconds(0.1f);
    particle = isBunuhDiri ? explodeBunuhDiriNew : startedByKitaKegolan ? explodePetirNew : explodeStarNew;
    // An own goal can fall at either end.
    Object& burst = particle->object();
    const Object& goal = *(startedByKitaKegolan ? gawangKita : gawangLawan);
    const Vec3 place = burst.position();
    // Only the side comes from the goal: a burst at z = 50 goes to z = -50 if the goal's z is
    // negative, and keeps its own distance from the middle.
    burst.place({place.x, place.y, std::copysign(place.z, goal.position().z)}, goal.turn());
    burst.setActive(true);
}

void InGameState_Script::ApplyParticleGol() {
    const auto& own = *GolTextureManager_Script::instance;
    ThrowNextPicture(*matParticleGol, own.listEkspresiGol, particleCounterGol, particleGolDefault);
    ThrowNextPicture(*matParticleKeGolAn, own.listEkspresiKeGolAn, particleCounterKeGolAn, particleKeGolAnDefault);
    ThrowNextPicture(*matParticleGolBunuhDiri, own.listEkspresiGolBunuhDiri, particleCounterGolBunuhDiri,
                     particleGolBunuhDiriDefault);
}

void InGameState_Script::ChangeParticleGol() { particleGolMaterial->picture = particleGolTextureCustom; }

void InGameState_Script::EnableKerlapKerlip_(bool val) {
    enableKerlapKerlip = val;
    kerlapKerlipAtasKepala->setActive(val);   // in any case: others switch it off directly
}

// ---- sounds that go with them ----

Routine InGameState_Script::PlayClapAsync() {
    co_await GameSeconds(1.5f);
    AudioManager_Script::instance->PlayAudioApplause_Asynced();
}
