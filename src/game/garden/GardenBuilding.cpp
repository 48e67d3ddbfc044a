/*
 * Turns what the finger does in the building mode into things that are placed, moved, mirrored or
 * taken away. One thing at a time is in hand: editType tells whether it is new or was picked up,
 * and a preview shows it at tempPlacePos until it is confirmed or cancelled. Picking up frees its
 * cells in the garden's grid and putting down takes them again, so grid and slots have to change
 * together. Finished steps go into buildRecords with what undoing them needs. Backgrounds, wall
 * and floor have no preview and change at once.
 */
#include "game/garden/GardenBuilding.h"

#include <algorithm>
#include <map>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Painter.h"
#include "engine/Template.h"
#include "game/cathouse/CatHouses.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/story/NewStoryManager.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/StoryHooks.h"
#include "ui/widgets/GOExtentionUtil.h"

using namespace FmodSoundPathConst;
using RecordType = GardenBuilding::BuildRecord::RecordType;

namespace {
constexpr float editBtnArea = 1, ringSize = 4;     // cells around a button, around what is in hand
// Null as well when the item found isn't a background: the cast fails, and ChangeBg then leaves
// without a step.
const GardenBgItem* Background(int id) {
    return dynamic_cast<const GardenBgItem*>(Table<AdvBonusLoader>().GetItem(ItemType::GardenBg, id));
}
SpritePtr PictureOf(const GardenDecoItem& deco) { return Pictures::Find("GardenDeco/" + std::to_string(deco.refGardendecoId)); }
// Mirrors x about the middle of the width: with a width of 3, an offset of 1 becomes 3 - 1 = 2,
// while 1.5 stays where it is.
Vec2 Mirrored(Vec2 offset, float width, bool flip) { return {flip ? width - offset.x : offset.x, offset.y}; }
bool Near(const GameObject& node, Vec2 point, float cells) { return node.ActiveInHierarchy() && (node.WorldPosition() - point).Length() <= cells; }
}  // namespace

Garden& GardenBuilding::World() const { return Object().Need<Garden>(); }
// nowPlaceID has two meanings: a decoration's id or, while editingConst is set, the number of a
// GardenPlace. Both must be set together, or the wrong table is asked. ClosePreview leaves the id
// as it was, so the answer counts only while IsPlaceing().
const GardenDecoItem* GardenBuilding::NowDeco() const { return editingConst ? nullptr : Table<GardenLoader>().FindDeco(nowPlaceID); }

// Cells relative to the place in hand. The flip has no part in them, so mirroring can't turn a
// fitting place into an unfit one.
GardenCells GardenBuilding::NowFootprint() const {
    const GardenDecoItem* deco = NowDeco();
    return deco ? World().grid.Footprint(*deco) : World().Rules().GetConstData(static_cast<GardenPlace>(nowPlaceID))->occupied;
}

void GardenBuilding::Init() { Reset(); }
// The steps go first: ClosePreview raises Changed, and whoever listens must not find those of the
// old world.
void GardenBuilding::Reset() {
    buildRecords.clear();
    ClosePreview();
}

bool GardenBuilding::GoBuildMode(bool go) {
    if (World().IsCatHouseMode() && World().Room().Initing()) return false;  // what isn't back in its place yet would count as taken away
    // Unfinished work holds up leaving, not entering. What is in hand is named before unsaved
    // steps, since a thing that was picked up is hidden and off the grid until it is put down.
    const char* left = go ? nullptr : IsPlaceing() ? "先处理当前物品吧。" : HasChanges() ? "先保存一下吧。" : nullptr;
    if (left) {
        SceneManager::ShowCommonLineTip(left);
        return false;
    }
    // Read before the first change: ChangeWallOrGround writes straight into the house's data,
    // where the state at the start could no longer be found.
    if (go && World().IsCatHouseMode()) savedWallGround = WallGround();
    World().StartCamFocus(go, Garden::CamFocusType::buildView);
    return true;
}

// --- the finger ---

void GardenBuilding::Building() {
    // Comes before the touch, so that a tap is tested against buttons already at their place for
    // this frame. A drag changes tempPlacePos after it and shows in the next frame.
    if (IsPlaceing()) PlaceBar();
    switch (World().NowTouch()) {
        case Garden::TouchType::touchDown: return TouchDown();
        case Garden::TouchType::touching: return Touching();
        case Garden::TouchType::touchUp:
            dragingItem = false;
            if (World().IsTap()) Tapped();
            return;
        case Garden::TouchType::none: return World().CamMoveAuto();
    }
}

void GardenBuilding::TouchDown() {
    // Keeps the thing from jumping to the finger. With the bar at (3, 2) and a press at (4.4, 3.1)
    // the offset is (1.4, 1.1); a finger at (6.5, 3.2) then means (5.1, 2.1), from which Touching
    // takes the cell.
    placeOffsets = World().WorldPoint() - Need("PlaceBar").WorldPosition();
    // With nothing in hand the bar is inactive, so Near is false and no thing is dragged.
    dragingItem = Near(Need("PlaceBar/PlaceBarOffset"), World().WorldPoint(), ringSize);
}
void GardenBuilding::Touching() {
    if (storyHooks.isPlaying()) return;            // a lesson points at the buttons beside it: they stay where they are
    Garden& world = World();
    if (!dragingItem) {
        if (!world.IsCatHouseMode()) world.FollowDrag();
        return;
    }
    // The clamp below includes its upper end, hence the - 1: columns from -10 to an end of 10 give
    // a width of 19 and a last column of 9. Only the thing's own cell is held inside; whether its
    // whole footprint fits is asked on confirming.
    const GardenArea room = world.IsCatHouseMode() ? world.Rules().catHouseRect : GardenArea{world.grid.firstColumn, world.grid.firstRow,
        world.grid.endColumn - world.grid.firstColumn - 1, world.grid.endRow - world.grid.firstRow - 1};
    const GardenCell cell = GardenCell::Nearest(world.WorldPoint() - placeOffsets);
    tempPlacePos = {std::clamp(cell.x, room.x, room.x + room.width), std::clamp(cell.y, room.y, room.y + room.height)};
}
// Its buttons stay where they can be pressed.
void GardenBuilding::PlaceBar() {
    Need("PlaceBar").SetLocalPosition(tempPlacePos.Point());
    GameObject& ring = Need("PlaceBar/PlaceBarOffset");
    const Rect free = World().BesideBars();
    const Vec2 middle = ring.WorldPosition();
    // Room for the buttons plus one cell, the reach of a tap: 2.9 + 1 to the sides, 4 + 1 above.
    // The lower buttons hang 2.7 above the middle, so it may sink 2.7 - 1 = 1.7 below the free
    // area before they must move.
    constexpr Vec2 aside{3.9f, 0}, below{0, 1.7f}, above{0, 5};
    const Vec2 nearest{std::clamp(middle.x, free.x + aside.x, free.Right() - aside.x), std::clamp(middle.y, free.y - below.y, free.Top() - above.y)};
    constexpr std::pair<const char*, Vec2> buttons[] = {{"ConfirmBtn", {2.9f, 2.7f}}, {"CancelBtn", {-2.9f, 2.7f}}, {"FlipBtn", {0, 4}}};
    // All three shift by the same amount, so they keep their arrangement. With the free area
    // starting at y = 0 and the middle at -3, nearest is -1.7 and the shift 1.3: the confirm
    // button stands at -3 + 2.7 + 1.3 = 1.
    for (const auto& [button, place] : buttons) ring.Need(button).SetLocalPosition(place + nearest - middle);
    // Runs every frame while something is in hand, so the old target is cleared before the new one
    // is added.
    if (auto* stories = FindManager<NewStoryManager>()) {  // where a lesson points next
        stories->ClearTargetPos();
        stories->AddTargetPos(World().PlaceOnMenu(ring.Need("ConfirmBtn").WorldPosition()), "");
    }
}
void GardenBuilding::Tapped() {
    const Vec2 point = World().WorldPoint();
    IsPlaceing() ? TappedPreview(point) : PickUp(GardenCell::At(point));
}

void GardenBuilding::TappedPreview(Vec2 point) {
    const auto near = [&](const char* button) { return Near(Need("PlaceBar/PlaceBarOffset").Need(button), point, editBtnArea); };
    // The buttons are asked before the ring, because PlaceBar may have pushed them out of it. A
    // refused place keeps the preview open for another try.
    if (near("ConfirmBtn")) {
        if (CheckAndPlaceItem()) ClosePreview();
    } else if (near("CancelBtn")) {
        // Cancelling removes a thing that was picked up; it doesn't put it back. A fixed place
        // can't get here, as its cancel button is inactive and Near then fails. The record copies
        // from the item, so it must be made before the item is deleted.
        if (tempEditing) {
            AddBuildRecord({RecordType::remove, false, tempEditing->id, tempEditing->flip, tempEditing->pos, {}});
            DeletePlaceData(*tempEditing);
        }
        GOExtentionUtil::PlayOneShotOnGameObject(Object(), fmodEvent_gp_cancelItem);
        ClosePreview();
    } else if (near("FlipBtn")) {
        // Flips the preview alone. The item keeps its old flip until PutDown, which lets the undo
        // record still read it.
        tempFlip = !tempFlip;
        ShowPreview();
        constexpr float rest = 1;
        CommonAnimation::DoJumpAni(Need("PlaceBar/PlaceBarOffset/FlipBtn"), nullptr, rest, rest);
    } else if (editType == BuildEdit::add && !Near(Need("PlaceBar/PlaceBarOffset"), point, ringSize)) {
        // A tap further off drops a new thing, which stands nowhere yet. One that was picked up
        // stays in hand: its cells are already free, and closing here would leave it hidden and
        // off the grid.
        ClosePreview();
    }
}

// A fixed place that isn't editable doesn't end the search: decorations are then tried at that
// cell. These are hit by their gridType_build cells, and the first slot that matches wins.
void GardenBuilding::PickUp(GardenCell cell) {
    const GardenPlace* place = World().grid.ConstAt(cell);
    const GardenConstPlaceData* data = place ? World().Rules().GetConstData(*place) : nullptr;
    const bool isConst = data && data->editable;
    const auto hit = [&](const PlaceItemPtr& item) {
        if (!item) return false;
        if (isConst) return item->id == static_cast<int>(*place);
        const GardenCells& cells = Table<GardenLoader>().FindDeco(item->id)->gridType_build;
        return std::find(cells.begin(), cells.end(), cell - item->pos) != cells.end();
    };
    const auto& slots = isConst ? World().placeList_const : World().placeList;
    const auto found = std::find_if(slots.begin(), slots.end(), hit);
    if (found == slots.end()) return;
    tempEditing = found->get();
    // Must be set before TakeUp and StartPreview, which choose by it between decorations and fixed
    // places. TakeUp in turn comes before the preview, or the thing's own cells would count as
    // taken and it couldn't go back where it stood.
    editingConst = isConst;
    tempEditing->Hide();
    TakeUp(*tempEditing);
    StartPreview(tempEditing->id, tempEditing->pos, BuildEdit::edit, tempEditing->flip);
}

// --- what is in hand ---

void GardenBuilding::AddDeco(int id) {
    if (editType == BuildEdit::edit) return SceneManager::ShowCommonLineTip("先处理当前物品吧。");
    if (GardenPlaceListConfig::ActiveAmount(World().placeList) >= static_cast<int>(World().placeList.size())) return SceneManager::ShowCommonLineTip("已达到放置上限！");
    if (!Table<GardenLoader>().FindDeco(id)) return;
    editingConst = false;
    const Vec2 cam = World().Cam().Object().WorldPosition();
    StartPreview(id, World().IsCatHouseMode() ? GardenCell{static_cast<int>(cam.x), static_cast<int>(cam.y)} : GardenCell{World().CamNowSighPoint(), 0}, BuildEdit::add, false);
}
void GardenBuilding::StartPreview(int id, GardenCell pos, BuildEdit edit, bool flip) {
    // The id has to be set before NearestFree, which asks for the footprint of what is in hand.
    // Only new things are moved to a free place; one that was picked up starts where it stood.
    nowPlaceID = id;
    tempPlacePos = pos;
    tempFlip = flip;
    editType = edit;
    if (edit == BuildEdit::add) tempPlacePos = NearestFree(pos);
    ShowPreview();
    Changed.Raise();
}
void GardenBuilding::ShowPreview() {
    GameObject &bar = Need("PlaceBar"), &ring = Need("PlaceBar/PlaceBarOffset");
    SpriteRenderer& picture = Need<SpriteRenderer>("PlaceBar/FocusItem");
    if (const GardenDecoItem* deco = NowDeco()) {
        picture.sprite = PictureOf(*deco);
        // Mirrored about focusOffset.x, the middle of the ring, so that the picture turns over in
        // place.
        picture.Object().SetLocalPosition(Mirrored(deco->imageOffset, 2 * deco->focusOffset.x, tempFlip));
        ring.SetLocalPosition(deco->focusOffset);
    } else {
        const GardenConstPlaceData& place = *World().Rules().GetConstData(static_cast<GardenPlace>(nowPlaceID));
        const SpriteRenderer& body = *place.Object().GetInChildren<SpriteRenderer>().at(0);
        picture.sprite = body.sprite;
        const Vec2 up = body.Object().LocalPosition();
        picture.Object().SetLocalPosition(place.Offset(tempFlip) + Vec2{tempFlip ? -up.x : up.x, up.y});
        ring.SetLocalPosition(place.size.Point() * 0.5f);
    }
    picture.flipX = tempFlip;
    ring.Need("CancelBtn").SetActive(!editingConst);
    bar.SetActive(true);
    // Needs the ring's new local position from above, since it reads where the ring is in the
    // world.
    PlaceBar();
    Need("PlaceGrid").SetActive(true);
}
// Puts nothing back: a thing that was picked up must have been put down or deleted before, as
// nothing refers to it as being in hand afterwards.
void GardenBuilding::ClosePreview() {
    Need("PlaceBar").SetActive(false);
    Need("PlaceGrid").SetActive(false);
    tempEditing = nullptr;
    editType = BuildEdit::none;
    tempFlip = editingConst = dragingItem = false;
    Changed.Raise();
}

bool GardenBuilding::FitsAt(GardenCell place) const {
    return std::ranges::all_of(NowFootprint(), [&](GardenCell cell) { return World().grid.IsFree(place + cell, NowDeco()); });
}
// What is new comes up where it can stay, if there is such a place near by.
GardenCell GardenBuilding::NearestFree(GardenCell place) const {
    // Square rings, from the place itself to 11 cells away; the test on max skips what inner rings
    // have covered, so ring 2 tries 16 of its 25 cells. If none fits, the wish comes back
    // unchanged and confirming refuses it.
    for (int ring = 0; ring < 12; ++ring)
        for (int x = -ring; x <= ring; ++x)
            for (int y = -ring; y <= ring; ++y)
                if (const GardenCell there = place + GardenCell{x, y}; std::max(std::abs(x), std::abs(y)) == ring && FitsAt(there)) return there;
    return place;
}
bool GardenBuilding::CheckAndPlaceItem() {
    if (!FitsAt(tempPlacePos)) {
        SceneManager::ShowCommonLineTip("不能放在这个地方！");
        return false;
    }
    if (editType == BuildEdit::edit) {
        PlaceItem& item = *tempEditing;
        // The record comes before PutDown, which overwrites the old place and flip. Put back just
        // as it was, the thing leaves no step; when only mirrored, pos and pos2 are equal.
        if (item.pos != tempPlacePos || item.flip != tempFlip) AddBuildRecord({RecordType::rePos, editingConst, item.id, item.flip, item.pos, tempPlacePos});
        PutDown(item, tempPlacePos, tempFlip);
    } else if (AddPlaceItem(nowPlaceID, tempPlacePos, tempFlip)) {
        AddBuildRecord({RecordType::add, false, nowPlaceID, tempFlip, tempPlacePos, {}});
    }
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), fmodEvent_gp_putItem);
    return true;
}

// --- what stands there ---

int GardenBuilding::PlacedAmount(int id) const {
    const auto& slots = World().placeList;
    return static_cast<int>(std::count_if(slots.begin(), slots.end(), [id](const PlaceItemPtr& item) { return item && item->id == id; }));
}

// The id must be known to GardenLoader, as the result is used unchecked; AddDeco and Place look it
// up beforehand.
PlaceItemPtr GardenBuilding::Create(int id, GardenCell pos, bool flip) {
    const GardenDecoItem& deco = *Table<GardenLoader>().FindDeco(id);
    const bool moves = deco.visualType != VisualType::image;
    GameObject* object = Templates::Instantiate(moves ? "Garden/PlaceItem_spine" : "Garden/PlaceItem", &Need("PlacedItem"));
    auto item = std::make_unique<PlaceItem>(id, pos, *object, flip);
    item->flippedOffset = {2 * deco.focusOffset.x, 0};
    object->Need<SortingGroup>().order = GardenData::GetSortingLayer(deco.itemNameType);
    GameObject& middle = object->Need("offset");   // it jumps about the middle of its lower edge
    middle.SetLocalPosition({deco.focusOffset.x, 0});
    // The parts hang under the shifted middle, so its shift is taken off again: with focusOffset.x
    // 1.5 and an imageOffset of (1, 2) a part gets (-0.5, 2) and still ends at (1, 2). The cat's
    // head keeps the template's place.
    for (GameObject* part : middle.Children())
        if (part->name != "catHead") part->SetLocalPosition(deco.imageOffset - Vec2{deco.focusOffset.x, 0});
    item->Spr().sprite = PictureOf(deco);
    if (SkeletonRenderer* figure = item->Figure()) {
        figure->skeleton = ResManager::GetSpines(SpineResType::GardenDeco, deco.refGardendecoId);
        figure->Object().SetLocalPosition({0, 0});
        const GardenLoader::SpDecoInfo* special = Table<GardenLoader>().FindSpDeco(id);
        const auto& cats = Data<PlayerCatsData>();
        // Skin X shows while CheckCat denies the cat this decoration names; with that cat, or with
        // a catId of 0, it is 0.
        if (special && special->triggerType == GardenLoader::SpDecoInfo::TriggerType::drag) figure->startSkin = special->catId && !cats.CheckCat(special->catId) ? "X" : "0";
        figure->Rebuild();
        figure->Play(0, special ? "Idle" : "animation", true);
        item->Switch2Image(false);
    }
    item->isLamp = deco.itemNameType == PlaceItemType::streetLight;
    middle.Need("glow").SetLocalPosition({0, 1.5f * deco.imageOffset.y});
    item->SetLight(World().decoColor, World().IsNight());
    item->Show();
    return item;
}

PlaceItem* GardenBuilding::AddPlaceItem(int id, GardenCell pos, bool flip) {
    PlaceItem* item = GardenPlaceListConfig::Add(World().placeList, Create(id, pos, flip));
    if (!item) return nullptr;
    CommonAnimation::DoShow(item->Body());
    World().grid.Add(*Table<GardenLoader>().FindDeco(id), pos, *item);
    return item;
}
PlaceItem* GardenBuilding::Place(const ServerPlaceData& data) {
    auto& slots = World().placeList;
    // A negative index turns into a huge number here, so the one comparison with the size refuses
    // it too.
    const auto slot = static_cast<std::size_t>(data.index);
    const GardenDecoItem* deco = Table<GardenLoader>().FindDeco(data.id);
    if (slot >= slots.size() || slots[slot] || !deco) return nullptr;
    slots[slot] = Create(data.id, data.pos, data.flip);
    World().grid.Add(*deco, data.pos, *slots[slot]);
    return slots[slot].get();
}
// Nothing is instantiated: the item wraps the object that the fixed place already has. A slot
// outside either list throws.
void GardenBuilding::PlaceConst(std::size_t slot, GardenCell pos, bool flip) {
    GardenConstPlaceData& place = *World().Rules().ConstPlaceDatas(World().IsCatHouseMode()).at(slot);
    auto item = std::make_unique<PlaceItem>(static_cast<int>(place.place), pos, place.Object(), flip);
    item->offset = place.Offset(false);
    item->flippedOffset = place.Offset(true);
    item->Show();
    World().grid.AddConst(place.place, place.occupied, pos);
    World().placeList_const.at(slot) = std::move(item);
}
// Leaves the grid alone: the cells must have been freed before, as PickUp does through TakeUp.
void GardenBuilding::DeletePlaceData(PlaceItem& item) {
    item.object->SetActive(true);
    item.DestroyObj();
    GardenPlaceListConfig::Remove(World().placeList, item);
}

// Reads the cells from item.pos, so it has to run before the item gets a new place, and with
// editingConst already right for it.
void GardenBuilding::TakeUp(const PlaceItem& item) {
    if (!editingConst) return World().grid.Remove(*Table<GardenLoader>().FindDeco(item.id), item.pos);
    World().grid.RemoveConst(World().Rules().GetConstData(static_cast<GardenPlace>(item.id))->occupied, item.pos);
}
// Takes only the new cells. Without a TakeUp before it the old ones would stay taken.
void GardenBuilding::PutDown(PlaceItem& item, GardenCell pos, bool flip) {
    item.pos = pos;
    item.flip = flip;
    item.Show();
    CommonAnimation::DoJumpAni(item.Body());
    if (!editingConst) return World().grid.Add(*Table<GardenLoader>().FindDeco(item.id), pos, item);
    const auto place = static_cast<GardenPlace>(item.id);
    World().grid.AddConst(place, World().Rules().GetConstData(place)->occupied, pos);
}

// --- background, wall and floor: they change at once ---

void GardenBuilding::ChangeBg(int itemId) {
    const GardenBgItem* item = Background(itemId);
    if (!item) return;
    if (IsPlaceing()) {
        if (editType == BuildEdit::edit) return SceneManager::ShowCommonLineTip("先处理当前物品吧。");
        ClosePreview();
    }
    // Read before SetBgId replaces it. Going from 5 to 8 on part 2 is recorded as pos {5, 8} and
    // pos2 {2, 0}.
    const int old = Data<GardenPlayerData>().GetBgId(item->partId);
    if (old == itemId) return;
    AddBuildRecord({RecordType::changeBg, false, itemId, false, {old, itemId}, {item->partId, 0}});
    Data<GardenPlayerData>().SetBgId(item->partId, itemId);
    World().SetBgImg(itemId);
    Changed.Raise();
}
void GardenBuilding::ChangeWallOrGround(bool isWall, int id) {
    CatHouseData* house = Data<CatHouses>().NowCatHouseData();
    if (!house) return;
    if (editType == BuildEdit::edit) return SceneManager::ShowCommonLineTip("先处理当前物品吧。");
    if (IsPlaceing()) ClosePreview();
    // A reference into the house's data: the record must be made before the assignment, or it
    // would hold the new id twice.
    int& now = isWall ? house->wallId : house->groundId;
    if (now == id) return;
    AddBuildRecord({isWall ? RecordType::changeWall : RecordType::changeGround, false, id, false, {now, id}, {}});
    now = id;
    SetBgWallOrGround(isWall, id);
    Changed.Raise();
}

// --- the grid ---

// Taken cells, and those of what is in hand, as far as the camera sees.
void GardenGridMarks::Draw(Painter& painter) {
    const GardenBuilding& building = Object().Parent()->Need<GardenBuilding>();
    if (!building.IsPlaceing()) return;
    const Garden& world = building.World();
    const Color yes = world.Rules().color_Yes, no = world.Rules().color_No;
    const auto mark = [&](GardenCell cell, Color color) {
        constexpr float gap = 0.04f;
        // The gap on both sides leaves 0.92 of a cell: column 3 is filled from 3.04 to 3.96, and
        // neighbours stay apart.
        painter.Quad({static_cast<float>(cell.x) + gap, static_cast<float>(cell.y) + gap, 1 - 2 * gap, 1 - 2 * gap}, nullptr, color);
    };
    const auto seen = [&](GardenCell cell) { return world.IsCatHouseMode() || world.InCamSight_Build(cell.x); };
    for (const auto& [cell, place] : world.grid.Consts())
        if (seen(cell)) mark(cell, no);
    for (const auto& [cell, count] : world.grid.Built())
        if (seen(cell)) mark(cell, no);
    const GardenDecoItem* deco = building.NowDeco();
    // Judged cell by cell with the same test as FitsAt, so a footprint can show both colours;
    // confirming needs every cell to be free.
    for (const GardenCell cell : building.NowFootprint()) mark(building.tempPlacePos + cell, world.grid.IsFree(building.tempPlacePos + cell, deco) ? yes : no);
}
