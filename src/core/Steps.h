// Steps for trying and looking at the game without a hand on it: "login; open NAME; tap PATH; find PATH; wait 2; shot FILE.png".
#pragma once
#include <functional>
#include <string>

namespace Steps {
// Runs them in the frame loop. False, after a last line that says what failed, when one does.
bool Run(const std::string& steps);
void Add(const std::string& verb, std::function<void(const std::string& argument)> step);  // what a feature has to show, or only the program around the game can do
}  // namespace Steps
