#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace RedoDoror {

// An asset that does something over time while a PlayableObjectRunner plays it.
class IPlayableObject : public Asset {
    OBJECT(IPlayableObject)

    virtual void StartPlayableObject() = 0;
    virtual void StopPlayableObject() = 0;
    virtual void UpdatePlayableObject() = 0;
};

}
