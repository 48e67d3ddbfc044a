// What labels make of a rich text.
#pragma once
#include <string>

namespace RichText {
int CountCharacters(const std::string& text);  // that are laid out: the tags are none of them
float SecondsToRead(const std::string& text);  // by a person who has to notice it first
}
