// The garden's table: what its decorations cost, in what groups and sets they are sold, and which of them cats play with.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/GardenItems.h"

class GardenLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Garden;
    struct GardenStoreItemSetInfo {
        int id = 0, bgId = 0;
        std::string name;
        std::vector<int> items;                    // decorations
        std::vector<RewardItem> rewards;           // the same, as a purchase gives them
        int cost = 0;
        CurrencyKind costType{};
        std::string source, shopPage;
        std::int64_t startTime = 0, endTime = 0;
    };
    struct SpDecoInfo {                            // cats play with that decoration
        enum class TriggerType { click = 0, drag = 1 };
        int id = 0;
        TriggerType triggerType{};
        int catId = 0;                             // the only one that does; 0: all do
        std::string ani;                           // what the cat does; "": the usual
        std::vector<std::string> say;
        std::string RandomSay() const;             // "" when it has nothing to say
    };
    struct ShopUpTab {
        std::string sub, title, upText;
        int catHead = 0;
    };

    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    int GarbageChanceMax = 0;                      // pieces of litter a day
    std::vector<GardenStoreItemSetInfo> decoSetInfo;
    std::vector<const GardenDecoItem*> decoList_event;
    RewardItem shopRefresh_ticket, shopRefresh_money;
    ShopUpTab upTab_default, upTab_up, upTab_event;
    std::int64_t upTab_up_endTime = 0;

    const GardenDecoItem* FindDeco(int id) const;  // null: there is none
    const std::map<int, GardenDecoItem>& Id2DecoDic() const { return id2DecoItem; }
    const std::vector<const GardenDecoItem*>& GetDecoList(PlaceItemType type) const;  // in the catalogue's order
    const std::map<int, int>& Id2SellGroupIdDic() const { return id2SellGroupIdDic; }  // those in no group are sold every day
    std::vector<int> SellGroups() const;
    const SpDecoInfo* FindSpDeco(int id) const;    // null: cats leave it alone
    std::vector<const GardenStoreItemSetInfo*> DecoSetInfo_Sellable() const;           // on sale by now, the newest first
    bool IsDecoSpine(int id) const;                // it moves

private:
    void ReadShop(const Json& data);
    void ReadSets(const Json& data);
    void ReadConfig(const Json& config);
    std::map<int, GardenDecoItem> id2DecoItem;
    std::map<PlaceItemType, std::vector<const GardenDecoItem*>> type2DecoListDic;
    std::map<int, int> id2SellGroupIdDic;
    std::map<int, SpDecoInfo> id2SpDecoInfo;
};
