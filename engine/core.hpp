#pragma once
/// What nearly every file of the game needs from the engine.
#include "engine/base/chance.hpp"
#include "engine/base/log.hpp"
#include "engine/base/math.hpp"
#include "engine/scene/clock.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/object.hpp"
#include "engine/scene/workers.hpp"
#include "engine/scene/world.hpp"
