/*
 * Fills the card that previews one level. Show does it in one pass, from mood and title over the
 * pictures to the kinds, the cat and the finds, and can be called again on the same card because
 * each step also hides what the new level lacks. Where no map can be loaded, the card falls back
 * to background 1 and shows no kinds. FindsOf and ShowFind need no card, so the stall of the daily
 * levels uses them too.
 */
#include "game/collect/map/LevelCard.h"

#include <algorithm>
#include <vector>

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/board/CollectMapData.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"

using enum LevelRule;

namespace {
// The position here is the number in the node's name, Type_0 to Type_9, and also the rank by which
// ShowTypes chooses. Moving an entry shows the wrong sign.
constexpr LevelRule types[] = {Ball, Wind, Swap, Monster, Mouse, Ghost, Mummy, Seesaw, Group, Train};
const char* moods[] = {"轻松", "小意思", "有点难", "烧脑筋", "要炸毛"};
}  // namespace

void LevelCard::Show(const BaseCollectLevelData& level, bool highestTypesFirst) {
    const CollectGameLevel& id = level.collectGameLevel;
    // There are five moods, so any difficulty beyond 0 to 4 is pulled to the nearest. The pictures
    // count from 1: mood 4 shows LevelEmo_5.
    const int mood = std::clamp(level.difficulty, 0, 4);
    Need<Text>("TopInfo/Mood").SetText(moods[mood]);
    Need<Image>("TopInfo/CatHead").SetSprite(ResManager::GetSprite(ResType::MinesLevel, "LevelEmo_" + std::to_string(mood + 1)));
    Need<Text>("TopInfo/Title").SetText(std::to_string(id.collectPage) + " - " + std::to_string(id.collectLevel) + " · " + level.mapName);
    ShowTypes(id, highestTypesFirst);
    const auto& tables = Table<CollectGameLoader>();
    const auto map = CollectMapData::Load(id);
    Need<Image>("LevelView/Clip/BG").SetSprite(Pictures::Find("CollectBG/" + std::to_string(map ? map->mapDataList.front().levelBG : 1)));
    Need<Image>("LevelView/LevelIcon").SetSprite(ResManager::GetSprite(ResType::MiniGame_Level, level.resourceId));
    // Daily levels get neither badge. For the others complete wins over passed, so at most one
    // badge is seen.
    const bool isDaily = id.collectType == CollectType::Activity, isComplete = !isDaily && tables.CheckLevelComplete(id);
    Need("LevelView/PerfectIcon").SetActive(isComplete);
    Need("LevelView/PassLevelIcon").SetActive(!isDaily && !isComplete && CollectGameLoader::CheckLevelPass(id));
    ShowCat(level);
    ShowFinds(level);
}

void LevelCard::ShowTypes(const CollectGameLevel& level, bool highestFirst) {
    constexpr int most = 4, count = static_cast<int>(std::size(types));
    const auto map = CollectMapData::Load(level);
    // The loop runs on after four kinds are found, since the remaining signs must be switched off.
    // A map with kinds 0, 2, 4, 8 and 9 shows 9, 8, 4 and 2 with the highest first, and 0, 2, 4
    // and 8 otherwise.
    for (int step = 0, shown = 0; step < count; ++step) {
        const int type = highestFirst ? count - 1 - step : step;
        const bool isThere = map && shown < most && map->Has(types[type]);
        shown += isThere;
        Need("TopInfo/LevelTypeList/Type_" + std::to_string(type)).SetActive(isThere);
    }
}

void LevelCard::ShowCat(const BaseCollectLevelData& level) {
    GameObject& node = Need("LevelView/LevelCatBG");
    // The rocking of the level before has no end of its own, so it must be stopped even if the new
    // level has no cat.
    levelCatSeq.Kill();
    node.SetActive(level.GetDropCatID() > 0);
    if (!node.ActiveSelf()) return;
    const SpritePtr face = ItemPictures::GetCatFaceByCatId(std::to_string(level.GetDropCatID()));
    GameObject& cat = node.Need("Cat");
    const bool isMine = Data<PlayerCatsData>().CheckCat(level.GetDropCatID());
    // Both pictures get the same face: Unkonw is the tinted one that is shown until the player has
    // the cat.
    for (const char* part : {"CatHead", "Unkonw"}) cat.Need<Image>(part).SetSprite(face);
    cat.Need("Unkonw").SetActive(!isMine);
    CommonUtils::SetUnknownCat(cat.Need<Image>("Unkonw"), Color::Hex(0xc4a78c));
    // The stopped sequence may have left the cat tilted.
    cat.SetRotation(0);
    // One round lasts 0.5 seconds of rocking and 0.8 of rest, and repeats without end.
    if (!isMine) levelCatSeq = Sequence(&cat).Append(Tween::Rotate(cat, 6, 0.2f)).Append(Tween::Rotate(cat, -7, 0.15f)).Append(Tween::Rotate(cat, 0, 0.15f)).Wait(0.8f).Loops(-1);
}

// Chest rewards come before the level's own drops, and an item in both keeps its first entry, with
// the amount given there. The order matters: whoever has too few places shows only the first ones.
std::vector<RewardItem> LevelCard::FindsOf(const BaseCollectLevelData& level) {
    std::vector<RewardItem> finds;
    const auto add = [&finds](const std::vector<RewardItem>& list) {
        for (const RewardItem& reward : list)
            if (std::ranges::none_of(finds, [&](const RewardItem& known) { return known.rewardItemID == reward.rewardItemID; })) finds.push_back(reward);
    };
    add(level.chestRewardPool);
    add(level.GetBaseDropItemRewardList());
    return finds;
}
bool LevelCard::ShowFind(Image& icon, const RewardItem& find) {
    const bool isKnown = Data<ItemPlayerData>().IsFindItem(find.rewardItemID);
    icon.SetSprite(find.GetRwdItemSprite());
    icon.color = isKnown ? Color{1, 1, 1, 1} : Color{0.35f, 0.22f, 0.16f, 0.55f};
    return isKnown;
}

void LevelCard::ShowFinds(const BaseCollectLevelData& level) {
    const std::vector<RewardItem> finds = FindsOf(level);
    const auto nodes = Need("RewardList").Children();
    // The number of places is fixed by the panel: those left over are hidden, and finds beyond the
    // last place aren't shown.
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        nodes[i]->SetActive(i < finds.size());
        if (i >= finds.size()) continue;
        const RewardItem& find = finds[i];
        const bool isKnown = ShowFind(nodes[i]->Need<Image>("Icon"), find);
        nodes[i]->Need<Image>().SetSprite(ResManager::GetSprite(ResType::MinesLevel, isKnown ? "LevelInfo_ItemTipBG_2" : "LevelInfo_ItemTipBG_1"));
        // The find is copied into the tap, since the list ends with this method. An unknown find
        // doesn't react, so its silhouette isn't given away.
        nodes[i]->Need<Button>().OnClick(this, [find, isKnown] { if (isKnown) find.OnClick(); });
    }
}
