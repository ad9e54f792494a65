/*
 * Carries content from JSON into objects and back, by the fields that their classes describe.
 * ReadFields enters a place for each member, so a fault raised deep inside a field's Read still
 * tells where it stands. Assets are set at once, but references to scene objects wait in a list,
 * as their targets may not be built yet. ResolveReferences therefore has to run after the
 * building, while the addresses handed to Refer still hold.
 */
#include "engine/content/Content.h"

#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// Puts ": " between places, except before one that begins with a bracket: "Panel", "items" and
// "[2]" give "Panel: items[2]".
std::string Content::PlacesText() const {
    std::string text;
    for (const std::string& place : places) {
        if (place.empty()) continue;
        if (!text.empty() && place[0] != '[') text += ": ";
        text += place;
    }
    return text;
}

void Content::Fault(const std::string& where, std::string_view what) {
    ++faults;
    Engine::Fault("content", "{}: {}{}{}", file, where, where.empty() ? "" : ": ", what);
}

void Content::Fault(std::string_view what) { Fault(PlacesText(), what); }

Asset* Content::LoadAsset(const Class& kind, std::string_view name) {
    Asset* asset = assets ? assets->Load(kind, name) : nullptr;
    if (!asset) Fault("there is no " + kind.name + " \"" + std::string(name) + '"');
    return asset;
}

// Keeps the object being read and the places as text now, since both will have moved on when the
// reference is resolved.
void Content::Refer(std::string path, std::function<void(SceneObject&)> found) {
    references.push_back({std::move(path), reading, PlacesText(), std::move(found)});
}

void Content::ResolveReferences(std::span<SceneObject* const> roots) {
    const auto find = [&](std::string_view path, SceneObject* from) -> SceneObject* {
        if (path.starts_with("asset:")) {
            Asset* const found = assets ? assets->Load(Template::StaticClass(), path.substr(6)) : nullptr;
            return found ? static_cast<Template*>(found)->GetRoot() : nullptr;
        }
        if (path.starts_with('/')) {
            path.remove_prefix(1);
            const std::string_view first = path.substr(0, path.find('/'));
            const auto root =
                std::find_if(roots.begin(), roots.end(), [&](SceneObject* each) { return each->name == first; });
            // "/Canvas/Panel" looks for the root "Canvas", then cuts 7 characters, the name and
            // its slash, and searches for "Panel". For "/Canvas" the min keeps the cut within the
            // path.
            return root == roots.end() ? nullptr : (*root)->Find(path.substr(std::min(path.size(), first.size() + 1)));
        }
        // Takes one leading step at a time: "../Sibling" goes to the parent and loses 3
        // characters. A step above the top makes from null, which ends the loop and leads to a
        // fault.
        while (from && (path == "." || path == ".." || path.starts_with("./") || path.starts_with("../"))) {
            const size_t dots = path.starts_with("..") ? 2 : 1;
            if (dots == 2) from = from->GetParent();
            path.remove_prefix(std::min(path.size(), dots + 1));
        }
        return from ? from->Find(path) : nullptr;
    };
    // The list is emptied first, so a callback that calls Refer doesn't disturb this loop. What it
    // adds waits for the next call.
    for (const Reference& reference : std::exchange(references, {})) {
        if (SceneObject* found = find(reference.path, reference.from)) reference.found(*found);
        else Fault(reference.places, "there is no scene object \"" + reference.path + '"');
    }
}

void ReadFields(Object& object, const Json& json, Content& content, std::initializer_list<std::string_view> others) {
    for (const auto& [name, value] : json.Members()) {
        if (name.starts_with("//") || std::find(others.begin(), others.end(), name) != others.end()) continue;
        const Place place(content, name);
        if (const Field* field = object.GetClass().FindField(name))
            field->type->Read(field->at(&object), value, content);
        else content.Fault("there is no such field in " + object.GetClass().name);
    }
}

Json WriteFields(const Object& object) {
    Json json = Json::Object();
    std::vector<const Class*> classes;
    for (const Class* type = &object.GetClass(); type; type = type->base) classes.insert(classes.begin(), type);
    for (const Class* type : classes)
        for (const Field& field : type->fields) {
            // Where FindField leads to another field of the same name, this one gets its class in
            // front, as in "Base.speed". So does a field called "type", which would collide with
            // the object's own type.
            const bool isHidden = field.name == "type" || object.GetClass().FindField(field.name) != &field;
            const std::string name(field.name);
            json.Set(isHidden ? type->name + "." + name : name,
                     field.type->Write(field.at(const_cast<Object*>(&object))));
        }
    return json;
}

Object* PartOf(SceneObject& object, const Class* wanted) {
    if (!wanted || object.GetClass().IsA(*wanted)) return &object;
    for (const auto& component : object.GetComponents())
        if (component->GetClass().IsA(*wanted)) return component.get();
    return nullptr;
}

// When the target can't be found or made, set isn't called and the reference keeps what it had.
// Only a null in the JSON clears it.
void Detail::ReadReference(void* reference, void (*set)(void*, Object*), const Class* wanted, const Json& json,
                           Content& content) {
    if (json.IsNull()) return set(reference, nullptr);
    if (json.Is<Json::Object>() && wanted && wanted->IsA(Asset::StaticClass()) && content.GetAssets()) {
        if (Asset* const asset = content.GetAssets()->Make(*wanted, json, content)) set(reference, asset);
        return;
    }
    if (!json.Is<std::string>()) return content.Fault("expected the path of an object or the name of an asset");
    if (wanted && wanted->IsA(Asset::StaticClass())) {
        if (Asset* asset = content.LoadAsset(*wanted, json.Text())) set(reference, asset);
        return;
    }
    // The callback holds the bare address of the reference, so its holder must not move or go away
    // before ResolveReferences has run.
    content.Refer(json.Text(), [=](SceneObject& found) {
        // Without a wanted class PartOf gives the object itself, so the message below has a class
        // to name.
        if (Object* const part = PartOf(found, wanted)) set(reference, part);
        else Engine::Fault("content", "{}: has no {} to refer to", found.Path(), wanted->name);
    });
}

}
