// The screen on which acts of the story play, over whatever is there: it dims the scene, moves its black bars, and shows a page for each step.
//
// A page is a template of that kind's name, `content/ui/Story/<kind>.xml`, with a component derived from BaseStoryPage. It is made when the first
// step of its kind comes, and used again.
#pragma once
#include <map>
#include <string>

#include "engine/Tween.h"
#include "game/story/StoryData.h"
#include "ui/menus/UIBase.h"

class NewStoryManager;
class NewStoryMenu;

class BaseStoryPage : public Component {
public:
    void Open(NewStoryMenu& menu);                 // once
    void ShowPage(const ProgressData& step);
    void EndPage();                                // another kind of step follows, or the act ends
    const Life& Showing() const { return showing_; }  // of this page, from its first step to its end

protected:
    virtual void InitPage() {}
    virtual void Show(const ProgressData& step) = 0;
    virtual void End() {}
    NewStoryMenu& Menu() const { return *menu_; }
    static NewStoryManager& Stories();
    void Complete();                               // the step has been shown: the player may go on

private:
    Ref<NewStoryMenu> menu_;
    Life showing_;
};

// A part of a screen that makes way for those who talk, and comes back when the story points at something or ends.
class HiddenByStory : public Component {
public:
    void OnFrame() override;
    float Faded(float above) const override { return above * shown_; }

private:
    float shown_ = 1;
};

class NewStoryMenu : public UIBase {
public:
    bool HidesButtons() const;                     // the player looks and listens
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the manager knows which act
    void DoOnExiting() override;

    // For the manager.
    virtual void InitAct();
    virtual void UpdatePageInfo();
    void ClearAllPage();
    virtual void EndStory();

    // For the pages.
    void OnComplete();                             // of the step that is shown
    bool IsInView(ProgressType kind) const { return inView_ == static_cast<int>(kind); }
    BaseStoryPage* PageInView() const;             // null between two acts
    void SetDark(bool dark) { Fade(dark, 0, nullptr); }
    void LiftBars();                               // off the buttons; the next step brings them back, if the act still has them
    void Fade(bool dark, float seconds, std::function<void()> done);
    void SetCanClick(bool canClick);               // the player may act on the screens below
    void DoShowSpeakObj(const std::string& text, const GameObject& target, const std::string& face);  // beside that target. face: "5#Happy"
    void DoHideSpeakObj() { Need(speaker_).SetActive(false); }
    void OnResize() override { PlaceSpeaker(); }

protected:
    virtual void GoOn(bool skip);                  // to the next step, or to the next one that must be seen
    virtual void MoveBars(const ProgressData& step);

private:
    static constexpr const char* speaker_ = "TutorialEffectPanel/SpeakObj";
    void PlaceSpeaker();
    BaseStoryPage* PageOf(ProgressType kind);
    void PlaySounds(const ProgressData& step);
    void PlayMusic(const std::string& path);
    void MoveBar(const char* node, std::string ProgressData::* bar, int& last);

    std::map<int, Ref<BaseStoryPage>> pages_;      // by kind
    Ref<const GameObject> speaksOf_;               // the target of a lesson
    int inView_ = -1;                              // a kind; -1: none
    Life waiting_;                                 // for the next page
    int lastTopBarIndex = 0, lastDownBarIndex = 0; // the steps that moved the bars last
    Sequence fade_;
    std::string music_, sceneMusic_;               // the story's, and what it took the place of
};
