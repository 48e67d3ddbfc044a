/*
 * Fills the page with the list of one kind of achievement and lets the player change kinds and
 * take rewards. DoShow and a tap on a selector both end in DoChangeDetail, which stores the kind
 * in shown_ and has ShowPage deal the sorted lines out to the rows. A row looks up its own record
 * and stage. Take redraws that row alone, so the list keeps its order until ShowPage runs again.
 */
#include "game/achievements/AchievementDetailContent.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "game/achievements/AchievementMenu.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Fitting.h"

namespace {
constexpr const char *view = "AchievementItemList/ItemListView", *rows = "AchievementItemList/ItemListView/Viewport/Content";
std::string Selector(AchievementType type) { return "SelectList/DetailSelectItem_" + std::to_string(static_cast<int>(type)); }
}  // namespace

void AchievementDetailContent::InitData(AchievementMenu& menu) {
    // A tap on the kind already shown is dropped, or it would restart the figure and throw the
    // list back to its top.
    for (const AchievementType type : achievementTypes)
        Need<Button>(Selector(type)).OnClick(this, [this, type] { if (type != shown_) DoChangeDetail(type); });
    menu.OnTap("DetailContent/ReturnBtn", [&menu] { menu.DoShowHomeContent(); });
}
// Goes on without comparing with shown_: the page may open on the kind it showed last, and the
// records may have changed since.
void AchievementDetailContent::DoShow(AchievementType type) {
    for (const AchievementType other : achievementTypes) Need<SkeletonGraphic>(Selector(other) + "/Spine").Play(0, "Stay", true);
    DoChangeDetail(type);
}
void AchievementDetailContent::DoChangeDetail(AchievementType type) {
    // Has to come before shown_ is overwritten, as it puts the old selector back to rest.
    Need<SkeletonGraphic>(Selector(shown_) + "/Spine").Play(0, "Stay", true);
    shown_ = type;
    Need<SkeletonGraphic>(Selector(type) + "/Spine").Play(0, "Play", false);
    for (const AchievementType other : achievementTypes) Need(Selector(other) + "/On").SetActive(other == type);
    for (GameObject* icon : Need("Der").Children()) icon->SetActive(icon->name == std::to_string(static_cast<int>(type)));
    ShowPage();
}

void AchievementDetailContent::ShowPage() {
    GameObject& list = Need(rows);
    const std::vector<int> lines = Data<AchievementPlayerData>().GetSortedLines(shown_);
    // Rows are kept for the next kind: missing ones are added, spare ones hidden. With 5 rows and
    // 3 lines, rows 3 and 4 are switched off.
    std::vector<GameObject*> items = list.Children();
    while (items.size() < lines.size()) items.push_back(Templates::Instantiate("Achievement/AchievementDetailItem", &list));
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i]->SetActive(i < lines.size());
        if (i < lines.size()) items[i]->Need<AchievementDetailItem>().DoShow(shown_, lines[i]);
    }
    Need<ScrollView>(view).SetProgress(0);
}
void AchievementDetailContent::OnFrame() {
    const float place = Need<ScrollView>(view).Progress();
    Need("AchievementItemList/TopBar").SetActive(place > 0.01f);
    Need("AchievementItemList/DownBar").SetActive(place < 0.99f);
}

void AchievementDetailItem::OnCreate() { Need<Button>("State_1").OnClick(this, [this] { Take(); }); }
void AchievementDetailItem::DoShow(AchievementType type, int typeIndex) {
    type_ = type;
    line_ = typeIndex;
    const AchievementLoader& table = Table<AchievementLoader>();
    const PlayerAchievementData& record = *Data<AchievementPlayerData>().GetPlayerAchievementData(type, typeIndex);
    const AchievementData* stage = table.GetAchievementData(type, record.refID);
    const int need = table.GetNeedProcess(type, record.refID), done = std::min(record.process, need);
    // With a need of 10, a count of 10 gives State_1, whose button takes the reward, and 9 gives
    // State_2. A record that names no stage in the table gives State_3.
    const char* state = !stage ? "State_3" : done >= need ? "State_1" : "State_2";
    for (const char* other : {"State_1", "State_2", "State_3"}) Need(other).SetActive(other == std::string(state));
    std::string words = table.GetAchievementDataDescribe(type, record.refID);
    if (stage) words += " " + MyStringUtil::MoneyToText(done) + " / " + MyStringUtil::MoneyToText(need) + " " + table.GetAchievementDataMeasureWord(type, record.refID);
    GameObject& look = Need(state);
    look.Need<Text>("TargetWord").SetText(words);
    if (!stage) return;
    const RewardItem coming = Fitting({stage->Reward()}, Holder::Player()).front();
    look.Need<Image>("RwdItemIcon").SetSprite(coming.GetRwdItemSprite());
    look.Need<Text>("RwdNum").SetText(std::to_string(coming.rewardItemNum));
    // Find, since a state may have no bar. The max keeps a need of 0 from dividing by zero.
    if (auto* bar = look.Find<Slider>("BarSlider")) bar->SetSilently(static_cast<float>(done) / static_cast<float>(std::max(1, need)));
}
void AchievementDetailItem::Take() {
    AchievementPlayerData& achievements = Data<AchievementPlayerData>();
    const PlayerAchievementData& record = *achievements.GetPlayerAchievementData(type_, line_);
    const AchievementData* stage = Table<AchievementLoader>().GetAchievementData(type_, record.refID);
    // Both reply callbacks hold a copy, so the lock stays taken while the request is under way and
    // a second tap stops at the next line.
    const Lock::Hold busy = busy_.TryTake();
    if (!stage || !busy) return;
    // The reward is worked out before the request goes, since the record may name another stage
    // when the reply comes.
    achievements.ReqCompleteAchievement(type_, record.refID, {this, [this, busy, coming = Fitting({stage->Reward()}, Holder::Player()), type = type_, line = line_] {
        PopUp<CommonShowRewardMenu>().DoShowAni(coming);
        if (type == type_ && line == line_) DoShow(type_, line_);  // the row may show another one by now
    }}, {this, [busy] {}});
}
