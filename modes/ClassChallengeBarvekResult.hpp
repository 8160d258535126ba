#pragma once

/// What somebody has reached in the bicycle-kick challenge.
class ClassChallengeBarvekResult {
public:
    static constexpr const char *TABLE_FIREBASE = "challenge_barvek_result",
                                *TABLE_FIREBASE_SUPER = "challenge_barvek_super";
    int level = 0, score = 0;
};
