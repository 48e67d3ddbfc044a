// Shows a new player the way to where the story goes on: a hand on the button that leads there, from whatever screen.
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"

class NewStoryManager;

class StoryGuide {
public:
    void Update(NewStoryManager& stories);          // each frame
    static std::vector<std::string> Buttons();      // all that it may point at: "HotelMenu/BtnList/…"

private:
    struct Goal {
        std::string menu, trigger;                  // an act waits there; without a trigger it is the open task
    };
    static Goal FindGoal(const NewStoryManager& stories);
    void Want(const std::string& what);             // "": nothing; anything new begins with a while without a hand
    Ref<GameObject> hand_;
    std::string wanted_;
    double next_ = 0, since_ = 0;
};
