// What an event's name says of its sound, and the sound itself where there is no file: a click, a chirp, a rising pair for a gain,
// a soft loop for music.
#pragma once
#include <string_view>

#include "engine/Audio.h"

bool IsMusic(std::string_view path);          // has the music's volume, not that of the effects
bool IsLooping(std::string_view path);
AudioClip MakeSound(std::string_view path);   // the same each time
