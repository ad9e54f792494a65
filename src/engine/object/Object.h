#pragma once

#include "engine/base/MemoryPool.h"
#include "engine/describe/Describe.h"

namespace Engine {

class Life;

// Whatever can be pointed at with a Ref and described: scene objects, components, assets, graphs and their tasks.
class Object {
public:
    POOLED

    Object() = default;
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    static const Class& StaticClass();
    virtual const Class& GetClass() const = 0;
    // How log lines name it: where it stands and what it is.
    virtual std::string Path() const;

    // Whether a Ref points to it.
    bool IsReferred() const;

    template <class T>
    T* Cast() {
        if constexpr (std::derived_from<T, Object>)
            return GetClass().IsA(T::StaticClass()) ? static_cast<T*>(this) : nullptr;
        else return dynamic_cast<T*>(this);
    }

private:
    friend class Life;
    Life* life = nullptr;
};

}
