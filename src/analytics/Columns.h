#pragma once

#include <string>

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"
#include "graph/Blackboard.h"
#include "wire/codec/Table.h"

namespace Korvane {

// What an analytics event tells, in the order in which it is sent. A column without a value is sent as null.
using Columns = Dictionary<std::string, Value>;

namespace BiEventUtils {

using Korvane::Columns;

// Variables as the values of columns, by their paths from a blackboard or from "/" and "./". A report never fails for
// what it lacks: a missing number is 0, a missing flag false, a missing text null.
class ColumnSource {
public:
    ColumnSource(Blackboard* bb = nullptr) : bb(bb) {}
    ColumnSource(const Ref<Blackboard>& bb) : bb(bb) {}

    explicit operator bool() const { return bb != nullptr; }
    Blackboard* Get() const { return bb; }

    // Whatever kind it has.
    Value Any(std::string_view path) const;
    bool Has(std::string_view path) const { return !Any(path).IsNone(); }
    int Int(std::string_view path) const { return Any(path).To<int>(); }
    int64_t Long(std::string_view path) const { return Any(path).To<int64_t>(); }
    double Double(std::string_view path) const { return Any(path).To<double>(); }
    bool Flag(std::string_view path) const { return Any(path).To<bool>(); }
    // Of an enumeration, its name.
    Value Text(std::string_view path) const;
    std::string TextOrEmpty(std::string_view path) const { return Text(path).To<std::string>(); }
    template <class E>
    E Enum(std::string_view path) const {
        const Value value = Any(path);
        return value.As<E>() ? *value.As<E>() : static_cast<E>(ClientModels::UNKNOWN);
    }
    ColumnSource Child(std::string_view path) const { return Any(path).To<Ref<Blackboard>>(); }
    List<Ref<Blackboard>> Children(std::string_view path) const { return Any(path).To<List<Ref<Blackboard>>>(); }

    // Adds the column only where the variable is there.
    void CopyTo(Columns& dict, const char* column, std::string_view path) const;

private:
    Blackboard* bb;
};

// For paths that begin with "/" or "./".
inline const ColumnSource STATE;

inline Value NullUnless(bool isKnown, Value value) { return isKnown ? std::move(value) : Value(); }
inline Value NullIfEmpty(const std::string& text) { return NullUnless(!text.empty(), text); }
// The name of an enumeration's value, in small letters.
std::string LowerName(const Value& value);

void Append(Columns& dict, const Columns& more);
inline void AppendUnlessEmpty(Columns& dict, const char* column, const std::string& text) {
    if (!text.empty()) dict[column] = text;
}
// One compact JSON object.
std::string ToJson(const Columns& dict);

}

}
