// Assets by the paths that the game uses: "Art/ui/logo", "Prefabs/UIStart", "JsonData/ExcelToJson/CommonData".
//
// What is built in counts first; anything else comes from the bundles, and where they have none, from what ships with the game.
#pragma once
#include <string>
#include <vector>

#include "data/HotFixConstant.h"
#include "data/ResourceManager.h"
#include "lib/Crc32.h"

namespace ResourcesUtils {
bool IsFileInResource(const std::string& path);
Asset LoadShipped(const std::string& path);

template <class T>
std::string BundlePath(const std::string& path) {
    const char* suffix = std::is_same_v<T, SpritePtr> ? ".png" : std::is_same_v<T, ObjectTemplate> ? ".prefab" : path.find("Json") != std::string::npos ? ".json" : "";
    return HotFixConstant::Res_Root_Path + path + suffix;
}
template <class T>
bool IsInBundle(const std::string& path) { return AssetBundleManager::GetInstance().FindResourceItme(Crc32::GetCrc32(BundlePath<T>(path))); }

template <class T>
T Load(const std::string& path) {  // an empty one when there is none
    if (IsFileInResource(path))
        if (const Asset shipped = LoadShipped(path); std::holds_alternative<T>(shipped)) return std::get<T>(shipped);
    return IsInBundle<T>(path) ? ResourceManager::GetInstance().LoadResource<T>(BundlePath<T>(path)) : AssetAs<T>(LoadShipped(path));
}
std::vector<SpritePtr> LoadAll(const std::string& path);  // all pictures of a sheet

template <class T>
void ReleaseResouce(const std::string& path, bool destoryObj) {
    if (IsInBundle<T>(path)) ResourceManager::GetInstance().ReleaseResouce(BundlePath<T>(path), destoryObj);
}
std::string GetSortTypeTipResId(int sortType);            // the icon beside a list's order
}  // namespace ResourcesUtils
