#include "wire/messages/Forward.h"

namespace Korvane::ClientModels {

// clang-format off
#define ENUM(name_)                                                            \
    template <>                                                                \
    std::span<const std::pair<std::string_view, name_>> EnumNames(name_) {     \
        using enum name_;                                                      \
        static constexpr std::pair<std::string_view, name_> NAMES[] = {{"UNKNOWN", UNKNOWN},
#define VALUE(name_, number_) {#name_, name_},
#define END_ENUM()                                                             \
        };                                                                     \
        return NAMES;                                                          \
    }
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"
// clang-format on

}
