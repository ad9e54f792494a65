#pragma once

#include <utility>

namespace Engine {

class Object;

// While it lives, the fields of an object are being made, read or copied. For fields that need to know theirs.
class Building {
public:
    explicit Building(Object* object) : before(std::exchange(current, object)) {}
    ~Building() { current = before; }
    Building(const Building&) = delete;
    Building& operator=(const Building&) = delete;

    static Object* GetObject() { return current; }
    // For the constructor of an object whose members come right after it.
    static void SetObject(Object* object) { current = object; }

private:
    inline static Object* current = nullptr;
    Object* before;
};

}
