#include "engine/draw/Picture.h"

namespace Engine {

Picture::Picture(Texture& texture) : texture(&texture) {}

void Picture::Load(std::string_view data, Content& content) {
    if (data.find_first_not_of(" \t\r\n") != data.npos && data[data.find_first_not_of(" \t\r\n")] == '{')
        return Asset::Load(data, content);
    own = std::make_unique<Texture>();
    own->name = name;
    own->Load(data, content);
    texture = own.get();
}

Vector2 Picture::GetSize() const {
    if (area.width > 0) return area.Size();
    return texture ? texture->GetSize() : Vector2();
}

Rect Picture::GetUV() const {
    if (!texture || area.width <= 0) return {0, 0, 1, 1};
    const Vector2 size = texture->GetSize();
    return {area.x / size.x, area.y / size.y, area.width / size.x, area.height / size.y};
}

DESCRIBE(Picture, Asset, FIELDS(texture, area, pivot, border, pixelsPerUnit))

}
