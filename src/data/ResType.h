// The kinds of pictures and of figures, and the names of the pictures' folders below content/art.
#pragma once
#include <array>
#include <string_view>

// Numbers the kinds of pictures and of figures, and spells out each picture kind as text. No
// enumerator has a value written beside it, so its place is its number, from IndoorIcon at 0 to
// RozuzStore_Poster at 124, and resTypeNames repeats the same words in the same order. The two
// lists are tied by position alone: a kind that is added, moved or dropped in one must be changed
// at the same place in the other.
enum class ResType {
    IndoorIcon, IndoorUI, MiniGameBasic, MiniGame_Ending, MiniGame_CatchGame, MiniGame_Bomb, MiniGame_Level, Cat_Face,
    Part_Furniture, Item_AdvBonus, Suit_Icon, Adv_Card, Adv_CardUI, Adv_ItemInfo, Adv_BuffTips, TaskUI, MapIcon, PickCat_UI,
    PickCat_Level, CatLevelBg_1, SkillImg, House_HotelUpLv, House_Floor, House_HousePack, House_Dec, Gender, ATKIcon,
    Level_Left, Level_Left_2, Level_Right, Level_Big, Lang_1, Lang_2, Lang_3, Lang_4, Lang_5, Lang_6, Lang_7, Lang_8, Lang_9,
    Event, LevelPreview, CatInfoIconPack, CatInfoPack, CatSkillPack, InfoIconPack, LotteryPack, CatLotteryBG, StoreIcon,
    Store, NewStore, StorePic, Basin, Bowl, Story, StoryFace, BlockBack, Rank, CollectBG, ChestEventBG, BlockMenuPack,
    BlockSItem, Kitchen, Customer, SelectMenuPic, CollectionsCat, CollectionsCustom, FarmCollect, MinesLevel,
    MinesLevelDaily, MinesLevelDailyBG, DecPic, MainMenuHotel, BuildBG, UnlockFuncIcon, CatAniIcon, SectionUnlock, BagMenu,
    CMIcon, TimeGift, ChestEvent, CSPicPack, FurniturePack, FS_PreviewPack, ActivityPack, ActivityBGPack,
    ActivityBGSpinePack, AActUI_2, MailPack, SocialPack, SocialDetailPack, StarUpBG, DailyBonusPack, ConvertItemPack,
    AdvConvertItemPack, NPAFAQPackDir, NewMiniGameSelectBG, BMTS, HotelEventBG, HotelOutsideIcon, HotelBuildingIcon,
    HotelStreetIcon, HotelMailBoxIcon, HotelDormIcon, HotelStreet, HotelFarm, HotelTrip, HotelBgShade, CatLotteryTag,
    GardenStoreSet, GardenBackground, GardenShopUpTapeHead, AnnouncementPic, TrainSprite, GuildIcon, CatHouseFood,
    ChatStickersDir, CatHouseChatStickers, CatSecretBg, CatSecretRwdItem, CatPhotoBg, CatPhotoItem, CatTripItem, CatDecoSet,
    RozuzStore_Poster,
};

// The kinds of animated figures.
enum class SpineResType {
    // An enum of its own, so a word may stand in both without meaning the same value: CollectBG is
    // 9 here and 58 in ResType. These numbers too come from the order, so a kind put in the middle
    // shifts all behind it.
    CatSpine, NPC, CatLevelBg_2, Boss, CollectEnemy, CollectMummy, CollectMouse, CollectGhost, ActivityBG, CollectBG,
    MainMenuBG, TapEffect, GardenDeco, HotelMailBox, HotelMailBox_2, HotelDorm,
};

// Indexed by the number of a ResType: Lang_1 is 31, and entry 31 is its name. The length is
// written out, so one name too many does not compile, while one too few does and leaves an empty
// view at the end. A swapped pair goes unnoticed by the compiler as well. The views point at
// string literals, which live as long as the program.
constexpr std::array<std::string_view, 125> resTypeNames = {
    "IndoorIcon", "IndoorUI", "MiniGameBasic", "MiniGame_Ending", "MiniGame_CatchGame", "MiniGame_Bomb", "MiniGame_Level",
    "Cat_Face", "Part_Furniture", "Item_AdvBonus", "Suit_Icon", "Adv_Card", "Adv_CardUI", "Adv_ItemInfo", "Adv_BuffTips",
    "TaskUI", "MapIcon", "PickCat_UI", "PickCat_Level", "CatLevelBg_1", "SkillImg", "House_HotelUpLv", "House_Floor",
    "House_HousePack", "House_Dec", "Gender", "ATKIcon", "Level_Left", "Level_Left_2", "Level_Right", "Level_Big", "Lang_1",
    "Lang_2", "Lang_3", "Lang_4", "Lang_5", "Lang_6", "Lang_7", "Lang_8", "Lang_9", "Event", "LevelPreview",
    "CatInfoIconPack", "CatInfoPack", "CatSkillPack", "InfoIconPack", "LotteryPack", "CatLotteryBG", "StoreIcon", "Store",
    "NewStore", "StorePic", "Basin", "Bowl", "Story", "StoryFace", "BlockBack", "Rank", "CollectBG", "ChestEventBG",
    "BlockMenuPack", "BlockSItem", "Kitchen", "Customer", "SelectMenuPic", "CollectionsCat", "CollectionsCustom",
    "FarmCollect", "MinesLevel", "MinesLevelDaily", "MinesLevelDailyBG", "DecPic", "MainMenuHotel", "BuildBG",
    "UnlockFuncIcon", "CatAniIcon", "SectionUnlock", "BagMenu", "CMIcon", "TimeGift", "ChestEvent", "CSPicPack",
    "FurniturePack", "FS_PreviewPack", "ActivityPack", "ActivityBGPack", "ActivityBGSpinePack", "AActUI_2", "MailPack",
    "SocialPack", "SocialDetailPack", "StarUpBG", "DailyBonusPack", "ConvertItemPack", "AdvConvertItemPack", "NPAFAQPackDir",
    "NewMiniGameSelectBG", "BMTS", "HotelEventBG", "HotelOutsideIcon", "HotelBuildingIcon", "HotelStreetIcon",
    "HotelMailBoxIcon", "HotelDormIcon", "HotelStreet", "HotelFarm", "HotelTrip", "HotelBgShade", "CatLotteryTag",
    "GardenStoreSet", "GardenBackground", "GardenShopUpTapeHead", "AnnouncementPic", "TrainSprite", "GuildIcon",
    "CatHouseFood", "ChatStickersDir", "CatHouseChatStickers", "CatSecretBg", "CatSecretRwdItem", "CatPhotoBg",
    "CatPhotoItem", "CatTripItem", "CatDecoSet", "RozuzStore_Poster",
};
