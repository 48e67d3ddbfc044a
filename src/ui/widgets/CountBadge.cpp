/*
 * Draws the pill first and the text over it; an empty text gets no pill.
 */
#include "ui/widgets/CountBadge.h"

#include <algorithm>

#include "engine/Painter.h"

CountBadge::CountBadge() {
    font = 19;
    bold = bestFit = true;
}

void CountBadge::Draw(Painter& painter) {
    constexpr float height = 26, sides = 9;
    const Rect rect = Object().GetRect();
    const Vec2 middle = rect.Center();
    // A text 20 wide gives 38, one of 5 gives the least width, 30. The inner max keeps the upper
    // limit from falling below the lower one, which std::clamp requires.
    const float width = std::clamp(PreferredSize().x + 2 * sides, height + 4, std::max(height + 4, rect.width + 2 * sides));
    if (!text.empty()) painter.NineSlice({middle.x - width / 2, middle.y - height / 2, width, height}, Pictures::Find("ui/count"), Color{1, 1, 1, color.a}, material);
    Text::Draw(painter);
}
