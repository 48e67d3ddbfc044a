/*
 * Both ranges draw from one shared 64-bit Mersenne Twister, seeded from the system at first use.
 */
#include "engine/Random.h"

#include <random>

namespace {
std::mt19937_64& Generator() {
    static std::mt19937_64 generator{std::random_device{}()};
    return generator;
}
}  // namespace

int Random::Range(int from, int below) { return below <= from ? from : std::uniform_int_distribution<int>(from, below - 1)(Generator()); }
float Random::Range(float from, float to) {
    // The top 24 bits, 0 to 16777215, divided by 16777215.
    const auto part = static_cast<float>(static_cast<double>(Generator()() >> 40) / ((1 << 24) - 1));  // 0 and 1 included
    return from + (to - from) * part;
}
void Random::Seed(std::uint64_t seed) { Generator().seed(seed); }
