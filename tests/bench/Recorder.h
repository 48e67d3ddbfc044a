// Takes all that is drawn, as the real one does, and stops short of the graphics library.
#pragma once
#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

#include "engine/Renderer.h"

// Begin empties the list, Mesh appends its vertices and End hands the list to DoNotOptimize, so
// that the compiler cannot drop the copying. Recorded therefore counts the vertices since the last
// Begin; indices, materials, clips and masks leave no trace.
class Recorder : public Renderer {
public:
    Vec2 ScreenSize() const override { return {1024, 576}; }
    void Resize(int, int) override {}
    // The handle shares ownership of the bitmap but points to it under the type Texture, so it
    // serves as an identity only and must not be read as a Texture.
    TexturePtr CreateTexture(Bitmap bitmap) override {  // keeps the memory that it takes
        const auto kept = std::make_shared<Bitmap>(std::move(bitmap));
        return {kept, reinterpret_cast<Texture*>(kept.get())};
    }
    TexturePtr CreateGlyphTexture(int, int) override { return Some(); }
    void Update(Texture&, int, int, int, int, const std::uint8_t*) override {}
    TexturePtr CreateTarget(int, int) override { return Some(); }
    Vec2 SizeOf(const Texture&) const override { return {1, 1}; }
    void Begin(Texture*, Color) override { recorded_.clear(); }
    void Mesh(std::span<const Vertex> vertices, std::span<const std::uint16_t>, const Texture*, const Material&, Blend) override {
        recorded_.insert(recorded_.end(), vertices.begin(), vertices.end());
    }
    void PushClip(float, float, float, float) override {}
    void PopClip() override {}
    void PushMask(std::span<const Vertex>, std::span<const std::uint16_t>, const Texture*) override {}
    void PopMask() override {}
    void End() override { benchmark::DoNotOptimize(recorded_.data()); }
    void Present() override {}
    Bitmap Read(const Texture*) override { return {}; }
    std::size_t Recorded() const { return recorded_.size(); }

private:
    // An empty owner with an address: the handle is not null, yet owns and frees nothing. Each
    // call gives the same address.
    static TexturePtr Some() {
        static char nothing;
        return {TexturePtr(), reinterpret_cast<Texture*>(&nothing)};
    }
    std::vector<Vertex> recorded_;
};
