/*
 * Tests blackboard variables, found by a path from the agent, against constants, against other
 * variables or for being there at all. PathCondition holds the path, Check does the lookup and the
 * comparison for one type of value, and the CHECK macro turns its instances into named tasks with
 * the fields that each one describes. The classes after those cover what a typed comparison can't,
 * such as remainders, enumerations, empty values, dictionary keys and lists. A missing variable
 * makes a path condition false, except in CheckNull.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardTree.h"
#include "blackboard/tasks/Numbers.h"
#include "core/graph/OperationUtils.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/ConditionTask.h"

namespace RedoDoror::Tasks::Conditions {

namespace {

using namespace BlackboardUtils;

// A condition on the variable at a path, seen from the agent blackboard. It is false where there is no such variable.
class PathCondition : public ConditionOn<Blackboard> {
public:
    Parameter<std::string> valueA;
};

// Compares the variable with a constant or, of the Simple ones, with the variable at another path.
template <class T, bool ofTwoPaths = false>
class Check : public PathCondition {
public:
    CompareMethod checkType = CompareMethod::EqualTo;
    // A constant of type T or, with ofTwoPaths, the path of the second variable, whatever T is.
    std::conditional_t<ofTwoPaths, Parameter<std::string>, Parameter<T>> valueB = Default();
    // Read for float and double alone. The other instances carry the field but don't describe it.
    float differenceThreshold = 0.05f;

    std::string info() const override {
        return valueA.Text() + std::string(OperationUtils::GetCompareString(checkType)) + valueB.Text();
    }

protected:
    bool OnCheck() override {
        const auto a = FindVariable<T>(agent, valueA.Get());
        if constexpr (ofTwoPaths) {
            // Resolved from the same agent as the first path. Both variables must exist, so two
            // missing ones don't count as equal.
            const auto b = FindVariable<T>(agent, valueB.Get());
            return a && b && OperationUtils::Compare(*a, *b, checkType);
        } else if constexpr (std::is_floating_point_v<T>) {
            // Rounding makes exact equality of fractions unreliable, so the threshold goes along
            // to the comparison.
            return a && OperationUtils::Compare(*a, valueB.Get(), checkType, differenceThreshold);
        } else {
            return a && OperationUtils::Compare(*a, valueB.Get(), checkType);
        }
    }

private:
    // A check of a boolean against a constant asks for true unless content says otherwise. The
    // choice is made at compile time because the two branches return different types.
    static auto Default() {
        if constexpr (std::is_same_v<T, bool> && !ofTwoPaths) return true;
        else return decltype(valueB)();
    }
};
template <class T>
using SimpleCheck = Check<T, true>;

// Gives an instance of Check a name of its own, as OBJECT and DESCRIBE need one. The arguments
// after the base are the fields to describe. Where checkType is left out, as for booleans and
// strings, it stays at EqualTo.
#define CHECK(Name_, Check_, ...) \
    class Name_ : public Check_ { \
        OBJECT(Name_)             \
    };                            \
    DESCRIBE(Name_, ConditionTask, FIELDS(__VA_ARGS__))

CHECK(CheckBoolean, Check<bool>, valueA, valueB)
CHECK(CheckInt32, Check<int>, valueA, checkType, valueB)
CHECK(CheckInt64, Check<int64_t>, valueA, checkType, valueB)
CHECK(CheckUInt32, Check<uint32_t>, valueA, checkType, valueB)
CHECK(CheckUInt64, Check<uint64_t>, valueA, checkType, valueB)
CHECK(CheckFloat, Check<float>, valueA, checkType, valueB, differenceThreshold)
CHECK(CheckDouble, Check<double>, valueA, checkType, valueB, differenceThreshold)
CHECK(CheckString, Check<std::string>, valueA, valueB)
CHECK(SimpleCheckBoolean, SimpleCheck<bool>, valueA, valueB)
CHECK(SimpleCheckInt32, SimpleCheck<int>, valueA, checkType, valueB)
CHECK(SimpleCheckInt64, SimpleCheck<int64_t>, valueA, checkType, valueB)
CHECK(SimpleCheckString, SimpleCheck<std::string>, valueA, valueB)

class CheckInt32Mod : public PathCondition {
    OBJECT(CheckInt32Mod)

    Parameter<int> mod;
    CompareMethod checkType = CompareMethod::EqualTo;
    Parameter<int> valueB;

    std::string info() const override {
        return fmt::format("({0} % {1}) {2} {3}", valueA.Text(), mod.Text(),
                           OperationUtils::GetCompareString(checkType), valueB.Text());
    }

protected:
    bool OnCheck() override {
        const auto a = FindVariable<int>(agent, valueA.Get());
        // The remainder keeps the sign of the variable: 7 and a mod of 3 give 1, but -7 gives -1
        // and so never equals 2. With a mod of 0 the variable itself is compared.
        return a && OperationUtils::Compare(Modulo(*a, mod.Get()), valueB.Get(), checkType);
    }
};
DESCRIBE(CheckInt32Mod, ConditionTask, FIELDS(valueA, mod, checkType, valueB))

class CheckStringIsNullOrEmpty : public PathCondition {
    OBJECT(CheckStringIsNullOrEmpty)

    std::string info() const override { return valueA.Text() + " Is Null Or Empty"; }

protected:
    bool OnCheck() override {
        const auto a = FindVariable<std::string>(agent, valueA.Get());
        // The variable has to be there to pass. CheckNull is the test that accepts a missing one.
        return a && a->empty();
    }
};
DESCRIBE(CheckStringIsNullOrEmpty, ConditionTask, FIELDS(valueA))

// Compares enumerations by their numbers.
class CheckEnum : public PathCondition {
    OBJECT(CheckEnum)

    FreeParameter valueB;

    std::string info() const override { return valueA.Text() + " == " + valueB.Text(); }

protected:
    bool OnCheck() override {
        // The enumeration type isn't known here, so the lookup is untyped. As only the numbers are
        // compared, values of two different enumerations are equal when their numbers are.
        const Variable* const a = BlackboardUtils::Detail::FindOrReport(agent, valueA.Get());
        return a && a->GetValue().To<int>() == valueB.Get().To<int>();
    }
};
DESCRIBE(CheckEnum, ConditionTask, FIELDS(valueA, valueB))

// Also true where there is no such variable.
class CheckNull : public PathCondition {
    OBJECT(CheckNull)

    std::string info() const override { return valueA.Text() + " == NULL"; }

protected:
    bool OnCheck() override {
        const Variable* const a = FindVariable(agent, valueA.Get());
        return !a || a->IsNone();
    }
};
DESCRIBE(CheckNull, ConditionTask, FIELDS(valueA))

class CheckNullObject : public ConditionTask {
    OBJECT(CheckNullObject)

    FreeParameter valueA;

    std::string info() const override { return valueA.Text() + " == NULL"; }

protected:
    bool OnCheck() override {
        const Value a = valueA.Get();
        // There are two ways to be nothing: no value at all, or a value whose type regards it as
        // none. The first test must come first, since the second asks the type of the value.
        return a.IsNone() || a.GetType()->IsNone(a.Data());
    }
};
DESCRIBE(CheckNullObject, ConditionTask, FIELDS(valueA))

class SimpleCheckDictionaryLongKey : public PathCondition {
    OBJECT(SimpleCheckDictionaryLongKey)

    Parameter<std::string> valueB;  // the path of the key

    std::string info() const override { return valueA.Text() + "[" + valueB.Text() + "] exists"; }

protected:
    bool OnCheck() override {
        const Variable* const a = FindVariable(agent, valueA.Get());
        const auto key = FindVariable<int64_t>(agent, valueB.Get());
        // Null also when the variable holds something other than a dictionary, which makes the
        // answer false.
        const DictionaryAccess* const entries = a ? a->GetType().AsDictionary() : nullptr;
        // The key is handed over as a bare address. The comparison of the key types before it
        // therefore has to stay, or a dictionary with other keys would read the number as
        // something else.
        return entries && entries->key == TypeOf<int64_t>() && key && entries->find(a->GetValue().Data(), &*key);
    }
};
DESCRIBE(SimpleCheckDictionaryLongKey, ConditionTask, FIELDS(valueA, valueB))

// Whether a list of rewards has one that came from a mystery box.
class CheckHasMysteryReward : public PathCondition {
    OBJECT(CheckHasMysteryReward)

    std::string info() const override { return "Check Mystery Reward Result " + valueA.Text(); }

protected:
    bool OnCheck() override {
        // A missing list is taken as an empty one and gives false. Null entries in the list are
        // passed over.
        const auto rewards = FindVariable<BlackboardList>(agent, valueA.Get()).Or({});
        return std::any_of(rewards.begin(), rewards.end(),
                           [](const Blackboard* reward) { return reward && reward->GetValue<bool>("isFromRandom"); });
    }
};
DESCRIBE(CheckHasMysteryReward, ConditionTask, FIELDS(valueA))

}

}
