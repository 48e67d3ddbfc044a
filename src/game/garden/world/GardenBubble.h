// What a cat says, over its head for a few seconds; it goes along with the cat.
#pragma once
#include "engine/GameObject.h"

class Garden;
class GardenCat;

class GardenBubble : public Component {
public:
    static void Say(Garden& garden, const GardenCat& cat, const std::string& text, float seconds);
    static void Hush(const Garden& garden, const GardenCat& cat);
    void OnFrame() override;

private:
    void Follow();
    Ref<Garden> garden_;
    Ref<const GardenCat> cat_;
};
