// The renderer over SDL2 and OpenGL ES 3. One upload for each Begin and End; neighbouring commands of equal state are joined.
#include "engine/Renderer.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <stdexcept>
#include <utility>

#include "engine/Device.h"
#include "engine/Effects.h"
#include "engine/Time.h"
#include "lib/Life.h"

// Owns its OpenGL names. `frame` and `stencil` stay 0 for a plain picture and are filled in by
// CreateTarget, so a texture can be drawn into only if it came from there.
class Texture {
public:
    GLuint id = 0, frame = 0, stencil = 0;
    int width = 0, height = 0;
    Rect solid;  // a part without anything see-through, in shares of the picture, top row first
    std::weak_ptr<const char> renderer;
    ~Texture() {
        if (renderer.expired()) return;  // its textures went with it, and another renderer may use the same numbers
        if (frame) glDeleteFramebuffers(1, &frame);
        if (stencil) glDeleteRenderbuffers(1, &stencil);
        glDeleteTextures(1, &id);
    }
};

namespace {
// Places are in pixels of the target: with a width of 800, x = 400 becomes 0.5 and then 0, the
// middle. The depth in size.z goes through the same step and comes out of the viewport unchanged.
// The tint is premultiplied here, as the pictures are.
constexpr const char* vertexShader = R"(#version 300 es
uniform vec3 size;  // and how near
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 tint;
out vec2 uv;
out vec4 color;
void main() {
    uv = texel;
    color = vec4(tint.rgb * tint.a, tint.a);
    gl_Position = vec4(vec3(place / size.xy, size.z) * 2.0 - 1.0, 1);
})";
// Leaves main open. Use appends the effect's own code, which may change the premultiplied colour
// `c`, and then the line that writes the result with the closing brace.
constexpr const char* fragmentStart = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
uniform vec4 p[32];
uniform float time;  // seconds, for what moves by itself
in vec2 uv;
in vec4 color;
out vec4 result;
// What the effects share. Distances are in texels of the picture.
float Shifted(vec2 by) { return texture(picture, uv - by / vec2(textureSize(picture, 0))).a * color.a; }
float Around(float width) {
    float most = 0.0;
    for (int i = 0; i < 12; i++) most = max(most, Shifted(width * vec2(cos(float(i) * 0.5236), sin(float(i) * 0.5236))));
    return most;
}
vec4 Fill(vec4 c, vec4 with) { return vec4(mix(c.rgb, with.rgb * c.a, with.a), c.a); }
vec4 Under(vec4 c, vec4 with, float cover) { return c + vec4(with.rgb, 1.0) * with.a * min(cover, 1.0) * (1.0 - c.a); }
float Band(float distance, float width) { return 1.0 - smoothstep(0.0, max(width, 0.001), abs(distance)); }
void main() {
    vec4 c = texture(picture, uv, -0.5) * color;  // rather crisp than soft
)";

GLuint Compile(GLenum kind, const std::string& source) {
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char log[1000] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    throw std::runtime_error(std::string("shader: ") + log);
}

enum class MaskStep { None, Push, Pop };

// A run of indices drawn with one state. `first` and `count` refer to the recording's index list,
// and `level` is the number of masks around it, which is also the stencil value it is tested
// against.
struct Command {
    GLuint texture;
    Material material;
    Blend blend;
    Rect clip;
    MaskStep mask;
    int level;
    std::size_t first, count;

    // Record asks this of the last command alone, so joining never changes the order of painting.
    // Mask steps stay apart because each has its own stencil operation.
    bool Joins(const Command& next) const {
        return mask == MaskStep::None && next.mask == MaskStep::None && texture == next.texture && blend == next.blend && level == next.level &&
               clip == next.clip && material == next.material;
    }
};

// Where a picture shows the given part of itself: a rectangle, or one with borders that keep their size. Empty for all else.
Rect Shown(const Rect& part, std::span<const Vertex> corners) {
    // Sixteen corners are a grid of four rows; four corners run around the rectangle, so the
    // second row is read backwards: its column 0 is corner 3 and its column 1 is corner 2.
    const std::size_t side = corners.size() == 16 ? 4 : 2;
    if (corners.size() != side * side) return {};
    const auto at = [&](std::size_t row, std::size_t column) { return side == 4 ? corners[row * 4 + column] : corners[row * 2 + (row ? 1 - column : column)]; };
    const Vertex first = at(0, 0), last = at(side - 1, side - 1);
    if (at(0, side - 1).position.y != first.position.y || at(side - 1, 0).position.x != first.position.x) return {};  // turned
    // Finds the strip between two corners that holds the texel and interpolates in it: a strip
    // from 0.25 to 0.75 shown from 10 to 110 puts texel 0.5 at 60. The last strip also takes what
    // lies beyond it, and a strip without extent in the picture gives its start.
    const auto place = [&](float texel, bool across) {
        for (std::size_t i = 1; i < side; ++i) {
            const Vertex from = across ? at(0, i - 1) : at(i - 1, 0), to = across ? at(0, i) : at(i, 0);
            const float a = across ? from.uv.x : from.uv.y, b = across ? to.uv.x : to.uv.y, start = across ? from.position.x : from.position.y, end = across ? to.position.x : to.position.y;
            if (texel <= b || i + 1 == side) return b > a ? start + (end - start) * std::clamp((texel - a) / (b - a), 0.0f, 1.0f) : start;
        }
        return 0.0f;
    };
    if (last.position.x <= first.position.x || last.position.y <= first.position.y) return {};  // mirrored
    // Rounded inwards, so that only pixels covered in full count: 10.2 to 99.7 becomes 11 to 99. A
    // part smaller than a pixel may come out with a negative size, which AddCover turns away.
    const float left = std::ceil(place(part.x, true)), top = std::ceil(place(part.y, false));
    return {left, top, std::floor(place(part.Right(), true)) - left, std::floor(place(part.Top(), false)) - top};
}

// `command` is the index of the command that paints the cover; what comes before it is hidden
// within `place`.
struct Cover {
    Rect place;
    std::size_t command;
};
// What is recorded between Begin and End.
struct Recording {
    Texture* target = nullptr;
    Color clear;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<Command> commands;
    std::vector<Rect> clips;
    std::vector<Cover> covers;  // what hides all that was drawn before
    int level = 0;

    // Empties the lists but keeps their memory. The target, the clear colour and the clips are set
    // by Begin right after.
    void Clear() {
        vertices.clear();
        indices.clear();
        commands.clear();
        covers.clear();
        level = 0;
    }
};
constexpr float step = 1.0f / 65536;  // in depth, from one command to the next

struct Program {
    GLuint id = 0;
    GLint size = -1, values = -1, time = -1;
};

// Drawing calls only append to the recording on top of a stack; End takes it off, uploads its
// vertices and indices and replays its commands. Because of the stack, a target can be drawn
// between the Begin and End of another. The vertex array and its two buffers are bound once in
// Prepare and stay bound, which End and Draw rely on.
class GlRenderer final : public Renderer {
public:
    GlRenderer(const std::string& title, int width, int height) {
        if (SDL_Init(SDL_INIT_VIDEO)) throw std::runtime_error(SDL_GetError());
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
        if (!window_) throw std::runtime_error(SDL_GetError());
        Prepare(width, height);
    }
    ~GlRenderer() override {
        // Let go while the context still exists, since deleting their OpenGL names needs it.
        screen_ = white_ = view_ = nullptr;
        SDL_GL_DeleteContext(context_);
        SDL_DestroyWindow(window_);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    void Renew() override {
        // Read before the screen is let go, because Prepare needs the size for the new one.
        const int width = screen_->width, height = screen_->height;
        life_.Renew();  // so nobody deletes what is gone
        screen_ = white_ = view_ = nullptr;
        // The fence, the buffer and the programs belonged to the lost context, so their names are
        // just forgotten. Programs are compiled again when an effect is next used.
        viewComes_ = nullptr;
        viewBytes_ = 0;
        programs_.clear();
        SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());  // SDL may have put another one in its place
        Prepare(width, height);
    }

    Vec2 ScreenSize() const override { return SizeOf(*screen_); }
    Vec2 SizeOf(const Texture& texture) const override {
        if (texture.renderer.expired()) return {};
        return {static_cast<float>(texture.width), static_cast<float>(texture.height)};
    }
    void Resize(int width, int height) override {
        SDL_GL_MakeCurrent(window_, context_);  // another renderer may have come and gone
        // A side of 0 would make an incomplete framebuffer and throw. The old screen is released
        // only after the new one has been made.
        screen_ = CreateTarget(std::max(width, 1), std::max(height, 1));
    }

    TexturePtr CreateTexture(Bitmap bitmap) override {
        // Before the upload, so that the smaller level and the filter average premultiplied
        // colours and see-through pixels don't bleed into the edges.
        Premultiply(bitmap);
        TexturePtr texture = Make(bitmap.width, bitmap.height, GL_RGBA8, GL_RGBA, bitmap.rgba.data());
        texture->solid = bitmap.solid;
        // Pictures are often shown small. One step only: a coarser one would show where a figure's pieces bend.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 1);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        glGenerateMipmap(GL_TEXTURE_2D);
        return texture;
    }
    TexturePtr CreateGlyphTexture(int width, int height) override {
        // Uploaded as zeros because without data the content would be undefined, and glyphs fill
        // only parts of it later.
        const std::vector<std::uint8_t> empty(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
        TexturePtr texture = Make(width, height, GL_R8, GL_RED, empty.data());
        // Reads as premultiplied white.
        for (const GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
        return texture;
    }
    void Update(Texture& texture, int x, int y, int width, int height, const std::uint8_t* coverage) override {
        glBindTexture(GL_TEXTURE_2D, texture.id);
        // Rows follow each other without padding. With the usual alignment of 4, a glyph 5 pixels
        // wide would be read with 8 bytes to a row and come out slanted.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RED, GL_UNSIGNED_BYTE, coverage);
    }
    TexturePtr CreateTarget(int width, int height) override {
        // No pixels are given, so the content is undefined until a Begin and End have cleared it.
        TexturePtr target = Make(width, height, GL_RGBA8, GL_RGBA, nullptr);
        glGenFramebuffers(1, &target->frame);
        glBindFramebuffer(GL_FRAMEBUFFER, target->frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target->id, 0);
        glGenRenderbuffers(1, &target->stencil);
        glBindRenderbuffer(GL_RENDERBUFFER, target->stencil);
        // Depth serves the covers and stencil the masks; both are needed only while End runs.
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, target->stencil);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) throw std::runtime_error("no render target of that size");
        return target;
    }

    void Begin(Texture* target, Color clear) override {
        // A new recording is made only when the nesting is deeper than before. They are held by
        // pointer, so growing the list doesn't move those already open.
        if (recordings_.size() == open_) recordings_.push_back(std::make_unique<Recording>());
        Recording& started = *recordings_[open_++];
        started.Clear();
        started.target = target ? target : screen_.get();
        started.clear = clear;
        // The bottom clip is the whole target, so there is one to intersect with as long as pushes
        // and pops match.
        started.clips = {{0, 0, static_cast<float>(started.target->width), static_cast<float>(started.target->height)}};
    }
    void Mesh(std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles, const Texture* texture, const Material& material,
              Blend blend) override {
        Record(vertices, triangles, texture, material, blend, MaskStep::None);
    }
    void PushClip(float x, float y, float width, float height) override {
        const Rect outer = Now().clips.back();
        const float left = std::max(x, outer.x), low = std::max(y, outer.y);
        // The new clip is cut by the one around it: 80 to 130 inside 0 to 100 leaves 80 to 100.
        // Without an overlap the size is 0 and nothing is painted until the pop.
        Now().clips.push_back({left, low, std::max(0.0f, std::min(x + width, outer.Right()) - left), std::max(0.0f, std::min(y + height, outer.Top()) - low)});
    }
    void PopClip() override { Now().clips.pop_back(); }
    void PushMask(std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles, const Texture* texture) override {
        static const Material mask("Mask");
        // Recorded before the level rises: the step is tested against the old level and raises the
        // stencil by one where it paints, and what follows is tested against the new level.
        Record(vertices, triangles, texture, mask, Blend::Normal, MaskStep::Push);
        ++Now().level;
    }
    void PopMask() override {
        const float width = static_cast<float>(Now().target->width), height = static_cast<float>(Now().target->height);
        const Vertex corners[] = {{{0, 0}, {}}, {{width, 0}, {}}, {{width, height}, {}}, {{0, height}, {}}};
        constexpr std::uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
        // Lowered first, because the step carries the value to go back to. Its rectangle spans the
        // target but is still cut by the current clip, so a mask must be popped under a clip at
        // least as wide as the one it was pushed under.
        --Now().level;
        Record(corners, triangles, nullptr, Material(), Blend::Normal, MaskStep::Pop);
    }

    void End() override {
        const Recording& done = Now();
        // The recording stays in the list, so `done` remains valid; the next Begin at this depth
        // reuses it.
        --open_;
        glBindFramebuffer(GL_FRAMEBUFFER, done.target->frame);
        glViewport(0, 0, done.target->width, done.target->height);
        // glClear obeys the scissor and the colour and depth masks, which the End before has left
        // set, so all three are opened first.
        glDisable(GL_SCISSOR_TEST);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        const float clear = counts_ ? 0 : done.clear.a;
        glClearColor(done.clear.r * clear, done.clear.g * clear, done.clear.b * clear, clear);
        glClearStencil(0);
        glClearDepthf(1);
        glDepthMask(GL_TRUE);
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        // Goes to the buffers bound in Prepare. Giving new storage lets the driver keep the old
        // data for frames it is still drawing.
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(done.vertices.size() * sizeof(Vertex)), done.vertices.data(), GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(done.indices.size() * sizeof(std::uint32_t)), done.indices.data(), GL_STREAM_DRAW);
        glEnable(GL_BLEND);
        glEnable(GL_SCISSOR_TEST);
        for (const Cover& cover : done.covers) {  // what lies below them is not painted
            Scissor(cover.place);
            // Half a step in front of the command before and half a step behind the cover's own:
            // for command 5, drawn at 1 - 6 steps, this is 1 - 5.5 steps, and command 4 at 1 - 5
            // steps fails the test. Covers come in the order of commands, so where two overlap the
            // later, nearer one stays.
            glClearDepthf(1 - step * (static_cast<float>(cover.command) + 0.5f));
            glClear(GL_DEPTH_BUFFER_BIT);
        }
        // From here on the depth buffer holds nothing but covers. Commands are tested against it
        // and don't hide each other.
        glDepthMask(GL_FALSE);
        float depth = 1;
        // Command 0 gets 1 - 1 step. From the 65536th command on the depth stays 0, and these
        // still pass because the test allows equal depth.
        for (const Command& command : done.commands) Draw(command, *done.target, depth = std::max(depth - step, 0.0f));
        constexpr GLenum notKept[] = {GL_DEPTH_STENCIL_ATTACHMENT};
        glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, notKept);  // phones would write it to memory
    }

    // While counting, each painted layer adds 1/255 to a target cleared to 0, so a pixel read as 7
    // was painted seven times; 255 is the most it can show. The ending of the shaders differs, so
    // they are compiled anew on each switch.
    void CountPaint(bool on) override {
        counts_ = on;
        programs_.clear();
    }
    void Present() override {
        const Vec2 size = ScreenSize();
        // Drawing goes to a texture, not to the window, so Read and AskForView can still fetch the
        // picture after the swap.
        glBindFramebuffer(GL_READ_FRAMEBUFFER, screen_->frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, static_cast<GLuint>(windowFrame_));
        const GLint width = static_cast<GLint>(size.x), height = static_cast<GLint>(size.y);
        glDisable(GL_SCISSOR_TEST);
        glBlitFramebuffer(0, 0, width, height, 0, height, width, 0, GL_COLOR_BUFFER_BIT, GL_NEAREST);  // targets are stored top row first
        SDL_GL_SwapWindow(window_);
    }

    // Waits until the graphics chip has finished; AskForView with TakeView is the way without
    // waiting.
    Bitmap Read(const Texture* target) override {
        const Texture& from = target ? *target : *screen_;
        Bitmap bitmap{from.width, from.height, {}};
        bitmap.rgba.resize(static_cast<std::size_t>(from.width) * static_cast<std::size_t>(from.height) * 4);
        glBindFramebuffer(GL_FRAMEBUFFER, from.frame);
        glPixelStorei(GL_PACK_ALIGNMENT, 1);
        glReadPixels(0, 0, from.width, from.height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.rgba.data());
        // Undoes the premultiplication: at alpha 128 a stored 64 becomes 64 * 255 / 128 = 127.
        // Added light can exceed the alpha, hence the limit of 255. Alpha 0 is left alone, as
        // there is nothing to divide by.
        for (std::size_t i = 0; i < bitmap.rgba.size(); i += 4)
            if (const int alpha = bitmap.rgba[i + 3]; alpha > 0 && alpha < 255)
                for (std::size_t k = 0; k < 3; ++k) bitmap.rgba[i + k] = static_cast<std::uint8_t>(std::min(255, bitmap.rgba[i + k] * 255 / alpha));
        return bitmap;
    }

    bool AskForView(int height) override {
        // One view at a time: until TakeView has fetched it, further requests are refused, so
        // neither the view's size nor its buffer changes under it.
        if (viewComes_) return false;
        // Keeps the proportions: a screen of 1080 by 1920 asked for at height 640 gives a width of
        // 360.
        const int width = screen_->width * height / screen_->height;
        if (!view_ || view_->width != width || view_->height != height) view_ = CreateTarget(width, height);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, screen_->frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, view_->frame);
        glDisable(GL_SCISSOR_TEST);
        glBlitFramebuffer(0, 0, screen_->width, screen_->height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, view_->frame);
        if (!viewBytes_) glGenBuffers(1, &viewBytes_);
        glBindBuffer(GL_PIXEL_PACK_BUFFER, viewBytes_);
        glBufferData(GL_PIXEL_PACK_BUFFER, static_cast<GLsizeiptr>(width) * height * 4, nullptr, GL_STREAM_READ);
        glPixelStorei(GL_PACK_ALIGNMENT, 1);
        // With a pack buffer bound, the null pointer means offset 0 in it, and the call returns
        // without waiting for the pixels.
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // Unbound again, or Read would have its pointer taken for an offset into this buffer.
        glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
        // Signalled once the copy above is complete, which tells TakeView that the bytes are
        // there.
        viewComes_ = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
        return true;
    }
    std::optional<Bitmap> TakeView() override {
        // A timeout of 0 only asks and never waits, so this can be called in every frame. The
        // flush makes sure that the fence is sent off at all.
        if (!viewComes_ || glClientWaitSync(viewComes_, GL_SYNC_FLUSH_COMMANDS_BIT, 0) == GL_TIMEOUT_EXPIRED) return std::nullopt;
        // Forgetting the fence allows the next AskForView.
        glDeleteSync(std::exchange(viewComes_, nullptr));
        Bitmap bitmap{view_->width, view_->height, std::vector<std::uint8_t>(static_cast<std::size_t>(view_->width) * static_cast<std::size_t>(view_->height) * 4)};
        glBindBuffer(GL_PIXEL_PACK_BUFFER, viewBytes_);
        // If mapping fails the picture stays all zeros. Unlike in Read, the colours are handed
        // over still premultiplied.
        if (const void* bytes = glMapBufferRange(GL_PIXEL_PACK_BUFFER, 0, static_cast<GLsizeiptr>(bitmap.rgba.size()), GL_MAP_READ_BIT)) std::memcpy(bitmap.rgba.data(), bytes, bitmap.rgba.size());
        glUnmapBuffer(GL_PIXEL_PACK_BUFFER);
        glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
        return bitmap;
    }

private:
    // Shared by the constructor and Renew: whatever belongs to a context and not to the window is
    // made here. The clear colour, blending and masks are left to End and Draw.
    void Prepare(int width, int height) {
        if (!(context_ = SDL_GL_CreateContext(window_))) throw std::runtime_error(SDL_GetError());
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &windowFrame_);  // not 0 on every phone
        glGenVertexArrays(1, &array_);
        // Bound before the buffers, because the vertex array remembers the index buffer and the
        // attribute layout.
        glBindVertexArray(array_);
        glGenBuffers(2, buffers_);
        glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
        for (GLuint i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(offsetof(Vertex, position)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(offsetof(Vertex, uv)));
        // Four bytes, scaled so that 255 arrives as 1.0. The attribute numbers 0 to 2 are the
        // locations in the vertex shader.
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), reinterpret_cast<void*>(offsetof(Vertex, color)));
        for (const GLenum name : {GL_VENDOR, GL_RENDERER})
            if (const GLubyte* text = glGetString(name)) (name == GL_VENDOR ? Device::graphicsVendor : Device::graphics) = reinterpret_cast<const char*>(text);
        const std::uint32_t whitePixel = ~0u;
        // Stands in when a mesh has no texture, so the same shaders serve plain colours. Being
        // solid throughout, it lets plain rectangles become covers.
        white_ = Make(1, 1, GL_RGBA8, GL_RGBA, &whitePixel);
        white_->solid = {0, 0, 1, 1};
        glEnable(GL_DEPTH_TEST);
        glDepthFunc(GL_LEQUAL);
        screen_ = CreateTarget(width, height);
    }

    Recording& Now() {
        if (!open_) throw std::logic_error("drawing outside Begin and End");
        return *recordings_[open_ - 1];
    }

    TexturePtr Make(int width, int height, GLint stored, GLenum format, const void* pixels) {
        auto texture = std::make_shared<Texture>();
        texture->width = width;
        texture->height = height;
        texture->renderer = life_.Token();
        glGenTextures(1, &texture->id);
        // The texture is left bound, and CreateTexture and CreateGlyphTexture set their further
        // parameters on it without binding it again.
        glBindTexture(GL_TEXTURE_2D, texture->id);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexImage2D(GL_TEXTURE_2D, 0, stored, width, height, 0, format, GL_UNSIGNED_BYTE, pixels);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
        return texture;
    }

    const Program& Use(const Material& material) {  // compiled on first use
        const auto index = static_cast<std::size_t>(material.EffectIndex());
        // The slot is the effect's index; an id of 0 marks one that is not compiled yet.
        if (programs_.size() <= index) programs_.resize(index + 1);
        Program& program = programs_[index];
        if (!program.id) {
            program.id = glCreateProgram();
            glAttachShader(program.id, Compile(GL_VERTEX_SHADER, vertexShader));
            glAttachShader(program.id, Compile(GL_FRAGMENT_SHADER, std::string(fragmentStart) + Effects()[index].glsl + (counts_ ? "\n    result = vec4(1.0 / 255.0);\n}" : "\n    result = c;\n}")));
            glLinkProgram(program.id);
            program.size = glGetUniformLocation(program.id, "size");
            // An effect that doesn't use `p` or `time` gets -1 here, and Draw then skips the
            // value.
            program.values = glGetUniformLocation(program.id, "p");
            program.time = glGetUniformLocation(program.id, "time");
        }
        glUseProgram(program.id);
        return program;
    }

    void Record(std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles, const Texture* texture, const Material& material, Blend blend,
                MaskStep mask) {
        Recording& now = Now();
        // The position in the index list is taken before this mesh is added, and the clip and
        // level are copied, so later pushes and pops don't alter the command.
        Command command{texture ? texture->id : white_->id, material, blend, now.clips.back(), mask, now.level, now.indices.size(), triangles.size()};
        const auto base = static_cast<std::uint32_t>(now.vertices.size());
        now.vertices.insert(now.vertices.end(), vertices.begin(), vertices.end());
        // A mesh counts its vertices from 0: with 100 recorded already, its index 2 becomes 102.
        // The sum has 32 bits, so a recording can hold more vertices than a single mesh could
        // address.
        for (const std::uint16_t index : triangles) now.indices.push_back(base + index);
        // The new indices directly follow those of the last command, so a longer count is all that
        // joining takes.
        if (!now.commands.empty() && now.commands.back().Joins(command))
            now.commands.back().count += command.count;
        else
            now.commands.push_back(std::move(command));
        // Only outside all masks: those recorded before are then popped, and as their pushes and
        // pops are both skipped below the cover, the stencil stays balanced. Another effect or
        // blend might let the ground show through.
        if (mask == MaskStep::None && !now.level && blend == Blend::Normal && material == Material()) AddCover(now, vertices, texture ? *texture : *white_);
    }
    static void AddCover(Recording& now, std::span<const Vertex> vertices, const Texture& texture) {
        // With fewer than two commands there is nothing below worth hiding.
        if (texture.solid.width <= 0 || vertices.empty() || vertices[0].color[3] != 255 || now.commands.size() < 2) return;
        const Rect shown = Shown(texture.solid, vertices), clip = now.clips.back();
        const float left = std::max(shown.x, clip.x), top = std::max(shown.y, clip.y), width = std::min(shown.Right(), clip.Right()) - left, height = std::min(shown.Top(), clip.Top()) - top;
        // A cover costs a clear of its own, so it must fill at least a fiftieth of the target:
        // 40000 pixels of 1000 by 2000.
        const float worth = static_cast<float>(now.target->width) * static_cast<float>(now.target->height) / 50;
        if (width > 0 && height > 0 && width * height >= worth) now.covers.push_back({{left, top, width, height}, now.commands.size() - 1});
    }
    // Clips from 0 to 10.4 and from 10.4 to 20 become 0 to 10 and 10 to 20.
    static void Scissor(const Rect& clip) {
        // Both edges are rounded, so that neighbouring clips neither overlap nor leave a gap.
        const auto edge = [](float at) { return static_cast<GLint>(std::lround(at)); };
        glScissor(edge(clip.x), edge(clip.y), edge(clip.Right()) - edge(clip.x), edge(clip.Top()) - edge(clip.y));
    }

    void Draw(const Command& command, const Texture& target, float depth) {
        const Program& program = Use(command.material);
        glUniform3f(program.size, static_cast<float>(target.width), static_cast<float>(target.height), depth);
        // Starts again every hour, because a float that keeps growing would become too coarse for
        // smooth movement.
        if (program.time >= 0) glUniform1f(program.time, static_cast<float>(std::fmod(Time::SinceStart(), 3600)));
        const auto& values = command.material.Values();
        if (program.values >= 0 && !values.empty()) glUniform4fv(program.values, static_cast<GLsizei>(values.size()), &values[0].x);
        glBindTexture(GL_TEXTURE_2D, command.texture);
        Scissor(command.clip);
        // Multiply gives source * ground + ground * (1 - alpha): an opaque 0.5 over 0.8 makes 0.4,
        // and a see-through source leaves the ground as it is. Counting has to add whatever the
        // blend.
        if (command.blend == Blend::Multiply && !counts_)
            glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
        else
            glBlendFunc(GL_ONE, command.blend == Blend::Add || counts_ ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
        const bool draws = command.mask == MaskStep::None;
        // A mask step needs the test even at level 0, since the stencil is not written while the
        // test is off.
        if (command.level || !draws)
            glEnable(GL_STENCIL_TEST);
        else
            glDisable(GL_STENCIL_TEST);
        // Painting and pushing need the stencil to equal the level, so overlapping triangles of
        // one mask raise a pixel just once. A pop takes the pixels above its level and sets them
        // back: after two pushes, the pop to level 1 turns 2 into 1.
        glStencilFunc(command.mask == MaskStep::Pop ? GL_LESS : GL_EQUAL, command.level, 255);
        glStencilOp(GL_KEEP, GL_KEEP, command.mask == MaskStep::Push ? GL_INCR : command.mask == MaskStep::Pop ? GL_REPLACE : GL_KEEP);
        // Mask steps change the stencil alone and leave the picture as it is.
        const GLboolean colours = draws ? GL_TRUE : GL_FALSE;
        glColorMask(colours, colours, colours, colours);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(command.count), GL_UNSIGNED_INT, reinterpret_cast<void*>(command.first * sizeof(std::uint32_t)));
    }

    // Each texture holds its token weakly and can so tell whether the context it was made in is
    // still there.
    Life life_;
    SDL_Window* window_ = nullptr;
    SDL_GLContext context_ = nullptr;
    GLint windowFrame_ = 0;
    GLuint array_ = 0, buffers_[2] = {};
    TexturePtr screen_, white_, view_;
    GLuint viewBytes_ = 0;
    GLsync viewComes_ = nullptr;              // the view is on its way
    std::vector<Program> programs_;
    std::vector<std::unique_ptr<Recording>> recordings_;  // kept from frame to frame, with the room that their lists took
    // How many recordings are open; the last of them is the one drawn into, and those behind wait
    // to be used again.
    std::size_t open_ = 0;
    bool counts_ = false;
};
}  // namespace

std::unique_ptr<Renderer> Renderer::Create(const std::string& title, int width, int height) { return std::make_unique<GlRenderer>(title, width, height); }

// What the driver keeps until the end is no leak of ours.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }
