// What the next room or house costs and brings: a part of the house map, and a menu of its own.
#pragma once
#include <string>

class GameObject;

// `aim`: a room id. The first room of a house stands for the house.
void ShowUplevelPanel(const GameObject& panel, const std::string& aim);
