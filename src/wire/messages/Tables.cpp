// The table of every message. They share one file, as the messages that each refers to take longer to compile than its
// table does.
#include <cstddef>

#include "wire/enums/All.h"

// Each message must be complete here, as offsetof below measures where its fields lie.
#define FAMILY "wire/messages/All.def"
#include "wire/codec/Structs.h"
#include "wire/codec/TableMaker.h"

namespace Korvane::ClientModels {

// clang-format off
#define ENUM(name_) template <> const EnumTable EnumTableOf<name_>::TABLE;
// Declares the specializations that EnumNames.cpp defines. They have to be known before a field
// table refers to one, or the compiler could instantiate the general template instead.
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"

// Pairs the numbers of a selector with the tables of the messages they stand for. This pass
// precedes the field tables, since UNION there names the struct made here.
#define MEMBERS(name_, selector_)                        \
    struct name_##Members {                              \
        using Selector = selector_;                      \
        static constexpr std::pair<int32_t, const MessageTable*> MEMBERS[] = {
#define MEMBER(value_, message_) {static_cast<int32_t>(Selector::value_), &Message<message_>::TABLE},
#define END_MEMBERS()                                    \
        };                                               \
        static constexpr UnionTable VALUE{MEMBERS};      \
    };
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"

#define MESSAGE(name_)                                   \
    template <>                                          \
    struct FieldsOf<name_> {                             \
        using Self = name_;                              \
        static constexpr FieldTable VALUE[] = {
#define FIELD(number_, name_, ...) FieldOf<__VA_ARGS__>::Make(number_, offsetof(Self, name_), #name_),
// A union's field also keeps the offset of its selector, as its own value doesn't tell which
// member the message announces.
#define UNION(number_, name_, selector_, members_)       \
            UnionField(number_, offsetof(Self, name_), #name_, offsetof(Self, selector_), members_##Members::VALUE),
// The empty field at the end keeps the array valid for a message that has no fields.
#define END()                                            \
            {}};                                         \
    };
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"

#define MESSAGE(name_)                                   \
    template <>                                          \
    constinit const MessageTable Message<name_>::TABLE = TableOf<name_>(#name_);
// Only the function that makes the table differs; whoever refers to Message<name_>::TABLE does so
// in the same way.
#define FREQUENT_MESSAGE(name_)                          \
    template <>                                          \
    constinit const MessageTable Message<name_>::TABLE = FrequentTableOf<name_>(#name_);
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"
// clang-format on

}
