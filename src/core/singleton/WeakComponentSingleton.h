#pragma once

#include "core/singleton/SingletonLog.h"
#include "engine/object/World.h"

namespace RedoDoror {

// A component of which the scenes hold one at a time. It comes and goes with its scene.
template <class T, class Base = Component>
class WeakComponentSingleton : public Base {
public:
    // Null while the scenes hold none, or several.
    static const Ref<T>& Instance() {
        if (instance) return instance;
        const auto found = World::Current().FindAll<T>();
        if (!found.empty() && SingletonLog::IsOnlyOne("[Weak Singleton]", T::StaticClass(), found.size()))
            instance = found.front();
        return instance;
    }

private:
    inline static Ref<T> instance;
};

}
