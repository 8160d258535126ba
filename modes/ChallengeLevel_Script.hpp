#pragma once
#include <string>
#include <vector>

#include "modes/ChallengePosisi.hpp"

/// Where everybody stands in one level of a challenge, or at a corner.
class ChallengeLevel_Script : public Component {
public:
    /// Collects the places anew, and draws when the kicker shoots.
    void Load();
    void onEnable() override { CollectPlaces(); }

    std::string about;                               ///< what is new in it, for whoever lays levels out
    Ref<ChallengePosisi> pengumpan, owner, sphere;   ///< of the passer, of who shoots, of the ball
    Ref<Object> kita, lawan;                         ///< hold those of both teams; at a corner: attackers, defenders
    std::vector<Ref<ChallengePosisi>> posisiKitaArr, posisiLawanArr;

    // ---- when the user keeps goal
    enum TipeArahBola { TIPE_LURUS = 0, TIPE_BANANA = 1 };   ///< straight, curled
    TipeArahBola tipeArahBola = TIPE_LURUS;
    float passYDistMin = 5, passYDistMax = 8.2f;   ///< how high the ball is struck
    float timeToKick = 0;                          ///< s that the kicker runs to and fro
    float timeToKickTimer = 0;                     ///< s that he has done so

private:
    void CollectPlaces();
};

/// Points in the goal at which the computer aims its penalties.
class Challenge_Posisi_Shoot : public Component {
public:
    void Load();
    const std::vector<Ref<ChallengePosisi>>& GetData();
    void onEnable() override { Load(); }

    Ref<Object> posisiParent;
    std::vector<Ref<ChallengePosisi>> posisiShootArr;
};

/// A label on a place of a golden moment, for whoever lays one out.
class ChallengeMoment_Script : public Component {
public:
    static constexpr int TIPE_BOLA = 0, TIPE_KITA = 1, TIPE_LAWAN = 2;
    int tipe = TIPE_BOLA;
    std::string nama;
};

/// One of the dots that show the flight of a shot.
class CustomChild : public Component {
public:
    void onEnter(Object& other) override;
    int index = 0;
};
