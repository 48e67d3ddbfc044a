// The screens in which players look through their cats.
#include <algorithm>

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CatsNoteBookMenu.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/messages/MessageManager.h"
#include "support/ServerGame.h"
#include "ui/menus/UIConstant.h"

// The tests work on the real menus of a logged-in account. They read the order of a list from the
// menu itself and then let time pass, so that animations and replies can finish before the next
// look.
class CatListsTest : public ServerGame {
protected:
    const std::string noteBook = "CatsNoteBookMenu/Content/MainPage", picker = "ChooseACatMenu/Content";

    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    template <class Menu>
    static Menu& Open(const Args& args = {}) {
        // Any type other than ChooseACatMenu opens the notebook. The cast is to a reference, so a
        // panel of another type throws here and does not return null.
        const bool picks = std::is_same_v<Menu, ChooseACatMenu>;
        return dynamic_cast<Menu&>(*SceneManager::GetInstance().PushUIPanel(picks ? UIConstant::UI_Menu_ChooseACat : UIConstant::UI_Menu_CatsNoteBook, args));
    }
    // The cats as they stand, up to 99.
    template <class Menu>
    static std::string Listed(const Menu& menu, const std::string& list) {
        std::string cats;
        for (int i = 0; i < menu.template Need<LoopScroll>(list).totalCount; ++i) cats += (i ? " " : "") + std::to_string(menu.GetSortedCat(i));
        return cats;
    }
    // Presses the button component directly. The half second afterwards gives the menu time to
    // react before the caller looks at it.
    void Press(const std::string& button) {
        Need(button).Need<Button>().Press();
        Advance(0.5);
    }
    // Looks the cell up anew at each call, so it gives the card that is at this index now, even
    // after the list has been sorted again. The index must have a cell.
    GameObject& Card(const std::string& list, int index) { return *Need(list).Need<LoopScroll>().CellAt(index); }
    void Greeted() {                              // the cat has come, and the player has tapped its greeting away
        Advance(3);                               // it may have knocked first
        Picture("notebook greeting");
        Tap("CommonWelcomeCat/SuccessEffect/Success");
        Advance(1.5);
    }
};

TEST_F(CatListsTest, TheNotebookSortsAndFilters) {
    auto& menu = Open<CatsNoteBookMenu>();
    Advance(1);
    Picture("notebook mine");
    EXPECT_EQ(Listed(menu, "Content/MainPage/Mine"), "1 2 3 4 5 8 29 40") << "who can gain a star stands first";
    Press(noteBook + "/FSBtns/SortTypeTip");
    Press("CatsNoteBookMenu/SortPanel/Board/Sort/Other/Closeness");
    Picture("notebook sort panel");
    Press("CatsNoteBookMenu/SortPanel/Board/Confirm");
    // Closeness begins with cats 1 and 2, and the reversed order must therefore end with "2 1".
    EXPECT_EQ(Listed(menu, "Content/MainPage/Mine").substr(0, 3), "1 2");
    Press(noteBook + "/FSBtns/Order");
    EXPECT_TRUE(Listed(menu, "Content/MainPage/Mine").ends_with("2 1"));
    Press("CatsNoteBookMenu/Content/MainPage/FSBtns/Filter/Tags/SS");
    // None of the account's cats belongs under this tag, so no id may turn up in the list.
    for (const int cat : Cats().GetUnlockedCatList()) EXPECT_EQ(Listed(menu, "Content/MainPage/Mine").find(std::to_string(cat)), std::string::npos);
    Press("CatsNoteBookMenu/Content/MainPage/FSBtns/Filter/Tags/All");
    menu.ExitWithoutAnim();
    Open<CatsNoteBookMenu>();
    // Cat 1 leads the usual order, so finding it last shows that the list is still reversed.
    EXPECT_TRUE(Listed(menu, "Content/MainPage/Mine").ends_with(" 1")) << "the direction stays, the kind of order doesn't";
}

TEST_F(CatListsTest, ArrowsShowThatTheListGoesOn) {
    Open<CatsNoteBookMenu>();
    Need(noteBook + "/Tabs/All").Need<Toggle>().Set(true);
    Advance(0.5);
    const std::string list = noteBook + "/Manual";
    // Lets a moment pass before looking, because the arrows follow the list only once time has
    // moved on.
    const auto arrows = [&] {
        Advance(0.1);
        return std::string(Shown(list + "/Edges/Above") ? "^" : "") + (Shown(list + "/Edges/Below") ? "v" : "");
    };
    std::string seen;
    for (const float progress : {0.0f, 0.5f, 1.0f}) {
        Need(list).Need<LoopScroll>().SetProgress(progress);
        seen += arrows() + " ";
        Picture("notebook " + std::to_string(progress));
    }
    // At the top only the lower arrow shows, in the middle both do, and at the end only the upper
    // one.
    EXPECT_EQ(seen, "v ^v ^ ");
    Need(noteBook + "/Tabs/Default").Need<Toggle>().Set(true);
    Press(noteBook + "/FSBtns/Filter/Tags/SS");
    EXPECT_FALSE(Shown(noteBook + "/Mine/Edges/Below")) << "nothing is in it";
}

TEST_F(CatListsTest, ACatWithAllItsPiecesMovesIn) {
    auto& menu = Open<CatsNoteBookMenu>();
    Advance(1);
    Press(noteBook + "/Mine/Viewport/Content/CatItemNB/StarUp/Button");
    EXPECT_EQ(Cats().GetCatTempData(1).catStar, 2);
    // Gaining a star may bring up a reward window, which has to be closed before the tabs can be
    // used.
    if (Shown("CommonShowRwdMenu")) Press("CommonShowRwdMenu/CloseBtn");
    Need(noteBook + "/Tabs/All").Need<Toggle>().Set(true);
    Advance(0.5);
    Picture("notebook all");
    // Cat 14 has all its pieces and stands first among all cats. After it has moved in, it also
    // leads the player's own list, marked as new.
    EXPECT_EQ(menu.GetSortedCat(0), 14);
    Card(noteBook + "/Manual", 0).Need<Button>("Button").Press();
    Greeted();
    EXPECT_TRUE(Cats().CheckCat(14));
    EXPECT_FALSE(Card(noteBook + "/Manual", 0).Need("Button").ActiveSelf()) << "its card has turned";
    Need(noteBook + "/Tabs/Default").Need<Toggle>().Set(true);
    Advance(0.5);
    EXPECT_EQ(menu.GetSortedCat(0), 14);
    EXPECT_TRUE(Card(noteBook + "/Mine", 0).Need("New").ActiveSelf());
}

TEST_F(CatListsTest, ANoticeBringsTheCatAndNothingElse) {
    // Opened with a message key, the notebook skips its main page and goes straight to the arrival
    // of that cat. It then closes by itself, whether the cat came or not.
    const auto open = [](int cat) { return &Open<CatsNoteBookMenu>({UIFromPath::Indoor, CL_3(cat).GetMessageKey()}); };
    open(14);
    EXPECT_FALSE(Shown(noteBook));
    Greeted();
    EXPECT_TRUE(Cats().CheckCat(14));
    EXPECT_FALSE(Shown("CatsNoteBookMenu"));
    open(6);                                      // pieces are missing: the server says no
    Advance(3);
    EXPECT_FALSE(Shown("CatsNoteBookMenu"));
    // Opened without a key, it must show its main page again, so nothing of the notice has stuck.
    Open<CatsNoteBookMenu>();
    Advance(1);
    EXPECT_TRUE(Shown(noteBook));
}

TEST_F(CatListsTest, AFullHotelStillTakesTheRarestCats) {
    // The account is changed on the server, so the game has to be launched and logged in again
    // before it knows of this.
    server->Account("10001")->at("pages").at("2").at("currentMeetCatData").push("437_99");
    RelaunchAtServer();
    Login();
    // Fills the rooms with made-up guests until none is free. The ids start at 1000 to keep clear
    // of the cats used in these tests.
    for (int guest = 1000; Cats().GetARoomToLiveIn() != PlayerCatsData::NoRoom; ++guest) Cats().SetCatToRoom(guest, Cats().GetARoomToLiveIn());
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 1"));
    const std::string notice = "HotelMenu/BtnList/CLMsg/Important1";
    Tap(notice);
    Advance(1);
    EXPECT_TRUE(Shown("NewsBox")) << "there is no bed for an ordinary one";
    Tap("NewsBox/Button");
    // Takes away the notice of cat 14, so that the next one moves into the same place and the
    // second tap reaches the rare cat.
    MessageManager::GetInstance().RemoveMessageKey(CL_3(14).GetMessageKey());
    Advance(4);
    Tap(notice);
    Advance(4);
    EXPECT_TRUE(Cats().CheckCat(CatsInfoLoader::RedBean));
}

TEST_F(CatListsTest, ACatOfALaterVersionBreaksNoList) {
    // The tables know no cat 9999. It must still be listed, after the known ones, and it must be
    // possible to choose it and get its id back.
    server->Account("10001")->at("pages").at("2").at("catPlayerData").push("9999##1_1#0#0#0#0#0#1");
    RelaunchAtServer();
    Login();
    auto& menu = Open<CatsNoteBookMenu>();
    Advance(1);
    Picture("notebook stranger");
    EXPECT_EQ(Listed(menu, "Content/MainPage/Mine"), "1 2 3 4 5 8 29 40 9999");
    Open<ChooseACatMenu>().ChooseCat(9999);
    Advance(1);
    Picture("picker stranger");
    Press(picker + "/Content1/Ok");
    EXPECT_EQ(ChooseACatMenu::ChoosenCatsId, std::vector{9999});
}

TEST_F(CatListsTest, ThreeSeatsAreFilledAndGivenBack) {
    std::vector<int> chosen;
    const auto open = [&]() -> ChooseACatMenu& {
        // Cat 5 already has the first of three seats; 0 stands for an empty one. The callback
        // writes to chosen, which shows below whether it has run.
        return Open<ChooseACatMenu>({PickCatSrcType::MenuType_ChoosACat, 0, 3, 1, std::vector{5, 0, 0}, "A",
                                     OwnedCall<std::vector<int>>(&listener, [&](std::vector<int> cats) { chosen = std::move(cats); })});
    };
    auto& menu = open();
    Advance(1);
    EXPECT_EQ(menu.GetSortedCat(0), 5) << "whoever is chosen stands first";
    // Cats 1 and 2 take the free seats, which gives 5, 1, 2. Cat 3 finds none and is passed over
    // without a tip.
    for (const int cat : {1, 2, 3}) menu.ChooseCat(cat);
    Advance(1);
    Picture("picker");
    EXPECT_EQ(menu.ChoosenMembersContains(3), -1) << "all seats are taken";
    EXPECT_EQ(LineTip(), "");
    // Choosing a cat that already has a seat takes it out. The rest close the gap, which gives 1,
    // 2, 0.
    menu.ChooseCat(5);
    EXPECT_EQ(menu.ChoosenMembersContains(2), 1) << "the others move up";
    Press(picker + "/Content1/Ok");
    EXPECT_EQ(chosen, (std::vector{1, 2, 0}));
    EXPECT_EQ(ChooseACatMenu::ChoosenCatsId, chosen);
    Advance(1);

    open();
    Advance(1);
    Press(picker + "/Seats/Clear");
    EXPECT_FALSE(Shown(picker + "/Content1/Ok")) << "one at least";
    Press(picker + "/Content1/Cancel");
    // Cancel puts back the members the menu was opened with, and the callback does not run, so
    // chosen keeps the earlier result.
    EXPECT_EQ(ChooseACatMenu::ChoosenCatsId, (std::vector{5, 0, 0}));
    EXPECT_EQ(chosen, (std::vector{1, 2, 0}));
}

TEST_F(CatListsTest, WhoWorksElsewhereStays) {
    TellCatsAtWork(PlayerDataKind::AutoAdv, [](CatStates& states) { states[5] = CatState::DutyType_Adventure; });
    TellCatsAtWork(PlayerDataKind::Farm, [](CatStates& states) { states[4] = CatState::DutyType_Farm_2; });
    using enum PickCatSrcType;
    constexpr struct {
        PickCatSrcType purpose;
        int cat;                                  // 1 is in the hall, 5 on an adventure, 4 at the farm
        const char* tip;                          // "": it is chosen
    } cases[] = {
        {MenuType_Indoor, 1, ""},
        {MenuType_Indoor, 5, "猫咪正外出探险无法选择哦"},
        {MenuType_Indoor, 4, "猫咪正在其它区域工作无法选择哦"},
        {MenuType_Adventure, 1, "猫咪正在其它区域工作无法选择哦"},
        {MenuType_Farm2, 1, "猫咪正在工作无法取消选择哦"},
        {MenuType_DecoShop, 5, ""},
    };
    for (const auto& [purpose, cat, tip] : cases) {
        auto& menu = Open<ChooseACatMenu>({purpose, 0, 1, 1, std::vector<int>()});
        Advance(0.5);
        menu.ForcsCat(cat);
        Picture("picker for " + std::to_string(static_cast<int>(purpose)));
        menu.ChooseCat(cat);
        EXPECT_EQ(LineTip(), tip);
        // The only seat has index 0, so the cat must sit there exactly when no tip is expected.
        EXPECT_EQ(menu.ChoosenMembersContains(cat) == 0, *tip == '\0') << static_cast<int>(purpose) << " " << cat;
        menu.ExitWithoutAnim();
    }
    // Replaces the two reports given above, so that these states do not reach beyond this test.
    TellCatsAtWork(PlayerDataKind::AutoAdv, nullptr);
    TellCatsAtWork(PlayerDataKind::Farm, nullptr);
}
