// Shows how many of an item the player owns, beside its picture, and keeps up with it. A tap tells more about the item.
#pragma once
#include <string>

#include "engine/Tween.h"

class Image;
class Text;

class ItemAmountUpdater : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void OnEnable() override;
    void OnDisable() override {
        shown_.End();
        counting_.Kill();
    }
    void ChangeItemId(const std::string& id);

private:
    void Refresh(bool counts);
    std::string itemId = "1_1";
    Ref<Image> icon;   // optional
    Ref<Text> tmp;     // else the child "Text"
    int amount_ = 0;   // as the label says, or will say in a moment
    Life shown_;
    Sequence counting_;
};
