// The suits of furniture: nine pieces each, one for every part of a room. The pieces are items: part 3 of suit 12 is "6_123".
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"

struct FurnitureItem;

struct DecoSuit {
    int suitId = 0;
    int resId = 0;                              // its pieces and pictures
    std::string suitName;
    std::vector<std::string> decoId;
    int hotelLevel = 0;                         // unlocks it
};
struct ActivitySuit {                           // handed out by an activity
    std::string refID;
    int rID = 0;
    std::string suitName;
    int showIndex = 0;
    std::vector<std::string> decoId;
    std::string GetItemSourceDes() const;       // where it comes from
};

class DecoSuitLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::DecoSuit;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    const std::map<int, DecoSuit>& GetRecommended() const { return recommendedDecoSuit; }
    const std::vector<ActivitySuit>& GetActivityRecommended() const { return allActivitySuitsList; }  // as they are shown
    std::vector<std::string> GetDrawn() const;            // what the furniture machine holds: all of those but the one that every hotel begins with
    const DecoSuit* GetRecommendedSuit(int suitId) const;
    const ActivitySuit* GetActivitySuitWithRefID(const std::string& refID) const;
    const ActivitySuit* GetActivitySuitWithIndex(int index) const;

    // Of a suit, by its resId.
    static std::vector<const FurnitureItem*> GetFurnitureItemList(int rID);  // those that the catalogue has, as the lists show them
    static int GetMaxFurnitureCount(int rID) { return static_cast<int>(GetFurnitureItemList(rID).size()); }
    static int GetCollectFurnitureCount(int rID);         // owned; the default furniture is everybody's
    static bool IsCollectAllFurniture(int rID) { return GetCollectFurnitureCount(rID) == GetMaxFurnitureCount(rID); }
    static bool IsEquipAllFurniture(int rID);             // all of it stands in the hall's room
    static std::vector<const FurnitureItem*> GetAllUnBuyItem(int rID);
    static int CollectAllFurnitureMoney(int rID);         // what those cost

private:
    std::map<int, DecoSuit> recommendedDecoSuit;
    std::vector<ActivitySuit> allActivitySuitsList;
};
