// What stands in the cats' diaries: something that happened, and how the cat felt about it.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"

enum class DiaryEventType { WithCat = 1, Hotel = 2, Me = 3, Interact = 4 };
enum class DiaryAttitudeType { Positive = 1, Negative = 2 };

// A line of the table by its place there, and how it is kept: "3#5#", "1#0#雪球".
struct DiaryEventRef {
    DiaryEventType diaryEventType{};
    int index = 0;
    std::string param;                             // who was with it
    std::string Text() const;
    static DiaryEventRef Read(const std::string& text);
};
struct DiaryAttitudeRef {                          // "1#2"
    DiaryAttitudeType diaryAttitudeType{};
    int index = 0;
    std::string Text() const;
    static DiaryAttitudeRef Read(const std::string& text);
};

class DiaryLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::DiaryPool;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    DiaryEventRef GetRandomEvent(const std::string& roomMate) const;  // nobody: it was alone
    DiaryAttitudeRef GetRandomAttitude(int negativeRate) const;       // the higher, the better its mood
    // The whole entry. Empty: the table no longer has one of its lines.
    std::string GetADescirbe(const DiaryEventRef& event, const DiaryAttitudeRef& attitude) const;

private:
    std::map<DiaryEventType, std::vector<std::string>> eventDes;      // "#" stands for the other cat's name
    std::map<DiaryAttitudeType, std::vector<std::string>> attitudeDes;
};
