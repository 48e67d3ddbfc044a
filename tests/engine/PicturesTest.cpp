/*
 * Checks how a picture name becomes pixels: from a drawn file, from the installed painter, from
 * bytes or from a copy kept on disk. The first fixture installs the painter before each test and
 * removes it afterwards, as it is shared by the whole process. The tests on screen use the full
 * game instead, to see pictures drawn aside, let go and restored after the renderer has lost its
 * textures.
 */
#include <gtest/gtest.h>

#include <SDL.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "game/pictures/PicturePainter.h"
#include "lib/Base64.h"
#include "support/TestGame.h"

namespace {
struct PicturesTest : testing::Test {
    void SetUp() override { InstallPicturePainter(); }
    void TearDown() override { Pictures::SetPainter(nullptr); }
};

TEST_F(PicturesTest, ADrawnFileGivesItsSizeAndBorders) {
    const SpritePtr board = Pictures::Find("ui/board");
    ASSERT_TRUE(board);
    EXPECT_EQ(board->size.x, 96);
    EXPECT_GT(board->border.x, 0);
    // Compares the pointers: a second search hands out the same sprite and doesn't load another.
    EXPECT_EQ(Pictures::Find("ui/board"), board);
}

TEST_F(PicturesTest, NoNameLeavesTheFolder) {
    // Names that climb out of the folder, start at the root, or hold empty parts or backslashes
    // are refused, even where the path would lead back to an existing picture.
    for (const char* name : {"../ui/UIStart", "ui/../ui/board", "/etc/passwd", "ui//board", "ui/", "ui\\board"})
        EXPECT_FALSE(Pictures::Find(name)) << name;
}

TEST_F(PicturesTest, EveryKindIsPainted) {
    // The keys include a long label, a byte that is never valid in UTF-8 and characters with a
    // meaning in markup; none may spoil the picture.
    for (const char* kind : {"Cat_Face", "Item", "Furniture", "Room", "Customer", "Unheard"})
        for (const char* key : {"1", "小鱼干小鱼干小鱼干小鱼干", "a\xff<&\"", "_"}) {
            const Bitmap bitmap = Pictures::Draw(PaintPicture(kind, key));
            bool visible = false;
            // Starts at the fourth byte and goes on in fours, so it looks only at alpha; one
            // wholly opaque pixel is enough.
            for (std::size_t i = 3; i < bitmap.rgba.size(); i += 4) visible |= bitmap.rgba[i] == 255;
            EXPECT_TRUE(visible) << kind << "/" << key;
        }
}

TEST_F(PicturesTest, LabelsAreWrittenOnThePicture) {
    Painting painting = PaintPicture("Item", "鱼");
    const Bitmap labelled = Pictures::Draw(painting);
    // Labels are kept apart from the rest of the painting, so clearing them leaves the same
    // picture without its writing.
    painting.labels.clear();
    EXPECT_NE(labelled.rgba, Pictures::Draw(painting).rgba);
}

TEST_F(PicturesTest, APhotographFromOutsideIsAPictureToo) {  // eight by eight pixels of grey
    const std::string jpeg = Base64::Decode("/9j/2wBDAAEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQH/"
                                            "wAALCAAIAAgBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAAAP/EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEAAD8AP//Z");
    EXPECT_EQ(Pictures::FromBytes(jpeg, "photo")->size, (Vec2{8, 8}));
    std::string huge = jpeg;                       // 20000 by 20000, as its head says
    // The five bytes are the sample depth 8, then height and width as two bytes each. The search
    // string needs its length given because it holds zeros; + 1 skips the depth, and 0x4E20 is
    // 20000.
    huge.replace(huge.find(std::string("\x08\0\x08\0\x08", 5)) + 1, 4, "\x4E\x20\x4E\x20");
    EXPECT_THROW(Pictures::FromBytes(huge, "huge"), std::runtime_error);
}

TEST_F(PicturesTest, WhatWasMissingIsPaintedOnceThereIsAPainter) {
    Pictures::SetPainter(nullptr);
    // A miss must not be remembered for good, or the same name would stay empty once the painter
    // is back.
    EXPECT_FALSE(Pictures::Find("Item/none"));
    InstallPicturePainter();
    EXPECT_TRUE(Pictures::Find("Item/none"));
}

TEST_F(PicturesTest, AKeptPictureIsTheDrawnOneAndADamagedOneIsDrawnAnew) {
    const char* before = std::getenv("XDG_CACHE_HOME");
    // The old value is copied before setenv, which may invalidate the pointer from getenv. The
    // process id keeps test runs side by side out of each other's folder.
    const std::string former = before ? before : "", folder = testing::TempDir() + "drawn" + std::to_string(getpid());
    setenv("XDG_CACHE_HOME", folder.c_str(), 1);
    const Bitmap drawn = Pictures::Pixels("AnnouncementPic/welcome");
    EXPECT_EQ(Pictures::Pixels("AnnouncementPic/welcome").rgba, drawn.rgba);
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        std::string bytes = Files::Read(file.path()).value();
        // Flips the lowest bit of the middle byte, so the length stays right and only the content
        // can betray the damage.
        bytes[bytes.size() / 2] ^= 1;
        Files::Keep(file.path(), bytes);
    }
    EXPECT_EQ(Pictures::Pixels("AnnouncementPic/welcome").rgba, drawn.rgba);
    std::filesystem::remove_all(folder);
    // A variable that was not set before is removed again, not left as an empty string.
    before ? setenv("XDG_CACHE_HOME", former.c_str(), 1) : unsetenv("XDG_CACHE_HOME");
}

class ShownPicturesTest : public TestGame {};
TEST_F(ShownPicturesTest, ALargeOneIsDrawnAsideAndAnewAfterItWasLetGo) {
    Pictures::SetAside(true);
    const SpritePtr street = Pictures::Find("HotelStreet/1");
    // The second round shows that a picture that was let go is drawn aside once more, just like
    // the first time.
    for (int round = 0; round < 2; ++round) {
        street->Prepare();
        EXPECT_TRUE(street->Coming());
        EXPECT_TRUE(street->Shown()) << "something, meanwhile";
        Pictures::Settle();
        street->Shown();
        // The picture has just been shown, so even a limit of zero must not drop it. Only after
        // Advance(2) does the same call let it go.
        Pictures::LetGo(0);
        street->Prepare();
        EXPECT_FALSE(street->Coming()) << "it is on the screen";
        Advance(2);
        Pictures::LetGo(0);
    }
    Pictures::SetAside(false);
}

TEST_F(ShownPicturesTest, APhoneThatTookTheScreenAwayGetsItBackAsItWas) {
    GameObject& page = OpenPage("<Image anchor='center' size='600 300' sprite='ui/board'><Image name='Photo' anchor='left' size='100 100'/><Text anchor='fill' text='春眠不觉晓' font='40'/></Image>");
    // There is no file or painter to make this one again, so its pixels must have been kept to
    // restore it.
    page.Find("Photo")->Get<Image>()->SetSprite(Pictures::FromBitmap({1, 1, {255, 0, 0, 255}}, "made by the game"));
    Advance(0.1);
    const Bitmap before = App::Screenshot();
    SDL_Event lost{};
    lost.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&lost);
    // A frame of no length moves nothing on, so a difference between the screenshots can come only
    // from the restoring.
    App::Frame(0);
    EXPECT_EQ(App::Screenshot().rgba, before.rgba);
}
}  // namespace
