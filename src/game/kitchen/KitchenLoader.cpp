/*
 * Turns the kitchen's sheets into traits by post and strength thresholds by property, then answers
 * lookups from them. Loading builds from the inside out: each setting becomes an effect with a
 * finished text, those texts fill the trait's own, and the trait is filed under its post. The
 * lookups join these maps with what CatsInfoLoader knows of a cat.
 */
#include "game/kitchen/KitchenLoader.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
// Indexed by the property number that stands first in an effect's "data".
constexpr const char* propertyNames[] = {"魅力", "力量", "敏捷", "智力", "体力", "全能"};

std::string Fill(std::string text, const std::vector<std::string>& parts) {  // "@0", "@1"
    for (std::size_t i = 0; i < parts.size(); ++i) MyStringUtil::ReplaceAll(text, "@" + std::to_string(i), parts[i]);
    return text;
}
// "1#15" with type 1 gives property 1, value 15 and the parts "力量" and "15%", so "@0+@1" would
// read "力量+15%". Both numbers must be there, as at() throws without them; a property outside 0 to
// 5 gets an empty name.
KitchenTraitEffect ReadEffect(const Json& row) {                             // "data": "1#15"
    const std::vector<int> data = MyStringUtil::SplitString2Int(readString(row, "data"), '#');
    KitchenTraitEffect effect{static_cast<CatMainPropertyType>(data.at(0)), data.at(1), readInt(row, "type") == 1, ""};
    const std::string name = data[0] >= 0 && data[0] < 6 ? propertyNames[data[0]] : "";
    effect.describe = Fill(readString(row, "describe"), {name, std::to_string(effect.value) + (effect.isPercent ? "%" : "")});
    return effect;
}
KitchenTrait ReadTrait(const Json& row) {
    KitchenTrait trait{readString(row, "refId"), "", MyJsonUtils::ReadEnum<CatCharacterTagType>(row, "characterType"), {}};
    std::vector<std::string> texts;
    if (trait.tag != CatCharacterTagType::Normal)                            // those have no effect
        for (const Json& setting : row["settingData"]) texts.push_back(trait.effects.emplace_back(ReadEffect(setting)).describe);
    // Here "@0" stands for the whole text of the first effect, "@1" for that of the second.
    trait.describe = Fill(readString(row, "describe"), texts);
    return trait;
}
}  // namespace

void KitchenLoader::LoadGameObjectData(const Json& data) {
    *this = KitchenLoader();
    // A row without a description is left out, so GetTrait answers null for it.
    for (const auto& [post, sheet] : {std::pair(KitchenPost::Burnisher, "burnisherCharacter"), std::pair(KitchenPost::Pot, "potCharacter"),
                                      std::pair(KitchenPost::Quality, "qualityCharacter")})
        for (const auto& [key, row] : Rows(data, sheet).members())
            if (!readString(row, "describe").empty()) traits[post][readString(row, "refId")] = ReadTrait(row);
    for (const auto& [key, row] : Rows(data, "burnisher").members())
        for (const auto& [property, column] : {std::pair(0, "fruits"), std::pair(1, "meat"), std::pair(2, "fish"), std::pair(3, "mushroom")}) {
            std::vector<int>& values = thresholds[static_cast<CatMainPropertyType>(property)];
            values = MyJsonUtils::ReadIntList(row, column);
            // CheckCanMove takes the level as a place in this list, so the values must rise.
            std::sort(values.begin(), values.end());
        }
}

// The pointer leads into the map and ends with the next load.
const KitchenTrait* KitchenLoader::GetTrait(KitchenPost post, const std::string& refID) const {
    const auto ofPost = traits.find(post);
    if (ofPost == traits.end()) return nullptr;
    const auto trait = ofPost->second.find(refID);
    return trait == ofPost->second.end() ? nullptr : &trait->second;
}
std::vector<const KitchenTrait*> KitchenLoader::GetTraits(KitchenPost post, int catID) const {
    std::vector<const KitchenTrait*> known;
    if (const CatInfo_BaseInfo* cat = Table<CatsInfoLoader>().GetBaseInfo(catID))
        for (const std::string& refID : cat->allCharacterList)
            if (const KitchenTrait* trait = GetTrait(post, refID)) known.push_back(trait);
    return known;
}
bool KitchenLoader::CheckCanMove(CatMainPropertyType property, int catID, int itemLevel) const {
    const auto values = thresholds.find(property);
    if (values == thresholds.end()) return Log::Warning("Kitchen: nobody fetches by property " + std::to_string(static_cast<int>(property))), false;
    if (itemLevel < 1 || itemLevel > static_cast<int>(values->second.size())) return false;
    const float strength = Table<CatsInfoLoader>().GetAtkVal(catID, static_cast<int>(property));
    // With thresholds 10, 25, 40, level 2 needs 25, and exactly 25 is enough.
    return strength >= static_cast<float>(values->second[itemLevel - 1]);
}
