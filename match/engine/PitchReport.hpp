#pragma once
#include <string>

/// The match at this moment, as JSON: state, minute, score, the ball and its owner, the controlled man, and all 22.
std::string PitchReport();
