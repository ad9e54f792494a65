/*
 * Collects the registered types in a linked list while static objects are constructed, and turns
 * that list into a map by name at the first Find. It also holds the one compiled copy of the
 * common kinds.
 */
#include "engine/describe/Type.h"

#include <unordered_map>

#include "engine/describe/Describe.h"

namespace Engine {

namespace {

// A local static, so the head exists whichever file registers first.
TypeRegistration*& FirstTypeRegistration() {
    static TypeRegistration* first = nullptr;
    return first;
}

}

TypeRegistration::TypeRegistration(const Type& type) : type(type), next(std::exchange(FirstTypeRegistration(), this)) {}

const Type* Type::Find(std::string_view name) {
    static const auto byName = [] {
        std::unordered_map<std::string, const Type*> types;
        // The walk goes from newest to oldest and overwrites, so the first registration of a name
        // wins. Types registered after the first Find aren't seen.
        for (const TypeRegistration* each = FirstTypeRegistration(); each; each = each->next)
            types[each->type.Name()] = &each->type;
        return types;
    }();
    if (const auto found = byName.find(std::string(name)); found != byName.end()) return found->second;
    const Class* described = Class::Find(name);
    return described ? described->reference : nullptr;
}

#define COMPILE(...) template class Detail::TypeFor<__VA_ARGS__>;
ENGINE_COMMON_KINDS(COMPILE)

const Type* Type::ListOf() const { return Find("List<" + Name() + ">"); }

REGISTER_TYPE(bool)
REGISTER_TYPE(int)
REGISTER_TYPE(int8_t)
REGISTER_TYPE(uint8_t)
REGISTER_TYPE(int16_t)
REGISTER_TYPE(uint16_t)
REGISTER_TYPE(int64_t)
REGISTER_TYPE(uint32_t)
REGISTER_TYPE(uint64_t)
REGISTER_TYPE(float)
REGISTER_TYPE(double)
REGISTER_TYPE(Value)
REGISTER_TYPE(std::string)
REGISTER_TYPE(Vector2)
REGISTER_TYPE(Vector3)
REGISTER_TYPE(Vector4)
REGISTER_TYPE(Quaternion)
REGISTER_TYPE(Color)
REGISTER_TYPE(Rect)
REGISTER_TYPE(Bounds)
REGISTER_TYPE(Ray)

}
