#pragma once
#include <vector>

#include "engine/sound/sound.hpp"

/// The sounds of the game, one a slot; the scene fills them. An empty slot plays nothing.
struct EffectClips {
    ClipPtr audioKlik, audioCoin, audioPageOpen, audioPageWin, audioStar1, audioStar2, audioStar3;
    ClipPtr audioPritShort, audioPritLong, audioPritMomen, audioPritEndHalf, audioPritEndFull;   ///< whistles
    ClipPtr audioKickingShootSimple, audioKickingPassFireball, audioKickingShootFireball;
    ClipPtr audioFireballMiddlePass, audioFireballMiddleShootStandard, audioFireballMiddleShootMantab,
        audioFireballExplosionSimple, audioFireballExplosionMantab, audioFireballStyle;          ///< of power shots
    ClipPtr audioCommonApplause, audioPenontonOwh;   ///< owh: a groan
    ClipPtr audioCommonEa, audioCommonEi;            ///< cheers for the user's side and for the computer's
    ClipPtr audioGolChallenge;                       ///< victory roar
};

struct MusicClips {
    ClipPtr audioMenu, audioMenuSlow;
    std::vector<ClipPtr> audioGameOpening;      ///< before the kick-off; one is drawn
    std::vector<ClipPtr> audioGemuruhStadion;   ///< the full stadium, by theme
    std::vector<ClipPtr> stadionGol;            ///< its roar at a goal, by theme
    ClipPtr audioIntroDefault, audioYelDefault; ///< anthem and chant of teams whose own are missing
};

struct CommentaryClips {
    ClipPtr audioKickTolvash, audioKickTolTolvash;                                         ///< catchwords at a kick
    ClipPtr audioMelambung1, audioMelambung2, audioMelebar1, audioMelebar2;                ///< over the bar; wide
    ClipPtr audioGagalSayangSekali;                                                        ///< what a pity
    ClipPtr audioGolTolvash3x, audioGolTolvashYesHuh, nasihatGol;                          ///< goal for, then advice
    ClipPtr audioKeGolAnOw, audioKeGolAnOw3x, nasihatKeGolAn;                              ///< goal against
    ClipPtr nasihatUmum1, nasihatUmum2, closingMenang, closingKalah;
    ClipPtr audioPremiumNasihatUmum1b;
    std::vector<ClipPtr> audioPremiumGolArr, audioPremiumNasihatGol, audioPremiumKeGolAnArr, audioPremiumNasihatKeGolAn,
        audioPremiumClosingMenang, audioPremiumClosingKalah;
};
