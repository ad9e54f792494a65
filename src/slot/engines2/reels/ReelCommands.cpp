/*
 * Commands that content strings together to drive a reel through a spin. Some set its motion at
 * once; the two that last over several frames bring it to desiredPosition and end there.
 * ApplyPatch is what sets that target, so it has to run before WaitUntilTarget or AddPIDForce.
 */
#include "core/graph/OperationUtils.h"
#include "slot/engines2/reels/Reel2D.h"
#include "ui/spring/PIDUtils.h"

namespace RedoDoror::Zerad {

class SetVelocity : public InstantCommandAsset<Reel2D> {
    OBJECT(SetVelocity)

    Vector3 velocity;

protected:
    void Apply(Reel2D& reel) const override { reel.SetVelocity(velocity); }
};
DESCRIBE(SetVelocity, CommandAsset, FIELDS(velocity))

class SetDampingAndDrag : public InstantCommandAsset<Reel2D> {
    OBJECT(SetDampingAndDrag)

    float damping = 0, drag = 0;

protected:
    // Both values are written, so one that is left at 0 sets that of the reel to 0 too.
    void Apply(Reel2D& reel) const override {
        reel.damping = damping;
        reel.drag = drag;
    }
};
DESCRIBE(SetDampingAndDrag, CommandAsset, FIELDS(damping, drag))

// Fixes where the reel will land.
class ApplyPatch : public InstantCommandAsset<ReelInstance> {
    OBJECT(ApplyPatch)

    bool patchFront = true;  // for a reel that moves downwards

protected:
    // Does nothing on a kind of reel that doesn't override these methods.
    void Apply(ReelInstance& reel) const override { patchFront ? reel.ApplyFrontPatch() : reel.ApplyBackPatch(); }
};
DESCRIBE(ApplyPatch, CommandAsset, FIELDS(patchFront))

// Lets the reel run until it is at its target or past it, and puts it right there.
class WaitUntilTarget : public CommandAsset {
    OBJECT(WaitUntilTarget)

    Axis axis = Axis::Vertical;
    // A moving reel can jump over its target between two frames, from -480 to -530 with the target
    // at -500, and equality would miss that. Moving downwards lowers the position, so it takes a
    // less-than comparison there, and a greater-than one upwards.
    CompareMethod compareMethod = CompareMethod::EqualTo;  // of its position with the target
    float epsilon = std::numeric_limits<float>::denorm_min();

    std::unique_ptr<Command> Create() override { return std::make_unique<WaitCommand>(*this); }

private:
    struct WaitCommand : CommandOf<Reel2D, WaitUntilTarget> {
        using CommandOf::CommandOf;

        void OnLateUpdate(float) override {
            Reel2D& reel = agent();
            const WaitUntilTarget& until = settings();
            const float position = Along(reel.position, until.axis), target = Along(reel.desiredPosition, until.axis);
            if (!OperationUtils::Compare(position, target, until.compareMethod, until.epsilon)) return;
            // Takes back the overshoot, on all axes and not just the compared one. The velocity
            // stays as it was, so a reel that is to stand still needs a command for that as well.
            reel.position = reel.desiredPosition;
            EndCommand();
        }
    };
};
DESCRIBE(WaitUntilTarget, CommandAsset, FIELDS(axis, compareMethod, epsilon))

// Pulls the reel to its target by a spring, until it rests there.
class AddPIDForce : public CommandAsset {
    OBJECT(AddPIDForce)

    float frequency = 0, damping = 0;
    // Has to be above 0: both comparisons are strict, so with 0 the command wouldn't end even for
    // a reel at rest on its target.
    float epsilon = 0;  // of the distance and of the speed

    std::unique_ptr<Command> Create() override { return std::make_unique<PullCommand>(*this); }

private:
    struct PullCommand : CommandOf<Reel2D, AddPIDForce> {
        using CommandOf::CommandOf;

        void OnUpdate(float deltaTime) override {
            Reel2D& reel = agent();
            const AddPIDForce& spring = settings();
            const Vector3 velocity = reel.GetVelocity();
            // Distance alone won't do, since a swinging reel passes its target at full speed, and
            // neither will speed, which is zero at each turning point.
            if (Length(reel.position - reel.desiredPosition) < spring.epsilon && Length(velocity) < spring.epsilon) {
                reel.SetVelocity({});
                return EndCommand();
            }
            const auto weights = PIDUtils::CalcCoefficient(spring.frequency, spring.damping, deltaTime);
            reel.AddForce(PIDUtils::CalcForce(reel.position, reel.desiredPosition, velocity, {}, weights),
                          ForceMode::Acceleration);
        }
    };
};
DESCRIBE(AddPIDForce, CommandAsset, FIELDS(frequency, damping, epsilon))

}
