#pragma once
#include <vector>

#include "engine/core.hpp"

class InGameState_Script;
class Widget;

/// The minimap: a dot for each man and for the ball, and a ring round the man whom the user steers.
class LegendaManager_Script : public Component {
public:
    static inline Instance<LegendaManager_Script> instance;

    /// From the map's middle, to the right and up: the pitch's length runs to the right.
    Vec2 ToMap(Vec3 pitch) const { return {pitch.z * pengali, -pitch.x * pengali}; }
    void UpdatePosisi_v1();
    /// For developers: the computer's dots show where the user's men are heading.
    void UpdatePosisi_v2_CheckNextOrigin();
    void EnableFokusKita(bool val);
    void Klik_Pilih_Bahasa(int index);

    void onEnable() override;
    void onUpdate() override;

    std::vector<Ref<Widget>> arrKita, arrLawan;   ///< dots, by the men's numbers
    Ref<Widget> bola, fokusKita, kiperKita, kiperLawan;
    Ref<Widget> signSeranganAktif, signBertahanAktif;   ///< attack and defence, in the developers' view
    float pengali = 10;                                 ///< units of the screen for a metre
    float timeToUpdate = 0;                             ///< s since the dots were moved
    bool enableStatusKita = false;                      ///< the ring is shown

private:
    void Put(Widget& icon, Vec3 pitch) const;
    void DressDots();   // in the colours that are worn
    bool AdoptMatch();
    bool PutUsersSide();   // with the ball and the ring; false: he steers nobody

    Ref<InGameState_Script> inGame;
};
