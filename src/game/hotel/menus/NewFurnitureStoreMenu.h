// The furniture store: a suit on each page, piece by piece or whole. Behind the suits for gold stand those that activities hand out;
// of them it can only place what the player has.
#pragma once
#include <string>

#include "game/hotel/hall/Furnishing.h"
#include "ui/menus/UIBase.h"

class CommonThreeSelectMenu;

class NewFurnitureStoreMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;

private:
    struct Suit {
        int resId = 0;
        std::string name;
        int hotelLevel = 0;
    };
    enum class PieceState { CanBuy = 0, Owned, TooDear, Locked, InUse };  // in the order of its buttons

    void Turn(int step);
    void SwitchPages();
    Suit NowSuit() const;
    PieceState StateOf(const FurnitureItem& piece) const;
    const FurnitureItem* Selected() const;

    void UpdateInfo();                            // another suit
    void Refresh();
    void ShowPiece(const GameObject& slot, std::size_t index) const;
    void SetItemInfoNode() const;
    void UpdateAllBtnState() const;

    void Buy(const Furnishing::Pieces& pieces, std::function<void()> then = nullptr);
    void Place(const Furnishing::Pieces& pieces, std::function<void()> then = nullptr);
    void AskBuyAll();

    bool isActivity = false;
    int nowSelectLevel = 0, nowSelectIndex = 0;   // the pages of the two kinds
    int selectIndex = 0;                          // the last suit that the hotel's level unlocks
    std::size_t nowSelectItemIndex = 0;
    Furnishing::Pieces furnitureItemList;
    Ref<CommonThreeSelectMenu> useSuit, goToRoom;
};
