#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/core.hpp"

class LevelController;
class Wasit_Script;

/// The course of the game that is being played, summed up in each frame: places, speeds, states and clocks of men,
/// keepers, referee and ball, the score, what was paid, and chance. Looks, sound and the names of things are no part.
class CourseOfPlay : public Component {
public:
    static constexpr int order = 2000;   // it sees the frame when all others are done with it
    static constexpr int kSecondsALetter = 5;

    const std::string& Letters() const { return letters_; }   ///< of the sum, as it grew: they tell when two games part
    std::string Sum() const;                                  ///< 16 letters
    static inline std::string endsUnlike;   ///< such letters: where a game parts from them, its process ends
    Ref<LevelController> table;             ///< of table soccer, for who plays that
    /// Hears each value that is summed, frame by frame, for that long.
    static inline std::function<void(float second, std::string_view what, const std::string& value)> told;
    static inline float toldFrom_s = 0;
    static constexpr float kTold_s = 3 * kSecondsALetter;

    void onEnable() override;
    void onLate() override;
    void onDisable() override;

private:
    void About(std::string_view whom, int number = 0);
    template <class... Values>
    void Add(std::string_view what, Values... values);
    template <class Man>
    void AddMan(const Man& man);
    void AddFrame();
    void AddClockAndScore();
    void AddPlayers();
    void AddKeepers();
    void AddReferee();
    void AddBall();
    void AddShootOut();
    void AddChallenge();
    void AddTable();
    void AddWallet();

    uint64_t sum_ = 1;
    std::string letters_;
    int frames_ = 0;
    std::string_view whom_;   // the next values are about him
    int number_ = 0;
    Ref<Wasit_Script> referee_;
};
