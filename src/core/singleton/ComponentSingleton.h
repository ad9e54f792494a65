#pragma once

#include "core/singleton/SingletonLog.h"
#include "engine/object/World.h"

namespace RedoDoror {

// A component of which the app has one for as long as it runs: found in the scenes, else made on first use. Once it is
// destroyed there is never another.
template <class T>
class ComponentSingleton : public Component {
public:
    ~ComponentSingleton() override { endedIn = World::Current().number; }

    // Null after its end, and while the scenes hold several.
    static const Ref<T>& Instance() {
        if (instance) return instance;
        if (endedIn == World::Current().number) {
            SingletonLog::Ended(T::StaticClass());
            return instance;
        }
        const auto found = World::Current().FindAll<T>();
        if (found.empty()) {
            SceneObject& object = SceneObject::Create("(Singleton) " + T::StaticClass().name);
            instance = &object.Add<T>();
            SingletonLog::Created(T::StaticClass(), object);
        } else if (SingletonLog::IsOnlyOne("[Singleton]", T::StaticClass(), found.size())) {
            instance = found.front();
        }
        if (instance) instance->sceneObject->KeepOnSceneLoad();
        return instance;
    }

private:
    inline static Ref<T> instance;
    inline static int endedIn = 0;  // the number of the world that had it
};

}
