#pragma once

#include <cstdint>
#include <string_view>

#include "core/Namespaces.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

// The vocabulary in which graph tasks say how to change and compare values.
enum class OperationMethod { Set, Add, Subtract, Multiply, Divide };
enum class CompareMethod { EqualTo, GreaterThan, LessThan, GreaterOrEqualTo, LessOrEqualTo };
enum class BitwiseOperationMethod { Set, Add, Subtract, And, Or, ExclusiveOr };
enum class BoolSetModes { False, True, Toggle };
enum class ClampOperationMethod { Clamp, Repeat };
ENUM_NAMES(OperationMethod, Set, Add, Subtract, Multiply, Divide)
ENUM_NAMES(CompareMethod, EqualTo, GreaterThan, LessThan, GreaterOrEqualTo, LessOrEqualTo)
ENUM_NAMES(BitwiseOperationMethod, Set, Add, Subtract, And, Or, ExclusiveOr)
ENUM_NAMES(BoolSetModes, False, True, Toggle)
ENUM_NAMES(ClampOperationMethod, Clamp, Repeat)

// A method outside of its enumeration changes nothing and compares as true.
namespace OperationUtils {

std::string_view GetOperationString(OperationMethod method);
std::string_view GetOperationString(BitwiseOperationMethod method);
std::string_view GetOperationString(ClampOperationMethod method);
std::string_view GetCompareString(CompareMethod method);

// Integers wrap around, and their division by zero gives zero.
template <class T>
T Operate(T a, T b, OperationMethod method) {
    switch (method) {
    case OperationMethod::Set: return b;
    case OperationMethod::Add: return a + b;
    case OperationMethod::Subtract: return a - b;
    case OperationMethod::Multiply: return a * b;
    case OperationMethod::Divide:
        if constexpr (std::is_floating_point_v<T>) return a / b;
        else if (b == 0) return 0;
        else if constexpr (std::is_signed_v<T>) return b == -1 ? -a : a / b;
        else return a / b;
    }
    return a;
}
// Component by component.
Vector3 Operate(Vector3 a, Vector3 b, OperationMethod method);
bool Operate(bool a, BoolSetModes setTo);
int Operate(int a, int b, BitwiseOperationMethod method);
template <NamedEnum E>
E Operate(E a, E b, BitwiseOperationMethod method) {
    return E(Operate(int(a), int(b), method));
}
// Repeat wraps the value into the range from minValue to before maxValue; an empty range leaves it as it is.
int Operate(int value, int minValue, int maxValue, ClampOperationMethod method);

template <class T>
bool Compare(T a, T b, CompareMethod method) {
    switch (method) {
    case CompareMethod::EqualTo: return a == b;
    case CompareMethod::GreaterThan: return a > b;
    case CompareMethod::LessThan: return a < b;
    case CompareMethod::GreaterOrEqualTo: return a >= b;
    case CompareMethod::LessOrEqualTo: return a <= b;
    }
    return true;
}
// Equal also when the difference is at most floatingPoint.
template <class T>
bool Compare(T a, T b, CompareMethod method, float floatingPoint) {
    if (method == CompareMethod::EqualTo) return std::abs(static_cast<float>(a - b)) <= floatingPoint;
    return Compare(a, b, method);
}

}

}
