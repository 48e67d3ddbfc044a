// The bag: how many of each item the player owns, and which are new. The server owns the counts: they change with its replies.
#pragma once
#include <string>
#include <vector>

#include "core/Const.h"
#include "core/ItemType.h"
#include "core/JsonReaders.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class AdvBonusLoader;
class CurrencyPlayerData;
struct Item;

// Why the bag changes; sent with the request.
enum class ItemUsage {
    None = -1, Console = 0, Feed, CollectGameTicket, CollectGameUseItem, DiscoBall, Cook, Farm, Shopping, Restore, BuyDecoration,
    TicketBack, SkipAds, Rename, Debug, Adventure, CollectGameCollected, SocialActivity, Story, CatLottery, GardenWishPool,
    CatHouseFeed, Turntable, activity25, activity16
};

struct ItemData {
    const Item* item = nullptr;
    int num = 0;
};

class ItemPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Items;
    using Counts = MyJsonUtils::ItemCounts;              // by item id
    using Entries = std::vector<MergetMessageData*>;     // of the batch, one a request; null for one that went out at once

    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Inventory; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override;
    void InitOver() override { CheckUserProfileRD(); }

    // Money alone goes to the currency module; a mixed list goes whole in one request.
    Entries AddItem(const Counts& items, ItemUsage src, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false,
                    bool isShowUpMenu = true);
    Entries AddItem(const std::string& itemID, int num, ItemUsage src, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
    Entries AddItem(const std::vector<RewardItem>& rewards, ItemUsage src, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
    void AddItemList(const std::vector<ItemData>& items, ItemUsage src);  // each kind of money in a request of its own
    // `isShowUpMenu` false: without the waiting screen, for what happens without the player's doing.
    Entries ReduceItem(const Counts& items, ItemUsage src, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false,
                       bool isShowUpMenu = true);
    Entries UseItem(const std::string& itemID, int num, ItemUsage src, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
    void Req_UseGiftPack(const std::string& itemID, const Owner& owner, std::function<void()> success = nullptr);

    int GetItemAmount(const std::string& itemID) const;
    int GetItemAmount(ItemType type, const std::string& itemID) const;
    int GetItemAmount_Type(ItemType type) const;
    const Counts* GetItemDict(ItemType type) const { return allItemDict.Find(type); }
    bool IsFindItem(const std::string& itemID) const;    // known to the bag, whatever the count
    bool IsHaveItem(const std::string& itemID) const { return GetItemAmount(itemID) > 0; }
    bool IsHaveItem(const std::vector<RewardItem>& rewards) const;
    Counts GetAllAdvItem() const;
    Counts GetFoodMaterialsItem() const;
    int GetTotalDecoTypeCount() const;

    // What is new and not yet looked at, kept on this device.
    const OrderedMap<std::string, int>& ItemNewGetList() const { return itemNewGetList; }
    bool IsItemNewGet(const std::string& itemID) const;
    bool IsItemTypeHasNewGet(const std::vector<ItemType>& types) const;
    bool IsAvatarHasNewGet() const;
    bool IsAvatarFrameHasNewGet() const { return IsItemTypeHasNewGet({ItemType::AvatarFrame}); }
    bool IsPlayerTitleHasNewGet() const { return IsItemTypeHasNewGet({ItemType::PlayerTitle}); }
    bool IsTapEffictHasNewGet() const { return IsItemTypeHasNewGet({ItemType::TapEffect}); }
    bool IsUserProfileHasNewGet() const { return IsAvatarHasNewGet() || IsAvatarFrameHasNewGet() || IsPlayerTitleHasNewGet() || IsTapEffictHasNewGet(); }
    void CheckUserProfileRD() const;                     // the red dot of the player's profile; by who has cleared a mark there
    void ClearNewTag(ItemType type);
    void ClearNewTag(const std::string& itemID);
    void AddAndSaveLocalItemNewGetData(const std::string& itemID);

    void OnReqReduceItem_Client(const Json& reply) { Apply(reply, false); }  // built from another module's reply
    void ReplaceItemList(const Json& itemList);          // new totals
    void allItemDictClear();

    // Personal decorations, and suits of nine pieces of furniture.
    void ReplacePerDecoItemList(const Json& unlocked);   // "18#1_2_5"
    void AddDecoration(const std::string& itemID);
    bool IsDecoUnlock(ItemType type, const std::string& itemID) const { return GetItemAmount(type, itemID) > 0; }
    std::vector<std::string> GetPerfDecoList(ItemType type) const;
    static std::vector<std::string> GetDecoSuit(int suitId);
    int GetCollectProgressOfSuit(int suitId) const;      // pieces owned
    int GetCollectProgressOfSuit(const std::vector<std::string>& pieces) const;  // in percent
    bool IsFurnSuitCollected(int suitId) const { return GetCollectProgressOfSuit(suitId) > 8; }
    std::vector<bool> GetCollectionInfoOfSuit(const std::vector<std::string>& pieces) const;

    Signal<> ModifySuccess;                              // after each change of the counts
    Signal<const Counts&> Gains;                         // what the player is about to get by doing something, not what the server gives

private:
    void Apply(const Json& reply, bool isAdd);
    void SetTotals(ItemType type, const Counts& totals, bool marks);
    void OnModifySuccess();
    bool AllMoney(const Counts& items) const;
    void ReadLocalItemNewGetData();
    void SaveLocalItemNewGetData() const;

    OrderedMap<ItemType, Counts> allItemDict;            // entries stay, perhaps with 0
    OrderedMap<std::string, int> itemNewGetList;         // 1: new, 0: seen
    int LastAmountUpdateKey = 0;
};
