/*
 * Draws a picture of light centred on the pointer, cut to the rectangle of this graphic. The
 * pointer is asked for at each draw and nothing is kept in between, so foils that lie side by side
 * and share a picture show their parts of a single light.
 */
#include "engine/app/Input.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Quads.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphic/Graphic.h"
#include "engine/ui/layout/Rectangle.h"

namespace Korvane {

// The light on silver, which follows the mouse or the finger: what of it falls into this rectangle.
class FoilSheen : public Graphic {
    OBJECT(FoilSheen)

    Ref<Picture> picture;  // in its own size

    void Draw(const Engine::View& view, const Matrix& toWorld, Color shade) override {
        const auto finger = Canvas::ScreenToLocal(*sceneObject, Input::GetPointer());
        if (!finger) return;
        const Rect place = GetRectangle().GetPlacedRect(), uv = picture->GetUV();
        const Vector2 size = picture->GetSize(), low = *finger - size * 0.5f;
        const Rect light{low.x, low.y, size.x, size.y};
        if (!light.Overlaps(place)) return;
        const float left = std::max(place.x, light.x), right = std::min(place.Right(), light.Right()),
                    bottom = std::max(place.y, light.y), top = std::min(place.Top(), light.Top());
        // Texture per unit of the picture, so that a cut light keeps its scale. The second
        // coordinate counts from the top edge while y runs upwards: with the upper 30 units cut
        // off, the texture is read from 30 * unit.y on.
        const Vector2 unit{uv.width / size.x, uv.height / size.y};
        Quads(view.painter)
            .Add(picture->texture.Get(), view.toPixels * toWorld, {left, bottom, right - left, top - bottom},
                 {uv.x + (left - light.x) * unit.x, uv.y + (light.Top() - top) * unit.y, (right - left) * unit.x,
                  (top - bottom) * unit.y},
                 shade * color);
    }
};
DESCRIBE(FoilSheen, Graphic, FIELDS(picture))

}
