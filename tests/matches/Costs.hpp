#pragma once

#include <functional>

class MatchBench;

/// What an idle machine would need: the main thread's time, and that of all others shared among the cores.
double ProcessorTime_ms();

/// Of so many logic frames with their pictures, in a window: the middle one's ms by the processor's time.
double MedianPictureCost_ms(int pictures, const std::function<void()>& beforeEach);

/// Plays the match in its window, a picture for each logic frame, and prints what the pictures from kick-off to the
/// last whistle cost, beside the still broadcast view: by the clock, and by the processor's time, which other work
/// disturbs less. With a limit above 0, only up to that second.
void TimePictures(MatchBench& match, float limit_s);

/// Plays so many matches one after the other, and prints the memory in use after each. In a window too, where only a
/// picture a second of the match is drawn.
void WeighMemory(MatchBench& match, int matches);
