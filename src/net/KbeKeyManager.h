// The requests that wait for their reply, with their keys, callbacks and batches. One object, replaced at a relogin.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "lib/Json.h"
#include "lib/Life.h"
#include "lib/OrderedMap.h"
#include "net/MyProtoBufDataUtils.h"
#include "net/ReplyCall.h"


// One request of a batch, and what hangs on it.
struct MergetMessageData {
    int key = 0;
    IMessage message;
    std::vector<int> success, fail, finish;  // keys of the entries tied to its outcome
    std::string GetDataToBytes() const;
};
enum class PreMessageTypeEnum { SuccessCall = 0, FailCall = 1, FinishCall = 2 };

class KbeKeyManager {
public:
    struct Pending {
        IMessage message;
        Owner owner;
        ReplyCall success, fail;
        bool isShowUpMenu = false;
        int batch = 0;                                   // 0: travels alone
        bool isKept = false;                             // outlives the game until it is answered
    };

    explicit KbeKeyManager(int lastBatch = 0) : mergetMessageKey(lastBatch) {}
    int LastBatch() const { return mergetMessageKey; }   // they go on through the whole run
    int GetKey() const { return reqkey; }
    void SetReqKey(int last) { reqkey = last + 1; }
    int onSend(Pending request);                         // its key
    const IMessage* Find(int key) const;
    std::size_t Count() const { return UnreceivedMsg.Size(); }
    bool ShowsWaiting() const;                           // some pending request asked for the waiting indicator

    // Forgets the request and runs its callback: success for state 1. Nothing for a key that is not pending.
    void onReceive(const Json& reply);

    // --- batches: filled during a frame, sent at its end, kept until their reply ---
    MergetMessageData& AddNewMergetMessage(int key);
    std::vector<MergetMessageData*> GatheredSince(int key) const;  // of those that wait for the frame's end
    std::string SendMertgetMessage();                    // the blob; "" when there is nothing
    void RemoveMergetMessage(int batch);

    // Everything that waits, once: single messages, and whole batches under their old keys.
    void ResendAll(const std::function<void(const IMessage&)>& single, const std::function<void(const std::string& blob)>& batch) const;

    // What must outlive the game: each message as it would be sent, with its highest key.
    std::vector<std::pair<int, std::string>> Kept() const;
    bool TakeKeptChanged() { return std::exchange(hasKeptChanged, false); }

private:
    static std::string BatchToBytes(int key, const std::vector<MergetMessageData>& entries);
    int reqkey = 1;
    bool hasKeptChanged = false;
    int mergetMessageKey;
    OrderedMap<int, Pending> UnreceivedMsg;
    OrderedMap<int, std::vector<MergetMessageData>> allMergetMessageDic;
    std::vector<std::unique_ptr<MergetMessageData>> allMergetMessage;
};
