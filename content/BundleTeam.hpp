#pragma once
#include "engine/core.hpp"

/// The record of one team: kits, logos, sounds and the eleven names.
class BundleTeam : public Component {
public:
    static inline bool ENABLE_CACHE = false;        ///< team records stay in the store when it is saved
    static inline bool ENABLE_CACHE_READ = false;   ///< and are taken from there
};
