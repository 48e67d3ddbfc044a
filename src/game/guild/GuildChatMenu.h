// The guild's talk: a board that slides in over its hall, the newest at the end, one's own on the right.
#pragma once
#include <functional>

#include "engine/GameObject.h"
#include "lib/Lock.h"
#include "ui/lists/LoopScroll.h"

class GuildChatMenu : public Component {
public:
    void InitData();
    void DoOnEnter();                              // the hall opens: nobody talks yet
    void ShowOnline();

private:
    void DoShow();
    void DoHide();
    void SetHide();                                // without a movement
    void ShowMessages(bool fromEnd);               // the last ones, or where the player is
    void HearNewest();
    void OnOwnMessage();
    void OnClickExpandStickers();
    void TrySendSticker(int index);
    void OnClickSendMsg();
    bool isOpen_ = false;
    float shownAt_ = 0, hiddenAt_ = 0;
    Lock busy_;                                    // it slides, or asks what was said
    Life open_;
};

class GuildBar_Msg : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;
};
