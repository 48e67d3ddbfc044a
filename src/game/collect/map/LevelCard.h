// What one sees of a level before it begins: how hard it is, what moves in it, its picture, its cat, its finds and its price.
#pragma once
#include "engine/GameObject.h"
#include "engine/Tween.h"
#include "game/collect/CollectGameLoader.h"

class LevelCard : public Component {
public:
    void Show(const BaseCollectLevelData& level, bool highestTypesFirst);  // at most four of its kinds fit
    static std::vector<RewardItem> FindsOf(const BaseCollectLevelData& level);
    static bool ShowFind(Image& icon, const RewardItem& find);              // what the player has never had is a silhouette: then it says no

private:
    void ShowTypes(const CollectGameLevel& level, bool highestFirst);
    void ShowCat(const BaseCollectLevelData& level);
    void ShowFinds(const BaseCollectLevelData& level);
    Sequence levelCatSeq;                                                   // of a cat that the player doesn't have yet
};
