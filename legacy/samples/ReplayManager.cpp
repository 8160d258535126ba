/*
 * Records a scene for a short time and then lets the player scrub through it. While isRecording is
 * set, each entity samples its own object by the manager's clock; then the manager fixes the
 * length, shows the canvas and sends OnReplayStart, at which entities switch off what else would
 * move them. From then on the slider holds the current time: playing, dragging and restarting lead
 * to SetCursor, which sends OnReplayTimeChange, and entities set their pose from that. The manager
 * must wake before an entity is enabled, since entities reach it through Singleton.
 */
#include "legacy/samples/ReplayManager.hpp"

#include "engine/animation/animator.hpp"
#include "engine/input/input.hpp"
#include "engine/physics/physics.hpp"
#include "engine/ui/ui.hpp"
#include "legacy/samples/Props.hpp"

namespace Replay {
namespace {
auto managerExposed =
    Exposed<ReplayManager>("ReplayManager")
        .FIELD(recordRate)
        .FIELD(isPlaying)
        .FIELD(_replayCanvas)
        .FIELD(_play)
        .FIELD(_pause)
        .FIELD(_replay)
        .FIELD(_timestamp)
        .FIELD(_handle);
auto entityExposed = Exposed<ReplayEntity>("ReplayEntity");

constexpr float kRecorded_s = 3;
constexpr float kHandleWay = 576;   // units from one end of the slider to the other

/// The hidden one of the pair stands before the shown one.
void SwapButtons(Button& hidden, Button& shown) {
    hidden.hide();
    shown.show();
    const auto row = shown.object().parent()->children();
    const auto placeOf = [row](const Button& button) {
        return size_t(std::ranges::find(row, &button.object()) - row.begin());
    };
    if (placeOf(hidden) > placeOf(shown)) hidden.object().moveTo(placeOf(shown));
}

std::string MinutesAndSeconds(float time_s) {
    const auto twoFigures = [](long number) { return text(number < 10 ? "0" : "", number); };
    return text(twoFigures(long(time_s / 60)), ":", twoFigures(std::lround(std::fmod(time_s, 60.f))));
}
}   // namespace

void ReplayManager::onWake() {
    if (!Singleton) Singleton = this;
}

void ReplayManager::onStart() {
    // A second manager found Singleton taken when it woke, so it removes its object here before it
    // records or listens to anything.
    if (Singleton.get() != this) return destroy(object());
    isRecording = true;
    _startTime = Clock::now;
    // The slider must be found before ListenToWidgets uses it; at(0) throws if the canvas holds
    // none.
    _slide = findAll<Slider>(_replayCanvas->object()).at(0);
    ListenToWidgets();
    start(StartReplay());
}

void ReplayManager::ListenToWidgets() {
    _play->onTap(this, [this] { Play(); });
    _pause->onTap(this, [this] { Pause(); });
    _replay->onTap(this, [this] { ReplayReplay(); });
    _slide->onChanged(this, [this](float value) { SetCursor(value); });
    // The old state must be read before Pause clears it, or releasing the slider would never
    // resume.
    _slide->onPress(this, [this] { wasPlaying = isPlaying, Pause(); });
    _slide->onRelease(this, [this] {
        if (wasPlaying) Play();
    });
    _slide->onEnter(this, [this] { _handle->show(); });
    _slide->onExit(this, [this] { _handle->hide(); });
}

Routine ReplayManager::StartReplay() {
    co_await GameSeconds(kRecorded_s);
    // The end comes from the same clock as the samples, so the slider's range fits their times
    // even when the wait runs a little over three seconds.
    _endTime = Clock::now;
    isRecording = isPlaying = false;
    _replayCanvas->show();
    _slide->range(0, Length_s());
    OnReplayTimeChange.send(0);
    RefreshTimer();
    OnReplayStart.send();
}

void ReplayManager::onUpdate() {
    if (isPlaying) MoveSlider(_slide->value() + Clock::delta * Clock::scale);
    if (!space.Began(Input::held("Space")) || isRecording) return;
    if (isPlaying) Pause();
    else Play();
}

void ReplayManager::MoveSlider(float value) {
    const float before = _slide->value();
    _slide->value(value);
    // The slider's own value is compared, not the one asked for, so nothing is sent when it has
    // not moved.
    if (_slide->value() != before) SetCursor(_slide->value());
}

void ReplayManager::Pause() {
    Ui::focus(_slide.get());
    // Buttons change places only if it was playing; a second Pause leaves them alone.
    if (std::exchange(isPlaying, false)) SwapButtons(*_pause, *_play);
}

void ReplayManager::Play() {
    Ui::focus(_slide.get());
    // At the end there is nothing left to play, which is why ReplayReplay moves the slider to 0
    // before it calls Play.
    if (isPlaying || _slide->value() == Length_s()) return;
    isPlaying = true;
    SwapButtons(*_play, *_pause);
}

void ReplayManager::ReplayReplay() {
    MoveSlider(0);
    replayReplayAvailable = false;
    _replay->hide();
    Play();
}

void ReplayManager::SetCursor(float value) {
    RefreshTimer();
    // Leaving the end brings the play button back; if the value is still the end, the next block
    // hides it again.
    if (std::exchange(replayReplayAvailable, false)) _replay->hide(), _play->show();
    if (value == Length_s()) {
        Pause();
        replayReplayAvailable = true;
        _play->hide(), _replay->show();
    }
    OnReplayTimeChange.send(value);
}

void ReplayManager::RefreshTimer() {
    _timestamp->text(text(MinutesAndSeconds(_slide->value()), " / ", MinutesAndSeconds(Length_s())));
    // At 1.5 s of 3 s the handle stands at 0.5 * 576 = 288 units.
    _handle->set("dx", text(_slide->value() / Length_s() * kHandleWay));
}

// ---- entities

void ReplayEntity::onEnable() {
    ReplayManager& manager = *ReplayManager::Singleton;
    manager.OnReplayTimeChange.listen(this, [this](float t) { Replay(t); });
    manager.OnReplayStart.listen(this, [this] { OnReplayStart(); });
    start(Recording());
}

Routine ReplayEntity::Recording() {
    while (const auto manager = ReplayManager::Singleton) {
        co_await GameSeconds(1.f / float(manager->recordRate));
        // Tested again after the wait, because the manager may have gone meanwhile. Once recording
        // is over the loop goes on but adds nothing.
        if (manager && manager->isRecording) data.Add(manager->GetCurrentTime(), object());
    }
}

void ReplayEntity::OnReplayStart() {
    // Poses are set only when the cursor changes, so during a pause a live body, walker or
    // animator would carry the object away from its recorded place.
    if (auto* body = object().get<BallBody>()) body->kinematic(true);
    if (auto* agent = object().get<NavigationAgent>()) agent->setEnabled(false);
    if (auto* animator = object().get<Animator>()) animator->setEnabled(false);
    if (auto* animator = object().get<PropAnimator>()) animator->setEnabled(false);
}

}   // namespace Replay
