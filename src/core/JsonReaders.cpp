#include "core/JsonReaders.h"

#include <charconv>
#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "lib/Log.h"

namespace {
template <class T>
T Parse(std::string text, const char* kind) {
    const auto first = text.find_first_not_of(" \t\r\n");
    text = first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
    if (text.starts_with('+')) text.erase(0, 1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) throw std::runtime_error("\"" + text + "\" is no " + kind);
    return value;
}
template <class T>
T Read(const Json& object, const std::string& key, T fallback, const char* kind) {
    const Json* value = object.find(key);
    return value ? Parse<T>(MyJsonUtils::TextOf(*value), kind) : fallback;
}
}  // namespace

std::string MyJsonUtils::TextOf(const Json& value) {
    switch (value.type()) {
        case Json::Type::String: return value.str();
        case Json::Type::Bool: return value.boolean() ? "True" : "False";
        case Json::Type::Double: {
            const double number = value.f64();
            if (number == std::floor(number) && std::abs(number) < 1e15) return std::to_string(static_cast<std::int64_t>(number));
            return value.dump();
        }
        case Json::Type::Null: throw std::runtime_error("null has no text");
        default: return value.dump();
    }
}
int MyJsonUtils::ParseInt(const std::string& text) { return Parse<int>(text, "whole number"); }

bool MyJsonUtils::isContainsKey(const Json& object, const std::string& key) { return object.has(key); }
int MyJsonUtils::readInt(const Json& object, const std::string& key, int defaultValue) { return Read<int>(object, key, defaultValue, "whole number"); }
std::int64_t MyJsonUtils::readLong(const Json& object, const std::string& key) { return Read<std::int64_t>(object, key, 0, "whole number"); }
float MyJsonUtils::readFloat(const Json& object, const std::string& key) { return Read<float>(object, key, 0, "number"); }
bool MyJsonUtils::readBool(const Json& object, const std::string& key, bool defaultFlag) {
    const int number = readInt(object, key, defaultFlag);
    if (number == 0 || number == 1) return number == 1;
    Log::Error("bool型数值错误，错误的 值 = " + std::to_string(number));
    return defaultFlag;
}
std::string MyJsonUtils::readString(const Json& object, const std::string& key) {
    const Json* value = object.find(key);
    return value ? TextOf(*value) : "";
}
const Json* MyJsonUtils::readJsonObject(const Json& object, const std::string& key) {
    const Json* value = object.find(key);
    return value && value->isObject() ? value : nullptr;
}
Json MyJsonUtils::readJsonArray(const Json& object, const std::string& key) {
    const Json* value = object.find(key);
    return !value ? Json::array() : value->isArray() ? *value : Json();
}
std::vector<int> MyJsonUtils::readNumberList(const Json& object, const std::string& key) {
    std::vector<int> numbers;
    const std::string text = readString(object, key);
    for (std::size_t at = 0; !text.empty() && at <= text.size();) {
        const std::size_t end = std::min(text.find(',', at), text.size());
        numbers.push_back(ParseInt(text.substr(at, end - at)));
        at = end + 1;
    }
    return numbers;
}
std::vector<std::string> MyJsonUtils::ReadStringList(const Json& object, const std::string& key) {
    std::vector<std::string> texts;
    for (const Json& item : readJsonArray(object, key)) {
        if (!item.isString()) throw std::runtime_error("an entry of " + key + " is no text");
        texts.push_back(item.str());
    }
    return texts;
}
std::vector<int> MyJsonUtils::ReadIntList(const Json& object, const std::string& key) {
    std::vector<int> numbers;
    for (const Json& item : readJsonArray(object, key)) numbers.push_back(ParseInt(TextOf(item)));
    return numbers;
}

std::string CommonUtils::ReadProductId(const Json& object, const std::string& key) {
    const std::string text = readString(object, key);
    return text.substr(0, text.find('-'));
}
int CommonUtils::readStringFormatInt(const Json& object, const std::string& key) {
    const std::string text = readString(object, key);
    return text.empty() ? 0 : MyJsonUtils::ParseInt(text);
}
float CommonUtils::readStringFormatFloat(const Json& object, const std::string& key) {
    const std::string text = readString(object, key);
    return text.empty() ? 0 : Parse<float>(text, "number");
}
