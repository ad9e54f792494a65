#pragma once

#include "core/Namespaces.h"

namespace RedoDoror {

// A plain service of which the app has one, made on first use.
template <class T>
class Singleton {
public:
    static T& Instance() {
        static T instance;
        return instance;
    }

protected:
    Singleton() = default;
};

}
