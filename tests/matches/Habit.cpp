#include "tests/matches/Habit.hpp"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "engine/scene/exposed.hpp"

namespace {
struct Trait {
    std::string_view name;
    float Habit::* value;
    float lowest, highest, step;   // of an invented one
};
constexpr Trait kTraits[] = {
    {"lane", &Habit::lane, 0, 28, 4},
    {"cutsIn", &Habit::cutsIn, 8, 40, 4},
    {"dodges", &Habit::dodges, 0, 1, 1},
    {"sprints", &Habit::sprints, 0, 1, 1},
    {"shoots", &Habit::shoots, 5, 35, 2},
    {"aside", &Habit::aside, 0, 3.5f, 0.5f},
    {"shot", &Habit::shot, Habit::Plain, Habit::Curled, 1},
    {"hold", &Habit::hold, 0.05f, 0.8f, 0.05f},
    {"longer", &Habit::longer, 0, 0.1f, 0.05f},
    {"inwards", &Habit::inwards, 0, 1.5f, 0.5f},
    {"help", &Habit::help, Habit::None, Habit::Leap, 1},
    {"pressed", &Habit::pressed, 2, 14, 2},
    {"beyond", &Habit::beyond, -50, 30, 10},
    {"again", &Habit::again, 0.6f, 2.6f, 0.5f},
    {"defence", &Habit::defence, Habit::Tackles, Habit::Times, 1},
    {"keepsLead", &Habit::keepsLead, 0, 1, 1},
    {"forward", &Habit::forward, 0, 1, 1},
    {"passesTo", &Habit::passesTo, Habit::Anyone, Habit::Aside, 1},
    {"atOnce", &Habit::atOnce, 0, 24, 6},
    {"toLine", &Habit::toLine, 0, 1, 1},
};
}   // namespace

Habit Habit::Read(std::string_view text) {
    Habit habit;
    for (const std::string_view word : splitAt(text, " ")) {
        const auto parts = splitAt(word, "=");
        const auto* trait = std::ranges::find(kTraits, parts.front(), &Trait::name);
        check(trait != std::end(kTraits) && exposed::parse(parts.back(), habit.*trait->value), "no habit has ", word);
    }
    return habit;
}

Habit Habit::Invented(Chance& dice) {
    Habit habit;
    for (const Trait& trait : kTraits) {
        const int steps = int(std::lround((trait.highest - trait.lowest) / trait.step));
        habit.*trait.value = trait.lowest + float(dice.whole(0, steps)) * trait.step;
    }
    return habit;
}

std::string Habit::Text() const {
    std::string all;
    for (const Trait& trait : kTraits) {
        const double value = std::round(double(this->*trait.value) * 100) / 100;
        all += text(all.empty() ? "" : " ", trait.name, "=", value);
    }
    return all;
}
