// The recipes that the player knows. Their posts and lines are the server's: the module keeps what it is told.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "core/Const.h"
#include "lib/OrderedMap.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct FoodProductItem;

struct KitchenItemData {             // one recipe; its id is that of the dish
    std::string itemID;
    int itemLevel = 0;
    int totalMoney = 0, totalItemNum = 0;
    const FoodProductItem* GetFood() const;  // null: the catalogue has no such dish
};
struct KitchenCreateLineData {
    std::string itemID;              // empty: it stands still
    std::int64_t lastCreateTime = 0;
};
enum class KitchenCatPosEnum { MainPotCat, BurnisherCat, SupportPotCat, QualityCat, SupBurnisherCat };

class KitchPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Kitchen;
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void InitOver() override;

    OrderedMap<std::string, KitchenItemData> kitchenItemDataDic;  // screens may sort it
    const KitchenItemData* GetKitchenItemData(const std::string& itemID) const { return kitchenItemDataDic.Find(itemID); }  // null: not unlocked
    const std::vector<KitchenCreateLineData>& GetCreateLines() const { return allCreateLineList; }
    int GetKitchenCat(KitchenCatPosEnum post) const { return allKitchenCatPosDic[static_cast<std::size_t>(post)]; }  // 0: nobody

    // The mark of a new recipe, kept on this device.
    bool CheckItemHasRead(const std::string& itemID) const;
    void AddLocalData(const std::string& itemID);

    // The rules, and what hangs on a success, are KitchenManager's.
    MergetMessageData* ReqUnlockItemData(const std::string& itemID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
    MergetMessageData* ReqLevelUpItemData(const std::string& itemID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
    void ReqCompoundItemData(const std::string& itemID, int num, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

private:
    void SetItem(const std::string& record);      // "8_3#2#150#12"
    void SetLines(const Json& records);
    void SetCats(const Json& cats);
    std::vector<KitchenCreateLineData> allCreateLineList;
    std::array<int, 5> allKitchenCatPosDic{};     // cats, by post
    std::vector<std::string> readLocalKitchenItemList;
};
