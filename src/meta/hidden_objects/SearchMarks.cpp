/*
 * Shows short effects over the picture by cloning children that serve as patterns. Make places the
 * clone and either plans its end or leaves that to the caller. TakeOut and LookCloser run over
 * several frames and destroy the lasting marks they made.
 */
#include "meta/hidden_objects/SearchMarks.h"

#include "core/math/TweenUtils.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/Rectangle.h"
#include "events/AsyncActionUtils.h"
#include "meta/hidden_objects/HiddenPicture.h"

namespace Korvane {

Ref<SceneObject> SearchMarks::Make(std::string_view name, Vector2 screen, bool lasts) {
    SceneObject& mark = Clone(*sceneObject->FindChild(name), sceneObject, [&](SceneObject& made) {
        // A place that can't be converted falls back to the origin.
        made.transform.position = Canvas::ScreenToLocal(*sceneObject, screen).value_or(Vector2());
        made.SetActive(true);
    });
    if (!lasts) AsyncActionUtils::DelayedDestroy(this, 0.9f, &mark);
    return &mark;
}

void SearchMarks::KeepInside(SceneObject& mark) const {
    constexpr float MARGIN = 8;
    const Rect room = Ref(Get<Rectangle>())->GetRect();
    const float half = Ref(mark.GetBelow<Label>())->GetLengths(Axis::Horizontal).preferred / 2 + MARGIN;
    float& place = mark.transform.position.x;
    // The upper bound is raised to the lower one, since clamp needs them in order. In a room from
    // 0 to 100, a half width of 60 gives 60 for both, and the text keeps its left margin.
    place = std::clamp(place, room.x + half, std::max(room.x + half, room.Right() - half));
}

Routine SearchMarks::TakeOut(Ref<SceneObject> thing, Ref<SceneObject> goal) {
    constexpr float SECONDS = 0.45f;
    const Vector2 place = Canvas::LocalToScreen(*thing, {});
    const Ref glow = Make("Glow", place, true);
    thing->SetParent(sceneObject);
    thing->Get<Image>()->color = {};
    Make("Found", place);
    for (float part = 0; part < 1;) {
        // Capped at 1, so the last step ends upright and at exactly 1.3 times the size, however
        // long the frame was.
        part = std::min(part + World::Current().clock.delta / SECONDS, 1.0f);
        thing->transform.rotation = Quaternion::Angles({0, 0, 360 * (1 - part)});
        const float size = 1 + 0.3f * part;
        thing->transform.scale = {size, size, 1};
        co_await NextFrame();
    }
    Destroy(glow);
    co_await AsyncActionUtils::ApplyMovement(this, thing, thing->WorldPosition(), goal->WorldPosition(), 0.5f,
                                             TweenUtils::VectorTweenCollectMove);
    Destroy(thing);
}

Routine SearchMarks::LookCloser(Ref<HiddenPicture> picture, Vector2 screen) {
    constexpr float MORE = 0.8f, SECONDS = 0.35f;
    const Ref lens = Make("Lens", screen, true);
    for (float passed = 0; passed < SECONDS; passed += World::Current().clock.delta) {
        // Each frame hands over its share of the time, so the sum comes to about 0.8 at any frame
        // rate, or a little more through the last frame.
        picture->Enlarge(screen, MORE * World::Current().clock.delta / SECONDS);
        co_await NextFrame();
    }
    co_await Seconds(1.2f);
    picture->ShowWhole();
    Destroy(lens);
}

DESCRIBE(SearchMarks, Component)

}
