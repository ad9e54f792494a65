#pragma once

// Every enumeration, and the name of every message. Enough to hold a message, not to look into it: for that, include
// the header of its family.

#include <cstdint>

#include "wire/codec/ClearPass.h"

namespace Korvane::ClientModels {

#undef ENUM
#undef VALUE
#undef END_ENUM
#undef MESSAGE
#define ENUM(name_) enum class name_ : int32_t { UNKNOWN = -666,
#define VALUE(name_, number_) name_ = number_,
#define END_ENUM() \
    }              \
    ;
#define MESSAGE(name_) struct name_;
#include "wire/messages/All.def"

#include "wire/codec/ClearPass.h"

}
