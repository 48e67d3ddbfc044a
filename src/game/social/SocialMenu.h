// The screen of friends: who they are, whom to ask, and who asks the player. Each tab draws what SocialPlayerData knows, and again when that
// changes.
#pragma once
#include <memory>
#include <string>

#include "engine/Tween.h"
#include "game/social/PlayerRecords.h"
#include "lib/Lock.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/BaseTagMenu.h"
#include "ui/menus/UIBase.h"

class SocialMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoOnExiting() override;
};

class SocialListPanel : public BaseBoard {
public:
    void DoOnShow() override;
    void DoOnHide() override;

protected:
    virtual void LoadUsers() = 0;                  // asks for the list when it is old, and draws it then
    virtual const char* Tab() const = 0;           // of its red dot
    void ShowUsers(int count, bool known);

private:
    void DoUpdateView();
};
class SocialFriendPanel : public SocialListPanel {
public:
    void InitData() override;

protected:
    void LoadUsers() override;
    const char* Tab() const override { return "frd"; }
};
class SocialMsgPanel : public SocialListPanel {
public:
    void InitData() override;

protected:
    void LoadUsers() override;
    const char* Tab() const override { return "msg"; }
};

class SocialAddPanel : public BaseBoard {
public:
    void InitData() override;
    void DoOnShow() override;
    void DoOnHide() override {}

private:
    void LoadUser(bool forceRefresh);
    void OnClickFindUser();
    void ShowPlayer(GameObject& row, int index);
    Lock looking_;
};

// --- rows ---

class FInfoBar : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;

private:
    using Player = std::shared_ptr<FriendDataRef>;
    void RefreshView();
    void SetBtnList();
    void SetButton(int slot, int look, int icon, const char* label, std::function<void()> action);
    void Say(const char* words);
    void ShowWarning(const char* words);           // the friend is glad; then the row draws itself again
    Player _currFrd;
    Sequence thanks_;
};
class FMsgBar : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;
};
