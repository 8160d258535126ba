#pragma once
#include <algorithm>
#include <string>

/// How the match's screens write things.

inline const char* OnOrOff(bool on) { return on ? "ON" : "OFF"; }

/// Names of stadiums are kept with the line breaks that their boards need.
inline std::string OnOneLine(std::string name) {
    std::ranges::replace(name, '\n', ' ');
    return name;
}

/// A stored value, brought within its labels.
template <class Labels>
int ChoiceWithin(int value, const Labels& labels) {
    const int count = int(labels.size());
    return (value % count + count) % count;
}

/// A row of settings goes through its labels, one with each tap. Gives the label of the new value.
template <class Labels>
const std::string& NextChoice(int& value, const Labels& labels) {
    value = ChoiceWithin(ChoiceWithin(value, labels) + 1, labels);
    return labels[size_t(value)];
}
