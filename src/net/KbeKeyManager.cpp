/*
 * Holds each request from its sending to its reply, under a rising key. onSend stores it;
 * AddNewMergetMessage may then put it into the batch being filled, which SendMertgetMessage closes
 * and keeps until RemoveMergetMessage. onReceive forgets the request and runs a callback, while
 * ResendAll and Kept build messages anew from what is still stored. A request's batch number tells
 * where it stands: 0 travels alone, up to mergetMessageKey has been sent, one more is still being
 * filled.
 */
#include "net/KbeKeyManager.h"

#include <algorithm>
#include <set>

#include "lib/Bytes.h"
#include "lib/Log.h"

std::string MergetMessageData::GetDataToBytes() const {
    const auto list = [](const std::vector<int>& keys) {
        Json array = Json::array();
        for (const int one : keys) array.push(one);
        return array;
    };
    const std::string links = MyProtoBufDataUtils::IMessageSerialize(
        {"ProtoBufData.CommonMessagePreData",
         Json::object({{"successMessageList", list(success)}, {"failMessageList", list(fail)}, {"finishMessageList", list(finish)}})});
    // The order is fixed: the linked keys, the class id, then the message, whose type the id
    // names.
    return ByteWriter()
        .Text(links)
        .Int(ProtoBufDataManager::Instance().GetProtoBufClassID(message.className))
        .Text(MyProtoBufDataUtils::IMessageSerialize(message))
        .bytes;
}

bool KbeKeyManager::ShowsWaiting() const {
    return std::any_of(UnreceivedMsg.begin(), UnreceivedMsg.end(), [](const auto& entry) { return entry.second.isShowUpMenu; });
}

void KbeKeyManager::onReceive(const Json& reply) {
    const int key = reply["key"].i32();
    const Pending* found = UnreceivedMsg.Find(key);
    if (!found) return;
    const Pending request = *found;  // the callback may send the next one
    UnreceivedMsg.Erase(key);
    // An answered request no longer has to outlive the game, so what was stored is out of date;
    // TakeKeptChanged reports this once.
    hasKeptChanged |= request.isKept;
    // A reply without "state" counts as a failure.
    const ReplyCall& call = reply.has("state") && reply["state"].i32() == 1 ? request.success : request.fail;
    // The request is already forgotten here, so a dead owner only means that no callback runs.
    if (call && request.owner.Alive()) Guard("reply to " + std::to_string(reply["type"].i32()), [&] { call(reply); });
}

// `key` must be pending, so onSend comes first. The batch number is one ahead because the counter
// rises only at sending: at 4, entries get 5, and SendMertgetMessage then sends batch 5. Entries
// are held by pointer, so the returned reference stays valid while the batch grows, until it is
// sent.
MergetMessageData& KbeKeyManager::AddNewMergetMessage(int key) {
    Pending& request = *UnreceivedMsg.Find(key);
    request.batch = mergetMessageKey + 1;
    allMergetMessage.push_back(std::make_unique<MergetMessageData>(MergetMessageData{key, request.message, {}, {}, {}}));
    return *allMergetMessage.back();
}

std::vector<MergetMessageData*> KbeKeyManager::GatheredSince(int key) const {
    std::vector<MergetMessageData*> entries;
    for (const auto& entry : allMergetMessage)
        if (entry->key >= key) entries.push_back(entry.get());
    return entries;
}

std::string KbeKeyManager::SendMertgetMessage() {
    if (allMergetMessage.empty()) return {};
    std::vector<MergetMessageData> entries;
    // The entries are moved out and their holders destroyed, which ends every pointer handed out
    // for this batch.
    for (const auto& entry : std::exchange(allMergetMessage, {})) entries.push_back(std::move(*entry));
    std::string blob = BatchToBytes(++mergetMessageKey, entries);
    allMergetMessageDic[mergetMessageKey] = std::move(entries);
    return blob;
}

std::string KbeKeyManager::BatchToBytes(int key, const std::vector<MergetMessageData>& entries) {
    ByteWriter blob;
    blob.Int(key).Int(static_cast<std::int32_t>(entries.size()));
    for (const MergetMessageData& entry : entries) blob.bytes += entry.GetDataToBytes();
    return blob.bytes;
}

void KbeKeyManager::ResendAll(const std::function<void(const IMessage&)>& single, const std::function<void(const std::string&)>& batch) const {
    // With the counter at 5, a request of batch 0 goes alone, one of a stored batch 5 is left to
    // the loop below, and one of batch 6 is skipped.
    for (const auto& [key, request] : UnreceivedMsg)
        if (request.batch <= mergetMessageKey && !allMergetMessageDic.Contains(request.batch)) single(request.message);  // others wait for the frame's end
    for (const auto& [key, entries] : allMergetMessageDic) batch(BatchToBytes(key, entries));
}

// A batch is kept whole: one of its entries may hang on another's outcome.
std::vector<std::pair<int, std::string>> KbeKeyManager::Kept() const {
    std::vector<std::pair<int, std::string>> messages;
    std::set<int> batches;
    for (const auto& [key, request] : UnreceivedMsg) {
        // One kept entry brings in its whole batch, and the set lets it in once. Lone requests
        // enter as their negative key, so that request 3 isn't taken for batch 3.
        if (!request.isKept || !batches.insert(request.batch ? request.batch : -key).second) continue;
        std::vector<MergetMessageData> entries;
        // A lone request is written as a batch of one, numbered 0.
        if (!request.batch) entries.push_back({key, request.message, {}, {}, {}});
        else if (const auto* sent = allMergetMessageDic.Find(request.batch)) entries = *sent;
        else for (const auto& entry : allMergetMessage) entries.push_back(*entry);
        messages.emplace_back(entries.back().key, BatchToBytes(request.batch, entries));
    }
    return messages;
}

int KbeKeyManager::onSend(Pending request) {
    hasKeptChanged |= request.isKept;
    UnreceivedMsg.Set(reqkey, std::move(request));
    // Returns the key just used, then moves on: 7 is stored and returned, the next is 8.
    return reqkey++;
}
const IMessage* KbeKeyManager::Find(int key) const {
    const Pending* request = UnreceivedMsg.Find(key);
    return request ? &request->message : nullptr;
}
void KbeKeyManager::RemoveMergetMessage(int batch) { allMergetMessageDic.Erase(batch); }
