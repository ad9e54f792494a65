/*
 * Joins the rules of the canvas groups that count for an object, and tells the components below a
 * group when its rules change. GetRules caches nothing and walks up from the object on each call,
 * nearest group first. Tell goes down the whole tree instead, so that those who keep an answer ask
 * again.
 */
#include "engine/ui/canvas/CanvasGroup.h"

namespace Engine {

namespace {

void TellBelow(const SceneObject& object) {
    EachUiComponent(object, [](UiComponent& part) { part.OnGroupsChanged(); });
    for (size_t i = 0; i < object.GetChildren().size(); ++i) TellBelow(*object.GetChildren()[i]);
}

}

void CanvasGroup::SetInteractable(bool value) {
    if (interactable == value) return;
    interactable = value;
    Tell();
}

void CanvasGroup::StopReacting(bool looksAsBefore) {
    if (!interactable) return;
    // Set first, as SetInteractable tells the components at once and they read it through
    // GetRules.
    keepsLook = looksAsBefore;
    SetInteractable(false);
}

void CanvasGroup::Tell() const { TellBelow(*sceneObject); }

CanvasGroup::Rules CanvasGroup::GetRules(const SceneObject* object) {
    Rules rules;
    for (; object; object = object->GetParent())
        for (const auto& component : object->GetComponents()) {
            const CanvasGroup* group = component->Cast<CanvasGroup>();
            if (!group || !group->IsEnabled()) continue;
            // Alphas multiply: 0.5 under 0.5 gives 0.25.
            rules.alpha *= group->alpha;
            rules.interactable &= group->interactable;
            rules.looksInteractable &= group->interactable || group->keepsLook;
            rules.blocksPointer &= group->blocksPointer;
            rules.isDeaf |= group->isDeaf;
            // Ends the walk at once, even for groups that come later on the same object.
            if (group->ignoresAbove) return rules;
        }
    return rules;
}

DESCRIBE(CanvasGroup, UiComponent, FIELDS(alpha, interactable, blocksPointer, ignoresAbove),
         OPERATIONS(SetInteractable))

}
