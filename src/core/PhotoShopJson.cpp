/*
 * Turns an exported layout into rectangles by slot name and lays game objects out with them. The
 * helper reads the text, the model's constructor fills the map once, and a rectangle looked up
 * there can go straight to SetRect.
 */
#include "core/PhotoShopJson.h"

#include "core/JsonReaders.h"
#include "engine/Files.h"
#include "lib/Log.h"

// Of the skins only "default" counts, and in it what is named like its slot.
PhotoShopJsonModel::PhotoShopJsonModel(const std::string& text) {
    const Json layout = Json::parse(text);
    for (const auto& [slot, attachments] : layout["skins"]["default"].members())
        if (const Json* rect = attachments.find(slot))
            rects[slot] = {MyJsonUtils::readFloat(*rect, "x"), MyJsonUtils::readFloat(*rect, "y"), MyJsonUtils::readFloat(*rect, "width"),
                           MyJsonUtils::readFloat(*rect, "height")};
}
PSSkinRect PhotoShopJsonModel::GetRect(const std::string& partKey) const {
    const auto found = rects.find(partKey);
    // An unknown part gets the zero rectangle, and SetRect would then give its element no size.
    return found == rects.end() ? PSSkinRect() : found->second;
}

// The path comes without its extension. A missing file and an empty one both end in the warning
// and nullopt.
std::optional<PhotoShopJsonModel> PhotoShopJsonHelper::GetPhotoShopJsonModel(const std::string& filePath) {
    const auto text = Files::ReadContent(filePath + ".json");
    if (text && !text->empty()) return PhotoShopJsonModel(*text);
    Log::Warning("json 文件不存在 ，错误的 fileName = " + filePath);
    return std::nullopt;
}

void CommonUtils::SetRect(GameObject& element, const PSSkinRect& rect) {
    element.SetAnchoredPosition({rect.x, rect.y});
    element.SetSizeDelta({rect.width, rect.height});
}
