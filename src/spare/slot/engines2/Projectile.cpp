/*
 * Moves a rigid body under air drag and the force fields around it. Entering and leaving zones
 * keeps a list of the objects with a field. At each fixed step every listed field acts on the
 * projectile through IBody, and then drag is added against its velocity. WindZone is one such
 * field, with a constant force.
 */
#include "engine/motion/physics/Body.h"
#include "engine/motion/physics/Collider.h"
#include "slot/engines2/commands/Body.h"

namespace RedoDoror {

// A body in the air, which slows it, and in the force fields that it flies through.
class Projectile : public Component, public IBody {
    OBJECT(Projectile)

    Ref<Body> projectileRigidbody;
    float area = 1;
    float density = 1;
    float aerodynamicDrag = 0;

    void AddForce(Vector3 force, ForceMode forceMode) override { projectileRigidbody->AddForce(force, forceMode); }
    Vector3 GetVelocity() const override { return projectileRigidbody->GetVelocity(); }
    void SetVelocity(Vector3 velocity) override { projectileRigidbody->SetVelocity(velocity); }
    float GetMass() const override { return projectileRigidbody->mass; }

    void OnZoneEnter(Collider& other) override {
        // Removing it first keeps an object in the list once, or its field would act twice per
        // step.
        OnZoneLeave(other);
        if (other.Get<IForceField>()) forceFields.push_back(other.sceneObject);
    }
    void OnZoneLeave(Collider& other) override { std::erase(forceFields, other.sceneObject); }

    void OnFixedStep() override {
        // An entry that is empty or no longer has a field is passed over, not removed.
        for (const auto& object : forceFields)
            if (IForceField* const field = object ? object->Get<IForceField>() : nullptr) field->PerformUpdate(*this);
        if (aerodynamicDrag <= 0) return;
        const Vector3 velocity = GetVelocity();
        // Drag grows with the square of the speed: at speed 4, with density and area 1 and
        // aerodynamicDrag 0.5, it is 0.5 * 16 * 0.5 = 4.
        const float drag = 0.5f * density * Dot(velocity, velocity) * aerodynamicDrag * area;
        AddForce(Normalized(velocity) * -drag, ForceMode::Force);
    }

private:
    std::vector<Ref<SceneObject>> forceFields;
};
DESCRIBE(Projectile, Component, FIELDS(projectileRigidbody, area, density, aerodynamicDrag))

class WindZone : public Component, public IForceField {
    OBJECT(WindZone)

    Vector3 windForce;

    void PerformUpdate(IBody& body) override { body.AddForce(windForce, ForceMode::Force); }
};
DESCRIBE(WindZone, Component, FIELDS(windForce))

}
