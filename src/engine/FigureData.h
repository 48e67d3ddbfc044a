// What a figure file says. Only Figure*.cpp read this.
//
// content/figures/<file>.xml speaks as SVG does: y grows downwards, angles turn clockwise, one unit is one design pixel.
//
//   <Figure size="width height">
//     <Look word="value" …/>                    what {word} in its pieces stands for, where the game says nothing else; it may hold words itself
//     <Bone name at turn size> … </Bone>        nested: each from its parent
//     <Slot name bone> <Piece name box> SVG </Piece> … </Slot>
//   The order of the slots is the order of drawing. A slot shows its first piece until something else is said; with empty="yes", nothing.
//   A piece is drawn in its bone's space; `box` (x y width height) is the part of it that is kept. With `along`, a list of bones, the slot's
//   pieces are drawn along a straight line to the right and bend with the bones. `like` takes another slot's pieces. A piece with `skin`
//   belongs to that skin and comes before one of the same name without. Numbered pieces go round: where 5 hats are drawn, "Hat_6" is the
//   first one in the first of the slot's `tints`; other pieces always have that tint. shared="yes": the slot's pieces have no words in
//   them and are painted once for all looks. unless="another": shown only while that slot is empty, as a hat below another hat.
//   from="another file": the slot has the pieces of the one of its name there.
//     <Pose name> <bone x y turn scaleX scaleY size alpha/> <slot show/> </Pose>
//     <Animation name length pose like> the same, each with keys: "0:5 0.4:-5 1:5" </Animation>
//   Keys add to the pose (sizes multiply). The motion between keys is smooth and slows down only where it turns; it is made to loop.
//   `like` begins with another animation's keys, stretched to the own length. The animation "*" answers for every other name.
#pragma once
#include <array>
#include <map>
#include <optional>

#include "engine/Figure.h"

struct FigurePlace {
    enum Part { X, Y, Turn, ScaleX, ScaleY, Alpha, Count };
    std::array<float, Count> parts{0, 0, 0, 1, 1, 1};
};

struct FigureBone {
    std::string name;
    int parent = -1;
    FigurePlace place;
};

struct FigurePiece {
    std::string name, skin;
    Rect box;               // in its bone's space, y down
    Rect uv;                // of its sheet
    std::string svg;
};

struct FigureSlot {
    std::string name;
    int bone = 0;
    std::vector<int> along;
    std::vector<FigurePiece> pieces;
    std::size_t drawnBy = 0;  // the slot whose pieces these are: itself, unless it is like another
    std::optional<std::size_t> unless;
    bool shared = false;
    bool empty = false;
    std::vector<Color> tints;
};

struct FigureKey {
    float time = 0, value = 0, slope = 0;
};
struct FigureCurve {
    int bone = 0;
    FigurePlace::Part part = FigurePlace::X;
    std::vector<FigureKey> keys;
    float At(float time) const;
};
struct FigureShow {
    std::size_t slot = 0;
    std::vector<std::pair<float, std::string>> keys;
};
struct FigureAnimation {
    float length = 1;
    std::vector<FigureCurve> curves;
    std::vector<FigureShow> shows;
};

struct FigureFile {
    std::string name;
    Vec2 size;
    std::vector<std::pair<std::string, std::string>> words;
    std::vector<FigureBone> bones;   // parents first
    std::vector<FigureSlot> slots;
    std::vector<std::string> skins{"default"};
    std::map<std::string, FigureAnimation, std::less<>> animations;
    std::array<Vec2, 2> sheetSizes;  // of the own and of the shared pieces
    mutable SpritePtr sharedSheet;

    const FigureAnimation* Find(std::string_view animation) const;
};

class FigureData {
public:
    std::string name;
    std::shared_ptr<const FigureFile> file;
    std::vector<std::pair<std::string, std::string>> words, worn;
    const Sprite& Sheet(bool shared) const;  // all its pieces in one picture
    bool Drawn() const;                      // false for the few frames that the picture takes

private:
    mutable SpritePtr sheet_;
};

namespace Figures {
void SetShade(std::string_view kind, Color shade);  // over all figures of that kind: "CatSpine". White: none
}

std::shared_ptr<const FigureFile> ReadFigureFile(const std::string& name);                // throws
std::string SayWords(const std::string& text, const std::vector<std::pair<std::string, std::string>>& words, int depth = 0);  // each {word} replaced; throws
std::string FigureSheet(const FigureFile& file, const std::vector<std::pair<std::string, std::string>>& words, bool shared);
