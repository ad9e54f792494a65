/*
 * Collects the described classes and looks up classes, fields and operations by name.
 * Registrations link themselves into a list during static initialization; the first call of All
 * turns it into a vector, and Find builds its table from that. Both are kept for good, so neither
 * may be asked before all registrations have run. Lookups of members go from the class itself up
 * through its bases, and Call uses them to run an operation on an object.
 */
#include "engine/describe/Class.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <unordered_map>

#include "engine/base/Temporarily.h"
#include "engine/object/Object.h"

namespace Engine {

namespace {

// Set by Make while an object is constructed, for generic classes to read.
const Class* inMaking = nullptr;

// Head of the list of registrations. Being a function, it is ready for whichever file registers
// first.
Class::Registration*& FirstRegistration() {
    static Class::Registration* first = nullptr;
    return first;
}

// Whether it is the full or the simple name of the class.
bool EndsWithName(std::string_view fullName, std::string_view name) {
    // "Game.Reel" ends with "Reel" and leaves "Game.", which is accepted for its dot; "eel" leaves
    // "Game.R" and is refused.
    if (!fullName.ends_with(name)) return false;
    fullName.remove_suffix(name.size());
    return fullName.empty() || fullName.back() == '.';
}

template <class T>
const T* FindNamed(const std::vector<T>& all, std::string_view name) {
    const auto found = std::find_if(all.begin(), all.end(), [&](const T& each) { return each.name == name; });
    return found == all.end() ? nullptr : &*found;
}

}

// Puts itself at the head and keeps the former head as next, so nothing is allocated. It must live
// as long as the program, since the list points to it.
Class::Registration::Registration(const Class& (*get)()) : get(get), next(std::exchange(FirstRegistration(), this)) {}

bool Class::IsA(const Class& other) const {
    for (const Class* type = this; type; type = type->base)
        if (type == &other) return true;
    return false;
}

const Field* Class::FindField(std::string_view fieldName) const {
    // "Reel.rows" splits into the owner "Reel" and the field "rows", which skips fields of the
    // same name in classes that aren't called Reel. Without a dot the owner is empty, and dot + 1
    // wraps to 0, so the whole name is searched for.
    const size_t dot = fieldName.rfind('.');
    const std::string_view owner = dot == fieldName.npos ? "" : fieldName.substr(0, dot);
    for (const Class* type = this; type; type = type->base)
        if (owner.empty() || EndsWithName(type->name, owner))
            if (const Field* found = FindNamed(type->fields, fieldName.substr(dot + 1))) return found;
    // Content may write what only it sets with an underscore before it.
    return fieldName.starts_with('_') ? FindField(fieldName.substr(1)) : nullptr;
}

const Operation* Class::FindOperation(std::string_view operationName) const {
    for (const Class* type = this; type; type = type->base)
        if (const Operation* found = FindNamed(type->operations, operationName)) return found;
    return nullptr;
}

const std::vector<const Class*>& Class::All() {
    static const std::vector<const Class*> all = [] {
        std::vector<const Class*> classes;
        for (const Registration* each = FirstRegistration(); each; each = each->next) classes.push_back(&each->get());
        return classes;
    }();
    return all;
}

std::unique_ptr<Object> Class::Make() const {
    // All instances of a generic class share one create function, which can't tell them apart. The
    // object learns its instance from inMaking during its construction.
    const Temporarily making(inMaking, this);
    return create();
}

const Class* Class::InMaking() { return inMaking; }

const Class& Class::For(const Type& kind) const {
    // A map keeps its nodes in place, so the references returned here stay valid as more instances
    // are added.
    static std::map<std::pair<const Class*, const Type*>, Class> instances;
    const auto [found, isNew] = instances.try_emplace({this, &kind});
    Class& instance = found->second;
    if (isNew) {
        instance.name = name + "<" + kind.Name() + ">";
        // The generic class is the base, so its fields and operations are found through it and the
        // instance's own lists stay empty.
        instance.base = this;
        instance.reference = reference;
        instance.create = create;
        instance.argument = &kind;
        instance.hooks = hooks;
    }
    return instance;
}

const Class* Class::Find(std::string_view name) {
    // For "SetListIndex<int>" the bracket is at 12, so the class is "SetListIndex" and the kind is
    // the 17 - 12 - 2 = 3 letters "int". The result is null if either is unknown.
    if (const size_t angle = name.find('<'); angle != name.npos && name.ends_with('>')) {
        const Class* const generic = Find(name.substr(0, angle));
        const Type* const kind = generic ? Type::Find(name.substr(angle + 1, name.size() - angle - 2)) : nullptr;
        return kind ? &generic->For(*kind) : nullptr;
    }
    static const auto byName = [] {
        std::unordered_map<std::string_view, const Class*> classes;
        for (const Class* each : All()) {
            const std::string_view full = each->name;
            // Enters each ending after a dot: "Game.Slots.Reel" gives "Slots.Reel" and "Reel".
            // Dots inside the angle brackets belong to the arguments and are left out. An ending
            // that comes up again becomes null and stays so.
            for (size_t dot = full.find('.'); dot < full.find('<'); dot = full.find('.', dot + 1))
                if (const auto [place, isNew] = classes.try_emplace(full.substr(dot + 1), each); !isNew)
                    place->second = nullptr;  // of several
        }
        // A second pass, so that full names, and those of the engine without their 7 letters
        // "Engine.", replace whatever the endings left, null included.
        for (const Class* each : All()) {
            classes[each->name] = each;
            if (each->name.starts_with("Engine.")) classes[std::string_view(each->name).substr(7)] = each;
        }
        return classes;
    }();
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}

// Of several by one name, the one that takes so many.
static const Operation* FindOperation(const Class& type, std::string_view name, size_t parameters) {
    for (const Class* each = &type; each; each = each->base)
        for (const Operation& operation : each->operations)
            if (operation.name == name && operation.parameters.size() == parameters) return &operation;
    // Nobody takes that many, so any one by the name will do: Call then reports the wrong count
    // instead of a missing operation.
    return type.FindOperation(name);
}

Value Call(Object& object, std::string_view name, std::span<const Value> arguments) {
    const Operation* operation = FindOperation(object.GetClass(), name, arguments.size());
    if (!operation) throw std::runtime_error(object.GetClass().name + " has no operation " + std::string(name));
    if (operation->parameters.size() != arguments.size())
        throw std::runtime_error(object.GetClass().name + "." + std::string(name) + " takes " +
                                 std::to_string(operation->parameters.size()) + " arguments");
    return operation->call(object, arguments);
}

}
