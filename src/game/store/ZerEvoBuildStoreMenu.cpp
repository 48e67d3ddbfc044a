/*
 * Sells two gifts singly or together below a slideshow with two modes of three pictures. The
 * buttons are worked out anew from the purchases when the menu opens, gets new data or a payment
 * succeeds. Fade puts the next picture into the back image, blends it in and then hands it to the
 * front, so between fades only the front is visible. OnFrame turns the pages while no fade runs.
 */
#include "game/store/ZerEvoBuildStoreMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/StoreLoader.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *milkTea = "469", *cake = "444", *both = "462";
constexpr const char *front = "Content/Board/Front", *back = "Content/Board/Back";
constexpr int pages = 3;
constexpr float pageTime = 3;

bool IsBought(const char* id) {
    const ShopItemPtr gift = Table<StoreLoader>().FindShopItem(id);
    return gift && StoreLoader::CheckGiftBuyOver(*gift);
}
}  // namespace

void ZerEvoBuildStoreMenu::InitData() {
    GrowOutOf("AnniversaryActivityBtn");
    Need<Button>("Content/SwitchMode").OnClick(this, [this] {
        // A tap during a mode change is ignored, but a page turn in progress is cut short, since
        // Fade kills it.
        if (fade_.Active() && isModeChange_) return;
        currMode = 1 - currMode;
        // Set before Fade, which reads it to restart the page timer and, at its end, to change the
        // titles.
        isModeChange_ = true;
        Fade(0.3f);
    });
    for (const auto& [button, id] : {std::pair{"Content/Buy_MilkTee", milkTea}, {"Content/Buy_Ceek", cake}, {"Content/Buy_All", both}}) {
        Need<Button>(button).OnClick(this, [this, id = id] { Buy(id); });
        const ShopItemPtr gift = Table<StoreLoader>().FindShopItem(id);
        if (gift) Need<Text>(button + std::string("/Price")).SetText("￥ " + std::to_string(gift->GetYuan()));
    }
}
void ZerEvoBuildStoreMenu::DoOnEntering(const Args&) {
    SetBuyState();
    SetFirstMode();
    PlayMusic("event:/MainBGM/redBeanBGM");
}

void ZerEvoBuildStoreMenu::SetBuyState() {
    // The bundle counts as all, and so do the two gifts bought one by one. With only the milk tea
    // bought, its bought sign and the cake's button show, and the other three nodes hide.
    const bool hasMilkTea = IsBought(milkTea), hasAll = IsBought(both) || (hasMilkTea && IsBought(cake));
    Need("Content/Bought_All").SetActive(hasAll);
    Need("Content/Bought_MilkTee").SetActive(!hasAll && hasMilkTea);
    Need("Content/Buy_Ceek").SetActive(!hasAll && hasMilkTea);
    Need("Content/Buy_MilkTee").SetActive(!hasMilkTea && !hasAll);
    Need("Content/Buy_All").SetActive(!hasMilkTea && !hasAll);
}
void ZerEvoBuildStoreMenu::Buy(const char* id) {
    const ShopItemPtr gift = Table<StoreLoader>().FindShopItem(id);
    // Asked at the tap, because the sale may end while the menu is open.
    if (!gift || !gift->IsOnSale()) return SceneManager::ShowCommonLineTip("活动礼包已结束");
    PopUp<CommonSelectPayTypeMenu>().DoShow(Name_UI, gift, {Showing(), [this](const Json&) { SetBuyState(); }});
}

// --- pictures ---

void ZerEvoBuildStoreMenu::SetFirstMode() {
    // A fade still running from before has to go first, or its steps would write over the images
    // set below.
    fade_.Kill();
    currMode = currPage = 0;
    timer_SwitchPage = 0;
    isModeChange_ = false;
    ShowMode();
    Need<Image>(front).SetSprite(Pictures::Find("store/build_0"));
    Need<CanvasGroup>(front).alpha = 1;
    Need<CanvasGroup>(back).alpha = 0;
}
void ZerEvoBuildStoreMenu::ShowMode() {
    for (const char* part : {"Content/Title", "Content/SwitchMode"})
        for (int mode = 0; mode < 2; ++mode) Need(part).Child(mode).SetActive(mode == currMode);
}
void ZerEvoBuildStoreMenu::Fade(float time) {
    fade_.Kill();
    // Gives the first picture of the new mode its full time.
    if (isModeChange_) timer_SwitchPage = 0;
    // The page stays the same across modes: page 1 is picture 1 in mode 0 and 1 + 3 * 1 = 4 in
    // mode 1, so the numbers run from 0 to 5.
    Need<Image>(back).SetSprite(Pictures::Find("store/build_" + std::to_string(currPage + pages * currMode)));
    fade_ = Sequence(Showing());
    fade_.Append(Tween::Value(Showing(), 0, 1, time, [this](float part) {
        Need<CanvasGroup>(front).alpha = 1 - part;
        Need<CanvasGroup>(back).alpha = part;
    }));
    fade_.AppendCall([this] {
        // The front takes over the picture and the full alpha in the same call, so the swap can't
        // be seen.
        Need<Image>(front).SetSprite(Need<Image>(back).sprite);
        Need<CanvasGroup>(front).alpha = 1;
        Need<CanvasGroup>(back).alpha = 0;
        // Clears the flag and reads it in one go. The titles follow at the end of the fade, not at
        // the tap, and a plain page turn leaves them alone.
        if (std::exchange(isModeChange_, false)) ShowMode();
    });
}
void ZerEvoBuildStoreMenu::OnFrame() {
    UIBase::OnFrame();
    // The timer stands still during a fade, so a picture rests for the full 3 s after it has come
    // in.
    if (fade_.Active()) return;
    timer_SwitchPage += Time::Delta();
    if (timer_SwitchPage < pageTime) return;
    timer_SwitchPage = 0;
    // Runs 0, 1, 2 and back to 0 within the current mode.
    currPage = (currPage + 1) % pages;
    Fade(0.5f);
}
