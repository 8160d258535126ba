#pragma once
#include <span>

#include "tests/matches/MatchBench.hpp"
#include "tests/random/RandomHands.hpp"
#include "tests/random/Watchman.hpp"
#include "tests/random/Ways.hpp"

/// Somewhere to go from the home screen.
struct Outing {
    std::string_view place;   ///< as Whereabouts has it
    float share;              ///< of his time
    static std::span<const Outing> All();
};

/// Goes from the home screen to every part of the game, and has fits there in which he presses anything, while the
/// connection drops and days pass. After a fit he comes to his senses: then the game must go on for him, and presses
/// must take him home.
class RandomPlayer {
public:
    RandomPlayer(MatchBench& bench, uint64_t seed, Experience& experience, bool tells);
    /// From the game's start, until that time is over or he is stuck. `places`: of outings; none: all.
    void Play(float seconds, std::span<const std::string> places);

private:
    struct Stuck {};
    const Outing& MostNeglected(std::span<const std::string> places);
    void Visit(std::string_view place);
    void RoamMenus();
    bool EnterGame();
    void OpenFavouriteCompetition();
    void Train();
    void PlayMatch();
    void GoOnWithMatch();
    bool RechargeTeam();
    void PlayShortGame(std::string_view place);
    void PlayRounds();

    void HaveFit(int mostPresses);
    void TakeBreak();
    void ChangeCircumstances();
    void MeddleWithMatch();
    void HurryMatch();
    void PutBall(Vec3 place, Vec3 velocity);
    void StayInOwnFolder();

    bool Follow(const Way& way, const std::function<bool()>& arrived);
    void Demand(const Way& way, const std::function<bool()>& arrived, std::string_view otherwise);
    void TakeStep(const Way& way, std::map<std::string, int>& tries);
    bool TapOneOf(std::string_view familyEnding);
    void GoHome();
    void WatchPlay();

    bool Wait(float seconds, const std::function<bool()>& until = {});
    bool HasTime() const { return Clock::real < end_s_; }

    MatchBench& bench_;
    Experience& experience_;
    Chance dice_;
    RandomHands hands_;
    Watchman watchman_;
    double end_s_ = 0, overtime_s_ = 0;   // that he gives to a match
};
