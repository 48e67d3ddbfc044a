/*
 * Binds names to component classes, so that templates can ask for a component by its string. It
 * runs as one flat list and keeps no state of its own. It has to run before a template that uses
 * one of these names is built.
 */
#include "ui/effects/EffectKinds.h"

#include "engine/Template.h"
#include "ui/effects/ColorUtil.h"
#include "ui/effects/ImageShaders.h"
#include "ui/effects/SceneEffects.h"
#include "ui/effects/SpecialGraphics.h"

void RegisterEffects() {
    using Templates::Register;
    // The name is a literal of its own, not derived from the class: renaming the class alone
    // leaves the name in the templates valid.
    Register<ColorBreath>("ColorBreath");
    Register<SetUVRect>("SetUVRect");
    Register<SetCatInBarShader>("SetCatInBarShader");
    Register<SetCatInDecPicShader>("SetCatInDecPicShader");
    Register<SetCatInPicShader>("SetCatInPicShader");
    Register<SetFloorPropity>("SetFloorPropity");
    Register<SetWallPropity>("SetWallPropity");
    Register<SetFurnitureShader>("SetFurnitureShader");
    Register<VertIndexAsUV1>("VertIndexAsUV1");
    Register<VertIndexAsUV2>("VertIndexAsUV2");
    Register<ShakeEffect>("ShakeEffect");
    Register<ShitSmokeVfx>("ShitSmokeVfx");
    Register<VerticalText>("VerticalText");
    Register<RoundImage>("RoundImage");
    Register<CustomButtonAreaMashedImage>("CustomButtonAreaMashedImage");
    Register<ClipProxy>("ClipProxy");
}
