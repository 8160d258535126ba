#pragma once
#include "engine/core.hpp"

class Player_Script;

/// Player_Script::LookAtCustom with a source other than the man himself: whether he needs a smooth turn, and at which
/// height, is judged from there.
void LookAtCustomFrom(Player_Script& man, const Object& source, Vec3 target);
