/*
 * Turns the XML text of a figure into a FigureFile, and prints the pieces of such a file as one
 * SVG sheet. Reader walks the XML once, in an order in which names can be looked up as they are
 * met: bones, slots, poses, animations, and last the packing of the sheets. Poses and animations
 * are first kept as written, then joined into curves with ready slopes, which FigureCurve::At
 * evaluates. FigureSheet draws each piece where the packing put it, so both rely on the same
 * sheetSizes and uv. Bad input ends in a runtime_error.
 */
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

#include "engine/FigureData.h"
#include "engine/Files.h"

namespace {
// The width that a sheet starts with; a wider piece widens it. The gap keeps neighbours apart, and
// pieces away from the edge.
constexpr float sheetWidth = 512, gap = 2;  // units

using Keys = std::vector<std::pair<float, float>>;
using Shows = std::vector<std::pair<float, std::string>>;

// A pose or an animation as it is written, before both are put together.
struct Motion {
    // Only a name until Join looks it up, so an animation that is like another takes over its pose
    // too.
    std::string pose;
    float length = 1;
    // Keyed by bone and part, so that keys written later for the same part replace those taken
    // over by `like`.
    std::map<std::pair<int, FigurePlace::Part>, Keys> curves;
    std::map<std::size_t, Shows> shows;
};

// Splits at blanks, then each key at its first colon: "0.4:-5" becomes 0.4 and "-5". A word
// without a colon counts from time 0, so a plain "5" is a constant. The values stay text, because
// a show has piece names where a curve has numbers.
std::vector<std::pair<float, std::string>> ReadKeys(const std::string& text) {
    std::vector<std::pair<float, std::string>> keys;
    std::istringstream in(text);
    for (std::string key; in >> key;) {
        const std::size_t colon = key.find(':');
        keys.emplace_back(colon == std::string::npos ? 0 : std::strtof(key.c_str(), nullptr), colon == std::string::npos ? key : key.substr(colon + 1));
        // Times must strictly grow: Smooth and At divide by the distance between neighbours. Two
        // words without a colon are both at 0 and fail here too.
        if (keys.size() > 1 && keys[keys.size() - 2].first >= keys.back().first) throw std::runtime_error("keys out of order: " + text);
    }
    return keys;
}

class Reader {
public:
    explicit Reader(FigureFile& file) : file_(file) {}

    // The order matters. Slots look up bones, motions look up bones and slots, and an animation
    // looks up its pose. `like` between poses or between animations reaches only those written
    // earlier, while between slots it works both ways, thanks to the second pass.
    void Read(const pugi::xml_node& root) {
        FieldText::Parse(root.attribute("size").value(), file_.size);
        for (const auto& word : root.child("Look").attributes()) file_.words.emplace_back(word.name(), word.value());
        for (const auto& bone : root.children("Bone")) ReadBone(bone, -1);
        for (const auto& slot : root.children("Slot")) ReadSlot(slot);
        for (const auto& slot : root.children("Slot")) {  // also like one that comes later
            const auto like = slot.attribute("like");
            FigureSlot& read = file_.slots[SlotOf(slot.attribute("name").value())];
            // Only the index is kept; the pieces are not copied. A slot without `like` finds
            // itself by its own name.
            read.drawnBy = SlotOf(like ? like.value() : slot.attribute("name").value());
            if (const auto unless = slot.attribute("unless")) read.unless = SlotOf(unless.value());
        }
        // Adds skins that no piece mentions. "default" stays first, since names are only appended.
        for (const auto& skin : root.children("Skin")) AddSkin(skin.attribute("name").value());
        for (const auto& pose : root.children("Pose")) poses_[pose.attribute("name").value()] = ReadMotion(pose, poses_);
        for (const auto& animation : root.children("Animation")) {
            const std::string name = animation.attribute("name").value();
            // Keeps the motion as written, not as joined. Were a joined one taken over by `like`,
            // its pose would be added twice: a pose turn of 10 and a key of 5 would give 25 in
            // place of 15.
            if (name.empty() || !written_.emplace(name, ReadMotion(animation, written_)).second) throw std::runtime_error("animation twice or unnamed: " + name);
            file_.animations[name] = Join(written_[name]);
        }
        for (const bool shared : {false, true}) Pack(shared);
    }

private:
    // The first entry of that name, or -1. BoneOf and SlotOf turn the -1 into an error that tells
    // the name.
    static int Index(const auto& list, const std::string& name) {
        const auto found = std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.name == name; });
        return found == list.end() ? -1 : static_cast<int>(found - list.begin());
    }
    int BoneOf(const std::string& name) const {
        const int bone = Index(file_.bones, name);
        if (bone < 0) throw std::runtime_error("no bone " + name);
        return bone;
    }

    std::size_t SlotOf(const std::string& name) const {
        const int slot = Index(file_.slots, name);
        if (slot < 0) throw std::runtime_error("no slot " + name);
        return static_cast<std::size_t>(slot);
    }

    void ReadBone(const pugi::xml_node& element, int parent) {
        FigureBone bone{element.attribute("name").value(), parent, {}};
        Vec2 at;
        if (const auto place = element.attribute("at")) FieldText::Parse(place.value(), at);
        bone.place.parts[FigurePlace::X] = at.x;
        bone.place.parts[FigurePlace::Y] = at.y;
        bone.place.parts[FigurePlace::Turn] = element.attribute("turn").as_float();
        bone.place.parts[FigurePlace::ScaleX] = bone.place.parts[FigurePlace::ScaleY] = element.attribute("size").as_float(1);
        // The bone goes in before its children, so a parent's index is always smaller than theirs.
        // World places can thus be worked out in one pass from front to back.
        file_.bones.push_back(bone);
        const int index = static_cast<int>(file_.bones.size()) - 1;
        for (const auto& child : element.children("Bone")) ReadBone(child, index);
    }

    // What a slot shows may be drawn for the one of that name in another file.
    pugi::xml_node Drawn(const pugi::xml_node& element) {
        const std::string from = element.attribute("from").value(), name = element.attribute("name").value();
        if (from.empty()) return element;
        // One lent document is kept, so slots in a row that borrow from the same file parse it
        // once. Loading another one ends the nodes of the former: a returned node must be used up
        // before the next call. A file that isn't found becomes empty text and ends in the error
        // for the missing slot.
        if (lender_ != from) {
            const std::string text = Files::ReadContent("figures/" + from + ".xml").value_or("");
            lent_.load_buffer(text.data(), text.size());
            lender_ = from;
        }
        const pugi::xml_node slot = lent_.document_element().find_child_by_attribute("Slot", "name", name.c_str());
        if (!slot) throw std::runtime_error("no slot " + name + " in " + from);
        return slot;
    }

    // The name and the bones come from the slot's own element, since bone indices belong to this
    // file. All else comes from `drawn`: with `from`, the lender's shared, empty, tints and pieces
    // count, and the same attributes written here are not read.
    void ReadSlot(const pugi::xml_node& element) {
        const pugi::xml_node drawn = Drawn(element);
        FigureSlot slot;
        slot.name = element.attribute("name").value();
        for (const std::string& bone : FieldText::List(element.attribute("along").value())) slot.along.push_back(BoneOf(bone));
        // With `along`, the first bone of the list stands for the slot, and `bone` is not read.
        slot.bone = slot.along.empty() ? BoneOf(element.attribute("bone").value()) : slot.along.front();
        slot.shared = drawn.attribute("shared").as_bool();
        slot.empty = drawn.attribute("empty").as_bool();
        for (const std::string& tint : FieldText::List(drawn.attribute("tints").value())) FieldText::Parse(tint, slot.tints.emplace_back());
        for (const auto& piece : drawn.children("Piece")) ReadPiece(piece, slot);
        file_.slots.push_back(std::move(slot));
    }

    void ReadPiece(const pugi::xml_node& element, FigureSlot& slot) {
        FigurePiece piece{element.attribute("name").value(), element.attribute("skin").value(), {}, {}, {}};
        Vec4 box;
        FieldText::Parse(element.attribute("box").value(), box);
        piece.box = {box.x, box.y, box.z, box.w};
        std::ostringstream svg;
        // Raw format adds no indents or line breaks to the drawing. Words in braces stay as they
        // are until FigureSheet.
        for (const auto& child : element.children()) child.print(svg, "", pugi::format_raw);
        piece.svg = svg.str();
        if (!piece.skin.empty()) AddSkin(piece.skin);
        slot.pieces.push_back(std::move(piece));
    }
    void AddSkin(const std::string& name) {
        if (std::find(file_.skins.begin(), file_.skins.end(), name) == file_.skins.end()) file_.skins.push_back(name);
    }

    Motion ReadMotion(const pugi::xml_node& element, const std::map<std::string, Motion>& known) const {
        Motion motion;
        if (const auto like = element.attribute("like")) {
            const auto found = known.find(like.value());
            if (found == known.end()) throw std::runtime_error(std::string("nothing to be like: ") + like.value());
            motion = found->second;
        }
        // The length that the copied keys were written for, or 1 without `like`. A key at 0.5
        // taken from an animation of 2 seconds lands at 0.5 * 3 / 2 = 0.75 in one of 3 seconds.
        const float before = motion.length;
        motion.length = element.attribute("length").as_float(before);
        // Written as a negation so that NaN fails as well.
        if (!(motion.length > 0)) throw std::runtime_error("an animation without length");
        const auto stretch = [&](auto& lists) {
            for (auto& [what, keys] : lists)
                for (auto& key : keys) key.first *= motion.length / before;
        };
        stretch(motion.curves);
        stretch(motion.shows);
        if (const auto pose = element.attribute("pose")) motion.pose = pose.value();
        // Only after the stretching, as the element's own keys are already in its own seconds.
        for (const auto& part : element.children()) ReadPart(part, motion);
        return motion;
    }

    // The element's name is a slot for `show` and a bone for everything else; an attribute outside
    // the table is an error.
    void ReadPart(const pugi::xml_node& element, Motion& motion) const {
        static constexpr std::pair<const char*, FigurePlace::Part> names[] = {
            {"x", FigurePlace::X},           {"y", FigurePlace::Y},           {"turn", FigurePlace::Turn},   {"scaleX", FigurePlace::ScaleX},
            {"scaleY", FigurePlace::ScaleY}, {"size", FigurePlace::ScaleX},   {"size", FigurePlace::ScaleY}, {"alpha", FigurePlace::Alpha}};
        for (const auto& attribute : element.attributes()) {
            const std::string name = attribute.name();
            if (name == "show") {
                motion.shows[SlotOf(element.name())] = ReadKeys(attribute.value());
                continue;
            }
            bool known = false;
            // No break after a match: "size" stands in the table twice and has to fill both ScaleX
            // and ScaleY.
            for (const auto& [word, part] : names) {
                if (name != word) continue;
                known = true;
                Keys& keys = motion.curves[{BoneOf(element.name()), part}];
                // Keys replace, they don't mix: one attribute drops all that `like` brought for
                // this part.
                keys.clear();
                for (const auto& [time, value] : ReadKeys(attribute.value())) keys.emplace_back(time, std::strtof(value.c_str(), nullptr));
            }
            if (!known) throw std::runtime_error("unknown motion " + name);
        }
    }

    // Lays the pose under the keys. Offsets add, so a pose turn of 10 makes a key of 5 into 15;
    // sizes and alpha multiply, so 0.8 makes 1.5 into 1.2. Of the pose, only the first key of each
    // curve counts.
    FigureAnimation Join(const Motion& motion) const {
        Motion whole = motion;
        if (!motion.pose.empty()) {
            const auto pose = poses_.find(motion.pose);
            if (pose == poses_.end()) throw std::runtime_error("no pose " + motion.pose);
            for (const auto& [what, still] : pose->second.curves) {
                Keys& keys = whole.curves[what];
                // Relies on the order in FigurePlace::Part: ScaleX, ScaleY and Alpha come after
                // the parts that add.
                const bool sizes = what.second >= FigurePlace::ScaleX;
                // A part that only the pose moves starts from a neutral key, 0 or 1, and so ends
                // up holding the pose's value.
                if (keys.empty()) keys.emplace_back(0, sizes ? 1 : 0);
                for (auto& key : keys) key.second = sizes ? key.second * still.front().second : key.second + still.front().second;
            }
            // emplace leaves an entry that is there already, so what the animation itself shows
            // wins over the pose.
            for (const auto& [slot, shown] : pose->second.shows) whole.shows.emplace(slot, shown);
        }
        FigureAnimation animation;
        animation.length = motion.length;
        // Slopes come last, because they depend on the values after the pose is in.
        for (const auto& [what, keys] : whole.curves) animation.curves.push_back({what.first, what.second, Smooth(keys, motion.length)});
        for (const auto& [slot, keys] : whole.shows) animation.shows.push_back({slot, keys});
        return animation;
    }

    // Slopes for a curve that never swings past its keys. Where it ends as it began, or a whole turn further, it goes on smoothly into the next round.
    static std::vector<FigureKey> Smooth(const Keys& keys, float length) {
        std::vector<FigureKey> smooth;
        const std::size_t count = keys.size();
        // A turn from 0 over 180 to 360 counts as round, since the remainder of 360 is 0. Two keys
        // are too few: there is just one stretch between them.
        const bool round = count > 2 && keys.front().first == 0 && std::abs(keys.back().first - length) < 0.001f &&
                           std::remainder(keys.back().second - keys.front().second, 360.0f) == 0;
        for (std::size_t i = 0; i < count; ++i) {
            const bool first = i == 0, last = i + 1 == count;
            float slope = 0;
            if (round || (!first && !last)) {
                const auto rise = [&](std::size_t from) { return (keys[from + 1].second - keys[from].second) / (keys[from + 1].first - keys[from].first); };
                // In a round curve the first and the last key are the same moment, so both look at
                // the last stretch before them and the first one after.
                const float before = rise(first ? count - 2 : i - 1), after = rise(last ? 0 : i);
                // The harmonic mean leans to the flatter side: rises of 10 and 30 give 15. It is
                // at most twice the smaller one, which keeps the curve between its keys. Where the
                // direction changes or a side is level, the slope stays 0.
                if (before * after > 0) slope = 2 * before * after / (before + after);
            }
            smooth.push_back({keys[i].first, keys[i].second, slope});
        }
        return smooth;
    }

    // Places the pieces on their sheet, row by row, the tall ones first.
    void Pack(bool shared) {
        std::vector<FigurePiece*> pieces;
        for (FigureSlot& slot : file_.slots)
            if (slot.shared == shared)
                for (FigurePiece& piece : slot.pieces) pieces.push_back(&piece);
        // With falling heights, the first piece of a row sets the row's height and little room is
        // lost below the others.
        std::sort(pieces.begin(), pieces.end(), [](const auto* a, const auto* b) { return a->box.height > b->box.height; });
        float x = gap, y = gap, row = 0, width = sheetWidth;
        // Wide enough for the widest piece with a gap on both sides, so each piece fits into a
        // fresh row.
        for (const FigurePiece* piece : pieces) width = std::max(width, std::ceil(piece->box.width) + 2 * gap);
        for (FigurePiece* piece : pieces) {
            // At a width of 512, a piece of 300 leaves x at 304. One of 150 still fits, as 456 is
            // below 512; after it, one of 200 would need 658 and opens the next row.
            if (x + piece->box.width + gap > width) {
                x = gap;
                y += row + gap;
                row = 0;
            }
            piece->uv = {x, y, piece->box.width, piece->box.height};
            x += piece->box.width + gap;
            row = std::max(row, piece->box.height);
        }
        const Vec2 size{width, std::ceil(y + row + gap)};
        if (std::max(size.x, size.y) > 2048) throw std::runtime_error("the pieces need too large a sheet");
        // Only now is the height known, so the places become fractions of the sheet here.
        // FigureSheet multiplies them back by the same size.
        for (FigurePiece* piece : pieces) piece->uv = {piece->uv.x / size.x, piece->uv.y / size.y, piece->uv.width / size.x, piece->uv.height / size.y};
        file_.sheetSizes[shared] = pieces.empty() ? Vec2{} : size;
    }

    pugi::xml_document lent_;
    // Which file lent_ holds at present.
    std::string lender_;
    FigureFile& file_;
    std::map<std::string, Motion> poses_, written_;
};
}  // namespace

float FigureCurve::At(float time) const {
    // Outside its keys a curve stands still at the nearest one. It needs at least one key.
    if (time <= keys.front().time) return keys.front().value;
    std::size_t next = 1;
    while (next < keys.size() && keys[next].time <= time) ++next;
    if (next == keys.size()) return keys.back().value;
    const FigureKey &from = keys[next - 1], &to = keys[next];
    const float span = to.time - from.time, k = (time - from.time) / span, k2 = k * k, k3 = k2 * k;
    // Cubic Hermite: it meets both values and both slopes. Slopes are per second while k runs from
    // 0 to 1, hence the factor span. Halfway from 0 to 10 with level ends it gives 5.
    return (2 * k3 - 3 * k2 + 1) * from.value + (k3 - 2 * k2 + k) * span * from.slope + (3 * k2 - 2 * k3) * to.value + (k3 - k2) * span * to.slope;
}

const FigureAnimation* FigureFile::Find(std::string_view animation) const {
    auto found = animations.find(animation);
    // An exact name comes before "*". Null means that the file has neither.
    if (found == animations.end()) found = animations.find("*");
    return found == animations.end() ? nullptr : &found->second;
}

std::shared_ptr<const FigureFile> ReadFigureFile(const std::string& name) {
    // A name that PlainName turns down is not looked up at all and ends like a missing file.
    const auto text = Files::PlainName(name) ? Files::ReadContent("figures/" + name + ".xml") : std::nullopt;
    if (!text) throw std::runtime_error("no figure file " + name);
    pugi::xml_document document;
    if (const auto result = document.load_buffer(text->data(), text->size()); !result) throw std::runtime_error(std::string("damaged: ") + result.description());
    auto file = std::make_shared<FigureFile>();
    file->name = name;
    Reader(*file).Read(document.child("Figure"));
    return file;
}

// Copies the text between the braces and puts each word's value in between, after replacing the
// words within that value. The first entry of a name wins, so words that should override others
// must stand before them.
std::string SayWords(const std::string& text, const std::vector<std::pair<std::string, std::string>>& words, int depth) {
    // Stops words that hold each other, such as a = "{b}" and b = "{a}", which would never end.
    // Honest nesting may go four deep.
    if (depth > 4) throw std::runtime_error("words that go round in " + text);
    std::string said;
    std::size_t at = 0;
    for (std::size_t open; (open = text.find('{', at)) != std::string::npos;) {
        const std::size_t close = text.find('}', open);
        const std::string name = text.substr(open + 1, close - open - 1);
        const auto word = std::find_if(words.begin(), words.end(), [&](const auto& entry) { return entry.first == name; });
        if (close == std::string::npos || word == words.end()) throw std::runtime_error("no word for {" + name + "}");
        said.append(text, at, open - at).append(SayWords(word->second, words, depth + 1));
        at = close + 1;
    }
    return said.append(text, at);
}

std::string FigureSheet(const FigureFile& file, const std::vector<std::pair<std::string, std::string>>& words, bool shared) {
    const Vec2 size = file.sheetSizes[shared];
    std::ostringstream svg;
    // Width and height match the size that Pack divided by, so the uv of a piece meets its
    // drawing.
    svg << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << size.x << "\" height=\"" << size.y << "\">";
    // A slot that is like another adds nothing for it here, so borrowed pieces are not drawn
    // twice. Each piece is shifted from its box to its place: a box that begins at x = -20 and
    // belongs at 2 moves by 22.
    for (const FigureSlot& slot : file.slots)
        if (slot.shared == shared)
            for (const FigurePiece& piece : slot.pieces)
                svg << "<g transform=\"translate(" << piece.uv.x * size.x - piece.box.x << " " << piece.uv.y * size.y - piece.box.y << ")\">" << piece.svg << "</g>";
    svg << "</svg>";
    // Replaces words in the whole sheet at once; a single unknown word in any piece fails all of
    // it.
    return SayWords(svg.str(), words);
}
