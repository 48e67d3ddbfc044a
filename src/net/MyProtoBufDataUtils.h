// Messages as the session handles them: a class name with its JSON, and the blobs that carry them.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "lib/Json.h"

struct IMessage {
    std::string className;  // "ProtoBufData.ProtocolType_26020"
    Json json;              // every field, under its JSON name
};

// Message numbers and class names, each worked out once.
class ProtoBufDataManager {
public:
    static ProtoBufDataManager& Instance();
    void InitData();
    const std::string& GetProtoBufClassName(int number);
    int GetProtoBufClassID(const std::string& className);  // throws for a class without a number

private:
    std::unordered_map<int, std::string> allProtoBufClassNameDic;
    std::unordered_map<std::string, int> allProtoBufClassIDDic;
};

// What does not fit its class throws std::runtime_error, so convert a request before recording it.
namespace MyProtoBufDataUtils {
std::string IMessageToString(const IMessage& message);
IMessage StringToIMessageWithName(std::string_view text, const std::string& className);
IMessage JsonToIMessageWithName(const Json& json, const std::string& className);  // the same without the text

std::string IMessageSerialize(const IMessage& message);
IMessage IMessageDeserialize(std::string_view bytes, const std::string& className);
IMessage IMessageDeserializeFromBase64(std::string_view text, const std::string& className);

// One message: its number (int32), its bytes. Four bytes or fewer carry none.
std::string IMessageSerializeToSend(const std::optional<IMessage>& message);
std::optional<IMessage> IMessageDeserializeFromSend(std::string_view blob);

// A batch reply: key, count, then number, length and bytes of each. An entry that cannot be read is logged and left out;
// a batch whose lengths are wrong is logged and gives none.
std::optional<std::vector<IMessage>> IMessageListDeserializeFromSend(std::string_view blob);
}  // namespace MyProtoBufDataUtils
