/*
 * Measures the frame rate from the time between updates, and formats hundredths of a second as
 * text.
 */
#include "legacy/puzzle/Pex_Tools.hpp"

#include <cmath>

float Pex_FrameTools::getIntFrameRate() const { return std::min(std::trunc(frameRate), float(INT32_MAX)); }

float Pex_FrameTools::GetValueFromFrameRate(float currentValeu, float targetValue, float speed) const {
    return currentValeu == targetValue || frameRate == 0 ? 0 : speed / frameRate;
}

void Pex_FrameTools::onUpdate() {
    const double passed_s = Clock::now - std::exchange(frameTime, Clock::now);
    // Two updates at the same time give infinity, which getIntFrameRate caps and which makes the
    // step of GetValueFromFrameRate 0.
    frameRate = passed_s > 0 ? float(1 / passed_s) : INFINITY;
    logLine(getIntFrameRate());
}

// `second` counts hundredths: 12345 gives 45, then 123 % 60 = 3, then 12345 / 6000 = 2.
std::string Pex_GameTool::TimeString(int second, int strCount) {
    const auto twoDigits = [](int part) { return text(part >= 0 && part < 10 ? "0" : "", part); };
    const std::string hundredths = twoDigits(second % 100),
                      seconds = text(twoDigits(second / 100 % 60), ":", hundredths);
    return strCount == 1 ? hundredths : strCount == 2 ? seconds : text(twoDigits(second / 6000), ":", seconds);
}
