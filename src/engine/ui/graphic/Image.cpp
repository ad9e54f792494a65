/*
 * Draws pictures, plain colours and textures into rectangles. Image::Draw first leaves out what
 * would not be seen, then fits the rectangle to the picture. From there a partly filled image is
 * cut into triangles or a quad within a unit square, and all else goes out as whole rectangles,
 * several of them for sliced and tiled shapes. GetLengths and IsOpaque depend on the same fields,
 * so a new shape concerns them too.
 */
#include "engine/ui/graphic/Image.h"

#include "engine/draw/Quads.h"
#include "engine/draw/Shading.h"
#include "engine/draw/sprite/SpriteRenderer.h"

namespace Engine {

namespace {

// The shapes of a part that is filled around a point, in a square of side 1 that the picture stretches.
template <class F>
void VisitFilledAround(Vector2 center, float amount, bool clockwise, F&& visit) {
    // Leads to the middle of the square, around which the sweep is centred. A corner sees a
    // quarter turn, a side half a turn and the middle a whole one; half is half of that.
    const Vector2 inwards = Vector2{0.5f, 0.5f} - center;
    const bool inMiddle = inwards == Vector2();
    const float half = inMiddle ? PI : inwards.x != 0 && inwards.y != 0 ? PI / 4 : PI / 2;
    // Around the middle the sweep is centred on straight down, so it starts at the top whichever
    // way it turns.
    const float middle = inMiddle ? -PI / 2 : std::atan2(inwards.y, inwards.x);
    const float turn = clockwise ? -1.0f : 1.0f;
    const float start = middle - turn * half, swept = 2 * half * amount;

    // From the centre in that direction to the side of the square.
    const auto side = [&](float angle) {
        const Vector2 way{std::cos(angle), std::sin(angle)};
        const auto reach = [](float at, float along) {
            // Rounding leaves a straight way with a tiny part along the other axis, which from a
            // corner could give a reach of 0 and a point on the centre. The huge reach leaves the
            // choice to the other axis.
            return std::abs(along) < 1e-6f ? 1e6f : ((along > 0 ? 1.0f : 0.0f) - at) / along;
        };
        return center + way * std::min(reach(center.x, way.x), reach(center.y, way.y));
    };
    // A triangle to each corner of the square on the way, and one to the end.
    Vector2 last = side(start);
    for (float passed = 0; passed < swept;) {
        float next = swept;
        Vector2 to = side(start + turn * swept);
        // Finds the nearest corner after passed. Around the middle, clockwise and half full, these
        // are the right corners at 45 and 135 degrees, then the end at 180: three triangles.
        for (const Vector2 corner : {Vector2{0, 0}, Vector2{1, 0}, Vector2{1, 1}, Vector2{0, 1}}) {
            if (corner == center) continue;
            const Vector2 way = corner - center;
            float angle = std::remainder(turn * (std::atan2(way.y, way.x) - start), 2 * PI);
            if (angle < 0) angle += 2 * PI;
            // The margin keeps the corner just reached from being taken again.
            if (angle > passed + 1e-4f && angle < next) next = angle, to = corner;
        }
        visit(std::array{center, last, to});
        last = to;
        passed = next;
    }
}

// The same for any fill.
template <class F>
void VisitFilled(const Image& image, F&& visit) {
    const float amount = Clamp01(image.fillAmount);
    const Vector2 from{Along(image.fillFrom, Axis::Horizontal), 1 - Along(image.fillFrom, Axis::Vertical)};
    if (amount <= 0) return;
    if (image.fillAlong == FillAlong::Radial) return VisitFilledAround(from, amount, image.fillClockwise, visit);
    Vector2 size{1, 1};
    Along(size, image.fillAlong == FillAlong::Horizontal ? Axis::Horizontal : Axis::Vertical) = amount;
    // An amount of 0.25 covers 0 to 0.25 for a from of 0, 0.75 to 1 for 1, and 0.375 to 0.625 for
    // 0.5.
    const Vector2 low = (Vector2{1, 1} - size) * from, high = low + size;
    visit(std::array{Vector2{low.x, high.y}, high, Vector2{high.x, low.y}, low});
}

}

void Image::SetPicture(const Ref<Picture>& value) {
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
    // The middle of a sliced or tiled picture adapts, so only the borders ask for room: 8 and 8 at
    // a scale of 2 make 32.
    return {0, stretches ? borders * borderScale : Along(picture->GetSize(), axis)};
}

void Image::Draw(const View& view, const Matrix& toWorld, Color shade) {
    Rect place = GetRectangle().GetPlacedRect();
    shade = shade * color;
    if (place.width <= 0 || place.height <= 0 || shade.a <= 0) return;
    const Picture* shown = GetShown();
    if (shown && !shown->texture) return;
    if (!view.Shows(view.Cover(toWorld, place))) return;
    if (preserveAspect && shown) {
        const Vector2 size = shown->GetSize();
        const float scale = std::min(place.width / size.x, place.height / size.y);
        const Vector2 left = place.Size() - size * scale, pivot = GetRectangle().GetPivot();
        // A picture of 100 by 50 in 200 by 200 is scaled by 2. Of the 100 left in height, a pivot
        // of 0.5 puts 50 below it.
        place = {place.x + left.x * pivot.x, place.y + left.y * pivot.y, size.x * scale, size.y * scale};
    }
    const Texture* texture = shown ? shown->texture.Get() : nullptr;
    const Rect uv = shown ? shown->GetUV() : Rect();
    if (shape == ImageShape::Filled && fillAmount < 1) {
        Shading shading(view, material);
        VisitFilled(*this, [&](std::span<const Vector2> filled) {
            std::array<Shading::Point, 4> corners;
            for (size_t i = 0; i < filled.size(); ++i)
                corners[i] = {toWorld.Point(Vector2{place.x, place.y} + place.Size() * filled[i]),
                              {uv.x + uv.width * filled[i].x, uv.y + uv.height * (1 - filled[i].y)},
                              shade};
            shading.Add(texture, std::span(corners).first(filled.size()));
        });
        return;
    }
    const auto draw = [&](auto&& to, const Matrix& matrix) {
        if (!shown || (shape != ImageShape::Sliced && shape != ImageShape::Tiled))
            return to.Add(texture, matrix, place, uv, shade);
        // Borders that find no room shrink along both axes, so that round corners stay round.
        const Vector2 borders{shown->border.x + shown->border.z, shown->border.y + shown->border.w};
        // Borders of 40 in a width of 30 allow a unit of 0.75 at most. The 1 avoids a division by
        // 0 without borders.
        const float unit =
            std::min({borderScale, place.width / std::max(borders.x, 1.0f), place.height / std::max(borders.y, 1.0f)});
        const auto mode = shape == ImageShape::Sliced ? SpriteDrawMode::Sliced : SpriteDrawMode::Tiled;
        for (const auto& [part, of] : Divide(*shown, place, mode, unit)) to.Add(texture, matrix, part, of, shade);
    };
    // Shading gets the matrix to the world, Quads the one to pixels.
    if (material) draw(Shading(view, material), toWorld);
    else draw(Quads(view.painter), view.toPixels * toWorld);
}

bool Image::IsOpaque(Color shade) const {
    // Each of these may let something behind show through: a faint colour, a material that draws
    // in its own way, or room left free by the aspect or the fill.
    if (shade.a * color.a < 1 || material || preserveAspect || (shape == ImageShape::Filled && fillAmount < 1))
        return false;
    const Picture* const shown = GetShown();
    return !shown || (shown->texture && shown->texture->IsOpaque());
}

void TextureImage::Draw(const View& view, const Matrix& toWorld, Color shade) {
    Shading shading(view, material);
    shading.Add(texture, toWorld, GetRectangle().GetPlacedRect(), area, color * shade);
}

DESCRIBE(Image, Graphic,
         FIELDS(picture, shape, preserveAspect, borderScale, fillAlong, fillFrom, fillClockwise, fillAmount),
         OPERATIONS(SetPicture, SetNativeSize))
DESCRIBE(TextureImage, Graphic, FIELDS(texture, area))

}
