#pragma once
#include "engine/core.hpp"
#include "match/ball/Player_Contacts.hpp"
#include "match/engine/MatchBasics.hpp"

/// One of the twenty outfield players: who he is, what he is doing, and how he does it.
class Player_Script
    :   // fields by theme
        // life cycle and frame
        // moving, turning and clips
        // passes, shots and assists
        // the user's carrier
        // the computer's carrier
        // places in the team, marking and tackles
        // ball contacts and detectors
        public PlayerContacts,
        public PlayerDetectors,
        // labels, bubbles and celebrations
        // challenges
        // the engine's part
        public Component {
public:
    static constexpr int order = update_order::kPlayers;

    // ==== life cycle and frame

    // ==== moving, turning and clips

    // ==== passes, shots and assists

    // ==== the user's carrier

    // ==== the computer's carrier

    // ==== places in the team, marking and tackles

    // ==== ball contacts and detectors

    // ---- his body against the ball (Player_Contacts.cpp)
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;
    void onEnter(Object& other) override;
    void onExit(Object& other) override;
    bool InsideLapangan() const;   ///< he stands on the pitch
    void SetTackle(std::string_view reason);
    void Do_Action_Tackle_Flag();   ///< begins the pause between two tackles
    bool isOnTackleNow() const;     ///< his clip is a tackle
    void UpdateTargetStole(Vec3 target);
    void EnableCollider(bool on);   ///< off and on again gives a new contact with a ball that touches him
    void EnableMeshCollider(bool on);
    void StopSlidingDrag();
    // ---- who stands round him (Player_Detectors.cpp)
    void EnableDetektorArah(bool on, bool force = false);
    void ResetTriggerArahMataAngin();
    void DetectorAdd(int sector, Object& player);
    void DetectorRemove(int sector);
    void EnableDetektorPemain(bool on);
    void ResetTriggerContent();
    void DetectorAddPemainLain(const std::string& number);
    void DetectorAddPemainSesama(const std::string& number);
    void DetectorRemovePemainLain(const std::string& number);
    void DetectorRemovePemainSesama(const std::string& number);
    // ---- open space (Player_SafeSpots.cpp)
    Vec3 CariLokasiAman();                ///< some 10 m away, where few of the user's men are
    Vec3 CariLokasiAman_HindariLawan();   ///< opposite his occupied sectors
    static int GetMataAnginAktif(const OrderedMap<int, Ref<Object>>& sectors, int ordinal);   ///< from 1; -1: none
    bool IsCaseLawanBerkuasa() const;                       ///< the computer has the ball, or had it last
    std::vector<Ref<Object>> GetSasaranLawanCore() const;   ///< the computer's men before z 5
    std::vector<Ref<Object>> GetSasaranLawanCoreTerdekat(const Object* excluded) const;   ///< four far forward
    Vec3 GetBuangBolaLawan() const;               ///< where the computer would clear the ball to
    Vec3 GetRunAmanLawan(const Object* runner);   ///< place of the computer's man nearest to the ball

    // ==== labels, bubbles and celebrations

    // ==== challenges

private:
    // ==== life cycle and frame

    // ==== moving, turning and clips

    // ==== passes, shots and assists

    // ==== the user's carrier

    // ==== the computer's carrier

    // ==== places in the team, marking and tackles

    // ==== ball contacts and detectors

    // ==== labels, bubbles and celebrations

    // ==== challenges
};
