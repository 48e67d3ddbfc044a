/*
 * Keeps the talk in the same ring as the server and fetches older messages only when rows reach
 * them. Two numberings run side by side: At takes a slot, GetDataAt and Reach take a row, and
 * SlotOf turns a row into a slot by way of tail_. Until LoadFirstPage has been answered, Add
 * stores nothing.
 */
#include "game/guild/GuildMsgScrollPageManager.h"

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"

// Quietly: who reads goes on scrolling.
void GuildMsgScrollPageManager::Ask(const Json& request, std::function<void(const Json&)> success, std::function<void()> fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, life_, std::move(success), [this, fail](const Json& reply) {
        onRefused.Raise(reply["state"].i32());
        fail();
    }, false);
}

void GuildMsgScrollPageManager::LoadFirstPage(const Owner& owner, std::function<void()> ready) {
    waiting_.Add(owner, std::move(ready));
    if (isListed_) return waiting_.Give();
    // A question is already out; its answer serves this caller too.
    if (std::exchange(asking_, true)) return;
    Ask(Json::object({{"type", 5333}, {"pageSize", pageSize}}), [this](const Json& reply) {
        asking_ = false;
        isListed_ = true;
        SetDataList(reply["totalCount"].i32(), reply["lastKey"].i32());
        FillData(reply["msgList"]);
        waiting_.Give();
    }, [this] {
        asking_ = false;
        waiting_.Give();
    });
}
void GuildMsgScrollPageManager::Clear() {
    ring_.clear();
    tail_ = 0;
    // asking_ must fall here too, as the answer that would have reset it is now dropped.
    isListed_ = asking_ = false;
    life_.Renew();
}

void GuildMsgScrollPageManager::SetDataList(int count, int tail) {
    ring_.clear();
    for (int slot = 0; slot < std::clamp(count, 0, ListSize); ++slot) ring_.push_back({GuildMsgRef(slot)});
    // A tail outside the list falls back to the last slot, so that Newest never reads past the
    // ring.
    tail_ = tail >= 0 && tail < DataCount() ? tail : std::max(0, DataCount() - 1);
}
void GuildMsgScrollPageManager::FillData(const Json& messages) {
    MyJsonUtils::EachRecord(messages, [this](const Json& record) {
        const GuildMsgRef message(record);
        if (message.msgId >= 0 && message.msgId < DataCount()) At(message.msgId).message = message;
    });
}

GuildMsgRef GuildMsgScrollPageManager::GetDataAt(int idx) const {
    return idx >= 0 && idx < DataCount() ? ring_[SlotOf(idx)].message : GuildMsgRef();
}

void GuildMsgScrollPageManager::Reach(int idx) {
    Json ids = Json::array();
    // One page upwards at most: row 20 asks for rows 20 to 15, less those held or already asked
    // for.
    for (int i = std::min(idx, DataCount() - 1); i >= 0 && i > idx - pageSize; --i) {
        Slot& slot = At(SlotOf(i));
        if (slot.message.IsEmpty() && !std::exchange(slot.isAsked, true)) ids.push(slot.message.msgId);
    }
    if (ids.empty()) return;
    Ask(Json::object({{"type", 5332}, {"msgIds", ids}}), [this](const Json& reply) {
        FillData(reply["msgList"]);
        onFilled.Raise();
    }, [this, ids] {
        for (const Json& id : ids)
            if (id.i32() < DataCount()) At(id.i32()).isAsked = false;
    });
}

// The newest is always the end. What was said between it and the last one that was heard is missing, and will be asked for.
void GuildMsgScrollPageManager::Add(const GuildMsgRef& message) {
    if (message.msgId < 0 || message.msgId >= ListSize) return Log::Warning("the guild's talk has no place " + std::to_string(message.msgId));
    if (!isListed_) return;                        // it will be among the first ones
    const GuildMsgRef* last = Newest();
    // Steps forward round the ring: from slot 48 to slot 1 it is 3.
    const int ahead = (message.msgId - tail_ + ListSize) % ListSize;
    const bool isByPlace = last && (last->msgTime == message.msgTime || last->msgTime > DateUtils::GetNowTimeUnix());  // that was said under a date ahead
    // Where the times can't decide, up to half the ring ahead counts as newer; 47 steps ahead
    // means three behind, an older one.
    const bool isNewest = !last || message.msgTime > last->msgTime || (isByPlace && ahead > 0 && ahead <= ListSize / 2);
    while (DataCount() <= message.msgId) ring_.push_back({GuildMsgRef(DataCount())});
    // The slots stepped over still hold the last round's messages. They are emptied so that Reach
    // asks for them: from 48 to 1, slots 49 and 0.
    if (last && isNewest)
        for (int i = 1; i < ahead; ++i)
            if (const int slot = (tail_ + i) % ListSize; slot < DataCount()) At(slot) = {GuildMsgRef(slot)};
    At(message.msgId) = {message};
    if (isNewest) tail_ = message.msgId;
}
