/*
 * Turns the game's paths into files that ship with it, or into bundle assets for whole picture
 * sheets. The beginning of the path decides what is made: a picture, a screen template, or else
 * the text of a table.
 */
#include "data/ResourcesUtils.h"

#include <algorithm>

#include "engine/Files.h"
#include "engine/Template.h"

namespace {
constexpr const char* resourceCheckList[] = {
    "Music", "JsonData", "Prefabs/AudioObj1", "Prefabs/CommonMSGBox", "Prefabs/NewsBox", "Prefabs/UIHotfix", "Prefabs/UILogo", "Prefabs/UIStart",
    "Prefabs/EnterTipNode", "Prefabs/UILogin", "Prefabs/UI/ErrorBox", "Prefabs/Common/BugView", "Prefabs/Common/CommonErrorMenu", "Prefabs/Common/CommonLineTip"};

// Empty both when the path lies elsewhere and when nothing follows the folder; callers treat the
// two alike.
std::string After(const std::string& path, std::string_view folder) { return path.starts_with(folder) ? path.substr(folder.size()) : ""; }
}  // namespace

bool ResourcesUtils::IsFileInResource(const std::string& path) {
    // Compares beginnings, not whole folder names, so each entry also covers longer names that
    // start with it.
    return std::any_of(std::begin(resourceCheckList), std::end(resourceCheckList), [&](const char* folder) { return path.starts_with(folder); });
}

Asset ResourcesUtils::LoadShipped(const std::string& path) {
    if (const std::string picture = After(path, "Art/"); !picture.empty()) return Pictures::Find(picture);
    if (const std::string screen = After(path, "Prefabs/"); !screen.empty()) return Templates::Exists(screen) ? Asset(ObjectTemplate{screen}) : Asset();
    // Only the last part counts: JsonData/ExcelToJson/CommonData reads tables/CommonData.json.
    // Without a slash, rfind plus 1 wraps to 0 and the whole path is used.
    const auto text = Files::ReadContent("tables/" + path.substr(path.rfind('/') + 1) + ".json");
    return text ? Asset(*text) : Asset();
}

std::vector<SpritePtr> ResourcesUtils::LoadAll(const std::string& path) {
    if (IsInBundle<SpritePtr>(path)) return ResourceManager::GetInstance().LoadAllResource<SpritePtr>(BundlePath<SpritePtr>(path));
    const std::string folder = After(path, "Art/");
    std::vector<SpritePtr> all;
    for (const std::string& file : Files::ListContent("art/" + folder)) all.push_back(Pictures::Find(folder + "/" + file.substr(0, file.rfind('.'))));
    return all;
}

// The numbers do not run in step: 0 to 3 give 2 to 5, 4 gives 1, and 10 to 13 give 6 to 9.
std::string ResourcesUtils::GetSortTypeTipResId(int sortType) {
    switch (sortType) {
        case 0: return "2";
        case 1: return "3";
        case 2: return "4";
        case 3: return "5";
        case 4: return "1";
        case 10: return "6";
        case 11: return "7";
        case 12: return "8";
        case 13: return "9";
        default: return "0";
    }
}
