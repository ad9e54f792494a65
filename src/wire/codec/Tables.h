// Included by the Tables.cpp of each family, after it has named its file in TABLES_OF: makes the table of each message,
// with the code that reads and writes it.

#include <cstddef>

// The enumeration and union passes below run over the whole protocol and take the address of each
// member's table, so the messages of all families must be complete here, though only the family in
// TABLES_OF gets its tables.
#define FAMILY "wire/messages/All.def"
#include "wire/codec/Structs.h"
#include "wire/codec/TableMaker.h"

namespace Korvane::ClientModels {

// clang-format off
#define ENUM(name_)                                      \
    template <>                                          \
    struct EnumTableOf<name_> {                          \
        static constexpr std::string_view NAME = #name_; \
        static constexpr std::pair<int32_t, std::string_view> VALUES[] = { {UNKNOWN, "UNKNOWN"},
// Rows follow the UNKNOWN row that ENUM opens, so an enumeration without values still makes a
// valid array.
#define VALUE(name_, number_) {number_, #name_},
// The member VALUE isn't taken for the macro VALUE, which expands only before a parenthesis.
#define END_ENUM()                                       \
        };                                               \
        static constexpr EnumTable VALUE{NAME, VALUES};  \
    };
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"

#define MEMBERS(name_, selector_)                        \
    struct name_##Members {                              \
        using Selector = selector_;                      \
        static constexpr std::pair<int32_t, const MessageTable*> MEMBERS[] = {
// The address is a constant even where another family's Tables.cpp defines the table.
#define MEMBER(value_, message_) {static_cast<int32_t>(Selector::value_), &message_::TABLE},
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
// The type comes last and variadic, as the comma in map<K, V> would split it into two arguments.
#define FIELD(number_, name_, ...) FieldOf<__VA_ARGS__>::Make(number_, offsetof(Self, name_), #name_),
#define UNION(number_, name_, selector_, members_)       \
            UnionField(number_, offsetof(Self, name_), #name_, offsetof(Self, selector_), members_##Members::VALUE),
// LAST_FIELD keeps the array from being empty when a message has no fields.
#define END()                                            \
            LAST_FIELD};                                 \
    };
#define MESSAGE_FILE TABLES_OF
#include "wire/codec/Pass.h"

// constinit refuses a table that would need code at start, so static objects elsewhere can use it
// at any time.
#define MESSAGE(name_) constinit const MessageTable name_::TABLE = TableOf<name_>(#name_);
#define MESSAGE_FILE TABLES_OF
#include "wire/codec/Pass.h"
// clang-format on

}
