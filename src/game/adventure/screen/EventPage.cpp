/*
 * Plays an event as one routine: Tell shows the beginning, waits for a tap, lets ChooseCard run to
 * its end, shows the ending and closes the page. The button callbacks do no more than set isTapped
 * and chosen, which the routines wait on, so the whole order can be read in Tell. The event is
 * held by reference through all the waits and must live until BattleEnd is called.
 */
#include "game/adventure/screen/EventPage.h"

#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/adventure/screen/UIAdvanture.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"

void EventPage::Show(UIAdvanture& screen, EventBehave& event) { Routines::Start(screen.Showing(), Tell(event)); }

Until EventPage::Tapped() {
    // Cleared at the call, so taps made before it do not count, such as those during the half
    // second Tell gives the board.
    isTapped = false;
    return Until([this] { return isTapped; });
}

Routine EventPage::Tell(EventBehave& event) {
    Need<Button>("GoOn").OnClick(this, [this] { isTapped = true; });
    GameObject &board = Need("Board"), &cards = Need("CardPage");
    cards.SetActive(false);
    board.SetActive(true);
    board.Need("Win").SetActive(false);
    board.Need("Tip").SetActive(true);
    board.Need<Text>("Name").SetText(event.Event().name);
    board.Need<Text>("Describe").SetText(event.Event().beginDetail);
    board.Need<Text>("Hint").SetText("");
    board.Need<Image>("EventImg").SetSprite(Pictures::Find("Advanture/event_" + std::to_string(event.Event().resId)));
    CommonAnimation::ShowPanel(Object(), nullptr, "DoShowFade");
    CommonAnimation::DoShowEx(board);
    co_await Seconds(0.5f);
    co_await Tapped();
    board.SetActive(false);
    co_await ChooseCard();
    board.SetActive(true);
    ShowEnding(event);
    CommonAnimation::DoShowEx(board);
    co_await Seconds(0.5f);
    co_await Tapped();
    CommonAnimation::HidePanel(Object(), nullptr, "DoHideFade");
    co_await Seconds(0.25f);
    // Comes last: nothing here touches the event after it has been told to end.
    event.BattleEnd();
}

// The chosen one comes forward and turns; a tap makes it quick.
Routine EventPage::ChooseCard() {
    GameObject& page = Need("CardPage");
    const auto cards = page.Need("Cards").Children();
    page.SetActive(true);
    page.Need<Text>("Describe").SetText("…会出现怎样的结果呢？ 请选择一张命运卡片");
    // -1 means no choice yet. Without the reset the wait below would end at once with the card of
    // the last event.
    chosen = -1;
    for (std::size_t i = 0; i < cards.size(); ++i) {
        cards[i]->SetActive(true);
        cards[i]->Need<Button>().OnClick(this, [this, i] {
            // The first tap wins; later ones find chosen at 0 or more.
            if (chosen < 0) chosen = static_cast<int>(i);
        });
    }
    co_await Until([this] { return chosen >= 0; });
    page.Need<Text>("Describe").SetText("这个是？！！…");
    FMODSoundPlayer::JustPlayOneShot("event:/Adventure/MagicCard");
    for (std::size_t i = 0; i < cards.size(); ++i) cards[i]->SetActive(static_cast<int>(i) == chosen);
    GameObject& card = *cards[chosen];
    // Taps made before the choice must not cut the turning short.
    isTapped = false;
    // 0.2 to grow, four turns of 0.2 and 0.2 to grow again make 1.2 seconds, the time the loop
    // below counts down.
    Sequence(&card).Append(Tween::Scale(card, 1.25f, 0.2f)).Append(Tween::ScaleX(card, -1.25f, 0.2f).Loops(4, true)).Append(Tween::Scale(card, 1.6f, 0.2f));
    for (float left = 1.2f; left > 0 && !isTapped; left -= Time::Delta()) co_await NextFrame();
    Tweens::Kill(card);
    GameObject& light = Need("Light");
    light.SetActive(true);
    light.Need<Image>().SetAlpha(1);
    Sequence(&light).Append(Tween::Alpha(light.Need<Image>(), 0, 0.8f)).AppendCall([&light] { light.SetActive(false); });
    page.SetActive(false);
}

void EventPage::ShowEnding(EventBehave& event) {
    // The ending comes from the event, which is not told the chosen index: that decides just which
    // card turns. EnergyChange and Awards are read after this call.
    const auto ending = event.ChooseCard();
    const bool isBad = ending == EventBehave::Ending::Bad;
    const AdvEventData& story = event.Event();
    GameObject& board = Need("Board");
    // Card is indexed by the number of the ending, so its texts must stand in the order of
    // EventBehave::Ending.
    board.Need<Text>("Name").SetText(story.Card[static_cast<std::size_t>(ending)]);
    board.Need<Text>("Describe").SetText(isBad ? story.BE : ending == EventBehave::Ending::Normal ? story.NE : story.HE);
    board.Need<Image>("EventImg").SetSprite(Pictures::Find(isBad ? "Advanture/event_fail" : "Advanture/event_win"));
    const int energy = event.EnergyChange();
    // -5 reads as 5 spent, 5 as 5 gained, and 0 leaves the hint empty.
    board.Need<Text>("Hint").SetText(energy < 0 ? "消耗体力" + std::to_string(-energy) : energy > 0 ? "获得" + std::to_string(energy) + "体力" : "");
    const auto cells = board.Need("Win").Children();
    board.Need("Win").SetActive(!event.Awards().empty());
    board.Need("Tip").SetActive(event.Awards().empty());
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetActive(i < event.Awards().size());
        if (i < event.Awards().size()) cells[i]->Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(event.Awards()[i].id));
    }
    FMODSoundPlayer::JustPlayOneShot(isBad ? "event:/Adventure/Fail" : "event:/Adventure/Win");
}
