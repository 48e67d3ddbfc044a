/*
 * Plays animations, dresses cats and picks start skins on real cat skeletons, and checks when
 * callbacks run and which names come back. Each test creates its cats under the top canvas and
 * moves time by the measured length of an animation, so no duration is written down here.
 */
#include "ui/animation/SpineUtils.h"

#include "core/GameManager.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "support/TestGame.h"

namespace {
struct SpineUtilsTest : TestGame {
    SkeletonGraphic& Cat(int id) {
        SkeletonGraphic& cat = GameObject::Create("cat", &Need("TopCanvas")).Add<SkeletonGraphic>();
        CommonUtils::SetCatSpine(cat, id, true);
        return cat;
    }
};

TEST_F(SpineUtilsTest, SomeTimesAndThenOn) {
    SkeletonGraphic& cat = Cat(3);
    // Each phase adds its own power of ten, so the sum tells which callback ran and how often.
    int done = 0;
    // Zero plays have nothing to wait for, so the callback runs inside the call.
    SpineUtils::PlayAnimMulitTimeWithComplateCall(&cat, &cat, 0, "Happy", 0, [&] { ++done; });
    EXPECT_EQ(done, 1);
    const float length = CommonUtils::GetSpineAniTime(cat, "Happy");
    SpineUtils::PlayAnimMulitTimeWithComplateCall(&cat, &cat, 0, "Happy", 3, [&] { done += 10; });
    // Stops 0.1 before the end of the third play; the next step goes 0.1 past it.
    Advance(3 * length - 0.1);
    EXPECT_EQ(done, 1);
    Advance(0.2);
    EXPECT_EQ(done, 11);
    SpineUtils::PlayAnimWithComplateCall(&cat, &cat, 0, "Happy", true, [&] { done += 100; });
    Advance(3 * length);
    EXPECT_EQ(done, 111) << "a loop is heard once";
    // Starting the same animation again must not drop the first callback: 111 + 2 × 1000 = 2111.
    for (int i = 0; i < 2; ++i) SpineUtils::PlayAnimWithComplateCall(&cat, &cat, 0, "Happy", false, [&] { done += 1000; });
    Advance(length + 0.1);
    EXPECT_EQ(done, 2111) << "both hear the next end";
}

TEST_F(SpineUtilsTest, ClothesGoOnThePartTheyAreFor) {
    SkeletonGraphic& cat = Cat(3);
    for (const int part : {0, 1, 2, 3, 4, 5, 6, 101, 103, 106, 206}) EXPECT_TRUE(SpineUtils::Change_part(cat, 1, part)) << part;
    EXPECT_TRUE(SpineUtils::Change_part(cat, 0, 5));
    EXPECT_FALSE(SpineUtils::Change_part(cat, -4, 5));
}

TEST_F(SpineUtilsTest, ARedBeanCatTurnsItsOtherCheek) {
    SkeletonGraphic &bean = Cat(461), &plain = Cat(460);
    for (SkeletonGraphic* cat : {&bean, &plain}) cat->Object().SetLocalScale({-1, 1});
    SpineUtils::SetInitialSkinNameByScale(bean, 461);
    SpineUtils::SetInitialSkinNameByScale(plain, 460);
    EXPECT_EQ(bean.startSkin, "Face_1_2");
    EXPECT_EQ(plain.startSkin, "Face_1_1");
    // This variant ignores the node's scale of -1, and it also replaces the skin chosen above.
    SpineUtils::SetInitialSkinNameByFlip(bean, 461);
    EXPECT_EQ(bean.startSkin, "Face_1_1") << "only its node is mirrored";
}

TEST_F(SpineUtilsTest, CloseCatsDoMore) {
    EXPECT_EQ(CommonUtils::LoadCatUnLockAni(5).size(), 5u);
    auto* players = FindManager<PlayerDataManager>();
    players->GetPlayerData<PlayerCatsData>(PlayerDataKind::Cats)->AllCatsData[5].closenessLv = 10;
    const auto names = CommonUtils::LoadCatUnLockAni(5);
    // An ASSERT, because the lines below read index 5. The first five stay in front and the
    // closeness of 10 adds twelve behind them.
    ASSERT_EQ(names.size(), 17u);
    EXPECT_EQ(names[5], "Spy");
    EXPECT_EQ(names.back(), "Walk_Stand2");
    // A name without an animation in the skeleton would be useless to callers, so each must have a
    // length.
    for (const std::string& name : names) EXPECT_GT(CommonUtils::GetSpineAniTime(Cat(5), name), 0);
}
}  // namespace
