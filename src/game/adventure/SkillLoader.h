// What cats can do on an adventure: skills that work by themselves, and skills that are fed with cards in a battle.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/GameDataManager.h"
#include "lib/OrderedMap.h"

enum class SkillType {                   // what it changes
    AddAtk, AddEng, AddAdvMoneyReward, AddAdvCollectReward, AddAdvRcpReward, AddAdvTaskReward, AdvEventSucRate, BetterTreasure, ADD, Useless, CostReduce, Fat,
    AddCloseness, AddGrowValue, AddDailyEarning, Card
};
enum class SkillActiveType {             // when it works
    None, EngLow, OnDefeatEnemies, FacingEnemies, FacingMovingEnemies, ClickTrap, OnDead, AfterFeed, DiscoBall, AddingCloseness, AddingDailyEarning, TaskComplete,
    AdvComplete, LoadingPools, LoadingTOrE, EventResult, CardSkill
};
enum class SkillLimit { Indoor, OnlyAdventure, Other };  // where

struct SkillBase {
    int _SkillBaseID = 0, _SkillResID = 0, _FurtherSkillDataID = 0;  // the next one of its chain
    SkillType _SkillType{};
    SkillLimit _SkillLimit = SkillLimit::OnlyAdventure;
    SkillActiveType _SkillActiveType{};
    std::string _SkillName, _UselessDetail, _Describe;               // what it asks for, what it does
    std::vector<int> ActiveVal;                                      // by level; a single one counts for all
    std::vector<float> Num;
    virtual ~SkillBase() = default;
};
struct CardSkillBase final : SkillBase {
    int MaxCallTimePerRound = 1;                                     // 0: as often as one likes
    int _SkillActiveReq = 0, _SkillPerform = 0;
};

// A battle card is "type_subtype"; in a requirement 0 stands for any.
enum class CardSkillActiveType { ConsumeCard = 1, CumulateCard = 2, ConsumeOwnCard = 3, GiveCardToEnemy = 4 };
struct SkillActiveRef {                  // what a card skill wants to be fed
    CardSkillActiveType type = CardSkillActiveType::ConsumeCard;
    std::vector<std::string> req;        // CumulateCard: the one card that it counts
    int count = 0;
};
enum class CardSkillPerformType { GetCard = 1, EnemyLoseCard = 2, Attack = 3, EnemyRefreshCard = 4, AddMoreCard = 5, RobCard = 6, ClearBothCard = 7 };
struct SkillPerformRef {                 // what it does then
    CardSkillPerformType type = CardSkillPerformType::GetCard;
    std::vector<std::string> req;        // cards that come, or go
    bool onlyCat = false;                // only the cats get them
    int value = 0;                       // of the attack; how many more cards
};

// How far one cat's skill is in a battle.
enum class SkillActiveInstanceState { DoSkill = 0, NotReadyForSkill = 1, NotValidCard = 2 };
class SkillActiveInstance {
public:
    static std::unique_ptr<SkillActiveInstance> Create(const SkillActiveRef& ref);  // null for kinds that no battle knows
    static bool CheckCardValid(std::string_view requirement, std::string_view card);

    explicit SkillActiveInstance(const SkillActiveRef& ref) : _SkillActiveRef(ref) {}
    virtual ~SkillActiveInstance() = default;
    virtual SkillActiveInstanceState RefreshRequirement(const std::string& card) = 0;  // it is fed
    virtual bool IsCardValidForSkill(const std::string& card) const = 0;
    virtual std::vector<std::string> GetProgress() const = 0;  // the requirements that are met, or how many cards are missing
    virtual void ResetNewRoundProgress() = 0;

protected:
    const SkillActiveRef& _SkillActiveRef;                    // the table's
};

struct ASkillDescribe {
    std::string uselessDetail, describe;
};
class SkillDescribeLoader : public CommonLoader {              // the words for the skills that work by themselves
public:
    static constexpr LoaderType kind = LoaderType::SkillDescribe;
    void LoadGameObjectData(const Json& data) override;
    const ASkillDescribe* GetSkillDescribeData(int id) const;  // null, and a warning, when there is none

private:
    OrderedMap<int, ASkillDescribe> describes;
};

struct CatSkillRow {                     // what a cat brings along; 0: nothing
    int firstSkill = 0, cardSkill = 0;
};
class SkillLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Skill;
    static constexpr int CardSkillStart = 1000;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    const SkillBase* GetSkillBase(int id) const;               // null when there is none
    const CardSkillBase* GetCardSkill(int id) const { return dynamic_cast<const CardSkillBase*>(GetSkillBase(id)); }
    const SkillActiveRef& GetSkillActiveRef(int id) const { return requirements.At(id); }
    const SkillPerformRef& GetSkillPerformRef(int id) const { return effects.At(id); }
    const OrderedMap<int, CatSkillRow>& GetCatSkills() const { return catSkills; }

private:
    void ReadCardSkills(const Json& data);
    OrderedMap<int, std::shared_ptr<const SkillBase>> AllSkillBaseConfigData;
    OrderedMap<int, SkillActiveRef> requirements;
    OrderedMap<int, SkillPerformRef> effects;
    OrderedMap<int, CatSkillRow> catSkills;
};
