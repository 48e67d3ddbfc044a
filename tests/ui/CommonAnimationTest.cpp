#include "ui/CommonAnimation.h"

#include "core/TimeUtils.h"
#include "support/TestGame.h"

class CommonAnimationTest : public TestGame {
protected:
    GameObject& Element() { return GameObject::Create("E", &Need("TopCanvas")); }
};

TEST_F(CommonAnimationTest, AButtonShakesAgainAfterAnotherAnimationEndedItsShake) {
    GameObject& button = Element();
    Sequence shake = CommonAnimation::DoBtnShak(button);
    Advance(0.1);
    EXPECT_LT(button.Rotation(), -1);
    CommonAnimation::DoShowEx(button);
    shake = CommonAnimation::DoBtnShak(button, shake);
    const int running = Tweens::Running();
    shake = CommonAnimation::DoBtnShak(button, shake);  // restarts it, never a second one
    EXPECT_EQ(Tweens::Running(), running);
    Advance(0.1);
    EXPECT_LT(button.Rotation(), -1);
    EXPECT_TRUE(CommonAnimation::StopBtnShak(shake));
    EXPECT_NEAR(button.Rotation(), 0, 0.001);
    EXPECT_FALSE(CommonAnimation::StopBtnShak(shake));
}

TEST_F(CommonAnimationTest, ACallbackCanBeTakenBackByItsKey) {
    int done = 0;
    const std::string key = CommonAnimation::DOJumpAndHideAni(Element(), [&] { ++done; });
    TimeUtils::GetInstance().RemoveInterval(key);
    EXPECT_EQ(CommonAnimation::DOJumpAndHideAni(Element()), "");
    Advance(1);
    EXPECT_EQ(done, 0);
}
