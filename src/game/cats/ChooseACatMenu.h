// The player picks one or several of the cats for a job: for a room, a team, an invitation.
//
//     PushUIPanel(UIConstant::UI_Menu_ChooseACat, {PickCatSrcType::MenuType_ChoosACat, 0, seats, fewest, chosenNow, "A", onOK});
//
// onOK is an OwnedCall<std::vector<int>> and gets a cat for each seat, 0 for an empty one. For an adventure the total that the team needs
// stands in its place, for the farm a StatusReq.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/cats/CatStates.h"
#include "game/cats/StatusReq.h"
#include "lib/OwnedCall.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIBase.h"

class CatCard_Choose;
class CatListBar;

enum class PickCatSrcType {
    MenuType_Indoor = 1, MenuType_DecoShop = 2, MenuType_Adventure = 3, MenuType_GardenInvite = 4, MenuType_Farm2 = 5, MenuType_CatHouse = 6,
    MenuType_ChoosACat = 7, MenuType_PlayerDetailCats = 8,
};
// What the feature behind a purpose adds. All are optional.
struct PickCatSource {
    std::function<void(CatStates&)> states;                // of its own cats
    std::function<std::vector<int>()> cats;                // who may come, in the feature's order; else all of the player's
    std::function<bool(const std::vector<int>&)> chosen;   // takes them. False: it refuses and has said why, and the picker stays
};

class ChooseACatMenu : public UIBase {
public:
    static inline std::vector<int> ChoosenCatsId;          // by seat: chosen last, or those from before when the player cancelled
    static void SetSource(PickCatSrcType srcType, PickCatSource source);

    void InitData() override;
    void DoOnEntering(const Args& args) override;

    void ChooseCat(int catId);
    void ForcsCat(int catId);                              // shows its values; 0: nobody's
    int GetSortedCat(int idx) const { return SortedAllCats.at(idx); }
    const std::vector<int>& GetSortedCats() const { return SortedAllCats; }
    CatState GetCatStatus(int catId) const;
    int ChoosenMembersContains(int catId) const;           // its seat; -1: none
    bool IsOnDuty(int catId) const;                        // it works elsewhere
    bool IsFocused(int catId) const { return catId == onForcsCatId; }
    bool IsOnTrial(int catId) const;                       // a guest who may move into the cat house
    int SortType() const;

private:
    void ReadArgs(const Args& args);
    void SetCatStatus();
    std::vector<int> Candidates() const;
    void RefreshView();
    void Select(int catId);
    void Unselect(int seat);
    void ClearAllChoice();
    void ShowSeats();
    void ShowRequirements();
    CatCard_Choose* CardOf(int catId) const;               // null: out of view
    void SetCheckMark(int catId) const;
    const char* WhyNot(int catId) const;                   // the tip for a cat that can't be touched; null: it can
    void Ok();
    void Cancel();

    PickCatSrcType srcType = PickCatSrcType::MenuType_ChoosACat;
    std::size_t MaxChoosenCatAmount = 1, MinChoosenCatAmount = 1;
    std::vector<int> ConfirmedChoices, ChoosenMembers;     // at the opening and now, by seat; 0: empty
    int default_SortType = 0, AEValue_Req = 0;
    StatusReq tempStatusReq;
    OwnedCall<std::vector<int>> onOK;
    CatStates dic_CatStatus;
    std::vector<int> SortedAllCats;
    int onForcsCatId = 0;
    CatListBar* sorting = nullptr;                         // a part of this menu
};

class CatCard_Choose : public BaseLoopScrollPrefab {
public:
    Color status_active, status_gardenInvited;             // of the tag that says what the cat does
    void Fields(FieldVisitor& field) override;
    void LoadPrefabWithIdx(int idx) override;
    void SetOutline(bool on);
    void SetCheckMark(const ChooseACatMenu& menu, int catId);
};
