// Figures that move: bones carry drawn pieces, animations move the bones.
//
// FigureData is what a file says, shared by all who show it. Figure is one of them in its present pose; SkeletonGraphic shows it on a canvas.
// Whoever dresses or animates a figure takes a Figure&, whatever shows it.
#pragma once
#include <array>
#include <deque>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Graphic.h"
#include "lib/Signal.h"

class FigureData;
using FigurePtr = std::shared_ptr<const FigureData>;
struct FigureAnimation;
struct FigurePiece;
struct FigureSlot;

// The look of one figure among those that share a file: the words that its pieces leave open, mostly colours.
struct FigureLook {
    std::string file;                                             // content/figures/<file>.xml; "": no such figure
    std::vector<std::pair<std::string, std::string>> words;       // "coat", "#f6a95a"
    std::vector<std::pair<std::string, std::string>> worn;        // the piece that a slot shows at first
};

// Finds a figure. Once loaded, it is found at once; a missing one is logged once and remembered.
namespace Figures {
FigurePtr Find(std::string_view kindAndKey);  // "cat/12"; "" is no figure
const std::vector<std::string>& Skins(const FigureData& data);    // the first is "default"
bool Has(const FigureData& data, std::string_view animation);
std::vector<std::string> Animations(const FigureData& data);      // by name
float Length(const FigureData& data, std::string_view animation); // seconds; throws for a name that the figure lacks
Vec2 SizeOf(const FigureData& data);
// Puts figures into a drawing, so that pictures show the same ones as the game: <Figure figure="CatSpine/1" animation="Idle_1" time="0.5"
// at="120 180" scale="-0.6 0.6"/> stands on that place; with slots="head, eyes", only these, around the bone that is named like the first.
std::string Posed(const std::string& svg);
void SetStyler(FigureLook (*styler)(std::string_view kind, std::string_view key));  // without one, the kind is the file
void Clear();
}  // namespace Figures

// What a track plays. The moment shown is `start` and the seconds played; write `start` to jump, or to play by hand while time stands still.
struct FigureTrack {
    const FigureAnimation* animation = nullptr;
    bool loop = false;
    float start = 0;
    float played = 0;   // seconds
    float waits = 0;    // queued: how long the one before it plays
};

// Triangles that share a texture, in the figure's own space: y up, its feet at the origin.
struct FigureMesh {
    const Texture* texture = nullptr;
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> triangles;
};

class Figure {
public:
    // These count from the next Rebuild on.
    FigurePtr skeleton;
    std::string startSkin = "default";  // one that the file doesn't draw is another look of the figure
    bool startFlip = false;     // mirrored, left for right

    float timeScale = 1;        // 0 freezes
    float mixTime = 0.15f;      // seconds in which one animation fades into the next
    Signal<> complete;          // an animation on any track has ended, or a loop of it

    void Rebuild();             // from scratch: the start skin, nothing worn, nothing played
    FigureTrack& Play(int track, std::string_view animation, bool loop);  // at once, in place of all that the track plays or has queued
    FigureTrack& Queue(int track, std::string_view animation, bool loop, float delay = 0);  // after it; a loop ends with its present round
    FigureTrack* Playing(int track);    // null when the track is empty
    bool Plays(std::string_view animation);                               // on track 0, now
    void ClearTracks();                 // the figure stays as it stands
    void SetSlotsToSetupPose();         // every slot shows what it shows at first: what was put on is gone
    bool SetAttachment(std::string_view slot, std::string_view piece);    // "" clears the slot; false when there is no such slot or piece
    float Length(std::string_view animation) const;                       // seconds; throws for a name that the figure lacks

    void Advance(float seconds);        // by the view, once a frame
    std::span<const FigureMesh> Mesh(Color color = Color());  // of the present pose; good until the next call
    // A still picture of some slots (none: of all) in a bone's space ("": the figure's own, y down). Bent pieces are drawn straight.
    std::string Svg(std::string_view bone, std::span<const std::string_view> slots);
    // One piece alone, in its own space, y down, and the place that it takes there. Empty: there is none.
    std::pair<std::string, Rect> PieceSvg(std::string_view slot, std::string_view piece);

private:
    bool Ready();
    const FigureAnimation* AnimationOf(std::string_view name);
    int Step(std::deque<FigureTrack>& track, float seconds);  // how many rounds have ended
    void FadeFromHere();
    void Pose();                        // from the tracks: where each bone is, what each slot shows
    void Place(const Affine& root);     // the bones of the present pose
    void Apply(const FigureTrack& track);
    void AddPiece(std::size_t slot, Color color);
    FigureMesh& MeshFor(const Texture* texture);
    static void AddFlat(const FigurePiece& piece, const Affine& place, Color color, FigureMesh& mesh);
    void AddBent(const FigurePiece& piece, const FigureSlot& slot, Color color, FigureMesh& mesh);
    const Affine& World(int bone) const { return world_[bone]; }

    FigurePtr built_;
    std::string skin_;
    bool flip_ = false;
    std::vector<std::deque<FigureTrack>> tracks_;  // of each, the first plays and the others wait; callers keep hold of one
    std::vector<std::string> worn_;     // by slot: the piece's name
    std::vector<std::string_view> shown_;
    std::vector<std::array<float, 6>> places_, before_, held_;  // by bone, see FigurePlace: now, fading out, and left from cleared tracks
    float fade_ = 0;                    // seconds left
    std::vector<Affine> world_;
    std::vector<FigureMesh> meshes_;
    std::size_t used_ = 0;
};

// A figure on a canvas. It stands on the middle of the lower edge of its rectangle, in its own size: scale the node for another one.
class SkeletonGraphic : public Graphic, public Figure {
public:
    SkeletonGraphic() { material = Material("Figure"); }
    std::string startAnimation;  // looped when the node is created
    void Fields(FieldVisitor& field) override;  // figure="cat/12", skin, flip, animation
    void OnCreate() override;
    void OnFrame() override;
    void Draw(Painter& painter) override;
    Vec2 PreferredSize() const override;

protected:
    void DrawAt(Painter& painter, const Affine& place);
};

// A figure in the world of sprites. It stands on its node's place.
class SkeletonRenderer : public SkeletonGraphic {
public:
    void Draw(Painter& painter) override;
};

template <>
struct FieldKind<FigurePtr> {
    static void Read(FigurePtr& value, const std::string& text, FieldContext&) { value = Figures::Find(text); }
    static void Copy(FigurePtr& to, const FigurePtr& from, FieldContext&) { to = from; }
};
