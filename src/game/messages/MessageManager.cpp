/*
 * Keeps the player's messages in order of importance and sends them to the screens. A key is a
 * type, a '#' and the data; the store holds the keys, and the four lists here are sorted copies,
 * one for each family. A change to the store therefore reaches the screens only through
 * SortMessage, which rebuilds the lists and calls SendMessage. Keys that wait for their time come
 * back from the store through AddMessageKey, and so take the same way.
 */
#include "game/messages/MessageManager.h"

#include <list>
#include <stdexcept>
#include <tuple>
#include <unordered_map>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "engine/Time.h"
#include "game/messages/HorBarUtil.h"
#include "game/messages/MessageLoader.h"
#include "game/messages/PlayerMessageData.h"
#include "lib/Log.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/StoryHooks.h"

namespace {
constexpr float sendTime = 1;
constexpr int sendCount = 2;  // important buttons

using Maker = std::unique_ptr<BaseClientMessage> (*)();
const std::unordered_map<std::string, Maker>& Makers() {
    // Built on the first call: each MESSAGE line of Messages.inc becomes an entry from the type's
    // text to a function that makes an empty message. A kind therefore needs a default constructor
    // and a MessageType that is right without data. GetMessage answers null for a kind that isn't
    // listed there.
    static const std::unordered_map<std::string, Maker> makers{
#define MESSAGE(kind) {kind().MessageType(), [] { return std::unique_ptr<BaseClientMessage>(std::make_unique<kind>()); }},
#include "game/messages/Messages.inc"
#undef MESSAGE
    };
    return makers;
}

struct Sorted {
    std::string key, type, priority;
    std::unique_ptr<BaseClientMessage> message;
    // The table's priorities are texts and compare as such.
    bool operator<(const Sorted& other) const {
        // Within a type the message itself decides, as CL_3 does by its catID. Between types the
        // priority comes first and the type's name settles a tie. As texts, "10" comes before "9",
        // so numbers in the table need the same width to sort by value.
        if (type == other.type) return message->CompareTo(*other.message) < 0;
        return std::tie(priority, type) < std::tie(other.priority, other.type);
    }
};
}  // namespace

MessageManager& MessageManager::GetInstance() {
    if (auto* manager = FindManager<MessageManager>()) return *manager;
    throw std::runtime_error("there is no message manager");
}
PlayerMessageData& MessageManager::Store() {
    if (auto* store = FindData<PlayerMessageData>()) return *store;
    throw std::runtime_error("there is no message store");
}

void MessageManager::InitData() {
    HorBarUtil::Open();
    GameSDKManager::onServiceAnswer.Add(this, [this](bool unread) {
        if (unread) AddRedDotMessageKey(RD_13(), 0);
        else RemoveRedDotMessageKey(RD_13());
    });
}

void MessageManager::_UpdateData() {
    nowTime += Time::Delta();
    if (nowTime <= sendTime) return;
    // Subtracts instead of starting at 0, so that the rest isn't lost: 1.02 leaves 0.02. After a
    // long frame of 3.5 the remaining 2.5 is worked off in the next frames, one update in each.
    nowTime -= sendTime;
    Store().UpdateMessageTime();
}

// --- keys and messages ---

std::string MessageManager::GetMessageKey(const std::string& messageType, const BaseClientMessage& messageData) {
    return messageType + "#" + messageData.GetMessageData();
}
std::string MessageManager::GetMessageType(const std::string& messageKey) { return PlayerMessageData::GetMessageType(messageKey); }

std::unique_ptr<BaseClientMessage> MessageManager::GetMessage(const std::string& messageKey) {
    const std::size_t mark = messageKey.find('#');
    if (mark != std::string::npos) return GetMessage(messageKey.substr(0, mark), messageKey.substr(mark + 1));
    Log::Error("错误的红点消息");
    // A key without '#' gives an empty message, while an unknown type gives null: callers have to
    // expect both.
    return std::make_unique<EmptyClientMessage>();
}
std::unique_ptr<BaseClientMessage> MessageManager::GetMessage(const std::string& mt, const std::string& md) {
    const auto maker = Makers().find(mt);
    if (maker == Makers().end()) return nullptr;
    auto message = maker->second();
    // With empty data the fields keep their defaults. AddRedDotMessageKey uses this to ask whether
    // a type has a maker at all.
    if (!md.empty()) message->SetMessageData(md);
    return message;
}

std::vector<std::string> MessageManager::AllTypes() {
    std::vector<std::string> types;
    for (const auto& entry : Makers()) types.push_back(entry.first);
    return types;
}

// --- raising and clearing ---

void MessageManager::AddMessageKey(const std::string& messageKey, std::int64_t endTime) {
    Log::Info("Zuvo::AddMessageKey: key:" + messageKey);
    // A key that is already shown keeps its place, whatever the new end time, and nothing is sent.
    if (CheckMessageKey(messageKey)) return;
    Store().AddMessage(messageKey, endTime);
    SortMessage();
}
void MessageManager::AddRedDotMessageKey(const RedDotClientMessage& message, std::int64_t endTime) {
    const std::string key = message.GetMessageKey();
    if (!GetMessage(message.MessageType(), "")) return Log::Error("MessageManager: no maker for the red dot " + key + ": it would never light");
    if (storyHooks.isLocked(message.FuncKey())) return Log::Info("Zuvo::AddMessageKey: key:" + key + " faile func lock " + message.FuncKey());
    // Clears the type's other dots directly in the store, without telling the screens, because
    // AddMessageKey sorts and sends right after. A key that is already shown is spared, or it
    // would be taken out and raised again each time.
    if (message.IsSingleRdMsg() && !CheckMessageKey(key)) Store().RemoveRedDot_MessageType(message.MessageType());
    AddMessageKey(key, endTime);
}
void MessageManager::Set(const RedDotClientMessage& message, bool on) {
    if (on) AddRedDotMessageKey(message, 0);
    else RemoveRedDotMessageKey(message);
}
void MessageManager::RemoveMessageKey(const std::string& messageKey) {
    Log::Info("Zuvo::RemoveMessageKey: key:" + messageKey);
    // Asked before the removal, as afterwards the answer would be false. A key that only waited,
    // or was never there, goes without a new sending, so clearing a dot again and again costs
    // little.
    const bool wasVisible = CheckMessageKey(messageKey);
    Store().RemoveMessage(messageKey);
    if (wasVisible) SortMessage();
}
void MessageManager::RemoveRedDot_MessageType(const std::string& msgType) {
    Store().RemoveRedDot_MessageType(msgType);
    SortMessage();
}

const std::vector<std::string>& MessageManager::GetMessageKey() const { return Store().MessageList(); }
bool MessageManager::CheckMessageKey(const std::string& messageKey) const { return Store().CheckMessageRefId(messageKey); }
bool MessageManager::CheckRedDotMessageType(const std::string& messageType) const { return Store().CheckMessageType(messageType); }

// --- telling the screens ---

void MessageManager::SortMessage() {
    const auto* table = FindTable<MessageLoader>();
    std::list<Sorted> sorted;
    for (const std::string& key : GetMessageKey()) {
        const std::string type = GetMessageType(key);
        // The parsed message is needed only for CompareTo. A key without a maker is left out of
        // the lists but stays in the store.
        if (auto message = GetMessage(key)) sorted.push_back({key, type, table ? table->GetPriority(type) : "", std::move(message)});
        else Log::Warning("MessageManager: nobody knows the message " + key);
    }
    sorted.sort();  // the earlier of two equal ones stays first
    const auto choose = [&](const char* family) {
        std::vector<std::string> keys;
        for (const Sorted& entry : sorted)
            if (entry.key.starts_with(family)) keys.push_back(entry.key);
        return keys;
    };
    closedLoopMessageList = choose("CL_");
    horizontalMessageList = choose("H_");
    redDotMessageList = choose("RD_");
    awardMessageList = choose("AW_");
    SendMessage();
}

void MessageManager::SendMessage() const {
    QEventSystem& events = QEventSystem::GetInstance();
    events.Send(ClientMessageConst::GameMessage_Init, Json::object());
    SendCloseloopMsg();
    Json dots = Json::array();
    for (const std::string& key : redDotMessageList) dots.push(key);
    events.Send(ClientMessageConst::GameMessage_RD, Json::object({{"rdList", dots}}));
    const std::vector<std::string> bars = horizontalMessageList;  // a listener may change them
    for (const std::string& key : bars) events.Send(ClientMessageConst::GameMessage_HB, Json::object({{"data", key}}));
    // Only the first award is sent. The next one gets its turn when this key is removed and the
    // lists are made anew.
    if (!awardMessageList.empty()) events.Send(ClientMessageConst::GameMessage_AW, Json::object({{"data", awardMessageList.front()}}));
}

// The best notice of each type, one a button; a button without one gets an empty key.
void MessageManager::SendCloseloopMsg() const {
    std::vector<std::string> shown;
    for (const std::string& key : closedLoopMessageList)
        if (std::none_of(shown.begin(), shown.end(), [&](const std::string& other) { return GetMessageType(other) == GetMessageType(key); })) shown.push_back(key);
    // Cuts off surplus types and fills up with empty keys. The sorted keys A#5, A#8 and B#1 give
    // A#5 for button 1 and B#1 for button 2; without B#1 the second button gets an empty key.
    shown.resize(sendCount);
    for (int i = 0; i < sendCount; ++i)
        QEventSystem::GetInstance().Send(ClientMessageConst::GameMessage_CL, Json::object({{"messageKey", shown[i]}, {"showIndex", i + 1}}));
}
