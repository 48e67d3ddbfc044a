/*
 * Plays the news of a coming shutdown through both ways it can arrive, as event 6701 while the
 * game runs and inside the snapshot after a login. The tip must outlive a scene change and go when
 * the time is 0 or when a fresh snapshot takes the altered one's place.
 */
#include "core/DateUtils.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Scenes.h"
#include "engine/Text.h"
#include "support/ServerGame.h"

class ServerPlayerDataTest : public ServerGame {};

TEST_F(ServerPlayerDataTest, AComingShutdownIsAnnouncedAndWithdrawn) {
    const auto announce = [](std::int64_t time) { QEventSystem::GetInstance().Send(6701, Json::object({{"shutdownTime", std::to_string(time)}})); };
    Login();
    EXPECT_FALSE(Shown("CommonShutdownTip"));
    announce(DateUtils::GetNowTimeUnix() + 120);
    Advance(0.1);
    EXPECT_EQ(Need("CommonShutdownTip/Content/LeftTime/Text").Get<Text>()->GetText(), "剩余2分0秒");
    SceneManager::GoScene(Scene::Indoor);
    Scenes::Load(1);
    Advance(0.1);
    EXPECT_TRUE(Shown("HotelMenu"));
    EXPECT_TRUE(Shown("CommonShutdownTip"));
    // A time of 0 takes the tip down within the call: no frame runs before the check.
    announce(0);
    EXPECT_FALSE(Shown("CommonShutdownTip"));
    server->badNetwork = [](std::vector<std::string>& pages) {  // the snapshot tells it too
        const Json data = Json::object({{"serverPD", Json::object({{"shutdownTime", DateUtils::GetNowTimeUnix() + 60}})}});
        // Fourth page of four, so its header starts with 4#4 and its type ends in 4.
        pages[3] = MyProtoBufDataUtils::IMessageSerializeToSend(IMessage{"ProtoBufData.ProtocolType_10000004", Json::object({{"msgPD", "4#4#0"}, {"data", data}})});
    };
    Relaunch();
    Choose();
    Login();
    EXPECT_TRUE(Shown("CommonShutdownTip"));
    server->badNetwork = nullptr;                // withdrawn while nobody could hear it
    Session().RefreshSnapshot();
    Advance(1);
    EXPECT_FALSE(Shown("CommonShutdownTip"));
}
