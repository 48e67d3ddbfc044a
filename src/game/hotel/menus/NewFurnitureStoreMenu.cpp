/*
 * Runs a store whose pages each show one suit of furniture and let the player buy or place its
 * pieces, singly or together. Two kinds of pages share the view, and isActivity decides which page
 * number and which table NowSuit reads. UpdateInfo follows a change of page: it sets the arrows,
 * loads furnitureItemList and resets the chosen slot, then calls Refresh, which redraws slots,
 * details and buttons from the player's data. Buying and placing go through Furnishing, whose
 * answer leads back to Refresh. InitData must come first, because DoOnEntering already uses the
 * two dialogs it sets up.
 */
#include "game/hotel/menus/NewFurnitureStoreMenu.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/building/DecoSuitLoader.h"
#include "game/building/HotelLevelManager.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/IndoorManager.h"
#include "game/building/RoomsData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonThreeSelectMenu.h"
#include "ui/widgets/UITools.h"

namespace {
// The slots are Item_0 to Item_8; a suit with fewer pieces leaves the rest hidden.
constexpr std::size_t slots = 9;
int Level() { return Data<HotelLevelPlayerData>().currentLevel; }
bool CanPay(int gold) { return Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Gold, gold); }
std::string Slot(std::size_t index) { return "Content/ItemListNode/ItemList/Item_" + std::to_string(index); }
}  // namespace

void NewFurnitureStoreMenu::InitData() {
    OnTap("Content/LevelBtns/Btn_Left", [this] { Turn(-1); });
    OnTap("Content/LevelBtns/Btn_Right", [this] { Turn(1); });
    OnTap("Content/SwitchBtn", [this] { SwitchPages(); });
    for (std::size_t i = 0; i < slots; ++i)
        Need<Button>(Slot(i)).OnClick(this, [this, i] {
            nowSelectItemIndex = i;
            Refresh();
            CommonAnimation::DoQuickJumpAni(Need(Slot(i)));
        });
    // The button numbers are the values of PieceState: 0 buys, 1 places an owned piece, 4 belongs
    // to a piece in use. Selected is asked at the tap, so the buttons act on the slot chosen by
    // then.
    OnTap("Content/ItemInfoNode/BuyBtn/Btn_0", [this] { Buy({Selected()}); });
    OnTap("Content/ItemInfoNode/BuyBtn/Btn_1", [this] { Place({Selected()}); });
    OnTap("Content/ItemInfoNode/BuyBtn/Btn_4", [this] { Furnishing::GoOn(*this, UIConstant::UI_Menu_Decoration); });
    OnTap("Content/ItemListNode/AllBuyBtn", [this] { AskBuyAll(); });
    OnTap("Content/ItemListNode/AllEquipBtn", [this] {
        Place(furnitureItemList, [this] { goToRoom->ShowView("这套装扮已经在房间里布置好啦！", "需要去旅馆房间内看看吗？"); });
    });

    // Label and answer belong together by position: in useSuit the second button places the suit
    // and then goes to the room, while the third only places it.
    const auto ask = [this](const char* name, std::array<const char*, 3> labels, CommonThreeSelectMenu::Answers answers) {
        CommonThreeSelectMenu& dialog = Need<CommonThreeSelectMenu>(name);
        for (std::size_t i = 0; i < labels.size(); ++i) dialog.Need<Text>("ButtonTypeList/Btn_" + std::to_string(i) + "/Text").SetText(labels[i]);
        dialog.InitData(this, std::move(answers));
        return &dialog;
    };
    useSuit = ask("CommonThreeSelectMenu", {"先不用", "使用并查看", "立即使用"},
                  {[] {}, [this] { Place(furnitureItemList, Furnishing::GoRoom); }, [this] { Place(furnitureItemList); }});
    goToRoom = ask("CommonThreeSelectMenu_2", {"再逛逛", "", "去看看"}, {[] {}, nullptr, Furnishing::GoRoom});
}

void NewFurnitureStoreMenu::DoOnEntering(const Args&) {
    const std::string room = IndoorManager::CurrentRoom();
    if (Data<RoomsData>().NeedDecoInfoOfRoom(room)) Data<RoomsData>().ReqLoadDecoOfRoom(room);
    // The room's decoration may arrive after the first drawing, so its arrival brings another
    // Refresh.
    Data<RoomsData>().LoadDecoSuccess.Add(Showing(), [this] { Refresh(); });
    useSuit->SetActive(false);
    goToRoom->SetActive(false);
    Need<Text>("Content/HotelLevel/Num").SetText("当前旅馆等级为 " + std::to_string(Level()) + " 级");
    selectIndex = 0;
    // Each match overwrites the one before, so the last suit in the table's order that the hotel's
    // level unlocks remains, or 0 if there is none. nowSelectIndex is not reset here, so the
    // activity pages open where they were left.
    for (const auto& [id, suit] : Table<DecoSuitLoader>().GetRecommended())
        if (suit.hotelLevel <= Level()) selectIndex = id;
    nowSelectLevel = selectIndex;
    isActivity = false;
    HotelLevelManager::GetInstance().RemoveRDMessage();
    UpdateInfo();
}
void NewFurnitureStoreMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    Refresh();                                    // the decoration screen may have changed the room
}

// --- pages ---

void NewFurnitureStoreMenu::Turn(int step) {
    (isActivity ? nowSelectIndex : nowSelectLevel) += step;
    // Turn checks no limits itself: it relies on UpdateInfo to disable the arrow that would lead
    // off the pages, so this call has to follow each step.
    UpdateInfo();
}
void NewFurnitureStoreMenu::SwitchPages() {
    isActivity = !isActivity;
    UpdateInfo();
}
// A page without a suit gives an empty Suit with resId 0 rather than a null. Activity suits carry
// hotelLevel 0, so the comparisons with the hotel's level do not hold them back; isActivity is
// what bars their purchase.
NewFurnitureStoreMenu::Suit NewFurnitureStoreMenu::NowSuit() const {
    if (!isActivity) {
        const DecoSuit* suit = Table<DecoSuitLoader>().GetRecommendedSuit(nowSelectLevel);
        return suit ? Suit{suit->resId, suit->suitName, suit->hotelLevel} : Suit{};
    }
    const ActivitySuit* suit = Table<DecoSuitLoader>().GetActivitySuitWithIndex(nowSelectIndex);
    return suit ? Suit{suit->rID, suit->suitName, 0} : Suit{};
}

// Of the suits for gold the player sees one more than the hotel's level unlocks.
void NewFurnitureStoreMenu::UpdateInfo() {
    const int page = isActivity ? nowSelectIndex : nowSelectLevel;
    const int count = static_cast<int>(isActivity ? Table<DecoSuitLoader>().GetActivityRecommended().size() : Table<DecoSuitLoader>().GetRecommended().size());
    Need<Button>("Content/LevelBtns/Btn_Left").interactable = page > 0;
    // With selectIndex 3 and ten suits, page 3 still leads on to page 4, where the arrow goes
    // dead: 4 <= 3 fails. Activity pages are bounded by their count alone.
    Need<Button>("Content/LevelBtns/Btn_Right").interactable = page + 1 < count && (isActivity || page <= selectIndex);
    Need<Text>("Content/LevelBtns/Word").SetText(isActivity ? std::to_string(page + 1) + "/" + std::to_string(count) : std::to_string(page) + " 级家具");
    Need<Text>("Content/SwitchBtn/Text").SetText(isActivity ? "鱼饼干家具" : "活动家具");
    Need("Content/GetTip").SetActive(isActivity);
    if (const ActivitySuit* suit = isActivity ? Table<DecoSuitLoader>().GetActivitySuitWithIndex(page) : nullptr) Need<Text>("Content/GetTip/Text").SetText(suit->GetItemSourceDes());
    CommonUtils::SetSprite(Need<Image>("Content/PreView/Pic"), ResType::FS_PreviewPack, NowSuit().resId);
    furnitureItemList = DecoSuitLoader::GetFurnitureItemList(NowSuit().resId);
    // The old index may lie beyond the end of the new list, where Selected would throw from at(),
    // so it is reset before Refresh asks for the piece.
    nowSelectItemIndex = 0;
    Refresh();
}

// --- the suit ---

const FurnitureItem* NewFurnitureStoreMenu::Selected() const { return furnitureItemList.at(nowSelectItemIndex); }

// The order of the tests matters. Ownership comes first, so a piece the player has can be placed
// even if it came from an activity or its suit needs a higher level. The lock comes before the
// price, so a locked piece is Locked whether or not the gold would suffice.
NewFurnitureStoreMenu::PieceState NewFurnitureStoreMenu::StateOf(const FurnitureItem& piece) const {
    if (Data<ItemPlayerData>().IsFindItem(piece.itemID)) return Data<RoomsData>().IsEquipt(piece.itemID) ? PieceState::InUse : PieceState::Owned;
    if (isActivity || Level() < NowSuit().hotelLevel) return PieceState::Locked;
    return CanPay(piece.price.amount) ? PieceState::CanBuy : PieceState::TooDear;
}

void NewFurnitureStoreMenu::Refresh() {
    const Suit suit = NowSuit();
    Need<Text>("Content/Title/Title").SetText(suit.name + "  (已收集 " + std::to_string(DecoSuitLoader::GetCollectFurnitureCount(suit.resId)) + "/" +
                                              std::to_string(furnitureItemList.size()) + ")");
    const bool isLock = Level() < suit.hotelLevel;
    Need("Content/StatusTip").SetActive(isLock);
    Need<Text>("Content/StatusTip/Word").SetText("旅馆等级需达到  " + std::to_string(suit.hotelLevel) + "级");
    for (std::size_t i = 0; i < slots; ++i) {
        GameObject& slot = Need(Slot(i));
        slot.SetActive(i < furnitureItemList.size());
        if (slot.ActiveSelf()) ShowPiece(slot, i);
    }
    // An empty suit has no selected piece, so the details are hidden and SetItemInfoNode, which
    // dereferences Selected, is skipped.
    Need("Content/ItemInfoNode").SetActive(!furnitureItemList.empty());
    if (!furnitureItemList.empty()) SetItemInfoNode();
    UpdateAllBtnState();
}

void NewFurnitureStoreMenu::ShowPiece(const GameObject& slot, std::size_t index) const {
    const FurnitureItem& piece = *furnitureItemList[index];
    const PieceState state = StateOf(piece);
    Image& icon = slot.Need<Image>("ItemIcon");
    CommonUtils::SetSprite(icon, ResType::Item_AdvBonus, piece.resId);
    icon.SetAlpha(state == PieceState::Locked || state == PieceState::TooDear ? 0.6f : 1);
    slot.Need("Chosen").SetActive(index == nowSelectItemIndex);
    slot.Need("DoneIcon").SetActive(state == PieceState::Owned);
    slot.Need("Equipt").SetActive(state == PieceState::InUse);
}

void NewFurnitureStoreMenu::SetItemInfoNode() const {
    const FurnitureItem& piece = *Selected();
    const PieceState state = StateOf(piece);
    const bool isOwned = state == PieceState::Owned || state == PieceState::InUse;
    const GameObject& info = Need("Content/ItemInfoNode");
    CommonUtils::SetSprite(info.Need<Image>("ItemIcon"), ResType::Item_AdvBonus, piece.resId);
    info.Need<Text>("Name").SetText(piece.name);
    info.Need<Text>("Describe").SetText(piece.detail);
    // The price is shown only for pieces that gold can buy; an activity piece not yet owned shows
    // neither of the two states.
    info.Need("BuyState_1").SetActive(!isOwned && !isActivity);
    info.Need<Text>("BuyState_1/Cost").SetText(std::to_string(piece.price.amount));
    info.Need("BuyState_2").SetActive(isOwned);
    info.Need<Text>("BuyState_2").SetText(state == PieceState::InUse ? "正在房间里使用" : "已拥有");
    // The state's value picks the one button that stays visible. A new or moved enumerator
    // therefore needs the buttons and their handlers in InitData to move with it.
    for (int button = 0; button < 5; ++button) info.Need("BuyBtn/Btn_" + std::to_string(button)).SetActive(button == static_cast<int>(state));
}

// hasAll keeps the two buttons from showing together: buying is offered while pieces are missing,
// placing once the suit is complete but not all of it is in use. Too little gold or too low a
// level leaves the buy button visible but dead.
void NewFurnitureStoreMenu::UpdateAllBtnState() const {
    const int resId = NowSuit().resId, money = DecoSuitLoader::CollectAllFurnitureMoney(resId);
    const bool hasAll = DecoSuitLoader::GetAllUnBuyItem(resId).empty();
    Need("Content/ItemListNode/AllBuyBtn").SetActive(!hasAll && !isActivity);
    Need<Text>("Content/ItemListNode/AllBuyBtn/Num").SetText(std::to_string(money));
    Need<Button>("Content/ItemListNode/AllBuyBtn").interactable = CanPay(money) && Level() >= NowSuit().hotelLevel;
    Need("Content/ItemListNode/AllEquipBtn").SetActive(hasAll && !DecoSuitLoader::IsEquipAllFurniture(resId));
}

// --- what the player does with it ---

void NewFurnitureStoreMenu::Buy(const Furnishing::Pieces& pieces, std::function<void()> then) {
    // The callback owns the result of Work(), which therefore lasts as long as the callback does.
    // Refresh runs before the follow-up, so a dialog opened by it stands over a view that already
    // shows the new pieces.
    Furnishing::Buy(pieces, Showing(), [this, work = Work(), then = std::move(then)](const Json&) {
        Refresh();
        if (then) then();
    });
}
void NewFurnitureStoreMenu::Place(const Furnishing::Pieces& pieces, std::function<void()> then) {
    Furnishing::Place(pieces, Showing(), [this, work = Work(), then = std::move(then)](const Json&) {
        Refresh();
        if (then) then();
    });
}
void NewFurnitureStoreMenu::AskBuyAll() {
    const int resId = NowSuit().resId;
    const std::string progress = std::to_string(DecoSuitLoader::GetCollectFurnitureCount(resId)) + "/" + std::to_string(furnitureItemList.size());
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_CommonCostConfirmMenu,
        {RewardItem(RewardType::Item, Const::GoldId, DecoSuitLoader::CollectAllFurnitureMoney(resId)), "购买整套家具？（已购买 " + progress + "）",
         OwnedCall<>(Showing(), [this, resId] {
             // The missing pieces are looked up when the player confirms, not when the question is
             // asked. Only resId is carried over, so the purchase stays with the suit that was on
             // the page at the time. Once it succeeds, useSuit offers to place everything.
             Buy(DecoSuitLoader::GetAllUnBuyItem(resId), [this] { useSuit->ShowView("这套家具装扮已经全部收集齐啦~", "是否需要立即使用整套装扮？"); });
         })});
}
