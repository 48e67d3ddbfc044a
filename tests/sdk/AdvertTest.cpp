/*
 * Plays adverts through the SDK manager and checks how each request ends. A request leads to an
 * advert on the simulated phone, to the game's own advert menu or to a question about a skip
 * ticket, and the outcome returns through the listener as text that Results() hands over and
 * empties. In that text 1 means rewarded and 0 means not. The fixture logs in first, and most
 * tests then ask, tap, let time pass and read the results. Reading them in between matters,
 * because outcomes left unread would show up in the next expectation.
 */
#include "engine/Clipboard.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Scenes.h"
#include "game/activity/pages/AdvertisementMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/services/OthersPlayerData.h"
#include "support/SdkGame.h"

class AdvertTest : public SdkGame {
protected:
    void SetUp() override {
        SdkGame::SetUp();
        Login();
    }
    // With needSkip the player is first asked about spending a ticket. The 0.6 seconds give the
    // advert or the question time to appear before a test taps on it.
    void Play(bool needSkip = false) {
        Sdk().ReqPlayADS(AdsEnterKind::MiniItem, &listener, Note(), needSkip);
        Advance(0.6);
    }
};

TEST_F(AdvertTest, RewardsWhoWatchesItToTheEnd) {
    Play();
    Picture("Advert");
    Play();                                       // while it runs
    // Only the second request has ended, refused with 0. The first is still running and ends with
    // 1 five seconds later.
    EXPECT_EQ(Results(), "0 ");
    Advance(5);
    EXPECT_EQ(Results(), "1 ");
    Play();
    Tap("Phone/Advert/Close");
    EXPECT_EQ(Results(), "0 ");
}

TEST_F(AdvertTest, WhenThePhoneHasNoVideoTheGameShowsItsOwn) {
    // Uses up the phone's own adverts, since one closed early counts as used too. Results() is
    // called only to throw away each 0.
    while (Sdk().ReqIsHasAds("2")) {
        Play();
        Tap("Phone/Advert/Close");
        Results();
    }
    // The two lengths lie on either side of the thirty seconds that earn the reward. Nothing is
    // reported until the menu is closed: 28 then gives 0 and 31 gives 1.
    for (const int seconds : {28, 31}) {
        Play();
        Advance(static_cast<float>(seconds));
        EXPECT_EQ(Results(), "");
        Tap("AdvertisementMenu/Close");
        Advance(1);
        EXPECT_EQ(Results(), seconds < 30 ? "0 " : "1 ");
    }
    Play();
    Advance(1);
    Tap("AdvertisementMenu/Carousel/View/0/Btn");    // leads elsewhere, and the next one can be asked for
    Advance(1);
    EXPECT_EQ(Results(), "0 ");
    EXPECT_FALSE(Shown("AdvertisementMenu"));
}

TEST_F(AdvertTest, TheNextOfItsKindWaitsHalfAMinute) {
    auto& adverts = Manager<AdvertisementManager>();
    EXPECT_EQ(adverts.GetLeftSpace(AdsEnterKind::FarmOrder), 0);
    adverts.OnPlayAdvSuccess(AdsEnterKind::FarmOrder);
    // Ten of the thirty seconds pass, so 20 remain. After 21 more, 31 in all, the wait stands at 0
    // and not below it.
    Advance(10);
    EXPECT_EQ(adverts.GetLeftSpace(AdsEnterKind::FarmOrder), 20);
    // The wait is kept for each kind, so an advert for FarmOrder doesn't hold up ReSign.
    EXPECT_EQ(adverts.GetLeftSpace(AdsEnterKind::ReSign), 0);
    Advance(21);
    EXPECT_EQ(adverts.GetLeftSpace(AdsEnterKind::FarmOrder), 0);
}

TEST_F(AdvertTest, OneThatAReloginCutOffLeavesTheNextAlone) {
    BeSilent();
    Play();
    // Drops the open request, so the next Play() is not refused as a second one.
    Sdk().OnClear();
    Play();
    // Two answers arrive but only one result may come out: the dropped request must stay quiet,
    // and the waiting one must not end twice.
    Say(R"({"type":31,"result":1})");
    Say(R"({"type":31,"result":1})");
    EXPECT_EQ(Results(), "1 ");
}

TEST_F(AdvertTest, ATicketStandsInForIt) {
    auto& bag = Data<ItemPlayerData>();
    const int tickets = bag.GetItemAmount(Const::SkipAdTicketId);
    ASSERT_GT(tickets, 0);
    Play(true);
    Advance(0.3);
    Tap("CommonUseItemMenu/Content/DoneBtn");
    Advance(1);
    EXPECT_EQ(Results(), "1 ");
    EXPECT_EQ(bag.GetItemAmount(Const::SkipAdTicketId), tickets - 1);
    Play(true);
    Advance(0.3);
    // Declining the ticket leads on to the advert itself, and closing that early gives 0 without
    // touching the tickets.
    Tap("CommonUseItemMenu/Content/CancleBtn");
    Advance(1);
    Tap("Phone/Advert/Close");
    EXPECT_EQ(Results(), "0 ");
    Play(true);
    Advance(0.6);
    App::onBack();
    Advance(1);
    EXPECT_FALSE(Shown("Phone/Advert")) << "who goes back wants neither";
    EXPECT_FALSE(Shown("CommonUseItemMenu"));
    EXPECT_EQ(Results(), "0 ");
    // Three requests were made, but only the confirmed one cost a ticket.
    EXPECT_EQ(bag.GetItemAmount(Const::SkipAdTicketId), tickets - 1);
}

TEST_F(AdvertTest, ATicketIsSpentTogetherWithWhatItPaysFor) {
    const auto has = [](const char* item) { return Data<ItemPlayerData>().GetItemAmount(item); };
    const int skips = has(Const::SkipAdTicketId), trains = has(Const::NormalTicketId);
    const auto exchange = [this] {
        Sdk().ReqPlayADS(AdsEnterKind::CollectGameTicket, &listener, [this](const Json&) { Data<OthersPlayerData>().ReqWatchADSToGetTicket(&listener, nullptr); }, true);
        Advance(0.5);
        Tap("CommonUseItemMenu/Content/DoneBtn");
        Advance(1);
    };
    // One skip ticket becomes one normal ticket, so the sum stays the same whether both changes
    // were kept or neither. If only one survived, the sum would be off by one.
    AtEachKill(exchange, [&] { EXPECT_EQ(has(Const::SkipAdTicketId) + has(Const::NormalTicketId), skips + trains); });
    EXPECT_EQ(has(Const::NormalTicketId), trains + 1);
    server->refuses = [](const Json& request) { return request["type"].i32() == 1613; };
    exchange();
    EXPECT_EQ(has(Const::SkipAdTicketId), skips - 1) << "for nothing it is not spent";
}

TEST_F(AdvertTest, AQuestionThatItsSceneTookAlongIsAnsweredToo) {
    Play(true);
    // The question vanishes with its scene and no button was tapped. The request must still end,
    // or the Play() below would be refused.
    Scenes::Load(4);
    Advance(0.1);
    EXPECT_EQ(Results(), "0 ");
    Advance(3);
    Play();
    EXPECT_TRUE(Shown("Phone/Advert"));
}

TEST_F(AdvertTest, SharingSavesThePicture) {
    Bridge().ShareFullScreen("1", "猫", "", "", &listener, Note());
    Bridge().ShareFullScreen("2", "猫", "", "", &listener, Note());
    Advance(0.1);
    // Both were asked for at once: the one turned away reports first, then the one that succeeds.
    EXPECT_EQ(Results(), "0 1 ");
    EXPECT_TRUE(Shown("Phone/Message"));
}

TEST_F(AdvertTest, ALinkBringsACodeToTheClipboard) {
    setenv("CATHOTEL_TAPTAP_CLIENT_ID", "abc", 1);
    // The scheme is "tds" plus the client id, whatever the case of its letters, so tdsABC fits abc
    // and tdsabd does not. The value comes from code or gift and is percent-decoded: AB%2012
    // becomes "AB 12".
    const struct {
        const char *link, *code;
    } cases[] = {{"tdsABC://open?from=x&code=AB%2012&z=1", "AB 12"}, {"tdsabd://open?code=no", "-"}, {"https://x/?code=no", "-"}, {"tdsabc://open", "-"}, {"tdsabc://open?gift=CD34", "CD34"}};
    for (const auto& one : cases) {
        // The dash marks an untouched clipboard, so a code left by the previous case can't pass
        // for a new one.
        Clipboard::Set("-");
        Sdk().OnDeepLinkActivated(one.link);
        EXPECT_EQ(Clipboard::Get(), one.code) << one.link;
    }
    unsetenv("CATHOTEL_TAPTAP_CLIENT_ID");
}
