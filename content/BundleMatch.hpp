#pragma once
#include "engine/core.hpp"

/// The record of one competition, and its button on the home screen.
class BundleMatch : public Component {
public:
    static inline bool ENABLE_CACHE = false;        ///< competition records stay in the store when it is saved
    static inline bool ENABLE_CACHE_READ = false;   ///< and are taken from there
};
