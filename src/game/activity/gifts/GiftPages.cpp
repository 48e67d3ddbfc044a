/*
 * Puts gifts of the store on four kinds of activity pages and leaves the drawing and buying of
 * each gift to ActivityGiftCard. The ids come from the table of Activity_20Loader, from the
 * activity's own data, from fields and constants, or from the names of the card objects. On each
 * page _InitData wires the taps and _UpdateInfo fills in what can change. The carousel page passes
 * both on to its boards: Init gives a board its page and has to come before DoShow, since the
 * boards reach the page through that reference.
 */
#include "game/activity/gifts/GiftPages.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "game/store/StoreLoader.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"
#include "ui/animation/SpineUtils.h"
#include "ui/lists/CarouselActor.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/TimeRemain.h"

namespace {
constexpr int limitedGifts = 5, clothes = 9;     // tabs of the store
constexpr const char* itsMusic = "event:/MainBGM/bgm_iapd";
void ShowGifts(const GameObject& node, BaseActivityPageType& page) {
    // Each card takes its gift's id from the name of its object, so renaming an object in the
    // layout changes what it offers.
    for (ActivityGiftCard* card : node.GetInChildren<ActivityGiftCard>()) card->Show(page);
}
void ShowCat(SkeletonGraphic& view, int cat, const char* animation = "Idle_1") {
    CommonUtils::SetCatSpine(view, cat, true);
    view.Play(0, animation, true);
}
}  // namespace

void Activity_20Loader::LoadGameObjectData(const Json& data) {
    // Cleared first, so that a second load doesn't leave boards behind that the new data no longer
    // has.
    storeItem.clear();
    // The keys are text in the data and numbers in the map, so "2" becomes 2 and is found by the
    // board whose pageId is 2.
    for (const auto& [board, gifts] : data["storeItem"].members()) storeItem[MyJsonUtils::ParseInt(board)] = MyJsonUtils::ReadStringList(data["storeItem"], board);
}
void Activity_20Loader::Check(const ContentCheck&) const {
    // This only reports: an unknown gift stays in the list, and its card hides itself when shown.
    for (const auto& [board, gifts] : storeItem)
        for (const std::string& gift : gifts)
            if (!ActivityGiftCard::Find(gift)) Log::Error("Activity_20: the store has no limited gift " + gift);
}

// --- the carousel ---

void BasePage_Activity_20::Fields(FieldVisitor& field) {
    field("pageId", pageId);
    field("OnBuyPage", OnBuyPage);
}
void BasePage_Activity_20::Init(ActivityPageType_20& page) {
    // Page() follows this reference without a test, so it is set before DoInit, where a derived
    // board may already want its page.
    page_ = &page;
    if (auto* shop = Find<Button>("GoShop")) shop->OnClick(this, [this] { Page().GoStore(limitedGifts); });
    DoInit();
}
const std::vector<std::string>& BasePage_Activity_20::Gifts() const {
    // The result is a reference, so a board without an entry gets this lasting empty list instead
    // of a temporary one. Otherwise the reference points into the loader's map and is good until
    // the table is loaded again.
    static const std::vector<std::string> none;
    const auto& boards = Table<Activity_20Loader>().storeItem;
    const auto gifts = boards.find(pageId);
    return gifts == boards.end() ? none : gifts->second;
}
void BasePage_Activity_20::ShowTime(std::int64_t end) const {
    Need("TimeRemain").SetActive(end != 0);
    if (end != 0) Need<TimeRemain>("TimeRemain/Text").SetRemain(end, "剩余@");
}

void Page_0_Activity_20::DoShow() {
    const std::vector<GameObject*> cards = Need("Rwd").Children();
    for (std::size_t i = 0; i < cards.size(); ++i) {
        // The number of cards is fixed by the layout: cards without a gift are hidden, and gifts
        // beyond the last card aren't shown.
        cards[i]->SetActive(i < Gifts().size());
        if (i < Gifts().size()) cards[i]->Need<ActivityGiftCard>().Show(Page(), Gifts()[i]);
    }
    // One time stands for the whole board, that of the last gift in its list. An empty list gives
    // 0, which hides the time.
    ShowTime(Gifts().empty() ? 0 : ActivityGiftCard::EndOf(Gifts().back()));
    Need<SkeletonGraphic>("Cat").Play(0, "Contact_1", true);
}
void Page_0_Activity_20::DoOnShowRwdSuccess() {
    // The page tells every board about a purchase, and this test picks the one that reacts. By
    // default pageId is 0 and OnBuyPage is -1, so a board that sets neither keeps still.
    if (pageId != OnBuyPage) return;
    auto& cat = Need<SkeletonGraphic>("Cat");
    // The animation runs twice and then goes back to the loop that DoShow started.
    cat.Play(0, "Success", false);
    cat.Queue(0, "Success", false);
    cat.Queue(0, "Contact_1", true);
}

void Page_2_Activity_20::Fields(FieldVisitor& field) {
    // Without the call of the base, pageId and OnBuyPage would no longer be among the fields of
    // this board.
    BasePage_Activity_20::Fields(field);
    field("catId", catId);
}
void Page_2_Activity_20::DoShow() {
    const std::vector<std::string> gifts = MyJsonUtils::ReadStringList(Page().GetActivityData().content->job, "stroeItemId");
    // The first id is the gift and the second the clothes, so with fewer than two the board is
    // left as it is.
    if (gifts.size() < 2) return;
    // The clothes may hold nothing for this cat; then it is shown without them.
    if (!ActivityGiftCard::Dress(Need<SkeletonGraphic>("Cat"), catId, gifts[1])) ShowCat(Need<SkeletonGraphic>("Cat"), catId);
    Need<ActivityGiftCard>("Gift").Show(Page(), gifts[0]);
    Need<ActivityGiftCard>("Clothes").Show(Page(), gifts[1]);
    ShowTime(ActivityGiftCard::EndOf(gifts[0]));
}

// Clothes for a cat that isn't here yet: is that meant?
void Page_3_Activity_20::DoShow() {
    const std::vector<GameObject*> rows = Need("Items").Children();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetActive(i < Gifts().size());
        if (i >= Gifts().size()) continue;
        const std::string id = Gifts()[i];
        const int cat = ActivityGiftCard::WhoWears(id);
        // The result isn't needed: when the gift has no clothes, cat is 0 and the figure stays as
        // it was.
        ActivityGiftCard::Dress(rows[i]->Need<SkeletonGraphic>("Cat"), cat, id);
        auto& card = rows[i]->Need<ActivityGiftCard>("Gift");
        card.Show(Page(), id);
        // This has to follow card.Show, which gives the same button a plain purchase. Here a cat
        // the player doesn't have leads to a question first, with buy as its action. Both ways
        // share buy, so the card is drawn again after either.
        card.Need<Button>("Buy").OnClick(this, [this, &card, id, cat] {
            const auto buy = [this, &card, id] { ActivityGiftCard::Buy(Page(), id, {&card, [this, &card, id] { card.Show(Page(), id); }}); };
            if (Data<PlayerCatsData>().CheckCat(cat)) buy();
            else SceneManager::ShowCommonMSGBox("是否确认购买", "目前还没有这个角色哦，是否仍要购买他的装扮呢？", BaseCommonMSGType(Page().Showing(), buy));
        });
    }
    ShowTime(Gifts().empty() ? 0 : ActivityGiftCard::EndOf(Gifts().back()));
}

void ActivityPageType_20::_InitData() {
    auto& carousel = Need<CarouselActor>("carousel");
    carousel.InitData(carousel.Need("View").Children(), false);
    carousel.onScrollToPage.Add(this, [this](int index) { SetBgm(index); });
    // The name is compared as a string while wiring, because equal literals needn't share one
    // address and the pointers alone would prove nothing.
    for (const char* arrow : {"btn_Next", "btn_Pro"}) OnTap(arrow, [&carousel, isNext = std::string(arrow) == "btn_Next"] { isNext ? carousel.DoScrollToNext() : carousel.DoScrollToPre(); });
    for (BasePage_Activity_20* board : Boards()) board->Init(*this);
}
std::vector<BasePage_Activity_20*> ActivityPageType_20::Boards() const { return Need("carousel/View").GetInChildren<BasePage_Activity_20>(); }
void ActivityPageType_20::_UpdateInfo() {
    // All boards are filled, not just the visible one, so scrolling needs no update of its own.
    for (BasePage_Activity_20* board : Boards()) board->DoShow();
}
void ActivityPageType_20::_DoShow() {
    QEventSystem::GetInstance().Register(ClientMessageConst::DoAfterStoreShowRwd, Showing(), [this](int, const Json&) {
        for (BasePage_Activity_20* board : Boards()) board->DoOnShowRwdSuccess();
    });
    // The call set in _InitData follows later scrolling; the music for the board that is open at
    // the start is chosen here.
    SetBgm(Need<CarouselActor>("carousel").OnShowCard());
}
void ActivityPageType_20::SetBgm(int index) {
    // This is a place in the carousel, not a pageId, so moving the boards around moves the music
    // to another one.
    constexpr int withMusic = 3;
    PlayMusic(index == withMusic ? itsMusic : "");
}

// --- a cat in its new clothes ---

void ActivityPageType_28::Fields(FieldVisitor& field) {
    field("_id_StoreItem_1", _id_StoreItem_1);
    field("catId", catId);
}
void ActivityPageType_28::_InitData() {
    Need<Button>("Cat").OnClick(this, [this] { SceneManager::GetInstance().OpenAnew(UIConstant::UI_Menu_CatHouse, {CatHouseMenu::Panel::dressRoom, catId}); });
    OnTap("btn_GetDress", [] { SceneManager::GetInstance().PushUIPanel("NewStoreMenu", {clothes}); });
}
void ActivityPageType_28::_DoShow() { PlayMusic(itsMusic); }
void ActivityPageType_28::_UpdateInfo() {
    // The cat appears without the gift's clothes when the gift holds none for catId.
    if (!ActivityGiftCard::Dress(Need<SkeletonGraphic>("Cat"), catId, _id_StoreItem_1)) ShowCat(Need<SkeletonGraphic>("Cat"), catId);
    ShowGifts(Object(), *this);
}

// --- four gifts and a time ---

void ActivityPageType_29::_InitData() {
    OnTap("btn_GetMore", [] { SceneManager::GetInstance().PushUIPanel("NewStoreMenu", {limitedGifts}); });
}
void ActivityPageType_29::_DoShow() { PlayMusic(itsMusic); }
void ActivityPageType_29::_UpdateInfo() {
    ShowGifts(Object(), *this);
    ShowCat(Need<SkeletonGraphic>("Cat"), catId, "Happy");
    const std::vector<ActivityGiftCard*> cards = Object().GetInChildren<ActivityGiftCard>();
    // The first card's gift gives the time for the whole page, so the layout must hold at least
    // one card, and its object's name must be the gift's id.
    const std::int64_t end = ActivityGiftCard::EndOf(cards.front()->Object().name);
    Need("End").SetActive(end != 0);
    if (end != 0) Need<TimeRemain>("End/Text").SetRemain(end, TextConst::Tip_Timeleft_Format);
}

// --- one that holds ten others ---

void ActivityPageType_32::_InitData() {
    OnTap("button_Go", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatsLottery, {"40"}); });
    OnTap("button_Preview", [] { SceneManager::GetInstance().PushUIPanel("NewStoreMenu", {clothes}); });
    OnTap("button_Buy", [this] { OnClickBtn_Buy(); });
    Need("button_Go").SetActive(SceneManager::HasMenu(UIConstant::UI_Menu_CatsLottery));
}
void ActivityPageType_32::_UpdateInfo() {
    const auto gift = ActivityGiftCard::Find(itemId);
    // The order decides: a pack that is bought, or isn't found, reads as bought even if all ten
    // gifts are owned too. Owning the ten one by one comes next, and only then is a price shown.
    Need<Text>("button_Buy/Text").SetText(!gift || ActivityGiftCard::IsBought(itemId) ? "已购买" : HasBoughtSubPack() == subSet ? "已全部拥有" : TextConst::Format_Price(gift->GetYuan(), "元 全部带走"));
    const std::vector<GameObject*> packs = Need("View/Viewport/Content").Children();
    // The ids run without a gap from 483 to 492, where i is 9. The list must hold at least ten
    // children, each with a card.
    for (int i = 0; i < subSet; ++i) packs[i]->Need<ActivityGiftCard>().Show(*this, std::to_string(firstOfSubSet + i));
}
int ActivityPageType_32::HasBoughtSubPack() {
    int bought = 0;
    // Each true adds 1, so the sum reaches subSet only when every single gift is bought.
    for (int i = 0; i < subSet; ++i) bought += ActivityGiftCard::IsBought(std::to_string(firstOfSubSet + i));
    return bought;
}
void ActivityPageType_32::OnClickBtn_Buy() {
    // Refused only when all ten are owned; with nine the pack can still be bought. A pack already
    // bought passes this test, because Buy answers that case itself.
    if (HasBoughtSubPack() == subSet && !ActivityGiftCard::IsBought(itemId)) return SceneManager::ShowCommonLineTip(TextConst::Tip_GiftCotain);
    ActivityGiftCard::Buy(*this, itemId, {Showing(), [this] { _UpdateInfo(); }});
}
