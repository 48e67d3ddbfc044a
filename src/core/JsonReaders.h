// Typed reads of dynamic JSON: replies, table rows, caches. An absent field gives its default, never a failure; a present value of
// another kind throws.
//
// A number may come as a text of digits; a value's text form is that of the number, "True" or "False", or compact JSON.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

#include "lib/Json.h"
#include "lib/OrderedMap.h"

enum class ItemType : int;
struct CurrencyUnit;

namespace MyJsonUtils {
bool isContainsKey(const Json& object, const std::string& key);
std::uint8_t readByte(const Json& object, const std::string& key);
int readInt(const Json& object, const std::string& key, int defaultValue = 0);
std::int64_t readLong(const Json& object, const std::string& key);
float readFloat(const Json& object, const std::string& key);
bool readBool(const Json& object, const std::string& key, bool defaultFlag = false);  // 0 or 1
std::string readString(const Json& object, const std::string& key);
inline const Json& readObject(const Json& object, const std::string& key) { return object[key]; }
const Json* readJsonObject(const Json& object, const std::string& key);               // null when it is none
Json readJsonArray(const Json& object, const std::string& key);                       // an empty array when absent, null when it is none
std::vector<int> readNumberList(const Json& object, const std::string& key);          // "1,2,3"
std::vector<std::string> ReadStringList(const Json& array);
std::vector<std::string> ReadStringList(const Json& object, const std::string& key);
std::vector<int> ReadIntList(const Json& object, const std::string& key);
std::int64_t readDateTime(const Json& object, const std::string& key);                // "2021,5,1,8,30,0", as Unix seconds; throws when absent
CurrencyUnit readPrice(const Json& object, const std::string& key);
template <class T>
T ReadEnum(const Json& object, const std::string& key) { return static_cast<T>(readInt(object, key)); }
template <class T>
T readData(const Json& object, const std::string& key) {  // a type without a reader is empty
    if constexpr (std::is_integral_v<T>) return static_cast<T>(readInt(object, key));
    else if constexpr (std::is_floating_point_v<T>) return readFloat(object, key);
    else if constexpr (std::is_same_v<T, std::string>) return readString(object, key);
    else return T();
}
void setString(Json& object, const std::string& key, const std::string& v);           // null is left alone

std::string TextOf(const Json& value);
int ParseInt(const std::string& text);
float ParseFloat(const std::string& text);

// What others write: a part that can't be read is named in the log and left out.
void ReadOne(const std::string& what, const std::function<void()>& read);
// The same for every list that the server sends.
void EachRecord(const Json& list, const std::function<void(const Json& record)>& read);

// Lists as the server writes them, read so.
using ItemCounts = OrderedMap<std::string, int>;
OrderedMap<ItemType, ItemCounts> GetItemFromServerItemData(const Json& array);        // ["2_1#5"]; the last count of an item holds
Json GetServerJsonArrayFromItem(const ItemCounts& items);                             // without those of which there are none
OrderedMap<int, int> GetDictFromServerJsonArray(const Json& array);                   // ["1_5"]; the first of a key counts
std::vector<int> GetListFromServerArrayData(const Json& array);                       // each number once
Json GetServerJsonArrayFromList(const std::vector<int>& list);
std::vector<int> SpecialLoadCatsPool(const Json& array);                              // ["3_5", "9"]: cats 3, 4, 5 and 9

// What services say is their own affair: nothing of it is an error of ours.
Json stringToJson(const std::string& text);                                           // null when it holds no object
int NumberOr(const Json& object, const std::string& key, int otherwise = 0);          // a number may come as a text
std::string JsonTree(const std::string& text);                                        // a member a line, for the log
std::string TreeLevel(int level);
}  // namespace MyJsonUtils

// The second family: fixed defaults, and a few readers of its own.
namespace CommonUtils {
inline int readInt(const Json& object, const std::string& key) { return MyJsonUtils::readInt(object, key); }
using MyJsonUtils::readBool;
using MyJsonUtils::readByte;
using MyJsonUtils::readFloat;
using MyJsonUtils::readJsonArray;
using MyJsonUtils::readJsonObject;
using MyJsonUtils::readLong;
using MyJsonUtils::readNumberList;
using MyJsonUtils::readObject;
using MyJsonUtils::readPrice;
using MyJsonUtils::ReadStringList;
using MyJsonUtils::readString;
std::vector<int> readIntList(const Json& object, const std::string& key);
template <class T>
std::vector<T> ReadList(const Json& object, const std::string& key) {       // of records that fill themselves from a text
    std::vector<T> records;
    for (const std::string& text : ReadStringList(object, key)) records.emplace_back().Pares(text);
    return records;
}
void setInt(Json& object, const std::string& key, int v);                   // null is left alone
std::string ReadProductId(const Json& object, const std::string& key);       // up to the first "-"
int readStringFormatInt(const Json& object, const std::string& key);         // an empty text is 0
float readStringFormatFloat(const Json& object, const std::string& key);
}  // namespace CommonUtils
