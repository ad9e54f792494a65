#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "graph/VariableOf.h"

// All state is a tree of blackboards. A path names a variable in it: "/me/credit" from the main blackboard,
// "./game/turnCount" from the content blackboard, "response/uid" from the given one. A list of blackboards is followed
// by an index: "slotDataList/0/column".
//
// What can't be found is none, never created on the way there, and told in a warning when the system log is on. Where a
// key is asked for, it is the plain name of a variable, never a path.
namespace RedoDoror::BlackboardUtils {

constexpr char SPLIT_CHARACTER = '/';
constexpr std::string_view GAME_DIR = ".";

// The blackboard that holds the last segment of the path, which becomes the variable's name.
Blackboard* FindBlackboard(Blackboard* bb, std::string_view path, std::string_view& variableName);

Variable* FindVariable(Blackboard* bb, std::string_view path);
// Only if its type is that or converts to it.
Variable* FindVariable(Blackboard* bb, std::string_view path, const Type* type);
// Any variable of that name, added with the type when there is none.
Variable* FindOrCreateVariable(Blackboard* bb, std::string_view path, const Type& ofType);
// A missing variable is an error that is always logged.
Value FindValue(Blackboard* bb, std::string_view path);

// One of another type than T is a fault.
template <class T>
VariableOf<T> FindVariable(Blackboard* bb, std::string_view path) {
    return VariableOf<T>(OfType<T>(FindVariable(bb, path)));
}
template <class T>
VariableOf<T> FindVariable(std::string_view path) {
    return FindVariable<T>(nullptr, path);
}

namespace Detail {
Variable* FindOrReport(Blackboard* bb, std::string_view path);
}

// The value if it is exactly a T, else T's default.
template <class T>
T FindValue(Blackboard* bb, std::string_view path) {
    const Variable* const found = OfType<T>(Detail::FindOrReport(bb, path));
    return found ? found->Get<T>() : T();
}
template <class T>
T FindValue(std::string_view path) {
    return FindValue<T>(nullptr, path);
}

// Added with T's default when it is missing from the last blackboard of the path. None when another type has the name.
template <class T>
VariableOf<T> GetOrCreateVariable(Blackboard* bb, std::string_view path, bool doNotSearch = false) {
    std::string_view name = path;
    if (!doNotSearch) bb = FindBlackboard(bb, path, name);
    return VariableOf<T>(bb ? bb->GetOrAdd<T>(Name(name)) : nullptr);
}
template <class T>
VariableOf<T> GetOrCreateVariable(std::string_view path) {
    return GetOrCreateVariable<T>(nullptr, path);
}

namespace Detail {
// Texts are stored as std::string, pointers as references.
template <class T>
struct Stored {
    using Type = T;
};
template <class T>
requires std::convertible_to<const T&, std::string_view>
struct Stored<T> {
    using Type = std::string;
};
template <std::derived_from<Object> T>
struct Stored<T*> {
    using Type = Ref<T>;
};
}

// Nothing without a blackboard, or when another type has the key.
template <class T>
void SetOrCreateValue(Blackboard* bb, Name key, const T& value) {
    using Stored = typename Detail::Stored<T>::Type;
    if (Variable* const variable = bb ? bb->GetOrAdd<Stored>(key) : nullptr) variable->SetExact<Stored>(value);
}
template <class T>
void SetOrCreateValue(Blackboard* bb, std::string_view key, const T& value) {
    SetOrCreateValue(bb, Name(key), value);
}
void SetOrCreateValue(Blackboard* bb, std::string_view key, const Value& value, const Type& ofType);

}
