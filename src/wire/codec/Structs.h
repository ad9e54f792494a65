// Included by the header of each folder of messages, after it has named their list in FAMILY: makes a struct of each.

#include "wire/codec/Message.h"
#include "wire/messages/Forward.h"

namespace Korvane::ClientModels {

// clang-format off
#define MESSAGE(name_) template <> const MessageTable Message<name_>::TABLE;
#define MESSAGE_FILE FAMILY
#include "wire/codec/Pass.h"

#define MESSAGE(name_) struct name_ : Message<name_> {
#define FIELD(number_, name_, ...) FieldType<__VA_ARGS__>::Type name_ = Initially<__VA_ARGS__>();
#define UNION(number_, name_, selector_, members_) AnyMessage name_;
#define END() };
#define MESSAGE_FILE FAMILY
#include "wire/codec/Pass.h"
#undef FAMILY
// clang-format on

}
