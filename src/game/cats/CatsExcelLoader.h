// What cats ask of a player in numbers: points for each level of closeness, and pieces by rarity.
#pragma once
#include "core/TextTools.h"
#include "data/GameDataManager.h"
#include "lib/OrderedMap.h"

struct PiecesRef {
    int dropCount = 0;          // found at a time
    int exchangeCatCost = 0;    // that make a cat
    int exchangeGoldCost = 0;   // what they are worth when nobody needs them
};
struct GrowResult {              // what comes of a gain of closeness
    int newCloseness = 0;       // points within the level that is reached
    int lvFrom = 0, lvTo = 0;
};
enum class CatClosenessSource { AdvFail = 0, AdvWin = 1, TaskComplete = 2, Feed = 3 };

class CatsExcelLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Excel_Cat;
    void LoadGameObjectData(const Json& data) override;
    OrderedMap<int, int> ClosenessUpLvReq;              // by level: the points that pass it; the top level has none
    OrderedMap<CommonLevel, PiecesRef> allPieceRef;
    int GetMaxLevel(CommonLevel rarity) const;          // the highest level of closeness
    int GetCatMaxLevel(int catId) const;
    GrowResult Grow(int catId, int level, float closeness, int gain) const;
    int GetCatPiecesDropAmount(int catId) const;
    int GetAddClosenessValue(CatClosenessSource source) const;

private:
    OrderedMap<CommonLevel, int> CatLevelLimits;
    OrderedMap<CatClosenessSource, int> CatClosenessIncreaseValue;
};
