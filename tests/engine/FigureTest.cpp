/*
 * Drives one cat figure by hand and compares the vertices it yields, so poses are checked without
 * looking at pixels. The fixture rebuilds the cat after its skeleton is set and counts each call
 * of its complete signal; tests then play or queue animations, advance the figure's own clock and
 * look at the count or at the flattened shape. Only the last test puts figures into the object
 * tree and takes a picture of them.
 */
#include "engine/Figure.h"

#include <algorithm>

#include "data/ResManager.h"
#include "support/TestGame.h"

namespace {
struct FigureTest : TestGame {
    void SetUp() override {
        TestGame::SetUp();
        cat.skeleton = Figures::Find("CatSpine/1");
        cat.Rebuild();
        cat.complete.Add(life, [this] { ++ended; });
    }
    // Joins the vertices of all meshes in the order of drawing, so that two poses can be compared
    // index by index.
    std::vector<Vertex> Shape() {
        std::vector<Vertex> all;
        for (const FigureMesh& mesh : cat.Mesh()) all.insert(all.end(), mesh.vertices.begin(), mesh.vertices.end());
        return all;
    }
    // Gives the largest distance between vertices of the same index. Different counts give at
    // least a million, so a lost or added piece fails the checks for likeness; it would pass those
    // that only ask for a difference.
    float Difference(const std::vector<Vertex>& a, const std::vector<Vertex>& b) {
        float most = a.size() == b.size() ? 0 : 1e6f;
        for (std::size_t i = 0; i < std::min(a.size(), b.size()); ++i) most = std::max(most, (a[i].position - b[i].position).Length());
        return most;
    }
    Figure cat;
    Life life;
    int ended = 0;
};

TEST_F(FigureTest, APictureOfAPieceHasTheColourThatIsWorn) {
    const auto [third, box] = cat.PieceSvg("Dec_Neck", "Dec_Neck_3");
    // Numbers go round from one: (11 - 1) % 8 + 1 = 3, so this is the third piece again, now with
    // the colour that belongs to 11.
    const auto [again, same] = cat.PieceSvg("Dec_Neck", "Dec_Neck_11");  // eight are drawn
    EXPECT_EQ(same, box);
    EXPECT_NE(third.find("#e0a23c"), std::string::npos);
    EXPECT_NE(again.find("#a8903c"), std::string::npos) << again;
}

TEST_F(FigureTest, EachEndAndEachRoundIsHeard) {
    const float tap = cat.Length("Tap"), walk = cat.Length("Walk");
    cat.Play(0, "Tap", false);
    cat.Queue(0, "Walk", true, 0.5f);
    cat.Advance(tap - 0.01f);
    EXPECT_EQ(ended, 0);
    // The clock now stands a hundredth of a second past the end of Tap; that surplus is carried
    // through the steps that follow.
    cat.Advance(0.02f);
    EXPECT_EQ(ended, 1);
    cat.Advance(0.5f);  // the delay: Walk has begun a hundredth of a second ago
    EXPECT_EQ(ended, 1);
    // Two whole rounds from 0.01 leave Walk at 0.01 of its third, and each round counts as an end:
    // 1 + 2 = 3.
    cat.Advance(2 * walk);
    EXPECT_EQ(ended, 3);
    cat.Queue(0, "Tap", false);  // the present round is walked to its end
    cat.Advance(walk / 2);
    EXPECT_EQ(ended, 3);
    // One step covers two ends. The round is over 0.01 before the step is, and Tap, which began
    // with it, ends at the same distance before it.
    cat.Advance(walk / 2 + tap);
    EXPECT_EQ(ended, 5);
    // The loop of Walk was given up for the queued Tap, so ten more seconds bring no further
    // rounds.
    cat.Advance(10);
    EXPECT_EQ(ended, 5) << "what is over stays over";
    cat.Play(9, "Tap", false);
    cat.Advance(tap);
    EXPECT_EQ(ended, 6) << "any track counts";
}

TEST_F(FigureTest, AHandMayHoldTheTime) {
    cat.timeScale = 0;
    // With the time scale at zero only track.start chooses the pose. The reference stays in use
    // after Advance, so the track must not move in memory meanwhile.
    FigureTrack& track = cat.Play(0, "Run", false);
    track.start = 0.1f;
    const auto early = Shape();
    cat.Advance(5);
    EXPECT_EQ(Difference(Shape(), early), 0);
    track.start = 0.3f;
    const auto late = Shape();
    EXPECT_GT(Difference(late, early), 5);
    EXPECT_EQ(ended, 0);
    cat.ClearTracks();
    EXPECT_EQ(Difference(Shape(), late), 0) << "it stays as it stands";
}

TEST_F(FigureTest, OneAnimationFadesIntoTheNext) {
    cat.Play(0, "Walk", true);
    cat.Advance(0.1f);
    const auto before = Shape();
    cat.Play(0, "Run", true);
    // No time has passed since Run was started, so the fade is still wholly at the old pose.
    EXPECT_LT(Difference(Shape(), before), 0.01f);
    // Without a mixing time the next Play shows its own pose at once.
    cat.mixTime = 0;
    cat.Play(0, "Walk_Stand2", true);
    EXPECT_GT(Difference(Shape(), before), 5);
}

TEST_F(FigureTest, AFlippedFigureIsItsMirrorImage) {
    auto expected = Shape();
    for (Vertex& vertex : expected) vertex.position.x *= -1;
    cat.startFlip = true;
    EXPECT_GT(Difference(Shape(), expected), 5) << "from the next Rebuild on";
    cat.Rebuild();
    EXPECT_LT(Difference(Shape(), expected), 0.01f);
}

TEST_F(FigureTest, SlotsTakeWhatTheyKnow) {
    const std::size_t bare = Shape().size();
    EXPECT_TRUE(cat.SetAttachment("Dec_Hat", "Dec_Hat_1"));
    EXPECT_TRUE(cat.SetAttachment("Dec_Neck", "Dec_Neck_103")) << "numbers beyond the drawn ones go round";
    // The hat adds one quad of four vertices, while the collar replaces a piece of equal count and
    // so adds none.
    EXPECT_EQ(Shape().size(), bare + 4) << "a collar takes the place of the cat's own, a hat comes on top";
    EXPECT_FALSE(cat.SetAttachment("Dec_Hat", "Dec_Crown"));
    // Numbering begins at one; zero is refused and doesn't wrap round to the last piece.
    EXPECT_FALSE(cat.SetAttachment("Dec_Hat", "Dec_Hat_0"));
    EXPECT_FALSE(cat.SetAttachment("Dec_Wheel", "Dec_Wheel_1"));
    EXPECT_TRUE(cat.SetAttachment("Dec_Hat", ""));
    EXPECT_EQ(Shape().size(), bare);
    EXPECT_TRUE(cat.SetAttachment("Dec_Neck", ""));
    EXPECT_EQ(Shape().size(), bare) << "the cat's own is back";
    cat.SetSlotsToSetupPose();
    EXPECT_EQ(Shape().size(), bare);
}

TEST_F(FigureTest, AMissingAnimationIsAnErrorAndStillEnds) {
    // Length throws for an unknown name, whereas Play reports the error and still gives a track
    // that comes to its end.
    EXPECT_THROW(cat.Length("Swim"), std::runtime_error);
    ExpectError("no animation Swim");
    cat.Play(0, "Swim", false);
    // The missing animation is over within 1.01 seconds, so whoever waits for the complete signal
    // isn't left waiting.
    cat.Advance(1.01f);
    EXPECT_EQ(ended, 1);
    ExpectError("Figure ../cat");
    EXPECT_FALSE(Figures::Find("../cat"));
    cat.skeleton = nullptr;
    cat.Rebuild();
    cat.Play(0, "Swim", false);
    // The queued one waits for the first: after 1.01 seconds the count has grown by one, not two,
    // and the track is still in use.
    cat.Queue(0, "Swim", false);
    cat.Mesh();
    cat.Advance(1.01f);
    EXPECT_EQ(ended, 2) << "of one that can't be read, too";
    EXPECT_TRUE(cat.Playing(0));
}

TEST_F(FigureTest, EveryKindHasAFigureThatPlaysWhatIsAsked) {
    // Walks the enumeration by number with HotelDorm as its end; a kind placed after it would not
    // be tested.
    for (int kind = 0; kind <= static_cast<int>(SpineResType::HotelDorm); ++kind) {
        cat.skeleton = ResManager::GetSpines(static_cast<SpineResType>(kind), 7);
        ASSERT_TRUE(cat.skeleton) << kind;
        cat.startSkin = kind == static_cast<int>(SpineResType::NPC) ? "C12" : "default";
        cat.Rebuild();
        for (const char* name : {"Idle", "Tap"}) {
            cat.Play(0, name, false);
            cat.Advance(0.2f);
            const auto meshes = cat.Mesh();
            ASSERT_FALSE(meshes.empty()) << kind;
            for (const FigureMesh& mesh : meshes) EXPECT_TRUE(mesh.texture) << kind;
        }
    }
    EXPECT_FALSE(ResManager::GetSpines(static_cast<SpineResType>(99), 1));
}

// Also the sheet to look at: a cat of each coat, in every mood.
TEST_F(FigureTest, NoCatSinksIntoTheGroundOrFliesOff) {
    constexpr const char* names[] = {
        "Idle_1",   "Idle_2",   "Idle_3",    "Bored",     "Dese",   "Lie",         "Spy",     "Gulu",      "Shake",     "Shower",   "Smelly",        "Hungry",
        "Sick",     "Rest_1",   "Rest_2",    "Eat_1",     "Eat_2",  "Shit_1",      "Shit_2",  "Contact_1", "Contact_2", "Play_1",   "Play_2",        "Tap",
        "Walk",     "Run3",     "Walk_sad_1", "Walk_Tired2", "Walk_Stand2", "Jump_Up", "Jump_down", "Attack", "Attack_Ready", "Hurt", "Attacked_2", "Attacked_3",
        "Success",  "Failure",  "Shock",     "emo_happy", "emo_sad", "emo_shock",  "emo_angry", "emo_confident", "emo_nervous", "emo_star", "Talk", "B_Idle"};
    GameObject& ground = GameObject::Create("ground", &Need("TopCanvas"));
    ground.SetSize({1024, 576});
    Image& paper = ground.Add<Image>();
    paper.plain = true;
    paper.color = Color::Hex(0xf7e6cb);
    int i = 0;
    for (const char* name : names) {
        const float length = cat.Length(name);
        cat.Play(0, name, false);
        // Steps first and looks afterwards, so the pose judged lies 0.05 seconds later than the
        // time in the message.
        for (float at = 0; at < length; at += 0.05f) {
            cat.Advance(0.05f);
            for (const Vertex& vertex : Shape()) {
                // The y axis points up here: 28 units below the origin is the deepest that a
                // vertex may reach.
                ASSERT_GT(vertex.position.y, -28) << name << " at " << at;
                ASSERT_LT(vertex.position.Length(), 260) << name << " at " << at;
            }
        }
        GameObject& node = GameObject::Create(name, &ground);
        node.SetSize({0, 0});
        // Twelve to a row, 85 apart from x = -468 to 467. The 48 names fill four rows, at y = 200,
        // 57, -86 and -229.
        node.SetLocalPosition({static_cast<float>(i % 12) * 85 - 468, 200 - static_cast<float>(i / 12) * 143});
        node.SetLocalScale(0.5f);
        SkeletonGraphic& view = node.Add<SkeletonGraphic>();
        // The increment comes after the place was worked out from i, so the cells count from 0 and
        // the cats from 1.
        view.skeleton = Figures::Find("CatSpine/" + std::to_string(++i));
        view.timeScale = 0;
        // Frozen by the time scale, each cat shows the pose at two fifths of its animation.
        view.Play(0, name, false).start = length * 0.4f;
    }
    Advance(0.05);
    Picture("cats");
}
}  // namespace
