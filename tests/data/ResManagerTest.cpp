#include "data/ResManager.h"

#include <cstdlib>

#include "engine/App.h"
#include "engine/Graphic.h"
#include "support/TestGame.h"

using ResManagerTest = TestGame;

// For looking at them: SHOTS=folder leaves a picture with one of each kind.
static void KeepSheet(GameObject& canvas, const std::function<void()>& draw) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) return;
    for (int i = 0; i < 125; ++i) {
        GameObject& cell = GameObject::Create("Cell", &canvas);
        cell.SetSize({60, 56});
        cell.SetLocalPosition({static_cast<float>(i % 16) * 63 - 473, 250 - static_cast<float>(i / 16) * 66});
        Image& image = cell.Add<Image>();
        image.keepAspect = true;
        image.SetSprite(ResManager::GetSprite(static_cast<ResType>(i), i + 1));
    }
    draw();
    SavePng(App::Screenshot(), std::string(folder) + "/kinds.png");
}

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
    KeepSheet(Need("TopCanvas"), [this] { Advance(0.05); });
    EXPECT_FALSE(ResManager::GetSprite(ResType::Cat_Face, ""));
    ExpectError("../../etc");
    EXPECT_FALSE(ResManager::GetSprite(ResType::Cat_Face, "../../etc"));
}
