/*
 * Writes values that the graph supplies into the agent's blackboard or into that of another
 * object, and does arithmetic whose result is stored in a variable. The two writing tasks pass
 * their value on as it is. FloorDouble and MultiplierLong both take their loosely typed input
 * through AsNumber, which brings numbers, flags and texts to double, and both check the range of
 * the result before they store it.
 */
#include <charconv>
#include <cmath>

#include "blackboard/typed/BlackboardTask.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Writes a value at a path, making the variable where there is none.
class SetOrCreateVariable : public BlackboardTask {
    OBJECT_GENERIC(SetOrCreateVariable)

    std::string key;  // a path
    AnyParameter value;

    std::string info() const override { return "SetOrCreateVariable " + key; }

protected:
    bool Run() override {
        Variable* const target = BlackboardUtils::FindOrCreateVariable(agent, key, value.GetType());
        // The path may already hold a variable of another type. That one is left as it is, and the
        // task fails.
        return target && target->GetType() == value.GetType() && target->Set(value.Get());
    }
};
DESCRIBE(SetOrCreateVariable, BlackboardTask, FIELDS(key, value))

// Writes into the blackboard of another scene object, as a popup answers who opened it.
class SetCallerVariable : public InstantTask {
    OBJECT_GENERIC(SetCallerVariable)

    Parameter<Ref<SceneObject>> obj;
    std::string key;  // a plain name
    AnyParameter value;

    std::string info() const override { return obj.Text() + "." + key + " = " + value.Text(); }

protected:
    void Perform() override {
        SceneObject* const object = obj.Get();
        Blackboard* const board = object ? Blackboard::Of(*object) : nullptr;
        // No object, an object without a blackboard and a refused write all fail the task in the
        // same way.
        FailUnless(board && board->SetValue(key, value.Get()));
    }
};
DESCRIBE(SetCallerVariable, InstantTask, FIELDS(obj, key, value))

// Any value as a number; nothing when it has no such meaning.
std::optional<double> AsNumber(const Value& value) {
    // None counts as 0, and a value wrapped in another is unwrapped until a plain one is left.
    if (value.IsNone()) return 0;
    if (const Value* any = value.As<Value>()) return AsNumber(*any);
    if (const bool* flag = value.As<bool>()) return *flag ? 1 : 0;
    if (const auto number = Engine::Detail::NumberOf(value))
        return number->whole ? static_cast<double>(number->integer) : number->real;
    const std::string* const text = value.As<std::string>();
    if (!text) return std::nullopt;
    double parsed = 0;
    const auto [end, error] = std::from_chars(text->data(), text->data() + text->size(), parsed);
    // The whole text must be a number: "12.5" gives 12.5, but "12a" stops early and " 12" doesn't
    // start with one, so both give nothing.
    return error == std::errc() && end == text->data() + text->size() ? std::optional(parsed) : std::nullopt;
}

// Rounds any number down and stores it in the kind that the graph wants. Fails where that kind can't hold it.
class FloorDouble : public InstantTask {
    OBJECT_GENERIC(FloorDouble)

    FreeParameter targetValue;
    AnyParameter saveAs;

    std::string info() const override {
        return fmt::format("{0} = {1}(Math.Floor({2}))", saveAs.Text(), saveAs.GetType().Name(), targetValue.Text());
    }

protected:
    void Perform() override {
        const auto number = AsNumber(targetValue.Get());
        if (!number) return Fail();
        const double floored = std::floor(*number);
        // For a flag, the floor decides: 0.5 becomes 0 and so false, while -0.5 becomes -1 and so
        // true.
        if (saveAs.GetType() == TypeOf<bool>()) return FailUnless(saveAs.Set(floored != 0));
        Value stored(saveAs.GetType());
        // Reading the converted number back shows whether the target kind has kept it. Anything
        // that differs from the floor fails below, except for float, where lost precision is
        // accepted, and for NaN, which never equals itself.
        const auto kept = stored.GetType()->Convert(stored.Data(), floored) ? AsNumber(stored) : std::nullopt;
        // Negative numbers are refused for uint64_t by their sign, without relying on what the
        // conversion and the way back make of them.
        const bool isBelow = floored < 0 && saveAs.GetType() == TypeOf<uint64_t>();
        const bool fits =
            kept && !isBelow && (*kept == floored || saveAs.GetType() == TypeOf<float>() || std::isnan(floored));
        FailUnless(fits && saveAs.Set(Value(saveAs.GetType(), stored.Data())));
    }
};
DESCRIBE(FloorDouble, InstantTask, FIELDS(targetValue, saveAs))

// Multiplies a 64-bit number by a factor of any kind, rounding halves to even.
class MultiplierLong : public BlackboardTask {
    OBJECT_GENERIC(MultiplierLong)

    Parameter<std::string> longValue;
    AnyParameter multiplierValue;
    Parameter<int64_t> saveAs;

    std::string info() const override {
        return fmt::format("{0} = {1} * {2})", saveAs.Text(), longValue.Text(), multiplierValue.Text());
    }

protected:
    bool Run() override {
        const int64_t* const number = Find<int64_t>(longValue);
        const auto factor = AsNumber(multiplierValue.Get());
        if (!number || !factor) return false;
        // In the default rounding mode, 5 * 0.5 = 2.5 gives 2 and 7 * 0.5 = 3.5 gives 4.
        const double product = std::nearbyint(static_cast<double>(*number) * *factor);
        // The upper bound is excluded because 2^63 is one more than int64_t can hold. Written as a
        // negation, the check also rejects NaN, for which both comparisons are false. It must come
        // before the cast, which is undefined outside of this range.
        if (!(product >= -0x1p63 && product < 0x1p63)) return false;
        saveAs = static_cast<int64_t>(product);
        return true;
    }
};
DESCRIBE(MultiplierLong, BlackboardTask, FIELDS(longValue, multiplierValue, saveAs))

}

}
