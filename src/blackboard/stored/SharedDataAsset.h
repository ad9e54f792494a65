#pragma once

#include "core/Namespaces.h"
#include "engine/object/World.h"

namespace RedoDoror {

// A component with the data that the views of a meta-game share. Of several, the first found counts.
template <class T>
class SharedDataAsset : public Component {
public:
    ~SharedDataAsset() override { instance = nullptr; }

    // Null while no scene holds one.
    static T* Instance() {
        if (!instance) instance = World::Current().FindOne<T>();
        return instance;
    }

private:
    inline static Ref<T> instance;
};

}
