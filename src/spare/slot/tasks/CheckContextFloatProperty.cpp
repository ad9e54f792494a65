/*
 * Checks the number of a context element against a given one for a graph condition. OnCheck reads
 * the element, asks it for IContextFloatProperty, and leaves the comparison to OperationUtils.
 */
#include "core/graph/OperationUtils.h"
#include "engine/base/Log.h"
#include "graph/tasks/ConditionTask.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror::Tasks::Conditions {

namespace {

// Compares the number that an element shows, such as a slider.
class CheckContextFloatProperty : public ConditionTask {
    OBJECT(CheckContextFloatProperty)

    Parameter<Ref<ContextElement>> valueA;
    CompareMethod checkType = CompareMethod::EqualTo;
    Parameter<float> valueB;
    float differenceThreshold = 0.05f;  // up to which they are equal

    std::string info() const override {
        return valueA.Text() + std::string(OperationUtils::GetCompareString(checkType)) + valueB.Text();
    }

protected:
    bool OnCheck() override {
        const auto element = valueA.Get();
        // No element means false whatever checkType is, so a negative comparison fails too, and
        // nothing is reported.
        if (!element) return false;
        if (const auto* const property = element->Cast<IContextFloatProperty>())
            return OperationUtils::Compare(property->GetFloatProperty(), valueB.Get(), checkType, differenceThreshold);
        // An element of another kind points to a mistake in the graph, so it is reported, unlike
        // an empty one.
        Fault("missing element", "[Context] {} is not IContextFloatProperty", element->ContextName());
        return false;
    }
};
DESCRIBE(CheckContextFloatProperty, ConditionTask, FIELDS(valueA, checkType, valueB, differenceThreshold))

}

}
