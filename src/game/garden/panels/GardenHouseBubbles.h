// What floats over the cat in its house: how far it is with its meal, that it wants to talk about one or about
// new clothes, and joy when its mood rises.
#pragma once
#include "game/cathouse/CatHouseLoader.h"
#include "game/garden/GardenMenu.h"

class CathouseCat;

class GardenHouseBubbles : public Component {
public:
    void Init(Garden& world);                      // once
    void OnLateFrame() override;

private:
    void ShowProgress(const CathouseCat* cat) const;
    const CatHouseLoader::CatStoryInfo* FavourStory() const;  // null: it has found nothing new
    void DressUp(int catId);
    void Cheer() const;
    Ref<Garden> world_;
    int catId_ = 0;                                // whose wishes these are: the next house's cat may stand there already
    const CatHouseLoader::CatStoryInfo* favour_ = nullptr;
    bool wantsClothes_ = false;                    // it dreams of some, until the player leaves
};
