#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "app/AudioManager_Clips.hpp"
#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

class BundleTeam;

/// Everything that is heard. Calls that end in _Asynced only leave a request: the manager's next update starts the
/// sound, and several requests of a kind before it make one sound, the last one asked for.
class AudioManager_Script : public Component, public EffectClips, public MusicClips, public CommentaryClips {
public:
    static inline Instance<AudioManager_Script> instance;

    // ---- effects (AudioManager_Script.cpp)
    static constexpr int PRIT_PENDEK = 0, PRIT_PANJANG = 1, PRIT_MOMEN = 2, PRIT_END_HALF = 3, PRIT_END_FULL = 4;
    static constexpr int TIPE_FIREBALL_MIDDLE_PASS = 0, TIPE_FIREBALL_MIDDLE_SHOOT_STANDARD = 1,
                         TIPE_FIREBALL_MIDDLE_SHOOT_MANTAB = 2, TIPE_FIREBALL_EXPLOSION_SIMPLE = 3,
                         TIPE_FIREBALL_EXPLOSION_MANTAB = 4, TIPE_FIREBALL_STYLE = 5;
    static constexpr int KICK_TIPE_PASS = 0, KICK_TIPE_SHOOT = 1;
    void PlayAudioFireball_Asynced(int tipe);
    void PlayAudioPrit_Asynced(int tipe);   ///< the referee's whistle
    void PlayAudioOpenPage_Asynced();
    void PlayAudioKick_Asynced(int tipe);
    void LetNextShotBurn();             ///< it has cost an item
    void PlayAudioApplause_Asynced();   ///< at most one in 4 s
    /// Applause, or a groan for 0.
    void PlayAudioApplauseOrGagalShootKita(int onGawangKita);
    void PlayAudioApplauseOrGagalShootKita_Async(int onGawangKita);   ///< the same at once
    void PlayAudioEa_Asynced();                                       ///< the user's side cheers
    void PlayAudioEi_Asynced();                                       ///< the computer's
    void PlayStadionGolKemenangan_Asynced();
    void PlayAudioKlik();
    void PlayAudioCoin();
    void PlayAudioWin();
    void PlayAudioStar(int index);
    void PlayAudioGagalOwhPenonton();
    /// An effect, as loud as the player's volume allows.
    void PlayNow(const SoundPtr& clip, SoundManner how = {}) const;
    void PauseAudio_Goal();
    void ResumeAudio_Goal();

    // ---- volume
    void ApplyChangeVolume();   ///< the stored volume of the game, from now on
    void DisableAudioSourceForRecording();
    void EnableAudioSourceAfterRecording();

    // ---- background, anthems and chants (AudioManager_Music.cpp)
    void PlayAudioMenu_Asynced(bool useJagoanIntro = true);   ///< opened by the favourite team's anthem
    void PlayAudioMenu_FromRuntime_Asynced();                 ///< by that of the user's team in the match
    void StopAudioMenu();
    void PlayStadionOpening();
    void PlayAudioStadion_Asynced();
    void PauseAudioBackground();
    void ResumeAudioBackground();
    void PauseStadionDuring();
    void UpdateStadionAudioTheme(int pilihan);
    void PlayPenontonIntro_Asynced(int tim);   ///< a team's anthem
    void StopPenontonIntro_Asynced();
    void SetAudioIntro(int tim, SoundPtr clip);
    float getCurrentAudioIntroLength() const;                  ///< s; 0.5 while there is none
    void PlayPenontonYel2_Asynced(int tim, int pengali = 1);   ///< its supporters' chant; the factor changes nothing
    void SetAudioYel2(int tim, SoundPtr clip);
    void StopAudioYel2();
    void PlayStadionGol_Asynced(int kita);   ///< a goal: roar, then the chant of who scored (0: the computer)
    void HushStands();                       ///< songs and roars fade away, and those that wait for their turn are off

    // ---- commentary (AudioManager_Commentary.cpp); silent unless the remote setting switches it on
    void PlayAudioKickTolvash(std::string_view tag);
    void PlayAudioMelambung(int onGawangKita);   ///< over the bar
    void PlayAudioMelebar(int onGawangKita);     ///< wide
    void PlayKomentatorGol();
    void PlayKomentatorKeGolAn();
    void PlayKomentatorNasihat(int index);
    void PlayKomentatorClosing(int menang);                                 ///< 1: won
    void PlayMix(const std::vector<std::string>& keys);                     ///< phrases, one after another
    Routine PlayMixAsync(std::vector<std::string> keys, float overlap_s);   ///< the same, whatever the settings
    void PlayMixTest(std::vector<SoundPtr> clips);

    void LogWrite(std::string_view message) const;
    static std::string GetFileURL(const std::string& path);

    void onStart() override;
    void onUpdate() override;

    // ---- loudspeakers
    Ref<Source> audioSourceCenter;       ///< all short effects
    Ref<Source> audioSourceBackground;   ///< menu music, opening music, the full stadium
    Ref<Source> audioSourceYel2;         ///< chants
    Ref<Source> audioSourceIntro;        ///< anthems
    Ref<Source> audioSourceKomentator;

    // ---- switches and volumes
    bool ENABLE_AUDIO = true;                                                    ///< while false, requests wait
    bool enableSound = true;                                                     ///< while false, nothing is requested
    bool enableSoundTolvashStandard = false, tolvashKomentatorPremium = false;   ///< commentary; its richer lines
    float volume = 0.7f;                                                         ///< of everything, as last applied
    float volumeAudioYel = 1, volumeAudioIntro = 0.7f, volumeAudioMenu = 0.4f, volumeAudioApplause = 0.8f,
          volumeAudioPenontonOwh = 0.8f;
    int audioTheme = 0;           ///< which of the stadium's sounds
    float applauseTimePrev = 4;   ///< real time of the last applause
    int audioKickTolvashCounter = 0;
    std::vector<float> volumePrev = std::vector<float>(8);   ///< before a recording

    // ---- music
    int menuAudioCounter = 0;               ///< raised by whoever takes the background: older menu music ends then
    bool isPlayingMenuAudio = false;        ///< the menu music is wanted
    float timeToWaitAudioIntroOnMenu = 7;   ///< s that the favourite's anthem plays in the menus
    int audioOpening = 0;
    static constexpr int STATE_READY = 0, STATE_WAITING = 1;
    SoundPtr audioIntroClip, audioYelClip;   ///< last loaded, with the teams they belong to
    int audioIntroTimPrev = -1, audioYelTimPrev = -1;
    int PlayPenontonIntro_Async_State = STATE_READY, PlayPenontonYel2_Async_State = STATE_READY;
    int64_t PlayPenontonIntro_Async_Last = 0, PlayPenontonYel2_Async_Last = 0;
    std::map<int, SoundPtr> mapAudioYel;
    int playStadionYelPengali = 1;

    // ---- requests; each flag is all the queue there is
    bool isPlayPenontonIntro = false, isPlayAudioFireballAsynced = false, isPlayAudioPritAsynced = false,
         isPlayAudioOpenPageAsynced = false, isPlayAudioKickAsynced = false,
         isPlayAudioStadionGolKemenanganAsynced = false, isPlayAudioStadionAsynced = false,
         isPlayAudioApplauseAsynced = false, isPlayAudioApplauseOrGagalAsynced = false, isPlayAudioEaAsynced = false,
         isPlayAudioEiAsynced = false;
    int isPlayPenontonIntriId = -1, isPlayAudioFireballAsynced_Tipe = 0, isPlayAudioPritAsynced_Tipe = 0,
        isPlayAudioKickAsynced_Tipe = 0;
    bool isPlayAudioApplauseOrGagalAsynced_Tipe = false;

private:
    // ---- AudioManager_Script.cpp
    void Request(bool& flag) { flag = flag || enableSound; }
    void ServeRequests();
    void ServeFireball();
    void ServeKick();
    bool ShotBurns() const;
    void ServeApplause();
    void FollowVolumeSliders();
    void PrepareClips();
    float gameVolumeSeen = 0;
    double shotBurnsUntil_s = 0;    // real time
    bool burningShotGone = false;   // the next one is plain
    bool muted = false;             // for a recording

    // ---- AudioManager_Music.cpp
    void StartMenuMusic(bool useJagoan, bool playJagoanIntro);
    Routine PlayAudioMenu_Async(bool useJagoan, bool playJagoanIntro);
    Routine PlayPenontonIntro_Async(int tim);
    Routine PlayPenontonYel2_Async(int tim);
    Routine PlayPenontonYel2Async();
    Routine PlayStadionGol_Async(bool kita);
    std::vector<SoundPtr> RoarsAtGoals() const;
    int songsAskedFor_ = 0;        // the last one is sung
    Routine ApplaudAfterGroan();   // AudioManager_Commentary.cpp
    void PlayBackground(const SoundPtr& clip, bool loop);
    void ServeStadium();
    void LoadMenuIntro(int team);
    SoundPtr TeamClip(const std::string& file) const;
    SoundPtr TeamClipOr(const SoundPtr& otherwise, int team, std::string BundleTeam::* file) const;

    // ---- AudioManager_Commentary.cpp
    bool CommentaryOn() const { return enableSound && enableSoundTolvashStandard; }
    void Say(const SoundPtr& clip);
    void SayMissed(int onGawangKita, const SoundPtr& first, const SoundPtr& second);
    Routine GoalLines(SoundPtr shout, SoundPtr advice);
    Routine PlayMixTestAsync(std::vector<SoundPtr> clips);
};
