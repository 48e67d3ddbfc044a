/*
 * Lists furniture suits with their pieces, sells single pieces, and shows in a second menu how
 * complete the suits are. Both menus read the recommended suits from one table and draw rows
 * through callbacks that keep references into it. In the store, ShowSuit fills a row and hands its
 * pieces to ShowPiece, whose tap leads to a tip, a purchase or the decoration menu. What a tap
 * does is fixed when the slot is drawn, so a purchase ends in Refresh.
 */
#include "game/hotel/menus/FurnitureStoreMenu.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/building/DecoSuitLoader.h"
#include "game/building/HotelLevelManager.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/hotel/hall/Furnishing.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIBranchBox.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* list = "Content/FurnitureStoreItemView";
constexpr int hotelLevelUnlockGoFitmentView = 3;
const std::map<int, DecoSuit>& Suits() { return Table<DecoSuitLoader>().GetRecommended(); }
int Level() { return Data<HotelLevelPlayerData>().currentLevel; }
}  // namespace

// The list begins with the suits around the hotel's level.
void FurnitureStoreMenu::DoOnEntering(const Args&) {
    Need<Text>("Content/HotelLevel/Num").SetText(std::to_string(Level()) + "级");
    auto& rows = Need<LoopScroll>(list);
    rows.Show(static_cast<int>(Suits().size()), Showing(), [this](GameObject& row, int i) { ShowSuit(row, std::next(Suits().begin(), i)->second); });
    // The first suit at or above the hotel's level, in the order of the map's keys. The list
    // starts one row earlier: a match at index 3 starts it at 2. Without a match the distance is
    // the list's size, so it starts at the last row, and max keeps an empty list at 0.
    const auto next = std::find_if(Suits().begin(), Suits().end(), [](const auto& suit) { return suit.second.hotelLevel >= Level(); });
    rows.RefillCells(std::max(0, static_cast<int>(std::distance(Suits().begin(), next)) - 1));
    HotelLevelManager::GetInstance().RemoveRDMessage();
}
void FurnitureStoreMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    Refresh();
}
void FurnitureStoreMenu::Refresh() { Need<LoopScroll>(list).RefreshCells(); }

void FurnitureStoreMenu::ShowSuit(GameObject& row, const DecoSuit& suit) {
    const auto pieces = DecoSuitLoader::GetFurnitureItemList(suit.resId);
    row.Need<Text>("Title").SetText(suit.suitName + "  (已收集 " + std::to_string(DecoSuitLoader::GetCollectFurnitureCount(suit.resId)) + "/" + std::to_string(pieces.size()) + ")");
    row.Need("StatusTip_1").SetActive(Level() < suit.hotelLevel);
    row.Need<Text>("StatusTip_1/Word").SetText("旅馆等级需达到  " + std::to_string(suit.hotelLevel) + "级");
    const GameObject& slots = row.Need("ItemList");
    // The row has a fixed set of slots: those beyond the last piece are hidden, and pieces beyond
    // the last slot aren't shown.
    for (int i = 0; i < slots.ChildCount(); ++i) {
        slots.Child(i).SetActive(i < static_cast<int>(pieces.size()));
        if (slots.Child(i).ActiveSelf()) ShowPiece(slots.Child(i), suit, *pieces[i]);
    }
}

void FurnitureStoreMenu::ShowPiece(GameObject& slot, const DecoSuit& suit, const FurnitureItem& piece) {
    // Suits of level 0 count as owned without a look at the player's items.
    const bool isLock = Level() < suit.hotelLevel, isOwned = suit.hotelLevel == 0 || Data<ItemPlayerData>().IsFindItem(piece.itemID);
    Image& icon = slot.Need<Image>("ItemIcon");
    CommonUtils::SetSprite(icon, ResType::Item_AdvBonus, piece.resId);
    icon.SetAlpha(isLock ? 0.6f : 1);
    slot.Need("DoneIcon").SetActive(!isLock && isOwned);
    // The exact opposite of DoneIcon, so a slot shows either the price or the mark; a locked piece
    // shows its price even when it is owned.
    slot.Need("Price").SetActive(isLock || !isOwned);
    slot.Need<Text>("Price/Word").SetText(std::to_string(piece.price.amount));
    // The handler outlives this call, so piece must refer to the table's own entry and not to a
    // copy. isLock and isOwned are kept as they were at drawing.
    slot.Need<Button>().OnClick(Showing(), [this, &slot, &piece, isLock, isOwned] {
        if (!isLock) return isOwned ? AskFitment() : AskBuy(piece);
        CommonAnimation::DoYaw(slot);
        SceneManager::ShowCommonLineTip("旅馆升级以后就能买啦~");
    });
}

// The first pieces that a player buys find their place by themselves.
void FurnitureStoreMenu::AskBuy(const FurnitureItem& piece) {
    constexpr int firstSuit = 1;
    PopUp<CommonBuyItem>().ShowView({piece.itemID, 1, Const::GoldId, piece.price.amount}, Showing(), {.onBuySuccess = [this, &piece](int) {
        // The hold from Work() lives as long as this callback does, and so spans the wait for the
        // reply.
        Furnishing::Buy({&piece}, Showing(), [this, &piece, work = Work()](const Json&) {
            // Only pieces of suit 1 are placed without asking. Part ids count from 1 and the
            // request from 0, so part 3 is sent as 2.
            if (piece.suitId == firstSuit)
                Data<RoomsData>().ReqAutoDecorate(piece.itemID, static_cast<int>(piece.decoPartId) - 1, Showing());
            Refresh();
        });
    }});
}
void FurnitureStoreMenu::AskFitment() {
    // Below level 3 a tap on an owned piece does nothing.
    if (Level() < hotelLevelUnlockGoFitmentView) return;
    if (auto* box = dynamic_cast<UIBranchBox*>(SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_Branch)))
        box->InitBox("这件家具已经是你的啦", "现在就去把它摆进房间吗？", Showing(),
                     {BranchWord::Ok, [box = Ref<UIBranchBox>(box)] { box->DoExit_WithAction([] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Decoration); }); }},
                     {BranchWord::SeeSeeMore});
}

void FurnCollectionMenu::DoOnEntering(const Args&) {
    constexpr int donePercentage = 100;
    struct Progress {
        const DecoSuit* suit;
        int percent;
    };
    std::vector<Progress> suits;
    // Suit 0 is taken as complete without asking the player's data.
    for (const auto& [id, suit] : Suits()) suits.push_back({&suit, id == 0 ? donePercentage : Data<ItemPlayerData>().GetCollectProgressOfSuit(suit.decoId)});
    // Equal percentages fall back to suitId, which keeps the order steady: 100, 100, 40 puts the
    // lower id of the two full suits first.
    std::sort(suits.begin(), suits.end(), [](const Progress& a, const Progress& b) { return a.percent != b.percent ? a.percent > b.percent : a.suit->suitId < b.suit->suitId; });
    const auto done = std::count_if(suits.begin(), suits.end(), [](const Progress& one) { return one.percent == donePercentage; });
    Need<Text>("Board/Total/Text").SetText("已集齐 " + std::to_string(done) + " 套");
    // The vector is copied into the callback, because rows may be drawn after this function has
    // returned.
    Need<LoopScroll>("Board/ScrollView").Show(static_cast<int>(suits.size()), Showing(), [suits](GameObject& box, int i) {
        const auto& [suit, percent] = suits.at(i);
        CommonUtils::SetSprite(box.Need<Image>("Image"), ResType::Suit_Icon, suit->resId);
        box.Need<Image>("Image").material = percent == donePercentage ? Material() : Material("Custom/Grey");
        box.Need("Bolder2").SetActive(percent == donePercentage);
        box.Need<Text>("Name").SetText(suit->suitName);
        // The number appears from 1 to 99; at 0 and 100 the picture alone tells.
        box.Need("Text").SetActive(percent > 0 && percent != donePercentage);
        box.Need<Text>("Text").SetText(std::to_string(percent) + "%");
    });
}
