/*
 * Checks that pictures are found by kind and id, and by item id. The first test asks ResManager
 * for a sprite of each named kind, then lays sprites out in a grid for a picture. The second loads
 * the game data before it asks ItemPictures, and compares sprite names and icon scales.
 */
#include "data/ResManager.h"

#include "core/GameManager.h"
#include "engine/Graphic.h"
#include "game/items/ItemPictures.h"
#include "game/items/RewardItem.h"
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
        EXPECT_TRUE(sprite->Shown()) << resTypeNames[i];
        EXPECT_EQ(ResManager::GetSprite(type, "12"), sprite) << "an integer and its text are one key";
    }
    // Exactly three kinds have no sprite for id 12, so a picture added or lost for that id shows
    // up here.
    EXPECT_EQ(without, 3);
    for (int i = 0; i < 125; ++i) {
        GameObject& cell = GameObject::Create("Cell", &Need("TopCanvas"));
        cell.SetSize({60, 56});
        // Sixteen cells to a row: cell 17 stands in column 1 of row 1, at x 63 - 473 = -410 and y
        // 250 - 66 = 184.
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

TEST_F(ResManagerTest, ItemsAndCatsLookAsTheirTablesSay) {
    Manager<GameDataManager>().LoadAll();
    // A missing sprite becomes an empty name, so the checks below need no null test.
    const auto name = [](const SpritePtr& sprite) { return sprite ? sprite->name : ""; };
    EXPECT_EQ(name(ItemPictures::GetAdvBonusSpriteById("2_1")), "Item_AdvBonus/2_1");
    EXPECT_EQ(name(ItemPictures::GetFurnSpriteByItemId("6_12")), "Part_Furniture/12");
    EXPECT_EQ(name(ItemPictures::GetFurnSpriteByItemId("2_1")), "");
    EXPECT_EQ(name(ItemPictures::GetCatFaceByCatId("2")), "Cat_Face/2");
    EXPECT_EQ(name(ItemPictures::GetCatFaceByCatId("9999")), "");
    EXPECT_EQ(name(ItemPictures::GetAvaterSpriteById("19_1")).substr(0, 14), "StoryFace/Cat_");

    Image& image = GameObject::Create("Icon", &Need("Canvas")).Add<Image>();
    const struct {
        RewardItem reward;
        const char* shows;
        float scale;
    } cases[] = {{{RewardType::Item, "2_1", 1}, "Item_AdvBonus/2_1", 1}, {{RewardType::CatPiece, "2", 1}, "Cat_Face/2", 1.5f}, {{RewardType::HotelBuilding, "1", 1}, "HotelBuildingIcon/1", 1.5f}};
    for (const auto& one : cases) {
        // The same 1.5 is passed for each reward, yet the item's icon has to stay at 1; the cat
        // piece and the building take it.
        ItemPictures::SetRewardIcon(image, one.reward, true, 1.5f);
        EXPECT_EQ(name(image.sprite), one.shows);
        EXPECT_EQ(image.Object().LocalScale().x, one.scale);
    }
}
