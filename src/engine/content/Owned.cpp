/*
 * Reads, writes and copies objects that belong to the field holding them. Short forms are first
 * turned into the long one, so there is a single path that finds the class, makes the object and
 * reads its fields. Making runs under a Building of null; reading and copying fields run under one
 * that holds the new object.
 */
#include "engine/content/Owned.h"

#include "engine/describe/FindClass.h"

namespace Engine {

namespace {

std::shared_ptr<Object> Make(const Class& type) {
    const Building building(nullptr);
    return type.Make();
}

}

std::shared_ptr<Object> Detail::ReadOwned(const Class& kind, const Json& json, Content& content) {
    if (json.IsNull()) return nullptr;
    if (json.Is<std::string>()) return ReadOwned(kind, Json::Object{{"type", json}}, content);
    // The list becomes the class's last described field, so the order in which a class describes
    // its fields matters here.
    if (json.Is<Json::List>() && !kind.fields.empty())
        return ReadOwned(kind, Json::Object{{std::string(kind.fields.back().name), json}}, content);
    const std::string& type = json["type"].Text();
    // Without a "type" the field's own class is made, which the check below refuses if it can't be
    // created.
    const Class* const found = json.Find("type") ? FindClass(type, kind) : &kind;
    if (!found || !found->create || !found->IsA(kind)) {
        content.Fault("there is no " + kind.name + " \"" + type + '"');
        return nullptr;
    }
    const Place place(content, found->name);
    std::shared_ptr<Object> object;
    try {
        object = Make(*found);
    } catch (const std::logic_error& error) {  // it can't be made like that
        content.Fault(error.what());
        return nullptr;
    }
    const Building building(object.get());
    ReadFields(*object, json, content);
    return object;
}

Json Detail::WriteOwned(const Object* object) {
    if (!object) return nullptr;
    Json json = Json::Object{{"type", object->GetClass().name}};
    const Json fields = WriteFields(*object);
    // WriteFields puts the class in front of a field called "type", so none of these replaces the
    // type set above.
    for (const auto& [name, value] : fields.Members()) json.Set(name, value);
    return json;
}

std::shared_ptr<Object> Detail::CopyOwned(Object* original, const CloneMap& clones) {
    if (!original) return nullptr;
    std::shared_ptr<Object> copy = Make(original->GetClass());
    const Building building(copy.get());
    CopyFields(*original, *copy, clones);
    return copy;
}

}
