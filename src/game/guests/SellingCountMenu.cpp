/*
 * Shows what was sold on one day as three ranked lists, by goods, by kind of guest and by the cats
 * that were tipped, with the day's income beside them. Everything hangs on daysAgo: Switch moves
 * it within its limits and calls UpdateAllInfo, which looks the day up in CustomPlayerData and
 * fills the whole view anew. New data comes in by the same UpdateAllInfo, so the day on show stays
 * the same.
 */
#include "game/guests/SellingCountMenu.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/guests/CustomPlayerData.h"
#include "game/items/ItemPictures.h"
#include "ui/lists/LoopScroll.h"

namespace {
constexpr const char* days[] = {"今天", "昨天", "前天"};
// The last index of days. Switch keeps daysAgo at or below it, so a further day needs both a word
// there and a higher number here.
constexpr int oldest = 2;

// The best first. The first one shines, the others have a number.
template <class Key>
void ShowPage(GameObject& page, const Owner& owner, OrderedMap<Key, int> values, SpritePtr (*picture)(const Key& key)) {
    CommonUtils::MySortDic(values, [](const auto& a, const auto& b) { return a.second > b.second; });
    const std::vector<std::pair<Key, int>> rows(values.begin(), values.end());
    page.Need("Empty").SetActive(rows.empty());
    page.Need<LoopScroll>("InfoView").Show(static_cast<int>(rows.size()), owner, [rows, picture](GameObject& row, int rank) {
        const auto& [key, number] = rows.at(rank);
        row.Need("FirstLevelLightBG").SetActive(rank == 0);
        row.Need("LevelNum").SetActive(rank > 0);
        row.Need<Text>("LevelNum").SetText(std::to_string(rank + 1));
        row.Need<Image>("Icon").SetSprite(picture(key));
        row.Need<Text>("Num").SetText(MyStringUtil::MoneyToText_Min(number));
    });
}
SpritePtr PictureOfGuest(const int& type) {
    const CustomData* guest = CustomLoader::Find(type);
    return guest ? ResManager::GetSprite(ResType::Customer, "C" + std::to_string(guest->resID) + "_Idle_1") : nullptr;
}
}  // namespace

void SellingCountMenu::InitData() {
    OnTap("Content/View/SwitchPage/BtnLeft", [this] { Switch(1); });
    OnTap("Content/View/SwitchPage/BtnRight", [this] { Switch(-1); });
}
void SellingCountMenu::Switch(int change) {
    daysAgo = std::clamp(daysAgo + change, 0, oldest);
    UpdateAllInfo();
}

void SellingCountMenu::UpdateAllInfo() {
    const auto& records = Data<CustomPlayerData>().GetRecords();
    // Records are found by the second at which their day began, so with daysAgo at 2 the key is
    // today's start less two days. A day without a record gives an empty one: no rows, and the
    // Empty signs are on.
    const auto found = records.find(DateUtils::GetCurrDayStart() - daysAgo * DateUtils::Day);
    const RecordSellingData record = found == records.end() ? RecordSellingData() : found->second;
    GameObject& view = Need("Content/View");
    ShowPage<std::string>(view.Need("SellItemPage"), Showing(), record.sellItemDic, [](const std::string& item) { return ItemPictures::GetAdvBonusSpriteById(item); });
    ShowPage<int>(view.Need("CustomPage"), Showing(), record.customDic, PictureOfGuest);
    // A copy, so that record stays whole for GetIncome below.
    OrderedMap<int, int> tips = record.waiterTipDic;
    tips.Erase(0);                                 // given to the house: they count, but nobody is to be praised
    ShowPage<int>(view.Need("TipPage"), Showing(), tips, [](const int& cat) { return ItemPictures::GetCatFaceByCatId(std::to_string(cat)); });
    view.Need<Text>("MoneyInfo/Num").SetText(std::to_string(record.GetIncome()));
    view.Need<Text>("SwitchPage/Word").SetText(days[daysAgo]);
    view.Need<Button>("SwitchPage/BtnLeft").interactable = daysAgo < oldest;
    view.Need<Button>("SwitchPage/BtnRight").interactable = daysAgo > 0;
}
