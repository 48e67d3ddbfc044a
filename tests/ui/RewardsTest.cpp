/*
 * Checks the windows that show, explain, sell and use rewards and items, on a logged-in game with
 * a test server behind it. A reward is written as kind#id#count: "1#2_2#30" is 30 of item 2_2.
 * Callbacks made by Note append their mark to heard, so its text gives both the order and the
 * number of the answers. Amounts such as the 500 gold belong to the account that SetUp picks; the
 * buying callbacks here just take notes, so the balance is the same from one purchase to the next.
 */
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "engine/Template.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/cats/CatPage_Tag.h"
#include "game/cats/CommonCatTagMenu.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CommonCostConfirmMenu.h"
#include "game/items/CommonItemAniTip.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CommonUseItemMenu.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"
#include "ui/menus/UIBranchBox.h"
#include "ui/menus/Veil.h"
#include "ui/popups/CommonThreeSelectMenu.h"

class RewardsTest : public ServerGame {
protected:
    std::string heard;

    void SetUp() override {
        // Has to come before the base SetUp and Login, so that both already find it set.
        account = "new";
        ServerGame::SetUp();
        Login();
    }
    static SceneManager& Facade() { return SceneManager::GetInstance(); }
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    std::function<void()> Note(const std::string& mark) {
        return [this, mark] { heard += mark; };
    }
    void Close() { Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press(); }  // its middle lies below the cards
    std::string TextOf(const std::string& path) { return Need(path).Need<Text>().GetText(); }
    static std::vector<RewardItem> Rewards(std::initializer_list<const char*> texts) { return {texts.begin(), texts.end()}; }
};

TEST_F(RewardsTest, NobodyWaitsForEachOfAHundredCards) {
    // Even 0.05 s for each card would add up to 5 s for 100 of them. After 2 s the show must
    // already let itself be closed.
    PopUp<CommonShowRewardMenu>().DoShowAni(std::vector(100, RewardItem("1#17_1#2")));
    Advance(2);
    Close();
    EXPECT_FALSE(Shown("CommonShowRwdMenu"));
}

TEST_F(RewardsTest, TheShowStaysUntilItsCardsHaveTurnedAndAnswersEverybody) {
    CommonShowRewardMenu& show = PopUp<CommonShowRewardMenu>();
    show.DoShowAni(Rewards({"1#2_1#1200"}), &listener, Note("1"));
    Advance(0.1);
    // Comes 0.1 s after the first call and takes the show over: six cards, not seven. The first
    // caller's callback is kept, so one closing answers both, "12".
    show.DoShowAni(Rewards({"1#2_1#1200", "1#5_12#3", "4#1", "4#2#5", "6#18_1", "1#17_1#2"}), &listener, Note("2"));
    Close();             // too early
    EXPECT_TRUE(Shown("CommonShowRwdMenu"));
    Advance(1.5);
    Picture("reward show, six");
    EXPECT_EQ(Need("CommonShowRwdMenu/Content/RwdTip/ScrollView/Viewport/Content").Children().size(), 6u);
    EXPECT_EQ(heard, "");
    Close();
    EXPECT_EQ(heard, "12");
    EXPECT_FALSE(Shown("CommonShowRwdMenu"));

    // This form takes settings for the look instead of a callback, so heard stays "12": the
    // callbacks of the closed show must not run again.
    show.DoShowAni(Rewards({"1#2_2#5", "4#3"}), {.titleIndex = 1, .subTipIndex = 1, .showLightSpine = false});
    Advance(1);
    Picture("reward show, two and a hint");
    Tap("CommonShowRwdMenu/Content/RwdTip/ScrollView");  // between the cards: anywhere will do
    EXPECT_FALSE(Shown("CommonShowRwdMenu"));
    show.DoShowAni({});
    Advance(0.5);
    Close();
    EXPECT_FALSE(Shown("CommonShowRwdMenu"));
    EXPECT_EQ(heard, "12");

    show.DoShowAni(Rewards({"1#2_2#5"}));
    const std::string card = "CommonShowRwdMenu/Content/RwdTip/ScrollView/Viewport/Content/RewardItemCard";
    const auto tapIt = [&] {                     // whatever lies there
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Pointer::Feed(0, kind, Screen::FromWorld(Need(card).WorldPosition())), Advance(0.02);
    };
    // A tap at 0.2 s must neither open the info nor close the show. After another 0.5 s the same
    // tap opens the info.
    Advance(0.2);
    tapIt();                                     // a double tap has brought the show
    EXPECT_FALSE(Shown("CommonItemInfoView"));
    EXPECT_TRUE(Shown("CommonShowRwdMenu"));
    Advance(0.5);
    tapIt();
    EXPECT_TRUE(Shown("CommonItemInfoView"));
}

TEST_F(RewardsTest, TheHintsOfPopUpsBelowAreNotSeenBesideTheShow) {
    ASSERT_TRUE(Steps::Run("open OfflineBenefitsMenu"));
    const auto seen = [this] { return Need("OfflineBenefitsMenu").Need<Veiled>().Faded(1); };
    EXPECT_EQ(seen(), 1);
    PopUp<CommonShowRewardMenu>().DoShowAni(Rewards({"1#2_1#1200"}));
    Advance(1.5);
    EXPECT_EQ(seen(), 0);
    Close();
    EXPECT_EQ(seen(), 1);

    ASSERT_TRUE(Steps::Run("open KitchenMenu"));
    EXPECT_FALSE(Need("KitchenMenu").Get<Veiled>()) << "a page with a window of its own goes on being seen";
}

TEST_F(RewardsTest, ASkinOfTheHotelIsOwnedAndWornAtOnce) {
    const auto& hotel = Data<HotelLevelPlayerData>();
    EXPECT_FALSE(hotel.IsOutSideUnlock(1002));
    // Two of the four change nothing that is worn: after 8#0 and 8#77777 the street is still 1002.
    // The entry of kind 9 sets the building.
    PopUp<CommonShowRewardMenu>().DoShowAni(Rewards({"8#1002", "8#0", "9#3", "8#77777"}));
    Advance(1.5);
    Picture("reward show, skins");
    EXPECT_TRUE(hotel.IsOutSideUnlock(1002));
    EXPECT_EQ(hotel.NowDiyStreet(), 1002);
    EXPECT_EQ(hotel.NowDiyBuilding(), 3);
}

TEST_F(RewardsTest, WhoBuysPiecesOfACatSeesWhatTheyAreAndWhereTheirMoneyComesFrom) {
    // The price of 5000 is more than the account holds, so the buy button leads to the page that
    // tells where 1_28 can be got.
    PopUp<CommonBuyItem>().ShowView({RewardItem(RewardType::CatPiece, "12", 3), RewardItem(RewardType::Item, "1_28", 5000)}, &listener, {});
    Advance(0.6);
    EXPECT_TRUE(TextOf("CommonBuyItem/Content/ItemInfo/NameText").ends_with("碎片"));
    Tap("CommonBuyItem/Content/Btn_buy");
    Advance(1);
    EXPECT_EQ(TextOf("CommonBuyItem/Content_NotEnough/bgDown/DescText"), "向公会奉纳");
}

TEST_F(RewardsTest, AnItemIsUsedOnlyByWhoHasIt) {
    // The account has no 1_8. Its DoneBtn therefore gives no answer and leaves the menu open for
    // the last case, which closes it with CancleBtn.
    for (const auto& [item, button, answer] : {std::tuple("1_7", "DoneBtn", "yes"), {"1_1", "CancleBtn", "no"}, {"1_8", "DoneBtn", ""}, {"1_8", "CancleBtn", "no"}}) {
        PopUp<CommonUseItemMenu>().DoShow(item, &listener, Note("yes"), Note("no"));
        Advance(0.6);
        Picture("use " + std::string(item));
        Tap("CommonUseItemMenu/Content/" + std::string(button));
        Tap("CommonUseItemMenu/Content/" + std::string(button));  // too late: it is closing
        Advance(0.6);
        EXPECT_EQ(std::exchange(heard, ""), answer) << item;
        EXPECT_EQ(Shown("CommonUseItemMenu"), *answer == '\0') << item;
    }
}

TEST_F(RewardsTest, AQuestionAskedWhileTheLastOneClosesStaysOpen) {
    CommonUseItemMenu& question = PopUp<CommonUseItemMenu>();
    question.DoShow("1_7", &listener, Note("1"));
    Advance(0.6);
    Tap("CommonUseItemMenu/Content/DoneBtn");
    Advance(0.1);
    question.DoShow("1_1", &listener, Note("2"));
    Advance(0.6);
    EXPECT_EQ(heard, "1");
    ASSERT_TRUE(Shown("CommonUseItemMenu"));
    Tap("CommonUseItemMenu/Content/DoneBtn");
    Advance(0.6);
    EXPECT_EQ(heard, "12");
}

TEST_F(RewardsTest, ThreeAnswersAtMostAndOneIsGiven) {
    GameObject& box = *Templates::Instantiate("Common/CommonThreeSelectMenu", &Need("AssistCanvas"));
    auto& menu = box.Need<CommonThreeSelectMenu>();
    // A null callback hides its button, so Btn_1 is gone, while the others keep their numbers:
    // Btn_2 still gives "2".
    menu.InitData(&listener, {Note("0"), nullptr, Note("2")});
    menu.ShowView("还没有保存", "这间房间的新布置还没有保存，要保存吗？");
    Advance(0.5);
    Picture("three answers");
    EXPECT_FALSE(Shown("CommonThreeSelectMenu/ButtonTypeList/Btn_1"));
    Tap("CommonThreeSelectMenu/ButtonTypeList/Btn_2");
    Tap("CommonThreeSelectMenu/ButtonTypeList/Btn_0");
    Advance(1);
    EXPECT_EQ(heard, "2");
    EXPECT_FALSE(Shown("CommonThreeSelectMenu"));
    menu.ShowView("一", "一？");
    Advance(0.5);
    Tap("CommonThreeSelectMenu/ButtonTypeList/Btn_0");
    menu.ShowView("二", "二？");                        // right after the tap: that was the answer to the first
    Advance(1);
    EXPECT_EQ(heard, "20");
    EXPECT_TRUE(Shown("CommonThreeSelectMenu"));
}

TEST_F(RewardsTest, ABranchWithoutAnActionClosesTheBox) {
    auto* box = dynamic_cast<UIBranchBox*>(Facade().PushUIPanel("BranchBox"));
    ASSERT_TRUE(box);
    // The second branch has a word and no callback; its button still has to close the box.
    box->InitBox("升级完成啦！", "是否要进行装修？", &listener, {BranchWord::Ok, Note("yes")}, {BranchWord::SeeSeeMore});
    Advance(1);
    Picture("branch box");
    Tap("BranchBox/Board/ChooseBox/Small/Yes");
    EXPECT_EQ(heard, "yes");
    Tap("BranchBox/Board/ChooseBox/Small/No");
    Advance(0.5);
    EXPECT_FALSE(Shown("BranchBox"));
}

TEST_F(RewardsTest, AnItemTellsAboutItself) {
    RewardItem("1#5_12#3").OnClick();
    Advance(1);
    Picture("item info");
    EXPECT_EQ(TextOf("CommonItemInfoView/Board/ItemInfo/ItemName"), "小鱼干");
    EXPECT_EQ(TextOf("CommonItemInfoView/Board/ItemInfo/HaveTip/HaveNum"), "10");
    Need("CommonItemInfoView/BlackBG").Need<Button>().Press();
    Advance(0.5);
    EXPECT_FALSE(Shown("CommonItemInfoView"));
    // There is no name to be found for 5_999. The view opens with an empty one and can still be
    // closed.
    RewardItem("1#5_999#3").OnClick();
    EXPECT_EQ(TextOf("CommonItemInfoView/Board/ItemInfo/ItemName"), "");
    Advance(1);
    Need("CommonItemInfoView/BlackBG").Need<Button>().Press();
    Advance(0.5);

    // Beside what was tapped, and never out of the screen; nothing is left of the one before.
    GameObject& icon = GameObject::Create("Icon", &Need("Canvas"));
    // Half of 60 is 30, the distance between the icon's middle and the label. At x = 470 the label
    // goes to the left, 470 - 30 = 440, and at -400 to the right, -400 + 30 = -370.
    icon.SetSize({60, 60});
    const struct { const char *reward, *name, *level; Vec2 place; bool left; } cases[] = {
        {"1#5_12#3", "小鱼干", "D", {-400, 0}, false}, {"4#1", "小橘", "", {470, 0}, true}, {"6#22_1", "点击特效", "R", {100, 270}, false}};
    for (const auto& one : cases) {
        icon.SetWorldPosition(one.place);
        Facade().PushUIPanel("CommonItemInfoMini", {RewardItem(std::string(one.reward)), &icon});
        Advance(0.5);
        Picture("item label " + std::string(one.name));
        const GameObject& label = Need("CommonItemInfoMini/Content");
        EXPECT_EQ(label.Need<Text>("ItemName").GetText(), one.name);
        EXPECT_EQ(label.Need<Text>("Lv/Text").GetText(), one.level);
        EXPECT_EQ(label.WorldPosition().x, one.place.x + (one.left ? -30 : 30));
        // At y = 270 a label centred on the icon could be no higher than 2 * (288 - 270) = 36
        // before it passed the upper limit. A higher one has to move down.
        EXPECT_LE(label.WorldPosition().y + label.Size().y / 2, 288);
        Need("CommonItemInfoMini/BlackBG").Need<Button>().Press();
        Advance(0.5);
    }
}

TEST_F(RewardsTest, ATappedCardTellsAboutItsItemInFrontOfTheShow) {
    PopUp<CommonShowRewardMenu>().DoShowAni(Rewards({"1#5_12#3"}));
    Advance(1.5);
    Tap("CommonShowRwdMenu/Content/RwdTip/ScrollView/Viewport/Content/RewardItemCard");
    Advance(0.5);
    Picture("reward show, item tapped");
    Tap("CommonItemInfoView/BlackBG 0 -250");
    Advance(0.5);
    // One tap closes one layer: it must not go through the info and close the show as well.
    EXPECT_FALSE(Shown("CommonItemInfoView"));
    EXPECT_TRUE(Shown("CommonShowRwdMenu"));
}

TEST_F(RewardsTest, ACatOnACardIntroducesItself) {
    PopUp<CommonShowRewardMenu>().DoShowAni(Rewards({"4#1"}));
    Advance(1.5);
    Tap("CommonShowRwdMenu/Content/RwdTip/ScrollView/Viewport/Content/RewardItemCard");
    Advance(0.5);
    Picture("reward show, cat tapped");
    EXPECT_EQ(Need("CatPreviewMenu/Content/Name/Text").Need<Text>().GetText(), "小橘");
    Tap("CatPreviewMenu/CloseBtn 0 -270");
    Advance(0.5);
    EXPECT_FALSE(Shown("CatPreviewMenu"));
    EXPECT_TRUE(Shown("CommonShowRwdMenu"));
    RewardItem("4#999").OnClick();
    RewardItem("2").OnClick();
}

TEST_F(RewardsTest, WhoCanPayBuys) {
    // The count is the number of purchases, not of pieces: buying one pack of two reports 1.
    const auto bought = [this](int count) { heard += "bought " + std::to_string(count) + " "; };
    PopUp<CommonBuyItem>().ShowView({"1_1", 2, "2_1", 300}, &listener, {bought, nullptr, Note("left ")});
    Advance(0.3);
    Picture("buy");
    Tap("CommonBuyItem/Content/Btn_buy");
    Advance(0.5);
    EXPECT_EQ(std::exchange(heard, ""), "bought 1 ");

    const auto buy = [&](int price, int maxCount) {
        PopUp<CommonBuyItem>().ShowMultiBuy({"5_12", 5, "2_1", price}, maxCount, &listener, {bought, Note("closed ")});
        Advance(0.3);
    };
    buy(100, 9);                                    // 500 gold
    // 500 gold at 100 each allow five, so the six taps stop there, below the limit of nine. Five
    // packs of five make X25 and cost 5 * 100 = 500.
    for (int i = 0; i < 6; ++i) {
        Tap("CommonBuyItem/Content/Multi/Inc");
        Advance(0.1);
    }
    Picture("buy many");
    EXPECT_EQ(TextOf("CommonBuyItem/Content/ItemBar/AmountText"), "X25");
    EXPECT_EQ(TextOf("CommonBuyItem/Content/Btn_buy/text"), "500");
    Tap("CommonBuyItem/Content/Btn_buy");
    Advance(0.5);
    EXPECT_EQ(std::exchange(heard, ""), "closed bought 5 ");

    // The bag holds 10. Two packs make 10 + 2 * 4000 = 8010, a third would make 12010, past 9999,
    // so the limit is 2 although gold and maxCount would allow 9.
    PopUp<CommonBuyItem>().ShowMultiBuy({"5_12", 4000, "2_1", 1}, 9, &listener, {});
    Advance(0.3);
    EXPECT_TRUE(TextOf("CommonBuyItem/Content/Multi/Count").ends_with("/2</color>")) << "nobody owns more than 9999";
    // Twice this price is 4,000,000,000, past the range of a 32-bit int, so the tap on Inc tries
    // the arithmetic as well. With 500 gold the missing part is 1,999,999,500.
    buy(2'000'000'000, 5);
    Tap("CommonBuyItem/Content/Multi/Inc");         // not even one
    Tap("CommonBuyItem/Content/Btn_buy");
    Advance(0.8);
    Picture("buy, too expensive");
    EXPECT_EQ(TextOf("CommonBuyItem/Content_NotEnough/bgUp/NeedNumText"), "1999999500");
    const auto tapBeside = [this] {
        Need("CommonBuyItem/BlackMask").Need<Button>().Press();
        Advance(0.3);
    };
    tapBeside();
    EXPECT_TRUE(Shown("CommonBuyItem/Content"));
    tapBeside();
    EXPECT_FALSE(Shown("CommonBuyItem"));
    buy(100, 0);                                    // nothing left to buy
    EXPECT_FALSE(Shown("CommonBuyItem"));
    // One "closed " comes from the taps beside the window, the other from the offer with nothing
    // left to buy, which does not wait for the player.
    EXPECT_EQ(heard, "closed closed ");
}

TEST_F(RewardsTest, ACostIsConfirmedFirst) {
    for (const char* button : {"Confirm", "Cancle"}) {
        Facade().PushUIPanel("CommonCostConfirmMenu", {RewardItem("1#2_2#30"), "解锁畅游卡", OwnedCall<>(&listener, Note("yes ")), OwnedCall<>(&listener, Note("no "))});
        Advance(0.6);
        Picture("cost");
        EXPECT_EQ(TextOf("CommonCostConfirmMenu/Content/Cost"), "将消耗30 x 金枪鱼,当前持有50");
        for (int taps = 0; taps < 2; ++taps) Tap("CommonCostConfirmMenu/Content/Btn/" + std::string(button));  // it is paid once
        Advance(0.6);
    }
    EXPECT_EQ(heard, "yes no ");
    Facade().PushUIPanel("CommonCostConfirmMenu", {RewardItem("4#1")});
    EXPECT_EQ(TextOf("CommonCostConfirmMenu/Content/Cost"), "");
}

TEST_F(RewardsTest, ATraitIsExplainedInItsColour) {
    for (const auto& [type, name] : {std::pair(CatCharacterTagType::Buff, "招财"), {CatCharacterTagType::Normal, "爱晒太阳"}, {CatCharacterTagType::Debuff, "挑食"}}) {
        PopUp<CommonCatTagMenu>().DoShow(name, type, "有它在的时候，旅馆里的客人会多留下一些金币。");
        Advance(0.5);
        Picture("trait " + std::string(name));
    }
    EXPECT_EQ(TextOf("CommonCatTagMenu/Content/Tag/DeBuff/Name"), "挑食");
    // The menu is not closed between the rounds, so each one has to hide the tag of the one
    // before.
    EXPECT_FALSE(Shown("CommonCatTagMenu/Content/Tag/Normal"));
    Need("CommonCatTagMenu/BlackBG").Need<Button>().Press();
    EXPECT_FALSE(Shown("CommonCatTagMenu"));
}

TEST_F(RewardsTest, ItemsFlyIntoTheBagWhichStaysForTheLastOne) {
    GameObject& screen = GameObject::Create("Screen", &Need("Canvas"));
    // Anchors at opposite corners and no offsets stretch the parent over the whole Canvas. The tip
    // gets a parent of its own because the test later switches it off and destroys it.
    screen.SetAnchors({0, 0}, {1, 1});
    screen.SetOffsets({0, 0}, {0, 0});
    auto& tip = Templates::Instantiate("Common/CommonItemAniTip", &screen)->Need<CommonItemAniTip>();
    tip.InitData();
    const auto icons = [&] { return tip.Object().GetInChildren<CommonItemAniObj>().size(); };
    tip.SetRewardInfoAndDoAnim(Rewards({"1#2_1#5", "1#5_12#1", "1#1_1#2"}), {-250, -100}, &listener, Note("bag "));
    // The callback does not wait for the items to land: it is silent at 0.3 s and has run by 0.7
    // s, once for all three rewards.
    Advance(0.3);
    EXPECT_EQ(heard, "");
    Advance(0.4);
    EXPECT_EQ(heard, "bag ");
    Picture("fly out, hop");
    Advance(0.7);
    Picture("fly out, flight");
    // This call and the next start while the first show is not over yet. The bag must not leave
    // with the earlier items but wait for the last.
    tip.SetRewardInfoAndDoAnim(ItemPictures::GetAdvBonusSpriteById("2_2"), {0, 0});
    tip.SetRewardInfoAndDoAnim(Rewards({"1#2_3#5"}), {200, -200});
    Advance(0.6);
    EXPECT_EQ(icons(), 1u);                        // the last call's
    EXPECT_TRUE(Shown("CommonItemAniTip/Bag"));
    Advance(2.5);
    EXPECT_EQ(icons(), 0u);
    EXPECT_FALSE(Shown("CommonItemAniTip"));

    for (const double moment : {0.2, 0.9}) {       // left while the bag comes, and while the item flies
        tip.SetRewardInfoAndDoAnim(Rewards({"1#2_1#5"}), {0, 0}, &listener, Note("gone "));
        // At 0.2 s the callback has not run yet, at 0.9 s it has. Switching the parent off must
        // clear the icons and the bag and still leave each caller with one answer, hence "gone"
        // twice.
        Advance(moment);
        screen.SetActive(false);
        Advance(0.1);
        screen.SetActive(true);
        EXPECT_EQ(icons(), 0u);
        EXPECT_FALSE(Shown("CommonItemAniTip"));
    }
    // With nothing to fly the callback runs at once, without an Advance.
    tip.SetRewardInfoAndDoAnim({}, {0, 0}, &listener, Note("nothing "));
    EXPECT_EQ(heard, "bag gone gone nothing ");
    tip.SetRewardInfoAndDoAnim(Rewards({"1#2_1#5"}), {0, 0});
    Advance(0.2);
    // The game runs on for 0.1 s after this, so no leftover animation may touch the destroyed
    // objects.
    screen.Destroy();                              // with all that flies
    Advance(0.1);
}
