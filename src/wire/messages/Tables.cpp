// The table of every message, for the codec and the copier.

#include <array>
#include <cstddef>

#include "wire/codec/TableMaker.h"
#include "wire/messages/Common.h"
#include "wire/messages/SlotSpin.h"

namespace Korvane::ClientModels {

#undef ENUM
#undef VALUE
#undef END_ENUM
#define ENUM(name_)                                      \
    template <>                                          \
    struct EnumTableOf<name_> {                          \
        static constexpr std::string_view NAME = #name_; \
        static constexpr std::pair<int32_t, std::string_view> VALUES[] = { {-666, "UNKNOWN"},
#define VALUE(name_, number_) {number_, #name_},
#define END_ENUM()                                  \
    }                                               \
    ;                                               \
    static constexpr EnumTable VALUE{NAME, VALUES}; \
    }                                               \
    ;
#include "wire/messages/All.def"

#include "wire/codec/ClearPass.h"

#undef MESSAGE
#undef FIELD
#undef END
#define MESSAGE(name_)       \
    template <>              \
    struct FieldsOf<name_> { \
        using Self = name_;  \
        static constexpr FieldTable VALUE[] = {
#define FIELD(number_, name_, ...) FieldOf<__VA_ARGS__>::Make(number_, offsetof(Self, name_), #name_),
#define END()  \
    LAST_FIELD \
    }          \
    ;          \
    }          \
    ;
#include "wire/messages/All.def"

#include "wire/codec/ClearPass.h"

#undef MESSAGE
#define MESSAGE(name_) constinit const MessageTable name_::TABLE = TableOf<name_>(#name_);
#include "wire/messages/All.def"

#include "wire/codec/ClearPass.h"

}
