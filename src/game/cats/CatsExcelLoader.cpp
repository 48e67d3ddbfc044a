#include "game/cats/CatsExcelLoader.h"

#include "core/JsonReaders.h"

void CatsExcelLoader::LoadGameObjectData(const Json& data) {
    ClosenessUpLvReq.Clear();
    for (const auto& [key, row] : Rows(data, "level").members()) ClosenessUpLvReq.Set(MyJsonUtils::ParseInt(key), MyJsonUtils::readInt(row, "closeness"));
}
