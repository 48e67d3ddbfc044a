// Names a level of the collect game: the sequence it belongs to, the page (chapter) and its number there.
//
// Tables, messages, preferences and triggers write it "2_3_7"; "3_7" is short for a main level.
#pragma once
#include <compare>
#include <functional>
#include <string>

enum class CollectType : int { Main = 1, Challenge_Normal = 2, Challenge_Hard = 3, Activity = 11 };

struct CollectGameLevel {
    CollectType collectType{};  // 0: no level has been chosen
    int collectPage = 0, collectLevel = 0;

    CollectGameLevel() = default;
    CollectGameLevel(CollectType type, int page, int level) : collectType(type), collectPage(page), collectLevel(level) {}
    explicit CollectGameLevel(const std::string& text);           // throws for parts that are no numbers; no level for another form
    static bool TrySetCollectGame(const std::string& text);       // the form of three parts

    explicit operator bool() const { return collectType != CollectType{}; }
    std::string ToString() const;
    std::string GetDescribe() const;                              // 主线2-5
    std::string GetHelpDescribe() const;                          // the same, but 周三挑战关卡

    friend bool operator==(const CollectGameLevel&, const CollectGameLevel&) = default;
    // Only levels of one sequence have an order.
    friend std::partial_ordering operator<=>(const CollectGameLevel& a, const CollectGameLevel& b) {
        if (a.collectType != b.collectType) return std::partial_ordering::unordered;
        if (a.collectPage != b.collectPage) return a.collectPage <=> b.collectPage;
        return a.collectLevel <=> b.collectLevel;
    }
};
