// A decoration looked at closely: how it moves, what cats do with it, and where it comes from. The player may turn to the others of its list.
#pragma once
#include <vector>

#include "engine/Controls.h"
#include "game/items/GardenItems.h"

class GardenDecoHint : public Component {
public:
    using Decos = std::vector<const GardenDecoItem*>;
    static void ShowKind(Image& icon, const GardenDecoItem& deco);  // tapped, played with, by one cat alone, or only looked at

    void Init();                                   // once
    void Open(const Decos& list, const GardenDecoItem& deco);

private:
    void Turn(int step);
    void SetShopHintInfo();
    void ShowFigure(const GardenDecoItem& deco) const;
    Decos list_;
    int nowShopHintIndex = 0;
};
