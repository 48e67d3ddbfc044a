// Where the drawn parts of a room lie: layout files as the artists' tool exports them, one for each furniture suit.
#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/GameObject.h"

struct PSSkinRect {
    float x = 0, y = 0, width = 0, height = 0;
};

class PhotoShopJsonModel {
public:
    explicit PhotoShopJsonModel(const std::string& text);  // throws when it is no such file
    PSSkinRect GetRect(const std::string& partKey) const;  // "Part_5"; empty for a part that the suit lacks

private:
    std::map<std::string, PSSkinRect> rects;
};

namespace PhotoShopJsonHelper {
std::optional<PhotoShopJsonModel> GetPhotoShopJsonModel(const std::string& filePath);  // nothing when there is no such file
}  // namespace PhotoShopJsonHelper

namespace CommonUtils {
void SetRect(GameObject& element, const PSSkinRect& rect);
}  // namespace CommonUtils
