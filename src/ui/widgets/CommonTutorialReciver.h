// On an object that is made while the game runs: a tutorial finds it by its key, where a path would not tell it from its neighbours.
#pragma once
#include <string>

#include "engine/GameObject.h"

class CommonTutorialReciver : public Component {
public:
    static constexpr const char* keys[] = {"chooseACat", "Tile_0", "Tile_1", "Tile_2", "Tile_3", "Tile_4", "Tile_5", "Tile_6", "Tile_7", "Tile_8", "Tile_X"};
    std::string eventKey;
    void Fields(FieldVisitor& field) override { field("eventKey", eventKey); }
    static void Register(GameObject& object, const std::string& key) { object.GetOrAdd<CommonTutorialReciver>().eventKey = key; }
    static GameObject* Find(const std::string& key);  // the first one on the screen; null: there is none yet
};
