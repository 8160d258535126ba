#pragma once
#include <cstdint>

#include "engine/core.hpp"

/// The player of the motivational video: still to be built.
class VideoCustomManager_Script : public Component {
public:
    static inline Instance<VideoCustomManager_Script> instance;
    void Klik_Play_Video() {}
    void Klik_Close_Done_Video() {}
    int64_t GetLastPlay() const { return 0; }   ///< ms: when it was last seen whole; 0 is never
    void SetLastPlay() {}
};
