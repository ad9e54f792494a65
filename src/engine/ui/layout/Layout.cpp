/*
 * Collects the topmost objects whose arrangement is out of date and arranges each with what lies
 * below it. Mark fills one list while Run works through another, so what changes during a round is
 * dealt with in the next. Components that asked to be told hear of it after the last round.
 */
#include "engine/ui/layout/Layout.h"

#include "engine/base/Temporarily.h"

namespace Engine {

namespace {

// Rounds of a run. Rectangles that never agree go on in the next frame instead of holding up this one.
constexpr int ROUNDS = 8;

std::vector<Ref<Rectangle>> marked, arranged;
std::vector<Ref<UiComponent>> listeners, told;
const SceneObject* current = nullptr;  // being arranged: what changes by that needs no other run

bool Has(const SceneObject& object, unsigned hooks) {
    for (const auto& component : object.GetComponents())
        if (component->IsActive() && component->GetClass().hooks & hooks) return true;
    return false;
}

}

bool Layout::running = false;

// Climbs as long as each parent arranges its children, since a new size below may move everything
// up to there. A label in a row in a column marks the column.
void Layout::Mark(const SceneObject& changed) {
    const SceneObject* top = Has(changed, UiComponent::Fits | UiComponent::Arranges) ? &changed : nullptr;
    for (const SceneObject* above = changed.GetParent(); above && Has(*above, UiComponent::Arranges);
         above = above->GetParent())
        top = above;
    if (!top || top == current) return;
    Rectangle* rectangle = top->Get<Rectangle>();
    // The flag keeps a rectangle from being listed twice. Run clears it before arranging, so that
    // a later change can list it again for the next round.
    if (!rectangle || std::exchange(rectangle->marked, true)) return;
    marked.emplace_back(rectangle);
}

void Layout::Run() {
    if (running) return;
    running = true;
    for (int round = 0; round < ROUNDS && !marked.empty(); ++round) {
        arranged.swap(marked);
        for (const Ref<Rectangle>& rectangle : arranged)
            if (rectangle) {
                rectangle->marked = false;
                Run(*rectangle->sceneObject);
            }
        arranged.clear();
    }
    // Swapped out first, so that a component that asks again in OnLaidOut waits for the next run.
    // A call of Run from there returns at once, as running is still set.
    told.swap(listeners);
    for (const Ref<UiComponent>& component : told)
        if (component && !component->sceneObject->IsDestroyed()) Guarded(*component, [&] { component->OnLaidOut(); });
    told.clear();
    running = false;
}

void Layout::Run(SceneObject& object) {
    const Temporarily arranging(current, &object);
    // All widths below come before any height, because heights such as that of wrapped text depend
    // on them.
    Arrange(object, Axis::Horizontal);
    Arrange(object, Axis::Vertical);
}

void Layout::Arrange(SceneObject& object, Axis axis) {
    if (!object.IsActiveInScene() || object.IsDestroyed() || !Has(object, UiComponent::Fits | UiComponent::Arranges))
        return;
    // From the top down: the object's own length has to be settled before it hands out room, and
    // the children's before they do the same.
    EachUiComponent(object, [&](UiComponent& part) { part.Fit(axis); });
    EachUiComponent(object, [&](UiComponent& part) { part.Arrange(axis); });
    for (size_t i = 0; i < object.GetChildren().size(); ++i) Arrange(*object.GetChildren()[i], axis);
}

void Layout::TellWhenDone(UiComponent& component) {
    if (std::find(listeners.begin(), listeners.end(), &component) == listeners.end())
        listeners.emplace_back(&component);
}

Lengths Layout::GetLengths(const SceneObject& object, Axis axis) {
    Lengths all;
    int priorities[3] = {INT_MIN, INT_MIN, INT_MIN};
    for (const auto& component : object.GetComponents()) {
        const UiComponent* part = component->Cast<UiComponent>();
        if (!part || !part->IsActive()) continue;
        const Lengths own = part->GetLengths(axis);
        const int priority = part->GetLayoutPriority();
        const auto take = [&](float Lengths::* length, int& highest) {
            // Each length is decided by itself: the highest priority wins, and the larger value
            // among equals. Preferred lengths of 80 at priority 0 and 50 at priority 1 give 50,
            // but 80 if both have priority 1. A negative length says nothing and leaves the lower
            // priorities their turn.
            if (own.*length < 0 || priority < highest) return;
            all.*length = priority > highest ? own.*length : std::max(all.*length, own.*length);
            highest = priority;
        };
        take(&Lengths::min, priorities[0]);
        take(&Lengths::preferred, priorities[1]);
        take(&Lengths::flexible, priorities[2]);
    }
    return all;
}

}
