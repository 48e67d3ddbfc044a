/*
 * Turns a record of sales into JSON text and back. Each map is stored as two arrays of equal
 * length, keys and values, which match by position. The names passed to Write and Read must agree,
 * or a map is lost on loading.
 */
#include "game/guests/RecordSellingData.h"

#include "core/RandomDraws.h"

namespace {
template <class Key>
void Write(Json& data, const std::string& name, const OrderedMap<Key, int>& map) {
    Json keys = Json::array(), values = Json::array();
    for (const auto& [key, value] : map) {
        keys.push(key);
        values.push(value);
    }
    data.set(name + "KeyList", keys).set(name + "ValList", values);
}
// The two overloads let Read convert a key to the map's own type.
void Set(OrderedMap<std::string, int>& map, const Json& key, int value) { map.Set(key.str(), value); }
void Set(OrderedMap<int, int>& map, const Json& key, int value) { map.Set(key.i32(), value); }
template <class Key>
void Read(const Json& data, const std::string& name, OrderedMap<Key, int>& map) {
    const Json &keys = data[name + "KeyList"], &values = data[name + "ValList"];
    // Stops at the shorter array, so a key without its value is skipped.
    for (std::size_t i = 0; i < std::min(keys.size(), values.size()); ++i) Set(map, keys[i], values[i].i32());
}
}  // namespace

RecordSellingData::RecordSellingData(const std::string& saved) {
    const Json data = Json::parse(saved);
    sellingTimeStamp = data["sellingTimeStamp"].i64();
    Read(data, "sellItemDic", sellItemDic);
    Read(data, "customDic", customDic);
    Read(data, "tipDic", waiterTipDic);
}
std::string RecordSellingData::GetSaveData() const {
    Json data = Json::object({{"sellingTimeStamp", sellingTimeStamp}});
    Write(data, "sellItemDic", sellItemDic);
    Write(data, "customDic", customDic);
    Write(data, "tipDic", waiterTipDic);
    return data.dump();
}
// Guests' payments plus tips: 40 and 25 with a tip of 5 make 70. The sums in sellItemDic aren't
// added.
int RecordSellingData::GetIncome() const { return CommonUtils::GetSum_DicV(customDic) + CommonUtils::GetSum_DicV(waiterTipDic); }
