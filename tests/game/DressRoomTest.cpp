// The dress room, opened as the cat page does.
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"

class DressRoomTest : public ServerGame {
protected:
    const std::string room = "CatHouseMenu/Content/DressRoom/", list = room + "rightBar/itemBar/Window/group/";
    enum { hat = 10006, bell = 15001 };
    void SetUp() override {
        ServerGame::SetUp();
        // The kind of account has to be set before the login that loads it.
        server->accountKind = "month";
        Login();
        Advance(3);
    }
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    void Open(int cat) {
        SceneManager::GetInstance().PushUIPanel("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::dressRoom, cat});
        Advance(1);
    }
    void Press(const std::string& path) {
        Tap(room + path);
        Advance(0.7);
    }
    // Presses the button of a cell by its position in the list, so the outcome depends on the tab
    // and the filter that are open.
    void Pick(std::size_t cell) {
        Need(list).Child(cell).Need<Button>().Press();
        Advance(0.7);
    }
    std::string Name(std::size_t cell) { return Need(list).Child(cell).Need<Text>("nameText").GetText(); }
};

TEST_F(DressRoomTest, APieceGoesOnAndOffAndIsKeptWhenItIsSaved) {
    // Saved before the room opens, so the room starts with the bell on and the list of changes is
    // empty.
    Cats().Req_SaveCatSkin(1, {bell}, &listener);
    Advance(0.3);
    Open(1);
    Press("btn_save");
    EXPECT_EQ(LineTip(), "好像没有改变当前的装扮喔~");
    Press("rightBar/tagsGroup/tag_cloth");
    EXPECT_EQ(Name(0), "大厨帽");
    EXPECT_FALSE(Need(list).Child(1).ActiveSelf()) << "only what is worn on the head";
    Pick(0);
    Press("btn_save");
    // The hat joins the bell and doesn't replace it, as the two are worn in different places.
    EXPECT_EQ(Cats().GetCatSkin(1), (std::vector<int>{hat, bell}));
    Pick(0);
    // Takes off whatever the second pick has left on, the bell included, so an empty skin is what
    // gets saved.
    Press("btn_clear");
    Press("btn_save");
    EXPECT_TRUE(Cats().GetCatSkin(1).empty());
    Picture("dress_room");
}

TEST_F(DressRoomTest, WhatWasBoughtInTheShopHangsInTheOpenTab) {
    Open(10);
    Press("rightBar/tagsGroup/tag_cloth");
    Press("rightBar/types/Type_0");                // all of them
    ASSERT_TRUE(Shown(room + "rightBar/emptyMark"));
    SceneManager::GetInstance().PushUIPanel("NewStoreMenu");
    Advance(1);
    // Hands over each piece made for this cat while the shop covers the room. The table must know
    // cat 10, as the result of the lookup is dereferenced.
    for (const CatDecoItem* item : *Table<CatDressLoader>().catId2DecoItemDic.Find(10)) Bag().AddItem(item->itemID, 1, ItemUsage::Debug, &listener);
    Advance(1);
    // The room is uncovered and not opened anew, so the list must have taken in the new pieces by
    // itself.
    SceneManager::GetInstance().PopUIPanel();
    Advance(1);
    EXPECT_TRUE(Need(list).Child(0).ActiveSelf());
    EXPECT_FALSE(Shown(room + "rightBar/emptyMark"));
}

TEST_F(DressRoomTest, ASecondTapOnAPartOfTheBodyShowsAllOfItsKind) {
    Open(1);
    Press("rightBar/tagsGroup/tag_cloth");
    // The tab opens with one part of the body chosen, which hides the second cell. This press
    // lifts the filter and the next one puts it back.
    Press("rightBar/types/Type_0");
    EXPECT_TRUE(Need(list).Child(1).ActiveSelf());
    Press("rightBar/types/Type_0");
    EXPECT_FALSE(Need(list).Child(1).ActiveSelf());
}

TEST_F(DressRoomTest, ASetThatIsNotOwnedIsTriedOnAndStaysInTheShopUntilItIsBought) {
    Open(10);
    // A copy to compare with after the refused save, which must leave the skin on the cat
    // untouched.
    const auto worn = Cats().GetCatSkin(10);
    // No tab is pressed first, so this picks from the list that the room opens with, where an
    // entry is a whole set.
    Pick(0);
    Press("btn_save");
    EXPECT_EQ(LineTip(), "试穿的装扮中有未拥有的装扮哦，前往服装商店购买吧~");
    EXPECT_EQ(Cats().GetCatSkin(10), worn);
    Need(list).Child(0).Need<Button>("btn_buy").Press();
    Advance(1);
    Tap("CommonBuyItem/Content/Btn_buy");
    Advance(2);
    Tap("CommonShowRwdMenu/CloseBtn 480 0");
    Advance(1);
    Press("btn_save");
    // One purchase brings all three pieces of the set, and the save that was refused before now
    // goes through.
    EXPECT_EQ(Cats().GetCatSkin(10).size(), 3);
}

TEST_F(DressRoomTest, AFavouritePieceTellsASecret) {
    Cats().Req_SaveCatSkin(1, {bell}, &listener);
    Advance(0.3);
    Open(1);
    // A reference to the live data, so the second check sees what the save has changed.
    const auto& houses = Data<CatHousePlayerData>();
    EXPECT_FALSE(houses.IsUnlockedSecret(16));
    Press("rightBar/tagsGroup/tag_cloth");
    Pick(0);
    // Trying the piece on isn't what is tested here: the secret is looked up after the save.
    Press("btn_save");
    EXPECT_TRUE(houses.IsUnlockedSecret(16));
}

TEST_F(DressRoomTest, AtHomeACatShowsWhatItHasGotOn) {
    ASSERT_TRUE(Steps::Run("house quiet"));
    SceneManager::GetInstance().PushUIPanel("Garden/GardenMenu", {2});
    Advance(2);
    // The same cat is asked after both visits, so the garden has to stay alive under the dress
    // room.
    const CathouseCat& resident = *Garden::Instance()->Room().CatHouseCat();
    const std::string button = "GardenMenu/Panels/House/LeftBar/Grid/GoDressBtn";
    Tap(button);
    Advance(1.5);
    // Leaves without a save, so the cat has nothing to show off at home.
    Press("Btn_Exit");
    EXPECT_FALSE(resident.DressPerform()) << "nothing is new";
    Tap(button);
    Advance(1.5);
    Press("rightBar/tagsGroup/tag_cloth");
    Pick(0);
    Press("btn_save");
    Press("Btn_Exit");
    EXPECT_TRUE(resident.DressPerform());
    Picture("dress_show");
}
