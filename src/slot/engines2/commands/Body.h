#pragma once

#include "core/Namespaces.h"
#include "engine/motion/physics/ForceMode.h"

namespace RedoDoror {

// What commands and fields can push: a reel, a projectile.
class IBody {
public:
    virtual ~IBody() = default;

    virtual void AddForce(Vector3 force, ForceMode forceMode) = 0;
    virtual Vector3 GetVelocity() const = 0;
    virtual void SetVelocity(Vector3 velocity) = 0;
    virtual float GetMass() const = 0;
};

class IForceField {
public:
    virtual ~IForceField() = default;

    // Once in each fixed step, for each body that is in it.
    virtual void PerformUpdate(IBody& body) = 0;
};

}
