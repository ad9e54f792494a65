/*
 * Checks painting at the level of pixels. The PainterTest cases run twice, once on TexturePainter
 * and once on GlPainter, through the one Painter interface: the constructor begins a frame, Fill
 * adds rectangles, and Expect finishes the frame before it compares pixels. Two further tests draw
 * random shapes, to compare a reused painter with a fresh one and the card with the processor. The
 * last ones cover the smaller levels of textures and the reading and writing of image files.
 */
#include <gtest/gtest.h>

#include "engine/draw/DrawTest.h"
#include "engine/draw/Filters.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Quads.h"
#include "engine/draw/RandomDrawing.h"
#include "engine/draw/TestCard.h"
#include "engine/draw/paint/TexturePainter.h"

using namespace Engine;
using namespace Test;

namespace {

constexpr Color CLEAR{0, 0, 0, 0};

// On the processor and on the graphics card.
struct PainterTest : testing::TestWithParam<bool> {
    PainterTest() {
        if (card) card->painter->Begin(40, 70, 0);
        else processor.Begin(frame);
    }

    void Fill(const Rect& at, Color color, const Texture* texture = nullptr, Blend blend = Blend::Normal) {
        Quads(painter, blend)
            .Add(texture, {Vector2{at.x, at.y}, {at.Right(), at.y}, {at.Right(), at.Top()}, {at.x, at.Top()}},
                 {0, 0, 1, 1}, color);
    }
    // The processor paints into the frame itself, while the card's result has to be read back into
    // it. Pixels may be looked at only after this.
    void Finish() {
        if (!card) return processor.Finish();
        card->painter->Finish();
        card->painter->Read(frame);
    }
    // The colours of single pixels, after all is drawn.
    void Expect(std::initializer_list<std::pair<Vector2, Color>> wanted) {
        Finish();
        for (const auto& [at, color] : wanted) {
            const Pixel pixel =
                frame.GetPixels()[static_cast<size_t>(at.y) * frame.GetWidth() + static_cast<size_t>(at.x)];
            const Pixel expected = ToPixel(color);
            // Compares each of the four channels on its own and allows a difference of 3 of 255,
            // as the two painters round differently.
            for (int shift = 0; shift < 32; shift += 8)
                EXPECT_NEAR(static_cast<int>(pixel >> shift & 255), static_cast<int>(expected >> shift & 255), 3)
                    << "channel " << shift / 8 << " at " << at.x << ", " << at.y;
        }
    }

    // The order of these members matters: the painter at the end refers to either the card or the
    // processor, and the constructor already uses it. Without a card the pointer is null and no
    // window or context is made.
    const std::unique_ptr<::Test::TestCard> card = GetParam() ? std::make_unique<::Test::TestCard>() : nullptr;
    Texture frame{40, 70};
    TexturePainter processor;
    Painter& painter = card ? static_cast<Painter&>(*card->painter) : processor;
};

}

INSTANTIATE_TEST_SUITE_P(Both, PainterTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Card" : "Processor"; });

// An odd place and size, so that pairs of pixels end in a single one, and rows in different bands.
TEST_P(PainterTest, FillsEachPixelOfARectangleOnce) {
    // Half transparent on purpose: a pixel filled once has an alpha of 128, but one filled twice
    // would have about 191. The right and upper ends are exclusive, 3 + 31 = 34 and 5 + 61 = 66.
    Fill({3, 5, 31, 61}, {1, 0, 0, 0.5f});
    Finish();
    for (int y = 0; y < 70; ++y)
        for (int x = 0; x < 40; ++x) {
            const bool inside = x >= 3 && x < 34 && y >= 5 && y < 66;
            ASSERT_NEAR(static_cast<int>(frame.GetPixels()[y * 40 + x] >> 24), inside ? 128 : 0, 1) << x << ", " << y;
        }
}

TEST_P(PainterTest, BlendsWithWhatIsBelow) {
    Fill({0, 0, 40, 70}, {0.5f, 0.5f, 0.5f, 1});
    Fill({0, 0, 10, 10}, {1, 0, 0, 0.5f});
    Fill({10, 0, 10, 10}, {1, 0, 0, 0.5f}, nullptr, Blend::Additive);
    Fill({20, 0, 10, 10}, RED, nullptr, Blend::Multiply);
    // Over grey of 0.5, the half transparent red gives 0.5 * 1 + 0.5 * 0.5 = 0.75 in red and 0.25
    // in the others. Added, it gives 0.5 + 0.5 = 1 and leaves the others at 0.5. Multiplied, 0.5 *
    // 1 stays and the others become 0.
    Expect({{{5, 5}, {0.75f, 0.25f, 0.25f, 1}},
            {{15, 5}, {1, 0.5f, 0.5f, 1}},
            {{25, 5}, {0.5f, 0, 0, 1}},
            {{35, 5}, {0.5f, 0.5f, 0.5f, 1}}});
}

TEST_P(PainterTest, CutsByRectanglesAndMasks) {
    painter.PushClip({0, 0, 20, 70});
    // Clips intersect: what remains is x from 10 to 20 and y from 10 to 40. Of the three clear
    // places checked below, two fall outside this inner clip and one outside the outer.
    painter.PushClip({10, 10, 30, 30});
    Fill({0, 0, 40, 70}, RED);
    painter.PopClip();
    painter.PopClip();

    // Shapes drawn between BeginMask and UseMask only form the mask and don't show themselves.
    // This one lets through x from 0 to 20 and y from 50 to 60.
    painter.BeginMask();
    Fill({0, 50, 20, 10}, Color());
    painter.UseMask();
    Fill({0, 45, 10, 20}, GREEN);
    painter.BeginMask();
    Fill({10, 50, 5, 10}, Color());
    // An inverted mask within the first one: blue shows where the outer mask lets it through and
    // the inner shape isn't, which leaves x from 15 to 20.
    painter.UseMask(true);
    Fill({10, 45, 30, 20}, BLUE);
    painter.EndMask();
    painter.EndMask();
    // Lies outside both masks, so it shows only if each BeginMask has been matched by its EndMask.
    Fill({30, 60, 5, 5}, RED);
    Expect({{{15, 15}, RED},
            {{5, 15}, CLEAR},
            {{25, 15}, CLEAR},
            {{15, 5}, CLEAR},
            {{5, 55}, GREEN},
            {{5, 47}, CLEAR},
            {{12, 55}, CLEAR},
            {{17, 55}, BLUE},
            {{25, 55}, CLEAR},
            {{32, 62}, RED}});
}

TEST_P(PainterTest, StretchesAndShrinksTextures) {
    Texture halves(2, 1), checks(64, 64);
    halves.EditPixels()[0] = ToPixel(RED);
    halves.EditPixels()[1] = ToPixel(BLUE);
    // Adding the row shifts every other row by one, which makes checks instead of stripes.
    for (int i = 0; i < 64 * 64; ++i)
        checks.EditPixels()[i] = ToPixel((i + i / 64) % 2 ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1});
    Fill({0, 0, 40, 8}, Color(), &halves);
    Fill({0, 10, 8, 8}, Color(), &checks);
    // The middles of the two texels land at x = 10 and 30. Pixel 20 has its middle at 20.5, so it
    // is (20.5 - 10) / 20 = 0.525 blue. Pixels 2 and 37 lie beyond those middles and keep the pure
    // colour. Each pixel of the checks covers 8 by 8 texels, half of them white.
    Expect({{{2, 4}, RED},
            {{20, 4}, {0.475f, 0, 0.525f, 1}},
            {{37, 4}, BLUE},
            {{3, 13}, {0.5f, 0.5f, 0.5f, 1}}});  // not one of the checks by chance
}

TEST_P(PainterTest, FiltersColours) {
    Fill({0, 0, 10, 10}, RED);
    Texture white(1, 1), half(1, 1);
    // Both textures are red, whatever their names say. The second has an alpha of 0.4, just below
    // the limit of 0.5 that CutOff gets.
    white.EditPixels()[0] = ToPixel(RED);
    half.EditPixels()[0] = ToPixel({1, 0, 0, 0.4f});
    painter.SetFilter(Greyed(1));
    Fill({10, 0, 10, 10}, Color(), &white);
    painter.SetFilter(Shifted(120, 0, 0));
    Fill({20, 0, 10, 10}, Color(), &white);
    painter.SetFilter(CutOff(0.5f, 10));
    Fill({30, 0, 10, 10}, Color(), &half);
    // A filter holds for what is drawn after it, so it has to be taken off again for the last
    // rectangle to stay red.
    painter.SetFilter({});
    Fill({0, 10, 10, 10}, Color(), &white);
    Expect({{{15, 5}, {0.3f, 0.3f, 0.3f, 1}}, {{25, 5}, GREEN}, {{35, 5}, CLEAR}, {{5, 15}, RED}});
}

// What is kept from the frame before must not show.
TEST(TilesTest, AFrameIsTheSameWhateverCameBefore) {
    constexpr Pixel GROUND = 0xFF203040;
    for (const float blur : {0.0f, 5.0f}) {
        ::Test::RandomDrawing drawing(60, 7);
        TexturePainter painter;
        Texture frame(200, 150);
        // With a blur, the shapes are drawn once before it and once after it, so that sharp ones
        // also lie over blurred ones.
        const auto paint = [&](TexturePainter& with, Texture& to) {
            with.Begin(to, GROUND);
            drawing.Draw(with);
            if (blur > 0) {
                with.Blur(blur);
                drawing.Draw(with);
            }
            with.Finish();
        };
        for (int i = 0; i < 100; ++i) {
            paint(painter, frame);
            // A painter without any past gives the expected frame, and the reused one must match
            // it bit by bit.
            TexturePainter fresh;
            Texture whole(200, 150);
            paint(fresh, whole);
            ASSERT_TRUE(std::ranges::equal(frame.GetPixels(), whole.GetPixels())) << "frame " << i;
            const uint64_t revision = frame.GetRevision();
            // Painting the same again must leave the texture's revision alone.
            paint(painter, frame);
            EXPECT_EQ(frame.GetRevision(), revision) << "nothing has changed";
            // The painter must notice that its frame was written to in between and restore that
            // pixel in the next round.
            if (i % 10 == 5) frame.EditPixels()[i] = 0;  // by someone else
            drawing.Change();
            if (i % 10 == 7) drawing.Play();
        }
    }
}

TEST(GlPainterTest, PaintsWhatTheProcessorDoes) {
    ::Test::TestCard card;
    EXPECT_FALSE(GlContext::GetCard().version.empty());
    for (const float blur : {0.0f, 2.0f, 12.0f}) {
        ::Test::RandomDrawing drawing(60, 11);
        TexturePainter processor;
        Texture painted, shown;
        const auto draw = [&](Painter& painter) {
            drawing.Draw(painter);
            if (blur > 0) painter.Blur(blur);
        };
        for (int i = 0; i < 20; ++i) {
            const int width = 300 + i, height = 203;  // it grows as a window does
            painted.Resize(width, height);
            processor.Begin(painted, 0xFF203040);
            draw(processor);
            processor.Finish();
            // This replaces the painter as well as the context, while the drawing and its picture
            // live on. It has to come before Begin, as a frame begun on the old painter would be
            // gone.
            if (i == 10) card.Renew();  // as after the driver has lost it
            card.painter->Begin(width, height, 0xFF203040);
            draw(*card.painter);
            card.painter->Finish();
            card.painter->Read(shown);
            ::Test::ExpectAlike(painted, shown, fmt::format("drawing {}, blurred by {}", i, blur));
            for (int change = 0; change < 10; ++change) drawing.Change();
            if (i % 2) drawing.Play();
        }
    }
}

TEST(TextureTest, CompletesItsSmallerLevels) {
    Texture page(32, 32), same(32, 32);
    // Makes the smaller levels exist before the change, down to the single pixel of level 5, so
    // that Complete has to bring them up to date.
    std::ignore = page.GetLevel(5);
    const std::array<Pixel, 15> letter = {255, 255, 255, 255, 255, 0, 0, 0, 255, 255, 255, 255, 255, 255, 255};
    // The rectangle is given by its edges: 12 - 7 = 5 columns by 13 - 10 = 3 rows, the 15 pixels
    // of the letter. Its odd left edge makes it share pixels of the smaller levels with its
    // surroundings.
    page.Complete({7, 10, 12, 13}, letter);
    for (int i = 0; i < 15; ++i) same.EditPixels()[(10 + i / 5) * 32 + 7 + i % 5] = letter[i];
    for (int level = 0; level < 6; ++level) EXPECT_EQ(page.GetLevel(level).pixels, same.GetLevel(level).pixels);
}

TEST(ImageFileTest, ReadsWhatItWritesAndRefusesTheRest) {
    Texture picture(3, 2);
    picture.EditPixels()[1] = ToPixel({1, 0.5f, 0, 1});
    picture.EditPixels()[5] = ToPixel({0, 1, 1, 0.5f});
    const std::string png = EncodePng(picture), jpeg = EncodeJpeg(picture, 90);
    Texture read;
    DecodeImage(png, read);
    EXPECT_EQ(read.GetSize(), picture.GetSize());
    // PNG must give back every pixel, half transparent ones included. Of the JPEG only the size is
    // compared, since that format loses detail and has no alpha.
    EXPECT_TRUE(std::ranges::equal(read.GetPixels(), picture.GetPixels()));
    DecodeImage(jpeg, read);
    EXPECT_EQ(read.GetSize(), picture.GetSize());
    const std::string larger = EncodePng(Texture(4000, 2400));  // few bytes, but more pixels than any screen shows
    EXPECT_LT(larger.size(), 100'000u);
    // Nothing at all, a foreign signature, files cut off at several points, and a whole file that
    // is refused for its 9.6 million pixels.
    for (const std::string& broken : {std::string(), std::string("GIF89a"), png.substr(0, 40), png.substr(0, 60),
                                      png.substr(0, png.size() - 20), jpeg.substr(0, 20), larger})
        EXPECT_THROW(DecodeImage(broken, read), std::runtime_error) << broken.size();
}
