// What an event's name says of its sound, and the sound itself where there is no file: a tap on wood, a cat's word, a coin, a
// reward's harp, a place's music. What they are made of lies in `sound`.
#pragma once
#include <string_view>

#include "engine/Audio.h"

bool IsMusic(std::string_view path);          // has the music's volume, not that of the effects
bool IsLooping(std::string_view path);
int TakesOf(std::string_view path);           // an effect that is heard often has several: the ear hears a copy at once
AudioClip MakeSound(std::string_view path, int take = 0);  // the same each time
