#pragma once
#include <cstdint>
#include <utility>
#include <vector>

/// A stream of chance that is the same for a seed on every machine.
class Chance {
public:
    explicit Chance(uint64_t seed = 1) { restart(seed); }
    void restart(uint64_t seed);

    int whole(int lowest, int highest);        ///< both ends included
    float real(float lowest, float highest);   ///< both ends included
    bool odds(float share) { return real(0, 1) < share; }
    template <class T>
    void shuffle(std::vector<T>& items) {
        for (int last = int(items.size()) - 1; last > 0; --last) std::swap(items[last], items[whole(0, last)]);
    }
    template <class T>
    T& pick(std::vector<T>& items) {
        return items.at(whole(0, int(items.size()) - 1));
    }
    template <class T>
    const T& pick(const std::vector<T>& items) {
        return items.at(whole(0, int(items.size()) - 1));
    }

    uint64_t next();
    uint64_t state() const { return state_[0] ^ state_[1] * 3 ^ state_[2] * 5 ^ state_[3] * 7; }

private:
    uint64_t state_[4];
};

/// For all that can change a result. A match with and without a picture draws the same numbers from it.
inline Chance chance;
/// For particles, crowd and other looks.
inline Chance looks;
