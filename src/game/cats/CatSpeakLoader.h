// What the hotel's cats say: by themselves, by the hotel's level and the cat; and when something happens to them.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"

struct BaseCatSpeakWord {                      // "今天的小鱼干真香#2"
    std::string word;
    float weight = 1;                          // among the others
    explicit BaseCatSpeakWord(const std::string& text);
};

// What is told of the hotel in town. Its cats like to hear it, and pass it on.
class CatWordsLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Words;
    void LoadGameObjectData(const Json& data) override;
    const std::vector<std::string>& GetAllWords() const { return allWords; }

private:
    std::vector<std::string> allWords;
};

// What has happened. Cats swear and get angry when they are tapped again and again.
enum class CatWordTriggerType { PickedUp = 0, Swear = 2, Angry = 3, Run = 4, HitWhileRunning = 5, Calm = 6, Loved = 7, PutDown = 8, PutDownRun = 9, PutDownHurt = 10 };

class CatSpeakLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CatSpeak;
    using Words = std::vector<BaseCatSpeakWord>;
    void LoadGameObjectData(const Json& data) override;
    std::string GetNormalWord(int catId) const;  // empty: it has nothing to say
    std::string GetTriggerWord(CatWordTriggerType type, int catId) const;

private:
    struct HotelLevelNormalCatSpeakData {
        enum Kind { Common, Male, Female, Special };
        Words kinds[3];
        float weights[3] = {};
        std::map<int, Words> specialWordDic;   // by cat: it says nothing else
    };
    std::map<int, HotelLevelNormalCatSpeakData> allHotelDic;  // from that hotel level on
    struct TriggerWords {
        Words common;
        std::map<int, Words> own;              // by cat: people don't meow
    };
    std::map<int, TriggerWords> allTriggerWordDic;
};
