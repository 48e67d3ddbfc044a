/*
 * Schedules reminders for this device through the push service's web interface and keeps the
 * service's batch ids in the player's local data. A kind counts as scheduled as long as an id is
 * stored for it. Requests wait in WhenRegistered until the platform layer has given a registration
 * id, and Post then signs and sends them. An id leaves the store when its notification comes in,
 * when a check finds it completed or unknown, or when a cancel succeeds. The store is read afresh
 * each time, so only the locks of creations under way and the waiting requests live in memory.
 */
#include "sdk/MobPushSDKManager.h"

#include <utility>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/TextTools.h"
#include "engine/Web.h"
#include "lib/Log.h"
#include "lib/OrderedMap.h"
#include "lib/Setting.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/ChannelConfig.h"
#include "sdk/SDKManager.h"
#include "sdk/ServiceHost.h"

namespace {
constexpr const char* storedUnder = "Save_Local_BatchIdDic";
constexpr std::int64_t soonest = 3600;  // anything nearer goes out at once
constexpr int notFound = 404;

// The service's numbers of what is scheduled, as this device keeps them for the player.
using Batches = OrderedMap<int, std::string>;
// Kinds and ids are stored as two arrays that belong together by index: keys [1,2] with values
// ["a","b"] mean kind 1 has "a" and kind 2 has "b". When nothing is stored the result is empty.
Batches Load() {
    Batches batches;
    const Json stored = PlayerPrefabsUtil::GetPlayerDataJsonObject(storedUnder).value_or(Json());
    for (std::size_t i = 0; i < stored["allbatchIdDicKeys"].size(); ++i) batches[stored["allbatchIdDicKeys"][i].i32()] = stored["allbatchIdDicVals"][i].str();
    return batches;
}
void Save(const Batches& batches) {
    Json kinds = Json::array(), ids = Json::array();
    for (const auto& [kind, id] : batches) {
        kinds.push(kind);
        ids.push(id);
    }
    PlayerPrefabsUtil::SavePlayerData(storedUnder, Json::object({{"allbatchIdDicKeys", kinds}, {"allbatchIdDicVals", ids}}).dump());
}
std::string BatchOf(MobPushEnum kind) {
    const Batches batches = Load();
    const std::string* id = batches.Find(static_cast<int>(kind));
    return id ? *id : "";
}
// Goes by id and not by kind, so a late answer about an old batch can't remove a newer one of the
// same kind. The loop runs over a second copy, so that erasing doesn't disturb it.
void Forget(const std::string& id) {
    Batches batches = Load();
    for (const auto& [kind, known] : Load())
        if (known == id) batches.Erase(kind);
    Save(batches);
}

std::string AppKey() { return GameSDKConstant::GetChannelConfig().Account("PUSH_APP_KEY"); }
// The callbacks default to nullptr, so they are called through here.
void Tell(const MobPushSDKManager::Call& call, const std::string& text) {
    if (call) call(text);
}
}  // namespace

void MobPushSDKManager::UpdatePrivacyPermissionStatus(bool agree) {
    Log::Info(std::string("UpdatePrivacyPermissionStatus agree:") + (agree ? "True" : "False"));
    if (!agree) return;
    InitMobPush();
    // Clears out reminders that went off while the game was closed, so that their kinds can be
    // created again. The loop has its own copy of the list, which the answers can't change.
    for (const auto& [kind, id] : Load()) ReqCheckPost(static_cast<MobPushEnum>(kind));
}

void MobPushSDKManager::InitMobPush() {
    const Json request = Json::object({{"type", static_cast<int>(SDKEventConstant::Push)}, {"appKey", AppKey()}});
    SDKManager::GetInstance().DoSDKAPI(request, this, [this](const Json& answer) {
        mobPushRegId = answer["RegId"].str();
        // The list is emptied before its entries run, so an action that has to wait again goes
        // into a fresh list and not into the one being walked.
        for (const Waiting& one : std::exchange(waiting, {})) mobPushRegId.empty() ? Tell(one.fail, "") : one.action();  // the next request asks for it again
    });
}
void MobPushSDKManager::WhenRegistered(std::function<void()> action, const Call& fail) {
    if (!mobPushRegId.empty()) return action();
    // Queued before the registration is asked for, so that even an immediate answer finds the
    // entry.
    waiting.push_back({std::move(action), fail});
    InitMobPush();
}

// The same message may come twice, on arrival and on opening. The second time no stored id matches
// and nothing changes.
void MobPushSDKManager::OnNotification(const Json& message) { Forget(message["messageId"].str()); }
bool MobPushSDKManager::CheckMobPushType(MobPushEnum kind) const { return !BatchOf(kind).empty(); }

// The signature covers the very bytes that are sent.
void MobPushSDKManager::Post(const std::string& path, const Json& body, std::function<void(const Json& res)> success,
                             std::function<void(int status, const std::string& error)> fail) {
    Web::Request request;
    request.url = ServiceAddress("CATHOTEL_PUSH_SERVICE") + "/" + path;
    request.json = body.dump();
    // The secret is appended to the body only for the hash and isn't sent itself. `json` mustn't
    // be altered after this, or the signature no longer fits.
    request.headers = {{"key", AppKey()}, {"sign", CommonUtils::MD5String(request.json + GameSDKConstant::GetChannelConfig().Account("PUSH_APP_SECRET"))}};
    Web::Send(this, request, [=](const Web::Answer& answer) {
        const Json reply = answer.status ? MyJsonUtils::stringToJson(answer.body) : Json();
        // A good status without "res" is a failure too. The status goes along so that ReqCheckPost
        // can recognise an unknown batch; it is 0 when there was no answer.
        if (answer.Good() && reply.has("res")) success(reply["res"]);
        else fail(answer.status, reply["error"].str());
    });
}

void MobPushSDKManager::ReqCreatePost(const Reminder& reminder, Call success, Call fail) {
    const MobPushEnum kind = reminder.kind;
    // Two guards: the stored id stops a kind that is already scheduled, the lock one whose
    // creation is still unanswered. In both cases neither callback is called.
    const Lock::Hold hold = CheckMobPushType(kind) ? nullptr : creating[kind].TryTake();
    if (!hold) return Log::Warning("该推送已经创建，无法继续推送！mobPushEnum:" + std::to_string(static_cast<int>(kind)));
    WhenRegistered([=, this] {
        Json notify = Json::object({{"plats", Json::array({1})}, {"content", reminder.content}});
        if (!reminder.title.empty()) notify.set("title", reminder.title);
        // The service takes the time in milliseconds: at 1700000000 with a delay of 7200 it is
        // 1700007200000. A delay of exactly 3600 is still sent without a time.
        if (reminder.delay > soonest) notify.set("taskCron", 1).set("taskTime", (DateUtils::GetNowTimeUnix() + reminder.delay) * 1000);
        if (reminder.skipOnline) notify.set("skipOnline", 1);
        notify.set("type", 1);
        const Json target = Json::object({{"target", 4}, {"rids", Json::array({mobPushRegId})}});
        const Json body = Json::object({{"source", "webapi"}, {"appkey", AppKey()}, {"pushTarget", target}, {"pushNotify", notify}});
        // The id is saved before success is told, so the caller's callback already finds the kind
        // scheduled.
        const auto created = [=](const Json& res) {
            Batches batches = Load();
            batches[static_cast<int>(kind)] = res["batchId"].str();
            Save(batches);
            Tell(success, res["batchId"].str());
        };
        // `hold` isn't used in this callback but has to be captured: it keeps the kind locked
        // until the request lets go of its callbacks. Otherwise a second call before the answer
        // could schedule the reminder twice.
        Post("v3/push/createPush", body, created, [fail, hold](int, const std::string& error) { Tell(fail, error); });
    }, fail);
}

void MobPushSDKManager::ReqCancleAndCreatePost(const Reminder& reminder, Call success, Call fail) {
    // Has to wait for the cancel's answer, since ReqCreatePost turns away a kind whose id is still
    // stored. If the cancel fails, the old reminder stays and nothing new is created.
    const auto create = [=, this](const std::string&) { ReqCreatePost(reminder, success, fail); };
    if (CheckMobPushType(reminder.kind)) ReqCanclePost(reminder.kind, create, fail);
    else create("");
}

void MobPushSDKManager::ReqCheckPost(MobPushEnum kind, Call success, Call fail) {
    const std::string id = BatchOf(kind);
    if (id.empty()) return Tell(fail, "");
    const auto answered = [=](const Json& res) {
        const std::string state = MyJsonUtils::TextOf(res);
        if (MyStringUtil::CheckPushComplete(state)) Forget(id);
        Tell(success, state);
    };
    const auto refused = [=](int status, const std::string& error) {
        // The service doesn't know this batch, so keeping its id would block the kind for good.
        // After other errors, such as a lost connection, the id stays.
        if (status == notFound) Forget(id);
        Tell(fail, error);
    };
    WhenRegistered([=, this] { Post("v3/push/getWorkStatus", Json::object({{"appkey", AppKey()}, {"workId", id}}), answered, refused); }, fail);
}

void MobPushSDKManager::ReqCanclePost(MobPushEnum kind, Call success, Call fail) {
    const std::string id = BatchOf(kind);
    if (id.empty()) return Tell(fail, "");
    const auto answered = [=](const Json& res) {
        // Other codes keep the id, yet they reach `success` as well. A caller that needs to know
        // whether the reminder is gone must read the code in the text.
        if (res["code"].i32() == 1) Forget(id);
        Tell(success, res.dump());
    };
    WhenRegistered([=, this] {
        Post("push/drop", Json::object({{"appkey", AppKey()}, {"batchId", id}}), answered, [=](int, const std::string& error) { Tell(fail, error); });
    }, fail);
}
