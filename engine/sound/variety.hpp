#pragma once
#include "engine/base/chance.hpp"

/// For sounds that differ each time. Nothing else draws from it, so that no man's looks hang on what was heard.
inline Chance variety;
