/*
 * Drives tweens, sequences and routines through Advance and compares values and callback counts at
 * chosen moments. A Sequence is a handle: one built as a temporary plays on after its statement,
 * while a named one can be killed, rewound or restarted. Owner and target are separate: without
 * its owner a sequence ends, without a target it loses that step alone. The last test applies the
 * rule of the owner to routines and counts the locals still alive.
 */
#include "engine/Tween.h"

#include "engine/Graphic.h"
#include "engine/Routine.h"
#include "engine/Time.h"
#include "support/TestGame.h"

using TweenTest = TestGame;

TEST_F(TweenTest, StepsFollowEachOtherFromTheValueOfTheMoment) {
    GameObject& box = GameObject::Create("box");
    std::vector<std::string> calls;
    Sequence sequence(&box);
    sequence.Append(Tween::Move(box, {100, 0}, 0.5f).With(Ease::Linear)).AppendCall([&] { calls.push_back("there"); });
    // This step starts from the 100 reached by then. Had it read its start when it was built, x
    // would be 0 at 0.75 seconds and not 50.
    sequence.Append(Tween::MoveX(box, 0, 0.5f).With(Ease::Linear)).Join(Tween::ScaleY(box, 3, 0.5f)).OnComplete([&] { calls.push_back("done"); });
    Advance(0.25);
    EXPECT_NEAR(box.AnchoredPosition().x, 50, 2);
    Advance(0.5);
    EXPECT_NEAR(box.AnchoredPosition().x, 50, 4);
    Advance(0.3);
    EXPECT_EQ(box.AnchoredPosition().x, 0);
    EXPECT_EQ(box.LocalScale(), (Vec2{1, 3}));
    EXPECT_EQ(calls, (std::vector<std::string>{"there", "done"}));
    EXPECT_FALSE(sequence.Active());
}

TEST_F(TweenTest, RelativeMovesAddUp) {
    GameObject& box = GameObject::Create("box");
    Sequence(&box).Append(Tween::MoveBy(box, {10, 0}, 0.3f));
    // Both run at once for 0.2 seconds. Each has to add its own share to the position, or one
    // would undo the other.
    Sequence(&box).Append(Tween::MoveBy(box, {0, 20}, 0.2f));
    Advance(0.4);
    EXPECT_NEAR(box.AnchoredPosition().x, 10, 0.01);
    EXPECT_NEAR(box.AnchoredPosition().y, 20, 0.01);
}

TEST_F(TweenTest, AFadeLeavesTheColourToOthers) {
    Image& image = GameObject::Create("box").Add<Image>();
    Sequence(&image).Append(Tween::Alpha(image, 0, 0.2f));
    // Set while the fade is on its way: the fade may write alpha alone, or the red would be lost.
    image.color = Color::Hex(0xff0000);
    Advance(0.3);
    EXPECT_EQ(image.color, Color::Hex(0xff0000, 0));
}

TEST_F(TweenTest, KillCompletingRunsWhatIsLeftAndPlainKillDoesNot) {
    GameObject& box = GameObject::Create("box");
    int calls = 0;
    for (const bool complete : {false, true}) {
        box.SetLocalScale(1);
        Sequence sequence(&box);
        sequence.Append(Tween::Scale(box, 2, 1)).AppendCall([&] { ++calls; }).OnComplete([&] { ++calls; });
        Advance(0.1);
        Tweens::Kill(box, complete);
        // Goes past the end that the sequence would have had, so a late callback would be counted.
        Advance(1.5);
        EXPECT_EQ(calls, complete ? 2 : 0);
        EXPECT_EQ(box.LocalScale().x == 2, complete);
    }
}

TEST_F(TweenTest, NothingRunsOnceItsOwnerOrTargetIsGone) {
    GameObject& box = GameObject::Create("box");
    GameObject& owner = GameObject::Create("owner");
    int calls = 0;
    Sequence(&owner).Append(Tween::Scale(box, 2, 0.2f)).AppendCall([&] { ++calls; });
    Sequence(&box).Append(Tween::Scale(owner, 2, 0.2f)).AppendCall([&] { ++calls; });
    owner.Destroy();
    Advance(0.5);
    EXPECT_EQ(calls, 1);  // the second one lost its target only
}

TEST_F(TweenTest, AKeptSequencePlaysAgainAlsoFromItsOwnEnd) {
    GameObject& box = GameObject::Create("box");
    int ends = 0;
    Sequence sequence(&box);
    // One run takes 0.3 seconds with its delay, so the 1.35 seconds would hold four; the count
    // stays at three because the third end does not restart.
    sequence.Keep().Delay(0.1f).Append(Tween::RotateBy(box, 360, 0.2f)).OnComplete([&] {
        if (++ends < 3) sequence.Restart();
    });
    Advance(0.35);
    EXPECT_EQ(ends, 1);
    Advance(1);
    EXPECT_EQ(ends, 3);
}

TEST_F(TweenTest, AKeptSequenceIsRewoundAndStaysThere) {
    GameObject& box = GameObject::Create("box");
    Sequence sequence(&box);
    sequence.Keep().Append(Tween::MoveX(box, 10, 0.2f)).Append(Tween::MoveX(box, 50, 0.2f)).Join(Tween::MoveBy(box, {0, 5}, 0.2f));
    for (const double moment : {0.3, 1.0}) {  // on its way, and after its end
        Advance(moment);
        EXPECT_GT(box.AnchoredPosition().x, 10);
        sequence.Rewind();
        Advance(0.5);
        EXPECT_NEAR(box.AnchoredPosition().Length(), 0, 0.001);
        sequence.Play();
    }
    // The MoveBy has been started three times by now and y must still be 5, so a rewind has to
    // take back what was added.
    Advance(0.5);
    EXPECT_NEAR((box.AnchoredPosition() - Vec2{50, 5}).Length(), 0, 0.001);
}

TEST_F(TweenTest, LoopsThereAndBackEndWhereTheyBegan) {
    GameObject& box = GameObject::Create("box");
    float highest = 0;
    int loops = 0;
    Sequence sequence(&box);
    sequence.Append(Tween::MoveX(box, 10, 0.2f)).Loops(4, true).OnLoop([&] { ++loops; });
    for (int i = 0; i < 60; ++i) {
        Advance(1.0 / 60);
        highest = std::max(highest, box.AnchoredPosition().x);
    }
    EXPECT_NEAR(highest, 10, 0.2);
    EXPECT_NEAR(box.AnchoredPosition().x, 0, 0.2);
    // OnLoop marks the turns between loops: four loops have three.
    EXPECT_EQ(loops, 3);
}

TEST_F(TweenTest, TheWayBackPassesTheSameStepsAndCallbacksInReverse) {
    GameObject& box = GameObject::Create("box");
    std::string calls;
    Sequence sequence(&box);
    sequence.Append(Tween::MoveX(box, 10, 0.4f).With(Ease::Linear)).Append(Tween::MoveX(box, 50, 0.4f).With(Ease::Linear)).Loops(3, true);
    sequence.InsertCall(0.2f, [&] { calls += 'a'; }).InsertCall(0.6f, [&] { calls += 'b'; });
    for (const float expected : {5, 30, 30, 5, 5, 30}) {  // at 0.2, 0.6, 1.0 ... seconds
        // The first stop is at 0.2 seconds, the others follow 0.4 apart. The second loop runs
        // backwards from 0.8 to 1.6, so 1.0 seconds is its place 0.6, where x is 30, and b is
        // called before a.
        Advance(expected == 5 && calls.empty() ? 0.2 : 0.4);
        EXPECT_NEAR(box.AnchoredPosition().x, expected, 3) << calls;
    }
    Advance(0.3);
    EXPECT_EQ(calls, "abbaab");
}

TEST_F(TweenTest, RealTimeIgnoresTheTimeScale) {
    GameObject& box = GameObject::Create("box");
    int scaled = 0, real = 0;
    Time::SetScale(0);
    Sequence(&box).Wait(0.1f).AppendCall([&] { ++scaled; });
    Sequence(&box).RealTime().Wait(0.1f).AppendCall([&] { ++real; });
    Advance(0.5);
    Time::SetScale(1);
    EXPECT_EQ(scaled, 0);
    EXPECT_EQ(real, 1);
}

TEST_F(TweenTest, AnEndlessTweenMovesAndCompletesAtTheEndOfItsLoop) {
    GameObject& box = GameObject::Create("box");
    Sequence(&box).Append(Tween::MoveX(box, 10, 0.4f).With(Ease::Linear).Loops(-1, true));
    Advance(0.2);
    EXPECT_NEAR(box.AnchoredPosition().x, 5, 0.5);
    // An endless tween has no last end, so completing takes the far end of its loop, 10, and not
    // the start to which it would swing back.
    Tweens::Kill(box, true);
    EXPECT_EQ(box.AnchoredPosition().x, 10);
}

TEST_F(TweenTest, ANestedSequenceKeepsItsDelayAndEndsWithItsOwnOwner) {
    GameObject& box = GameObject::Create("box");
    GameObject& other = GameObject::Create("other");
    int calls = 0, ends = 0;
    for (GameObject* owner : {&box, &other}) {
        Sequence inner(owner);
        // The call is due at 0.4 seconds. If nesting dropped the delay, it would come at 0.2 and
        // be seen by the check at 0.35.
        inner.Delay(0.2f).Wait(0.2f).AppendCall([&] { ++calls; });
        Sequence(&box).Append(inner).OnComplete([&] { ++ends; });
    }
    // The second inner sequence ends here with its owner; the outer one belongs to box and still
    // has to complete, which makes two ends but one call.
    other.DestroyNow();
    Advance(0.35);
    EXPECT_EQ(calls, 0);
    Advance(0.15);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(ends, 2);
}

TEST_F(TweenTest, ACallbackMayCompleteReplaceOrOrphanItsSequence) {
    GameObject& box = GameObject::Create("box");
    GameObject& owner = GameObject::Create("owner");
    int ends = 0, orphaned = 0;
    Sequence first(&box), second(&box);
    // Completed from its own first callback, it must not end a second time when the 0.1 seconds
    // are over.
    first.AppendCall([&] { first.Complete(); }).Wait(0.1f).OnComplete([&] { ++ends; });
    // The callback replaces the very handle through which the sequence is being killed, and the
    // new one must survive that kill.
    second.Wait(1).OnComplete([&] { second = Sequence(&box).Wait(1); });
    Sequence(&owner).AppendCall([&] { owner.DestroyNow(); }).AppendCall([&] { ++orphaned; });
    second.Kill(true);
    EXPECT_TRUE(second.Active());
    Advance(0.3);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(orphaned, 0);
}

namespace {
struct Counted {
    static inline int alive = 0;
    // Too long for a string's inner buffer, so a frame that is not freed also loses heap memory.
    std::string memory = std::string(100, 'x');
    Counted() { ++alive; }
    // With a copy constructor declared there is no implicit move, so moved objects are counted
    // here too.
    Counted(const Counted&) { ++alive; }
    ~Counted() { --alive; }
};
Task<int> Inner(Counted, int frames) {
    for (int i = 0; i < frames; ++i) co_await NextFrame();
    co_return frames;
}
Routine Outer(int* result) {
    Counted local;
    *result = co_await Inner(Counted(), 3);
    co_await Seconds(0.5f);
    *result = -1;
}
}  // namespace

TEST_F(TweenTest, ARoutineEndsWithItsOwnerAndFreesItsLocals) {
    // The three moments lie within Inner's three frames, within the wait of half a second, and
    // after the end.
    for (const double stop : {0.02, 0.2, 1.0}) {
        GameObject& owner = GameObject::Create("owner");
        int result = 0;
        Routines::Start(&owner, Outer(&result));
        Advance(stop);
        EXPECT_EQ(result, stop > 0.6 ? -1 : stop > 0.1 ? 3 : 0);
        owner.DestroyNow();
        Advance(0.05);
        EXPECT_EQ(Counted::alive, 0) << stop;
    }
}
