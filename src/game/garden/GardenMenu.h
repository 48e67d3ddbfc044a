// The one screen through which the player uses the garden's world: the own garden, a visit, or a cat's house.
//
// The world lies behind it, and gets its touches from the area "World" behind all bars. Each of the modes is a panel: a nested template with a
// class of its own below "Panels", whose bars slide in from their sides. `Work()` is the one guard: while somebody holds it neither the bars
// nor the world take touches.
#pragma once
#include <string>
#include <vector>

#include "engine/Controls.h"
#include "game/items/GardenKinds.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIBase.h"

class Garden;
class GardenMenu;

// The bars of one mode: its children LeftBar, DownBar, RightBar and UpBar, those that it has.
class GardenPanel : public Component {
public:
    virtual void Init() {}                         // once
    virtual void Refresh() {}                      // another garden, or the player is back from another menu
    void Slide(bool show, CommonAnimation::Done done = nullptr);
    static void SlideBar(GameObject& bar, bool show, const Life& owner, CommonAnimation::Done done = nullptr);
    bool IsShown() const { return Object().ActiveSelf(); }

protected:
    GardenMenu& Menu() const { return *Object().GetInParents<GardenMenu>(); }
    Garden& World() const;
};

class GardenMenu : public UIBase {
public:
    enum class EnterType { myGarden = 0, visit = 1, catHouse = 2 };

    void InitData() override;
    void DoOnEntering(const Args& args) override;  // EnterType; for a visit also the player's id and name
    void DoOnPausing(UIBase* pausedBy) override;
    void DoOnResuming() override;
    void DoOnExiting() override;
    void DoOnNewData() override;
    void DoOnBack() override;
    void OnFrame() override;
    void OnResize() override;
    void RefreshGarden(const Args& args);          // another garden, while it is open

    EnterType enterType = EnterType::myGarden;
    const std::string& OwnerId() const { return ownerId; }  // whose garden it is
    std::vector<int> todaySellItems;               // the groups that the shop of this garden sells
    Garden& World() const { return *garden; }
    bool IsWorking() const;                        // somebody holds Work()

    template <class Panel>
    Panel& Get() const {
        for (GameObject* panel : Need("Panels").Children())
            if (Panel* found = panel->Get<Panel>()) return *found;
        throw std::runtime_error("the garden lacks a panel");
    }
    void ShowPanel(GardenPanel& panel);            // in place of the one that is shown
    void ShowView();                               // back to looking at it
    void HideView();                               // nothing but what is looked at

    // --- what the world and the panels ask for ---
    void GoCatProfile(bool go);                    // of the world's `selectingCat`
    void GoBath();
    void GoShop();
    void GoAdventureMap();
    void GoInvite();
    void SetInviteState(bool active);              // cats are coming: the bars leave
    void GoWishPool();
    void GoLeavingMsg();
    void CloseDoor() const;                        // the garden is being filled
    void OpenDoor(CommonAnimation::Done opened) const;

private:
    void GoHome();
    void GoOther(const char* menu);
    void Ask(const char* title, const std::string& text, std::function<void()> yes);
    void PlayMusic() const;
    void ReadBoard();
    std::string NowId() const;                     // a new day brings other cats and litter
    void MakeWish(const std::string& itemId);
    void CheckStory() override;
    void HideOthers() const;
    void ComeBack(const std::string& visited) const;

    Ref<Garden> garden;
    Ref<GardenPanel> nowPanel;
    std::string lastId;                            // of the garden that the world holds
    bool isOld_ = false;                           // it holds the own garden of yesterday
    std::string ownerId, ownerName;
    std::string wakeUp;                            // the timer
};

// Where the garden itself is touched.
class GardenTouch : public Selectable {
public:
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
};
