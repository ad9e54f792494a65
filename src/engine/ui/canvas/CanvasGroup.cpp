#include "engine/ui/canvas/CanvasGroup.h"

namespace Engine {

namespace {

void TellBelow(const SceneObject& object) {
    EachUiComponent(object, [](UiComponent& part) { part.OnGroupsChanged(); });
    for (size_t i = 0; i < object.GetChildren().size(); ++i) TellBelow(*object.GetChildren()[i]);
}

// Calls visit for each group that counts, from the nearest up, until it returns false.
template <class F>
void EachGroup(const SceneObject& object, F&& visit) {
    for (const SceneObject* at = &object; at; at = at->GetParent())
        for (const auto& component : at->GetComponents())
            if (const CanvasGroup* group = component->Cast<CanvasGroup>(); group && group->IsEnabled())
                if (!visit(*group) || group->ignoresAbove) return;
}

}

void CanvasGroup::SetInteractable(bool value) {
    if (interactable == value) return;
    interactable = value;
    Tell();
}

void CanvasGroup::Tell() const { TellBelow(*sceneObject); }

bool CanvasGroup::AllowsInput(const SceneObject& object) {
    bool allowed = true;
    EachGroup(object, [&](const CanvasGroup& group) { return allowed = group.interactable; });
    return allowed;
}

float CanvasGroup::GetAlpha(const SceneObject& object) {
    float alpha = 1;
    EachGroup(object, [&](const CanvasGroup& group) { return alpha *= group.alpha, true; });
    return alpha;
}

DESCRIBE(CanvasGroup, UiComponent, FIELDS(alpha, interactable, blocksPointer, ignoresAbove),
         OPERATIONS(SetInteractable))

}
