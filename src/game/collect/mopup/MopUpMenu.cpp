/*
 * Drives the sweep panel: three cats walk in, a list of places opens half way through the walk,
 * and a tap on a place asks the server for its rewards. Buttons and filter cells are set up once;
 * each entering picks new cats and starts the walk, which ends in ShowList. From then on ShowList
 * is the one way to bring the list up to date, after a sweep, a new day or a changed filter. The
 * list's state comes from MopUpPlayerData and MopUpLoader, while this class keeps the chosen
 * filter items and the entries it has made.
 */
#include "game/collect/mopup/MopUpMenu.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/lists/CommonRollObjUtil.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/UITools.h"

namespace {
// The seats are found by name, Cat_1 to Cat_3 under CatList, so a higher number here needs more
// nodes in the layout.
constexpr int seats = 3;
constexpr const char *lastCats = "SaveLocal_MobUPCatLastDispostCat", *lastTime = "SaveLocal_MobUPCatLastDispostTime";
std::string Of(int number, int most) { return std::to_string(number) + "/" + std::to_string(most); }

// Serves both the entries of the list and the cells of the result panel. A reward without an item
// has no level badge, and neither has an item whose level is the default CommonLevel.
void FillReward(GameObject& cell, const RewardItem& reward) {
    const RewardLook look = reward.GetLook();
    cell.Need<Image>("Icon").SetSprite(look.icon);
    cell.Need<Text>("Num").SetText(look.count);
    const Item* item = reward.GetRwdItem();
    cell.Need("Level").SetActive(item && item->level != CommonLevel{});
    if (item && item->level != CommonLevel{}) CommonUtils::SetSprite(cell.Need<Image>("Level"), ResType::Level_Left, static_cast<int>(item->level));
    // The reward is copied into the click, because the caller's list may be a temporary:
    // ShowResult loops over one that ends with its loop.
    cell.Need<Button>().OnClick(&cell, [reward] { reward.OnClick(); });
}
}  // namespace

void MopUpMenu::InitData() {
    OnTap("RightContent/HelpBtn", [] { SceneManager::GetInstance().PushUIPanel("Activity/CommonTipMenu", {Table<MopUpLoader>().commonTip}); });
    OnTap("RightContent/ScreenBtn", [this] { OpenFilter(); });
    Need<Button>("ScreenContent/ScreenDoneBtn").OnClick(this, [this] {
        CommonAnimation::HidePanel(Need("ScreenContent"), nullptr, "DoHideFade");
        ShowList();
    });
    Need<Button>("ScreenContent/Board/ClearBtn").OnClick(this, [this] {
        selectItemIDs.clear();
        ShowFilter();
    });
    Need<Button>("ResultContent/BlackBG").OnClick(this, [this] { CommonAnimation::HidePanel(Need("ResultContent"), nullptr, "DoHideFade"); });
    // One filter cell for each item one can look for. The item ID becomes the cell's name, and
    // ShowFilter relies on that name to know which cell is chosen.
    for (const std::string& item : Table<MopUpLoader>().sortItemList) {
        GameObject& cell = *Templates::Instantiate("MopUp/Wish", &Need("ScreenContent/Board/RwdScroll"));
        cell.name = item;
        cell.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(item));
        cell.Need<Button>().OnClick(this, [this, item] { Choose(item); });
    }
}

// The order matters: the seats are hidden before InitCatSpine shows those it fills, and
// DoCatEnterAni then moves just the shown ones.
void MopUpMenu::DoOnEntering(const Args&) {
    Data<ItemPlayerData>().ModifySuccess.Add(Showing(), [this] { UpdateCounts(); });
    for (const char* later : {"RightContent", "ScreenContent", "ResultContent"}) Need(later).SetActive(false);
    for (int i = 1; i <= seats; ++i) Need("CatList/Cat_" + std::to_string(i)).SetActive(false);
    InitCatSpine();
    DoCatEnterAni([this] {
        GameObject& panel = Need("RightContent");
        // The resting place is read before the panel is shifted, so the slide from 700 to the
        // right ends exactly where the layout had it.
        const float place = panel.AnchoredPosition().x;
        panel.SetActive(true);
        ShowList();
        panel.SetAnchoredPosition({place + 700, panel.AnchoredPosition().y});
        Sequence(&panel).Append(Tween::MoveX(panel, place, 0.5f).With(Ease::OutCubic));
    });
    // Another day: the counts come when they come, and without them the old ones stand.
    Data<MopUpPlayerData>().ReqRefreshTime(Showing(), [this](const Json&) { if (Need("RightContent").ActiveSelf()) ShowList(); });
}

// Before the panel is open there is nothing to redraw, since the half-way call of the entrance
// runs ShowList itself.
void MopUpMenu::DoOnNewData() {
    if (Need("RightContent").ActiveSelf()) ShowList();
}

// --- the cats ---

void MopUpMenu::InitCatSpine() {
    std::vector<int> last;
    // The saved text looks like "4_7_9". With fewer cats than seats it ends in a separator, as
    // "4_7_", and the empty piece after it is skipped here.
    for (const std::string& id : MyStringUtil::Split(PlayerPrefabsUtil::GetPlayerData(lastCats), '_'))
        if (!id.empty()) last.push_back(std::atoi(id.c_str()));
    const auto& table = Table<CatsInfoLoader>();
    OrderedMap<int, float> fresh, all;
    int rareOnes = 0;
    // Two weight lists are built: all holds each cat the player has, fresh leaves out those of
    // last time.
    for (const auto& [id, cat] : Data<PlayerCatsData>().AllCatsData) {
        all[id] = 5;
        if (std::ranges::find(last, id) != last.end()) continue;
        const auto* info = table.GetBaseInfo(id);
        // The count goes up just for cats of level R or higher, because the && stops before it
        // otherwise. With seven such fresh cats the first five weigh 10 and the last two 5, like
        // the common ones.
        fresh[id] = info && info->level >= CommonLevel::R && ++rareOnes <= 5 ? 10.0f : 5.0f;  // the first rare ones come more often
    }
    std::string chosen;
    for (int seat = 1; seat <= seats; ++seat) {
        // Fresh cats are used up first. With four cats, three of them seen last time, the first
        // seat gets the new one and the other two draw from the rest. The drawn cat leaves both
        // lists, so nobody sits twice.
        const auto cat = CommonUtils::GetRandomDataFromWeightList(fresh.Empty() ? all : fresh);
        // Nobody is left to draw, so the remaining seats stay hidden as DoOnEntering left them.
        if (!cat) break;
        fresh.Erase(*cat);
        all.Erase(*cat);
        auto& figure = Need<SkeletonGraphic>("CatList/Cat_" + std::to_string(seat));
        figure.Object().SetActive(true);
        CommonUtils::SetCatSpine(figure, *cat, true);
        chosen += std::to_string(*cat) + (seat < seats ? "_" : "");
    }
    PlayerPrefabsUtil::SavePlayerData(lastCats, chosen);
    PlayerPrefabsUtil::SavePlayerData(lastTime, std::to_string(DateUtils::GetNowTimeUnix()));
}
// A seat counts as taken when its node is active, which InitCatSpine decides; the animations below
// rely on this instead of a list of their own.
std::vector<SkeletonGraphic*> MopUpMenu::ShownCats() {
    std::vector<SkeletonGraphic*> cats;
    for (GameObject* cat : Need("CatList").Children())
        if (cat->ActiveSelf()) cats.push_back(&cat->Need<SkeletonGraphic>());
    return cats;
}
void MopUpMenu::DoBGRollAni(bool isPlay) {
    for (CommonRollObjUtil* ground : Object().GetInChildren<CommonRollObjUtil>()) ground->isPlay = isPlay;
}
// The cats start 500 to the left and need 2.5 seconds, so halfWay runs after 1.25. The place of
// each cat must be read before it is shifted, or it would walk to the wrong spot.
void MopUpMenu::DoCatEnterAni(std::function<void()> halfWay) {
    constexpr float seconds = 2.5f, far = 500;
    DoBGRollAni(true);
    for (SkeletonGraphic* cat : ShownCats()) {
        const Vec2 place = cat->Object().AnchoredPosition();
        cat->Object().SetAnchoredPosition({place.x - far, place.y});
        cat->Play(0, "Walk", true);
        Sequence(&cat->Object()).Append(Tween::MoveX(cat->Object(), place.x, seconds));
    }
    // The last call does nothing but carry the hold from Work(), which thereby lives as long as
    // the sequence keeps that call, to the end of the walk.
    Sequence(Showing()).Wait(seconds / 2).AppendCall(std::move(halfWay)).Wait(seconds / 2).AppendCall([work = Work()] {});
}
// The ground stands still while the cats cheer and rolls again just before done runs. With no cats
// shown the wait is zero and done still follows.
void MopUpMenu::DoCatMoveAni(std::function<void()> done) {
    DoBGRollAni(false);
    float seconds = 0;
    for (SkeletonGraphic* cat : ShownCats()) {
        cat->Play(0, "Success", false);
        cat->Queue(0, "Walk", true);
        seconds = cat->Length("Success");
    }
    Sequence(Showing()).Wait(seconds).AppendCall([this, done = std::move(done)] {
        DoBGRollAni(true);
        done();
    });
}

// --- the list ---

void MopUpMenu::UpdateCounts() {
    Need<Text>("RightContent/Tricket/Num").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount("1_1")));
    // What is left comes first: with a maximum of 5 and 2 used it reads "3/5".
    Need<Text>("RightContent/LeftTip/LeftCount").SetText(Of(Data<MopUpPlayerData>().GetMaxCount() - Data<MopUpPlayerData>().curCount, Data<MopUpPlayerData>().GetMaxCount()));
}
// Entries are made at the first call, also for rows that the filter hides, and kept by refID.
// Later calls just switch them on or off and refresh their state, so they must not be destroyed
// elsewhere.
void MopUpMenu::ShowList() {
    UpdateCounts();
    const std::vector<std::string> shown = GetNeedShowRefIDs();
    for (const auto& [id, row] : Table<MopUpLoader>().mopUpRefDic) {
        auto& entry = allMopUpItemDic[row.refID];
        // The map gives an empty Ref for a new refID, and the assignment inside the call fills it
        // before FillEntry sees the node.
        if (!entry) FillEntry(*(entry = Templates::Instantiate("MopUp/Entry", Need<ScrollView>("RightContent/ItemScrollView").content.Get())), row);
        entry->SetActive(std::ranges::find(shown, row.refID) != shown.end());
        ShowState(*entry, row);
    }
    Need("RightContent/ScreenBtn/On").SetActive(!selectItemIDs.empty());
}
// Sets what depends on the table alone, once per entry. Whatever changes with the player's counts
// belongs in ShowState.
void MopUpMenu::FillEntry(GameObject& entry, const MopUpRef& row) {
    entry.name = row.refID;
    entry.Need<Text>("Tip").SetText("第" + row.GetTitleIndex() + "站");
    entry.Need<Image>("BtnState_1/ItemIcon").SetSprite(ItemPictures::GetAdvBonusSpriteById(row.costItemID));
    entry.Need<Text>("BtnState_1/Num").SetText("-" + std::to_string(row.costItemNum));
    // An empty rule list counts as main, and this test comes first so that front() is not called
    // on an empty vector.
    const bool isMain = row.allUnlockType.empty() || row.allUnlockType.front().collectType == CollectType::Main;
    entry.Need<Text>("MarkNode/MarkTip").SetText("通过第 " + std::to_string(row.GetUnlockPageID()) + " 章节" + (isMain ? "" : "的精英关") + "解锁功能！" + (row.offerMaxCount ? "\n扫荡次数＋" + std::to_string(row.offerMaxCount) + "！" : ""));
    for (const RewardItem& reward : row.baseRewardList) FillReward(*Templates::Instantiate("MopUp/Reward", &entry.Need("ItemList")), reward);
    entry.Need<Button>("BtnState_3").OnClick(this, [this] { DoExit(); });
    // The paid and the free button do the same; the request carries just the ID, with no word on
    // how the sweep is paid. The click holds its own copy of that ID.
    for (const char* go : {"BtnState_1", "BtnState_2"}) entry.Need<Button>(go).OnClick(this, [this, id = row.refID] { Sweep(id); });
}
// One of the three button states shows at a time: locked, free or paid. With 1 free and a maximum
// of 4, a count of 0 shows the free one, 2 the paid one, and 4 the paid one that can't be pressed.
void MopUpMenu::ShowState(GameObject& entry, const MopUpRef& row) {
    const bool isOpen = Data<MopUpPlayerData>().CheckIsUnlock(row.refID), isFree = isOpen && Data<MopUpPlayerData>().curCount < Table<MopUpLoader>().freeCount;
    entry.Need("MarkNode").SetActive(!isOpen);
    entry.Need("ItemList").SetActive(isOpen);
    entry.Need("BtnState_1").SetActive(isOpen && !isFree);
    entry.Need("BtnState_2").SetActive(isFree);
    entry.Need("BtnState_3").SetActive(!isOpen);
    entry.Need<Button>("BtnState_1").interactable = Data<MopUpPlayerData>().curCount < Data<MopUpPlayerData>().GetMaxCount();
    // Set even while hidden. With 1 free and a count of 3 it would read "-2/1", but BtnState_2 is
    // off by then.
    entry.Need<Text>("BtnState_2/Num").SetText("免费 " + Of(Table<MopUpLoader>().freeCount - Data<MopUpPlayerData>().curCount, Table<MopUpLoader>().freeCount));
}

// A count from another day has to be renewed first. The tap then ends in a message box, and
// confirming it refreshes the list without starting a sweep; the player taps again.
void MopUpMenu::Sweep(const std::string& refID) {
    if (Data<MopUpPlayerData>().CheckNeedRefresh()) {
        BaseCommonMSGType box(Showing());
        box.successCall = [this] { Data<MopUpPlayerData>().ReqRefreshTime(Showing(), [this](const Json&) { ShowList(); }); };
        return SceneManager::ShowCommonMSGBox("游戏数据已更新", "请点击确定刷新界面", box);
    }
    // The hold is copied into both callbacks and on into the cheer, so it lasts until the result
    // is shown or the request has failed.
    const Lock::Hold work = Work();
    Data<MopUpPlayerData>().ReqEnter(refID, Showing(), [this, work](const Json& reply) {
        // The reply is captured by value, since the cheer goes on after the callback that received
        // it has returned.
        DoCatMoveAni([this, work, reply] {
            ShowResult(reply);
            ShowList();
        });
    }, [work](const Json& reply) { SceneManager::ShowCommonLineTip(reply["state"].i32() == -2 ? "车票不够啦" : "今天已经跑不动了"); });
}
void MopUpMenu::ShowResult(const Json& reply) {
    GameObject& list = Need("ResultContent/Content/RwdList");
    for (GameObject* old : list.Children()) old->DestroyNow();
    // Base rewards are laid before extra ones, so the order of these two names is the order on the
    // screen.
    for (const char* part : {"baseRwdList", "extraRwdList"})
        for (const RewardItem& reward : MyJsonUtils::ReadRewardItemList(reply, part)) {
            GameObject& cell = *Templates::Instantiate("MopUp/Found", &list);
            FillReward(cell, reward);
            // The std::string makes this a comparison of text; two plain char pointers would
            // compare addresses.
            cell.Need("ExtraTip").SetActive(part == std::string("extraRwdList"));
        }
    CommonAnimation::ShowPanel(Need("ResultContent"), nullptr, "DoShowFade");
    CommonAnimation::DoShowLightBeam(Need("ResultContent/Light"));
}

// --- looking for something ---

std::vector<std::string> MopUpMenu::GetNeedShowRefIDs() const {
    // An entry fits if it offers at least one chosen item, not the whole selection. One that
    // offers two of them is listed twice, which does no harm because ShowList just asks whether an
    // ID is in there.
    std::vector<std::string> shown;
    for (const std::string& item : selectItemIDs)
        for (const std::string& id : Table<MopUpLoader>().GetRefIDWithItemID(item)) shown.push_back(id);
    if (selectItemIDs.empty())
        for (const auto& [id, row] : Table<MopUpLoader>().mopUpRefDic) shown.push_back(row.refID);
    return shown;
}
void MopUpMenu::OpenFilter() {
    ShowFilter();
    CommonAnimation::ShowPanel(Need("ScreenContent"), nullptr, "DoShowFade");
}
// A toggle: erase returns how many it removed, and zero means the item was not chosen yet. The
// list behind the filter follows when ScreenDoneBtn runs ShowList.
void MopUpMenu::Choose(const std::string& itemID) {
    if (std::erase(selectItemIDs, itemID) == 0) selectItemIDs.push_back(itemID);
    ShowFilter();
}
void MopUpMenu::ShowFilter() {
    for (GameObject* cell : Need("ScreenContent/Board/RwdScroll").Children()) cell->Need("Chosen").SetActive(std::ranges::find(selectItemIDs, cell->name) != selectItemIDs.end());
    Need("ScreenContent/Board/ClearBtn").SetActive(!selectItemIDs.empty());
}
