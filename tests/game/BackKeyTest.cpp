// The phone's back key closes what lies in front, and nothing below it.
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "support/ServerGame.h"
#include "ui/popups/UINewsBox.h"

class BackKeyTest : public ServerGame {};

TEST_F(BackKeyTest, APopUpWithOneButtonClosesAlone) {
    Login();
    ASSERT_TRUE(Steps::Run("open ItemBagMenu"));
    // Each pop-up goes with the call that shows it, so that both pass through the same steps.
    const std::pair<const char*, std::function<void()>> popUps[] = {{"CommonMSGBox", [] { SceneManager::ShowCommonMSGBox("公告", "x"); }}, {"NewsBox", [] { PopUp<UINewsBox>().DoShow("x"); }}};
    for (const auto& [name, show] : popUps) {
        show();
        Advance(1);
        ASSERT_TRUE(Shown(name));
        App::onBack();
        Advance(1);
        EXPECT_FALSE(Shown(name)) << name;
        // One press closes one thing: the bag below the pop-up has to stay open.
        EXPECT_TRUE(Shown("ItemBagMenu")) << name;
    }
}

TEST_F(BackKeyTest, ACatsRoomIsLeftAlsoWhenItsBarsAreGone) {
    Login();
    ASSERT_TRUE(Steps::Run("open MinesLevelMenu; house quiet; house enter; wait 12"));
    // The bars have gone by themselves during the long wait. If they were still there, the test
    // would say nothing about a room without them, so it stops here.
    ASSERT_FALSE(Shown("GardenMenu/Panels/House"));
    App::onBack();
    Advance(2);
    EXPECT_FALSE(Shown("GardenMenu"));
}

TEST_F(BackKeyTest, AWindowWithinAMenuClosesBeforeTheMenu) {
    Login();
    // The menu to open, the steps that lead from there to an inner window, and the path of that
    // window. The same menu may come twice when it has two such windows.
    constexpr struct {
        const char *menu, *way, *window;
    } cases[] = {{"EggSpawnMenu", "tap EggSpawnMenu/OpenEggBag", "EggSpawnMenu/EggBag"},
                 {"ClipArt/ClipArtMenu", "tap ClipArtMenu/Content/Types/Viewport/Content/StickerTypeSelecter", "ClipArtMenu/Content/List"},
                 {"CatPage/CatPageMenu", "tap CatPageMenu/Page/Content/RightContent/More/Button", "CatPageMenu/Page/SecretPanel"},
                 {"HouseMapMenu", "tap HouseMapMenu/MenuBar/UplevelButton", "HouseMapMenu/UplevelPanel"},
                 {"NewUICollectGrid", "tap NewUICollectGrid/Stage/EnterHelpBtn", "NewUICollectGrid/GameTipMenu"},
                 {"NewUICollectGrid", "tap NewUICollectGrid/Stage/ItemBar/11_2", "NewUICollectGrid/Stage/ItemBar/Choosing"},
                 {"MopUp/MopUpMenu", "wait 4; tap MopUpMenu/RightContent/ScreenBtn", "MopUpMenu/ScreenContent"},
                 {"FameMenu", "tap FameMenu/Board/Boards/IdentityBoard/PageView/Viewport/Content/MainPage/Item_1", "FameMenu/Board/Boards/IdentityBoard/Tip_2"},
                 {"Achievement/AchievementMenu", "tap HomeContent/BtnList/Setting; wait 1; tap SettingContent/Content/BtnList/Btn_0", "BugView"}};
    for (const auto& [menu, way, window] : cases) {
        SCOPED_TRACE(menu);
        ASSERT_TRUE(Steps::Run(std::string("open ") + menu));
        ASSERT_TRUE(Steps::Run(way));
        Advance(1);
        // Without this check a window that never opened would pass as one that was closed.
        ASSERT_TRUE(Shown(window));
        App::onBack();
        Advance(1);
        EXPECT_FALSE(Shown(window));
        // The key must be used up by the window, and not bring up a question box as well.
        EXPECT_FALSE(Shown("CommonMSGBox"));
        // Menus are opened with their folder but found by their bare name: "ClipArt/ClipArtMenu"
        // is looked up as "ClipArtMenu". Without a slash rfind() gives npos, npos + 1 is 0, and
        // the whole name remains.
        EXPECT_TRUE(Shown(std::string(menu).substr(std::string(menu).rfind('/') + 1)));
    }
}
