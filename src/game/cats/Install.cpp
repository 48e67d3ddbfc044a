/*
 * Makes the cat features known to the rest of the game: the tables, the player's data, the
 * components that are created by name, and sample arguments for some menus. Nothing is loaded or
 * opened in this code itself; it hands types, names and functions to the managers, which use them
 * later. A new cat table, data class or component needs its line here.
 */
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/building/IndoorManager.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/CatPage_Tag.h"
#include "game/cats/CatSpeakLoader.h"
#include "game/cats/CatSteps.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CatsNoteBookMenu.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/CommonCatLevelUpMenu.h"
#include "game/cats/CommonCatTagMenu.h"
#include "game/cats/CommonWelcomeCat.h"
#include "game/cats/DiaryPlayerData.h"
#include "game/cats/FatCatLoader.h"
#include "game/cats/InteractionCatsData.h"
#include "game/cats/LoveTip.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/UIClosenessProgress.h"
#include "game/cats/menus/BathMenu.h"
#include "game/cats/menus/CatLevelUpAniRewardItem.h"
#include "game/cats/menus/CatLevelUpMenu.h"
#include "game/cats/menus/CatListBar.h"
#include "game/cats/menus/CatPreviewMenu.h"
#include "game/cats/menus/CatStarUpMenu.h"
#include "game/cats/menus/QuickStarUpResultMenu.h"
#include "game/cats/page/CatPageMenu.h"
#include "game/cats/page/CatPageSecretPage.h"
#include "game/cats/page/CatPageTabs.h"
#include "ui/menus/UIConstant.h"

void InstallCats() {
    // The name is a string beside the type, so renaming a class doesn't rename its template.
    // Whoever asks for it by name depends on that string.
    Templates::Register<CommonCatTagMenu>("CommonCatTagMenu");
    Templates::Register<CommonCatLevelUpMenu>("CommonCatLevelUpMenu");
    GameDataManager::Install<CatsExcelLoader>();
    GameDataManager::Install<CatsInfoLoader>();
    GameDataManager::Install<CatDressLoader>();
    GameDataManager::Install<CatInteractionLoader>();
    GameDataManager::Install<CatSpeakLoader>();
    GameDataManager::Install<CatWordsLoader>();
    // PlayerCatsData looks this table up with FindTable and copes without it: no cat then counts
    // as fat, and no good meals are counted.
    GameDataManager::Install<FatCatLoader>();
    // The diaries draw their events and attitudes from this table and get their text from it.
    GameDataManager::Install<DiaryLoader>();
    PlayerDataManager::Install<PlayerCatsData>();
    // Its InitData does nothing, so being installed doesn't fill its notes; that takes a call of
    // read().
    PlayerDataManager::Install<InteractionCatsData>();
    PlayerDataManager::Install<DiaryPlayerData>();
    Templates::Register<CatLevelUpAniRewardItem>("CatLevelUpAniRewardItem");
    Templates::Register<CatPage_Tag>("CatPage_Tag");
    Templates::Register<CommonWelcomeCat>("CommonWelcomeCat");
    Templates::Register<CatListBar>("CatListBar");
    Templates::Register<CatsNoteBookMenu>("CatsNoteBookMenu");
    Templates::Register<CatCard_Note>("CatCard_Note");
    Templates::Register<CatCard_Manual>("CatCard_Manual");
    Templates::Register<ChooseACatMenu>("ChooseACatMenu");
    Templates::Register<BathMenu>("BathMenu");
    Templates::Register<LoveTip>("LoveTip");
    Templates::Register<BathCat>("BathCat");
    Templates::Register<CatCard_Choose>("CatCard_Choose");
    Templates::Register<CatPageMenu>("CatPageMenu");
    Templates::Register<CatPageRewards>("CatPageRewards");
    Templates::Register<CatPageSkills>("CatPageSkills");
    Templates::Register<CatPageSecretPage>("CatPageSecretPage");
    // Samples are given as functions, so the arguments are built anew at each call. Their number,
    // order and types have to be kept in step with what the menu reads.
    Steps::Sample(UIConstant::UI_Menu_CatPage, [] { return Args{1, true, false, false, std::vector{1, 2, 3}}; });
    Templates::Register<CatStarUpMenu>("CatStarUpMenu");
    Templates::Register<CatStarUpTip2_0>("CatStarUpTip2_0");
    Templates::Register<QuickStarUpResultMenu>("QuickStarUpResultMenu");
    Templates::Register<CatStarUpResultCard>("CatStarUpResultCard");
    Templates::Register<CatLevelUpMenu>("CatLevelUpMenu");
    Templates::Register<CatPreviewMenu>("CatPreviewMenu");
    Templates::Register<UIClosenessProgress>("UIClosenessProgress");
    Steps::Sample(UIConstant::UI_Box_CatPreview, [] { return Args{std::string("12")}; });
    Steps::Sample(UIConstant::UI_Menu_CatStarUp, [] { return Args{1}; });
    // The element type is spelled out because a vector deduced from bare literals would hold
    // character pointers instead of strings.
    Steps::Sample(UIConstant::UI_Menu_QuickStarUpResult, [] { return Args{std::vector<std::string>{"1#2", "5#3", "7#5"}, 0}; });
    Steps::Sample(UIConstant::UI_Menu_CatLevelUp, [] {
        // This sample passes no arguments and names cat 1 through a static member instead. That is
        // a side effect: the value stays set after the arguments have been made.
        IndoorManager::CatToInviteOrFeed = 1;
        return Args{};
    });
    Steps::Sample(UIConstant::UI_Menu_ChooseACat, [] { return Args{PickCatSrcType::MenuType_ChoosACat, 0, 3, 1, std::vector{1, 0, 0}, "A"}; });
    AddCatSteps();
}
