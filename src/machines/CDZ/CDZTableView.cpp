/*
 * Draws the table's solid colliders as flat shaded boxes inside the graphic's rectangle, lays the
 * spawned items over them as pictures, and turns a press back into a place on the table. Both
 * directions use FromWorld, so what is drawn and what is tapped agree. Depth is dropped before
 * drawing, so the order of the calls decides what covers what.
 */
#include "machines/CDZ/CDZTableView.h"

#include "engine/draw/Shading.h"
#include "engine/motion/physics/Physics.h"
#include "engine/ui/canvas/Canvas.h"

namespace ZaruDovido::Slot::CDZ {

namespace {

constexpr float BACK = 400;  // behind it the bar is out of sight

// Of a box in the table's space only the top and the front are seen.
void DrawBox(Shading& shading, const Matrix& toWorld, Vector3 low, Vector3 high, Color color) {
    // The first two corners take the near light and the last two the far one: the top fades from 1
    // at its front edge to 0.6 at the back, the front from 0.72 at its upper edge to 0.35 at the
    // bottom.
    const auto draw = [&](std::array<Vector3, 4> corners, float far, float near) {
        std::array<Shading::Point, 4> points;
        for (size_t i = 0; i < corners.size(); ++i) {
            const float light = i < 2 ? near : far;
            const Vector3 seen = toWorld.Point(corners[i]);
            points[i] = {{seen.x, seen.y, 0}, {}, color * Color{light, light, light, 1}};
        }
        shading.Add(nullptr, points);
    };
    draw({{{low.x, high.y, low.z}, {high.x, high.y, low.z}, {high.x, high.y, high.z}, {low.x, high.y, high.z}}}, 0.6f,
         1);
    draw({{{low.x, low.y, low.z}, {high.x, low.y, low.z}, {high.x, high.y, low.z}, {low.x, high.y, low.z}}}, 0.72f,
         0.35f);
}

void DrawBox(Shading& shading, const Matrix& toWorld, const Collider& collider, Color color) {
    // The position is relative to the parent, so this fits direct children of the table; a part's
    // own rotation and scale are not applied.
    const Vector3 middle = collider.sceneObject->transform.position + collider.center, half = collider.size * 0.5f;
    Vector3 high = middle + half;
    high.z = std::min(high.z, BACK);
    DrawBox(shading, toWorld, middle - half, high, color);
}

}

Matrix CDZTableView::FromWorld() const {
    const Rect place = GetRectangle().GetRect();
    return Matrix{.origin = {place.x, place.y, 0}} * eye->ToPixels(place.Size());
}

Vector2 CDZTableView::GetPlace(const SceneObject& object) const { return FromWorld().Point(object.WorldPosition()); }

void CDZTableView::Draw(const View& view, const Matrix& toWorld, Color shade) {
    const Matrix fromWorld = FromWorld(), fromTable = fromWorld * table->WorldMatrix(), boxes = toWorld * fromTable;
    Shading shading(view, material);
    for (const auto& part : table->GetChildren())
        if (const Collider* const collider = part->Get<Collider>(); collider && !collider->isZone) {
            const bool isBar = part.get() == bar->sceneObject;
            DrawBox(shading, boxes, *collider, shade * (isBar ? metal : part->name == "UA Bottom" ? felt : wood));
        }
    // A high bar is drawn after all the parts, to cover those that follow it among the children.
    if (bar->IsHigh()) DrawBox(shading, boxes, *Ref(bar->Get<Collider>()), shade * metal);

    struct Shown {
        const CDZItem* item;
        Vector3 place;  // z is the distance
    };
    std::vector<Shown> items;
    for (const CDZItem* const item : spawner->GetItems())
        items.push_back({item, fromWorld.Point(item->sceneObject->WorldPosition())});
    // Far items go first so that nearer ones cover them; equally distant ones keep the spawner's
    // order.
    std::ranges::stable_sort(items, std::ranges::greater(), [](const Shown& shown) { return shown.place.z; });
    // Pixels per unit across the table: at 2, an item shown 30 wide takes 60 pixels and starts 30
    // left of its place.
    const float scale = Length(fromTable.x);
    for (const auto& [item, place] : items) {
        const Picture& picture = *pictures.at(static_cast<size_t>(item->type));
        const Vector2 size = item->shown * scale;
        shading.Add(picture.texture, toWorld, {place.x - size.x / 2, place.y - size.y / 2, size.x, size.y},
                    picture.GetUV(), shade);
    }
}

void CDZTableView::OnPress(PointerEvent& event) {
    const auto place = Canvas::ScreenToLocal(*sceneObject, event.place);
    if (!place || !onTap) return;
    const Matrix toSpace = FromWorld().Inverse();
    // The ray starts at the pressed point at depth 0 and follows the canvas's z axis, whichever
    // point was pressed.
    const Ray ray{toSpace.Point({place->x, place->y, 0}), toSpace.z};
    if (const auto hit = Physics::Cast(ray)) onTap(table->WorldMatrix().Inverse().Point(hit->point).x);
}
DESCRIBE(CDZTableView, Graphic, FIELDS(eye, table, spawner, bar, pictures, felt, wood, metal))

}
