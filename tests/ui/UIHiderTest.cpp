/*
 * Taps a button that fades out a screen's elements and itself, then taps it again, though
 * invisible, to bring them back.
 */
#include "ui/menus/UIHider.h"

#include "engine/Canvas.h"
#include "engine/Graphic.h"
#include "engine/Template.h"
#include "support/TestGame.h"

using UIHiderTest = TestGame;

TEST_F(UIHiderTest, TheHiddenButtonBringsTheElementsBack) {
    Templates::Register<UIHider>("UIHider");
    Templates::SetFolder("tests/templates/");
    GameObject* screen = Templates::Instantiate("UI/Hider", &Need("TopCanvas"));
    // Reset before the ASSERT, which may leave the test early and would otherwise leave the test
    // folder set for later tests.
    Templates::SetFolder("");
    ASSERT_TRUE(screen);
    const Image& eye = screen->Need<Image>("Eye");

    Tap("Hider/Eye");
    Advance(0.3);
    EXPECT_EQ(screen->Need<CanvasGroup>("A").alpha, 0);
    EXPECT_EQ(screen->Need<CanvasGroup>("B").alpha, 0);
    EXPECT_EQ(eye.color, Color().WithAlpha(0));
    screen->Need("A").DestroyNow();  // one that is gone is passed over
    Tap("Hider/Eye");
    EXPECT_EQ(screen->Need<CanvasGroup>("B").alpha, 1);
    EXPECT_EQ(eye.color, Color());
}
