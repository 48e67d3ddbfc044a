/*
 * Fills a scrolling list with the first chapter's levels of one kind and lets the player pay for
 * one and enter it. Opening the panel, a tap on a tab and the GoLatest button lead to LoadMaps,
 * which rebuilds the rows and then hands a level to Select; a row's own tap calls Select as well.
 * The price button shows on the selected row alone and leads through ChooseDifficulty to the
 * ticket payment. curMapType remembers the kind for GoLatest, and paying_ keeps a second payment
 * from starting during the first.
 */
#include "game/collect/map/ChooseCollectLvMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/collect/LevelTickets.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
constexpr int page = 1;
// The order belongs to the panel's argument: DoOnEntering turns 1, 2 or 3 into an index here, so
// "3@2" opens the Activity tab.
const std::pair<const char*, CollectType> tabs[] = {{"Tab/Main", CollectType::Main}, {"Tab/Chal", CollectType::Challenge_Normal}, {"Tab/Activity", CollectType::Activity}};
}  // namespace

void ChooseCollectLvMenu::InitData() {
    OnTap("GoLatest", [this] { LoadMaps(curMapType, 0); });
    for (const auto& [tab, type] : tabs) OnTap(tab, [this, type = type] { LoadMaps(type, 0); });
}
void ChooseCollectLvMenu::DoOnEntering(const Args& args) {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/map_1");
    const auto wish = MyStringUtil::Split(Arg<std::string>(args, 0).value_or("1@"), '@');
    // atoi gives 0 for text that is no number, and the clamp makes that 1, so "abc" opens the Main
    // tab and "9@1" the Activity one.
    const int tab = std::clamp(std::atoi(wish.at(0).c_str()), 1, 3);
    LoadMaps(tabs[tab - 1].second, wish.size() > 1 ? std::atoi(wish[1].c_str()) : 0);
}

void ChooseCollectLvMenu::LoadMaps(CollectType type, int chosen) {
    curMapType = type;
    for (const auto& [tab, kind] : tabs) Need(std::string(tab) + "/On").SetActive(kind == type);
    Need<Text>("Tickets/Num").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount("1_1")));
    auto& view = Need<ScrollView>("List");
    // The old rows go before the table is asked, so a kind without a setting leaves an empty list
    // and not the rows of the tab before.
    for (GameObject* old : view.content->Children()) old->DestroyNow();
    const BaseCollectSetting* setting = Table<CollectGameLoader>().GetCollectSetting(type, page);
    if (!setting) return;
    // A level that the table doesn't know, such as the 0 that asks for the newest, falls back to
    // the newest. The max gives level 1 when nothing is unlocked yet.
    const int newest = std::max(1, Data<CollectGamePlayerData>().GetLatestUnlockLevelId(type, page)), level = setting->levelBaseDataDic.contains(chosen) ? chosen : newest;
    for (const auto& [number, row] : setting->levelBaseDataDic) LoadAnMapPref(*Templates::Instantiate("Mines/Choice", view.content.Get()), row);
    Select(level);
    // Level 1 lies at progress 0 and the last at 1: of 5 levels numbered from 1, level 3 gives 2 /
    // 4 = 0.5. The 2 keeps the divisor from being 0 when there is a single row.
    const float last = static_cast<float>(std::max<std::size_t>(2, setting->levelBaseDataDic.size()) - 1);
    view.SetProgress(static_cast<float>(level - 1) / last);
}

void ChooseCollectLvMenu::LoadAnMapPref(GameObject& row, const BaseCollectLevelData& level) {
    const CollectGameLevel& id = level.collectGameLevel;
    // Select finds a row again by this name, so it must stay the bare level number.
    row.name = std::to_string(level.levelID);
    row.Need<Text>("Name").SetText(std::to_string(level.levelID) + "-" + level.mapName);
    row.Need<Image>("BG").SetSprite(ResManager::GetSprite(ResType::MiniGame_Level, level.resourceId));
    const std::string locked = Data<CollectGamePlayerData>().GetLockDescribe(id);
    row.Need("Unlock").SetActive(!locked.empty());
    row.Need<Text>("Unlock/tips").SetText(locked);
    // Without cats in its pool a level has no percentage to collect, so it counts as 100 once
    // passed and 0 before.
    const int share = level.catsPool.empty() ? (CollectGameLoader::CheckLevelPass(id) ? 100 : 0) : static_cast<int>(Table<CollectGameLoader>().GetCurrentPercentage(id));
    row.Need<Text>("ResearchPercentage").SetText(std::to_string(share) + "%");
    row.Need("Perfect").SetActive(share >= 100);
    row.Need<Image>("Button/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(level.priceItemID));
    row.Need<Text>("Button/Num").SetText("-" + std::to_string(level.priceItemNum));
    row.Need<Button>().interactable = locked.empty();
    row.Need<Button>().OnClick(this, [this, number = level.levelID] { Select(number); });
    row.Need<Button>("Button").OnClick(this, [this, &level, &row, share] {
        // An unfinished level goes straight to paying; at 100 the player is asked first whether to
        // go there again.
        if (share < 100) return ChooseDifficulty(level, row.Need("Button"));
        SceneManager::ShowCommonWarningTip("", "该场景已经全收集啦！\n 确定继续前往吗？", Showing(), [this, &level, &row] { ChooseDifficulty(level, row.Need("Button")); });
    });
}
void ChooseCollectLvMenu::Select(int level) {
    for (GameObject* row : Need<ScrollView>("List").content->Children()) {
        // A locked row can't be chosen: when the wanted level is locked, no row shows its price
        // button.
        const bool isChosen = row->name == std::to_string(level) && !row->Need("Unlock").ActiveSelf();
        row->Need("Button").SetActive(isChosen);
        if (isChosen) CommonAnimation::DoSmallJumpAni(*row);
    }
}
void ChooseCollectLvMenu::ChooseDifficulty(const BaseCollectLevelData& level, GameObject& button) {
    if (const Lock::Hold hold = paying_.TryTake()) LevelTickets::Pay(level, Showing(), hold, {Need("Tickets/Icon"), button, nullptr, [leaving = Work()] { LevelTickets::GoToLevel(); }});
}
