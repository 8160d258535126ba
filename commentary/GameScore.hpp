#pragma once
#include <optional>
#include <string>
#include <string_view>

/// The match played at one of the campaign's six levels, as the store keeps it, and how often each knockout round has
/// been lost.
class GameScore {
public:
    int skorKita = 0, skorLawan = 0;
    int tolvashKita = 0, tolvashLawan = 0;   ///< shots
    int possKita = 0, possLawan = 0;         ///< possession in percent, together 100
    std::string story;
    std::string goalerKita, goalerLawan;   ///< scorer logs: "Slamet : 12;Heru : 80"
    int status = 0;                        ///< of the level when this was written
    int poin = 0;
    int level = 0;
    int minutes = 0, timeMatch = 0, power = 0;
    std::string judulNews, contentNews;   ///< headline and story; never stored

    static int PointsFor(int ours, int theirs) { return ours == theirs ? 1 : ours > theirs ? 3 : 0; }
    int hitungPoin() const { return PointsFor(skorKita, skorLawan); }

    // ---- in the store: "2-1xCv5-3xCv55-45xCv-xCv...". A damaged record reads as none.
    static constexpr const char *DIVIDER = "xCv", *GAME_SCORE = "GAME_SCORE_";
    std::string toString() const;
    std::string ToString() const { return toString(); }
    static std::optional<GameScore> extract(std::string_view stored);
    void saveGameScore(int level) const;
    static std::optional<GameScore> getGameScore(int level);
    static void deleteGameScore(int level);
    static void ResetAll();
    static void ResetToSemiFinal();   ///< only the final's record stays

    // ---- the way through the campaign
    static inline int MINIMAL_POIN = 9;   ///< to leave the group
    // How often a round may be lost before the campaign begins anew.
    static inline int PEREMPAT_FINAL_GAGAL_MAKS = 0, SEMI_FINAL_GAGAL_MAKS = 0, FINAL_GAGAL_MAKS = 0;
    static constexpr const char *PEREMPAT_FINAL_GAGAL = "PEREMPAT_FINAL_GAGAL_",
                                *SEMI_FINAL_GAGAL = "SEMI_FINAL_GAGAL_", *FINAL_GAGAL = "_FINAL_GAGAL_";
    static int getPerempatFinalGagal(), getSemiFinalGagal(), getFinalGagal();
    static void savePerempatFinalGagal(int num), saveSemiFinalGagal(int num), saveFinalGagal(int num);

    // ---- for the newspaper
    static std::string GetNamaTeamLawan(int level);
    static std::string GetNamaTeamKita();   ///< one of our team's nicknames
    static void GenerateNews(GameScore* item);

private:
    static int parseInt(std::string_view number, int def = 0);
};
