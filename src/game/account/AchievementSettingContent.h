// The settings, over the player's card: who plays where, the phone, the volumes, the account's services and the way out.
#pragma once
#include "engine/GameObject.h"
#include "lib/Lock.h"
#include "lib/OwnedCall.h"

class AchievementSettingContent : public Component {
public:
    void InitData(OwnedCall<> leave);                // closes the menu that it stands in
    void DoShow(bool isSettingMode);                 // true: the menu was opened for it alone, and closes with it
    void DoHide();
    void DoClose() { SetActive(false); }             // at once

private:
    void OnTap(const char* button, std::function<void()> action);
    void SetCopyInfo();
    void SetPhoneInfo();
    void AskToBind();
    OwnedCall<> leave_;
    bool isSettingMode_ = false;
    Lock aning;                                      // one tap at a time
    Life shown_;
};
