#pragma once
#include <vector>

#include "engine/sound/sound.hpp"

/// The sounds of the game, one a slot; the scene fills them. An empty slot plays nothing.
struct EffectClips {
    SoundPtr audioKlik, audioCoin, audioPageOpen, audioPageWin, audioStar1, audioStar2, audioStar3;
    SoundPtr audioPritShort, audioPritLong, audioPritMomen, audioPritEndHalf, audioPritEndFull;   ///< whistles
    SoundPtr audioKickingShootSimple, audioKickingPassFireball, audioKickingShootFireball;
    SoundPtr audioFireballMiddlePass, audioFireballMiddleShootStandard, audioFireballMiddleShootMantab,
        audioFireballExplosionSimple, audioFireballExplosionMantab, audioFireballStyle;   ///< of power shots
    SoundPtr audioCommonApplause, audioPenontonOwh;                                       ///< owh: a groan
    SoundPtr audioCommonEa, audioCommonEi;   ///< cheers for the user's side and for the computer's
    SoundPtr audioGolChallenge;              ///< victory roar
};

struct MusicClips {
    SoundPtr audioMenu, audioMenuSlow;
    SoundPtr secondMenuTune, secondSlowTune;       ///< that take turns with them
    std::vector<SoundPtr> audioGameOpening;        ///< before the kick-off; one is drawn
    std::vector<SoundPtr> audioGemuruhStadion;     ///< the full stadium, by theme
    std::vector<SoundPtr> stadionGol;              ///< its roar at a goal, by theme
    SoundPtr groanAtGoal;                          ///< at one of the other team, whose few supporters cheer
    SoundPtr audioIntroDefault, audioYelDefault;   ///< anthem and chant of teams whose own are missing
};

struct CommentaryClips {
    SoundPtr audioKickTolvash, audioKickTolTolvash;                            ///< catchwords at a kick
    SoundPtr audioMelambung1, audioMelambung2, audioMelebar1, audioMelebar2;   ///< over the bar; wide
    SoundPtr audioGagalSayangSekali;                                           ///< what a pity
    SoundPtr audioGolTolvash3x, audioGolTolvashYesHuh, nasihatGol;             ///< goal for, then advice
    SoundPtr audioKeGolAnOw, audioKeGolAnOw3x, nasihatKeGolAn;                 ///< goal against
    SoundPtr nasihatUmum1, nasihatUmum2, closingMenang, closingKalah;
    SoundPtr audioPremiumNasihatUmum1b;
    std::vector<SoundPtr> audioPremiumGolArr, audioPremiumNasihatGol, audioPremiumKeGolAnArr,
        audioPremiumNasihatKeGolAn, audioPremiumClosingMenang, audioPremiumClosingKalah;
};
