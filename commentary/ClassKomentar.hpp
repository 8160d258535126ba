#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/sound.hpp"

/// Chooses the commentator's phrases for what happens in a match. Each event goes through its alternatives in turn, and
/// a gate keeps him from talking over himself. An empty list: he says nothing.
class ClassKomentar {
public:
    using Phrases = std::vector<std::string>;           ///< keys of assets/sound/commentator/lines.txt
    static inline bool ENABLE_SOUND_KOMENTAR = false;   ///< while off, the audio manager's own lines are all there is
    static ClassKomentar& getInstance();

    // ---- open play. inputPlayer: the man on the ball; sasaran: the receiver, if any; kritis: near a goal, he is
    // excited
    Phrases PushKomentarTarselOper(std::string_view inputPlayer, std::string_view owner, std::string_view sasaran);
    Phrases PushKomentarTarselOperKritis(std::string_view inputPlayer, std::string_view owner,
                                         std::string_view sasaran);
    Phrases PushKomentarTarselOperAlt(std::string_view inputPlayer);
    Phrases PushKomentarTarselSuksesOper(std::string_view inputPlayer, std::string_view owner,
                                         std::string_view sasaran);   ///< a fine pass
    Phrases PushKomentarTarselIntercept(std::string_view inputPlayer, bool kritis);
    Phrases PushKomentarTarselKejarBola(std::string_view inputPlayer, bool kritis);   ///< he chases the ball
    Phrases PushKomentarTarselNamaPemain(std::string_view inputPlayer, bool kritis);
    Phrases PushKomentarTarselInfoSerangan(bool kritis, bool kita, int level);   ///< who attacks
    Phrases PushKomentarTarselBerbahaya(bool onShoot);                           ///< danger
    Phrases PushKomentarTarselGagal(bool afterShoot);                            ///< a missed chance

    // ---- stoppages
    Phrases PushKomentarTarselGoal();
    Phrases PushKomentarTarselKeGoalAn();         ///< a goal against
    Phrases PushKomentarTarselLemparanDalam();    ///< throw-in
    Phrases PushKomentarTarselTendanganPojok();   ///< corner
    Phrases PushKomentarTarselMotivasi();
    Phrases PushKomentarTarselClosingMenang();
    Phrases PushKomentarTarselClosingKalah();

    // ---- stands and whistles, also while he is off
    Phrases PushSoundStadionIndonesia();
    Phrases PushSoundStadionAlt();
    Phrases PushSoundPritPendek();
    Phrases PushSoundPritPanjang();
    Phrases PushSoundPritMomen();

    // ---- clips by number and by name (ClassKomentar_Clips.cpp)
    enum Clip {
#define CLIP(NAME) NAME,
#include "commentary/clip_constants.inc"
#undef CLIP
    };
    static std::string getSound(int constant);   ///< its key; empty for a number that has none
    static std::string getSoundNamaPemain(std::string_view name), getSoundNamaNegara(std::string_view name);
    static std::vector<SoundPtr> PlayNamaPemain(int index);   ///< that man of arrPemainKita passes to the striker
    static const Phrases arrKomentarTolvashAlias;             ///< sentences that need no name
    static const Phrases arrPemainKita;                       ///< the commentator's own line-up

    // ---- the subtitle of what he said last, for whoever wants to show it
    bool isKomentarPriority = false, isKomentar = false, isDisplayKomentator = false, isFromSound = false;
    std::string strDisplayKomentator;
    int intDisplayKomentator = 0;

private:
    // ---- the gate (ClassKomentar_Gate.cpp)
    enum class Urgency { Normal, Urgent };
    enum class Topic { Play, Advice };
    Phrases PushKomentarTarselSound(Urgency urgency, Phrases list,
                                    Topic topic = Topic::Play);   ///< the list, or nothing
    bool AdmitUrgent(const Phrases& list, Topic topic, float elapsed_s);
    bool AdmitNormal(const Phrases& list, Topic topic, float elapsed_s);
    void ShowSubtitle(const Phrases& list);
    void setKomentarAndPriority(bool komentar, bool prioritas) {
        isKomentar = komentar, isKomentarPriority = prioritas;
    }
    bool isSameUrgent(const Phrases& list) const { return list == prevUrgentList; }
    bool isSameCommon(const Phrases& list) const { return list == prevCommonList; }
    static int64_t GetTimerMenit() { return 0; }   ///< his minute clock stands still

    double prevKomentarTarselTime = 0;   ///< game time of the last accepted list; 0 before the first request
    float last_length = 0;               ///< s that the list measured last takes, accepted or not
    bool prevIsNasihat = false;          ///< the last accepted list was advice
    int64_t prevNasihatTime = 0;         ///< the minute of the last advice
    Phrases prevUrgentList, prevCommonList;

    // ---- whose turn it is among the alternatives of each event; -1: to be drawn
    int komentarSuksesOperCounter = 0;   ///< drawn whenever it is 0
    int komentarKegoalanCounter = -1, nasihatKeGoalAnCounter = -1, komentarGagalCounter = -1;
    int komentarGoalCounter = -1, nasihatGoalCounter = 0, motivasiCounter = -1;
    int closingKalahCounter = -1, closingMenangCounter = -1;
    int InfoSeranganCounter = -1, komentarInterceptCounter = -1, komentarKejarBolaCounter = -1;
    int komentarOperCounter = -1, komentarOperAltCounter = -1, komentarOperKritisCounter = -1;
    int komentarBerbahayaCounter = -1, soundStadionCounter = -1;
};
