// The story's pages that teach. Each lesson is a template below the page's own folder; it says when it is over.
#pragma once
#include "game/story/NewStoryMenu.h"

class StoryLessonPage : public BaseStoryPage {
public:
    void BackFromTutorial();                       // the lesson is over: the story goes on
    void Speak(int line, const GameObject& target);  // of the step's lines, beside that
    void Hush() { Menu().DoHideSpeakObj(); }

protected:
    explicit StoryLessonPage(const char* folder) : folder_(folder) {}
    void Show(const ProgressData& step) override;
    void End() override;
    virtual bool Begin(GameObject& lesson) = 0;    // false: it teaches nothing

private:
    const char* folder_;
    Ref<GameObject> lesson_;
    ProgressData step_;
};
