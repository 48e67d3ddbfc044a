/*
 * Lists what can be reached with one cat, as lines of steps with a progress bar, and lets the
 * player claim a step that is reached. _UpdateInfo drives the drawing: Lines groups and sorts the
 * steps of the table, Open picks the one to show from each line, and ShowLine writes it into a
 * row. A tap on a reached step goes to Claim, whose reply shows the reward and runs _UpdateInfo
 * again. The page stores no progress, so each drawing reads it afresh from the player's data and
 * the steps.
 */
#include "game/activity/pages/AchievementPage.h"

#include <algorithm>
#include <map>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/GardenMenu.h"
#include "game/items/CommonShowRewardMenu.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

bool ActivityPageType_27::ShowRd() { return std::ranges::any_of(Table<CatHouseLoader>().spEventRwdList, &Step::CanGetRwd); }

void ActivityPageType_27::_InitData() {
    Need<Button>("bg/chara").OnClick(this, [] {
        // The entry may be null; the message then carries an empty name.
        const auto* cat = Table<CatsInfoLoader>().GetBaseInfo(catId);
        if (Data<PlayerCatsData>().CheckCat(catId)) SceneManager::GetInstance().OpenAnew(UIConstant::UI_Menu_CatHouse, {CatHouseMenu::Panel::dressRoom, catId});
        else SceneManager::ShowCommonLineTip("还未拥有角色“" + (cat ? cat->name : "") + "”，无法换装哦~");
    });
    OnTap("content/RightBar/btn_get", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatsLottery, {"34"}); });
    OnTap("content/RightBar/btn_go", [this] { GoToCat(); });
}
void ActivityPageType_27::GoToCat() const {
    auto& houses = Data<CatHousePlayerData>();
    const CatHouseData* house = houses.GetHouseDataByCatId(catId);
    // A cat without a house can't be visited, so the way leads to the panel for expanding instead.
    if (!house) {
        SceneManager::GetInstance().OpenAnew(UIConstant::UI_Menu_CatHouse, {CatHouseMenu::Panel::expand});
        return;
    }
    // Set before the garden opens, because the arguments pushed below say only that the cat house
    // is wanted, not which one.
    houses.nowCatHouseIndex = house->index;
    // The change of menus runs as the action of the exit. It captures nothing, so it doesn't
    // depend on this page still being there.
    Menu().DoExit_WithAction([] {
        SceneManager::GetInstance().PopUntilPanel("Garden/GardenMenu", false);
        SceneManager::GetInstance().PushUIPanel("Garden/GardenMenu", {static_cast<int>(GardenMenu::EnterType::catHouse)});
    });
}

void ActivityPageType_27::_DoShow() {
    // The figure is set when the page is shown and not in _UpdateInfo, so claiming a reward
    // doesn't start its animation over.
    auto& view = Need<SkeletonGraphic>("bg/chara");
    CommonUtils::SetCatSpine(view, catId, true);
    view.Play(0, "Idle_1", true);
}
void ActivityPageType_27::_UpdateInfo() {
    const bool isHere = Data<PlayerCatsData>().CheckCat(catId);
    // The two buttons exclude each other: one is for getting the cat, the other for visiting it
    // once it is owned.
    Need("content/RightBar/btn_get").SetActive(!isHere && SceneManager::HasMenu(UIConstant::UI_Menu_CatsLottery));
    Need("content/RightBar/btn_go").SetActive(isHere);
    Need("Mask").SetActive(storyHooks.isLocked(UIConstant::UI_Menu_CatHouse));
    GameObject& list = *Need<ScrollView>("content/RightBar/view").content;
    const std::vector<Line> lines = Lines();
    // Rows only grow in number: missing ones are cloned and added to this list as well, and those
    // without a line are hidden below.
    std::vector<GameObject*> rows = list.Children();
    while (rows.size() < lines.size()) rows.push_back(&GameObject::Clone(Need("row"), &list));
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetActive(i < lines.size());
        rows[i]->name = std::to_string(i);
        if (i < lines.size()) ShowLine(*rows[i], lines[i]);
    }
}

std::vector<ActivityPageType_27::Line> ActivityPageType_27::Lines() {
    std::map<Step::ReqType, Line> byKind;
    // A line comes into being with its first step, so no line is empty. ShowLine, Open and the
    // sorting by rank rely on that when they take front() or back(). The pointers lead into the
    // table, which has to outlive them.
    for (const Step& step : Table<CatHouseLoader>().spEventRwdList)
        if (step.catId == catId) byKind[step.reqType].push_back(&step);
    std::vector<Line> lines;
    for (auto& [kind, line] : byKind) {
        // Rising order is what lets Open take the first match as the next step, and ShowLine take
        // the last as the final one.
        std::ranges::sort(line, {}, &Step::reqValue);
        lines.push_back(line);
    }
    // A line stands where the rank of its lowest step puts it; the ranks of its other steps don't
    // count.
    std::ranges::sort(lines, {}, [](const Line& line) { return line.front()->rank; });
    return lines;
}
const ActivityPageType_27::Step* ActivityPageType_27::Open(const Line& line) {
    const auto& taken = Data<CatHousePlayerData>().spEventFinishedVal;
    const auto last = taken.find(line.front()->reqType);
    // Taken steps are known by the highest value claimed for their kind, not one by one. With
    // steps at 3, 5 and 10 and a value of 5, the one at 10 is open; with 10 there is none. Without
    // an entry the value is 0, so a step must ask for at least 1 to show.
    const auto open = std::ranges::find_if(line, [&](const Step* step) { return step->reqValue > (last == taken.end() ? 0 : last->second); });
    return open == line.end() ? nullptr : *open;
}

void ActivityPageType_27::ShowLine(GameObject& row, const Line& line) {
    const Step* step = Open(line);
    row.Need("show").SetActive(step);
    row.Need("finish").SetActive(!step);
    if (!step) return row.Need<Text>("finish/TargetWord").SetText(line.back()->GetFinishStr());
    const int now = step->NowValue();
    const bool isReached = now >= step->reqValue;
    row.Need<Text>("show/TargetWord").SetText(step->GetInfoStr(now));
    // The division is done in floats, since whole numbers would leave the bar at 0 until the end:
    // 3 of 4 gives 0.75. Progress beyond the goal, such as 6 of 4, is held at 1.
    row.Need<Slider>("show/BarSlider").SetSilently(std::min(1.0f, static_cast<float>(now) / static_cast<float>(step->reqValue)));
    row.Need("show/RwdItemIcon/fill_light").SetActive(isReached);
    // Only the first reward is drawn, so a step needs at least one.
    row.Need<Image>("show/RwdItemIcon/img").SetSprite(step->rwd.front().GetRwdItemSprite());
    row.Need<Text>("show/RwdItemIcon/num").SetText(std::to_string(step->rwd.front().GetRwdItemNum()));
    // Whether the step is reached is fixed when the row is drawn, so a tap does what the light in
    // the row shows, until the next _UpdateInfo.
    row.Need<Button>("show/RwdItemIcon").OnClick(this, [this, step, isReached] {
        if (isReached) Claim(*step);
        else step->rwd.front().OnClick();
    });
}
void ActivityPageType_27::Claim(const Step& step) {
    Data<CatHousePlayerData>().Req_UnlockEventAchieve(step.id, Showing(), [this, work = Work()](const Json& reply) {
        // The rewards shown are those in the reply, not the ones listed in the step.
        PopUp<CommonShowRewardMenu>().DoShowAni(RewardItemConfig::GetRwdList(reply["rwd"]));
        _UpdateInfo();
        UpdateTab();
    });
}
