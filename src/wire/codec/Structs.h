// Included by the header of each family, after it has named its file in MESSAGES: makes a struct of each message.

#include "wire/codec/Message.h"
#include "wire/messages/Forward.h"

namespace Korvane::ClientModels {

#undef MESSAGE
#undef FIELD
#undef UNION
#undef END
#define MESSAGE(name_)              \
    struct name_ : Message<name_> { \
        static const MessageTable TABLE;
#define FIELD(number_, name_, ...) FieldType<__VA_ARGS__>::Type name_ = Default<FieldType<__VA_ARGS__>::Type>();
#define UNION(number_, name_, selector_, members_) AnyMessage name_;
#define END() \
    }         \
    ;
#include MESSAGES
#include "wire/codec/ClearPass.h"

}

#undef MESSAGES
