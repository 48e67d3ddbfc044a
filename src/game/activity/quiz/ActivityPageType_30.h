// Who saw what is going on in the garden? Behind the curtain a question is dealt: who is right wins something of the shop.
#pragma once
#include "engine/Routine.h"
#include "game/activity/centre/BaseActivityPageType.h"

class ActivityPageType_30 : public BaseActivityPageType {
    void _InitData() override;
    void _DoInitInfo() override;
    void _DoShow() override;
    void _UpdateInfo() override;
    void _DoHide() override;
    Routine Play();
    Routine MoveCurtain(bool down);
    void ShowQuestion();
    void Judge();
    void ShowHint() const;
    std::size_t right_ = 0, chosen_ = 0;
    bool isAnswered_ = false, isPaid_ = false;
};
