// The guild's hall: its members' cats laze about, a board tells how it does, and the talk slides in from the right. Who belongs to none finds
// one here.
#pragma once
#include <string>
#include <vector>

#include "lib/Lock.h"
#include "ui/menus/UIBase.h"

class GuildChatMenu;
struct GuildMemberData;

class GuildMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoEnteringAnimation(std::function<void()> onComplete) override;
    void DoOnResuming() override;

private:
    void LoadViewData();
    void SetView_Info();
    void SetExp();
    void SetRD();                                  // the new day's offerings wait
    void CheckPos();                               // what the president alone may do
    void SetInfoBoardShow();
    void SetInfoBoardHide();
    void Contribute();
    void LoadCat();                                // deals the members' cats to the places, when the members have changed
    void SetCat(GameObject& slot, const GuildMemberData& member);
    void ShowBubble(GameObject* slot, const GuildMemberData* member = nullptr);  // null: none
    void FillRecommendedList();

    float boardShown_ = 0, boardHidden_ = 0;       // its places
    bool isInforBoardShow_ = false;
    Lock sliding_;
    Ref<GameObject> bubbleOf_;                     // the place whose cat was tapped
    std::set<std::string> dealt_;                  // who lies there, and what is seen of them
};
