// The master table of cats: what is fixed about each of them.
#pragma once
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
};

class CatsInfoLoader : public CommonLoader {
public:
    void LoadGameObjectData(const Json& data) override;
    const CatInfo_BaseInfo* GetBaseInfo(int catID) const { return catBaseInfoDic.Find(catID); }
    const OrderedMap<int, CatInfo_BaseInfo>& GetGetBaseInfoDic() const { return catBaseInfoDic; }
    bool CheckCatBaseInfo(int catID) const { return catBaseInfoDic.Contains(catID); }
    std::vector<int> GetAllCatList_Enable() const;  // without those that only events bring

private:
    OrderedMap<int, CatInfo_BaseInfo> catBaseInfoDic;
};
