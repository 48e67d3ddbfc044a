/*
 * Lets the player dress the hotel and look up what its levels bring and ask for. Two buttons open
 * one shared skin panel, for the buildings or for the skies; Tabs describes their pages, and
 * panel_ with tab_ decides which page NowTab gives to the list, the count and the shop. Changed
 * skins come back through SkinChange, which redraws the hotel and the open panel. The level part
 * hangs on currentInfoLv_, which is set through SetLvInfo alone, so that buttons, unlocks and
 * requirement agree. Returning from another menu redraws the open parts.
 */
#include "game/hotel/menus/HotelDiyMenu.h"

#include <algorithm>
#include <cmath>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/building/DayNightCycleManager.h"
#include "game/building/HotelLevelManager.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/story/NewStoryLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/TimeRemain.h"
#include "ui/widgets/UITools.h"

using OutSideType = HotelItemData::OutSideType;

struct HotelDiyMenu::Tab {
    const char* word;
    OutSideType type;
    OutSideBgType time;                          // of skies
    // A pointer to a member of the level table, so that one piece of code can read whichever list
    // of ids the page stands for.
    const std::vector<int> HotelLevelLoader::*ids;
    ResType icon;
    const char *sold, *describe;                 // in the shop's dialog; skies have names of their own
};

namespace {
constexpr const char *skins = "Skins", *list = "Skins/Board/List", *levels = "Levels";

bool IsHouse(const HotelItemData& skin) { return skin.outSideType == OutSideType::building; }
// Houses and the other skins are recorded apart, so the kind decides whom to ask.
bool IsOwned(const HotelItemData& skin) { return IsHouse(skin) ? Data<HotelLevelPlayerData>().IsBuildUnlock(skin.id) : Data<HotelLevelPlayerData>().IsOutSideUnlock(skin.id); }
bool LevelOk(const HotelItemData& skin) { return Data<HotelLevelPlayerData>().currentLevel >= skin.reqLv; }
bool IsWorn(const HotelItemData& skin) {
    switch (skin.outSideType) {
        case OutSideType::building: return Data<HotelLevelPlayerData>().NowDiyBuilding() == skin.id;
        case OutSideType::street: return Data<HotelLevelPlayerData>().NowDiyStreet() == skin.id;
        case OutSideType::mailbox: return Data<HotelLevelPlayerData>().NowDiyMailBox() == skin.id;
        case OutSideType::cathouse: return Data<HotelLevelPlayerData>().NowDiyDorm() == skin.id;
        // Skies are worn per time of day, so one sky each can be in use for day, twilight and
        // night.
        case OutSideType::outSide: return Data<HotelLevelPlayerData>().NowDiyOutSide(skin.bgType) == skin.id;
    }
    return false;
}
void TellOfSky(const HotelItemData& skin) {
    // Silent for skins that aren't skies. The tip tells the player that the chosen sky has to wait
    // while that time of day has a sky of its own.
    if (skin.outSideType == OutSideType::outSide && DayNightCycleManager::GetInstance().HasSkyOfItsOwn(skin.bgType)) SceneManager::ShowCommonLineTip("等天空闲下来，就换上它~");
}
std::string LabelOf(const HotelItemData& skin) {
    if (skin.outSideType == OutSideType::outSide) return skin.name;
    // The level comes before ownership: a street that is bought but needs a higher level still
    // shows the level. Houses that the level allows show their name even when they aren't owned.
    if (!LevelOk(skin)) return "旅馆等级" + std::to_string(skin.reqLv) + "级解锁";
    return IsHouse(skin) || IsOwned(skin) ? skin.name : "购买后解锁";
}
}  // namespace

const std::vector<HotelDiyMenu::Tab>& HotelDiyMenu::Tabs(PopPanel panel) {
    using Time = OutSideBgType;
    using Table = HotelLevelLoader;
    // The outer order must follow the values of PopPanel, which is the index below. Built once and
    // kept, so references to a Tab stay valid.
    static const std::vector<Tab> tabs[] = {
        {{"房子", OutSideType::building, Time::dayTime, &Table::buildingList, ResType::HotelBuildingIcon, "新旅馆外观", "全新旅馆建筑外观"},
         {"街道", OutSideType::street, Time::dayTime, &Table::streetList, ResType::HotelStreetIcon, "新街道", "全新旅馆街道外观"},
         {"信箱", OutSideType::mailbox, Time::dayTime, &Table::mailboxList, ResType::HotelMailBoxIcon, "新旅馆信箱", "全新旅馆信箱外观"},
         {"猫宿舍", OutSideType::cathouse, Time::dayTime, &Table::cathouseList, ResType::HotelDormIcon, "新宿舍外观", "全新旅馆宿舍外观"}},
        {{"白天", OutSideType::outSide, Time::dayTime, &Table::outsideDayList, ResType::HotelOutsideIcon, "", "全新建筑外景"},
         {"黄昏", OutSideType::outSide, Time::twilight, &Table::outsideTwilightList, ResType::HotelOutsideIcon, "", "全新建筑外景"},
         {"夜晚", OutSideType::outSide, Time::night, &Table::outsideNightList, ResType::HotelOutsideIcon, "", "全新建筑外景"}}};
    return tabs[static_cast<std::size_t>(panel)];
}

// The chosen page is remembered for each panel, so switching between buildings and skies doesn't
// lose it.
const HotelDiyMenu::Tab& HotelDiyMenu::NowTab() const { return Tabs(panel_).at(tab_[static_cast<std::size_t>(panel_)]); }

void HotelDiyMenu::InitData() {
    OnTap("Content/DiyBuildingBtn", [this] { PopSkins(PopPanel::building); });
    OnTap("Content/DiyOutSideBtn", [this] { PopSkins(PopPanel::outSide); });
    for (const char* close : {"Skins/BG", "Skins/Board/Close"})
        Need<Button>(close).OnClick(this, [this] { CommonAnimation::HidePanel(Need(skins), {Showing(), [work = Work()] {}}); });
    OnTap("Content/Level/LastLevelBtn", [this] { SetLvInfo(currentInfoLv_ - 1); });
    OnTap("Content/Level/NextLevelBtn", [this] { SetLvInfo(currentInfoLv_ + 1); });
    OnTap("Content/Level/LevelSelectBtn", [this] { PopLevels(true); });
    Need<Button>("Levels/BG").OnClick(this, [this] { PopLevels(false); });
    OnTap("Content/Unlock/Progress/Suit/GoShopBtn", [] { SceneManager::GetInstance().PushUIPanel("FurnitureStoreMenu/NewFurnitureStoreMenu"); });
    OnTap("Content/Unlock/Progress/Material/GoMainLvBtn", [this] {
        // Worked out at the tap, because the level shown may have changed since. It uses the same
        // step as ShowRequirement: the page of level 4 reads the requirement at 3. Gold leads to
        // the hall, other material to the mines.
        const bool gold = HotelLvUpReqTip(std::max(currentInfoLv_ - 1, 0)).materialId == Const::GoldId;
        SceneManager::GetInstance().PushUIPanel(gold ? UIConstant::UI_Menu_NewIndoor : "MinesLevelMenu");
    });
}

void HotelDiyMenu::DoOnEntering(const Args&) {
    for (const char* panel : {skins, levels}) Need(panel).SetActive(false);
    ShowHotel();
    // Tied to Showing(), so a new entry adds its own listener. Wearing or buying needs no redraw
    // of its own where this event reports the change.
    Data<HotelLevelPlayerData>().SkinChange.Add(Showing(), [this] {
        ShowHotel();
        if (Need(skins).ActiveSelf()) RefreshSkins();
    });
    // Opens at the next level to reach; at the last level this is the page beyond it.
    SetLvInfo(Data<HotelLevelPlayerData>().currentLevel + 1);
}
void HotelDiyMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    PopLevels(false);
    if (Need(skins).ActiveSelf()) RefreshSkins();
    // The same level again, but its amounts may have changed in the menus that the buttons here
    // open.
    SetLvInfo(currentInfoLv_);
}
void HotelDiyMenu::ShowHotel() {
    Need<Text>("Content/HotelLevel/Text").SetText(std::to_string(Data<HotelLevelPlayerData>().currentLevel) + "级");
    CommonUtils::SetSprite(Need<Image>("Content/View/HotelImg"), ResType::MainMenuHotel, Data<HotelLevelPlayerData>().NowDiyBuilding());
    // The picture uses the daytime sky, whatever the hour.
    CommonUtils::SetSprite(Need<Image>("Content/View/Sky"), ResType::HotelOutsideIcon, Data<HotelLevelPlayerData>().NowDiyOutSide(OutSideBgType::dayTime));
    // The street's picture goes by its resource and not by its id, hence the lookup. An unknown id
    // leaves the picture as it was.
    const auto street = Table<HotelLevelLoader>().id2outSideDic.find(Data<HotelLevelPlayerData>().NowDiyStreet());
    if (street != Table<HotelLevelLoader>().id2outSideDic.end()) CommonUtils::SetSprite(Need<Image>("Content/View/Street"), ResType::HotelStreet, street->second.resId_day);
}

// --- skins ---

void HotelDiyMenu::PopSkins(PopPanel panel) {
    CommonAnimation::ShowPanel(Need(skins), {Showing(), [work = Work()] {}});
    // Must be set before ChooseTab, which reads and stores through it.
    panel_ = panel;
    GameObject& tabs = Need("Skins/Board/Tabs");
    // Both panels share four tab nodes. Buildings use them all, while skies have three pages and
    // hide the fourth.
    for (std::size_t i = 0; i < 4; ++i) {
        GameObject& tab = tabs.Child(static_cast<int>(i));
        tab.SetActive(i < Tabs(panel).size());
        if (i >= Tabs(panel).size()) continue;
        tab.Need<Text>("Text").SetText(Tabs(panel)[i].word);
        tab.Need<Button>().OnClick(Showing(), [this, i, &tab] {
            CommonAnimation::DoJumpXAni(tab);
            ChooseTab(i);
        });
    }
    // Goes back to the page this panel showed last.
    ChooseTab(tab_[static_cast<std::size_t>(panel)]);
}

void HotelDiyMenu::ChooseTab(std::size_t tab) {
    // Stored first, because NowTab below and the cells drawn later read it.
    tab_[static_cast<std::size_t>(panel_)] = tab;
    const GameObject& tabs = Need("Skins/Board/Tabs");
    for (int i = 0; i < static_cast<int>(Tabs(panel_).size()); ++i)
        tabs.Child(i).Need<Image>().SetSprite(Pictures::Find(i == static_cast<int>(tab) ? "ui/page_on" : "ui/page"));
    // Member access binds tighter than the pointer to member, so NowTab().ids is resolved first
    // and then applied to the table.
    const auto count = static_cast<int>((Table<HotelLevelLoader>().*NowTab().ids).size());
    Need<LoopScroll>(list).Show(count, Showing(), [this](GameObject& cell, int index) { ShowSkin(cell, static_cast<std::size_t>(index)); });
    ShowCount();
}

void HotelDiyMenu::RefreshSkins() {
    // The page and its number of cells stay the same here, so the list is redrawn and not set up
    // anew.
    ShowCount();
    Need<LoopScroll>(list).RefreshCells();
}
void HotelDiyMenu::ShowCount() {
    const auto& ids = Table<HotelLevelLoader>().*NowTab().ids;
    // Houses are kept in a dictionary of their own. The ids of a page must be found in the one
    // chosen here, as at() throws for a missing id.
    const auto& all = NowTab().type == OutSideType::building ? Table<HotelLevelLoader>().id2buildingDic : Table<HotelLevelLoader>().id2outSideDic;
    // A skin counts when it can be worn now: one that is bought but needs a higher level is left
    // out.
    const auto usable = std::count_if(ids.begin(), ids.end(), [&](int id) { return IsOwned(all.at(id)) && LevelOk(all.at(id)); });
    const bool skies = panel_ == PopPanel::outSide;  // counted over all times of day
    Need<Text>("Skins/Board/Count").SetText(std::to_string(skies ? Data<HotelLevelPlayerData>().NowOutSideUnlockAmount() : static_cast<int>(usable)) + "/" +
                                            std::to_string(skies ? Table<HotelLevelLoader>().AllOutSide() : static_cast<int>(ids.size())));
}

void HotelDiyMenu::ShowSkin(GameObject& cell, std::size_t index) {
    const auto& all = NowTab().type == OutSideType::building ? Table<HotelLevelLoader>().id2buildingDic : Table<HotelLevelLoader>().id2outSideDic;
    const HotelItemData& skin = all.at((Table<HotelLevelLoader>().*NowTab().ids).at(index));
    // Without an end time a skin doesn't expire.
    const bool worn = IsWorn(skin), owned = IsOwned(skin), expired = skin.HaveEndTime() && skin.endTime < DateUtils::GetNowTimeUnix();
    Image& icon = cell.Need<Image>("Frame/Icon");
    CommonUtils::SetSprite(icon, NowTab().icon, skin.resId);
    icon.Object().SetSize(panel_ == PopPanel::outSide ? Vec2{278, 125} : Vec2{186, 124});  // of a sky the middle
    cell.Need<Text>("Name").SetText(LabelOf(skin));
    cell.Need("BgmSign").SetActive(!skin.bgm.empty());
    cell.Need("Hint_using").SetActive(worn);
    // Locked means one of two things: owned but the level is too low, or not owned and its
    // activity page has run out. A worn skin shows neither, even if the level is too low.
    cell.Need("Hint_locked").SetActive(!worn && ((owned && !LevelOk(skin)) || (!owned && expired && skin.HavePage())));
    // Sets visibility and action together at every drawing, so a button can't keep the action of a
    // skin the cell showed before.
    const auto button = [&](const char* name, bool shown, std::function<void()> action) {
        Button& node = cell.Need<Button>(name);
        node.SetActive(shown);
        OnTap(node, std::move(action));
    };
    // These conditions shut each other out, so at most one button shows: use needs an owned skin,
    // buy one without a page, and the third one with a page. An owned skin whose level is too low
    // has no button. Buying doesn't ask for the level; the dialog tells of it.
    button("UseBtn", !worn && owned && LevelOk(skin), [this, &skin] { Wear(skin); });
    button("BuyBtn", !owned && !skin.HavePage(), [this, &skin] { Buy(skin); });
    button("GoUnlockBtn", !owned && !expired && skin.HavePage(), [&skin] {
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Activity, {std::to_string(skin.shopPage), 2});
    });
    cell.Need<Text>("BuyBtn/Text").SetText("x" + std::to_string(skin.cost));
    cell.Need<Image>("BuyBtn/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(CurrencyKindConfig::GetItemId(skin.costType)));
    cell.Need("TimeRemain").SetActive(!owned && skin.HaveEndTime() && !expired);
    if (skin.HaveEndTime()) cell.Need<TimeRemain>("TimeRemain").SetRemain(skin.endTime);
}

void HotelDiyMenu::Wear(const HotelItemData& skin) {
    // A sky is stored under its time of day, the others under their kind.
    if (skin.outSideType == OutSideType::outSide) Data<HotelLevelPlayerData>().SetOutSideInfo(skin.bgType, skin.id, Showing());
    else Data<HotelLevelPlayerData>().SetBuildingInfo(skin.outSideType, skin.id);
    TellOfSky(skin);
    // Comes after the house was set, since the music asked for belongs to the present one.
    if (IsHouse(skin)) FmodSoundManager::GetInstance().ChangeBgmEvent(Data<HotelLevelPlayerData>().NowHotelBgm());
}

void HotelDiyMenu::Buy(const HotelItemData& skin) {
    BuyItemOffer offer;
    offer.itemImg = ResManager::GetSprite(NowTab().icon, skin.resId);
    // Skies have an empty word here and go by their own name.
    offer.itemName = *NowTab().sold ? NowTab().sold : skin.name;
    // Below the required level the dialog warns that the skin is worn at once, but after a change
    // needs that level to be put on again.
    offer.itemDesc = LevelOk(skin) ? NowTab().describe : "买下就换上，换下后要旅馆" + std::to_string(skin.reqLv) + "级才能再用";
    offer.moneyId = CurrencyKindConfig::GetItemId(skin.costType);
    offer.needNum = skin.cost;
    PopUp<CommonBuyItem>().ShowView(offer, Showing(), {.onBuySuccess = [this, &skin](int) {
        // One hold is shared by both callbacks, so it lasts through the request whichever way it
        // ends.
        const Lock::Hold work = Work();
        Data<HotelLevelPlayerData>().ReqUnlockSkin(skin.outSideType, skin.id, Showing(), [&skin, work](const Json&) {
            const RewardType type = IsHouse(skin) ? RewardType::HotelBuilding : RewardType::HotelOutSide;
            PopUp<CommonShowRewardMenu>().DoShowAni({{type, std::to_string(skin.id), 1}}, &Data<HotelLevelPlayerData>(), [&skin] { TellOfSky(skin); });  // it is worn at once
        }, [work, house = IsHouse(skin)](const Json& reply) {
            const char* owned = house ? "已经拥有这个旅馆外观。" : "已经拥有这个外景啦。";
            const int state = reply["state"].i32();
            // Two states have words of their own: -3 for too little money and -2 for a skin
            // already owned, worded by kind. Other states get the general failure.
            SceneManager::GetInstance().ShowCommonLineTip(state == -3 ? "货币不足。" : state == -2 ? owned : "解锁请求失败。");
        });
    }});
}

// --- levels ---

void HotelDiyMenu::SetLvInfo(int level) {
    const int last = Table<HotelLevelLoader>().GetLastLevel();
    // One page beyond the last level is allowed. With a last level of 10 the range is 0 to 11, and
    // 11 shows the update tip in place of unlocks and requirement.
    currentInfoLv_ = std::clamp(level, 0, last + 1);
    const bool known = currentInfoLv_ <= last;
    Need<Text>("Content/Level/LevelSelectBtn/Text").SetText("旅馆等级" + std::to_string(currentInfoLv_));
    Need<Button>("Content/Level/LastLevelBtn").interactable = currentInfoLv_ > 0;
    // Still on at the last level, so that the page beyond can be reached, and off there.
    Need<Button>("Content/Level/NextLevelBtn").interactable = known;
    for (const char* part : {"Content/Funcs", "Content/Unlock"}) Need(part).SetActive(known);
    Need("Content/UpdateTip").SetActive(!known);
    // Must come before the two calls below, which read the table for a real level.
    if (!known) return;
    ShowUnlocks(currentInfoLv_);
    ShowRequirement(currentInfoLv_);
}

void HotelDiyMenu::ShowUnlocks(int level) {
    const HotelLevelRuleConfig& rule = Table<HotelLevelLoader>().GetRule(level);
    struct Unlock {
        SpritePtr icon;
        std::string name;
    };
    std::vector<Unlock> unlocks;
    // A negative number stands for no new building.
    if (rule.unlockResId >= 0) unlocks.push_back({ResManager::GetSprite(ResType::HotelBuildingIcon, rule.unlockResId), "新建筑外形"});
    // Ids without function data are skipped and leave no empty place in the row.
    for (const std::string& id : rule.funcUnlock)
        if (const auto* function = Table<NewStoryLoader>().GetUnlockFuncData(id)) unlocks.push_back({Pictures::Find(function->iconRes), function->name});
    Need("Content/Funcs").SetActive(!unlocks.empty());
    // The row grows by copies of its first child, so it needs at least one. It doesn't shrink:
    // after a level with 5 unlocks, one with 2 hides the other three.
    GameObject& row = Need("Content/Funcs/Row");
    while (row.ChildCount() < static_cast<int>(unlocks.size())) GameObject::Clone(row.Child(0), &row);
    for (int i = 0; i < row.ChildCount(); ++i) {
        const bool shown = i < static_cast<int>(unlocks.size());
        row.Child(i).SetActive(shown);
        if (!shown) continue;
        row.Child(i).Need<Image>("Icon").SetSprite(unlocks[i].icon);
        row.Child(i).Need<Text>("Text").SetText(unlocks[i].name);
    }
}

void HotelDiyMenu::ShowRequirement(int level) {
    // What it takes to reach a level is kept at the level before. Levels 0 and 1 both read entry
    // 0.
    const HotelLvUpReqTip need(std::max(level - 1, 0));
    const int current = Data<HotelLevelPlayerData>().currentLevel;
    // At hotel level 3, pages up to 3 are reached, 4 shows the progress, and from 5 on a tip asks
    // to reach the level before first.
    const bool reached = current >= level, next = level == current + 1;
    GameObject& progress = Need("Content/Unlock/Progress");
    progress.SetActive(reached || next);
    Need("Content/Unlock/UpdateTip").SetActive(!reached && !next);
    Need<Text>("Content/Unlock/UpdateTip/Text").SetText("先把旅馆升到 " + std::to_string(level - 1) + " 级吧");

    const bool gold = need.materialId == Const::GoldId;
    GameObject &material = progress.Need("Material"), &suit = progress.Need("Suit");
    // A part with a target of 0 isn't asked for at this level and is hidden.
    material.SetActive(need.materialTarget > 0);
    suit.SetActive(need.catTarget > 0);
    if (need.materialTarget > 0) CommonUtils::SetItemSprite(material.Need<Image>("Icon"), ResType::Item_AdvBonus, need.materialId);
    const auto amount = [](int have, int all) { return MyStringUtil::MoneyToText(have) + " / " + MyStringUtil::MoneyToText(all); };
    // A reached level shows its full target, since what the player has now says nothing about what
    // was paid then.
    material.Need<Text>("Text").SetText(amount(reached ? need.materialTarget : need.materialAmount, need.materialTarget));
    material.Need<Text>("Desc").SetText(gold ? "经营旅馆，赚取小鱼干~" : "通关旅行关卡，获取建材~");
    material.Need<Text>("GoMainLvBtn/Text").SetText(gold ? "前往赚钱" : "获取建材");
    suit.Need<Text>("Text").SetText(std::to_string(reached ? need.catTarget : need.catAmount) + " / " + std::to_string(need.catTarget));
    // A finished part swaps its button for the mark, and on a reached level both parts do.
    const auto finish = [reached](GameObject& row, const char* go, bool done) {
        row.Need("FinishIcon").SetActive(reached || done);
        row.Need(go).SetActive(!reached && !done);
    };
    finish(material, "GoMainLvBtn", need.isMateriaFinished);
    finish(suit, "GoShopBtn", need.isCatFinished);
    // Material above its target is cut off, so a surplus can't stand in for missing furniture.
    // With targets of 60 and 40, having 90 and 15 gives 60 + 15 of 100, which is 75%.
    const int all = need.materialTarget + need.catTarget, have = std::min(need.materialAmount, need.materialTarget) + need.catAmount;
    // The test for 0 also keeps the division from failing when nothing is asked for.
    const float part = reached || all == 0 ? 1 : static_cast<float>(have) / static_cast<float>(all);
    progress.Need<Image>("Bar/Fill").fillAmount = part;
    // Rounded up, so the smallest progress shows: 1 of 300 reads 1%.
    progress.Need<Text>("Bar/Text").SetText(std::to_string(static_cast<int>(std::ceil(part * 100))) + "%");
}

void HotelDiyMenu::PopLevels(bool open) {
    // Does nothing if the list is already as wanted, so DoOnResuming may close it without knowing
    // its state.
    if (open == Need(levels).ActiveSelf()) return;
    if (!open) return Need(levels).SetActive(false);
    Need(levels).SetActive(true);
    CommonAnimation::DoShowScaleY(Need("Levels/Board"));
    // The row's index is the level itself. Two more rows than the last level's number, for level 0
    // and for the page beyond: a last level of 10 makes 12 rows, 0 to 11.
    Need<LoopScroll>("Levels/Board/List").Show(Table<HotelLevelLoader>().GetLastLevel() + 2, Showing(), [this](GameObject& row, int level) {
        row.Need<Image>().SetSprite(Pictures::Find(level == currentInfoLv_ ? "ui/page_on" : "ui/page"));
        row.Need<Text>("Text").SetText("旅馆等级" + std::to_string(level));
        row.Need<Button>().OnClick(Showing(), [this, level] {
            // The list closes before the level changes, so its highlight needs no redraw; the next
            // opening sets it anew.
            PopLevels(false);
            SetLvInfo(level);
        });
    });
    // Starts two rows above the present level, to show what comes before it: level 7 starts at 5,
    // and levels 0 to 2 at the top.
    Need<LoopScroll>("Levels/Board/List").RefillCells(std::max(0, currentInfoLv_ - 2));
}
