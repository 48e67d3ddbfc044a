/*
 * Loads figures made of bones and slots, plays their animations and turns the pose of the moment
 * into triangles or SVG. Figures::Find hands out shared looks from a cache, and a Figure builds
 * itself from one at first use. Advance moves the tracks on and raises complete; Pose works out
 * bone places and shown pieces from the tracks, the held pose and a running fade; Place multiplies
 * the bones up into world places, from which Mesh and Svg draw. Tracks have to change after
 * FadeFromHere has taken the old pose, and places are valid just after Pose.
 */
#include "engine/Figure.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>

#include "engine/App.h"
#include "engine/FigureData.h"
#include "engine/Painter.h"
#include "engine/Time.h"
#include "engine/World.h"
#include "lib/Log.h"

namespace {
constexpr std::size_t keptLooks = 24;  // a look is a texture of some megabytes: those that nobody shows any more go, the latest ones last

// Files are held for good, until Clear. Looks and sheets are weak, so they last as long as a
// figure or the list of latest ones holds them.
struct Known {
    std::map<std::string, std::shared_ptr<const FigureFile>> files;
    std::map<std::string, std::weak_ptr<const FigureData>, std::less<>> looks;
    std::vector<FigurePtr> latest;
    std::set<std::string, std::less<>> missing;
    std::map<std::string, std::weak_ptr<const Sprite>> sheets;  // figures with the same words share one
};
Known& Kept() {
    static Known known;
    return known;
}
FigureLook (*styler)(std::string_view kind, std::string_view key) = nullptr;

// The name splits at its first slash: "cat/red" asks the styler for kind "cat" and key "red",
// while "cat" has an empty key. Without a styler the kind is the file's name. The result is
// assigned in the last step, so a look that fails half way is not handed out.
FigurePtr Load(const std::string& name) {
    FigurePtr loaded;
    Guard("Figure " + name, [&] {
        const std::size_t slash = name.find('/');
        const std::string_view kind = std::string_view(name).substr(0, slash);
        const std::string_view key = slash == std::string::npos ? std::string_view() : std::string_view(name).substr(slash + 1);
        const FigureLook look = styler ? styler(kind, key) : FigureLook{std::string(kind), {}, {}};
        auto& file = Kept().files[look.file];
        // The entry stays null when reading throws, so another look of the same file tries to read
        // it again.
        if (!file) file = ReadFigureFile(look.file);
        auto data = std::make_shared<FigureData>();
        data->name = name;
        data->file = file;
        data->words = look.words;
        data->worn = look.worn;
        // The look's own words stand ahead of the file's. Their values, in this order, also form
        // the key of the sheet.
        data->words.insert(data->words.end(), file->words.begin(), file->words.end());
        loaded = std::move(data);
    });
    return loaded;
}

Color Mixed(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

// The number at the end of a name; 0 where there is none.
int NumberIn(std::string_view name) {
    // Reads from the last digit backwards, "spot12" giving 2 + 10. It stops after six digits,
    // which keeps the sum within an int.
    int number = 0, place = 1;
    for (; !name.empty() && name.back() >= '0' && name.back() <= '9' && place < 1'000'000; name.remove_suffix(1), place *= 10) number += (name.back() - '0') * place;
    return number;
}
std::string_view WithoutNumber(std::string_view name) {
    while (!name.empty() && name.back() >= '0' && name.back() <= '9') name.remove_suffix(1);
    return name;
}

struct Found {
    const FigurePiece* piece = nullptr;
    int round = 0;  // how often the drawn numbers were gone through
};
// Looks for the piece in the wanted skin first, then for the one without a skin. If neither exists
// and the number is beyond the drawn ones, the numbers start over: with spot1 to spot3 drawn,
// "spot7" gives (7 - 1) % 3 + 1, so spot1, in round (7 - 1) / 3 = 2. This counts on drawings
// numbered from 1 without gaps.
Found FindPiece(const std::vector<FigurePiece>& pieces, std::string_view name, std::string_view skin) {
    const FigurePiece* plain = nullptr;
    int numbered = 0;
    const std::string_view family = WithoutNumber(name);
    for (const FigurePiece& piece : pieces) {
        if (piece.name == name && piece.skin == skin) return {&piece, 0};
        if (piece.name == name && piece.skin.empty()) plain = &piece;
        if (NumberIn(piece.name) > 0 && WithoutNumber(piece.name) == family) ++numbered;
    }
    const int number = NumberIn(name);
    if (plain || number <= numbered || numbered == 0) return {plain, 0};
    const std::string first = std::string(family) + std::to_string((number - 1) % numbered + 1);
    // The new number is at most the count of numbered pieces, so the inner call returns without
    // going deeper.
    return {FindPiece(pieces, first, skin).piece, (number - 1) / numbered};
}

// What the slot makes of its piece's colours.
Color TintOf(const FigureSlot& slot, const Found& found) {
    // Needs a found piece, so callers test for null first. A numbered piece keeps its own colours
    // in round 0 and takes the first tint in round 1; "spot7" from round 2 takes the second, and
    // the tints start over when they run out. A piece without a number takes the first tint.
    const bool numbered = NumberIn(found.piece->name) > 0;
    if (slot.tints.empty() || (numbered && found.round == 0)) return {};
    return slot.tints[numbered ? static_cast<std::size_t>(found.round - 1) % slot.tints.size() : 0];
}
// The same in a drawing: each "#rgb" and "#rrggbb" of it, mixed.
std::string Tinted(std::string svg, Color tint) {
    if (tint == Color{}) return svg;
    for (std::size_t at = svg.find("\"#"); at != std::string::npos; at = svg.find("\"#", at + 1)) {
        const std::size_t from = at + 2, length = svg.find('"', from) - from;
        std::string hex = svg.substr(from, length);
        // The short form doubles each digit, so "fc0" is read as "ffcc00". With a tint that halves
        // green, cc becomes 66 and "ff6600" is written in its place.
        if (length == 3) hex = {hex[0], hex[0], hex[1], hex[1], hex[2], hex[2]};
        // A quoted "#" may also begin a reference to another element; what is not six hex digits
        // stays as it is.
        if (hex.size() != 6 || hex.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) continue;
        const Color mixed = Mixed(Color::Hex(static_cast<std::uint32_t>(std::stoul(hex, nullptr, 16))), tint);
        char text[7];
        std::snprintf(text, sizeof text, "%02x%02x%02x", static_cast<unsigned>(mixed.r * 255 + 0.5f) & 255, static_cast<unsigned>(mixed.g * 255 + 0.5f) & 255, static_cast<unsigned>(mixed.b * 255 + 0.5f) & 255);
        svg.replace(from, length, text);
    }
    return svg;
}

// Alpha is no part of the transform. It is read from the slot's own bone when a piece is drawn, so
// a bone's children do not inherit it.
Affine Local(const std::array<float, 6>& place) {
    return Affine::Placed({place[FigurePlace::X], place[FigurePlace::Y]}, place[FigurePlace::Turn], {place[FigurePlace::ScaleX], place[FigurePlace::ScaleY]});
}
}  // namespace

// Returns null for an empty name or a look that cannot be loaded. A failed name is remembered
// until Clear, so a figure that asks each frame does not load it again each time.
FigurePtr Figures::Find(std::string_view name) {
    if (name.empty()) return nullptr;
    Known& known = Kept();
    // A look whose last holder has gone leaves a dead entry here; it is then loaded anew and the
    // entry replaced.
    if (const auto found = known.looks.find(name); found != known.looks.end())
        if (FigurePtr data = found->second.lock()) return data;
    if (known.missing.contains(name)) return nullptr;
    FigurePtr data = Load(std::string(name));
    if (!data) {
        known.missing.emplace(name);
        return nullptr;
    }
    known.looks.insert_or_assign(std::string(name), data);
    // The oldest loaded look leaves the list, by order of loading and not of use. It lives on as
    // long as some figure still holds it.
    if (known.latest.size() == keptLooks) known.latest.erase(known.latest.begin());
    known.latest.push_back(data);
    return data;
}
const std::vector<std::string>& Figures::Skins(const FigureData& data) { return data.file->skins; }
bool Figures::Has(const FigureData& data, std::string_view animation) { return data.file && data.file->Find(animation); }
std::vector<std::string> Figures::Animations(const FigureData& data) {
    std::vector<std::string> names;
    for (const auto& [name, animation] : data.file->animations)
        if (name != "*") names.push_back(name);
    return names;
}
float Figures::Length(const FigureData& data, std::string_view animation) {
    if (const FigureAnimation* found = data.file->Find(animation)) return found->length;
    throw std::runtime_error("the figure " + data.name + " has no animation " + std::string(animation));
}
Vec2 Figures::SizeOf(const FigureData& data) { return data.file->size; }
// Replaces each <Figure .../> in a drawing with that figure's own SVG, posed at the given time of
// an animation, and copies the text between them unchanged. Without an animation the figure stands
// as its file sets it up. An unknown figure throws.
std::string Figures::Posed(const std::string& svg) {
    std::string posed;
    std::size_t from = 0;
    for (std::size_t open; (open = svg.find("<Figure ", from)) != std::string::npos;) {
        const std::size_t end = std::min(svg.find("/>", open) + 2, svg.size());
        pugi::xml_document document;
        document.load_buffer(svg.data() + open, end - open);
        const pugi::xml_node said = document.child("Figure");
        Figure figure;
        figure.skeleton = Find(said.attribute("figure").value());
        if (!figure.skeleton) throw std::runtime_error("no figure to pose");
        figure.Rebuild();
        // Play starts the animation at 0; setting start afterwards moves the pose to the wanted
        // moment, as no Advance follows.
        if (const auto animation = said.attribute("animation")) figure.Play(0, animation.value(), false).start = said.attribute("time").as_float();
        const std::vector<std::string> slots = FieldText::List(said.attribute("slots").value());
        // These views point into the strings of slots, which therefore has to outlive the call of
        // Svg. The first name listed serves as the bone to measure from, too.
        const std::vector<std::string_view> shown(slots.begin(), slots.end());
        posed.append(svg, from, open - from).append("<g transform=\"translate(").append(said.attribute("at").as_string("0 0"));
        posed.append(") scale(").append(said.attribute("scale").as_string("1")).append(")\">").append(figure.Svg(slots.empty() ? "" : slots.front(), shown)).append("</g>");
        from = end;
    }
    return posed.append(svg, from);
}
void Figures::SetStyler(FigureLook (*newStyler)(std::string_view kind, std::string_view key)) {
    styler = newStyler;
    // Looks in the cache were made by the former styler, and names it could not serve may work
    // now.
    Clear();
}
void Figures::Clear() { Kept() = {}; }

// The shared sheet belongs to the file and serves all its looks; the other depends on the look's
// words. A file "cat" with the word values "red" and "long" has the key "cat red long", so two
// looks with equal words share one picture, even under different names.
const Sprite& FigureData::Sheet(bool shared) const {
    SpritePtr& sheet = shared ? file->sharedSheet : sheet_;
    if (sheet) return *sheet;
    std::string key = file->name + (shared ? " shared" : "");
    if (!shared)
        for (const auto& word : words) key += " " + word.second;
    auto& known = Kept().sheets[key];
    sheet = known.lock();
    // The weak entry is filled along with the pointer, so the next look with this key finds the
    // sheet while somebody holds it.
    if (!sheet) known = sheet = Pictures::FromBytes(FigureSheet(*file, words, shared), "figure " + key);
    return *sheet;
}
// No cat comes in parts.
bool FigureData::Drawn() const {
    // Both sheets are asked for before the answer is given. A sheet less than one pixel wide
    // counts as none and is left out.
    for (const bool shared : {false, true})
        if (file->sheetSizes[shared].x >= 1) Sheet(shared).Shown();
    return !(sheet_ && sheet_->Coming()) && !(file->sharedSheet && file->sharedSheet->Coming());
}

// Builds the figure on first need. Once built, a change of skeleton or of the start values waits
// for the next Rebuild.
bool Figure::Ready() {
    if (!built_ && skeleton) Rebuild();  // where there is nothing to show, what plays still comes to its end
    return built_ != nullptr;
}

void Figure::Rebuild() {
    built_ = skeleton;
    skin_ = startSkin;
    // A skin that the file does not list is tried as a look of its own: "cat" with the skin "red"
    // becomes "cat/red". If that is not found either, the figure stays as it is and FindPiece
    // falls back to pieces without a skin.
    if (built_ && std::find(built_->file->skins.begin(), built_->file->skins.end(), skin_) == built_->file->skins.end())
        if (FigurePtr other = Figures::Find(built_->name + "/" + skin_)) built_ = std::move(other);
    flip_ = startFlip;
    tracks_.clear();
    // Empty places mean that nothing has been shown yet, so the next Play starts without a fade.
    // The old places could belong to a figure with other bones.
    places_.clear();
    held_.clear();
    fade_ = 0;
    SetSlotsToSetupPose();
}

// Gives each slot its first piece, or nothing if the slot starts empty; what the look itself wears
// then takes precedence. The list has one entry per slot, in the file's order, and the other
// methods index it that way.
void Figure::SetSlotsToSetupPose() {
    worn_.clear();
    if (!built_) return;
    for (const FigureSlot& slot : built_->file->slots) {
        // A slot may be drawn with the pieces of another, so pieces are looked up through drawnBy.
        const auto& pieces = built_->file->slots[slot.drawnBy].pieces;
        worn_.push_back(slot.empty || pieces.empty() ? "" : pieces.front().name);
        for (const auto& [name, piece] : built_->worn)
            if (name == slot.name) worn_.back() = piece;
    }
}

// An empty piece takes off what the slot wears. An unknown slot or piece gives false and changes
// nothing. An animation that shows something in this slot still overrides it while it plays.
bool Figure::SetAttachment(std::string_view slotName, std::string_view piece) {
    if (!Ready()) return false;
    const auto& slots = built_->file->slots;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        if (slots[i].name != slotName) continue;
        if (!piece.empty() && !FindPiece(slots[slots[i].drawnBy].pieces, piece, skin_).piece) return false;
        worn_[i] = piece;
        return true;
    }
    return false;
}

float Figure::Length(std::string_view animation) const {
    const FigurePtr& data = built_ ? built_ : skeleton;
    if (!data) throw std::runtime_error("no figure is set");
    return Figures::Length(*data, animation);
}

// Has to run before the tracks or the held pose change, as Pose reads them. The pose taken
// includes a fade still under way, so an interrupted fade goes on from what is seen and does not
// jump.
void Figure::FadeFromHere() {
    if (places_.empty()) return;  // nobody has seen it yet
    Pose();
    before_ = places_;
    fade_ = mixTime;
}

// Replaces whatever plays or waits on this track. The entry returned is the one in the track, so a
// caller can still set its start, as Posed does.
FigureTrack& Figure::Play(int track, std::string_view name, bool loop) {
    const FigureAnimation* animation = AnimationOf(name);  // may build the figure, which empties the tracks
    FadeFromHere();
    // The pose held since ClearTracks is now in before_, from which the fade starts.
    held_.clear();
    if (tracks_.size() <= static_cast<std::size_t>(track)) tracks_.resize(static_cast<std::size_t>(track) + 1);
    auto& list = tracks_[track];
    list.assign(1, {animation, loop});
    return list.front();
}

// Appends an animation that begins when the last one on the track ends, plus the delay. On an
// empty track it plays at once and the delay is not used.
FigureTrack& Figure::Queue(int track, std::string_view name, bool loop, float delay) {
    if (!Playing(track)) return Play(track, name, loop);
    auto& list = tracks_[track];
    const FigureTrack& last = list.back();
    const float length = last.animation->length, at = last.start + last.played;
    float end = std::max(length, at);
    // A loop is left at the end of its current round: with length 2, start 0.5 and played 3, it
    // stands at 3.5 and the round ends at 4. Step compares with played, which leaves out start, so
    // waits becomes 4 - 0.5 = 3.5.
    if (last.loop) end = (std::floor(at / length) + 1) * length;
    FigureTrack next{AnimationOf(name), loop};
    next.waits = end - last.start + delay;
    return list.emplace_back(next);
}

const FigureAnimation* Figure::AnimationOf(std::string_view name) {
    static const FigureAnimation still;
    if (const FigureAnimation* found = Ready() ? built_->file->Find(name) : nullptr) return found;
    // Whoever waits for its end must not wait for ever: the figure stands still for a second.
    Log::Error("The figure " + (built_ ? built_->name : "(none)") + " has no animation " + std::string(name));
    return &still;
}

// Looks at track 0 alone. An animation that has come to its end without a successor still counts,
// as it stays in its track and holds the last frame.
bool Figure::Plays(std::string_view animation) {
    const FigureTrack* track = Playing(0);
    return track && track->animation == AnimationOf(animation);
}
FigureTrack* Figure::Playing(int track) {
    Ready();  // building empties the tracks
    const auto index = static_cast<std::size_t>(track);
    return index < tracks_.size() && !tracks_[index].empty() ? &tracks_[index].front() : nullptr;
}

void Figure::ClearTracks() {
    if (!places_.empty()) {
        Pose();
        // The figure stands still where it was stopped until the next Play or Rebuild. Bone places
        // are kept, but pieces that an animation showed give way to what the slots wear.
        held_ = places_;
    }
    for (auto& track : tracks_) track.clear();
}

// Moves one track on and returns how many rounds ended: each full round of a loop, and one for an
// animation that plays once. If the next one is due, this one gets its share of the time and the
// next the rest. With played 1.9, waits 2 and a step of 0.2, the old one stops at 2.0 and the new
// one starts with 0.1.
int Figure::Step(std::deque<FigureTrack>& track, float seconds) {
    FigureTrack& now = track.front();
    const float rest = track.size() > 1 ? now.played + seconds - track[1].waits : -1;  // for the next one
    const float length = now.animation->length, before = now.start + now.played;
    now.played += seconds - std::max(rest, 0.0f);
    const auto rounds = [&](float time) { return static_cast<int>(std::floor(time / length + 0.0001f)); };  // sums of frames fall a hair short
    const int after = rounds(now.start + now.played), ended = now.loop ? after - rounds(before) : rounds(before) < 1 && after >= 1;
    if (rest < 0) return ended;
    // The old animation now stands exactly at the moment of change, and it must still be in the
    // track for its pose to be taken.
    FadeFromHere();
    track.pop_front();
    return ended + Step(track, rest);
}

void Figure::Advance(float seconds) {
    const float passed = seconds * timeScale;
    // The running fade shrinks before the tracks step, so a fade that begins in this step starts
    // at its full length.
    fade_ = std::max(0.0f, fade_ - passed);
    int ended = 0;
    for (auto& track : tracks_)
        if (!track.empty()) ended += Step(track, passed);
    // Raised after all tracks have moved, so a listener may call Play without disturbing the loop
    // over them.
    for (; ended > 0; --ended) complete.Raise();
}

// Starts from the file's places or the held ones, lets each track write over them in order, then
// hides slots and blends in the old pose. Where two tracks move the same part of a bone, the later
// track wins; they do not add up.
void Figure::Pose() {
    const FigureFile& file = *built_->file;
    places_.resize(file.bones.size());
    for (std::size_t i = 0; i < places_.size(); ++i) places_[i] = held_.empty() ? file.bones[i].place.parts : held_[i];
    shown_.assign(worn_.begin(), worn_.end());
    for (const auto& track : tracks_)
        if (!track.empty()) Apply(track.front());
    for (std::size_t i = 0; i < shown_.size(); ++i)
        if (const auto& unless = file.slots[i].unless; unless && !shown_[*unless].empty()) shown_[i] = {};
    // With time stopped a fade would not come to an end, so the new pose is shown as it is.
    if (fade_ <= 0 || mixTime <= 0 || timeScale == 0) return;
    // The share of the old pose falls from 1 to 0: with a mixTime of 0.2 and 0.05 left, a quarter
    // remains. A turn from 350 to 10 degrees goes on through 360, 20 degrees and not 340.
    const float old = std::min(1.0f, fade_ / mixTime);
    for (std::size_t i = 0; i < places_.size(); ++i)
        for (std::size_t part = 0; part < places_[i].size(); ++part) {
            const float way = before_[i][part] - places_[i][part];
            places_[i][part] += (part == FigurePlace::Turn ? std::remainder(way, 360.0f) : way) * old;  // turns go the short way
        }
}

void Figure::Apply(const FigureTrack& track) {
    const float at = track.start + track.played, length = track.animation->length;
    // A loop wraps round, while an animation that plays once stays on its last moment.
    const float time = track.loop ? at - std::floor(at / length) * length : std::clamp(at, 0.0f, length);
    for (const FigureCurve& curve : track.animation->curves) {
        const float first = built_->file->bones[curve.bone].place.parts[curve.part], value = curve.At(time);
        // Curves are relative to the file's pose: places and turns are added, parts from ScaleX on
        // are multiplied. A bone at x 10 with a curve value of 5 stands at 15; a scale of 2 with
        // 0.5 becomes 1.
        places_[curve.bone][curve.part] = curve.part >= FigurePlace::ScaleX ? first * value : first + value;
    }
    for (const FigureShow& show : track.animation->shows)
        for (const auto& [from, piece] : show.keys)
            if (from <= time) shown_[show.slot] = piece;
}

// Gives the triangles for this moment, grouped by texture, in slot order, so later slots lie on
// top. The span points into buffers that the next call fills again. It is empty until the sheets
// are there.
std::span<const FigureMesh> Figure::Mesh(Color color) {
    used_ = 0;
    if (!Ready() || !built_->Drawn()) return {};
    Place({flip_ ? -1.0f : 1.0f, 0, 0, -1, 0, 0});  // files grow downwards
    for (std::size_t i = 0; i < shown_.size(); ++i)
        if (!shown_[i].empty()) AddPiece(i, color);
    return {meshes_.data(), used_};
}

void Figure::Place(const Affine& root) {
    Pose();
    const auto& bones = built_->file->bones;
    world_.resize(bones.size());
    // Parents are read from the list being filled, so in the file a bone has to come after its
    // parent.
    for (std::size_t i = 0; i < world_.size(); ++i) world_[i] = (bones[i].parent < 0 ? root : World(bones[i].parent)) * Local(places_[i]);
}

// Draws the chosen slots, or all if none are named, with the named bone as origin. If no bone has
// that name, the figure's own origin stays. The axes are the file's, so neither the flip nor the
// upward y of Mesh applies.
std::string Figure::Svg(std::string_view bone, std::span<const std::string_view> slots) {
    if (!Ready()) return {};
    Place({});
    Affine home;
    for (std::size_t i = 0; i < world_.size(); ++i)
        if (built_->file->bones[i].name == bone) home = world_[i].Inverse();
    std::ostringstream svg;
    for (std::size_t i = 0; i < shown_.size(); ++i) {
        const FigureSlot& slot = built_->file->slots[i];
        const Found found = FindPiece(built_->file->slots[slot.drawnBy].pieces, shown_[i], skin_);
        const FigurePiece* piece = found.piece;
        const bool asked = slots.empty() || std::find(slots.begin(), slots.end(), slot.name) != slots.end();
        if (!piece || !asked || places_[slot.bone][FigurePlace::Alpha] <= 0) continue;
        Affine at = World(slot.bone);
        if (!slot.along.empty()) {
            const Affine& end = World(slot.along.back());
            // A piece that Mesh would bend is stretched straight here, from the slot's bone to the
            // last joint. With a box from -5 to 45 the joints lie 40 apart in the drawing; if they
            // stand 100 apart, it is stretched 2.5 times lengthwise and keeps its thickness.
            const Vec2 line = Vec2{end.tx - at.tx, end.ty - at.ty} * (1 / (piece->box.Right() + piece->box.x));
            const float length = std::max(line.Length(), 0.001f);
            at = {line.x, line.y, -line.y / length, line.x / length, at.tx, at.ty};
        }
        at = home * at;
        svg << "<g transform=\"matrix(" << at.a << ' ' << at.b << ' ' << at.c << ' ' << at.d << ' ' << at.tx << ' ' << at.ty << ")\">" << Tinted(SayWords(piece->svg, built_->words), TintOf(slot, found)) << "</g>";
    }
    return svg.str();
}

std::pair<std::string, Rect> Figure::PieceSvg(std::string_view slotName, std::string_view name) {
    if (!Ready()) return {};
    for (const FigureSlot& slot : built_->file->slots)
        if (slot.name == slotName)
            if (const Found found = FindPiece(built_->file->slots[slot.drawnBy].pieces, name, skin_); found.piece)
                return {Tinted(SayWords(found.piece->svg, built_->words), TintOf(slot, found)), found.piece->box};
    return {};
}

void Figure::AddPiece(std::size_t index, Color color) {
    const FigureSlot& slot = built_->file->slots[index];
    const FigureSlot& drawn = built_->file->slots[slot.drawnBy];
    const Found found = FindPiece(drawn.pieces, shown_[index], skin_);
    const FigurePiece* piece = found.piece;
    color.a *= places_[slot.bone][FigurePlace::Alpha];
    // The null test has to come before TintOf, which reads the piece.
    if (!piece || color.a <= 0) return;
    color = Mixed(color, TintOf(slot, found));
    FigureMesh& mesh = MeshFor(built_->Sheet(drawn.shared).Shown());
    if (slot.along.empty()) AddFlat(*piece, World(slot.bone), color, mesh);
    else AddBent(*piece, slot, color, mesh);
}

// Joins a piece to the last mesh if the texture is the same. An earlier mesh is not looked for, as
// that would change what lies on top: textures A, A, B, A make three meshes. Meshes of former
// frames are emptied and used again.
FigureMesh& Figure::MeshFor(const Texture* texture) {
    if (used_ > 0 && meshes_[used_ - 1].texture == texture) return meshes_[used_ - 1];
    if (used_ == meshes_.size()) meshes_.emplace_back();
    FigureMesh& mesh = meshes_[used_++];
    mesh.texture = texture;
    mesh.vertices.clear();
    mesh.triangles.clear();
    return mesh;
}

void Figure::AddFlat(const FigurePiece& piece, const Affine& place, Color color, FigureMesh& mesh) {
    const Rect &box = piece.box, &uv = piece.uv;
    const auto bytes = BytesOf(color);
    // Indices count from the vertices already in the mesh, as several pieces share it. They have
    // 16 bits, which limits a mesh to 65536 vertices.
    const auto first = static_cast<std::uint16_t>(mesh.vertices.size());
    mesh.vertices.push_back({place({box.x, box.y}), {uv.x, uv.y}, bytes});
    mesh.vertices.push_back({place({box.Right(), box.y}), {uv.Right(), uv.y}, bytes});
    mesh.vertices.push_back({place({box.Right(), box.Top()}), {uv.Right(), uv.Top()}, bytes});
    mesh.vertices.push_back({place({box.x, box.Top()}), {uv.x, uv.Top()}, bytes});
    for (const int corner : {0, 1, 2, 0, 2, 3}) mesh.triangles.push_back(static_cast<std::uint16_t>(first + corner));
}

// The piece's line to the right becomes a smooth curve through the bones' joints.
void Figure::AddBent(const FigurePiece& piece, const FigureSlot& slot, Color color, FigureMesh& mesh) {
    constexpr int cuts = 4;  // between two joints
    const auto joint = [&](std::size_t i) {
        const Affine& bone = World(slot.along[i]);
        return Vec2{bone.tx, bone.ty};
    };
    const std::size_t last = slot.along.size() - 1;
    const Affine& root = World(slot.along.front());
    // The determinant gives the bone's mean scale, and its sign tells whether it is mirrored.
    // Without the sign a flipped figure would have its bent pieces upside down.
    const float size = root.a * root.d - root.b * root.c, width = std::sqrt(std::abs(size)) * (size < 0 ? -1.0f : 1.0f);
    const Rect &box = piece.box, &uv = piece.uv;
    const auto bytes = BytesOf(color);
    const auto add = [&](float x, Vec2 point, Vec2 direction) {
        const float length = std::max(direction.Length(), 0.001f), u = uv.x + (x - box.x) / box.width * uv.width;
        const Vec2 across = Vec2{-direction.y, direction.x} * (width / length);
        mesh.vertices.push_back({point + across * box.y, {u, uv.y}, bytes});
        mesh.vertices.push_back({point + across * box.Top(), {u, uv.Top()}, bytes});
    };
    const auto first = static_cast<int>(mesh.vertices.size());
    // The direction at a joint is half the way between its two neighbours, and at the ends the
    // whole way to the only one. Neighbouring stretches share it, so the curve has no kink at a
    // joint.
    const auto towards = [&](std::size_t i) { return (joint(std::min(i + 1, last)) - joint(i > 0 ? i - 1 : 0)) * (i == 0 || i == last ? 1.0f : 0.5f); };
    // A box from -5 to 45 has its joints between 0 and 40 and reaches 5 beyond each end. The first
    // and last add cover these ends in a straight line.
    const float length = box.Right() + box.x;  // the same room at both ends
    const Vec2 begin = towards(0), end = towards(last);
    add(box.x, joint(0) + begin * (box.x * std::abs(width) / std::max(begin.Length(), 0.001f)), begin);
    for (std::size_t i = 0; i < last; ++i) {
        const Vec2 a = joint(i), b = joint(i + 1), from = towards(i), to = towards(i + 1);
        // The last joint needs the extra cut at k = 1; the other stretches leave it to the next
        // one, which starts there. Three joints make 4 + 5 cuts, and with both ends 11 pairs of
        // vertices.
        for (int cut = 0; cut < cuts + (i + 1 == last ? 1 : 0); ++cut) {
            const float k = static_cast<float>(cut) / cuts, k2 = k * k, k3 = k2 * k;
            // A cubic that passes through a at k = 0 and b at k = 1, with the directions from and
            // to there. The next line is its derivative, which turns the width across the curve.
            const Vec2 point = a * (2 * k3 - 3 * k2 + 1) + from * (k3 - 2 * k2 + k) + b * (3 * k2 - 2 * k3) + to * (k3 - k2);
            const Vec2 direction = a * (6 * k2 - 6 * k) + from * (3 * k2 - 4 * k + 1) + b * (6 * k - 6 * k2) + to * (3 * k2 - 2 * k);
            // The picture is shared out evenly by joints, not by distance: with three joints and a
            // length of 40, the middle one gets x = 20 wherever it stands.
            add((static_cast<float>(i) + k) / static_cast<float>(last) * length, point, direction);
        }
    }
    add(box.Right(), joint(last) + end * (-box.x * std::abs(width) / std::max(end.Length(), 0.001f)), end);
    for (int at = first; at + 3 < static_cast<int>(mesh.vertices.size()); at += 2)
        for (const int corner : {0, 1, 3, 0, 3, 2}) mesh.triangles.push_back(static_cast<std::uint16_t>(at + corner));
}

void SkeletonGraphic::Fields(FieldVisitor& field) {
    Graphic::Fields(field);
    field("figure", skeleton);
    field("skin", startSkin);
    field("flip", startFlip);
    field("animation", startAnimation);
}
void SkeletonGraphic::OnCreate() {
    // Takes over the start values that the fields were given, so it has to come before Play, whose
    // tracks it would otherwise empty.
    Rebuild();
    if (skeleton && !startAnimation.empty()) Play(0, startAnimation, true);
}
void SkeletonGraphic::OnFrame() { Advance(Time::Delta()); }

void SkeletonGraphic::Draw(Painter& painter) {
    const Rect rect = Object().GetRect();
    // The figure's origin goes to the middle of the rectangle's lower edge.
    DrawAt(painter, {1, 0, 0, 1, rect.Center().x, rect.y});
}
static std::map<std::string, Color, std::less<>>& Shades() {
    static std::map<std::string, Color, std::less<>> shades;
    return shades;
}
void Figures::SetShade(std::string_view kind, Color shade) {
    // The default colour means no shade. Erasing it keeps the map empty when nothing is shaded,
    // which Shaded uses to return early.
    if (shade == Color()) Shades().erase(std::string(kind));
    else Shades().insert_or_assign(std::string(kind), shade);
}
static Color Shaded(Color color, const FigureData* figure) {
    if (!figure || Shades().empty()) return color;
    // The shade goes by the part of the name before the slash, so "cat" and "cat/red" share one.
    const auto shade = Shades().find(std::string_view(figure->name).substr(0, figure->name.find('/')));
    return shade == Shades().end() ? color : Mixed(color, shade->second);
}
void SkeletonGraphic::DrawAt(Painter& painter, const Affine& place) {
    const Affine before = painter.transform;
    painter.transform = before * place;
    for (const FigureMesh& mesh : Mesh(Shaded(color, skeleton.get()))) painter.Mesh(mesh.vertices, mesh.triangles, mesh.texture, material);
    // The transform is put back for whatever is drawn next with this painter.
    painter.transform = before;
}
void SkeletonRenderer::Draw(Painter& painter) {
    const Vec2 size = PreferredSize() * (1 / pixelsPerCell);  // its arms may reach out as far again
    // Skips a figure that is out of sight, with room for limbs beyond its size: one 2 wide and 1
    // high is tested from -2 to 2 across and from -1 to 2 upwards.
    if (painter.Sees({-size.x, -size.y, 2 * size.x, 3 * size.y})) DrawAt(painter, {1 / pixelsPerCell, 0, 0, 1 / pixelsPerCell, 0, 0});
}
Vec2 SkeletonGraphic::PreferredSize() const { return skeleton ? skeleton->file->size : Vec2{}; }
