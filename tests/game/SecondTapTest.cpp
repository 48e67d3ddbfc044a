// A finger that taps twice in the same place, sooner or later: what has only just appeared there doesn't take the second tap.
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Pointer.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/mail/MailPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "support/ServerGame.h"

// Puts the fixture on an account of the kind "month" and lets a test tap a bare place instead of a
// named object. That matters here, since the second tap must land on whatever has come to lie
// there by then.
class SecondTapTest : public ServerGame {
protected:
    SecondTapTest() { account = "month"; }
    // Takes world coordinates and feeds press and release at one screen point. No time passes in
    // it, so the caller sets the gap between two taps with Advance.
    void TapAt(Vec2 place) {
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Pointer::Feed(0, kind, Screen::FromWorld(place));
    }
    Vec2 Middle(const std::string& path) { return Need(path).WorldPosition(); }
    void OpenHouse(CatHouseMenu::Panel panel, int cat) {
        SceneManager::GetInstance().PushUIPanel("CatHouse/CatHouseMenu", {panel, cat});
        Advance(1);
    }
};

// Each case brings up a page, returns the place to tap and names the menu that must outlast both
// taps. The place comes from a function because the objects exist only after the login of that
// run.
TEST_F(SecondTapTest, BuysAndClosesNothing) {
    const std::tuple<const char*, std::function<Vec2()>, const char*> cases[] = {
        {"back from what the machine gave, above its button for ten more", [this] {
            // The results box lies over the lottery menu, so once Back has closed it a second tap
            // would fall on the menu's own button.
            Steps::Run("open FurnLotteryMenu; open LotteryResultsBox");
            return Middle("LotteryResultsBox/Back");
        }, "FurnLotteryMenu"},
        {"the price of a set of clothes", [this] {
            OpenHouse(CatHouseMenu::Panel::dressRoom, 10);
            return Need("CatHouseMenu/Content/DressRoom/rightBar/itemBar/Window/group").Child(0).Need("btn_buy").WorldPosition();
        }, "CatHouseMenu"},
        {"beside the manager of the cats' houses", [this] {
            OpenHouse(CatHouseMenu::Panel::expand, 0);
            Tap("CatHouseMenu/Content/Expand/houseSelect/btn_houseMgr");
            // A fixed world point, as the tap is meant to miss the dialog and no object there
            // could be asked for its position.
            return Vec2{-470, 0};
        }, "CatHouseMenu"},
    };
    for (const auto& [name, open, stays] : cases)
        for (const double gap : {0.2, 0.45}) {
            SCOPED_TRACE(std::string(name) + ", after " + std::to_string(gap));
            RelaunchAtServer();
            Login();
            const Vec2 place = open();
            Advance(1);
            // Looks both amounts up afresh at each call. The first reading comes after the page is
            // open, so nothing that opening it changes is counted.
            const auto money = [] { return std::pair(Data<ItemPlayerData>().GetItemAmount("2_1"), Data<ItemPlayerData>().GetItemAmount("2_2")); };
            const auto before = money();
            TapAt(place);
            Advance(gap);
            TapAt(place);
            // Leaves time for a purchase or a closing that the second tap set off to show itself
            // before the checks.
            Advance(3);
            EXPECT_EQ(money(), before);
            EXPECT_TRUE(Shown(stays));
        }
}

// Its button stays, and means the next thing.
TEST_F(SecondTapTest, AnswersNothingThatHasNotBeenRead) {
    account = server->accountKind = "hour";
    Steps::hand.stays = 0.4;
    // The last function of a case gives a number that must fall by exactly one, although two taps
    // are made: none would mean the first tap was lost, two that the second was answered as well.
    const std::tuple<const char*, std::function<Vec2()>, std::function<int()>> cases[] = {
        {"an errand is handed in", [this] {
            // With 99 of each, a second errand wouldn't fail just for want of these goods.
            for (const char* wanted : {"4_7", "4_8"}) Data<ItemPlayerData>().AddItem(wanted, 99, ItemUsage::Debug, &listener);
            SceneManager::GetInstance().PushUIPanel("Tasks/TasksMenu", {1});
            Advance(1);
            return Middle("TaskItem_0/Content/BtnState_1");
        }, [] { return static_cast<int>(Data<TaskPlayerData>().errands.size()); }},
        {"a letter is thrown away", [this] {
            // The letters are changed at the server first and fetched afterwards, so that the
            // client's list shows the new state.
            server->For(KbeConfigConst::playerID, [](Json& own) {
                for (Json& letter : own.at("pages").at("letters").items()) letter.set("state", 2);  // their gifts are taken
            });
            Data<MailPlayerData>().ReqGetAllMailMsg();
            SceneManager::GetInstance().PushUIPanel("Mail/MailMenu");
            Advance(1);
            return Middle("MailMenu/Panel/Content/RightContent/RemoveBtn");
        }, [] { return static_cast<int>(Data<MailPlayerData>().MailDic().Size()); }},
        {"a friend gets a ticket", [this] {
            SceneManager::GetInstance().PushUIPanel("SocialMenu");
            Advance(1);
            // The key is negated to fit the shared check: if it goes from 7 to 8, the number goes
            // from -7 to -8, which is one less.
            return Need("SocialMenu/Content/BG/Content/Friend/Flist/Viewport/Content").Child(0).Need("BarBG/Content/BtnList/Send").WorldPosition();
        }, [] { return -Session().Keys().GetKey(); }},
    };
    for (const auto& [name, open, left] : cases)
        for (const double gap : {0.2, 0.55, 0.8}) {
            SCOPED_TRACE(std::string(name) + ", after " + std::to_string(gap));
            // Every run begins without the old account, so an errand, letter or ticket used up in
            // one run isn't missing in the next.
            server->Erase(KbeConfigConst::playerID);
            RelaunchAtServer();
            Login();
            const Vec2 place = open();
            // Counted after the page was prepared, since preparing it adds goods or fetches
            // letters.
            const int before = left();
            TapAt(place);
            Advance(gap);
            Steps::Press(place);                   // it ends when the next thing has come
            Advance(2);
            EXPECT_EQ(left(), before - 1);
        }
}
