/*
 * Lays out one card for each step of a score line, with a track behind them that fills with the
 * score. Show works out the state of each card, and hands it to ShowCard for the looks and to the
 * tap handler for what a tap does. The handlers keep the state they were given, so Show has to run
 * again after a claim. OnFrame only keeps the side marks up to date.
 */
#include "game/activity/extend/ScoreLineList.h"

#include <algorithm>

#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Fitting.h"
#include "game/items/menus/RewardItemGO.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

void ScoreLineList::Show(const ScoreLine& line, int score, int taken, std::function<void()> claim) {
    auto& view = Need<ScrollView>("");
    GameObject& cards = view.content->Need("Cards");
    while (cards.ChildCount() < static_cast<int>(line.size())) Templates::Instantiate("Activity/ScoreLineCard", &cards)->name = std::to_string(cards.ChildCount());
    for (int i = 0; i < cards.ChildCount(); ++i) {
        GameObject& card = cards.Child(i);
        // Cards are reused and never removed, so those left over from a longer line are hidden.
        card.SetActive(i < static_cast<int>(line.size()));
        if (!card.ActiveSelf()) continue;
        // A copy, because the rewards may be swapped below and the table must keep its own.
        LevelLineRwdData step = line[i];
        // The score is checked first. With steps at 10, 20 and 30, a score of 25 and one taken,
        // the cards are Taken, Open and Locked.
        const State state = score < step.score ? State::Locked : i < taken ? State::Taken : State::Open;
        if (state != State::Taken) step.rwdList = Fitting(step.rwdList, Holder::Player());  // as they will come
        ShowCard(card, step, i + 1, state);
        card.Need<Button>("Card").OnClick(this, [&card, state, claim, rewards = step.rwdList] {
            CommonAnimation::DoJumpAni(card.Need("Card"));
            if (state == State::Open) claim();
            else if (rewards.size() > 1) PopUp<CommonShowRewardMenu>().DoShowAni(rewards, {.titleIndex = 2, .showLightSpine = false});
            else ShowWhatItIs(rewards.front());
        });
    }
    const float width = cards.Child(0).Size().x, count = static_cast<float>(line.size());
    view.content->SetSize({width * count, view.content->Size().y});
    GameObject& track = view.content->Need("Track");
    // The track ends half a card before the content does: four cards 100 wide give a content of
    // 400 and a track of 350.
    track.SetSize({width * (count - 0.5f), track.Size().y});
    track.Need<Image>("Fill").fillAmount = FillOf(line, score);
    // Only the first Show scrolls; later ones leave the list where the player has moved it.
    if (std::exchange(isPlaced_, true)) return;
    const float room = width * count - view.viewport->Size().x;
    // Puts the last taken card at the left edge. With cards 100 wide, a room of 600 and four
    // taken, that is 300 / 600 = 0.5. With none taken the value is negative and is clamped to 0.
    view.SetProgress(room <= 0 ? 0 : std::clamp((width * static_cast<float>(taken - 1)) / room, 0.0f, 1.0f));
}

void ScoreLineList::ShowCard(GameObject& card, const LevelLineRwdData& step, int number, State state) const {
    const RewardLook look = step.rwdList.front().GetLook();
    card.Need<Image>("Card/ItemIcon").SetSprite(look.icon);
    card.Need<Text>("Card/ItemNum").SetText(step.rwdList.size() > 1 ? "共" + std::to_string(step.rwdList.size()) + "件" : look.count);
    card.Need<Text>("Score").SetText(MyStringUtil::MoneyToText(step.score));
    card.Need<Text>("Card/Level").SetText(std::to_string(number));
    card.Need("Card/SpecialIcon").SetActive(step.specialRwd && state != State::Taken);  // its place is the tick's then
    card.Need("Card/BG_1").SetActive(state != State::Open);
    card.Need("Card/BG_2").SetActive(state == State::Open);
    card.Need("Card/Done").SetActive(state == State::Taken);
    card.Need("BarIcon").SetActive(state == State::Locked);
    card.Need("DoneIcon").SetActive(state != State::Locked);
}

void ScoreLineList::OnFrame() {
    const auto& view = Need<ScrollView>("");
    const bool goesOn = view.content->Size().x > view.viewport->Size().x;
    // The margin of 0.05 at either end keeps a mark from showing when the list is all but at its
    // edge. A list without marks is allowed.
    if (GameObject* left = Find("Mark_Left")) left->SetActive(goesOn && view.Progress() > 0.05f);
    if (GameObject* right = Find("Mark_Right")) right->SetActive(goesOn && view.Progress() < 0.95f);
}
