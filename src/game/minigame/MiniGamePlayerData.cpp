/*
 * Keeps today's counters and sends the requests that use them up. Each request looks at its own
 * counter first and, when that is empty, answers through `fail` without sending anything.
 * Otherwise the counter takes the number from a reply whose state is 1; nothing is subtracted
 * here, so a refused request leaves it as it was. The rich cat also has the time of its last
 * advert, which is stored for the player and from which the remaining wait is worked out.
 */
#include "game/minigame/MiniGamePlayerData.h"

#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
enum Request { GameResult = 2401, Cloness = 2402, Present = 2403, RichCat = 2404 };
// Stands in the answer made up by SayUsedUp, and ReqRichCatEvent also looks for it in a reply to
// choose its message.
constexpr int usedUp = -2;
constexpr const char* lastAdvertKey = "Player_Prefab_RichCatLastWatchAD";
Json Ask(Request type, std::initializer_list<std::pair<const char*, int>> fields) {
    Json request = Json::object({{"type", static_cast<int>(type)}});
    for (const auto& [name, value] : fields) request.set(name, value);
    return request;
}
// The reply's new count, when it is a yes.
ReplyChange Counts(int& count, const char* field) {
    // The counter is held by reference until the reply arrives, so it has to be a member that
    // lives that long, not a local variable.
    return [&count, field](const Json& reply, int state) { if (state == 1) count = reply[field].i32(); };
}
void SayUsedUp(const ReplyCall& fail) { if (fail) fail(Json::object({{"state", usedUp}})); }
}  // namespace

void MiniGamePlayerData::ToRead(const Json& snapshot) {
    const Json& mine = snapshot["miniGamePlayerData"];
    leftGameCount = mine["leftGameCount"].i32();
    leftPreWinCount = mine["leftPreWinCount"].i32();
    clonessEventCount = mine["clonessEventCount"].i32();
    itemEventCount = mine["itemEventCount"].i32();
    richCatEventCount = mine["richCatEventCount"].i32();
}
void MiniGamePlayerData::ResetDayilyData() {
    const auto* table = FindTable<MiniGameLoader>();
    if (!table) return;                                // midnight on the start screen
    // A type without an event in the table gets 0 for the day, which makes IsLeft say no for
    // presents or closeness.
    const auto aDay = [&](MiniGameType type) { const BaseMiniEvent* event = table->GetMiniEvent(type); return event ? event->eventCount : 0; };
    leftGameCount = table->miniGameBaseData().eventCount;
    leftPreWinCount = table->miniGameBaseData().preWinCount;
    clonessEventCount = aDay(MiniGameType::Cloness);
    itemEventCount = aDay(MiniGameType::Item);
    richCatEventCount = table->richCatEventRef().maxCount;
}
bool MiniGamePlayerData::IsLeft(MiniGameType type) const {
    // Every type other than Cloness and Item draws on the one leftGameCount, so the games share
    // their daily number. The rich cat is asked about through RichCatLeftTimes instead.
    return (type == MiniGameType::Cloness ? clonessEventCount : type == MiniGameType::Item ? itemEventCount : leftGameCount) > 0;
}

void MiniGamePlayerData::ReqMiniGameResult(Result result, int catID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (leftGameCount < 1) {
        Log::Warning("剩余小游戏次数不足！");
        return SayUsedUp(fail);
    }
    // Both numbers come from the reply, since a result can change the games left as well as
    // leftPreWinCount.
    const auto change = [this](const Json& reply, int state) {
        if (state != 1) return;
        leftGameCount = reply["leftGameCount"].i32();
        leftPreWinCount = reply["leftPreWinCount"].i32();
    };
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep();
    ReqForModule(this, Ask(GameResult, {{"gameResult", result}, {"catID", catID}}), change, owner, std::move(success), std::move(fail));
}
void MiniGamePlayerData::ReqClonessEvent(int catID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (clonessEventCount < 1) return SayUsedUp(fail);
    const auto change = [this](const Json& reply, int state) {
        if (state != 1) return;
        clonessEventCount = reply["clonessEventCount"].i32();
    };
    ReqForModule(this, Ask(Cloness, {{"catID", catID}}), change, owner, std::move(success), std::move(fail));
}
void MiniGamePlayerData::ReqItemEvent(bool isWatchADS, int itemIndex, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (itemEventCount < 1) return SayUsedUp(fail);
    // Ask takes whole numbers, so the flag travels as 1 or 0. The amount isn't sent, just which
    // present and which way.
    ReqForModule(this, Ask(Present, {{"isWatchADS", isWatchADS}, {"itemIndex", itemIndex}}), Counts(itemEventCount, "itemEventCount"), owner, std::move(success), std::move(fail));
}

// --- the rich cat ---

void MiniGamePlayerData::ReqRichCatEvent(int choose, int exTimes, bool isSkip, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (!RichCatLeftTimes()) return SayUsedUp(fail);
    const auto change = [this, isSkip](const Json& reply, int state) {
        if (state != 1) return SceneManager::ShowCommonLineTip(state == usedUp ? "今日领取次数已达上限,明天再来吧~" : "领取失败");
        richCatEventCount = reply["leftCount"].i32();
        // A visit paid with tickets leaves the stored moment alone: it neither starts a wait nor
        // shortens one that is running.
        if (!isSkip) SaveAdvert(DateUtils::GetNowTimeUnix());
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply, "rwdList"));
    };
    auto* gift = ReqForModule(this, Ask(RichCat, {{"choose", choose}, {"exTimes", exTimes}}), change, owner, std::move(success), std::move(fail), true, isSkip);
    // Without a message there is nothing to bind a payment to, so no ticket is used.
    if (!gift) return;
    // One ticket for each visit: exTimes of 3 uses three. The payments are tied to the gift's
    // message rather than handled on their own.
    for (const auto* payment : Data<ItemPlayerData>().UseItem(Const::SkipAdTicketId, exTimes, ItemUsage::SkipAds, this, nullptr, nullptr, true))
        GameKbeManager::BindMessageData(gift, payment, PreMessageTypeEnum::SuccessCall);
}
void MiniGamePlayerData::SaveAdvert(std::int64_t moment) {
    // Kept in memory for the next question and in the preferences, so that the wait outlasts a
    // restart.
    lastAdvert_ = moment;
    PlayerPrefabsUtil::SavePlayerData(lastAdvertKey, std::to_string(moment));
}
std::int64_t MiniGamePlayerData::GetLeftCD_RichCat() {
    // Read at the first question and then kept until OnClear, so another player's moment is not
    // carried over. Nothing stored is read as 0, which lies so far back that an ordinary wait is
    // long over.
    if (!lastAdvert_) lastAdvert_ = std::strtoll(PlayerPrefabsUtil::GetPlayerData(lastAdvertKey).c_str(), nullptr, 10);
    const std::int64_t passed = DateUtils::GetNowTimeUnix() - *lastAdvert_;
    // With a cd of 300, an advert 100 seconds ago leaves 200, and one 400 seconds ago gives -100,
    // raised to 0. A moment in the future gives 0 as well, where the plain subtraction would make
    // the wait longer than cd.
    return passed < 0 ? 0 : std::max<std::int64_t>(0, Table<MiniGameLoader>().richCatEventRef().cd - passed);  // the date may have been wrong then
}
