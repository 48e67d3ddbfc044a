// What the hotel gains with its levels, and the skins that it can wear: houses, skies, streets, mailboxes, the cats' house.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "core/Const.h"
#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

enum class HotelLvUpFuncUnlockType {
    FarmMenu = 1, Collection, Egg, Shop, DailyReward, DailyEvent, DecoHotel, ProductCfg, RankingList, Kitchen
};
struct HotelLvUpFuncUnlock {
    HotelLvUpFuncUnlockType type{};
    int option = 0;
};

struct HotelFuncUnlockDesc {
    int resId = 0;               // of its picture
    std::string desc;
};

struct CustomTip {               // what the guests of the hall tip
    int tip = 0, maxCount = 420, skillReq = 0, skillRate = 0;
};
struct HotelLvUpReq {            // what the next level needs
    int suitId = 0;              // a whole suit of furniture
    std::vector<RewardItem> material;
};
struct HotelLevelRuleConfig {
    int resId = 0;               // of the house
    int unlockResId = 0;         // the house skin that the level brings; -1: none
    CustomTip customTip;
    HotelLvUpReq lvUpReq;
    std::vector<RewardItem> lvUpRwd;  // for reaching this level
    std::vector<std::string> funcUnlock;
    int maxCookLevel = 0;        // of recipes
};

enum class OutSideBgType { dayTime = 0, twilight, night };
struct HotelItemData {
    enum class OutSideType { outSide = 0, street, mailbox, cathouse, building = 1000 };
    int id = 0;
    int resId = 0;
    int resId_day = 0, resId_twilight = 0, resId_night = 0;  // of a street
    int cost = 0;                // below 1: everybody's
    CurrencyKind costType{};
    OutSideBgType bgType{};
    std::string name;
    OutSideType outSideType{};
    int reqLv = 0;
    std::string bgm;
    int shopPage = -100;         // of the activities' store
    std::int64_t endTime = 0;    // of its sale, Unix seconds; 0: none
    bool HavePage() const { return shopPage > 0; }
    bool HaveEndTime() const { return endTime != 0; }
    bool IsChangable() const { return resId_twilight != -1; }  // it follows the time of day
};

class HotelLevelLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::HotelLevel;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    int GetLastLevel() const { return static_cast<int>(rule.size()) - 1; }
    const HotelLevelRuleConfig& GetRule(int level) const;        // an empty one, and a warning, when there is no such level
    std::vector<std::string> GetAllUnlockedFunc(int level) const;
    int GetResIdByFuncId(HotelLvUpFuncUnlockType type) const { return Describe(type).resId; }
    const std::string& GetDescByFuncId(HotelLvUpFuncUnlockType type) const { return Describe(type).desc; }
    CustomTip GetTipOfLv(int level) const;                       // the usual one when there is no such level

    const HotelItemData* SkinOf(const RewardItem& reward) const;  // null: no skin, or an unknown one

    std::map<int, HotelItemData> id2outSideDic, id2buildingDic;  // skins by id
    std::vector<int> outsideDayList, outsideTwilightList, outsideNightList, buildingList, mailboxList, streetList, cathouseList;  // as they are offered
    int AllOutSide() const { return static_cast<int>(outsideDayList.size() + outsideTwilightList.size() + outsideNightList.size()); }

private:
    const HotelFuncUnlockDesc& Describe(HotelLvUpFuncUnlockType type) const;  // empty, and a warning, when the table lacks it
    void ReadRules(const Json& rows);
    void ReadBuildings(const Json& rows);
    void ReadOutSides(const Json& rows);
    std::map<int, HotelLevelRuleConfig> rule;
    OrderedMap<int, HotelFuncUnlockDesc> funcDescribe;
};
