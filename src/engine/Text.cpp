/*
 * Turns a string, with or without tags, into placed characters and draws them as textured quads.
 * Parse makes a flat list of characters that each carry their style, Layout::Flow breaks the list
 * into lines and sets the pen positions, and Draw builds meshes from the result. Laid keeps the
 * last layout and redoes it when an input differs, so text and style may be assigned directly. The
 * preferred sizes run the same steps on a layout of their own and leave the kept one alone. A
 * layout counts y downwards from its top; Draw turns that into the node's space, where y goes up.
 */
#include "engine/Text.h"

#include <algorithm>
#include <cstdlib>

#include "engine/Fonts.h"
#include "engine/Painter.h"
#include "engine/RichText.h"
#include "lib/Utf8.h"

namespace {
struct Style {
    float size;
    bool bold = false;
    bool slanted = false, underlined = false, colored = false;
    Color color = {};
    // The alpha comes from the tint in both cases, so text with coloured words still fades as a
    // whole.
    Color Or(Color tint) const { return colored ? color.WithAlpha(tint.a) : tint; }
};
struct Character {
    char32_t code;
    Style style;
    Vec2 place;  // of the pen, from the upper left corner of the text, y down
    // At the style's full size: in a layout that best fit has shrunk, it must be multiplied by the
    // factor too.
    float Advance() const { return Fonts::Advance(code, style.bold) * style.size; }
};

bool Contains(const std::u32string_view set, char32_t code) { return set.find(code) != std::u32string_view::npos; }
bool MayNotStart(char32_t code) { return Contains(U"，。！？；：、）》」』】”’…,.!?:;)]%", code); }
bool MayNotEnd(char32_t code) { return Contains(U"（《「『【“‘([", code); }
// From here on lines may break without a space, apart from the marks above. The range also takes
// in Hangul and full-width forms.
bool Ideograph(char32_t code) { return code >= 0x2E80; }
// Whether a line may end between the two.
bool MayBreak(char32_t before, char32_t after) { return !MayNotStart(after) && !MayNotEnd(before) && after != U' ' && (before == U' ' || Ideograph(before) || Ideograph(after)); }

// Takes a tag such as <size=24> or </b> off the front. False when it is none, and stays text.
bool TakeTag(std::u32string_view& rest, std::vector<Style>& styles) {
    constexpr std::size_t longest = 32;
    // The ">" must come within the first 32 characters, so a lone "<" in a long text costs only a
    // short search and stays text.
    const std::size_t end = rest.substr(0, longest).find(U'>');
    if (rest.empty() || rest[0] != U'<' || end == std::u32string_view::npos) return false;
    std::string tag;
    for (const char32_t code : rest.substr(1, end - 1)) tag += static_cast<char>(code);
    Style next = styles.back();
    // Any end tag drops the newest style, whatever its name: in "<b><i>x</b>" it ends the slant,
    // and bold stays. The base style is never dropped, since styles.back() is read for each
    // character.
    if (tag == "/b" || tag == "/i" || tag == "/u" || tag == "/size" || tag == "/color") {
        if (styles.size() > 1) styles.pop_back();
        rest.remove_prefix(end + 1);
        return true;
    }
    if (tag == "b") {
        next.bold = true;
    } else if (tag == "i") {
        next.slanted = true;
    } else if (tag == "u") {
        next.underlined = true;
    } else if (tag.starts_with("size=")) {
        // The size is absolute, not relative to the font. A number that can't be read counts as 0
        // and is raised to 1.
        next.size = std::clamp(std::strtof(tag.c_str() + 5, nullptr), 1.0f, 400.0f);
    } else if (tag.starts_with("color=#") && tag.size() >= 13) {
        // "color=#" and six digits make the 13 characters asked for above. Further digits are
        // accepted and ignored.
        next.color = Color::Hex(static_cast<std::uint32_t>(std::strtoul(tag.substr(7, 6).c_str(), nullptr, 16)));
        next.colored = true;
    } else {
        return false;
    }
    styles.push_back(next);
    rest.remove_prefix(end + 1);
    return true;
}

std::vector<Character> Parse(const std::string& text, const Style& base, bool rich) {
    std::vector<Character> characters;
    std::vector<Style> styles{base};
    const std::u32string codes = Utf8::Decode(text);
    for (std::u32string_view rest = codes; !rest.empty();) {
        if (rich && TakeTag(rest, styles)) continue;
        const char32_t code = rest[0] == U'\t' ? U' ' : rest[0];
        // Unseen codes and tags leave no entry, so an index into the result is not an index into
        // the string.
        if (!Fonts::Unseen(code)) characters.push_back({code, styles.back(), {}});
        rest.remove_prefix(1);
    }
    return characters;
}
}  // namespace

// A layout together with the inputs that it was made from. It is filled by position in three
// places, so the order of the members matters.
struct Text::Layout {
    // What it was made for.
    std::string text, align;
    float font = 0, lineSpacing = 0;
    Vec2 room;
    bool rich = false, bold = false, bestFit = false;
    Text::Wrap wrap = Text::Wrap::Wrap;

    std::vector<Character> characters;
    std::vector<int> starts;  // of the lines
    Vec2 size;

    // Places the characters in lines no wider than `width` (0: as wide as they are).
    void Flow(float width, float factor) {
        struct Line {
            std::size_t first, end;
            float width, height;
        };
        std::vector<Line> lines;
        const std::size_t count = characters.size();
        // Runs at least once: an empty text gets one line of the font's height. A line break at
        // the very end adds no empty line.
        for (std::size_t first = 0; first < count || lines.empty();) {
            Line line{first, first, 0, font * factor};
            std::size_t breakAt = 0;
            float breakWidth = 0, pen = 0;  // the line's width leaves out the spaces at its end: they hang over
            bool ended = false;
            for (; line.end < count; ++line.end) {
                const Character& now = characters[line.end];
                if (now.code == U'\n') {
                    ended = true;
                    break;
                }
                if (line.end > first && MayBreak(characters[line.end - 1].code, now.code)) {
                    breakAt = line.end;
                    breakWidth = line.width;
                }
                const float advance = now.Advance() * factor;
                // Spaces never overflow, and a line takes its first character even if that is too
                // wide, or the loop would not move on. With width 100 and advances of 10, "aaaa
                // bbbbbbb" overflows at the sixth b, goes back to the break after the space and
                // gets the width 40. Without such a place the word is split right here.
                if (width > 0 && now.code != U' ' && pen + advance > width + 0.01f && line.end > first) {
                    if (breakAt > first) {
                        line.end = breakAt;
                        line.width = breakWidth;
                    }
                    break;
                }
                pen += advance;
                if (now.code != U' ') line.width = pen;
                line.height = std::max(line.height, now.style.size * factor);
            }
            lines.push_back(line);
            // The line break belongs to no line: it is stepped over and gets no place.
            first = line.end + (ended ? 1 : 0);
            if (count == 0) break;
        }
        // A paragraph doesn't end with a character or two on a line of their own: the line before gives up some.
        const auto widthOf = [&](std::size_t first, std::size_t end) {
            while (end > first && characters[end - 1].code == U' ') --end;
            float sum = 0;
            for (std::size_t i = first; i < end; ++i) sum += characters[i].Advance() * factor;
            return sum;
        };
        constexpr std::size_t lonely = 3, company = 5;
        for (std::size_t i = 1; i < lines.size(); ++i) {
            Line &before = lines[i - 1], &last = lines[i];
            const bool endsParagraph = last.end == count || characters[last.end].code == U'\n';
            // Two lines that touch were parted by wrapping; after a line break there is a gap of
            // one between them, and the short line is meant.
            if (!endsParagraph || before.end != last.first || last.end - last.first > lonely) continue;
            // The upper line must keep at least as many characters as the lower one gets. Twelve
            // ideographs at ten to a line come as 10 and 2 and leave as 7 and 5. After a space
            // four are enough.
            for (std::size_t at = last.first - 1; at > before.first && at - before.first >= last.end - at; --at)
                if (last.end - at >= (characters[at - 1].code == U' ' ? lonely + 1 : company) && MayBreak(characters[at - 1].code, characters[at].code)) {
                    before.end = last.first = at;
                    before.width = widthOf(before.first, at);
                    last.width = widthOf(at, last.end);
                    break;
                }
        }
        size = {};
        starts.clear();
        for (const Line& line : lines) {
            size.x = std::max(size.x, line.width);
            starts.push_back(static_cast<int>(line.first));
        }
        // Wrapped lines are aligned within the given width, others within the widest line. Draw
        // chooses its left edge to match.
        const float across = width > 0 ? width : size.x;
        for (const Line& line : lines) {
            float x = align.find("left") != std::string::npos ? 0 : align.find("right") != std::string::npos ? across - line.width : (across - line.width) / 2;
            // Half of the extra spacing goes above the characters. Font 20 with spacing 1.25 puts
            // the first baseline at 20 * (0.88 + 0.125) = 20.1 and the next one 25 lower.
            const float base = size.y + line.height * (0.88f + (lineSpacing - 1) / 2);
            for (std::size_t i = line.first; i < line.end; ++i) {
                characters[i].place = {x, base};
                x += characters[i].Advance() * factor;
            }
            size.y += line.height * lineSpacing;
        }
        // The characters keep their unshrunk styles, so Draw needs the factor to match the places.
        scale = factor;
    }
    float scale = 1;
};

void Text::Fields(FieldVisitor& field) {
    Graphic::Fields(field);
    field("text", text);
    field("font", font);
    field("align", align);
    field("rich", rich);
    field("bold", bold);
    field("bestFit", bestFit);
    field("wrap", wrap);
    field("lineSpacing", lineSpacing);
    field("outline", outline);
    field("shadow", shadow);
}

void Text::SetText(std::string value) {
    if (text == value) return;
    text = std::move(value);
    Object().MarkLayout();
}

// The reference holds until a later call finds an input changed and replaces the layout.
const Text::Layout& Text::Laid() const {
    const Vec2 room = Object().Size();
    if (layout_ && layout_->text == text && layout_->room == room && layout_->font == font && layout_->align == align && layout_->rich == rich &&
        layout_->bold == bold && layout_->wrap == wrap && layout_->bestFit == bestFit && layout_->lineSpacing == lineSpacing)
        return *layout_;
    layout_ = std::make_shared<Layout>(Layout{text, align, font, lineSpacing, room, rich, bold, bestFit, wrap, {}, {}, {}});
    layout_->characters = Parse(text, {font, bold}, rich);
    const float width = wrap == Wrap::Wrap ? room.x : 0;
    layout_->Flow(width, 1);
    // Each try wraps anew, since smaller characters break elsewhere. One line of font 20 is 25
    // high; in a room of 24 the factor 0.95 gives 23.75 and fits. If nothing fits, the last and
    // smallest try stays.
    for (float factor = 0.95f; bestFit && factor > 0.35f && (layout_->size.x > room.x + 0.5f || layout_->size.y > room.y + 0.5f); factor -= 0.05f)
        layout_->Flow(width, factor);
    return *layout_;
}

const std::vector<int>& Text::LineStarts() const { return Laid().starts; }

Vec2 Text::PreferredSize() const {
    Layout free{text, align, font, lineSpacing, {}, rich, bold, false, wrap, {}, {}, {}};
    free.characters = Parse(text, {font, bold}, rich);
    free.Flow(0, 1);
    return free.size;
}
// Wraps whatever `wrap` says and ignores best fit; a width of 0 means no wrapping.
float Text::PreferredHeight(float width) const {
    Layout wrapped{text, align, font, lineSpacing, {}, rich, bold, false, wrap, {}, {}, {}};
    wrapped.characters = Parse(text, {font, bold}, rich);
    wrapped.Flow(width, 1);
    return wrapped.size.y;
}
bool Text::Spills() const {
    const Layout& laid = Laid();
    // A line's spacing may hang over: the characters themselves must not.
    return laid.size.x > laid.room.x + 1 || laid.size.y - font * (lineSpacing - 1) > laid.room.y + 1;
}

void Text::Draw(Painter& painter) {
    // Shadow and outline are multiplied by this alpha as well, so at 0 there is nothing of them to
    // draw either.
    if (text.empty() || color.a <= 0 || !Fonts::Atlas()) return;
    const Layout& laid = Laid();
    const Rect rect = Object().GetRect();
    if (cutOff) painter.PushClip(rect);
    // Screen pixels per canvas unit. The lower limit keeps the divisions by it finite when the
    // node is scaled to nothing.
    const float pixelsPerUnit = std::max(0.05f, painter.transform.Direction({0, 1}).Length());
    const float top = align.find("top") != std::string::npos      ? rect.Top()
                      : align.find("bottom") != std::string::npos ? rect.y + laid.size.y
                                                                  : rect.Center().y + laid.size.y / 2;
    const float left = wrap == Wrap::Wrap ? rect.x : align.find("left") != std::string::npos ? rect.x : align.find("right") != std::string::npos ? rect.Right() - laid.size.x : rect.Center().x - laid.size.x / 2;

    const auto pass = [&](Vec2 shift, Color tint, bool ownColors, bool outlined) {
        const int generation = Fonts::Generation();
        std::vector<Vertex> vertices;
        std::vector<std::uint16_t> triangles;
        int index = 0;
        for (const Character& one : laid.characters) {
            // Counted before blanks are skipped, so that the numbers agree with LineStarts.
            const int number = index++;
            if (one.code == U'\n' || one.code == U' ') continue;
            // Glyphs are fetched at their size on the screen: 20 units at 2 pixels per unit ask
            // for 40 pixels, and `unit` = 0.5 leads back. Beyond 300 pixels the glyph is
            // stretched.
            const int pixels = std::clamp(static_cast<int>(std::lround(one.style.size * laid.scale * pixelsPerUnit)), 4, 300);
            const Fonts::Look look = one.style.bold ? (outlined ? Fonts::Look::BoldOutline : Fonts::Look::Bold)
                                                    : (outlined ? Fonts::Look::Outline : Fonts::Look::Normal);
            const Fonts::Glyph glyph = Fonts::Get(one.code, pixels, look);
            if (glyph.width <= 0) continue;
            const float unit = one.style.size * laid.scale / static_cast<float>(pixels), lean = one.style.slanted ? 0.2f : 0;
            const Vec2 pen{left + one.place.x, top - one.place.y};
            const auto bytes = BytesOf(ownColors ? one.style.Or(tint) : tint);
            const auto first = static_cast<std::uint16_t>(vertices.size());
            for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}}) {  // y down within the glyph
                const float y = (glyph.top - corner.y * glyph.height) * unit;
                vertices.push_back({{pen.x + (glyph.left + corner.x * glyph.width) * unit + lean * y, pen.y + y},
                                    {glyph.uv.x + corner.x * glyph.uv.width, glyph.uv.y + corner.y * glyph.uv.height}, bytes});
            }
            // Called before the shift, so a shadow follows the changed corners. It runs in every
            // pass and again in a repeated one, so one index can come several times a frame.
            if (onCharacter) onCharacter(number, {pen.x + one.Advance() * laid.scale / 2, pen.y + one.style.size * 0.35f}, std::span(vertices).subspan(first, 4));
            for (Vertex& corner : std::span(vertices).subspan(first, 4)) corner.position += shift;
            for (const int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(static_cast<std::uint16_t>(first + corner));
            // The indices have 16 bits, so the mesh ends here and the rest of the text is not
            // drawn.
            if (vertices.size() > 65000) break;
        }
        if (generation != Fonts::Generation()) return false;  // the texture was full: the first ones stand in the former
        painter.Mesh(vertices, triangles, Fonts::Atlas(), material);
        return true;
    };
    const auto draw = [&](Vec2 shift, Color tint, bool ownColors, bool outlined) {
        // The second try fetches every glyph again from the new texture. If that fails too, this
        // pass draws nothing.
        if (!pass(shift, tint, ownColors, outlined)) pass(shift, tint, ownColors, outlined);
    };
    // From back to front: shadow, outline, then the characters themselves.
    if (shadow.a > 0) draw({font * 0.05f, -font * 0.07f}, shadow.WithAlpha(shadow.a * color.a), false, false);
    if (outline.a > 0) draw({0, 0}, outline.WithAlpha(outline.a * color.a), false, true);
    draw({0, 0}, color, true, false);
    for (const Character& one : laid.characters) {
        if (!one.style.underlined || one.code == U'\n') continue;
        const float size = one.style.size * laid.scale;
        // Each piece is as wide as the advance, spaces included, so neighbours join into one line.
        // It is at least one pixel thick.
        painter.Quad({left + one.place.x, top - one.place.y - size * 0.16f, one.Advance() * laid.scale, std::max(size * 0.06f, 1 / pixelsPerUnit)}, nullptr,
                     one.style.Or(color));
    }
    if (cutOff) painter.PopClip();
}

int RichText::CountCharacters(const std::string& text) { return static_cast<int>(Parse(text, {}, true).size()); }
// Ten characters take 0.4 + 0.2 * 10 = 2.4 seconds; tags don't count.
float RichText::SecondsToRead(const std::string& text) { return 0.4f + 0.2f * static_cast<float>(CountCharacters(text)); }
// A zero-width space after each "<" keeps it from opening a tag.
std::string Text::Escape(const std::string& plain) {
    std::string escaped;
    // Going byte by byte works in UTF-8, where "<" is never part of a longer sequence.
    for (const char letter : plain) {
        escaped += letter;
        if (letter == '<') escaped += "\xE2\x80\x8B";
    }
    return escaped;
}
