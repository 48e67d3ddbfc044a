// Clothes for cats: what each costs, and the sets in which they are sold.
#pragma once
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/Item.h"
#include "lib/OrderedMap.h"

class CatDressLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CatDress;
    struct CatDecoSetInfo {
        int id = 0, rankId = 0;                 // the second is its place in the store
        std::vector<RewardItem> rwd;            // the items
        std::vector<int> decoId;                // their numbers
        std::vector<RewardItem> price;          // and what each of them costs
        int catId = 0, bgId = 0;                // who wears it; the picture's number
        std::string name, desc, buyHint;
        std::string storeId;                    // "-1": no longer sold
        bool taged = false;                     // marked in the store

        explicit CatDecoSetInfo(const Json& row);
        bool isOverTime() const { return storeId == "-1"; }
        bool CanBuy() const { return !price.empty() || !storeId.empty(); }
        CurrencyKind GetCurrencyKind() const;
        int Price() const;                      // of what the player lacks
        bool IsGained() const;                  // the player has all of it
    };

    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    OrderedMap<int, const CatDecoItem*> id2decoItemDic;                     // by the number within the type
    OrderedMap<int, std::vector<const CatDecoItem*>> catId2DecoItemDic;
    OrderedMap<int, CatDecoSetInfo> id2DecoSetDic;
    OrderedMap<int, std::vector<int>> catId2DecoSetDic;
};
