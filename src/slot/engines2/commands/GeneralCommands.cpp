/*
 * Commands that any slot or reel can use: one sets a variable and ends at once, two last for a
 * time, and one waits for conditions. The asset holds the settings, and the command that it
 * creates reads them from there while it runs. What belongs to a single run, the elapsed time, is
 * kept in the command, so that owners who share an asset don't disturb each other.
 */
#include "core/graph/OperationUtils.h"
#include "core/variables/VariableAsset.h"
#include "slot/engines2/commands/Body.h"
#include "slot/engines2/commands/Command.h"
#include "slot/engines2/mediators/ParameterType.h"

// Graphs have tasks of the same names.
namespace RedoDoror::IoC {

class SetVariableBool : public InstantCommandAsset<Component> {
    OBJECT(SetVariableBool)

    Ref<VariableBool> target;
    bool boolValue = false;

protected:
    // The agent isn't used, but a command can't run without one, and here any component will do.
    void Apply(Component&) const override { target->SetValue(boolValue); }
};
DESCRIBE(SetVariableBool, CommandAsset, FIELDS(target, boolValue))

// Runs for the time of its asset, and for one tick at least.
template <class T, class U>
class TimedCommand : public CommandOf<T, U> {
public:
    using CommandOf<T, U>::CommandOf;

protected:
    // The same command object runs again when it is queued anew, so the time has to start over
    // here and not just in the constructor.
    void OnExecute(float) override { elapsed = 0; }
    void OnUpdate(float deltaTime) override {
        // The tick that begins the command counts as well. With a time of 0.05 and ticks of 0.02
        // it ends in the third tick, at 0.06; with a time of 0 it ends in the first.
        elapsed += deltaTime;
        if (elapsed >= this->settings().time) this->EndCommand();
    }

private:
    float elapsed = 0;
};

class Wait : public CommandAsset {
    OBJECT(Wait)

    float time = 0;

    std::unique_ptr<Command> Create() override { return std::make_unique<TimedCommand<Component, Wait>>(*this); }
};
DESCRIBE(Wait, CommandAsset, FIELDS(time))

// Pushes a body in every tick of that time.
class AddForce : public CommandAsset {
    // Needs a component that is an IBody, either the one that it is set on or one beside it.
    // Without one the command fails and pushes nothing.
    OBJECT(AddForce)

    Vector3 force;
    ForceMode forceMode = ForceMode::Force;
    float time = 0;

    std::unique_ptr<Command> Create() override { return std::make_unique<AddForceCommand>(*this); }

private:
    struct AddForceCommand : TimedCommand<IBody, AddForce> {
        using TimedCommand::TimedCommand;

        void OnUpdate(float deltaTime) override {
            // Pushes before the time is counted, so the last tick pushes too, and a time of 0
            // still gives one push. The force isn't scaled by deltaTime.
            agent().AddForce(settings().force, settings().forceMode);
            TimedCommand::OnUpdate(deltaTime);
        }
    };
};
DESCRIBE(AddForce, CommandAsset, FIELDS(force, forceMode, time))

// Runs until all of its conditions hold.
class WaitUntil : public CommandAsset {
    OBJECT(WaitUntil)

    struct Condition {
        RECORD(Condition)

        Ref<VariableAsset> parameter;
        AnimatorParameterType parameterType = AnimatorParameterType::Bool;
        CompareMethod compareMethod = CompareMethod::EqualTo;  // of numbers
        bool boolValue = false;
        int intValue = 0;
        float floatValue = 0;

        // Only the value of the chosen type counts: with Int, boolValue and floatValue are
        // ignored. Without a parameter an empty Value is compared.
        bool Verify() const {
            const Value value = parameter ? parameter->GetObjectValue() : Value();
            switch (parameterType) {
            case AnimatorParameterType::Float:
                return OperationUtils::Compare(value.To<float>(), floatValue, compareMethod);
            case AnimatorParameterType::Int: return OperationUtils::Compare(value.To<int>(), intValue, compareMethod);
            case AnimatorParameterType::Bool: return value.To<bool>() == boolValue;
            // A type that has no comparison here counts as fulfilled, so it can't hold the command
            // up.
            default: return true;
            }
        }
    };

    std::vector<Condition> conditions;

    std::unique_ptr<Command> Create() override { return std::make_unique<WaitUntilCommand>(*this); }

private:
    struct WaitUntilCommand : CommandOf<Component, WaitUntil> {
        using CommandOf::CommandOf;

        void OnUpdate(float) override {
            // Checked from the first tick on. Without conditions all_of is true, and the command
            // ends in that tick.
            if (std::ranges::all_of(settings().conditions, &Condition::Verify)) EndCommand();
        }
    };
};
DESCRIBE_RECORD(WaitUntil::Condition, FIELDS(parameter, parameterType, compareMethod, boolValue, intValue, floatValue))
DESCRIBE(WaitUntil, CommandAsset, FIELDS(conditions))

}
