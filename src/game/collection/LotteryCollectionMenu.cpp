/*
 * Shows the suits of cats as a scrolling list and, after a tap on a card, one suit on a page of
 * its own with its cats and three mission chests. The two menus share no fields: the list passes
 * only the suit's id, and both read progress from SuitProgress and chest states from
 * CollectionPlayerData. The list folds and switches its BG off before the page is pushed, and
 * unfolds again when it resumes. Both redraw on resuming, since cats and chests may have changed
 * meanwhile.
 */
#include "game/collection/LotteryCollectionMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/cats/CatCards.h"
#include "game/collection/BookMotion.h"
#include "game/collection/CollectionLoader.h"
#include "game/collection/CollectionPlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPictures.h"
#include "game/sharing/ShareUtils.h"
#include "sdk/ChannelConfig.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/effects/ImageShaders.h"
#include "ui/lists/LoopScroll.h"
#include "ui/widgets/UITools.h"

namespace {
std::string Percent(int percent) { return std::to_string(percent) + "%"; }

void ShowFace(const GameObject& head, int catId, bool owned) {
    head.Need<Image>("Cat").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(catId)));
    head.Need<SetCatInBarShader>("Cat").SetShaderFlag(owned);
}
}  // namespace

// --- the list ---

void LotteryCollectionMenu::InitData() {
    ScrollView& list = Need<ScrollView>("BG/Scroll View");
    list.onScroll.Add(this, [this](Vec2 place) {
        // The two marks depend on the scroll place, with a margin of 0.02 at each end: at 0.5 both
        // show, at 0.99 only B1, at 0.01 only T1.
        Need("BG/T1").SetActive(place.y < 0.98f);
        Need("BG/B1").SetActive(place.y > 0.02f);
    });
}
void LotteryCollectionMenu::DoOnEntering(const Args&) {
    Need("BG").SetActive(true);
    Need("BG/T1").SetActive(false);
    ShowSuits();
}
void LotteryCollectionMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    Need<Text>("BG/Percent/Text").SetText(Percent(CollectionPlayerData::GetCollectionProcess_Hotel()));
    Need<LoopScroll>("BG/Scroll View").RefreshCells();
    // BG is inactive here if a tapped card folded the list away, so the opening motion has to be
    // played again. If the list never folded, nothing moves.
    if (!Need("BG").ActiveSelf()) DoEnteringAnimation([work = Work()] {});
}

void LotteryCollectionMenu::ShowSuits() {
    const auto& suits = Table<CollectionLoader>().GetSuitData();
    Need<Text>("BG/Percent/Text").SetText(Percent(CollectionPlayerData::GetCollectionProcess_Hotel()));
    // Card i shows the i-th entry in the table's own order. The callback holds a reference to the
    // table, not a copy, so the table must stay alive and unchanged in order while cards are
    // filled.
    Need<LoopScroll>("BG/Scroll View").Show(static_cast<int>(suits.Size()), Showing(), [this, &suits](GameObject& card, int i) { ShowSuit(card, (suits.begin() + i)->second); });
}
void LotteryCollectionMenu::ShowSuit(GameObject& card, const SuitConfig& suit) {
    const SuitProgress progress(suit.catsData);
    CommonUtils::SetSprite(card.Need<Image>("Pic/Frame/BG"), ResType::DecPic, suit.resId);
    // Mission 0 is done when all five cats are owned; until then the mask covers the picture. It
    // is set both ways, so filling the same card again leaves nothing over from before.
    card.Need("Pic/Frame/BG/Mask").SetActive(!progress.IsDone(0));
    card.Need<Text>("Name").SetText(suit.name);
    card.Need<Text>("Pic/PercentBG/Text").SetText(Percent(progress.GetPercent()));
    const GameObject& heads = card.Need("Pic/CatHeads");
    for (std::size_t i = 0; i < SuitProgress::size; ++i) ShowFace(heads.Child(static_cast<int>(i)), suit.catsData[i], progress.owned[i]);
    bool isReady = false;
    // One ready chest among the three is enough for the dot, and once one is found the || skips
    // the remaining StateOf calls.
    for (int mission = 0; mission < SuitProgress::missions; ++mission) isReady = isReady || Data<CollectionPlayerData>().StateOf(suit.SuitId, mission) == CollectionPlayerData::ChestState::Ready;
    card.Need("RD").SetActive(isReady);
    card.Need<Button>().OnClick(this, [this, id = suit.SuitId] {  // the list folds while a suit is open
        // The page is pushed only when the fold has ended. Switching BG off is also the sign by
        // which DoOnResuming knows that it must unfold the list.
        CommonAnimation::DoHideScaleY(Need("BG"), {Showing(), [this, id, work = Work()] {
            Need("BG").SetActive(false);
            SceneManager::GetInstance().PushUIPanel("Collection/LotteryCollectionPage", {id});
        }});
    });
}

// Times are counted in frames of 1/30 second. Cards start at frame 11 and then every second frame,
// so the first begins after about 0.37 seconds and the ninth, at frame 27, after 0.9.
void LotteryCollectionMenu::DoEnteringAnimation(std::function<void()> onComplete) {
    constexpr float frame = 1 / 30.0f;
    constexpr int most = 9;
    // BG may still be off from the fold, and has to be on before the motion can be seen.
    Need("BG").SetActive(true);
    Sequence motion(Showing());
    BookMotion::Unfold(motion, Need("BG"), 0, frame);
    BookMotion::SlideIn(motion, Need("BG/Title"), {0, 60}, 7 * frame, 3 * frame);
    BookMotion::SlideIn(motion, Need("BG/Percent"), {120, 0}, 14 * frame, 5 * frame);
    const auto& list = Need<LoopScroll>("BG/Scroll View");
    for (int i = 0; i < most; ++i)
        if (GameObject* card = list.CellAt(i)) BookMotion::PopIn(motion, *card, static_cast<float>(11 + 2 * i) * frame, frame);
    motion.OnComplete(std::move(onComplete));
}

// --- a suit ---

void LotteryCollectionPage::InitData() {
    OnTap("ShareBtn", [this] { GoShare(); });
    // The rows are named from 1 while missions count from 0, so Mission_1 opens mission 0.
    for (int mission = 0; mission < SuitProgress::missions; ++mission)
        Need<Button>("MissionMenu/List/Mission_" + std::to_string(mission + 1)).OnClick(this, [this, mission] { ShowRwdMenu(mission); });
}

void LotteryCollectionPage::DoOnEntering(const Args& args) {
    // A missing argument is looked up as id 0. If the table has no suit for the id, the page
    // closes before anything reads suit_.
    suit_ = Table<CollectionLoader>().GetHotelPageInfo(Arg<int>(args, 0).value_or(0));
    if (!suit_) return DoExit();
    Need<Text>("MissionMenu/Title/Text").SetText(suit_->name);
    CommonUtils::SetSprite(Need<Image>("PicturePanel/Image"), ResType::DecPic, suit_->resId);
    const bool hasSource = !suit_->rwdList.empty();
    Need("SourceCard").SetActive(hasSource);
    if (hasSource) {
        Need<Image>("SourceCard/Title").SetSprite(suit_->rwdList.front().GetRwdItemSprite());
        // The handler keeps its own copy of the first reward, so a later tap does not reach into
        // the suit's list.
        Need<Button>("SourceCard").OnClick(this, [source = suit_->rwdList.front()] { source.OnClick(); });
    }
    Refresh();
}
void LotteryCollectionPage::DoOnResuming() {
    UIBase::DoOnResuming();
    // suit_ is still null if entering found no suit, and Refresh reads it without asking.
    if (suit_) Refresh();
}

void LotteryCollectionPage::Refresh() {
    const SuitProgress progress(suit_->catsData);
    for (std::size_t i = 0; i < SuitProgress::size; ++i) {
        const GameObject& head = Need("CatIconBar/Heads").Child(static_cast<int>(i));
        const int catId = suit_->catsData[i];
        ShowFace(head, catId, progress.owned[i]);
        // A cat the player lacks keeps its name hidden. Its button gets the same handler as the
        // others, but stays out of use through interactable.
        head.Need<Text>("Name").SetText(progress.owned[i] ? CatCards::NameOf(catId) : "???");
        head.Need<Button>().interactable = progress.owned[i];
        head.Need<Button>().OnClick(this, [this, catId] { CatCards::OpenPage(catId, {}, Showing()); });
    }
    Need("SourceCard/Title/Mask").SetActive(!progress.IsDone(0));
    Need<Text>("PicturePanel/Percent/Text").SetText(Percent(progress.GetPercent()));
    for (int mission = 0; mission < SuitProgress::missions; ++mission) ShowMission(mission);
}

void LotteryCollectionPage::ShowMission(int mission) {
    using State = CollectionPlayerData::ChestState;
    // Redraws one mission's row by itself, so claiming a chest needs no full Refresh. Three cats
    // out of five read as （3/5）.
    const GameObject& row = Need("MissionMenu/List/Mission_" + std::to_string(mission + 1));
    const State state = Data<CollectionPlayerData>().StateOf(suit_->SuitId, mission);
    const MissionConfig* config = Table<CollectionLoader>().GetMissionConfig(mission);
    row.Need<Text>("Dis").SetText(config ? config->describe : "");
    row.Need<Text>("Rate").SetText("（" + std::to_string(SuitProgress(suit_->catsData).counts[mission]) + "/" + std::to_string(SuitProgress::size) + "）");
    // The three chest pictures stand for the three states, and just the one that matches the
    // present state is shown.
    for (const auto& [chest, shows] : {std::pair("Reward/Chest_1", State::Closed), std::pair("Reward/Chest_2", State::Ready), std::pair("Reward/Chest_3", State::Received)})
        row.Need(chest).SetActive(state == shows);
}

// Before its time a chest tells what is in it.
void LotteryCollectionPage::ShowRwdMenu(int mission) {
    const MissionConfig* config = Table<CollectionLoader>().GetMissionConfig(mission);
    if (!config) return;
    // Closed shows the contents as a tip, Received ends here without a word, and only Ready goes
    // on to claim the chest.
    const auto state = Data<CollectionPlayerData>().StateOf(suit_->SuitId, mission);
    if (state == CollectionPlayerData::ChestState::Closed) return SceneManager::ShowCommonLineTip("宝箱里有：" + RewardItemConfig::GetString(config->awdData));
    if (state != CollectionPlayerData::ChestState::Ready) return;
    // On success the reward is shown and the row asks StateOf again. The failure callback has
    // nothing to show, because ReceiveAwd already puts up a tip with the reason.
    Data<CollectionPlayerData>().ReceiveAwd(suit_->SuitId, mission, {Showing(), [this, config, mission, work = Work()] {
        PopUp<CommonShowRewardMenu>().DoShowAni(config->awdData);
        ShowMission(mission);
    }}, {Showing(), [work = Work()] {}});
}

void LotteryCollectionPage::GoShare() {
    ShareUtils::ReqShareWithoutTapEffect({"2", "猫咪旅馆", "快来跟我一起撸猫开旅馆吧！~", GameSDKConstant::GetChannelConfig().Download_URL()}, Object());
}

void LotteryCollectionPage::DoEnteringAnimation(std::function<void()> onComplete) {
    constexpr float unit = 1 / 15.0f;
    Sequence motion(Showing());
    GameObject &picture = Need("PicturePanel"), &share = Need("ShareBtn");
    const float tilt = 3.4f;
    BookMotion::Unfold(motion, Need("MissionMenu"), 0, unit);
    BookMotion::SlideIn(motion, picture, {-60, 120}, 3 * unit, 5 * unit);
    picture.SetRotation(8.6f);
    // The picture starts at 8.6 degrees, turns past its resting angle to 2.4 by unit 8, and
    // settles back at 3.4 by unit 10, about 0.67 seconds in. The first turn runs alongside the
    // slide above, with the same start and length.
    motion.Insert(3 * unit, Tween::Rotate(picture, tilt - 1, 5 * unit).With(Ease::OutCubic)).Insert(8 * unit, Tween::Rotate(picture, tilt, 2 * unit).With(Ease::OutCubic));
    BookMotion::SlideIn(motion, Need("CatIconBar"), {0, -140}, 5 * unit, 4 * unit);
    BookMotion::SlideIn(motion, Need("SourceCard"), {260, -60}, 5 * unit, 4 * unit);
    BookMotion::SlideIn(motion, share, {190, 0}, 8 * unit, 3 * unit);
    motion.OnComplete(std::move(onComplete));
}
