// Typed reads of dynamic JSON: replies, table rows, caches. An absent field gives its default, never a failure; a present value of
// another kind throws.
//
// A number may come as a text of digits; a value's text form is that of the number, "True" or "False", or compact JSON.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "lib/Json.h"

namespace MyJsonUtils {
bool isContainsKey(const Json& object, const std::string& key);
int readInt(const Json& object, const std::string& key, int defaultValue = 0);
std::int64_t readLong(const Json& object, const std::string& key);
float readFloat(const Json& object, const std::string& key);
bool readBool(const Json& object, const std::string& key, bool defaultFlag = false);  // 0 or 1
std::string readString(const Json& object, const std::string& key);
const Json* readJsonObject(const Json& object, const std::string& key);               // null when it is none
Json readJsonArray(const Json& object, const std::string& key);                       // an empty array when absent, null when it is none
std::vector<int> readNumberList(const Json& object, const std::string& key);          // "1,2,3"
std::vector<std::string> ReadStringList(const Json& object, const std::string& key);
std::vector<int> ReadIntList(const Json& object, const std::string& key);
std::string TextOf(const Json& value);
int ParseInt(const std::string& text);
}  // namespace MyJsonUtils

// The second family: fixed defaults, and a few readers of its own.
namespace CommonUtils {
inline int readInt(const Json& object, const std::string& key) { return MyJsonUtils::readInt(object, key); }
using MyJsonUtils::readBool;
using MyJsonUtils::readFloat;
using MyJsonUtils::readJsonArray;
using MyJsonUtils::readJsonObject;
using MyJsonUtils::readLong;
using MyJsonUtils::readNumberList;
using MyJsonUtils::ReadStringList;
using MyJsonUtils::readString;
std::string ReadProductId(const Json& object, const std::string& key);       // up to the first "-"
int readStringFormatInt(const Json& object, const std::string& key);         // an empty text is 0
float readStringFormatFloat(const Json& object, const std::string& key);
}  // namespace CommonUtils
