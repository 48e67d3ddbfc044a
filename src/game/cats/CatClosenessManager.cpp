#include "game/cats/CatClosenessManager.h"

#include <string>

#include "core/GameManager.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "lib/Log.h"

int CatClosenessManager::GetClosenessLvUpValue(int closenessLv) {
    const int* points = GameManager::GetLoader<CatsExcelLoader>(LoaderType::Excel_Cat)->ClosenessUpLvReq.Find(closenessLv);
    return points ? *points : -1;
}

int CatClosenessManager::GetAtkVal(int catID, int index, int level) {
    if (const auto* cat = GameManager::GetLoader<CatsInfoLoader>(LoaderType::CatsInfo)->GetBaseInfo(catID)) return static_cast<int>(cat->GetAtkVal(index, level));
    Log::Error("UnKnow CatId:" + std::to_string(catID));
    return 0;
}
