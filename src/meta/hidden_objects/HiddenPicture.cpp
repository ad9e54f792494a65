#include "meta/hidden_objects/HiddenPicture.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"

namespace Korvane {

DESCRIBE_RECORD(HiddenThing, FIELDS(picture, at, size, turn))
DESCRIBE_RECORD(HiddenLedge, FIELDS(at, length))
DESCRIBE(HiddenStage, Asset, FIELDS(backdrop, ledge, ledges, objects))

namespace {

SceneObject& Place(const SceneObject& original, Picture* picture, Vector2 at, Vector2 size, float turn = 0) {
    return Clone(original, original.GetParent(), [&](SceneObject& made) {
        made.transform.rotation = Quaternion::Angles({0, 0, turn});
        made.Get<Image>()->SetPicture(picture);
        made.Get<Rectangle>()->SetSizeDelta(size);
        made.Get<Rectangle>()->SetAnchoredPosition(at);
        made.SetActive(true);
    });
}

}

void HiddenPicture::Lay(const HiddenStage& stage) {
    backdrop->Get<Image>()->SetPicture(stage.backdrop);
    for (const HiddenLedge& each : stage.ledges)
        Place(*ledge, stage.ledge, each.at, {each.length, ledge->Get<Rectangle>()->GetSize().y});
    for (const HiddenThing& each : stage.objects) {
        SceneObject& made = Place(*thing, each.picture, each.at, {each.size, each.size}, each.turn);
        things.push_back(&made);
        made.name = std::to_string(things.size());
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
    int found = 0;
    for (int index = 1; index <= std::ssize(things); ++index) {
        const SceneObject* const each = GetThing(index);
        if (!each || each->GetParent() != thing->GetParent()) continue;
        const auto place = Canvas::ScreenToLocal(*each, screen);
        if (!place || !each->Get<Rectangle>()->GetRect().Contains(*place)) continue;
        if (std::ranges::find(wanted, index) != wanted.end()) return index;
        found = index;
    }
    return found;
}

void HiddenPicture::OnDrag(PointerEvent& event) {
    const SceneObject& parent = *sceneObject->GetParent();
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
    Put(*place + (middle - *place) * (scale / before));
}

void HiddenPicture::ShowWhole() { Enlarge({}, -1); }

void HiddenPicture::Put(Vector2 middle) {
    const Vector2 play = Get<Rectangle>()->GetSize() * ((scale - 1) / 2);
    Get<Rectangle>()->SetAnchoredPosition(
        {std::clamp(middle.x, -play.x, play.x), std::clamp(middle.y, -play.y, play.y)});
    onMoved();
}

DESCRIBE(HiddenPicture, InputComponent, FIELDS(backdrop, ledge, thing))

}
