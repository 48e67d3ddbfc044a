#include "game/cats/CatsInfoLoader.h"

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "data/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

float CatInfo_BaseInfo::GetAtkVal(int index, int clonessLevel) const {
    const auto at = static_cast<std::size_t>(index);
    return baseAtk.at(at) + upAtk.at(at) * static_cast<float>(clonessLevel);
}

// What a level adds is split over the values as they stand at first.
void CatsInfoLoader::ReadGrowth(CatInfo_BaseInfo& cat, const Json& row, float growth) const {
    const std::vector<int> values = MyJsonUtils::ReadIntList(row, "atk");
    float sum = MyJsonUtils::readFloat(row, "eng");
    for (std::size_t i = 0; i < cat.baseAtk.size(); ++i) sum += cat.baseAtk[i] = i < values.size() ? static_cast<float>(values[i]) : 1;
    for (std::size_t i = 0; i < cat.baseAtk.size(); ++i) cat.upAtk[i] = cat.baseAtk[i] * growth / sum;
}

void CatsInfoLoader::LoadGameObjectData(const Json& data) {
    catBaseInfoDic.Clear();
    catDevInfoDic.Clear();
    aniPackDic.Clear();
    for (const auto& [key, row] : Rows(data, "developInfo").members())
        for (const std::string& text : MyJsonUtils::ReadStringList(row, "RwdList")) {
            const std::vector<std::string> parts = MyStringUtil::Split(text, '#');
            catDevInfoDic[key].rwdItemList.push_back({MyStringUtil::GetRwdItemType(parts.at(0)), parts.at(1), parts.size() > 2 ? MyJsonUtils::ParseInt(parts[2]) : 1});
        }
    for (const auto& [key, row] : Rows(data, "aniPack").members())
        aniPackDic.Set(key, {readString(row, "aniName"), readString(row, "describe"), readString(row, "aniIndex")});
    const Json& growth = Rows(data, "catGrow");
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
        ReadGrowth(cat, row, MyJsonUtils::readFloat(growth[readString(row, "level")], "growthNum"));
        catBaseInfoDic.Set(cat.catID, cat);
    }
}

const CatInfo_DevelopInfo* CatsInfoLoader::GetDevelopInfo(int catID, int clonessLevel) const {
    const std::string level = "_" + std::to_string(clonessLevel);
    const auto* own = catDevInfoDic.Find(std::to_string(catID) + level);
    return own ? own : catDevInfoDic.Find("0" + level);
}
const CatInfo_AniPack* CatsInfoLoader::GetAniPack(const std::string& key) const {
    const auto* found = aniPackDic.Find(key);
    if (!found) Log::Error("CatsInfo: no animation \"" + key + "\"");
    return found;
}

void CatsInfoLoader::Check(const ContentCheck& check) const {
    for (const auto& [key, level] : catDevInfoDic)
        for (const CatInfo_RwdItem& reward : level.rwdItemList) {
            if (reward.rwdItemType == CatInfo_RwdItemType::Item) check.Item("CatsInfo, " + key, reward.itemID);
            if (reward.rwdItemType == CatInfo_RwdItemType::Ani) GetAniPack(reward.itemID);
        }
}

std::vector<int> CatsInfoLoader::GetAllCatList_Enable() const {
    std::vector<int> cats;
    for (const auto& [catID, cat] : catBaseInfoDic)
        if (cat.level != CommonLevel::UR) cats.push_back(catID);
    return cats;
}
