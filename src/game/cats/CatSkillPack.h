// A cat's skill: what it gives at each star, and its words.
#pragma once
#include <array>
#include <memory>
#include <string>

#include "engine/Sprite.h"

class Json;

enum class ShowSkillDesTypeEnum { Img = 0, Text = 1 };

// What a skill gives at one star. Each kind of skill derives its own.
struct BaseCatSkillData {
    std::string skillID;
    explicit BaseCatSkillData(std::string id) : skillID(std::move(id)) {}
    virtual ~BaseCatSkillData() = default;
    virtual std::string GetSkillDataStr() const { return ""; }                          // the value, in red
    virtual std::string GetSkillPreDataStr(const BaseCatSkillData&) const { return ""; }  // what it is above an earlier star's
    virtual std::string GetNoneSkillDataStr() const { return ""; }                      // not learned yet
    virtual SpritePtr GetShowSkillDesTypeImg() const { return nullptr; }                // the value that it raises: its picture and name
    virtual std::string GetShowSkillDesTypeImgDes() const { return ""; }
    virtual std::string GetShowSkillDesTypeTextDes() const { return ""; }
    virtual ShowSkillDesTypeEnum GetShowSkillDesTypeEnum() const { return ShowSkillDesTypeEnum::Text; }
};

// Raises one of the cat's values, by points or in percent.
struct CatSkillType_1_1 final : BaseCatSkillData {
    int propertyType = 0;                // 0 to 3: the four values; 4: stamina
    int upType = 0;                      // 0: points, 1: percent
    float val = 0;
    CatSkillType_1_1(std::string id, const Json& row);
    float Raise(float value) const;
    std::string GetSkillDataStr() const override;
    std::string GetSkillPreDataStr(const BaseCatSkillData& preData) const override;
    std::string GetNoneSkillDataStr() const override { return upType ? "0%" : "0"; }
    SpritePtr GetShowSkillDesTypeImg() const override;
    std::string GetShowSkillDesTypeImgDes() const override;
    ShowSkillDesTypeEnum GetShowSkillDesTypeEnum() const override { return ShowSkillDesTypeEnum::Img; }
};

class CatSkillPack {
public:
    static constexpr int MaxStar = 5;
    CatSkillPack() = default;
    explicit CatSkillPack(const Json& row);
    std::string skillID, skillIconIndex, skillName, skillDes, skillType;  // "@" in the description stands for the value

    // Null: the star changes nothing.
    const BaseCatSkillData* At(int catStar) const;
    const BaseCatSkillData* Below(int catStar) const;                     // of the nearest star that has one
    const BaseCatSkillData* Above(int catStar) const;
    const BaseCatSkillData* UpTo(int catStar) const { return Below(catStar + 1); }  // what counts at this star
    const BaseCatSkillData* First() const { return Above(0); }

    std::string GetSkillDes(int catStar) const;                           // what this star adds
    std::string GetPreSkillDes(int catStar) const;                        // what counts at this star
    std::string GetNoneSkillDes() const;
    std::string GetSkillDataStr(int catStar) const { return UpTo(catStar) ? UpTo(catStar)->GetSkillDataStr() : ""; }

private:
    std::string Describe(const std::string& value) const;
    std::array<std::shared_ptr<const BaseCatSkillData>, MaxStar> catSkillDataList;
};
