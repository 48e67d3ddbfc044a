// The one generator of chance.
#pragma once
#include <cstddef>
#include <cstdint>
#include <iterator>

namespace Random {
int Range(int from, int below);          // `below` is excluded; from when the range is empty
float Range(float from, float to);       // both included
template <typename List>
decltype(auto) Any(const List& list) { return list[Range(0, static_cast<int>(std::size(list)))]; }  // of a list that has one
void Seed(std::uint64_t seed);           // tests
}  // namespace Random
