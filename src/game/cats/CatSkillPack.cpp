/*
 * Builds a skill from a table row, with an optional data object for each of its stars, and puts
 * the values into the skill's description. Stars that change nothing stay null, and the lookups by
 * star step over these gaps to the nearest one with data. Only skill type "1_1" gets data here;
 * for other types the stars stay null and the descriptions with values come out empty.
 */
#include "game/cats/CatSkillPack.h"

#include <cstdio>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "data/ResManager.h"

namespace {
std::string Print(float value, bool isPercent) {
    char number[32];
    // "%.7g" drops trailing zeros: 5.0 prints as 5, 2.5 as 2.5.
    std::snprintf(number, sizeof number, "%.7g", static_cast<double>(value));
    return std::string(" <color=#ff0000>") + number + (isPercent ? "%" : "") + "</color> ";
}
}  // namespace

CatSkillType_1_1::CatSkillType_1_1(std::string id, const Json& row)
    : BaseCatSkillData(std::move(id)),
      propertyType(CommonUtils::readStringFormatInt(row, "propertyType")),
      upType(CommonUtils::readStringFormatInt(row, "upType")),
      val(CommonUtils::readStringFormatFloat(row, "val")) {}

// With val 10, a value of 200 becomes 210 by points and 220 by percent. Another upType leaves it
// as it is.
float CatSkillType_1_1::Raise(float value) const { return upType == 0 ? value + val : upType == 1 ? value + value * val / 100 : value; }
std::string CatSkillType_1_1::GetSkillDataStr() const { return Print(val, upType != 0); }
std::string CatSkillType_1_1::GetSkillPreDataStr(const BaseCatSkillData& preData) const {
    // Only data of the same kind can be subtracted: 8 now and 5 before give 3. Otherwise the text
    // is empty.
    const auto* before = dynamic_cast<const CatSkillType_1_1*>(&preData);
    return before ? Print(val - before->val, upType != 0) : "";
}
SpritePtr CatSkillType_1_1::GetShowSkillDesTypeImg() const {
    // Properties 0 to 3 use icon_2 to icon_5, and 4 uses icon_1.
    return ResManager::GetSprite(ResType::PickCat_UI, "icon_" + std::to_string(propertyType == 4 ? 1 : propertyType + 2));
}
std::string CatSkillType_1_1::GetShowSkillDesTypeImgDes() const {
    static constexpr const char* names[] = {"魅力", "力量", "敏捷", "智慧", "体力"};
    return propertyType >= 0 && propertyType < 5 ? names[propertyType] : "";
}

CatSkillPack::CatSkillPack(const Json& row)
    : skillID(MyJsonUtils::readString(row, "refId")),
      skillIconIndex(MyJsonUtils::readString(row, "skillIcon")),
      skillName(MyJsonUtils::readString(row, "name")),
      skillDes(MyJsonUtils::readString(row, "describe")),
      skillType(MyJsonUtils::readString(row, "skillType")) {
    if (skillIconIndex.empty()) skillIconIndex = "1";
    // Stars count from 1 and the array from 0, so "star_1" fills slot 0. A star missing from the
    // row leaves its slot null.
    for (std::size_t i = 0; i < catSkillDataList.size(); ++i)
        if (const Json& star = row["star_" + std::to_string(i + 1)]; star.isObject() && skillType == "1_1")
            catSkillDataList[i] = std::make_shared<CatSkillType_1_1>(skillID, star);
}

const BaseCatSkillData* CatSkillPack::At(int catStar) const {
    // The range check lets Below and Above start from stars outside 1 to 5.
    return catStar < 1 || catStar > MaxStar ? nullptr : catSkillDataList[catStar - 1].get();
}
const BaseCatSkillData* CatSkillPack::Below(int catStar) const {
    // Counts down before it looks, so the star itself is left out; UpTo passes catStar + 1 to
    // include it. With data at stars 1 and 4, Below(4) and UpTo(3) both give star 1.
    while (--catStar > 0)
        if (const auto* data = At(catStar)) return data;
    return nullptr;
}
const BaseCatSkillData* CatSkillPack::Above(int catStar) const {
    // Counts up first, so Above(0) begins at star 1, which First relies on.
    while (++catStar <= MaxStar)
        if (const auto* data = At(catStar)) return data;
    return nullptr;
}

std::string CatSkillPack::Describe(const std::string& value) const {
    // Works on a copy, so that skillDes keeps its "@" for the next value.
    std::string text = skillDes;
    MyStringUtil::ReplaceAll(text, "@", value);
    return text;
}
// A star after a gap adds what it has above the last one that counted.
std::string CatSkillPack::GetSkillDes(int catStar) const {
    // With 5 at star 1 and 8 at star 3, star 1 shows 5, star 2 nothing and star 3 the difference,
    // 3.
    const auto *now = At(catStar), *before = Below(catStar);
    return now ? Describe(before ? now->GetSkillPreDataStr(*before) : now->GetSkillDataStr()) : "";
}
std::string CatSkillPack::GetPreSkillDes(int catStar) const {
    // For the same skill, star 2 shows 5 here and star 3 the full 8.
    const auto* data = UpTo(catStar);
    return data ? Describe(data->GetSkillDataStr()) : "";
}
std::string CatSkillPack::GetNoneSkillDes() const { return First() ? Describe(First()->GetNoneSkillDataStr()) : ""; }
