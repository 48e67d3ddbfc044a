// The cats of the garden: who comes, where they walk, what they play with.
#include "game/garden/GardenCat.h"

#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenCatFocus.h"
#include "game/garden/GardenDaysCats.h"
#include "game/garden/GardenInvite.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "support/ServerGame.h"

// Each test begins logged in and inside the garden. Touches are given in garden coordinates and go
// through the real pointer, so the camera's position matters to them.
class GardenCatTest : public ServerGame {
protected:
    void SetUp() override {
        account = "month";
        ServerGame::SetUp();
        Login();
        Enter();
    }
    void Enter() {
        SceneManager::GetInstance().PushUIPanel("Garden/GardenMenu", {0});
        Advance(4);
    }
    // Asks for the instance at each call, so it also finds the new garden after a relaunch.
    // References to cats from before do not carry over.
    static Garden& World() { return *Garden::Instance(); }
    static std::vector<int> Cats() {
        std::vector<int> cats;
        for (const auto& cat : World().catList) cats.push_back(cat->id);
        return cats;
    }
    // Stands alone, in front of everything, and stays there.
    static GardenCat& CatInFront() {
        // Takes the first cat in the list and sends the others to x 70. The cat is put where the
        // camera looks at the moment of the call, so this has to be called again after the camera
        // moves.
        GardenCat& cat = *World().catList.front();
        for (const auto& other : World().catList)
            if (other.get() != &cat) other->CarryTo({70, 1});
        cat.CarryTo({static_cast<float>(World().CamNowSighPoint()), -5});
        cat.Show(true);
        cat.ForceIdleState();
        cat.SetAimTime(100);
        return cat;
    }
    // Turns a place in the garden into one on the screen, with the camera as it stands now.
    static void Finger(PointerEvent::Kind kind, Vec2 place) { Pointer::Feed(0, kind, World().Cam().FromWorld(place)); }
    // One unit above the cat's own position, so that the finger meets its body and not the ground
    // at its feet.
    static Vec2 Middle(const GardenCat& cat) { return cat.TransformPos() + Vec2{0, 1}; }
    // The finger rests for a second before it moves, which is what tells carrying from the short
    // touch in TouchCat. It is let go one unit below the point of the cell where the cat should
    // land.
    void Carry(const GardenCat& cat, GardenCell to) {
        Finger(PointerEvent::Kind::Down, Middle(cat));
        Advance(1);
        Finger(PointerEvent::Kind::Drag, to.Point() - Vec2{0, 1});
        Advance(0.1);
        Picture("carried");
        Finger(PointerEvent::Kind::Up, to.Point() - Vec2{0, 1});
        Advance(0.1);
    }
    void TouchCat(const GardenCat& cat) {
        Finger(PointerEvent::Kind::Down, Middle(cat));
        // Up again after 0.05 seconds at the same place, so it counts as a touch and the cat is
        // not lifted.
        Advance(0.05);
        Finger(PointerEvent::Kind::Up, Middle(cat));
        Advance(1);
    }
    // Presses the button itself, without going through a finger.
    void CloseRewards() { Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press(); }  // its middle lies below the cards
    int Gold() const { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
};

TEST_F(GardenCatTest, TheyWalkWhereTheyMayAndOnlyThoseInSightAreDrawn) {
    ASSERT_EQ(static_cast<int>(World().catList.size()), World().Rules().starWithCats);
    std::vector<GardenCell> before;
    for (const auto& cat : World().catList) before.push_back(cat->point);
    int moved = 0;
    for (int second = 0; second < 40; ++second) {
        Advance(1);
        for (const auto& cat : World().catList) {
            // Contains is asked first, so ConstAt is only asked about cells of the grid. A cell
            // for which ConstAt is true is one where no cat may stand.
            EXPECT_TRUE(World().grid.Contains(cat->point) && !World().grid.ConstAt(cat->point)) << cat->point.x << " " << cat->point.y;
            // A cat has a transform exactly while it is showing, in whatever state it is.
            EXPECT_EQ(cat->transform.Get() != nullptr, cat->showing);
            // Only idle cats are held to the camera's sight; in other states the two may differ
            // for a while.
            if (cat->state == GardenCat::State::idle) EXPECT_EQ(cat->showing, World().InCamSight(cat->point.x));
        }
    }
    // Compares by position in the list, which relies on the garden keeping its cats in the same
    // order meanwhile.
    for (std::size_t i = 0; i < before.size(); ++i) moved += World().catList[i]->point != before[i];
    EXPECT_GT(moved, 0);
}

TEST_F(GardenCatTest, TheSameCatsAllDay) {
    const std::vector<int> cats = Cats();
    RelaunchAtServer();
    Login();
    Enter();
    // The order has to be the same too, not only the set of cats.
    EXPECT_EQ(Cats(), cats);
}

TEST_F(GardenCatTest, ACatPlaysAndGoesOnWithItsLife) {
    // The result is used without a check, so at least one cat must be showing when the garden
    // opens.
    GardenCat& cat = **std::find_if(World().catList.begin(), World().catList.end(), [](const auto& one) { return one->showing; });
    const GardenCell toy = cat.point + GardenCell{1, 0};
    cat.CommandGoPlay(false, toy, true, 19, true, 3, "");
    cat.CommandGoPlay(false, {5, 0}, true, 19, false, 3, "");  // it is busy
    // The cat's cell is the toy's as soon as the command is given, before any jump is seen. It
    // also shows that the second command, to {5, 0}, was ignored.
    EXPECT_EQ(cat.point, toy);
    Advance(1.1);
    EXPECT_EQ(cat.state, GardenCat::State::jumpingPlay);
    // Waits for the length of the clip itself, so the test keeps working when the animation is
    // made longer or shorter.
    Advance(cat.Ani()->Length("Success") + 1);
    EXPECT_EQ(cat.state, GardenCat::State::playing);
    EXPECT_EQ(cat.Ani()->Object().LocalScale(), Vec2()) << "it is inside";
    Advance(2.5);
    EXPECT_EQ(cat.state, GardenCat::State::idle);
    EXPECT_EQ(cat.Ani()->Object().LocalScale(), (Vec2{1, 1}));
}

TEST_F(GardenCatTest, ACatIsCarriedToWhatIsFun) {
    GardenCat& cat = CatInFront();
    // The list can hold empty places, so each item is tested before its id is read.
    const auto swing = std::find_if(World().placeList.begin(), World().placeList.end(), [](const PlaceItemPtr& item) { return item && item->id == 19; });
    World().SetCamPos(static_cast<float>((*swing)->pos.x));
    // The camera has moved to the swing, so the cat is brought in front of it again; otherwise the
    // finger would look for it outside the picture.
    CatInFront();
    // First to a free cell in the swing's column, where it just stands, then onto the swing
    // itself, where it begins to play.
    Carry(cat, {(*swing)->pos.x, -5});
    EXPECT_EQ(cat.point, (GardenCell{(*swing)->pos.x, -5}));
    Carry(cat, (*swing)->pos);
    EXPECT_EQ(cat.state, GardenCat::State::playing);
    EXPECT_EQ(cat.point, (*swing)->pos);

    // Ends the playing, so the cat can be picked up again for the next part.
    cat.ForceIdleState();
    World().SetCamPos(24);
    CatInFront();
    Carry(cat, {25, -1});
    EXPECT_EQ(LineTip(), "不能把猫放在这个地方！") << "on the barbecue";
    // The refused cell is not checked by number; it is enough that the cat ends on one where it
    // may stand.
    EXPECT_FALSE(World().grid.ConstAt(cat.point));

    Finger(PointerEvent::Kind::Down, Middle(CatInFront()));
    Advance(1);
    EXPECT_TRUE(Shown("GardenMenu/CatHand/Hand"));
    // The finger is still down here, so the hand has to vanish without any release.
    World().GoOtherPlaceMode(true, false);         // something covers the garden
    EXPECT_FALSE(Shown("GardenMenu/CatHand/Hand")) << "nobody hangs there for ever";
}

TEST_F(GardenCatTest, ACatIsPlayedWithOnceADay) {
    GardenCat& cat = CatInFront();
    auto& cats = Data<PlayerCatsData>();
    const int before = cats.GetTouchCatCount();
    TouchCat(cat);
    ASSERT_EQ(World().NowState, Garden::State::catFocusing);
    Picture("profile");
    // Chooses the toy and puts the finger on the cat, but does not lift it. The caller goes on
    // with the same touch and must send the Up itself.
    const auto play = [&](double seconds) {
        Tap("GardenMenu/Panels/Profile/DownBar/CatProfileBtnGrid/ButtonItem_play");
        Advance(0.5);
        Finger(PointerEvent::Kind::Down, Middle(cat));
        Advance(seconds);
    };
    play(3);
    Picture("love");
    EXPECT_TRUE(Shown("GardenMenu/CatHand/LoveBar"));
    // Three seconds fill only a part of the bar, so nothing is counted yet. Six more with the same
    // finger bring the count up by exactly one.
    EXPECT_EQ(cats.GetTouchCatCount(), before);
    Advance(6);                                    // the finger stays, the toy is put away
    EXPECT_EQ(cats.GetTouchCatCount(), before + 1);
    Picture("loved");
    Finger(PointerEvent::Kind::Up, Middle(cat));
    Advance(0.5);
    if (Shown("AssistCanvas/CommonShowRwdMenu")) Tap("AssistCanvas/CommonShowRwdMenu/CloseBtn");  // it had found something
    play(5);
    EXPECT_FALSE(Shown("GardenMenu/CatHand/LoveBar")) << "it has had enough for today";
    Finger(PointerEvent::Kind::Up, Middle(cat));
    Advance(0.5);
    TouchCat(cat);                                 // first the toy goes, then the profile
    EXPECT_TRUE(Shown("GardenMenu/Panels/Profile"));
    TouchCat(cat);
    EXPECT_EQ(World().NowState, Garden::State::viewGarden);
    EXPECT_TRUE(Shown("GardenMenu/Panels/View"));
}

TEST_F(GardenCatTest, AnInvitationThatIsNotPaidChangesNothing) {
    const std::vector<int> before = Cats();
    const auto& mine = Data<PlayerCatsData>().GetUnlockedCatList();
    // Takes the first of the player's cats that is not in the garden. One such cat must exist,
    // because the result is used at once.
    const int guest = *std::ranges::find_if(mine, [](int cat) { return !World().FindCat(cat); });
    const auto day = [] { return GardenDaysCats::Read(World().Rules().starWithCats); };
    // From here the server refuses every request, so the payment fails after the invitation was
    // already written down.
    server->refuses = [](const Json&) { return true; };
    EXPECT_TRUE(GardenInvite::Source().chosen({guest}));
    EXPECT_EQ(day().invited, std::vector{guest}) << "written down before the money leaves";
    Advance(0.5);
    EXPECT_EQ(LineTip(), "邀请所需道具不足！");
    // The refusal takes the invitation back, and the garden keeps the cats it had.
    EXPECT_TRUE(day().invited.empty());
    EXPECT_EQ(Cats(), before);
}

TEST_F(GardenCatTest, WhoComesIsPaidForAtEachKill) {
    const auto& mine = Data<PlayerCatsData>().GetUnlockedCatList();
    const int guest = *std::ranges::find_if(mine, [](int cat) { return !World().FindCat(cat); });
    const int gold = Gold(), room = World().Rules().starWithCats, cost = World().Rules().inviteCost;
    AtEachKill([&] {
        GardenInvite::Source().chosen({guest});
        Advance(0.5);
    }, [&] { EXPECT_EQ(Gold(), gold - cost * static_cast<int>(GardenDaysCats::Read(room).invited.size())); });
    // In the end the guest has been paid for once, however often the way there was interrupted.
    EXPECT_EQ(Gold(), gold - cost);
}

TEST_F(GardenCatTest, WhoIsInvitedComesAndOthersMakeRoom) {
    const std::vector<int> before = Cats();
    std::vector<int> guests;
    for (const int cat : Data<PlayerCatsData>().GetUnlockedCatList())
        if (guests.size() < 2 && !World().FindCat(cat)) guests.push_back(cat);
    const int gold = Gold();
    World().GoConstPlace(GardenPlace::InviteBBQ);
    Advance(1);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Advance(1);
    // Leaves exactly 150 gold, which is too little for two guests. The same amount is given back
    // later, so the final sum can be counted from the old one.
    Data<CurrencyPlayerData>().ReduceCurrency(CurrencyKind::Gold, gold - 150, &listener);
    Advance(0.3);
    auto& picker = *SceneManager::GetInstance().GetUIBase("ChooseACatMenu")->Object().Get<ChooseACatMenu>();
    EXPECT_EQ(picker.GetCatStatus(before.front()), CatState::GardenInvite_TodaysCat);
    // One cat that is here today and two that are not, so three are chosen and only two are to be
    // paid.
    for (const int cat : {before.front(), guests[0], guests[1]}) picker.ChooseCat(cat);
    Tap("ChooseACatMenu/Content/Content1/Ok");
    Advance(0.5);
    EXPECT_EQ(LineTip(), "邀请所需道具不足！");
    EXPECT_EQ(Cats(), before);
    Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Gold, gold - 150, &listener);
    Advance(0.3);
    Tap("ChooseACatMenu/Content/Content1/Ok");
    Advance(1);
    Picture("invite");
    Advance(3);
    EXPECT_EQ(Gold(), gold - 2 * World().Rules().inviteCost) << "the first would be here anyway";
    // The number of cats stays the same, so two of the others had to go.
    EXPECT_EQ(World().catList.size(), before.size());
    for (const int cat : {before.front(), guests[0], guests[1]}) EXPECT_TRUE(World().FindCat(cat));
    Picture("crowded");
    Tap("CommonMSGBox/Tap");
    Advance(1);
    EXPECT_EQ(World().NowState, Garden::State::viewGarden);
    EXPECT_TRUE(Shown("GardenMenu/Panels/View"));

    std::vector<int> now = Cats();
    RelaunchAtServer();
    Login();
    Enter();
    std::vector<int> again = Cats();
    // Only who is there matters after the relaunch, so both lists are sorted before they are
    // compared.
    std::sort(now.begin(), now.end());
    std::sort(again.begin(), again.end());
    EXPECT_EQ(again, now) << "all day";
}

TEST_F(GardenCatTest, LitterIsPickedUpForWhatLiesBelow) {
    auto& mine = Data<GardenPlayerData>();
    ASSERT_EQ(static_cast<int>(World().garbageList.size()), mine.GarbageChance);
    // Copied, because the value in the player's data goes down with each piece that is picked up.
    const int chance = mine.GarbageChance;
    // left is what should remain after this round. With a chance of 3 the rounds expect 2, 1 and
    // 0.
    for (int left = chance - 1; left >= 0; --left) {
        // The camera goes to the litter first, and the first piece in the list is a different one
        // each round because the last was removed.
        World().SetCamPos(static_cast<float>(World().garbageList.front().pos.x));
        World().CheckSelectGarbage(World().garbageList.front().pos);
        Advance(1.5);
        // The garden counts as left while the rewards are open, and comes back to viewing only
        // after they are closed.
        EXPECT_EQ(World().NowState, Garden::State::otherPlace);
        CloseRewards();
        Advance(1);
        EXPECT_EQ(mine.GarbageChance, left);
        EXPECT_EQ(World().NowState, Garden::State::viewGarden);
        EXPECT_EQ(LineTip(), left > 0 ? "成功清理垃圾！" : "已清理所有垃圾！");
    }
}

TEST_F(GardenCatTest, AWishTakesAnItemAndIsAnswered) {
    auto& mine = Data<GardenPlayerData>();
    const int wishes = mine.WishPoolChance;
    World().GoConstPlace(GardenPlace::WishPool);
    Advance(1);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Advance(1);
    // Goes by the place in the list and not by a name: the second entry, and in it the first
    // child.
    Tap(Need("ItemBagMenu/Content/BG/ItemList/Viewport/Content").Child(1).Child(0).Path());
    Advance(1);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Advance(2);
    EXPECT_TRUE(Shown("WishPoolEndMenu"));
    // The chance is used up as soon as the answer appears, before the player closes it.
    EXPECT_EQ(mine.WishPoolChance, wishes - 1);
    Tap("WishPoolEndMenu/AniRoot/Ani");
    Advance(2);
    // Not each answer brings rewards, so this window is closed only when it has come up.
    if (Shown("CommonShowRwdMenu")) CloseRewards();
    Advance(2);
    EXPECT_FALSE(Shown("WishPoolEndMenu"));
    EXPECT_EQ(World().NowState, Garden::State::viewGarden);
}
