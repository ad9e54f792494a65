#pragma once

#include "engine/describe/Describe.h"

// In place of FIELDS: a field of the base under the name that content has for it in this class, then any others.
#define FIELD_AS(member_, name_, ...) \
    ::Engine::Fields { ::Engine::Detail::FieldOf<Self, &Self::member_>(#name_), ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__) }
