// The seam between the engine and the graphics library. Nothing above it sees SDL or OpenGL. Target space: pixels, y down.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

struct Bitmap {  // top row first, straight alpha
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;
    bool premultiplied = false;  // ready for a texture
    Rect solid{};                // then: a part without anything see-through, in shares of the picture
};
Bitmap LoadBitmap(const std::string& path);                          // PNG, JPEG; throws std::runtime_error
Bitmap DecodeBitmap(std::string_view bytes);
Bitmap RasteriseSvg(std::string_view svg, int width, int height);    // fills the size; throws
void Premultiply(Bitmap& bitmap);                                    // a texture does so itself; beforehand, any thread may
Bitmap Cut(const Bitmap& bitmap, Rect pixels);                       // y up, from the lower left corner; only what lies inside
bool SavePng(const Bitmap& bitmap, const std::string& path);
std::string EncodePng(const Bitmap& bitmap);

class Texture;  // of the renderer
using TexturePtr = std::shared_ptr<Texture>;

// A named effect with its property values; cheap to copy. An unknown name or property is legal: the element keeps its look.
// Values are floats, colours or 4-vectors alike. The effects stand in Effects.cpp.
class Material {
public:
    Material() = default;  // plain
    explicit Material(std::string_view effect);
    Material& Set(std::string_view property, float value) { return Set(property, Vec4{value, 0, 0, 0}); }
    Material& Set(std::string_view property, Color value) { return Set(property, Vec4{value.r, value.g, value.b, value.a}); }
    Material& Set(std::string_view property, Vec4 value);
    Vec4 Get(std::string_view property) const;
    bool Known() const { return effect_ >= 0; }
    std::string_view Effect() const;
    friend bool operator==(const Material&, const Material&) = default;

    static constexpr std::size_t MaxProperties = 32;
    int EffectIndex() const { return effect_ < 0 ? 0 : effect_; }
    const std::vector<Vec4>& Values() const { return values_; }

private:
    int effect_ = 0;
    std::vector<Vec4> values_;
};

enum class Blend : std::uint8_t { Normal, Add, Multiply };

struct Vertex {
    Vec2 position, uv;
    std::array<std::uint8_t, 4> color{255, 255, 255, 255};  // straight alpha
};

std::array<std::uint8_t, 4> BytesOf(Color color);

class Renderer {
public:
    // A window, or none: SDL_VIDEODRIVER decides. Throws std::runtime_error.
    static std::unique_ptr<Renderer> Create(const std::string& title, int width, int height);
    virtual ~Renderer() = default;

    virtual Vec2 ScreenSize() const = 0;          // pixels
    virtual void Resize(int width, int height) = 0;
    virtual void Renew() {}                       // a phone has taken all pictures away: none that was made before may be drawn
    virtual TexturePtr CreateTexture(Bitmap bitmap) = 0;
    virtual TexturePtr CreateGlyphTexture(int width, int height) = 0;  // 8-bit coverage, filled by Update
    virtual void Update(Texture& texture, int x, int y, int width, int height, const std::uint8_t* coverage) = 0;
    virtual TexturePtr CreateTarget(int width, int height) = 0;        // can be drawn into, then used as any texture
    virtual Vec2 SizeOf(const Texture& texture) const = 0;

    virtual void Begin(Texture* target, Color clear) = 0;  // nullptr: the screen; pairs nest
    virtual void Mesh(std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles, const Texture* texture,
                      const Material& material = Material(), Blend blend = Blend::Normal) = 0;
    virtual void PushClip(float x, float y, float width, float height) = 0;  // in target pixels, y down; nests
    virtual void PopClip() = 0;
    virtual void PushMask(std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles, const Texture* texture) = 0;  // alpha > 1/2; nests
    virtual void PopMask() = 0;
    virtual void End() = 0;      // draws all that was recorded since Begin
    virtual void CountPaint(bool) {}  // from now on the picture's alpha says how often each pixel was painted
    virtual void Present() = 0;  // shows the screen in the window
    virtual Bitmap Read(const Texture* target = nullptr) = 0;  // of the screen or of a target

    // A small picture of the screen as it was finished last, which holds nobody up: asked for now, it comes some frames later.
    virtual bool AskForView(int /*height*/) { return false; }  // false: the one before is still on its way, or none ever comes
    virtual std::optional<Bitmap> TakeView() { return std::nullopt; }
};
