/*
 * Converts messages between JSON, encoded bytes and the blobs that carry them, with the Messages
 * tables doing the encoding. A blob starts with the message number, so sending looks up the number
 * of a class and receiving looks up the class of a number. Two maps, shared through a single
 * instance, remember what has been worked out in either direction.
 */
#include "net/MyProtoBufDataUtils.h"

#include <charconv>
#include <cstdint>
#include <stdexcept>

#include "lib/Base64.h"
#include "lib/Bytes.h"
#include "lib/Log.h"
#include "protocol/Messages.h"

ProtoBufDataManager& ProtoBufDataManager::Instance() {
    static ProtoBufDataManager instance;
    return instance;
}

void ProtoBufDataManager::InitData() {
    allProtoBufClassNameDic.clear();
    allProtoBufClassIDDic.clear();
}

// A new name is entered in both maps, so the way back from class to number needs no parsing. The
// reference returned holds until InitData clears the maps.
const std::string& ProtoBufDataManager::GetProtoBufClassName(int number) {
    const auto [it, added] = allProtoBufClassNameDic.try_emplace(number);
    if (added) {
        it->second = Messages::NameOf(number);
        allProtoBufClassIDDic[it->second] = number;
    }
    return it->second;
}

int ProtoBufDataManager::GetProtoBufClassID(const std::string& className) {
    if (const auto it = allProtoBufClassIDDic.find(className); it != allProtoBufClassIDDic.end()) return it->second;
    const char* end = className.data() + className.size();
    const auto bar = className.find('_');
    int number = 0;
    // The digits after the first underscore must run to the end of the name: ProtocolType_26020
    // gives 26020, while A_12b stops at the b and throws. A name ending in its underscore needs
    // the separate size test, because parsing nothing also stops at the end.
    if (bar == std::string::npos || std::from_chars(className.data() + bar + 1, end, number).ptr != end ||
        bar + 1 == className.size())
        throw std::runtime_error("message: no number in " + className);
    allProtoBufClassNameDic[number] = className;
    return allProtoBufClassIDDic[className] = number;
}

namespace {
struct Entry {
    int number;
    std::string_view bytes;
};

// Reads all the lengths before any message is decoded, so a body that fails to decode cannot shift
// the ones after it. The entries are views into the blob, which must outlive them.
std::vector<Entry> SplitBatch(std::string_view blob) {
    ByteReader reader(blob);
    reader.Int();  // the batch key is the account's business
    const int count = reader.Int();
    if (count < 0) throw std::runtime_error("message: a batch of negative length");
    std::vector<Entry> entries;
    for (int i = 0; i < count; ++i) {
        const int number = reader.Int();
        entries.push_back({number, reader.Text()});
    }
    return entries;
}
}  // namespace

namespace MyProtoBufDataUtils {
std::string IMessageToString(const IMessage& message) { return message.json.dump(); }

IMessage StringToIMessageWithName(std::string_view text, const std::string& className) {
    return JsonToIMessageWithName(Json::parse(text), className);
}

IMessage JsonToIMessageWithName(const Json& json, const std::string& className) {
    return IMessageDeserialize(Messages::Instance().Encode(className, json), className);  // checks it, and adds the defaults
}

std::string IMessageSerialize(const IMessage& message) { return Messages::Instance().Encode(message.className, message.json); }

IMessage IMessageDeserialize(std::string_view bytes, const std::string& className) {
    return {className, Messages::Instance().Decode(className, bytes)};
}

IMessage IMessageDeserializeFromBase64(std::string_view text, const std::string& className) {
    return IMessageDeserialize(Base64::Decode(text), className);
}

std::string IMessageSerializeToSend(const std::optional<IMessage>& message) {
    if (!message) return {};
    const std::int32_t number = ProtoBufDataManager::Instance().GetProtoBufClassID(message->className);
    // The number goes in front as four raw bytes in the machine's own order: a body of 10 bytes
    // makes a blob of 14.
    return std::string(reinterpret_cast<const char*>(&number), sizeof number) + IMessageSerialize(*message);
}

std::optional<IMessage> IMessageDeserializeFromSend(std::string_view blob) {
    if (blob.size() <= 4) return std::nullopt;
    ByteReader reader(blob);
    const int number = reader.Int();
    return IMessageDeserialize(reader.Rest(), Messages::NameOf(number));  // an unknown number is not worth remembering
}

std::optional<std::vector<IMessage>> IMessageListDeserializeFromSend(std::string_view blob) {
    if (blob.size() < 5) return std::nullopt;
    std::vector<Entry> entries;
    // Nothing is returned only if the batch itself cannot be split. A count of zero gives an empty
    // list instead, and a list can be shorter than the count, so match its messages by class and
    // not by position.
    if (!Guard("batch reply", [&] { entries = SplitBatch(blob); })) return std::nullopt;
    std::vector<IMessage> messages;
    for (const Entry& entry : entries)
        Guard("batch reply, message " + std::to_string(entry.number),
              [&] { messages.push_back(IMessageDeserialize(entry.bytes, Messages::NameOf(entry.number))); });
    return messages;
}
}  // namespace MyProtoBufDataUtils
