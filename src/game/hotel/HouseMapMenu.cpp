/*
 * Runs the street map on which the player chooses a house, enters it, has it built and collects
 * rent. Taps and scrolling lead through OnChooseHouse, which stores the chosen number, slides the
 * two bars and calls Refresh; Refresh then redraws columns, light, trees and open panels from
 * RoomsData. A one-second interval started on entering repeats Refresh, so the picture keeps up
 * without events. Requests go to RoomsData and continue in callbacks. InitData has to come first,
 * as it fills the references and the bar places that the other methods use.
 */
#include "game/hotel/HouseMapMenu.h"

#include <algorithm>
#include <cmath>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Template.h"
#include "game/building/DayNightCycleManager.h"
#include "game/building/IndoorManager.h"
#include "game/building/RoomsData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hotel/MapScrollItems.h"
#include "game/hotel/menus/HouseScrollItem.h"
#include "game/hotel/menus/UplevelPanel.h"
#include "game/items/CommonMoneyAnitip.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/ScrollRectUtils.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *land = "Land", *columns = "Land/ScrollPad/Viewport/Content", *uplevelPanel = "UplevelPanel", *moneyPage = "MoneyAniPage";

// A bar may still be moving from the last choice. That tween is killed first, so two of them never
// pull at the same bar, and the new one starts from wherever it stands.
void Slide(GameObject& bar, Vec2 to) {
    Tweens::Kill(bar);
    Sequence(&bar).Append(Tween::Move(bar, to, 0.3f));
}
}  // namespace

void HouseMapMenu::InitData() {
    scrollRect = &Need<DragScrollUtil>("Land/ScrollPad");
    commonMoneyAnitip = &Need<CommonMoneyAnitip>(moneyPage);
    commonMoneyAnitip->InitData();
    // Both places are read before any Slide. OnChooseHouse derives the hidden places from them, so
    // reading them later could take a shifted bar for one at home.
    menuPlace_ = Need("MenuBar").AnchoredPosition();
    infoPlace_ = Need("InfoBar").AnchoredPosition();
    scrollRect->onScroll.Add(this, [this](Vec2) { ClearMeadow(); });
    // Pressing on the map lets the chosen house go, which also frees the horizontal scrolling
    // again.
    scrollRect->onPointerDown.Add(this, [this](const PointerEvent&) { OnChooseHouse(0); });
    OnTap("MenuBar/EnterButton", [this] { GoBuilding(std::to_string(ChoosenBuilding) + "_1"); });
    OnTap("MenuBar/UplevelButton", [this] { ShowUplvPanel(); });
    OnTap("MenuBar/GetRentButton", [this] { ReceiveRent(); });
    OnTap("MenuBar/ListButton", [this] { ShowResidentPanel(); });
    OnTap("UplevelPanel/Panel/Button", [this] { StartBuild(); });
    Need<Button>("UplevelPanel/Mask").OnClick(this, [this] { CommonAnimation::HidePanel(Need(uplevelPanel)); });
    InitResidents();
}

void HouseMapMenu::DoOnEntering(const Args&) {
    for (const char* panel : {uplevelPanel, "ResidentList", "SuccessImg"}) Need(panel).SetActive(false);
    InitAllScrollItems();
    for (CommonScrollItem* item : Object().GetInChildren<CommonScrollItem>()) {
        item->InitData();
        // On a later visit the base part of InitData returns early and keeps the old distance, so
        // it is measured anew here. This comes after the land has been scaled and before
        // ChooseAndShow scrolls it.
        item->RefreshKeepDistance();
    }
    ChooseAndShow(RoomsData::GetBuildingIdByRoom(IndoorManager::CurrentRoom()));
    EnableScrollItemsScroll = true;
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { Refresh(); }, {.time = 1});
}
void HouseMapMenu::DoOnPausing(UIBase* pausedBy) {
    UIBase::DoOnPausing(pausedBy);
    EnableScrollItemsScroll = false;
}
void HouseMapMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    EnableScrollItemsScroll = true;
    Refresh();
}
void HouseMapMenu::DoOnExiting() { EnableScrollItemsScroll = false; }

void HouseMapMenu::InitAllScrollItems() {
    GameObject& content = Need(columns);
    // Column c holds houses 2c + 1 and 2c + 2. The loop covers the columns that exist and goes on
    // while there is a house to show: with two columns present and house 5 shown, a third is made.
    // If the template can't be made, the loop ends.
    for (int column = 0; column < content.ChildCount() || HouseScrollItem::IsShown(column * 2 + 1); ++column) {
        if (column == content.ChildCount() && !Templates::Instantiate("HouseMap/HouseBlock", &content)) break;
        content.Child(column).Need<HouseScrollItem>().InitData(*this, column * 2 + 1);
        content.Child(column).SetActive(HouseScrollItem::IsShown(column * 2 + 1));  // the player before may have had more
    }
    PlaceCamera();
    CommonUtils::SetScrollRow(*scrollRect);
}

void HouseMapMenu::OnResize() {
    scrollRect->horizontal = true;
    CommonUtils::SetScrollRow(*scrollRect);
    if (ChoosenBuilding != 0) ChooseAndShow(ChoosenBuilding);
}

// It stands closer while the street is short. A house in the upper row needs room for its roof and its timer.
void HouseMapMenu::PlaceCamera() {
    constexpr int aFew = 3;
    const float scale = !HouseScrollItem::IsShown(2) ? 1.3f : Data<RoomsData>().GetBuildingCount() <= aFew ? 1.1f : 1;
    Need(land).SetLocalScale(scale);
    // The anchors shrink by as much as the scale enlarges. At 1.3 they run from about 0.115 to
    // 0.885, a width of 0.769, and 0.769 * 1.3 is the full width again; the height works the same
    // way.
    Need(land).SetAnchors({0.5f - 0.5f / scale, 0}, {0.5f + 0.5f / scale, 1});  // it ends where the screen does
}

// The trees that stand anywhere on the meadow are seen where no house is near.
void HouseMapMenu::ClearMeadow() {
    constexpr float away = 90;
    const float scale = Need(land).LocalScale().x;
    for (CommonScrollItem* tree : Need("Land/Trees").GetInChildren<CommonScrollItem>()) {
        bool isNear = false;
        for (const GameObject* column : Need(columns).Children())
            for (const char* side : {"House/Up", "House/Down"}) {
                const GameObject& house = column->Need(side);
                // The gap between the two edges, not the centres, in the land's own units. At
                // scale 1, with centres 280 apart, a house 300 wide and a tree 100 wide, it is 280
                // - 200 = 80, so the tree is hidden. Overlapping gives a negative gap, which also
                // counts as near.
                const float between = std::abs(house.WorldPosition().x - tree->Object().WorldPosition().x) / scale - (house.Size().x + tree->Object().Size().x) / 2;
                isNear |= house.ActiveInHierarchy() && between < away;
            }
        // Only the alpha changes, so the tree stays active and goes on following the map.
        tree->Need<Image>("").color.a = isNear ? 0 : 1;
    }
}

void HouseMapMenu::ShowLight() {
    const DayNight time = DayNightCycleManager::NowDayNightState();
    Need<Image>("Sky").color = Color::Hex(time == DayNight::Night ? 0x576b6f : time == DayNight::Twilight ? 0x9bad7a : 0x9bcf7d);
    for (Image* image : Need(land).GetInChildren<Image>(false)) {
        const std::string name = image->sprite ? image->sprite->name : "";
        if (!name.starts_with("House")) continue;
        // The name is cut back to its daytime form before the hour is applied: "House3_Night"
        // becomes "House3". Without a suffix both finds return npos and the whole name stays. A
        // picture that already fits is left alone, which matters as this runs every second.
        const std::string lit = InLight(name.substr(0, std::min(name.find("_Night"), name.find("_Dusk"))), time);
        if (lit != name) image->SetSprite(Pictures::Find(lit));
    }
}

void HouseMapMenu::Refresh() {
    for (GameObject* column : Need(columns).Children()) column->Need<HouseScrollItem>().Refresh();
    ShowLight();
    ClearMeadow();
    Need("MenuBar/GetRentButton").SetActive(Data<RoomsData>().CheckTime());
    if (ChoosenBuilding != 0) ShowInfo(Need("InfoBar"));
    if (Need(uplevelPanel).ActiveSelf()) ShowUplevelPanel(Need("UplevelPanel/Panel"), aim_);
    if (Need("ResidentList").ActiveSelf()) LoadResidents();
}

void HouseMapMenu::ShowInfo(const GameObject& panel) const {
    // Places are the house's size times RoomSize: size 3 and a RoomSize of 4 would give 12, and
    // five cats then read 5/12.
    const std::string places = std::to_string(Data<RoomsData>().GetBuildingSize(ChoosenBuilding) * PlayerCatsData::RoomSize);
    panel.Need<Text>("Star/Text").SetText(places);
    panel.Need<Text>("CatCount/Text").SetText(std::to_string(Data<RoomsData>().GetCatCountInBuilding(ChoosenBuilding)) + "/" + places);
    panel.Need<Text>("RentCount/Text").SetText(std::to_string(Data<RoomsData>().GetRentOfOneBuilding(ChoosenBuilding)));
}

// The map stands still while a house is chosen.
void HouseMapMenu::OnChooseHouse(int buildId) {
    // There are three cases. With 0 both bars leave the screen. A number without a Building is a
    // free plot: the menu bar comes in, without enter and list buttons, and the info bar stays
    // out. A built house gets both bars, and its upgrade button is locked once the house is full.
    ChoosenBuilding = buildId;
    scrollRect->horizontal = buildId == 0;
    const Building* building = Data<RoomsData>().GetBuilding(buildId);
    const bool isFull = building && Data<RoomsData>().IsBuildingFull(buildId);
    for (const char* button : {"EnterButton", "ListButton"}) Need("MenuBar").Need(button).SetActive(building != nullptr);
    Need("MenuBar/UplevelButton/Full").SetActive(isFull);
    Need("MenuBar/UplevelButton/Image").SetActive(!isFull);
    Need<Button>("MenuBar/UplevelButton").interactable = !isFull;
    Need<Text>("MenuBar/UplevelButton/Name").SetText(isFull ? "已建满" : building ? "升级" : "建造");
    Slide(Need("MenuBar"), buildId != 0 ? menuPlace_ : menuPlace_ - Vec2{0, Need("MenuBar").Size().y + 20});
    Slide(Need("InfoBar"), building ? infoPlace_ : infoPlace_ + Vec2{Need("InfoBar").Size().x + 60, 0});
    Refresh();
}

void HouseMapMenu::ChooseAndShow(int buildId) {
    const int built = Data<RoomsData>().GetBuildingCount();
    // An earlier choice may have locked the map, so the lock is lifted for the scroll;
    // OnChooseHouse then sets it to suit the new choice.
    scrollRect->horizontal = true;
    // With 5 houses built, house 1 scrolls to 0, house 3 to 2 / 5 = 0.4, and house 5 or the plot
    // after it to the far end. With none built the first branch is taken, so nothing is divided by
    // zero.
    scrollRect->SetNormalized({buildId >= built ? 1 : static_cast<float>(buildId - 1) / static_cast<float>(built), 0});
    OnChooseHouse(buildId);
}

void HouseMapMenu::GoBuilding(const std::string& roomId) {
    if (!Data<RoomsData>().ChangeSelectedRoom(roomId)) return;
    // The listener is set before the request goes out, so that even an immediate answer finds it.
    // The room id is captured by value because the caller's string may be gone by then.
    Data<RoomsData>().LoadDecoSuccess.Once(Showing(), [this, roomId] {
        DoExit_WithAction([roomId] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_NewIndoor, {roomId}); });
    });
    Data<RoomsData>().ReqLoadDecoOfRoom(roomId);
}

// --- rent ---

void HouseMapMenu::ReceiveRent() {
    // Read before the request, since the animation must show what was due then and not what is
    // left afterwards.
    const int rent = Data<RoomsData>().GetRentOfAllBuilding();
    Data<RoomsData>().ReceiveAllRent(Showing(), [this, rent, work = Work()](const Json&) {
        commonMoneyAnitip->SetRewardInfo("1_" + std::to_string(rent), Need("MenuBar/GetRentButton").WorldPosition(), true);
        commonMoneyAnitip->DoAni(Showing(), [this] { TimeUtils::GetInstance().AddOnceInterval(Showing(), [this] { commonMoneyAnitip->DoHideAni(); }, 1.1f); });
        Refresh();
    });
}

// --- building ---

void HouseMapMenu::ShowUplvPanel() {
    if (!ChoosenBuilding) return;                  // a tap beside the house has just let it go
    const Building* building = Data<RoomsData>().GetBuilding(ChoosenBuilding);
    // A free plot starts with its first room, "3_1" for plot 3; for a standing house RoomsData
    // names the next step. The result stays in aim_, which Refresh and StartBuild use while the
    // panel is open.
    aim_ = building ? Data<RoomsData>().GetAimBuildingObjectId(building, false) : std::to_string(ChoosenBuilding) + "_1";
    ShowUplevelPanel(Need("UplevelPanel/Panel"), aim_);
    CommonAnimation::ShowPanel(Need(uplevelPanel));
}
void HouseMapMenu::StartBuild() {
    Data<RoomsData>().DecoratBuild(aim_, Showing(), [this, work = Work()](const Json&) {
        CommonAnimation::HidePanel(Need(uplevelPanel));
        Refresh();
        // A first room such as "4_1" opens no list; a further room in a standing house does.
        if (RoomsData::GetRoomNumber(aim_) > 1) ShowResidentPanel();
    });
}

void HouseMapMenu::DoneBuilding() {
    Data<RoomsData>().ReqDoneBuild(Showing(), [this, work = Work()](const Json& reply) { PlaySuccess(reply["data"].str()); });
}
void HouseMapMenu::PlaySuccess(const std::string& roomId) {
    struct Step {
        float seconds;
        Vec2 scale;
    };
    // From 0 the picture swings between tall and wide, rests at full size for 0.6 seconds and
    // shrinks away, 2.3 seconds in all.
    constexpr Step steps[] = {{0.4f, {0.56f, 1.26f}}, {0.3f, {1.26f, 0.63f}}, {0.3f, {0.64f, 1.1f}}, {0.3f, {1, 0.74f}}, {0.2f, {1, 1}}, {0.6f, {1, 1}}, {0.2f, {0, 0}}};
    InitAllScrollItems();                                // there may be a new house
    // This sets ChoosenBuilding, from which the next line picks the house's picture.
    ChooseAndShow(RoomsData::GetBuildingIdByRoom(roomId));
    CommonUtils::SetSprite(Need<Image>("SuccessImg/Img/House"), ResType::House_HousePack, ChoosenBuilding);
    Need("SuccessImg").SetActive(true);
    GameObject& picture = Need("SuccessImg/Img");
    picture.SetLocalScale(0);
    Sequence show(Showing());
    for (const auto& [seconds, scale] : steps) show.Append(Tween::Scale(picture, scale, seconds));
    show.With(Ease::OutCubic).OnComplete([this, roomId, work = Work()] {
        Need("SuccessImg").SetActive(false);
        GoBuilding(roomId);
    });
}
