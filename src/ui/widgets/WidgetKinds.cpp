/*
 * Ties the component classes of several folders to strings through Templates::Register, in one
 * function without state of its own. Nothing is entered until RegisterWidgets is called. Since
 * each class is a template argument, its header has to be included above, which is why this list
 * draws in so many of them.
 */
#include "ui/widgets/WidgetKinds.h"

#include "engine/Template.h"
#include "ui/animation/AnimComponents.h"
#include "ui/effects/SpecialGraphics.h"
#include "ui/fitting/SizeFollowers.h"
#include "ui/lists/CarouselActor.h"
#include "ui/lists/CommonBookUtil.h"
#include "ui/lists/CommonRollObjUtil.h"
#include "ui/lists/FilterBar.h"
#include "ui/lists/LoopScroll.h"
#include "ui/lists/PoolPage.h"
#include "ui/lists/RecycleScroll.h"
#include "ui/lists/ScrollPage.h"
#include "ui/lists/ScrollRectUtils.h"
#include "ui/lists/SnapScroll.h"
#include "ui/widgets/CountBadge.h"

// The string is what counts for a template, not the class. Each equals its class name here, yet
// the compiler doesn't compare them: after renaming a class the old string must stay as long as
// templates use it, and spellings such as "BackgroundScorll" are part of the name.
void RegisterWidgets() {
    using Templates::Register;
    Register<LoopScroll>("LoopScroll");
    Register<RecycleScroll>("RecycleScroll");
    Register<UIScrollPageComponent>("UIScrollPageComponent");
    Register<CommonUIScrollPage>("CommonUIScrollPage");
    Register<ScrollPagesUtil>("ScrollPagesUtil");
    Register<PoolPage>("PoolPage");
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
    Register<BoardAsHighAsLists>("BoardAsHighAsLists");
    Register<CountBadge>("CountBadge");
}
