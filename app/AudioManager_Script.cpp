/*
 * Takes the game's calls for short sounds and keeps the volumes. A call either plays at once or
 * raises a flag, which ServeRequests clears and serves from onUpdate, so that repeated calls
 * within a frame sound once. These sounds share audioSourceCenter, whose volume is set anew before
 * a clip. The same update follows the volume sliders, and a recording can silence three sources
 * and give them back their volumes. At the end the sources, settings and clip slots are made known
 * by name.
 */
#include "app/AudioManager_Script.hpp"

#include <filesystem>

#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "core/MyLogger.hpp"
#include "engine/device/preferences.hpp"
#include "engine/physics/physics.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/StadiumCrowd.hpp"

// The least time between two rounds of applause.
constexpr float kApplausePause_s = 4;

void AudioManager_Script::onStart() {
    // That of the matches, or challenges before the first one would have another ground.
    if (const auto* store = GlobalClass::instance.get())
        audioTheme = store->getSettingGemuruh(store->getSettingAudioTheme(0));
    // Below, the current volume is noted as seen before anything is applied. Without a stored
    // choice, FollowVolumeSliders then finds no change and leaves the sources at the volumes they
    // came with.
    enableSoundTolvashStandard = Settingan::getEnableSoundTolvashStandard() == 1;
    // A volume that the player has chosen holds after a restart too.
    gameVolumeSeen = GlobalClass::GetGameVolume();
    if (Preferences::has(GlobalClass::AUDIO_VOLUME_GAME)) ApplyChangeVolume();
    PrepareClips();
}

void AudioManager_Script::onUpdate() {
    // Volumes come first, so that sounds served in this frame already follow the sliders. With
    // ENABLE_AUDIO off the flags stay raised and wait, each for one sound at most.
    FollowVolumeSliders();
    if (ENABLE_AUDIO) ServeRequests();
}

// ---- requests -------------------------------------------------------------------------------------------------------

/// The clip of a kind, or none for kinds outside the list.
static SoundPtr ofKind(int kind, std::initializer_list<SoundPtr> clips) {
    // The place in the list is the kind, so a list must keep the order of its constants. The sign
    // is tested before the cast, which would turn -1 into a huge index.
    return kind >= 0 && size_t(kind) < clips.size() ? clips.begin()[kind] : nullptr;
}

void AudioManager_Script::ServeRequests() {
    // Reads and clears the flag in one step, so a request is served once.
    const auto asked = [](bool& flag) { return std::exchange(flag, false); };
    // The team is tested before the flag, so a request without a valid team is not used up.
    if (isPlayPenontonIntriId >= 0 && asked(isPlayPenontonIntro)) start(PlayPenontonIntro_Async(isPlayPenontonIntriId));
    if (asked(isPlayAudioFireballAsynced)) ServeFireball();
    // Kind 1 gives audioPritLong, kind 4 audioPritEndFull; 5 gives no clip.
    if (asked(isPlayAudioPritAsynced))
        PlayNow(ofKind(isPlayAudioPritAsynced_Tipe,
                       {audioPritShort, audioPritLong, audioPritMomen, audioPritEndHalf, audioPritEndFull}));
    if (asked(isPlayAudioOpenPageAsynced)) PlayNow(audioPageOpen);
    if (asked(isPlayAudioKickAsynced)) ServeKick();
    if (asked(isPlayAudioStadionGolKemenanganAsynced)) PlayNow(audioGolChallenge);
    if (asked(isPlayAudioStadionAsynced)) ServeStadium();
    if (asked(isPlayAudioApplauseAsynced)) ServeApplause();
    if (asked(isPlayAudioApplauseOrGagalAsynced)) {   // its applause is served in the next frame
        // The applause flag has been looked at above already, so this one still passes through the
        // pause in ServeApplause, while the groan is played straight away.
        if (isPlayAudioApplauseOrGagalAsynced_Tipe) Request(isPlayAudioApplauseAsynced);
        else PlayAudioGagalOwhPenonton();
    }
    if (asked(isPlayAudioEaAsynced)) PlayNow(audioCommonEa);
    if (asked(isPlayAudioEiAsynced)) PlayNow(audioCommonEi);
}

/// Fire roars round a shot that has cost an item, and in the challenges, where every ball burns.
bool AudioManager_Script::ShotBurns() const {
    const auto* match = InGameState_Script::instance.get();
    // Without a match, or with its fire effect off, nothing burns, whatever time is left.
    if (!match || !match->fireEffectEnable) return false;
    return Clock::real < shotBurnsUntil_s || match->state == InGameState::CHALLENGE;
}
void AudioManager_Script::LetNextShotBurn() {
    constexpr float kFlownBy_s = 4;   // run-up and flight
    // Asked for at 100 s, the fire lasts until 104 s. The first shot in that time keeps it; the
    // next one ends it early, in PlayAudioKick_Asynced.
    shotBurnsUntil_s = Clock::real + kFlownBy_s;
    burningShotGone = false;
}

void AudioManager_Script::ServeFireball() {
    const int kind = isPlayAudioFireballAsynced_Tipe;
    // The two shooting kinds depend on ShotBurns; passes, explosions and the style sound are
    // played without that test. The kind is also the place in the list below.
    const bool flies = kind == TIPE_FIREBALL_MIDDLE_SHOOT_STANDARD || kind == TIPE_FIREBALL_MIDDLE_SHOOT_MANTAB;
    if (flies && !ShotBurns()) return;
    PlayNow(ofKind(kind, {audioFireballMiddlePass, audioFireballMiddleShootStandard, audioFireballMiddleShootMantab,
                          audioFireballExplosionSimple, audioFireballExplosionMantab, audioFireballStyle}));
}

void AudioManager_Script::ServeKick() {
    const auto* match = InGameState_Script::instance.get();
    const bool pass = isPlayAudioKickAsynced_Tipe == KICK_TIPE_PASS;
    // Passes burn whenever the match has its fire effect on, shots only while ShotBurns holds. A
    // pass without fire and a plain shot share audioKickingShootSimple.
    const SoundPtr& clip = pass && match && match->fireEffectEnable ? audioKickingPassFireball
                           : !pass && ShotBurns()                   ? audioKickingShootFireball
                                                                    : audioKickingShootSimple;
    // With a ball the kick is heard from its place and by its speed; without a match or ball it is
    // played in the plain manner.
    const auto* ball = match ? match->sphere.get() : nullptr;
    PlayNow(clip, ball ? HeardFrom(ball->position(), length(ball->rgBody->velocity())) : SoundManner());
}

void AudioManager_Script::ServeApplause() {
    // Applause asked for too early is lost, not put off, since its flag is already cleared: after
    // one at 20 s, a request at 23 s is dropped and one at 24 s is heard.
    if (Clock::real - applauseTimePrev < kApplausePause_s) return;
    audioSourceCenter->volume(volumeAudioApplause);
    audioSourceCenter->oneShot(audioCommonApplause);
    applauseTimePrev = float(Clock::real);
}

void AudioManager_Script::PlayAudioFireball_Asynced(int tipe) {
    if (!enableSound) return;
    // There is one place for the kind, so of several calls before the next serving the last one is
    // heard. The whistle and the kick work the same way.
    isPlayAudioFireballAsynced_Tipe = tipe;
    isPlayAudioFireballAsynced = true;
}
void AudioManager_Script::PlayAudioPrit_Asynced(int tipe) {
    if (!enableSound) return;
    isPlayAudioPritAsynced_Tipe = tipe;
    isPlayAudioPritAsynced = true;
}
void AudioManager_Script::PlayAudioKick_Asynced(int tipe) {
    if (!enableSound) return;
    // The exchange marks the burning shot as gone and tells whether it already was. The first shot
    // after LetNextShotBurn finds false and keeps its fire; the second finds true and sets the
    // time to 0, so that it sounds plain.
    if (tipe == KICK_TIPE_SHOOT && std::exchange(burningShotGone, true)) shotBurnsUntil_s = 0;
    isPlayAudioKickAsynced_Tipe = tipe;
    isPlayAudioKickAsynced = true;
}
void AudioManager_Script::PlayAudioApplauseOrGagalShootKita(int onGawangKita) {
    if (!enableSound) return;
    // Zero leads to the groan, every other value to applause.
    isPlayAudioApplauseOrGagalAsynced_Tipe = onGawangKita != 0;
    isPlayAudioApplauseOrGagalAsynced = true;
}
// These requests have no kind to remember, so the flag alone carries them.
void AudioManager_Script::PlayAudioOpenPage_Asynced() { Request(isPlayAudioOpenPageAsynced); }
void AudioManager_Script::PlayAudioApplause_Asynced() { Request(isPlayAudioApplauseAsynced); }
void AudioManager_Script::PlayAudioEa_Asynced() { Request(isPlayAudioEaAsynced); }
void AudioManager_Script::PlayAudioEi_Asynced() { Request(isPlayAudioEiAsynced); }
void AudioManager_Script::PlayStadionGolKemenangan_Asynced() { Request(isPlayAudioStadionGolKemenanganAsynced); }

// ---- at once --------------------------------------------------------------------------------------------------------

/// The slider counts for the listener. This loudspeaker may still have its value, too: then kicks and whistle would
/// drown under the murmur.
void AudioManager_Script::PlayNow(const SoundPtr& clip, SoundManner how) const {
    // While a recording has silenced the source its volume stays at 0; setting it here would bring
    // the sound back.
    if (!muted) audioSourceCenter->volume(volumeAudioApplause);
    audioSourceCenter->oneShot(clip, how);
}

void AudioManager_Script::PlayAudioKlik() {
    if (enableSound) PlayNow(audioKlik);
}
void AudioManager_Script::PlayAudioCoin() {
    if (enableSound) PlayNow(audioCoin);
}
void AudioManager_Script::PlayAudioWin() {
    if (enableSound) PlayNow(audioPageWin);
}
void AudioManager_Script::PlayAudioStar(int index) {
    // The three sounds repeat: index 4 gives audioStar2. A negative index that 3 does not divide
    // leaves a negative remainder and gets no clip.
    if (enableSound) PlayNow(ofKind(index % 3, {audioStar1, audioStar2, audioStar3}));
}
void AudioManager_Script::PlayAudioGagalOwhPenonton() {
    if (!enableSound) return;
    // The groan has its own volume on the shared source. PlayNow and ServeApplause set theirs
    // again before they play, so it does not carry over to them.
    audioSourceCenter->volume(volumeAudioPenontonOwh);
    audioSourceCenter->oneShot(audioPenontonOwh);
}
void AudioManager_Script::PlayAudioApplauseOrGagalShootKita_Async(int onGawangKita) {
    // Decides at once instead of leaving a flag for the next update, though the applause itself
    // still goes by request.
    if (onGawangKita == 1) Request(isPlayAudioApplauseAsynced);
    else PlayAudioGagalOwhPenonton();
}
// Holds the whole centre source, kicks and whistles included, not just the roar at a goal.
void AudioManager_Script::PauseAudio_Goal() { audioSourceCenter->pause(); }
void AudioManager_Script::ResumeAudio_Goal() { audioSourceCenter->resume(); }

/// A kick must be heard when it is seen, and a tune from its first note: all is decoded before anybody asks for it.
void AudioManager_Script::PrepareClips() {
    // The list is kept by hand: a new slot for a sound that must come without delay has to be
    // added here. The commentator's lines and the team defaults are not among them.
    for (const auto& clip :
         {audioKlik,
          audioPageOpen,
          audioCoin,
          audioPageWin,
          audioStar1,
          audioStar2,
          audioStar3,
          audioMenu,
          audioPritShort,
          audioPritLong,
          audioPritMomen,
          audioPritEndHalf,
          audioPritEndFull,
          audioKickingShootSimple,
          audioKickingPassFireball,
          audioKickingShootFireball,
          audioFireballMiddlePass,
          audioFireballMiddleShootStandard,
          audioFireballMiddleShootMantab,
          audioFireballExplosionSimple,
          audioFireballExplosionMantab,
          audioFireballStyle,
          audioCommonApplause,
          audioPenontonOwh,
          audioCommonEa,
          audioCommonEi,
          audioGolChallenge,
          groanAtGoal,
          audioMenuSlow,
          secondMenuTune,
          secondSlowTune})
        prepare(clip);
    // The lists are gone through by pointer, which spares copying them.
    for (const auto* clips : {&stadionGol, &audioGameOpening, &audioGemuruhStadion})
        for (const auto& clip : *clips) prepare(clip);
}

// ---- volume ---------------------------------------------------------------------------------------------------------

void AudioManager_Script::ApplyChangeVolume() try {
    // The value is noted as seen before the sources are touched. If one of the later steps throws,
    // the problem is logged once, and FollowVolumeSliders does not try again in every frame.
    volume = gameVolumeSeen = GlobalClass::GetGameVolume();
    listenerVolume(volume);
    audioSourceCenter->volume(volume);
    audioSourceYel2->volume(volume);
    // The sources get different shares: a game volume of 0.8 gives the background 0.6 and the
    // commentator 1.6. The anthem source is left out and gets its volume from SetAudioIntro.
    audioSourceBackground->volume(volume * 0.75f);
    audioSourceKomentator->volume(volume * 2);
} catch (const std::exception& problem) {
    MyLogger::Log(text("Error ", problem.what()));
}

/// Whoever writes a volume is heard in the same frame. The menu's counts twice, so that its usual half changes nothing.
void AudioManager_Script::FollowVolumeSliders() {
    if (GlobalClass::GetGameVolume() != gameVolumeSeen) ApplyChangeVolume();
    // A menu volume of 0.5 gives a fader of 1, and 0.8 gives 1.6. Once isPlayingMenuAudio is off
    // the menu's slider has no hold on the background, which then serves the match.
    audioSourceBackground->fader(isPlayingMenuAudio ? 2 * GlobalClass::GetMenuVolume() : 1);
}

void AudioManager_Script::DisableAudioSourceForRecording() {
    if (muted) return;   // a second start must not take the silence for the volume
    muted = true;
    volumePrev.clear();
    // The order of the sources is the order of volumePrev. EnableAudioSourceAfterRecording goes
    // through the same list by index, so the two must be changed together.
    for (const auto& source : {audioSourceCenter, audioSourceBackground, audioSourceKomentator}) {
        volumePrev.push_back(source->volume());
        source->volume(0);
    }
}
void AudioManager_Script::EnableAudioSourceAfterRecording() {
    // Without a silencing before it this does nothing, so an extra call cannot read from an empty
    // volumePrev.
    if (!std::exchange(muted, false)) return;
    size_t i = 0;
    for (const auto& source : {audioSourceCenter, audioSourceBackground, audioSourceKomentator}) {
        if (source->volume() == 0) source->volume(volumePrev.at(i));   // else somebody has set another one since
        // Counts on for a skipped source too, or the next one would get its neighbour's volume.
        ++i;
    }
}

// ---- log and paths --------------------------------------------------------------------------------------------------

void AudioManager_Script::LogWrite(std::string_view message) const {
    // The flag is handed over as a pointer to a member, which leaves WriteIf to look it up. The
    // message has been put together by then, whether or not it gets written.
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogAudioManager, "AudioManager", message);
}

std::string AudioManager_Script::GetFileURL(const std::string& path) {
    std::string url = "file://";
    // The path is made absolute from the working directory. Bytes are read as unsigned, because
    // isalnum must not get a negative value and the shift below has to give an index from 0 to 15.
    for (unsigned char c : std::filesystem::absolute(path).string()) {
        // Slashes stay as they are to keep the folders apart. Anything outside this set becomes a
        // percent sign and two hex digits: a blank, 0x20, turns into %20. A letter stored in
        // several bytes gets one such group for each.
        if (std::isalnum(c) || std::string_view("/-._~").find(char(c)) != std::string_view::npos) url += char(c);
        else url += text('%', "0123456789ABCDEF"[c >> 4], "0123456789ABCDEF"[c & 15]);
    }
    return url;
}

// ---- scene ----------------------------------------------------------------------------------------------------------

namespace {
/// One slot, or a list of them by blanks.
template <class Slot, class Group>
auto clips(Slot Group::* slot) {
    // Makes a setter for one slot, which reports true when assign returns something empty. Group
    // is deduced along with Slot, since a pointer to an inherited member has the type of the base
    // that declares it, as the tunes of MusicClips do.
    return [slot](AudioManager_Script& manager, std::string_view files) {
        return exposed::assign(manager.*slot, files).empty();
    };
}
using Audio = AudioManager_Script;
}   // namespace

// Nothing here reads this object; it exists for what its construction does at program start. A
// clip's name and its member pointer are written separately, so both must be changed when a slot
// is renamed, and data that uses the old name must follow. Single slots and lists go through the
// same helper.
static auto audioExposed =
    Exposed<Audio>("AudioManager_Script")
        .FIELD(audioSourceCenter)
        .FIELD(audioSourceBackground)
        .FIELD(audioSourceYel2)
        .FIELD(audioSourceIntro)
        .FIELD(audioSourceKomentator)
        .FIELD(enableSoundTolvashStandard)
        .FIELD(tolvashKomentatorPremium)
        .FIELD(ENABLE_AUDIO)
        .FIELD(enableSound)
        .FIELD(volume)
        .FIELD(audioTheme)
        .FIELD(isPlayingMenuAudio)
        .FIELD(menuAudioCounter)
        .text("audioKlik", clips(&Audio::audioKlik))
        .text("audioCoin", clips(&Audio::audioCoin))
        .text("audioPageOpen", clips(&Audio::audioPageOpen))
        .text("audioPageWin", clips(&Audio::audioPageWin))
        .text("audioStar1", clips(&Audio::audioStar1))
        .text("audioStar2", clips(&Audio::audioStar2))
        .text("audioStar3", clips(&Audio::audioStar3))
        .text("audioPritShort", clips(&Audio::audioPritShort))
        .text("audioPritLong", clips(&Audio::audioPritLong))
        .text("audioPritMomen", clips(&Audio::audioPritMomen))
        .text("audioPritEndHalf", clips(&Audio::audioPritEndHalf))
        .text("audioPritEndFull", clips(&Audio::audioPritEndFull))
        .text("audioKickingShootSimple", clips(&Audio::audioKickingShootSimple))
        .text("audioKickingPassFireball", clips(&Audio::audioKickingPassFireball))
        .text("audioKickingShootFireball", clips(&Audio::audioKickingShootFireball))
        .text("audioFireballMiddlePass", clips(&Audio::audioFireballMiddlePass))
        .text("audioFireballMiddleShootStandard", clips(&Audio::audioFireballMiddleShootStandard))
        .text("audioFireballMiddleShootMantab", clips(&Audio::audioFireballMiddleShootMantab))
        .text("audioFireballExplosionSimple", clips(&Audio::audioFireballExplosionSimple))
        .text("audioFireballExplosionMantab", clips(&Audio::audioFireballExplosionMantab))
        .text("audioFireballStyle", clips(&Audio::audioFireballStyle))
        .text("audioCommonApplause", clips(&Audio::audioCommonApplause))
        .text("audioPenontonOwh", clips(&Audio::audioPenontonOwh))
        .text("audioCommonEa", clips(&Audio::audioCommonEa))
        .text("audioCommonEi", clips(&Audio::audioCommonEi))
        .text("audioGolChallenge", clips(&Audio::audioGolChallenge))
        .text("audioMenu", clips(&Audio::audioMenu))
        .text("audioMenuSlow", clips(&Audio::audioMenuSlow))
        .text("secondMenuTune", clips(&Audio::secondMenuTune))
        .text("secondSlowTune", clips(&Audio::secondSlowTune))
        .text("groanAtGoal", clips(&Audio::groanAtGoal))
        .text("audioGameOpening", clips(&Audio::audioGameOpening))
        .text("audioGemuruhStadion", clips(&Audio::audioGemuruhStadion))
        .text("stadionGol", clips(&Audio::stadionGol))
        .text("audioIntroDefault", clips(&Audio::audioIntroDefault))
        .text("audioYelDefault", clips(&Audio::audioYelDefault))
        .text("audioKickTolvash", clips(&Audio::audioKickTolvash))
        .text("audioKickTolTolvash", clips(&Audio::audioKickTolTolvash))
        .text("audioMelambung1", clips(&Audio::audioMelambung1))
        .text("audioMelambung2", clips(&Audio::audioMelambung2))
        .text("audioMelebar1", clips(&Audio::audioMelebar1))
        .text("audioMelebar2", clips(&Audio::audioMelebar2))
        .text("audioGagalSayangSekali", clips(&Audio::audioGagalSayangSekali))
        .text("audioGolTolvash3x", clips(&Audio::audioGolTolvash3x))
        .text("audioGolTolvashYesHuh", clips(&Audio::audioGolTolvashYesHuh))
        .text("nasihatGol", clips(&Audio::nasihatGol))
        .text("audioKeGolAnOw", clips(&Audio::audioKeGolAnOw))
        .text("audioKeGolAnOw3x", clips(&Audio::audioKeGolAnOw3x))
        .text("nasihatKeGolAn", clips(&Audio::nasihatKeGolAn))
        .text("nasihatUmum1", clips(&Audio::nasihatUmum1))
        .text("nasihatUmum2", clips(&Audio::nasihatUmum2))
        .text("closingMenang", clips(&Audio::closingMenang))
        .text("closingKalah", clips(&Audio::closingKalah))
        .text("audioPremiumNasihatUmum1b", clips(&Audio::audioPremiumNasihatUmum1b))
        .text("audioPremiumGolArr", clips(&Audio::audioPremiumGolArr))
        .text("audioPremiumNasihatGol", clips(&Audio::audioPremiumNasihatGol))
        .text("audioPremiumKeGolAnArr", clips(&Audio::audioPremiumKeGolAnArr))
        .text("audioPremiumNasihatKeGolAn", clips(&Audio::audioPremiumNasihatKeGolAn))
        .text("audioPremiumClosingMenang", clips(&Audio::audioPremiumClosingMenang))
        .text("audioPremiumClosingKalah", clips(&Audio::audioPremiumClosingKalah));
