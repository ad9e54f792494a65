/*
 * Builds the tree of elements from the scene objects and finds elements in it by path.
 * UpdateContext scans the scene objects below an element and gives what it finds to
 * AddContextElement, which derived classes use to store it, then lets each found element do the
 * same for its own part.
 */
#include "ui/context/ContextElement.h"

#include "engine/object/SceneObject.h"

namespace RedoDoror {

const std::string& ContextElement::ContextName() const { return sceneObject->name; }

ContextElement* ContextElement::Root() {
    ContextElement* root = this;
    while (root->parent) root = root->parent;
    return root;
}

void ContextElement::DestroyElement() { Destroy(*sceneObject); }

ContextElement* ContextElement::FindWithFullName(std::string_view fullName) {
    ContextElement* found = this;
    // "Rows/Row" looks for "Rows" at 0 to 4, then for "Row" at 5 to 8, and ends as begin becomes
    // 9. An empty path or a final '/' looks for an empty name.
    for (size_t begin = 0; found && begin <= fullName.size();) {
        const size_t end = std::min(fullName.find(SPLIT_CHARACTER, begin), fullName.size());
        found = found->Find(fullName.substr(begin, end - begin), false);
        begin = end + 1;
    }
    return found;
}

void ContextElement::UpdateContext(bool forceUpdate) {
    if (!dirty && !forceUpdate) return;
    if (forceUpdate) ForgetChildren();
    if (!IsLeaf()) Scan(*sceneObject, forceUpdate);
    dirty = false;
}

void ContextElement::Scan(const SceneObject& searchObject, bool forceUpdate) {
    for (const auto& child : searchObject.GetChildren()) {
        // A destroyed scene object can still be in the list.
        if (child->IsDestroyed()) continue;
        ContextElement* const element = child->Get<ContextElement>();
        if (!element) {
            // Passes through a scene object without an element: what is below it becomes a direct
            // child of this one.
            Scan(*child, forceUpdate);
        } else if (!element->IsRoot()) {
            AddContextElement(*element);
            element->UpdateContext(forceUpdate);
        }
    }
}

DESCRIBE(ContextElement, Component)

namespace {

// Hides all that is below it from the elements above.
class ContextIgnoreGroup : public ContextElement {
    OBJECT(ContextIgnoreGroup)

    bool IsRoot() const override { return true; }
    bool IsLeaf() const override { return true; }
};
DESCRIBE(ContextIgnoreGroup, ContextElement)

}

}
