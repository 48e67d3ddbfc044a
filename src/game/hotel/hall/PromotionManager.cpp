/*
 * Runs a timed sales rush. A tap draws the guests and books their purchases, then asks the server;
 * the guests seen later only play that result out. Once it is granted, running_ is held, the hall
 * is stilled and StartPromotion raises the crowd, after which guests, comments and time bar start
 * together. When the bar is empty the board opens with takings_, and closing it settles the
 * promised deal. hall_ is taken before the request and running_ on its answer; the refusal drops
 * the first, OnEndPromotion both.
 */
#include "game/hotel/hall/PromotionManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/PromotionActivityPlayerData.h"
#include "game/guests/ShoppingManager.h"
#include "game/hotel/GuestPatrolManager.h"
#include "game/hotel/UIIndoor.h"
#include "game/hotel/hall/IndoorEffects.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "net/GameKbeManager.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr float frame = 1 / 20.0f;
constexpr int maxCount = 5, guestCount = 50, points = 25, row = 5, comments = 9;
constexpr const char *viewName = "GuestRush", *button = "UIButton/Promotion";
// Row n - 1 holds the places for n cats: three waiters stand at (174, 216), (97, 131) and (226,
// 131). A bigger maxCount needs another row here and more figures under Cats.
constexpr Vec2 catposList[maxCount][maxCount] = {{{173, 173}}, {{97, 173}, {226, 173}}, {{174, 216}, {97, 131}, {226, 131}}, {{168, 216}, {66, 216}, {214, 131}, {97, 131}},
                                                 {{150, 216}, {60, 173}, {218, 173}, {79, 113}, {192, 113}}};
// Fills columns of five from the top, odd points pushed 60 to the right. Point 7 is column 1,
// place 2 and odd, so it lies at (330 + 112 + 60, 250 - 96) = (502, 154).
Vec2 PointPos(int point) { return {330 + 112.0f * static_cast<float>(point / row) + 60.0f * static_cast<float>(point % 2), 250 - 48.0f * static_cast<float>(point % row)}; }
}  // namespace

void PromotionManager::Enter(UIIndoor& hall) {
    uiIndoor = &hall;
    shoppingManager = FindManager<ShoppingManager>();
    running_.reset();
    hall_.reset();
    Object().SetActive(false);
    hall.layoutParent->SetActive(true);
    hall.Need<Button>(button).OnClick(hall.Showing(), [this] { ReqPromotion(); });
    ShowButton();
    TimeUtils::GetInstance().AddInterval(hall.Showing(), [this](int) { ShowButton(); }, {.time = 1});
}
void PromotionManager::ShowButton() {
    GameObject& content = uiIndoor->Need(std::string(button) + "/Content");
    const bool cools = Data<PromotionActivityPlayerData>().GetLeftColdTime() > 0 && Data<PromotionActivityPlayerData>().GetLeftTimes() > 0;
    content.Need<Text>("Word").SetText("促销 " + std::to_string(Data<PromotionActivityPlayerData>().GetLeftTimes()) + "/" + std::to_string(PromotionActivityPlayerData::timesADay));
    content.Need("Mask").SetActive(cools);
    if (!cools) return;
    std::string left = Data<PromotionActivityPlayerData>().GetLeftColdTimeStr();
    MyStringUtil::ReplaceAll(left, "时", "时\n");
    content.Need<Text>("Mask/Text").SetText(left);
}

void PromotionManager::ReqPromotion() {
    if (!Data<PromotionActivityPlayerData>().CanUse()) return SceneManager::ShowCommonLineTip(Data<PromotionActivityPlayerData>().GetLeftTimes() ? "店员们还在喘气，过会儿再来吧~" : "今天已经促销三次啦，明天再来~");
    if (shoppingManager->GetAllLeftItemAmount() < 1) return void(SceneManager::GetInstance().PushUIPanel("PromotionTip"));
    // hall_ is taken before anything is drawn and stays held across the server's answer. kept
    // lasts until this function returns, so it spans both the records that DrawGuests makes and
    // the request.
    hall_ = uiIndoor->Work();
    const auto kept = GameKbeManager::GetInstance().Keep();
    DrawGuests();
    const auto refused = [this] {
        // Takes back what DrawGuests wrote: a purchase of 3 is met by a record of -3 with the same
        // type, item and time. The list has to be walked before it is cleared.
        for (const GuestPtr& guest : guestDataList) Record(*guest, -guest->GetBuyCount());
        guestDataList.clear();
        shoppingManager->DropPromised();
        hall_.reset();
        SceneManager::ShowCommonLineTip("促销没有开始，过会儿再试试吧~");
    };
    Data<PromotionActivityPlayerData>().ReqPromotion(uiIndoor->Showing(), [this](Lock::Hold running) {
        // From here IsInPromotion is true. The patrol, the cats' words and the layout that stop
        // here start again in OnEndPromotion, so a step added here needs its counterpart there.
        running_ = std::move(running);
        uiIndoor->touchManager->stopInteract();
        uiIndoor->catWordManager->StopAllCatWord();
        uiIndoor->Object().Need<GuestPatrolManager>().ReleaseManager();
        uiIndoor->layoutParent->SetActive(false);
        uiIndoor->indoorButtonsAndMsg.HideUI([this] { StartPromotion(); });
    }, refused);
}

void PromotionManager::StartPromotion() {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/fever");
    Object().SetActive(true);
    InitWaiter();
    Image& smog = Need<Image>("Smog");
    smog.color.a = 0;
    GameObject &crowd = Need("Crowd"), &bar = Need("TimeBar");
    crowd.SetAnchoredPosition({0, -150});
    bar.SetActive(true);
    Need<Image>("TimeBar/Mask").fillAmount = 1;
    Sequence(uiIndoor->Showing()).Append(Tween::MoveY(crowd, 0, 0.5f).With(Ease::OutBack)).Join(Tween::Alpha(smog, 0.6f, 0.5f)).OnComplete([this, &crowd] {
        // The bobbing has no end of its own; it hangs on the crowd's current use, which BeginUse
        // in OnCloseCountMenu replaces before the crowd sinks away.
        Sequence(UseOf(crowd)).Append(Tween::MoveY(crowd, -14, 0.18f)).Append(Tween::MoveY(crowd, 0, 0.18f)).Loops(-1);
        InitGuestList();
        InitGossipList();
        const auto runOut = [this](float left) { Need<Image>("TimeBar/Mask").fillAmount = left; };
        Sequence(uiIndoor->Showing()).Append(Tween::Value(uiIndoor->Showing(), 1, 0, PromotionTime, runOut)).OnComplete([this] { DoAfterPromotion(); });
    });
}

void PromotionManager::InitWaiter() {
    const std::vector<int>* cats = Data<RoomsData>().GetCatInRoom("1_1");
    waiters_ = cats ? *cats : std::vector<int>();
    // Zeros are empty seats, and dropping them closes the gaps: {4, 0, 9} becomes {4, 9}. From
    // then on an index in waiters_ is a figure's number, by which DoAction finds the tipped cat.
    std::erase(waiters_, 0);
    waiters_.resize(std::min<std::size_t>(waiters_.size(), maxCount));
    for (std::size_t k = 0; k < maxCount; ++k) {
        GameObject& figure = Need("Cats/" + std::to_string(k));
        figure.SetActive(k < waiters_.size());
        if (k >= waiters_.size()) continue;
        figure.SetAnchoredPosition(catposList[waiters_.size() - 1][k]);
        auto& cat = figure.Need<SkeletonGraphic>("Cat");
        CommonUtils::SetCatSpine(cat, waiters_[k], true);
        cat.Play(0, "Idle_2", true);
        Sequence(uiIndoor->Showing()).Wait(Random::Range(0.0f, 2.0f)).AppendCall([&cat] { cat.Play(0, "Idle_1", true); });
    }
}

// --- the guests come in waves ---

// What all of them buy is decided before the server counts the rush, and reaches the disk together with the question: a game that ends then is paid
// at its next start.
void PromotionManager::DrawGuests() {
    guestDataList.clear();
    takings_ = {};
    Deal deal;
    for (int i = 0; i < guestCount; ++i) {
        const GuestPtr guest = shoppingManager->CreateGuest(true);
        if (!guest) break;
        guestDataList.push_back(guest);
        // A tip counts even where the guest buys nothing, so it is added before the test for a
        // purchase.
        if (guest->isTipCustom) takings_.TipDic[guest->waiterId] += guest->tipValue;
        if (!guest->isConfirmBuy) continue;
        takings_.ProductDic[guest->buyItemID] += guest->costValue;
        deal.goods[guest->buyItemID] += guest->GetBuyCount();
        Record(*guest, guest->GetBuyCount());
    }
    deal.gold = takings_.TotleValue();
    shoppingManager->Promise(deal);
}
void PromotionManager::Record(const GuestData& guest, int count) const {
    if (guest.isConfirmBuy) shoppingManager->BuyItem(guest.customType, guest.buyItemID, guest.createTime, count);
}
void PromotionManager::InitGuestList() {
    Sequence waves(uiIndoor->Showing());
    for (int i = 0; i < static_cast<int>(guestDataList.size()); ++i) {
        const GuestPtr guest = guestDataList[i];
        const int point = i % points;
        // A column starts 8 frames after the one before it, and the second wave 5 * 8 + 23 = 63
        // frames after the first. Guest 31 has point 6, column 1 of the second wave, so it sets
        // out at frame 8 + 63 = 71, or 3.55 s at 20 frames a second.
        const auto frames = static_cast<float>(point / row * 8 + (points / row * 8 + 23) * (i / points));
        waves.InsertCall(frames * frame, [this, guest, point] { SpawnForPromotion(guest, point); });
    }
}
void PromotionManager::SpawnForPromotion(const GuestPtr& guest, int point) {
    constexpr float way = 456, walkTime = 6 * frame, delay = 2 * frame;
    const CustomData* kind = CustomLoader::Find(guest->customType);
    if (!IsInPromotion() || !kind) return;
    GameObject& view = ObjectPool::Instance().SpawnUnder(Need("GuestList"), "/Indoor", viewName);
    view.SetLocalScale(1);
    view.SetAnchoredPosition(PointPos(point) + Vec2{way, 0});
    auto& figure = view.Need<SkeletonGraphic>("Skg");
    figure.startSkin = "C" + std::to_string(kind->resID);
    figure.Rebuild();
    figure.Play(0, "Walk", true);
    // Earlier columns wait longer at their places: column 0 arrives at frame 6 and waits 8, column
    // 4 arrives at 32 + 6 = 38 and doesn't wait. So the columns react at frames 14, 20, 26, 32 and
    // 38 of their wave.
    Sequence(UseOf(view))
        .Append(Tween::MoveBy(view, {-way, 0}, walkTime))
        .AppendCall([&figure] { figure.Play(0, "Idle", true); })
        .Wait(delay * static_cast<float>(points / row - point / row - 1))
        .AppendCall([this, guest, &view] { DoAction(guest, view); });
}
void PromotionManager::DoAction(const GuestPtr& guest, GameObject& view) {
    auto& effects = uiIndoor->Object().Need<IndoorEffects>();
    const auto waiter = std::find(waiters_.begin(), waiters_.end(), guest->waiterId);
    if (guest->isTipCustom && waiter != waiters_.end()) effects.PlayBuyEffect(Need("Cats/" + std::to_string(waiter - waiters_.begin()) + "/EF"), {"GetTip#0"});
    if (guest->isConfirmBuy) effects.PlayBuyEffect(view.Need("BuyEffect"), guest->GetAnimationString());
    SpineUtils::PlayAnimMulitTimeWithComplateCall(&view.Need<SkeletonGraphic>("Skg"), UseOf(view), 0, "Happy", 1, [&view] {
        Sequence(UseOf(view)).Append(Tween::Scale(view, 1.2f, 0.1f)).Append(Tween::Scale(view, 1, 0.1f)).Append(Tween::Scale(view, 0, 0.15f)).OnComplete([&view] { ObjectPool::Instance().Unspawn(&view); });
    });
}

// --- what they say ---

std::string PromotionManager::getGossip() const {
    const int text = Random::Range(0, 3);
    // Range stops short of its upper end: 0 praises the goods, 2 the decoration and 1 a cat.
    // Without waiters, or without an entry in the table, a general word replaces the cat's name.
    if (text != 1) return text ? "我喜欢这家旅馆的装修" : "我太喜欢这里的商品了";
    const int cat = waiters_.empty() ? 0 : Random::Any(waiters_);
    const CatInfo_BaseInfo* info = cat ? Table<CatsInfoLoader>().GetBaseInfo(cat) : nullptr;
    return (info ? info->name : "猫猫") + "真是太可爱了！";
}
void PromotionManager::InitGossipList() {
    // The texts are all chosen now and kept for the board, while the bubbles follow every half
    // second. The last one starts at 4 s and is gone at 5 s, within the default six of
    // PromotionTime.
    commentDic.clear();
    Sequence talk(uiIndoor->Showing());
    for (int i = 0; i < comments; ++i) {
        const int type = Data<DailyEventPlayerData>().GetRandomCustomType();
        const std::string text = getGossip();
        commentDic.emplace_back(type, text);
        talk.InsertCall(0.5f * static_cast<float>(i), [this, text, i] { CreateAGossip(text, i % 2 == 1); });
    }
}
void PromotionManager::CreateAGossip(const std::string& text, bool isLeft) {
    GameObject& bubble = ObjectPool::Instance().SpawnUnder(Need("GossipList"), "/Indoor", "Gossip");
    auto& group = bubble.Need<CanvasGroup>();
    bubble.Need<Text>("Text").SetText(text);
    bubble.SetLocalPosition({isLeft ? -60.0f : 60.0f, -40});
    group.alpha = 1;
    Sequence(UseOf(bubble)).Append(Tween::LocalMoveY(bubble, 60, 1)).Insert(0.7f, Tween::Alpha(group, 0, 0.3f)).OnComplete([&bubble] { ObjectPool::Instance().Unspawn(&bubble); });
}

// --- the end ---

void PromotionManager::DoAfterPromotion() {
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_hotel);
    NewPlayerTaskPlayerData::UpdateTask(NewPlayerTaskTypeEnum::Custom, 1);
    Need("TimeBar").SetActive(false);
    Sequence(uiIndoor->Showing()).Append(Tween::Alpha(Need<Image>("Smog"), 0, 0.1f));
    ObjectPool::Instance().UnspawnAllInSubPool(viewName);
    guestDataList.clear();
    takings_.CommentDic = commentDic;
    const auto close = [this] { OnCloseCountMenu(); };
    SceneManager::GetInstance().PushUIPanel("PromotionActivityCountMenu", {takings_, OwnedCall<>(uiIndoor->Showing(), close)});
}

// Refused, it ends without a payment; nothing sold, the tips are still paid.
void PromotionManager::OnCloseCountMenu() {
    GameObject& crowd = Need("Crowd");
    BeginUse(crowd);
    Sequence(uiIndoor->Showing()).Append(Tween::MoveY(crowd, -150, 0.4f).With(Ease::InBack));
    // The answer may come after the hall is gone, so the copied Ref is tested before any member is
    // read. A rush that Enter has reset meanwhile isn't ended again.
    shoppingManager->SettlePromised([this, hall = uiIndoor](bool) {
        if (hall && IsInPromotion()) OnEndPromotion();
    });
}
// Gives the hall back before the two locks go. ShowButton runs at once, so the new wait shows
// without the delay of the next tick.
void PromotionManager::OnEndPromotion() {
    Object().SetActive(false);
    uiIndoor->layoutParent->SetActive(true);
    uiIndoor->Object().Need<GuestPatrolManager>().InitManager(*uiIndoor, false);
    uiIndoor->catWordManager->StartAllCatWord();
    uiIndoor->indoorButtonsAndMsg.UnHideUI();
    running_.reset();
    hall_.reset();
    ShowButton();
}
