// What menus and features ask of the stories. The game fills it in; until then the answer is no.
#pragma once
#include <functional>
#include <string>

struct StoryHooks {
    std::function<bool(const std::string& trigger)> begin = [](const std::string&) { return false; };  // "9#BagMenu": an act that waits for this begins now
    std::function<bool()> isPlaying = [] { return false; };
    std::function<bool()> isTutorial = isPlaying;                // the one that plays is a lesson
    std::function<bool(const std::string& function)> isLocked = begin;  // the story has not opened it yet
    std::function<bool(const std::string& act)> isDone = begin;
    std::function<bool()> goesOn = isPlaying;                    // another lesson follows the one that has just ended
};
inline StoryHooks storyHooks;
