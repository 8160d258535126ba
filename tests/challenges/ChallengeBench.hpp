#pragma once
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

class InGameExtended;

/// The real game without a window, with somebody before it who plays skill challenges. One a process.
class ChallengeBench : public MatchBench {
public:
    explicit ChallengeBench(uint64_t seed = 1);   ///< at the home screen
    explicit ChallengeBench(const Options& options);

    /// By that button of the home screen's challenges ("volley", "golden/corner"), as far as the list of levels.
    void Open(std::string_view button);
    static int Levels();     ///< how many the open challenge has
    void Load(int level);    ///< that one, from 0, anew
    void Start(int level);   ///< the same, and its first attempt is about to begin
    /// Until the attempt is decided: challengeResultDone. 0 when it never is.
    int AwaitOutcome();
    void Tap(std::string_view widget);   ///< as soon as it can be
    static InGameExtended& challenge();

    Hands hands;
};
