#include "engine/draw/Picture.h"

#include "engine/content/RawFile.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/text/Emoji.h"

namespace Engine {

namespace {

// In one pass, so that nothing that was put in is replaced again.
std::string Replace(std::string_view text, const Json& words) {
    std::string result;
    while (!text.empty()) {
        const auto found = std::ranges::find_if(
            words.Members(), [&](const auto& word) { return !word.first.empty() && text.starts_with(word.first); });
        const bool isWord = found != words.Members().end();
        result += isWord ? std::string_view(found->second.Text()) : text.substr(0, 1);
        text.remove_prefix(isWord ? found->first.size() : 1);
    }
    return result;
}

}

Picture::Picture(Texture& texture) : texture(&texture) {}

void Picture::Decode(std::string_view data) {
    if (Drawing::Is(data)) Draw(data);
    else if (!data.empty() && static_cast<uint8_t>(data[0]) >= 0x80) MakeOwn().Decode(data);
}

Texture& Picture::MakeOwn() {
    own = std::make_unique<Texture>();
    texture = own.get();
    return *own;
}

void Picture::Draw(std::string_view drawing) {
    const Drawing drawn(drawing, MakeOwn());
    density = drawn.density;
    border = drawn.border;
}

void Picture::Load(std::string_view data, Content& content) {
    if (!own) {
        const Json json = Json::Parse(data);
        if (const Json* const drawing = json.Find("drawing")) {
            if (Asset* const file = content.LoadAsset(RawFile::StaticClass(), drawing->Text() + ".svg"))
                Draw(Replace(static_cast<RawFile*>(file)->data, json["replace"]));
        } else if (const Json* const emoji = json.Find("emoji")) {
            if (!Emoji::Paint(emoji->Text(), MakeOwn())) content.Fault("there is no emoji \"" + emoji->Text() + '"');
        }
        ReadFields(*this, json, content, {"type", "drawing", "replace", "emoji"});
    }
    if (own) own->name = name;
}

Vector2 Picture::GetSize() const {
    if (area.width > 0) return area.Size();
    return texture ? texture->GetSize() * (1 / density) : Vector2();
}

Rect Picture::GetPlace(float pixelSize) const {
    const Vector2 size = GetSize() * pixelSize;
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Rect Picture::GetUV() const {
    if (!texture || area.width <= 0) return {0, 0, 1, 1};
    const Vector2 size = texture->GetSize();
    return {area.x / size.x, area.y / size.y, area.width / size.x, area.height / size.y};
}

DESCRIBE(Picture, Asset, FIELDS(texture, area, pivot, border, pixelsPerUnit))

}
