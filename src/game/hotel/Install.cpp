/*
 * Makes the hotel's components known to the template system and ties the Indoor scene to its menu
 * manager. InstallHotel also hooks into loading, so that HotelFacade can prepare before the scene
 * is used, and gives sample arguments for a few screens that can't be opened bare. Each class is
 * registered under its own name, so renaming a class means looking after the string as well.
 */
#include "core/GameScene.h"
#include "core/LoadingManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/building/HotelLevelManager.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/IndoorManager.h"
#include "game/hotel/GuestPatrolManager.h"
#include "game/hotel/HotelFacade.h"
#include "game/hotel/HotelLevelAnimator.h"
#include "game/hotel/HotelMenu.h"
#include "game/hotel/HouseMapMenu.h"
#include "game/hotel/MapScrollItems.h"
#include "game/hotel/RoomScrollUtil.h"
#include "game/hotel/UIIndoor.h"
#include "game/hotel/hall/IndoorEffects.h"
#include "game/hotel/hall/PromotionManager.h"
#include "game/hotel/hall/RoomCare.h"
#include "game/hotel/hall/ScreenShot.h"
#include "game/hotel/hall/VisitorCat.h"
#include "game/hotel/menus/CatArrangeMenu.h"
#include "game/hotel/menus/ConvenientMenu.h"
#include "game/hotel/menus/DecorationMenu.h"
#include "game/hotel/menus/FeedMenu.h"
#include "game/hotel/menus/FurnitureStoreMenu.h"
#include "game/hotel/menus/GrowingUpMenu.h"
#include "game/hotel/menus/HotelDiyMenu.h"
#include "game/hotel/menus/HotelTips.h"
#include "game/hotel/menus/HouseScrollItem.h"
#include "game/hotel/menus/NewFurnitureStoreMenu.h"
#include "game/hotel/menus/SetNameMenu.h"
#include "game/hotel/menus/UITipMenu.h"
#include "game/hotel/menus/UplevelMenu.h"
#include "ui/lists/ScrollRectUtils.h"
#include "ui/menus/UIConstant.h"

void InstallHotel() {
    // The base class MapScrollItems isn't registered here; it only supplies the movement that
    // CommonScrollItem inherits.
    Templates::Register<CommonScrollItem>("CommonScrollItem");
    // The handler below is bound to this Life. Being static, it outlasts this function; a local
    // one would end on return, and the handler's binding with it.
    static const Life always;
    LoadingManager::Soon().Set(always, [](Scene scene) {
        // Other scenes pass through untouched, and without the level table there is nothing to
        // prepare from, so both are checked first.
        if (scene == Scene::Indoor && FindTable<HotelLevelLoader>()) HotelFacade::Prepare();
    });
    Templates::Register<HotelFacade>("HotelFacade");
    Templates::Register<HotelLevelAnimator>("HotelLevelAnimator");
    Templates::Register<HotelMenu>("HotelMenu");
    Templates::Register<HotelDiyMenu>("HotelDiyMenu");
    Templates::Register<SetNameMenu>("SetNameMenu");
    Templates::Register<ImportantObj>("ImportantObj");
    Templates::Register<ConvenientMenu>("ConvenientMenu");
    Templates::Register<NewConvenientMenu>("NewConvenientMenu");
    Templates::Register<UITipMenu>("UITipMenu");
    Templates::Register<HouseMapMenu>("HouseMapMenu");
    Templates::Register<HouseScrollItem>("HouseScrollItem");
    Templates::Register<HotelTips>("HotelTips");
    Templates::Register<UplevelMenu>("UplevelMenu");
    Templates::Register<DecorationMenu>("DecorationMenu");
    Templates::Register<NewFurnitureStoreMenu>("NewFurnitureStoreMenu");
    Templates::Register<FurnitureStoreMenu>("FurnitureStoreMenu");
    Templates::Register<FurnCollectionMenu>("FurnCollectionMenu");
    Templates::Register<UplevelTipMenu>("UplevelTipMenu");
    Templates::Register<DragScrollUtil>("DragScrollUtil");
    Templates::Register<UIIndoor>("UIIndoor");
    Templates::Register<SaveImageOrNotMenu>("SaveImageOrNotMenu");
    // This menu takes a picture and a number as arguments. They are made inside a lambda, so the
    // pixels are fetched only when the sample is asked for.
    Steps::Sample("SaveImageOrNotMenu", [] { return Args{Pictures::Pixels("BuildBG/1"), 1}; });
    Templates::Register<IndoorSpawn>("IndoorSpawn");
    Templates::Register<CatPatrolManager>("CatPatrolManager");
    Templates::Register<PartrolDot>("PartrolDot");
    Templates::Register<VisitorCat>("VisitorCat");
    Templates::Register<VisitorCatLeaveTip>("VisitorCatLeaveTip");
    Steps::Sample("Indoor/VisitorCatLeaveTip", [] {
        // The tip gets no arguments; what it needs is a visit under way, so the sample starts one
        // first.
        CatVisit::Start(3);
        return Args{};
    });
    Templates::Register<MiniGameBallManager>("MiniGameBallManager");
    Templates::Register<RoomCare>("RoomCare");
    Templates::Register<RoomScrollUtil>("RoomScrollUtil");
    Templates::Register<CatWordsManager>("CatWordsManager");
    Templates::Register<FeedMenu>("FeedMenu");
    Templates::Register<GrowingUpMenu>("GrowingUpMenu");
    Steps::Sample(UIConstant::UI_Menu_GrowingUp, [] {
        // The input goes through two shared IndoorManager fields instead of Args. Running this
        // sample therefore overwrites whatever cat and food were set there.
        IndoorManager::CatToInviteOrFeed = 1;
        IndoorManager::CurFoodToFeed = "8_1";
        return Args{};
    });
    Templates::Register<CatArrangeMenu>("CatArrangeMenu");
    Templates::Register<IndoorTouchManager>("IndoorTouchManager");
    Templates::Register<GuestPatrolManager>("GuestPatrolManager");
    Templates::Register<GuestGo>("GuestGo");
    Templates::Register<IndoorEffects>("IndoorEffects");
    Templates::Register<PopularityAnimator>("PopularityAnimator");
    Templates::Register<PromotionManager>("PromotionManager");
    // The same scene value that the loading handler above tests for.
    GameScene::Install<Indoor_Manager>(Scene::Indoor, "Indoor");
}
