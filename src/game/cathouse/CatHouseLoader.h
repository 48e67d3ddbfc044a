// The table of the cat house. So far: what the ids alone tell.
#pragma once

class CatHouseLoader {
public:
    static bool IsRedBean(int catId) { return catId == 437 || catId == 461; }  // their face differs with the side they turn to us
};
