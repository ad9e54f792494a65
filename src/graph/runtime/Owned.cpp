/*
 * Creates, reads, copies and writes the elements that Owned holds, using their class descriptions.
 * Whatever fills an element's fields does so under a Building for it, so that parameters made on
 * the way belong to that element.
 */
#include "graph/runtime/Owned.h"

#include "engine/object/CloneMap.h"

namespace Engine {

namespace {

std::unique_ptr<GraphElement> Create(const Class& type) {
    // The constructor of an element makes itself the current one; this guard puts the previous one
    // back afterwards.
    const GraphElement::Building building(nullptr);
    return std::unique_ptr<GraphElement>(static_cast<GraphElement*>(type.Make().release()));
}

}

std::unique_ptr<GraphElement> Detail::ReadElement(const Class& base, const Json& json, Content& content) {
    const std::string& name = json["type"].Text();
    const Place place(content, name.empty() ? base.name : name);
    // Without a written type the field's own class is made. A written one must exist, be creatable
    // and derive from that class.
    const Class* const type = json.Find("type") ? Class::Find(name) : &base;
    if (!type || !type->create || !type->IsA(base)) {
        content.Fault("there is no such " + base.name);
        return nullptr;
    }
    std::unique_ptr<GraphElement> element = Create(*type);
    const GraphElement::Building building(element.get());
    Json fields = json;
    // The type isn't a field, so it is taken out before the fields are read.
    std::erase_if(*fields.As<Json::Object>(), [](const auto& member) { return member.first == "type"; });
    ReadFields(*element, fields, content);
    return element;
}

std::unique_ptr<GraphElement> Detail::CopyElement(const GraphElement& original) {
    std::unique_ptr<GraphElement> copy = Create(original.GetClass());
    const GraphElement::Building building(copy.get());
    CopyFields(original, *copy, CloneMap());
    return copy;
}

void Detail::DetachElement(GraphElement& element, const CloneMap& clones) {
    const GraphElement::Building building(&element);
    // Each class lists only its own fields, hence the walk up through the bases.
    for (const Class* type = &element.GetClass(); type; type = type->base)
        for (const Field& field : type->fields) field.type->Detach(field.at(static_cast<Object*>(&element)), clones);
}

Json Detail::WriteElement(const GraphElement& element) {
    Json json = WriteFields(element);
    json.As<Json::Object>()->emplace(json.As<Json::Object>()->begin(), "type", element.GetClass().name);
    return json;
}

DESCRIBE(GraphElement, Object)

}
