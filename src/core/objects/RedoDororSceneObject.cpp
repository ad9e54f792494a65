/*
 * Copies, destroys and walks through parts of the scene hierarchy.
 */
#include "core/objects/RedoDororSceneObject.h"

namespace RedoDoror {

SceneObject& RedoDororSceneObject::ShowCopy(const SceneObject& hidden, SceneObject* parent) {
    SceneObject& copy = Clone(hidden, parent ? parent : hidden.GetParent());
    copy.SetActive(true);
    return copy;
}

SceneObject& RedoDororSceneObject::GetRoot(SceneObject& object) {
    SceneObject* root = &object;
    while (root->GetParent()) root = root->GetParent();
    return *root;
}

void RedoDororSceneObject::DestroyChildren(SceneObject& object) {
    // Destroy takes effect at the end of the frame, so the list isn't changed while the loop goes
    // through it.
    for (const auto& child : object.GetChildren()) Destroy(*child);
}

void RedoDororSceneObject::DestroyImmediateChildren(SceneObject& object) {
    while (!object.GetChildren().empty()) DestroyImmediate(*object.GetChildren().front());
}

void RedoDororSceneObject::DestroyImmediate(SceneObject& object) {
    // Its memory stays until the end of the frame: one of its hooks may be running.
    object.SetActive(false);
    // Leaving the parent at once is what ends the loop in DestroyImmediateChildren, which waits
    // for the list to become empty.
    if (object.GetParent()) object.SetParent(nullptr, false);
    Destroy(object);
}

void RedoDororSceneObject::Visit(const SceneObject& object, const std::function<void(SceneObject&)>& visitor) {
    // By index: the visitor may add children.
    for (size_t i = 0; i < object.GetChildren().size(); ++i) {
        // Refers to the object and not to its slot, so it still holds when the visitor's additions
        // move the list. Children added below it are visited too, since the visitor runs before
        // the descent.
        SceneObject& child = *object.GetChildren()[i];
        visitor(child);
        Visit(child, visitor);
    }
}

}
