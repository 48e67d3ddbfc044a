/*
 * Reads a suit's layout once and keeps the result, even an empty one, so that a missing layout is
 * not looked for again.
 */
#include "game/building/RoomPartJsonManager.h"

const PhotoShopJsonModel* RoomPartJsonManager::GetRectData(int suitId) {
    const auto [place, isNew] = dic_RectData.try_emplace(suitId);
    if (isNew) place->second = PhotoShopJsonHelper::GetPhotoShopJsonModel("art/LivingRoom/Room_Part_Json/" + GetJsonFileName(suitId));
    return place->second ? &*place->second : nullptr;
}
