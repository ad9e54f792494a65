#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace RedoDoror {

// How a value gets from its start to its end. It keeps nothing of those who use it.
class TweenStrategy : public Asset {
    OBJECT(TweenStrategy)

    // How far it has come, at a time from 0 to 1.
    virtual float Evaluate(float time) const = 0;

    template <class T>
    T UpdateTween(const T& start, const T& end, float time) const {
        return start + (end - start) * Evaluate(time);
    }
};

}
