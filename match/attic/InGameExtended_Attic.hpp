#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "engine/core.hpp"

class InGameExtended;
class Popup;
struct PlayerInfo;

/// What the match controller's second half can do and nothing asks of it.
class ExtendedAttic : public Component {
public:
    // ---- team shape
    void ResetFormasiOnGoalKick();
    void UpdateTerkiriDanTerkananKita(float zDist), UpdateTerkiriDanTerkananLawan(float zDist);
    void clearPosisiKickOffPemain(std::string_view tag);   ///< that team steps back 5 m from the halfway line
    std::vector<PlayerInfo> GetOrderedPlayerByFreeNum(std::string_view tag) const;
    void PlacePemainPinggirLapangan();   ///< test layout: both teams out of the way
    void ATestPlacePosisiFormasiTestControlling();

    // ---- challenges
    void Klik_Challenge_Latihan();                           ///< opens the bicycle kick
    void DrawSimulasiPath(std::span<const Vec3> listData);   ///< lays the trail's dots along it
    void EnableEfekTanganKanan(bool val);
    static void MoveInArr(std::span<const Ref<Popup>> arrKomponen);   ///< each slides in
    void testDotsInit();
    void PopulateModelManager(int mode);
    void Klik_Challenge_Video_Replay();
    Routine AnimateSkorNambah(), AnimateSkorNambahWin(int skor);   ///< count up challengeSkor

    // ---- the bicycle kick's board
    void Klik_RefreshChallengeBarvekResult() {}   ///< its lists have no source to ask
    Routine SendChallengeBarvekResultSuper(int level, int score);
    Routine reinitChallengeBarvekFirebaseStatusCheckControl();   ///< gives up connecting after a while
    static bool reinitChallengeBarvekFirebaseStatusCheck();      ///< that is no longer pending

    // What UpdateTerkiriDanTerkanan... found: least and greatest z of the set, and the offset that keeps it within 50.
    float terkiriKita = 0, terkananKita = 0, zDistUpdatedKita = 0;
    float terkiriLawan = 0, terkananLawan = 0, zDistUpdatedLawan = 0;

    /// A way round an opponent for the computer's carrier and for the user's.
    Ref<Object> pathHindarParent, pathHindarKitaParent;
    std::vector<Ref<Object>> pathHindarArr, pathHindarKitaArr;
    std::vector<Ref<Object>> posisiFormasiTestControlling;   ///< ball and man of the controls' test layout

    Ref<Object> challengeRendererParent, challengeScoreDotsParent;
    Ref<Object> efekTanganKanan;   ///< an effect at the right hand
    bool efekTanganKanan_Val = false;
    int testDotsInitCounter = 0;   ///< dots of the next test row
    float jarakOke = 2;
    bool chmMomentsOn = false;
    int challenge_camera_state_prev = -1;
    static inline int reinitChallengeBarvekFirebaseStatus = 0;   ///< of connecting anew: 0 pending, -1 timed out

private:
    InGameExtended& extended();
    const InGameExtended& extended() const;
};
