/*
 * Runs the task screen: it opens the wanted page, keeps the page and the red dots up to date while
 * it shows, and plays the coins for rewards. Both sets of records call the same handler on a
 * change, which asks every page for its dot but redraws just the open one. The rows call
 * DoRewardAni when a reward has been paid.
 */
#include "game/tasks/TasksMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/tasks/MainTaskPlayerData.h"
#include "ui/widgets/UITools.h"

void TasksMenu::Fields(FieldVisitor& field) {
    UIBase::Fields(field);
    field("_BaseTagMenu", _BaseTagMenu);
}
void TasksMenu::InitData() {
    commonMoneyAnitip = &Need<CommonMoneyAnitip>("MoneyAniPage");
    commonMoneyAnitip->InitData();
    _BaseTagMenu->InitData();
}

void TasksMenu::DoOnEntering(const Args& args) {
    GrowFromButton();
    const auto changed = [this] {
        UpdateTaskRedDot();
        _BaseTagMenu->OnShowBoard().ResetInfo();  // a row that works leaves itself alone
    };
    // Without an argument, or with one that isn't a number, the main tasks open.
    _BaseTagMenu->DoOnEntering(args.empty() ? MainTasks : Arg<int>(args, 0).value_or(MainTasks));
    Data<TaskPlayerData>().onChange.Add(Showing(), changed);
    Data<MainTaskPlayerData>().onChange.Add(Showing(), changed);
    UpdateTaskRedDot();
}
void TasksMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    _BaseTagMenu->OnShowBoard().ResetInfo();
}
void TasksMenu::DoOnExiting() { _BaseTagMenu->DoOnExiting(); }

// The garden has no such button.
void TasksMenu::GrowFromButton() {
    const UIBase* hotel = SceneManager::GetInstance().GetUIBaseWithoutCreate("HotelMenu");
    const GameObject* button = hotel && hotel->Object().ActiveInHierarchy() ? hotel->Find("BtnList/LeftBar/Task") : nullptr;
    GameObject& content = Need("Content");
    // The pivot is set on both ways, so one left from an earlier opening doesn't stay.
    if (button) CommonUtils::SetPivotUnMove(CommonUtils::Clear_Pivot_Offset(*button), content);
    else CommonUtils::SetPivot(content, {0.5f, 0.5f});
}

void TasksMenu::UpdateTaskRedDot() {
    for (int page = 0; page < _BaseTagMenu->TagCount(); ++page)
        if (const GameObject* tag = _BaseTagMenu->GetTag(page)) tag->Need("RedDot").SetActive(_BaseTagMenu->GetBoard(page).CheckPageComplete());
}

void TasksMenu::DoRewardAni(const RewardItem& reward, Vec2 from) {
    // Other rewards fly no coins. For "2_7" with an amount of 50 the prefix is cut off and "7_50"
    // is handed on.
    if (reward.rewardType != RewardType::Item || !reward.rewardItemID.starts_with("2_")) return;
    constexpr float seen = 0.5f;
    commonMoneyAnitip->SetRewardInfo(reward.rewardItemID.substr(2) + "_" + std::to_string(reward.rewardItemNum), from, true);
    // Otherwise the timer of the reward before would hide the balance in the middle of this one.
    hiding_.Kill();                              // the next coins are on their way already
    commonMoneyAnitip->DoAni(Showing(), [this] { hiding_ = Sequence(Showing()).Wait(seen).AppendCall([this] { DoHideRewardAni(); }); });
}
