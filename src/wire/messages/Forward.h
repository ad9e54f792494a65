#pragma once

// The name of every enumeration and message. Enough to hold them, not to look into them: for that, include the header
// of their folder. "wire/enums/Club.h" has only the values of the enumerations, as "wire/messages/Club.h" has all.

#include <cstdint>
#include <span>
#include <string_view>
#include <utility>

namespace Korvane::ClientModels {

// clang-format off
#define ENUM(name_) enum class name_ : int32_t;
#define MESSAGE(name_) struct name_;
#define MESSAGE_FILE "wire/messages/Names.def"
#include "wire/codec/Pass.h"
// clang-format on

// The names of an enumeration's values, for content and for who puts them into texts.
template <class E>
std::span<const std::pair<std::string_view, int64_t>> EnumNames(E);

}
