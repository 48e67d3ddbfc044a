#include "game/guests/CustomLoader.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"

const CustomData* CustomLoader::Find(int type) {
    const auto* tables = GameManager::GetInstance().GetBaseManager<GameDataManager>(BaseManagerKind::GameData);
    const auto* table = tables ? tables->GetLoader<CustomLoader>(LoaderType::Custom) : nullptr;
    return table ? table->GetCustomData(type) : nullptr;
}

void CustomLoader::LoadGameObjectData(const Json& data) {
    customDataDic.Clear();
    for (const auto& [id, row] : Rows(data, "custom").members()) {
        const int type = CommonUtils::readInt(row, "refId");
        customDataDic.Set(type, {type, CommonUtils::readInt(row, "resID"), CommonUtils::readString(row, "name")});
    }
}
