/*
 * Takes the keys of bar messages from the event bus, stacks the parsed messages and slides them in
 * one at a time. ReceveMsg only stacks; OnFrame waits until nothing is in the way and hands one to
 * InitHorBar, which fills the bar, starts the slide and has the key removed. `shown` is the gate
 * between them: while it is set, OnFrame starts nothing new, and it is emptied when the slide is
 * over, when a story begins or when a hint is outdated. OnCreate has to come first, as it notes
 * the resting place of the bar.
 */
#include "game/messages/HorBarUtil.h"

#include <algorithm>
#include <utility>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "game/deeds/AchievementLoader.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/messages/MessageLoader.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "ui/menus/CommonMenu.h"
#include "ui/menus/Layers.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
// One announcement takes 0.3 + 2 + 0.3 = 2.6 in the tween's time: in, wait, out.
constexpr float way = -76, slideTime = 0.3f, stay = 2;
Ref<HorBarUtil> bar;

// The player has to look, to read or to be quick; or the hotel has grown, and says so at the top.
bool IsPlaying() {
    constexpr const char* games[] = {"HotelEventMenu", "DailyEventMenu", "GrowingUpMenu", UIConstant::UI_Menu_MiniGame, UIConstant::UI_Menu_WoodenMen, UIConstant::UI_Menu_GuessCat,
                                     UIConstant::UI_Menu_Memory, UIConstant::UI_Menu_CustomMiniGame};
    const SceneManager* scene = SceneManager::Current();
    // Without a scene manager `menus` is null: popups and the listed games are then not asked
    // about, but the scene names, gardenPlays and the two objects still count. A true answer only
    // delays a message; it stays in the stack.
    const UIManager* menus = scene ? scene->GetCurrentSceneManager() : nullptr;
    return Scenes::ActiveName() == "Advanture" || Scenes::ActiveName() == "Collect" ||
           HorBarUtil::gardenPlays() || GameObject::FindInScenes("CatHouseMenu/Content/Litter") || GameObject::FindInScenes("HotelMenu/EfBackMark") ||
           (menus && (AnyPopUpPauses() || std::ranges::any_of(games, [menus](const char* game) { return menus->IsTopUIBase(game); })));
}
}  // namespace

HorBarUtil& HorBarUtil::Open() {
    if (bar) return *bar;
    GameObject& canvas = Layers::Add(Layer::Messages);
    canvas.KeepAcrossScenes();
    bar = Templates::Instantiate("HorBar", &canvas)->Get<HorBarUtil>();
    return *bar;
}

void HorBarUtil::OnCreate() {
    hidePos = Need("Bar").AnchoredPosition();
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_goalReached});
    QEventSystem::GetInstance().Register(ClientMessageConst::GameMessage_HB, this, [this](int, const Json& message) { ReceveMsg(message["data"].str()); });
}

void HorBarUtil::ReceveMsg(const std::string& messageKey) {
    auto message = MessageManager::GetMessage(messageKey);
    auto* bar = dynamic_cast<HorizontalMessageData*>(message.get());
    // The manager sends all bar keys again after each change, so the same message arrives here
    // repeatedly and must not be stacked twice. The cast gives null for an unknown type as well as
    // for another family. On each of these ways out `message` still owns the object and deletes
    // it.
    if (!bar || bar->horMsgCommonRef.horBarMode < HorBarMode::HintMode || CheckHorBarList(bar->horMsgCommonRef)) return;
    // `bar` is the same object under its narrower type. It gets a new owner in the stack, so the
    // old one has to let go, or both would delete it.
    message.release();
    horizontalMessageDataStack.emplace_back(bar);
}
bool HorBarUtil::CheckHorBarList(const HorMsgCommonRef& wanted) const {
    return (shown && shown->horMsgCommonRef == wanted) ||
           std::any_of(horizontalMessageDataStack.begin(), horizontalMessageDataStack.end(), [&](const auto& message) { return message->horMsgCommonRef == wanted; });
}

// Not over what the cats say: it goes when they begin, and comes again afterwards.
void HorBarUtil::OnFrame() {
    if (shown && storyHooks.isPlaying()) {
        BarAnim.Kill();
        Need("Bar").SetAnchoredPosition(hidePos);
        // At the back it is the first to come after the story. Its key left the store when the
        // slide began, so this object must be kept: the manager won't send it again unless
        // somebody raises it anew. The move also leaves `shown` null.
        horizontalMessageDataStack.push_back(std::move(shown));
    }
    if (shown || horizontalMessageDataStack.empty() || storyHooks.isPlaying() || IsPlaying()) return;
    auto next = std::move(horizontalMessageDataStack.back());
    horizontalMessageDataStack.pop_back();
    InitHorBar(std::move(next));
}

void HorBarUtil::InitHorBar(std::unique_ptr<HorizontalMessageData> message) {
    shown = std::move(message);
    const HorBarMode mode = shown->horMsgCommonRef.horBarMode;
    Need("Bar/StarProg").SetActive(mode == HorBarMode::StarMode);
    Need("Bar/TextProg").SetActive(mode == HorBarMode::TextMode);
    Need("Bar/Hint").SetActive(mode == HorBarMode::HintMode);
    Need("Bar/Text").SetActive(mode != HorBarMode::HintMode);  // a hint says it all
    const auto* table = FindTable<MessageLoader>();
    const auto* row = table ? table->GetMessageData<HorizontalMessage>(shown->MessageType()) : nullptr;
    if (row) CommonUtils::SetSprite(Need("Bar/Text"), ResType::Lang_1, row->text);
    if (mode == HorBarMode::StarMode) InitStars();
    if (mode == HorBarMode::TextMode) InitText();
    if (mode == HorBarMode::HintMode && !InitHint()) {
        const auto outdated = std::exchange(shown, nullptr);   // first: the others are sent again when its key goes
        return MessageManager::GetInstance().RemoveMessageKey(outdated->GetMessageKey());
    }
    DoAnim();
    // The key goes when the bar sets off, not when it is back. The removal makes the manager send
    // the remaining messages again; CheckHorBarList drops those that already wait here.
    MessageManager::GetInstance().RemoveMessageKey(shown->GetMessageKey());
}

// Returns false when there is nothing left to announce, and InitHorBar then drops the message
// without a slide. An H_6 carries only the achievement's type and index, so its text is built from
// the player's present progress. The number in it is the stage's processNum from the table: with
// 10 there and a process of 12 the bar says 10.
bool HorBarUtil::InitHint() {
    Text& text = Need<Text>("Bar/Hint/describe");
    const auto* achievement = dynamic_cast<const H_6*>(shown.get());
    if (!achievement) {
        text.SetText(shown->horMsgCommonRef.describe);
        return true;
    }
    const auto* player = FindData<AchievementPlayerData>();
    const auto* table = FindTable<AchievementLoader>();
    const auto* progress = player ? player->GetPlayerAchievementData(achievement->achievementType, achievement->typeIndex) : nullptr;
    const auto* stage = progress && table ? table->GetAchievementData(achievement->achievementType, progress->refID) : nullptr;
    // `stage` can only be set when `table` and `progress` are, so this one test covers all three.
    if (!stage || !table->CheckAchievementComplete(achievement->achievementType, progress->refID, progress->process)) return false;  // its reward was taken meanwhile
    text.SetText("大成功！“" + table->GetAchievementDataDescribe(achievement->achievementType, progress->refID) + std::to_string(stage->processNum) +
                 table->GetAchievementDataMeasureWord(achievement->achievementType, progress->refID) + "”成就达成！");
    return true;
}

void HorBarUtil::InitText() const {
    const HorMsgCommonRef& message = shown->horMsgCommonRef;
    Need<Text>("Bar/TextProg/describe").SetText(message.describe);
    Need<Text>("Bar/TextProg/Count").SetText(std::to_string(message.ownNum) + "/" + std::to_string(message.totalNum));
}

void HorBarUtil::InitStars() const {
    const HorMsgCommonRef& message = shown->horMsgCommonRef;
    const GameObject& stars = Need("Bar/StarProg");
    if (stars.ChildCount() < message.totalNum) Log::Warning("HorBarUtill==Star obj not enough!!");
    // Goes over all children, not just the wanted ones, to undo what the last message left. With 5
    // children, a totalNum of 3 and an ownNum of 2, three stars are visible and the first two are
    // lit.
    for (int i = 0; i < stars.ChildCount(); ++i) {
        stars.Child(i).SetActive(i < message.totalNum);
        stars.Child(i).Need("On").SetActive(i < message.ownNum);
    }
}

void HorBarUtil::DoAnim() {
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_goalReached);
    GameObject& bar = Need("Bar");
    bar.SetAnchoredPosition(hidePos);
    BarAnim.Kill();
    BarAnim = Sequence(this);
    BarAnim.Append(Tween::Move(bar, hidePos + Vec2{0, way}, slideTime).With(Ease::OutCubic))
        .Wait(stay)
        .Append(Tween::Move(bar, hidePos, slideTime).With(Ease::OutCubic))
        .OnComplete([this] {
            // Emptied before the sending: an equal message raised during the slide would otherwise
            // be taken for the one that is shown, and dropped.
            shown = nullptr;
            MessageManager::GetInstance().SendMessage();  // what it had no ear for meanwhile
        });
}
