/*
 * Shows one city in three stages: choosing cats, waiting while they are away, and what they bring
 * back. RefreshContent picks the stage from whether the player's data holds a team for the city,
 * and a repeating RefreshTime counts down and asks for the end once the time is up. The reply goes
 * to ShowRewards, which opens the last stage by hand, and new data may not redraw over it. The
 * list of cats is shared by all stages: filled from the chooser or the running team, then used for
 * faces, value and walking figures.
 */
#include "game/autoadv/CityInfoMenu.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatSpine.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/items/RewardItem.h"
#include "ui/animation/SpineUtils.h"
#include "ui/lists/CommonRollObjUtil.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
constexpr const char *hall = "1_1", *nowhere = "0_0";
// Indexed by the city's atkType, 0 to 4; the callers clamp to that range, so an odd value in the
// table can't read past the end.
const char* attributes[] = {"魅力", "力量", "敏捷", "智力", "体力"};

void FillCell(GameObject& cell, const std::string& item, const std::string& count) {
    cell.SetActive(true);
    cell.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(item));
    cell.Need<Text>("Text").SetText(count);
    cell.Need<Button>().OnClick(&cell, [item] { RewardItem(RewardType::Item, item, 1).OnClick(); });
}
}  // namespace

void CityInfoMenu::InitData() {
    // While the rewards are shown a tap beside them does nothing; the screen is then left through
    // EndAdv, which shows the rewards in the popup first.
    Need<Button>("BG").OnClick(this, [this] { if (!Need("Content/Adv/End").ActiveInHierarchy()) DoExit(); });
    OnTap("Content/Adv/Ing/StopAdv", [this] { StopAdv(); });
    OnTap("Content/Adv/End/EndAdv", [this] {
        PopUp<CommonShowRewardMenu>().DoShowAni(rewards_);
        DoExit();
    });
    OnTap("Content/Prep/GoAdv", [this] { GoAdv(); });
    OnTap("Content/Prep/GoChooseCat", [this] { GoChooseCat(); });
}

void CityInfoMenu::DoOnEntering(const Args& args) {
    cityId = Arg<std::string>(args, 0).value_or("");
    cats.clear();
    isSelectCat = false;
    const AutoAdvCityRef* city = Table<AutoAdvLoader>().GetCityInfo(cityId);
    // An unknown city must not get further: RefreshPreRwd uses the city's entry without testing
    // for null.
    if (!city) return DoExit();
    Need<Text>("Content/Title/Text").SetText(city->name);
    Need<Image>("Content/Picture").SetSprite(Pictures::Find("AutoAdv/city_" + cityId));
    for (const auto& [layer, picture] : {std::pair("Sky", "_sky"), std::pair("Far/Item", "_far"), std::pair("Middle/Item", "_mid"), std::pair("Near/Item", "_floor")})
        Need<Image>(std::string("Content/Adv/AdvBG/") + layer).SetSprite(ResManager::GetSprite(ResType::MinesLevel, "map_" + city->resId + picture));
    // A team already out brings its own cats, so the figures show who really went.
    if (const AutoAdvTeamInfo* team = Data<AutoAdvPlayerData>().GetTeamInfo(cityId)) cats = team->TeamMembers;
    RefreshContent();
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { RefreshTime(); }, {.time = 1});
}

void CityInfoMenu::DoOnNewData() {
    if (!Need("Content/Adv/End").ActiveInHierarchy()) RefreshContent();  // else what the team has brought waits to be seen
}
// A team whose time is up shows neither Ing nor End at first: RefreshTime at the bottom sends the
// request, and ShowRewards opens End when the reply is there.
void CityInfoMenu::RefreshContent() {
    const AutoAdvTeamInfo* team = Data<AutoAdvPlayerData>().GetTeamInfo(cityId);
    Need("Content/Prep").SetActive(!team);
    Need("Content/Adv").SetActive(team != nullptr);
    Need("Content/Adv/End").SetActive(false);
    Need("Content/Adv/Ing").SetActive(team && !team->CanEnd());
    if (!team) return RefreshPrep();
    RefreshCatSkg("Walk");
    RefreshPreRwd("Content/Adv/Ing/PreRwd");
    RefreshTime();
}

// --- before they go ---

void CityInfoMenu::RefreshPrep() {
    const auto slots = Need("Content/Prep/Cats").Children();
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->Need("Face").SetActive(i < cats.size());
        if (i < cats.size()) slots[i]->Need<Image>("Face").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(cats[i])));
    }
    const int value = Table<AutoAdvLoader>().GetTotleValue(cats, cityId);
    Need<Text>("Content/Prep/AtkReq/Name").SetText(attributes[std::clamp(Table<AutoAdvLoader>().GetCityAtkType(cityId), 0, 4)]);
    Need<Text>("Content/Prep/AtkReq/Value").SetText(std::to_string(value) + "/" + std::to_string(Table<AutoAdvLoader>().GetsuccessAtkReq(cityId)));
    // Without cats the chance is hidden, though its text is still set below.
    Need("Content/Prep/Rate").SetActive(!cats.empty());
    Need<Text>("Content/Prep/Rate").SetText("队伍大成功概率 " + std::to_string(Table<AutoAdvLoader>().GetSuccessRate(value, Table<AutoAdvLoader>().GetAtkReq(cityId))) + "%");
    Need<Text>("Content/Prep/GoAdv/Value").SetText(std::to_string(Table<AutoAdvLoader>().GetDefaultTeamCost()));
    RefreshPreRwd("Content/Prep/PreRwd");
}
// Cells are hidden first and shown again only where the pool has an entry; entries beyond the last
// cell are not shown. A baseNum of 2 with an exMaxNum of 3 reads 2~5.
void CityInfoMenu::RefreshPreRwd(const char* list) {
    const auto cells = Need(list).Children();
    const auto& pool = Table<AutoAdvLoader>().GetCityInfo(cityId)->rwdPool;
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetActive(false);
        if (i < pool.size()) FillCell(*cells[i], pool[i].itemId, std::to_string(pool[i].baseNum) + "~" + std::to_string(pool[i].baseNum + pool[i].exMaxNum));
    }
}

void CityInfoMenu::GoChooseCat() {
    isSelectCat = true;
    constexpr int seat = 0, fewest = 1;
    // The chooser takes the attribute as a letter: 0 becomes A, 4 becomes E.
    const std::string attribute(1, static_cast<char>('A' + std::clamp(Table<AutoAdvLoader>().GetCityAtkType(cityId), 0, 4)));  // what counts there is what is added up
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat, {PickCatSrcType::MenuType_Adventure, seat, Table<AutoAdvLoader>().Team().catNum, fewest, cats, attribute, Table<AutoAdvLoader>().GetsuccessAtkReq(cityId)});
}
void CityInfoMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    // Reads the flag and clears it in one go, so that coming back from some other panel leaves the
    // chosen cats alone.
    if (!std::exchange(isSelectCat, false)) return;
    cats.clear();
    // Ids of 0 or below are seats left empty and are dropped, so the size of cats is the number of
    // real members.
    std::ranges::copy_if(ChooseACatMenu::ChoosenCatsId, std::back_inserter(cats), [](int cat) { return cat > 0; });
    RefreshContent();
}

void CityInfoMenu::GoAdv() {
    if (cats.empty()) return SceneManager::ShowCommonLineTip("探险小队未配置猫咪");
    const auto& purse = Data<CurrencyPlayerData>();
    if (!purse.IsEnoughCurrency(CurrencyKind::Gold, Table<AutoAdvLoader>().GetDefaultTeamCost())) return SceneManager::ShowCommonLineTip("派遣探险队所需鲷鱼烧数量不足");
    // Both callbacks keep a copy of the hold, so it outlasts this function and covers the wait for
    // the reply.
    const Lock::Hold work = Work();
    Data<AutoAdvPlayerData>().Req_AdvStart(cityId, cats, Showing(), [this, work](const Json&) {
        const std::vector<int>* atWork = Data<RoomsData>().GetCatInRoom(hall);
        // Copied before any cat is moved: the moves change the list atWork points to, and the old
        // one is needed both for the search and for the tip at the end.
        const std::vector<int> inHall = atWork ? *atWork : std::vector<int>();
        auto& all = Data<PlayerCatsData>();
        for (const int cat : cats) {
            if (std::ranges::find(inHall, cat) == inHall.end()) continue;
            all.CatMove(cat, nowhere);
            all.SetCatToRoom(cat, nowhere);
        }
        // Only if this team emptied the hall: it had cats before, and the live list has none now.
        // A filled copy also means that atWork isn't null.
        if (!inHall.empty() && atWork->empty()) SceneManager::ShowCommonLineTip("大厅里没有猫咪招呼客人啦~");
        RefreshContent();
    }, [work](const Json&) {});
}

// --- while they are away ---

void CityInfoMenu::RefreshCatSkg(const char* animation) {
    const auto figures = Need("Content/Adv/AdvBG/Cats").Children();
    for (std::size_t i = 0; i < figures.size(); ++i) {
        figures[i]->SetActive(i < cats.size());
        if (i >= cats.size()) continue;
        auto& figure = figures[i]->Need<SkeletonGraphic>();
        // With cats 3, 7 and 9 the first figure becomes 9 and the last one 3.
        CommonUtils::SetCatSpine(figure, cats[cats.size() - 1 - i], true);  // the last one walks in front
        figure.Play(0, animation, true);
    }
    // The ground rolls only under walking cats. Comparing with a std::string compares the letters,
    // where two plain char pointers would compare addresses.
    for (CommonRollObjUtil* ground : Need("Content/Adv/AdvBG").GetInChildren<CommonRollObjUtil>()) ground->isPlay = animation == std::string("Walk");
}
void CityInfoMenu::RefreshTime() {
    const AutoAdvTeamInfo* team = Data<AutoAdvPlayerData>().GetTeamInfo(cityId);
    if (!team) return;
    if (team->CanEnd()) return ReqEndAdv();
    const std::int64_t whole = Table<AutoAdvLoader>().Team().time_s, left = std::min<std::int64_t>(team->GetTeamLeftTime(), whole);  // the server's second may be ahead
    Need<Text>("Content/Adv/Ing/Time").SetText("结束剩余时间 " + DateUtils::getFormatDeltaTime(left));
    // The bar empties as time runs out: 900 seconds left of 3600 fill a quarter. The lower bound
    // of 1 prevents dividing by zero if the table gives no time.
    Need<Image>("Content/Adv/Ing/Slider/Fill").fillAmount = static_cast<float>(left) / static_cast<float>(std::max<std::int64_t>(1, whole));
}
void CityInfoMenu::StopAdv() {
    const auto recall = [this] {
        // After a recall the team is gone from the data, so RefreshContent goes back to the
        // preparation with the same cats still chosen.
        Data<AutoAdvPlayerData>().Req_AdvStop(cityId, Showing(), [this, work = Work()](const Json&) { RefreshContent(); }, [this](const Json&) { DoExit(); });
    };
    BaseCommonMSGType asked(Showing(), recall);
    asked.stillTrue = [id = cityId] {                       // else it has come home: its rewards are shown
        const AutoAdvTeamInfo* team = Data<AutoAdvPlayerData>().GetTeamInfo(id);
        return team && !team->CanEnd();
    };
    SceneManager::ShowCommonMSGBox("确认召回？", "中途召回探险队将无法获得任何奖励！是否确认？", asked);
}

// --- when they are back ---

void CityInfoMenu::ReqEndAdv() {
    // RefreshTime comes here again on each tick until the team is erased. The callbacks carry the
    // hold, so further ticks find it taken and send nothing.
    const Lock::Hold hold = ending_.TryTake();
    if (!hold) return;
    Data<AutoAdvPlayerData>().Req_AdvEnd(cityId, Showing(), [this, hold, work = Work()](const Json& reply) { ShowRewards(reply); }, [this, hold](const Json&) { DoExit(); });
}
// Sets the panels itself because RefreshContent, finding no team any more, would open the
// preparation. Ordinary and extra rewards are joined in one list, which EndAdv later hands to the
// popup.
void CityInfoMenu::ShowRewards(const Json& reply) {
    rewards_ = MyJsonUtils::ReadRewardItemList(reply, "rwdData");
    const std::vector<RewardItem> extra = MyJsonUtils::ReadRewardItemList(reply, "exRwdData");
    rewards_.insert(rewards_.end(), extra.begin(), extra.end());
    Need("Content/Prep").SetActive(false);
    Need("Content/Adv").SetActive(true);
    Need("Content/Adv/Ing").SetActive(false);
    Need("Content/Adv/End").SetActive(true);
    RefreshCatSkg("Success");
    // Extra rewards are the sign of a great success; the reply's other fields aren't asked.
    Need<Text>("Content/Adv/End/Text_1").SetText(extra.empty() ? "探险取得成功" : "哇哦！ 探险取得大成功！");
    const auto cells = Need("Content/Adv/End/List").Children();
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetActive(false);
        if (i < rewards_.size()) FillCell(*cells[i], rewards_[i].rewardItemID, std::to_string(rewards_[i].rewardItemNum));
    }
}
