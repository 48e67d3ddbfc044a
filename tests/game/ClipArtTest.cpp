// A composed picture: what the finger does to it, and what is left of it tomorrow.
#include <filesystem>

#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Pointer.h"
#include "engine/Renderer.h"
#include "game/clipart/ClipArtSnapShot.h"
#include "game/clipart/Sticker.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

// Drives the sticker editor the way a finger does and checks what it keeps. SetUp logs in and
// opens the editor; the helpers then pick a kind, add stickers from the list and drag the handles
// of the chosen one. Most checks compare the stickers on the canvas before and after the editor or
// the whole game is closed, so the saved picture is what links the two halves of such a test.
class ClipArtTest : public ServerGame {
protected:
    // The account is picked in the constructor because SetUp already logs in with it.
    ClipArtTest() { account = "month"; }
    const std::string menu = "ClipArtMenu/Content/", canvas = menu + "Canvas", yes = "CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone",
                      no = "CommonMSGBox/ButtonTypeList/ButtonType_1/BtnCancle";
    void SetUp() override {
        ServerGame::SetUp();
        Login();
        Open();
    }
    void Open() { ASSERT_TRUE(Steps::Run("open ClipArt/ClipArtMenu")); }
    void Press(const std::string& button) {
        Tap(button);
        Advance(0.6);
    }
    // The button is pressed through its list cell, so a test names a place in the list and not an
    // object. The wait lets the editor react before the next call.
    void Choose(const std::string& list, int place) {
        Need(list).Need<LoopScroll>().CellAt(place)->Need<Button>().Press();
        Advance(0.6);
    }
    // Kinds count from 1 and cells from 0, so Kind(5) presses cell 4.
    void Kind(int type) { Choose(menu + "Types", type - 1); }
    void Add(int place) { Choose(menu + "List/Stickers", place); }
    std::vector<Sticker*> Stickers() { return Need(canvas).GetInChildren<Sticker>(false); }
    // Throws instead of returning null, so a test without a chosen sticker fails right here and
    // not at a later access.
    Sticker& Chosen() {
        for (Sticker* sticker : Stickers())
            if (sticker->IsOnEditor()) return *sticker;
        throw std::runtime_error("none is chosen");
    }
    // The offset moves only the point where the finger comes down; it still ends at `to`. The
    // eight moves divide the way evenly, i = 4 being half of it and i = 8 the end itself, so the
    // finger is lifted where the last move left it.
    void Drag(GameObject& from, Vec2 to, Vec2 at = {}) {  // to a place on the canvas; `at`: taken so far from its middle
        const Vec2 start = from.WorldPosition() + at;
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(start));
        Advance(0.05);
        const Vec2 end = Need(canvas).WorldPosition() + to;
        for (int i = 1; i <= 8; ++i) {
            Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld(start + (end - start) * (static_cast<float>(i) / 8)));
            Advance(0.02);
        }
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(end));
        Advance(0.3);
    }
};

TEST_F(ClipArtTest, APictureIsTheSameTomorrow) {
    Kind(1);
    Add(0);
    Drag(Chosen().Need("Move"), {-200, 60});
    // The handle lands 140 to the right of and 100 below the sticker's middle at (-200, 60), which
    // pulls it wider than the 150 that is checked below.
    Drag(Chosen().Need("Scale"), {-60, -40});
    Press(Chosen().Need("Flip").Path());
    Kind(2);
    Add(1);
    Drag(Chosen().Need("Move"), {100, 40});
    Kind(5);
    Add(0);
    // The title was added last and stands at index 2. One press brings it to index 1 and leaves
    // the flipped cat at 0.
    Press(Chosen().Need("Layer").Path());
    Kind(5);                                      // closes the list
    Picture("clip art");
    // The snapshots are copies, as the stickers themselves do not survive the relaunch.
    std::vector<StickerSnapShot> before;
    for (const Sticker* sticker : Stickers()) before.push_back(sticker->GetSnapShot());
    ASSERT_EQ(before.size(), 3u);
    EXPECT_EQ(before[1].type, StickerType::Title) << "lowered by one";
    EXPECT_TRUE(before[0].flipX);
    EXPECT_GT(before[0].size.x, 150);

    Press(menu + "Exit");
    // No to the first question leads to a second one. No to that returns to the editor, while yes
    // would throw the changes away, as the next test does.
    Press(no);
    Press(no);
    EXPECT_TRUE(Shown("ClipArtMenu")) << "the player thought better of it, twice";
    Press(menu + "Exit");
    Press(yes);
    Advance(1);
    ASSERT_FALSE(Shown("ClipArtMenu"));
    RelaunchAtServer();
    Login();
    Open();
    const auto after = Stickers();
    ASSERT_EQ(after.size(), 3u);
    for (std::size_t i = 0; i < after.size(); ++i) {
        const StickerSnapShot now = after[i]->GetSnapShot();
        EXPECT_EQ(now.type, before[i].type);
        EXPECT_EQ(now.flipX, before[i].flipX);
        // The three differences are added up, so a drift in place, size or angle alone is enough
        // to break the limit.
        EXPECT_NEAR((now.position - before[i].position).Length() + (now.size - before[i].size).Length() + std::abs(now.roteZ - before[i].roteZ), 0, 0.01);
        EXPECT_FALSE(after[i]->IsOnEditor());
    }
    Press(menu + "Exit");
    Advance(1);
    EXPECT_FALSE(Shown("ClipArtMenu")) << "nothing has changed, and nothing is asked";
}

TEST_F(ClipArtTest, WhatIsUnfinishedOutlivesAGameThatThePhoneEnds) {
    const auto open = [this] {
        RelaunchAtServer();
        Login();
        Open();
        return Stickers().size();
    };
    Kind(1);
    Add(0);
    // Work is kept at this signal without a press of Exit, so the relaunch finds the one sticker.
    App::leaving.Raise();
    ASSERT_EQ(open(), 1u);
    Kind(1);
    Add(1);
    App::leaving.Raise();                         // this time it comes back
    Press(menu + "Exit");
    Press(no);
    Press(yes);
    Advance(1);
    // The second sticker had been kept at the signal as well. Giving up the changes must take it
    // out again and go back to the one from before.
    EXPECT_EQ(open(), 1u) << "the player wanted none of it";
}

TEST_F(ClipArtTest, AListThatIsStillRollingCloses) {
    Kind(1);
    // The list is set rolling first, so the press on Close comes while it still moves.
    Need(menu + "List/Stickers").Need<LoopScroll>().SetVelocity({-3000, 0});
    Press(menu + "List/Close");
    EXPECT_FALSE(Shown(menu + "List"));
}

TEST_F(ClipArtTest, AStickerStaysWithinReach) {
    Kind(1);
    Add(0);
    Drag(Chosen().Need("Scale"), {0, 0});         // onto its own middle
    const Vec2 size = Chosen().Object().Size();
    // Dragged onto the middle, the handle asks for a size of nothing. A lower limit has to hold
    // for the shorter side, or the sticker could not be gripped again.
    EXPECT_GE(std::min(size.x, size.y), 19);
    Drag(Chosen().Need("Move"), {3000, 3000});
    const Rect rect = Need(canvas).GetRect();
    const Vec2 place = Chosen().Object().LocalPosition();
    EXPECT_TRUE(place.x <= rect.Right() + 1 && place.y <= rect.Top() + 1);
    Add(0);
    // The finger takes the sticker near its right edge and ends on the paper's left edge. With a
    // width of 150 the middle would go 75 - 8 = 67 beyond the paper, so it has to be held at the
    // edge.
    Drag(Chosen().Need("Move"), {-rect.width / 2, 0}, {Chosen().Object().Size().x / 2 - 8, 0});
    EXPECT_NEAR(Chosen().Object().LocalPosition().x, -rect.width / 2, 2) << "held at its right edge it would have left the paper";
    RelaunchAtServer();
    Login();
    // The first round opens the editor for the first time since the launch, the second opens it
    // again in the same run. Both must bring the far sticker back to the right edge.
    for (int opening = 1; opening <= 2; ++opening) {
        ClipArtSnapShot::Save({{StickerType::Cat, 0, {3000, 0}, {150, 120}, 0, false}});
        Open();
        EXPECT_NEAR(Stickers().at(0)->Object().LocalPosition().x, rect.Right(), 1) << "saved on a wider screen, opening " << opening;
        Press(menu + "Exit");
        Advance(1);
    }
}

TEST_F(ClipArtTest, DamagedPicturesAndStickersThatAreGoneDontKeepTheEditorShut) {
    std::vector<StickerSnapShot> many(60, {StickerType::Cat, 0, {1, 2}, {150, 120}, 0, false});
    many[3].id = 999;
    many[4].type = StickerType::None;
    // The canvas is unchanged when Exit is pressed, so nothing is asked and the picture that was
    // saved past the editor is still there to be opened.
    const auto reopened = [this] {
        Press(menu + "Exit");
        Advance(0.5);
        Open();
        return Stickers().size();
    };
    ClipArtSnapShot::Save(many);
    // Of 60 stickers two cannot be shown, which leaves 58, and the limit cuts these to 50. The two
    // stand among the first 50, so counting them towards the limit would give 48.
    EXPECT_EQ(reopened(), 50u);
    Kind(1);
    Add(1);
    EXPECT_EQ(LineTip(), "贴纸总数量已达到上限");
    for (const char* text : {"***", "AAAA", ""}) {
        // The text goes straight into the stored entry, past the snapshot class. The editor must
        // open with an empty canvas all the same.
        PlayerPrefabsUtil::SavePlayerData("Player_Prefab_ClipArtSnapShot", text);
        EXPECT_EQ(reopened(), 0u) << text;
    }
}

TEST_F(ClipArtTest, TheAlbumGetsThePictureAndNothingElse) {
    Kind(1);
    Add(0);                                       // the list stays open
    const auto pictures = [] {
        std::vector<std::string> files;
        // With an error code the iterator does not throw for a folder that it cannot open; the
        // list is then empty.
        std::error_code none;
        for (const auto& file : std::filesystem::recursive_directory_iterator(Files::Persistent(), none))
            if (file.path().filename().string().starts_with("Vesparo_ClipArt_")) files.push_back(file.path());
        return files;
    };
    // Saving twice must give two pictures, so the second may not take the first one's name.
    for (int i = 0; i < 2; ++i) {
        Press(menu + "Save");
        Press(yes);
        Advance(2);
    }
    ASSERT_EQ(pictures().size(), 2u);
    const Bitmap first = LoadBitmap(pictures()[0]);
    const Vec2 area = Need(canvas).Size() * Screen::PixelsPerUnit();
    EXPECT_NEAR(first.width, area.x, 3);
    EXPECT_NEAR(first.height, area.y, 3);
    // Rows count downwards in the bitmap, hence the minus for y, and a pixel takes four bytes. Red
    // and blue are added: pure red gives 255, so a sum above 380 needs a good deal of both.
    const auto at = [&](Vec2 place) {             // from the middle of the picture
        const int x = first.width / 2 + static_cast<int>(place.x), y = first.height / 2 - static_cast<int>(place.y);
        return first.rgba[(y * first.width + x) * 4] + first.rgba[(y * first.width + x) * 4 + 2];
    };
    EXPECT_GT(at({-75 - 7, 60 + 7}), 380) << "where the red button for deletion was";
    // Compares a spot 20 pixels above the lower edge with one 20 pixels below the upper edge. A
    // list left in the picture would make them differ.
    EXPECT_NEAR(at({-150, 20 - area.y / 2}), at({150, area.y / 2 - 20}), 20) << "where the list was";
}
