/*
 * Drives the bars seen in the cat house, on a trip and in the trip's camera mode. In the house,
 * presses go through Bind and lead to another menu, a story or a change of the house data;
 * HouseChanged then brings Refresh, which fills the bars from the present house. Each need has two
 * gauges, one for the cat and one for its bowl, and events from the room animate them between
 * refreshes. The trip and camera panels mostly pass presses on to the trip.
 */
#include "game/garden/panels/GardenHousePanel.h"

#include <algorithm>
#include <cmath>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Template.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/Garden.h"
#include "game/garden/panels/GardenBuildPanel.h"
#include "game/garden/panels/GardenStoryPanel.h"
#include "game/items/ItemPictures.h"
#include "ui/menus/UIConstant.h"

using enum CHactionType;

namespace {
constexpr const char *left = "LeftBar/Grid/", *right = "RightBar/Grid/", *mood = "UpBar/Mood/";
// NameOf uses the kind as an index, so the rows must stand in the order of the CHactionType
// values, with the kind of value 0 first.
constexpr struct {
    CHactionType kind;
    const char *name, *icon, *personsIcon;         // one of them watches television, the other one trains
} needs[] = {{水碗, "Water", "CatHouse/need_drink", "CatHouse/need_drink"}, {饭碗, "Food", "CatHouse/need_eat", "CatHouse/need_eat"}, {猫砂, "Shit", "CatHouse/need_litter", "CatHouse/need_play"}};
// The kind must be one of the table's three, since the index is not checked.
const char* NameOf(CHactionType kind) { return needs[static_cast<std::size_t>(kind)].name; }
void OpenPanel(const Args& args) { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatHouse, args); }
}  // namespace

// --- what can be pressed ---

void GardenHousePanel::Bind(const char* button, std::function<void()> action) {
    // The button is a path below this panel. KeepBars runs at every press, even when the action
    // then finds nothing to do.
    Menu().OnTap("Panels/" + Name() + "/" + button, [this, action = std::move(action)] {
        World().Room().KeepBars();
        action();
    });
}
void GardenHousePanel::BindPanel(const char* button, CatHouseMenu::Panel panel) { Bind(button, [panel] { OpenPanel({panel}); }); }

void GardenHousePanel::Init() {
    using enum CatHouseMenu::Panel;
    Bind("LeftBar/GoBackBtn", [&menu = Menu()] { menu.DoExit(); });
    Bind("LeftBar/Grid/GoBuildBtn", [&menu = Menu()] { menu.Get<GardenBuildPanel>().GoBuildMode(true); });
    Bind("LeftBar/Grid/GoTripBtn", [this] { GoTrip(); });
    Bind("LeftBar/Grid/GoNoteBtn", [] {
        // Opening the notes counts as having read the new entry, so the dot loses this reason to
        // show at the next Refresh. The notes open even without a present house.
        if (CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData()) house->haveNewDiary = false;
        OpenPanel({note});
    });
    Bind("LeftBar/Grid/GoDressBtn", [] {
        if (const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData()) OpenPanel({dressRoom, house->catId, true});
    });
    Bind("RightBar/Grid/SleepBtn", [] { Data<CatHousePlayerData>().Interact_TurnOffLight(); });
    Bind("RightBar/Grid/GoShopBtn", [&menu = Menu()] { menu.GoShop(); });
    Bind("RightBar/Grid/MedicineBtn", [] { Data<CatHousePlayerData>().Interact_Medicine(); });
    // The story is looked up again at the press, because what was waiting at the last Refresh may
    // have changed. Tell ignores null.
    Bind("RightBar/Grid/GoEventBtn", [this] { Tell(Waiting()); });
    Bind("RightBar/Grid/GoQuestBtn", [this] {
        if (const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData()) Tell(house->NowQuestEvent());
    });
    // The clock borrows the hint of the states by handing it a Buff made on the spot, with the
    // present time in it.
    Bind("UpBar/Clock", [this] { OpenPanel({buffHint, CatHouseData::Buff{CHbuff::睡眠时间, DateUtils::GetNowTimeUnix()}, Need("UpBar/Clock").WorldPosition()}); });
    Bind("UpBar/Mood", [this] { GoBond(); });
    Bind("UpBar/LastBtn", [this] { SwitchHouse(false); });
    Bind("UpBar/NextBtn", [this] { SwitchHouse(true); });
    // Each gauge is bound to a point on its bowl in the room, so the room must have its bowls
    // before this runs.
    for (const auto& need : needs) Bowl(need.kind).Init(World().Room().Bowl(need.kind).Need("barValuePos"), need.kind);

    Data<CatHousePlayerData>().HouseChanged.Add(this, [this](CatHouseData&, bool) {
        // Changes that arrive while another panel is shown are left alone here.
        if (IsShown()) Refresh();
    });
    World().Room().BowlFills.Add(this, [this](CHactionType kind, float from, float to) { Bowl(kind).StartFillAni(from, to); });
    // The value handed over dates from before the meal. The bowl moves from its rate then to its
    // rate after feeding, while the cat's bar is given only its old share of CatValueMax.
    World().Room().CatEats.Add(this, [this](CHactionType kind, const CatHouseData::StateValue& before) {
        Bowl(kind).StartFillAni(static_cast<float>(before.InvRate()), static_cast<float>(before.InvRate_AfterFeed()));
        StateBar(kind).StartFillAni(static_cast<float>(before.value_Cat) / CatHouseData::CatValueMax);
    });
}
// One story is offered at a time: a gift comes before a choice, and a choice before a triggered
// event. The button's visibility and its press both ask here, so they follow the same order.
const CatHouseLoader::CatStoryInfo* GardenHousePanel::Waiting() {
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    if (!house) return nullptr;
    if (const auto* gift = house->NowGiftEvent()) return gift;
    const auto* choice = house->NowChooseEvent();
    return choice ? choice : house->NowTriggeredEvent();
}
void GardenHousePanel::Tell(const CatHouseLoader::CatStoryInfo* story) const {
    if (story) Menu().Get<GardenStoryPanel>().Tell(*story);
}
void GardenHousePanel::GoTrip() const {
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    // CanTrip gives 1 when the cat may go and -1 when it sleeps; any other value is told as
    // illness. A missing house is treated like -1.
    const int ready = house ? house->CanTrip() : -1;
    if (ready == 1) return OpenPanel({CatHouseMenu::Panel::trip});
    SceneManager::ShowCommonLineTip(ready == -1 ? "猫咪正在睡觉，无法旅行哦" : "猫咪生病中，无法旅行哦");
}
void GardenHousePanel::GoBond() const {
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    // The test is for at least the maximum, so a level beyond it gets the tip as well. Without a
    // house the panel is opened all the same.
    if (house && house->kizunaLv >= Table<CatHouseLoader>().kizunaLvMax) return SceneManager::ShowCommonLineTip("已达到最高羁绊等级了喵~");
    OpenPanel({CatHouseMenu::Panel::kizuna});
}
void GardenHousePanel::SwitchHouse(bool next) {
    auto& houses = Data<CatHousePlayerData>();
    houses.Req_UpdateCatHouseInfo();  // what the cat has felt here is kept
    if (const CatHouseData* left = houses.NowCatHouseData(); left && left->catId <= 0) return;  // it says farewell
    // Kept because the call below may move the index. Getting the same index back, as with a
    // single house, means that there is nothing to reload.
    const int before = houses.nowCatHouseIndex;
    if (houses.SetNextCathouseData(next) == before) return;
    for (const auto& need : needs) {               // the other cat has needs of its own
        // Fills still running were started for the cat being left, so they are ended before the
        // garden is refreshed.
        StateBar(need.kind).EndFill();
        Bowl(need.kind).EndFill();
    }
    // The whole garden is entered anew in house mode, since the room and the cat change along with
    // the bars.
    Menu().RefreshGarden({static_cast<int>(GardenMenu::EnterType::catHouse)});
}

// --- what is seen ---

StateValueItem& GardenHousePanel::StateBar(CHactionType kind) const { return Need<StateValueItem>(std::string("UpBar/Needs/") + NameOf(kind)); }
SceneItemStateValueItem& GardenHousePanel::Bowl(CHactionType kind) const { return Need<SceneItemStateValueItem>(std::string("Bowls/") + NameOf(kind)); }

void GardenHousePanel::Refresh() {
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    // Without a house, or outside house mode, the bars keep what they showed last.
    if (!house || !World().IsCatHouseMode()) return;
    ShowMood(*house);
    ShowNeeds(*house);
    ShowStates(*house);
    for (const char* button : {"UpBar/LastBtn", "UpBar/NextBtn"}) Need(button).SetActive(Data<CatHousePlayerData>().ShowSwitchBtn());
    Need(right + std::string("SleepBtn")).SetActive(house->ShouldLightOff());
    Need(right + std::string("MedicineBtn")).SetActive(house->CanMedicine());
    // Shown just when a press would have a story to tell.
    Need(right + std::string("GoEventBtn")).SetActive(Waiting() != nullptr);
    Need(right + std::string("GoQuestBtn")).SetActive(house->NowQuestEvent() != nullptr);
    Need(left + std::string("GoNoteBtn/Content/RD")).SetActive(house->haveNewDiary || Data<CatHousePlayerData>().HasNewPhoto());
    // The build panel works out the dot on its own button, so it is asked to do so here.
    Menu().Get<GardenBuildPanel>().RefreshBuildRd();
    Need(left + std::string("GoDressBtn/Content/RD")).SetActive(Data<PlayerCatsData>().ShowCatDressBtnRd(house->catId));
}
void GardenHousePanel::ShowMood(const CatHouseData& house) const {
    const double now = house.CuledMood();
    const CatHouseLoader::MoodInfo* band = Table<CatHouseLoader>().GetMoodInfo(now);
    Need("UpBar/Mood").SetActive(house.catId > 0 && band);
    // A house without a cat, or a mood that no band covers, has its mood button hidden above. The
    // rest reads the band and must not run then.
    if (house.catId <= 0 || !band) return;
    Need<Image>("UpBar/Mood").SetSprite(World().Rules().moodBg.at(band->bgId));
    Need<Image>(mood + std::string("Icon")).SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(house.catId)));
    Need<Image>(mood + std::string("Word")).SetSprite(ResManager::GetSprite(ResType::Lang_7, "CD_Mood_" + std::to_string(band->iconId)));
    // Only the number is capped: a mood of 112.4 reads 100, though its band was chosen from 112.4.
    // Otherwise it is rounded, so 87.6 reads 88.
    Need<Text>(mood + std::string("MoodText")).text = std::to_string(std::lround(std::min(100.0, now)));
    Need(mood + std::string("RD")).SetActive(house.KizunaLvUpable());
}
void GardenHousePanel::ShowNeeds(const CatHouseData& house) const {
    const bool isCat = CatsInfoLoader::IsCat(house.catId);
    for (const auto& [kind, name, icon, personsIcon] : needs) {
        const CatHouseData::StateValue& stock = house.GetStateValue(kind);
        // The cat's side is given as a value with its maximum, while the bowl's side is already a
        // rate.
        StateBar(kind).SetRate(static_cast<float>(stock.value_Cat), CatHouseData::CatValueMax);
        StateBar(kind).Need<Image>("Icon").SetSprite(Pictures::Find(isCat ? icon : personsIcon));
        Bowl(kind).SetRate(static_cast<float>(stock.InvRate()), true);
    }
    // The third bowl is a litter box for cats only. RedBean is asked to watch television, and any
    // other person to train.
    Bowl(猫砂).Need<Text>("emptyHint/text").SetText(isCat ? "请点击铲屎" : house.catId == CatsInfoLoader::RedBean ? "请点击看电视" : "请点击锻炼");
}
void GardenHousePanel::ShowStates(const CatHouseData& house) const {
    GameObject& row = Need("UpBar/Buffs");
    std::size_t shown = 0;
    for (const CatHouseData::Buff& buff : house.buffs) {
        const auto* info = Table<CatHouseLoader>().BuffInfoDic.Find(buff.buffType);
        // States that are unknown to the table or not meant to be seen take up no cell, so the row
        // has no gaps.
        if (!info || !info->showable) continue;
        // Cells are reused, and one is made only when the row runs out. With 4 cells and 5 visible
        // states, a fifth is added; with 2, the last two are hidden by the loop below.
        if (shown == row.Children().size()) Templates::Instantiate("Garden/BuffCell", &row);
        GameObject& cell = row.Child(static_cast<int>(shown++));
        // The state is copied, since the house's list may change before the tap. The cell is held
        // by reference, so its position is read at the tap.
        cell.Need<BuffUiItem>().Show(buff.buffType, [buff, &cell] { OpenPanel({CatHouseMenu::Panel::buffHint, buff, cell.WorldPosition()}); });
    }
    for (; shown < row.Children().size(); ++shown) row.Child(shown).SetActive(false);
}

// --- on a trip ---

void GardenTripPanel::Init() {
    const std::string panel = "Panels/" + Name() + "/";
    // Going back only opens the confirmation; the trip is not ended here.
    Menu().OnTap(panel + "LeftBar/GoBackBtn", [] { OpenPanel({CatHouseMenu::Panel::exitConfirm}); });
    Menu().OnTap(panel + "RightBar/VolumnBtn", [] { OpenPanel({CatHouseMenu::Panel::tripVolumn}); });
    Menu().OnTap(panel + "RightBar/CameraBtn", [&menu = Menu()] { menu.Get<GardenCameraPanel>().GoCameraMode(true); });
}
void GardenTripPanel::Refresh() {
    // Without a place to ask, the button keeps the colour it has.
    if (const auto* place = World().Trip().Info()) Need<Image>("RightBar/VolumnBtn").color = place->btnColor;
}

void GardenCameraPanel::Init() {
    const std::string panel = "Panels/" + Name() + "/";
    Menu().OnTap(panel + "LeftBar/GoBackBtn", [this] { GoCameraMode(false); });
    Menu().OnTap(panel + "UpBar/Tip", [this] {
        // The setting is flipped where it is kept and Refresh reads it back, so the label and the
        // listeners follow the same value.
        CatHousePlayerData::SetHideUnlockedCamFrame(!CatHousePlayerData::HideUnlockedCamFrame());
        Refresh();
    });
}
void GardenCameraPanel::GoCameraMode(bool active) {
    World().Trip().EnterTripCamMode(active);
    // Going in names this panel outright, while going out leaves the choice of panel to ShowView.
    active ? Menu().ShowPanel(*this) : Menu().ShowView();
}
void GardenCameraPanel::Refresh() {
    const bool hides = CatHousePlayerData::HideUnlockedCamFrame();
    Need("UpBar/Tip/textShow").SetActive(!hides);
    Need("UpBar/Tip/textHide").SetActive(hides);
    // Raised at every refresh, not just after the switch is pressed. A listener must not call
    // Refresh in answer, or the two would call each other without end.
    World().Trip().FramesChanged.Raise();
}
