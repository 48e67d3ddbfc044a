/*
 * Reads part rectangles from a skeleton layout and applies one to a game object. The model is
 * built from text directly or fetched by name through the helper, which gives null for an unknown
 * name.
 */
#include "core/PhotoShopJson.h"

#include "engine/Files.h"
#include "support/TestGame.h"

using PhotoShopJsonTest = TestGame;

TEST_F(PhotoShopJsonTest, APartIsPlacedWhereTheLayoutHasIt) {
    const PhotoShopJsonModel model(R"({"skeleton": {"images": ""}, "skins": {
        "default": {"Part_1": {"Part_1": {"x": 10, "y": -20.5, "width": 100, "height": 50}}, "Part_2": {"other": {"x": 1}}},
        "night": {"Part_3": {"Part_3": {"x": 5}}}}})");
    GameObject& part = GameObject::Create("Part");
    CommonUtils::SetRect(part, model.GetRect("Part_1"));
    EXPECT_EQ(part.AnchoredPosition(), (Vec2{10, -20.5f}));
    EXPECT_EQ(part.SizeDelta(), (Vec2{100, 50}));
    // Part_2 has no inner entry of its own name, Part_3 is only in another skin and Part_9 is
    // nowhere; each gives a rectangle of width 0.
    for (const char* missing : {"Part_2", "Part_3", "Part_9"}) EXPECT_EQ(model.GetRect(missing).width, 0) << missing;
    EXPECT_FALSE(PhotoShopJsonHelper::GetPhotoShopJsonModel("no/such/suit"));
    EXPECT_THROW(PhotoShopJsonModel("{"), std::runtime_error);
    // The hook answers any file name with this layout, so a suit can be found that has no other
    // source.
    Files::SetPatches([](const std::string&) { return R"({"skins": {"default": {"Part_1": {"Part_1": {"width": 7}}}}})"; });
    EXPECT_EQ(PhotoShopJsonHelper::GetPhotoShopJsonModel("suit")->GetRect("Part_1").width, 7) << "one that a patch has brought";
    Files::SetPatches(nullptr);
}
