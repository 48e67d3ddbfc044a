// Constants that many features share: storage keys, item ids, sizes, and the texts of purchases and locks.
#pragma once
#include <array>
#include <string>

// The values equal the second half of the currencies' item ids below: Gold is 1 and "2_1", Crystal
// 2 and "2_2", Snapper 3 and "2_3". Renumbering one side alone breaks that match.
enum class CurrencyKind { Gold = 1, Crystal = 2, Snapper = 3 };

namespace Const {
// Keys of the local store, of the server's key-value module (Kv_) and of red dots (RD_). Some texts differ from their names:
// players' stores hold them so.
constexpr const char* Player_Prefs_Key_Login = "Player_Prefs_Key_Login";
// A key's text is the address of saved data: a changed text finds nothing of what was stored under
// the old one, while the constant's name may change freely. Two keys of one store must not share a
// text, or each would overwrite the other's value.
constexpr const char* Player_Prefs_Key_Version = "Player_Prefs_Key_Version";
constexpr const char* Player_Prefs_Key_Game = "Player_Prefs_Key_Game";
constexpr const char* Player_Prefs_Key_User = "Player_Prefs_Key_User";
constexpr const char* Player_Prefab_PlayerRealName = "Player_Prefab_PlayerRealName";
constexpr const char* Player_Prefs_Key_Temp = "Player_Prefs_Key_Temp";
constexpr const char* Player_Prefs_Key_Tutorial = "Player_Prefs_Key_Tutorial";
constexpr const char* Player_Prefs_Key_DailyEvent = "Player_Prefs_Key_DailyEvent";
constexpr const char* Player_Prefs_Key_Currency = "Player_Prefs_Key_Currency";
// Three keys are easily mixed up: MailBox here, MailInBox on the next line and Mail further down.
// Their texts differ, so each leads to a value of its own.
constexpr const char* Player_Prefs_Key_MailBox = "Player_Prefs_Key_MailBox";
constexpr const char* Player_Prefs_Key_MailInBox = "Player_Prefs_Key_MailInBox";
constexpr const char* Player_Prefs_Key_LateSend = "Player_Prefs_Key_LateSend";
constexpr const char* Player_Prefs_Key_OnSending = "Player_Prefs_Key_OnSending";
constexpr const char* Player_Prefs_Key_Inventory = "Player_Prefs_Key_Inventory";
constexpr const char* Player_Prefs_Key_Map = "Player_Prefs_Key_Map";
constexpr const char* Player_Prefs_Key_AutoAdv = "Player_Prefs_Key_AutoAdv";
constexpr const char* Player_Prefs_Key_Food = "Player_Prefs_Key_Food";
constexpr const char* Player_Prefs_Key_CatsData = "Player_Prefs_Key_CatsData";
constexpr const char* Player_Prefs_Key_InteractionData = "Player_Prefs_Key_InteractionData";
constexpr const char* Player_Prefs_Key_PotsData = "Player_Prefs_Key_PotsData";
constexpr const char* Player_Prefs_Key_TaskData = "Player_Prefs_Key_TaskData";
constexpr const char* Player_Prefs_Key_FameData = "Player_Prefs_Key_FameData";
constexpr const char* Player_Prefs_Key_Time = "Player_Prefs_Key_Time";
constexpr const char* Player_Prefs_Key_Server = "Player_Prefs_Key_Server";
constexpr const char* Player_Prefs_Key_PlacedReward = "Player_Prefs_Key_PlacedReward";
// This text is also the beginning of Player_Prefs_Key_CollectGameLevel, so look keys up whole,
// never by prefix.
constexpr const char* Player_Prefs_Key_CollectGame = "Player_Prefs_Key_CollectGame";
constexpr const char* Player_Prefs_Key_Story = "Player_Prefs_Key_Story";
constexpr const char* Player_Prefs_Key_Message = "Player_Prefs_Key_Message";
constexpr const char* Player_Prefs_Key_Sleep = "Player_Prefs_Key_Sleep";
constexpr const char* Player_Prefs_Key_Others = "Player_Prefs_Key_Others";
constexpr const char* Player_Prefs_Key_Store = "Player_Prefs_Key_Store";
constexpr const char* Player_Prefs_Key_SelectRoom = "Player_Prefs_Key_SelectRoom";
constexpr const char* Player_Prefs_Key_Lottery = "Player_Prefs_Key_Lottery";
constexpr const char* Player_Prefs_Key_Egg = "Player_Prefs_Key_Egg";
constexpr const char* Player_Prefs_Key_Rank = "Player_Prefs_Key_Rank";
constexpr const char* Player_Prefs_Key_Diary = "Player_Prefs_Key_Diary";
constexpr const char* Player_Prefs_Key_ChestEvent = "Player_Prefs_Key_ChestEvent";
constexpr const char* Player_Prefs_Key_BattlePass = "Player_Prefs_Key_BattlePass";
constexpr const char* Player_Prefs_Key_NewMiniGame = "Player_Prefs_Key_NewMiniGame";
constexpr const char* Player_Prefs_Key_KeyValue = "Player_Prefs_Key_KeyValue";
constexpr const char* Player_Prefs_Key_Barter = "Player_Prefs_Key_Barter";
constexpr const char* Player_Prefs_Key_FarmCats = "Player_Prefs_Key_FarmCats";
constexpr const char* Player_Prefs_Key_FarmTime = "Player_Prefs_Key_FarmTime";
constexpr const char* Player_Prefs_Key_Custom = "Player_Prefs_Key_Custom";
constexpr const char* Player_Prefs_Key_Shopping = "Player_Prefs_Key_Shopping";
constexpr const char* Player_Prefs_Key_Collection = "Player_Prefs_Key_Collection";
constexpr const char* Player_Prefs_Key_NewPlayerTask = "Player_Prefs_Key_NewPlayerTask";
constexpr const char* Player_Prefs_Key_HotelLevel = "Player_Prefs_Key_HotelLevel";
constexpr const char* Player_Prefs_Key_Mail = "Player_Prefs_Key_Mail";
constexpr const char* Player_Prefs_Key_Social = "Player_Prefs_Key_Social";
constexpr const char* Player_Prefs_Key_Identity = "Player_Prefs_Key_Identity";
constexpr const char* Player_Prefs_Key_Guest = "Player_Prefs_Key_Guest";
constexpr const char* Player_Prefs_Key_CatStory = "Player_Prefs_Key_CatStory";
// The same care is needed here: the keys ending in ActivityExtend and Activity_25_played begin
// with this text.
constexpr const char* Player_Prefs_Key_Activity = "Player_Prefs_Key_Activity";
constexpr const char* Player_Prefs_Key_ActivityExtend = "Player_Prefs_Key_ActivityExtend";
constexpr const char* Player_Prefs_Key_CommonRewardPool = "Player_Prefs_Key_CommonRewardPool";
constexpr const char* Player_Prefs_Key_LastCustomerData = "Player_Prefs_Key_LastCustomerData";
constexpr const char* Player_Prefs_Key_OfflineBenefits = "Player_Prefs_Key_OfflineBenefits";
constexpr const char* Player_Prefs_Key_PromotionActivity = "Player_Prefs_Key_PromotionActivity";
constexpr const char* Player_Prefs_Key_OfflineTips = "Player_Prefs_Key_OfflineTips";
constexpr const char* Player_Prefs_Key_OfflineCosts = "Player_Prefs_Key_OfflineCosts";
constexpr const char* Player_Prefs_Key_LastCreateShoppingTime = "Player_Prefs_Key_LastCreateShoppingTime";
constexpr const char* Player_Prefs_Key_OfflineCustomType = "Player_Prefs_Key_OfflineCustomType";
constexpr const char* Player_Prefs_Key_CatArrangeMenu = "Player_Prefs_Key_CatArrangeMenu";
constexpr const char* Player_Prefs_Key_FurnitureRefreshData = "Player_Prefs_Key_FurnitureRefreshData";
constexpr const char* Player_Prefs_Key_CollectGameLevel = "Player_Prefs_Key_CollectGameLevel";
constexpr const char* Player_Prefs_Key_LastEnterCollectGameLevel = "Player_Prefs_Key_LastEnterCollectGameLevel";
constexpr const char* Player_Prefs_Key_ChooseCatSetting = "Player_Prefs_Key_ChooseCatSetting";
constexpr const char* Player_Prefs_Key_Garden = "Player_Prefs_Key_Garden";
constexpr const char* Player_Prefs_Key_CatHouse = "Player_Prefs_Key_CatHouse";
// The first key here whose text starts with Player_Prefab after PlayerRealName above. The prefix
// belongs to the stored text, so it cannot be swapped for Player_Prefs_Key to make the names
// uniform.
constexpr const char* Player_Prefab_RankRwdHis = "Player_Prefab_RankRwdHis";
// The 25 is fixed text and follows no id at run time; another activity needs a key of its own.
constexpr const char* Player_Prefs_Key_Activity_25_played = "Player_Prefs_Key_Activity_25_played";
constexpr const char* Player_Prefab_HotelEvent = "Player_Prefab_HotelEvent";
constexpr const char* Player_Prefab_ClipArtSnapShot = "Player_Prefab_ClipArtSnapShot";
constexpr const char* Player_Prefab_ClipArtVersion = "Player_Prefab_ClipArtVersion";
constexpr const char* Player_Prefab_RichCatLastWatchAD = "Player_Prefab_RichCatLastWatchAD";
constexpr const char* Player_Prefab_GardenCatsListToday = "Player_Prefab_GardenCatsListToday";
constexpr const char* Player_Prefab_GardenCatsInvitedToday = "Player_Prefab_GardenCatsInvitedToday";
constexpr const char* Player_Prefab_GardenTodayShop = "Player_Prefab_GardenTodayShop";
constexpr const char* Player_Prefab_MessageBoardLastMsgTime = "Player_Prefab_MessageBoardLastMsgTime";
constexpr const char* Player_Prefab_MessageBoardLastMsgAmount = "Player_Prefab_MessageBoardLastMsgAmount";  // the number of the newest
// The odd spelling is in the stored text as well as in the name. Correcting it in the text would
// cut off the values saved so far.
constexpr const char* Player_Prefab_CathouseTripVolumn = "Player_Prefab_CathouseTripVolumn";
constexpr const char* Player_Prefab_CathouseNickNameEvent = "Player_Prefab_CathouseNickNameEvent";
constexpr const char* Player_Prefab_CathouseDailyEvent = "Player_Prefab_CathouseDailyEvent";
constexpr const char* Player_Prefab_CathouseNickName = "Player_Prefab_CathouseNickName";
constexpr const char* Player_Prefab_CathouseFirstVisit = "Player_Prefab_CathouseFirstVisit";
constexpr const char* Player_Prefab_CathouseStoryMark = "Player_Prefab_CathouseStoryMark";
constexpr const char* Player_Prefab_CathouseFavorEvent = "Player_Prefab_CathouseFavorEvent";
constexpr const char* Player_Prefab_CathouseNoteAnswer = "Player_Prefab_CathouseNoteAnswer";
constexpr const char* Player_Prefab_CathouseNoteShowAll = "Player_Prefab_CathouseNoteShowAll";
constexpr const char* Player_Prefab_CatDressedList = "Player_Prefab_CatDressedList";
constexpr const char* RD_CathousePhoto = "RD_CathousePhoto";
constexpr const char* RD_CatDress = "RD_CatDress";
constexpr const char* Player_Prefab_CathousePhotoHideFrame = "Player_Prefab_CathousePhotoHideFrame";
constexpr const char* Kv_CatMgrData = "Kv_CatMgrData";
constexpr const char* Kv_TripTimes = "Kv_TripTimes";
constexpr const char* Player_Prefab_ShowingIdleCat = "Player_Prefab_ShowingIdleCat";
// This key and the three after it have a partner with the same ending among the Kv_ keys below:
// one for the local store, one for the server's module. The prefix tells them apart, so a key of
// one must not be passed to the other.
constexpr const char* Player_Prefab_HotelBuildingDiy = "Player_Prefab_HotelBuildingDiy";
// Day, twilight and night have a key each, so the outside is stored as three separate values and
// saving one leaves the other two alone.
constexpr const char* Player_Prefab_HotelOutSideDiy_day = "Player_Prefab_HotelOutSideDiy_day";
constexpr const char* Player_Prefab_HotelOutSideDiy_twilight = "Player_Prefab_HotelOutSideDiy_twilight";
constexpr const char* Player_Prefab_HotelOutSideDiy_night = "Player_Prefab_HotelOutSideDiy_night";
constexpr const char* Kv_HotelBuildingDiy = "Kv_HotelBuildingDiy";
constexpr const char* Kv_HotelOutSideDiy_day = "Kv_HotelOutSideDiy_day";
constexpr const char* Kv_HotelOutSideDiy_twilight = "Kv_HotelOutSideDiy_twilight";
constexpr const char* Kv_HotelOutSideDiy_night = "Kv_HotelOutSideDiy_night";
// Street, mailbox and dorm have only a Kv_ key in this list, without a local partner like those
// above.
constexpr const char* Kv_HotelStreetDiy = "Kv_HotelStreetDiy";
constexpr const char* Kv_HotelMailBoxDiy = "Kv_HotelMailBoxDiy";
constexpr const char* Kv_HotelDormDiy = "Kv_HotelDormDiy";
constexpr const char* Player_Prefab_LastHotelOutSideData = "Player_Prefab_LastHotelOutSideData";
constexpr const char* Player_Prefab_WeekWeatherReporter = "Player_Prefab_WeekWeatherReporter";
constexpr const char* Player_Prefs_Key_ItemNewGetData = "Player_Prefs_Key_ItemNewGetData";
constexpr const char* Player_Prefs_Key_StoryNewGetData = "Player_Prefs_Key_StoryNewGetData";
constexpr const char* Player_Prefs_Key_FatableCatsFeedCount = "Player_Prefs_Key_FatableCatsFeedCount";
constexpr const char* Player_Prefs_Key_CatNewUnlockData = "Player_Prefs_Key_CatNewUnlockData";
constexpr const char* Player_Prefs_Key_GuestNewData = "Player_Prefs_Key_GuestNewData";
constexpr const char* Player_Prefs_Key_GuestMeetedData = "Player_Prefs_Key_GuestMeetedData";
constexpr const char* Player_Prefs_Key_FurnNewUnlock = "Player_Prefs_Key_FurnNewUnlock";
constexpr const char* Player_Prefs_Key_TempUserId = "Player_Prefs_Key_TempUserId";
// The stored text says Refs where the name says Prefs. Take the constant rather than typing the
// key by hand.
constexpr const char* Player_Prefs_Key_Achievement = "Player_Refs_Key_Achievement";
// Name and text part here: Rooms is stored under RoomDeco. Searching stored data for the
// constant's name finds nothing.
constexpr const char* Player_Prefs_Key_Rooms = "Player_Prefs_Key_RoomDeco";
// TapEffect in code, TouchEffect in the store.
constexpr const char* Player_Prefs_Key_TapEffect = "Player_Prefs_Key_TouchEffect";
// Holds the short text Player_Prefs_Key_Farm, so a later key for the farm as a whole cannot take
// it. FarmCats and FarmTime above are separate values.
constexpr const char* Player_Prefs_Key_FarmInv = "Player_Prefs_Key_Farm";
// From here through Player_Prefab_CheckActivityTime the text is the name without its
// Player_Prefab_ prefix.
constexpr const char* Player_Prefab_CurrRecommendShopItem = "CurrRecommendShopItem";
constexpr const char* Player_Prefab_ShowAccruProcessJustHaveRwd = "ShowAccruProcessJustHaveRwd";
constexpr const char* Player_Prefab_ShowCrystal2SnapperTip = "ShowCrystal2SnapperTip";
constexpr const char* Player_Prefab_ShowCrystalNotEnoughTip = "ShowCrystalNotEnoughTip";
constexpr const char* Player_Prefab_CheckedBattlePassCouponTip = "CheckedBattlePassCouponTip";
constexpr const char* Player_Prefab_CheckActivityTime = "CheckActivityTime";
// The reverse case, for this and the two visitor cat keys: the name says Player_Prefab, the stored
// text Player_Prefs_Key.
constexpr const char* Player_Prefab_CustomOrderData = "Player_Prefs_Key_CustomOrderData";
constexpr const char* Player_Prefab_VisitorCatLeaveTime = "Player_Prefs_Key_VisitorCatLeaveTime";
constexpr const char* Player_Prefab_VisitorCatStep = "Player_Prefs_Key_VisitorCatStep";
// Texts without a prefix again, down to the end of the keys.
constexpr const char* Player_Prefab_CheckedGuildMenu = "CheckedGuildMenu";
constexpr const char* Player_Prefab_GuildMessage = "GuildMessage";
constexpr const char* Player_Prefab_GuildLastMessageTime = "GuildLastMessageTime";
// A red dot's key despite the longer name: the text starts with RD_, as do those of
// RD_CathousePhoto and RD_CatDress.
constexpr const char* Player_Prefab_RD_Contribution = "RD_Contribution";
constexpr const char* Player_Prefab_MyInvitationCode = "MyInvitationCode";

// Ends with a slash, so a prefab's name is appended directly: with "Shop" it becomes
// "Prefabs/UI/Shop". A second slash would give another path.
constexpr const char* UIPrefabsDir = "Prefabs/UI/";
// An upright format close to 9 to 16: 1024 * 16 / 9 is 1820.4, here taken up to 1821. Changing one
// side alone changes the proportion.
constexpr int Standard_Width = 1024, Standard_Height = 1821;

constexpr int FameMaxLevel = 6;
constexpr float IndoorCameraSizeWidth = 0.36f, IndoorCameraSizeHeight = 0.2f;
// The length comes from the values listed, here three as for Y on the next line. Nothing ties the
// two together, so an entry added to one needs its counterpart in the other wherever both are read
// with the same index. All values need the f, since mixed types do not compile.
constexpr std::array IndoorCameraPosX{0.05f, 0.64f, 0.43f};
constexpr std::array IndoorCameraPosY{0.02f, 0.31f, 0.02f};
constexpr int MaximumClosenessPoints = 100;

// Items, as "type_id".
constexpr const char *GoldId = "2_1", *CrystalId = "2_2", *SnapperId = "2_3";
constexpr const char* CurrencyId(CurrencyKind kind) { return kind == CurrencyKind::Crystal ? CrystalId : GoldId; }
// Ids are pointers to characters, and == between two of them compares addresses, not texts; have a
// std::string on one side. The numbers have gaps, 1_2 being followed by 1_4, so an id cannot be
// computed from its neighbour.
constexpr const char *NormalTicketId = "1_1", *ShipTicketId = "1_2", *FlightTicketId = "1_4";
// The part after the underscore can have several digits: "1_25" is type 1 and id 25. Split at the
// underscore instead of counting characters.
constexpr const char *FurnLotTicketId = "1_5", *CatLotTicketId = "1_6", *CatCollectinLotTicketId = "1_25";
constexpr const char *SkipAdTicketId = "1_7", *ReNameTicketId = "1_9";
constexpr const char *CatCoin = "1_10", *AutoAdvCurrency = "1_16", *AutoAdvBigCurrency = "1_17";
constexpr const char *BattlePassRedeemTicket = "1_19", *DiscoBall = "1_8";
constexpr const char* ItemId_Apple_D = "13_1";
// Default and subscriber's title share type 20 and differ in the id alone; the avatar frames below
// do the same with type 18.
constexpr const char *ItemId_DefaultTitle = "20_1", *ItemId_SubscribeTitle = "20_9";
constexpr const char* ItemId_DefaultAvater = "19_1";
constexpr const char *ItemId_DefaultAvaterFrame = "18_1", *ItemId_SubscribeAvaterFrame = "18_3";
// Row keys, not items, which is why they have no underscore. The rename ticket thus has two ids:
// "465" as an entry of the store and "1_9" as the item ReNameTicketId. One does not work in place
// of the other.
constexpr const char *ID_StoreItem_RenameTicket = "465", *ID_StoreItem_AdSkip = "467";  // of the store's table
// The same text as SnapperId, but a constant of its own: changing either leaves the other as it
// is.
constexpr const char* AdvResId_RecipeSprt = "2_3";

// This list and the three after it have seven entries each, and each length follows from its own
// values. Code that uses one index for several of them relies on that, so add or drop an entry in
// all four. This one and the next run strictly downwards.
constexpr std::array SRangerLv{60, 50, 40, 30, 20, 10, 5};
constexpr std::array SSRangerLv{30, 20, 10, 8, 7, 5, 1};
constexpr std::array sCheckRange{5, 4, 4, 3, 3, 2, 2};
constexpr std::array ssCheckRange{3, 3, 2, 3, 2, 2, 1};
constexpr int SBuffPerMeetLv = 5, SSBuffPerMeetLv = 1;
constexpr int ChestSRangeLv = 36, ChestSSRangeLv = 6;
// Six different integers on these two lines, 10 to 60 in steps of ten. The type carries no unit,
// so look at the use before reading one as a duration.
constexpr int _catSpeakTimer = 10, _autoAdvTimer = 20, _advAnimalTimer = 30;
constexpr int _kitchenTimer = 40, _snackTimer = 50, _EggTimer = 60;
}  // namespace Const

namespace TextConst {
// Meant to follow the amount, as Format_Price puts it: 30 becomes 30元.
constexpr const char* Currency_Unit_Yuan = "元";
constexpr const char* Tip_ConfirmBuy = "确认购买";
// %0 marks where the means of payment goes. It has to survive every rewording, or the question no
// longer says what is being spent.
constexpr const char* Tip_ConfirmBuyContent = "确认使用%0购买选择的道具";
constexpr const char* Tip_SaleOut = "礼包已购买";
constexpr const char* Tip_GiftCotain = "礼包包含内容已全部获取，无需再次购买";
constexpr const char* Tip_GiftNotFound = "礼包不存在";
// The gap is marked with @ here, not with %0 as above, so the two texts cannot go through the same
// replacement.
constexpr const char* Tip_Timeleft_Format = "剩余时间 @";
constexpr const char* Tip_FuncLock = "功能未解锁o(╥﹏╥)o";
constexpr const char* Tip_FuncLock_StickerSelector = "贴纸未解锁";
// The titles of the main task and of the feature are typed out in the text. Renaming either
// elsewhere does not change them here.
constexpr const char* Tip_FuncLock_CatLottery = "前往旅行，完成主线任务“猫手不够啦”，即可解锁“召唤猫猫”功能~";

inline std::string Format_Price(const std::string& price, const std::string& unit) { return price + unit; }
// Whole amounts only: a fractional number passed here is converted to int and loses its fraction,
// 6.5 giving 6元. Pass such a price as text to the other overload.
inline std::string Format_Price(int price, const std::string& unit) { return std::to_string(price) + unit; }
}  // namespace TextConst
