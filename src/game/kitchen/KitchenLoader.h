// The traits of cats that work in the kitchen, and how strong one must be to fetch an ingredient.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/cats/CatsInfoLoader.h"

enum class KitchenPost { Burnisher, Pot, Quality };     // who fetches, cooks, tastes

struct KitchenTraitEffect {
    CatMainPropertyType property{};
    int value = 0;                                      // more, or less where the trait is a bad one
    bool isPercent = false;
    std::string describe;
};
struct KitchenTrait {
    std::string refID, describe;
    CatCharacterTagType tag{};
    std::vector<KitchenTraitEffect> effects;
};

class KitchenLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Kitchen;
    void LoadGameObjectData(const Json& data) override;
    const KitchenTrait* GetTrait(KitchenPost post, const std::string& refID) const;
    std::vector<const KitchenTrait*> GetTraits(KitchenPost post, int catID) const;
    bool CheckCanMove(CatMainPropertyType property, int catID, int itemLevel) const;  // that cat fetches ingredients of the level, from 1

private:
    std::map<KitchenPost, std::map<std::string, KitchenTrait>> traits;
    std::map<CatMainPropertyType, std::vector<int>> thresholds;  // by the level
};
