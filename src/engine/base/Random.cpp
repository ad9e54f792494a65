/*
 * Draws numbers from one state shared by the whole program, seeded by the system until Seed
 * replaces it.
 */
#include "engine/base/Random.h"

#include <random>

namespace Engine {

namespace {

uint64_t& State() {
    static uint64_t state = std::random_device()() * 0x9e3779b97f4a7c15ull + std::random_device()();
    return state;
}

}

void Random::Seed(uint64_t seed) { State() = seed; }

// splitmix64: every seed gives a full-period sequence.
uint64_t Random::Next() {
    uint64_t z = State() += 0x9e3779b97f4a7c15ull;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9ull;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebull;
    return z ^ (z >> 31);
}

int Random::Range(int min, int max) {
    if (max <= min) return min;
    // Widened first, since the distance between two ints can overflow an int.
    const uint64_t span = static_cast<int64_t>(max) - min;
    // Scales 32 random bits to the span, so max itself never comes: Range(0, 6) ends at 5.
    return static_cast<int>(min + static_cast<int64_t>((Next() >> 32) * span >> 32));
}

// The top 24 bits fit a float exactly, and both 0 and 1 can come.
float Random::Value() { return static_cast<float>(Next() >> 40) / static_cast<float>((1 << 24) - 1); }

float Random::Range(float min, float max) { return min + (max - min) * Value(); }

}
