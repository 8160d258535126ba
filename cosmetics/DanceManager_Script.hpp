#pragma once
#include <cstdint>

#include "cosmetics/OptionFamily.hpp"

/// How a team dances after a goal: the user's one his chosen dances in turn, the computer's one of its country.
class DanceManager_Script : public OptionFamily {
public:
    static inline Instance<DanceManager_Script> instance;
    DanceManager_Script();

    void Toggle(int index) override;             ///< a team that is celebrating shows it at once
    const std::string& getDanceAnimasiLawan();   ///< asked in every frame; it changes with the next goal
    std::string_view getDanceAnimasiSendiri();   ///< one that suits the country where the player lives
    void Klik_Tester_Dance() { TestNextClip(); }

    std::string selectedDanceAnimasi_v2 = "sujud_new";                ///< the clip of the user's team
    std::string selectedDanceAnimasiLawanNew = "breakdance_freeze";   ///< the last one of the computer's
    int selectedDanceAnimasiIndex = -1;                               ///< counts through the chosen ones

private:
    void ApplyToGame() override;
    void ShowOnPitch(std::string_view clip);

    int64_t pilihanDanceLawanLast = 0, pilihanDanceKitaLast = 0;   // ms since 1970 of the last picks; 0: none yet
    int minutesScorerLast = 0;                                     // of the match, at the computer's last pick
};
