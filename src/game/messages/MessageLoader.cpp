/*
 * Reads the message table into one map by refId, with each row stored as the struct that belongs
 * to its sheet. That choice is made once, in Read, and GetMessageData's cast depends on it later.
 * MessageManager sorts by the priorities from here, and Check reports the types that would be
 * sorted without one.
 */
#include "game/messages/MessageLoader.h"

#include "core/JsonReaders.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"

using MyJsonUtils::readString;

namespace {
std::unique_ptr<BaseLoaderMessageData> Read(const std::string& sheet, const Json& row) {
    if (sheet == "AwardMessage") return std::make_unique<AwardMessage>();
    if (sheet == "ClosedLoopMessage") {
        auto notice = std::make_unique<ClosedLoopMessage>();
        notice->icon = readString(row, "icon");
        notice->text = readString(row, "text");
        notice->prefab = readString(row, "prefab");
        return notice;
    }
    if (sheet == "HorizontalMessage") {
        auto bar = std::make_unique<HorizontalMessage>();
        bar->text = readString(row, "text");
        bar->prefab = readString(row, "prefab");
        return bar;
    }
    if (sheet == "RedDotMessage") {
        auto dot = std::make_unique<RedDotMessage>();
        dot->btn = readString(row, "btn");
        return dot;
    }
    return nullptr;
}
}  // namespace

void MessageLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [name, sheet] : data.members())
        for (const auto& [key, row] : sheet["configData"].members()) {
            auto message = Read(readString(sheet, "refId"), row);
            // The kind depends on the sheet alone, so if the first row is unknown, all its rows
            // are. Only this sheet is left; the next one is still read.
            if (!message) break;
            message->refId = readString(row, "refId");
            message->priority = readString(row, "priority");
            // std::move is only a cast here, so refId can still be read for the index. A later row
            // with the same refId replaces the earlier one.
            allMessageList[message->refId] = std::move(message);
        }
}

std::string MessageLoader::GetPriority(const std::string& messageRefID) const {
    const auto* row = GetMessageData(messageRefID);
    return row ? row->priority : "";
}

void MessageLoader::Check(const ContentCheck&) const {
    for (const std::string& type : MessageManager::AllTypes())
        if (type != EmptyClientMessage().MessageType() && !allMessageList.contains(type)) Log::Error("Message: no row for " + type + ", which would come first");
}
