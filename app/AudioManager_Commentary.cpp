/*
 * Speaks the commentator's lines over the one source audioSourceKomentator, where Say cuts off the
 * line before. Calls for kicks, misses, goals, advice and closings pick a clip by the outcome,
 * some also by tolvashKomentatorPremium. Without commentary, kicks and misses fall back to common
 * sounds, while goals, advice and closings stay silent. A goal runs as a routine of shout and
 * advice, which SilenceCommentator breaks off by taking the clip away. Phrase mixes string clips
 * together with oneShot instead of Say.
 */
#include <filesystem>

#include "app/AudioManager_Script.hpp"
#include "app/commentary_phrases.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"

constexpr std::string_view kTagPlayerKita = "PlayerTeam1";

void AudioManager_Script::Say(const SoundPtr& clip) {
    audioSourceKomentator->stop();
    audioSourceKomentator->loop(false);
    audioSourceKomentator->clip(clip);
    audioSourceKomentator->play();
}

// An empty list gives null and spares pick a draw from nothing; GoalLines ends early on such a
// null shout.
static SoundPtr any(const std::vector<SoundPtr>& clips) { return clips.empty() ? nullptr : looks.pick(clips); }

// ---- at a kick ------------------------------------------------------------------------------------------------------

void AudioManager_Script::PlayAudioKickTolvash(std::string_view tag) {
    if (!enableSound) return;
    const bool kita = tag == kTagPlayerKita;
    // The counter moves on only when a line is spoken: at 0 comes audioKickTolvash, at 1
    // audioKickTolTolvash, at 2 the first again.
    if (kita && CommentaryOn()) Say(audioKickTolvashCounter++ % 2 == 0 ? audioKickTolvash : audioKickTolTolvash);
    else if (kita) PlayAudioEa_Asynced();
    else PlayAudioEi_Asynced();
}

/// First the pity, then thanks for the try.
Routine AudioManager_Script::ApplaudAfterGroan() {
    PlayAudioGagalOwhPenonton();
    co_await RealSeconds(1.7f);
    PlayAudioApplause_Asynced();
}

void AudioManager_Script::SayMissed(int onGawangKita, const SoundPtr& first, const SoundPtr& second) {
    // Every value but 1 counts as the user's own shot. With commentary that shot gets the groan
    // and one fixed line; first and second serve the other side's shot, at about even odds.
    const bool usersShot = onGawangKita != 1;
    if (!CommentaryOn()) return usersShot ? void(start(ApplaudAfterGroan())) : PlayAudioApplause_Asynced();
    if (usersShot) return PlayAudioGagalOwhPenonton(), Say(audioGagalSayangSekali);
    Say(looks.real(1, 100) < 50 ? first : second);
}
void AudioManager_Script::PlayAudioMelambung(int onGawangKita) {
    if (enableSound) SayMissed(onGawangKita, audioMelambung1, audioMelambung2);
}
void AudioManager_Script::PlayAudioMelebar(int onGawangKita) {
    if (enableSound) SayMissed(onGawangKita, audioMelebar1, audioMelebar2);
}

// ---- goals, advice, closing -----------------------------------------------------------------------------------------

Routine AudioManager_Script::GoalLines(SoundPtr shout, SoundPtr advice) {
    // Both clips are held by value, since callers hand over temporaries that would be gone after
    // the wait. A shout of 2 s brings the advice at 2.3 s.
    Say(shout);
    if (!shout) co_return;
    co_await RealSeconds(length(*shout) + 0.3f);
    if (audioSourceKomentator->clip()) Say(advice);   // none: he has been silenced meanwhile
}

void SilenceCommentator() {
    const auto* audio = AudioManager_Script::instance.get();
    if (!audio) return;
    Source& voice = *audio->audioSourceKomentator;
    // Stopping alone is not enough: a waiting GoalLines would still find a clip here and go on to
    // its advice.
    voice.stop();
    voice.clip(nullptr);
}

void AudioManager_Script::PlayKomentatorGol() {
    if (!CommentaryOn()) return;
    if (tolvashKomentatorPremium) start(GoalLines(any(audioPremiumGolArr), any(audioPremiumNasihatGol)));
    else start(GoalLines(looks.whole(0, 1) == 0 ? audioGolTolvash3x : audioGolTolvashYesHuh, nasihatGol));
}
void AudioManager_Script::PlayKomentatorKeGolAn() {
    if (!CommentaryOn()) return;
    if (tolvashKomentatorPremium) start(GoalLines(any(audioPremiumKeGolAnArr), any(audioPremiumNasihatKeGolAn)));
    else start(GoalLines(looks.whole(0, 1) == 0 ? audioKeGolAnOw : audioKeGolAnOw3x, nasihatKeGolAn));
}

void AudioManager_Script::PlayKomentatorNasihat(int index) {
    if (!CommentaryOn()) return;
    // With premium, index 0 has its own line; 1 still gives nasihatUmum2 and 2 gives nasihatUmum1.
    if (index == 0 && tolvashKomentatorPremium) Say(audioPremiumNasihatUmum1b);
    else Say(index % 2 == 0 ? nasihatUmum1 : nasihatUmum2);
}

void AudioManager_Script::PlayKomentatorClosing(int menang) {
    if (!CommentaryOn()) return;
    if (tolvashKomentatorPremium) Say(any(menang == 1 ? audioPremiumClosingMenang : audioPremiumClosingKalah));
    else Say(menang == 1 ? closingMenang : closingKalah);
}

// ---- phrases --------------------------------------------------------------------------------------------------------

SoundPtr CommentaryPhrase(std::string_view key) {
    // The key is lowered first, so "Goal" asks for "Audio/goal.ogg". A file that is not there
    // gives null, which PlayMixAsync skips without a wait.
    const std::string file = StorageManager_Script::LocalName(text("Audio/", Utiliti::ToLowerCase(key), ".ogg"));
    const std::string path = pathIn(Folders::shipped(), file);
    return !path.empty() && std::filesystem::exists(path) ? soundFile(path) : nullptr;
}

void AudioManager_Script::PlayMix(const std::vector<std::string>& keys) {
    if (CommentaryOn() && !keys.empty()) start(PlayMixAsync(keys, 0));
}

Routine AudioManager_Script::PlayMixAsync(std::vector<std::string> keys, float overlap_s) {
    for (size_t i = 0; i < keys.size(); ++i) {
        const SoundPtr clip = CommentaryPhrase(keys[i]);
        if (!clip) continue;
        audioSourceKomentator->oneShot(clip);
        // A clip of 1.5 s with an overlap of 0.2 s lets the next begin after 1.3 s. Say would cut
        // that tail off. Nothing is waited for after the last key.
        if (i + 1 < keys.size()) co_await RealSeconds(length(*clip) - overlap_s);
    }
}

void AudioManager_Script::PlayMixTest(std::vector<SoundPtr> clips) { start(PlayMixTestAsync(std::move(clips))); }

Routine AudioManager_Script::PlayMixTestAsync(std::vector<SoundPtr> clips) {
    for (const SoundPtr& clip : clips) {
        audioSourceKomentator->oneShot(clip);
        // Addresses are compared, not clips, so that a clip listed twice is not taken for the last
        // one. Each clip before the last must be set, because its length is read.
        if (&clip != &clips.back()) co_await RealSeconds(length(*clip));
    }
}
