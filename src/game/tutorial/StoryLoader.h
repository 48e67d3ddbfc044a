// The small acts of the tutorial, in which the cats give advice. The table says at which moment each may begin, `content/tutorials` what happens
// in it: see StoryData.h.
#pragma once
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/story/StoryData.h"

enum class StoryBeginMark { None = 0, BeforeAdv = 1, AdvStart = 2, AdvEnd = 3, BackToLivingRoom = 4, Special = 5 };

struct Story {
    std::string StoryId;                         // "2_7": the seventh of chapter 2
    int firtLevel = 0, secondLevel = 0;
    std::string Levelpart;                       // the level after which it has its place
    StoryBeginMark BeginMark = StoryBeginMark::BackToLivingRoom;
};

class StoryLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::StorySetting;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    const OrderedMap<std::string, Story>& GetAllStory() const { return allCatsStory; }
    const Story* GetStory(const std::string& id) const { return allCatsStory.Find(id); }        // null: there is none
    const NewStory* GetContent(const std::string& id) const { return contents_.Find(id); }
    std::vector<Story> GetCurrentLevelStoryInfo(const std::string& levelPart) const;
    Story getLastStory(int chapter) const;                                                      // without id when the chapter has none
    std::vector<std::string> getAllLastStoryRefId() const;                                      // of each chapter from the first

private:
    OrderedMap<std::string, Story> allCatsStory;
    Acts contents_;
};
