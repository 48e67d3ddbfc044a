// Steps for trying and looking at the game without a hand on it: "open NAME; tap PATH; find PATH; wait 2; shot FILE.png".
#pragma once
#include <string>

namespace Steps {
// Runs them in the frame loop. False, after a last line that says what failed, when one does.
bool Run(const std::string& steps);
}  // namespace Steps
