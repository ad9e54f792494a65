#include "engine/content/Owned.h"

namespace Engine {

std::shared_ptr<Object> Detail::ReadOwned(const Class& kind, const Json& json, Content& content) {
    if (json.IsNull()) return nullptr;
    const std::string& type = json["type"].Text();
    const Class* found = Class::Find(type);
    if (!found || !found->create || !found->IsA(kind)) {
        content.Fault("there is no " + kind.name + " \"" + type + '"');
        return nullptr;
    }
    const Place place(content, type);
    std::shared_ptr<Object> object = found->create();
    Json fields = json;
    std::erase_if(*fields.As<Json::Object>(), [](const auto& member) { return member.first == "type"; });
    ReadFields(*object, fields, content);
    return object;
}

Json Detail::WriteOwned(const Object* object) {
    if (!object) return nullptr;
    Json json = Json::Object{{"type", object->GetClass().name}};
    const Json fields = WriteFields(*object);
    for (const auto& [name, value] : fields.Members()) json.Set(name, value);
    return json;
}

std::shared_ptr<Object> Detail::CopyOwned(Object* original, const CloneMap& clones) {
    if (!original) return nullptr;
    std::shared_ptr<Object> copy = original->GetClass().create();
    CopyFields(*original, *copy, clones);
    return copy;
}

}
