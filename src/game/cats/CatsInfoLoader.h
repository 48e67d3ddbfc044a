// The master tables of cats: what is fixed about each of them.
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "core/TextTools.h"
#include "data/GameDataManager.h"
#include "game/cats/CatRelations.h"
#include "game/cats/CatSkillPack.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

enum class CatMainPropertyType { Type_0 = 0, Type_1, Type_2, Type_3, Type_4, Type_5 };
enum class CatCharacterTagType { Buff = 0, Normal = 1, Debuff = 2 };
enum class GuessCatType { Type_1 = 1, Type_2 = 2 };

struct GuessCatData {
    GuessCatType guessCatType = GuessCatType::Type_1;
    std::vector<std::string> othersCatNameList{3};  // the wrong names beside the right one
};

struct CatInfo_BaseInfo {
    int catID = 0, resID = 0;                       // the second is of its pictures
    std::string name, baseDescribe, meetDescribe;
    std::vector<std::string> starUpDesList;         // from star 2 on
    CommonLevel level = CommonLevel::D;
    FPType favoriteFlavor = FPType::A;
    std::string character;                          // of CatInfo_Character
    std::vector<std::string> allCharacterList;      // tags, of CatCharacter
    CatMainPropertyType catMainPropertyType{};
    bool isMale = false;
    int birthdayMonth = 1, birthdayDay = 1;
    GuessCatData guessCatData;
    std::vector<std::string> catRelationship;       // keys of the table's relations that name it
    std::array<float, 4> baseAtk{}, upAtk{};        // charm, strength, agility, wisdom; the second for each level of closeness
    float baseEng = 0, upEng = 0;                   // stamina
    std::vector<const CatSkillPack*> skillList;
    std::map<int, std::vector<RewardItem>> allStarUpRewardItemDic;  // by star

    // With what its skills add at its present star. Index 4 is stamina.
    float GetAtkVal(int index, int clonessLevel) const;
    float GetEngVal(int clonessLevel) const { return GetAtkVal(4, clonessLevel); }

    // Of one of its skills; null when it gives nothing there.
    const CatSkillPack* GetSkill(const std::string& skillID) const;
    const BaseCatSkillData* GetNowCatSkillData(int catStar, const std::string& skillID) const;   // new at exactly that star
    const BaseCatSkillData* GetPreCatSkillData(int catStar, const std::string& skillID) const;   // of the nearest star below
    const BaseCatSkillData* GetNextCatSkillData(int catStar, const std::string& skillID) const;
    const BaseCatSkillData* FindCatSkillDataWithCatStar(int catStar, const std::string& skillID) const;  // what counts at that star
    bool IsMaxLevelSkill(int catStar, const std::string& skillID) const;
    std::vector<std::string> TryGetSkillWithSkillType(const std::string& skillType) const;
    std::vector<std::string> GetNewSkillIDList(int before, int catStar) const;                   // learned since the star `before`
    std::vector<std::string> GetUpSkillIDList(int before, int catStar) const;                    // known then, and better now
    std::string GetAllNewSkillName(int before, int catStar) const;                               // “A”,“B”
    std::string GetAllUpSkillName(int before, int catStar) const;
    std::vector<const BaseCatSkillData*> GetCatSkillDataWithStar(int before, int catStar) const;  // of both
    std::string GetStarUpDes(int catStar) const;                                                 // what it says when it has reached that star
};

// What a cat gives at a level of closeness: a new animation, an item, words.
struct CatInfo_RwdItem {
    CatInfo_RwdItemType rwdItemType{};
    std::string itemID;                             // of the item, the animation, …
    int itemNum = 1;
};
struct CatInfo_DevelopInfo {
    int iconIndex = 0, nameIndex = 0;
    int catID = 0, catLoveLev = 0;                  // cat 0: all that have no record of their own
    std::vector<CatInfo_RwdItem> rwdItemList;
    bool IsNeedShow() const;                        // there is something to look at
};
struct CatInfo_AniPack {
    std::string aniName, describe, aniIndex;        // the figure's animation, its name for players, its picture's number
};
struct CatInfo_DesPack {
    std::string describe, content;
};
struct CatInfo_LanguageContent {
    std::string content;
    int rate = 0;
};
struct CatInfo_LanguagePack {
    std::vector<CatInfo_LanguageContent> languageContentList;
    std::string describe;
};
// One of the twelve characters, "A" to "P": how fast a cat makes friends, and with how many.
struct CatInfo_Character {
    std::string characterType;
    int negativeRate = 0;                           // in 100, that a relation turns worse
    std::vector<int> refrehRate;                    // in 100, the first tells how outgoing it is
    int loveLineCount = 0;
    std::vector<std::string> describe;
    static bool CheckTypeValid(const std::string& type) { return !type.empty() && type[0] >= 'A' && type[0] <= 'P'; }
};
// A tag that tells something about a cat.
struct CatCharacter {
    std::string refID, resID, name, describe;
    CatCharacterTagType catCharacterTagType{};
};

class CatsInfoLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CatsInfo;
    static constexpr std::array ConstellationCatId{60, 57, 52, 53, 62, 56, 55, 63, 59, 61, 58, 54};  // the twelve signs, in their order
    static constexpr int OphiuchusId = 416;                        // the thirteenth

    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    // --- who there is ---
    const CatInfo_BaseInfo* GetBaseInfo(int catID) const;          // null when the table lacks it: the player is told
    const OrderedMap<int, CatInfo_BaseInfo>& GetGetBaseInfoDic() const { return catBaseInfoDic; }
    bool CheckCatBaseInfo(int catID) const { return catBaseInfoDic.Contains(catID); }
    CommonLevel IsCatSR(int catID) const;                          // its rarity; 0 for an unknown one
    std::vector<int> GetAllCatList() const;                        // without those that only events bring (UR)
    std::vector<int> GetAllCatList_Enable() const { return GetAllCatList(); }
    int GetAllCatDataCount() const { return static_cast<int>(GetAllCatList().size()); }
    std::vector<int> GetAllCatList_BetterThan(int baseLimit) const;  // without UR
    std::vector<int> GetAllCatList_InLevel(CommonLevel level) const;
    static std::vector<int> GetAllCatList_Flyable() { return {16, 230}; }
    std::vector<int> GetRandomCat(int randomNum, const std::vector<int>& exID = {}) const;
    static int GetConstellationCatId(int idx) { return ConstellationCatId.at(idx - 1); }  // 1 to 12
    static int GetConstellationIdx(int catId);                     // from 0; 0 also when it is none
    static bool IsCatConstellation(int catId);
    static bool IsCatOphiuchus(int catId) { return catId == OphiuchusId; }
    static constexpr int RedBean = 437, BlackBean = 438;           // these two live in the cat house, and dress like people
    static bool IsCat(int catId) { return catId != RedBean && catId != BlackBean; }
    static std::string ToldOf(int catId, std::string text);        // "它" is no word for people
    static bool IsRedBean(int catId) { return catId == RedBean || catId == 461; }  // their face differs with the side they turn to us

    // --- values: 0 to 3 charm, strength, agility, wisdom, 4 stamina. Level -1: the player's present one with that cat ---
    float GetAtkVal(int catID, int index, int level = -1) const;
    float GetEngVal(int catID, int level = -1) const { return GetAtkVal(catID, 4, level); }
    int GetAtkEngVal(int catID, int index, int level = -1) const;
    int GetBalanceOfAutoReqValueForCat(const std::string& req, int cat) const;  // "A#E": the mean of those

    // --- by level of closeness ---
    const CatInfo_DevelopInfo* GetDevelopInfo(int catID, int clonessLevel) const;  // the cat's own, else that of all cats; null: nothing
    std::vector<CatInfo_LanguageContent> GetAllLanguage(int catID, int loveLevel) const;  // the most personal lines there are
    std::string GetRandomLanguage(int catID) const;                // empty: it has nothing to say
    std::vector<const CatInfo_AniPack*> GetAllAni(int catID, int loveLevel) const;
    std::string GetRandomAni(int catID, int loveLevel) const;      // empty: none

    // --- packs; null when there is none ---
    const CatInfo_AniPack* GetAniPack(const std::string& key) const;  // this and the next two with an error line
    const CatSkillPack* GetSkillPack(const std::string& skillID) const;
    const CatCharacter* GetCatCharacter(const std::string& refID) const;
    const CatInfo_DesPack* GetDesPack(const std::string& key) const { return desPackDic.Find(key); }
    const CatInfo_LanguagePack* GetLanguagePack(const std::string& key) const { return languagePackDic.Find(key); }
    const CatInfo_Character* GetCharacter(const std::string& key) const { return catCharacter.Find(key); }
    const CatInfo_Character* GetCatCharacter(int catId) const;
    const OrderedMap<std::string, CatInfo_AniPack>& GetAniPacks() const { return aniPackDic; }

    // --- what is said after a star-up ---
    std::string GetStarUpItemRwdDes(int catID, const RewardItem& rewardItem) const;
    std::string GetCatStarUpTip_1(int catID, int before) const;  // it had so many stars
    std::string GetCatStarUpTip_3(int catID) const;

    // --- relations ---
    const CatInfo_RelationType* GetRelationType(const std::string& key) const;
    const CatInfo_Relationship* GetRelationship(const std::string& key) const { return relationship.Find(key); }
    std::string GetStaticRelationOfCats(int cat1, int cat2) const;  // the key of the table's; empty: they have none

private:
    void ReadCat(int catID, const Json& row, const Json& text, float growth);
    void ReadRelationships(const Json& data);
    OrderedMap<int, CatInfo_BaseInfo> catBaseInfoDic;
    OrderedMap<std::string, CatInfo_DevelopInfo> catDevInfoDic;    // "12_3": cat 12 at level 3; "0_3": any cat
    OrderedMap<std::string, CatInfo_AniPack> aniPackDic;
    OrderedMap<std::string, CatInfo_DesPack> desPackDic;
    OrderedMap<std::string, CatInfo_LanguagePack> languagePackDic; // "0_3", "B_3", "12_3": all cats, a character, a cat
    OrderedMap<std::string, CatSkillPack> catSkillPackDic;
    OrderedMap<std::string, CatInfo_Character> catCharacter;
    OrderedMap<std::string, CatCharacter> catCharacterPack;
    OrderedMap<std::string, CatInfo_RelationType> relationTypes;
    OrderedMap<std::string, CatInfo_Relationship> relationship;
};
