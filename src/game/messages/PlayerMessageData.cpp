/*
 * Holds each key either in the list of shown ones or, with its time, in the map of waiting ones,
 * never in both. Nothing here tells the screens; that is the message manager's part, so a change
 * made directly in the store stays unseen until the manager sorts again.
 */
#include "game/messages/PlayerMessageData.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameTimeManager.h"
#include "game/messages/MessageManager.h"

std::string PlayerMessageData::GetPlayerDataKey() const { return Const::Player_Prefs_Key_Message; }

bool PlayerMessageData::CheckMessageRefId(const std::string& messageKey) const {
    return std::find(messageList.begin(), messageList.end(), messageKey) != messageList.end();
}
bool PlayerMessageData::CheckMessageType(const std::string& messageType) const {
    return std::any_of(messageList.begin(), messageList.end(), [&](const std::string& key) { return GetMessageType(key) == messageType; });
}

void PlayerMessageData::AddMessage(const std::string& messageKey, std::int64_t endTime) {
    if (CheckMessageRefId(messageKey)) return;
    // A waiting key isn't in messageList, so the Check functions don't find it yet.
    if (endTime != 0) return messageTimeList.Set(messageKey, endTime);
    messageList.push_back(messageKey);
    messageTimeList.Erase(messageKey);
}
void PlayerMessageData::RemoveMessage(const std::string& messageKey) {
    std::erase(messageList, messageKey);
    messageTimeList.Erase(messageKey);
}
void PlayerMessageData::RemoveRedDot_MessageType(const std::string& messageType) {
    std::erase_if(messageList, [&](const std::string& key) { return GetMessageType(key) == messageType; });
}

void PlayerMessageData::UpdateMessageTime() {
    // Collected first, because AddMessageKey comes back to AddMessage, which erases the key from
    // the map that the loop is walking through. A key with the time 100 is due once Now is 100.
    std::vector<std::string> due;
    for (const auto& [key, time] : messageTimeList)
        if (time <= GameTimeManager::Now()) due.push_back(key);
    for (const std::string& key : due) MessageManager::GetInstance().AddMessageKey(key, 0);
}
