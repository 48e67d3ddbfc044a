// How cats stand to each other: the kinds of relation, and relations between two cats, from the table or made at run time.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/Geometry.h"

class Json;

enum class CatRelation_Type { Love = 1, Friend = 2, Family = 3, Social = 4 };
enum class CatRelation_DescribeType { oneDir = 0, twoDir = 1 };  // each cat has words of its own, or both share them

struct CatInfo_RelationType {
    std::string refId;                         // the kind and its strength: "2_0", "1_-3"
    CatRelation_Type catRelationType{};
    int relationValue = 0;
    std::vector<CatRelation_Type> validLine;   // what it can turn into
    std::array<std::vector<std::string>, 2> describe;  // by CatRelation_DescribeType
    int barRes = 0;                            // of the bar's picture
    Color color{0, 0, 0, 0};

    CatInfo_RelationType() = default;
    explicit CatInfo_RelationType(const Json& row);
    bool IsStaticRelation() const { return catRelationType == CatRelation_Type::Family || catRelationType == CatRelation_Type::Social; }
    std::string GetDescribe(CatRelation_DescribeType type, int idx) const;
    int GetRandomDescribeIdx(CatRelation_DescribeType type) const;  // -1: it has no words of that kind
};

struct CatInfo_Relationship {
    std::string relationTypeKey;
    CatRelation_DescribeType catdescribeType{};
    int cat1 = 0, cat1DescribeIdx = 0;
    int cat2 = 0, cat2DescribeIdx = 0;

    CatInfo_Relationship() = default;
    explicit CatInfo_Relationship(const Json& row);
    CatInfo_Relationship(int cat1, int cat2) : CatInfo_Relationship("2_0", cat1, cat2) {}
    CatInfo_Relationship(const std::string& relationTypeKey, int cat1, int cat2);
    Json ToJson() const;                       // as the table has it
    void ResetRelationship(const std::string& typeKey);  // of that kind from now on, with words drawn anew
    std::vector<int> GetRelatedCat() const { return {cat1, cat2}; }
    bool ContainCat(int catId) const { return catId == cat1 || catId == cat2; }
    int GetDescribeIdxOfCat(int catId) const { return catId == cat1 ? cat1DescribeIdx : catId == cat2 ? cat2DescribeIdx : -1; }
    std::string GetDescribe(int catId) const;  // from that cat's side
    Color GetColor() const;
    int GetBarRes() const;
};
