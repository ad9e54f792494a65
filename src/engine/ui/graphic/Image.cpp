#include "engine/ui/graphic/Image.h"

#include "engine/ui/graphic/Mesh.h"

namespace Engine {

namespace {

Mesh mesh;  // all images are drawn one after the other

// The part of a texture's area that belongs to a part of the place where the whole is drawn.
Rect PartOf(const Rect& uv, const Rect& whole, const Rect& part) {
    const float x = uv.width / whole.width, y = uv.height / whole.height;
    return {uv.x + (part.x - whole.x) * x, uv.y + (whole.Top() - part.Top()) * y, part.width * x, part.height * y};
}

}

void Image::SetPicture(Picture* value) {
    if (picture == value) return;
    picture = value;
    ChangeLayout();
}

void Image::SetNativeSize() {
    if (picture) GetRectangle().SetSize(picture->GetSize());
}

Lengths Image::GetLengths(Axis axis) const {
    if (!picture) return {0, 0};
    const float borders =
        axis == Axis::Horizontal ? picture->border.x + picture->border.z : picture->border.y + picture->border.w;
    const bool stretches = shape == ImageShape::Sliced || shape == ImageShape::Tiled;
    return {0, stretches ? borders * borderScale : Along(picture->GetSize(), axis)};
}

void Image::Draw(Painter& painter, const Matrix& toPixels, Color shade) {
    Rect place = GetRectangle().GetRect();
    if (place.width <= 0 || place.height <= 0) return;
    const Picture* shown = GetShown();
    const Rect uv = shown ? shown->GetUV() : Rect{0, 0, 1, 1};
    if (preserveAspect && shown) {
        const Vector2 size = shown->GetSize();
        const float scale = std::min(place.width / size.x, place.height / size.y);
        const Vector2 left = place.Size() - size * scale, pivot = GetRectangle().GetPivot();
        place = {place.x + left.x * pivot.x, place.y + left.y * pivot.y, size.x * scale, size.y * scale};
    }
    mesh.Start(toPixels, color * shade);
    switch (shape) {
    case ImageShape::Simple: mesh.AddQuad(place, uv); break;
    case ImageShape::Sliced: Slice(mesh, place, uv); break;
    case ImageShape::Tiled: Tile(mesh, place, uv); break;
    case ImageShape::Filled: Fill(mesh, place, uv); break;
    }
    mesh.Draw(painter, shown ? shown->texture.Get() : nullptr, blend);
}

void Image::Slice(Mesh& to, const Rect& place, const Rect& uv) const {
    const Picture* shown = GetShown();
    if (!shown || shown->border == Vector4()) return to.AddQuad(place, uv);
    const Vector4 border = shown->border;
    const Vector2 size = shown->GetSize();
    // Borders that find no room shrink together.
    const float x = borderScale * std::min(1.0f, place.width / std::max(borderScale * (border.x + border.z), 1e-3f));
    const float y = borderScale * std::min(1.0f, place.height / std::max(borderScale * (border.y + border.w), 1e-3f));
    const float scale = std::min(x, y);
    const float xs[] = {place.x, place.x + border.x * scale, place.Right() - border.z * scale, place.Right()};
    const float ys[] = {place.Top(), place.Top() - border.w * scale, place.y + border.y * scale, place.y};
    const float us[] = {uv.x, uv.x + border.x / size.x * uv.width, uv.Right() - border.z / size.x * uv.width,
                        uv.Right()};
    const float vs[] = {uv.y, uv.y + border.w / size.y * uv.height, uv.Top() - border.y / size.y * uv.height, uv.Top()};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            if (fillCenter || row != 1 || column != 1)
                to.AddQuad({xs[column], ys[row + 1], xs[column + 1] - xs[column], ys[row] - ys[row + 1]},
                           {us[column], vs[row], us[column + 1] - us[column], vs[row + 1] - vs[row]});
}

void Image::Tile(Mesh& to, const Rect& place, const Rect& uv) const {
    constexpr float MOST = 100;  // along each side: a picture of a single pixel would need no end of them
    if (!GetShown()) return to.AddQuad(place, uv);
    const Vector2 size = GetShown()->GetSize();
    const Vector2 tile{std::max(size.x, place.width / MOST), std::max(size.y, place.height / MOST)};
    for (float y = place.y; y < place.Top(); y += tile.y)
        for (float x = place.x; x < place.Right(); x += tile.x) {
            const Rect part{x, y, std::min(tile.x, place.Right() - x), std::min(tile.y, place.Top() - y)};
            to.AddQuad(part, PartOf(uv, {x, y, tile.x, tile.y}, part));
        }
}

void Image::Fill(Mesh& to, const Rect& place, const Rect& uv) const {
    const float amount = Clamp01(fillAmount);
    if (amount <= 0) return;
    if (amount >= 1) return to.AddQuad(place, uv);
    if (fillAlong == FillAlong::Radial) return FillAround(to, place, uv);
    Rect part = place;
    if (fillAlong == FillAlong::Horizontal) {
        part.width *= amount;
        part.x += (place.width - part.width) * Along(fillFrom, Axis::Horizontal);
    } else {
        part.height *= amount;
        part.y += (place.height - part.height) * (1 - Along(fillFrom, Axis::Vertical));
    }
    to.AddQuad(part, PartOf(uv, place, part));
}

// All in a square of side 1, whose angles the stretched picture follows.
void Image::FillAround(Mesh& to, const Rect& place, const Rect& uv) const {
    const Vector2 center{Along(fillFrom, Axis::Horizontal), 1 - Along(fillFrom, Axis::Vertical)};
    const Vector2 inwards = Vector2{0.5f, 0.5f} - center;
    const bool inMiddle = inwards == Vector2();
    const float half = inMiddle ? PI : inwards.x != 0 && inwards.y != 0 ? PI / 4 : PI / 2;
    const float middle = inMiddle ? -PI / 2 : std::atan2(inwards.y, inwards.x);
    const float turn = fillClockwise ? -1.0f : 1.0f;
    const float start = middle - turn * half, swept = 2 * half * Clamp01(fillAmount);

    const auto add = [&](Vector2 at) {
        return to.AddCorner({place.x + at.x * place.width, place.y + at.y * place.height},
                            {uv.x + at.x * uv.width, uv.y + (1 - at.y) * uv.height});
    };
    // From the centre in that direction to the side of the square.
    const auto addAt = [&](float angle) {
        const Vector2 way{std::cos(angle), std::sin(angle)};
        const auto reach = [](float from, float along) {
            return std::abs(along) < 1e-6f ? 1e6f : ((along > 0 ? 1 : 0) - from) / along;
        };
        return add(center + way * std::min(reach(center.x, way.x), reach(center.y, way.y)));
    };
    const int hub = add(center);
    int last = addAt(start);
    // The corners of the square on the way, in the order of the turn.
    float passed = 0;
    for (;;) {
        float next = swept;
        Vector2 corner;
        for (const Vector2 each : {Vector2{0, 0}, Vector2{1, 0}, Vector2{1, 1}, Vector2{0, 1}}) {
            if (each == center) continue;
            const Vector2 way = each - center;
            const float angle = std::remainder(turn * (std::atan2(way.y, way.x) - start), 2 * PI);
            const float from = angle < 0 ? angle + 2 * PI : angle;
            if (from > passed + 1e-4f && from < next) next = from, corner = each;
        }
        const int at = next < swept ? add(corner) : addAt(start + turn * swept);
        to.AddTriangle(hub, last, at);
        if (next >= swept) return;
        last = at;
        passed = next;
    }
}

void TextureImage::Draw(Painter& painter, const Matrix& toPixels, Color shade) {
    mesh.Start(toPixels, color * shade);
    mesh.AddQuad(GetRectangle().GetRect(), area);
    mesh.Draw(painter, texture, blend);
}

DESCRIBE(Image, Graphic,
         FIELDS(picture, shape, preserveAspect, fillCenter, borderScale, fillAlong, fillFrom, fillClockwise, fillAmount,
                blend))
DESCRIBE(TextureImage, Graphic, FIELDS(texture, area, blend))

}
