/*
 * Tasks that change numbers, bools and lists of numbers in blackboard variables. Most derive from
 * ChangeVariable: valueA is the path of the variable, and a subclass overrides Change, which gets
 * the old value and returns the new one, or an empty optional when there is none. OperateWith adds
 * an operation and a second operand, and Operate applies them for the plain number types.
 * GetMaxOrMin and ComposeVector2 stand apart, since they write their result to an output parameter
 * instead.
 */
#include <cmath>

#include "blackboard/tasks/ChangeVariable.h"
#include "blackboard/tasks/Numbers.h"
#include "core/graph/OperationUtils.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

using namespace BlackboardUtils;

// Changes a T by an operation with a B.
template <class T, class B>
class OperateWith : public ChangeVariable<T> {
public:
    OperationMethod Operation = OperationMethod::Set;
    // Its type may differ from that of the variable: SimpleSetInt64 keeps a path here, and
    // SetInt64ListByString a list of texts.
    Parameter<B> valueB;

    std::string info() const override {
        return this->valueA.Text() + std::string(OperationUtils::GetOperationString(Operation)) + valueB.Text();
    }
};

template <class T>
class Operate : public OperateWith<T, T> {
protected:
    std::optional<T> Change(const T& value) const override {
        // The base class depends on T, so its members are found only through this.
        return OperationUtils::Operate(value, this->valueB.Get(), this->Operation);
    }
};

#define OPERATE(Name_, Type_)             \
    class Name_ : public Operate<Type_> { \
        OBJECT(Name_)                     \
    };                                    \
    DESCRIBE(Name_, ActionTask, FIELDS(valueA, Operation, valueB))

OPERATE(SetInt32, int)
OPERATE(SetInt64, int64_t)
OPERATE(SetUInt64, uint64_t)
OPERATE(SetFloat, float)
OPERATE(SetDouble, double)

// Never makes the variable, unlike the others.
class SetUInt32 : public Operate<uint32_t> {
    OBJECT(SetUInt32)

protected:
    void Perform() override {
        // The variable is looked for first, without making it. Only when it exists does the
        // inherited Perform run, so that one has nothing left to create.
        if (FindVariable<uint32_t>(agent, valueA.Get())) return Operate::Perform();
        ReportMissing(agent, "variableA", valueA);
        Fail();
    }
};
DESCRIBE(SetUInt32, InstantTask, FIELDS(valueA, Operation, valueB))

// With the variable at another path.
class SimpleSetInt64 : public OperateWith<int64_t, std::string> {
    OBJECT(SimpleSetInt64)

protected:
    std::optional<int64_t> Change(const int64_t& value) const override {
        // Here valueB is a path and not a number. The variable there is made when it is missing,
        // so a read can add it to the blackboard.
        const auto b = GetOrCreateVariable<int64_t>(agent, valueB.Get());
        if (b) return OperationUtils::Operate(value, *b, Operation);
        ReportMissing(agent, "variableA", valueA);
        // An empty result instead of a number, so there is no value to store.
        return {};
    }
};
DESCRIBE(SimpleSetInt64, ActionTask, FIELDS(valueA, Operation, valueB))

template <class T>
class SetModulo : public ChangeVariable<T> {
public:
    Parameter<T> valueB;

    std::string info() const override { return this->valueA.Text() + "%=" + valueB.Text(); }

protected:
    std::optional<T> Change(const T& value) const override { return Modulo(value, valueB.Get()); }
};

class SetIntModulo : public SetModulo<int> {
    OBJECT(SetIntModulo)
};
DESCRIBE(SetIntModulo, ActionTask, FIELDS(valueA, valueB))

class SetInt64Modulo : public SetModulo<int64_t> {
    OBJECT(SetInt64Modulo)
};
DESCRIBE(SetInt64Modulo, ActionTask, FIELDS(valueA, valueB))

// Fails when the result is no int.
class SetIntPower : public ChangeVariable<int> {
    OBJECT(SetIntPower)

    Parameter<int> valueB;

    std::string info() const override { return valueA.Text() + "^=" + valueB.Text(); }

protected:
    std::optional<int> Change(const int& value) const override {
        // Both operands go through float, and so does the result. A negative exponent gives a
        // fraction, which the cast below cuts off: 2 to the power of -1 is 0.5 and becomes 0.
        const float power = std::pow(static_cast<float>(value), static_cast<float>(valueB.Get()));
        // The range is tested before the cast, because casting a float that does not fit an int is
        // undefined. 2 to the power of 30 passes, 2 to the power of 31 does not. Infinity, as from
        // 0 to the power of -1, and NaN fail the comparison too. The limit is strict on both
        // sides, so -2147483648 is also refused.
        return std::abs(power) < 0x1p31f ? std::optional(static_cast<int>(power)) : std::nullopt;
    }
};
DESCRIBE(SetIntPower, ActionTask, FIELDS(valueA, valueB))

class ClampInt32 : public ChangeVariable<int> {
    OBJECT(ClampInt32)

    Parameter<int> min;
    Parameter<int> max;

    std::string info() const override {
        return fmt::format("{0} = Clamp({0}, {1}, {2})", valueA.Text(), min.Text(), max.Text());
    }

protected:
    std::optional<int> Change(const int& value) const override {
        // With a min of 0 and a max of 10, a value of 12 becomes 10 and a value of 7 stays.
        return OperationUtils::Operate(value, min, max, ClampOperationMethod::Clamp);
    }
};
DESCRIBE(ClampInt32, ActionTask, FIELDS(valueA, min, max))

class SetBoolean : public ChangeVariable<bool> {
    OBJECT(SetBoolean)

    BoolSetModes setTo = BoolSetModes::True;

    std::string info() const override {
        // A toggle has no fixed result to name, so it gets a wording of its own.
        if (setTo == BoolSetModes::Toggle) return "Toggle " + valueA.Text();
        return "Set " + valueA.Text() + " to " + TypeOf<BoolSetModes>().Text(&setTo);
    }

protected:
    std::optional<bool> Change(const bool& value) const override { return OperationUtils::Operate(value, setTo); }
};
DESCRIBE(SetBoolean, ActionTask, FIELDS(valueA, setTo))

class SetStringToLong : public ChangeVariable<int64_t> {
    OBJECT(SetStringToLong)

    Parameter<std::string> valueB;

    // The source is named first here and the target second, the other way round from most tasks.
    std::string info() const override { return fmt::format("Set {0} to {1}", valueB.Text(), valueA.Text()); }

protected:
    // The old value plays no part. A text that is no number yields an empty optional.
    std::optional<int64_t> Change(const int64_t&) const override { return ParseLong(valueB.Get()); }
};
DESCRIBE(SetStringToLong, ActionTask, FIELDS(valueA, valueB))

// Changes every item of a list, which all who share it see.
class SetInt32List : public OperateWith<List<int>, int> {
    OBJECT(SetInt32List)

protected:
    std::optional<List<int>> Change(const List<int>& list) const override {
        // The list is const only as a handle; its items can be written through it. So the change
        // happens in place, and the list returned below is the same one.
        for (int& item : list) item = OperationUtils::Operate(item, valueB.Get(), Operation);
        return list;
    }
};
DESCRIBE(SetInt32List, ActionTask, FIELDS(valueA, Operation, valueB))

// The same with a number for each item, written as a text. Changes nothing when one is missing or malformed.
class SetInt64ListByString : public OperateWith<List<int64_t>, List<std::string>> {
    OBJECT(SetInt64ListByString)

protected:
    std::optional<List<int64_t>> Change(const List<int64_t>& list) const override {
        const auto texts = valueB.Get();
        // Each item needs a text of its own. Surplus texts are ignored.
        if (texts.size() < list.size()) return {};
        // The work is done on a copy, so that a malformed text further down leaves the list whole:
        // with the items 1 and 2 and the texts "5" and "x", the first is worked out, the second
        // fails, and the list still holds 1 and 2.
        std::vector<int64_t> changed(list.begin(), list.end());
        for (size_t i = 0; i < changed.size(); ++i) {
            const auto number = ParseLong(texts[i]);
            if (!number) return {};
            changed[i] = OperationUtils::Operate(changed[i], *number, Operation);
        }
        // The finished numbers go into the shared storage, where all holders of the list see them.
        // A list that is none has no storage to write to.
        if (!list.IsNone()) *list = std::move(changed);
        return list;
    }
};
DESCRIBE(SetInt64ListByString, ActionTask, FIELDS(valueA, Operation, valueB))

enum class MinMaxOperation { Max, Min };
ENUM_NAMES(MinMaxOperation, Max, Min)

// The larger or smaller of the variables at two paths.
template <class T>
class GetMaxOrMin : public InstantOn<Blackboard> {
public:
    Parameter<std::string> valueA;
    Parameter<std::string> valueB;
    MinMaxOperation operation = MinMaxOperation::Max;
    Parameter<T> saveAs;

    std::string info() const override {
        return fmt::format("{} = {}({}, {})", saveAs.Text(), TypeOf<MinMaxOperation>().Text(&operation), valueA.Text(),
                           valueB.Text());
    }

protected:
    void Perform() override {
        // Both variables are fetched, and made if need be, before either is checked, so a failure
        // over the first does not keep the second from being made.
        const auto a = GetOrCreateVariable<T>(agent, valueA.Get()), b = GetOrCreateVariable<T>(agent, valueB.Get());
        if (!a) return FailUnless(ReportMissing(agent, "variableA", valueA));
        if (!b) return FailUnless(ReportMissing(agent, "variableB", valueB));
        saveAs = operation == MinMaxOperation::Max ? std::max(*a, *b) : std::min(*a, *b);
    }
};

class GetMaxOrMinInt32 : public GetMaxOrMin<int> {
    OBJECT(GetMaxOrMinInt32)
};
DESCRIBE(GetMaxOrMinInt32, ActionTask, FIELDS(valueA, valueB, operation, saveAs))

class GetMaxOrMinInt64 : public GetMaxOrMin<int64_t> {
    OBJECT(GetMaxOrMinInt64)
};
DESCRIBE(GetMaxOrMinInt64, ActionTask, FIELDS(valueA, valueB, operation, saveAs))

class ComposeVector2 : public InstantTask {
    OBJECT(ComposeVector2)

    Parameter<float> x;
    Parameter<float> y;
    Parameter<Vector2> saveAs;

    std::string info() const override { return "New Vector as " + saveAs.Text(); }

protected:
    void Perform() override { saveAs = Vector2{x, y}; }
};
DESCRIBE(ComposeVector2, InstantTask, FIELDS(x, y, saveAs))

}

}
