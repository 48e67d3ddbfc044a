// What the hotel sold on one day, and who paid and tipped.
#pragma once
#include <cstdint>
#include <string>

#include "lib/Json.h"
#include "lib/OrderedMap.h"

struct RecordSellingData {
    std::int64_t sellingTimeStamp = 0;               // Unix seconds, of the first of it
    OrderedMap<std::string, int> sellItemDic;        // pieces by item
    OrderedMap<int, int> customDic;                  // gold by kind of guest
    OrderedMap<int, int> waiterTipDic;               // gold by cat

    explicit RecordSellingData(std::int64_t time = 0) : sellingTimeStamp(time) {}
    explicit RecordSellingData(const std::string& saved);  // throws when it is none
    std::string GetSaveData() const;
    int GetIncome() const;
};
