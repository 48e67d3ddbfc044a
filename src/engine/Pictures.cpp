#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <future>
#include <optional>
#include <stdexcept>
#include <unordered_map>

#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "engine/Files.h"
#include "engine/Fonts.h"
#include "engine/Sprite.h"
#include "lib/Log.h"
#include "lib/Workers.h"

namespace {
struct Hash {  // looks up a string_view without making a string
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
std::unordered_map<std::string, SpritePtr, Hash, std::equal_to<>>& Known() {
    static std::unordered_map<std::string, SpritePtr, Hash, std::equal_to<>> sprites;
    return sprites;
}

// The value of an attribute of the SVG's root element; the rasteriser does not tell.
std::string RootAttribute(const std::string& svg, const std::string& name) {
    // The space before the name keeps "width" from matching inside "stroke-width"; a match after
    // the first '>' belongs to an inner element and doesn't count.
    const std::size_t start = svg.find("<svg"), end = svg.find('>', start), at = svg.find(" " + name + "=\"", start);
    if (start == std::string::npos || at == std::string::npos || at > end) return {};
    const std::size_t value = at + name.size() + 3;
    return svg.substr(value, svg.find('"', value) - value);
}

// Pixels a unit: what the screen at the start can show, and no more.
float Sharpness() {
    // Rounded up to quarters: 1.3 becomes 1.5. It is chosen at the first call and stays, whatever
    // the screen does later.
    static const float chosen = std::clamp(std::ceil(Screen::PixelsPerUnit() * 4) / 4, 1.0f, 2.0f);
    return chosen;
}
constexpr std::size_t bytesAPixel = 5;                // with the smaller copy of each texture
constexpr std::size_t large = 20'000 * bytesAPixel;   // an item: a page of new ones would take several frames
constexpr std::size_t wide = 200'000 * bytesAPixel;   // worth another drawing for small windows
constexpr std::size_t usualRoom = 100 << 20;          // for all that was shown and may be shown again
constexpr double patience = 0.004;                    // seconds of a frame for drawing; what is new after that is drawn aside
constexpr int lately = 60;                            // frames

Vec2 SizeOf(const std::string& svg) {
    const Vec2 size{std::strtof(RootAttribute(svg, "width").c_str(), nullptr), std::strtof(RootAttribute(svg, "height").c_str(), nullptr)};
    // A missing attribute reads as 0 and fails here. The condition is negated so that NaN fails
    // too.
    if (!(size.x >= 1 && size.y >= 1 && size.x <= 4096 && size.y <= 4096)) throw std::runtime_error("no sound width and height");
    return size;
}

Bitmap Rasterise(const std::string& svg, float scale) {
    const Vec2 size = SizeOf(svg);
    return RasteriseSvg(svg, static_cast<int>(size.x * scale), static_cast<int>(size.y * scale));
}
void Write(Bitmap& bitmap, const std::vector<Painting::Label>& labels, float scale) {
    for (const Painting::Label& label : labels)
        Fonts::Write(bitmap, label.text, label.centre * scale, label.height * scale, label.width * scale, label.color);
}
}  // namespace

struct SpritePixels {
    // Gives what draws them on any thread. Figures and fonts know this one only: they pose before, and labels are written after.
    std::function<std::function<Bitmap()>()> start;  // empty: it can't be drawn
    std::vector<Painting::Label> labels;
    float sharpness = 1;                  // pixels a unit
    // Reckoned before anything is drawn. It stays 0 for a sprite made from a bitmap, which
    // therefore counts as small in Prepare and as nothing in LetGo.
    std::size_t bytes = 0;
    std::future<Bitmap> coming;
    TexturePtr texture;
    int shown = 0;                        // the last frame in which it was
};

namespace {
// Weak, so that this list keeps no picture alive that its sprites have given up.
std::vector<std::weak_ptr<SpritePixels>> held;  // those that take memory
int frame = 0;
bool aside = false;
double spent = 0;                     // seconds of this frame
SpritePtr nothing;  // in place of what is still being drawn

const Texture* Nothing() {
    // It must be assigned before Shown is called: Prepare knows it by its address and leaves it
    // out, or it would wait for itself.
    if (!nothing) nothing = Pictures::FromBitmap({1, 1, {0, 0, 0, 0}}, "nothing");
    return nothing->Shown();
}

Sprite FromPainting(const Painting& painting, float sharpness) {
    Sprite sprite;
    sprite.size = SizeOf(painting.svg);
    if (const std::string border = RootAttribute(painting.svg, "data-border"); !border.empty()) FieldText::Parse(border, sprite.border);
    sprite.pixels = std::make_shared<SpritePixels>();
    sprite.pixels->bytes = static_cast<std::size_t>(sprite.size.x * sharpness) * static_cast<std::size_t>(sprite.size.y * sharpness) * bytesAPixel;
    sprite.pixels->sharpness = sharpness;
    sprite.pixels->labels = painting.labels;
    // The outer call poses the figures on the calling thread; the inner one holds only its own
    // copies and may run on a worker. With labels the bitmap isn't premultiplied yet, as Shown
    // still writes into it.
    sprite.pixels->start = [svg = painting.svg, whole = painting.labels.empty(), sharpness] {
        return [posed = Figures::Posed(svg), whole, sharpness] {
            Bitmap bitmap = Rasterise(posed, sharpness);
            if (whole) Premultiply(bitmap);
            return bitmap;
        };
    };
    // Each half takes a quarter of the bytes, and so the chain ends: 1000 x 800 units at sharpness
    // 2 take 16 MB, then 4, 1 and 0.25, which is below the bound. The size in units stays the
    // same.
    if (sprite.pixels->bytes >= wide && sprite.border == Vec4{}) sprite.half = std::make_shared<const Sprite>(FromPainting(painting, sharpness / 2));
    return sprite;
}

Painting (*painter)(std::string_view kind, std::string_view key) = nullptr;

Painting Paint(std::string_view name) {
    // Only the first slash divides: "a/b/c" has the kind "a" and the key "b/c".
    const std::size_t slash = name.find('/');
    if (!painter) return {};
    return slash == std::string_view::npos ? painter("", name) : painter(name.substr(0, slash), name.substr(slash + 1));
}

SpritePtr Painted(const Painting& painting, const std::string& name) {
    if (painting.svg.empty()) throw std::runtime_error("missing");
    Sprite sprite = FromPainting(painting, Sharpness());
    sprite.name = name;
    return std::make_shared<const Sprite>(std::move(sprite));
}

std::optional<std::string> Drawn(const std::string& name) {
    if (!Files::PlainPath(name)) throw std::runtime_error("the name leaves the folder");
    for (const char* kind : {".svg", ".png"})
        if (auto bytes = Files::ReadContent("art/" + name + kind)) return bytes;
    return {};
}
bool HoldsPixels(const std::string& bytes) { return bytes.starts_with("\x89PNG") || bytes.starts_with("\xFF\xD8\xFF"); }  // or a JPEG

// A file goes before the painter. After a failure the result is null, and Find keeps that too, so
// the same name isn't tried again at each call.
SpritePtr Load(const std::string& name) {
    SpritePtr loaded;
    Guard("Picture " + name, [&] {
        const auto bytes = Drawn(name);
        loaded = bytes ? Pictures::FromBytes(*bytes, name) : Painted(Paint(name), name);
    });
    return loaded;
}
}  // namespace

void Sprite::Prepare() const {
    // Large ones always go aside, small ones only when this frame's time is used up. 200 x 100
    // pixels are just large.
    if (!aside || !pixels || !pixels->start || pixels->texture || pixels->coming.valid() || (pixels->bytes < large && spent < patience)) return;
    if (this == nothing.get()) return;                  // it stands for the others, and so is there at once
    // Counts as shown now, or LetGo might drop it before it was ever seen.
    pixels->shown = frame;
    held.push_back(pixels);
    if (!Guard("Picture " + name, [&] { pixels->coming = Workers::Begin(pixels->start()); })) pixels->start = nullptr;
}

bool Sprite::Coming() const { return pixels && !pixels->texture && pixels->coming.valid(); }

const Texture* Sprite::Shown() const {
    if (!pixels) return nullptr;
    pixels->shown = frame;
    if (!pixels->texture) Prepare();
    if (pixels->texture || !pixels->start || !App::HasRenderer()) return pixels->texture.get();
    const bool drawnAside = pixels->coming.valid();
    // Asks without waiting, so the frame goes on.
    if (drawnAside && pixels->coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return Nothing();
    const auto began = std::chrono::steady_clock::now();
    const bool drawn = Guard("Picture " + name, [&] {
        Bitmap bitmap = drawnAside ? pixels->coming.get() : pixels->start()();
        Write(bitmap, pixels->labels, pixels->sharpness);
        pixels->texture = App::GetRenderer().CreateTexture(std::move(bitmap));
    });
    spent += std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
    // Without start it isn't tried again. What was drawn aside is in the list since Prepare.
    if (!drawn) pixels->start = nullptr;
    else if (!drawnAside) held.push_back(pixels);
    return pixels->texture.get();
}

const SpritePtr& Pictures::Fitting(const SpritePtr& sprite, Vec2 shown) {
    const SpritePtr* fitting = &sprite;
    // For 1000 x 800 shown at 300 x 200, twice that still fits and four times doesn't: the first
    // half is taken. The reference points into the given sprite's chain and lasts no longer than
    // that.
    for (float part = 2; *fitting && (*fitting)->half && shown.x * part <= sprite->size.x && shown.y * part <= sprite->size.y; part *= 2) fitting = &(*fitting)->half;
    return *fitting;
}

SpritePtr Pictures::Find(std::string_view kindAndKey) {
    if (kindAndKey.empty()) return nullptr;
    if (const auto found = Known().find(kindAndKey); found != Known().end()) return found->second;
    const std::string name(kindAndKey);
    return Known()[name] = Load(name);
}

SpritePtr Pictures::FromBytes(const std::string& bytes, const std::string& name) {
    return HoldsPixels(bytes) ? FromBitmap(DecodeBitmap(bytes), name) : Painted({bytes, {}}, name);
}

SpritePtr Pictures::FromBitmap(const Bitmap& bitmap, std::string name) {
    Sprite sprite;
    sprite.name = std::move(name);
    sprite.size = {static_cast<float>(bitmap.width), static_cast<float>(bitmap.height)};
    sprite.pixels = std::make_shared<SpritePixels>();
    // The bitmap stays in here, so that the texture can be made again after Lost.
    sprite.pixels->start = [bitmap] { return [bitmap] { return bitmap; }; };
    return std::make_shared<const Sprite>(std::move(sprite));
}

// The same order as in Load, but nothing is kept and errors reach the caller.
Bitmap Pictures::Pixels(const std::string& kindAndKey) {
    const auto bytes = Drawn(kindAndKey);
    return !bytes ? Draw(Paint(kindAndKey)) : HoldsPixels(*bytes) ? DecodeBitmap(*bytes) : Draw({*bytes, {}});
}

Bitmap Pictures::Draw(const Painting& painting) {
    constexpr float twice = 2;
    Bitmap bitmap = Rasterise(Figures::Posed(painting.svg), twice);
    Write(bitmap, painting.labels, twice);
    return bitmap;
}

void Pictures::SetPainter(Painting (*newPainter)(std::string_view kind, std::string_view key)) {
    painter = newPainter;
    Clear();  // what was missing may now be painted
}

void Pictures::ReleaseUnused() {
    // A count of 1 means that only this map holds it. Names that failed are null with a count of
    // 0, and so stay known.
    std::erase_if(Known(), [](const auto& picture) { return picture.second.use_count() == 1; });
}
void Pictures::Clear() {
    Known().clear();
    nothing = nullptr;
}

void Pictures::SetAside(bool on) { aside = on; }
void Pictures::Settle() {
    // Only waits; the textures are still made in Shown, on its thread.
    for (const auto& one : held)
        if (const auto pixels = one.lock(); pixels && pixels->coming.valid()) pixels->coming.wait();
}
void Pictures::LetGo(std::size_t room) {
    std::vector<std::shared_ptr<SpritePixels>> all;
    std::size_t taken = 0;
    for (const auto& one : std::exchange(held, {}))
        if (const auto pixels = one.lock()) {
            all.push_back(pixels);
            taken += pixels->bytes;
        }
    std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a->shown < b->shown; });
    for (const auto& pixels : all) {
        // The longest unseen go first, until the rest fits. At frame 600 one last shown at 540 may
        // go, one shown at 541 stays even when there is too little room.
        if (taken <= room || pixels->shown + lately > frame) {
            held.push_back(pixels);
            continue;
        }
        taken -= pixels->bytes;
        pixels->texture = nullptr;
        pixels->coming = {};
    }
}
void Pictures::Lost() {
    for (const auto& one : std::exchange(held, {})) {
        const auto pixels = one.lock();
        if (!pixels) continue;
        pixels->texture = nullptr;
        // What is still coming is a bitmap and no texture, so it remains good. The others return
        // to the list when they are drawn again.
        if (pixels->coming.valid()) held.push_back(one);
    }
}
void Pictures::Frame() {
    spent = 0;
    if (++frame % lately == 0) LetGo(usualRoom);
}
