/*
 * Draws small scenes on a 16 by 16 surface and reads single pixels back, to check targets, clips,
 * masks, effects and the lifetime of textures. Each scene is drawn between Begin and End, and only
 * then read. The fixture makes a new renderer for each test; Box and the shared indices give the
 * rectangles, and At packs a pixel into one number. The bitmap tests at the end need no renderer:
 * they check SVG and PNG on plain memory.
 */
#include "engine/Renderer.h"

#include <gtest/gtest.h>

#include "engine/Painter.h"

namespace {
// Two triangles that share the diagonal from corner 0 to corner 2, in the order in which Box lists
// its corners.
constexpr std::uint16_t quad[] = {0, 1, 2, 0, 2, 3};

class RendererTest : public testing::Test {
protected:
    void SetUp() override {
        // The last argument 0 leaves a driver alone that was already chosen from outside.
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        renderer = Renderer::Create("test", 16, 16);
    }
    // Goes round from the upper left corner with y pointing down; the texture coordinates run from
    // 0 to 1 across the whole box.
    static std::array<Vertex, 4> Box(float x, float y, float width, float height, std::array<std::uint8_t, 4> color) {
        return {Vertex{{x, y}, {0, 0}, color}, Vertex{{x + width, y}, {1, 0}, color}, Vertex{{x + width, y + height}, {1, 1}, color},
                Vertex{{x, y + height}, {0, 1}, color}};
    }
    void Fill(float x, float y, float width, float height, std::array<std::uint8_t, 4> color) {
        renderer->Mesh(Box(x, y, width, height, color), quad, nullptr);
    }
    // Copies the whole surface back for the one pixel, with row 0 at the top. Without a target it
    // reads the screen.
    std::uint32_t At(int x, int y, const Texture* target = nullptr) {  // 0xRRGGBBAA
        const Bitmap bitmap = renderer->Read(target);
        const std::uint8_t* pixel = &bitmap.rgba[(y * bitmap.width + x) * 4];
        return static_cast<std::uint32_t>(pixel[0]) << 24 | static_cast<std::uint32_t>(pixel[1]) << 16 | static_cast<std::uint32_t>(pixel[2]) << 8 | pixel[3];
    }
    std::unique_ptr<Renderer> renderer;
};

TEST_F(RendererTest, ATargetDrawnInTheMiddleOfTheScreenLeavesTheScreenWhole) {
    const TexturePtr target = renderer->CreateTarget(4, 4);
    renderer->Begin(nullptr, {0, 0, 0, 1});
    Fill(0, 0, 8, 16, {255, 0, 0, 255});
    // Begins the target while the screen is still open. The first End must return to the screen
    // with its red half intact, and the second closes the screen.
    renderer->Begin(target.get(), {0, 0, 0, 0});
    Fill(0, 0, 4, 2, {0, 255, 0, 255});
    renderer->End();
    // The 4 by 4 target is stretched over the right half, so its two green rows cover rows 0 to 7
    // and its clear rows let the black show below.
    renderer->Mesh(Box(8, 0, 8, 16, {255, 255, 255, 255}), quad, target.get());
    renderer->End();
    EXPECT_EQ(At(2, 2), 0xFF0000FFu);
    EXPECT_EQ(At(12, 1), 0x00FF00FFu);  // the target's upper half stays above
    EXPECT_EQ(At(12, 14), 0x000000FFu);
    EXPECT_EQ(At(1, 3, target.get()), 0u);
}

TEST_F(RendererTest, AViewOfTheScreenComesByItself) {
    const auto paint = [this](std::array<std::uint8_t, 4> upper) {
        renderer->Begin(nullptr, {0, 0, 0, 1});
        Fill(0, 0, 16, 8, upper);
        renderer->End();
    };
    paint({255, 0, 0, 255});
    EXPECT_FALSE(renderer->TakeView());
    // The request concerns the red frame already drawn, not the green ones that follow.
    ASSERT_TRUE(renderer->AskForView(4));
    EXPECT_FALSE(renderer->AskForView(4)) << "one at a time";
    std::optional<Bitmap> view;
    // The view isn't ready at once, so frames are drawn until it comes; the limit keeps a failure
    // from running for ever.
    for (int frame = 0; frame < 1000 && !view; ++frame) {
        paint({0, 255, 0, 255});                         // the frames go on meanwhile
        view = renderer->TakeView();
    }
    ASSERT_TRUE(view);
    EXPECT_EQ(std::make_pair(view->width, view->height), std::make_pair(4, 4));
    EXPECT_EQ(view->rgba[0], 255) << "as it was when it was asked for, the top row first";
    // Three rows of four pixels of four bytes lead to the first pixel of the bottom row, where the
    // screen was black and has no red.
    EXPECT_EQ(view->rgba[4 * 4 * 3], 0);
    EXPECT_EQ(At(2, 2), 0x00FF00FFu);
}

TEST_F(RendererTest, ClipsAndMasksNestAndEnd) {
    renderer->Begin(nullptr, {0, 0, 0, 1});
    renderer->PushClip(0, 0, 8, 16);
    // Each one narrows what came before: x 0 to 8 from the clip, x from 4 on from the first mask,
    // y below 8 from the second. Red is left only in x 4 to 7, y 0 to 7.
    renderer->PushMask(Box(4, 0, 12, 16, {255, 255, 255, 255}), quad, nullptr);
    renderer->PushMask(Box(0, 0, 16, 8, {255, 255, 255, 255}), quad, nullptr);
    Fill(0, 0, 16, 16, {255, 0, 0, 255});
    renderer->PopMask();
    renderer->PopMask();
    renderer->PopClip();
    // With all of them taken off again, the blue line must reach the right edge, which the clip
    // had shut out.
    Fill(0, 15, 16, 1, {0, 0, 255, 255});
    renderer->End();
    EXPECT_EQ(At(5, 3), 0xFF0000FFu);
    EXPECT_EQ(At(2, 3), 0x000000FFu);   // outside the first mask
    EXPECT_EQ(At(5, 10), 0x000000FFu);  // outside the second
    EXPECT_EQ(At(10, 3), 0x000000FFu);  // outside the clip
    EXPECT_EQ(At(12, 15), 0x0000FFFFu);
}

TEST_F(RendererTest, EveryEffectDrawsAndAnUnknownOneKeepsThePlainLook) {
    const Color green{0, 1, 0, 1};
    // The box is plain red, so red as the expected colour means that the effect left it alone: an
    // unknown name, a fill whose _Enable is 0, or an outline colour that has no edge to follow
    // here.
    const struct {
        Material material;
        std::uint32_t expected;
    } cases[] = {
        {Material("Custom/NotThere").Set("_Color", green), 0xFF0000FF},
        {Material("Custom/Grey"), 0x97816FFF},
        {Material("Custom/FillOutline2Shadow").Set("_Enable", 1).Set("_EnableFill", 1).Set("_FillColor", green), 0x00FF00FF},
        {Material("Custom/FillOutline2Shadow").Set("_Enable", 0).Set("_EnableFill", 1).Set("_FillColor", green), 0xFF0000FF},
        {Material("Custom/Zuvo/FillOutline").Set("_Enable", 1).Set("_EnableFill", 1).Set("_FillColor", green), 0x00FF00FF},
        {Material("Custom/Zuvo/FillColor").Set("_Enable", 1).Set("_InlineColor", green), 0x00FF00FF},
        {Material("Custom/Edge").Set("_SetColor", green), 0xFF0000FF},
        {Material("Unlit/UnlitShiny").Set("_Percent", 5).Set("_Alpha", 1), 0xFF0000FF},
        {Material("Unlit/WhiteFor2dRect").Set("_Color", green), 0x00FF00FF},
    };
    for (const auto& [material, expected] : cases) {
        renderer->Begin(nullptr, {0, 0, 0, 1});
        renderer->Mesh(Box(0, 0, 16, 16, {255, 0, 0, 255}), quad, nullptr, material);
        renderer->End();
        EXPECT_EQ(At(8, 8), expected) << material.Effect();
        renderer->Begin(nullptr, {0, 0, 0, 1});
        // The same effect over wholly clear vertices must leave the black ground as it is, even
        // with a fill colour set.
        renderer->Mesh(Box(0, 0, 16, 16, {0, 0, 0, 0}), quad, nullptr, material);
        renderer->End();
        EXPECT_EQ(At(8, 8), 0x000000FFu) << material.Effect() << " paints what is clear";
    }
}

TEST_F(RendererTest, WhatASolidPartHidesIsNotPaintedAndAllElseIsSeen) {
    // Each function tells for a pixel whether the picture is clear there; together they leave
    // solid parts of different shape and place.
    bool (*const shapes[])(int x, int y) = {  // where it can be seen through
        [](int, int y) { return y < 9; },
        [](int x, int y) { return x < 5 && y > 3; },
        [](int x, int y) { return x > 10 && x < 13 && y < 14; },
        [](int x, int y) { return x + y < 10; },
    };
    for (const auto& open : shapes) {
        Bitmap picture{16, 16, {}};
        for (int i = 0; i < 256; ++i) picture.rgba.insert(picture.rgba.end(), {0, 255, 0, static_cast<std::uint8_t>(open(i % 16, i / 16) ? 0 : 255)});
        const TexturePtr texture = renderer->CreateTexture(picture);
        int hidden = 0;
        // The first pass compares the colours; the second counts the pixels whose alpha reads 1
        // while counting is on.
        for (const bool counts : {false, true}) {
            renderer->CountPaint(counts);
            renderer->Begin(nullptr, {0, 0, 0, 1});
            Fill(0, 0, 16, 16, {255, 0, 0, 255});
            renderer->Mesh(Box(0, 0, 16, 16, {255, 255, 255, 255}), quad, texture.get());
            renderer->End();
            const Bitmap drawn = renderer->Read();
            for (int i = 0; i < 256; ++i) {
                const std::uint8_t* pixel = &drawn.rgba[static_cast<std::size_t>(i) * 4];
                // Red must show through exactly where the picture is clear. A solid pixel is pure
                // green and has no red.
                if (!counts) EXPECT_EQ(pixel[0], open(i % 16, i / 16) ? 255 : 0) << i % 16 << " " << i / 16;
                else hidden += pixel[3] == 1;
            }
        }
        // At least 24 of the 256 pixels must have been spared the red beneath; the solid part
        // needn't be used to its last pixel.
        EXPECT_GE(hidden, 24);
    }
}

TEST_F(RendererTest, OutlinesStandAroundThePictureAndLeaveItAsItIs) {
    // Begins wholly clear; the loop sets just red and alpha, which gives an opaque red square over
    // pixels 6 to 9 both ways.
    Bitmap dot{16, 16, std::vector<std::uint8_t>(16 * 16 * 4)};
    for (std::size_t y = 6; y < 10; ++y)
        for (std::size_t x = 6; x < 10; ++x) dot.rgba[(y * 16 + x) * 4] = dot.rgba[(y * 16 + x) * 4 + 3] = 255;
    const TexturePtr texture = renderer->CreateTexture(dot);
    const Color green{0, 1, 0, 1};
    const Material cases[] = {
        Material("Custom/Edge").Set("_SetColor", green),
        Material("Custom/ZuvoOutline").Set("_OutlineColor", green),
        Material("Custom/ZuvoOutline").Set("_InlineColor", green),
        Material("Custom/ZuvoOutlineUnAlpha").Set("_OutlineColor1", green),
        Material("Custom/Zuvo/FillOutline").Set("_Enable", 1).Set("_EnableOutline", 1).Set("_OutlineColor", green),
        Material("Custom/FillOutline2Shadow").Set("_Enable", 1).Set("_EnableOutline", 1).Set("_OutlineColor", green).Set("_OutlineWidth", 2),
    };
    for (const Material& material : cases) {
        renderer->Begin(nullptr, {0, 0, 0, 1});
        renderer->Mesh(Box(0, 0, 16, 16, {255, 255, 255, 255}), quad, texture.get(), material);
        renderer->End();
        // Three samples in one row: (8, 8) is inside the square, (4, 8) lies two pixels outside
        // its left edge and must carry the outline, and (1, 8) is five pixels away and must stay
        // clear.
        EXPECT_EQ(At(8, 8), 0xFF0000FFu) << material.Effect();
        EXPECT_EQ(At(4, 8), 0x00FF00FFu) << material.Effect();
        EXPECT_EQ(At(1, 8), 0x000000FFu) << material.Effect();
    }
}

TEST_F(RendererTest, ATextureThatOutlivesItsRendererLeavesTheNextOneAlone) {
    const Bitmap red{1, 1, {255, 0, 0, 255}};
    TexturePtr old = renderer->CreateTexture(red);
    // Destroys the old renderer before the next is made. A direct assignment would create the new
    // one first, and both would exist for a while.
    renderer = nullptr;
    renderer = Renderer::Create("next", 16, 16);
    const TexturePtr current = renderer->CreateTexture(red);
    // The texture of the renderer that is gone is released while the next one is alive, and this
    // must not take the current texture with it.
    old = nullptr;
    renderer->Begin(nullptr, {0, 0, 0, 1});
    renderer->Mesh(Box(0, 0, 16, 16, {255, 255, 255, 255}), quad, current.get());
    renderer->End();
    EXPECT_EQ(At(8, 8), 0xFF0000FFu);
}

TEST_F(RendererTest, ThePainterTurnsYAndFades) {
    Painter painter(*renderer);
    // Maps a point to (x + 8, 8 - y), so the quad from 0 to 8 lands in the upper right quarter.
    // White at half strength over black gives 128, or 0x80.
    painter.transform = {1, 0, 0, -1, 8, 8};
    painter.alpha = 0.5f;
    renderer->Begin(nullptr, {0, 0, 0, 1});
    painter.Quad({0, 0, 8, 8}, nullptr, {1, 1, 1, 1});
    renderer->End();
    EXPECT_EQ(At(12, 4), 0x808080FFu);
    EXPECT_EQ(At(12, 12), 0x000000FFu);
}

TEST(BitmapTest, AnSvgFillsTheSizeAskedFor) {
    const Bitmap wide = RasteriseSvg(R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10"><rect width="10" height="10" fill="#ff0000"/></svg>)", 20, 8);
    ASSERT_EQ(wide.width, 20);
    ASSERT_EQ(wide.height, 8);
    // Looks at x = 18, y = 4. If the square kept its proportions it would cover only x 6 to 14 and
    // this pixel would be clear, so width and height are stretched separately.
    EXPECT_EQ(wide.rgba[(4 * 20 + 18) * 4], 255);
    EXPECT_EQ(wide.rgba[(4 * 20 + 18) * 4 + 3], 255);
}

TEST(BitmapTest, AGradientSpansItsShapeWhetherItSaysOneOrAHundredPercent) {
    // Both ways of writing the end mean the full height of the shape, so row 10 of 20 must be
    // about half way from black to white.
    for (const std::string end : {"1", "100%"}) {
        const std::string gradient = "<linearGradient id='a' x1=\"0\" y1=\"0\" x2=\"0\" y2=\"" + end + "\"><stop offset='0' stop-color='#000000'/><stop offset='1' stop-color='#ffffff'/></linearGradient>";
        const Bitmap fading = RasteriseSvg("<svg xmlns='http://www.w3.org/2000/svg' width='20' height='20'>" + gradient + "<rect width='20' height='20' fill='url(#a)'/></svg>", 20, 20);
        EXPECT_NEAR(fading.rgba[(10 * 20 + 10) * 4], 128, 20) << end;
    }
}

TEST(BitmapTest, AClipPathRoundsTheCorners) {
    const Bitmap round = RasteriseSvg("<svg xmlns='http://www.w3.org/2000/svg' width='20' height='20' viewBox='0 0 20 20'><clipPath id='c'><rect width='20' height='20' rx='8'/></clipPath>"
                                      "<g clip-path='url(#c)'><rect width='20' height='20' fill='#ff0000'/></g></svg>", 40, 40);
    // The drawing is doubled, so the corner radius of 8 becomes 16 pixels and the first pixel is
    // cut away. The left edge half way down, x = 0 and y = 20, stays solid.
    EXPECT_EQ(round.rgba[3], 0);
    EXPECT_EQ(round.rgba[(20 * 40) * 4 + 3], 255);
}

TEST(BitmapTest, PngKeepsEveryPixelAndDamagedBytesThrow) {
    // One pixel is half clear: its colour must come back unchanged and not multiplied by its
    // alpha.
    const Bitmap bitmap{2, 1, {255, 0, 0, 128, 1, 2, 3, 255}};
    EXPECT_EQ(DecodeBitmap(EncodePng(bitmap)).rgba, bitmap.rgba);
    EXPECT_THROW(DecodeBitmap("no picture"), std::runtime_error);
    EXPECT_THROW(RasteriseSvg("no picture", 4, 4), std::runtime_error);
}
}  // namespace
