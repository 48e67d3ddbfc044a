#include "game/cats/CatsInfoLoader.h"

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

void CatsInfoLoader::LoadGameObjectData(const Json& data) {
    catBaseInfoDic.Clear();
    OrderedMap<int, const Json*> texts;
    for (const auto& [key, row] : Rows(data, "baseInfoLanguage_1").members()) texts.Set(readInt(row, "refId"), &row);
    for (const auto& [key, row] : Rows(data, "basicInfo").members()) {
        if (readString(row, "level").empty()) continue;
        CatInfo_BaseInfo cat;
        cat.catID = MyJsonUtils::ParseInt(key);
        const auto* text = texts.Find(cat.catID);
        if (!text) {
            Log::Error("发现未配置的猫语言信息！ catID:" + key);
            continue;
        }
        cat.name = readString(**text, "name");
        cat.baseDescribe = readString(**text, "baseDescribe");
        cat.meetDescribe = readString(**text, "meet");
        cat.resID = readInt(row, "resId");
        cat.level = MyStringUtil::GetCommonLevelByString(readString(row, "level"));
        cat.favoriteFlavor = MyStringUtil::GetFPTypeByString(readString(row, "favoriteFlavor"));
        cat.character = readString(row, "character");
        cat.isMale = readInt(row, "gender") == 1;
        if (const std::vector<std::string> day = MyStringUtil::Split(readString(row, "birthday"), '/'); day.size() == 2) {
            cat.birthdayMonth = MyJsonUtils::ParseInt(day[0]);
            cat.birthdayDay = MyJsonUtils::ParseInt(day[1]);
        }
        catBaseInfoDic.Set(cat.catID, cat);
    }
}

std::vector<int> CatsInfoLoader::GetAllCatList_Enable() const {
    std::vector<int> cats;
    for (const auto& [catID, cat] : catBaseInfoDic)
        if (cat.level != CommonLevel::UR) cats.push_back(catID);
    return cats;
}
