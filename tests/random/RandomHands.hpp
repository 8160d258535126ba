#pragma once
#include <optional>
#include <set>

#include "engine/core.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/random/Experience.hpp"

/// What a press would reach now.
struct Pressable {
    std::string name, family;
    Vec2 at;
    bool takesText;

    static std::vector<Pressable> All();
    static std::string Names();   ///< for complaints
};

/// Hands that press anything: buttons, keys, the bare screen. Buttons that they know little come first, and those
/// behind which such ones lay.
class RandomHands : public Hands {
public:
    RandomHands(Chance& dice, Experience& experience) : dice_(dice), experience_(experience) {}

    void PressAnything();
    void Touch(const Pressable& button);   ///< a plain tap
    void Key(const std::string& key, float seconds);
    void Sweep();                           ///< across the screen: aims a shot, moves a paddle
    void Replace(std::string_view words);   ///< what stands in the field that has the focus
    void TurnWheel();
    void Rest();
    void Tell(std::string_view what) const;

    bool tells = false;         ///< prints each press
    bool staysInGame = false;   ///< seldom agrees to leave it

private:
    void TouchAnyButton();
    const Pressable& MostTempting(const std::vector<Pressable>& buttons);
    float Temptation(const Pressable& button) const;
    void NoteWhatCame(const std::vector<Pressable>& buttons);
    void Count(const Pressable& button);
    void Type();
    void PutDown(Vec2 at), MoveTo(Vec2 at), Lift();
    Vec2 AnyPlace();

    Chance& dice_;
    Experience& experience_;
    std::optional<Vec2> finger_;     // where it lies
    std::string last_;               // the button that it chose last
    std::set<std::string> beside_;   // those that it could have chosen then
};
