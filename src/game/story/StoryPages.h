// The small pages of the story: choices, pictures, tips, cut-scenes, rewards and pauses. Each is a component of its template in `content/ui/Story`.
#pragma once
#include <map>
#include <string>

#include "game/story/NewStoryMenu.h"

// A question with two answers; the chosen one says where the act goes on.
class StorySelectPage : public BaseStoryPage {
protected:
    void InitPage() override;
    void Show(const ProgressData& step) override;

private:
    std::string oldImageID;
    int next_[2] = {};
    std::string locks_[2];                           // why the player can't say that yet
};

// Its text and a picture of the story, both of which may be missing.
class StoryNewPicPage : public BaseStoryPage {
protected:
    void Show(const ProgressData& step) override;
};

// A whole screen, drawn as a template of its own: Story/Pics/<imageID>.
class StoryPicPage : public BaseStoryPage {
protected:
    void Show(const ProgressData& step) override;

private:
    std::map<std::string, Ref<GameObject>> pictures_;
};

// How something is done: a picture and a line on a banner.
class StoryHintPage : public BaseStoryPage {
protected:
    void InitPage() override;
    void Show(const ProgressData& step) override;
};

// A figure plays over the whole screen; then comes a line of text. A tap goes to its end.
class StoryAniPage : public BaseStoryPage {
protected:
    void InitPage() override;
    void Show(const ProgressData& step) override;
    void End() override;

private:
    void Finish();
    std::string aniName_;
    bool isPlaying_ = false;
};

// What the story gives: the player has it when the act ends.
class StoryAwdPage : public BaseStoryPage {
protected:
    void Show(const ProgressData& step) override;
    void End() override;
};

// The game shows through for a while, or until the player has done what the story asks for.
class StoryPausePage : public BaseStoryPage {
protected:
    void Show(const ProgressData& step) override;
    void End() override;

private:
    void GoOn();
};
