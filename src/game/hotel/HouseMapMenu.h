// The map of the hotel's houses.
#pragma once

class HouseMapMenu {
public:
    static inline bool EnableScrollItemsScroll = false;  // its decorations follow the map: while it is shown and in front
};
