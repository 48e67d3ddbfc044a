/*
 * Plays the cats' bath through its menu, from paying for it to the water, the bathing cats and the
 * sound. The fixture opens the menu and presses its buttons, each time with a second for things to
 * settle, and reads the result from the screen, the purse and the sounds that are playing. One
 * test takes a bath and finds it still filled on coming back. The other replaces the server's
 * handler, to see which presses lead to a request at all.
 */
#include <algorithm>

#include "core/Steps.h"
#include "engine/Audio.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CurrencyPlayerData.h"
#include "support/ServerGame.h"

class BathTest : public ServerGame {
protected:
    const std::string row = "BathMenu/ConfigMenu/Content/ItemList/BathConfigMenuItem", water = "BathMenu/Content/Water";
    BathTest() { account = "new"; }
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    static CurrencyPlayerData& Purse() { return Data<CurrencyPlayerData>(); }
    void Open() {
        ASSERT_TRUE(Steps::Run("open Garden/Bath/BathMenu"));
        Advance(1);
    }
    void Press(const std::string& path) {
        Tap(path);
        Advance(1);
    }
    int Bathing() {
        const auto cats = Need("BathMenu/Content/CatList").Children();
        // The list may also hold cats that are switched off, so only the active ones count.
        return static_cast<int>(std::count_if(cats.begin(), cats.end(), [](const GameObject* cat) { return cat->ActiveSelf(); }));
    }
    static bool Splashes() {
        const auto sounds = Audio::Playing();
        // A part of the name is enough to recognise the sound.
        return std::any_of(sounds.begin(), sounds.end(), [](const std::string& sound) { return sound.find("hotSpring_on") != std::string::npos; });
    }
};

TEST_F(BathTest, OneBathADayWarmsAllCats) {
    Login();
    const int gold = Purse().GetCurrency(CurrencyKind::Gold), cat = Cats().GetUnlockedCatList().at(0), closeness = Cats().GetCatTempData(cat).closeness;
    Open();
    EXPECT_FALSE(Shown(water));
    Press("BathMenu/ConfigBtn");
    Press(row);
    EXPECT_EQ(LineTip(), "所有猫咪好感度提高了 10 点");
    EXPECT_EQ(Purse().GetCurrency(CurrencyKind::Gold), gold - 200);
    EXPECT_EQ(Cats().GetCatTempData(cat).closeness, closeness + 10);
    EXPECT_FALSE(Shown("BathMenu/ConfigBtn"));
    // All unlocked cats bathe, but no more than ten are shown.
    EXPECT_EQ(Bathing(), std::min(Cats().GetUnlockedCatsCount(), 10));
    EXPECT_TRUE(Splashes());
    Advance(60);                                  // they rest and walk
    Press("BathMenu/ExitBtn");
    EXPECT_FALSE(Splashes());
    Open();
    EXPECT_TRUE(Shown(water));
}

TEST_F(BathTest, WithoutMoneyOrLeaveThePoolStaysDry) {
    Login();
    Open();
    Press("BathMenu/ConfigBtn");
    int asked = 0;
    // Stands in for the server's own handler of the bath request: it counts and refuses, so no
    // bath ever begins and the row can be pressed again.
    GameServer::On(415, [&asked](Json&, const Json&, Json&) {
        ++asked;
        return -1;
    });
    Press(row);
    // One less than the 200 that a bath costs. The client stops here by itself, so asked stays at
    // 1 from the press before.
    Purse().SetupCurrency(CurrencyKind::Gold, 199);
    Press(row);
    EXPECT_EQ(LineTip(), "鱼饼干不足");
    EXPECT_EQ(asked, 1);
    // With every cat at this level nobody can come closer. The request now goes out although there
    // is still too little gold.
    for (auto& [id, cat] : Cats().AllCatsData) cat.closenessLv = 99;
    Press(row);
    EXPECT_EQ(asked, 2) << "a bath that brings nobody closer is free";
    Press("BathMenu/ConfigMenu/Content/CloseBtn");
    EXPECT_TRUE(Shown("BathMenu/ConfigBtn"));
    EXPECT_FALSE(Shown(water));
}
