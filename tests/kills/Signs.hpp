#pragma once
#include <chrono>
#include <functional>
#include <string>

/// What a running game does, as it can be counted. A write is each step of one: a file is made, filled, closed,
/// renamed.
enum Sign { Frame, WriteOfSave, WriteOfBackend, kSigns };

/// From now to the end of this process. Writes are told on a thread of their own.
void OnEach(Sign sign, const std::string& dataFolder, std::function<void()> tell);

/// A little after the game has given so many signs of one kind.
struct Moment {
    Sign sign;
    int count;
    std::chrono::microseconds delay;
};
/// This process gets SIGKILL then, whatever its threads are doing.
void DieAt(Moment moment, const std::string& dataFolder);
[[noreturn]] void Die();
