/*
 * Turns loosely typed JSON into plain values, accepting numbers that arrive as numbers or as text.
 * The number readers go through Read, which takes a fitting integer directly and sends the rest
 * through TextOf and the strict Parse. Unreadable values throw; EachRecord and ReadOne catch that
 * and log it, so one bad entry costs only itself. The server's compact lists, such as "5_12#30",
 * are split by Halves and written back in the same form.
 */
#include "core/JsonReaders.h"

#include <charconv>
#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <type_traits>
#include <utility>

#include "core/CurrencyUnit.h"
#include "core/ItemType.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "lib/Log.h"

namespace {
// The whole text must be used up: " +12 " gives 12, while "12a", an empty text or a number too
// large for T throws. `kind` only words the message.
template <class T>
T Parse(std::string_view text, const char* kind) {
    const auto first = text.find_first_not_of(" \t\r\n");
    text = first == std::string_view::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
    // from_chars accepts a minus but no plus.
    if (text.starts_with('+')) text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) throw std::runtime_error("\"" + std::string(text) + "\" is no " + kind);
    return value;
}
template <class T>
T Read(const Json& object, const std::string& key, T fallback, const char* kind) {
    const Json* value = object.find(key);
    if (!value) return fallback;
    // The range check keeps the cast from cutting a number short: 300 read as a byte falls through
    // to Parse, which throws. For float the shortcut covers only the 32-bit integers.
    if (value->type() == Json::Type::Int && std::in_range<std::conditional_t<std::is_integral_v<T>, T, std::int32_t>>(value->i64()))  // most are
        return static_cast<T>(value->i64());
    // A double takes this way too: 12.0 becomes "12" and is a valid int, 3.5 is not and throws.
    return Parse<T>(MyJsonUtils::TextOf(*value), kind);
}

std::pair<std::string, std::string> Halves(const std::string& text, char separator) {
    const std::size_t at = text.find(separator);
    if (at == std::string::npos) throw std::runtime_error("\"" + text + "\" has no " + separator);
    // The second half ends at the next separator, so "a#b#c" gives "a" and "b". With no further
    // separator the count is larger than the rest, and substr stops at the end.
    return {text.substr(0, at), text.substr(at + 1, text.find(separator, at + 1) - at - 1)};
}
}  // namespace

std::string MyJsonUtils::TextOf(const Json& value) {
    switch (value.type()) {
        case Json::Type::String: return value.str();
        case Json::Type::Bool: return value.boolean() ? "True" : "False";
        case Json::Type::Double: {
            const double number = value.f64();
            // Whole doubles lose their fraction so that they can be parsed as integers and match
            // ids. Below 1e15 the cast to 64 bits fits and the value is exact.
            if (number == std::floor(number) && std::abs(number) < 1e15) return std::to_string(static_cast<std::int64_t>(number));
            return value.dump();
        }
        // Null throws instead of passing as an empty text; NumberOr, which has to tolerate it,
        // tests for it first.
        case Json::Type::Null: throw std::runtime_error("null has no text");
        default: return value.dump();
    }
}
int MyJsonUtils::ParseInt(const std::string& text) { return Parse<int>(text, "whole number"); }
float MyJsonUtils::ParseFloat(const std::string& text) { return Parse<float>(text, "number"); }

bool MyJsonUtils::isContainsKey(const Json& object, const std::string& key) { return object.has(key); }
std::uint8_t MyJsonUtils::readByte(const Json& object, const std::string& key) { return Read<std::uint8_t>(object, key, 0, "byte"); }
int MyJsonUtils::readInt(const Json& object, const std::string& key, int defaultValue) { return Read<int>(object, key, defaultValue, "whole number"); }
std::int64_t MyJsonUtils::readLong(const Json& object, const std::string& key) { return Read<std::int64_t>(object, key, 0, "whole number"); }
float MyJsonUtils::readFloat(const Json& object, const std::string& key) { return Read<float>(object, key, 0, "number"); }
bool MyJsonUtils::readBool(const Json& object, const std::string& key, bool defaultFlag) {
    const int number = readInt(object, key, defaultFlag);
    // Any other number, such as 2, is logged and gives the default instead of counting as true.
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
    // A missing key gives an empty array, a value of another kind gives null, so a caller can tell
    // the two apart.
    return !value ? Json::array() : value->isArray() ? *value : Json();
}
// Expects one text such as "1,2,3"; ReadIntList is the one for a real JSON array.
std::vector<int> MyJsonUtils::readNumberList(const Json& object, const std::string& key) {
    const std::string text = readString(object, key);
    return text.empty() ? std::vector<int>() : MyStringUtil::SplitString2Int(text, ',');
}
std::vector<std::string> MyJsonUtils::ReadStringList(const Json& array) {
    std::vector<std::string> texts;
    for (const Json& item : array) {
        // Numbers are refused here, whereas ReadIntList takes numbers and texts alike.
        if (!item.isString() && !item.isNull()) throw std::runtime_error(item.dump() + " in a list is no text");
        texts.push_back(item.str());
    }
    return texts;
}
std::vector<std::string> MyJsonUtils::ReadStringList(const Json& object, const std::string& key) { return ReadStringList(object[key]); }
std::vector<int> MyJsonUtils::ReadIntList(const Json& object, const std::string& key) {
    std::vector<int> numbers;
    for (const Json& item : readJsonArray(object, key)) numbers.push_back(ParseInt(TextOf(item)));
    return numbers;
}
std::int64_t MyJsonUtils::readDateTime(const Json& object, const std::string& key) {
    return MyStringUtil::SplitString2DateTime(readString(object, key), ',');
}
CurrencyUnit MyJsonUtils::readPrice(const Json& object, const std::string& key) {
    return {ReadEnum<CurrencyKind>(object[key], "priceType"), readInt(object[key], "num")};
}
void MyJsonUtils::setString(Json& object, const std::string& key, const std::string& v) {
    // An object that is null, as after a failed stringToJson, stays null.
    if (!object.isNull()) object.set(key, v);
}

// What `read` had already assigned before it threw stays assigned.
void MyJsonUtils::ReadOne(const std::string& what, const std::function<void()>& read) {
    try {
        read();
    } catch (const std::exception& error) {
        Log::Warning("unreadable " + what + " left out: " + error.what());
    }
}
// The try stands inside the loop, so the records after an unreadable one are still read.
void MyJsonUtils::EachRecord(const Json& list, const std::function<void(const Json& record)>& read) {
    for (const Json& record : list) {
        try {
            read(record);
        } catch (const std::exception& error) {
            Log::Warning("unreadable record " + record.dump() + " left out: " + error.what());
        }
    }
}
OrderedMap<ItemType, MyJsonUtils::ItemCounts> MyJsonUtils::GetItemFromServerItemData(const Json& array) {
    OrderedMap<ItemType, ItemCounts> items;
    EachRecord(array, [&](const Json& entry) {
        const auto [id, text] = Halves(TextOf(entry), '#');
        // The count and the kind are both parsed before `items` is touched, so a bad entry leaves
        // no empty group behind. "5_12#30" puts 30 under the id "5_12" in the group of kind 5; an
        // id without '_' is itself the kind.
        const int count = ParseInt(text);
        items[static_cast<ItemType>(ParseInt(id.substr(0, id.find('_'))))].Set(id, count);
    });
    return items;
}
Json MyJsonUtils::GetServerJsonArrayFromItem(const ItemCounts& items) {
    Json array = Json::array();
    // Items with a count of 0 are left out of what is sent.
    for (const auto& [id, count] : items)
        if (count != 0) array.push(id + "#" + std::to_string(count));
    return array;
}
OrderedMap<int, int> MyJsonUtils::GetDictFromServerJsonArray(const Json& array) {
    OrderedMap<int, int> numbers;
    EachRecord(array, [&](const Json& entry) {
        const auto [key, value] = Halves(TextOf(entry), '_');
        // The first entry for a key wins: after "3_10", a later "3_20" is passed over without its
        // value being parsed.
        if (!numbers.Contains(ParseInt(key))) numbers.Set(ParseInt(key), ParseInt(value));
    });
    return numbers;
}
std::vector<int> MyJsonUtils::GetListFromServerArrayData(const Json& array) {
    std::vector<int> list;
    EachRecord(array, [&](const Json& entry) { CommonUtils::TryAddListItem(list, ParseInt(TextOf(entry))); });
    return list;
}
Json MyJsonUtils::GetServerJsonArrayFromList(const std::vector<int>& list) {
    Json array = Json::array();
    for (const int number : list) array.push(number);
    return array;
}
// An entry is one id or an inclusive range: "3_5" gives 3, 4 and 5, "8" gives 8, and a range whose
// end lies before its start gives nothing. There is no EachRecord here, so one unreadable entry
// makes the whole call throw.
std::vector<int> MyJsonUtils::SpecialLoadCatsPool(const Json& array) {
    std::vector<int> cats;
    for (const std::string& text : ReadStringList(array)) {
        const auto [first, last] = text.find('_') != std::string::npos ? Halves(text, '_') : std::pair(text, text);
        for (int id = ParseInt(first), end = ParseInt(last); id <= end; ++id) CommonUtils::TryAddListItem(cats, id);
    }
    return cats;
}

Json MyJsonUtils::stringToJson(const std::string& text) {
    try {
        Json json = Json::parse(text);
        // Valid JSON of another kind, such as "[1]", also gives null, so callers need to test only
        // for that.
        return json.isObject() ? json : Json();
    } catch (const Json::ParseError& error) {  // where, not what: it may be a player's data
        Log::Warning(std::string("传入的json数据格式错误！无法转换成json！ ") + error.what());
        return {};
    }
}
int MyJsonUtils::NumberOr(const Json& object, const std::string& key, int otherwise) {
    const Json& value = object[key];
    const std::string text = value.isNull() ? "" : TextOf(value);
    int number = otherwise;
    // More lenient than Parse: leading digits are enough, so "12abc" gives 12. When there are none
    // or they overflow, from_chars leaves `number` at `otherwise`.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}
// A negative level, from more closing than opening braces, counts as 0; cast to size_t it would
// ask for a gigantic string.
std::string MyJsonUtils::TreeLevel(int level) { return std::string(static_cast<std::size_t>(std::max(0, level)), '\t'); }
std::string MyJsonUtils::JsonTree(const std::string& text) {
    std::string tree;
    int level = 0;
    for (const char c : text) {
        // The tabs wait until the next character, when `level` already includes a brace just
        // opened. In {"a":1} the quote after the brace gets one tab, and the closing brace stands
        // on its own line with none.
        if (tree.ends_with('\n')) tree += TreeLevel(level);
        if (c == '}') tree += "\n" + TreeLevel(--level);
        tree += c;
        if (c == '{') ++level;
        if (c == '{' || c == ',') tree += '\n';
    }
    return tree;
}

std::vector<int> CommonUtils::readIntList(const Json& object, const std::string& key) { return MyJsonUtils::ReadIntList(object, key); }
void CommonUtils::setInt(Json& object, const std::string& key, int v) {
    if (!object.isNull()) object.set(key, v);
}
std::string CommonUtils::ReadProductId(const Json& object, const std::string& key) {
    const std::string text = readString(object, key);
    // "12-3" gives "12"; without a '-' find returns npos, and substr keeps the whole text.
    return text.substr(0, text.find('-'));
}
// Unlike readInt, this takes an empty text as 0; any other text still has to be a whole number or
// it throws.
int CommonUtils::readStringFormatInt(const Json& object, const std::string& key) {
    const std::string text = readString(object, key);
    return text.empty() ? 0 : MyJsonUtils::ParseInt(text);
}
float CommonUtils::readStringFormatFloat(const Json& object, const std::string& key) {
    const std::string text = readString(object, key);
    return text.empty() ? 0 : Parse<float>(text, "number");
}
