// The furniture half of the rooms' data.
#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/building/IndoorManager.h"
#include "game/building/RoomsData.h"
#include "game/items/ItemPlayerData.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/popups/UINewsBox.h"

namespace {
// Each number goes out as "type" in a request and, added to Client_Start, names the event that
// brings the reply.
constexpr int DecoratRoom = 511, RoomDecoInfo = 512, ReqOnUseFurnitures = 513, AutoDecorate = 520;
constexpr std::size_t keptPlans = 4;
constexpr const char* savedPlans = "Player_Prefs_Key_RoomPlans";
}  // namespace

void RoomsData::ListenToDecoration() {
    // Wraps a reply handler in the shared checks: any state but 1 is logged, shown to the player
    // if there is a text for it, and goes no further. The handler is captured by value because it
    // runs after this function has returned.
    const auto on = [this](int request, const char* failure, auto&& apply) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [=](int, const Json& reply) {
            if (const int state = reply["state"].i32(); state != 1) {
                Log::Warning("RoomsData::DecoratRoom , state = " + std::to_string(state) + ", fail!");
                if (*failure) PopUp<UINewsBox>().DoShowNews(failure);
                return;
            }
            apply(reply);
            // Goes out after apply, so that listeners find what the reply has already changed.
            QEventSystem::GetInstance().Send(ClientMessageConst::DecorateSuccess, reply);
        });
    };
    on(DecoratRoom, "房间不存在……", [this](const Json& reply) {
        LoadDecoInfoOfBuilding(reply["decoInfo"], true);
        // A save changes which pieces are in use, so the counts behind AllIdleInv have to be
        // fetched again.
        ReqUsedDecoration();
    });
    on(RoomDecoInfo, "装修信息加载失败！", [this](const Json& reply) {
        LoadDecoInfoOfBuilding(reply["decoInfo"], false);
        LoadDecoSuccess.Raise();
    });
    on(ReqOnUseFurnitures, "", [this](const Json& reply) {
        // The list replaces the old counts whole; a piece it no longer names would otherwise stay
        // in use. "6_11#2" sets 6_11 to 2.
        OnUseDeco.Clear();
        for (const Json& entry : reply["onUseFurnList"]) {
            const std::vector<std::string> fields = MyStringUtil::Split(entry.str(), '#');
            OnUseDeco.Set(fields.at(0), MyJsonUtils::ParseInt(fields.at(1)));
        }
        InitDecorateInv();
    });
    on(AutoDecorate, "", [this](const Json& reply) { OnAutoDecorate(reply["roomId"].str()); });
    QEventSystem::GetInstance().Register(ClientMessageConst::itemModifySuccess, this, [this](int, const Json&) { InitDecorateInv(); });
}
void RoomsData::ForgetDecoration() {
    DecorateInfo.clear();
    ReadPlans();
    OnUseDeco.Clear();
    AllIdleInv.Clear();
}

void RoomsData::ReadPlans() {
    LastFourDeco.clear();
    const Json saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(savedPlans).value_or(Json());
    for (const Json& plan : saved["plans"]) {
        RoomDeco pieces;
        for (const Json& piece : plan) pieces.push_back(piece.str());
        // A stored plan with another number of pieces is dropped, so that each one kept has a
        // piece for every part.
        if (pieces.size() == IndoorManager::furniturePartCount) LastFourDeco.push_back(std::make_shared<RoomDeco>(pieces));
    }
}

// Judged by the number after the underscore: with nine parts "6_4" is a default piece and "6_11"
// is not. Without an underscore, npos + 1 wraps to 0 and the whole id is read.
bool RoomsData::IsDefaultPiece(const std::string& itemID) { return std::atoi(itemID.c_str() + (itemID.find('_') + 1)) <= IndoorManager::furniturePartCount; }
RoomDeco RoomsData::GetEmptyRoom() { return ItemPlayerData::GetDecoSuit(0); }
RoomDeco RoomsData::GetDecorationInRoom(const std::string& roomId) const {
    const auto found = DecorateInfo.find(roomId);
    return found == DecorateInfo.end() ? GetEmptyRoom() : *found->second;
}
bool RoomsData::IsEquipt(const std::string& itemId) const {
    const RoomDeco pieces = GetDecorationInRoom(IndoorManager::CurrentRoom());
    return std::find(pieces.begin(), pieces.end(), itemId) != pieces.end();
}

void RoomsData::ReqLoadDecoOfRoom(const std::string& roomId) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", RoomDecoInfo}, {"buildId", GetBuildingIdByRoom(roomId)}}), this);
}
void RoomsData::ReqUsedDecoration() {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", ReqOnUseFurnitures}}), this, nullptr, nullptr, false);
}
void RoomsData::ReqSaveNewDecoration(const std::string& roomId, const RoomDeco& deco, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Json pieces = Json::array();
    // The place in deco is the part: "6_11" at 0 goes out as "0#6_11". DecorateInfo stays as it
    // was until the reply succeeds.
    for (std::size_t part = 0; part < deco.size(); ++part) pieces.push(std::to_string(part) + "#" + deco[part]);
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", DecoratRoom}, {"roomId", roomId}, {"roomDeco", pieces}}), owner, std::move(success),
                                                      std::move(fail));
}
void RoomsData::ReqAutoDecorate(const std::string& furniture, int part, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Only the room is read from the reply, so the part is remembered here for OnAutoDecorate.
    DecoPartId = part;
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", AutoDecorate}, {"receivedFurn", std::to_string(part) + "#" + furniture}}), owner,
                                                      std::move(success), std::move(fail));
}

// [{"roomId": "1_2", "roomDeco": ["0#6_11", …]}]. What a room is first known with is no change.
void RoomsData::LoadDecoInfoOfBuilding(const Json& data, bool isSaved) {
    for (const Json& room : data) {
        // A room not seen before gets a null pointer here, which tells a first load from a change.
        // It then starts from the default pieces, which stay in any part the reply leaves out.
        auto& pieces = DecorateInfo[room["roomId"].str()];
        const bool known = pieces != nullptr;
        if (!known) pieces = std::make_shared<RoomDeco>(GetEmptyRoom());
        for (const Json& entry : room["roomDeco"]) {
            const std::vector<std::string> fields = MyStringUtil::Split(entry.str(), '#');
            const int part = MyStringUtil::IsStrPositiveInteger(fields[0]) || fields[0] == "0" ? std::atoi(fields[0].c_str()) : -1;
            // The part's range is checked before it is used as an index. A piece already in place
            // is skipped, so it sets no refresh flag.
            if (fields.size() < 2 || part < 0 || part >= IndoorManager::furniturePartCount || (*pieces)[part] == fields[1]) continue;
            (*pieces)[part] = fields[1];
            if (known) IndoorManager::SetFurnRefreshFlag(part);
        }
        if (isSaved) AddDecorationPlanToRecord(pieces);
    }
}
void RoomsData::AddDecorationPlanToRecord(const Plan& deco) {
    // A plan equal to a kept one changes nothing, not even the order. With four kept, a fifth
    // different one pushes out the oldest.
    if (std::any_of(LastFourDeco.begin(), LastFourDeco.end(), [&](const Plan& plan) { return *plan == *deco; })) return;
    if (LastFourDeco.size() == keptPlans) LastFourDeco.erase(LastFourDeco.begin());
    LastFourDeco.push_back(std::make_shared<RoomDeco>(*deco));  // the room goes on to change
    Json plans = Json::array();
    for (const Plan& plan : LastFourDeco) {
        Json& pieces = plans.push(Json::array());
        for (const std::string& piece : *plan) pieces.push(piece);
    }
    PlayerPrefabsUtil::SavePlayerData(savedPlans, Json::object({{"plans", plans}}).dump());
}

// The server has chosen a room for the piece.
void RoomsData::OnAutoDecorate(const std::string& roomId) {
    if (!ChangeSelectedRoom(roomId)) return;
    // A room loaded for the first time sets no flags in LoadDecoInfoOfBuilding, so the part is
    // flagged here. -1 means that no piece has been sent yet.
    if (DecoPartId != -1) IndoorManager::SetFurnRefreshFlag(DecoPartId);
    ReqLoadDecoOfRoom(roomId);
    ReqUsedDecoration();
}

// Idle is owned less in use, but at least 0: 5 owned and 2 in use leave 3. The count starts from
// nothing, so it overwrites what ModifyInv had adjusted.
void RoomsData::InitDecorateInv() {
    AllIdleInv.Clear();
    const auto* owned = Data<ItemPlayerData>().GetItemDict(ItemType::Furniture);
    if (!owned) return;
    for (const auto& [itemID, count] : *owned) {
        const int* used = OnUseDeco.Find(itemID);
        AllIdleInv.Set(itemID, std::max(0, count - (used ? *used : 0)));
    }
}
void RoomsData::ModifyInv(const MyJsonUtils::ItemCounts& add, const MyJsonUtils::ItemCounts& reduce) {
    // Additions come first. With 0 idle, adding 1 and then taking 1 gives 0; the other way round
    // the reduction would be lost and leave 1.
    for (const auto& [itemID, count] : add)
        if (!IsDefaultPiece(itemID)) AllIdleInv[itemID] += count;
    for (const auto& [itemID, count] : reduce)
        if (int* idle = AllIdleInv.Find(itemID); idle && !IsDefaultPiece(itemID)) *idle = std::max(0, *idle - count);
}
