#include "game/guests/CustomLoader.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"

const CustomData* CustomLoader::Find(int type) {
    const auto* table = GameManager::GetLoader<CustomLoader>(LoaderType::Custom);
    return table ? table->GetCustomData(type) : nullptr;
}

void CustomLoader::LoadGameObjectData(const Json& data) {
    customDataDic.Clear();
    for (const auto& [id, row] : Rows(data, "custom").members()) {
        const int type = CommonUtils::readInt(row, "refId");
        CommonUtils::MaxCustomTypeNum = std::max(CommonUtils::MaxCustomTypeNum, type + 1);
        customDataDic.Set(type, {type, CommonUtils::readInt(row, "resID"), CommonUtils::readString(row, "name")});
    }
}
