#pragma once

#include <functional>
#include <span>

#include "engine/object/Component.h"

namespace Engine {

class Scene;

// Where a scene object stands in its parent.
struct Transform {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale{1, 1, 1};

    Matrix ToParent() const { return Matrix::Placed(position, rotation, scale); }
    bool operator==(const Transform&) const = default;
};

// A thing in a scene: a place, components and children. Its parent owns it, a root its scene.
class SceneObject final : public Object {
    OBJECT(SceneObject)

    // At the end of the parent's children, or a root of the world's current scene.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);

    std::string Path() const override;
    ~SceneObject() override;

    std::string name;
    Transform transform;
    int layer = 0;  // from 0 to 31: cameras and bodies pick whom they heed by it

    bool IsActive() const { return active; }
    void SetActive(bool active);
    // Active with all above it.
    bool IsActiveInScene() const { return activeInScene; }
    // Marked to go at the end of the frame; searches pass it over.
    bool IsDestroyed() const { return destroyed; }

    SceneObject* GetParent() const { return parent; }
    Scene& GetScene() const;
    // Moves it to the end of the parent's children, or makes it a root. It stays where it is in the world unless told
    // to keep its place in the parent.
    void SetParent(SceneObject* newParent, bool keepWorldPlace = true);
    std::span<const std::unique_ptr<SceneObject>> GetChildren() const { return children; }
    int GetIndex() const;
    void SetIndex(int index);
    // Grows with every change of which objects and components are here and below, which of them are active, and in what
    // order they stand. Who keeps a list of them compares it to know when the list is old.
    uint32_t GetVersion() const { return version; }
    // Makes it a root that stays when another scene is opened.
    void KeepOnSceneLoad();

    // The descendant at a path of names: "Panel/Button". Null where there is none.
    SceneObject* Find(std::string_view path) const;
    // The first child of exactly that name, whatever stands in it.
    SceneObject* FindChild(std::string_view name) const;

    // Adds a component. What prepare sets is there before the component hears of anything.
    template <class T>
    T& Add(const std::function<void(T&)>& prepare = {}) {
        return static_cast<T&>(Add(T::StaticClass(), [&](Component& added) {
            if (prepare) prepare(static_cast<T&>(added));
        }));
    }
    Component& Add(const Class& type, const std::function<void(Component&)>& prepare = {});

    // The first component of a kind: here, here or above, here or below (depth first).
    template <class T>
    T* Get() const {
        for (const auto& component : components)
            if (!component->destroyed)
                if (T* found = component->Cast<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : &Add<T>();
    }
    template <class T>
    T* GetAbove() const {
        for (const SceneObject* at = this; at; at = at->parent)
            if (T* found = at->Get<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* GetBelow(bool includeInactive = false) const {
        T* first = nullptr;
        VisitBelow<T>(includeInactive, [&](T& found) { return first = &found, false; });
        return first;
    }
    template <class T>
    std::vector<T*> GetAllBelow(bool includeInactive = false) const {
        std::vector<T*> all;
        VisitBelow<T>(includeInactive, [&](T& found) { return all.push_back(&found), true; });
        return all;
    }
    // The same without a list, for as long as visit returns true.
    template <class T, class V>
    bool VisitBelow(bool includeInactive, V&& visit) const {
        if (destroyed || (!includeInactive && !active)) return true;
        if (!Visit<T>(visit)) return false;
        for (const auto& child : children)
            if (!child->VisitBelow<T>(includeInactive, visit)) return false;
        return true;
    }
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> all;
        Visit<T>([&](T& found) { return all.push_back(&found), true; });
        return all;
    }
    std::span<const std::unique_ptr<Component>> GetComponents() const { return components; }

    Matrix WorldMatrix() const;
    Vector3 WorldPosition() const { return WorldMatrix().origin; }
    void SetWorldPosition(Vector3 position);
    Quaternion WorldRotation() const;
    void SetWorldRotation(Quaternion rotation);

private:
    friend class Component;
    friend class World;
    friend class Scene;
    friend class Cloner;
    friend class SceneBuilder;
    friend void Destroy(SceneObject& object);

    // Outside the world until it joins it: nothing in it hears of anything while it is being built.
    explicit SceneObject(std::string name) : name(std::move(name)) {}
    SceneObject& AddDetached(std::unique_ptr<SceneObject> child);
    std::unique_ptr<SceneObject> LeaveParent();
    static SceneObject& Join(std::unique_ptr<SceneObject> object, SceneObject* parent, Scene& scene);
    void UpdateActivity();
    void TellChildrenChanged();
    void TellParentChanged();
    void CountChange();
    void MarkDestroyed();
    Component& AddUnprepared(const Class& type);
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;

    // Each call of visit returns whether to go on.
    template <class T, class V>
    bool Visit(V&& visit) const {
        for (size_t i = 0; i < components.size(); ++i)
            if (!components[i]->destroyed)
                if (T* found = components[i]->Cast<T>(); found && !visit(*found)) return false;
        return true;
    }

    bool active = true;
    bool activeInScene = false;
    bool destroyed = false;
    uint32_t version = 0;
    SceneObject* parent = nullptr;
    Scene* scene = nullptr;  // of a root that is in the world
    std::vector<std::unique_ptr<Component>> components;
    std::vector<std::unique_ptr<SceneObject>> children;
};

template <class T>
T* Component::Get() const {
    return sceneObject->Get<T>();
}

// Takes effect at the end of the frame. Until then the object works, but searches pass it over.
void Destroy(SceneObject& object);
void Destroy(Component& component);
// Nothing for an object that is gone.
inline void Destroy(SceneObject* object) {
    if (object) Destroy(*object);
}

// A copy of a scene object with all below it, as a child of the parent or a root. References within the original point
// into the copy; lists are its own.
// What prepare sets is there before the copy hears of anything.
SceneObject& Clone(const SceneObject& original, SceneObject* parent = nullptr,
                   const std::function<void(SceneObject&)>& prepare = {});

}
