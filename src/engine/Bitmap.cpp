/*
 * Turns encoded pictures and SVG drawings into Bitmaps of RGBA bytes, rows from the top down, and
 * writes Bitmaps out as PNG. What is decoded or drawn passes through FromSurface, which settles on
 * one pixel format. RasteriseSvg keeps larger drawings compressed on disk and unpacks them instead
 * of drawing again, while DrawSvg and its helpers make up for what the SVG loader doesn't handle.
 * Loading and drawing throw std::runtime_error on failure; encoding returns an empty string.
 */
#include <SDL.h>
#include <SDL_image.h>
#include <zstd.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <utility>

#include "engine/Files.h"
#include "engine/Renderer.h"
#include "lib/Digest.h"

namespace {
struct Free {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, Free>;

// Takes over the surface; a null one means that the library's call before it failed, and is thrown
// with its message. RGBA32 is red, green, blue, alpha in byte order on any machine.
Bitmap FromSurface(Surface loaded) {
    if (!loaded) throw std::runtime_error(std::string("picture: ") + SDL_GetError());
    const Surface surface = loaded->format->format == SDL_PIXELFORMAT_RGBA32 ? std::move(loaded) : Surface(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface) throw std::runtime_error(std::string("picture: ") + SDL_GetError());
    Bitmap bitmap{surface->w, surface->h, {}};
    const std::size_t row = static_cast<std::size_t>(surface->w) * 4;
    bitmap.rgba.resize(row * static_cast<std::size_t>(surface->h));
    // Rows of a surface may be padded, so they are copied one at a time: pitch steps through the
    // source, row through the packed target.
    for (int y = 0; y < surface->h; ++y)
        std::memcpy(&bitmap.rgba[row * static_cast<std::size_t>(y)], static_cast<const char*>(surface->pixels) + y * surface->pitch, row);
    return bitmap;
}
// Only points at the bytes: they must stay alive until the stream is closed.
SDL_RWops* Bytes(std::string_view bytes) { return SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())); }

// A bare "0.5" of a gradient means half of the shape; the loader takes it for half a unit, and only understands "50%".
std::string InPercent(std::string svg) {
    // The space in front keeps a name from matching the tail of a longer one, such as r in fr.
    constexpr std::string_view places[] = {" x1=\"", " y1=\"", " x2=\"", " y2=\"", " cx=\"", " cy=\"", " fx=\"", " fy=\"", " r=\""};
    for (std::size_t at = 0; (at = svg.find("Gradient ", at)) != std::string::npos; ++at) {
        const std::size_t length = svg.find('>', at) - at;
        std::string said = svg.substr(at, length);
        if (said.find("userSpaceOnUse") != std::string::npos) continue;
        for (const std::string_view place : places) {
            // If the place isn't found, npos plus its length wraps round to less than that length,
            // which the next line tests. A value of 0.5 becomes 50.000000%.
            const std::size_t value = said.find(place) + place.size(), end = said.find('"', value);
            if (value < place.size() || end == std::string::npos || said[end - 1] == '%') continue;
            said.replace(value, end - value, std::to_string(std::strtof(said.c_str() + value, nullptr) * 100) + "%");
        }
        svg.replace(at, length, said);
    }
    return svg;
}

Bitmap Draw(const std::string& svg, int width, int height) {
    const auto draw = [&](int across, int up) {
        SDL_RWops* source = Bytes(svg);
        Surface surface(IMG_LoadSizedSVG_RW(source, across, up));
        SDL_RWclose(source);
        if (!surface) throw std::runtime_error(std::string("picture: ") + SDL_GetError());
        return surface;
    };
    // The loader keeps the drawing's proportions. Where others are asked for, it is drawn large enough and squeezed.
    Surface drawn = draw(width, height);
    if (drawn->w == width && drawn->h == height) return FromSurface(std::move(drawn));
    // A side of 0 follows from the other. A 100x50 drawing wanted at 200x200 first comes as
    // 200x100, is drawn again at 400x200 and then squeezed across, so nothing is blown up.
    drawn = drawn->w < width ? draw(width, 0) : draw(0, height);
    Surface squeezed(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, drawn->format->format));
    if (!squeezed || SDL_SoftStretchLinear(drawn.get(), nullptr, squeezed.get(), nullptr)) throw std::runtime_error(std::string("picture: ") + SDL_GetError());
    return FromSurface(std::move(squeezed));
}

// The loader knows no clip paths either. One that is a rectangle rounds the corners of the whole picture.
Bitmap DrawSvg(std::string_view drawing, int width, int height) {
    const std::string svg = InPercent(std::string(drawing));
    Bitmap drawn = Draw(svg, width, height);
    // Only the first clip path counts. Without one, or without a rectangle before its end, the
    // picture stays as drawn.
    const std::size_t clip = svg.find("<clipPath"), shape = svg.find("<rect", clip), end = svg.find("</clipPath>", clip);
    if (clip == std::string::npos || shape > end) return drawn;
    const std::size_t root = svg.find("<svg");
    // The clip's content is put under the drawing's own opening tag, so that the mask gets the
    // same size and scale as the picture.
    const Bitmap mask = Draw(svg.substr(root, svg.find('>', root) + 1 - root) + svg.substr(shape, end - shape) + "</svg>", width, height);
    for (std::size_t alpha = 3; alpha < drawn.rgba.size(); alpha += 4) drawn.rgba[alpha] = static_cast<std::uint8_t>(drawn.rgba[alpha] * mask.rgba[alpha] / 255);
    return drawn;
}

// Packs quickly rather than tightly. A failure gives an empty string, which can't unpack to the
// full size RasteriseSvg asks for.
std::string Pack(const Bitmap& bitmap) {
    std::string packed(ZSTD_compressBound(bitmap.rgba.size()), '\0');
    const std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> packer(ZSTD_createCCtx(), ZSTD_freeCCtx);
    ZSTD_CCtx_setParameter(packer.get(), ZSTD_c_compressionLevel, 1);
    ZSTD_CCtx_setParameter(packer.get(), ZSTD_c_checksumFlag, 1);  // a damaged one is drawn anew
    const std::size_t size = ZSTD_compress2(packer.get(), packed.data(), packed.size(), bitmap.rgba.data(), bitmap.rgba.size());
    packed.resize(ZSTD_isError(size) ? 0 : size);
    return packed;
}
constexpr int worthKeeping = 1 << 16;  // pixels: a smaller picture is drawn as fast as it is read
constexpr int drawnBy = 3;             // grows with each change after which the same drawing gives other pixels
constexpr std::uint32_t largest = 4096;  // either side: no phone shows more at once
constexpr std::uintmax_t roomForKept = 256 << 20;

// As its head says: a small file may unpack to gigabytes. Nothing for other formats.
std::pair<std::uint32_t, std::uint32_t> SizeInHead(std::string_view bytes) {
    const auto number = [&](std::size_t at, std::size_t size) {
        std::uint32_t value = 0;
        // Highest byte first, as both formats store their numbers; what lies past the end reads as
        // 0.
        for (std::size_t i = at; i < at + size; ++i) value = value << 8 | (i < bytes.size() ? static_cast<std::uint8_t>(bytes[i]) : 0);
        return value;
    };
    if (bytes.starts_with("\x89PNG")) return {number(16, 4), number(20, 4)};
    if (!bytes.starts_with("\xFF\xD8")) return {};
    for (std::size_t at = 2; at + 9 <= bytes.size();) {  // a JPEG's parts, up to its frame
        if (number(at, 1) != 0xFF) return {};
        const std::uint32_t kind = number(at + 1, 1);
        // These kinds open a frame, where the height stands before the width; C4, C8 and CC lie in
        // the same range but are no frames.
        if (kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC) return {number(at + 7, 2), number(at + 5, 2)};
        // A part's length counts its own two bytes but not the two of the marker; a repeated FF is
        // only filling.
        at += kind == 0xFF ? 1 : 2 + number(at + 2, 2);
    }
    return {};
}

// Drawing, size, drawnBy and the library's version all go into the name, so a change of any finds
// no old file. The digest is of the drawing as given: a change to InPercent, Draw or DrawSvg shows
// only if drawnBy grows.
std::string KeptAs(std::string_view svg, int width, int height) {
    const SDL_version& library = *IMG_Linked_Version();
    return Files::Drawn() + Digest::Sha256(svg) + "-" + std::to_string(width) + "x" + std::to_string(height) + "-" +
           std::to_string(drawnBy) + "." + std::to_string(library.major) + "." + std::to_string(library.minor) + "." + std::to_string(library.patch);
}
// The largest rectangle without anything see-through. Row by row it is known how many solid pixels stand above each other in each column;
// `open` holds the columns where a higher rectangle begins than before, and each one ends at the first lower column.
Rect SolidPart(const Bitmap& bitmap) {
    const float x = 1 / static_cast<float>(bitmap.width), y = 1 / static_cast<float>(bitmap.height);
    const std::uint8_t* alpha = bitmap.rgba.data() + 3;
    // The extra column at the right stays 0 and closes every rectangle still open at the row's
    // end.
    std::vector<int> solid(static_cast<std::size_t>(bitmap.width) + 1), open;
    Rect best;
    int most = 0;
    for (int row = 0; row < bitmap.height; ++row) {
        open.clear();
        for (int column = 0; column <= bitmap.width; ++column) {
            int& here = solid[column];
            if (column < bitmap.width) here = *alpha == 255 ? here + 1 : 0, alpha += 4;
            while (!open.empty() && solid[open.back()] >= here) {
                const int height = solid[open.back()] - 4;  // neighbours flow in at the edges
                open.pop_back();
                // The columns back to the last lower one are at least as high, so the rectangle
                // reaches to there. Two pixels are left off each side: a 10x10 picture that is
                // solid throughout gives 6 by 6 from pixel 2, kept as fractions, 0.2 and 0.6.
                const int left = open.empty() ? 0 : open.back() + 1, width = column - left - 4;
                if (width <= 0 || height <= 0 || width * height <= most) continue;
                most = width * height;
                best = {static_cast<float>(left + 2) * x, static_cast<float>(row - height - 1) * y, static_cast<float>(width) * x, static_cast<float>(height) * y};
            }
            open.push_back(column);
        }
    }
    return best;
}
}  // namespace

void Premultiply(Bitmap& bitmap) {
    // A second pass would darken the colours again, so the flag lets only the first one through.
    if (std::exchange(bitmap.premultiplied, true)) return;
    bitmap.solid = SolidPart(bitmap);
    std::uint8_t* const end = bitmap.rgba.data() + bitmap.rgba.size();
    // Adding 127 rounds to the nearest: 201 at alpha 128 is about 100.9 and becomes 101, not 100.
    for (std::uint8_t* pixel = bitmap.rgba.data(); pixel != end; pixel += 4)
        for (int k = 0; pixel[3] != 255 && k < 3; ++k) pixel[k] = static_cast<std::uint8_t>((pixel[k] * pixel[3] + 127) / 255);
}
Bitmap DecodeBitmap(std::string_view bytes) {
    if (bytes.empty()) throw std::runtime_error("picture: empty");
    // Checked before the decoding, which would reserve the full size. A format that SizeInHead
    // doesn't know gives 0 and passes.
    if (const auto [width, height] = SizeInHead(bytes); std::max(width, height) > largest) throw std::runtime_error("picture: too large");
    return FromSurface(Surface(IMG_Load_RW(Bytes(bytes), 1)));
}
Bitmap LoadBitmap(const std::string& path) {
    const auto bytes = Files::Read(path);
    if (!bytes) throw std::runtime_error("picture: no file " + path);
    return DecodeBitmap(*bytes);
}
Bitmap RasteriseSvg(std::string_view svg, int width, int height) {
    if (svg.empty() || width <= 0 || height <= 0) throw std::runtime_error("picture: empty");
    if (width * height < worthKeeping) return DrawSvg(svg, width, height);
    const std::string path = KeptAs(svg, width, height);
    if (const auto packed = Files::ReadKept(path)) {
        Bitmap kept{width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4)};
        // A damaged file fails here on zstd's checksum or on the size, and the drawing is made and
        // kept anew.
        if (ZSTD_decompress(kept.rgba.data(), kept.rgba.size(), packed->data(), packed->size()) == kept.rgba.size()) return kept;
    }
    Bitmap drawn = DrawSvg(svg, width, height);
    Files::Keep(path, Pack(drawn));
    static std::once_flag once;
    // Once per run of the program, after the first new file.
    std::call_once(once, [] { Files::Trim(Files::Drawn(), roomForKept); });
    return drawn;
}

// Writes the pixels as they are, premultiplied or not. The surface borrows them, and saving only
// reads, which is why const may be cast away.
std::string EncodePng(const Bitmap& bitmap) {
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(bitmap.rgba.data()), bitmap.width, bitmap.height, 32,
                                                             bitmap.width * 4, SDL_PIXELFORMAT_RGBA32));
    // The stream can't grow: it has room for the raw pixels and 64 KiB more. If the picture
    // doesn't fit, the writing fails and the result is empty.
    std::string bytes(bitmap.rgba.size() + 65536, '\0');
    SDL_RWops* target = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
    const bool written = surface && target && IMG_SavePNG_RW(surface.get(), target, 0) == 0;
    bytes.resize(written ? static_cast<std::size_t>(SDL_RWtell(target)) : 0);
    if (target) SDL_RWclose(target);
    return bytes;
}
// The rectangle counts from the lower left corner, rows from the top: in a bitmap 100 high, low 10
// and high 30 give rows 70 to 89. It is limited to the bitmap, and one that lies outside gives an
// empty part.
Bitmap Cut(const Bitmap& bitmap, Rect pixels) {
    const int left = std::clamp(static_cast<int>(pixels.x), 0, bitmap.width), right = std::clamp(static_cast<int>(pixels.Right()), left, bitmap.width);
    const int low = std::clamp(static_cast<int>(pixels.y), 0, bitmap.height), high = std::clamp(static_cast<int>(pixels.Top()), low, bitmap.height);
    Bitmap part{right - left, high - low, {}};
    for (int row = bitmap.height - high; row < bitmap.height - low; ++row) {
        const auto from = bitmap.rgba.begin() + (row * bitmap.width + left) * 4;
        part.rgba.insert(part.rgba.end(), from, from + part.width * 4);
    }
    return part;
}

bool SavePng(const Bitmap& bitmap, const std::string& path) {
    const std::string bytes = EncodePng(bitmap);
    // A failed encoding leaves the file at the path untouched.
    return !bytes.empty() && Files::Write(path, bytes);
}
