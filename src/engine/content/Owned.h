#pragma once

#include <memory>

#include "engine/content/Content.h"
#include "engine/object/CloneMap.h"

namespace Engine {

// An object that content writes out where it is used, and that belongs to its holder:
//
//     {"type": "RedoDoror.ResetTrigger", "parameter": "Go"}
template <std::derived_from<Object> T>
using Owned = std::shared_ptr<T>;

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
    static Json Write(const Owned<T>& value) { return Detail::WriteOwned(value.get()); }
    static void Detach(Owned<T>& value, const CloneMap& clones) {
        value = std::static_pointer_cast<T>(Detail::CopyOwned(value.get(), clones));
    }
};

}
