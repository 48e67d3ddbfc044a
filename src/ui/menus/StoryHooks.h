// What menus ask of the stories. The game fills it in; what is unset means no.
#pragma once
#include <functional>
#include <string>

struct StoryHooks {
    std::function<bool(const std::string& trigger)> begin;  // "9#BagMenu": an act that waits for this begins now
    std::function<bool()> isPlaying;
    std::function<bool()> isTutorial;                       // the one that plays is a lesson
    std::function<bool(const std::string& function)> isLocked;  // the story has not opened it yet
    std::function<bool()> goesOn;                           // another lesson follows the one that has just ended
};
inline StoryHooks storyHooks;
