/*
 * Holds the tree of scene objects, in which each parent owns its children and components, and a
 * root is owned by its scene. An object comes in through Join, which links it, counts the change
 * and then lets UpdateActivity run the hooks down the tree; LeaveParent takes it out again, still
 * whole. Cloning builds a detached tree, fills its fields and joins it last, so hooks meet
 * finished objects. Destroy only marks and hands over to the world, and the destructor does the
 * rest.
 */
#include "engine/object/SceneObject.h"

#include "engine/base/Temporarily.h"
#include "engine/object/CloneMap.h"
#include "engine/object/Guard.h"
#include "engine/object/World.h"

namespace Engine {

namespace {

template <class T>
int IndexOf(const std::vector<std::unique_ptr<T>>& owned, const T* wanted) {
    const auto found = std::find_if(owned.begin(), owned.end(), [&](const auto& each) { return each.get() == wanted; });
    return static_cast<int>(found - owned.begin());
}

}

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    return Join(std::unique_ptr<SceneObject>(new SceneObject(std::move(name))), parent, World::Current().GetScene());
}

SceneObject::~SceneObject() {
    // Children first, and the components from the last, so that each still finds what it was built on.
    while (!children.empty()) children.pop_back();
    while (!components.empty()) {
        // End comes first, as OnDestroy is virtual and reaches the derived class only while the
        // component is whole.
        components.back()->End();
        components.pop_back();
    }
}

std::string SceneObject::Path() const { return parent ? parent->Path() + "/" + name : name; }

Scene& SceneObject::GetScene() const {
    const SceneObject* root = this;
    while (root->parent) root = root->parent;
    return *root->scene;
}

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
    return parent ? parent->children : scene->roots;
}

int SceneObject::GetIndex() const { return IndexOf(Siblings(), this); }

void SceneObject::SetIndex(int index) {
    auto& siblings = Siblings();
    const auto from = siblings.begin() + GetIndex();
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    // Of A B C D, moving A to 2 gives B C A D, and moving D to 1 gives A D B C; the others keep
    // their order.
    if (from < to) std::rotate(from, from + 1, to + 1);
    else std::rotate(to, from, from + 1);
    CountChange();
    if (parent) parent->TellChildrenChanged();
}

std::unique_ptr<SceneObject> SceneObject::LeaveParent() {
    auto& siblings = Siblings();
    const auto place = siblings.begin() + GetIndex();
    // Taken out of its slot before the erase, which would otherwise destroy it. Parent and scene
    // are cleared later, as Siblings and GetIndex read them.
    std::unique_ptr<SceneObject> self = std::move(*place);
    siblings.erase(place);
    SceneObject* const left = std::exchange(parent, nullptr);
    scene = nullptr;
    if (left) left->CountChange();
    if (left) left->TellChildrenChanged();
    return self;
}

SceneObject& SceneObject::Join(std::unique_ptr<SceneObject> owned, SceneObject* parent, Scene& scene) {
    SceneObject& object = *owned;
    object.parent = parent;
    object.scene = parent ? nullptr : &scene;
    object.Siblings().push_back(std::move(owned));
    object.CountChange();
    object.UpdateActivity();
    if (parent) parent->TellChildrenChanged();
    return object;
}

// Tells no hooks and counts no change; for trees that are still out of any scene and hear of it
// all when Join takes their root.
SceneObject& SceneObject::AddDetached(std::unique_ptr<SceneObject> child) {
    child->parent = this;
    children.push_back(std::move(child));
    return *children.back();
}

void SceneObject::SetParent(SceneObject* newParent, bool keepWorldPlace) {
    if (newParent == parent && (newParent || scene)) return;
    // Checked before anything moves, so the throw leaves the tree as it was.
    for (const SceneObject* above = newParent; above; above = above->parent)
        if (above == this) throw std::logic_error(Path() + " can't be put below itself");
    const Matrix place = keepWorldPlace ? WorldMatrix() : Matrix();
    const Quaternion rotation = keepWorldPlace ? WorldRotation() : Quaternion();
    // Read before LeaveParent, which clears the way to the scene.
    Scene& left = GetScene();
    Join(LeaveParent(), newParent, left);
    TellParentChanged();
    if (!keepWorldPlace) return;
    SetWorldPosition(place.origin);
    SetWorldRotation(rotation);
    // The scale that gives each axis the length it had.
    transform.scale = {1, 1, 1};
    const Matrix now = WorldMatrix();
    // An axis 2 long before that now measures 4 gets scale 0.5. Where the new parents flatten an
    // axis to nothing, 1 avoids a division by zero.
    const auto ratio = [](Vector3 was, Vector3 is) { return Length(is) > 1e-9f ? Length(was) / Length(is) : 1; };
    transform.scale = {ratio(place.x, now.x), ratio(place.y, now.y), ratio(place.z, now.z)};
}

void SceneObject::KeepOnSceneLoad() {
    World& world = World::Current();
    Scene& kept = *world.scenes.front();
    // It becomes a root of the first scene and keeps its local transform, so its world place may
    // change. What is in that scene already stays where it is.
    if (&GetScene() != &kept) Join(LeaveParent(), nullptr, kept);
}

void SceneObject::SetActive(bool value) {
    active = value;
    CountChange();
    UpdateActivity();
}

void SceneObject::UpdateActivity() {
    // A tree without a scene is inactive down to its leaves, whatever its switches say.
    const bool now = active && (parent ? parent->activeInScene : scene != nullptr);
    if (now == activeInScene || (now && destroyed)) return;  // what is about to go doesn't begin again
    // Set before the hooks: if one of them switches the object back, the nested call sees the
    // change and this round stops.
    activeInScene = now;
    // By index: a hook may add components and children, which then hear of it by themselves.
    for (size_t i = 0; i < components.size() && activeInScene == now; ++i) components[i]->UpdateActivity();
    for (size_t i = 0; i < children.size() && activeInScene == now; ++i) children[i]->UpdateActivity();
}

void SceneObject::TellChildrenChanged() {
    if (!activeInScene) return;
    for (size_t i = 0; i < components.size(); ++i)
        if (components[i]->IsActive()) Guarded(*components[i], [&] { components[i]->OnChildrenChanged(); });
}

void SceneObject::TellParentChanged() {
    if (!activeInScene) return;
    for (size_t i = 0; i < components.size(); ++i)
        if (components[i]->IsActive()) Guarded(*components[i], [&] { components[i]->OnParentChanged(); });
    for (size_t i = 0; i < children.size(); ++i) children[i]->TellParentChanged();
}

void SceneObject::CountChange() {
    // Goes up to the root, so one number at any object tells of counted changes anywhere below it.
    for (SceneObject* above = this; above; above = above->parent) ++above->version;
}

SceneObject* SceneObject::FindChild(std::string_view wanted) const {
    const auto found = std::find_if(children.begin(), children.end(),
                                    [&](const auto& child) { return child->name == wanted && !child->destroyed; });
    return found == children.end() ? nullptr : found->get();
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const SceneObject* at = this;
    while (at && !path.empty()) {
        const std::string_view wanted = path.substr(0, path.find('/'));
        // Of "Panel/Title" this cuts 6, the slash included; of "Title" it cuts the 5 that are
        // left. An empty path finds the object itself.
        path.remove_prefix(std::min(path.size(), wanted.size() + 1));
        at = at->FindChild(wanted);
    }
    return const_cast<SceneObject*>(at);
}

Component& SceneObject::AddUnprepared(const Class& type) {
    if (!type.create || !type.IsA(Component::StaticClass()))
        throw std::runtime_error(type.name + " is no component that can be added");
    // The constructor takes its scene object from here and throws without one.
    const Temporarily making(Component::beingMade, this);
    components.emplace_back(static_cast<Component*>(type.Make().release()));
    CountChange();
    return *components.back();
}

Component& SceneObject::Add(const Class& type, const std::function<void(Component&)>& prepare) {
    Component& added = AddUnprepared(type);
    // Runs before the hooks, so OnCreate finds the fields set. On an inactive object they wait
    // until it becomes active.
    if (prepare) prepare(added);
    if (activeInScene) added.UpdateActivity();
    return added;
}

Matrix SceneObject::WorldMatrix() const {
    return parent ? parent->WorldMatrix() * transform.ToParent() : transform.ToParent();
}

void SceneObject::SetWorldPosition(Vector3 position) {
    transform.position = parent ? parent->WorldMatrix().Inverse().Point(position) : position;
}

Quaternion SceneObject::WorldRotation() const {
    return parent ? parent->WorldRotation() * transform.rotation : transform.rotation;
}

void SceneObject::SetWorldRotation(Quaternion rotation) {
    transform.rotation = parent ? parent->WorldRotation().Inverse() * rotation : rotation;
}

void SceneObject::MarkDestroyed() {
    destroyed = true;
    for (const auto& component : components) component->destroyed = true;
    // Marked all the way down, so FindChild and Clone pass these children over at once, though
    // only the top one is handed to the world.
    for (const auto& child : children) child->MarkDestroyed();
}

void Destroy(SceneObject& object) {
    if (object.destroyed) return;
    object.MarkDestroyed();
    World::Current().markedObjects.emplace_back(&object);
}

void Destroy(Component& component) {
    if (component.destroyed) return;
    component.destroyed = true;
    World::Current().markedComponents.emplace_back(&component);
}

// Copies a tree in two rounds: first the objects, then their fields, when every reference has its counterpart.
class Cloner {
public:
    SceneObject& Run(const SceneObject& original, SceneObject* parent,
                     const std::function<void(SceneObject&)>& prepare) {
        std::unique_ptr<SceneObject> copy = Build(original);
        for (const auto& [from, to] : components) CopyFields(*from, *to, clones);
        // Before Join, so the caller can still change the copy while no hook of it has run.
        if (prepare) prepare(*copy);
        return SceneObject::Join(std::move(copy), parent, World::Current().GetScene());
    }

private:
    std::unique_ptr<SceneObject> Build(const SceneObject& original) {
        std::unique_ptr<SceneObject> copy(new SceneObject(original.name));
        copy->transform = original.transform;
        copy->active = original.active;
        copy->layer = original.layer;
        clones.Add(&original, copy.get());
        for (const auto& component : original.components) {
            if (component->destroyed) continue;
            Component& added = copy->AddUnprepared(component->GetClass());
            // Written directly, as the copy is in no scene yet and Join will work out its
            // activity.
            added.enabled = component->enabled;
            clones.Add(component.get(), &added);
            components.emplace_back(component.get(), &added);
        }
        for (const auto& child : original.children)
            if (!child->destroyed) copy->AddDetached(Build(*child));
        return copy;
    }

    CloneMap clones;
    std::vector<std::pair<Component*, Component*>> components;
};

SceneObject& Clone(const SceneObject& original, SceneObject* parent, const std::function<void(SceneObject&)>& prepare) {
    return Cloner().Run(original, parent, prepare);
}

DESCRIBE(SceneObject, Object, OPERATIONS(SetActive))

}
