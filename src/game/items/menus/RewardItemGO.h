// A cell that shows one reward, and tells more about it when it is tapped.
#pragma once
#include "engine/GameObject.h"
#include "game/items/RewardItem.h"

class Image;
class Text;

void ShowWhatItIs(const RewardItem& reward);     // opens what tells more about it: of a cat its page

class RewardItemGO : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void InitData(const RewardItem& reward);
    void OnClick();

private:
    Ref<Image> _img_Icon;
    Ref<Text> _txt_Count, _txt_Name;   // either may be missing
    RewardItem rewardItem;
    bool isSet = false;
};
