/*
 * Makes the flat form of a touch from the spatial one, and describes and registers the records for
 * rays, contacts and touches.
 */
#include "engine/motion/physics/Touch.h"

#include "engine/motion/physics/Collider.h"

namespace Engine {

// The contacts go over one by one, in the same order, since a list of Contact can't turn into one
// of Contact2 as a whole.
Touch2::Touch2(const Touch& touch) : own(touch.own), other(touch.other), velocity(touch.velocity) {
    for (const auto& [point, normal, distance] : touch.contacts) contacts.push_back({point, normal, distance});
}

DESCRIBE_RECORD(RayHit, FIELDS(collider, point, normal, distance))
DESCRIBE_RECORD(RayHit2, FIELDS(collider, point, normal, distance))
DESCRIBE_RECORD(Contact, FIELDS(point, normal, distance))
DESCRIBE_RECORD(Contact2, FIELDS(point, normal, distance))
DESCRIBE_RECORD(Touch, FIELDS(own, other, velocity, contacts))
DESCRIBE_RECORD(Touch2, FIELDS(own, other, velocity, contacts))

REGISTER_TYPE(RayHit)
REGISTER_TYPE(RayHit2)
REGISTER_TYPE(Contact)
REGISTER_TYPE(Contact2)
REGISTER_TYPE(Touch)
REGISTER_TYPE(Touch2)

}
