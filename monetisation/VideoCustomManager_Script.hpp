#pragma once
#include <cstdint>
#include <string>

#include "engine/core.hpp"

class VideoPlayer;
class Widget;

/// A film file and its length.
struct Video_Script {
    std::string path;
    int64_t length = 0;
};

/// The motivational video, from an address in the server's settings. Seen whole, it is paid by the reward manager.
class VideoCustomManager_Script : public Component {
public:
    static inline Instance<VideoCustomManager_Script> instance;
    static constexpr const char* VIDEO_CUSTOM_LAST_PLAY = "VIDEO_CUSTOM_LAST_PLAY";

    void Klik_Play_Video();
    void Klik_Cancel_Video();
    void Klik_Close_Done_Video();
    int64_t GetLastPlay() const;   ///< ms: when it was last seen whole; 0 is never
    void SetLastPlay();

    void onStart() override { start(ReadSettings()); }
    void onUpdate() override;

    std::string url;
    bool enabled = false;       ///< the server's switch
    bool isPlayVideo = false;   ///< it starts in the next frame

    // ---- of the scene
    Ref<Object> videoWindow;
    Ref<VideoPlayer> videoController;
    Ref<Widget> notice;   ///< in place of the picture

private:
    Routine ReadSettings();
    Routine PlayVideo();

    Run playing;
};
