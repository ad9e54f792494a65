#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

// What scene objects can't do by themselves.
namespace RedoDoror::RedoDororSceneObject {

// The child keeps its place relative to its parent.
inline SceneObject& AddChild(SceneObject& parent, SceneObject& child) {
    child.SetParent(&parent, false);
    return child;
}
inline SceneObject& AddChild(SceneObject& parent, std::string name) {
    return SceneObject::Create(std::move(name), &parent);
}
inline SceneObject& CopyChild(SceneObject& parent, const SceneObject& child) { return Clone(child, &parent); }
// A copy of one that is hidden, which shows: beside it, or below another parent.
SceneObject& ShowCopy(const SceneObject& hidden, SceneObject* parent = nullptr);

// The top of its hierarchy, which may be itself.
SceneObject& GetRoot(SceneObject& object);

// At the end of the frame.
void DestroyChildren(SceneObject& object);
// They are gone from it at once.
void DestroyImmediateChildren(SceneObject& object);
void DestroyImmediate(SceneObject& object);

// Each descendant, depth first.
void Visit(const SceneObject& object, const std::function<void(SceneObject&)>& visitor);

}
