/*
 * Loads what cats say, by hotel level and by event, and draws lines by weight. For ordinary talk
 * the choice narrows from the hotel's level to the cat's own words, and failing those to common
 * words or words for its sex, with town gossip sometimes in place of a common line. Event words
 * depend only on the event and the cat. Where nothing fits, the answer is an empty string.
 */
#include "game/cats/CatSpeakLoader.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/cats/CatsInfoLoader.h"

namespace {
CatSpeakLoader::Words ReadWords(const Json& list) {
    CatSpeakLoader::Words words;
    for (const Json& text : list) words.emplace_back(text.str());
    return words;
}
std::map<int, CatSpeakLoader::Words> ReadOwnWords(const Json& cats) {
    std::map<int, CatSpeakLoader::Words> own;
    // If a cat is listed twice, the later list replaces the earlier one.
    for (const Json& cat : cats) own[MyJsonUtils::readInt(cat, "catID")] = ReadWords(cat["wordList"]);
    return own;
}
std::string GetARandomData(const CatSpeakLoader::Words& words) {
    OrderedMap<const BaseCatSpeakWord*, float> weights;
    // The address is the key, so two equal texts each keep their weight.
    for (const BaseCatSpeakWord& word : words) weights.Set(&word, word.weight);
    const auto drawn = weights.Empty() ? std::nullopt : CommonUtils::GetRandomDataFromWeightList(weights);
    return drawn ? (*drawn)->word : "";
}
}  // namespace

// Without a '#', find gives npos and substr takes the whole text.
BaseCatSpeakWord::BaseCatSpeakWord(const std::string& text) : word(text.substr(0, text.find('#'))) {
    // A shorter word means that a '#' was found, and the + 1 skips it: "Hi#2" gives "Hi" with
    // weight 2. Otherwise the weight stays 1.
    if (word.size() < text.size()) weight = MyJsonUtils::ParseFloat(text.substr(word.size() + 1));
}

void CatWordsLoader::LoadGameObjectData(const Json& data) {
    for (const Json& line : data["gossip"]) allWords.push_back(MyJsonUtils::readString(line, "Content"));
}

void CatSpeakLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "baseLanguage").members()) {
        HotelLevelNormalCatSpeakData& level = allHotelDic[MyJsonUtils::readInt(row, "hotelLevel")];
        // The order must match the enum Kind, because GetNormalWord uses it to index both arrays.
        // The entries of randomData follow the same order.
        constexpr const char* kinds[] = {"commonWord", "maleWord", "femaleWord"};
        for (std::size_t kind = 0; kind < std::size(kinds); ++kind) {
            level.kinds[kind] = ReadWords(row[kinds[kind]]);
            level.weights[kind] = static_cast<float>(row["randomData"][kind].f64());
        }
        level.specialWordDic = ReadOwnWords(row["specialWord"]);
    }
    for (const auto& [key, row] : Rows(data, "specialLanguage").members()) allTriggerWordDic[MyJsonUtils::readInt(row, "triggerType")] = {ReadWords(row["word"]), ReadOwnWords(row["specialWord"])};
}

std::string CatSpeakLoader::GetNormalWord(int catId) const {
    const auto& hotel = Data<HotelLevelPlayerData>();
    // Finds the first row above the hotel's level, and the step back below gives the one that
    // applies: with rows 1, 5 and 10, level 7 finds 10 and goes back to 5. If the first row is
    // already too high, there is nothing to step back to.
    auto level = allHotelDic.upper_bound(hotel.currentLevel);
    if (level == allHotelDic.begin()) return "";
    const HotelLevelNormalCatSpeakData& speech = (--level)->second;
    // A cat with its own list stops here, whatever the other lists hold.
    if (const auto own = speech.specialWordDic.find(catId); own != speech.specialWordDic.end()) return GetARandomData(own->second);
    const CatInfo_BaseInfo* cat = Table<CatsInfoLoader>().GetBaseInfo(catId);
    using Data = HotelLevelNormalCatSpeakData;
    // A cat without base info gets the female words.
    const auto kind = cat && cat->isMale ? Data::Male : Data::Female;
    const float common = speech.weights[Data::Common], own = speech.weights[kind];
    // With weights 3 for common and 1 for the sex, the draw runs from 0 to 4 and passes 3 a
    // quarter of the time.
    if (Random::Range(0.0f, common + own) > common) return GetARandomData(speech.kinds[kind]);
    constexpr float gossips = 0.15f;
    const auto* town = FindTable<CatWordsLoader>();
    // Gossip can replace only a common line, and without the town's table the common words are
    // used directly.
    return town && CommonUtils::IsSuccessWithPercent(gossips) ? CommonUtils::GetRandomOf(town->GetAllWords()) : GetARandomData(speech.kinds[Data::Common]);
}
std::string CatSpeakLoader::GetTriggerWord(CatWordTriggerType type, int catId) const {
    const auto words = allTriggerWordDic.find(static_cast<int>(type));
    if (words == allTriggerWordDic.end()) return "";
    const auto own = words->second.own.find(catId);
    // A cat's own words for the event replace the common ones instead of joining them.
    return GetARandomData(own == words->second.own.end() ? words->second.common : own->second);
}
