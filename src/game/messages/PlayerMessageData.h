// The keys of the player's in-game messages: those that are shown, and those that wait for their time. Kept in memory only: after a
// start each feature raises its own again.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "lib/OrderedMap.h"
#include "net/PlayerDataManager.h"

class PlayerMessageData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Message;
    std::string GetPlayerDataKey() const override;
    void InitData() override { messageList.clear(); }
    const std::vector<std::string>& MessageList() const { return messageList; }  // in the order in which they came
    bool CheckMessageRefId(const std::string& messageKey) const;
    bool CheckMessageType(const std::string& messageType) const;
    static std::string GetMessageType(const std::string& messageKey) { return messageKey.substr(0, messageKey.find('#')); }
    void AddMessage(const std::string& messageKey, std::int64_t endTime);        // 0: at once; else in Unix seconds
    void RemoveMessage(const std::string& messageKey);
    void RemoveRedDot_MessageType(const std::string& messageType);               // those that still wait stay
    void UpdateMessageTime();                                                    // hands those that are due to the message manager

private:
    std::vector<std::string> messageList;
    OrderedMap<std::string, std::int64_t> messageTimeList;
};
