// Who speaks in a step of the story.
#pragma once
#include <string>

struct StoryRole {
    std::string name, face;              // the picture is a StoryFace; empty: nobody to be seen
    int cat = 0;                         // 0: it is no cat
    std::string voice;                   // of a cat: what is heard when it shouts

    // "Cat_5" or "c_5", "u_5" (a cat that nobody knows yet), "me", "npc_3", "aside". An empty expression is the everyday one.
    StoryRole(const std::string& role, const std::string& expression);
};

// A text as it is shown: with the names of the hotel and the player, and each of its lines begins at the edge.
std::string Spoken(const std::string& text);

namespace CommonUtils {
// "@" is the hotel, "$" the player. Both names were written by a player: they can't bring mark-up along.
std::string TurnSayContent(const std::string& content);
}
