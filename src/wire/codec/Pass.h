// One pass over the message files that MESSAGE_FILE names. Whoever includes it has defined the macros that it wants;
// the others mean nothing.

#ifndef ENUM
#define ENUM(name_)
#endif
#ifndef VALUE
#define VALUE(name_, number_)
#endif
#ifndef END_ENUM
#define END_ENUM()
#endif
#ifndef MEMBERS
#define MEMBERS(name_, selector_)
#endif
#ifndef MEMBER
#define MEMBER(value_, message_)
#endif
#ifndef END_MEMBERS
#define END_MEMBERS()
#endif
#ifndef MESSAGE
#define MESSAGE(name_)
#endif
#ifndef FREQUENT_MESSAGE
#define FREQUENT_MESSAGE(name_) MESSAGE(name_)
#endif
#ifndef FIELD
#define FIELD(number_, name_, ...)
#endif
#ifndef UNION
#define UNION(number_, name_, selector_, members_)
#endif
#ifndef END
#define END()
#endif

// The headers of most calls to the game server and of all answers of the chat server. The few calls that number them
// otherwise write them out.
#define REQUEST()              \
    FIELD(1, blockseq, uint32) \
    FIELD(2, ackMask, sfixed32)
#define RESPONSE()                   \
    FIELD(1, error, Error)           \
    FIELD(2, common, CommonResponse) \
    FIELD(3, serverTime, int64)

#define CHAT_RESPONSE()    \
    FIELD(1, error, Error) \
    FIELD(2, serverTime, int64)

// A message without fields.
#define EMPTY(name_) \
    MESSAGE(name_)   \
    END()

#include MESSAGE_FILE

#undef MESSAGE_FILE
#undef ENUM
#undef VALUE
#undef END_ENUM
#undef MEMBERS
#undef MEMBER
#undef END_MEMBERS
#undef MESSAGE
#undef FREQUENT_MESSAGE
#undef FIELD
#undef UNION
#undef END
#undef REQUEST
#undef RESPONSE
#undef CHAT_RESPONSE
#undef EMPTY
