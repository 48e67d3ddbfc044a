#include <gtest/gtest.h>

#include "data/PicturePainter.h"
#include "engine/Sprite.h"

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
    EXPECT_EQ(Pictures::Find("ui/board"), board);
}

TEST_F(PicturesTest, NoNameLeavesTheFolder) {
    for (const char* name : {"../ui/UIStart", "ui/../ui/board", "/etc/passwd", "ui//board", "ui/", "ui\\board"})
        EXPECT_FALSE(Pictures::Find(name)) << name;
}

TEST_F(PicturesTest, EveryKindIsPainted) {
    for (const char* kind : {"Cat_Face", "Item", "Furniture", "Room", "Customer", "Unheard"})
        for (const char* key : {"1", "小鱼干小鱼干小鱼干小鱼干", "a\xff<&\"", "_"}) {
            const Bitmap bitmap = Pictures::Draw(PaintPicture(kind, key));
            bool visible = false;
            for (std::size_t i = 3; i < bitmap.rgba.size(); i += 4) visible |= bitmap.rgba[i] == 255;
            EXPECT_TRUE(visible) << kind << "/" << key;
        }
}

TEST_F(PicturesTest, LabelsAreWrittenOnThePicture) {
    Painting painting = PaintPicture("Item", "鱼");
    const Bitmap labelled = Pictures::Draw(painting);
    painting.labels.clear();
    EXPECT_NE(labelled.rgba, Pictures::Draw(painting).rgba);
}

TEST_F(PicturesTest, WhatWasMissingIsPaintedOnceThereIsAPainter) {
    Pictures::SetPainter(nullptr);
    EXPECT_FALSE(Pictures::Find("Item/none"));
    InstallPicturePainter();
    EXPECT_TRUE(Pictures::Find("Item/none"));
}
}  // namespace
