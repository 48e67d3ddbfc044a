/*
 * Presents received rewards as cards on a board sized to their number. DoShowAni lays out texts
 * and light, returns the old cards to the pool, passes each reward to the hotel data if there is
 * any, creates its card and starts the entrance. A click closes the menu only after the entrance
 * has ended. Callers gather in closeCall across repeated showings and are answered together on
 * closing, before onClosed is raised.
 */
#include "game/items/CommonShowRewardMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Pointer.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/items/menus/CommonShowRewardMenuItem.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* cardRow = "Content/RwdTip/ScrollView/Viewport/Content";
constexpr float betweenCards = 0.1f, forAllCards = 1, turnFrames = 2;
constexpr std::size_t few = 3;                       // cards that may be larger

// An index outside the list throws instead of reading past its end.
template <class T>
const T& At(const std::vector<T>& list, int index) { return list.at(index); }
}  // namespace

void CommonShowRewardMenu::Fields(FieldVisitor& field) {
    field("titleWordList", titleWordList);
    field("subTipList", subTipList);
}

void CommonShowRewardMenu::InitData() {
    for (const char* button : {"CloseBtn", "Content/RwdTip/ScrollView"}) Need<Button>(button).OnClick(this, [this] { ClickCloseBtn(); });
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_common_getRewards});
    SetActive(false);
}

void CommonShowRewardMenu::DoShowAni(const std::vector<RewardItem>& rewardList, const Owner& owner, std::function<void()> call, const RewardShowType& type) {
    closeCall.Add(owner, std::move(call));
    DoShowAni(rewardList, type);
}
void CommonShowRewardMenu::DoShowAni(const std::vector<RewardItem>& rewardList, const RewardShowType& type) {
    // Runs only when the menu was hidden, so new rewards shown over old ones do not repeat it;
    // ClickCloseBtn calls DoOnHide once in return.
    if (!Object().ActiveSelf()) DoOnShow();
    SetActive(true);
    Lay(type);
    for (const auto& card : std::exchange(rwdCards, {}))
        if (card) ObjectPool::Instance().Unspawn(&card->Object());
    auto* hotel = FindData<HotelLevelPlayerData>();
    for (const RewardItem& reward : rewardList) {
        if (hotel) hotel->TakeReward(reward);
        CreateRewardCard(reward);
    }
    GameObject &board = Need("Content/RwdTip"), &cards = board.Need("ScrollView");
    // Up to three cards without a hint are drawn 1.3 times as large.
    const float large = rwdCards.size() <= few && type.subTipIndex == 0 ? 1.3f : 1.0f;
    const Vec2 card{124, 168}, rim{52, 82};
    // Three large cards give 52 + 3 * 124 * 1.3 = 535.6 by 82 + 168 * 1.3 = 300.4. A single card
    // would need 213.2 and gets the least width of 380; six normal ones would need 796 and are
    // held at 734, so the row has to scroll.
    board.SetSize({std::clamp(rim.x + card.x * large * static_cast<float>(rwdCards.size()), 380.0f, 734.0f), rim.y + card.y * large});
    cards.SetLocalScale(large);
    // Replaces the height that Lay has set, so Lay must run earlier. For a board 300.4 high this
    // is -43 - 150.2 = -193.2.
    if (large > 1) Need("Content/TapTipBG").SetAnchoredPosition({0, -43 - board.Size().y / 2});
    // The view is scaled itself, so its size is divided by that scale: (535.6 - 52) / 1.3 = 372,
    // exactly three cards of 124.
    cards.SetSize((board.Size() - rim) * (1 / large));
    CommonUtils::SetScrollRow(Need<ScrollView>("Content/RwdTip/ScrollView"));
    PlayEntrance();
}

// A hint below the cards moves the others closer together.
void CommonShowRewardMenu::Lay(const RewardShowType& type) {
    const bool hint = type.subTipIndex > 0;
    const auto place = [this](const char* path, float y) {
        GameObject& part = Need(path);
        part.SetAnchoredPosition({part.AnchoredPosition().x, y});
    };
    place("Content/TapTipBG", hint ? -200 : -168);
    place("Content/RwdTip", hint ? 12 : 0);
    Need("Content/SubTip").SetActive(hint);
    if (hint) Need<Text>("Content/SubTip/Word").SetText(At(subTipList, type.subTipIndex - 1));
    Need<Text>("Content/RwdTip/BG/Title/Text").SetText(At(titleWordList, type.titleIndex));
    GameObject& light = Need("LightSpine");
    light.SetActive(type.showLightSpine);
    Tweens::Kill(light);
    light.SetLocalScale(0);
    Sequence(this).Append(Tween::Scale(light, 1, 0.4f).With(Ease::OutBack));
}

void CommonShowRewardMenu::CreateRewardCard(const RewardItem& reward) {
    // Personal decorations have a card template of their own; both templates must carry a
    // BaseCommonShowRewardMenuItem, through which the card is filled and turned.
    const char* name = reward.rewardType == RewardType::PerDeco ? "RewardItemCard_PersonalDecoration" : "RewardItemCard";
    GameObject& card = ObjectPool::Instance().SpawnUnder(Need(cardRow), "/Common/CommonShowReward", name);
    card.SetLocalScale(1);
    rwdCards.emplace_back(card.Get<BaseCommonShowRewardMenuItem>());
    rwdCards.back()->InitData(reward);
}

void CommonShowRewardMenu::PlayEntrance() {
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_common_getRewards);
    GameObject& board = Need("Content");
    entrance.Kill();
    Tweens::Kill(board);
    board.SetLocalScale(1);
    entrance = Sequence(this);
    if (!rwdCards.empty()) rwdCards.front()->DoShow(turnFrames);  // it lands with the board
    entrance.Append(CommonAnimation::DoRewardEnterAni(board)).AppendCall([this] {
        auto& cat = Need<SkeletonGraphic>("Content/RwdTip/CatSpine");
        cat.Play(0, "Success", false);
        cat.Queue(0, "Happy", true);
    });
    // Five cards follow each other after 0.1 seconds; with twenty the pause is 1 / 20 = 0.05, so
    // the other nineteen start within 0.95 seconds. The lower bound of 1 prevents a division by
    // zero for an empty list.
    const float pause = std::min(betweenCards, forAllCards / static_cast<float>(std::max<std::size_t>(1, rwdCards.size())));  // nobody waits for those out of sight
    for (std::size_t i = 1; i < rwdCards.size(); ++i) entrance.Wait(pause).AppendCall([card = rwdCards[i]] { card->DoShow(turnFrames); });
    // Keeps the entrance active until the last card has turned, and with it the lock on closing.
    if (!rwdCards.empty()) entrance.Wait(turnFrames / CommonAnimation::frameRate);
}

void CommonShowRewardMenu::ClickCloseBtn() {
    if (entrance.Active()) return;
    // Emptied before SetActive, because OnDisable would give the calls in closeCall away itself. A
    // caller that shows the next rewards then also registers in a fresh list.
    ShowAnswers waiting = std::exchange(closeCall, {});
    DoOnHide();
    SetActive(false);
    waiting.Give();                            // one of them may show the next rewards
    onClosed.Raise();
}
