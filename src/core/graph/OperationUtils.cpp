/*
 * Gives the texts for operations and comparisons and carries out those that aren't templates.
 * Texts are looked up by the enumerator's number, so each table has to keep the order of its
 * enumeration.
 */
#include "core/graph/OperationUtils.h"

namespace RedoDoror {

namespace {

template <class E, size_t N>
std::string_view TextOf(const std::string_view (&texts)[N], E method) {
    // A negative method becomes a huge index here and so gets the empty text, like one past the
    // end.
    const auto index = static_cast<size_t>(method);
    return index < N ? texts[index] : std::string_view();
}

}

std::string_view OperationUtils::GetOperationString(OperationMethod method) {
    static constexpr std::string_view TEXTS[] = {" = ", " += ", " -= ", " *= ", " /= "};
    return TextOf(TEXTS, method);
}

std::string_view OperationUtils::GetOperationString(BitwiseOperationMethod method) {
    static constexpr std::string_view TEXTS[] = {" = ", " += ", " -= ", " &= ", " |= ", " ^= "};
    return TextOf(TEXTS, method);
}

std::string_view OperationUtils::GetOperationString(ClampOperationMethod method) {
    return method == ClampOperationMethod::Clamp ? "Clamp" : "Repeat";
}

std::string_view OperationUtils::GetCompareString(CompareMethod method) {
    static constexpr std::string_view TEXTS[] = {" == ", " > ", " < ", " >= ", " <= "};
    return TextOf(TEXTS, method);
}

Vector3 OperationUtils::Operate(Vector3 a, Vector3 b, OperationMethod method) {
    return {Operate(a.x, b.x, method), Operate(a.y, b.y, method), Operate(a.z, b.z, method)};
}

bool OperationUtils::Operate(bool a, BoolSetModes setTo) {
    // Only Toggle looks at the old value.
    return setTo == BoolSetModes::Toggle ? !a : setTo == BoolSetModes::True;
}

int OperationUtils::Operate(int a, int b, BitwiseOperationMethod method) {
    switch (method) {
    case BitwiseOperationMethod::Set: return b;
    case BitwiseOperationMethod::Add: return a + b;
    case BitwiseOperationMethod::Subtract: return a - b;
    case BitwiseOperationMethod::And: return a & b;
    case BitwiseOperationMethod::Or: return a | b;
    case BitwiseOperationMethod::ExclusiveOr: return a ^ b;
    }
    return a;
}

int OperationUtils::Operate(int value, int minValue, int maxValue, ClampOperationMethod method) {
    // The lower limit is tested first, so it wins for a value below it even if the limits are
    // reversed.
    if (method == ClampOperationMethod::Clamp) return value < minValue ? minValue : value > maxValue ? maxValue : value;
    // In 64 bits, because the distance between two ints can exceed an int.
    const int64_t span = int64_t{maxValue} - minValue;
    if (method != ClampOperationMethod::Repeat || span <= 0) return value;
    const int64_t offset = (int64_t{value} - minValue) % span;
    // The remainder takes the sign of the offset, so a negative one is lifted by a span. For 2 to
    // 5, the span is 3: 7 has offset 5, remainder 2 and gives 4; 1 has offset -1, lifted to 2, and
    // also gives 4; 5 gives 2.
    return static_cast<int>(minValue + (offset < 0 ? offset + span : offset));
}

}
