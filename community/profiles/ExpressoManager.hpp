#pragma once
#include <string>
#include <string_view>

#include "engine/core.hpp"

class GoalKeeper_Script;
class Player_Script;

/// What players and keepers say in their speech bubbles.
class ExpressoManager : public Component {
public:
    static inline Instance<ExpressoManager> instance;
    static constexpr int TIPE_GAGAL = 0, TIPE_SUKSES = 1,
                         TIPE_OPERAN = 2;   ///< after a miss, a success; calling for the ball

    bool aktif = true;              ///< bubbles are shown
    bool isOpenFromSmall = false;   ///< the editor was opened by a tap on one
    int gameId = 0;
    void Load(int gameIdVal) { gameId = gameIdVal; }

    // ---- phrases; empty when there is none
    std::string getUngkapan(int tipe);   ///< of the user's team
    std::string getUngkapanPerTag(std::string_view tag, int tipe);
    std::string GetUngkapan_Kiper(std::string_view /*tag*/, int tipe) const {
        return tipe == TIPE_SUKSES ? "Haha" : "Astaga!";
    }

    // ---- editing. The last bubble shown is the one that a tap opens.
    void Simpan_Pelaku(int /*tipe*/, std::string_view /*isian*/, Player_Script& /*player*/) {}
    void Simpan_Pelaku_Kiper(int /*tipe*/, std::string_view /*isian*/, GoalKeeper_Script& /*keeper*/) {}
    void Klik_Small_FromBubbleTap() {}
    void Klik_Bubble_Kiper() {}
    void Klik_Close() {}
    void Klik_Reset() {}

private:
    int selectedTipeOperan = -1;   // which built-in call for the ball: drawn once a run
};
