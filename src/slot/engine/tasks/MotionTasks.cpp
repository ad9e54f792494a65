#include <cmath>

#include "core/graph/OperationUtils.h"
#include "engine/motion/curve/Curve.h"
#include "engine/object/World.h"
#include "graph/tasks/ActionTask.h"
#include "ui/spring/PIDUtils.h"

// What moves things by a velocity, or by an acceleration that holds for one step: reels, wheels and pieces.
namespace RedoDoror::Tasks::Actions {

namespace {

float StepTime() { return World::Current().clock.fixedDelta; }

// Changes a vector by another one.
class VectorTask : public ActionTask {
    OBJECT(VectorTask)

    OperationMethod Operation = OperationMethod::Set;
    Parameter<Vector3> saveAs;

protected:
    VectorTask() = default;

    void Apply(Vector3 change) { saveAs = OperationUtils::Operate(saveAs.Get(), change, Operation); }
};

class SetVelocity : public VectorTask {
    OBJECT(SetVelocity)

    Parameter<Vector3> velocity;

protected:
    void OnExecute() override {
        Apply(velocity);
        EndAction();
    }
};

class SetImpulse : public VectorTask {
    OBJECT(SetImpulse)

    Parameter<Vector3> impulse;

protected:
    void OnExecute() override {
        Apply(impulse);
        EndAction();
    }
};

// In as many steps as fit into the time, and at least one.
class SetForce : public VectorTask {
    OBJECT(SetForce)

    Parameter<Vector3> force;
    Parameter<float> time;

protected:
    void OnExecute() override { remaningTime = time; }
    void OnUpdate() override {
        Apply(force);
        remaningTime -= StepTime();
        if (remaningTime <= 0) EndAction();
    }

private:
    float remaningTime = 0;
};

// The force of a damped spring, until both position and velocity are as they should be.
class SetPIDForce : public VectorTask {
    OBJECT(SetPIDForce)

    Parameter<Vector3> position, desiredPosition, velocity, desiredVelocity;
    Parameter<float> frequency, damping, epsilon;

protected:
    void OnUpdate() override {
        const Vector3 at = position, to = desiredPosition, speed = velocity, wanted = desiredVelocity;
        if (Length(at - to) < epsilon && Length(speed - wanted) < epsilon) return EndAction();
        const auto coefficients = PIDUtils::CalcCoefficient(frequency, damping, StepTime());
        Apply(PIDUtils::CalcForce(at, to, speed, wanted, coefficients));
    }
};

// Slows down to a standstill.
class CurveVelocity : public ActionTask {
    OBJECT(CurveVelocity)

    Parameter<Vector3> velocity;
    Parameter<float> duration;
    Parameter<Curve> curve;  // from 0 to 1, over the duration

protected:
    void OnExecute() override {
        startAcceleration = velocity;
        shape = curve;
    }
    void OnUpdate() override {
        const float t = duration > 0 ? GetElapsedTime() / duration : 1;
        velocity = startAcceleration * (1 - shape(t));
        if (t >= 1) EndAction();
    }

private:
    Vector3 startAcceleration;
    Curve shape;
};

// Until the direction points away from another one.
class WaitChangedDirection : public ActionTask {
    OBJECT(WaitChangedDirection)

    Parameter<Vector3> direction;
    Parameter<Vector3> waitDirection = Vector3(0, -1, 0);

protected:
    void OnUpdate() override {
        if (Dot(Normalized(direction), waitDirection.Get()) < 0) EndAction();
    }
};

DESCRIBE(VectorTask, ActionTask, FIELDS(Operation, saveAs))
DESCRIBE(SetVelocity, VectorTask, FIELDS(velocity))
DESCRIBE(SetImpulse, VectorTask, FIELDS(impulse))
DESCRIBE(SetForce, VectorTask, FIELDS(force, time))
DESCRIBE(SetPIDForce, VectorTask,
         FIELDS(position, desiredPosition, velocity, desiredVelocity, frequency, damping, epsilon))
DESCRIBE(CurveVelocity, ActionTask, FIELDS(velocity, duration, curve))
DESCRIBE(WaitChangedDirection, ActionTask, FIELDS(direction, waitDirection))

}

}
