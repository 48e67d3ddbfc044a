// The real renderer, and what it is asked for: how a phone's battery and memory will fare.
#pragma once
#include <memory>
#include <string>

#include "engine/Renderer.h"

// Passes every call on to a real renderer and keeps count on the way. Mesh adds a draw only when
// something has changed since the mesh before; Change notes the calls between meshes that end such
// a run. The counts restart when Begin gets no target, so they stand for the last frame until the
// next one begins.
class Meter : public Renderer {
public:
    Meter(const std::string& title, int width, int height) : real_(Create(title, width, height)) {}
    int draws = 0, corners = 0;                  // of the last frame; neighbours of equal state are one draw
    // Shared with the deleter of each texture, so a texture may outlive the Meter.
    std::shared_ptr<std::size_t> bytes = std::make_shared<std::size_t>();  // of the pictures that it holds, with their smaller copies

    Vec2 ScreenSize() const override { return real_->ScreenSize(); }
    void Resize(int width, int height) override { real_->Resize(width, height); }
    TexturePtr CreateTexture(Bitmap bitmap) override {
        // Read before the bitmap is moved away. 1024 x 1024 pixels of four bytes are 4 MB and
        // count as 5.
        const std::size_t taken = bitmap.rgba.size() * 5 / 4;
        *bytes += taken;
        TexturePtr made = real_->CreateTexture(std::move(bitmap));
        // The caller gets the same address, but under a deleter that holds the real pointer. When
        // the last user lets go, it releases the texture and takes its bytes off again.
        return {made.get(), [made, taken, held = bytes](Texture*) mutable { made = nullptr, *held -= taken; }};
    }
    // Neither glyph textures nor targets are added to `bytes`.
    TexturePtr CreateGlyphTexture(int width, int height) override { return real_->CreateGlyphTexture(width, height); }
    void Update(Texture& texture, int x, int y, int width, int height, const std::uint8_t* coverage) override { real_->Update(texture, x, y, width, height, coverage); }
    TexturePtr CreateTarget(int width, int height) override { return real_->CreateTarget(width, height); }
    Vec2 SizeOf(const Texture& texture) const override { return real_->SizeOf(texture); }
    void Begin(Texture* target, Color clear) override {
        if (!target) draws = corners = 0;
        Change();
        real_->Begin(target, clear);
    }
    void Mesh(std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles, const Texture* texture, const Material& material, Blend blend) override {
        // Three meshes of equal state are one draw; if the middle one has another texture, they
        // are three.
        draws += changed_ || texture != texture_ || material != material_ || blend != blend_;
        changed_ = false;
        texture_ = texture, material_ = material, blend_ = blend;
        corners += static_cast<int>(vertices.size());
        real_->Mesh(vertices, triangles, texture, material, blend);
    }
    // A clip is no draw itself, but the next mesh begins a new one.
    void PushClip(float x, float y, float width, float height) override { Change(), real_->PushClip(x, y, width, height); }
    void PopClip() override { Change(), real_->PopClip(); }
    void PushMask(std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles, const Texture* texture) override {
        // A mask counts when it is set and again when it is taken off, so one mesh inside it makes
        // three draws.
        ++draws, Change(), real_->PushMask(vertices, triangles, texture);
    }
    void PopMask() override { ++draws, Change(), real_->PopMask(); }
    void End() override { Change(), real_->End(); }
    void CountPaint(bool on) override { real_->CountPaint(on); }
    void Present() override { real_->Present(); }
    Bitmap Read(const Texture* target) override { return real_->Read(target); }

private:
    void Change() { changed_ = true; }
    std::unique_ptr<Renderer> real_;
    bool changed_ = true;
    // Only compared, never followed, so the texture may be gone by then.
    const Texture* texture_ = nullptr;
    Material material_;
    Blend blend_ = Blend::Normal;
};
