#pragma once
#include <algorithm>
#include <cmath>
#include <vector>

// ---- for the figures that are printed

inline double Rounded(double value, double to = 100) { return std::round(value * to) / to; }

/// 0 when there are none.
inline double MedianOf(std::vector<double> values) {
    if (values.empty()) return 0;
    std::ranges::sort(values);
    return (values[(values.size() - 1) / 2] + values[values.size() / 2]) / 2;
}
