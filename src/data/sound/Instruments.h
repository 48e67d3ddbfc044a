// Each plays one note of a length, in seconds.
#pragma once
#include <initializer_list>

#include "data/sound/Track.h"

namespace Sound {
using Instrument = void (*)(Track&, double at, float note, float seconds, float volume, float pan);
void Piano(Track& track, double at, float note, float seconds, float volume, float pan);
void Marimba(Track& track, double at, float note, float seconds, float volume, float pan);
void MusicBox(Track& track, double at, float note, float seconds, float volume, float pan);
void Pluck(Track& track, double at, float note, float seconds, float volume, float pan);
void Bass(Track& track, double at, float note, float seconds, float volume, float pan);
void Flute(Track& track, double at, float note, float seconds, float volume, float pan);
void Clarinet(Track& track, double at, float note, float seconds, float volume, float pan);
void Whistle(Track& track, double at, float note, float seconds, float volume, float pan);
void Strings(Track& track, double at, float note, float seconds, float volume, float pan);
// Whatever is blown: overtones by loudness, a scoop into the note, a shake once it stands.
void Blow(Track& track, double at, float note, float seconds, float volume, float pan, std::initializer_list<float> overtones, float air);
}  // namespace Sound
