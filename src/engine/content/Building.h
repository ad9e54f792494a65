#pragma once

#include "engine/base/Temporarily.h"

namespace Engine {

class Object;

// While it lives, the fields of an object are being made, read or copied. For fields that need to know theirs.
class Building : Temporarily<Object*> {
public:
    explicit Building(Object* object) : Temporarily(current, object) {}

    static Object* GetObject() { return current; }
    // For the constructor of an object whose members come right after it.
    static void SetObject(Object* object) { current = object; }

private:
    inline static Object* current = nullptr;
};

}
