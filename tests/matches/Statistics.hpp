#pragma once
#include <cmath>
#include <vector>

// ---- for the figures that are printed

inline double Rounded(double value, double to = 100) { return std::round(value * to) / to; }

inline double MedianOf(const std::vector<double>& sorted) {
    return (sorted[(sorted.size() - 1) / 2] + sorted[sorted.size() / 2]) / 2;
}
