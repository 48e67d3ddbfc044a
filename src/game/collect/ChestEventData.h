// An event that gives the chests of the collect game another look. So far what the opening of a chest asks of it.
#pragma once

struct ChestEventData {
    int chestSkin = 0;  // 0: as ever
};
