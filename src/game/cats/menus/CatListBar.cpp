/*
 * Keeps the rarity filter, the kind of order and the direction for a menu's list of cats, and
 * raises one signal when the player changes one of them. The list itself stays with the menu,
 * which asks Passes, Sort and IsReverse when it builds it anew. The kind is picked in a panel of
 * the surrounding menu: a tap there changes a draft, and Confirm turns the draft into the current
 * kind. Init connects the controls and the signal, and Start sets the kind for an opening without
 * raising the signal.
 */
#include "game/cats/menus/CatListBar.h"

#include <algorithm>
#include <string>

#include "core/GameManager.h"
#include "data/ResourcesUtils.h"
#include "engine/Controls.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/GameSortUtil.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/effects/ImageShaders.h"
#include "ui/lists/FilterBar.h"
#include "ui/menus/UIBase.h"
#include "ui/widgets/UITools.h"

namespace {
struct Choice {
    const char* button;
    int sortType;
};
// The path serves twice: Init looks up the button by it, and ShowChoice adds "/BG" to reach the
// button's background. A new entry therefore needs a button with Icon, Text and BG below it.
constexpr Choice choices[] = {{"Board/Sort/Atk/A", 0}, {"Board/Sort/Atk/B", 1}, {"Board/Sort/Atk/C", 2}, {"Board/Sort/Atk/D", 3},
                              {"Board/Sort/Atk/E", SortByStamina}, {"Board/Sort/Other/Rarity", SortByRarity},
                              {"Board/Sort/Other/Closeness", SortByCloseness}, {"Board/Sort/Other/Star", SortByStar},
                              {"Board/Sort/Other/Interact", SortByInteract}};

void ShowKind(const GameObject& button, int sortType) {
    const std::string id = ResourcesUtils::GetSortTypeTipResId(sortType);
    CommonUtils::SetSprite(button.Need<Image>("Icon"), ResType::PickCat_UI, "icon_" + id);
    CommonUtils::SetSprite(button.Need<Image>("Text"), ResType::Lang_2, "PC_RangeButton_" + id);
}
}  // namespace

void CatListBar::Fields(FieldVisitor& field) {
    field("RarityFilter_Setting_Default", RarityFilter_Setting_Default);
}

// The panel is not below the bar but below the menu, so the bar has to stand somewhere inside a
// UIBase that has a "SortPanel".
GameObject& CatListBar::Panel() const { return Object().GetInParents<UIBase>()->Need("SortPanel"); }

void CatListBar::Init(const Owner& owner, std::function<void()> changed) {
    changed_.Set(owner, std::move(changed));
    ResetFilter();
    Need<Button>("SortTypeTip").OnClick(this, [this] { ShowSortPanel(); });
    Need<Button>("Order").OnClick(this, [this] {
        isReverse = !isReverse;
        ShowOrder();
        changed_.Raise();
    });
    Panel().Need<Button>("Board/Confirm").OnClick(this, [this] { ConfirmSortConfig(); });
    Panel().Need<Button>("BG").OnClick(this, [this] { Panel().SetActive(false); });
    for (const auto& [path, sortType] : choices) {
        Button& button = Panel().Need<Button>(path);
        ShowKind(button.Object(), sortType);
        button.OnClick(this, [this, type = sortType] { SetCustomSortType(type); });
    }
}

void CatListBar::Start(int sortType) {
    curr_SortType = customSortType = sortType;
    Panel().SetActive(false);
    ShowOrder();
}
void CatListBar::ResetFilter() {
    curr_RarityFilter = RarityFilter_Setting_Default;
    Need<FilterBar>("Filter").InitFilterBar(curr_RarityFilter, this, [this](int filter) {
        curr_RarityFilter = filter;
        changed_.Raise();
    });
}

void CatListBar::ShowSortPanel() {
    // The draft starts from the current kind again, so a pick that was left by a tap on BG is
    // forgotten.
    customSortType = curr_SortType;
    ShowChoice();
    Panel().SetActive(true);
    CommonAnimation::DoShowEx(Panel().Need("Board"));
}
void CatListBar::SetCustomSortType(int sortType) {
    // With allowNone, a tap on 11 while the draft is 11 gives SortByNothing; without it the draft
    // stays 11.
    customSortType = allowNone && sortType == customSortType ? SortByNothing : sortType;
    ShowChoice();
}
void CatListBar::ShowChoice() const {
    for (const auto& [path, sortType] : choices)
        CommonUtils::SetSprite(Panel().Need<Image>(std::string(path) + "/BG"), ResType::PickCat_UI, sortType == customSortType ? "SM_Button_2" : "SM_Button_1");
}
void CatListBar::ConfirmSortConfig() {
    Panel().SetActive(false);
    // The exchange stores the draft and hands back the former kind. From 10 to 12 the two differ
    // and the signal goes out; from 10 to 10 the list is spared a rebuild.
    if (std::exchange(curr_SortType, customSortType) == customSortType) return;
    ShowOrder();
    changed_.Raise();
}
void CatListBar::ShowOrder() {
    ShowKind(Need("SortTypeTip"), curr_SortType);
    CommonUtils::SetSprite(Need<Image>("Order/Text"), ResType::Lang_2, isReverse ? "PC_SortButton_1" : "PC_SortButton_2");
    Need("Order/Icon").SetLocalScale(Vec2{1, isReverse ? 1.0f : -1.0f});
}

bool CatListBar::Passes(int catId) const {
    const CommonLevel rarity = Table<CatsInfoLoader>().IsCatSR(catId);
    // Filter 1 takes B and whatever lies below it. The higher filters match one level, by number:
    // 2 asks for level 4, 5 for level 7, so this depends on the values of CommonLevel.
    switch (curr_RarityFilter) {
        case 0: return true;
        case 1: return rarity <= CommonLevel::B;
        default: return static_cast<int>(rarity) == curr_RarityFilter + 2;  // A, R, S, SS
    }
}

// The direction is not applied here; the menu reads the result from the other end if IsReverse
// says so. Kinds without a case of their own, such as 0 to 4, are passed on as the value to
// compare.
void CatListBar::Sort(std::vector<int>& cats) const {
    switch (curr_SortType) {
        case SortByNothing: break;
        case SortByRarity: return GameSortUtil::SortCatByRarity(cats, true);
        case SortByCloseness: return GameSortUtil::SortCatByCLevel(cats, true);
        case SortByStar: return GameSortUtil::SortCatByStar(cats, true);
        case SortByInteract: return GameSortUtil::SortCatByInteract(cats, true);
        default: return GameSortUtil::SortCatByAEValue(cats, curr_SortType, true);
    }
}
