// The one generator of chance.
#pragma once
#include <cstdint>

namespace Random {
int Range(int from, int below);          // `below` is excluded; from when the range is empty
float Range(float from, float to);       // both included
void Seed(std::uint64_t seed);           // tests
}  // namespace Random
