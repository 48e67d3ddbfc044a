// A bar at the edge of a level that says what a cat has asked for, and how many are still missing. It folds itself away; a tap brings it back.
#pragma once
#include <string>

#include "engine/GameObject.h"
#include "engine/Sprite.h"
#include "engine/Tween.h"

class TaskHints : public Component {
public:
    std::string itemId;
    int need = 0;
    SpritePtr Done, Undone;                      // the bar
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void Init();                                 // with what `itemId` and `need` say; a moment later it folds itself
    void SetCount(int count);                    // that many are there
    void SetDone();
    void SetUnDone();
    void Click();                                // folds or unfolds
    bool IsDone() const { return isDone_; }

private:
    GameObject& Label() const;
    void Say(int left);
    void ShowContent(bool show);
    bool shown_ = true, isDone_ = false;
    Sequence firstLook_;
};
