/*
 * Follows a scene change from the start screen through the loading screen to the first menu of the
 * next scene. Hall registers two managers and pushes PanelA; the test steps frame by frame until
 * the loading screen is gone, then asks SceneManager for the managers by kind and type.
 */
#include "core/SceneManager.h"

#include "core/GameScene.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "support/TestGame.h"

namespace {
struct Porter : BaseManager {
    void InitData() override { ready = true; }
    bool ready = false;
};
struct Bell : BaseMonoManager {
    // Notes whether Porter was initialised by the time Bell is, which needs Porter to be
    // registered and already reachable through SceneManager.
    void InitData() override { porterWasReady = SceneManager::GetInstance().GetBaseManager<Porter>(SceneBaseManagerKind::Indoor)->ready; }
    bool porterWasReady = false;
};
struct Hall : UIManager {
    void RegisterManager() override {
        Register<Porter>(SceneBaseManagerKind::Indoor);
        Register<Bell>(SceneBaseManagerKind::Snack);
    }
    void SetUI() override { PushUIPanel("PanelA", {}); }
};
}  // namespace

class SceneTest : public TestGame {
protected:
    // The template folder is set globally, so it is reset here even when an assertion ends the
    // test early.
    void TearDown() override {
        Templates::SetFolder("");
        TestGame::TearDown();
    }
};

TEST_F(SceneTest, TheLoadingScreenLeadsToTheNextSceneWithItsManagersAndItsFirstMenu) {
    GameScene::Install<Hall>(Scene::Indoor, "Hall");
    SceneManager::GoScene(Scene::Indoor);
    EXPECT_TRUE(Shown("UIStart")) << "nothing happens yet";
    Scenes::Load(4);
    Advance(0.016);
    Templates::SetFolder("tests/templates/");
    Templates::Register<UIBase>("TestMenu");
    int last = 0;
    while (Shown("Loading")) {
        const int percent = std::stoi(Need("Loading/Percent").Get<Text>()->GetText());
        // The figure may stand still or rise by one per frame but must not jump, and 100 must be
        // seen before the screen goes.
        EXPECT_TRUE(percent == last || percent == last + 1) << last << " " << percent;
        last = percent;
        Advance(0.016);
    }
    EXPECT_EQ(last, 100);
    ASSERT_TRUE(Shown("Canvas/PanelA"));
    SceneManager& facade = SceneManager::GetInstance();
    ASSERT_TRUE(facade.GetBaseManager<Bell>(SceneBaseManagerKind::Snack));
    EXPECT_TRUE(facade.GetBaseManager<Bell>(SceneBaseManagerKind::Snack)->porterWasReady);
    // The Indoor slot holds a Porter and the Adv slot nothing; both a wrong type and an empty slot
    // give null, not a bad cast.
    EXPECT_EQ(facade.GetBaseManager<Bell>(SceneBaseManagerKind::Indoor), nullptr);
    EXPECT_EQ(facade.GetBaseManager<Bell>(SceneBaseManagerKind::Adv), nullptr);
    EXPECT_EQ(facade.GetUIBaseWithoutCreate("PanelB"), nullptr);
}
