// The table of the cat house. So far: what the ids alone tell.
#pragma once

class CatHouseLoader {
public:
    static bool IsCat(int catId) { return catId != 437 && catId != 438; }  // those two live in the cat house, and dress like people
    static bool IsRedBean(int catId) { return catId == 437 || catId == 461; }  // their face differs with the side they turn to us
};
