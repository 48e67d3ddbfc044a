// The book of the story: its sections, each with the acts that it tells.
#pragma once
#include <string>
#include <vector>

#include "data/GameDataManager.h"

struct PartRef_StoryLines {
    std::string title;                   // 第一章第二篇第三节, where the table gives none
    std::string storyId, oldStoryId;     // whoever has done the former one may read it, too
};
struct SectionRef_StoryLines {
    std::string refId;                   // "1_2": the second section of chapter 1
    std::string title, resId;            // resId: a picture of the story
    std::vector<PartRef_StoryLines> part;
};

class StoryLinesLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::StoryLines;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const std::vector<SectionRef_StoryLines>& Sections() const { return sections_; }
    float GetStoryCollectPercent() const;  // of the acts that the player has done
    static bool IsOpen(const PartRef_StoryLines& part);

private:
    std::vector<SectionRef_StoryLines> sections_;
};
