/*
 * Asks whether to use an item and reports the choice after the dialog has gone. DoShow stores both
 * possible answers and fills the view; a button moves one of them into given through DoHideAni,
 * and Answer raises it when the closing animation ends. A change of the items refreshes an open
 * dialog, so a purchase shows up without asking again.
 */
#include "game/items/CommonUseItemMenu.h"

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/tables/CommonDataLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

void CommonUseItemMenu::InitData() {
    Need<Button>("Content/DoneBtn").OnClick(this, [this] { DoHideAni(std::move(doneCall)); });
    Need<Button>("Content/CancleBtn").OnClick(this, [this] { DoHideAni(std::move(cancleCall)); });
    // Passes no answer, so closing this way calls neither done nor cancle.
    Need<Button>("Content/Close").OnClick(this, [this] { DoHideAni(); });
    Need<Button>("Content/BuyBtn").OnClick(this, [this] { buyRenameTicket(this); });
    QEventSystem::GetInstance().Register(ClientMessageConst::itemModifySuccess, this, [this](int, const Json&) {
        if (Object().ActiveSelf()) RefreshView();
    });
    SetActive(false);
}

void CommonUseItemMenu::DoShow(const std::string& useItemID, const Owner& owner, std::function<void()> done, std::function<void()> cancle, const std::string& question) {
    GameObject& content = Need("Content");
    TimeUtils::GetInstance().RemoveInterval(&content);
    Answer();                     // an earlier question that is still closing gives its answer now, not over the new one
    // Must follow Answer, which empties both signals and would wipe the new ones.
    doneCall.Set(owner, std::move(done));
    cancleCall.Set(owner, std::move(cancle));
    itemID = useItemID;
    title = question;
    RefreshView();
    SetActive(true);
    // The buttons stay locked until the opening animation is over.
    CommonUtils::SetCanvasInteract(content, false);
    CommonAnimation::DoShowShakeWithX(content, {this, [&content] { CommonUtils::SetCanvasInteract(content, true); }});
}

void CommonUseItemMenu::RefreshView() {
    // May be null for an unknown id; the texts then do without name and detail.
    const Item* item = Table<AdvBonusLoader>().GetItem(itemID);
    const int amount = Data<ItemPlayerData>().GetItemAmount(itemID);
    const std::string name = item ? item->name : "", owned = "\n已拥有 " + std::to_string(amount) + " x “" + name + "”";
    const bool skipsAdverts = itemID == Const::SkipAdTicketId;
    Need<Image>("Content/ItemInfoBG/ItemIcon").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID));
    Need<Text>("Content/Title").SetText(!title.empty() ? title : skipsAdverts ? "是否使用遥控器跳过一次广告？" : "是否使用" + name + (item ? CommonDataLoader::GetLanguageContent(item->useContentKey) : "") + "?");
    Need<Text>("Content/Info").SetText((skipsAdverts ? "使用后可跳过广告，并直接获得奖励" : item ? item->detail : "") + owned);
    Need("Content/Close").SetActive(skipsAdverts);  // there the other button plays the advert
    Need<Button>("Content/CancleBtn").back = !skipsAdverts;
    Need<Text>("Content/CancleBtn/Text").SetText(skipsAdverts ? "看广告" : "取消");
    // With no rename ticket left, the buy button takes the place of the use button. Any other item
    // at amount 0 keeps the use button, but grey and without effect.
    const bool isForSale = amount < 1 && itemID == Const::ReNameTicketId;
    Need("Content/BuyBtn").SetActive(isForSale);
    auto& use = Need<Button>("Content/DoneBtn");
    use.SetActive(!isForSale);
    use.interactable = amount > 0;
    use.Need<Image>("").SetSprite(Pictures::Find(amount > 0 ? "ui/button" : "ui/button_grey"));
}

void CommonUseItemMenu::DoHideAni(Signal<> answer) {
    // Kept in a member rather than in the animation's call, so DoShow can deliver it early when
    // the next question arrives.
    given = std::move(answer);
    CommonUtils::SetCanvasInteract(Need("Content"), false);
    CommonAnimation::DoHideShakeWithX(Need("Content"), {this, [this] { Answer(); }});
}
void CommonUseItemMenu::Answer() {
    SetActive(false);
    doneCall = cancleCall = {};
    // Everything is cleared before the raise, so a listener may call DoShow again: the Answer in
    // there finds given empty, and the new answers are not wiped afterwards.
    std::exchange(given, {}).Raise();
}
