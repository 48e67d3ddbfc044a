// Steps for trying and looking at the game without a hand on it: "login; open NAME; tap PATH; tap PATH x y; hand 0.4 12 5; back; find PATH; wait 2; clock 18:30; shot FILE.png".
#pragma once
#include <functional>
#include <string>

#include "engine/Geometry.h"
#include "ui/menus/Args.h"

class GameObject;

namespace Steps {
// Runs them in the frame loop. False, after a last line that says what failed, when one does.
bool Run(const std::string& steps);
void Add(const std::string& verb, std::function<void(const std::string& argument)> step);  // what a feature has to show, or only the program around the game can do
void Wait(double seconds);                  // 60 frames a second
// How a finger presses, in "tap", too. People stay for 0.05 to 0.5 s, and slip by up to 2 mm.
struct Hand {
    double stays = 0.1;                     // seconds
    Vec2 slips;                             // pixels
};
inline Hand hand;
void Press(Vec2 world, const std::function<void(double seconds)>& wait = Wait);
GameObject& Need(const std::string& path);  // among what is active in all scenes; throws, and says where the path ends
// What "open" gives a menu that has to be told something. A feature registers it with the menu; a test opens them all.
void Sample(const std::string& menu, std::function<Args()> args);
}  // namespace Steps
