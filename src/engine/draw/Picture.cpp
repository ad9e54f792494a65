#include "engine/draw/Picture.h"

namespace Engine {

Picture::Picture(Texture& texture) : texture(&texture) {}

void Picture::Decode(std::string_view data) {
    if (data.empty() || static_cast<uint8_t>(data[0]) < 0x80) return;  // text, not an image
    own = std::make_unique<Texture>();
    own->Decode(data);
    texture = own.get();
}

void Picture::Load(std::string_view data, Content& content) {
    if (own) own->name = name;
    else Asset::Load(data, content);
}

Vector2 Picture::GetSize() const {
    if (area.width > 0) return area.Size();
    return texture ? texture->GetSize() : Vector2();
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
