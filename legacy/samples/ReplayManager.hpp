#pragma once
#include "engine/ui/widgets.hpp"
#include "legacy/OldTools.hpp"
#include "legacy/samples/Timelines.hpp"

namespace Replay {

/// Lets the entities of its scene record their first three seconds, then plays those back along a slider.
class ReplayManager : public Component {
public:
    static inline Ref<ReplayManager> Singleton;

    float GetCurrentTime() const { return float(Clock::now - _startTime); }
    void Play();
    void Pause();
    void ReplayReplay();   ///< from the start
    void SetCursor(float value);

    void onWake() override;
    void onStart() override;
    void onUpdate() override;

    int recordRate = 120;   ///< samples a second, at most one a frame
    bool isRecording = false, isPlaying = false;
    Signal<float> OnReplayTimeChange;
    Signal<> OnReplayStart;

    Ref<Widget> _replayCanvas;
    Ref<Button> _play, _pause, _replay;
    Ref<Text> _timestamp;
    Ref<Widget> _handle;   ///< marks the slider's place while the pointer is near

private:
    void ListenToWidgets();
    Routine StartReplay();
    void MoveSlider(float value);
    void RefreshTimer();
    float Length_s() const { return float(_endTime - _startTime); }

    Ref<Slider> _slide;
    bool wasPlaying = true;               // when the slider was pressed
    bool replayReplayAvailable = false;   // at the end: the replay button is shown
    double _startTime = 0, _endTime = 0;
    FreshPress space;
};

/// Records its object; in the replay nothing else moves that.
class ReplayEntity : public Component {
public:
    void Replay(float t) { data.Set(t, object()); }
    void OnReplayStart();
    void onEnable() override;

    RecordData data;

private:
    Routine Recording();
};

}   // namespace Replay
