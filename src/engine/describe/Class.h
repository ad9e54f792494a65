#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/Value.h"

namespace Engine {

class Object;

// A field of an object or record, by its name in content.
struct Field {
    std::string_view name;
    const Type* type;
    void* (*at)(void* owner);  // owner: the Object* of an object, the address of a record
};

// An operation that content calls by its name: buttons, animation clips, symbol states, delayed calls.
struct Operation {
    std::string_view name;
    std::vector<const Type*> parameters;
    Value (*call)(Object& object, std::span<const Value> arguments);
};

struct Fields : std::vector<Field> {
    using vector::vector;
};
struct Operations : std::vector<Operation> {
    using vector::vector;
};

// What the program knows of a class of objects at run time. Each is described once, at the end of its .cpp:
//
//     DESCRIBE(RandomAction, Component, FIELDS(players, playerWeights), OPERATIONS(Stop))
class Class {
public:
    std::string name;  // full, with dots
    const Class* base = nullptr;
    const Type* reference = nullptr;  // the kind of a Ref to it
    Fields fields;                    // without those of the base
    Operations operations;
    std::unique_ptr<Object> (*create)() = nullptr;  // none for an abstract class; called by Make
    const Type* argument = nullptr;                 // the kind of value that an instance of a generic class is for
    unsigned hooks = 0;                             // which hooks of a component it overrides, a bit each

    std::unique_ptr<Object> Make() const;
    // The class whose object is under construction.
    static const Class* InMaking();

    bool IsA(const Class& other) const;
    const Field* FindField(std::string_view name) const;
    const Operation* FindOperation(std::string_view name) const;

    // A generic class exists for every kind of value, made when it is first asked for: Korvane.SetListIndex<int>.
    const Class& For(const Type& kind) const;

    // By full name, or by its end where no other class has the same: "Reel". Those of the engine come first.
    static const Class* Find(std::string_view name);
    static const std::vector<const Class*>& All();

    // Puts a class among those that content can name.
    struct Registration {
        explicit Registration(const Class& (*get)());
        const Class& (*get)();
        Registration* next;
    };
};

// Calls the operation of that name, arguments converted to what it takes. Throws std::runtime_error when the object has
// no such operation or not for as many arguments.
Value Call(Object& object, std::string_view operation, std::span<const Value> arguments = {});

}
