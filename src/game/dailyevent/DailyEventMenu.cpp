/*
 * Runs the event screen in one of two states: the cards to draw from, or the board with the event.
 * Shown() decides which, from testEvent if it is set and otherwise from the player's data, and
 * entering, its animation and new data all go by that answer. A drawn card is sent to the server,
 * flies off and closes the menu, so the board belongs to a later opening. There Ok asks for the
 * reward, except for a test event, which is only looked at.
 */
#include "game/dailyevent/DailyEventMenu.h"

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *cards = "Content/CardPage/Cards", *describe = "Content/CardPage/Describe", *taken = "Content/CardPage/TempCard", *board = "Content/eBoard";
constexpr const char *startSound = "event:/Indoor/DailyEvent/dailyEventStart", *openSound = "event:/Indoor/DailyEvent/dailyEventOpen";
}  // namespace

void DailyEventMenu::InitData() {
    GOExtentionUtil::AddMusicOnGO(Object(), {startSound, openSound});
    int kind = 0;
    // Cards count from 1 in the order of the children. The capture raises the outer counter and
    // keeps its own copy, so the third card sends 3 however late it is tapped.
    for (GameObject* card : Need(cards).Children())
        card->Need<Button>().OnClick(this, [this, card, kind = ++kind] { ChooseCard(*card, kind); });
    OnTap("Content/Ok", [this] { testEvent.empty() ? TakeRewardAndExit() : DoExit(); });
    Need<Button>("Content/Button").OnClick(this, [this] { LoadTest(); });
}
const DailyEventRef* DailyEventMenu::Shown() const { return testEvent.empty() ? Day().GetTodaysEvent() : Table<DailyEventLoader>().GetDailyEvent(testEvent); }
void DailyEventMenu::LoadTest() {
    // "2_4" gives 2 and 4, since atoi stops at the underscore. Without an underscore find returns
    // npos, adding 1 wraps to 0, and both numbers are read from the start of the text.
    const int kind = std::atoi(testEvent.c_str()), number = std::atoi(testEvent.c_str() + (testEvent.find('_') + 1));
    // The next number of the same kind comes first, then the next kind, then the beginning: after
    // "2_4" it tries "2_5", "3_1" and "1_1". A gap in the numbers therefore ends a kind early. If
    // none is in the table, testEvent stays as it is.
    for (const std::string& next : {std::to_string(kind) + "_" + std::to_string(number + 1), std::to_string(kind + 1) + "_1", std::string("1_1")})
        if (Table<DailyEventLoader>().GetDailyEvent(next)) {
            testEvent = next;
            break;
        }
    Need<Text>("Content/Button/Text").SetText(testEvent);
    LoadBoard(*Shown());
}

void DailyEventMenu::DoOnEntering(const Args& args) {
    testEvent = Arg<std::string>(args, 0).value_or("");
    const DailyEventRef* event = Shown();
    Need("Content/Button").SetActive(!testEvent.empty());
    Need<Text>("Content/Button/Text").SetText(testEvent);
    // Exit goes with the cards and Ok with the board, so that leaving today's event by its button
    // also asks for its reward.
    Need("Content/CardPage").SetActive(!event);
    Need(board).SetActive(event != nullptr);
    Need("Content/Ok").SetActive(event != nullptr);
    Need("Content/Exit").SetActive(!event);
    Need("Content/ShowEffect").SetActive(event != nullptr);
    if (event) return LoadBoard(*event);
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), startSound);
    initChooseCard();
}
void DailyEventMenu::DoEnteringAnimation(std::function<void()> onComplete) {
    if (Shown()) DoBoardAnim(std::move(onComplete));
    else GoChooseCard(std::move(onComplete));
}

// Yesterday's event brings nothing any more. The new day has its own.
void DailyEventMenu::DoOnNewData() {
    // While the cards lie there nothing has to change, as they suit the new day too. A test event
    // comes from the table and not from the day, so its board stays open.
    if (Need(board).ActiveSelf() && !Shown()) DoExit();
}

// --- the cards ---

void DailyEventMenu::initChooseCard() {
    // Sets the start of GoChooseCard, with the text at size 0 and the cards at height 0. It also
    // undoes what playCardAnim leaves behind: the hidden card, the flattened row and the flying
    // copy.
    Need(describe).SetLocalScale({0, 0});
    Need(taken).SetActive(false);
    Need(cards).SetLocalScale({1, 1});
    for (GameObject* card : Need(cards).Children()) {
        card->SetActive(true);
        card->SetLocalScale({1, 0});
    }
}
void DailyEventMenu::GoChooseCard(std::function<void()> onComplete) {
    Sequence seq(Showing());
    float start = 0.2f;
    for (GameObject* card : Need(cards).Children()) {
        // A card springs up in 0.2 s, past its height, a little below it and then to rest. Each
        // starts 0.1 s after the one before, at 0.2, 0.3 and 0.4, so the third stands at 0.6.
        seq.Insert(start, Tween::ScaleY(*card, 1.2f, 0.1f)).Insert(start + 0.1f, Tween::ScaleY(*card, 0.9f, 0.05f)).Insert(start + 0.15f, Tween::ScaleY(*card, 1, 0.05f));
        start += 0.1f;
    }
    GameObject& text = Need(describe);
    // The text overlaps the last card, from 0.5 to 0.85 s, and is the last to settle when there
    // are three cards, so onComplete comes with it.
    seq.Insert(0.5f, Tween::Scale(text, 1.2f, 0.15f)).Insert(0.65f, Tween::Scale(text, 0.9f, 0.1f)).Insert(0.75f, Tween::Scale(text, 1, 0.1f));
    seq.OnComplete(std::move(onComplete));
}

void DailyEventMenu::ChooseCard(GameObject& card, int kind) {
    // Both callbacks carry the hold, so it does not end with this method while the request is
    // still open.
    const Lock::Hold work = Work();
    // The reply is not read here: the handler that DailyEventPlayerData registers in InitData
    // takes the event's id from it.
    Day().ChooseADEType(kind, Showing(), [this, &card, work](const Json&) {
        GOExtentionUtil::PlayOneShotOnGameObject(Object(), openSound);
        playCardAnim(card);
    }, [work](const Json&) { SceneManager::ShowCommonLineTip("这张牌翻不动，等会儿再试试吧"); });
}
// The taken card flies as a copy outside the row. The row itself is pressed to height 0 at the
// same time and would take its own child along.
void DailyEventMenu::playCardAnim(GameObject& card) {
    GameObject &flying = Need(taken), &others = Need(cards), &text = Need(describe);
    flying.Need<Image>("").SetSprite(card.Need<Image>("").sprite);
    flying.Need<Image>("Image").SetSprite(card.Need<Image>("Image").sprite);
    flying.SetLocalScale({1, 1});
    flying.SetWorldPosition(card.WorldPosition());
    flying.SetActive(true);
    card.SetActive(false);
    Sequence(Showing()).Append(Tween::ScaleY(others, 1.2f, 0.25f)).Append(Tween::ScaleY(others, 0, 0.15f)).Insert(0.25f, Tween::Scale(text, Vec2{0.7f, 1.2f}, 0.2f))
        .Insert(0.45f, Tween::Scale(text, 0, 0.15f));
    // For 0.4 s the copy bounces in place, just until the row is flat. Then it moves to the middle
    // while its width shrinks to 0, and at 0.6 s, when the text has gone as well, the menu closes.
    // The hold lasts until then.
    Sequence(Showing()).Append(Tween::ScaleY(flying, 1.2f, 0.25f)).Append(Tween::ScaleY(flying, 0.85f, 0.1f)).Append(Tween::ScaleY(flying, 1, 0.05f))
        .Append(Tween::WorldMove(flying, {0, 0}, 0.2f)).Join(Tween::Scale(flying, Vec2{0, 2}, 0.2f)).OnComplete([this, work = Work()] { DoExit(); });
}

// --- the scene ---

void DailyEventMenu::LoadBoard(const DailyEventRef& event) {
    const GameObject& scene = Need(board);
    // Only the kind counts for the title: "2_4" reads as 2 and takes the picture "CB_Title_9".
    const int kind = std::atoi(event.refId.c_str());
    CommonUtils::SetSprite(scene.Need<Image>("Title"), ResType::Lang_1, "CB_Title_" + std::to_string(kind + 7));
    scene.Need<Text>("Describe").SetText(event.content);
    ShowScene(scene.Need("Event"), event);
    SetRewards(event);
    scene.Need("Event/NPCs").SetActive(event.withAudience);
    if (event.withAudience) InitNPCs();
}
void DailyEventMenu::SetRewards(const DailyEventRef& event) {
    GameObject& list = Need("Content/eBoard/Content_rwd");
    // LoadBoard runs again with each tap on the test button, so the cards of the event before must
    // go first.
    for (GameObject* old : list.Children()) old->DestroyNow();
    for (const RewardItem& reward : event.awdList) {
        GameObject* card = Templates::Instantiate("Common/CommonEventBoard/CommonBoardAwd", &list);
        CommonUtils::SetItemSprite(card->Need<Image>("Image"), reward);
        card->Need<Text>("Text").SetText(std::to_string(reward.rewardItemNum));
    }
}
void DailyEventMenu::InitNPCs() {
    // Five different skins are drawn for the whole crowd and each guest picks one of them, so
    // guests may look alike but never in more than five ways.
    const std::vector<std::string> skins = GetNPCSkinName(5);
    for (const char* side : {"R", "L"})
        for (GameObject* guest : Need("Content/eBoard/Event/NPCs").Need(side).Children())
            ShowGuest(guest->Need<SkeletonGraphic>(), skins[Random::Range(0, 5)], Random::Range(0, 2) ? "Fever" : "Combo");
}
void DailyEventMenu::DoBoardAnim(std::function<void()> onComplete) {
    GameObject& scene = Need(board);
    Need<SkeletonGraphic>("Content/ShowEffect").Play(0, "Play", false);
    // The board opens from width 0 at full height, swings past its size and rests after 0.35 s.
    // onComplete follows this sequence and does not wait for the effect.
    scene.SetLocalScale({0, 1});
    Sequence(Showing()).Append(Tween::Scale(scene, Vec2{0.8f, 1.2f}, 0.2f)).Append(Tween::Scale(scene, Vec2{1.1f, 0.9f}, 0.1f)).Append(Tween::Scale(scene, 1, 0.05f))
        .OnComplete(std::move(onComplete));
}
