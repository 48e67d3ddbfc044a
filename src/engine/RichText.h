// What labels make of a rich text.
#pragma once
#include <string>

namespace RichText {
int CountCharacters(const std::string& text);  // that are laid out: the tags are none of them
}
