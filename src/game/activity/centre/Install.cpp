/*
 * Makes the activity centre known to the rest of the game: managers and data are installed,
 * components are registered under the names of their templates, and a step is added that opens the
 * centre directly. The registered names are plain strings that have to match the templates, so
 * renaming a class does not change them, while renaming a template means changing its line here.
 * Samples pair a panel's path with arguments to open it with.
 */
#include <sstream>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/activity/centre/ActivityHostPages.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/games/TileGames.h"
#include "game/activity/gifts/GiftPages.h"
#include "game/activity/pages/AchievementPage.h"
#include "game/activity/pages/AdvertisementMenu.h"
#include "game/activity/pages/CalendarPages.h"
#include "game/activity/pages/CollectionPage.h"
#include "game/activity/pages/ConvertPage.h"
#include "game/activity/pages/GuidePages.h"
#include "game/activity/pages/InvitationPage.h"
#include "game/activity/pages/LinePage.h"
#include "game/activity/pages/PosterPages.h"
#include "game/activity/pages/RewardListPages.h"
#include "game/activity/pages/VoteRankMenu.h"
#include "game/activity/quiz/ActivityPageType_30.h"
#include "game/activity/quiz/GardenQuizStage.h"
#include "game/activity/shop/ActivityConvertMenu.h"
#include "game/activity/shop/ActivityPageType_25.h"
#include "game/activity/shop/ActivityPageType_33.h"
#include "game/activity/shop/RewardPoolShop.h"
#include "game/items/menus/ActivityExchangeMenu.h"

void InstallActivityCentre() {
    GameManager::Install<AdvertisementManager>();
    PlayerDataManager::Install<CommonRewardPoolPlayerData>();
    GameDataManager::Install<Activity_20Loader>();
    GameDataManager::Install<Activity_24Loader>();
    GameDataManager::Install<Activity_33Loader>();
    Templates::Register<ActivityMenu>("ActivityMenu");
    Templates::Register<ActivityConvertMenu>("ActivityConvertMenu");
    // The sample is keyed by the path with its folder, the registration above by the bare template
    // name. The lambda builds the arguments when it is called, not during installation; their
    // order and types matter, here a text and then a number.
    Steps::Sample("Activity/ActivityConvertMenu", [] { return Args{"103", 0}; });
    Templates::Register<ActivityRankMenu>("ActivityRankMenu");
    Steps::Sample("Activity/ActivityRankMenu", [] { return Args{1, 1}; });
    Templates::Register<AdvertisementMenu>("AdvertisementMenu");
    // The callback is owned by the GameManager and ignores the number it is given. Since
    // GetInstance stands inside the lambda, the manager is fetched when the sample is used, not
    // while things are being installed.
    Steps::Sample("Advertisement/AdvertisementMenu", [] { return Args{OwnedCall<int>(&GameManager::GetInstance(), [](int) {}), AdsEnterKind::Other}; });
    Templates::Register<ActivityBtn>("ActivityBtn");
    Templates::Register<ActivityOpeningMask>("ActivityOpeningMask");
    Templates::Register<ActivityRewardItem>("ActivityRewardItem");
    Templates::Register<ReadReward>("ReadReward");
    Templates::Register<RewardPoolShop>("RewardPoolShop");
    Templates::Register<ActivityGiftCard>("ActivityGiftCard");
    Templates::Register<Page_0_Activity_20>("Page_0_Activity_20");
    Templates::Register<Page_2_Activity_20>("Page_2_Activity_20");
    Templates::Register<Page_3_Activity_20>("Page_3_Activity_20");
    Templates::Register<Act_23_Page_Bound>("Act_23_Page_Bound");
    Templates::Register<Act_23_Page_Invite>("Act_23_Page_Invite");
    Templates::Register<GardenQuizStage>("GardenQuizStage");
    Templates::Register<ActivityMiniGameType_2>("ActivityMiniGameType_2");
    Templates::Register<ActivityMiniGameType_3>("ActivityMiniGameType_3");

    // The number that ends a name is the activity's type, by which the page's template is named,
    // so a new type needs a line of its own even where it shares a class. Types 13 to 15, 19 and
    // 34 have none here.
    Templates::Register<ActivityPageType_1>("ActivityPageType_1");
    Templates::Register<ActivityPageType_2>("ActivityPageType_2");
    Templates::Register<ActivityPageType_3>("ActivityPageType_3");
    Templates::Register<ActivityPageType_4>("ActivityPageType_4");
    Templates::Register<ActivityPageType_5>("ActivityPageType_5");
    Templates::Register<ActivityPageType_6>("ActivityPageType_6");
    Templates::Register<ActivityPageType_7>("ActivityPageType_7");
    Templates::Register<ActivityPageType_8>("ActivityPageType_8");
    Templates::Register<ActivityPageType_9>("ActivityPageType_9");
    Templates::Register<ActivityPageType_10>("ActivityPageType_10");
    Templates::Register<ActivityPageType_11>("ActivityPageType_11");
    Templates::Register<ActivityPageType_12>("ActivityPageType_12");
    // ActivityHostPage serves five types, 16, 17, 18, 21 and 26, whose contents are drawn by
    // separate views, such as ActivityMiniGameType_1, which reads the content of a type 16 row.
    Templates::Register<ActivityHostPage>("ActivityPageType_16");
    Templates::Register<ActivityHostPage>("ActivityPageType_17");
    Templates::Register<ActivityHostPage>("ActivityPageType_18");
    Templates::Register<ActivityPageType_20>("ActivityPageType_20");
    Templates::Register<ActivityHostPage>("ActivityPageType_21");
    Templates::Register<ActivityPageType_22>("ActivityPageType_22");
    Templates::Register<ActivityPageType_23>("ActivityPageType_23");
    Templates::Register<ActivityPageType_24>("ActivityPageType_24");
    Templates::Register<ActivityPageType_25>("ActivityPageType_25");
    Templates::Register<ActivityHostPage>("ActivityPageType_26");
    Templates::Register<ActivityPageType_27>("ActivityPageType_27");
    Templates::Register<ActivityPageType_28>("ActivityPageType_28");
    Templates::Register<ActivityPageType_29>("ActivityPageType_29");
    Templates::Register<ActivityPageType_30>("ActivityPageType_30");
    Templates::Register<ActivityPageType_31>("ActivityPageType_31");
    Templates::Register<ActivityPageType_32>("ActivityPageType_32");
    Templates::Register<ActivityPageType_33>("ActivityPageType_33");
    Templates::Register<ActivityPageType_35>("ActivityPageType_35");
    Templates::Register<ActivityPageType_36>("ActivityPageType_36");

    Steps::Add("activity", [](const std::string& which) {  // "activity 51", "activity 1 2": in the second centre
        std::istringstream words(which);
        std::string id;
        int group = 0;
        // With "1 2" the id is "1" and the group 2. With "51" alone the second read finds nothing
        // and group keeps its 0; a word that is not a number gives 0 too.
        words >> id >> group;
        // The id travels as text and the group as a number, so an id typed as "051" stays
        // different from "51".
        SceneManager::GetInstance().PushUIPanel("Activity/ActivityMenu", {id, group});
    });
}
