// Raises and clears the player's in-game messages, and tells the screens of them in the order of the message table.
//
// After every change all of them are sent again on the event bus, GameMessage_Init first: a screen clears its dots there and lights
// them again as the others come. One that opens asks for it with SendMessage.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "game/messages/RedDotClientMessage.h"

class PlayerMessageData;

class MessageManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Message;
    static MessageManager& GetInstance();
    void InitData() override;
    void _UpdateData() override;                                                 // releases those whose time has come, each second

    static std::string GetMessageKey(const std::string& messageType, const BaseClientMessage& messageData);
    static std::string GetMessageType(const std::string& messageKey);
    static std::unique_ptr<BaseClientMessage> GetMessage(const std::string& messageKey);
    static std::unique_ptr<BaseClientMessage> GetMessage(const std::string& mt, const std::string& md);  // null for an unknown type

    static std::vector<std::string> AllTypes();                                  // of Messages.inc

    // With an end time, in Unix seconds, the message is shown from then on; with 0 at once.
    void AddMessageKey(const std::string& messageKey, std::int64_t endTime);
    void RemoveMessageKey(const std::string& messageKey);
    const std::vector<std::string>& GetMessageKey() const;                       // all that are shown
    bool CheckMessageKey(const std::string& messageKey) const;

    // Red dots. One of a feature that is still locked is dropped: the feature raises it again when it looks the next time.
    void Set(const RedDotClientMessage& message, bool on);
    void AddRedDotMessageKey(const RedDotClientMessage& message, std::int64_t endTime);
    void RemoveRedDotMessageKey(const RedDotClientMessage& message) { RemoveMessageKey(message.GetMessageKey()); }
    void RemoveRedDot_MessageType(const std::string& msgType);
    bool CheckRedDotMessageKey(const RedDotClientMessage& message) const { return CheckMessageKey(message.GetMessageKey()); }
    bool CheckRedDotMessageType(const std::string& messageType) const;

    void SendMessage() const;

private:
    static PlayerMessageData& Store();
    void SortMessage();                                                          // and sends them
    void SendCloseloopMsg() const;
    std::vector<std::string> closedLoopMessageList, horizontalMessageList, redDotMessageList, awardMessageList;  // keys, the first ones matter most
    float nowTime = 0;
};
