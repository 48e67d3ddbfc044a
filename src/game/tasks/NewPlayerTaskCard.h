// What shows a new player's task: the card with its title, its rewards and how much of the chain is done; the story's pages that hand it out and
// take it back; the bar of the hotel, and the menu behind it.
#pragma once
#include "game/story/StoryPages.h"
#include "game/tasks/NewPlayerTaskLoader.h"
#include "lib/Lock.h"

class NewPlayerTaskCard : public Component {
public:
    void Show(const NewPlayerTask* task, const std::string& heading, int endPercent, const std::string& progress = "");  // null: an empty one
};

class StoryTaskPage : public BaseStoryPage {
protected:
    void InitPage() override;
    void Show(const ProgressData& step) override;
    virtual void OnClickBGBtn() = 0;
    void OnRefused();                            // the player may try once more; then the story goes on, and the next login makes up for it
    int taskID_ = 0;
    Lock aning;

private:
    bool wasRefused_ = false;
};

// A tap opens the task, and the card flies into the hotel's bar.
class StoryOpenTaskPage : public StoryTaskPage {
protected:
    void Show(const ProgressData& step) override;
    void OnClickBGBtn() override;

private:
    void DoEndCheck(Lock::Hold busy);
    bool doHideAni_ = false;
};

// A tap completes it, and what it brings is shown.
class StoryCompleteTaskPage : public StoryTaskPage {
protected:
    void InitPage() override;
    void Show(const ProgressData& step) override;
    void OnClickBGBtn() override;
};

class NewPlayerTaskBar : public Component {
public:
    void Fields(FieldVisitor& field) override { field("next", next_); }
    void OnCreate() override;
    void UpdateInfo();

private:
    static std::string InProgress();             // what the player is at
    void DoShowAni();
    Ref<GameObject> next_;                       // stands right of the bar, or in its place
    bool isShow = false;
    Lock aniing;
};

class NewPlayerTaskDescribeMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
};
