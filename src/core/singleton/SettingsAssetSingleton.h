#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace RedoDoror {

// Settings of which the app has one, in the built-in asset that has the class's simple name.
template <class T>
class SettingsAssetSingleton : public Asset {
public:
    // Null while there is no such asset.
    static const Ref<T>& Instance() {
        if (!instance && AssetSource::builtIn) {
            const std::string& name = T::StaticClass().name;
            instance = static_cast<T*>(AssetSource::builtIn->Load(T::StaticClass(), name.substr(name.rfind('.') + 1)));
        }
        return instance;
    }

private:
    inline static Ref<T> instance;
};

}
