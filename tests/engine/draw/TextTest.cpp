/*
 * Checks the layout of texts: where lines break, which tags are obeyed, how a text fits and aligns
 * in its box, and how places and bytes are turned into each other. Expected widths mostly come
 * from measuring other texts, not from fixed numbers, so they don't depend on the font's exact
 * shapes. Two tests go on to paint the layout and look at its pixels.
 */
#include <gtest/gtest.h>

#include "core/text/PlayerText.h"
#include "engine/draw/paint/TexturePainter.h"
#include "engine/draw/text/TextLayout.h"

using namespace Engine;

namespace {

TextLayout Lay(std::string_view text, const TextStyle& style, Vector2 box) {
    TextLayout layout;
    layout.Set(text, style, box);
    return layout;
}

}

TEST(TextTest, BreaksLinesWhereTheyMay) {
    struct Case {
        std::string_view text;
        float width;
        int lines;
    };
    // Widths are given in multiples of this word: at 1.5 one fits on a line and two don't.
    const float word = TextLayout::Measure("word", {}).x;
    // Even an empty text has one line, and a break at the end opens another, empty one. A hyphen
    // allows a break after it, while nobr keeps its two words together, so the third moves down.
    for (const auto& [text, width, lines] :
         std::initializer_list<Case>{{"", 100, 1},
                                     {"word", 1000, 1},
                                     {"word word", word * 1.5f, 2},
                                     {"word word   ", word * 1.5f, 2},  // blanks at the end of a line need no room
                                     {"word<br>word\nword", 1000, 3},
                                     {"word\n", 1000, 2},
                                     {"wordword", word * 1.1f, 2},  // one that is too long breaks anywhere
                                     {"word-word", word * 1.4f, 2},
                                     {"<nobr>word word</nobr> word", word * 2.5f, 2}})
        EXPECT_EQ(Lay(text, {}, {width, 1000}).GetLineCount(), lines) << text;
    EXPECT_EQ(Lay("word word", {.wrapping = false}, {word, 1000}).GetLineCount(), 1);
}

TEST(TextTest, JoinedEmojiAreOnePicture) {
    const float one = TextLayout::Measure("🍒", {}).x;
    for (const std::string_view joined :
         {"🇩🇪", "👨‍👩‍👧", "👍🏽", "🏴󠁧󠁢󠁳󠁣󠁴󠁿", "🏳️‍🌈"})
        EXPECT_FLOAT_EQ(TextLayout::Measure(joined, {}).x, one) << joined;
    // Flags are pairs of letters, so four of them in a row must be split into two pictures.
    EXPECT_FLOAT_EQ(TextLayout::Measure("🇩🇪🇫🇷", {}).x, 2 * one);
    EXPECT_FLOAT_EQ(TextLayout::Measure("🍒‍🍋", {}).x, 2 * one) << "none that the font knows";
}

TEST(TextTest, ReadsTagsAndShowsTheRest) {
    const auto width = [](std::string_view text) { return TextLayout::Measure(text, {}).x; };
    const float plain = width("Win 5");
    // None of these tags may take up room, even if they are never closed or closed once too often.
    for (const std::string_view same :
         {"<color=red>Win</color> 5", "<color=#FFD70080>Win 5", "Win<color=#fff> 5</color></color>",
          "<link=\"a\">Win</link> 5", "<style=none>Win</style> 5", "<align=left>Win 5"})
        EXPECT_FLOAT_EQ(width(same), plain) << same;
    // Twice the width, as the default size is 24.
    EXPECT_FLOAT_EQ(width("<size=48>Win 5</size>"), 2 * plain);
    EXPECT_FLOAT_EQ(width("<size=50%>Win 5"), plain / 2);
    EXPECT_GT(width("<b>Win 5</b>"), plain);
    EXPECT_FLOAT_EQ(width("<pos=200>Win 5"), plain + 200);
    // What isn't a known tag, or has a value that can't be read, stays visible as text. Were it
    // swallowed, the width would fall below that of a narrow letter.
    for (const std::string_view shown : {"a < b", "<3", "<unknown>", "<color=nocolour>", "<noparse><b></noparse>"})
        EXPECT_GT(width(shown), width("i")) << shown;
    EXPECT_FLOAT_EQ(TextLayout::Measure("word", {.horizontal = HorizontalAlignment::Center}).x, width("word"));
    EXPECT_GT(TextLayout::Measure("<b>", {.richText = false}).x, width("i"));
}

TEST(TextTest, WhatAPlayerWritesIsNoTag) {
    const auto width = [](const std::string& text, bool richText) {
        return TextLayout::Measure(text, {.richText = richText}).x;
    };
    // As rich text, the converted string must be as wide as the raw one is with tags turned off;
    // an obeyed tag would change the width.
    for (const std::string written : {"<size=900>big", "<<b>b>", "</noparse><sprite name=Coin>", "a<br>b", "\xff<i>"})
        EXPECT_NEAR(width(RedoDoror::AsLetters(written), true), width(written, false), 1) << written;
    // Text put behind a converted piece must not complete a tag with it.
    EXPECT_NEAR(width(RedoDoror::AsLetters("<") + "b>", true), width("<b>", false), 1);
    // Each line break becomes one blank, and a byte that isn't valid UTF-8 becomes the replacement
    // character.
    EXPECT_EQ(RedoDoror::AsLetters("a\n\nb\xff"), "a  b\uFFFD");
    // Long input is cut to 1000 bytes.
    EXPECT_EQ(RedoDoror::AsLetters(std::string(100'000, 'x')).size(), 1000u);
}

TEST(TextTest, FitsIntoItsBox) {
    const std::string_view text = "Some text that is a good deal longer than its box";
    const TextLayout best = Lay(text, {.bestFit = true, .bestFitMin = 5, .bestFitMax = 60}, {200, 60});
    EXPECT_LE(best.GetBounds().height, 60.1f);
    // One size larger would no longer fit, so the size found is the best and not merely a fitting
    // one.
    EXPECT_GT(TextLayout::Measure(text, {.size = best.GetFontSize() + 1}, 200).y, 60);
    const TextLayout cut = Lay(text, {.size = 20, .overflow = TextOverflow::Ellipsis}, {200, 55});
    EXPECT_TRUE(cut.IsTruncated());
    // Two lines of size 20 fit into a height of 55, and the rest gives way to the ellipsis, which
    // must itself stay within the width.
    EXPECT_EQ(cut.GetLineCount(), 2);
    EXPECT_LE(cut.GetBounds().width, 200.1f);
    EXPECT_FALSE(Lay("Short", {.size = 20, .overflow = TextOverflow::Ellipsis}, {200, 55}).IsTruncated());
}

TEST(TextTest, AlignsLines) {
    const TextStyle right{.horizontal = HorizontalAlignment::Right, .vertical = VerticalAlignment::Bottom};
    EXPECT_NEAR(Lay("word", right, {300, 200}).GetBounds().Right(), 300, 0.1f);
    // Heights count upwards from the top of the box at 0, so its bottom is at -200 and its middle
    // at -100.
    EXPECT_NEAR(Lay("word", right, {300, 200}).GetBounds().y, -200, 0.1f);
    const TextStyle middle{.horizontal = HorizontalAlignment::Center, .vertical = VerticalAlignment::Middle};
    EXPECT_NEAR(Lay("word", middle, {300, 200}).GetBounds().Center().x, 150, 0.1f);
    EXPECT_NEAR(Lay("word", middle, {300, 200}).GetBounds().Center().y, -100, 0.1f);
}

// An input field puts its caret where the player points, also between letters of several bytes.
TEST(TextTest, FindsTheLetterAtAPlaceAndBack) {
    const std::string_view text = "für eine\nzweite Zeile";
    const TextLayout layout = Lay(text, {}, {1000, 200});
    // Byte 2 is left out since it lies inside the two bytes of the ü. Byte 9 is the end of the
    // first line and 10 the start of the second, two carets for neighbouring bytes.
    for (const int byte : {0, 1, 3, 4, 9, 10, 12, static_cast<int>(text.size())}) {
        const Rect caret = layout.GetCaret(byte);
        // A little to the right of the caret, so that the point falls clearly on this letter's
        // side.
        EXPECT_EQ(layout.FindByte({caret.x + 0.1f, caret.Center().y}), byte);
    }
    const TextLayout linked = Lay("see <link=https://a.example>here</link>", {}, {1000, 200});
    const Rect end = linked.GetBounds();
    EXPECT_EQ(linked.FindLink({end.Right() - 2, end.Center().y}), "https://a.example");
    EXPECT_EQ(linked.FindLink({2, end.Center().y}), "");
}

TEST(TextTest, LettersTakeTheColorOfTheirFeet) {
    Texture frame(60, 120);
    TexturePainter painter;
    painter.Begin(frame, 0);
    Lay("I", {.size = 80, .bold = true, .footColor = {1, 0, 0, 1}}, {60, 120})
        .Draw(painter, Matrix{{1, 0, 0}, {0, -1, 0}});
    painter.Finish();
    // The green of the letter's rows, from its head on.
    std::vector<int> greens;
    // Column 12 runs through the stem of the letter. Only pixels with full red count, which leaves
    // out edges that are partly covered. White at the head and red at the foot differ in green,
    // which falls from 255 to 0.
    for (int y = 0; y < 120; ++y)
        if (const uint32_t pixel = frame.GetPixels()[y * 60 + 12]; (pixel & 0xFF) == 0xFF)
            greens.push_back(pixel >> 8 & 0xFF);
    ASSERT_GT(greens.size(), 20u);
    EXPECT_GT(greens.front(), 240);
    EXPECT_LT(greens.back(), 15);
    EXPECT_TRUE(std::ranges::is_sorted(greens, std::greater()));
}

TEST(TextTest, ATextAtRestOutlivesTheLettersItWasDrawnWith) {
    const auto paint = [](const TextLayout& text) {
        // Each painting counts as a frame of its own for the font, and its pixels are copied
        // because the texture ends with the call.
        Font::BeginFrame();
        Texture frame(200, 50);
        TexturePainter painter;
        painter.Begin(frame, 0);
        text.Draw(painter, Matrix{{1, 0, 0}, {0, -1, 0}});
        painter.Finish();
        return std::vector(frame.GetPixels().begin(), frame.GetPixels().end());
    };
    const TextLayout text = Lay("Rest", {.size = 30}, {200, 50});
    const auto expected = paint(text);
    EXPECT_EQ(paint(text), expected);
    const int losses = Font::GetLosses();
    // Paints ever new sizes of large letters until the font reports that it has dropped some. The
    // text was laid out before that and must look the same afterwards.
    for (float size = 390; Font::GetLosses() == losses; --size) paint(Lay("QWMG%@", {.size = size}, {9000, 500}));
    EXPECT_EQ(paint(text), expected);
}
