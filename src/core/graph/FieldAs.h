#pragma once

#include "engine/describe/Describe.h"

// In place of FIELDS: a field under the name that content has for it in this class, then any others by their own.
#define FIELD_AS(member_, name_, ...) \
    ::Engine::Fields { ::Engine::Detail::FieldOf<Self, &Self::member_>(#name_), ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__) }

// The same for several, in pairs: FIELDS(size) + FIELDS_AS((strip, _strip), (anchor, _anchor)).
#define FIELDS_AS(...) \
    ::Engine::Fields { ENGINE_EACH(ENGINE_FIELD_AS, __VA_ARGS__) }
#define ENGINE_FIELD_AS(pair_) ENGINE_FIELD_NAMED pair_
#define ENGINE_FIELD_NAMED(member_, name_) ::Engine::Detail::FieldOf<Self, &Self::member_>(#name_),

// An operation under another name, which others may have with other parameters.
#define OPERATION_AS(member_, name_) \
    ::Engine::Operations { ::Engine::Detail::OperationOf<Self, &Self::member_>(#name_) }

namespace Engine {

inline Operations operator+(Operations first, const Operations& others) {
    first.insert(first.end(), others.begin(), others.end());
    return first;
}
inline Fields operator+(Fields first, const Fields& others) {
    first.insert(first.end(), others.begin(), others.end());
    return first;
}

}
