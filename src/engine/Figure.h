// Figures that move: bones carry drawn pieces, animations move the bones.
//
// FigureData is what a file says, shared by all who show it. Figure is one of them in its present pose; SkeletonGraphic shows it on a canvas.
// Whoever dresses or animates a figure takes a Figure&, whatever shows it.
#pragma once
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

// The look of one figure among those that share a file: the words that its pieces leave open, mostly colours.
struct FigureLook {
    std::string file;                                             // content/figures/<file>.xml; "": no such figure
    std::vector<std::pair<std::string, std::string>> words;       // "coat", "#f6a95a"
};

// Finds a figure. Once loaded, it is found at once; a missing one is logged once and remembered.
namespace Figures {
FigurePtr Find(std::string_view kindAndKey);  // "cat/12"; "" is no figure
const std::vector<std::string>& Skins(const FigureData& data);    // the first is "default"
bool Has(const FigureData& data, std::string_view animation);
float Length(const FigureData& data, std::string_view animation); // seconds; throws for a name that the figure lacks
void SetStyler(FigureLook (*styler)(std::string_view kind, std::string_view key));  // without one, the kind is the file
void Clear();
}  // namespace Figures

// What a track plays. The moment shown is `start` and the seconds played; write `start` to jump, or to play by hand while time stands still.
struct FigureTrack {
    const FigureAnimation* animation = nullptr;
    bool loop = false;
    float start = 0;
    float played = 0;   // seconds; negative while a delay runs
};

class Figure {
public:
    // These count from the next Rebuild on.
    FigurePtr skeleton;
    std::string startSkin = "default";
    bool startFlip = false;     // mirrored, left for right

    float timeScale = 1;        // 0 freezes
    float mixTime = 0.15f;      // seconds in which one animation fades into the next
    Signal<> complete;          // an animation on any track has ended, or a loop of it

    void Rebuild();             // from scratch: the start skin, nothing worn, nothing played
    FigureTrack& Play(int track, std::string_view animation, bool loop);  // at once, in place of all that the track plays or has queued
    FigureTrack& Queue(int track, std::string_view animation, bool loop, float delay = 0);  // after it; a loop ends with its present round
    FigureTrack* Playing(int track);    // null when the track is empty
    void ClearTracks();                 // the figure stays as it stands
    void SetSlotsToSetupPose();         // every slot shows what it shows at first: what was put on is gone
    bool SetAttachment(std::string_view slot, std::string_view piece);    // "" clears the slot; false when there is no such slot or piece
    float Length(std::string_view animation) const;                       // seconds; throws for a name that the figure lacks
};

// A figure on a canvas. It stands on the middle of the lower edge of its rectangle, in its own size: scale the node for another one.
class SkeletonGraphic : public Graphic, public Figure {
public:
    std::string startAnimation;  // looped when the node is created
    void Fields(FieldVisitor& field) override;  // figure="cat/12", skin, flip, animation
    void OnCreate() override;
    void OnFrame() override;
    void Draw(Painter& painter) override;
    Vec2 PreferredSize() const override;
};

template <>
struct FieldKind<FigurePtr> {
    static void Read(FigurePtr& value, const std::string& text, FieldContext&) { value = Figures::Find(text); }
    static void Copy(FigurePtr& to, const FigurePtr& from, FieldContext&) { to = from; }
};
