/*
 * Turns the frame's input events into hook calls on scene objects. Run takes them in order: keys
 * go to TypeKey, while a pointer's event first passes Move, which finds what is under it, and then
 * reaches Press, Drag, LetGo or the scroll hook. Between events a Pointer remembers who has the
 * press, the drag and the click. FindTaker looks upwards from the hit object for a taker, and Send
 * calls the hook on that one object without climbing further.
 */
#include "engine/ui/pointer/InputRouter.h"

#include "engine/app/Screen.h"
#include "engine/object/Guard.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/layout/Rectangle.h"
#include "engine/ui/pointer/Hit.h"

namespace Engine {

namespace {

using Taken = InputComponent::Taken;

// Makes Each skip the question of which hooks a class overrides. Release, enter and exit need it,
// for they have no bit of their own in Taken.
constexpr unsigned ANY = ~0u;

constexpr float DOUBLE_CLICK = 0.3f;  // seconds between its presses, at most

struct Pointer {
    PointerEvent event;
    Ref<SceneObject> lastTaker;  // of its last press
    // Begins at the limit, so that a pointer's first press isn't held for the second one of a
    // double click.
    float sincePress = DOUBLE_CLICK;
    bool dragging = false;
    bool reaches = false;      // when the press began, canvas groups let it through
    Ref<SceneObject> clicked;  // what takes the click if the pointer is let go over it
    std::vector<Ref<SceneObject>> entered;
};

std::vector<Pointer> pointers;
int pointersWorld = 0;  // whose objects they know
Ref<SceneObject> selected;
bool backPressed = false;

Pointer& Find(int number) {
    for (Pointer& pointer : pointers)
        if (pointer.event.pointer == number) return pointer;
    // A new entry may move the others, so a reference to a Pointer holds only until an unknown
    // number is asked for.
    pointers.emplace_back().event.pointer = number;
    return pointers.back();
}

template <class F>
void Each(SceneObject* object, unsigned events, F&& call) {
    // What is to go at the end of the frame hears no second click in it.
    if (!object || object->IsDestroyed()) return;
    // By index and with the size asked anew, since a hook may change the list of components while
    // it is walked.
    for (size_t i = 0; i < object->GetComponents().size(); ++i)
        if (InputComponent* component = object->GetComponents()[i]->Cast<InputComponent>())
            if (component->IsActive() && (events == ANY || component->Takes(events)))
                Guarded(*component, [&] { call(*component); });
}

// Tells the objects that the pointer came onto or left.
void Hover(Pointer& pointer, SceneObject* target) {
    // Leaving comes before entering, and common parents hear nothing: from one child of a panel to
    // another, the first child gets OnExit, the second OnEnter, and the panel stays in the list.
    pointer.event.target = target;
    auto& entered = pointer.entered;
    const auto isOver = [&](const SceneObject* object) {
        for (const SceneObject* at = target; at; at = at->GetParent())
            if (at == object) return true;
        return false;
    };
    for (size_t i = 0; i < entered.size();) {
        if (isOver(entered[i])) {
            ++i;
            continue;
        }
        const Ref<SceneObject> left = entered[i];
        // Taken out before the call, so that the list is already right when the handler runs. The
        // index stays, as the next entry has moved into its place.
        entered.erase(entered.begin() + static_cast<std::ptrdiff_t>(i));
        InputRouter::Send(left, ANY, &InputComponent::OnExit, pointer.event);
    }
    for (SceneObject* at = target; at; at = at->GetParent()) {
        if (std::find(entered.begin(), entered.end(), at) != entered.end()) continue;
        entered.emplace_back(at);
        InputRouter::Send(at, ANY, &InputComponent::OnEnter, pointer.event);
    }
}

void Move(Pointer& pointer, Vector2 place) {
    pointer.event.delta = place - pointer.event.place;
    pointer.event.place = place;
    const auto hits = HitSource::FindAll(place);
    Hover(pointer, hits.empty() ? nullptr : hits.front().object);
}

void Release(Pointer& pointer) {
    // Goes to all active components of the pressed object, also when it took the press just for
    // its click. The hook still finds itself in the event's pressed field, which is emptied
    // afterwards.
    InputRouter::Send(pointer.event.pressed, ANY, &InputComponent::OnRelease, pointer.event);
    pointer.event.pressed = nullptr;
}

// Ends a press that the player can't mean any more.
void Withdraw(Pointer& pointer) {
    // Without a click taker, letting go later does nothing more to the object. The flag is up just
    // for the OnRelease call, and a drag that the pointer has goes on.
    pointer.clicked = nullptr;
    pointer.event.cancelled = true;
    Release(pointer);
    pointer.event.cancelled = false;
}

// A taker of presses wins over a nearer one of clicks: with a button that takes only clicks in a
// panel that takes presses, the panel is pressed, yet the button may get the click.
SceneObject* FindPressed(SceneObject* target) {
    SceneObject* const pressed = InputRouter::FindTaker(target, Taken::Press);
    return pressed ? pressed : InputRouter::FindTaker(target, Taken::Click);
}

void Press(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    // The grab goes out before all else, because its handler may set the event's cancelled flag to
    // keep the press for itself. The exchange below reads that flag and lowers it again.
    event.dragged = InputRouter::FindTaker(event.target, Taken::Drag);
    InputRouter::Send(event.dragged, Taken::Drag, &InputComponent::OnGrab, event);
    // A press that has only stopped what was moving there reaches nothing else.
    if (!std::exchange(event.cancelled, false) && InputRouter::IsMeant(event.target, event.place, event.pointer)) {
        // Without a taker this selects null, so a press on an empty place takes the selection
        // away.
        InputRouter::Select(InputRouter::FindTaker(event.target, Taken::Select));
        pointer.clicked = InputRouter::FindTaker(event.target, Taken::Click);
        pointer.lastTaker = event.pressed = FindPressed(event.target);
        // Run withdraws a press only if groups let it through at the start; one that began on a
        // blocked object isn't ended for being blocked.
        pointer.reaches = event.pressed && CanvasGroup::AllowsInput(*event.pressed);
        pointer.sincePress = 0;
    }
    // Set after IsMeant, which measures the distance from the place of the press before. A refused
    // press moves this place too, but leaves sincePress running.
    event.pressPlace = event.place;
    InputRouter::Send(event.pressed, Taken::Press, &InputComponent::OnPress, event);
}

void Drag(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    if (!event.dragged) return;
    if (!pointer.dragging) {
        // With a threshold of 10, a way of 6 pixels across and 8 up has length 10 and begins the
        // drag.
        if (Length(event.place - event.pressPlace) < static_cast<float>(InputRouter::dragThreshold)) return;
        pointer.dragging = true;
        // A drag gives no click, and the next press shall not count as the second of a double
        // click, however soon it comes.
        pointer.clicked = pointer.lastTaker = nullptr;
        pointer.sincePress = DOUBLE_CLICK;
        // What was only touched on the way to the drag lets go.
        if (event.pressed != event.dragged) Release(pointer);
        InputRouter::Send(event.dragged, Taken::Drag, &InputComponent::OnDragBegin, event);
    }
    InputRouter::Send(event.dragged, Taken::Drag, &InputComponent::OnDrag, event);
}

void LetGo(Pointer& pointer, bool cancelled) {
    PointerEvent& event = pointer.event;
    // The hooks run in a fixed order: release, then either drop and drag end, or the click. A
    // cancelled pointer gets neither drop nor click, but a drag still gets its end.
    const Ref<SceneObject> clicked = std::exchange(pointer.clicked, nullptr);
    event.cancelled = cancelled;
    Release(pointer);
    if (pointer.dragging) {
        SceneObject* under = InputRouter::FindTaker(event.target, Taken::Drop);
        if (!cancelled) InputRouter::Send(under, Taken::Drop, &InputComponent::OnDrop, event);
        InputRouter::Send(event.dragged, Taken::Drag, &InputComponent::OnDragEnd, event);
    } else if (!cancelled && clicked && InputRouter::FindTaker(event.target, Taken::Click) == clicked) {
        // What counts is the taker and not the object hit: a pointer that slid from a button's
        // label to its icon still clicks the button.
        InputRouter::Send(clicked, Taken::Click, &InputComponent::OnClick, event);
    }
    pointer.dragging = event.cancelled = false;
    event.dragged = nullptr;
    // A cancelled pointer is over nothing any more, so those it had entered get their OnExit.
    // After a normal release it stays where it is.
    if (cancelled) Hover(pointer, nullptr);
}

// Asks those on top first, wherever pointers are. Returns whether one took it.
bool GoBack() {
    struct Taker {
        InputComponent* component;
        Hit order;
        std::vector<int> path;  // in the hierarchy
    };
    std::vector<Taker> takers;
    for (InputComponent* component : World::Current().FindAll<InputComponent>()) {
        SceneObject& object = *component->sceneObject;
        if (!component->Takes(Taken::Back) || !CanvasGroup::AllowsInput(object)) continue;
        Taker& taker = takers.emplace_back(component, Canvas::GetOrder(object));
        for (const SceneObject* at = &object; at; at = at->GetParent())
            taker.path.insert(taker.path.begin(), at->GetIndex());
    }
    // In front comes first. Between equals the greater path wins, compared from the root: {0, 2}
    // comes before {0, 1}, and the child {0, 1, 0} before its parent {0, 1}.
    std::sort(takers.begin(), takers.end(), [](const Taker& a, const Taker& b) {
        return b.order.IsBehind(a.order) || (!a.order.IsBehind(b.order) && a.path > b.path);
    });
    // The takers were gathered beforehand, and a handler that refuses may still destroy others, so
    // each is checked again just before its turn.
    bool taken = false;
    for (const Taker& taker : takers)
        if (!taken && !taker.component->sceneObject->IsDestroyed())
            Guarded(*taker.component, [&] { taken = taker.component->OnBack(); });
    return taken;
}

// What a press on its middle would reach.
SceneObject* FindOverMiddle(const SceneObject& object) {
    const auto* const rectangle = object.Get<Rectangle>();
    if (!rectangle) return nullptr;
    const auto hits = HitSource::FindAll(Canvas::LocalToScreen(object, rectangle->GetRect().Center()));
    return hits.empty() ? nullptr : hits.front().object;
}

// The first object that takes keys and that a press there would reach.
SceneObject* FindField() {
    // The search upwards from what is hit must end at the object itself, so a label on top of a
    // field doesn't hide it, but a popup does.
    for (const InputComponent* component : World::Current().FindAll<InputComponent>()) {
        SceneObject& object = *component->sceneObject;
        if (component->Takes(Taken::Keys) && CanvasGroup::AllowsInput(object) &&
            InputRouter::FindTaker(FindOverMiddle(object), Taken::Keys) == &object)
            return &object;
    }
    return nullptr;
}

bool IsCovered(const SceneObject& object) {
    const SceneObject* at = FindOverMiddle(object);
    // Nothing hit means not covered, so a selected object without a rectangle keeps its keys. A
    // hit on the object or on something below it in the hierarchy is no cover either.
    if (!at) return false;
    while (at && at != &object) at = at->GetParent();
    return !at;
}

void TypeKey(const InputEvent& event) {
    // Who is covered, by a popup or a screen, has no keys until that closes.
    SceneObject* const reached =
        selected && CanvasGroup::AllowsInput(*selected) && !IsCovered(*selected) ? selected.Get() : nullptr;
    if (event.key == Key::Back) {
        // The back key goes to OnBack alone, even while a field has the keys. When it is held, its
        // repeats change nothing.
        if (!event.repeated) backPressed = !GoBack();
    } else if (SceneObject* taker = InputRouter::FindTaker(reached, Taken::Keys)) {
        // A taker of keys gets Tab, Enter and Space as well, so the moves below happen only when
        // nothing selected and reachable wants them.
        Each(taker, Taken::Keys, [&](InputComponent& component) { component.OnKey(event); });
    } else if (event.repeated) {
        return;
    } else if (event.key == Key::Tab) {
        if (SceneObject* const field = FindField()) InputRouter::Select(field);
    } else if (event.key == Key::Enter || event.key == Key::Space) {
        Each(InputRouter::FindTaker(reached, Taken::Submit), Taken::Submit,
             [](InputComponent& component) { component.OnSubmit(); });
    }
}

}

bool InputRouter::IsMeant(SceneObject* target, Vector2 place, int number) {
    if (target && CanvasGroup::IsDeaf(*target)) return false;
    const Pointer& pointer = Find(number);
    // One of three is enough: time has passed, the same object would be pressed, or the place is
    // far away. With a threshold of 10, a press 0.1 seconds later on another object is refused at
    // 15 pixels and accepted at 25.
    return pointer.sincePress >= DOUBLE_CLICK || pointer.lastTaker == FindPressed(target) ||
           Length(place - pointer.event.pressPlace) > 2 * static_cast<float>(dragThreshold);
}

void InputRouter::Renew(const SceneObject& object) {
    const auto holds = [&](const SceneObject* at) {
        while (at && at != &object) at = at->GetParent();
        return at != nullptr;
    };
    for (Pointer& pointer : pointers) {
        if (holds(pointer.event.pressed)) Withdraw(pointer);
        if (!holds(pointer.lastTaker)) continue;
        // An empty last taker matches no object that could be pressed, so for the next 0.3 seconds
        // a nearby press on the renewed object is refused.
        pointer.lastTaker = nullptr;
        pointer.sincePress = 0;
    }
}

void InputRouter::Run() {
    const World& world = World::Current();
    // The objects of another world are gone from the pointers' view, so presses, drags and hovers
    // are dropped without telling anyone.
    if (std::exchange(pointersWorld, world.number) != world.number) pointers.clear();
    // What came while a frame took long came at once for the player.
    for (Pointer& pointer : pointers) pointer.sincePress += std::min(world.clock.realDelta, 0.05f);
    // A popup that has opened over what is pressed takes it from the player.
    for (Pointer& pointer : pointers)
        if (const SceneObject* const pressed = pointer.event.pressed;
            pressed && pointer.reaches && !CanvasGroup::AllowsInput(*pressed))
            Withdraw(pointer);
    backPressed = false;
    // By index: a handler may push more.
    for (size_t i = 0; i < Input::GetEvents().size(); ++i) {
        // A copy, since a handler that pushes events may move the list's storage.
        const InputEvent event = Input::GetEvents()[i];
        switch (event.kind) {
        case InputEvent::Kind::KeyDown:
        case InputEvent::Kind::Text:
        case InputEvent::Kind::Draft: TypeKey(event); continue;
        case InputEvent::Kind::KeyUp: continue;
        default: break;
        }
        Pointer& pointer = Find(event.pointer);
        // Comes before the step for the kind, which relies on the target and the place being those
        // of this event.
        Move(pointer, event.place);
        switch (event.kind) {
        case InputEvent::Kind::PointerDown: Press(pointer); break;
        case InputEvent::Kind::PointerMove: Drag(pointer); break;
        case InputEvent::Kind::PointerUp: LetGo(pointer, false); break;
        case InputEvent::Kind::PointerCancel: LetGo(pointer, true); break;
        case InputEvent::Kind::Scroll:
            pointer.event.scroll = event.scroll;
            Send(FindTaker(pointer.event.target, Taken::Scroll), Taken::Scroll, &InputComponent::OnScroll,
                 pointer.event);
            break;
        default: break;
        }
    }
}

SceneObject* InputRouter::GetSelected() { return selected; }

void InputRouter::Select(SceneObject* object) {
    if (selected == object) return;
    // The new selection stands before the hooks run, so a handler that asks for it gets the new
    // one, and selecting it again ends at once. Both hooks go by the bit of OnSelect: a class that
    // overrides only OnDeselect hears nothing.
    const Ref<SceneObject> before = std::exchange(selected, object);
    Each(before, Taken::Select, [](InputComponent& component) { component.OnDeselect(); });
    Each(object, Taken::Select, [](InputComponent& component) { component.OnSelect(); });
}

bool InputRouter::IsPressing() {
    return std::ranges::any_of(pointers, [](const Pointer& pointer) { return bool(pointer.event.pressed); });
}

bool InputRouter::IsOverObject(int number) {
    return std::any_of(pointers.begin(), pointers.end(),
                       [&](const Pointer& pointer) { return pointer.event.pointer == number && pointer.event.target; });
}

bool InputRouter::IsBackPressed() { return backPressed; }

SceneObject* InputRouter::FindTaker(SceneObject* from, unsigned events) {
    // One matching bit is enough. Inactive components are passed over, so the event then finds a
    // taker further up.
    for (SceneObject* at = from; at; at = at->GetParent())
        for (const auto& component : at->GetComponents())
            if (component->IsActive() && component->GetClass().hooks & events) return at;
    return nullptr;
}

void InputRouter::Send(SceneObject* to, unsigned events, void (InputComponent::*hook)(PointerEvent&),
                       PointerEvent& event) {
    Each(to, events, [&](InputComponent& component) { (component.*hook)(event); });
}

}
