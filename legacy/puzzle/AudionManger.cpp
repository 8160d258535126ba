/*
 * Plays the puzzle's music and sounds through a pool of loudspeakers and keeps the two switches in
 * the preferences. A request goes to the first speaker that Serves accepts, and a new one is made
 * only if none does. A finished sound switches its speaker off, which marks it as free for the
 * next request. A change of the music switch reaches the pool in the manager's onUpdate.
 */
#include "legacy/puzzle/AudionManger.hpp"

#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "legacy/puzzle/Pex_Tools.hpp"

// PlayAudio is overloaded, so the cast is needed to pick the form without arguments.
static auto audionEventExposed =
    Exposed<AudionPlayEventObject>("AudionPlayEventObject")
        .handler("PlayAudio", static_cast<void (AudionPlayEventObject::*)()>(&AudionPlayEventObject::PlayAudio));

// ---- a loudspeaker

void AudionObject::AddSource() {
    if (!audionSource) audionSource = object().get<Source>();
    if (!audionSource) audionSource = object().add<Source>();
}

void AudionObject::Play(SoundPtr clip, bool _isMusice) {
    AddSource();
    isMusice = _isMusice;
    audionSource->loop(isMusice);
    audionSource->clip(audioClip = std::move(clip));
    // The object must be on before the source plays, since a speaker reused from the pool has been
    // switched off.
    object().setActive(isPlaying = true);
    if (!(isMusice ? AudionManger::musiceOff() : AudionManger::soundOff())) audionSource->play();
}

void AudionObject::Play() {
    if (!audionSource) return logLine("No Have AudionSource!");
    object().setActive(isPlaying = true);
    audionSource->play();
}

void AudionObject::Stop() {
    if (audionSource) audionSource->stop();
}

void AudionObject::onUpdate() {
    if (audionSource) isPlaying = audionSource->playing();
    // Music is exempt, so a piece silenced by its switch keeps its speaker on and can be started
    // again later.
    if (!isPlaying && !isMusice) AudionManger::inter().Stop(*this);
}

// ---- the switches

AudionManger& AudionManger::inter() {
    // Load runs only when the manager is made, so the saved switches are in place before the first
    // caller reads them.
    if (!_inter) MadeOnFirstUse(_inter, "AudionManger").Load();
    return *_inter;
}

void AudionManger::musiceOff(bool off) { inter()._musiceOff = off, inter().Save(); }
void AudionManger::soundOff(bool off) { inter()._soundOff = off, inter().Save(); }

void AudionManger::Load() {
    // Anything but the exact text "True" reads as false, which leaves music or sound on. The save
    // that follows writes both keys.
    _musiceOff = Preferences::get(musiceSaveID) == "True";
    _soundOff = Preferences::get(soundSaveID) == "True";
    Save();
}

void AudionManger::Save() const {
    Preferences::set(musiceSaveID, _musiceOff ? "True" : "False");
    Preferences::set(soundSaveID, _soundOff ? "True" : "False");
    Preferences::save();
}

void AudionManger::onUpdate() {
    // The exchange returns the value the pool was last told and stores the new one, so the loop
    // runs only in the frame after a change.
    if (std::exchange(curMusiceOff, _musiceOff) == _musiceOff) return;
    for (const auto& speaker : audioSources) {
        if (!speaker->isMusice) continue;
        if (_musiceOff) speaker->Stop();
        else if (!speaker->audionSource->playing()) speaker->Play();
    }
}

// ---- playing

Ref<AudionObject> AudionManger::Play(std::string_view audionName, bool isMusice, bool isOnlyOne) {
    if (_soundOff) return nullptr;
    const std::string file = pathIn(Folders::shipped(), text(isMusice ? "Musice_" : "Sound_", audionName, ".ogg"));
    if (file.empty()) logLine("Not Found Audion:", isMusice ? "Musice/" : "Sound/", audionName);
    return Play(soundFile(file), isMusice, isOnlyOne);
}

/// Whether that one of the pool takes the request; if so, it has been started where that is needed.
bool AudionManger::Serves(AudionObject& speaker, const SoundPtr& clip, bool isMusice, bool isOnlyOne) {
    constexpr float kBetweenRestarts_s = 0.2f;
    const bool isFree = !speaker.active(), holdsIt = speaker.audioClip == clip;
    // Music takes over a speaker that already has music, a request for only one takes the speaker
    // holding the same clip, and any other sound needs a free speaker.
    if (isMusice ? !speaker.isMusice : isOnlyOne ? !holdsIt : !isFree) return false;
    // Asking again for the music that is already on does not start it over.
    const bool starts = isMusice ? isFree || !holdsIt : !isOnlyOne || speaker.time > kBetweenRestarts_s;
    if (starts) speaker.Play(clip, isMusice);
    return true;
}

Ref<AudionObject> AudionManger::Play(SoundPtr audionClip, bool isMusice, bool isOnlyOne, float /*waitTime*/) {
    // Music passes even while it is switched off: its speaker gets the clip in silence, and
    // onUpdate starts it once the switch is back on.
    if (!audionClip || (!isMusice && _soundOff)) return nullptr;
    for (const auto& speaker : audioSources)
        if (Serves(*speaker, audionClip, isMusice, isOnlyOne)) return speaker;
    // The size is read before the new speaker joins, so the first is named "speaker 0". As a child
    // of the manager's object it belongs to the manager and not to the scene.
    Object& holder = world.create(text("speaker ", audioSources.size()));
    holder.parent(object());
    const Ref<AudionObject> speaker = audioSources.emplace_back(holder.add<AudionObject>());
    speaker->Play(std::move(audionClip), isMusice);
    if (isMusice) musiceObj = speaker;
    return speaker;
}

void AudionManger::Stop(AudionObject& audionObj) {
    audionObj.time = Clock::now;
    audionObj.object().setActive(false);
}

void AudionManger::StopMusice() {
    if (musiceObj) Stop(*musiceObj);
}

void AudionPlayEventObject::PlayAudio() {
    if (!AudionManger::soundOff() && audioSource) audioSource->play();
}
void AudionPlayEventObject::PlayAudio(SoundPtr clip) { AudionManger::inter().Play(std::move(clip), false, false); }
