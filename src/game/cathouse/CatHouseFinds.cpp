/*
 * Keeps the player's finds in the cat houses in step with the server: nickname, litter, secrets,
 * photos, trip items and achievements. Req_ReadNormalInfo fetches all but the achievements, and
 * ReadProfile replaces what is held, so it belongs before the requests that add to it. Those go
 * through ReqForModule with an `apply` that gets the reply and its state, where 1 is success.
 * Finds are stored there and not on sending, so a refused request adds nothing. Records are text,
 * with numbers joined by "#" or "_".
 */
#include <cstdio>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/KeyValuePlayerData.h"
#include "net/PlayerPrefabsUtil.h"

using MyStringUtil::Split;
using MyStringUtil::SplitString2Int;

namespace {
template <class List>
std::string Joined(const List& numbers) {
    // 3, 5, 9 become "3#5#9"; the first number gets no separator because the text is still empty
    // then.
    std::string text;
    for (const int number : numbers) text += (text.empty() ? "" : "#") + std::to_string(number);
    return text;
}
}  // namespace

// --- the profile ---

void CatHousePlayerData::Req_ReadNormalInfo() {
    // A failure is only logged, and the values held so far stay.
    const auto failed = [](const Json& reply) { Log::Warning("读取通用昵称失败！错误码：" + std::to_string(reply["state"].i32())); };
    const auto read = [this](const Json& reply) { ReadProfile(reply); };
    GameKbeManager::GetInstance().ReqMergetMessage(Json::object({{"type", 5130}}), this, read, failed, false);
}
void CatHousePlayerData::ReadProfile(const Json& reply) {
    defaultNickName = reply["defaultNickName"].str();
    nowGarbage = reply["garbageChance"].i32();
    const std::vector<int> secrets = MyJsonUtils::ReadIntList(reply, "secrets"), tripItems = MyJsonUtils::ReadIntList(reply, "tripItems");
    // Secrets, trip items and photos are replaced as a whole, so anything the server does not name
    // is gone afterwards.
    catSecretDic = {secrets.begin(), secrets.end()};
    id2tripItemDic = {tripItems.begin(), tripItems.end()};
    id2photoDic.clear();
    MyJsonUtils::EachRecord(reply["photos"], [this](const Json& record) {
        // Cut at the first "#" only, since the rest has its own: "7#sit#0.5#1" gives photo 7 and
        // "sit#0.5#1". A bare "7" is a photo that is unlocked but has no pose.
        const std::vector<std::string> parts = MyStringUtil::SplitByFirst(record.str(), "#");
        id2photoDic[MyJsonUtils::ParseInt(parts.at(0))] = PhotoInfo::Read(parts.size() > 1 ? parts[1] : "");
    });
    MyJsonUtils::EachRecord(reply["infos"], [this](const Json& record) {
        const std::vector<int> fields = SplitString2Int(record.str(), '#');
        // Only cats already in id2CatInfo are updated, so it must be filled before. Records with
        // fewer than three fields are passed over, and a cat that is not named keeps its flags.
        CatInfo* cat = fields.size() < 3 ? nullptr : id2CatInfo.Find(fields[0]);
        if (cat) *cat = {fields[0], fields[1] == 1, fields[2] == 1};
    });
}

// --- secrets and tastes ---

void CatHousePlayerData::Req_UnlockCatSecret(int sid, const Owner& owner, ReplyCall success, ReplyCall fail) {
    static constexpr int isKnown = -3;
    // An unknown or known secret ends here without a request, and then neither `success` nor
    // `fail` is called.
    if (!Table<CatHouseLoader>().id2SecretDic.contains(sid)) return Log::Warning("不存在的猫秘密id: " + std::to_string(sid));
    if (IsUnlockedSecret(sid)) return SceneManager::ShowCommonLineTip("已获得该线索");
    const auto apply = [this, sid](const Json& reply, int state) {
        Explain(reply, {{isKnown, "该线索已解锁"}, {-2, "未知的线索"}});
        // isKnown means that the server has the secret while this side did not, so it is added as
        // after a success and both agree again.
        if (state == 1 || state == isKnown) catSecretDic.insert(sid);
    };
    ReqForModule(this, Json::object({{"type", 5133}, {"secretId", sid}}), apply, owner, std::move(success), std::move(fail));
}
// Sends the flags as they stand in id2CatInfo, so the caller has to change them first. Water comes
// before food: "1#0" says that only the favourite water was found.
void CatHousePlayerData::Req_SaveFavourites(int catId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const CatInfo* cat = id2CatInfo.Find(catId);
    if (!cat) return SceneManager::ShowCommonLineTip("发生未知错误，未知的猫！");
    const std::string info = std::string(cat->favorWater_unlock ? "1" : "0") + (cat->favorFood_unlock ? "#1" : "#0");
    const Json request = Json::object({{"type", 5134}, {"catId", std::to_string(catId)}, {"info", info}});
    ReqForModule(this, request, [](const Json& reply, int) { Explain(reply, {}); }, owner, std::move(success), std::move(fail));
}

// --- photos ---

CatHousePlayerData::PhotoInfo CatHousePlayerData::PhotoInfo::Read(const std::string& text) {
    // "sit#0.5#1@3#4" is the pose before "@" and the decorations 3 and 4 after it.
    const std::vector<std::string> parts = MyStringUtil::SplitByFirst(text, "@"), pose = Split(parts.at(0), '#');
    PhotoInfo photo;
    if (pose.at(0).empty()) return photo;
    photo.ani = pose[0];
    photo.aniTime = MyJsonUtils::ParseFloat(pose.at(1));
    // A pose of two fields has no direction and counts as facing right.
    photo.faceRight = pose.size() < 3 || pose[2] == "1";
    if (parts.size() > 1) photo.deco = SplitString2Int(parts[1], '#');
    return photo;
}
// The reverse of Read. Without an animation the rest is dropped, as Read would take nothing from
// it. The name must hold neither "#" nor "@", because Read cuts there.
std::string CatHousePlayerData::PhotoInfo::Text() const {
    if (ani.empty()) return "";
    char time[32];
    // %g writes 0.5 as "0.5", with no trailing zeros, and keeps six significant digits: 12.34567
    // becomes "12.3457".
    std::snprintf(time, sizeof time, "%g", static_cast<double>(aniTime));
    return ani + "#" + time + (faceRight ? "#1" : "#0") + (deco.empty() ? "" : "@" + Joined(deco));
}
void CatHousePlayerData::Req_UnlockPhoto(int pId, const std::string& aniName, float aniTime, bool faceRight, int catId, const Owner& owner,
                                         ReplyCall success, ReplyCall fail) {
    PhotoInfo photo{aniName, aniTime, faceRight, {}};
    const auto row = Table<CatHouseLoader>().id2catPhotoDic.find(pId);
    const bool isOfCat = row != Table<CatHouseLoader>().id2catPhotoDic.end() && row->second.catId > 0;
    // The skin is noted only for a photo that the table gives to a cat and that has a pose. It is
    // read now, so a change of clothes before the reply does not alter the photo.
    if (isOfCat && !aniName.empty()) photo.deco = Data<PlayerCatsData>().GetCatSkin(catId);
    const auto apply = [this, pId, photo](const Json& reply, int state) {
        Explain(reply, {{-2, "未知的照片"}});
        if (state != 1) return;
        id2photoDic[pId] = photo;
        // Marks the photo in photoRdList. insert tells whether the mark is new, so taking the same
        // photo again saves nothing more.
        if (photoRdList.insert(pId).second) SavePhotoRD();
    };
    const Json request = Json::object({{"type", 5135}, {"photoId", pId}, {"photoInfo", photo.Text()}});
    ReqForModule(this, request, apply, owner, std::move(success), std::move(fail));
}
void CatHousePlayerData::RemovePhotoRD(int pid) {
    // Saves only if a mark was really removed, so it may be called for any photo.
    if (photoRdList.erase(pid)) SavePhotoRD();
}
void CatHousePlayerData::SavePhotoRD() const {
    // The whole list is written each time, as "3#5", and replaces the value under that key.
    Data<KeyValuePlayerData>().ReqSetValue(Const::RD_CathousePhoto, Joined(photoRdList), this);
}
bool CatHousePlayerData::HideUnlockedCamFrame() { return PlayerPrefabsUtil::GetPlayerDataInt(Const::Player_Prefab_CathousePhotoHideFrame) == 1; }
void CatHousePlayerData::SetHideUnlockedCamFrame(bool hide) {
    PlayerPrefabsUtil::SavePlayerDataInt(Const::Player_Prefab_CathousePhotoHideFrame, hide ? 1 : 0);
}

void CatHousePlayerData::Req_UnlockTripItem(const std::vector<int>& itemId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, itemId](const Json& reply, int state) {
        Explain(reply, {});
        // The items go in together once the server agrees; those already held change nothing.
        if (state == 1) id2tripItemDic.insert(itemId.begin(), itemId.end());
    };
    const Json request = Json::object({{"type", 5136}, {"tripItems", MyJsonUtils::GetServerJsonArrayFromList(itemId)}});
    ReqForModule(this, request, apply, owner, std::move(success), std::move(fail));
}

// --- litter, stories, achievements ---

void CatHousePlayerData::Req_TakeGarbage(const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this](const Json& reply, int) {
        Explain(reply, {});
        // The count comes from the reply, whatever its state, and is not reckoned here.
        nowGarbage = reply["garbageChance"].i32();
    };
    ReqForModule(this, Json::object({{"type", 5132}}), apply, owner, std::move(success), std::move(fail));
}
// Changes nothing on this side: the story queue and its records are left to the caller. The house
// is the one that nowCatHouseIndex names at the moment of the call.
void CatHousePlayerData::Req_FinishStory(int id, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto explain = [](const Json& reply, int) { Explain(reply, {{-3, "需求道具不足"}, {-2, "该类事件奖励未重置，请明天再完成"}}); };
    const Json request = Json::object({{"type", 5140}, {"id", id}, {"catHouseId", nowCatHouseIndex}});
    ReqForModule(this, request, explain, owner, std::move(success), std::move(fail));
}

// Holds the achievements of one cat at a time. The old ones stay until the reply arrives, and also
// if it fails.
void CatHousePlayerData::Req_ReadEventAchieve(int catId) {
    const auto read = [this, catId](const Json& reply) {
        spEventFinishedVal.clear();
        MyJsonUtils::EachRecord(reply["idList"], [&](const Json& record) {
            const std::vector<int> fields = SplitString2Int(record.str(), '_');
            // For cat 12, "12_2_30" sets type 2 to 30. There is one value per type, so the last
            // record of a type counts.
            if (fields.at(0) == catId) spEventFinishedVal[static_cast<CatHouseLoader::SpEventRwd::ReqType>(fields.at(1))] = fields.at(2);
        });
    };
    const auto failed = [](const Json&) { Log::Warning("读取活动宿舍成就信息失败！"); };
    GameKbeManager::GetInstance().ReqMergetMessage(Json::object({{"type", 5150}}), this, read, failed, false);
}
void CatHousePlayerData::Req_UnlockEventAchieve(const std::string& id, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const std::vector<int> fields = SplitString2Int(id, '_');
    // Sent before the claim below and without callbacks, so the claim does not wait for its reply.
    if (CatHouseData* house = GetHouseDataByCatId(fields.at(0))) Req_SaveCatInfo(*house, nullptr, nullptr);  // the server counts what it knows
    const auto apply = [this, fields](const Json& reply, int state) {
        Explain(reply, {{-3, "该猫咪无宿舍信息！"}, {-2, "该成就已获取过奖励！"}});
        // The map does not say whose values it holds, so Req_ReadEventAchieve must have been asked
        // for this same cat before.
        if (state == 1) spEventFinishedVal[static_cast<CatHouseLoader::SpEventRwd::ReqType>(fields.at(1))] = fields.at(2);
    };
    ReqForModule(this, Json::object({{"type", 5151}, {"id", id}}), apply, owner, std::move(success), std::move(fail));
}
