#pragma once
#include <cstdint>
#include <string>
#include <vector>

/// What somebody has reached in the bicycle-kick challenge.
class ClassChallengeBarvekResult {
public:
    static constexpr const char *TABLE_FIREBASE = "challenge_barvek_result",
                                *TABLE_FIREBASE_SUPER = "challenge_barvek_super";
    /// What the board shows, each from its end. The backend's records cannot be read back, so the game fills none.
    static std::vector<ClassChallengeBarvekResult> listClassChallengeBarvekResultTop,
        listClassChallengeBarvekResultLatest, listClassChallengeBarvekResultSuper;

    int level = 0, score = 0;
    std::string tanggal;                 ///< its date, as a text
    int64_t waktu = 0;                   ///< ms since 1970
    std::string nama, asal, info;        ///< his nickname and region; a remark
    std::string firebase_key, hash_id;   ///< of the record; of his install
};

inline std::vector<ClassChallengeBarvekResult> ClassChallengeBarvekResult::listClassChallengeBarvekResultTop,
    ClassChallengeBarvekResult::listClassChallengeBarvekResultLatest,
    ClassChallengeBarvekResult::listClassChallengeBarvekResultSuper;

/// Of the user, at this moment (results/InGameExtended_BicycleBoard.cpp).
ClassChallengeBarvekResult BicycleResultOfNow(int level, int score);
