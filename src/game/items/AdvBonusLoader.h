// The item catalogue: everything that a player can own and that is no cat.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/Item.h"
#include "lib/OrderedMap.h"

class AdvBonusLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::AdvBonus;
    using Items = OrderedMap<int, std::unique_ptr<Item>>;  // by the number within the type

    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    // The record of an id; null, and an error line, when the catalogue lacks it.
    const Item* GetItem(const std::string& itemID) const;
    const Item* GetItem(ItemType type, int refId) const;
    template <class T>
    const T* GetItem(const std::string& itemID) const { return dynamic_cast<const T*>(GetItem(itemID)); }
    const Item* Find(const std::string& itemID) const;     // without a word when it is missing
    const Items* GetItemDic(ItemType type) const;
    std::string GetAdvBResID(const std::string& itemID) const;
    std::string GetAdvBItemName(const std::string& itemID) const;
    const FurnitureItem* getFurnitureInfoByRefId(const std::string& itemID) const;
    const FoodProductItem* getFoodProductInfoByRefId(const std::string& itemID) const;

    int GetCountOfFurnInPart(DecoratePart part) const { return static_cast<int>(getFurnListOfPart(part).size()); }
    std::vector<std::string> getFurnListOfPart(DecoratePart part) const;
    std::vector<std::string> GetAllEgg() const { return Ids(ItemType::Egg); }
    std::vector<std::string> GetAllGift() const { return Ids(ItemType::Gift); }
    std::vector<std::string> GetAllOfType(ItemType type) const;
    const std::vector<std::string>& GetAllAvatar() const;  // those that are offered
    int GetCount(ItemType type) const;
    bool CheckItemMax(const std::string& itemID) const;    // the player owns as many as allowed

private:
    std::vector<std::string> Ids(ItemType type) const;
    std::map<ItemType, Items> AdvBInfoList;
    std::map<DecoratePart, std::vector<std::string>> FurniturePartList;
    mutable std::vector<std::string> allAvatar;
};
