#include "wire/messages/Forward.h"

namespace Korvane::ClientModels {

// clang-format off
#define ENUM(name_)                                                                   \
    template <>                                                                       \
    std::span<const std::pair<std::string_view, int64_t>> EnumNames(name_) {          \
        static constexpr std::pair<std::string_view, int64_t> NAMES[] = {{"UNKNOWN", -666},
#define VALUE(name_, number_) {#name_, number_},
#define END_ENUM()                                                                    \
        };                                                                            \
        return NAMES;                                                                 \
    }
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"
// clang-format on

}
