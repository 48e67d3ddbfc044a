// The book of the story: on the left its sections, on the right the acts of the chosen one. A tap on one that was done plays it again.
#pragma once
#include "engine/Tween.h"
#include "game/story/StoryLinesLoader.h"
#include "ui/menus/UIBase.h"

class StoryCollectionMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;

private:
    const SectionRef_StoryLines& Section() const;
    void ShowSection(GameObject& card, int index);
    void ShowPart(GameObject& card, const PartRef_StoryLines& part);
    void SetPlace();
    void OnClickPart(GameObject& card, const PartRef_StoryLines& part);
    int selected_ = 0;
    Sequence opening_;
};
