/*
 * Makes pictures from image files, drawings and emoji, and tells their size and place. Decode
 * comes first and handles what is itself an image or a drawing; Load then reads JSON only if
 * Decode left no painting. Drawings and emoji go through Painting::Of, so pictures with the same
 * content share one texture. Where an emoji stands within a drawing, it gets a rim and is written
 * into the drawing's text as a PNG before that is painted.
 */
#include "engine/draw/Picture.h"

#include "engine/content/RawFile.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/text/Emoji.h"
#include "engine/text/Encoding.h"

namespace Engine {

namespace {

// In one pass, so that nothing that was put in is replaced again.
std::string Replace(std::string_view text, const Json& words) {
    std::string result;
    while (!text.empty()) {
        // The first word in the order of the members wins, not the longest. With a to b and b to
        // c, "ab" becomes "bc". An empty word would match everywhere and never shorten the text,
        // so it is skipped.
        const auto found = std::ranges::find_if(
            words.Members(), [&](const auto& word) { return !word.first.empty() && text.starts_with(word.first); });
        const bool isWord = found != words.Members().end();
        result += isWord ? std::string_view(found->second.Text()) : text.substr(0, 1);
        text.remove_prefix(isWord ? found->first.size() : 1);
    }
    return result;
}

// Emoji have no edge of their own. A dark one makes them stand out from any ground.
void PaintWithRim(const Texture& emoji, Texture& to) {
    constexpr int WIDTH = 3;
    constexpr Pixel COLOR = 0x1A0A1E;  // blue, green, red
    const int width = emoji.GetWidth(), height = emoji.GetHeight();
    // The rim needs room on all sides: 64 by 64 pixels become 70 by 70.
    to.Resize(width + 2 * WIDTH, height + 2 * WIDTH);
    const std::span<const Pixel> from = emoji.GetPixels();
    const auto at = [&](int x, int y) {
        return x >= 0 && x < width && y >= 0 && y < height ? from[y * width + x] : Pixel{};
    };
    Pixel* out = to.EditPixels().data();
    for (int y = -WIDTH; y < height + WIDTH; ++y)
        for (int x = -WIDTH; x < width + WIDTH; ++x) {
            const Pixel own = at(x, y);
            Pixel around = 0;
            // Adds up a fifth of the alpha of each pixel within a circle of radius 3, so five
            // solid neighbours (5 * 51 = 255) make the rim solid. It stops early once that is
            // reached, or at once where the emoji itself is solid.
            for (int dy = -WIDTH; dy <= WIDTH && around < 255 && own >> 24 < 255; ++dy)
                for (int dx = -WIDTH; dx <= WIDTH; ++dx)
                    if (dx * dx + dy * dy <= WIDTH * WIDTH) around += (at(x + dx, y + dy) >> 24) / 5;
            // The rim gets only what the emoji leaves free: at an own alpha of 155 with a full
            // surrounding, that is 100. Its colour is multiplied by this too, so the plain sum
            // below can't carry from one channel into the next.
            const Pixel left = std::min<Pixel>(around, 255) * (255 - (own >> 24)) / 255;
            Pixel rim = left << 24;
            for (int channel = 0; channel < 24; channel += 8) rim |= (COLOR >> channel & 255) * left / 255 << channel;
            *out++ = own + rim;
        }
}

// What a drawing shows as its emoji.
struct Figure {
    std::string source;  // an emoji, or the text of a drawing
    std::shared_ptr<Painting> painting;
};

std::shared_ptr<Painting> PaintingOf(const std::string& drawing, const Figure& figure = {}) {
    // The source is part of the key, so that one drawing with two different emoji gives two
    // paintings.
    return Painting::Of(drawing + figure.source, [&](Painting& to) {
        Json image = Json::Object();
        if (figure.painting) {
            Texture withRim;
            PaintWithRim(figure.painting->texture, withRim);
            image.Set("emoji.png", "data:image/png;base64," + ToBase64(EncodePng(withRim)));
        }
        Drawing::Paint(Replace(drawing, image), to);
        return true;
    });
}

// Of the emoji font, or else the drawing of that name.
Figure FindFigure(const std::string& name, Content& content) {
    // Paint returns false for what it can't paint; Of then gives null, and a drawing named after
    // the emoji is tried.
    if (const auto emoji = Painting::Of(name, [&](Painting& to) { return Emoji::Paint(name, to.texture); }))
        return {name, emoji};
    AssetSource* const assets = content.GetAssets();
    if (Asset* const file = assets ? assets->Load(RawFile::StaticClass(), name + ".svg") : nullptr) {
        const std::string& drawing = static_cast<RawFile*>(file)->data;
        return {drawing, PaintingOf(drawing)};
    }
    content.Fault("there is no emoji \"" + name + '"');
    return {};
}

}

Picture::Picture(Texture& texture) : texture(&texture) {}

void Picture::Decode(std::string_view data) {
    if (Drawing::Is(data)) {
        painting = PaintingOf(std::string(data));
    } else if (!data.empty() && static_cast<uint8_t>(data[0]) >= 0x80) {
        painting = std::make_shared<Painting>();
        painting->texture.Decode(data);
    }
}

void Picture::Draw(const Json& json, Content& content) {
    const Json *const drawing = json.Find("drawing"), *const emoji = json.Find("emoji");
    const Figure figure = emoji ? FindFigure(emoji->Text(), content) : Figure();
    // With neither key the painting stays null, and the texture has to come from the fields.
    if (!drawing) painting = figure.painting;
    else if (Asset* const file = content.LoadAsset(RawFile::StaticClass(), drawing->Text() + ".svg"))
        painting = PaintingOf(Replace(static_cast<RawFile*>(file)->data, json["replace"]), figure);
}

void Picture::Load(std::string_view data, Content& content) {
    const Json json = painting ? Json() : Json::Parse(data);
    if (!painting) Draw(json, content);
    if (painting) {
        texture = &painting->texture;
        border = painting->border;
        // The texture may be shared, so it keeps the name of the first picture that loaded it.
        if (texture->name.empty()) texture->name = name;
        Painting::Tidy();
    }
    // Comes last, so that fields written beside a drawing or emoji go before what its painting
    // brought, such as the border. The listed keys are no fields of a picture.
    ReadFields(*this, json, content, {"type", "drawing", "replace", "emoji"});
}

Vector2 Picture::GetSize() const {
    if (area.width > 0) return area.Size();
    // A drawing painted 200 pixels wide at density 2 counts as 100 wide.
    return texture ? texture->GetSize() * (1 / (painting ? painting->density : 1)) : Vector2();
}

Rect Picture::GetPlace(float pixelSize) const {
    const Vector2 size = GetSize() * pixelSize;
    // With y upwards: 100 by 50 around the middle gives {-50, -25, 100, 50}.
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Rect Picture::GetUV() const {
    if (!texture || area.width <= 0) return {0, 0, 1, 1};
    const Vector2 size = texture->GetSize();
    // An area of {64, 32, 128, 64} in a texture of 256 by 128 gives {0.25, 0.25, 0.5, 0.5}.
    return {area.x / size.x, area.y / size.y, area.width / size.x, area.height / size.y};
}

DESCRIBE(Picture, Asset, FIELDS(texture, area, pivot, border, pixelsPerUnit))

}
