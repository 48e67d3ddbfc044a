// A line of dialogue: who says it, on the left or the right, and its text, which comes letter by letter. A tap shows all of it.
#pragma once
#include <string>

#include "game/story/NewStoryMenu.h"

class Text;

class StoryTalkPage : public BaseStoryPage {
protected:
    void InitPage() override;
    void Show(const ProgressData& step) override;
    void End() override;

private:
    enum class Side { Left = 0, Right = 1, Middle = 2 };
    GameObject& Panel(Side side) const;
    static float Sign(Side side) { return side == Side::Right ? -1.0f : 1.0f; }  // portraits on the right are mirrored
    void Forget();
    void SetImage(const std::string& id);
    void SetContent(Side side, const std::string& name, const ProgressData& step);
    void SetARole(Side side, const std::string& face, const std::string& emo);
    void SetHint(Side side);
    void Type();
    void Finish();                                   // all of it stands there

    std::string oldImageID;
    Side lastSide_ = Side::Middle;
    bool hasTalked_ = false;                         // a panel is shown
    std::string faces_[2];                           // who stands on either side
    std::string nowTalkCat, lastEmo;
    Text* label_ = nullptr;                          // the one that is written into
    int shown_ = 0, length_ = 0;                     // characters
    bool aning = false;                              // the box is on its way
    Life line_;
};
