#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.hpp"

/// A player's hands on keys, stick and screen. All goes through the game's input, as a person's presses do.
class Hands {
public:
    static bool CanTap(std::string_view widget);   ///< it is shown, and not covered
    static bool Tap(std::string_view widget);      ///< false when he cannot
    void Hold(const std::string& key, bool down);
    void Press(const std::string& key, float seconds = 0);   ///< Update lets go of it
    bool IsBusy() const { return !presses_.empty(); }
    void Stick(Vec2 axes);            ///< right and up are positive; zero lets go
    void Arrows(int right, int up);   ///< 1, 0 or -1 each
    void LetGo();
    void Update();

private:
    struct KeyPress {
        std::string key;
        double until_s;
    };
    std::vector<std::string> held_;
    std::vector<KeyPress> presses_;
    Vec2 axes_, thumb_;
};
