#pragma once

#include <cstdint>

namespace Engine {

// The one shared source of chance.
namespace Random {

// The same seed gives the same numbers from here on.
void Seed(uint64_t seed);
uint64_t Next();
// Uniform in [min, max); min when the range is empty.
int Range(int min, int max);
// Uniform in [min, max].
float Range(float min, float max);
// Uniform in [0, 1].
float Value();

}

}
