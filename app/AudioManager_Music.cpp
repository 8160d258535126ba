/*
 * Runs the long sounds: menu tunes and stadium ground on the background source, anthems and chants
 * on audioSourceIntro and audioSourceYel2. Its routines outlive the call that started them, so
 * each keeps the number it began with and gives up after a wait when that number has changed:
 * menuAudioCounter for the menu, songsAskedFor_ for anthems and chants together. Songs also wait
 * until no roar at a goal is heard. A goal plays its roar first and then asks for a chant. Team
 * clips come from disk, with a default where a team has none.
 */
#include <algorithm>
#include <filesystem>

#include "app/AudioManager_Script.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/sound/variety.hpp"
#include "match/engine/InGameState_Script.hpp"

namespace fs = std::filesystem;

constexpr float kOverlap_s = 0.1f;           // the next clip begins so long before the end of the one before
constexpr int64_t kStaleRequest_ms = 5000;   // a load that takes longer holds up nobody

// ---- background -----------------------------------------------------------------------------------------------------

void AudioManager_Script::PlayBackground(const SoundPtr& clip, bool loop) {
    // The fader is brought up to date before the first note, so callers must have set
    // isPlayingMenuAudio by now. Setting the volume also undoes what the fade in
    // PlayAudioMenu_Async has left behind.
    FollowVolumeSliders();
    audioSourceBackground->volume(volumeAudioMenu);
    audioSourceBackground->loop(loop);
    audioSourceBackground->clip(clip);
    audioSourceBackground->play();
}

void AudioManager_Script::StartMenuMusic(bool useJagoan, bool playJagoanIntro) {
    if (!enableSound) return;
    // The new number ends a menu routine that is already under way; without it two would take
    // turns on the same source.
    ++menuAudioCounter;
    start(PlayAudioMenu_Async(useJagoan, playJagoanIntro));
}
void AudioManager_Script::PlayAudioMenu_Asynced(bool useJagoanIntro) { StartMenuMusic(true, useJagoanIntro); }
void AudioManager_Script::PlayAudioMenu_FromRuntime_Asynced() { StartMenuMusic(false, true); }

/// The menu music: a first round, and from then on all tunes in an order drawn anew each time, until somebody else
/// takes the background.
struct MenuStep {
    // A pointer to the member, not a clip: the tables below can be built before a manager exists,
    // and the slot is read when its turn comes.
    SoundPtr MusicClips::* clip;
    bool whileWanted;   ///< skipped once the match has asked for its own music
};
// If the match takes over meanwhile, the marked steps drop out and audioMenu, secondMenuTune,
// audioMenu remain. Each round needs at least one unmarked step: PlayAudioMenu_Async loops without
// end and would otherwise spin without reaching a wait.
static const std::vector<MenuStep> kMenuSteps = {
    {&MusicClips::audioMenu, false},      {&MusicClips::audioMenuSlow, true}, {&MusicClips::secondSlowTune, true},
    {&MusicClips::secondMenuTune, false}, {&MusicClips::audioMenuSlow, true}, {&MusicClips::audioMenu, false},
    {&MusicClips::secondSlowTune, true},
};
static const std::vector<MenuStep> kMenuTunes = {
    {&MusicClips::audioMenu, false},
    {&MusicClips::audioMenuSlow, false},
    {&MusicClips::secondMenuTune, false},
    {&MusicClips::secondSlowTune, false}};

/// Never the tune again that has just ended.
static std::vector<MenuStep> nextRound(const MenuStep& last) {
    // One shuffle in four puts the last tune first and is repeated. That ends because kMenuTunes
    // has other tunes to offer; with a single entry it would go round for ever.
    auto round = kMenuTunes;
    do variety.shuffle(round);
    while (round.front().clip == last.clip);
    return round;
}

Routine AudioManager_Script::PlayAudioMenu_Async(bool useJagoan, bool playJagoanIntro) {
    // Has to be read before the first wait. After each wait the number is compared again, or this
    // routine would change the volume or clip of music that somebody else has started.
    const int mine = menuAudioCounter;
    co_await RealSeconds(0.1f);
    if (menuAudioCounter != mine) co_return;
    isPlayingMenuAudio = true;
    for (const auto& source : {audioSourceBackground, audioSourceYel2, audioSourceIntro}) source->stop();

    // A negative team means that there is none to introduce, and the tunes begin at once.
    const int team = useJagoan ? GlobalClass::instance->getTimJagoanHome(-1) : ClassRuntime::instance->teamKitaId;
    if (playJagoanIntro && team >= 0) {
        LoadMenuIntro(team);
        if (audioIntroClip) {
            const float half_s = length(*audioIntroClip) / 2;
            // An intro of 8 s is heard for 4 s, one of 12 s for 6.5 s. It loops, so that a very
            // short one does not fall silent during the fade.
            timeToWaitAudioIntroOnMenu = half_s < 5 ? half_s : 6.5f;
            PlayBackground(audioIntroClip, true);
            co_await RealSeconds(timeToWaitAudioIntroOnMenu);
            if (menuAudioCounter != mine) co_return;
        }
        for (float share = audioSourceBackground->volume(); share > 0.05f; share -= 0.1f) {   // 0.4, 0.3, 0.2, 0.1
            audioSourceBackground->volume(share);
            // Leaves at the last step, without another 0.2 s of waiting. From 0.4 the whole fade
            // takes 0.6 s.
            if (share < 0.15f) break;
            co_await RealSeconds(0.2f);
            if (menuAudioCounter != mine) co_return;
        }
    }

    // The next round is drawn from the last step of this one, even if that step was skipped.
    for (auto round = kMenuSteps;; round = nextRound(round.back()))
        for (const MenuStep& step : round) {
            if (step.whileWanted && !isPlayingMenuAudio) continue;
            const SoundPtr clip = this->*step.clip;
            PlayBackground(clip, false);
            // An empty slot ends the menu music altogether, as there is no length to wait for.
            // PlayBackground has already taken the old tune off.
            if (!clip) co_return;
            co_await Until([&] {   // by its own time, which stands still in a pause
                return menuAudioCounter != mine || audioSourceBackground->time() >= length(*clip) - kOverlap_s;
            });
            if (menuAudioCounter != mine) co_return;
        }
}

void AudioManager_Script::LoadMenuIntro(int team) {
    // Cleared first, so that a team without a clip is not taken for known by
    // PlayPenontonIntro_Async. If the clip is found, the anthem of the same team later needs no
    // second load. No default steps in here: the menu then goes without an intro.
    audioIntroTimPrev = -1;
    const auto record = BundleManager_Script::instance->ReadSimpleTeamFromCache(team);
    audioIntroClip = TeamClip(record->intro);
    if (audioIntroClip) audioIntroTimPrev = team;
}

void AudioManager_Script::StopAudioMenu() {
    // Stopping the source alone would leave the routine alive, ready to put on its next tune.
    ++menuAudioCounter;
    audioSourceBackground->stop();
}

void AudioManager_Script::PlayStadionOpening() {
    if (!enableSound) return;
    isPlayingMenuAudio = false;
    ++menuAudioCounter;
    if (audioGameOpening.empty()) return audioSourceBackground->stop();
    // With three openings a draw of 50 gives index 2, the remainder of 50 by 3. The empty list has
    // been turned away above, so there is no division by zero.
    audioOpening = looks.whole(0, 99) % int(audioGameOpening.size());
    PlayBackground(audioGameOpening[size_t(audioOpening)], true);
}

void AudioManager_Script::PlayAudioStadion_Asynced() {
    LogWrite("PlayAudioStadion");
    if (!enableSound) return;
    // The flag falls at once, while the ground itself is put on by ServeStadium when requests are
    // served. Several calls before that start it once.
    isPlayingMenuAudio = false;
    isPlayAudioStadionAsynced = true;
}
void AudioManager_Script::ServeStadium() {
    ++menuAudioCounter;
    if (audioGemuruhStadion.empty()) return audioSourceBackground->stop();
    // The theme may come from the settings and lie outside the list. The clamp needs a list that
    // is not empty, hence the order.
    audioTheme = std::clamp(audioTheme, 0, int(audioGemuruhStadion.size()) - 1);
    const SoundPtr& ground = audioGemuruhStadion[size_t(audioTheme)];
    const bool goesOn = audioSourceBackground->playing() && audioSourceBackground->clip() == ground;
    if (goesOn) audioSourceBackground->volume(volumeAudioMenu);   // who closes a menu hears no new beginning
    else PlayBackground(ground, true);
}
void AudioManager_Script::UpdateStadionAudioTheme(int pilihan) {
    const int themes = int(audioGemuruhStadion.size());
    // Too high a choice wraps round: 5 of 3 themes gives 2. Negative choices, and a list without
    // themes, give 0.
    audioTheme = themes && pilihan >= 0 ? pilihan % themes : 0;
}

void AudioManager_Script::PauseAudioBackground() {
    if (enableSound) audioSourceBackground->pause();
}
void AudioManager_Script::ResumeAudioBackground() {
    if (!enableSound) return;
    audioSourceBackground->volume(volumeAudioMenu);
    audioSourceBackground->play();
}
void AudioManager_Script::PauseStadionDuring() {
    if (enableSound) audioSourceBackground->stop();
}

// ---- files of the teams ---------------------------------------------------------------------------------------------

/// What came with the game goes before what was fetched since.
SoundPtr AudioManager_Script::TeamClip(const std::string& file) const {
    if (file.empty()) return {};
    const std::string name = StorageManager_Script::LocalName(file);
    for (const std::string& folder : {Folders::shipped(), Folders::files()}) {
        const std::string path = pathIn(folder, name);
        const bool there = !path.empty() && fs::is_regular_file(path);
        LogWrite(text(path, there ? " is there" : " is missing"));
        if (!there) continue;
        // A file that is there but yields no clip does not end the search; the next folder gets
        // its turn.
        if (auto clip = soundFile(path)) return clip;
    }
    return {};
}

SoundPtr AudioManager_Script::TeamClipOr(const SoundPtr& otherwise, int team, std::string BundleTeam::* file) const {
    auto& bundles = *BundleManager_Script::instance;
    const auto loaded = bundles.mapTeam.find(team);
    // Teams already loaded are taken from the map, the others are read from the cache. The member
    // pointer decides whether the anthem or the chant of the record is wanted.
    const auto record = loaded != bundles.mapTeam.end() ? loaded->second : bundles.ReadSimpleTeamFromCache(team);
    if (auto clip = TeamClip((*record).*file)) return clip;
    LogWrite("LoadIntroFromDisk DEFAULT");
    return otherwise;
}

// ---- roars and songs ------------------------------------------------------------------------------------------------

/// Those that are heard now. Whoever wants to sing waits for their end.
std::vector<SoundPtr> AudioManager_Script::RoarsAtGoals() const {
    // The centre source also carries kicks, whistles and applause. Those are struck out, so that a
    // song does not wait for them.
    auto clips = audioSourceCenter->sounding();
    std::erase_if(
        clips, [&](const SoundPtr& clip) { return clip != groanAtGoal && !std::ranges::count(stadionGol, clip); });
    return clips;
}

void AudioManager_Script::HushStands() {
    constexpr float kWithin_s = 1.2f;
    // Raised before the fade: songs waiting for the roars, and the chant that follows a goal,
    // would otherwise take the new quiet as their cue.
    ++songsAskedFor_;
    for (const SoundPtr& roar : RoarsAtGoals()) audioSourceCenter->fadeOut(roar, kWithin_s);
    // Faded by name, because RoarsAtGoals does not count it among the roars.
    audioSourceCenter->fadeOut(audioGolChallenge, kWithin_s);
    for (const auto& songs : {audioSourceIntro, audioSourceYel2})
        if (songs->playing()) songs->stop();
}

// ---- anthems --------------------------------------------------------------------------------------------------------

void AudioManager_Script::PlayPenontonIntro_Asynced(int tim) {
    if (!enableSound) return;
    // A second call before the request is served replaces the team. With a negative team the flag
    // stays up unserved until a valid one arrives.
    isPlayPenontonIntriId = tim;
    isPlayPenontonIntro = true;
}

/// Only one anthem loads at a time; who asks meanwhile is dropped, unless that load has been forgotten.
static bool passes(int& state, int64_t& last_ms) {
    // Asked at 12 s while a load begun at 10 s is still waiting, a request is dropped; at 15 s it
    // passes. Whoever passes must set the state back to STATE_READY. Anthem and chant each keep
    // their own pair of state and time.
    const int64_t now_ms = Clock::sinceStart_ms();
    if (state != AudioManager_Script::STATE_READY && now_ms - last_ms < kStaleRequest_ms) return false;
    state = AudioManager_Script::STATE_WAITING;
    last_ms = now_ms;
    return true;
}

Routine AudioManager_Script::PlayPenontonIntro_Async(int tim) {
    const int mine = ++songsAskedFor_;
    co_await Until([&] { return songsAskedFor_ != mine || RoarsAtGoals().empty(); });
    // The number is checked first: a request that has been overtaken must not set the state to
    // waiting and so block the one that overtook it.
    if (songsAskedFor_ != mine || !passes(PlayPenontonIntro_Async_State, PlayPenontonIntro_Async_Last)) co_return;
    audioSourceYel2->stop();
    audioSourceIntro->stop();
    const bool known = tim == audioIntroTimPrev;
    if (!known) audioIntroClip = TeamClipOr(audioIntroDefault, tim, &BundleTeam::intro);
    SetAudioIntro(tim, audioIntroClip ? audioIntroClip : audioIntroDefault);
    // After a load the state stays waiting until the next frame, so requests within this one are
    // still dropped.
    if (!known) co_await NextFrame();
    PlayPenontonIntro_Async_State = STATE_READY;
}

void AudioManager_Script::SetAudioIntro(int tim, SoundPtr clip) {
    audioIntroTimPrev = tim;   // or the team asked for before would get this one's anthem
    audioIntroClip = clip;
    constexpr float kOverTheCrowd = 1.28f;
    const auto* match = InGameState_Script::instance.get();
    audioSourceIntro->stop();
    // An anthem during a match is lifted to 1.28; elsewhere, or without a match, it keeps 1.
    audioSourceIntro->fader(match && match->OnGameMode ? kOverTheCrowd : 1);
    audioSourceIntro->volume(volumeAudioIntro);
    audioSourceIntro->clip(std::move(clip));
    audioSourceIntro->play();
}
void AudioManager_Script::StopPenontonIntro_Asynced() { audioSourceIntro->stop(); }

float AudioManager_Script::getCurrentAudioIntroLength() const {
    const auto& clip = audioSourceIntro->clip();
    return clip ? length(*clip) : 0.5f;
}

// ---- chants ---------------------------------------------------------------------------------------------------------

void AudioManager_Script::PlayPenontonYel2_Asynced(int tim, int /*pengali*/) {
    if (enableSound) start(PlayPenontonYel2_Async(tim));
}

Routine AudioManager_Script::PlayPenontonYel2_Async(int tim) {
    // The number is shared with the anthems, so the later request wins, whichever kind it is.
    const int mine = ++songsAskedFor_;
    co_await Until([&] { return songsAskedFor_ != mine || RoarsAtGoals().empty(); });
    if (songsAskedFor_ != mine || !passes(PlayPenontonYel2_Async_State, PlayPenontonYel2_Async_Last)) co_return;
    audioSourceYel2->stop();
    audioSourceIntro->stop();
    // The held chant is read again only when the team changes.
    if (tim != audioYelTimPrev) audioYelClip = TeamClipOr(audioYelDefault, tim, &BundleTeam::yel);
    audioYelTimPrev = tim;
    constexpr float kFewGuests = 0.9f;   // they have one corner of the stands
    audioSourceYel2->fader(tim == ClassRuntime::instance->teamLawanId ? kFewGuests : 1);
    audioSourceYel2->volume(volumeAudioYel);
    audioSourceYel2->clip(audioYelClip ? audioYelClip : audioYelDefault);
    audioSourceYel2->play();
    PlayPenontonYel2_Async_State = STATE_READY;
}

/// The held chant over and over.
Routine AudioManager_Script::PlayPenontonYel2Async() {
    if (!audioYelClip) co_return;
    audioSourceYel2->loop(true);
    audioSourceYel2->volume(volumeAudioYel);
    audioSourceYel2->clip(audioYelClip);
    audioSourceYel2->play();
    // A chant of 8 s with a playStadionYelPengali of 3 is stopped after 24 s; the loop fills that
    // time.
    co_await RealSeconds(length(*audioYelClip) * float(playStadionYelPengali));
    audioSourceYel2->stop();
}

void AudioManager_Script::SetAudioYel2(int tim, SoundPtr clip) {
    // The map takes its copy before the clip is moved into the source below.
    mapAudioYel[tim] = clip;
    audioSourceYel2->stop();
    audioSourceYel2->volume(volumeAudioYel);
    audioSourceYel2->clip(std::move(clip));
    audioSourceYel2->play();
}
void AudioManager_Script::StopAudioYel2() { audioSourceYel2->stop(); }

void AudioManager_Script::PlayStadionGol_Asynced(int kita) {
    if (enableSound) start(PlayStadionGol_Async(kita != 0));
}

Routine AudioManager_Script::PlayStadionGol_Async(bool kita) {
    co_await NextFrame();
    if (stadionGol.empty()) co_return;
    audioTheme = std::clamp(audioTheme, 0, int(stadionGol.size()) - 1);
    // A scorer's reaction that wakes the game asks again, and always for the computer's team.
    const auto* match = InGameState_Script::instance.get();
    const bool ours = kita || (match && match->state == InGameState::GOAL && match->startedByOponentKegolan);
    const SoundPtr roar = ours ? stadionGol[size_t(audioTheme)] : groanAtGoal;
    if (!roar) co_return;
    for (const auto& songs : {audioSourceIntro, audioSourceYel2}) songs->stop();   // nobody sings on
    // A commentator must come through.
    PlayNow(roar, {.volume = (CommentaryOn() ? 0.7f : 1) / volumeAudioApplause});
    const bool inMatch = match && match->OnGameMode;
    // Taken before the wait, so that HushStands or another song during the roar calls off the
    // chant.
    const int asked = songsAskedFor_;
    co_await Until([&] { return RoarsAtGoals().empty(); });
    if (inMatch && !InGameState_Script::instance->OnGameMode) co_return;   // who has left hears no chant
    if (songsAskedFor_ != asked) co_return;                                // somebody else sings, or it is quiet now
    PlayPenontonYel2_Asynced(ours ? ClassRuntime::instance->teamKitaId : ClassRuntime::instance->teamLawanId, 2);
}
