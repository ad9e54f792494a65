#pragma once

#include <memory>

#include "engine/content/Building.h"
#include "engine/content/Content.h"
#include "engine/object/CloneMap.h"

namespace Engine {

// An object that content writes out where it is used, and that belongs to its holder. A copy of the holder gets one of
// its own. The type may be left out where it is that of the field. A text is a type alone, a list the last field
// alone: the actions of an ActionList.
//
//     {"type": "RedoDoror.ResetTrigger", "parameter": "Go"}
template <std::derived_from<Object> T>
using Owned = std::shared_ptr<T>;

template <class T, class... A>
Owned<T> MakeOwned(A&&... arguments) {
    const Building building(nullptr);
    return std::make_shared<T>(std::forward<A>(arguments)...);
}

namespace Detail {
std::shared_ptr<Object> ReadOwned(const Class& kind, const Json& json, Content& content);
Json WriteOwned(const Object* object);
std::shared_ptr<Object> CopyOwned(Object* original, const CloneMap& clones);
}

template <std::derived_from<Object> T>
struct Kind<std::shared_ptr<T>> {
    static std::string Name() { return std::string(FullName<T>()); }
    static std::string Text(const Owned<T>& value) { return value ? value->Path() : "none"; }
    static void Read(Owned<T>& to, const Json& json, Content& content) {
        to = std::static_pointer_cast<T>(Detail::ReadOwned(T::StaticClass(), json, content));
    }
    // A list goes on without those that could not be read.
    static bool IsMissing(const Owned<T>& value) { return !value; }
    static Json Write(const Owned<T>& value) { return Detail::WriteOwned(value.get()); }
    static void Detach(Owned<T>& value, const CloneMap& clones) {
        value = std::static_pointer_cast<T>(Detail::CopyOwned(value.get(), clones));
    }
};

}
