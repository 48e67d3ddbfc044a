/*
 * Places coloured cells, a figure, buttons and particles in a scene and mostly reads single pixels
 * back to learn what is shown and what lies in front. The camera's FromWorld turns a place in
 * cells into a pixel, which At then reads from a screenshot or a photograph. Between a change and
 * the screenshot that should show it stands an Advance, which lets the scene be drawn anew.
 */
#include "engine/World.h"

#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Particles.h"
#include "engine/Tween.h"
#include "support/TestGame.h"

class WorldTest : public TestGame {
protected:
    static std::uint32_t At(const Bitmap& picture, Vec2 pixel) {  // y up; 0xRRGGBB
        // A pixel outside the picture gives an empty cut and reads as 0, like black.
        const Bitmap one = Cut(picture, {pixel.x, pixel.y, 1, 1});
        return one.rgba.empty() ? 0 : static_cast<std::uint32_t>(one.rgba[0] << 16 | one.rgba[1] << 8 | one.rgba[2]);
    }
    static SpriteRenderer& Add(GameObject& parent, Vec2 place, Vec2 size, Color color) {
        GameObject& object = GameObject::Create("Object", &parent);
        object.SetLocalPosition(place);
        auto& renderer = object.Add<SpriteRenderer>();
        // One white pixel: color comes out unchanged, and size alone decides how many cells are
        // covered.
        renderer.sprite = Pictures::FromBitmap({1, 1, {255, 255, 255, 255}}, "cell");
        renderer.size = size;
        renderer.color = color;
        return renderer;
    }
};

TEST_F(WorldTest, ACameraShowsCellsAndTheNearerRowCoversTheOther) {
    // The canvases lie over the world and could hide it in the screenshot.
    for (const char* canvas : {"Canvas", "AssistCanvas", "TopCanvas"})
        if (Shown(canvas)) Need(canvas).SetActive(false);
    GameObject& garden = GameObject::Create("Garden");
    Camera& camera = garden.Add<Camera>();
    garden.SetLocalPosition({30, 0});
    SpriteRenderer& near = Add(garden, {0, -0.5f}, {1, 2}, {1, 0, 0, 1});
    SpriteRenderer& far = Add(garden, {0.5f, 0}, {1, 2}, {0, 0, 1, 1});
    Add(garden, {0, 0}, {8, 4}, {0, 1, 0, 1});  // the ground: last of its siblings, and below what is sorted
    near.Object().Add<SortingGroup>();
    far.Object().Add<SortingGroup>();
    Advance(0.05);
    Picture("world");
    // near spans x from 29.5 to 30.5 and far from 30 to 31: 30.25 lies on both, 30.75 on far
    // alone, and 32 on the ground. near wins the shared place because it stands lower.
    const auto seen = [&](Vec2 world) { return At(App::Screenshot(), camera.FromWorld(world)); };
    EXPECT_EQ(seen({30.25f, 0}), 0xFF0000u);
    EXPECT_EQ(seen({30.75f, 0}), 0x0000FFu);
    EXPECT_EQ(seen({32, 1}), 0x00FF00u);
    // A higher order outweighs the lower place.
    far.Get<SortingGroup>()->order = 1;
    Advance(0.05);
    EXPECT_EQ(seen({30.25f, 0}), 0x0000FFu);

    // The upper edge of the 1024 by 576 canvas lies orthographicSize above the camera, first 5
    // cells, then 2.
    EXPECT_EQ(camera.ToWorld({512, 576}), (Vec2{30, 5}));
    camera.orthographicSize = 2;
    EXPECT_EQ(camera.ToWorld({512, 576}), (Vec2{30, 2}));
    // A disabled camera no longer draws to the screen but can still take a photograph.
    camera.SetEnabled(false);
    Advance(0.05);
    EXPECT_NE(seen({32, 1}), 0x00FF00u);
    EXPECT_EQ(At(camera.Photograph(), camera.FromWorld({32, 1})), 0x00FF00u);
}

TEST_F(WorldTest, AFigureStandsOnItsPlaceInCells) {
    GameObject& garden = GameObject::Create("Garden");
    Camera& camera = garden.Add<Camera>();
    GameObject& cat = GameObject::Create("Cat", &garden);
    auto& figure = cat.Add<SkeletonRenderer>();
    figure.skeleton = Figures::Find("CatSpine/1");
    figure.Rebuild();
    // Takes black for nothing drawn. The points below and above set bounds to the figure: nothing
    // half a cell under its place, and nothing at 4 cells.
    const auto drawn = [&](Vec2 world) { return At(camera.Photograph(), camera.FromWorld(world)) != 0; };
    EXPECT_TRUE(drawn({0, 1}));
    EXPECT_FALSE(drawn({0, -0.5f}));
    EXPECT_FALSE(drawn({0, 4}));
}

TEST_F(WorldTest, ACanvasWithAnOrderStandsInFrontAndIsPressedFirst) {
    GameObject& top = Need("TopCanvas");
    std::string pressed;
    const auto add = [&](const char* name, GameObject& parent, Color color) -> GameObject& {
        GameObject& node = GameObject::Create(name, &parent);
        Image& image = node.Add<Image>();
        image.plain = true;
        image.color = color;
        node.Add<Button>().OnClick(&image, [&pressed, name] { pressed += name; });
        return node;
    };
    GameObject& a = add("A", top, {1, 0, 0, 1});
    add("B", top, {0, 0, 1, 1});
    Canvas& lifted = a.Add<Canvas>();
    // B is the later sibling and so covers A. Order 2 lifts A over it for drawing and pressing
    // alike, and the second 0 shows that the lift can be taken back.
    for (const int order : {0, 2, 0}) {
        lifted.order = order;
        Advance(0.05);
        EXPECT_EQ(At(App::Screenshot(), {512, 288}), order ? 0xFF0000u : 0x0000FFu);
        Tap(order ? "TopCanvas/A" : "TopCanvas/B");
    }
    EXPECT_EQ(pressed, "BAB");
}

TEST_F(WorldTest, ParticlesStopAndClearWithThoseBelowThem) {
    GameObject& mask = GameObject::Create("ParticleMask", &Need("TopCanvas"));
    Particles& confetti = mask.Add<Particles>();
    Particles& below = GameObject::Create("Stars", &mask).Add<Particles>();
    for (Particles* one : {&confetti, &below}) {
        one->sprite = Pictures::Find("ui/paw");
        one->burst = 40;
        one->rate = 20;
        one->speed = 520;
        one->gravity = 500;
        one->spread = 60;
        one->spin = 200;
        one->life = 1.2f;
        one->colors = {Color::Hex(0xff9d5c), Color::Hex(0xffd666), Color::Hex(0x8fd3a8), Color::Hex(0xf58fa9)};
    }
    Advance(0.6);
    Picture("particles");
    // Stop ends the supply for the child too, but what flies lives out its 1.2 seconds: playing is
    // false while Playing() is still true. Clear, further down, removes the flying ones at once.
    confetti.Stop();
    EXPECT_FALSE(below.playing);
    EXPECT_TRUE(below.Playing()) << "they fly on";
    Advance(2);
    EXPECT_FALSE(below.Playing());
    confetti.Play();
    Advance(0.1);
    confetti.Stop();
    confetti.Clear();
    EXPECT_FALSE(confetti.Playing() || below.Playing());
}

TEST_F(WorldTest, ATrailFollowsAndCatchesUp) {
    GameObject& star = GameObject::Create("Star", &Need("TopCanvas"));
    star.SetLocalPosition({-300, 0});
    star.Add<Trail>().color = {1, 1, 0, 1};
    Advance(0.05);
    // The jump is 150 high over the middle of the canvas, so a point 145 above it lies on the
    // path.
    const Vec2 middle{512, 288 + 145};
    const std::uint32_t clear = At(App::Screenshot(), middle);
    Sequence(&star).Append(Tween::Jump(star, {300, 0}, 150, 1, 0.5f));
    Advance(0.35);
    Picture("trail");
    EXPECT_NE(At(App::Screenshot(), middle), clear) << "where it has just been";
    Advance(1);
    EXPECT_EQ(At(App::Screenshot(), middle), clear);
}
