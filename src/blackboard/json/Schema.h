#pragma once

#include "blackboard/BlackboardTree.h"
#include "blackboard/json/NamingStrategy.h"
#include "engine/base/Json.h"

namespace RedoDoror {

// One node of a schema, which tells how a JSON value becomes variables and child blackboards.
//
// Without a blackboard, what writes only checks. JSON that doesn't fit throws std::runtime_error.
class SchemaProperty {
public:
    virtual ~SchemaProperty() = default;

    // The kind of value that it yields. What yields blackboards stays JSON where there can be none.
    virtual const Type& GetSchemaType() const { return TypeOf<Json>(); }
    virtual bool IsPrimitive() const { return false; }
    virtual bool IsObject() const { return false; }

    // Writes the value under a key. The JSON is null where the member is missing.
    virtual void DeserializeObject(Blackboard* bb, Name key, const Json& json, const INamingStrategy& naming) const = 0;
    // Writes the members of the value into the blackboard itself.
    virtual void DeserializeObject(Blackboard*, const Json&, const INamingStrategy&) const {}
    virtual Value DeserializeObject(const Json& json) const { return json; }
    // A list of plain values.
    virtual Value DeserializeList(const Json::List&) const { return {}; }

    struct Resolved {
        const SchemaProperty& schema;
        bool inherit = false;  // its members go into the same blackboard
    };
    // What stands for it in an object.
    virtual Resolved Resolve(const Json& /*holder*/, const INamingStrategy&) const { return {*this}; }
};

// Builds a schema from its JSON. Throws std::runtime_error when it is malformed.
//
// In short, "int" is that type, ["int"] an array of it, and an object without "type" or "ref" just its properties.
std::unique_ptr<SchemaProperty> CreateSchemaProperty(const Json& node);

}
