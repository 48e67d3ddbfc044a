/*
 * Reads kinds of relation and relations between two cats, and turns a relation into words, a
 * colour and a bar picture. A relationship keeps only the key of its kind and indices into that
 * kind's texts, and looks the kind up in CatsInfoLoader's table when asked. The indices mean
 * something only together with the key and catdescribeType, so ResetRelationship replaces them all
 * at once.
 */
#include "game/cats/CatRelations.h"

#include <charconv>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/cats/CatsInfoLoader.h"
#include "lib/Log.h"

namespace {
// The result can be null for an unknown key, and the callers here test it before use.
const CatInfo_RelationType* Type(const std::string& key) { return Table<CatsInfoLoader>().GetRelationType(key); }

// {"1": {"1": ["…"]}, …}
std::vector<std::string> Texts(const Json& groups) {
    // Joins the "1" lists of the groups in the order they come. A text's place in the joined list
    // is the index that relationships store, so reordering the table changes what stored relations
    // say.
    std::vector<std::string> all;
    for (const auto& [key, group] : groups.members())
        for (const std::string& text : MyJsonUtils::ReadStringList(group, "1")) all.push_back(text);
    return all;
}
Color ReadColor(const std::string& text) {
    unsigned rgb = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), rgb, 16);
    // Exactly six hex digits must be used up: "ff8000" is a colour, while "ff80" and "#ff800" give
    // a fully transparent one.
    return text.size() == 6 && error == std::errc() && end == text.data() + text.size() ? Color::Hex(rgb) : Color{0, 0, 0, 0};
}
std::string What(const CatInfo_RelationType& relation, CatRelation_DescribeType type) {
    const auto& texts = relation.describe[static_cast<std::size_t>(type)];
    return relation.refId + "社交类型的" + (type == CatRelation_DescribeType::oneDir ? "oneDir" : "twoDir") + "类型描述长度为 " + std::to_string(texts.size()) + " ! ";
}
}  // namespace

CatInfo_RelationType::CatInfo_RelationType(const Json& row)
    : refId(MyJsonUtils::readString(row, "refId")), barRes(CommonUtils::readStringFormatInt(row, "barRes")) {
    // "1_-3" becomes Love with the value -3. A refId without the underscore makes at(1) throw.
    const std::vector<std::string> parts = MyStringUtil::Split(refId, '_');
    catRelationType = static_cast<CatRelation_Type>(MyJsonUtils::ParseInt(parts.at(0)));
    relationValue = MyJsonUtils::ParseInt(parts.at(1));
    color = ReadColor(MyJsonUtils::readString(row, "textColor"));
    if (const std::string lines = MyJsonUtils::readString(row, "validLine"); !lines.empty())
        for (const int kind : MyStringUtil::SplitString2Int(lines, '#')) validLine.push_back(static_cast<CatRelation_Type>(kind));
    // The order must follow CatRelation_DescribeType, whose values index this array.
    describe = {Texts(row["oneDir"]), Texts(row["twoDir"])};
}
std::string CatInfo_RelationType::GetDescribe(CatRelation_DescribeType type, int idx) const {
    const auto& texts = describe[static_cast<std::size_t>(type)];
    // The -1 that stands for no words fails this test too, so it is logged and gives empty text.
    if (idx >= 0 && idx < static_cast<int>(texts.size())) return texts[idx];
    Log::Error(What(*this, type) + "所需下标 " + std::to_string(idx) + " 不存在！！");
    return "";
}
int CatInfo_RelationType::GetRandomDescribeIdx(CatRelation_DescribeType type) const {
    const int count = static_cast<int>(describe[static_cast<std::size_t>(type)].size());
    if (count > 0) return Random::Range(0, count);
    Log::Error(What(*this, type));
    return -1;
}

// "12#1#0": the cat, 1 for words of its own, and which of them.
CatInfo_Relationship::CatInfo_Relationship(const Json& row) : relationTypeKey(MyJsonUtils::readString(row, "relationId")) {
    const std::vector<int> first = MyStringUtil::SplitString2Int(MyJsonUtils::readString(row, "cats1"), '#');
    const std::vector<int> second = MyStringUtil::SplitString2Int(MyJsonUtils::readString(row, "cats2"), '#');
    // The first cat's flag decides for both, and the one in cats2 isn't read. Values other than 1
    // mean shared words.
    catdescribeType = first.at(1) == 1 ? CatRelation_DescribeType::oneDir : CatRelation_DescribeType::twoDir;
    cat1 = first.at(0), cat1DescribeIdx = first.at(2);
    cat2 = second.at(0), cat2DescribeIdx = second.at(2);
}
CatInfo_Relationship::CatInfo_Relationship(const std::string& relationTypeKey, int cat1, int cat2) : cat1(cat1), cat2(cat2) {
    // The cats are already set, and the reset leaves them alone; it fills in the key, the kind of
    // words and both indices.
    ResetRelationship(relationTypeKey);
}

Json CatInfo_Relationship::ToJson() const {
    // One flag goes into both strings, in the form the Json constructor reads: cat 12 with words
    // of its own and index 0 becomes "12#1#0".
    const std::string own = catdescribeType == CatRelation_DescribeType::oneDir ? "#1#" : "#0#";
    return Json::object({{"relationId", relationTypeKey}, {"cats1", std::to_string(cat1) + own + std::to_string(cat1DescribeIdx)}, {"cats2", std::to_string(cat2) + own + std::to_string(cat2DescribeIdx)}});
}

void CatInfo_Relationship::ResetRelationship(const std::string& typeKey) {
    relationTypeKey = typeKey;
    const CatInfo_RelationType* type = Type(typeKey);
    // This has to be drawn before the indices, since it chooses the list they point into.
    catdescribeType = Random::Range(0, 2) == 0 ? CatRelation_DescribeType::twoDir : CatRelation_DescribeType::oneDir;
    cat1DescribeIdx = type ? type->GetRandomDescribeIdx(catdescribeType) : -1;
    // With shared words the second cat takes the first one's index, so both show the same text.
    // Only with oneDir is there a second draw. An unknown kind leaves both at -1.
    cat2DescribeIdx = type && catdescribeType == CatRelation_DescribeType::oneDir ? type->GetRandomDescribeIdx(catdescribeType) : cat1DescribeIdx;
}
std::string CatInfo_Relationship::GetDescribe(int catId) const {
    // A cat outside the pair ends here with empty text, so its index of -1 never reaches the
    // kind's error log.
    const CatInfo_RelationType* type = ContainCat(catId) ? Type(relationTypeKey) : nullptr;
    return type ? type->GetDescribe(catdescribeType, GetDescribeIdxOfCat(catId)) : "";
}
Color CatInfo_Relationship::GetColor() const {
    const CatInfo_RelationType* type = Type(relationTypeKey);
    return type ? type->color : Color{0, 0, 0, 0};
}
int CatInfo_Relationship::GetBarRes() const {
    const CatInfo_RelationType* type = Type(relationTypeKey);
    return type ? type->barRes : 0;
}
