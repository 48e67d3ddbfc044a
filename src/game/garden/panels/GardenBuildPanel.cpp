/*
 * Lets the player decorate the garden or the cat's room: kinds on the left, the owned things of
 * the chosen kind below, undo and save on the right. Select rebuilds the entries and draws the
 * list, and Tap hands the chosen entry to GardenBuilding, which holds the unsaved changes. Its
 * Changed event leads back to OnChanged, which redraws amounts and the undo bar. The entries are
 * addressed by index, so they have to be rebuilt before the list is shown. Marks of new things are
 * cleared by tapping them or, for decorations, by leaving their kind.
 */
#include "game/garden/panels/GardenBuildPanel.h"

#include <algorithm>

#include "core/GameManager.h"
#include "data/FmodSoundPathConst.h"
#include "game/cathouse/CatHouses.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenPlayerData.h"
#include "game/garden/panels/GardenHousePanel.h"
#include "game/garden/panels/GardenViewPanel.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/lists/RecycleScroll.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
constexpr int areas = 4;                           // of the background
// Item ids are a kind and a number: decoration 7 is "24_7". Left and FillEntry recognise
// decorations by this same prefix.
std::string DecoItem(int id) { return "24_" + std::to_string(id); }
std::string BgItem(int id) { return "26_" + std::to_string(id); }
bool IsOfHouse(PlaceItemBigType type) { return type == PlaceItemBigType::Wall || type == PlaceItemBigType::Ground || type == PlaceItemBigType::WallDeco; }
// Backgrounds belong outdoors; walls, grounds and wall decorations indoors; everything else, All
// included, to both.
bool IsFor(bool house, PlaceItemBigType type) { return type == PlaceItemBigType::Background ? !house : house || !IsOfHouse(type); }
// These are swapped as a whole, not placed. Wall decorations belong to the house too, but are
// placed piece by piece.
bool IsRoom(PlaceItemBigType type) { return type == PlaceItemBigType::Wall || type == PlaceItemBigType::Ground; }

// Kinds that have something new.
std::vector<PlaceItemBigType> NewTypes() {
    // A kind may be listed several times, once for each new thing; callers merely look whether it
    // is there. Each decoration's itemNameType needs an entry in the tabs, or at() throws.
    const auto tabs = GardenData::GetBuildBigType2ItemTypeDic();
    std::vector<PlaceItemBigType> types;
    for (const auto& [id, deco] : Table<GardenLoader>().Id2DecoDic())
        if (Data<ItemPlayerData>().IsItemNewGet(DecoItem(id))) types.push_back(tabs.at(deco.itemNameType));
    if (Data<ItemPlayerData>().IsItemTypeHasNewGet({ItemType::GardenBg})) types.push_back(PlaceItemBigType::Background);
    return types;
}
}  // namespace

void GardenBuildPanel::Init() {
    GardenMenu& menu = Menu();
    const std::string here = "Panels/" + Name() + "/";
    menu.OnTap(here + "LeftBar/Btn_Back2View", [this] { GoBuildMode(false); });
    menu.OnTap(here + "RightUndo/BuildRecall", [this] {
        World().Building().BuildRecall();
        GOExtentionUtil::PlayOneShotOnGameObject(World().Object(), FmodSoundPathConst::fmodEvent_gp_cancelItem);
    });
    menu.OnTap(here + "RightUndo/BuildRecallAll", [this] {
        World().Building().BuildRecallAll();
        GOExtentionUtil::PlayOneShotOnGameObject(World().Object(), FmodSoundPathConst::fmodEvent_gp_cancelAllItem);
    });
    // The flag is handed over and cleared in one go, so one save reports a new thing and the next
    // doesn't, unless another new one is tapped in between.
    menu.OnTap(here + "RightUndo/BuildSave", [this] { World().Building().BuildSave(std::exchange(placeNewDeco, false)); });
    menu.OnTap(here + "DownBar/AreaSelect/Btn_next", [this] { NextArea(1); });
    menu.OnTap(here + "DownBar/AreaSelect/Btn_last", [this] { NextArea(areas - 1); });
    for (const PlaceItemBigTypeData& type : GardenData::PlaceItemTypeData()) AddTypeButton(type);
    // The first child is the pattern that the buttons are cloned from, so it goes after the loop.
    // It has to go at once, since Refresh and ShowTypes treat all children as buttons and read a
    // kind from their names.
    Need("LeftBar/BG/Scroll/Viewport/Content").Child(0).DestroyNow();
    Need("RightUndo").SetActive(false);
    // Changes made while the panel is hidden are passed over here; GoBuildMode catches up by
    // calling OnChanged once it is shown.
    World().Building().Changed.Add(this, [this] {
        if (IsShown()) OnChanged();
    });
}
void GardenBuildPanel::AddTypeButton(const PlaceItemBigTypeData& type) {
    GameObject& list = Need("LeftBar/BG/Scroll/Viewport/Content");
    GameObject& button = GameObject::Clone(list.Child(0), &list);
    // The name carries the kind as a number: Refresh and ShowTypes read it back, and the tap below
    // finds the button by it.
    button.name = std::to_string(static_cast<int>(type.type));
    button.Need<Text>("Icon/textIcon").text = type.typeName;
    button.Need<Image>("Icon").SetSprite(Pictures::Find(type.icon));
    Menu().OnTap("Panels/" + Name() + "/LeftBar/BG/Scroll/Viewport/Content/" + button.name, [this, kind = type.type] { Select(kind); });
}

void GardenBuildPanel::GoBuildMode(bool go) {
    if (go && Menu().enterType == GardenMenu::EnterType::visit) return;  // what would be saved is the own garden
    // The building may refuse to switch; then the panel stays as it is.
    if (!World().Building().GoBuildMode(go)) return;
    if (!go) {
        // Has to come before the reset, because it clears the marks of the kind still selected,
        // and for All it does nothing.
        ForgetNew();
        nowSelectBuildType = PlaceItemBigType::All;
        return Menu().ShowView();
    }
    // The flag and the node are reset together, without a slide. If they disagreed, OnChanged
    // would think the bar was already right and leave it so.
    placeNewDeco = undoShown = false;
    Need("RightUndo").SetActive(false);
    Menu().ShowPanel(*this);
    OnChanged();
}
void GardenBuildPanel::Refresh() {
    const bool house = World().IsCatHouseMode();
    for (GameObject* button : Need("LeftBar/BG/Scroll/Viewport/Content").Children()) {
        const auto type = static_cast<PlaceItemBigType>(std::atoi(button->name.c_str()));
        button->SetActive(IsFor(house, type));
    }
    Need<ScrollView>("LeftBar/BG/Scroll").SetProgress(0);
    // Choosing the same kind again clears no marks but builds the list anew for the current place.
    Select(nowSelectBuildType);
}
void GardenBuildPanel::RefreshBuildRd() const {
    if (Menu().enterType == GardenMenu::EnterType::visit) return;
    const bool house = World().IsCatHouseMode();
    // The dot sits on the button that opens this panel, and house and garden each have their own.
    const GameObject& bars = house ? Menu().Get<GardenHousePanel>().Object() : Menu().Get<GardenViewPanel>().Object();
    // Counts just what can be used in this place: if a background is the one new thing, the dot
    // shows in the garden but not in the house.
    bars.Need("LeftBar/Grid/GoBuildBtn/Content/RD").SetActive(std::ranges::any_of(NewTypes(), [house](PlaceItemBigType type) { return IsFor(house, type); }));
}

// --- lists ---

void GardenBuildPanel::ForgetNew() const {
    // All is no kind of its own, so leaving it keeps the marks; they go when the thing is tapped
    // or its own kind is left.
    if (nowSelectBuildType == PlaceItemBigType::All) return;
    const auto tabs = GardenData::GetBuildBigType2ItemTypeDic();
    // Goes through decorations alone. A new background keeps its mark until Tap clears it.
    for (const auto& [id, deco] : Table<GardenLoader>().Id2DecoDic())
        if (tabs.at(deco.itemNameType) == nowSelectBuildType && Data<ItemPlayerData>().IsItemNewGet(DecoItem(id))) Data<ItemPlayerData>().ClearNewTag(DecoItem(id));
}
void GardenBuildPanel::Select(PlaceItemBigType type) {
    // Before the new kind is stored, since ForgetNew works on the old one.
    if (type != nowSelectBuildType) ForgetNew();
    nowSelectBuildType = type;
    const bool isBackground = type == PlaceItemBigType::Background;
    Need("DownBar/AreaSelect").SetActive(isBackground);
    Need<Text>("DownBar/AreaSelect/text").text = std::to_string(buildNowAreaIndex + 1);
    Need("DownBar/PlaceableHint").SetActive(!isBackground && !World().IsCatHouseMode());
    Need("DownBar/House").SetActive(World().IsCatHouseMode());
    entries = Entries();
    Need("DownBar/Empty").SetActive(entries.empty());
    // The cells ask for their entry by index while scrolling, so entries has to stay in step with
    // the size given here.
    Need<RecycleScroll>("DownBar/BarBg").Show(static_cast<int>(entries.size()), this, [this](GameObject& cell, int i) { FillEntry(cell, i); });
    // Last, so that the dots already lack what ForgetNew has cleared.
    ShowTypes();
}
void GardenBuildPanel::ShowTypes() const {
    const std::vector<PlaceItemBigType> fresh = NewTypes();
    for (GameObject* button : Need("LeftBar/BG/Scroll/Viewport/Content").Children()) {
        const auto type = static_cast<PlaceItemBigType>(std::atoi(button->name.c_str()));
        button->Need("chosen").SetActive(type == nowSelectBuildType);
        button->Need("rd").SetActive(std::find(fresh.begin(), fresh.end(), type) != fresh.end());
    }
}

std::vector<GardenBuildPanel::Entry> GardenBuildPanel::Entries() const {
    switch (nowSelectBuildType) {
        case PlaceItemBigType::Background: return Backgrounds();
        // Walls and grounds are both furniture and are told apart by the last digit of their item
        // id.
        case PlaceItemBigType::Wall: return WallsOrGrounds('9');
        case PlaceItemBigType::Ground: return WallsOrGrounds('8');
        default: break;
    }
    const auto tabs = GardenData::GetBuildBigType2ItemTypeDic();
    // New things come first, and both groups keep the order of the table.
    std::vector<Entry> fresh, known;
    for (const auto& [id, deco] : Table<GardenLoader>().Id2DecoDic()) {
        const PlaceItemBigType tab = tabs.at(deco.itemNameType);
        // Under All, the garden leaves out what belongs to a house, while the house lists every
        // decoration owned.
        const bool listed = nowSelectBuildType == PlaceItemBigType::All ? World().IsCatHouseMode() || !IsOfHouse(tab) : tab == nowSelectBuildType;
        if (listed && Data<ItemPlayerData>().GetItemAmount(ItemType::GardenDeco, DecoItem(id)) > 0) (Data<ItemPlayerData>().IsItemNewGet(DecoItem(id)) ? fresh : known).push_back({DecoItem(id), id});
    }
    fresh.insert(fresh.end(), known.begin(), known.end());
    return fresh;
}
std::vector<GardenBuildPanel::Entry> GardenBuildPanel::Backgrounds() const {
    // Put in front without looking into the bag; the loop below skips the same id, so it can't
    // appear twice.
    const int first = GardenPlayerData::GardenInfo().bgIds.at(buildNowAreaIndex);  // everybody has it
    std::vector<Entry> list{{BgItem(first), first}};
    const auto& catalogue = Table<AdvBonusLoader>();
    if (const auto* owned = Data<ItemPlayerData>().GetItemDict(ItemType::GardenBg))
        for (const auto& [itemID, count] : *owned)
            if (const auto* item = catalogue.GetItem<GardenBgItem>(itemID); item && count > 0 && item->partId == buildNowAreaIndex && item->id != first)
                list.push_back({itemID, item->id});
    return list;
}
std::vector<GardenBuildPanel::Entry> GardenBuildPanel::WallsOrGrounds(char lastDigit) const {
    std::vector<Entry> list;
    if (const auto* owned = Data<ItemPlayerData>().GetItemDict(ItemType::Furniture))
        for (const auto& [itemID, count] : *owned)
            if (count > 0 && itemID.back() == lastDigit) list.push_back({itemID, std::atoi(itemID.c_str() + (itemID.find('_') + 1))});
    return list;
}

bool GardenBuildPanel::IsUsed(const Entry& entry) const {
    if (nowSelectBuildType == PlaceItemBigType::Background) return Data<GardenPlayerData>().GetBgId(buildNowAreaIndex) == entry.id;
    // Placed decorations get no mark here, since house stays null for them; their use shows in the
    // amount that is left.
    const CatHouseData* house = IsRoom(nowSelectBuildType) ? Data<CatHouses>().NowCatHouseData() : nullptr;
    return house && entry.id == (nowSelectBuildType == PlaceItemBigType::Wall ? house->wallId : house->groundId);
}
// Backgrounds, walls and grounds are never used up and count as 1. For decorations, what is
// already placed is taken off: 3 usable and 2 placed leave 1. The index -1 stands for the garden
// itself.
int GardenBuildPanel::Left(const Entry& entry) const {
    if (!entry.itemID.starts_with("24_")) return 1;
    const auto& houses = Data<CatHouses>();
    return Data<GardenPlayerData>().GetDecoItemUsableAmount(entry.id, World().IsCatHouseMode() ? houses.nowCatHouseIndex : -1) - World().Building().PlacedAmount(entry.id);
}
void GardenBuildPanel::FillEntry(GameObject& cell, int index) {
    const Entry& entry = entries.at(index);
    const int left = Left(entry);
    Image& icon = cell.Need<Image>("ItemImage");
    icon.SetSprite(ItemPictures::GetAdvBonusSpriteById(entry.itemID));
    icon.SetAlpha(left < 1 ? 0.4f : 1);
    cell.Need<Text>("AmountTip/TipText").text = std::to_string(left);
    cell.Need("AmountTip").SetActive(entry.itemID.starts_with("24_"));
    cell.Need("usingMark").SetActive(IsUsed(entry));
    cell.Need("newMark").SetActive(Data<ItemPlayerData>().IsItemNewGet(entry.itemID));
    cell.Need<Button>().OnClick(this, [this, &cell, index] {
        // The callback has nothing to do; it is there for its capture, which keeps the result of
        // Menu().Work() until the callback is dropped. Tap doesn't wait for the jump.
        CommonAnimation::DoJumpAni(cell.Need("ItemImage"), {Menu().Showing(), [work = Menu().Work()] {}});
        Tap(index);
    });
}

void GardenBuildPanel::Tap(int index) {
    // A copy, so it stays valid even if the calls below lead to a new list.
    const Entry entry = entries.at(index);
    GardenBuilding& building = World().Building();
    // Read before the mark is cleared, because the last branch still needs to know.
    const bool isNew = Data<ItemPlayerData>().IsItemNewGet(entry.itemID);
    if (isNew) {
        placeNewDeco = true;
        Data<ItemPlayerData>().ClearNewTag(entry.itemID);
        ShowTypes();
    }
    if (nowSelectBuildType == PlaceItemBigType::Background) building.ChangeBg(entry.id);
    else if (IsRoom(nowSelectBuildType)) building.ChangeWallOrGround(nowSelectBuildType == PlaceItemBigType::Wall, entry.id);
    else if (Left(entry) > 0) building.AddDeco(entry.id);
    else if (isNew) OnChanged();
}
void GardenBuildPanel::NextArea(int step) {
    // Going back is a step of 3, which keeps the sum from turning negative: from 0 it gives 3,
    // from 2 it gives 5 % 4 = 1.
    buildNowAreaIndex = (buildNowAreaIndex + step) % areas;
    Select(PlaceItemBigType::Background);
}

void GardenBuildPanel::OnChanged() {
    // Redraws the same entries without building them anew, so a thing that was new keeps its place
    // in the list until the next Select.
    Need<RecycleScroll>("DownBar/BarBg").Refresh(static_cast<int>(entries.size()));
    const auto& slots = World().placeList;
    Need<Text>("DownBar/PlaceableHint/placeableText").text =
        "可放置数量\n" + std::to_string(GardenPlaceListConfig::ActiveAmount(slots)) + "/" + std::to_string(slots.size());
    // Hidden while a piece is still being placed, even if there are changes to undo.
    const bool show = !World().Building().IsPlaceing() && World().Building().HasChanges();
    // Changed may come many times with the same result; without this check the bar would slide
    // again each time.
    if (show == undoShown) return;
    undoShown = show;
    SlideBar(Need("RightUndo"), show, Menu().Showing());
}
