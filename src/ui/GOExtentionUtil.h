// The sounds of an object, for screens that hold many: registered once, then played by their path.
#pragma once
#include <string>
#include <vector>

class GameObject;

namespace GOExtentionUtil {
void AddMusicOnGO(GameObject& obj, const std::vector<std::string>& musicPath);
// One that nobody added sounds to is logged.
void PlayMusicOnGameObject(GameObject& obj, const std::string& musicName);   // kept; a loop goes on until it is stopped
void PlayOneShotOnGameObject(GameObject& obj, const std::string& musicName);
}  // namespace GOExtentionUtil
