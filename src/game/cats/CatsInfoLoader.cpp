/*
 * Reads the tables of cats from JSON into dictionaries and answers from them: values, skills by
 * star, lines and animations by closeness, relations, and the messages after a star-up. Loading
 * goes from the parts to the whole, since a cat keeps plain pointers to the loader's skill packs
 * and relations are then written into the finished cats. Answers that hang on the player's star or
 * closeness read PlayerCatsData at the moment of the call, so they change as the cat grows. What a
 * table lacks comes back as null, empty or zero, in some lookups with a log line or a news box.
 */
#include "game/cats/CatsInfoLoader.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/StatusReq.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"
#include "ui/popups/UINewsBox.h"

using MyJsonUtils::ReadEnum;
using MyJsonUtils::readInt;
using MyJsonUtils::readString;
using MyJsonUtils::ReadStringList;

namespace {
// The player's record of a cat; of level and star 0 for one that isn't the player's, and before the login.
const ACatTempData& Known(int catID) {
    // Static, because a reference to it is handed out and must outlive the call.
    static const ACatTempData nobody;
    const auto* cats = FindData<PlayerCatsData>();
    return cats ? cats->GetCatTempData(catID) : nobody;
}

CatInfo_DevelopInfo ReadDevelopInfo(const Json& row) {
    // The key carries cat and level: "12_3" is cat 12 at level 3. A key with one part makes at()
    // throw, which gives up the row.
    const std::vector<int> key = MyStringUtil::SplitString2Int(readString(row, "refId"), '_');
    CatInfo_DevelopInfo info{readInt(row, "IconIndex"), readInt(row, "NameIndex"), key.at(0), key.at(1), {}};
    for (const std::string& text : ReadStringList(row, "RwdList")) {
        // A reward is written as type#id#count, and the count may be left out: with two parts it
        // is 1, with "5" as a third it is 5.
        const std::vector<std::string> parts = MyStringUtil::Split(text, '#');
        info.rwdItemList.push_back({MyStringUtil::GetRwdItemType(parts.at(0)), parts.at(1), parts.size() > 2 ? MyJsonUtils::ParseInt(parts[2]) : 1});
    }
    return info;
}
CatInfo_LanguagePack ReadLanguagePack(const Json& row) {
    CatInfo_LanguagePack pack{{}, readString(row, "describe")};
    for (const Json& line : row["content"]) pack.languageContentList.push_back({readString(line, "content"), readInt(line, "rate")});
    return pack;
}
// The descriptions are nested: under "describe" they stand once more under the character's own
// key, and there as the list "1".
CatInfo_Character ReadCharacter(const std::string& key, const Json& row) {
    return {key, readInt(row, "nagativeRate"), MyStringUtil::SplitString2Int(readString(row, "refreshRate"), '#'), readInt(row, "loveLineCount"),
            ReadStringList(row["describe"][key], "1")};
}

// One bad row costs itself.
void EachRow(const Json& data, const std::string& sheet, const std::function<void(const std::string& key, const Json& row)>& read) {
    for (const auto& entry : data[sheet]["configData"].members())
        Guard([&] { return "CatsInfo, " + sheet + " " + entry.key; }, [&] { read(entry.key, entry.value); });
}
}  // namespace

// The order of the sheets matters. Skill packs come before the cats that point to them, relation
// types before the relations that are checked against them, and the cats before the relations that
// are entered in them.
void CatsInfoLoader::LoadGameObjectData(const Json& data) {
    // Points into data, so it is of use only during this load.
    OrderedMap<int, const Json*> texts;
    EachRow(data, "baseInfoLanguage_1", [&](const std::string&, const Json& row) { texts.Set(readInt(row, "refId"), &row); });
    EachRow(data, "developInfo", [&](const std::string& key, const Json& row) { catDevInfoDic.Set(key, ReadDevelopInfo(row)); });
    EachRow(data, "aniPack", [&](const std::string& key, const Json& row) {
        aniPackDic.Set(key, {readString(row, "aniName"), readString(row, "describe"), readString(row, "aniIndex")});
    });
    EachRow(data, "desPack", [&](const std::string& key, const Json& row) {
        desPackDic.Set(key, {readString(row, "describe"), readString(row, "content")});
    });
    EachRow(data, "languagePack", [&](const std::string& key, const Json& row) { languagePackDic.Set(key, ReadLanguagePack(row)); });
    // ReadCat keeps the addresses of these packs, so they must stay where they are for as long as
    // the cats are in use.
    EachRow(data, "skillPack", [&](const std::string& key, const Json& row) { catSkillPackDic.Set(key, CatSkillPack(row)); });
    EachRow(data, "catCharacter", [&](const std::string& key, const Json& row) { catCharacter.Set(key, ReadCharacter(key, row)); });
    EachRow(data, "characterPack", [&](const std::string&, const Json& row) {
        // This sheet is keyed by the refId within the row, not by the row's own key, because cats
        // name their tags by refId.
        const std::string id = readString(row, "refId");
        catCharacterPack.Set(
            id, {id, readString(row, "resID"), readString(row, "name"), readString(row, "describe"), ReadEnum<CatCharacterTagType>(row, "tag")});
    });
    EachRow(data, "relationType", [&](const std::string& key, const Json& row) { relationTypes.Set(key, CatInfo_RelationType(row)); });
    const Json& growth = Rows(data, "catGrow");
    EachRow(data, "basicInfo", [&](const std::string& key, const Json& row) {
        const std::string level = readString(row, "level");
        // A row without a level is passed over without a log line, and the cat then doesn't exist
        // for any lookup here.
        if (level.empty()) return;
        // A cat needs its row of texts too: the refId there must equal the key here. Its growth
        // comes from the catGrow row that bears the same level text.
        if (const auto* text = texts.Find(MyJsonUtils::ParseInt(key)))
            ReadCat(MyJsonUtils::ParseInt(key), row, **text, MyJsonUtils::readFloat(growth[level], "growthNum"));
        else Log::Error("发现未配置的猫语言信息！ catID:" + key);
    });
    ReadRelationships(data);
}

// What a level of closeness adds is split over the values as they stand at first.
void CatsInfoLoader::ReadCat(int catID, const Json& row, const Json& text, float growth) {
    CatInfo_BaseInfo cat;
    cat.catID = catID;
    cat.resID = readInt(row, "resId");
    cat.name = readString(text, "name");
    cat.baseDescribe = readString(text, "baseDescribe");
    cat.meetDescribe = readString(text, "meet");
    cat.starUpDesList = ReadStringList(text, "starUpDes");
    cat.level = MyStringUtil::GetCommonLevelByString(readString(row, "level"));
    cat.favoriteFlavor = MyStringUtil::GetFPTypeByString(readString(row, "favoriteFlavor"));
    cat.character = readString(row, "character");
    cat.allCharacterList = ReadStringList(row, "characterList");
    cat.catMainPropertyType = ReadEnum<CatMainPropertyType>(row, "mainProperty");
    cat.isMale = readInt(row, "gender") == 1;
    // "3/14" gives month 3 and day 14. Anything that doesn't split into two numbers leaves the
    // first of January.
    if (const std::vector<int> day = MyStringUtil::SplitString2Int(readString(row, "birthday"), '/'); day.size() == 2)
        cat.birthdayMonth = day[0], cat.birthdayDay = day[1];
    if (const Json& guess = row["guessCatData"]; guess.isObject())
        cat.guessCatData = {ReadEnum<GuessCatType>(guess, "guessType"), ReadStringList(guess, "selectList")};

    const std::vector<int> values = MyJsonUtils::ReadIntList(row, "atk");
    cat.baseEng = MyJsonUtils::readFloat(row, "eng");
    // sum becomes the total of all five values at the start, and left is what remains of the
    // growth for stamina.
    float sum = cat.baseEng, left = growth;
    // Without a list each of the four counts as 1. A list with fewer than four numbers makes at()
    // throw, and the cat is not stored.
    for (std::size_t i = 0; i < cat.baseAtk.size(); ++i) sum += cat.baseAtk[i] = values.empty() ? 1 : static_cast<float>(values.at(i));
    // Each value grows by its share of the total. With 10, 20, 30, 40, stamina 100 and growth 20,
    // sum is 200, the four get 1, 2, 3 and 4 a level, and stamina gets the remaining 10. Taking
    // the remainder keeps the five together equal to growth.
    for (std::size_t i = 0; i < cat.baseAtk.size(); ++i) left -= cat.upAtk[i] = cat.baseAtk[i] * growth / sum;
    cat.upEng = left;

    // An unknown skill is logged by GetSkillPack and left out, so skillList holds no null and its
    // users needn't test for one.
    for (const std::string& skill : ReadStringList(row, "skillList"))
        if (const CatSkillPack* pack = GetSkillPack(skill)) cat.skillList.push_back(pack);
    // The JSON keys are star numbers as text, "1" and up. A star without rewards gets no entry in
    // the map, so look it up with find rather than at.
    for (int star = 1; star <= CatSkillPack::MaxStar; ++star)
        if (const std::string key = std::to_string(star); row["starLevelItemRwd"].has(key))
            cat.allStarUpRewardItemDic[star] = MyJsonUtils::ReadRewardItemList(row["starLevelItemRwd"], key);
    // Stored last, so that a row that throws half way leaves no half-read cat behind.
    catBaseInfoDic.Set(catID, std::move(cat));
}

void CatsInfoLoader::ReadRelationships(const Json& data) {
    EachRow(data, "relationship", [&](const std::string& key, const Json& row) {
        const CatInfo_Relationship relation(row);
        // Called only for its warning about an unknown type; the relation is stored all the same.
        GetRelationType(relation.relationTypeKey);
        relationship.Set(key, relation);
        // The key is entered in each cat it names, which lets GetStaticRelationOfCats compare two
        // short lists instead of going through the relations. Cats that aren't in the table are
        // passed over.
        for (const int catID : relation.GetRelatedCat())
            if (CatInfo_BaseInfo* cat = catBaseInfoDic.Find(catID)) CommonUtils::TryAddListItem(cat->catRelationship, key);
    });
}

// Follows the references between the sheets once they are loaded, and changes nothing. Several
// getters are called just for the error line they write when an entry is missing.
void CatsInfoLoader::Check(const ContentCheck& check) const {
    for (const auto& [key, level] : catDevInfoDic)
        for (const CatInfo_RwdItem& reward : level.rwdItemList) {
            if (reward.rwdItemType == CatInfo_RwdItemType::Item) check.Item("CatsInfo, " + key, reward.itemID);
            if (reward.rwdItemType == CatInfo_RwdItemType::Ani) GetAniPack(reward.itemID);
            if (reward.rwdItemType == CatInfo_RwdItemType::Skill) GetSkillPack(reward.itemID);
            // The getters for these two kinds of pack say nothing when they fail, so the error is
            // written here.
            if ((reward.rwdItemType == CatInfo_RwdItemType::Des && !GetDesPack(reward.itemID)) ||
                (reward.rwdItemType == CatInfo_RwdItemType::Language && !GetLanguagePack(reward.itemID)))
                Log::Error("CatsInfo, " + key + ": there is no pack " + reward.itemID);
        }
    for (const auto& [catID, cat] : catBaseInfoDic) {
        for (const std::string& tag : cat.allCharacterList) GetCatCharacter(tag);
        if (!GetCharacter(cat.character)) Log::Error("CatsInfo, cat " + std::to_string(catID) + ": there is no character " + cat.character);
    }
    for (const auto& [key, relation] : relationship)
        for (const int catID : relation.GetRelatedCat()) {
            check.Cat("CatsInfo, relationship " + key, catID);
            relation.GetDescribe(catID);
        }
}

// --- who there is ---

const CatInfo_BaseInfo* CatsInfoLoader::GetBaseInfo(int catID) const {
    // The news box needs a scene to show in, so before there is one a miss is silent. Code that
    // only wants to probe for a cat goes to catBaseInfoDic directly and brings up no box.
    const auto* cat = catBaseInfoDic.Find(catID);
    if (!cat && SceneManager::Current()) PopUp<UINewsBox>().DoShowNews("读取 " + std::to_string(catID) + " 的猫数据失败！该数据不在策划表里面！");
    return cat;
}
CommonLevel CatsInfoLoader::IsCatSR(int catID) const {
    // Looks the cat up directly, so an unknown id gives the zero level without a news box.
    const auto* cat = catBaseInfoDic.Find(catID);
    return cat ? cat->level : CommonLevel();
}
// The comparison is strict, so a limit of 0 leaves out cats whose level has the value 0 as well as
// the UR ones.
std::vector<int> CatsInfoLoader::GetAllCatList() const { return GetAllCatList_BetterThan(0); }
std::vector<int> CatsInfoLoader::GetAllCatList_BetterThan(int baseLimit) const {
    std::vector<int> cats;
    for (const auto& [catID, cat] : catBaseInfoDic)
        if (cat.level != CommonLevel::UR && static_cast<int>(cat.level) > baseLimit) cats.push_back(catID);
    return cats;
}
// Unlike the two lists above, this one does give UR cats when asked for that level.
std::vector<int> CatsInfoLoader::GetAllCatList_InLevel(CommonLevel level) const {
    std::vector<int> cats;
    for (const auto& [catID, cat] : catBaseInfoDic)
        if (cat.level == level) cats.push_back(catID);
    return cats;
}
// Shuffles the candidates and cuts the list, so no cat comes twice. Asking for 5 when 3 are left
// gives those 3, and a negative number gives none. UR cats take part unless exID names them.
std::vector<int> CatsInfoLoader::GetRandomCat(int randomNum, const std::vector<int>& exID) const {
    std::vector<int> cats;
    for (const auto& [catID, cat] : catBaseInfoDic)
        if (std::find(exID.begin(), exID.end(), catID) == exID.end()) cats.push_back(catID);
    CommonUtils::MyShuffleList(cats);
    cats.resize(std::min(cats.size(), static_cast<std::size_t>(std::max(0, randomNum))));
    return cats;
}
bool CatsInfoLoader::IsCatConstellation(int catId) {
    return std::find(ConstellationCatId.begin(), ConstellationCatId.end(), catId) != ConstellationCatId.end();
}
// Cat 60 gives 0 and cat 57 gives 1. Since 0 also stands for no sign, ask IsCatConstellation first
// where that matters. GetConstellationCatId counts from 1, so the way back needs one added.
int CatsInfoLoader::GetConstellationIdx(int catId) {
    return IsCatConstellation(catId)
               ? static_cast<int>(std::find(ConstellationCatId.begin(), ConstellationCatId.end(), catId) - ConstellationCatId.begin())
               : 0;
}

// --- values ---

float CatInfo_BaseInfo::GetAtkVal(int index, int clonessLevel) const {
    const auto level = static_cast<float>(clonessLevel);
    const auto at = static_cast<std::size_t>(index);
    // Stamina counts double: base 100 with 10 a level is 260 at level 3. An index outside 0 to 4
    // makes at() throw.
    float value = index == 4 ? (baseEng + upEng * level) * 2 : baseAtk.at(at) + upAtk.at(at) * level;
    for (const CatSkillPack* skill : skillList) {
        // The skill data goes by the player's present star, even when the caller asks about
        // another level of closeness. The cast gives null both for a skill with no data yet and
        // for one of another kind, so one test covers the two.
        const auto* data = dynamic_cast<const CatSkillType_1_1*>(FindCatSkillDataWithCatStar(Known(catID).catStar, skill->skillID));
        // Each skill raises what the one before it left, so the order of skillList can matter to
        // the result.
        if (data && data->propertyType == index) value = data->Raise(value);
    }
    return value;
}
float CatsInfoLoader::GetAtkVal(int catID, int index, int level) const {
    // Level -1 stands for the closeness the player has now with that cat, which is 0 before the
    // login.
    if (const auto* cat = catBaseInfoDic.Find(catID)) return cat->GetAtkVal(index, level == -1 ? Known(catID).closenessLv : level);
    Log::Warning("UnKnow CatId:" + std::to_string(catID));
    return 0;
}
int CatsInfoLoader::GetAtkEngVal(int catID, int index, int level) const {
    // The range is tested here because GetAtkVal would throw on a bad index. The fraction is cut
    // off, not rounded: 49.9 becomes 49.
    return index < 0 || index > 4 ? 0 : static_cast<int>(GetAtkVal(catID, index, level));
}
std::string CatsInfoLoader::ToldOf(int catId, std::string text) {
    if (!IsCat(catId)) MyStringUtil::ReplaceAll(text, "它", catId == RedBean ? "她" : "他");
    return text;
}
bool StatusReq::CheckFit(int catId, int level) const {
    // Compares the whole number, so a value of 49.9 doesn't meet a requirement of 50.
    return Table<CatsInfoLoader>().GetAtkEngVal(catId, status, level) >= value;
}
int CatsInfoLoader::GetBalanceOfAutoReqValueForCat(const std::string& req, int cat) const {
    if (cat < 1) return 0;
    const std::vector<std::string> names = MyStringUtil::Split(req, '#');
    int sum = 0;
    // "A" to "E" stand for index 0 to 4, and any other name counts as 0. The mean is a whole
    // number: for "A#E" with 31 and 50 the sum is 81 and the answer 40.
    for (const std::string& name : names) sum += GetAtkEngVal(cat, name == "B" ? 1 : name == "C" ? 2 : name == "D" ? 3 : name == "E" ? 4 : 0);
    return names.empty() ? 0 : sum / static_cast<int>(names.size());
}

// --- by level of closeness ---

bool CatInfo_DevelopInfo::IsNeedShow() const {
    // Only animations and items count; a level that gives nothing but words or a skill answers
    // false.
    return std::any_of(rwdItemList.begin(), rwdItemList.end(), [](const CatInfo_RwdItem& reward) {
        return reward.rwdItemType == CatInfo_RwdItemType::Ani || reward.rwdItemType == CatInfo_RwdItemType::Item;
    });
}
const CatInfo_DevelopInfo* CatsInfoLoader::GetDevelopInfo(int catID, int clonessLevel) const {
    const std::string level = "_" + std::to_string(clonessLevel);
    // A record of the cat's own replaces the shared one entirely; their rewards are not added
    // together.
    const auto* own = catDevInfoDic.Find(std::to_string(catID) + level);
    return own ? own : catDevInfoDic.Find("0" + level);
}
std::vector<CatInfo_LanguageContent> CatsInfoLoader::GetAllLanguage(int catID, int loveLevel) const {
    const auto* cat = catBaseInfoDic.Find(catID);
    // The speaker goes before the level, so an old line of the cat's own beats a newer one of its
    // character. For cat 12 with character B at level 3 the search runs 12_3 down to 12_0, then
    // B_3 to B_0, then 0_3 to 0_0. The first pack found is the whole answer.
    for (const std::string& speaker : {std::to_string(catID), cat ? cat->character : "", std::string("0")})
        for (int level = loveLevel; level >= 0; --level)
            if (const auto* pack = GetLanguagePack(speaker + "_" + std::to_string(level))) return pack->languageContentList;
    return {};
}
std::string CatsInfoLoader::GetRandomLanguage(int catID) const {
    const auto lines = GetAllLanguage(catID, Known(catID).closenessLv);
    // The draw is made over positions, not texts, so two lines with the same words keep their
    // separate rates.
    OrderedMap<std::size_t, int> rates;
    for (std::size_t i = 0; i < lines.size(); ++i) rates.Set(i, lines[i].rate);
    const auto drawn = CommonUtils::GetRandomDataFromWeightList(rates);
    return drawn ? lines[*drawn].content : "";
}
std::vector<const CatInfo_AniPack*> CatsInfoLoader::GetAllAni(int catID, int loveLevel) const {
    std::vector<const CatInfo_AniPack*> all;
    // Gathers what every level up to this one has given, with the shared record wherever the cat
    // has none. An animation given at two levels is listed twice, and GetRandomAni then has two
    // entries of it to draw from.
    for (int level = 0; level <= loveLevel; ++level)
        if (const auto* info = GetDevelopInfo(catID, level))
            for (const CatInfo_RwdItem& reward : info->rwdItemList)
                if (const auto* pack = reward.rwdItemType == CatInfo_RwdItemType::Ani ? GetAniPack(reward.itemID) : nullptr) all.push_back(pack);
    return all;
}
std::string CatsInfoLoader::GetRandomAni(int catID, int loveLevel) const {
    const auto all = GetAllAni(catID, loveLevel);
    return all.empty() ? "" : Random::Any(all)->aniName;
}

// --- packs ---

const CatInfo_AniPack* CatsInfoLoader::GetAniPack(const std::string& key) const {
    const auto* found = aniPackDic.Find(key);
    if (!found) Log::Error("正在尝试获取一个不存在的动画集！ key:" + key);
    return found;
}
const CatSkillPack* CatsInfoLoader::GetSkillPack(const std::string& skillID) const {
    const auto* found = catSkillPackDic.Find(skillID);
    if (!found) Log::Error("正在尝试获得一个不存在的技能 技能ID:" + skillID);
    return found;
}
const CatCharacter* CatsInfoLoader::GetCatCharacter(const std::string& refID) const {
    const auto* found = catCharacterPack.Find(refID);
    if (!found) Log::Error("找不到对应的特性数据！ refID:" + refID);
    return found;
}
const CatInfo_Character* CatsInfoLoader::GetCatCharacter(int catId) const {
    // Goes through GetBaseInfo, so an unknown cat brings up the news box. The answer is the cat's
    // character, while the overload that takes a text finds a tag.
    const auto* cat = GetBaseInfo(catId);
    return cat ? GetCharacter(cat->character) : nullptr;
}

// --- relations ---

const CatInfo_RelationType* CatsInfoLoader::GetRelationType(const std::string& key) const {
    const auto* found = relationTypes.Find(key);
    if (!found) Log::Warning("!!!!!!!!!!!!!! " + key);
    return found;
}
std::string CatsInfoLoader::GetStaticRelationOfCats(int cat1, int cat2) const {
    const auto *one = catBaseInfoDic.Find(cat1), *other = catBaseInfoDic.Find(cat2);
    // Gives the first shared key in the order of cat1, so with several shared relations the answer
    // may change when the two are swapped.
    if (one && other)
        for (const std::string& key : one->catRelationship)
            if (std::find(other->catRelationship.begin(), other->catRelationship.end(), key) != other->catRelationship.end()) return key;
    return "";
}

// --- skills by star, and what is said after a star-up ---

const CatSkillPack* CatInfo_BaseInfo::GetSkill(const std::string& skillID) const {
    const auto found = std::find_if(skillList.begin(), skillList.end(), [&](const CatSkillPack* pack) { return pack->skillID == skillID; });
    return found == skillList.end() ? nullptr : *found;
}
const BaseCatSkillData* CatInfo_BaseInfo::GetNowCatSkillData(int catStar, const std::string& skillID) const {
    const auto* skill = GetSkill(skillID);
    return skill ? skill->At(catStar) : nullptr;
}
const BaseCatSkillData* CatInfo_BaseInfo::GetPreCatSkillData(int catStar, const std::string& skillID) const {
    const auto* skill = GetSkill(skillID);
    return skill ? skill->Below(catStar) : nullptr;
}
const BaseCatSkillData* CatInfo_BaseInfo::GetNextCatSkillData(int catStar, const std::string& skillID) const {
    const auto* skill = GetSkill(skillID);
    return skill ? skill->Above(catStar) : nullptr;
}
const BaseCatSkillData* CatInfo_BaseInfo::FindCatSkillDataWithCatStar(int catStar, const std::string& skillID) const {
    // With data at stars 1 and 3, star 2 still has that of star 1. Below the first one the answer
    // is null.
    const auto* now = GetNowCatSkillData(catStar, skillID);
    return now ? now : GetPreCatSkillData(catStar, skillID);
}
bool CatInfo_BaseInfo::IsMaxLevelSkill(int catStar, const std::string& skillID) const {
    // True only at the very star that brings the last data. With data at stars 1 and 3 that is
    // star 3; at star 4 nothing is new, so the answer is false.
    return GetNowCatSkillData(catStar, skillID) && !GetNextCatSkillData(catStar, skillID);
}

namespace {
template <class Test>
std::vector<std::string> SkillIDs(const CatInfo_BaseInfo& cat, Test fits) {
    std::vector<std::string> ids;
    for (const CatSkillPack* skill : cat.skillList)
        if (fits(*skill)) ids.push_back(skill->skillID);
    return ids;
}
std::string Names(const CatInfo_BaseInfo& cat, const std::vector<std::string>& skills) {
    std::string names;
    // The ids must come from this cat's own skillList, as those of SkillIDs do, because the result
    // of GetSkill is used without a test.
    for (const std::string& id : skills) names += (names.empty() ? "“" : ",“") + cat.GetSkill(id)->skillName + "”";
    return names;
}
std::string NamePart(const CatInfo_BaseInfo& cat) { return "<color=#1d8dbc>" + cat.name + "</color>"; }
std::string StarLine(const CatInfo_BaseInfo& cat) {
    // Takes the star from the player's record, so the new star has to be entered there before the
    // message is built.
    return NamePart(cat) + "<color=#bf7825> 提升到了 " + std::to_string(Known(cat.catID).catStar) + " 星级啦！</color>";
}
}  // namespace

std::vector<std::string> CatInfo_BaseInfo::TryGetSkillWithSkillType(const std::string& skillType) const {
    return SkillIDs(*this, [&](const CatSkillPack& skill) { return skill.skillType == skillType; });
}
std::vector<std::string> CatInfo_BaseInfo::GetNewSkillIDList(int before, int catStar) const {
    // New means that there was no data at the old star and there is some now. A skill that starts
    // at star 3 is new from 2 to 3, but not from 3 to 4.
    return SkillIDs(*this, [&](const CatSkillPack& skill) { return skill.UpTo(catStar) && !skill.UpTo(before); });
}
std::vector<std::string> CatInfo_BaseInfo::GetUpSkillIDList(int before, int catStar) const {
    // Compares the data by address: the same record at both stars means no change. With data at 1
    // and 3, going from 2 to 3 is a raise and from 3 to 4 is not.
    return SkillIDs(*this, [&](const CatSkillPack& skill) { return skill.UpTo(before) && skill.UpTo(before) != skill.UpTo(catStar); });
}
std::string CatInfo_BaseInfo::GetAllNewSkillName(int before, int catStar) const { return Names(*this, GetNewSkillIDList(before, catStar)); }
std::string CatInfo_BaseInfo::GetAllUpSkillName(int before, int catStar) const { return Names(*this, GetUpSkillIDList(before, catStar)); }
std::vector<const BaseCatSkillData*> CatInfo_BaseInfo::GetCatSkillDataWithStar(int before, int catStar) const {
    std::vector<const BaseCatSkillData*> all;
    for (const CatSkillPack* skill : skillList)
        if (const auto* data = skill->UpTo(catStar); data != skill->UpTo(before)) all.push_back(data);
    return all;
}
std::string CatInfo_BaseInfo::GetStarUpDes(int catStar) const {
    // The list starts with star 2: star 2 takes entry 0, star 3 entry 1. Lower stars are held at
    // entry 0, and a star beyond the list gives an empty text.
    const auto at = static_cast<std::size_t>(std::max(catStar - 2, 0));
    return at < starUpDesList.size() ? starUpDesList[at] : "";
}

std::string CatsInfoLoader::GetStarUpItemRwdDes(int catID, const RewardItem& rewardItem) const {
    const auto* cat = GetBaseInfo(catID);
    return cat ? StarLine(*cat) + "\n<color=#bf7825>获得了全新的专属饰品<color=#e66234>" + rewardItem.GetRwdItemName() + "</color></color>" : "";
}
std::string CatsInfoLoader::GetCatStarUpTip_1(int catID, int before) const {
    const auto* cat = GetBaseInfo(catID);
    if (!cat) return "";
    // This is the star after the rise, while before is the one the caller noted down earlier. If
    // the two are equal, no skill differs and only the plain star line is left.
    const int star = Known(catID).catStar;
    const std::string learned = cat->GetAllNewSkillName(before, star), raised = cat->GetAllUpSkillName(before, star);
    // A learned skill goes before a raised one: when a rise brings both, only the learned ones are
    // told.
    if (!learned.empty()) return StarLine(*cat) + "\n<color=#bf7825>灵光一闪，学会了<color=#e66234>" + learned + "</color>技能</color>";
    if (!raised.empty()) return StarLine(*cat) + "\n<color=#bf7825>眼神突然犀利了起来，<color=#e66234>" + raised + "</color>技能升级了！</color>";
    return StarLine(*cat);
}
std::string CatsInfoLoader::GetCatStarUpTip_3(int catID) const {
    const auto* cat = GetBaseInfo(catID);
    if (!cat) return "";
    // Without words for this star, the praise alone follows the name.
    const std::string words = cat->GetStarUpDes(Known(catID).catStar);
    return NamePart(*cat) + (words.empty() ? "<color=#bf7825> 真棒！请继续加油哦！</color>" : "<color=#bf7825> “" + words + "”\n真棒！请继续加油哦！</color>");
}
