/*
 * Projects a table and its items onto the canvas as flat faces, and turns a press back into a
 * place on the table. Points go from the table or an item to the world, from there to pixels of
 * this view, and at last through the matrix that Draw is given. Depth is dropped on the way, so
 * the order of drawing decides what covers what: surfaces as they are listed, then items from far
 * to near. A press takes the inverse way, as a ray into the physics.
 */
#include "machines/pusher/CDZTableView.h"

#include "engine/draw/Shading.h"
#include "engine/motion/physics/Physics.h"
#include "engine/ui/canvas/Canvas.h"

namespace ZaruDovido::Slot::CDZ {  // pusher

namespace {

using Corners = std::array<Vector3, 4>;  // around a face, from its lower left

// Alpha is multiplied by 1, so that shading never makes anything transparent.
Color Lit(Color color, float light) { return color * Color{light, light, light, 1}; }

// Draws what it is given in pixels of the canvas.
struct Pencil {
    void DrawFace(const Picture* picture, const Corners& corners, Color low, Color high) const {
        const Rect uv = picture ? picture->GetUV() : Rect{};
        // Corners start at the lower left, while v grows downwards, so the first two take the
        // bottom of the picture. The same two get the low colour, which makes the gradient run
        // upwards.
        const std::array<Vector2, 4> places{Vector2{uv.x, uv.y + uv.height},
                                            {uv.x + uv.width, uv.y + uv.height},
                                            {uv.x + uv.width, uv.y},
                                            {uv.x, uv.y}};
        std::array<Shading::Point, 4> points;
        for (size_t i = 0; i < corners.size(); ++i)
            points[i] = {toWorld.Point({corners[i].x, corners[i].y, 0}), places[i], i < 2 ? low : high};
        shading.Add(picture ? picture->texture.Get() : nullptr, points);
    }

    Shading& shading;
    const Matrix& toWorld;
};

// Place leads from a space in which the box lies along the axes.
void DrawBox(const Pencil& pencil, const Matrix& place, Vector3 low, Vector3 high, const TableSurface& surface) {
    const auto at = [&](float x, float y, float z) { return place.Point({x, y, z}); };
    // Only the top and the side at low.z, which faces the player, are drawn. The top brightens
    // from 0.6 at its front to full light at the back.
    pencil.DrawFace(
        surface.top,
        {at(low.x, high.y, low.z), at(high.x, high.y, low.z), at(high.x, high.y, high.z), at(low.x, high.y, high.z)},
        surface.color, Lit(surface.color, 0.6f));
    pencil.DrawFace(
        surface.front,
        {at(low.x, low.y, low.z), at(high.x, low.y, low.z), at(high.x, high.y, low.z), at(low.x, high.y, low.z)},
        Lit(surface.color, 0.45f), Lit(surface.color, 0.85f));
}

// A disc about the y of its place: the face that is farther away, the rim between them, and the near face.
void DrawCoin(const Pencil& pencil, const Matrix& place, Vector3 size, const Picture& face, Color shade) {
    const Vector3 right = place.x * (size.x / 2), ahead = place.z * (size.z / 2);
    Vector3 up = place.y * (size.y / 2);
    // A smaller z is nearer here. Turning up towards the viewer keeps near and far right even for
    // a coin that has flipped over.
    if (up.z > 0) up = up * -1;
    const Vector3 far = place.origin - up, near = place.origin + up;
    const auto drawFace = [&](Vector3 at, float light) {
        const Color color = Lit(shade, light);
        pencil.DrawFace(&face, {at - right - ahead, at + right - ahead, at + right + ahead, at - right + ahead}, color,
                        color);
    };
    drawFace(far, 0.5f);
    const float slant = std::hypot(up.x, up.y);
    // Here slant is half the coin's thickness as it shows, in pixels. Below half a pixel there is
    // no rim worth drawing, and the division by slant is kept away from zero.
    if (slant > 0.5f) {
        // The rim goes from where the faces are widest across the way between them.
        const Vector2 across{-up.y / slant, up.x / slant};
        // The disc's outline is an ellipse spanned by right and ahead; its farthest point along
        // across is their sum weighted by a and b, over the length of (a, b). With right (10, 0),
        // ahead (0, 4) and up (0, 3), across is (-1, 0), a is -10, b is 0, and widest is (-10, 0).
        const float a = right.x * across.x + right.y * across.y, b = ahead.x * across.x + ahead.y * across.y;
        const Vector3 widest = (right * a + ahead * b) * (1 / std::max(std::hypot(a, b), 1e-3f));
        const Color dark = shade * Color{0.42f, 0.22f, 0.03f, 1}, bright = shade * Color{0.95f, 0.68f, 0.2f, 1};
        // Two quads meet in the middle of the rim: dark at the outer ends, bright where they join.
        pencil.DrawFace(nullptr, {near - widest, far - widest, far, near}, dark, bright);
        pencil.DrawFace(nullptr, {near + widest, far + widest, far, near}, dark, bright);
    }
    // The light runs from 0.8 for a coin seen flat to 1 for one seen edge on.
    drawFace(near, 0.8f + 0.2f * slant / std::max(Length(up), 1e-3f));
}

}

Matrix CDZTableView::FromWorld() const {
    const Rect place = GetRectangle().GetRect();
    return Matrix{.origin = {place.x, place.y, 0}} * eye->ToPixels(place.Size());
}

Vector2 CDZTableView::GetPlaceAtEdge(float at) const {
    // The edge is taken to be at z 0 of the table's space.
    return (FromWorld() * table->WorldMatrix()).Point(Vector3{at, 0, 0});
}

void CDZTableView::Draw(const View& view, const Matrix& toWorld, Color shade) {
    const Matrix fromWorld = FromWorld(), fromTable = fromWorld * table->WorldMatrix();
    Shading shading(view, material);
    const Pencil pencil{shading, toWorld};
    // A copy of each surface, since its colour is multiplied below; through a reference the stored
    // one would change with every frame.
    for (TableSurface surface : surfaces) {
        // Position, centre and size are all that count: a part must be a direct child of the
        // table, and its own rotation or scale doesn't show.
        const Vector3 middle = surface.part->sceneObject->transform.position + surface.part->center,
                      half = surface.part->size * 0.5f;
        Vector3 high = middle + half;
        high.z = std::min(high.z, back);
        surface.color = surface.color * shade;
        DrawBox(pencil, fromTable, middle - half, high, surface);
    }

    std::vector<std::pair<const CDZItem*, Matrix>> items;
    for (const CDZItem* const item : spawner->GetItems())
        items.emplace_back(item, fromWorld * item->sceneObject->WorldMatrix());
    // Farthest first, so that nearer items cover them. Items at equal depth keep the order of
    // GetItems.
    std::ranges::stable_sort(items, std::ranges::greater(), [](const auto& shown) { return shown.second.origin.z; });
    const float scale = Length(fromTable.x);
    for (const auto& [item, place] : items) {
        const Picture& picture = *pictures.at(static_cast<size_t>(item->type));
        if (item->type == ItemType::COIN) {
            DrawCoin(pencil, place, Ref(item->Get<Collider>())->size, picture, shade);
            continue;
        }
        const Vector2 size = item->shown * scale, at = place.origin;
        // Drawn first, so that the prize covers it. For a size of 100 it spans 60 to each side,
        // and from 60 below the middle to 10 above.
        shading.Add(shadow->texture, toWorld,
                    {at.x - size.x * 0.6f, at.y - size.y * 0.6f, size.x * 1.2f, size.y * 0.7f}, shadow->GetUV(), shade);
        shading.Add(picture.texture, toWorld, {at.x - size.x / 2, at.y - size.y / 2, size.x, size.y}, picture.GetUV(),
                    shade);
    }
}

void CDZTableView::OnPress(PointerEvent& event) {
    const auto place = Canvas::ScreenToLocal(*sceneObject, event.place);
    if (!place || !onTap) return;
    const Matrix toSpace = FromWorld().Inverse();
    // The direction is the same for every pixel, so this suits an eye without perspective.
    const Ray ray{toSpace.Point({place->x, place->y, 0}), toSpace.z};
    const auto hit = Physics::Cast(ray);
    // The effect shows only if the press hits something and onTap says that it did something.
    if (!hit || !onTap(table->WorldMatrix().Inverse().Point(hit->point).x)) return;
    PooledObject& effect = *clickEffectPool->GetObject(true);
    Ref(effect.sceneObject->Get<Rectangle>())->SetAnchoredPosition(*place);
    effect.WaitAndReturnToPool(0.4f);
}

DESCRIBE_RECORD(TableSurface, FIELDS(part, color, top, front))
DESCRIBE(CDZTableView, Graphic, FIELDS(eye, table, spawner, surfaces, pictures, shadow, back, clickEffectPool))

}
