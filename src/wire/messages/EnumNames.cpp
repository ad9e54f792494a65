/*
 * Turns the lists of enumerations into arrays of names and numbers, then gives each array out
 * twice: as an EnumTable and through EnumNames.
 */
#include "wire/codec/Table.h"
#include "wire/messages/Forward.h"

namespace Korvane::ClientModels {

// clang-format off
#define ENUM(name_) constexpr std::pair<std::string_view, int64_t> name_##Names[] = {{"UNKNOWN", UNKNOWN},
#define VALUE(name_, number_) {#name_, number_},
#define END_ENUM() };
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"

// The argument of EnumNames only picks the specialization. The span stays valid, as the array
// lives as long as the program.
#define ENUM(name_)                                                                             \
    template <>                                                                                 \
    constinit const EnumTable EnumTableOf<name_>::TABLE(name_##Names);                          \
    template <>                                                                                 \
    std::span<const std::pair<std::string_view, int64_t>> EnumNames(name_) { return name_##Names; }
#define MESSAGE_FILE "wire/messages/Names.def"
#include "wire/codec/Pass.h"
// clang-format on

}
