#pragma once

// Every enumeration, and the name of every message. Enough to hold a message, not to look into it: for that, include
// the header of its folder.

#include <cstdint>
#include <span>
#include <string_view>
#include <utility>

namespace Korvane::ClientModels {

// clang-format off
#define ENUM(name_) enum class name_ : int32_t { UNKNOWN = -666,
#define VALUE(name_, number_) name_ = number_,
#define END_ENUM() };
#define MESSAGE(name_) struct name_;
#define MESSAGE_FILE "wire/messages/Names.def"
#include "wire/codec/Pass.h"
// clang-format on

// The names of an enumeration's values, for content and for who puts them into texts.
template <class E>
std::span<const std::pair<std::string_view, int64_t>> EnumNames(E);

}
