// A tutorial of the story: its template's children are steps, one after the other. Each covers the game until the player has done what it wants,
// or shows that it can't be done: then the next one follows.
//
//     <TutorialPageManager anchor="fill">
//       <HighLightUITool anchor="fill" hightLightObjPaths="HotelMenu/BtnList/GoCollectBtn"/>
//       <WaitForNextStepTool anchor="fill" waitTime="1"/>
//     </TutorialPageManager>
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/tutorial/BaseTutorialUI.h"
#include "game/tutorial/StoryLessonPage.h"

class TutorialPageManager;

class TutorialStepUI : public BaseTutorialUI {
public:
    void DoShow(TutorialPageManager& page);

protected:
    virtual void _DoShow() = 0;
    TutorialPageManager& Page() const { return *page_; }
    void GoNextStep();

private:
    Ref<TutorialPageManager> page_;
};

class TutorialPageManager : public Component {
public:
    void InitData(StoryLessonPage& page);
    void GoNextStep();
    void Speak(const GameObject& target);          // the next line of the story's step, beside it
    void PassLine() { ++CurSpeakIndex; }           // its target wasn't there
    bool isLost = false;                           // the last target wasn't there: those after it hardly are

private:
    void UpdateStep();
    Ref<StoryLessonPage> page_;
    std::vector<Ref<TutorialStepUI>> steps_;
    int currentStepIndex = 0, CurSpeakIndex = 0;
};

// Everything is dark but one target, or several: a hand taps on each, and the player taps on one of them.
class HighLightUITool : public TutorialStepUI {
public:
    std::vector<std::string> hightLightObjPaths, hightLightObjEventKeys;  // by path in the scene, or by CommonTutorialReciver
    bool isShowHand = true;
    Vec2 offsetPosition;                           // of the hand, from the target's middle
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    std::size_t TargetCount() const { return hightLightObjPaths.size() + hightLightObjEventKeys.size(); }

private:
    struct Aim {
        std::unique_ptr<TutorialTarget> target;
        Ref<GameObject> object, hand;
    };
    void _DoShow() override;
    GameObject* Find(std::size_t index) const;
    void Point();
    static Rect WithLabel(const GameObject& object);
    std::vector<Aim> aims_;
    Ref<GameObject> wait_;
    double lacks_ = 0;                             // so long there has been nothing to tap
    bool isTaken_ = false;
};

// Nothing can be touched for a while.
class WaitForNextStepTool : public TutorialStepUI {
public:
    float waitTime = 1;
    bool isShowImg = false;                        // and it is dark
    void Fields(FieldVisitor& field) override;

private:
    void _DoShow() override;
};

class StoryNewTutorialPage : public StoryLessonPage {
public:
    StoryNewTutorialPage() : StoryLessonPage("Story/NewTutorial/") {}

protected:
    bool Begin(GameObject& lesson) override;
};
