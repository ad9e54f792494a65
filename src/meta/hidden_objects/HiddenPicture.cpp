/*
 * Builds the picture of a stage from copies of one template, finds the thing under a tap, and lets
 * the picture be moved and enlarged. Lay places everything from the back to the front and keeps it
 * in two lists: one of all copies, for clearing, and one of the things by their number. Dragging
 * and enlarging both end in Put, which keeps the edges of the picture from coming inside its place
 * and reports the move.
 */
#include "meta/hidden_objects/HiddenPicture.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"

namespace Korvane {

DESCRIBE_RECORD(HiddenThing, FIELDS(picture, at, size, turn, tint, behind))
DESCRIBE_RECORD(HiddenScenery, FIELDS(picture, at, size))
DESCRIBE(HiddenStage, Asset, FIELDS(backdrop, scenery, objects, drifting, music))

namespace {

// How far a thing of a size can be tapped beyond its edges.
float GetMargin(float size) {
    constexpr float SMALL = 40, LARGE = 100, MOST = 14;
    return MOST * std::clamp((LARGE - size) / (LARGE - SMALL), 0.0f, 1.0f);
}

}

SceneObject& HiddenPicture::Place(Picture* picture, Vector2 at, Vector2 size) {
    SceneObject& placed = Clone(*thing, thing->GetParent(), [&](SceneObject& made) {
        made.Get<Image>()->SetPicture(picture);
        made.Get<Rectangle>()->SetSizeDelta(size);
        made.Get<Rectangle>()->SetAnchoredPosition(at);
        made.SetActive(true);
    });
    // Kept so that the next Lay can destroy it.
    pieces.push_back(&placed);
    return placed;
}

void HiddenPicture::Lay(const HiddenStage& stage, size_t mostThings) {
    for (const Ref<SceneObject>& piece : pieces) Destroy(piece);
    pieces.clear();
    things.clear();
    // Sized before anything is placed, as LayBehind fills it by index and takes its length as the
    // limit.
    things.resize(std::min(stage.objects.size(), mostThings));
    backdrop->Get<Image>()->SetPicture(stage.backdrop);
    for (int piece = 1; piece <= std::ssize(stage.scenery); ++piece) {
        // Things come just before the scenery that covers them, since later copies are drawn over
        // earlier ones. With two pieces the order is: behind 1, piece 1, behind 2, piece 2, and at
        // last those with 0, which nothing covers.
        LayBehind(stage, piece);
        const HiddenScenery& each = stage.scenery[piece - 1];
        Place(each.picture, each.at, each.size);
    }
    LayBehind(stage, 0);
}

void HiddenPicture::LayBehind(const HiddenStage& stage, int piece) {
    for (size_t i = 0; i < things.size(); ++i) {
        const HiddenThing& each = stage.objects[i];
        if (each.behind != piece) continue;
        SceneObject& made = Place(each.picture, each.at, {each.size, each.size});
        made.transform.rotation = Quaternion::Angles({0, 0, each.turn});
        made.Get<Image>()->color = each.tint;
        made.name = std::to_string(i + 1);
        things[i] = &made;
    }
}

SceneObject* HiddenPicture::GetThing(int index) const {
    return index >= 1 && index <= std::ssize(things) ? things[index - 1].Get() : nullptr;
}

bool HiddenPicture::IsInView(int index) const {
    const SceneObject* const each = GetThing(index);
    if (!each) return false;
    const Vector2 place = Canvas::LocalToScreen(*each, {});
    const Screen& screen = Screen::Current();
    return place.x >= 0 && place.y >= 0 && place.x <= static_cast<float>(screen.width) &&
           place.y <= static_cast<float>(screen.height);
}

int HiddenPicture::FindAt(Vector2 screen, std::span<const int> wanted) const {
    struct Found {
        bool isWanted = false;
        float distance = 1;  // to its middle, as a part of that to its edge
        int index = 0;
    } best;
    for (int index = 1; index <= std::ssize(things); ++index) {
        const SceneObject* const each = GetThing(index);
        // Passes over things that are gone or have been moved to another parent.
        if (!each || each->GetParent() != thing->GetParent()) continue;
        const auto place = Canvas::ScreenToLocal(*each, screen);
        if (!place) continue;
        const float size = each->Get<Rectangle>()->GetSize().x;
        // Measured as a square: a thing of 40 reaches 20 + 14 = 34, so a tap 17 from its middle
        // gives 0.5, and one beyond 34 misses.
        const float distance = std::max(std::abs(place->x), std::abs(place->y)) / (size / 2 + GetMargin(size));
        const bool isWanted = std::ranges::find(wanted, index) != wanted.end();
        // A wanted thing beats an unwanted one at any distance; among equals the nearer wins, and
        // on a tie the earlier.
        if (distance > 1 || isWanted < best.isWanted) continue;
        if (isWanted > best.isWanted || distance < best.distance) best = {isWanted, distance, index};
    }
    return best.index;
}

void HiddenPicture::OnDrag(PointerEvent& event) {
    const SceneObject& parent = *sceneObject->GetParent();
    // Both ends are converted to the parent's units, in which the position is set, so that the
    // picture keeps up with the pointer.
    const auto from = Canvas::ScreenToLocal(parent, event.place - event.delta),
               to = Canvas::ScreenToLocal(parent, event.place);
    if (from && to) Put(Get<Rectangle>()->GetAnchoredPosition() + *to - *from);
}

void HiddenPicture::Enlarge(Vector2 screen, float by) {
    const auto place = Canvas::ScreenToLocal(*sceneObject->GetParent(), screen);
    if (!place) return;
    const Vector2 middle = Get<Rectangle>()->GetAnchoredPosition();
    const float before = std::exchange(scale, std::clamp(scale + by, 1.0f, 2.0f));
    sceneObject->transform.scale = {scale, scale, 1};
    // Enlarging from 1 to 1.5 around 100 moves the middle from 0 to 100 - 150 = -50, and the point
    // at 100 stays. The scale after clamping counts, so at the limit nothing shifts.
    Put(*place + (middle - *place) * (scale / before));
}

// As the scale is at most 2, taking 1 away always ends at 1, where Put allows only the centre; the
// place given doesn't matter.
void HiddenPicture::ShowWhole() { Enlarge({}, -1); }

void HiddenPicture::Put(Vector2 middle) {
    // Half of what sticks out: a width of 1280 at scale 2 may move 640 to either side.
    const Vector2 play = Get<Rectangle>()->GetSize() * ((scale - 1) / 2);
    Get<Rectangle>()->SetAnchoredPosition(
        {std::clamp(middle.x, -play.x, play.x), std::clamp(middle.y, -play.y, play.y)});
    onMoved();
}

DESCRIBE(HiddenPicture, InputComponent, FIELDS(backdrop, thing))

}
