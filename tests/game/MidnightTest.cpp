// Menus that are open when the day turns: each says then what it says when it is opened anew.
#include <map>
#include <set>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "game/story/CatStories.h"
#include "support/ServerGame.h"

class MidnightTest : public ServerGame {
protected:
    void SetUp() override {
        account = "month";
        ServerGame::SetUp();
        Time::UseManualClock((DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + 12 * 3600) * 1000);
        Login();
    }
    static void Wait(double seconds) {             // in few frames
        for (double passed = 0; passed < seconds; passed += 0.1) App::Frame(0.1);
    }
    static void PassMidnight() {
        Time::UseManualClock((DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + DateUtils::Day - 1) * 1000);
        Wait(3);
        Session().RefreshSnapshot();               // the network was gone for a moment
        Wait(2);
    }
    static void UseUpTheDay() {
        Data<MiniGamePlayerData>().richCatEventCount = 0;
        Data<CatStoryPlayerData>().leftEnterCount = 0;
    }
    static UIBase* Open(const std::string& menu) {
        Random::Seed(1);                           // what is drawn by chance is the same each time
        return Steps::Run("open " + menu) ? SceneManager::GetInstance().GetUIBaseWithoutCreate(menu) : nullptr;
    }
    // All but what the cats in the hall say.
    static std::string Says(const UIBase& menu) {
        std::string texts;
        for (const Text* text : menu.Object().GetInChildren<Text>())
            if (text->Object().ActiveInHierarchy() && text->Object().Path().find("/RoomContent/") == std::string::npos) texts += text->Object().Path() + ": " + text->GetText() + "\n";
        return texts;
    }
};

TEST_F(MidnightTest, AnOpenMenuFollowsTheDay) {
    const std::set<std::string> ownWays = {
        "CustomerOrderMenu",                       // the guests wait while the player looks
        "SocialMenu",                              // other players live on
        "TimeGift/TimeGiftStore",                  // an offer that has ended stays
        "CatPage/CatPageMenu",                     // the cat chatters
        "Activity/ActivityLevel/LevelActivityUICollectGrid", "Advertisement/AdvertisementMenu", "UIAdvanture", "NewMiniGame/GuessCat/GuessCatMenu",  // they play on
    };
    for (const std::string& file : Files::ListContent("ui/UI")) {
        const std::string menu = file.substr(0, file.rfind('.'));
        const GameObject* form = Templates::Load("UI/" + menu);
        if (!form || !form->Get<UIBase>() || ownWays.contains(menu)) continue;
        SCOPED_TRACE(menu);
        UseUpTheDay();
        UIBase* open = Open(menu);
        ASSERT_TRUE(open);
        PassMidnight();
        if (!open->Object().ActiveSelf()) continue;  // it has left with the day
        const std::string followed = Says(*open);
        open->ExitWithoutAnim();
        ASSERT_TRUE(Open(menu));
        Wait(5);
        EXPECT_EQ(followed, Says(*open));
        open->ExitWithoutAnim();
    }
}
