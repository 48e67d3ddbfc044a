// The cats that spend today in the player's garden. They are kept on this device; a new day brings others.
#pragma once
#include <vector>

struct GardenDaysCats {
    std::vector<int> todays;                       // came by themselves, as far as nobody was invited in their place
    std::vector<int> invited;

    static GardenDaysCats Read(int most);          // chosen anew on a new day: so many of the player's cats at most
    void Save() const;
    std::vector<int> All() const;
};
