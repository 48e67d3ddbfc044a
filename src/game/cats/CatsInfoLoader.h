// The master table of cats: what is fixed about each of them.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "core/TextTools.h"
#include "data/GameDataManager.h"
#include "lib/OrderedMap.h"

struct CatInfo_BaseInfo {
    int catID = 0, resID = 0;                       // the second is of its pictures
    std::string name, baseDescribe, meetDescribe;
    CommonLevel level = CommonLevel::D;
    FPType favoriteFlavor = FPType::A;
    std::string character;
    bool isMale = false;
    int birthdayMonth = 1, birthdayDay = 1;
    std::array<float, 4> baseAtk{}, upAtk{};        // A to D; the second for each level of closeness
    float GetAtkVal(int index, int clonessLevel) const;
};

// What a cat gives at a level of closeness: a new animation, an item, words.
struct CatInfo_RwdItem {
    CatInfo_RwdItemType rwdItemType{};
    std::string itemID;                             // of the item, the animation, …
    int itemNum = 1;
};
struct CatInfo_DevelopInfo {
    std::vector<CatInfo_RwdItem> rwdItemList;
};
struct CatInfo_AniPack {
    std::string aniName, describe, aniIndex;        // the figure's animation, its name for players, its picture's number
};

class CatsInfoLoader : public CommonLoader {
public:
    void LoadGameObjectData(const Json& data) override;
    const CatInfo_BaseInfo* GetBaseInfo(int catID) const { return catBaseInfoDic.Find(catID); }
    const OrderedMap<int, CatInfo_BaseInfo>& GetGetBaseInfoDic() const { return catBaseInfoDic; }
    bool CheckCatBaseInfo(int catID) const { return catBaseInfoDic.Contains(catID); }
    std::vector<int> GetAllCatList_Enable() const;  // without those that only events bring
    const CatInfo_DevelopInfo* GetDevelopInfo(int catID, int clonessLevel) const;  // the cat's own, else that of all cats; null: nothing
    const CatInfo_AniPack* GetAniPack(const std::string& key) const;               // null, and an error line, when there is none
    const OrderedMap<std::string, CatInfo_AniPack>& GetAniPacks() const { return aniPackDic; }
    void Check(const ContentCheck& check) const override;

private:
    void ReadGrowth(CatInfo_BaseInfo& cat, const Json& row, float growth) const;
    OrderedMap<int, CatInfo_BaseInfo> catBaseInfoDic;
    OrderedMap<std::string, CatInfo_DevelopInfo> catDevInfoDic;  // "12_3": cat 12 at level 3; "0_3": any cat
    OrderedMap<std::string, CatInfo_AniPack> aniPackDic;
};
