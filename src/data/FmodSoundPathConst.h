// The sound events of the game by name, so that a misspelt one does not build.
#pragma once

namespace FmodSoundPathConst {
using Path = const char*;
inline constexpr Path fmodEventPath = "event:/";

inline constexpr Path fmodFolder_AutoAdv = "event:/AutoAdv/";
inline constexpr Path fmodEvent_advProgress = "event:/AutoAdv/advProgress";
inline constexpr Path fmodEvent_findSpecialItem = "event:/AutoAdv/findSpecialItem";

inline constexpr Path fmodFolder_CollectGame = "event:/CollectGame/";
inline constexpr Path fmodEvent_switch_levelDetail = "event:/CollectGame/Switch_levelDetail";

inline constexpr Path fmodSubfolder_BonusPeriod = "event:/CollectGame/BonusPeriod/";
inline constexpr Path fmodEvent_levelCompleted = "event:/CollectGame/BonusPeriod/levelCompleted";
inline constexpr Path fmodEvent_levelFailed = "event:/CollectGame/BonusPeriod/levelFailed";

inline constexpr Path fmodSubfolder_ChestEvent = "event:/CollectGame/ChestEvent/";
inline constexpr Path fmodEvent_chestEventEnd = "event:/CollectGame/ChestEvent/chestEventEnd";
inline constexpr Path fmodEvent_loveInSound = "event:/CollectGame/ChestEvent/loveInSound";
inline constexpr Path fmodEvent_wowSound = "event:/CollectGame/ChestEvent/wowSound";

inline constexpr Path fmodSubfolder_ClearPanel = "event:/CollectGame/ClearPanel/";
inline constexpr Path fmodEvent_levelFail = "event:/CollectGame/ClearPanel/levelFail";
inline constexpr Path fmodEvent_levelWin = "event:/CollectGame/ClearPanel/levelWin";
inline constexpr Path fmodEvent_passLevel = "event:/CollectGame/ClearPanel/passLevel";

inline constexpr Path fmodSubfolder_SliderGame = "event:/CollectGame/SliderGame/";
inline constexpr Path fmodEvent_catHurt_0 = "event:/CollectGame/SliderGame/catHurt_0";
inline constexpr Path fmodEvent_catHurt_1 = "event:/CollectGame/SliderGame/catHurt_1";
inline constexpr Path fmodEvent_chestJump = "event:/CollectGame/SliderGame/chestJump";
inline constexpr Path fmodEvent_magnifierSuccess = "event:/CollectGame/SliderGame/magnifierSuccess";
inline constexpr Path fmodEvent_perfectSound = "event:/CollectGame/SliderGame/perfectSound";
inline constexpr Path fmodEvent_findCat = "event:/CollectGame/SliderGame/findCat";

inline constexpr Path fmodSubfolder_SweepGame = "event:/CollectGame/SweepGame/";
inline constexpr Path fmodEvent_bad1 = "event:/CollectGame/SweepGame/bad1";
inline constexpr Path fmodEvent_bad2 = "event:/CollectGame/SweepGame/bad2";
inline constexpr Path fmodEvent_bad3 = "event:/CollectGame/SweepGame/bad3";
inline constexpr Path fmodEvent_balloon = "event:/CollectGame/SweepGame/balloon";
inline constexpr Path fmodEvent_chestAppear = "event:/CollectGame/SweepGame/chestAppear";
inline constexpr Path fmodEvent_coinAppear = "event:/CollectGame/SweepGame/coinAppear";
inline constexpr Path fmodEvent_findFootprint = "event:/CollectGame/SweepGame/findFootprint";
inline constexpr Path fmodEvent_fishAppear = "event:/CollectGame/SweepGame/fishAppear";
inline constexpr Path fmodEvent_fishCombine = "event:/CollectGame/SweepGame/fishCombine";
inline constexpr Path fmodEvent_getItem = "event:/CollectGame/SweepGame/getItem";
inline constexpr Path fmodEvent_good1 = "event:/CollectGame/SweepGame/good1";
inline constexpr Path fmodEvent_good2 = "event:/CollectGame/SweepGame/good2";
inline constexpr Path fmodEvent_good3 = "event:/CollectGame/SweepGame/good3";
inline constexpr Path fmodEvent_tapOnBlock = "event:/CollectGame/SweepGame/tapOnBlock";

inline constexpr Path fmodFolder_DaruVodaVovLevelActivity = "event:/CollectGame/LevelActivity/";
inline constexpr Path fmodEvent_sfx_LevelActivity_bad_0 = "event:/CollectGame/LevelActivity/LevelActivity_bad_0";
inline constexpr Path fmodEvent_sfx_LevelActivity_bad_1 = "event:/CollectGame/LevelActivity/LevelActivity_bad_1";
inline constexpr Path fmodEvent_sfx_LevelActivity_bad_2 = "event:/CollectGame/LevelActivity/LevelActivity_bad_2";
inline constexpr Path fmodEvent_sfx_LevelActivity_pass_0 = "event:/CollectGame/LevelActivity/LevelActivity_pass_0";
inline constexpr Path fmodEvent_sfx_LevelActivity_pass_1 = "event:/CollectGame/LevelActivity/LevelActivity_pass_1";
inline constexpr Path fmodEvent_sfx_LevelActivity_start_0 = "event:/CollectGame/LevelActivity/LevelActivity_start_0";
inline constexpr Path fmodEvent_sfx_LevelActivity_tap_0 = "event:/CollectGame/LevelActivity/LevelActivity_tap_0";
inline constexpr Path fmodEvent_sfx_LevelActivity_tap_1 = "event:/CollectGame/LevelActivity/LevelActivity_tap_1";
inline constexpr Path fmodEvent_sfx_LevelActivity_tap_2 = "event:/CollectGame/LevelActivity/LevelActivity_tap_2";
inline constexpr Path fmodEvent_sfx_LevelActivity_tap_3 = "event:/CollectGame/LevelActivity/LevelActivity_tap_3";
inline constexpr Path fmodEvent_sfx_LevelActivity_tap_4 = "event:/CollectGame/LevelActivity/LevelActivity_tap_4";
inline constexpr Path fmodEvent_sfx_LevelActivity_tap_5 = "event:/CollectGame/LevelActivity/LevelActivity_tap_5";
inline constexpr Path fmodEvent_LevelActivity_bgm = "event:/CollectGame/LevelActivity/LevelActivity_bgm";
inline constexpr Path fmodEvent_sfx_LevelActivity_passLevel = "event:/CollectGame/LevelActivity/LevelActivity_passLevel";
inline constexpr Path fmodEvent_sfx_LevelActivity_numUp = "event:/CollectGame/LevelActivity/LevelActivity_numUp";

inline constexpr Path fmodFolder_Common = "event:/Common/";
inline constexpr Path fmodEvent_vesparo = "event:/Common/vesparo";
inline constexpr Path fmodEvent_buttonJump = "event:/Common/buttonJump";
inline constexpr Path fmodEvent_catFemale = "event:/Common/catFemale";
inline constexpr Path fmodEvent_catMale = "event:/Common/catMale";
inline constexpr Path fmodEvent_collect = "event:/Common/collect";
inline constexpr Path fmodEvent_commonBiu = "event:/Common/commonBiu";
inline constexpr Path fmodEvent_ding = "event:/Common/ding";
inline constexpr Path fmodEvent_getRewards = "event:/Common/getRewards";
inline constexpr Path fmodEvent_getRewardsJump = "event:/Common/getRewardsJump";
inline constexpr Path fmodEvent_smoke = "event:/Common/smoke";
inline constexpr Path fmodEvent_tapButton = "event:/Common/tapButton";
inline constexpr Path fmodEvent_tapExit = "event:/Common/tapExit";
inline constexpr Path fmodEvent_common_getRewards = "event:/Common/common_getRewards";
inline constexpr Path fmodEvent_commonButton_enter = "event:/Common/commonButton_enter";
inline constexpr Path fmodEvent_commonButton_back = "event:/Common/commonButton_back";
inline constexpr Path fmodEvent_common_itemBG_overturn = "event:/Common/common_itemBG_overturn";
inline constexpr Path fmodEvent_common_CT_achiBGM = "event:/Common/ct_achiBGM";
inline constexpr Path fmodEvent_common_CT_achiGoal = "event:/Common/ct_achiGoal";
inline constexpr Path fmodEvent_common_CT_cheer_1 = "event:/Common/ct_cheer_1";
inline constexpr Path fmodEvent_common_CT_cheer_2 = "event:/Common/ct_cheer_2";
inline constexpr Path fmodEvent_common_CT_loadingUp = "event:/Common/ct_loadingUp";
inline constexpr Path fmodEvent_common_CIT_open = "event:/Common/cit_open";
inline constexpr Path fmodEvent_common_CIT_close = "event:/Common/cit_close";
inline constexpr Path fmodEvent_sfx_story_talking = "event:/Common/sfx_story_talking";

inline constexpr Path fmodSubfolder_Invite = "event:/Common/Invite/";
inline constexpr Path fmodEvent_chestOpen = "event:/Common/Invite/chestOpen";
inline constexpr Path fmodEvent_getCat = "event:/Common/Invite/getCat";
inline constexpr Path fmodEvent_getCat1 = "event:/Common/Invite/getCat1";
inline constexpr Path fmodEvent_getCat2 = "event:/Common/Invite/getCat2";
inline constexpr Path fmodEvent_inviteCat = "event:/Common/Invite/inviteCat";
inline constexpr Path fmodEvent_chestOpen_2 = "event:/Common/Invite/chestOpen_2";

inline constexpr Path fmodFolder_Indoor = "event:/Indoor/";
inline constexpr Path fmodEvent_catDrink = "event:/Indoor/catDrink";
inline constexpr Path fmodEvent_catSleep = "event:/Indoor/catSleep";
inline constexpr Path fmodEvent_functionUnlock = "event:/Indoor/functionUnlock";
inline constexpr Path fmodEvent_goalReached = "event:/Indoor/goalReached";
inline constexpr Path fmodEvent_goBackToRoom = "event:/Indoor/goBackToRoom";
inline constexpr Path fmodEvent_switchFloor = "event:/Indoor/switchFloor";
inline constexpr Path fmodEvent_tipBarAppear = "event:/Indoor/tipBarAppear";
inline constexpr Path fmodEvent_dailyRewardClaimed = "event:/Indoor/dailyRewardClaimed";
inline constexpr Path fmodEvent_cleanShit = "event:/Indoor/cleanShit";
inline constexpr Path fmodEvent_fillWater = "event:/Indoor/fillWater";
inline constexpr Path fmodEvent_coin = "event:/Indoor/coin";
inline constexpr Path fmodEvent_customer_buyTip = "event:/Indoor/customer_buyTip";
inline constexpr Path fmodEvent_customer_likeTip = "event:/Indoor/customer_likeTip";

inline constexpr Path fmodSubfolder_GardenPath = "event:/Indoor/GardenPath/";
inline constexpr Path fmodEvent_gp_cancelAllItem = "event:/Indoor/GardenPath/gp_cancelAllItem";
inline constexpr Path fmodEvent_gp_cancelItem = "event:/Indoor/GardenPath/gp_cancelItem";
inline constexpr Path fmodEvent_gp_pickUpCat = "event:/Indoor/GardenPath/gp_pickUpCat";
inline constexpr Path fmodEvent_gp_putItem = "event:/Indoor/GardenPath/gp_putItem";

inline constexpr Path fmodSubfolder_ChooseLevel = "event:/Indoor/ChooseLevel/";
inline constexpr Path fmodEvent_enterLevel3 = "event:/Indoor/ChooseLevel/enterLevel3";

inline constexpr Path fmodSubfolder_DailyEvent = "event:/Indoor/DailyEvent/";
inline constexpr Path fmodEvent_dailyEventOpen = "event:/Indoor/DailyEvent/dailyEventOpen";
inline constexpr Path fmodEvent_dailyEventStart = "event:/Indoor/DailyEvent/dailyEventStart";

inline constexpr Path fmodSubfolder_Fame = "event:/Indoor/Fame/";
inline constexpr Path fmodEvent_achiClaimed = "event:/Indoor/Fame/achiClaimed";

inline constexpr Path fmodSubfolder_Feed = "event:/Indoor/Feed/";
inline constexpr Path fmodEvent_catEat = "event:/Indoor/Feed/catEat";

inline constexpr Path fmodSubfolder_Interact = "event:/Indoor/Interact/";
inline constexpr Path fmodEvent_catSatisfiedFemale = "event:/Indoor/Interact/catSatisfiedFemale";
inline constexpr Path fmodEvent_catSatisfiedMale = "event:/Indoor/Interact/catSatisfiedMale";
inline constexpr Path fmodEvent_touchCat = "event:/Indoor/Interact/touchCat";
inline constexpr Path fmodEvent_touchEffect = "event:/Indoor/Interact/touchEffect";

inline constexpr Path fmodSubfolder_Mission = "event:/Indoor/Mission/";
inline constexpr Path fmodEvent_catJump = "event:/Indoor/Mission/catJump";
inline constexpr Path fmodEvent_missionCompleted = "event:/Indoor/Mission/missionCompleted";

inline constexpr Path fmodSubfolder_InviteLottery = "event:/Indoor/Invite/";
inline constexpr Path fmodEvent_inviteCatSelected = "event:/Indoor/Invite/inviteCatSelected";
inline constexpr Path fmodEvent_inviteCatWaiting = "event:/Indoor/Invite/inviteCatWaiting";
inline constexpr Path fmodEvent_SC_BGM_1 = "event:/Indoor/Invite/sc_bgm_1";
inline constexpr Path fmodEvent_SC_starEffect = "event:/Indoor/Invite/sc_starEffect_1";
inline constexpr Path fmodEvent_SC_catJump_0 = "event:/Indoor/Invite/sc_catJump_0";
inline constexpr Path fmodEvent_SC_catJump_1 = "event:/Indoor/Invite/sc_catJump_1";
inline constexpr Path fmodEvent_SC_catJump_2 = "event:/Indoor/Invite/sc_catJump_2";
inline constexpr Path fmodEvent_SC_catAppear = "event:/Indoor/Invite/sc_catAppear";
inline constexpr Path fmodEvent_SC_wow = "event:/Indoor/Invite/sc_wow";
inline constexpr Path fmodEvent_SC_BGM_2 = "event:/Indoor/Invite/sc_bgm_2";
inline constexpr Path fmodEvent_SC_yeah = "event:/Indoor/Invite/sc_yeah";
inline constexpr Path fmodEvent_SC_lucky = "event:/Indoor/Invite/sc_lucky";

inline constexpr Path fmodSubfolder_MiniGame = "event:/Indoor/MiniGame/";
inline constexpr Path fmodEvent_miniGameKey = "event:/Indoor/MiniGame/miniGameKey";
inline constexpr Path fmodEvent_miniGameKeyStar = "event:/Indoor/MiniGame/miniGameKeyStar";

inline constexpr Path fmodSubfolder_NewMiniGame = "event:/Indoor/NewMiniGame/";
inline constexpr Path fmodEvent_mng_f_cake_angry = "event:/Indoor/NewMiniGame/mng_f_cake_angry";
inline constexpr Path fmodEvent_mng_f_cake_jump = "event:/Indoor/NewMiniGame/mng_f_cake_jump";
inline constexpr Path fmodEvent_mng_f_cake_notice = "event:/Indoor/NewMiniGame/mng_f_cake_notice";
inline constexpr Path fmodEvent_mng_f_cake_searching = "event:/Indoor/NewMiniGame/mng_f_cake_searching";
inline constexpr Path fmodEvent_mng_f_cake_sleep = "event:/Indoor/NewMiniGame/mng_f_cake_sleep";
inline constexpr Path fmodEvent_mng_f_cake_succeed = "event:/Indoor/NewMiniGame/mng_f_cake_succeed";
inline constexpr Path fmodEvent_mng_g_tik_1 = "event:/Indoor/NewMiniGame/mng_g_tik_1";
inline constexpr Path fmodEvent_mng_g_tik_2 = "event:/Indoor/NewMiniGame/mng_g_tik_2";
inline constexpr Path fmodEvent_mng_g_timeOver = "event:/Indoor/NewMiniGame/mng_g_timeOver";
inline constexpr Path fmodEvent_mng_g_right = "event:/Indoor/NewMiniGame/sfx_mng_g_right";
inline constexpr Path fmodEvent_mng_g_rightButton = "event:/Indoor/NewMiniGame/sfx_mng_g_rightButton";
inline constexpr Path fmodEvent_mng_g_wrong = "event:/Indoor/NewMiniGame/sfx_mng_g_wrong";
inline constexpr Path fmodEvent_mng_g_wrongButton = "event:/Indoor/NewMiniGame/sfx_mng_g_wrongButton";
inline constexpr Path fmodEvent_mng_r_countDown = "event:/Indoor/NewMiniGame/mng_r_countDown";
inline constexpr Path fmodEvent_mng_r_countDown_short = "event:/Indoor/NewMiniGame/mng_r_countDown_short";
inline constexpr Path fmodEvent_mng_r_countDown_end = "event:/Indoor/NewMiniGame/mng_r_countDown_end";
inline constexpr Path fmodEvent_mng_r_curtain = "event:/Indoor/NewMiniGame/mng_r_curtain";
inline constexpr Path fmodEvent_mng_r_end = "event:/Indoor/NewMiniGame/mng_r_end";
inline constexpr Path fmodEvent_mng_r_timesUp = "event:/Indoor/NewMiniGame/mng_r_timesUp";

inline constexpr Path fmodSubfolder_Hall = "event:/Indoor/Hall/";
inline constexpr Path fmodEvent_sfx_cat_angry = "event:/Indoor/Hall/sfx_cat_angry";
inline constexpr Path fmodEvent_sfx_cat_levelUp = "event:/Indoor/Hall/sfx_cat_levelUp";
inline constexpr Path fmodEvent_sfx_cat_run_start = "event:/Indoor/Hall/sfx_cat_run_start";
inline constexpr Path fmodEvent_sfx_cat_runing = "event:/Indoor/Hall/sfx_cat_runing";
inline constexpr Path fmodEvent_sfx_cat_tap_runing = "event:/Indoor/Hall/sfx_cat_tap_runing";
inline constexpr Path fmodEvent_sfx_catchCat_end = "event:/Indoor/Hall/sfx_catchCat_end";
inline constexpr Path fmodEvent_sfx_catchCat_start = "event:/Indoor/Hall/sfx_catchCat_start";
inline constexpr Path fmodEvent_sfx_customer_tapAngry_1 = "event:/Indoor/Hall/sfx_customer_tapAngry_1";
inline constexpr Path fmodEvent_sfx_customer_tapAngry_2 = "event:/Indoor/Hall/sfx_customer_tapAngry_2";
inline constexpr Path fmodEvent_sfx_customer_tapOn_1 = "event:/Indoor/Hall/sfx_customer_tapOn_1";
inline constexpr Path fmodEvent_sfx_customer_tapOn_2 = "event:/Indoor/Hall/sfx_customer_tapOn_2";
inline constexpr Path fmodEvent_sfx_sell_bonus = "event:/Indoor/Hall/sfx_sell_bonus";
inline constexpr Path fmodEvent_sfx_sell_normal = "event:/Indoor/Hall/sfx_sell_normal";
inline constexpr Path fmodEvent_sfx_sell_tips = "event:/Indoor/Hall/sfx_sell_tips";
inline constexpr Path fmodEvent_sfx_tool_play = "event:/Indoor/Hall/sfx_tool_play";

inline constexpr Path fmodFolder_MainBGM = "event:/MainBGM/";
inline constexpr Path fmodEvent_login = "event:/MainBGM/login";
inline constexpr Path fmodEvent_bgm_welcome_2 = "event:/MainBGM/bgm_welcome_2";
inline constexpr Path fmodEvent_chestEvent_1 = "event:/MainBGM/chestEvent_1";
inline constexpr Path fmodEvent_chestEvent_2 = "event:/MainBGM/chestEvent_2";
inline constexpr Path fmodEvent_disco = "event:/MainBGM/disco";
inline constexpr Path fmodEvent_hotel = "event:/MainBGM/hotel";
inline constexpr Path fmodEvent_hotelMainMenu = "event:/MainBGM/hotelMainMenu";
inline constexpr Path fmodEvent_kitchen = "event:/MainBGM/kitchen";
inline constexpr Path fmodEvent_map_1 = "event:/MainBGM/map_1";
inline constexpr Path fmodEvent_miniGame = "event:/MainBGM/miniGame";
inline constexpr Path fmodEvent_trip = "event:/MainBGM/trip";
inline constexpr Path fmodEvent_inviteCatBGM = "event:/MainBGM/inviteCat";
inline constexpr Path fmodEvent_levelUp = "event:/MainBGM/levelUp";
inline constexpr Path fmodEvent_fever = "event:/MainBGM/fever";
inline constexpr Path fmodEvent_hotSpring = "event:/MainBGM/hotSpring";
inline constexpr Path fmodEvent_miniG_fg_1 = "event:/MainBGM/miniG_fg_1";
inline constexpr Path fmodEvent_miniG_fg_2 = "event:/MainBGM/miniG_fg_2";
inline constexpr Path fmodEvent_mng_guess = "event:/MainBGM/mng_guess";
inline constexpr Path fmodEvent_mng_r = "event:/MainBGM/mng_r";
inline constexpr Path fmodEvent_gp_gardenPath_1 = "event:/MainBGM/gp_gardenPath_1";
inline constexpr Path fmodEvent_cd_room_1 = "event:/MainBGM/cd_room_1";
inline constexpr Path fmodEvent_cd_room_2 = "event:/MainBGM/cd_room_2";
inline constexpr Path fmodEvent_redBeanBGM = "event:/MainBGM/redBeanBGM";
inline constexpr Path fmodEvent_bgm_QuickSubscribeMenu = "event:/MainBGM/bgm_iapd";

inline constexpr Path fmodFolder_Tutorial = "event:/Tutorial/";
inline constexpr Path fmodEvent_hotelDialog = "event:/Tutorial/hotelDialog";
inline constexpr Path fmodEvent_story_badGuys = "event:/Tutorial/story_badGuys";
inline constexpr Path fmodEvent_story_kittyTwisterBar = "event:/Tutorial/story_kittyTwisterBar";
inline constexpr Path fmodEvent_MB_Finish = "event:/Tutorial/mb_finish";

inline constexpr Path fmodFolder_Hotel = "event:/Hotel/";
inline constexpr Path fmodEvent_hotel_readyToUpgrade = "event:/Hotel/hotel_readyToUpgrade";
inline constexpr Path fmodEvent_luckyCat_tap_1 = "event:/Hotel/luckyCat_tap_1";
inline constexpr Path fmodEvent_hotel_upgrade = "event:/Hotel/hotel_upgrade";
inline constexpr Path fmodEvent_hotel_upgradeBGM = "event:/Hotel/hotel_upgradeBGM";
inline constexpr Path fmodEvent_scene_night = "event:/Hotel/scene_night";
inline constexpr Path fmodEvent_hotSpring_on = "event:/Hotel/hotSpring_on";

inline constexpr Path fmodFolder_Farm = "event:/Farm/";
inline constexpr Path fmodEvent_kitchen_finish = "event:/Farm/kitchen_finish";
inline constexpr Path fmodEvent_kitchen_cooking = "event:/Farm/kitchen_cooking";
inline constexpr Path fmodEvent_kitchen_button_unlock = "event:/Farm/kitchen_button_unlock";
inline constexpr Path fmodEvent_kitchen_button_getRewards = "event:/Farm/kitchen_button_getRewards";
inline constexpr Path fmodEvent_kitchen_button_upgrade = "event:/Farm/kitchen_button_upgrade";

inline constexpr Path fmodFolder_DorAderorozo = "event:/DorAderorozo/";
inline constexpr Path fmodEvent_cd_travel_1 = "event:/DorAderorozo/cd_travel_1";
inline constexpr Path fmodEvent_cd_travel_tap_1_1 = "event:/DorAderorozo/cd_travel_tap_1_1";
inline constexpr Path fmodEvent_cd_travel_tap_1_2 = "event:/DorAderorozo/cd_travel_tap_1_2";
inline constexpr Path fmodEvent_cd_travel_2 = "event:/DorAderorozo/cd_travel_2";
inline constexpr Path fmodEvent_cd_travel_3 = "event:/DorAderorozo/cd_travel_3";
inline constexpr Path fmodEvent_cd_travel_tap_3_1 = "event:/DorAderorozo/cd_travel_tap_3_1";
inline constexpr Path fmodEvent_cd_travel_tap_3_2 = "event:/DorAderorozo/cd_travel_tap_3_2";
inline constexpr Path fmodEvent_cd_shop_1 = "event:/DorAderorozo/cd_shop_1";
inline constexpr Path fmodEvent_cd_cleanShit = "event:/DorAderorozo/cd_cleanShit";
inline constexpr Path fmodEvent_cd_cleanShit_1 = "event:/DorAderorozo/cd_cleanShit_1";
inline constexpr Path fmodEvent_cd_cleanShit_2 = "event:/DorAderorozo/cd_cleanShit_2";
inline constexpr Path fmodEvent_cd_im_iconFlip = "event:/DorAderorozo/cd_im_iconFlip";
inline constexpr Path fmodEvent_cd_im_loading = "event:/DorAderorozo/cd_im_loading";
inline constexpr Path fmodEvent_cd_im_success = "event:/DorAderorozo/cd_im_success";
inline constexpr Path fmodEvent_cd_invite_bgm = "event:/DorAderorozo/cd_invite";
inline constexpr Path fmodEvent_cd_betterMoodEffect = "event:/DorAderorozo/cd_betterMoodEffect";
inline constexpr Path fmodEvent_cd_catDrink = "event:/DorAderorozo/cd_catDrink";
inline constexpr Path fmodEvent_cd_catEat = "event:/DorAderorozo/cd_catEat";
inline constexpr Path fmodEvent_sfx_cd_cleanShit = "event:/DorAderorozo/sfx_cd_cleanShit";
inline constexpr Path fmodEvent_cd_frendshipLvUp = "event:/DorAderorozo/cd_frendshipLvUp";
inline constexpr Path fmodEvent_cd_lightOff = "event:/DorAderorozo/cd_lightOff";
inline constexpr Path fmodEvent_cd_lightOn = "event:/DorAderorozo/cd_lightOn";
inline constexpr Path fmodEvent_cd_numAddUp = "event:/DorAderorozo/cd_numAddUp";
inline constexpr Path fmodEvent_cd_putFood = "event:/DorAderorozo/cd_putFood";
inline constexpr Path fmodEvent_cd_putWater = "event:/DorAderorozo/cd_putWater";
inline constexpr Path fmodEvent_tapOnCat = "event:/DorAderorozo/tapOnCat";
inline constexpr Path fmodEvent_sfx_bubbleTip = "event:/DorAderorozo/sfx_bubbleTip";
inline constexpr Path fmodEvent_sfx_cd_getItem = "event:/DorAderorozo/sfx_cd_getItem";
inline constexpr Path fmodEvent_sfx_cd_moodPromote = "event:/DorAderorozo/sfx_cd_moodPromote";
inline constexpr Path fmodEvent_sfx_cdsm_allCollect = "event:/DorAderorozo/sfx_cdsm_allCollect";
inline constexpr Path fmodEvent_sfx_cdsm_collect = "event:/DorAderorozo/sfx_cdsm_collect";
inline constexpr Path fmodEvent_sfx_cdsm_page_1 = "event:/DorAderorozo/sfx_cdsm_page_1";
inline constexpr Path fmodEvent_sfx_cdsm_page_2 = "event:/DorAderorozo/sfx_cdsm_page_2";
inline constexpr Path fmodEvent_sfx_cdt_cat_notice = "event:/DorAderorozo/sfx_cdt_cat_notice";
inline constexpr Path fmodEvent_sfx_cdt_photo_end = "event:/DorAderorozo/sfx_cdt_photo_end";
inline constexpr Path fmodEvent_sfx_cdt_photo_get_1 = "event:/DorAderorozo/sfx_cdt_photo_get_1";
inline constexpr Path fmodEvent_sfx_cdt_photo_get_2 = "event:/DorAderorozo/sfx_cdt_photo_get_2";
inline constexpr Path fmodEvent_sfx_cdt_photo_take = "event:/DorAderorozo/sfx_cdt_photo_take";
inline constexpr Path fmodEvent_sfx_cat_voice_1 = "event:/DorAderorozo/cat_voice_1";
inline constexpr Path fmodEvent_sfx_cat_voice_2 = "event:/DorAderorozo/cat_voice_2";
inline constexpr Path fmodEvent_sfx_cat_voice_3 = "event:/DorAderorozo/cat_voice_3";
inline constexpr Path fmodEvent_sfx_cat_voice_4 = "event:/DorAderorozo/cat_voice_4";
inline constexpr Path fmodEvent_sfx_cat_voice_5 = "event:/DorAderorozo/cat_voice_5";
inline constexpr Path fmodEvent_sfx_cat_voice_6 = "event:/DorAderorozo/cat_voice_6";
inline constexpr Path fmodEvent_sfx_cat_voice_7 = "event:/DorAderorozo/cat_voice_7";
inline constexpr Path fmodEvent_sfx_cat_voice_8 = "event:/DorAderorozo/cat_voice_8";
inline constexpr Path fmodEvent_sfx_cat_voice_9 = "event:/DorAderorozo/cat_voice_9";
inline constexpr Path fmodEvent_sfx_cat_voice_10 = "event:/DorAderorozo/cat_voice_10";

inline constexpr Path fmodFolder_DorAderorozo_rb = "event:/DorAderorozo/RedBean/";
inline constexpr Path fmodEvent_sfx_bean_voice_drink = "event:/DorAderorozo/RedBean/sfx_bean_voice_drink";
inline constexpr Path fmodEvent_sfx_bean_voice_eat = "event:/DorAderorozo/RedBean/sfx_bean_voice_eat";
inline constexpr Path fmodEvent_sfx_bean_voice_equip_1 = "event:/DorAderorozo/RedBean/sfx_bean_voice_equip_1";
inline constexpr Path fmodEvent_sfx_bean_voice_hungry = "event:/DorAderorozo/RedBean/sfx_bean_voice_hungry";
inline constexpr Path fmodEvent_sfx_bean_voice_run = "event:/DorAderorozo/RedBean/sfx_bean_voice_run";
inline constexpr Path fmodEvent_sfx_bean_voice_sleep = "event:/DorAderorozo/RedBean/sfx_bean_voice_sleep";
inline constexpr Path fmodEvent_sfx_bean_voice_walk = "event:/DorAderorozo/RedBean/sfx_bean_voice_walk";

inline constexpr Path fmodFolder_Chapter = "event:/Chapter/";
inline constexpr Path fmodEvent_sfx_bean_s_1 = "event:/Chapter/sfx_bean_s_1";
inline constexpr Path fmodEvent_sfx_bean_s_2 = "event:/Chapter/sfx_bean_s_2";
inline constexpr Path fmodEvent_sfx_bean_s_3 = "event:/Chapter/sfx_bean_s_3";

inline constexpr Path fmodFolder_BattlePass = "event:/BattlePass/";
inline constexpr Path fmodEvent_sfx_bp_unlock = "event:/BattlePass/bp_unlock";
}  // namespace FmodSoundPathConst
