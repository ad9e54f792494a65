/*
 * Builds trees of schema nodes from JSON and lets them turn content JSON into variables and child
 * blackboards. CreateSchemaProperty picks the node class by keyword, and containers call it again
 * for their parts. When deserializing, objects, arrays and maps walk the JSON and ask each part to
 * Resolve first, which swaps a reference for the named schema in BlackboardJson. The same walk
 * with a null blackboard serves as the check before writing, so conversions must run, and throw,
 * in that pass too.
 */
#include "blackboard/json/Schema.h"

#include <cmath>

#include "blackboard/json/BlackboardJson.h"
#include "blackboard/json/MapTypes.h"
#include "engine/base/Integer.h"
#include "engine/object/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/text/Utf8.h"

namespace RedoDoror {

namespace {

[[noreturn]] void Fail(const Json& json, const Type& type) {
    // Cut to 100 bytes, so that a large answer doesn't flood the message.
    throw std::runtime_error(json.Write().substr(0, 100) + " is no " + type.Name());
}

// Reads a whole text as a plain value, none when it doesn't fit. Flags ignore case: "TRUE" is
// true.
template <class T>
std::optional<T> Parse(const std::string& text) {
    if constexpr (std::is_same_v<T, bool>) {
        const std::string flag = ToLower(text);
        return flag == "true" ? std::optional(true) : flag == "false" ? std::optional(false) : std::nullopt;
    } else if constexpr (std::is_integral_v<T>) {
        return ParseInteger<T>(text);
    } else {
        T number{};
        const char* const end = text.data() + text.size();
        const auto [stop, error] = std::from_chars(text.data(), end, number);
        // The number must use up the text: "1.5" is taken, while "1.5x" and an empty text are not.
        return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
    }
}

// A number as another kind, none when it is out of range. A fraction becomes the nearest whole one, halves the even
// one.
template <class T>
std::optional<T> FromNumber(const Json& json) {
    if constexpr (std::is_same_v<T, bool>) return json.Number() != 0;
    else if constexpr (std::is_floating_point_v<T>) return static_cast<T>(json.Number());
    else {
        const auto fit = [](auto whole) { return std::in_range<T>(whole) ? std::optional<T>(whole) : std::nullopt; };
        // Whole numbers are compared as integers, since a double can't hold every one above 2^53
        // exactly.
        if (const auto* whole = json.As<int64_t>()) return fit(*whole);
        if (const auto* whole = json.As<uint64_t>()) return fit(*whole);
        // END is one past the maximum, computed from its half to stay exact: for uint8_t 2 * (127
        // + 1) = 256, for int64_t 2^63, whereas its maximum itself has no exact double.
        constexpr double BEGIN = std::numeric_limits<T>::min(), END = 2.0 * (std::numeric_limits<T>::max() / 2 + 1);
        const double rounded = std::nearbyint(json.Number());
        // For uint8_t, 2.5 rounds to 2 and fits, but 255.5 rounds to 256 and yields none. NaN
        // fails both comparisons, so it never reaches the cast.
        return rounded >= BEGIN && rounded < END ? std::optional(static_cast<T>(rounded)) : std::nullopt;
    }
}

// A value of a plain kind: the JSON itself, or one that it can be taken for.
template <class T>
T Convert(const Json& json) {
    // Null, and so a missing member, becomes false, 0 or an empty text instead of an error.
    if (json.IsNull()) return T();
    const auto* const text = json.As<std::string>();
    if constexpr (std::is_same_v<T, std::string>) {
        // Numbers and flags aren't turned into text; they end in Fail.
        if (text) return *text;
    } else {
        const bool* const flag = json.As<bool>();
        // A flag counts as 1 or 0 for number kinds, and text such as "12" is parsed, so numbers
        // sent as strings are accepted.
        const std::optional<T> value = flag              ? std::optional(static_cast<T>(*flag))
                                       : text            ? Parse<T>(*text)
                                       : json.IsNumber() ? FromNumber<T>(json)
                                                         : std::nullopt;
        if (value) return *value;
    }
    Fail(json, TypeOf<T>());
}

template <class T>
class SchemaPrimitive : public SchemaProperty {
public:
    using SchemaProperty::DeserializeObject;
    const Type& GetSchemaType() const override { return TypeOf<T>(); }
    bool IsPrimitive() const override { return true; }
    void DeserializeObject(Blackboard* bb, Name key, const Json& json, const INamingStrategy&) const override {
        // Convert runs whether or not there is a blackboard, which makes the null pass find
        // misfits. A missing member still writes, and resets the variable to its zero value.
        BlackboardUtils::SetOrCreateValue(bb, key, Convert<T>(json));
    }
    Value DeserializeObject(const Json& json) const override { return Convert<T>(json); }
    Value DeserializeList(const Json::List& items) const override {
        std::vector<T> list;
        list.reserve(items.size());
        for (const Json& item : items) list.push_back(Convert<T>(item));
        return List<T>(std::move(list));
    }
};

// The members of an object become variables, in the order of the schema.
class SchemaObject : public SchemaProperty {
public:
    explicit SchemaObject(const Json& node) {
        for (const auto& [name, schema] : node["properties"].Members())
            properties[Name(name)] = CreateSchemaProperty(schema);
    }

    bool IsObject() const override { return true; }
    void DeserializeObject(Blackboard* bb, Name key, const Json& json, const INamingStrategy& naming) const override {
        // Anything but an object is skipped without an error, so a missing member leaves an
        // existing child blackboard as it was, unlike a plain value.
        if (json.Is<Json::Object>()) DeserializeObject(BlackboardUtils::GetOrCreateBlackboard(bb, key), json, naming);
    }
    void DeserializeObject(Blackboard* bb, const Json& json, const INamingStrategy& naming) const override {
        if (!json.Is<Json::Object>()) return;
        for (const auto& [name, property] : properties) {
            // The whole object is passed as the holder, because a discriminator reads a sibling of
            // the property from it.
            const auto [schema, inherit] = property->Resolve(json, naming);
            const Json& member = json[naming.ToJsonPropertyName(name.Text())];
            // Inherited members skip the level of the property: those inside a member "result"
            // land directly in bb, with no child called "result".
            if (inherit) schema.DeserializeObject(bb, member, naming);
            else schema.DeserializeObject(bb, Name(naming.ToBlackboardPropertyName(name.Text())), member, naming);
        }
    }

private:
    OrderedMap<Name, std::unique_ptr<SchemaProperty>> properties;
};

// How elements of lists and maps are named in the scene.
std::string ElementName(const SchemaProperty& schema) {
    return schema.IsObject() ? "Object" : schema.GetSchemaType().Name();
}

// Plain items become one variable with a list, any others a list of blackboards.
class SchemaArray : public SchemaProperty {
public:
    explicit SchemaArray(const Json& node) : items(CreateSchemaProperty(node["items"])) {}

    const Type& GetSchemaType() const override { return type; }
    void DeserializeObject(Blackboard* bb, Name key, const Json& json, const INamingStrategy& naming) const override {
        const auto* const list = json.As<Json::List>();
        if (!list) return;
        // Nested arrays aren't plain, so [[1,2],[3]] becomes two blackboards, each with its inner
        // list under LIST_WRAPPER_KEY.
        if (items->IsPrimitive())
            return BlackboardUtils::SetOrCreateValue(bb, key.Text(), items->DeserializeList(*list), type);
        const auto fill = [&](Blackboard* element, size_t i) {
            // An element has no sibling members, so the holder is empty; a reference with a
            // discriminator finds nothing here and the element is skipped.
            items->Resolve({}, naming).schema.DeserializeObject(element, (*list)[i], naming);
        };
        // In the checking pass every element is still visited, so a misfit in the last one throws
        // before the first is written.
        if (!bb)
            for (size_t i = 0; i < list->size(); ++i) fill(nullptr, i);
        BlackboardUtils::SetOrCreateList(bb, key, ElementName(*items), list->size(),
                                         [&](Blackboard& element, size_t i) { fill(&element, i); });
    }
    void DeserializeObject(Blackboard* bb, const Json& json, const INamingStrategy& naming) const override {
        DeserializeObject(bb, Name(BlackboardUtils::LIST_WRAPPER_KEY), json, naming);
    }
    Value DeserializeObject(const Json& json) const override {
        return items->IsPrimitive() ? items->DeserializeList(json.Items()) : json;
    }

private:
    std::unique_ptr<SchemaProperty> items;
    // Must stay declared below items, because its initializer reads them and members are
    // initialized in declaration order.
    const Type& type = items->IsPrimitive() ? *items->GetSchemaType().ListOf() : TypeOf<Json>();
};

// Becomes a variable with a dictionary: of plain values, or of a child blackboard for each member. Nothing when its
// keys aren't plain.
class SchemaMap : public SchemaProperty {
public:
    // Here "code" is the schema of the keys and "text" that of the values.
    explicit SchemaMap(const Json& node)
        : code(CreateSchemaProperty(node["code"])), text(CreateSchemaProperty(node["text"])) {
        // A reference also says IsObject, so its values become blackboards whatever schema the
        // name leads to.
        const Type& value = text->IsObject() ? TypeOf<Ref<Blackboard>>() : text->GetSchemaType();
        // With other keys the type stays Json, which is no dictionary; the methods below therefore
        // test code before they call Collect.
        if (code->IsPrimitive()) type = &GetMapType(code->GetSchemaType(), value);
    }

    const Type& GetSchemaType() const override { return *type; }
    void DeserializeObject(Blackboard* bb, Name key, const Json& json, const INamingStrategy& naming) const override {
        if (!json.Is<Json::Object>() || !code->IsPrimitive()) return;
        // The argument is converted before the call, so plain maps are checked without a
        // blackboard as well.
        if (!text->IsObject()) return BlackboardUtils::SetOrCreateValue(bb, key.Text(), DeserializeObject(json), *type);
        // Clears what an earlier answer left under this key before new children are made.
        BlackboardUtils::DestroyBlackboardDict(bb, key.Text());
        // The children hang below a new scene object named after the key. Without a holder the
        // members are still walked and checked, with null children.
        SceneObject* const holder = bb && bb->sceneObject ? &SceneObject::Create(key.Text(), bb->sceneObject) : nullptr;
        const Value children = Collect(json, [&](const std::string& name, const Json& member) {
            Blackboard* const child = holder ? &BlackboardUtils::Detail::AddBlackboard(name, holder) : nullptr;
            text->Resolve({}, naming).schema.DeserializeObject(child, member, naming);
            return Value(Ref(child));
        });
        BlackboardUtils::SetOrCreateValue(bb, key.Text(), children, *type);
    }
    void DeserializeObject(Blackboard* bb, const Json& json, const INamingStrategy& naming) const override {
        DeserializeObject(bb, Name(BlackboardUtils::LIST_WRAPPER_KEY), json, naming);
    }
    Value DeserializeObject(const Json& json) const override {
        if (!code->IsPrimitive()) return json;
        return Collect(json, [&](const std::string&, const Json& member) { return text->DeserializeObject(member); });
    }

private:
    // Fills a dictionary whose kinds are known only at run time, with make giving the value for
    // each member. Requires plain keys, as type is a dictionary only then.
    template <class Make>
    Value Collect(const Json& json, Make make) const {
        Value dictionary(*type);
        const DictionaryAccess& access = *type->AsDictionary();
        access.make(dictionary.Data());
        // In a dictionary of any, the element is the Value itself, so set gets its address;
        // otherwise it gets the address of the data inside.
        const bool ofAny = access.value == TypeOf<Value>();
        for (const auto& [name, member] : json.Members()) {
            const Value value = make(name, member);
            // JSON member names are text, so the key schema converts them: "12" becomes 12 for int
            // keys, and a name that doesn't convert throws.
            access.set(dictionary.Data(), code->DeserializeObject(Json(name)).Data(), ofAny ? &value : value.Data());
        }
        return dictionary;
    }

    std::unique_ptr<SchemaProperty> code, text;
    const Type* type = &TypeOf<Json>();
};

// Stands for the schema of that name, into which a discriminator puts the value of a sibling member.
class SchemaReference : public SchemaProperty {
public:
    // Only the name is stored. The lookup waits until Resolve, so a schema may be loaded after
    // those that refer to it, and a volatile one can take its place.
    explicit SchemaReference(const Json& node)
        : reference(node["ref"].Text()),
          discriminator(node["discriminator"].Text()),
          inherit(node["inherit"] == true) {}

    bool IsObject() const override { return true; }
    using SchemaProperty::DeserializeObject;
    // Reached when Resolve found nothing and returned the reference itself: the member is then
    // left out without an error.
    void DeserializeObject(Blackboard*, Name, const Json&, const INamingStrategy&) const override {}
    Resolved Resolve(const Json& holder, const INamingStrategy& naming) const override {
        const SchemaProperty* found = nullptr;
        if (discriminator.empty()) {
            found = BlackboardJson::Get(reference);
        } else if (const Json* const sibling = holder.Find(naming.ToJsonPropertyName(discriminator))) {
            // A text goes in without quotes, other JSON as it is written: a sibling of 3 puts "3"
            // into the name.
            const Value text[] = {sibling->Is<std::string>() ? sibling->Text() : sibling->Write()};
            found = BlackboardJson::Get(FormatText(reference, text));
        }
        return {found ? *found : *this, inherit};
    }

private:
    std::string reference;
    std::string discriminator;
    bool inherit;
};

// Gives the table one function signature for all kinds: schemas that take a node get it,
// primitives are made without.
template <class Schema>
std::unique_ptr<SchemaProperty> Make(const Json& node) {
    if constexpr (std::is_constructible_v<Schema, const Json&>) return std::make_unique<Schema>(node);
    else return std::make_unique<Schema>();
}

constexpr std::pair<std::string_view, std::unique_ptr<SchemaProperty> (*)(const Json&)> schemaTypes[] = {
    {"bool", Make<SchemaPrimitive<bool>>},
    {"byte", Make<SchemaPrimitive<uint8_t>>},
    {"sbyte", Make<SchemaPrimitive<int8_t>>},
    {"short", Make<SchemaPrimitive<int16_t>>},
    {"ushort", Make<SchemaPrimitive<uint16_t>>},
    {"int", Make<SchemaPrimitive<int>>},
    {"uint", Make<SchemaPrimitive<uint32_t>>},
    {"long", Make<SchemaPrimitive<int64_t>>},
    {"ulong", Make<SchemaPrimitive<uint64_t>>},
    {"float", Make<SchemaPrimitive<float>>},
    {"double", Make<SchemaPrimitive<double>>},
    {"decimal", Make<SchemaPrimitive<double>>},
    {"string", Make<SchemaPrimitive<std::string>>},
    {"array", Make<SchemaArray>},
    {"map", Make<SchemaMap>},
    {"object", Make<SchemaObject>},
};

}

std::unique_ptr<SchemaProperty> CreateSchemaProperty(const Json& node) {
    // Short forms are rewritten into the long form and sent through again, so the classes only
    // need to read the long one.
    if (node.Is<std::string>()) return CreateSchemaProperty(Json::Object{{"type", node}});
    // An empty list or one with several entries isn't an array schema and ends in the throw below.
    if (node.Items().size() == 1)
        return CreateSchemaProperty(Json::Object{{"type", "array"}, {"items", node.Items()[0]}});
    if (!node.Is<Json::Object>()) throw std::runtime_error("a schema must be an object, not " + node.Write());
    const Json* const keyword = node.Find("type");
    if (!keyword && node.Find("ref")) return std::make_unique<SchemaReference>(node);
    // {"bet": "long"} becomes an object with one property, bet. Properties called "type" or "ref"
    // need the long form with "properties", as those names are taken for keywords here.
    if (!keyword) return std::make_unique<SchemaObject>(Json::Object{{"properties", node}});
    for (const auto& [name, make] : schemaTypes)
        if (keyword->Text() == name) return make(node);
    throw std::runtime_error("there is no schema of type " + keyword->Write());
}

}
