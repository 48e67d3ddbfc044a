/*
 * Registers widget components with the template system, each under a text key that equals its
 * class name. One call of RegisterWidgets enters them all; the function keeps no state of its own.
 */
#include "ui/WidgetKinds.h"

#include "engine/Template.h"
#include "ui/AnimComponents.h"
#include "ui/CarouselActor.h"
#include "ui/CommonBookUtil.h"
#include "ui/CommonRollObjUtil.h"
#include "ui/FilterBar.h"
#include "ui/LoopScroll.h"
#include "ui/RecycleScroll.h"
#include "ui/ScrollPage.h"
#include "ui/ScrollRectUtils.h"
#include "ui/SizeFollowers.h"
#include "ui/SnapScroll.h"
#include "ui/SpecialGraphics.h"

// The key is plain text and not tied to the class by the compiler: renaming a class leaves its key
// as it was, and a changed key is a different name to whoever looks it up. Unusual spellings such
// as BackgroundScorll are part of the key.
void RegisterWidgets() {
    using Templates::Register;
    Register<LoopScroll>("LoopScroll");
    Register<RecycleScroll>("RecycleScroll");
    Register<UIScrollPageComponent>("UIScrollPageComponent");
    Register<CommonUIScrollPage>("CommonUIScrollPage");
    Register<ScrollPagesUtil>("ScrollPagesUtil");
    Register<PagesScrollUtil>("PagesScrollUtil");
    Register<CarouselActor>("CarouselActor");
    Register<ScrollCustomImg>("ScrollCustomImg");
    Register<ScrollDrag>("ScrollDrag");
    Register<ScrollDragHelper>("ScrollDragHelper");
    Register<DragScrollUtil>("DragScrollUtil");
    Register<BackgroundScorll>("BackgroundScorll");
    Register<FilterBar>("FilterBar");
    Register<CommonBookUtil>("CommonBookUtil");
    Register<CommonRollObjUtil>("CommonRollObjUtil");
    Register<FitSizeBg>("FitSizeBg");
    Register<FitSizeWithObj>("FitSizeWithObj");
    Register<AutoSetMaskImg>("AutoSetMaskImg");
    Register<AuthSetObjSizeWithCloneObj>("AuthSetObjSizeWithCloneObj");
    Register<AutoSetContentSizeFitter>("AutoSetContentSizeFitter");
    Register<AutoSetContentSize>("AutoSetContentSize");
    Register<AlphaButtonClikeMash>("AlphaButtonClikeMash");
    Register<NonDrawGraphic>("NonDrawGraphic");
    Register<BreathTremble>("BreathTremble");
}
