// Undoing what was built, and saving it.
#include <algorithm>
#include <map>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "game/cathouse/CatHouses.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenPlayerData.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "ui/animation/CommonAnimation.h"

using RecordType = GardenBuilding::BuildRecord::RecordType;

namespace {
// Works only while there is a current cat house, since the pointer is followed unchecked; callers
// ask IsCatHouseMode first or belong to the room.
CatHouseData& House() { return *Data<CatHouses>().NowCatHouseData(); }
Json Texts(const PlaceDataList& places) {
    Json texts = Json::array();
    for (const ServerPlaceData& place : places) texts.push(place.Text());
    return texts;
}
}  // namespace

// --- undoing ---

PlaceItem* GardenBuilding::FindItem(const BuildRecord& record, GardenCell pos) const {
    // A record holds no pointer, so the thing is recognised by its id and cell together. Null
    // means that nothing like it stands there, and the undo then does nothing.
    const auto& slots = record.isConst ? World().placeList_const : World().placeList;
    const auto found = std::find_if(slots.begin(), slots.end(), [&](const PlaceItemPtr& item) { return item && item->id == record.id && item->pos == pos; });
    return found == slots.end() ? nullptr : found->get();
}

void GardenBuilding::Undo(const BuildRecord& record) {
    switch (record.type) {
        case RecordType::add:
            if (PlaceItem* item = FindItem(record, record.pos)) {
                TakeUp(*item);
                DeletePlaceData(*item);
            }
            return;
        case RecordType::rePos:
            // The thing is looked for at `pos2`, where the move ended, and goes back to `pos` with
            // the flip it had before.
            if (PlaceItem* item = FindItem(record, record.pos2)) {
                // The flag has to cover both calls, and is cleared afterwards so that it does not
                // stay on for the next decoration.
                editingConst = record.isConst;
                TakeUp(*item);
                PutDown(*item, record.pos, record.flip);
                editingConst = false;
            }
            return;
        case RecordType::remove: return void(AddPlaceItem(record.id, record.pos, record.flip));
        case RecordType::changeWall:
        case RecordType::changeGround: {
            // For walls and grounds `pos.x` is not a column but the id to go back to. The house
            // data is set along with the sprites because WallGround, and with it HasChanges, reads
            // the data.
            const bool isWall = record.type == RecordType::changeWall;
            (isWall ? House().wallId : House().groundId) = record.pos.x;
            return SetBgWallOrGround(isWall, record.pos.x);
        }
        case RecordType::changeBg:
            Data<GardenPlayerData>().SetBgId(record.pos2.x, record.pos.x);
            return World().SetBgImg(std::vector{record.pos.x});
    }
}
void GardenBuilding::BuildRecall() {
    if (buildRecords.empty()) return Log::Info("Garden:Recall out of range.");
    if (IsPlaceing()) return SceneManager::ShowCommonLineTip("先处理当前物品吧。");
    // The record is copied and taken off the list before it is undone, so each call uses up
    // exactly one record, even if the thing is no longer found.
    const BuildRecord last = buildRecords.back();
    buildRecords.pop_back();
    Undo(last);
    Changed.Raise();
}
void GardenBuilding::BuildRecallAll() {
    // The number of rounds is fixed at the start, so the loop ends whatever an undo does to the
    // list. While something is being placed BuildRecall would refuse without removing a record,
    // hence the second condition.
    for (std::size_t left = buildRecords.size(); left > 0 && !IsPlaceing(); --left) BuildRecall();
}

// --- saving ---

PlaceDataList GardenBuilding::Saved(bool isConst) const {
    if (World().IsCatHouseMode()) return isConst ? House().serverConstBuildList : House().serverBuildList;
    return isConst ? Data<GardenPlayerData>().ServerConstBuildList : Data<GardenPlayerData>().ServerBuildList;
}

// Compares the slots with the list last accepted, matched by index. A filled slot without a record
// is added, an empty one with a record is removed, and one whose record differs is changed. If
// slot 2 was saved as a thing at (3, 4) that now stands at (5, 4), it counts as changed under the
// same index 2.
GardenBuilding::Changes GardenBuilding::CheckChange(bool isConst) const {
    std::map<int, ServerPlaceData> saved;
    for (const ServerPlaceData& place : Saved(isConst)) saved.emplace(place.index, place);
    const auto& slots = isConst ? World().placeList_const : World().placeList;
    const int first = isConst ? ServerPlaceData::firstConst : 0;
    const auto atHome = [&](std::size_t i) {       // where it stands without a word from the server
        // Reads `slots[i]` without a check, so it may only be asked about a filled slot; `at` also
        // needs a rule for each fixed slot.
        return isConst && !slots[i]->flip && slots[i]->pos == World().Rules().ConstPlaceDatas(World().IsCatHouseMode()).at(i)->pos;
    };
    Changes changes;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        const int index = first + static_cast<int>(i);
        const auto before = saved.find(index);
        const bool known = before != saved.end();
        if (isConst && i == 0 && !World().IsCatHouseMode()) {  // a garden's first fixed place never moves: its slot is the background's
            // The background is reported only when it has changed; whether as changed or as added
            // depends on a record already being there.
            if (Data<GardenPlayerData>().HasChangeBgId()) (known ? changes.changed : changes.added).push_back(ServerPlaceData::Background(Data<GardenPlayerData>().BgId));
        } else if (!slots[i]) {
            if (known) changes.removed.push_back(before->second);
        } else if (const ServerPlaceData now = slots[i]->Data(index); !known) {
            // A fixed place that was never saved and still stands at home, unflipped, needs no
            // record.
            if (!atHome(i)) changes.added.push_back(now);
        } else if (now != before->second) {
            changes.changed.push_back(now);
        }
    }
    return changes;
}

// Whole division drops the last digit: wall 120 and ground 250 give "12#25". `savedWallGround` is
// compared with this text, so both need the same form.
std::string GardenBuilding::WallGround() const { return std::to_string(House().wallId / 10) + "#" + std::to_string(House().groundId / 10); }

bool GardenBuilding::HasChanges() const {
    // Open undo records count as a change by themselves, even when a thing was moved away and back
    // and the lists are equal again.
    return !buildRecords.empty() || !CheckChange(false).Empty() || !CheckChange(true).Empty() || (World().IsCatHouseMode() && WallGround() != savedWallGround);
}

void GardenBuilding::BuildSave(bool placeNewDeco) {
    if (IsPlaceing()) return SceneManager::ShowCommonLineTip("先处理当前物品吧。");
    const auto work = World().Menu().Work();       // nothing changes until the server has answered
    // Both callbacks hold a copy of `work`, so it lasts until they are let go, whichever of them
    // is called.
    Save({this, [this, work, placeNewDeco] {
        buildRecords.clear();
        World().grid.Block(World().placeList);
        if (placeNewDeco && !World().IsCatHouseMode()) World().WhenFocusEnds({this, [this] { World().CatSayNewDeco({"是新的玩具耶~"}); }});
        Changed.Raise();
    }}, {this, [work] { SceneManager::ShowCommonLineTip("没有保存成功，布置还在这里，再试一次吧。"); }});
}

// What is gone goes first: its copies may stand elsewhere by now.
void GardenBuilding::Save(Done saved, Done refused) {
    struct Answers {
        int open = 0;
        bool good = true;
    };
    const Changes decorations = CheckChange(false), consts = CheckChange(true);
    // Shared, because each request's callbacks hold a copy of `answered` and all of them must
    // count on the same numbers.
    const auto answers = std::make_shared<Answers>();
    // Taken when the requests are built, so that on success exactly what was sent is noted as
    // saved.
    PlaceDataList nowDecorations = GardenPlaceListConfig::Copy(World().placeList, false), nowConsts = GardenPlaceListConfig::Copy(World().placeList_const, true);
    const auto answered = [=, this](bool good) {
        // One refusal spoils the whole save, but the result waits for the last answer. With three
        // requests answered yes, no, yes, `open` goes 2, 1, 0 and ReadAgain follows.
        answers->good = answers->good && good;
        if (--answers->open > 0) return;
        if (!answers->good) return ReadAgain(refused);
        Accepted(nowDecorations, nowConsts);
        saved();
    };
    std::vector<Json> requests;
    const auto add = [&](int editType, const PlaceDataList& changedDecorations, const PlaceDataList& changedConsts) {
        // A kind of edit without any changes sends no request, and so is not waited for.
        if (changedDecorations.empty() && changedConsts.empty()) return;
        requests.push_back(Json::object({{"editType", editType}, {"placeDatas", Texts(changedDecorations)}, {"constDatas", Texts(changedConsts)}}));
    };
    add(2, decorations.removed, consts.removed);
    add(3, decorations.changed, consts.changed);
    add(1, decorations.added, consts.added);
    const bool house = World().IsCatHouseMode();
    // A house sends its wall and ground with each save, so only a garden can end up with no
    // requests.
    if (house) requests.push_back(Json::object({{"editType", 4}, {"wallGround", WallGround()}}));
    if (requests.empty()) {
        Accepted(nowDecorations, nowConsts);
        // Here `saved` runs before Save returns, unlike after an answer from the server.
        return saved();
    }
    // The full number is set before the first request goes out. An answer that came during the
    // loop would otherwise bring the count to zero too early.
    answers->open = static_cast<int>(requests.size());
    const Lock::Hold together = GameKbeManager::GetInstance().Together();
    for (Json& request : requests) {
        request.set("type", house ? 5104 : 4902);
        if (house) request.set("catHouseId", std::to_string(House().index));
        GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, [answered](const Json&) { answered(true); }, [answered](const Json&) { answered(false); });
    }
}
// The server may have taken a part of it: what it has now is what the next save differs from.
void GardenBuilding::ReadAgain(const Done& then) {
    if (!World().IsCatHouseMode()) {
        // The background on show is remembered before the reading and put back after it, so the
        // player's choice survives the reply. `then` runs even if the reading fails.
        Data<GardenPlayerData>().Req_GetPlaceDataFromServer({this, [then, shown = Data<GardenPlayerData>().BgId](const Json&) {
            Data<GardenPlayerData>().BgId = shown;
            then();
        }}, {this, [then](const Json&) { then(); }});
        return;
    }
    const Json request = Json::object({{"type", 5101}, {"catHouseId", std::to_string(House().index)}});
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, [this, then](const Json& reply) {
        Accepted(ServerPlaceData::ReadList(reply["placeDatas"]), ServerPlaceData::ReadList(reply["constDatas"]));
        // Has to follow Accepted, which sets `savedWallGround` from the look on show. In the other
        // order the server's text would be overwritten and an unsaved wall would pass as saved.
        if (!reply["wallGround"].str().empty()) savedWallGround = reply["wallGround"].str();
        then();
    }, [then](const Json&) { then(); });
}
void GardenBuilding::Accepted(const PlaceDataList& decorations, PlaceDataList consts) {
    if (World().IsCatHouseMode()) {
        House().serverBuildList = decorations;
        House().serverConstBuildList = std::move(consts);
        savedWallGround = WallGround();
        return;
    }
    GardenPlayerData& mine = Data<GardenPlayerData>();
    // The list may carry a record of the garden's first fixed place, whose slot stands for the
    // background. It is taken out before the background is added, so the two do not appear side by
    // side.
    std::erase_if(consts, [](const ServerPlaceData& place) { return place.index == ServerPlaceData::firstConst; });
    consts.push_back(ServerPlaceData::Background(mine.BgId));
    mine.ServerBuildList = decorations;
    mine.ServerConstBuildList = std::move(consts);
    mine.RefreshServerBgId();
}

// --- the room of a cat ---

void GardenBuilding::SetBgWallOrGround(bool isWall, int id) {
    // All sprites below the part get the same picture; the house data is left to the caller, as
    // Undo does it.
    for (SpriteRenderer* piece : Need(isWall ? "CatHouse/Wall" : "CatHouse/Ground").GetInChildren<SpriteRenderer>()) piece->sprite = ResManager::GetSprite(ResType::Part_Furniture, id);
}
void GardenBuilding::SetBgWallOrGroundColor(Color color) {
    for (const char* part : {"CatHouse/Wall", "CatHouse/Ground"})
        for (SpriteRenderer* piece : Need(part).GetInChildren<SpriteRenderer>()) piece->color = color;
}
