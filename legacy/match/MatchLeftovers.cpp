/*
 * Sets a crowd in motion out of step: at the start each active figure below the object gets a
 * random clip and a random moment in it. The other types are registered by name but have no
 * behaviour of their own.
 */
#include "legacy/match/MatchLeftovers.hpp"

#include "engine/animation/animator.hpp"

static auto audienceExposed = Exposed<Audience>("Audience");
static auto repositionExposed = Exposed<FormasiReposisi_Script>("FormasiReposisi_Script");
static auto playerManagerExposed = Exposed<PlayerManager_Script>("PlayerManager_Script");
static auto sombraExposed = Exposed<Sombra_Script>("Sombra_Script").FIELD(prueba);
static auto playerBoundaryExposed = Exposed<PlayerBoundary>("PlayerBoundary");
static auto shotDirectionExposed = Exposed<ArahShootDinamis_Script>("ArahShootDinamis_Script");

constexpr float kLatestCrowdStart_s = 3;

void Audience::onStart() {
    for (const auto& figure : findAll<Animator>(object())) {
        if (!figure->object().active()) continue;
        const std::string& clip = looks.pick(names);   // all of them go round by themselves
        figure->play(clip);
        // The seconds are divided by the clip's length to give a share of it: 1.5 s into a 6 s
        // clip is 0.25.
        figure->seek(looks.real(0, kLatestCrowdStart_s) / figure->length_s(clip));
    }
}

Routine FormasiReposisi_Script::initFormasi() { co_await GameSeconds(1); }
