/*
 * Passes its strength to the glow when enabled; disabling puts the usual one back.
 */
#include "engine/render/bloom.hpp"

#include "engine/render/finish.hpp"
#include "engine/scene/exposed.hpp"

static auto bloomExposed = Exposed<Bloom>("Bloom").FIELD(strength);

void Bloom::onEnable() { finish::glow(strength); }
void Bloom::onDisable() { finish::glow(finish::kUsualGlow); }
