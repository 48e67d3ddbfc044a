// Names of menus and pop-ups. Two names of one value open the same menu: the menu stack goes by the value.
#pragma once

namespace UIConstant {
// Screens.
constexpr const char* UI_CollectGrid = "UICollectGrid";
// The same value as UI_Menu_NewIndoor, so both names lead to one entry in UIManager's dictionary
// and to one menu object.
constexpr const char* UI_Indoor = "NewIndoor/NewUIIndoorMenu";
// A menu's value is a path below "UI/": UIManager looks for this one as the template "UI/UIStart".
constexpr const char* UI_Start = "UIStart";
constexpr const char* UI_Option = "UIOption";
constexpr const char* UI_Login = "UILogin";
constexpr const char* UI_Setting = "UISetting";

// Menus, below the folder of the UI templates.
constexpr const char* UI_Menu_NewIndoor = "NewIndoor/NewUIIndoorMenu";
constexpr const char* UI_Menu_Advanture = "UIAdvanture";
// UIManager::PauseByTutorial opens this one when the story that plays is a lesson. It stands on no
// stack then, and PopTutorial closes it.
constexpr const char* UI_Menu_Tutorial = "TutorialMenu";
// The counterpart of UI_Menu_Tutorial for a story that is no lesson; PauseByTutorial and
// PopTutorial handle it in the same way.
constexpr const char* UI_Menu_NewStory = "NewStoryMenu";
constexpr const char* UI_Menu_NewStore = "NewStoreMenu";
constexpr const char* UI_Menu_Hotel = "HotelMenu";
constexpr const char* UI_Menu_MinesLevel = "MinesLevelMenu";
constexpr const char* UI_Menu_ChooseACat = "ChooseACatMenu";
constexpr const char* UI_Menu_Kitchen = "KitchenMenu";
constexpr const char* UI_Menu_Feed = "FeedMenu";
constexpr const char* UI_Menu_GrowingUp = "GrowingUpMenu";
constexpr const char* UI_Menu_CatsNoteBook = "CatsNoteBookMenu";
// The folder belongs to the menu's identity but not to its object's name: Name_UI keeps the whole
// path, while the object is called "CatPageMenu".
constexpr const char* UI_Menu_CatPage = "CatPage/CatPageMenu";
constexpr const char* UI_Menu_ItemBag = "ItemBagMenu";
// Logs, statistics and story triggers carry the value, not the constant's name: the trigger here
// is "9#Achievement/AchievementMenu".
constexpr const char* UI_Menu_Fame = "Achievement/AchievementMenu";
constexpr const char* UI_Menu_DailyRwd = "DailyRwdMenu";
constexpr const char* UI_Menu_SubscribeRwd = "SubscribeRwdMenu";
constexpr const char* UI_Menu_SubscribeUnlock = "SubscribeUnlockMenu";
constexpr const char* UI_Menu_HouseMap = "HouseMapMenu";
constexpr const char* UI_Menu_Uplevel = "UplevelMenu";
constexpr const char* UI_Menu_UplevelTip = "UplevelTipMenu";
constexpr const char* UI_Menu_Decoration = "DecorationMenu";
constexpr const char* UI_Menu_FurnLottery = "FurnLotteryMenu";
constexpr const char* UI_Menu_CatsLottery = "Lottery/CatsLotteryMenu";
constexpr const char* UI_Menu_CatsLotteryConfirm = "Lottery/LotteryConfirmMenu";
constexpr const char* UI_Menu_FurnCollect = "FurnCollectionMenu";
constexpr const char* UI_Menu_LotteryResultBox = "LotteryResultsBox";
constexpr const char* UI_Menu_EggMenu = "EggSpawnMenu";
constexpr const char* UI_Menu_EggSpawnResultMenu = "EggSpawnResultBag";
constexpr const char* UI_Menu_LotPoolBagMenu = "Lottery/LotPoolBag";
constexpr const char* UI_Menu_Rank = "RankMenu";
constexpr const char* UI_Menu_RankReward = "RankRewardMenu";
constexpr const char* UI_Menu_LeavingMessage = "LeavingMessageMenu";
constexpr const char* UI_Menu_AdventureMap = "AutoAdv/AdventureMapMenu";
constexpr const char* UI_Menu_CityInfo = "AutoAdv/CityInfoMenu";
constexpr const char* UI_Menu_AutoAdvRwdExchange = "AutoAdv/AutoAdvRwdExchangeMenu";
constexpr const char* UI_Menu_ClipArt = "ClipArt/ClipArtMenu";
constexpr const char* UI_Menu_MiniGame = "MiniGameMenu";
constexpr const char* UI_Menu_RichCat = "RichCat/RichCatMenu";
constexpr const char* UI_GetAdTicketMenu = "RichCat/GetAdTicketMenu";
constexpr const char* UI_Menu_SetNickName = "SetNickNameMenu";
// Another menu than UI_CollectGrid: names are compared as whole paths, so a similar ending doesn't
// make them equal.
constexpr const char* UI_Menu_LevelActivityUICollectGrid = "Activity/ActivityLevel/LevelActivityUICollectGrid";
constexpr const char* UI_Menu_UITip = "UITipMenu";
// The template is called differently from the constant. A search for either word alone misses the
// other.
constexpr const char* UI_Menu_NewPlayerTaskInfoMenu = "NewPlayerTaskDescribeMenu";
constexpr const char* UI_Menu_Farm = "FarmVer2/FarmMenuVer2";
constexpr const char* UI_Menu_CatLevelUp = "CatPage/CatLevelUpMenu";
constexpr const char* UI_Menu_CatStarUp = "CatPage/CatStarUpMenu";
constexpr const char* UI_Menu_QuickStarUpResult = "CatPage/QuickStarUpResultMenu";
constexpr const char* UI_Menu_NewPaper = "NewPaperMenu";
constexpr const char* UI_Menu_CollectGameCotinue = "CollectGameContinueMenu";
// Folder and template share their name, and both parts are needed: the bare "FurnitureStoreMenu"
// would be looked up as "UI/FurnitureStoreMenu".
constexpr const char* UI_Menu_FurnitureStoreMenu = "FurnitureStoreMenu/FurnitureStoreMenu";
// Shares the folder with the one above but is a menu of its own, with its own object and showing.
constexpr const char* UI_Menu_NewFurnitureStore = "FurnitureStoreMenu/NewFurnitureStoreMenu";
constexpr const char* UI_Menu_TimeGiftStoreMenu = "TimeGift/TimeGiftStore";
constexpr const char* UI_Menu_CommonTicketBack = "CommonTicketBackMenu";
constexpr const char* UI_Menu_Mail = "Mail/MailMenu";
constexpr const char* UI_Menu_UserDetail = "PlayerDetailMenu";
constexpr const char* UI_Menu_Activity = "Activity/ActivityMenu";
constexpr const char* UI_Menu_ActivityRank = "Activity/ActivityRankMenu";
constexpr const char* UI_Menu_CommonTip = "Activity/CommonTipMenu";
constexpr const char* UI_Menu_Garden = "Garden/GardenMenu";
constexpr const char* UI_Menu_Bath = "Garden/Bath/BathMenu";
constexpr const char* UI_Menu_CatHouse = "CatHouse/CatHouseMenu";
constexpr const char* UI_Menu_SelectNewMiniGameMenu = "NewMiniGame/NewMiniGameSelectMenu";
constexpr const char* UI_Menu_NewMiniGameConversion = "NewMiniGame/NewMiniGameConversionMenu";
constexpr const char* UI_Menu_WoodenMen = "NewMiniGame/WoodenMen/WoodenMenMiniGameMenu";
constexpr const char* UI_Menu_GuessCat = "NewMiniGame/GuessCat/GuessCatMenu";
// The same value as UI_Menu_GuessCat. Pushing this while that one is open in front returns the
// open menu and leaves the new arguments unused.
constexpr const char* UI_Menu_Tag4 = "NewMiniGame/GuessCat/GuessCatMenu";
constexpr const char* UI_Menu_Memory = "NewMiniGame/Memory/MemoryGame";
constexpr const char* UI_Menu_CustomMiniGame = "CustomMiniGame/CustomMiniGame";
constexpr const char* UI_Menu_Collection = "Collection/CollectionMenu";
constexpr const char* UI_Menu_LotteryCollection = "Collection/LotteryCollectionMenu";
constexpr const char* UI_Menu_EventCollection = "Collection/EventCollectionMenu";
constexpr const char* UI_Menu_CustomCollection = "Collection/CustomCollectionMenu";
constexpr const char* UI_Menu_StoryCollection = "Collection/StoryCollectionMenu";
constexpr const char* UI_Menu_CatArrange = "CatArrangeMenu";
constexpr const char* UI_Menu_OffLineBenefits = "OfflineBenefitsMenu";
constexpr const char* UI_Menu_PromotionActiveCountMenu = "PromotionActivityCountMenu";
constexpr const char* UI_Menu_Convenient = "NewConvenientMenu";
constexpr const char* UI_Menu_QuickStoreMenu = "Store/QuickStoreMenu";
constexpr const char* UI_Menu_QuickSubscribeStore = "Store/QuickSubscribeStoreMenu";
constexpr const char* UI_Menu_AccruingProcess = "Store/AccruingProcessMenu";
// The constant and its template have different names; what a story trigger or a log line shows is
// the value.
constexpr const char* UI_Menu_RedBeanBuildStoreMenu = "Store/ZerEvoBuildStoreMenu";
constexpr const char* UI_Menu_BattlePass = "BattlePass/BattlePassMenu";
constexpr const char* UI_Menu_BattlePassTask = "BattlePass/BattlePassTaskMenu";
constexpr const char* UI_Menu_BattlePassRedeem = "BattlePass/BattlePassRedeemMenu";
constexpr const char* UI_Menu_BattlePassLvUpTip = "BattlePass/BattlePassLvUpTip";
// Opens the template "BattlePassDetailMenu", whose name doesn't follow the constant either.
constexpr const char* UI_Menu_BattlePassUnlockPassMenu = "BattlePass/BattlePassDetailMenu";
constexpr const char* UI_Menu_BattlePassCouponTip = "BattlePass/BattlePassCouponTip";
constexpr const char* UI_Menu_HotelDiy = "HotelDiyMenu";
constexpr const char* UI_Menu_Announcement = "Announcement/AnnouncementMenu";
constexpr const char* UI_Menu_Guild = "Guild/GuildMenu";
constexpr const char* UI_Menu_GuildRank = "Guild/GuildRankMenu";
constexpr const char* UI_Menu_GuildInfo = "Guild/GuildInfoMenu";
constexpr const char* UI_Menu_GuildShop = "Guild/GuildShopMenu";
constexpr const char* UI_Menu_GuildSearch = "Guild/GuildSearchMenu";
constexpr const char* UI_Menu_GuildCreate = "Guild/GuildCreateMenu";
constexpr const char* UI_Menu_RozuzShop = "Barter/RozuzShopMenu";
constexpr const char* UI_Menu_Crystal2Snapper = "Store/Crystal2SnapperMenu";
constexpr const char* UI_Menu_CrystalNotEnough = "Store/CrystalNotEnoughMenu";
constexpr const char* UI_Menu_HotelEvent = "HotelEvent/HotelEventMenu";

// Boxes.
constexpr const char* UI_Box_Branch = "BranchBox";
// Boxes that go through UIManager obey the same rule as menus: the value is looked up below "UI/"
// and has to match the template's path exactly.
constexpr const char* UI_Box_ItemInfo = "CommonItemInfoView";
constexpr const char* UI_Box_CatPreview = "Info/CatPreviewMenu";
constexpr const char* UI_Box_ItemInfoMini = "CommonItemInfoMini";
constexpr const char* UI_Box_CommonCostConfirmMenu = "CommonCostConfirmMenu";

// Common pop-ups, by their full template path.
constexpr const char* UI_Common_WariningTip = "Prefabs/Common/CommonWarningTip";
constexpr const char* UI_Common_WalcomeCat = "Prefabs/Common/CommonEventBoard/CommonWelcomeCat";
constexpr const char* UI_Common_CommonShutDownTip = "Prefabs/Common/CommonShutDownTip";

// Functions of the hotel screen that stories unlock.
constexpr const char* UI_Btn_GoConvenient = "GoConvenient";
// No template path but the name of a function, of the kind that storyHooks.isLocked is asked
// about. UIBase::OnTap takes such a name as its last argument and ignores the tap while it is
// locked.
constexpr const char* Func_GoActivity = "GoActivity";
constexpr const char* Func_ChangeDayNight = "ChangeDayNight";
constexpr const char* Func_MeetNewGuest = "MeetNewGuest";
// A new function needs a name that differs from the others, since the name is what the lock is
// asked with.
constexpr const char* Func_GoQuickStore = "GoQuickStore";
}  // namespace UIConstant
