// What a job asks of a cat: one of its values, and how much of it.
#pragma once

struct StatusReq {
    int status = 0, value = 0;                             // 0 to 4, as CatsInfoLoader counts them; what it must reach
    bool CheckFit(int catId, int level = -1) const;        // -1: the player's present one with that cat
};
