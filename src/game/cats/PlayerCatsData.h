// The player's cats. So far: what the animated figures ask of them, answered as for a player who has none yet.
#pragma once
#include <map>
#include <vector>

#include "engine/Figure.h"
#include "net/PlayerDataManager.h"

struct ACatTempData {
    int closenessLv = 0;
    float closeness = 0;  // points within the level
};

class PlayerCatsData : public PlayerData {
public:
    void InitData() override {}
    const ACatTempData* GetCatTempData(int catId) const {  // null: not the player's
        const auto found = AllCatsData.find(catId);
        return found == AllCatsData.end() ? nullptr : &found->second;
    }
    int GetUnlockedCatsCount() const { return static_cast<int>(AllCatsData.size()); }
    void CatDress(Figure&, int) const {}  // nobody sells clothes yet
    std::map<int, ACatTempData> AllCatsData;
    std::map<int, std::vector<int>> CatSkins;  // what each cat wears
};
