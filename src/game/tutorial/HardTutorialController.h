// One exact action on the real game, again and again until it is done: everything is dark but a circle. The player taps on one control after the
// other, or drags a card along a way and drops it where the card fight wants it.
//
// A control is named by its path in the scene; screens may also tell the story where to point (NewStoryManager::AddTargetPos).
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/tutorial/BaseTutorialUI.h"
#include "game/tutorial/StoryLessonPage.h"

class StoryTutorialPage : public StoryLessonPage {
public:
    StoryTutorialPage() : StoryLessonPage("Story/HardT/") {}

protected:
    bool Begin(GameObject& lesson) override;
};

class HardTutorialController : public BaseTutorialUI {
public:
    bool DynamicTarget = false;                    // as the screens have told
    bool DragMode = false, isComboDrag = false;    // a card, to a skill or onto its like
    std::vector<std::string> targetName;           // a control for each stage; the card
    std::vector<Vec2> targetPos;                   // the card's way, from where it lies
    std::vector<std::string> watched;              // what else must be seen
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    void Init(StoryLessonPage& page);

private:
    struct Stage {
        std::string name;                          // empty: whatever stands at that place
        Vec2 place;
    };
    void GoTo(int stage);
    void PointAt(const Rect& place);
    void BeginDrag();
    void ShowWay();                                // what the player's finger is to do
    void Follow();                                 // and does

    Ref<StoryLessonPage> page_;
    std::vector<Stage> stages_;
    std::unique_ptr<TutorialTarget> target_;
    int r = 0;                                     // the stage, or how far the card has come
    int misses_ = 0;
    Vec2 dragOriginPos, pressed_;
    double lacks_ = 0;                             // so long there has been nothing to tap
};
