#include "data/ResManager.h"

#include "engine/Graphic.h"
#include "support/TestGame.h"

using ResManagerTest = TestGame;

TEST_F(ResManagerTest, EveryKindAnswersAndNoScreenShowsAHole) {
    int without = 0;
    for (std::size_t i = 0; i < resTypeNames.size(); ++i) {
        const auto type = static_cast<ResType>(i);
        const SpritePtr sprite = ResManager::GetSprite(type, 12);
        if (!sprite) {
            ++without;
            continue;
        }
        EXPECT_GT(sprite->size.x, 0) << resTypeNames[i];
        EXPECT_TRUE(sprite->texture) << resTypeNames[i];
        EXPECT_EQ(ResManager::GetSprite(type, "12"), sprite) << "an integer and its text are one key";
    }
    EXPECT_EQ(without, 5);
    for (int i = 0; i < 125; ++i) {
        GameObject& cell = GameObject::Create("Cell", &Need("TopCanvas"));
        cell.SetSize({60, 56});
        cell.SetLocalPosition({static_cast<float>(i % 16) * 63 - 473, 250 - static_cast<float>(i / 16) * 66});
        Image& image = cell.Add<Image>();
        image.keepAspect = true;
        image.SetSprite(ResManager::GetSprite(static_cast<ResType>(i), i + 1));
    }
    Advance(0.05);
    Picture("kinds");
    EXPECT_FALSE(ResManager::GetSprite(ResType::Cat_Face, ""));
    ExpectError("../../etc");
    EXPECT_FALSE(ResManager::GetSprite(ResType::Cat_Face, "../../etc"));
}
