/*
 * The scenes for a choice, an ending and a failure. A choice returns the number of the tapped
 * option to the menu. An ending tells the menu that the event is over, reports it to the server
 * and turns over the reward cards from the reply; a failure only tells the menu. In each of them a
 * flag or running animation holds taps back until everything is in place, and then OnEndScene
 * hands control back to the menu.
 */
#include "game/hotelevents/HotelEventScenes.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/hotelevents/CommonHotelEventAni.h"
#include "game/hotelevents/HotelEventPlayerData.h"
#include "game/items/Item.h"
#include "game/items/ItemPictures.h"
#include "game/items/RewardItem.h"
#include "net/GameKbeManager.h"
#include "ui/widgets/ObjectPool.h"

using namespace CommonHotelEventAni;

namespace {
// How rare it is: of cats and items.
SpritePtr BadgeOf(const RewardItem& reward) {
    // The item's level goes first, then that of the cat whose piece it is. Other rewards have no
    // badge and give null.
    const Item* item = reward.GetRwdItem();
    const CatInfo_BaseInfo* cat = reward.rewardType == RewardType::CatPiece ? Table<CatsInfoLoader>().GetBaseInfo(reward.GetCatId()) : nullptr;
    return item || cat ? ResManager::GetSprite(ResType::Level_Left_2, static_cast<int>(item ? item->level : cat->level)) : nullptr;
}
}  // namespace

// --- a choice ---

void HotelEventScene_Select::Fields(FieldVisitor& field) {
    field("sprite_OpBG1", sprite_OpBG1);
    field("sprite_OpBG2", sprite_OpBG2);
}

void HotelEventScene_Select::OnUpdateScene(const HotelEventProcessRef& process, bool) {
    // Stays set until the last button has arrived, so no option can be taken while others are
    // still coming.
    isAnim = true;
    const HotelEventSpeaker speaker(process.data.role);
    auto& role = Need<SkeletonGraphic>("Roles/Role");
    role.Object().SetActive(!speaker.spineName.empty());
    if (!speaker.spineName.empty()) {
        // Mirrored in the same way as a figure on the left of a talk.
        ShowRole(role, speaker.spineName, !speaker.spineName.starts_with("Cat"), process.data.ani, process.data.oneShotAni);
        DoRoleShow(role.Object());
    }
    Need<Text>("NormalContent/Normal/Text").SetText(TextOf(process));
    DoDialogShow(Need("NormalContent/Normal"));

    const std::vector<std::string> texts = Table<HotelEventLoader>().GetOptionLang(process.Key());
    const auto& options = process.data.optionList;
    const std::vector<GameObject*> buttons = Need("Options").Children();
    // Options beyond the number of buttons in the template are not shown, and spare buttons are
    // switched off.
    const std::size_t count = std::min(options.size(), buttons.size());
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->SetActive(i < count);
        if (i >= count) continue;
        // Options are numbered from 1, as the menu expects. A missing text leaves the button empty
        // but usable.
        SetOption(*buttons[i], options[i], i < texts.size() ? texts[i] : "", static_cast<int>(i) + 1);
        // The buttons start 0.1 seconds apart: three of them at 0, 0.1 and 0.2. Only the last one
        // clears isAnim. There is at least one option, since the menu turns away a choice without
        // any.
        DoDialogShow(*buttons[i], i + 1 < count ? Done() : Done{this, [this] { isAnim = false; }}).Delay(0.1f * static_cast<float>(i));
    }
}

// A button has three layouts, plain, item and cat, of which one is on. All three are set each
// time, because the button may have shown another kind before.
void HotelEventScene_Select::SetOption(GameObject& button, const HotelEventProcessOption& option, const std::string& text, int number) {
    const bool isItem = option.type == HotelEventProcessOptionType::Item, isCat = option.type == HotelEventProcessOptionType::Cat;
    button.Need<Image>().sprite = isItem || isCat ? sprite_OpBG2 : sprite_OpBG1;
    button.Need("Text").SetActive(!isItem && !isCat);
    button.Need("Item").SetActive(isItem);
    button.Need("Cat").SetActive(isCat);
    button.Need<Text>(isItem ? "Item/Text" : isCat ? "Cat/Text" : "Text").SetText(text);
    if (isItem) {
        const RewardItem item(option.item);
        button.Need<Image>("Item/Icon").SetSprite(item.GetRwdItemSprite());
        button.Need<Text>("Item/Count").SetText("x" + item.GetRwdItemNumStr());
    }
    if (isCat) {
        const CatInfo_BaseInfo* cat = Table<CatsInfoLoader>().GetBaseInfo(option.cat);
        button.Need<Image>("Cat/Icon").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(option.cat)));
        // A cat that the table doesn't know gets no name.
        button.Need<Text>("Cat/Name").SetText(cat ? cat->name : "");
    }
    button.Need<Button>().OnClick(this, [this, number] {
        if (!isAnim) Menu().OnEndScene(number);
    });
}

// --- an ending ---

void HotelEventScene_End::Fields(FieldVisitor& field) {
    field("posy_Title_WithRwd", posy_Title_WithRwd);
    field("posy_Title", posy_Title);
}

void HotelEventScene_End::OnUpdateScene(const HotelEventProcessRef& process, bool) {
    // Set before the request, because a refusal on this side calls the failure callback at once
    // and clears it; set afterwards, it would block taps for good.
    isAsking_ = true;
    for (const char* part : {"Cat", "Raw", "Cheer", "TapTip"}) Need(part).SetActive(false);
    // Shown unless this event is the last of its chain.
    Need("ToBeContinued").SetActive(!Table<HotelEventLoader>().IsGroupEnd(Menu().Event()));
    // Over, and on its way to the server: both reach the disk in one write.
    const auto kept = GameKbeManager::GetInstance().Keep();
    HotelEventMenu& menu = Menu();
    // The event counts as over for its pool even if the server refuses the ending.
    menu.OnReqComplate();
    // The reply may come when the scene no longer exists, so both callbacks test this first.
    const Ref scene(this);
    Data<HotelEventPlayerData>().Req_ComplateEvent(
        Menu().Event().refId, process.data.endKey, &menu,
        [scene](const Json& reply) {
            if (!scene) return;
            scene->isAsking_ = false;
            // If the player has left meanwhile, the cards are not laid out.
            if (scene->Object().ActiveInHierarchy()) scene->TryShowRwd(MyJsonUtils::ReadRewardItemList(reply, "rwd"));
        },
        [scene] {
            if (!scene) return;
            scene->isAsking_ = false;
            // After a refusal there are no rewards, but the tip still appears and a tap leads out.
            scene->OnComplete();
        });
}

void HotelEventScene_End::TryShowRwd(const std::vector<RewardItem>& rewards) {
    GameObject& title = Need("Cat");
    for (const char* part : {"Cat", "Cheer"}) Need(part).SetActive(true);
    Need("Raw").SetActive(!rewards.empty());
    DoImageAnim(Need("Raw"));
    // The title takes one of two heights, to leave room for the cards when there are some.
    title.SetAnchoredPosition({title.AnchoredPosition().x, rewards.empty() ? posy_Title : posy_Title_WithRwd});
    title_ = DoDialogShow(title, {this, [this, none = rewards.empty()] {
        // With rewards the tip waits for the cards, and LoadRewards calls OnComplete after the
        // last has turned.
        if (none) OnComplete();
    }});
    if (!rewards.empty()) LoadRewards(rewards);
}

void HotelEventScene_End::LoadRewards(const std::vector<RewardItem>& rewards) {
    ClearRewards();
    // The gap between cards grows with their number. Three cards have a beat of 0.3 and start to
    // turn at 0.3, 0.6 and 0.9 seconds; the last is open at 1.13.
    const float beat = 0.1f * static_cast<float>(rewards.size());
    flips_ = Sequence(this);
    for (const RewardItem& reward : rewards) {
        GameObject& card = ObjectPool::Instance().SpawnUnder(Need("Rwds"), "/HotelEvent", "HotelEventRwd");
        rwdCards.emplace_back(&card);
        GameObject &front = card.Need("Card"), &back = card.Need("Back");
        reward.ShowOn(front);
        front.Need<Image>("Lv").SetSprite(BadgeOf(reward));
        // Cards come from a pool and may have been left open, so each is put back to its closed
        // state: the front without width, the back at full size.
        front.SetLocalScale({0, 1});
        back.SetLocalScale(1);
        // The reward is copied into the callback, as the list it comes from is gone once the reply
        // has been handled.
        front.Need<Button>().OnClick(UseOf(card), [reward] { reward.OnClick(); });
        const float at = beat * static_cast<float>(rwdCards.size());
        // The back narrows to nothing in 0.08 seconds, and only then does the front widen in 0.15,
        // which looks like one card turning.
        flips_.Insert(at, Tween::ScaleX(back, 0, 0.08f)).Insert(at + 0.08f, Tween::ScaleX(front, 1, 0.15f));
    }
    flips_.OnComplete([this] { OnComplete(); });
}
void HotelEventScene_End::OnComplete() {
    Need("TapTip").SetActive(true);
    DoHint(Need("TapTip"));
}
void HotelEventScene_End::ClearRewards() {
    // A card that no longer exists is passed over; the others return to the pool for the next
    // ending.
    for (const auto& card : rwdCards)
        if (card) ObjectPool::Instance().Unspawn(card.Get());
    rwdCards.clear();
}
void HotelEventScene_End::OnClickNext() {
    // Waits for the server's answer, the title and the cards. After a refusal neither animation
    // was started by this ending, so the answer alone opens the way.
    if (!isAsking_ && !title_.Active() && !flips_.Active()) Menu().OnEndScene();
}

// --- a failure ---

void HotelEventScene_Fail::OnUpdateScene(const HotelEventProcessRef&, bool) {
    // No completion is requested from the server here, so this scene adds neither an ending nor a
    // count.
    isAnim = true;
    Menu().OnReqComplate();
    DoDialogShow(Need("Cat"), {this, [this] { isAnim = false; }});
}
void HotelEventScene_Fail::OnClickNext() {
    if (!isAnim) Menu().OnEndScene();
}
