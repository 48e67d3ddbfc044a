/*
 * Lays out, measures and draws one label and compares the result with what a reader would expect.
 * Lines draws the label and rebuilds its lines from the places of the characters, so breaking is
 * tested on the path that puts them on screen. Fonts is lent the renderer that SetUp makes, and
 * TearDown takes it back before the renderer dies with the fixture.
 */
#include "engine/Text.h"

#include <gtest/gtest.h>

#include "engine/Fonts.h"
#include "engine/Painter.h"
#include "lib/Utf8.h"

namespace {
class TextTest : public testing::Test {
protected:
    // The text as it is drawn: one string for each line, read from where the characters were put.
    std::vector<std::string> Lines(const std::string& value, float width) {
        label.align = "left top";
        label.text = value;
        label.Object().SetSize({width, 400});
        std::vector<std::string> lines;
        float last = 1e9f;
        const std::u32string codes = Utf8::Decode(value);
        label.onCharacter = [&](int index, Vec2 center, std::span<Vertex>) {
            // y points up, so a centre more than 1 lower begins a line; the huge first value of
            // last makes the first character begin one too. index counts code points, not bytes.
            if (center.y < last - 1) lines.emplace_back();
            last = center.y;
            lines.back() += Utf8::Encode(codes[index]);
        };
        Draw();
        return lines;
    }
    void Draw() {
        Painter painter(*renderer);
        // Turns y over and puts the label's origin in the middle of the 64 by 64 picture.
        painter.transform = {1, 0, 0, -1, 32, 32};
        renderer->Begin(nullptr, {0, 0, 0, 1});
        label.Draw(painter);
        renderer->End();
    }
    void SetUp() override {
        // The 0 keeps a driver that the environment has already chosen.
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        renderer = Renderer::Create("test", 64, 64);
        Fonts::UseRenderer(renderer.get());
    }
    void TearDown() override {
        Fonts::UseRenderer(nullptr);
        label.Object().DestroyNow();
    }
    std::unique_ptr<Renderer> renderer;
    Text& label = GameObject::Create("Label").Add<Text>();
};

TEST_F(TextTest, LinesBreakWhereAReaderExpectsIt) {
    using Strings = std::vector<std::string>;
    // Advances are for a font size of 1 and the label's default is 20, so hello * 20 is exactly
    // one word wide and leaves no room for the space.
    const float hello = Fonts::Advance(U'h', false) + Fonts::Advance(U'e', false) + 2 * Fonts::Advance(U'l', false) + Fonts::Advance(U'o', false);
    const struct {
        const char* text;
        float width;
        Strings lines;
    } cases[] = {
        {"猫咪旅馆", 40, {"猫咪", "旅馆"}},
        {"猫咪，旅馆", 40, {"猫", "咪，", "旅馆"}},         // punctuation takes a character along
        {"猫（旅馆）", 40, {"猫", "（旅", "馆）"}},         // an opening bracket moves on
        {"hello hello", hello * 20, {"hello", "hello"}},  // the space hangs over
        {"猫\n咪", 100, {"猫", "咪"}},
        {"今天也请多多关照喵。", 180, {"今天也请多", "多关照喵。"}},  // nobody ends a paragraph alone
        {"第3天 月饼碎片", 130, {"第3天", "月饼碎片"}},             // four after a space are company enough
    };
    for (const auto& [text, width, lines] : cases) EXPECT_EQ(Lines(text, width), lines) << text;
}

TEST_F(TextTest, MeasuresWithoutARendererAndSeesWhatSpills) {
    Fonts::UseRenderer(nullptr);
    label.text = "猫咪旅馆";
    EXPECT_FLOAT_EQ(label.PreferredSize().x, 80);
    EXPECT_FLOAT_EQ(label.PreferredHeight(40), 2 * label.PreferredHeight(80));
    label.Object().SetSize({80, 25});
    EXPECT_FALSE(label.Spills());
    // Now two lines are needed where 25 is high enough for one. With bestFit the text may shrink
    // until both fit.
    label.Object().SetSize({40, 25});
    EXPECT_TRUE(label.Spills());
    label.bestFit = true;
    EXPECT_FALSE(label.Spills());
}

TEST_F(TextTest, TagsCountForNothingAndEscapedOnesStayText) {
    label.rich = true;
    label.text = "<color=#ff0000>猫</color><size=40>咪</size>";
    // 20 for the first character at the default size and 40 for the second.
    EXPECT_FLOAT_EQ(label.PreferredSize().x, 60);
    label.text = "<b>";
    EXPECT_FLOAT_EQ(label.PreferredSize().x, 0);
    label.rich = false;
    const float plain = label.PreferredSize().x;
    label.rich = true;
    label.text = Text::Escape("<b>");
    EXPECT_FLOAT_EQ(label.PreferredSize().x, plain);
}

TEST_F(TextTest, WhatPlayersTypeIsInTheFonts) {
    constexpr int pixels = 40;
    for (const Fonts::Look look : {Fonts::Look::Normal, Fonts::Look::Bold}) {
        const Fonts::Glyph box = Fonts::Get(0xE000, pixels, look);  // stands for what is missing
        EXPECT_GT(box.width, pixels / 2);
        for (const char32_t typed : U"猫瞭喆堃甪㛃䶮𬱖臺灣１ａé·…—“《【￥€①♥★→ωЯㄅの❤😊🐱๑و✧ฅ") {
            // The loop over a literal also meets its closing zero.
            if (!typed) continue;
            const Fonts::Glyph glyph = Fonts::Get(typed, pixels, look);
            // A glyph counts as missing when width, height and top all equal those of the box.
            EXPECT_TRUE(glyph.width > 0 && (glyph.width != box.width || glyph.height != box.height || glyph.top != box.top)) << Utf8::Encode(typed);
        }
    }
}

TEST_F(TextTest, WhatOnlyChoosesALookTakesNoRoom) {
    label.text = "❤👍";
    const float plain = label.PreferredSize().x;
    label.text = "\u202A❤\uFE0F\u200D👍\U0001F3FD\U000E0100\r";
    EXPECT_FLOAT_EQ(label.PreferredSize().x, plain);
}

TEST_F(TextTest, AFullTextureStartsAfresh) {
    const int before = Fonts::Generation();
    for (char32_t code = 0x4E00; code < 0x4E00 + 150; ++code) EXPECT_GT(Fonts::Get(code, 200, Fonts::Look::Normal).width, 0);
    EXPECT_GT(Fonts::Generation(), before);
    label.text = "猫";
    label.color = Color();
    Draw();
    // The character was not among the 150 above, so light pixels on the black ground show that the
    // renewed texture takes in glyphs and draws them.
    const Bitmap drawn = renderer->Read();
    int lit = 0;
    for (std::size_t i = 0; i < drawn.rgba.size(); i += 4) lit += drawn.rgba[i] > 128;
    EXPECT_GT(lit, 40);
}
}  // namespace
