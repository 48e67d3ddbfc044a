/*
 * Counts how many of the keys in the table the player owns, and shows this as a bar for each title
 * and a percentage for each board. LoadGameObjectData fills the lists, IsOwned asks the player
 * data that fits the kind of a key, and _UpdateInfo adds the answers up. The acts under title 0
 * also drive the story points, which play an act once more when it is over. A tap on a title opens
 * a panel that tells where such things come from.
 */
#include "game/activity/pages/CollectionPage.h"

#include <algorithm>
#include <cstdlib>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "game/story/PlayerStoryData.h"
#include "game/tables/ContentCheck.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/CarouselActor.h"

namespace {
struct Kind {
    const char *name, *source;                   // where they come from
};
// The place in this list is the number of the title, so its order must match the titles in the
// table and on the boards.
constexpr Kind kinds[] = {
    {"旅馆故事", "一章一章地往下讲，小橘会记得提醒你。"},      {"房间家具", "家具店跟着旅馆升级，扭蛋和活动里也有。"}, {"猫咪衣橱", "商店和活动里有新衣服，升星也会送。"},
    {"花园布置", "花园商店的摊主，天亮前就把货摆好了。"},      {"旅馆外观", "升级旅馆就有新房子，节日里天空也会换。"},     {"头像与头衔", "成就、畅游季和活动，都会给店长撑场面。"},
    {"奇妙收藏", "郊外的草丛里，总有人落下点什么。"},          {"猫咪的秘密", "住进宿舍的猫，熟了才肯说。"},               {"旅行照片", "带猫出门走走，记得按快门。"},
    {"贴心礼物", "活动和商店常常送，送出去也别心疼。"},
};
// _InitData reads this list up to the constant titles, which is 10 as well; the two have to change
// together.
static_assert(std::size(kinds) == 10);
}  // namespace

// Starts from an empty map, so a second load replaces the first. Titles become numbers, kinds stay
// text.
void Activity_24Loader::LoadGameObjectData(const Json& data) {
    keyList_process.clear();
    for (const auto& [title, lists] : data["keyList_process"].members())
        for (const auto& [kind, keys] : lists.members()) keyList_process[MyJsonUtils::ParseInt(title)][kind] = MyJsonUtils::ReadStringList(lists, kind);
}
void Activity_24Loader::Check(const ContentCheck& check) const {
    for (const auto& [title, lists] : keyList_process)
        if (const auto items = lists.find("1"); items != lists.end())
            for (const std::string& item : items->second) check.Item("Activity_24 " + std::to_string(title), item);
}

// Kinds "0" and "1" look their key up as text, the others as a number, so "12" asks for 12. Keys
// of an unknown kind are not owned, yet they still add to the total in _UpdateInfo.
bool ActivityPageType_24::IsOwned(const std::string& kind, const std::string& key) {
    if (kind == "0") return Data<PlayerStoryData>().CheckStoryRefId(key);
    if (kind == "1") return Data<ItemPlayerData>().IsHaveItem(key);
    const int id = std::atoi(key.c_str());
    switch (std::atoi(kind.c_str())) {
        case 2: return Data<HotelLevelPlayerData>().IsBuildUnlock(id);
        case 3: return Data<HotelLevelPlayerData>().IsOutSideUnlock(id);
        case 4: return Data<CatHousePlayerData>().IsUnlockedSecret(id);
        case 5: return Data<CatHousePlayerData>().IsUnlockedPhoto(id);
        default: return false;
    }
}

// Numbers run on across the boards: title 5 is the last of the first, title 6 is
// "carousel/View/2/Titles/6".
GameObject& ActivityPageType_24::Title(int title) const { return Need((title < firstOfSecondBoard ? "carousel/View/1/Titles/" : "carousel/View/2/Titles/") + std::to_string(title)); }

void ActivityPageType_24::_InitData() {
    auto& boards = Need<CarouselActor>("carousel");
    boards.InitData(boards.Need("View").Children(), false);
    for (const char* arrow : {"btn_Next", "btn_Pro"}) OnTap(arrow, [&boards] { boards.DoScrollToNext(); });
    for (int i = 0; i < titles; ++i) {
        Title(i).Need<Text>("Name").SetText(kinds[i].name);
        Title(i).Need<Button>().OnClick(this, [this, i] { ShowResourceMenu(i); });
    }
    Need<Button>("SourceMenu").OnClick(this, [this] { CommonAnimation::HidePanel(Need("SourceMenu")); });
    Need("SourceMenu").SetActive(false);
}

void ActivityPageType_24::_UpdateInfo() {
    int all[2] = {}, owned[2] = {};
    for (const auto& [title, lists] : Table<Activity_24Loader>().keyList_process) {
        int total = 0, count = 0;
        for (const auto& [kind, keys] : lists) {
            total += static_cast<int>(keys.size());
            count += static_cast<int>(std::ranges::count_if(keys, [&kind](const std::string& key) { return IsOwned(kind, key); }));
        }
        auto& bar = Title(title).Need<Slider>("Bar");
        bar.SetSilently(total ? static_cast<float>(count) / static_cast<float>(total) : 0);
        bar.Need<Text>("Text").SetText(std::to_string(count) + "/" + std::to_string(total));
        // The comparison serves as the index: title 3 adds to board 0, title 7 to board 1.
        all[title >= firstOfSecondBoard] += total;
        owned[title >= firstOfSecondBoard] += count;
    }
    // Whole division rounds down, so 199 of 200 gives 99% and only a full board reaches 100%. A
    // board without keys shows 100%, which also avoids a division by zero.
    for (int board = 0; board < 2; ++board)
        Need<Text>("carousel/View/" + std::to_string(board + 1) + "/Percent/Text").SetText(std::to_string(all[board] ? owned[board] * 100 / all[board] : 100) + "%");
    ShowStories();
}
void ActivityPageType_24::ShowStories() const {
    // at() throws when title 0 or its kind "0" is absent, so the table must have both.
    const std::vector<std::string>& acts = Table<Activity_24Loader>().keyList_process.at(0).at("0");
    const std::vector<GameObject*> points = Need("carousel/View/1/Story").Children();
    for (std::size_t i = 0; i < points.size(); ++i) {
        // The bound is tested before acts[i] is read; points beyond the list stay off.
        const bool isDone = i < acts.size() && IsOwned("0", acts[i]);
        points[i]->Need("Off").SetActive(!isDone);
        points[i]->Need<Button>().interactable = isDone;
        points[i]->Need<Button>().OnClick(this, [this, act = isDone ? acts[i] : ""] { PlayStory(act); });
    }
}
void ActivityPageType_24::PlayStory(const std::string& act) const {
    auto* stories = FindManager<NewStoryManager>();
    // The scene is paused only after InitStory has accepted the act, so a refused story leaves the
    // game running.
    if (stories && !stories->IsPlayingStory() && stories->InitStory(act, NewStoryManager::Kind::Main, true)) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
}
void ActivityPageType_24::ShowResourceMenu(int title) const {
    const GameObject& board = Need("SourceMenu/Board");
    board.Need<Text>("Name").SetText(kinds[title].name);
    board.Need<Text>("Text").SetText(kinds[title].source);
    board.Need<Image>("Icon").SetSprite(Title(title).Need<Image>("Icon").sprite);
    CommonAnimation::ShowPanel(Need("SourceMenu"));
}
