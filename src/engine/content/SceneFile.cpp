/*
 * Turns JSON into trees of scene objects in three steps whose order matters: build, resolve
 * references, join. A root is first derived, then BuildWhole reads its own members and components
 * and recurses into its children, with all of them still detached. References are resolved once
 * the whole tree, or the whole list of roots, stands. Joining the world's current scene comes
 * last, and templates and scenes built apart leave it out.
 */
#include "engine/content/SceneFile.h"

#include "engine/content/Derivation.h"
#include "engine/content/Placement.h"
#include "engine/describe/FindClass.h"
#include "engine/object/World.h"

namespace Engine {

// Has the private ways of scene objects that building in peace needs.
class SceneBuilder {
public:
    explicit SceneBuilder(Content& content) : content(content) {}

    std::unique_ptr<SceneObject> Build(const Json& json) { return BuildWhole(DeriveObject(json, content)); }

    SceneObject& Join(std::unique_ptr<SceneObject> object, SceneObject* parent) {
        return SceneObject::Join(std::move(object), parent, World::Current().GetScene());
    }

private:
    // Takes its JSON by value, since it rewrites the placement words and moves the children out.
    // Derivation happens in Build for the root, so the recursion below doesn't repeat it.
    std::unique_ptr<SceneObject> BuildWhole(Json json) {
        const std::string name = json["name"].Text();
        const Place place(content, name.empty() ? "object" : name);
        // Has to run before the members are walked: "anchor" or "inset" isn't among the known
        // members.
        WritePlacementOut(json, content);
        std::unique_ptr<SceneObject> object(new SceneObject(name));
        // Active unless content says false; a missing member or one that isn't a flag counts as
        // true.
        object->active = !json["active"].As<bool>() || *json["active"].As<bool>();
        if (const Json* layer = json.Find("layer")) TypeOf<int>().Read(&object->layer, *layer, content);
        ReadPlace(object->transform, json);
        // The object whose members are being read. Children set it to themselves in their turn and
        // put it back, so it is restored only after they are built.
        SceneObject* const above = std::exchange(content.reading, object.get());
        for (const auto& [key, value] : json.Members()) {
            // What follows a # is cut off before the class is looked up, so "Reel#2" adds a Reel;
            // a key without one is taken whole.
            if (IsComponentKey(key)) Add(*object, key.substr(0, key.find('#')), value);
            else if (!KnownMember(key)) content.Fault("unknown member \"" + key + '"');
        }
        // The cast is allowed because json is this call's own copy, and moving the children saves
        // copying whole subtrees.
        if (auto* const children = const_cast<Json::List*>(json["children"].As<Json::List>()))
            for (Json& child : *children) object->AddDetached(BuildWhole(std::move(child)));
        content.reading = above;
        return object;
    }

    static bool KnownMember(std::string_view key) {
        static constexpr std::string_view KNOWN[] = {"name", "active", "layer", "at", "turn", "scale", "children"};
        return key.starts_with("//") || std::find(std::begin(KNOWN), std::end(KNOWN), key) != std::end(KNOWN);
    }

    void ReadPlace(Transform& transform, const Json& json) {
        if (const Json* at = json.Find("at")) TypeOf<Vector3>().Read(&transform.position, *at, content);
        if (const Json* scale = json.Find("scale")) TypeOf<Vector3>().Read(&transform.scale, *scale, content);
        if (const Json* turn = json.Find("turn")) {
            // A single number turns about the z axis: 45 becomes the angles 0, 0, 45. Anything
            // else is read as a vector of angles.
            Vector3 angles{0, 0, static_cast<float>(turn->Number())};
            if (!turn->IsNumber()) TypeOf<Vector3>().Read(&angles, *turn, content);
            transform.rotation = Quaternion::Angles(angles);
        }
    }

    void Add(SceneObject& object, const std::string& type, const Json& json) {
        // A component written as null is skipped before its name is even looked up.
        if (json.IsNull()) return;
        const Place place(content, type);
        if (!json.Is<Json::Object>()) return content.Fault("expected an object");
        const Class* found = FindClass(type, Component::StaticClass());
        if (!found || !found->create || !found->IsA(Component::StaticClass()))
            return content.Fault("there is no such component");
        Component& component = object.AddUnprepared(*found);
        // Only a literal false disables it.
        component.enabled = json["enabled"] != Json(false);
        ReadFields(component, json, content, {"enabled"});
    }

    Content& content;
};

SceneObject& BuildSceneObject(const Json& json, SceneObject* parent, Content& content) {
    SceneBuilder builder(content);
    std::unique_ptr<SceneObject> root = builder.Build(json);
    SceneObject* const roots[] = {root.get()};
    content.ResolveReferences(roots);
    return builder.Join(std::move(root), parent);
}

void BuildTemplate(const Json& json, std::unique_ptr<SceneObject>& place, Content& content) {
    place = SceneBuilder(content).Build(json);
    SceneObject* const roots[] = {place.get()};
    content.ResolveReferences(roots);
}

void BuildScene(const Json& json, Content& content) {
    // All roots are built and resolved before the first one joins the scene.
    for (auto& root : BuildSceneApart(json, content)) SceneBuilder(content).Join(std::move(root), nullptr);
}

std::vector<std::unique_ptr<SceneObject>> BuildSceneApart(const Json& json, Content& content) {
    if (!json.Is<Json::List>()) content.Fault("expected a list of scene objects");
    SceneBuilder builder(content);
    std::vector<std::unique_ptr<SceneObject>> built;
    std::vector<SceneObject*> roots;
    for (const Json& root : json.Items()) {
        built.push_back(builder.Build(root));
        roots.push_back(built.back().get());
    }
    // One call for all the roots together, when the last is built, so that a root can refer to one
    // after it.
    content.ResolveReferences(roots);
    return built;
}

}
