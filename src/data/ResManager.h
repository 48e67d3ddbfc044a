// Pictures and figures by kind and key: the one place where every screen asks for them.
#pragma once
#include <string>
#include <string_view>

#include "core/BaseManager.h"
#include "data/ResType.h"
#include "engine/Figure.h"
#include "engine/Sprite.h"

class ResManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Resources;
    void InitData() override {}
    // The drawn picture, or a painted one: a known kind always answers. Nothing for an empty key, or for a kind that has no pictures.
    static SpritePtr GetSprite(ResType type, std::string_view key);
    static SpritePtr GetSprite(ResType type, int key);
    static SpritePtr GetSprite_GuildIcon(int icon);
    static void ReleaseSprite() { Pictures::ReleaseUnused(); }
    // Every kind has a figure for every id, with all animations that are asked of it.
    static FigurePtr GetSpines(SpineResType type, int id, int subId = 0);
    static FigurePtr GetSpines(SpineResType type, std::string_view id);
};
