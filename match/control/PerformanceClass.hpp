#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "core/OrderedMap.hpp"
#include "engine/core.hpp"

/// The power levels (0 to 5) and the form in this match of both squads. Also keeps the user's goal count and the
/// features unlocked for a day. An entry is a place in the roster: 0 the keeper, k the outfield player number k - 1.
class PerformanceClass : public Component {
public:
    static inline Instance<PerformanceClass> instance;
    static constexpr int kEntries = 11, kTopLevel = 5;

    // ---- the user's levels; they are stored, and the same whichever team he plays
    void PerformancePlayerInit(int team);   ///< loads them, or deals them for the first time
    int PerformancePlayerView(int team, int entry) const;
    void PerformancePlayerAdd(int team, int entry, int amount);
    void PerformancePlayerSubstract(int team, int entry, int amount);
    void PerformancePlayerUpdate(int entry);        ///< hands the level to the man on the pitch
    void PerformancePlayerSubstractAll(int team);   ///< after a match: every second one costs all a level

    /// Deals the computer's levels for this stage of a competition; without force only when it has none.
    void PerformanceLawanGenerate(bool force, int level);

    // ---- form: it only falls during a match
    float GetPerformance(std::string_view tag, int no) const;
    void SubPerformance(std::string_view tag, int no, float amount);

    int GetJarakTerjauhKick(int level) const;   ///< m that a man of this level can kick

    static void GolAdd(int goals);
    static int GolView();   ///< all goals that the user has ever scored

    static void rewardFiturLoad();
    static void rewardFiturSave();
    static bool isFiturActivated(int /*kind*/) { return true; }   ///< all are free now

    // ---- by entry
    std::array<int, kEntries> performanceKitaArr_Old{};                        ///< the user's levels
    std::vector<int> performanceLawanArr_Old;                                  ///< the computer's; empty until dealt
    std::array<float, kEntries> performanceKitaArr{}, performanceLawanArr{};   ///< form, percent
    static constexpr float performanceMinValue = 50;

    // ---- by level
    static constexpr std::array arrJarakTerjauhKick{20, 25, 27, 30, 33, 35, 40};
    /// On the power of a kick over up to 20, under 30, under 40, and 40 or more.
    static constexpr std::array arrPowerMultiplierDekat{0.9f, 1.1f, 1.2f, 1.2f, 1.5f, 1.8f};
    static constexpr std::array arrPowerMultiplierSedang{0.7f, 0.9f, 1.0f, 1.3f, 1.4f, 1.5f};
    static constexpr std::array arrPowerMultiplierJauh{0.6f, 0.7f, 0.9f, 1.0f, 1.1f, 1.2f};
    static constexpr std::array arrPowerMultiplierJauhGledek{0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 0.9f};

    static inline bool classicoMode = false;   ///< the computer shoots with level 3, or with 4 above classicoLevel 0
    static inline int classicoLevel = 0;

    // ---- the keepers' skill
    static constexpr int LEVEL_KIPER_BASIC = 0, LEVEL_KIPER_ADVANCED = 1;
    static inline int levelKiperKita = LEVEL_KIPER_ADVANCED, levelKiperLawan = LEVEL_KIPER_ADVANCED;

    // ---- features for a day
    static constexpr int REWARD_FITUR_SELEBRASI = 0, REWARD_FITUR_DURASI = 1, REWARD_FITUR_BANNER = 2,
                         REWARD_FITUR_KOREO = 3, REWARD_FITUR_CHAT = 4, REWARD_FITUR_EKSPRESI_GOL = 5,
                         REWARD_FITUR_EKSPRESI_KEGOLAN = 6, REWARD_FITUR_EFEK_GAWANG = 7;
    static constexpr std::array rewardFiturNameArr{
        "SELEBRASI", "DURASI PERTANDINGAN", "BANNER", "KOREO", "CHAT", "EKPRESI_GOL", "EKPRESI_KEGOLAN", "EFEK_GAWANG"};
    static inline OrderedMap<std::string, std::string> mapFiturAktivasi;   ///< name: the day when it was unlocked
    static inline std::array<int, 16> rewardFiturStatusArr{};              ///< by kind; 1: that was today

    // ---- keys of the store
    static constexpr const char *PLAYER_PERFORMANCE_TABLE = "PL_PERFC_", *SUBSTRACT_COUNTER = "SUBSTRACT_COUNTER_",
                                *PLAYER_GOL_TABLE = "_PLAYER_GOL_TABLE", *TABLE_FITUR_AKTIVASI = "xCCx";
    static constexpr const char *DELIMITER_FITUR_ROW = "xRRx", *DELIMITER_FITUR_COL = "xCCx";

private:
    void KeepLevel(int entry, int level);
};
