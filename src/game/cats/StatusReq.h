// What a job asks of a cat: one of its values, and how much of it.
#pragma once

struct StatusReq {
    int status = 0, value = 0;                             // 0 to 4, as CatsInfoLoader counts them; what it must reach
    bool CheckFit(int catId) const;                        // the player's cat, at its present level
};
