/*
 * Checks the life of objects and components: the order of hooks, deferred and immediate
 * destruction, references, cloning and placement. The small components below write what happens to
 * them into one shared list, and the tests compare that list after running frames.
 */
#include "engine/ObjectTree.h"

#include "engine/App.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "support/TestGame.h"

namespace {
// Shared by all the components here; SetUp empties it, or the lines of one test would show up in
// the next.
std::vector<std::string> told;

class Witness : public Component {
public:
    Ref<GameObject> partner;
    // Naming the field is what lets a clone carry the partner over and point it at its own copy.
    void Fields(FieldVisitor& field) override { field("partner", partner); }
    void OnCreate() override { Tell("create"); }
    void OnStart() override { Tell("start"); }
    void OnEnable() override { Tell("enable"); }
    void OnDisable() override { Tell("disable"); }
    void OnDestroy() override { Tell("destroy"); }

private:
    void Tell(const std::string& what) { told.push_back(Name() + " " + what); }
};

class SelfDestroyer : public Component {
public:
    // A hundred characters don't fit inside the string object itself, so the text has memory of
    // its own that is freed with the component.
    std::string text = std::string(100, 'x');
    void OnFrame() override {
        Object().DestroyNow();
        text += "still here";  // its memory must last until the callback is over
    }
};

class Listener : public Component {
public:
    void OnResize() override { told.push_back("resize"); }
};

class Thrower : public Component {
public:
    // The lookup fails and throws out of the callback, which is the failure the test below wants
    // to see contained.
    void OnFrame() override { Need("nowhere"); }
};

class ObjectTreeTest : public TestGame {
protected:
    void SetUp() override {
        TestGame::SetUp();
        told.clear();
    }
};
}  // namespace

TEST_F(ObjectTreeTest, ANewSizeIsHeardOfAlsoBeforeTheFirstFrame) {
    GameObject& node = GameObject::Create("n");
    node.Add<Listener>();
    node.SetSize({10, 20});                        // by whoever has made it
    Advance(0.05);
    EXPECT_EQ(told, std::vector<std::string>{"resize"});
}

TEST_F(ObjectTreeTest, HooksComeInOrderAndAnInactiveObjectWaits) {
    GameObject& parent = GameObject::Create("p");
    parent.SetActive(false);
    // A child of an inactive parent is inactive too, so even OnCreate is held back until the
    // parent is switched on.
    GameObject& child = GameObject::Create("c", &parent);
    child.Add<Witness>();
    EXPECT_TRUE(told.empty());
    parent.SetActive(true);
    Advance(0.05);
    parent.SetActive(false);
    // The child was already disabled along with its parent, so destroying it must not tell
    // "disable" a second time.
    parent.Destroy();
    Advance(0.05);
    EXPECT_EQ(told, (std::vector<std::string>{"c create", "c enable", "c start", "c disable", "c destroy"}));
}

TEST_F(ObjectTreeTest, ARefIsEmptyOnceItsObjectIsGone) {
    GameObject& object = GameObject::Create("o");
    const Ref<GameObject> ref(&object);
    object.Destroy();
    EXPECT_TRUE(ref);  // until the end of the frame
    Advance(0.02);
    EXPECT_FALSE(ref);
    // Using an empty Ref throws instead of following a dangling pointer.
    EXPECT_THROW(ref->SetActive(true), std::runtime_error);
}

TEST_F(ObjectTreeTest, AnObjectMayDestroyItselfFromItsOwnCallback) {
    const Ref<GameObject> ref(&GameObject::Create("o").Add<SelfDestroyer>().Object());
    Advance(0.05);
    EXPECT_FALSE(ref);
}

TEST_F(ObjectTreeTest, AFailingCallbackEndsAloneAndSaysWhere) {
    ExpectError("bad OnFrame: no node \"nowhere\" in \"bad\"");
    GameObject& bad = GameObject::Create("bad");
    bad.Add<Thrower>();
    GameObject::Create("good").Add<Witness>();
    // Runs a single frame, so the callback fails once; destroying the object right after keeps it
    // from failing again in later frames.
    App::Frame(0.02);
    bad.DestroyNow();
    EXPECT_EQ(told.back(), "good start");
}

TEST_F(ObjectTreeTest, ACloneHasTheSettingsAndItsOwnInnerReferences) {
    GameObject& original = GameObject::Create("o");
    GameObject& inner = GameObject::Create("inner", &original);
    GameObject& outside = GameObject::Create("outside");
    original.SetSize({30, 40});
    inner.SetActive(false);
    inner.Add<Text>().text = "猫";
    // This partner lies inside the tree that is cloned, so the copy must refer to its own inner
    // node. The other one lies outside, and there the copy keeps the same object.
    original.Add<Witness>().partner = &inner;
    inner.Add<Witness>().partner = &outside;
    GameObject& copy = GameObject::Clone(original, nullptr);
    EXPECT_EQ(copy.Size(), (Vec2{30, 40}));
    EXPECT_EQ(copy.Need<Text>("inner").text, "猫");
    EXPECT_FALSE(copy.Need("inner").ActiveSelf());
    EXPECT_EQ(copy.Get<Witness>()->partner, &copy.Need("inner"));
    EXPECT_EQ(copy.Need<Witness>("inner").partner, &outside);
}

TEST_F(ObjectTreeTest, PlaceFollowsAnchorsPivotScaleAndRotation) {
    GameObject& parent = GameObject::Create("p");
    parent.SetSize({200, 100});
    parent.SetLocalPosition({10, 20});
    parent.SetRotation(90);
    GameObject& corner = GameObject::Create("c", &parent);
    corner.SetAnchors({1, 1}, {1, 1});
    corner.SetAnchoredPosition({0, 0});
    const Vec2 world = corner.WorldPosition();
    // The upper right corner lies at (100, 50) from the parent's centre. Turned by 90 degrees
    // anticlockwise that is (-50, 100), and the parent's own place (10, 20) is added.
    EXPECT_NEAR(world.x, 10 - 50, 0.01);
    EXPECT_NEAR(world.y, 20 + 100, 0.01);
    GameObject& stretched = GameObject::Create("s", &parent);
    stretched.SetAnchors({0, 0}, {1, 1});
    stretched.SetOffsets({5, 5}, {-15, -25});
    // Anchors at opposite corners take the parent's size, less the offsets: 200 - 5 - 15 = 180 and
    // 100 - 5 - 25 = 70.
    EXPECT_EQ(stretched.Size(), (Vec2{180, 70}));
    stretched.SetParent(nullptr, true);
    // The parent is still turned, so the world position has to be converted back through its
    // rotation to land where it was asked for.
    corner.SetWorldPosition({3, 4});
    EXPECT_NEAR(corner.WorldPosition().x, 3, 0.01);
    EXPECT_NEAR(corner.WorldPosition().y, 4, 0.01);
}
