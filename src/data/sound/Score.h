// The hotel's music: ten scores in numbers, and who plays them.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Sound {
std::vector<std::int16_t> PlayMusic(const std::string& event);  // by its name in small letters
}
